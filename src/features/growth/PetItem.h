#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

/// Shows a pet, in lists and teams: how far it has come, what it wears, and where it is.
///
///     slot->SetData(GetPet(user, id), false, false);
///     slot->onClickItem = {this, &UIPetInventory::OnClickPet};
///
/// Any widget may be left out of a layout.
class PetItem : public Control
{
public:
    Held<_PET_DATA> petdata; // none: the slot is empty
    ePETTYPE petType{};
    Callback<void(const Ref<PetItem>&)> onClickItem;

    /// The picture is that of the player's own pet; `useArena`: of this one, which has the first level at least.
    void SetData(const Held<_PET_DATA>& pet, bool iconCircle, bool useArena);
    void Clear();
    /// Covers it, and with `collider` it cannot be touched either.
    void SetBlock(bool bBlock, bool collider);
    bool IsBlock() const { return spriteBlock && spriteBlock->object()->isOn(); }
    /// `state`: 1 away on an adventure, 2 in a preset.
    void SetCondition(bool bActive, int32_t state = 0);
    bool IsCondition() const { return labelCondition && labelCondition->object()->isActive(); }
    void SetSelect(bool bSelect);
    bool IsSelect() const { return spriteSelect && spriteSelect->object()->isActive(); }

    void clicked() override;

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelLevel, labelCondition;
    Opt<Sprite> spriteSelect, spriteBlock;
    Opt<Sprite> spriteNew;                  // only its owner shows it
    Opt<Sprite> spriteCondition;            // the present preset has it, or another
    std::array<Opt<Sprite>, 4> spriteItems; // the places for what it can wear

    LAYOUT_FIELDS(spriteIcon, labelName, labelLevel, labelCondition, spriteSelect, spriteBlock, spriteNew,
                  spriteCondition, spriteItems)
    void buildParts(LayoutBuilder& builder) override;

private:
    void ShowEquipment();
};
