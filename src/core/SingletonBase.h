#pragma once

// A manager that exists at most once, on the object "Singleton" that all of this kind share and that outlives
// the scenes:
//
//     class IAPManager : public SingletonBase<IAPManager> { … };
//     IAPManager::Inst()->StartIAP();                                      // made on first use
//     if (const auto purchases = IAPManager::Get()) purchases->StartIAP(); // only if there is one
//
// A class that overrides destroyed() calls the one here too.

#include "engine/Component.h"

#include <atomic>
#include <memory>
#include <mutex>

namespace singleton_detail
{
/// The one on the shared object, where it is put when there is none.
Component* onSharedObject(bool (*isOne)(const Component&), std::unique_ptr<Component> (*construct)());
} // namespace singleton_detail

template <class T> class SingletonBase : public Component
{
public:
    /// The instance, made on first use. None once the program quits.
    static Ref<T> Inst()
    {
        if (applicationIsQuitting) return nullptr;
        std::lock_guard lock(_lock);
        if (!m_Instance) m_Instance = Create();
        return m_Instance;
    }

    /// The one that exists, or none.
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
    inline static std::recursive_mutex _lock; // a constructor may ask for the instance
};
