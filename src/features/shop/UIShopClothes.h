#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The character in the costumes that it tries on.
class UIShopClothes : public UIInternalBase
{
public:
    bool needUpdate = false; // the list
    void CharacterDetail() { UNBUILT(); }
};
