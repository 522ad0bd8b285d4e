#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The manor's potion maker.
class UIManorPotion : public UIInternalBase
{
public:
    void UpdatePotion() { UNBUILT(); }
};
