/*
 * Shows one pet or mount in a list, with its level and stamps for its state. SetData() ties the
 * item to a table row; after that, UpdateStamp() can be called alone to read the current state
 * from the player's record. A click passes the ID to `onSelect`, which the owner of the list sets.
 */
#include "features/growth/UIPetListItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterPetBook.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIPetListItem)
}

void UIPetListItem::SetData(const _TABLE_Pet& pet, int32_t level)
{
    // UpdateStamp() finds the pet by this ID, so it must be set first.
    _id = pet.dwID;
    _isPet = ePETTYPE(pet.dwpet_Type) == ePETTYPE::PETTYPE_SPAWN;
    labelName->setText(pet.PetName());
    UpdateLevel(level);
    UpdateStamp();
}

void UIPetListItem::UpdateLevel(int32_t nLevel)
{
    labelLevel->setText(nLevel < 1 ? "" : StringMng::Format(TableHelper::GetString(717), nLevel));
    UICommon::Show(objLockStamp, nLevel < 1);
}

void UIPetListItem::UpdateStamp()
{
    const _USER_DATA& user = *GameData::Inst()->_UserData;
    const auto pet = GetPet(user, _id);
    const bool isOwned = pet && pet->nLevel > 0;
    // -1 hides both equipment stamps. With preset 1 active, a pet in preset 1 shows the first
    // stamp and a pet in preset 2 the second.
    const int32_t preset = isOwned ? GetDeckIndex(user, _id) : -1;
    UpdateLevel(isOwned ? pet->nLevel : 0);
    UICommon::Show(objEquipStamp, preset != -1 && preset == user.nDeckPreset);
    UICommon::Show(objEquip2Stamp, preset != -1 && preset != user.nDeckPreset);
    UICommon::Show(objExploreStamp, isOwned && IsPetAdventure(user, _id));
}

void UIPetListItem::OnClick()
{
    // The upgrade state of the book is reset before the selection changes; without an open book,
    // only the selection is reported.
    if (const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false)) book->InitUpgrade();
    onSelect(_id);
}
