#pragma once

#include "core/ConcurrentQueue.h"

#include <functional>
#include <memory>

/// Objects that are used again and again, so that busy code does not allocate. Any thread may take one and
/// hand it back; whoever hands one back keeps no pointer to it. One that is not handed back is freed with its
/// last holder.
template <class T> class ObjectPool
{
public:
    using Item = std::shared_ptr<T>;
    using Hook = std::function<void(T&)>;

    /// OnReset runs on each object that is handed out, OnDesotry on each that comes back.
    explicit ObjectPool(Hook OnReset = nullptr, Hook OnDesotry = nullptr)
        : m_OnReset(std::move(OnReset)), m_OnDesotry(std::move(OnDesotry))
    {
    }

    Item GetObject()
    {
        std::optional<Item> used = m_objects.take();
        Item item = used ? std::move(*used) : std::make_shared<T>();
        if (m_OnReset) m_OnReset(*item);
        return item;
    }

    void PutObject(Item item)
    {
        if (m_OnDesotry) m_OnDesotry(*item);
        m_objects.push(std::move(item));
    }

private:
    ConcurrentQueue<Item> m_objects;
    const Hook m_OnReset, m_OnDesotry;
};
