#pragma once

#include "engine/Layout.h"

/// Marks the text of a label, or of a control's label, as a term to translate.
///
///     "btnClose": {"text": "Close", "components": {"Translated": {}}}
class Translated : public Component
{
protected:
    void created() override;

private:
    void Translate();
};
