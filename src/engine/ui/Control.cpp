/*
 * Shows a control's state on the widget of its object, and builds the control's parts from a
 * layout. Touches and enabling end in showState(), which derives a colour and a sprite from
 * state() and writes them to the body. Since other code may change the same widget, the control
 * remembers what it wrote last and takes a differing value as the new normal look.
 */
#include "engine/ui/Control.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Filling.h"
#include "engine/ui/TouchArea.h"

LAYOUT_COMPILED_HERE(Control)

namespace
{
/// Whether the control colours its body (the widget that shows its state). If several controls share a body, only the button
/// colours it, or else the first control.
bool colorsBody(const Control& control)
{
    const auto& object = control.object();
    if (control.body() != object->get<Widget>()) return true; // a body of its own
    const Ref<Control> button = object->get<Button>();
    return (button ? button : object->get<Control>()).get() == &control;
}
} // namespace

Control::Control() = default;
Control::~Control() = default;

Control::State Control::state() const
{
    // The order is a ranking: disabled beats pressed, and pressed beats hover.
    return !isEnabled() ? State::Disabled : pressed_ ? State::Pressed : hovered_ ? State::Hover : State::Normal;
}

void Control::setEnabled(bool enabled)
{
    Component::setEnabled(enabled);
    showState();
}

void Control::enabled() { showState(); }

void Control::disabled()
{
    // Forgets the finger and the mouse, so that the control does not come back pressed or hovered
    // when it is enabled again.
    pressed_ = hovered_ = false;
    showState();
}

void Control::pressed(bool down)
{
    pressed_ = down;
    showState();
}

void Control::hovered(bool over)
{
    if (std::exchange(hovered_, over) != over) showState();
}

// ---- Look

Ref<Widget> Control::body() const { return object() ? object()->get<Widget>() : nullptr; }

Control::Look& Control::look(State state)
{
    // Normal has no Look and would end up at the disabled one, so callers must handle it before
    // they call this.
    return state == State::Hover ? hoverLook_ : state == State::Pressed ? pressedLook_ : disabledLook_;
}

Color Control::normalColor() const
{
    const auto body = this->body();
    // A colour other than the last one given comes from elsewhere and counts as normal. Otherwise
    // the stored colour holds; without it, each hover would brighten the already brightened body
    // again. Before the first showState(), givenColor_ is empty, so the body's own colour is used.
    return body && body->color() != givenColor_ ? body->color() : normalColor_;
}

std::string Control::normalSprite() const
{
    const auto sprite = body().as<Sprite>();
    return sprite && sprite->spriteName() != givenSprite_ ? sprite->spriteName() : normalSprite_;
}

Color Control::color(State state) const
{
    const Color normal = normalColor();
    if (state == State::Normal) return normal;
    if (const auto& own = look(state).color) return *own;
    const Color black{0, 0, 0, normal.a};
    constexpr float light = 1.3f; // brighter than the picture itself
    // With a normal red of 0.8 and alpha 1, hover gives red 1.04, pressed gives 0.52, and disabled
    // keeps 0.8 with alpha 0.4.
    return state == State::Hover     ? normal * Color{light, light, light}
           : state == State::Pressed ? lerp(normal, black, 0.35f)
                                     : normal.withAlpha(normal.a * 0.4f);
}

std::string Control::spriteName(State state) const
{
    return state == State::Normal || look(state).spriteName.empty() ? normalSprite() : look(state).spriteName;
}

void Control::showState()
{
    const auto body = this->body();
    if (!body || !colorsBody(*this)) return;
    // Must read the body before givenColor_ and the body are overwritten, because the comparison
    // in normalColor() needs the previous pair. The sprite below follows the same order.
    normalColor_ = normalColor();
    givenColor_ = color(state());
    body->setColor(*givenColor_);
    if (const auto sprite = body.as<Sprite>()) {
        normalSprite_ = normalSprite();
        givenSprite_ = spriteName(state());
        sprite->setSpriteName(*givenSprite_);
    }
}

void Control::setColor(State state, Color color)
{
    if (state != State::Normal)
        look(state).color = color;
    else if (const auto body = this->body())
        body->setColor(color);
    // Picks up a changed body colour as the normal one, then applies the look of the current state
    // over it.
    showState();
}

void Control::setSpriteName(State state, std::string_view name)
{
    if (state != State::Normal)
        look(state).spriteName = name;
    else if (const auto sprite = body().as<Sprite>())
        sprite->setSpriteName(name);
    showState();
}

void Control::setColors(Color color)
{
    for (State state : {State::Normal, State::Hover, State::Pressed}) setColor(state, color);
}

void Control::setSpriteNames(std::string_view name)
{
    for (State state : {State::Normal, State::Hover, State::Pressed}) setSpriteName(state, name);
}

// ---- Layout parts

void Control::buildBody(LayoutBuilder& builder)
{
    // Guarantees a body for the steps that follow: setEnabled() colours it, and buildLabel() reads
    // its depth without a null check.
    if (!object()->get<Widget>()) object()->add<Filling>()->buildFields(builder);
    TouchArea::on(object());
    if (const Json* enabled = builder.said("enabled")) setEnabled(enabled->toBool(true));
}

void Control::buildLabel(LayoutBuilder& builder, const std::function<void(Label&)>& setDefaults)
{
    const auto made = builder.part<Label>("label", [&](Label& label) {
        label.setDepth(body()->depth() + 1);
        label.setOverflow(Label::Overflow::Shrink);
        label.setAlignment(Label::Alignment::Center);
        label.setAnchors(Widget::Anchors::filling(object(), 6));
        // Runs after the defaults above so that a derived control can replace them, as Input does
        // with the overflow and the anchors.
        if (setDefaults) setDefaults(label);
    });
    label = made;
    if (const Json* text = builder.said("text")) label->setText(text->toText());
}

void Control::buildParts(LayoutBuilder& builder)
{
    buildBody(builder);
    buildLabel(builder);
}
