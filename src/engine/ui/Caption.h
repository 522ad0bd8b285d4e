#pragma once

#include "engine/GameObject.h"
#include "engine/ui/Label.h"

/// What stands on a control, or beside a value, where the layout says nothing: the text of a term, which follows from
/// the name of the field or handler, or else the words of that name.
///
///     btnReceive, OnReceive      the term "InterMail.Receive" of this window, or else "Receive" of all windows
///     InterMail                  "InterMail", its title
struct Caption
{
    std::string term; // empty: there is no text yet
    std::string words;

    Caption(const Ref<GameObject>& object, const std::string& name);
    std::string text() const;
    /// In the player's language, also after he has chosen another one.
    void show(const Ref<Label>& label) const;
};
