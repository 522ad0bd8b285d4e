#include "features/items/InterBetterItem.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/items/UIEquip.h"
#include "features/quests/TutorialManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/KindOfCreature.h"
#include "ui/Interruptions.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/NpcBuild.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterBetterItem.prefab", InterBetterItem)

std::vector<Held<ItemSerialPower>>& waiting() { return GameData::Inst()->listBetterItem; }

/// Whether the item is still in the inventory and better than the equipped one.
bool isOffered(const Held<ItemSerialPower>& item)
{
    int32_t equipSlot;
    return GetItemData(user(), item->serial) && GameData::Inst()->IsBetterItem(item, equipSlot);
}

/// Whether the character is in battle mode near a living, attackable boss.
bool fightsBoss()
{
    constexpr float near = 20; // metres
    const auto own = ownCharacter();
    return own && own->_BattleMode() &&
           std::ranges::any_of(EntityMgr::instance()->EntityList, [&](const Held<Entity>& entity) {
               const auto* const npc = dynamic_cast<const EntityNpc*>(entity.get());
               return npc && npc->npcbuild && isBoss(npc->npcbuild->grade) && npc->IsAttackable() && !npc->_bIsDead &&
                      own->distanceCheck(npc->entityGO->worldPosition(), near);
           });
}

/// Whether the window may appear now, or, if it is already open (`shows`), may stay open.
bool mayOffer(bool shows)
{
    return (shows || !TutorialManager::IsAboutToPoint()) && !fightsBoss() &&
           mayInterrupt(PlayerActivity::Question | PlayerActivity::Fight | PlayerActivity::Dungeon |
                        PlayerActivity::Errand | (shows ? PlayerActivity::NewLevel : PlayerActivity::Nothing));
}
} // namespace

InterBetterItem::InterBetterItem()
{
    ngType = NGType::BetterItem;
    bCloseable = true;
}

bool InterBetterItem::NextItem()
{
    int32_t equipSlot;
    while (!waiting().empty() && !GameData::Inst()->IsBetterItem(waiting().front(), equipSlot))
        GameData::Inst()->RemoveFirstBetterItem();
    return !waiting().empty();
}

void InterBetterItem::OnOpen()
{
    if (NextItem())
        CoroutineAgent::OnNextFrameRoutine({this, &InterBetterItem::Show});
    else if (IsActive())
        Close_CancelInvoke();
}

/// Shows the first offer that is still in the inventory. Tries again each second until the window may be shown.
void InterBetterItem::Show()
{
    if (waiting().empty()) return;
    if (!mayOffer(IsActive())) {
        Close_CancelInvoke();
        return CallAfter(1, {this, &InterBetterItem::Show});
    }
    const auto item = GetItemData(user(), waiting().front()->serial);
    if (!item) {
        GameData::Inst()->RemoveFirstBetterItem();
        return OnOpen();
    }
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot); slots && !IsActive())
        slots->uiQuickSlotBuff->OnClose(); // would cover the button
    NGUIBehaviour::OnOpen();
    iconSlot->SetItemIcon(item);
    CancelCalls(this);
    CallEvery(1, 1, {this, &InterBetterItem::Invoke_CheckList});
    Invoke_CheckList();
}

void InterBetterItem::updated()
{
    if (!mayOffer(true)) Show(); // hides the window and tries again later
}

void InterBetterItem::Invoke_CheckList()
{
    UICommon::Show(btnNext, std::ranges::count_if(waiting(), isOffered) > 1);
    if (waiting().empty() || !isOffered(waiting().front())) OnOpen(); // shows the next offer, or closes
}

void InterBetterItem::Close_CancelInvoke()
{
    for (const auto call : {&InterBetterItem::Invoke_CheckList, &InterBetterItem::Show}) CancelCall({this, call});
    NGUIBehaviour::OnClose(false);
}

/// Hides the window if `bBack` is true or the list of offers is empty. Otherwise calls OnOpen(), which checks the offers again.
void InterBetterItem::OnClose(bool bBack)
{
    if (waiting().empty() || bBack)
        Close_CancelInvoke();
    else
        OnOpen();
}

void InterBetterItem::ClearUI() { CancelCalls(this); }

/// Shows the next offer, and moves the current one to the end of the list.
void InterBetterItem::OnNext()
{
    if (!waiting().empty()) std::ranges::rotate(waiting(), waiting().begin() + 1);
    OnOpen();
}

/// Equips the offered item if it is still better than the equipped one. Then shows the next offer, or closes the window if
/// there is none. Keeps the window open until the reply, so that a second tap does not reach the game world.
void InterBetterItem::OnClickEquip()
{
    Analytics::LogEvent("item_quick_equip");
    const auto item = iconSlot->itemData;
    const auto power = item ? PlayerAbilityTool::GetItemDataAbility(*item) : nullptr;
    int32_t equipSlot;
    if (!GameData::Inst()->IsBetterItem(power, equipSlot)) return OnOpen();
    const auto answered = [this, serial = item->nSerial](bool) {
        std::erase_if(waiting(), [&](const auto& offered) { return offered->serial == serial; });
        if (IsActive()) OnOpen();
    };
    UIEquip::Send_ReqEquipItem(eEQUIPSLOT(equipSlot), item->nSerial, {this, answered});
}

void InterBetterItem::Repaint()
{
    if (IsActive()) OnOpen();
}
