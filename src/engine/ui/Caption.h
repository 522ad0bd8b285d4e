#pragma once

#include "engine/GameObject.h"
#include "engine/ui/Label.h"

/// Default caption of a widget, from the name of its field or handler: the localized text of that term, or else the words of
/// the name.
///
///     btnReceive, OnReceive      the term "InterMail.Receive" of this window, or else "Receive" of all windows
///     InterMail                  "InterMail", its title
struct Caption
{
    std::string term; // empty: there is no text for it
    std::string words;

    Caption(const Ref<GameObject>& object, const std::string& name);
    std::string text() const;
    /// Shows the text, and updates it when the language changes.
    void show(const Ref<Label>& label) const;
};
