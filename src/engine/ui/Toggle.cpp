/*
 * Keeps an on/off value, shows it through a mark and enforces groups through a list of all
 * toggles. Clicks, code and the delayed start all pass through set(), which updates the mark,
 * switches off the rest of the group and then sends onChange.
 */
#include "engine/ui/Toggle.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Filling.h"

LAYOUT_COMPILED_HERE(Toggle)

namespace
{
COMPONENT(Toggle)

/// Returns all toggles, also those in hidden windows. The list is never destroyed, because toggles remove themselves from it
/// even at exit.
std::vector<Toggle*>& toggles()
{
    static auto* const all = new std::vector<Toggle*>;
    return *all;
}
} // namespace

Toggle::Toggle() { toggles().push_back(this); }
Toggle::~Toggle() { std::erase(toggles(), this); }

Ref<Toggle> Toggle::active(int group)
{
    for (Toggle* toggle : toggles())
        if (toggle->group == group && toggle->value_ && toggle->isActive()) return toggle;
    return nullptr;
}

void Toggle::set(bool on, bool notify)
{
    startsOn_ = false; // set explicitly
    if (on == value_) return;
    value_ = on;
    showValue();
    // Switching another toggle off cannot come back here, because this step needs `on`. With
    // `notify`, the others send their onChange before this one does.
    if (on && group != 0)
        for (Toggle* other : std::vector(toggles()))
            if (other != this && other->group == group && other->value_) other->set(false, notify);
    if (!notify) return;
    // Handlers find this toggle through Toggle::current() during the call.
    const Current<Toggle> current(this);
    onChange();
}

void Toggle::showValue()
{
    if (activeSprite) activeSprite->object()->setActive(value_);
}

void Toggle::created() { showValue(); }

void Toggle::started()
{
    // If several toggles of a group are to start on, the first one to get here wins. Without a
    // group, nothing is ever decided beforehand.
    const bool isDecided = std::ranges::any_of(
        toggles(), [this](const Toggle* other) { return group != 0 && other->group == group && other->value_; });
    if (startsOn_ && !isDecided) setValue(true);
}

void Toggle::clicked()
{
    // Clicking the toggle that is on in its group may leave the value alone, but the click event
    // below still follows. Its handlers already see the new value.
    if (!value_ || group == 0 || mayAllBeOff) setValue(!value_);
    const Current<Toggle> current(this);
    Button::clicked();
}

EventList* Toggle::event(const std::string& name)
{
    return name.empty() || name == "onChange" ? &onChange : Button::event(name);
}

void Toggle::buildParts(LayoutBuilder& builder)
{
    Button::buildParts(builder);
    activeSprite = builder.part<Filling>("activeSprite", [&](Filling& mark) {
        mark.setDepth(body()->depth());
        mark.setAnchors(Widget::Anchors::filling(object()));
    });
}
