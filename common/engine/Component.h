#pragma once

#include "engine/Ref.h"
#include "engine/Task.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Collider;
class EventList;
class GameObject;
class Json;
class LayoutBuilder;

/// Order of component updates within a frame.
enum class Priority { Connection, CoolTimes, Entities, Camera, OverheadTexts, Effects, Rest, Count };

/// A behaviour of a GameObject, driven by hooks that the engine calls. Exceptions from hooks such as updated() are logged.
class Component : public Object
{
public:
    Component();
    ~Component() override;

    /// The object that owns this component.
    Ref<GameObject> object() const;

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    /// Whether the component is running: true from its enabled() hook to its disabled() hook.
    bool isActive() const { return running_; }

    /// Marks the component for destruction. The engine destroys marked components at the end of each frame.
    void destroy();

    /// Starts a coroutine, which runs immediately up to its first wait. The coroutine stops when the component is destroyed or
    /// its object is deactivated. Starts nothing if the object is inactive. See engine/Task.h.
    template <class Routine> TaskHandle startTask(Routine&& routine)
    {
        return runTask(*this, std::forward<Routine>(routine));
    }
    /// Stops all coroutines of this component.
    void stopTasks();

    // ---- Layout hooks: the macros of engine/Layout.h implement the first three.
    virtual void buildFields(LayoutBuilder&) {}
    virtual void buildHandlers(LayoutBuilder&) {}
    using Handler = std::function<void(const std::vector<Json>& arguments)>;
    virtual Handler handler(const std::string& name);
    /// Prepares the component before the layout fills its fields, for example by adding child objects. Called only while a
    /// layout creates the object.
    virtual void buildParts(LayoutBuilder&) {}
    /// Returns the event `name`, such as "onClick", or the main event if `name` is empty. Null if the component has no such
    /// event.
    virtual EventList* event(const std::string& name);
    /// Returns the kind of control, such as "Button", whose default look in the theme applies to this component. Empty if there
    /// is none.
    virtual std::string_view themeName() const { return {}; }

protected:
    virtual void created() {}      // once, when the object first becomes active
    virtual void enabled() {}      // each time the component becomes active
    virtual void started() {}      // once, before the component's first frame
    virtual void updated() {}      // every frame
    virtual void afterUpdated() {} // every frame, after all updates
    virtual void disabled() {}     // each time the component stops being active
    virtual void destroyed() {}    // once, if created() has run; members and Refs still work
    virtual void triggerEntered(const Ref<Collider>& other) {} // contact of two colliders, one of them a trigger
    virtual void triggerLeft(const Ref<Collider>& other) {}    // also when the other collider is disabled
    virtual void parentChanged() {}    // while active: the object or an ancestor has a new parent
    virtual void focusChanged(bool) {} // the window has gained or lost input focus
    virtual void quitting() {}         // the program ends

    virtual Priority priority() const { return Priority::Rest; }

private:
    friend class GameObject;
    friend class Frame;
    friend class Physics;

    void create();
    void run(bool running);
    void die();

    GameObject* object_ = nullptr;
    size_t place_ = 0; // index in the list of its priority
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool running_ = false;
    bool destroyed_ = false;
};
