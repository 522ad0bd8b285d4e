#pragma once

// Base class of singleton components that share the object "Singleton", which persists across scenes:
//
//     class IAPManager : public SingletonBase<IAPManager> { … };
//     IAPManager::Inst()->StartIAP();                                      // created on first use
//     if (const auto purchases = IAPManager::Get()) purchases->StartIAP(); // only if it exists
//
// Overrides of destroyed() must call the base class.

#include "engine/Component.h"

#include <atomic>
#include <memory>
#include <mutex>

namespace singleton_detail
{
/// Returns the component on the object "Singleton" for which `isOne` is true. If there is none, adds the result of `construct`.
Component* onSharedObject(bool (*isOne)(const Component&), std::unique_ptr<Component> (*construct)());
} // namespace singleton_detail

template <class T> class SingletonBase : public Component
{
public:
    /// Returns the instance, which is created on first use. Null once quitting() was called.
    static Ref<T> Inst()
    {
        if (applicationIsQuitting) return nullptr;
        std::lock_guard lock(_lock);
        if (!m_Instance) m_Instance = Create();
        return m_Instance;
    }

    /// Returns the existing instance, or null.
    static Ref<T> Get()
    {
        std::lock_guard lock(_lock);
        return m_Instance;
    }

protected:
    void destroyed() override
    {
        std::lock_guard lock(_lock);
        if (m_Instance.get() == this) m_Instance = nullptr;
    }

    void quitting() override { applicationIsQuitting = true; }

private:
    static T* Create()
    {
        return static_cast<T*>(singleton_detail::onSharedObject(
            [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; },
            [] { return std::unique_ptr<Component>(new T); }));
    }

    inline static Ref<T> m_Instance;
    inline static std::atomic<bool> applicationIsQuitting = false;
    inline static std::recursive_mutex _lock; // recursive, because a constructor may call Inst()
};
