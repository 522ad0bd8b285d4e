#pragma once

// A manager that exists at most once and is reached by its class:
//
//     class QuestManager : public MonoSingleton<QuestManager> { … };
//     QuestManager::instance()->Renew();                             // found in the scenes, or made now
//     if (const auto quests = QuestManager::Get()) { … }             // only if there is one
//
// Initializations and Destroy are its hooks. A class that overrides created, destroyed or quitting replaces
// what happens here: without this class's created() only instance() registers it, and Initializations never
// runs.

#include "engine/Component.h"

#include <atomic>
#include <memory>
#include <mutex>
#include <typeinfo>

namespace singleton_detail
{
/// The first active component of the loaded scenes that is one.
Component* findActive(bool (*isOne)(const Component&));
/// On an object of its own, kept across scenes; null when its constructor fails.
Component* make(const std::type_info& type, std::unique_ptr<Component> (*construct)());
void warnOfQuit(const std::type_info& type);

template <class T> bool is(const Component& component) { return dynamic_cast<const T*>(&component); }
template <class T> std::unique_ptr<Component> construct() { return std::unique_ptr<Component>(new T); }
} // namespace singleton_detail

template <class T> class MonoSingleton : public Component
{
public:
    /// One that is active in a loaded scene, or a new one, which outlives the scenes. None once the program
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

    /// The one that exists, or none.
    static Ref<T> Get() { return m_Instance; }

protected:
    /// Once, when this component has become the instance.
    virtual void Initializations() {}
    /// When the instance is destroyed.
    virtual void Destroy() {}

    void created() override
    {
        // instance() may have found it already, called by a component that was created before it.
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
    inline static std::recursive_mutex _lock; // Initializations may ask for the instance
};
