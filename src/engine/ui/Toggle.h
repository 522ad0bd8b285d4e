#pragma once

#include "engine/ui/Button.h"

/// Toggle button or tab. Switching on a toggle of a group switches off the others in the group.
class Toggle : public Button
{
public:
    Toggle();
    ~Toggle() override;

    EventList onChange; // main event

    bool value() const { return value_; }
    /// Sets the value. Calls onChange if the value has changed.
    void setValue(bool on) { set(on, true); }
    void setWithoutNotice(bool on) { set(on, false); }

    int group = 0; // toggles with the same number exclude each other; 0: no group
    /// Switches the toggle on before its first frame, and then calls onChange. Does nothing if the value is set in the
    /// meantime, or if another toggle of the group is on by then.
    void startOn() { startsOn_ = true; }
    /// Whether a click can switch the toggle off if it belongs to a group. Without a group, a click always can.
    bool mayAllBeOff = false;
    /// Visible only while the toggle is on.
    Ref<Widget> activeSprite;

    /// Returns the toggle that is on in a group. Null if there is none, if it is disabled, or if its object is inactive.
    static Ref<Toggle> active(int group);
    /// Returns the toggle whose onChange or click event is being delivered; null otherwise.
    static const Ref<Toggle>& current() { return Current<Toggle>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Toggle"; }
    void clicked() override;
    /// Returns true for tabs that are off, so that the player can switch tabs before the reply for the previous page has
    /// arrived.
    bool takesEveryClick() const override { return group != 0 && !value_; }

    LAYOUT_FIELDS(group, mayAllBeOff, (startsOn_, "startsOn"))
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void started() override;

private:
    void set(bool on, bool notify);
    void showValue();

    bool value_ = false;
    bool startsOn_ = false;
};
LAYOUT_COMPILED_ONCE(Toggle)
