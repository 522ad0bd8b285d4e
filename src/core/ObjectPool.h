#pragma once

#include "core/ConcurrentQueue.h"

#include <functional>
#include <memory>

/// Thread-safe object pool, to avoid allocations. Do not use an object after PutObject(). Objects that never return are freed
/// automatically.
template <class T> class ObjectPool
{
public:
    using Item = std::shared_ptr<T>;
    using Hook = std::function<void(T&)>;

    /// `OnReset` is called for each object that GetObject() returns, `OnDesotry` for each object passed to PutObject().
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
