// Own character: its data in the windows, and better equipment.

#include "engine/Guard.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "net/protocol/packets/Player.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/InterItemPower.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

namespace
{
// Can be null, so test the result before dereferencing it.
Held<_CREATURE_PC> ownRecord() { return PlayerAbilityTool::playerAbilityInfo.creaturePC(); }

// Null without an own record as well as without a table row for its ID.
const _TABLE_CREATURE* ownCreatureRow()
{
    const auto own = ownRecord();
    return own ? TableManager::instance()->mTableCreature.Find(own->nTableID) : nullptr;
}
} // namespace

// ---- Inventory changes

[[maybe_unused]] static const bool hearsOfItems = (onItemChange = &GameData::updateItemData);

static int32_t changedFor = 0; // CharacterScope::left() at the last change of the items

// Merges a burst of changes into one refresh: each call cancels the waiting one and starts the
// delay again. Changes at 0, 0.4 and 0.8 lead to a single refresh at 1.8.
void GameData::updateItemData()
{
    changedFor = CharacterScope::left();
    const Action refresh(Inst().get(), &GameData::Invoke_UpdateItemData);
    CancelCall(refresh);
    CallAfter(1, refresh);
}

void GameData::Invoke_UpdateItemData()
{
    // Drops the refresh if CharacterScope::left() has moved on since the change was noted, as the
    // items then belong to an earlier scope.
    if (!userData_ || changedFor != CharacterScope::left()) return;
    // Sorts before looking for windows, so the item data is in order even when there is no window
    // manager.
    Sort(userData_->ItemData);
    const auto windows = NGUIManager::Get();
    if (!windows) return;
    if (windows->IsLoadedActive(NGType::Inventory))
        windows->GetUI(NGType::Inventory, false)->CheckNewContent(false);
    else
        BadgeManager::instance()->CheckBadgePath(NGType::Inventory);
    if (windows->IsLoadedActive(NGType::PetBook)) windows->GetUI(NGType::PetBook, false)->CheckNewContent(false);
}

// ---- Character record

void GameData::UpdateMyCreaturePC(const Held<_CREATURE_PC>& creaturePC, bool bEquip)
{
    // A null record leaves an update that is already waiting untouched.
    if (!creaturePC) return;
    if (bEquip && userData_) UpdateEquip(*userData_, *creaturePC); // not delayed: could revert later changes
    newCreaturePC_ = creaturePC;
    // Collects the flag over all calls merged into one update. A change of equipment followed by a
    // plain ability update still counts as a change of equipment.
    newEquip_ |= bEquip;
    const Action take(this, &GameData::TakeMyCreaturePC);
    // At most one update per unit of game time, with the latest record. If the last one was at 10
    // and it is now 10.3, the call waits 0.7; at 12 the wait is -1 and it runs at once. Further
    // calls do not push the moment back, as it is measured from the last update.
    const double wait = lastUpdateMyCreaturePC_ + 1 - Time::game();
    CancelCall(take);
    if (wait > 0)
        CallAfter(static_cast<float>(wait), take);
    else
        take();
}

void GameData::TakeMyCreaturePC()
{
    lastUpdateMyCreaturePC_ = Time::game();
    const bool bEquip = std::exchange(newEquip_, false);
    // The model in the windows shows effects only for changes of equipment.
    if (const auto entities = EntityMgr::Get(); entities && entities->uiCharacter)
        entities->uiCharacter->bEffectSkip = !bEquip;
    // Both exchanges empty the pending state, so the next update starts without an old record or
    // flag.
    startTask(ShowMyCreaturePC(std::exchange(newCreaturePC_, nullptr)));
}

// Spreads the work over frames: first the windows, a frame later the abilities, whose refresh ends
// in ShowMyAbilities(). The record is taken by value because the caller's temporary is gone once
// the coroutine is suspended.
Task GameData::ShowMyCreaturePC(Held<_CREATURE_PC> creaturePC)
{
    co_await NextFrame();
    if (const auto windows = NGUIManager::Get()) windows->UpdateMyCreaturePC(creaturePC);
    co_await NextFrame();
    const Action showAbilities(this, [this, creaturePC] { ShowMyAbilities(creaturePC); });
    PlayerAbilityTool::playerAbilityInfo.RefreshAbilityInfo(showAbilities);
}

void GameData::ShowMyAbilities(const Held<_CREATURE_PC>& creaturePC)
{
    const auto entities = EntityMgr::Get();
    const auto windows = NGUIManager::Get();
    if (!windows) return;
    if (entities && !windows->IsLoadedOpened(NGType::CharacterInfoOther)) entities->UpdateUICharacter(ownRecord());
    windows->UpdateMyAbilities();
    // A dead character has no companion. Ignores the change of battle power until the revival.
    const bool hasFallen = entities && entities->_MyChar && entities->_MyChar->_bIsDead;
    if (!hasFallen)
        Guard("showing the battle power", [&] {
            windows->GetUI<InterItemPower>(NGType::ItemPower, true)
                ->SetPower(static_cast<int32_t>(GetPower(*creaturePC)));
        });
    // Ends the suppression that TakeMyCreaturePC() may have set for this update.
    if (entities && entities->uiCharacter) entities->uiCharacter->bEffectSkip = false;
}

void GameData::Send_ReqMyPcInfo(Callback<void(const Held<_CREATURE_PC>&)> actionResult)
{
    // The record is tidied before it is passed on. actionResult runs right after
    // UpdateMyCreaturePC(), so the equipment is already taken over if there is user data, but the
    // windows still show the old state.
    const auto answered = [actionResult](const auto& reply) {
        const auto creature = part(reply, reply->CreaturePC);
        ClearEmptySpace(*creature);
        Inst()->UpdateMyCreaturePC(creature, true);
        actionResult(creature);
    };
    // The second callback hands over nullptr, so actionResult has to cope with null.
    packets().Send_ReqMyPcInfo(covered(answered, [actionResult](int32_t) { actionResult(nullptr); }));
}

// ---- Better items

void GameData::AddBetterItem(const _ITEM_DATA& itemData)
{
    const auto item = PlayerAbilityTool::GetItemDataAbility(itemData);
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(itemData.nItemID);
    // A required class of 0 fits everyone, and a missing row does not exclude the item.
    // std::cmp_not_equal compares the values correctly even if the two types differ in sign.
    const bool isForOthers = row && row->dwReqClass != 0 && std::cmp_not_equal(row->dwReqClass, +userData_->eClass);
    if (!item || isForOthers) return;
    // Needed before IsBetterItem(), which compares equipPower().
    item->UpdateEquipPower(itemData);
    int32_t equipSlot;
    if (!IsBetterItem(item, equipSlot)) return;
    // Inserts the item first, but behind the visible one, which the player may be about to tap.
    const auto windows = NGUIManager::Get();
    const bool isOffering = windows && windows->IsLoadedActive(NGType::BetterItem);
    // With A and B waiting, a new X gives A, X, B while the window is showing, and X, A, B
    // otherwise. The test for an empty list keeps the position within bounds.
    listBetterItem.insert(listBetterItem.begin() + (isOffering && !listBetterItem.empty()), item);
    if (windows && !isOffering) windows->GetUI(NGType::BetterItem, true)->OnOpen();
}

// Only types from weapon to earring that are not already worn qualify. Having nothing to compare
// with counts as better, equal power does not: 120 against 120 is refused. After an early refusal
// equipSlot stays -1.
bool GameData::IsBetterItem(const Held<ItemSerialPower>& find, int32_t& equipSlot) const
{
    equipSlot = -1;
    const auto own = ownRecord();
    if (!find || !own || find->dwEquipItemType < eEQUIPTYPE::EQUIPTYPE_WEAPON ||
        find->dwEquipItemType > eEQUIPTYPE::EQUIPTYPE_EARRING || IsEquip(*own, find->serial))
        return false;
    const auto worn = GetEquipTypePower(find->dwEquipItemType, equipSlot);
    return !worn || worn->equipPower() < find->equipPower();
}

// Reports the slot through equipSlot. The result is null without an own record or when the slot is
// -1, which also keeps -1 from being used as an index.
Held<ItemSerialPower> GameData::GetEquipTypePower(eEQUIPTYPE dwEquipItemType, int32_t& equipSlot) const
{
    const auto own = ownRecord();
    equipSlot = GetEquipSlot(dwEquipItemType, own.get());
    return own && equipSlot != -1 ? PlayerAbilityTool::GetItemDataAbility(own->EquipItem[equipSlot]) : nullptr;
}

void GameData::RemoveFirstBetterItem()
{
    if (!listBetterItem.empty()) listBetterItem.erase(listBetterItem.begin());
}

// ---- Camera zoom limits. The creature's row may be missing.

float GameData::maxCamZoom()
{
    // The member remembers the last known limit, which goes on counting while the row is missing.
    // 13 applies until there has been a positive one.
    if (const _TABLE_CREATURE* row = ownCreatureRow()) maxcamzoomvalue_ = row->fLongZoom;
    return maxcamzoomvalue_ > 0 ? maxcamzoomvalue_ : 13;
}

float GameData::curCamZoom()
{
    const _TABLE_CREATURE* row = ownCreatureRow();
    // Keeps the zoom between 5 and the row's long zoom, otherwise falls back to the row's fZoom.
    // With a long zoom of 15, a value of 10 stays, while 4 and 16 are replaced.
    if (row && (curcamzoomvalue_ < 5 || curcamzoomvalue_ > row->fLongZoom)) curcamzoomvalue_ = row->fZoom;
    return curcamzoomvalue_ > 0 ? curcamzoomvalue_ : 9;
}
