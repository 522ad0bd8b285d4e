#pragma once

#include "engine/GameObject.h"
#include "engine/ui/Label.h"

/// Default caption, derived from a name, such as that of a field, a handler or a window.
/// For btnReceive or OnReceive in the window InterMail, it is the localized text of the term "InterMail.Receive" or, if there
/// is no such term, of "Receive". Without either term, it is the word "Receive".
struct Caption
{
    std::string term; // empty: there is no text for it
    std::string words;

    Caption(const Ref<GameObject>& object, const std::string& name);
    std::string text() const;
    /// Shows the text, and updates it when the language changes.
    void show(const Ref<Label>& label) const;
};
