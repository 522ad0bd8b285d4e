#pragma once

#include "engine/Json.h"
#include "engine/Math.h"

#include <string_view>

/// The visual theme: content/UI/Theme.json defines colours, sizes, the default look of each kind of control, and further
/// styles.
///
///     label->setColor(Theme::color("jade"));
///     Theme::dress(*label, "note");              // applies a style to a widget that code has created
class Theme
{
public:
    /// Returns a colour by name, optionally with alpha: "gold", "night 70%". Throws JsonError for an unknown name.
    static Color color(std::string_view name);

    /// Returns the default fields of a kind of control ("Button") in a style ("danger"). Either may be empty; an unknown name
    /// has no fields. The reference stays valid.
    static const Json& usual(std::string_view kind, std::string_view style);

    /// Applies a style to a new widget.
    template <class T> static void dress(T& widget, std::string_view style) { fromJson(usual({}, style), widget); }

    /// Sizes of interface elements and of the spaces between them, in layout units. Layouts are designed for a screen of 1280 ×
    /// 720 units.
    struct Sizes
    {
        float row = 0, line = 0, button = 0, tab = 0, sign = 0, titlebar = 0, title = 0; // heights
        float buttonWidth = 0, tabWidth = 0, leastTab = 0, leastPane = 0, details = 0, popup = 0, listPopup = 0;
        float listPopupHeight = 0;
        // Space between rows, between buttons, between a frame and its content, and inside panels.
        float betweenRows = 0, betweenButtons = 0, room = 0, popupRoom = 0, margin = 0;
        FIELDS(row, line, button, tab, sign, titlebar, title, buttonWidth, tabWidth, leastTab, leastPane, details,
               popup, listPopup, listPopupHeight, betweenRows, betweenButtons, room, popupRoom, margin)
    };
    static const Sizes& sizes();
};

/// Returns `says`, with missing members taken from `usual`.
Json merged(const Json& usual, const Json& says);
