#pragma once

#include "engine/ui/Current.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"

/// Base of the controls that a player presses. One that is switched off shows it; it takes the touches of its object,
/// and nobody there hears of them.
///
/// A layout that makes an object for a control gives it a sprite, a touch area and a label. The layout file sets the
/// sprite's fields together with the control's own, "text" for the label, and "enabled".
class Control : public Component, public TouchHandler
{
public:
    Control();
    ~Control() override;

    MEMBER_ENUM(State, int32_t, Normal, Hover, Pressed, Disabled)
    State state() const;
    void setEnabled(bool enabled) override;

    /// The widget on its object, whose colour and sprite show the state.
    Ref<Widget> body() const;
    /// Whoever gives the body another colour or sprite changes the normal ones. The other colours are shades of the
    /// normal colour, and the other sprites are the normal sprite, until they are set.
    Color color(State state) const;
    std::string spriteName(State state) const;
    void setColor(State state, Color color);
    void setSpriteName(State state, std::string_view name);
    /// For all states but the disabled one.
    void setColors(Color color);
    void setSpriteNames(std::string_view name);

    /// Its caption, if it has one.
    Opt<Label> label;

    struct Look
    {
        std::optional<Color> color;
        std::string spriteName;
        FIELDS(color, spriteName)
    };
    LAYOUT_FIELDS((hoverLook_, "hover"), (pressedLook_, "pressed"), (disabledLook_, "disabled"))
    void buildParts(LayoutBuilder& builder) override;

    void pressed(bool down) override;
    void hovered(bool over) override;
    bool refusesTouches() const override { return !isEnabled(); }

protected:
    void enabled() override;
    void disabled() override;
    /// Shows the present state.
    void showState();

    /// For buildParts: a sprite and a touch area on its object, unless it has a widget there.
    void buildBody(LayoutBuilder& builder);
    /// For buildParts: a label that fills its object.
    void buildLabel(LayoutBuilder& builder, const std::function<void(Label&)>& setDefaults = {});

private:
    Look& look(State state);
    const Look& look(State state) const { return const_cast<Control*>(this)->look(state); }
    Color normalColor() const;
    std::string normalSprite() const;

    Look hoverLook_, pressedLook_, disabledLook_;
    // What the body is given in the normal state, and what it was given last.
    Color normalColor_;
    std::string normalSprite_;
    std::optional<Color> givenColor_;
    std::optional<std::string> givenSprite_;
    bool pressed_ = false, hovered_ = false;
};
LAYOUT_COMPILED_ONCE(Control)
