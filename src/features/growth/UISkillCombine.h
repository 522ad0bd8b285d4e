#pragma once

#include "features/items/UIInventory.h"
#include "ui/UIInternalBase.h"

/// Makes skill books out of materials, in the window of the skills.
class UISkillCombine : public UIInternalBase
{
public:
    Ref<UIInventory> uiInventory;
};
