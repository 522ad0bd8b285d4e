#pragma once

#include "engine/GameObject.h"
#include "engine/ui/Label.h"

/// Default caption of a control or value: the text of a term named after the field or handler, or else the words of that name.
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
