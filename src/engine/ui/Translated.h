#pragma once

#include "engine/Layout.h"

/// On a label, or on a control with one: its text is a term, and shows in the player's language.
///
///     "btnClose": {"text": "Close", "components": {"Translated": {}}}
class Translated : public Component
{
protected:
    void created() override;

private:
    void Translate();
};
