#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

/// Widget of a pet or a mount, for lists and teams: level, equipment and state.
///
///     slot->SetData(GetPet(user, id), false, false);
///     slot->onClickItem = {this, &UIPetInventory::OnClickPet};
///
/// All widgets are optional in layouts.
class PetItem : public Control
{
public:
    Held<_PET_DATA> petdata; // null: empty slot
    ePETTYPE petType{};
    Callback<void(const Ref<PetItem>&)> onClickItem;

    /// Shows a pet. The icon depends on the pet's level in the player's record or, with `useArena`, on the level in `pet`.
    void SetData(const Held<_PET_DATA>& pet, bool iconCircle, bool useArena);
    void Clear();
    /// Dims the widget, or restores it. With `collider`, also disables or enables clicks. Does nothing if the widget is already
    /// in the requested state.
    void SetBlock(bool bBlock, bool collider);
    bool IsBlock() const { return spriteBlock && spriteBlock->object()->isOn(); }
    /// Shows or hides the state. `state` 1: on an adventure, 2: in a preset.
    void SetCondition(bool bActive, int32_t state = 0);
    bool IsCondition() const { return labelCondition && labelCondition->object()->isActive(); }
    void SetSelect(bool bSelect);
    bool IsSelect() const { return spriteSelect && spriteSelect->object()->isActive(); }

    void clicked() override;

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelLevel, labelCondition;
    Opt<Sprite> spriteSelect, spriteBlock;
    Opt<Sprite> spriteNew;                  // set by the owner of the widget
    Opt<Sprite> spriteCondition;            // icon for the active preset or another one
    std::array<Opt<Sprite>, 4> spriteItems; // one for each equipment slot

    LAYOUT_FIELDS(spriteIcon, labelName, labelLevel, labelCondition, spriteSelect, spriteBlock, spriteNew,
                  spriteCondition, spriteItems)
    void buildParts(LayoutBuilder& builder) override;

private:
    void ShowEquipment();
};
