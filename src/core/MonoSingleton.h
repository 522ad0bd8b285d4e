#pragma once

// Base class of singleton components, accessed by class:
//
//     class QuestManager : public MonoSingleton<QuestManager> { … };
//     QuestManager::instance()->Renew();                             // found in the scenes, or created
//     if (const auto quests = QuestManager::Get()) { … }             // only if it exists
//
// Subclasses use the hooks Initializations and Destroy. Overrides of created, destroyed or quitting replace those of this
// class: without its created(), only instance() registers the component, and Initializations never runs.

#include "engine/Component.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <typeinfo>

namespace singleton_detail
{
/// Returns the first component on an active object in the loaded scenes for which `isOne` is true; null if there is none.
Component* findActive(bool (*isOne)(const Component&));
/// Creates a component with `construct`, on a new object that persists across scenes. Null if `construct` throws.
Component* make(const std::type_info& type, std::unique_ptr<Component> (*construct)());
void warnOfQuit(const std::type_info& type);

template <class T> bool is(const Component& component) { return dynamic_cast<const T*>(&component); }
template <class T> std::unique_ptr<Component> construct() { return std::unique_ptr<Component>(new T); }
} // namespace singleton_detail

template <class T> class MonoSingleton : public Component
{
public:
    /// Returns the instance, and creates it if there is none. Can return null: if the constructor throws, or when the game
    /// quits.
    static Ref<T> instance()
    {
        using namespace singleton_detail;
        if (applicationIsQuitting) {
            warnOfQuit(typeid(T));
            return nullptr;
        }
        std::lock_guard lock(_lock);
        if (!m_Instance) m_Instance = static_cast<T*>(findActive(is<T>));
        if (!m_Instance) m_Instance = static_cast<T*>(make(typeid(T), construct<T>));
        return m_Instance;
    }

    /// Returns the existing instance, or null.
    static Ref<T> Get() { return m_Instance; }

protected:
    /// Hook that created() calls once, if this component is the instance.
    virtual void Initializations() {}
    /// Called when the instance is destroyed.
    virtual void Destroy() {}

    void created() override
    {
        // instance() may have registered another component before.
        if (m_Instance && m_Instance.get() != this) return;
        m_Instance = static_cast<T*>(this);
        Initializations();
    }

    void destroyed() override
    {
        if (m_Instance.get() != this) return;
        Destroy();
        m_Instance = nullptr;
    }

    void quitting() override { applicationIsQuitting = true; }

private:
    inline static Ref<T> m_Instance;
    inline static std::atomic<bool> applicationIsQuitting = false;
    inline static std::recursive_mutex _lock; // recursive, because Initializations may call instance()
};
