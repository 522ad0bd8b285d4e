/*
 * Lets the user pick the pet for the single arena from a sortable list. `SetData` rebuilds the
 * rows from the user's pets whenever the panel is enabled. Checking a row passes its pet to
 * `OnEquip`, which sends the request and rebuilds the list on the reply. The sort dialog only
 * holds the toggles; its `onExecute` leads back to `Sort`, which reads them.
 */
#include "features/arena/UIArenaTabPet.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Touch.h"
#include "features/arena/ArenaManager.h"
#include "features/arena/ArenaRows.h"
#include "net/protocol/packets/Arena.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"

#include <cmath>

namespace
{
COMPONENT(UIArenaTabPetItem)
COMPONENT(UIArenaPetSort)
COMPONENT(UIArenaTabPet)
} // namespace

// ---- List item

void UIArenaTabPetItem::SetData(const _PET_DATA& data, const _TABLE_Pet& tblPet, const Callback<void(int32_t)>& click)
{
    constexpr uint32_t ofLevel = 717;
    cbClick = click;
    petId = data.nPetID;
    petLevel = data.nLevel;
    labelLevel->setText(StringMng::Format(TableHelper::GetString(ofLevel), data.nLevel));
    labelName->setText(tblPet.PetName());
    AtlasLink::UISprite(spritePet, tblPet.dwIcon);
    toggleCheck->setWithoutNotice(petId == ArenaManager::ArenaSingleData().nPet);
    ShowSkills();

    const _TABLE_Pet::_PetInfo *now = nullptr, *next = nullptr;
    const _TABLE_PetAbility *gives = nullptr, *willGive = nullptr;
    const _TABLE_CREATURE_ABILITY* its = nullptr;
    TableHelper::GetPetLevelInfo(petId, petLevel, now, next, gives, willGive, its);
    labelPower->object()->setActive(its != nullptr);
    // Without an ability row the power label stays hidden and `petPower` keeps its value, which is
    // 0 in a new row.
    if (!its) return;
    const auto& abilities = its->info.value;
    const float least = abilities[+eABILITY::PHYSICAL_OFFENCE_MIN], most = abilities[+eABILITY::PHYSICAL_OFFENCE_MAX];
    // Sorting by power compares the minimum attack only, with its fraction cut off.
    petPower = static_cast<int32_t>(least);
    labelPower->setText(StringMng::Format("{0:N0}~{1:N0}", least, most));
}

/// Shows up to three of the pet's skills.
void UIArenaTabPetItem::ShowSkills()
{
    // All slots are cleared first, since a pet may have fewer skills than slots or no creature row
    // at all.
    for (const auto& slot : skillSlot) {
        slot->object()->setActive(false);
        slot->Clear();
    }
    const _TABLE_CREATURE* const creature = TableManager::instance()->mTableCreature.Find(petId);
    if (!creature) return;
    size_t slot = 0;
    for (size_t i = 0; i < creature->dwSkill_index.size() && slot < skillSlot.size(); ++i) {
        const int32_t skill = creature->dwSkill_index[i];
        // Empty entries and positions 2 and 3 are skipped without using up a slot: skills 11, 12,
        // 13, 14, 15 fill the three slots with 11, 12 and 15.
        if (skill == 0 || i == 2 || i == 3) continue;
        skillSlot[slot]->object()->setActive(true);
        skillSlot[slot]->circleIcon = false;
        skillSlot[slot]->Init(static_cast<int32_t>(slot), skill, {this, &UIArenaTabPetItem::ShowSkill});
        ++slot;
    }
}

void UIArenaTabPetItem::ShowSkill(const Ref<SkillSlot>& slot)
{
    constexpr uint32_t inFights = 755, always = 756;
    if (!slot->tblSkill) return;
    InterToolTip::ShowText(
        slot->tblSkill->SkillName(), 60, false,
        {TableHelper::GetString(slot->index < 2 ? inFights : always), slot->tblSkill->Description()});
}

void UIArenaTabPetItem::OnCheck()
{
    // Reacts only to a toggle switched on during a touch, so switching one off sends no request.
    if (Touch::current() && toggleCheck->value()) cbClick(petId);
}

// ---- Sort order

void UIArenaPetSort::OnSort()
{
    OnClose();
    onExecute();
}

void UIArenaTabPet::OnClickSort() { goArenaPetSort->OnOpen(); }

void UIArenaTabPet::Sort()
{
    // The sign reverses the order without a second comparison: for descending levels, 30 and 10
    // become -30 and -10, so 30 comes first.
    const int32_t sign = goArenaPetSort->toggleOrder[1]->value() ? 1 : -1;
    const auto key =
        goArenaPetSort->toggleType[1]->value() ? &UIArenaTabPetItem::petLevel : &UIArenaTabPetItem::petPower;
    // `.*` binds tighter than `*`, so the sign multiplies the member's value. The locals are
    // captured by copy because the key function can outlive this call.
    sortRows<UIArenaTabPetItem>(uiTable, [=](const UIArenaTabPetItem& row) { return sign * row.*key; });
    uiTable->reposition();
}

// ---- List

void UIArenaTabPet::created()
{
    UIInternalBase::created();
    goArenaPetSort->onExecute = {this, &UIArenaTabPet::Sort};
}

void UIArenaTabPet::enabled()
{
    UIInternalBase::enabled();
    SetData();
}

void UIArenaTabPet::SetData()
{
    UICommon::DestroyActiveChild(uiTable->object());
    for (const _PET_DATA& pet : user().PetData) {
        // ID 0 marks an entry without a pet, so it is not looked up.
        const _TABLE_Pet* const row = pet.nPetID ? TableManager::instance()->mTablePet.Find(pet.nPetID) : nullptr;
        if (!row || row->dwpet_Type != +ePETTYPE::PETTYPE_SPAWN) continue;
        // Pets at level 0 and pets away on an exploration can't be chosen.
        if (pet.nLevel == 0 || pet.eState == ePET_STATE::ePET_STATE_EXPLORATION) continue;
        basePetItem.copy(uiTable->object())->SetData(pet, *row, {this, &UIArenaTabPet::OnEquip});
    }
    uiTable->reposition();
}

/// Requests the use of the pet `petid` in the single arena. Updates the list of pets after the reply.
void UIArenaTabPet::OnEquip(int32_t petid)
{
    const auto onReply = [this](const Held<_PACKET_RESPONSE_ARENA_PET>& reply) {
        // The new record must be stored before `SetData`, because the rebuilt rows take their
        // check mark from the arena data. After a failure the rebuild puts the mark back on the
        // pet still in use.
        if (reply->nReturnCode > 0) ArenaManager::SetArenaData(eZONETYPE::ZONETYPE_ARENA, reply->ArenaData);
        SetData();
        return reply->nReturnCode;
    };
    packets().Send_ReqArenaPet({this, onReply}, petid);
}
