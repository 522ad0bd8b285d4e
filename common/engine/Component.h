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

/// A behaviour of a GameObject, driven by hooks that the engine calls. Exceptions from hooks are logged.
class Component : public Object
{
public:
    Component();
    ~Component() override;

    /// The object that owns this component.
    Ref<GameObject> object() const;

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    /// Whether the component is enabled and its object is active.
    bool isActive() const { return running_; }

    /// Destroys the component at the end of this frame, after its destroyed() hook.
    void destroy();

    /// Starts a coroutine on this component; it runs immediately up to its first wait. It ends with the component, or when the
    /// object is deactivated. See engine/Task.h.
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
    /// Adds the child objects that the component needs, before the layout fills its fields. Called only if a layout creates the
    /// component.
    virtual void buildParts(LayoutBuilder&) {}
    /// Returns the widget's event of this name, such as "onClick"; without a name, its main event.
    virtual EventList* event(const std::string& name);
    /// Returns the theme's name for this kind of widget; see engine/Theme.h.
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
