/*
 * Shows a character's equipment, costumes and abilities, and sends the requests that change what
 * the player's own character wears. A reply is first written into the player's `DeckData`; the
 * caller then learns the outcome and can redraw with `UpdateData`. The panel keeps the character
 * and user records of the last `UpdateData`, and its redraws read from these.
 * `UpdateCreaturePC_EquipItem` instead fetches a new record from the server, applies it to the
 * character in the world and passes that character's record to the caller.
 */
#include "features/items/UIEquip.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/InterInventory.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "ui/IconSlot.h"
#include "ui/InterItemPower.h"
#include "ui/InterToolTip.h"
#include "ui/InterWait.h"
#include "ui/NameValue.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/UIModelTexture.h"

#include <cmath>

LAYOUT_COMPILED_HERE(UIEquip)

namespace
{
PART("UI/Parts/UIEquip.json", UIEquip)

/// Returns the reply handler for an equipment change. The handler calls `result` one frame later.
template <class Change> auto onChanged(const UIEquip::Result& result, Change change)
{
    // Captures `result` and the outcome by value, since the locals of the handler are gone by the
    // next frame.
    const auto tell = [result](bool done) { CoroutineAgent::OnNextFrameRoutine([result, done] { result(done); }); };
    // The decks change before `result` is scheduled, so a redraw started from `result` already
    // sees the new equipment.
    const auto changed = [tell, change](const auto& reply) {
        change(*reply, user().DeckData);
        tell(true);
    };
    // On failure the decks stay as they are, and the caller gets false without the error code.
    return covered(changed, [tell](int32_t) { tell(false); });
}

void takeOwnRecord(const _CREATURE_PC& creature, const Callback<void(const Held<_CREATURE_PC>&)>& actionResult)
{
    const auto own = EntityMgr::instance()->_MyChar;
    // The character may be absent when the reply arrives. The caller then gets null, as after a
    // refused request.
    if (!own) return actionResult(nullptr);
    own->UpdateAbility(creature.fAbility);
    own->UpdateEquipItem(creature);
    GameData::Inst()->UpdateMyCreaturePC(own->info, true);
    // Passes on the record of the character in the world, not that of the reply, which serves only
    // as the source of abilities and equipment.
    actionResult(own->info);
}
} // namespace

// ---- Requests

void UIEquip::Send_ReqEquipItem(eEQUIPSLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        // Preset and slot come from the reply, not from the current state, so the right deck
        // changes even if the player has switched presets in the meantime.
        decks.at(reply.nEquipPreset).nEquipItem.at(+reply.eEquipSlot) = reply.nSerial;
    });
    packets().Send_ReqEquipItem(listener, user().nDeckPreset, slot, serial);
}

void UIEquip::Send_ReqUnEquipItem(eEQUIPSLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        // Serial 0 marks an empty slot; `ShowItems` skips such entries.
        decks.at(reply.nEquipPreset).nEquipItem.at(+reply.eEquipSlot) = 0;
    });
    packets().Send_ReqUnEquipItem(listener, user().nDeckPreset, slot, serial);
}

void UIEquip::Send_ReqEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        // Costumes have their own array in the deck and their own preset field in the reply,
        // although the request carries the same `nDeckPreset` as for equipment.
        decks.at(reply.nCostumePreset).nEquipCostume.at(+reply.eCostumeSlot) = reply.nSerial;
    });
    packets().Send_ReqEquipCostume(listener, user().nDeckPreset, slot, serial);
}

void UIEquip::Send_ReqUnEquipCostume(eCOSTUMESLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        decks.at(reply.nCostumePreset).nEquipCostume.at(+reply.eCostumeSlot) = 0;
    });
    packets().Send_ReqUnEquipCostume(listener, user().nDeckPreset, slot, serial);
}

void UIEquip::Send_ReqEquipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        // Written into each deck, unlike equipment and costumes, so the ring stays on when the
        // player changes the preset.
        for (_DECK_DATA& deck : decks) deck.nEquipCouple.at(+reply.eCoupleSlot) = reply.nSerial;
    });
    packets().Send_ReqCoupleEquip(listener, serial, 0, slot);
}

void UIEquip::Send_ReqUnequipCouple(eCOUPLEEQUIPSLOT slot, int32_t serial, Result result)
{
    if (+slot == -1 || serial == 0) return;
    const auto listener = onChanged(result, [](const auto& reply, auto& decks) {
        // Has to clear each deck as well, or the ring would reappear after a change of preset.
        for (_DECK_DATA& deck : decks) deck.nEquipCouple.at(+reply.eCoupleSlot) = 0;
    });
    packets().Send_ReqCoupleUnequip(listener, serial, 0, slot);
}

void UIEquip::Send_ReqCostumeHide(eCOSTUMESLOT slot, int32_t hide, Callback<void(int32_t, int32_t, int32_t)> response)
{
    if (+slot == -1) return;
    const auto hidden = [response](const auto& reply) {
        // Stores the value confirmed by the reply, not the requested one. `response` then runs
        // directly, without the delay of one frame that the equipment requests have.
        user().DeckData.at(reply->nCostumePreset).nHideCostume.at(+reply->eCostumeSlot) = reply->nHide;
        response(reply->nCostumePreset, +reply->eCostumeSlot, reply->nHide);
    };
    packets().Send_ReqCostumeHide(covered(hidden), user().nDeckPreset, slot, hide);
}

// The item type selects the kind of request, and whether the serial is in a slot now selects the
// direction. Item types outside the three branches send nothing and do not call `actionResult`.
void UIEquip::ChangeEquip(const Held<_ITEM_DATA>& itemData, const _TABLE_ITEM& tbl, Result actionResult)
{
    const int32_t serial = itemData->nSerial;
    const auto type = tbl.dwEquipItemType;
    if (tbl.dwItemType == eITEMTYPE::ITEMTYPE_COSTUME) {
        // Looks up by serial where the costume is worn. If it is not worn, the target slot follows
        // from its type instead.
        const int32_t worn = GetEquipCostumeSlot(user(), serial);
        if (worn != -1)
            Send_ReqUnEquipCostume(eCOSTUMESLOT(worn), serial, actionResult);
        else
            Send_ReqEquipCostume(eCOSTUMESLOT(GetCostumeSlot(type)), serial, actionResult);
    } else if (tbl.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP && type == eEQUIPTYPE::EQUIPTYPE_COUPLE) {
        // Couple rings share their item type with ordinary equipment, so this branch must stay
        // before the general one, which would otherwise send them as such. Rings have one fixed
        // slot, so none is looked up.
        constexpr auto ring = eCOUPLEEQUIPSLOT::COUPLEEQUIPSLOT_RING;
        if (GetEquipCoupleSlot(user(), serial) != -1)
            Send_ReqUnequipCouple(ring, serial, actionResult);
        else
            Send_ReqEquipCouple(ring, serial, actionResult);
    } else if (tbl.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP || tbl.dwItemType == eITEMTYPE::ITEMTYPE_EQUIP_AURA) {
        // The two forms of `GetEquipSlot` differ: by serial, it finds the slot where the item is
        // worn; by type, the slot where it would go.
        const int32_t worn = GetEquipSlot(user(), serial);
        if (worn != -1)
            Send_ReqUnEquipItem(eEQUIPSLOT(worn), serial, actionResult);
        else
            Send_ReqEquipItem(eEQUIPSLOT(GetEquipSlot(type, &user())), serial, actionResult);
    }
}

void UIEquip::UpdateCreaturePC_EquipItem(const Held<_ITEM_DATA>& itemData,
                                         Callback<void(const Held<_CREATURE_PC>&)> actionResult)
{
    // The test for worn items runs inside the delayed call, so it sees the equipment of that
    // frame. The captured handle keeps the item's record until then.
    CoroutineAgent::OnNextFrameRoutine([itemData, actionResult] {
        if (!IsEquip(user(), itemData->nSerial, false, true)) return actionResult(nullptr);
        // Delays the battle power message until the reply, so that it shows all changes at once.
        InterItemPower::bPin = true;
        // `bPin` is static and outlives this call, so each way out has to reset it: both reply
        // handlers and the callback of the wait window.
        InterWait::Show(true, 10, [] { InterItemPower::bPin = false; });
        const auto answered = [actionResult](const auto& reply) {
            // Reset before the new abilities are applied, so that the message about them is no
            // longer held back.
            InterItemPower::bPin = false;
            takeOwnRecord(reply->CreaturePC, actionResult);
        };
        const auto refused = [actionResult](int32_t) {
            InterItemPower::bPin = false;
            actionResult(nullptr);
        };
        packets().Send_ReqMyPcInfo(uncovering(answered, refused));
    });
}

// ---- Panel

void UIEquip::created()
{
    uiItemInfo->SetBaseNGUI(baseNGUI);
    uiItemInfo->onUpdateButton = {this, &UIEquip::ShowButtons};
    UICommon::Show(uiItemInfo, false);
    UICommon::Show(baseAbility, false);
    // The test for the table is part of the loop condition: in a window without it no rows are
    // made, and the null entries are skipped in `UpdateAbilityAll`.
    for (size_t i = 0; i < arrayAbilitys.size() && uiTableAbilityAll; ++i) {
        arrayAbilitys[i] = baseAbility.copy(uiTableAbilityAll->object());
        arrayAbilitys[i]->onClick = {this, &UIEquip::OnClickAbility};
        // Hidden abilities get a row too, only inactive, so the index of a row stays equal to the
        // number of its ability.
        arrayAbilitys[i]->object()->setActive(!GameData::hideAbility(static_cast<int32_t>(i)));
    }
    for (const auto& row : nameValueBaseAbility) row->onClick = {this, &UIEquip::OnClickAbility};
    forEachSlot([this](const Ref<IconSlot>& slot) { slot->onClickItem = {this, &UIEquip::OnClickItem}; });
    Clear();
}

void UIEquip::enabled()
{
    UIInternalBase::enabled();
    if (toggleDetail) toggleDetail->setValue(false);
}

void UIEquip::disabled()
{
    UIInternalBase::disabled();
    if (!NGUIManager::Get()) return; // the client is shutting down
    // Switches the full ability list off one frame later, once disabling has finished. `enabled`
    // does the same at the next opening.
    CoroutineAgent::OnNextFrameRoutine({this, &UIEquip::ClearDetail});
    const auto inventory = baseNGUI ? baseNGUI->object()->get<InterInventory>() : nullptr;
    // The inventory's item panel compares with the equipment shown here, so it also has to refresh
    // when this panel goes away.
    if (inventory && inventory->uiInventory) inventory->uiInventory->RefleshItemInfo();
}

void UIEquip::ClearDetail()
{
    if (toggleDetail) toggleDetail->setValue(false);
}

// Visits equipment first, then costumes, and skips slots that the window's layout lacks. Costume
// slots are `Opt`, so they are converted to give the action one type for both.
template <class Action> void UIEquip::forEachSlot(Action action)
{
    for (const auto& slot : equipItem)
        if (slot) action(slot);
    for (const auto& slot : costumeItem)
        if (slot) action(Ref<IconSlot>(slot));
}

// Runs before each redraw, because `ShowItems` touches only filled slots: an empty slot would
// otherwise keep the previous character's item.
void UIEquip::Clear()
{
    forEachSlot([](const Ref<IconSlot>& slot) { slot->Clear(); });
    for (const auto& label : {labelCharacterServer, labelCharacterLevel, labelCharacterName, labelCharacterJob,
                              labelCharacterFaction, labelCharacterPower})
        label->setText("");
    UICommon::Show(labelCharacterNameFx, false);
}

void UIEquip::UpdateData(const Held<_CREATURE_PC>& creaturePC, const Held<_USER_DATA>& userData)
{
    Clear();
    // For the same character, the item panel stays open: the window refreshes it.
    const bool isSame = creaturePC && creaturePC_ && creaturePC->dwPlayerID == creaturePC_->dwPlayerID;
    // Has to run before `creaturePC_` is replaced. The comparison uses the player ID, so a newly
    // loaded record of the same character counts as the same.
    if (!isSame && uiItemInfo && uiItemInfo->object()->isActive()) uiItemInfo->OnClose();
    // Null empties the display but keeps the stored records, so a later `UpdateData()` without
    // arguments draws the previous character again.
    if (!creaturePC) return;
    creaturePC_ = creaturePC;
    userData_ = userData;
    ShowCharacter();
    ShowItems();
    const NGType host = baseNGUI ? baseNGUI->ngType : NGType::None;
    UICommon::Show(goButton, host == NGType::Inventory || host == NGType::CharacterInfoMine);
    // Filled only while visible; `OnCharacterDetail` fills it when the player opens it.
    if (uiTableAbilityAll && uiTableAbilityAll->object()->isActive()) UpdateAbilityAll();
}

void UIEquip::SetCreaturePC(const Held<_CREATURE_PC>& creaturePC)
{
    creaturePC_ = creaturePC; // perhaps the same record with new abilities
    // An inactive panel just stores the record and leaves the drawing to a later `UpdateData`.
    if (object()->isActive()) UpdateData();
}

void UIEquip::ShowCharacter()
{
    const auto& server = GameData::Inst()->gameServer;
    labelCharacterServer->setText(server ? server->Name() : "");
    labelCharacterLevel->setText(StringMng::Format(TableHelper::GetString(717), creaturePC_->nLevel));
    labelCharacterName->setText(creaturePC_->szName);
    labelCharacterJob->setText(GameData::GetClassName(creaturePC_->eClass));
    labelCharacterFaction->setText(GameData::GetFactionName(creaturePC_->eFaction));

    using enum eABILITY;
    const auto of = [&](eABILITY ability) { return creaturePC_->fAbility[+ability]; };
    // Rounds to the nearest number, while the main abilities are cut off: 1234.6 becomes 1235
    // here, but 1234 in `ShowMainAbilities`.
    labelCharacterPower->setText(UICommon::GetDigitNumber(static_cast<int32_t>(std::nearbyint(of(BATTLE_POWER)))));
    ShowMainAbilities(nameValueBaseAbility, creaturePC_->fAbility);
    // Rows 4 and 5 are filled here because `ShowMainAbilities` fills only rows 0 to 3, so that it
    // also works for callers with four rows. These two values keep their fraction.
    nameValueBaseAbility[4]->SetAbility(+AVOIDRATE, of(AVOIDRATE));
    nameValueBaseAbility[5]->SetAbility(+HITRATE, of(HITRATE));
}

// Needs at least four rows, and abilities indexed by the number of `eABILITY`. It reads no
// members, so other windows can use it for their own rows.
void UIEquip::ShowMainAbilities(std::span<const Ref<NameValue>> rows, std::span<const float> abilities)
{
    using enum eABILITY;
    const auto of = [&](eABILITY ability) { return std::trunc(abilities[static_cast<size_t>(+ability)]); };
    rows[0]->SetAbility(+HEALTH_POINT, of(HEALTH_POINT));
    rows[1]->SetAbility(+MANA_POINT, of(MANA_POINT));
    rows[2]->SetAbility(+PHYSICAL_OFFENCE_MIN, of(PHYSICAL_OFFENCE_MIN), of(PHYSICAL_OFFENCE_MAX));
    // Has to follow `SetAbility`, which sets the name of the ability. `OnClickAbility` later
    // passes this text to the tooltip.
    rows[2]->labelName->setText(Localization::text("Attack")); // instead of "minimum attack"
    rows[3]->SetAbility(+PHYSICAL_DEFENCE, of(PHYSICAL_DEFENCE));
}

/// Fills the equipment and costume slots. Prefers the items' records in the player's inventory to the copies in the character's
/// record.
void UIEquip::ShowItems()
{
    const auto show = [&](const Ref<IconSlot>& slot, _ITEM_DATA& item) {
        if (!slot || item.nSerial == 0) return;
        const auto own = userData_ ? GetItemData(*userData_, item.nSerial) : nullptr;
        // The copy in the character's record serves for other characters, whose `userData_` is
        // null, and for items not found in the player's inventory.
        slot->SetItemIcon(own ? own : part(creaturePC_, item));
    };
    for (size_t i = 0; i < equipItem.size(); ++i) show(equipItem[i], creaturePC_->EquipItem[i]);
    for (size_t i = 0; i < costumeItem.size(); ++i) show(costumeItem[i], creaturePC_->EquipCostume[i]);
    // The toggles act on the player's own deck, so they disappear for a character shown without a
    // user record.
    for (const auto& toggle : toggleViewCostume) UICommon::Show(toggle, userData_ != nullptr);
    if (userData_) UpdateHideCostume();
}

void UIEquip::UpdateHideCostume()
{
    // The toggle is on while the costume is visible, the reverse of `nHideCostume`: 0 switches it
    // on. Without notice, because this only shows the stored state and must not send a new request
    // through `CostumeHide`.
    for (size_t i = 0; i < toggleViewCostume.size(); ++i)
        if (toggleViewCostume[i]) toggleViewCostume[i]->setWithoutNotice(CurrentDeck(*userData_).nHideCostume[i] == 0);
}

void UIEquip::UpdateAbilityAll()
{
    for (size_t i = 0; i < arrayAbilitys.size(); ++i)
        if (arrayAbilitys[i] && creaturePC_)
            arrayAbilitys[i]->SetAbility(static_cast<int32_t>(i), creaturePC_->fAbility[i]);
}

void UIEquip::UpdateLock()
{
    forEachSlot([](const Ref<IconSlot>& slot) { slot->UpdateLock(); });
}

void UIEquip::SetItemInfoType(UIItemInfoNew::ItemInfoType type)
{
    if (uiItemInfo) uiItemInfo->SetItemInfoType(type);
}

void UIEquip::RefleshItemInfo()
{
    // Repeats the click on the slot that the panel shows, which loads its item again and also
    // refreshes the inventory's item panel.
    if (uiItemInfo && uiItemInfo->object()->isActive()) OnClickItem(uiItemInfo->iconSlot);
}

void UIEquip::ClearSelect()
{
    forEachSlot([](const Ref<IconSlot>& slot) { slot->SetSelect(false); });
}

void UIEquip::SetSelectIcon(eEQUIPSLOT equipSlot)
{
    ClearSelect();
    if (+equipSlot != -1) equipItem.at(+equipSlot)->SetSelect(true);
}

void UIEquip::SetSelectIcon(eCOSTUMESLOT costumeSlot)
{
    ClearSelect();
    // Costume slots are optional in the layout, so the slot is tested first. `at` has checked the
    // index by then.
    if (+costumeSlot != -1 && costumeItem.at(+costumeSlot)) costumeItem[+costumeSlot]->SetSelect(true);
}

// ---- Widget handlers

void UIEquip::OnClickItem(const Ref<IconSlot>& slot)
{
    const auto inventory = baseNGUI ? baseNGUI->object()->get<InterInventory>() : nullptr;
    // A click on an empty slot opens nothing, but the inventory below still refreshes.
    if (uiItemInfo && slot->itemData && slot->tblItem) {
        Analytics::LogEvent("inven_info_equiped");
        const Held<_ITEM_DATA> item = slot->itemData;
        uiItemInfo->SetData(creaturePC_, item);
    }
    // Updates the comparison in the inventory's item panel.
    if (inventory && inventory->uiInventory) inventory->uiInventory->RefleshItemInfo();
}

/// Adds the button for unequipping the item, in the inventory window only.
void UIEquip::ShowButtons(const Ref<UIItemInfoNew>& info, const Held<_ITEM_DATA>& item, const _TABLE_ITEM* row)
{
    constexpr uint32_t takeOff = 115;
    // Ignores whether the change succeeded: either way the panel is redrawn and the item panel
    // closes. This local hides the function template of the same name.
    const Result onChanged(this, [this](bool) {
        UpdateData();
        if (uiItemInfo->object()->isActive()) uiItemInfo->OnClose();
    });
    // The button keeps `row` as a plain pointer and reads it at the click, so the row must live as
    // long as the button.
    if (row && baseNGUI.as<InterInventory>())
        info->ActionButtonBottom(0, TableHelper::GetString(takeOff), [info, item, row, onChanged] {
            // Switched off before the request is sent, so a second click cannot send another one
            // while the reply is pending.
            info->SwitchOffButtons();
            ChangeEquip(item, *row, onChanged);
        });
    info->RepositionButtons();
}

void UIEquip::OnClickAbility(const Ref<NameValue>& row)
{
    const auto own = PlayerAbilityTool::playerAbilityInfo.creaturePC();
    // The calculation belongs to the player's own character, so rows of another character do not
    // open it.
    if (!own || !creaturePC_ || own->nSequenceID != creaturePC_->nSequenceID) return;
    const auto window = NGUIManager::instance()->GetUI<InterToolTip>(NGType::ToolTip, true);
    if (window) window->ShowCalcList(row->labelName->text(), row->abilityType);
}

void UIEquip::CostumeHide(size_t slot)
{
    const auto& toggle = toggleViewCostume.at(slot);
    // Reacts only if this toggle is the one being handled now, so calls caused by another widget
    // send nothing.
    if (!toggle || Toggle::current() != toggle) return;
    // Inverts the value: a toggle that is on sends 0 for visible, one that is off sends 1. The
    // redraw after the reply sets the toggles from the deck.
    Send_ReqCostumeHide(eCOSTUMESLOT(static_cast<int32_t>(slot)), toggle->value() ? 0 : 1,
                        {this, [this](int32_t, int32_t, int32_t) { UpdateData(); }});
}

void UIEquip::OnCharacterDetail()
{
    // Runs for both directions of the toggle, but only opening needs work.
    if (!toggleDetail || !toggleDetail->value()) return;
    Analytics::LogEvent("inven_detailstatus");
    // Needed here because `UpdateData` skips the table while it is hidden, so its values may be
    // old.
    UpdateAbilityAll();
    const auto view = uiTableAbilityAll ? uiTableAbilityAll->object()->getAbove<UIScrollView>() : nullptr;
    // Waits one frame so that the newly shown rows are laid out before the scroll position is
    // reset.
    if (view) CoroutineAgent::OnNextFrameRoutine({view, [view] { view->resetPosition(); }});
}

void UIEquip::OnSwitchCostume() { open(NGType::ShopClothes); }
