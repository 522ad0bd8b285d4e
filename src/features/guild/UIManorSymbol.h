#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The guardian bell.
class UIManorSymbol : public UIInternalBase
{
public:
    void UpdateSymbol() { UNBUILT(); }
};
