#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

struct _TABLE_Pet;

/// A row of the list of pets or mounts.
class UIPetListItem : public Component
{
public:
    int32_t _id = 0;
    bool _isPet = true; // else a mount
    Callback<void(int32_t)> onSelect;

    void SetData(const _TABLE_Pet& pet, int32_t level);
    void UpdateLevel(int32_t nLevel);
    /// Where it is, and how far it has come.
    void UpdateStamp();

    // ---- For its button
    void OnClick();

    Ref<Button> btnClick;
    Opt<Label> labelName, labelLevel;
    Opt<Sprite> objLockStamp;                  // the player does not have it
    Opt<Sprite> objEquipStamp, objEquip2Stamp; // the present preset has it, or another one
    Opt<Sprite> objExploreStamp;               // away on an adventure
    Opt<Sprite> objSelect, spriteNew;          // only the panel shows these

    LAYOUT_FIELDS(btnClick, labelName, labelLevel, objLockStamp, objEquipStamp, objEquip2Stamp, objExploreStamp,
                  objSelect, spriteNew)
    LAYOUT_HANDLERS(On(btnClick, OnClick))
};
