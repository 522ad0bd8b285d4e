#pragma once

#include "engine/ui/Current.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"

/// Base class of clickable controls. A disabled control ignores clicks, and shows the disabled look.
/// By default, a layout creates a sprite, a touch area and a label for the control. The layout file can set the sprite's
/// fields, "text", and "enabled".
class Control : public Component, public TouchHandler
{
public:
    Control();
    ~Control() override;

    MEMBER_ENUM(State, int32_t, Normal, Hover, Pressed, Disabled)
    State state() const;
    void setEnabled(bool enabled) override;

    /// Returns the widget on the control's object, whose colour and sprite show the state.
    Ref<Widget> body() const;
    /// Returns the body's colour in a state. A colour that was not set is derived from the normal one.
    Color color(State state) const;
    std::string spriteName(State state) const;
    void setColor(State state, Color color);
    void setSpriteName(State state, std::string_view name);
    /// Sets the colour for all states except the disabled one.
    void setColors(Color color);
    void setSpriteNames(std::string_view name);

    /// Label for the control's text, such as the caption of a button or the content of a text field.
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
    /// Applies the look of the current state.
    void showState();

    /// For buildParts: adds a touch area, and a sprite if the object has no widget.
    void buildBody(LayoutBuilder& builder);
    /// For buildParts: adds the control's label. By default, the label fills the object except for a margin.
    void buildLabel(LayoutBuilder& builder, const std::function<void(Label&)>& setDefaults = {});

private:
    Look& look(State state);
    const Look& look(State state) const { return const_cast<Control*>(this)->look(state); }
    Color normalColor() const;
    std::string normalSprite() const;

    Look hoverLook_, pressedLook_, disabledLook_;
    // The body's normal look, and the look that was applied last, to detect changes by other code.
    Color normalColor_;
    std::string normalSprite_;
    std::optional<Color> givenColor_;
    std::optional<std::string> givenSprite_;
    bool pressed_ = false, hovered_ = false;
};
LAYOUT_COMPILED_ONCE(Control)
