#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"

struct _TABLE_Pet;

/// List item of a pet or a mount.
class UIPetListItem : public Component
{
public:
    int32_t _id = 0;
    bool _isPet = true; // false: mount
    Callback<void(int32_t)> onSelect;

    void SetData(const _TABLE_Pet& pet, int32_t level);
    void UpdateLevel(int32_t nLevel);
    /// Updates the level and the state icons of the pet.
    void UpdateStamp();

    // ---- Widget handlers
    void OnClick();

    Ref<Button> btnClick;
    Opt<Label> labelName, labelLevel;
    Opt<Sprite> objLockStamp;                  // not owned
    Opt<Sprite> objEquipStamp, objEquip2Stamp; // in the active preset, in another one
    Opt<Sprite> objExploreStamp;               // on an adventure
    Opt<Sprite> objSelect, spriteNew;          // set by the panel

    LAYOUT_FIELDS(btnClick, labelName, labelLevel, objLockStamp, objEquipStamp, objEquip2Stamp, objExploreStamp,
                  objSelect, spriteNew)
    LAYOUT_HANDLERS(On(btnClick, OnClick))
};
