/*
 * Fills the widget of a pet or a mount from its record and its table row. SetData clears the
 * widget first, so a null pet or an unknown id leaves an empty slot. Clear also removes the
 * selection, the block and the state, so these must be set after SetData.
 */
#include "features/growth/PetItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/PetItem.json", PetItem)
}

void PetItem::buildParts(LayoutBuilder& builder) { buildBody(builder); }

void PetItem::SetData(const Held<_PET_DATA>& pet, bool iconCircle, bool useArena)
{
    Clear();
    const _TABLE_Pet* const row = pet ? TableManager::instance()->mTablePet.Find(pet->nPetID) : nullptr;
    if (!row) return;
    petdata = pet;
    petType = ePETTYPE(row->dwpet_Type);

    // Writes to the record that the caller passed in, not to a copy. In the arena, a pet of level
    // 0 is thus shown as level 1.
    if (useArena && pet->nLevel == 0) pet->nLevel = 1;
    const auto own = useArena ? pet : GetPet(*GameData::Inst()->_UserData, row->dwID);
    // A pet that the player does not own gets a level just past the end of petinfo. The bounds
    // check then yields creature 0, and without a creature row the icon comes from the pet's own
    // row.
    const size_t level = own ? static_cast<size_t>(own->nLevel) : row->petinfo.size();
    const int32_t looks = level < row->petinfo.size() ? row->petinfo[level].creatureID : 0;
    const auto* const creature = TableManager::instance()->mTableCreature.Find(looks);
    AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(creature ? creature->dwIcon_index : row->dwIcon), iconCircle,
                        pet->nLevel == 0);
    labelName->setText(row->PetName());
    if (pet->nLevel != 0) labelLevel->setText(StringMng::Format(TableHelper::GetString(717), pet->nLevel));
    ShowEquipment();
}

void PetItem::ShowEquipment()
{
    // A pet that is not a mount uses the first three equipment entries, and a mount uses four from
    // the helmet on. The sprites are counted from 0 in both cases, so the fourth one stays hidden
    // for a pet, as Clear left it.
    const bool isMount = petType != ePETTYPE::PETTYPE_SPAWN;
    const size_t first = isMount ? +ePETEQUIPSLOT::PETEQUIPSLOT_PET_HELMET : 0, count = isMount ? 4 : 3;
    for (size_t i = 0; i < count; ++i) {
        UICommon::Show(spriteItems[i], true);
        spriteItems[i]->setSpriteName(petdata->nEquipPetItem[first + i] ? "UI_CostumeOption_02" : "ui_explore0");
    }
}

void PetItem::Clear()
{
    petdata = nullptr;
    spriteIcon->setSpriteName("0");
    spriteIcon->setColor({1, 1, 1});
    for (const auto& label : {labelName, labelLevel, labelCondition}) label->setText("");
    SetCondition(false);
    for (const auto& mark : {spriteSelect, spriteBlock, spriteNew}) UICommon::Show(mark, false);
    for (const auto& mark : spriteItems) UICommon::Show(mark, false);
}

void PetItem::SetBlock(bool bBlock, bool collider)
{
    // The sprite itself stores the state that IsBlock reads. Without it nothing changes, not even
    // whether clicks are accepted.
    if (!spriteBlock || IsBlock() == bBlock) return;
    UICommon::Show(spriteBlock, bBlock);
    if (collider) setEnabled(!bBlock);
}

void PetItem::SetCondition(bool bActive, int32_t state)
{
    UICommon::Show(labelCondition, bActive);
    UICommon::Show(spriteCondition, bActive);
    if (!bActive) return;
    constexpr uint32_t away = 432, equipped = 433;
    // Other values of state keep the present text, which is empty after Clear.
    if (state == 1 || state == 2) labelCondition->setText(TableHelper::GetString(state == 1 ? away : equipped));
    const auto& user = *GameData::Inst()->_UserData;
    // Only a pet in the active preset gets the first icon. One in another preset and an empty slot
    // get the second.
    const bool isPresent = petdata && GetDeckIndex(user, petdata->nPetID) == user.nDeckPreset;
    spriteCondition->setSpriteName(isPresent ? "UI_skill_install" : "UI_skill_install_02");
}

void PetItem::SetSelect(bool bSelect) { UICommon::Show(spriteSelect, bSelect); }
void PetItem::clicked() { onClickItem(this); }
