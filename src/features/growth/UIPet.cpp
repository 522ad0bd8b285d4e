/*
 * Fills a panel that lists pets and mounts, shows the details of the selected one and sends the
 * player's requests about it to the server. SetInfoList turns a player record and its table rows
 * into a UIPetInfo. SetInfoData draws name, level, abilities and progress from that copy, so a
 * changed record must pass through SetInfoList before a redraw can show it. Pets and mounts have
 * separate lists and selections, and _bIsPet decides which of them is displayed. Replies update
 * the player's data first and the display afterwards.
 */
#include "features/growth/UIPet.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchEvents.h"
#include "engine/ui/UIScrollView.h"
#include "features/growth/InterPetBook.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/Progress.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"
#include "world/EntityUINpc.h"

#include <cmath>

namespace
{
COMPONENT(UIPet)

Ref<InterMainQuickSlot> quickSlots()
{
    return NGUIManager::instance()->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true);
}

// The pet's id is passed as the item id, so an essence is found by the same number as its pet.
Held<_ITEM_DATA> essenceOf(int32_t pet) { return GetItemData_ItemID(user(), pet, 1); }

int32_t essencesOf(int32_t pet)
{
    const auto essence = essenceOf(pet);
    return essence ? essence->nCount : 0;
}

// Level 0 stands for a pet that the player does not own yet. It passes this test too, because an
// essence also registers a new pet.
bool canRaise(const UIPetInfo& info) { return info.nLevel < highestPetLevel && essenceOf(info.nPetID); }

/// Returns up to three abilities with their values at the current and at the next level.
std::array<std::optional<UIPetInfo::abInfo>, 3> abilitiesOf(const _TABLE_PetAbility* now, const _TABLE_PetAbility* next)
{
    std::array<std::optional<UIPetInfo::abInfo>, 3> list;
    size_t count = 0;
    const auto valueOf = [](const _TABLE_PetAbility* row, int32_t ability, const char* none) {
        return row ? GameData::GetAbilityValue(ability, row->info.value[static_cast<size_t>(ability)]) : none;
    };
    // The row of the current level decides which abilities are listed, so one that only the next
    // level adds is left out. Without a current row, the next level's abilities are listed with
    // "0" as their present value. At the highest level, the value for the next level is an empty
    // string.
    if (now || next)
        (now ? now : next)->info.GetAbility([&](int32_t ability, float value) {
            if (value == 0 || count == list.size()) return; // battle power of mounts
            list[count++] = {GameData::GetAbilityName(ability), valueOf(now, ability, "0"), valueOf(next, ability, "")};
        });
    return list;
}

/// Returns the minimum and maximum attack of a pet, or the player's basic run speed on a mount, including the mount's
/// equipment.
std::string strengthOf(const _PET_DATA& pet, bool isPet, const _ABILITY_INFO& abilities)
{
    const auto of = [&](eABILITY ability) { return abilities.value[static_cast<size_t>(+ability)]; };
    // nearbyint rounds to the nearest integer, and in the default rounding mode a half goes to the
    // even neighbour: 12.5 is displayed as 12.
    if (isPet)
        return StringMng::Format("{0}~{1}", static_cast<int32_t>(std::nearbyint(of(eABILITY::PHYSICAL_OFFENCE_MIN))),
                                 static_cast<int32_t>(std::nearbyint(of(eABILITY::PHYSICAL_OFFENCE_MAX))));
    // The player's own rows are keyed by class and level: class 2 at level 35 gives 200035.
    const int32_t own = +user().eClass * 100'000 + user().nPoint[+ePOINT::LEVEL];
    const auto* const row = TableManager::instance()->mTableCreatureAbility.Find(own);
    // If the player has no such row, it counts as 0, and only the speed of the mount and its
    // equipment remains.
    float speed = of(eABILITY::RUN_SPEED) + (row ? row->info.value[+eABILITY::RUN_SPEED] : 0);
    for (const int32_t serial : pet.nEquipPetItem)
        if (const auto worn = GetItemAbility(user(), serial)) speed += worn->abilityInfo.value[+eABILITY::RUN_SPEED];
    return StringMng::Format("{0}", speed);
}

// ---- Replies, which are also processed if the window has closed

auto whenPresetChanges(const Action& show)
{
    return covered([show](const auto& reply) {
        // The index comes from the reply, so the right preset is changed even if the player has
        // switched to another one in the meantime.
        user().DeckData.at(static_cast<size_t>(reply->nPreset)).nEquipPet = reply->nEquipPet;
        // Runs after the preset is stored, because the redraw reads the equipped pet from it. In
        // the reverse order the panel would show the old state.
        show();
        quickSlots()->UpdatePet();
    });
}

auto whenItWearsOthers(const Action& actionSuccess)
{
    return covered([actionSuccess](const auto& reply) {
        UpdatePetData(user(), reply->PetData);
        // The displayed speed of a mount includes its equipment, so the panel's copy has to be
        // rebuilt from the new record as well.
        if (const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false))
            book->uiPet->SetInfoList(reply->PetData);
        // Has to come last: SetInfoList redraws nothing, and a redraw in `actionSuccess` needs
        // both the new record and the new copy.
        actionSuccess();
    });
}

void takeRegistration(const _PACKET_RESPONSE_PET_REGIST& reply)
{
    const _PET_DATA& now = reply.PetData;
    // Must be read before UpdatePetData stores the new record, otherwise the two levels could no
    // longer be compared. It is null for a pet that the player did not own, and then nothing has
    // to be summoned again.
    const auto before = GetPet(user(), now.nPetID);
    // A new level can change the model: summons the pet again.
    if (before && before->nLevel != now.nLevel) {
        const auto kind =
            user().nSummonPet[+ePETSLOT::PETSLOT_RIDE] == now.nPetID ? ePETSLOT::PETSLOT_RIDE : ePETSLOT::PETSLOT_SPAWN;
        // Summoning again is passed on as the callback of the dismissal instead of being called
        // right after it, since the dismissal has to wait for the server.
        quickSlots()->ReqPetDeSummon(now.nPetID, {quickSlots(), [kind] { quickSlots()->TakeAlong(kind); }});
    }
    UpdatePetData(user(), now);
    UpdateItemData(user(), reply.ItemData);

    if (const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false)) {
        book->InitUpgrade(); // ends the effect of the previous essence
        // The panel's copy is replaced before the window is updated, so that the new level is
        // available to whatever is redrawn.
        book->uiPet->SetInfoList(now);
        book->UpdateData();
        book->CheckNewContent(false);
        // The window can exist without being open. Its data is updated in both cases, but the
        // effect is played only if the player can see it.
        if (book->IsOpened()) book->FxUpgrade();
    }
    quickSlots()->UpdatePet();
}
} // namespace

// ---- Lists

void UIPet::created()
{
    // The name's colour and the equip buttons depend on the current preset, so switching it
    // requires a redraw.
    battleSetTab->onSetPreset = {this, [this](int32_t) { Redraw(); }};
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::Equip);
    for (const auto& slot : equipPetItem) {
        slot->Clear();
        slot->onClickItem = {this, &UIPet::OnClickItem};
    }
    TouchEvents::of(texDragArea->object())->onDrag.add(this, &UIPet::OnDrag);
}

void UIPet::OnSafeDisable()
{
    if (const auto book = baseNGUI.as<InterPetBook>()) book->InitUpgrade();
}

void UIPet::SetData()
{
    // The empty map marks the first call. The rows of both kinds are created together, and
    // ShowRows then hides those of the kind that is not displayed.
    if (_uiListItem.empty()) {
        texDragArea->setPicture(petObj->targetTexture);
        AddRows(ePETTYPE::PETTYPE_SPAWN);
        AddRows(ePETTYPE::PETTYPE_RIDE);
        ShowRows();
    }
    UpdateNewContent();
}

void UIPet::AddRows(ePETTYPE type)
{
    const auto tables = TableManager::instance();
    for (const _TABLE_Pet* row : tables->Query("dwpet_Type = {0} and dwServiceStep <= {1}", tables->mTablePet, +type,
                                               GameData::Inst()->dwServiceStep))
    {
        const auto own = GetPet(user(), row->dwID);
        // A pet that the player does not own gets a record with nothing but its id, so it is
        // listed as well. The rest of the class recognizes it by its level 0.
        const _PET_DATA data = own ? *own : _PET_DATA{.nPetID = row->dwID};
        SetInfoList(data);
        const auto item = uiListItem.copy(uiTable->object());
        // Padding to three digits makes the names sort like the numbers up to 999: basePetInfo007
        // comes before basePetInfo012, while 7 would come after 12.
        item->object()->name = StringMng::Format("basePetInfo{0:000}", row->dwui_see);
        item->SetData(*row, data.nLevel);
        item->onSelect = {this, &UIPet::CallSetInfoData};
        _uiListItem[row->dwID] = item;
    }
}

void UIPet::ShowRows()
{
    for (const auto& [id, row] : _uiListItem) row->object()->setActive(row->_isPet == _bIsPet);
    uiTable->repositionLater();
    // The old scroll position belonged to the rows that were visible before, and there may be
    // fewer of them now.
    if (const auto view = uiTable->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIPet::SetInfoList(const _PET_DATA& petdata)
{
    const _TABLE_Pet::_PetInfo *now = nullptr, *next = nullptr;
    const _TABLE_PetAbility *abilityNow = nullptr, *abilityNext = nullptr;
    const _TABLE_CREATURE_ABILITY* creature = nullptr;
    // Fills the five pointers through references. Each is tested before use below, because a level
    // may lack a row, as the highest one lacks a next.
    const _TABLE_Pet* const row =
        TableHelper::GetPetLevelInfo(petdata.nPetID, petdata.nLevel, now, next, abilityNow, abilityNext, creature);
    if (!row) return;
    const bool isPet = ePETTYPE(row->dwpet_Type) == ePETTYPE::PETTYPE_SPAWN;
    constexpr uint32_t attack = 486, speed = 487;
    UIPetInfo info{.nPetID = petdata.nPetID,
                   .nLevel = petdata.nLevel,
                   .szName = row->PetName(),
                   .ablist = abilitiesOf(abilityNow, abilityNext),
                   .spriteArrow = abilityNext != nullptr};
    if (creature) {
        info.addABName = text(isPet ? attack : speed);
        info.addABValue = strengthOf(petdata, isPet, creature->info);
    }
    // Without a next level there is no goal to count towards, so both slider values keep their
    // defaults. ShowProgress handles the highest level before it reads them.
    if (next) {
        info.sliderValue = static_cast<float>(petdata.nCount);
        info.sliderMaxValue = static_cast<float>(next->value);
    }
    // A known entry is replaced in place, which keeps the table order and thus the meaning of the
    // selection's `index`. A new entry can make the vector move its elements, so pointers from
    // GetUIPetInfo or CurrentUIPetInfo must not be kept across this call.
    auto& infos = kinds_[isPet ? 0 : 1].infos;
    const auto known = std::ranges::find(infos, info.nPetID, &UIPetInfo::nPetID);
    if (known != infos.end())
        *known = std::move(info);
    else
        infos.push_back(std::move(info));
}

const UIPetInfo* UIPet::GetUIPetInfo(int32_t id) const
{
    for (const Kind& kind : kinds_)
        if (const auto found = std::ranges::find(kind.infos, id, &UIPetInfo::nPetID); found != kind.infos.end())
            return &*found;
    return nullptr;
}

const UIPetInfo* UIPet::CurrentUIPetInfo() const
{
    const Kind& kind = Shown();
    // The range check also covers a list that is still empty: index 0 is not below size 0, so the
    // result is null.
    return kind.index < kind.infos.size() ? &kind.infos[kind.index] : nullptr;
}

Held<_PET_DATA> UIPet::CurrentPetData() const
{
    const UIPetInfo* const info = CurrentUIPetInfo();
    return info ? GetPet(user(), info->nPetID) : nullptr;
}

int32_t UIPet::GetCount(ePETTYPE type) const
{
    const auto& infos = kinds_[type == ePETTYPE::PETTYPE_SPAWN ? 0 : 1].infos;
    // The list also contains pets that the player does not own, with level 0, so its size would be
    // too high.
    return static_cast<int32_t>(std::ranges::count_if(infos, [](const UIPetInfo& info) { return info.nLevel > 0; }));
}

void UIPet::UpdateNewContent()
{
    for (const auto& [id, row] : _uiListItem) {
        const auto pet = GetPet(user(), id);
        // A pet that is not owned is marked too if its essence is there, because the essence can
        // register it.
        UICommon::Show(row->spriteNew, (!pet || pet->nLevel < highestPetLevel) && essenceOf(id));
    }
}

void UIPet::Open(int32_t type)
{
    // Must be set first: ShowRows filters by it, and SetInfoData takes the selection from the list
    // that it chooses.
    _bIsPet = type == 1;
    ShowRows();
    if (const auto book = baseNGUI.as<InterPetBook>()) book->InitUpgrade();
    SetInfoData();
}

void UIPet::CallSetInfoData(int32_t id)
{
    auto& [infos, index] = Shown();
    const auto found = std::ranges::find(infos, id, &UIPetInfo::nPetID);
    if (found != infos.end()) index = static_cast<size_t>(found - infos.begin());
    SetInfoData();
}

void UIPet::ChooseOneToRaise()
{
    for (auto& [infos, index] : kinds_) {
        const auto found = std::ranges::find_if(infos, canRaise);
        // A selection that can already be raised is kept. The test of `found` has to stay on the
        // left, because with an empty list it prevents the access to infos[index].
        if (found != infos.end() && !canRaise(infos[index])) index = static_cast<size_t>(found - infos.begin());
    }
}

void UIPet::Turn(int32_t step)
{
    auto& [infos, index] = Shown();
    // Also prevents a division by zero in the modulo below.
    if (infos.empty()) return;
    // Wraps around at both ends. With 5 pets, a step of -1 from index 0 gives (0 + 5 - 1) % 5 = 4,
    // and a step of 1 from index 4 gives 10 % 5 = 0. The -1 becomes a huge unsigned number, but
    // the unsigned addition wraps back to the right sum.
    index = (index + infos.size() + static_cast<size_t>(step)) % infos.size();
    if (const auto book = baseNGUI.as<InterPetBook>()) book->InitUpgrade();
    SetInfoData();
}

// ---- Selected pet

Ref<UIPetInventory> UIPet::Inventory() const
{
    const auto book = baseNGUI.as<InterPetBook>();
    // Null if the panel belongs to a window other than InterPetBook, so callers have to test the
    // result.
    return book ? Ref<UIPetInventory>(book->uiPetInventory) : nullptr;
}

void UIPet::SetInfoData()
{
    const UIPetInfo* const info = CurrentUIPetInfo();
    if (!info) return;
    constexpr uint32_t ofPets = 484, ofMounts = 485;
    ShowName(*info);
    labelPowerTitle->setText(text(_bIsPet ? ofPets : ofMounts));
    labelPowerName->setText(info->addABName);
    labelPower->setText(info->addABValue);
    ShowProgress(*info);
    ShowAbilities(*info);
    ShowSkills(*info);
    UpdateEquipButton();
    EntityUINpc::Show(info->nPetID, petObj->goModel, info->nLevel);
    // This light stays off for a pet that the player does not own, which has level 0.
    petObj->nomalLight->object()->setActive(info->nLevel > 0);
    for (const auto& [id, row] : _uiListItem) UICommon::Show(row->objSelect, id == info->nPetID);
    // The item panel may still show equipment of the previously selected pet.
    if (uiItemInfo) uiItemInfo->OnClose();
    if (const auto inventory = Inventory()) inventory->UpdateSelect(info->nPetID);
    ShowEquipment();
}

void UIPet::ShowName(const UIPetInfo& info)
{
    constexpr uint32_t level = 717, away = 432, equipped = 433;
    labelLevel->setText(info.nLevel > 0 ? StringMng::Format(text(level), info.nLevel) : "");
    // The result is -1 if the pet is in no preset. Being away on an adventure takes precedence
    // over being equipped. The mark is red for the current preset and green for another one.
    const int32_t preset = GetDeckIndex(user(), info.nPetID);
    std::string name = info.szName;
    if (IsPetAdventure(user(), info.nPetID))
        name += StringMng::Format("{0}[sup]({1})", "[00ff00]", text(away));
    else if (preset != -1)
        name += StringMng::Format("{0}[sup]({1})", preset == user().nDeckPreset ? "[ff0000] " : "[00ff00] ",
                                  text(equipped));
    labelName->setText(name);
}

/// Updates the progress and the buttons when the number of the selected pet's essences in the inventory has changed.
void UIPet::updated()
{
    const UIPetInfo* const info = CurrentUIPetInfo();
    // Comparing with the count drawn last avoids needless work. ShowProgress stores the new count,
    // so the next call returns here again.
    if (!info || essencesOf(info->nPetID) == shownEssences_) return;
    ShowProgress(*info);
    UpdateEquipButton();
    UpdateNewContent();
}

void UIPet::ShowProgress(const UIPetInfo& info)
{
    // The count is stored before the early return for the highest level. Otherwise updated() would
    // find a difference on each call and redraw without end.
    const int32_t held = shownEssences_ = essencesOf(info.nPetID);
    if (info.nLevel >= highestPetLevel) {
        sliderJungsuRegist->setValue(1);
        sliderJungsu->setValue(1);
        return labelJungsu->setText("max");
    }
    // The first bar includes the essences in the inventory, the second does not: with a progress
    // of 3 out of 10 and 4 essences held, they show 7 and 3 out of 10.
    sliderJungsuRegist->setValue(UICommon::Rate(0, info.sliderMaxValue, info.sliderValue + static_cast<float>(held)));
    sliderJungsu->setValue(UICommon::Rate(0, info.sliderMaxValue, info.sliderValue));
    labelJungsu->setText(
        StringMng::Format(held == 0 ? "{0} / {1}" : "{0}({2}) / {1} ", info.sliderValue, info.sliderMaxValue, held));
}

void UIPet::ShowAbilities(const UIPetInfo& info)
{
    for (size_t i = 0; i < abilityInfo.size(); ++i) {
        const auto& ability = info.ablist[i];
        // The list is filled from the front, so the widgets without an ability are the last ones,
        // and they are hidden.
        UICommon::Show(abilityInfo[i], ability.has_value());
        if (ability) abilityInfo[i]->SetDataStep(ability->szname, ability->szbefore, ability->szafter);
    }
}

void UIPet::ShowSkills(const UIPetInfo& info)
{
    // All slots are reset first, since this creature may have fewer skills than the one displayed
    // before, or no row at all.
    for (const auto& slot : skillSlot) {
        slot->Clear();
        UICommon::Show(slot, false);
    }
    const auto tellOfIt = [](const Ref<SkillSlot>& slot) {
        constexpr uint32_t forFights = 755, always = 756;
        if (!slot->tblSkill) return;
        InterToolTip::ShowText(slot->tblSkill->SkillName(), 60, false,
                               {text(slot->index < 2 ? forFights : always), slot->tblSkill->Description()});
    };
    // Each level has its own creature, with ids that run on from the pet's id: pet 1000 at level 3
    // uses 1002. Level 0 is treated like level 1, so a pet that is not owned shows the skills it
    // would start with.
    const auto* const creature =
        TableManager::instance()->mTableCreature.Find(info.nPetID + std::max(info.nLevel, 1) - 1);
    if (!creature) return;
    size_t next = 0;
    for (size_t i = 0; i < creature->dwSkill_index.size() && next < skillSlot.size(); ++i) {
        // Entries 2 and 3 are left out. `next` advances only for a displayed skill, so the slots
        // have no gaps: skills in entries 0, 1 and 4 go to slots 0, 1 and 2.
        if (i == 2 || i == 3 || creature->dwSkill_index[i] == 0) continue;
        const auto& slot = skillSlot[next];
        UICommon::Show(slot, true);
        slot->Init(static_cast<int32_t>(next++), creature->dwSkill_index[i], {this, tellOfIt});
    }
}

void UIPet::ShowEquipment()
{
    const auto pet = CurrentPetData();
    for (size_t i = 0; i < equipPetItem.size(); ++i) {
        const int32_t serial = pet ? pet->nEquipPetItem[i] : 0;
        // The slots before PETEQUIPSLOT_PET_HELMET belong to pets, and those from it onwards to
        // mounts. Only the slots of the displayed kind are visible.
        const bool isForPets = i < +ePETEQUIPSLOT::PETEQUIPSLOT_PET_HELMET;
        UICommon::Show(equipPetItem[i], isForPets == _bIsPet);
        // Clearing comes first, so that a slot with serial 0, which means empty, does not keep the
        // previous pet's icon.
        equipPetItem[i]->Clear();
        if (serial != 0) equipPetItem[i]->SetItemIcon(GetItemData(user(), serial));
    }
}

void UIPet::UpdateEquipButton()
{
    const UIPetInfo* const info = CurrentUIPetInfo();
    if (!info) return;
    // The preset stores the pet at index 0 and the mount at index 1, the same order as in
    // `kinds_`. The result decides which of the two buttons is visible.
    const bool isChosen = CurrentDeck(user()).nEquipPet[_bIsPet ? 0 : 1] == info->nPetID;
    EnableUnless(btnEquip, info->nLevel > 0 ? "" : Localization::text("WhyNot.PetIsUnknown"));
    UICommon::Show(btnEquip, !isChosen);
    UICommon::Show(btnUnEquip, isChosen);
    UICommon::SetEnable(btnRegist, canRaise(*info)); // the label beside it shows the count
    for (const auto& [id, row] : _uiListItem) row->UpdateStamp();
}

void UIPet::Redraw()
{
    SetInfoData();
    if (const auto inventory = Inventory()) inventory->UpdateData();
}

void UIPet::OnDrag()
{
    const auto touch = Touch::current();
    touch->cancelClick();
    const UIPetInfo* const info = CurrentUIPetInfo();
    if (!info) return;
    const auto& models = EntityMgr::instance()->_UINpcList;
    // The models are keyed by the creature's id, calculated as in ShowSkills. The two have to
    // agree, or dragging would not find the displayed model.
    const auto found = models.find(info->nPetID + std::max(info->nLevel, 1) - 1);
    if (found == models.end() || !found->second->entityGO) return;
    const auto& model = found->second->entityGO;
    // Dragging 100 units to the right gives an angle of -50. The turn is multiplied from the left,
    // so it is about the fixed vertical axis, not about the model's own.
    model->setRotation(Quat::about({0, 1, 0}, touch->unitsDragged().x * -0.5f) * model->rotation());
}

// ---- Equipment

void UIPet::SetSelectIcon(ePETEQUIPSLOT equipSlot)
{
    for (int32_t i = 0; i < std::ssize(equipPetItem); ++i)
        equipPetItem[static_cast<size_t>(i)]->SetSelectSwitch(i == +equipSlot);
}

void UIPet::UpdateLock()
{
    for (const auto& slot : equipPetItem) slot->UpdateLock();
}

void UIPet::OnClickItem(const Ref<IconSlot>& iconSlot)
{
    const auto pet = CurrentPetData();
    const auto item = iconSlot->itemData;
    if (uiItemInfo && item && item->nSerial != 0) {
        constexpr uint32_t takeOff = 115;
        Analytics::LogEvent("pet_inven_info_equiped");
        uiItemInfo->petData = pet;
        uiItemInfo->SetData(nullptr, item);
        if (pet && pet->nLevel > 0)
            uiItemInfo->ActionButtonBottom(
                0, text(takeOff),
                {this, [this, pet, item] {
                     // The slot is determined when the button is pressed, not when it is created.
                     // If it is -1, the pet does not wear the item, and nothing is sent.
                     const int32_t slot = GetEquipSlot(*pet, item->nSerial);
                     if (slot != -1) Send_ReqPetItemUnequip(pet->nPetID, item->nSerial, slot, {this, &UIPet::Redraw});
                 }});
        uiItemInfo->RepositionButtons();
    }
    // Also runs after a click on an empty slot, for which no item panel is opened.
    if (const auto inventory = Inventory()) inventory->RefleshItemInfo();
}

void UIPet::Send_ReqPetItemEquip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess)
{
    packets().Send_ReqPetItemEquip(whenItWearsOthers(actionSuccess), nPetID, nSerial, ePETEQUIPSLOT(slot));
}

void UIPet::Send_ReqPetItemUnequip(int32_t nPetID, int32_t nSerial, int32_t slot, Action actionSuccess)
{
    packets().Send_ReqPetItemUnequip(whenItWearsOthers(actionSuccess), nPetID, nSerial, ePETEQUIPSLOT(slot));
}

// ---- Assigning to the preset

void UIPet::OnEquip()
{
    constexpr uint32_t isAway = 431;
    const UIPetInfo* const info = CurrentUIPetInfo();
    if (!info) return;
    if (IsPetAdventure(user(), info->nPetID)) return MessageBox::Set(text(isAway));
    // Must be determined before WhenAtHome, because dismissing the mount changes `nSummonPet`. A
    // pet is summoned after each assignment, a mount only if the player was riding.
    const bool comes = _bIsPet || user().nSummonPet[+ePETSLOT::PETSLOT_RIDE] != 0; // riding continues on the new mount
    WhenAtHome({this, [this, comes] { ReqPetEquip(comes); }});
}

void UIPet::OnUnEquip() { WhenAtHome({this, &UIPet::ReqPetUnEquip}); }

/// Runs `action` after dismissing the summoned pet (or mount, if the panel shows mounts). Runs `action` at once if none is
/// summoned.
void UIPet::WhenAtHome(Action action)
{
    const int32_t out = user().nSummonPet[_bIsPet ? 0 : 1];
    out > 0 ? ReqPetDeSummon(out, std::move(action)) : action();
}

void UIPet::ReqPetDeSummon(int32_t petid, Action func)
{
    const auto isHome = [func](const auto& reply) {
        // Stored before `func` runs, so that the request it sends next already finds the pet
        // dismissed.
        user().nSummonPet = reply->nSummonPet;
        func();
        quickSlots()->UpdatePet();
    };
    packets().Send_ReqPetDeSummon(covered(isHome), petid);
}

void UIPet::ReqPetEquip(bool comes)
{
    // Determined now and captured by value, since the player can switch between pets and mounts
    // before the reply arrives.
    const auto kind = _bIsPet ? ePETSLOT::PETSLOT_SPAWN : ePETSLOT::PETSLOT_RIDE;
    const auto show = [this, kind, comes] {
        Redraw();
        if (comes) quickSlots()->TakeAlong(kind);
    };
    packets().Send_ReqPetEquip(whenPresetChanges({this, show}), CurrentUIPetInfo()->nPetID, user().nDeckPreset);
}

void UIPet::ReqPetUnEquip()
{
    packets().Send_ReqPetUnEquip(whenPresetChanges({this, &UIPet::Redraw}), CurrentUIPetInfo()->nPetID,
                                 user().nDeckPreset);
}

// ---- Raising the level

void UIPet::OnRegist()
{
    Analytics::LogEvent("pets_regist");
    const UIPetInfo* const info = CurrentUIPetInfo();
    const auto essence = info ? essenceOf(info->nPetID) : nullptr;
    if (!essence) return;
    // Captures nothing, so the reply does not depend on this panel. takeRegistration looks up the
    // window itself.
    const auto registered = [](const auto& reply) { takeRegistration(*reply); };
    // The request names only the essence. The same call registers a new pet or raises an owned
    // one, and the reply brings the resulting record.
    packets().Send_ReqPetRegist(covered(registered), essence->nSerial);
}
