#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

struct _TABLE_ITEM;
struct _TABLE_ITEM_COMBINE;

/// Button that represents a crafting recipe in a list.
class MakingItem : public Button
{
public:
    Ref<Label> labelName;
    Ref<Sprite> spriteGrade, spriteSelect;
    const _TABLE_ITEM_COMBINE* tblItemCombine = nullptr;
    const _TABLE_ITEM* tblItem = nullptr; // crafted item

    void SetData(const _TABLE_ITEM_COMBINE& recipe);
    void SetSelect(bool select);

    LAYOUT_FIELDS(labelName, spriteGrade, spriteSelect)
};
