#pragma once

#include "engine/ui/Button.h"

/// A button that stays on or off. Of those of one group at most one is on: whoever is switched on switches the other
/// one off, which tells it as well.
class Toggle : public Button
{
public:
    Toggle();
    ~Toggle() override;

    EventList onChange; // its main event

    bool value() const { return value_; }
    /// Tells it, unless it has this value already.
    void setValue(bool on) { set(on, true); }
    void setWithoutNotice(bool on) { set(on, false); }

    int group = 0; // 0: none
    /// It is switched on before its first frame, and tells it, unless somebody has decided by then.
    void startOn() { startsOn_ = true; }
    /// A click on the one that is on switches it off, too. Without a group that is always so.
    bool mayAllBeOff = false;
    /// What shows only while it is on.
    Ref<Widget> activeSprite;

    /// The one that is on, of those that show.
    static Ref<Toggle> active(int group);
    /// The one whose change or click is being delivered.
    static const Ref<Toggle>& current() { return Current<Toggle>::get(); }

    EventList* event(const std::string& name) override;
    std::string_view themeName() const override { return "Toggle"; }
    void clicked() override;
    /// Tabs are switched faster than their pages come.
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
