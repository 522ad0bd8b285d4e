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

/// The order in which components are updated in a frame, and after it.
enum class Priority { Connection, CoolTimes, Entities, Camera, OverheadTexts, Effects, Rest, Count };

/// A piece of behaviour of a GameObject. The engine calls its hooks; what a hook throws is logged, and the rest of
/// the frame goes on.
class Component : public Object
{
public:
    Component();
    ~Component() override;

    /// The object that it belongs to.
    Ref<GameObject> object() const;

    bool isEnabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);
    /// Enabled, on an object that is active together with all above it.
    bool isActive() const { return running_; }

    /// At the end of this frame it is disabled, its destroyed hook runs, and it is gone.
    void destroy();

    /// Runs a waiting task on this component, at once up to its first wait. It ends with the component, or when
    /// the object is switched off. See engine/Task.h.
    template <class Routine> TaskHandle startTask(Routine&& routine)
    {
        return runTask(*this, std::forward<Routine>(routine));
    }
    /// Ends all tasks that run on this component.
    void stopTasks();

    // ---- For layouts: see engine/Layout.h, whose macros write the first three.
    virtual void buildFields(LayoutBuilder&) {}
    virtual void buildHandlers(LayoutBuilder&) {}
    using Handler = std::function<void(const std::vector<Json>& arguments)>;
    virtual Handler handler(const std::string& name);
    /// On an object that a layout makes for this component, before the fields are filled: adds what it needs besides.
    virtual void buildParts(LayoutBuilder&) {}
    /// What this widget tells, such as "onClick"; without a name, its main event.
    virtual EventList* event(const std::string& name);
    /// By which name the theme knows what it usually looks like; see engine/Theme.h.
    virtual std::string_view themeName() const { return {}; }

protected:
    virtual void created() {}      // once, when the object is first active
    virtual void enabled() {}      // each time it becomes active
    virtual void started() {}      // once, before its first frame
    virtual void updated() {}      // every frame
    virtual void afterUpdated() {} // every frame, after all updates
    virtual void disabled() {}     // each time it stops being active
    virtual void destroyed() {}    // at the end, if it was ever created; members and Refs still work
    virtual void triggerEntered(const Ref<Collider>& other) {} // two colliders meet, and one is a trigger
    virtual void triggerLeft(const Ref<Collider>& other) {}    // also when the other goes
    virtual void parentChanged() {}    // while active, when the object or one above it has another parent
    virtual void focusChanged(bool) {} // the player left the window, or came back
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
    size_t place_ = 0; // in the list of its priority
    bool enabled_ = true;
    bool created_ = false;
    bool started_ = false;
    bool running_ = false;
    bool destroyed_ = false;
};
