#pragma once

#include "engine/Json.h"
#include "engine/Math.h"

#include <string_view>

/// How the interface looks: content/UI/Theme.json names the colours, says how large things are, what each kind of
/// control usually looks like, and which other styles there are.
///
///     label->setColor(Theme::color("jade"));
///     Theme::dress(*label, "note");              // the fields of a style, for what a program makes
class Theme
{
public:
    /// With or without an alpha: "gold", "night 70%". Throws JsonError for a name that it does not know.
    static Color color(std::string_view name);

    /// What a layout says of a kind of control ("Button") in a style ("danger") where its file is silent. Either may be
    /// empty; one that nobody knows changes nothing. It stays for ever.
    static const Json& usual(std::string_view kind, std::string_view style);

    /// For new widgets only.
    template <class T> static void dress(T& widget, std::string_view style) { fromJson(usual({}, style), widget); }

    /// In units, of which the screen is 720 high; see engine/ui/Arranger.cpp for what they are used for.
    struct Sizes
    {
        float row = 0, line = 0, button = 0, tab = 0, sign = 0, titlebar = 0, title = 0; // heights
        float buttonWidth = 0, tabWidth = 0, leastTab = 0, leastPane = 0, details = 0, popup = 0, listPopup = 0;
        float listPopupHeight = 0;
        // Between rows, between buttons, between a frame and what is in it, and inside panels.
        float betweenRows = 0, betweenButtons = 0, room = 0, popupRoom = 0, margin = 0;
        FIELDS(row, line, button, tab, sign, titlebar, title, buttonWidth, tabWidth, leastTab, leastPane, details,
               popup, listPopup, listPopupHeight, betweenRows, betweenButtons, room, popupRoom, margin)
    };
    static const Sizes& sizes();
};

/// `says`, and of what it does not say, `usual`.
Json merged(const Json& usual, const Json& says);
