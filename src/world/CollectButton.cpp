/*
 * Lets the player gather objects in reach. AddTarget() and ReleaseTarget() keep the list of these,
 * and SetTarget() offers the first one through the button. A click passes the checks in
 * OnClickButton() and starts Collecting(), which fills the bar and then requests the object from
 * the service. The button stays in DONE until a broadcast reaches ReceiveCollect() or the object
 * is gone. It then returns to NONE, from where the next target is chosen.
 */
#include "world/CollectButton.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "engine/Animator.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/World.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Gathering.h"
#include "player/Progress.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(CollectButton)

/// Starts the gathering animation, or repeats it if it has ended. To be called in each frame of the gathering. Does nothing
/// while the player's character moves.
void work()
{
    if (!ownCharacter() || ownCharacter()->curaction.action == EntityPlayer::eAction::_Move) return;
    const auto& movements = ownCharacter()->_animationMgr;
    if (movements->_animator->state() != "Breath") movements->SetBreath();
}

void stopGathering()
{
    if (!ownCharacter()) return;
    // Leaves the gathering animation by way of the walking one, which ends 0.1 seconds later
    // unless the character is really moving by then. The character is looked up again, since it
    // may be gone.
    ownCharacter()->_animationMgr->SetMove(true);
    CoroutineAgent::DelaySecondsRoutine(
        [] {
            if (ownCharacter() && ownCharacter()->curaction.action != EntityPlayer::eAction::_Move)
                ownCharacter()->_animationMgr->SetMove(false);
        },
        0.1f);
}
} // namespace

Ref<CollectButton> CollectButton::Get()
{
    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    return slots ? slots->collectButton : nullptr;
}

void CollectButton::updated()
{
    if (!CheckCollectEnable()) SetState(eSTATE::NONE);
}

// ---- Objects in reach

void CollectButton::AddTarget(int32_t id)
{
    if (std::ranges::find(targetList, id) == targetList.end()) targetList.push_back(id);
    SetTarget();
}

void CollectButton::ReleaseTarget(int32_t id)
{
    std::erase(targetList, id);
    // Releasing another object than the current one does not disturb a gathering.
    if (id == targetID) SetState(eSTATE::NONE);
}

void CollectButton::SetTarget()
{
    // A new object in reach waits in the list while another is offered or being gathered.
    if (state_ != eSTATE::NONE || targetList.empty()) return;
    targetID = targetList.front();
    SetState(eSTATE::READY);
}

// Tells whether the current target is still in reach and exists. Also removes a vanished object
// from the list, so that SetTarget() does not choose it again.
bool CollectButton::CheckCollectEnable()
{
    if (std::ranges::find(targetList, targetID) == targetList.end()) return false;
    if (EntityMgr::instance()->FindID(targetID)) return true;
    std::erase(targetList, targetID);
    return false;
}

// ---- Gathering

void CollectButton::SetState(eSTATE state)
{
    // The state changes before anything else, so the running Collecting() sees that it has to
    // stop. The animation ends on the way to DONE as well as after an interruption.
    if (std::exchange(state_, state) == eSTATE::COLLECT && state != eSTATE::COLLECT) stopGathering();
    switch (state) {
    case eSTATE::NONE:
        targetID = 0;
        object()->setActive(false);
        // Chosen through CoroutineAgent in the next frame, since this object is inactive now.
        CoroutineAgent::OnNextFrameRoutine({this, &CollectButton::SetTarget});
        break;
    case eSTATE::READY:
        object()->setActive(true);
        progressBar->setValue(0);
        labelCollect->object()->setActive(true);
        labelCollecting->object()->setActive(false);
        break;
    case eSTATE::COLLECT:
        labelCollect->object()->setActive(false);
        labelCollecting->object()->setActive(true);
        CoroutineAgent::StartCoroutine(Collecting());
        break;
    case eSTATE::DONE: packets().Send_ReqPlayerCollect(targetID); break;
    }
}

void CollectButton::OnClickButton()
{
    constexpr int32_t noAttemptLeft = 310, bagIsFull = 312;
    if (state_ != eSTATE::READY) return;
    Analytics::LogEvent("dungeon_gathering_start");
    // Also guarantees that `plant` exists below.
    if (!CheckCollectEnable()) return SetState(eSTATE::NONE);
    if (!CheckCollectCount()) return InterMessage::Set(TableHelper::GetString(noAttemptLeft));
    const auto plant = EntityMgr::instance()->FindID(targetID);
    const _TABLE_CREATURE* const row = TableManager::instance()->mTableCreature.Find(plant->_TblID);
    if (row && !HasRoomFor(*GameData::Inst()->_UserData, row->dwItem_index, 1))
        return InterMessage::Set(TableHelper::GetString(bagIsFull));
    SetState(eSTATE::COLLECT);
}

// Outside a gathering dungeon the result is false, as if no attempt were left.
bool CollectButton::CheckCollectCount()
{
    const auto game = GameData::Inst();
    const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(game->curZoneID);
    if (!zone || zone->dwZoneType != eZONETYPE::ZONETYPE_COLLECT_DUNGEON) return false;
    _USER_DATA& user = *game->_UserData;
    // Zones with the same group share one count; group 0 means that the zone has its own.
    const auto results =
        zone->dw_Group != 0 ? GetDungeonGroupData(user, zone->dw_Group) : GetDungeonData(user, zone->dwID);
    // Missing results count as 0. With a limit of 5, a count of 4 allows one more attempt, and 5
    // allows none.
    return MostGathered(user, *zone) > (results ? results->nClearTime : 0);
}

Task CollectButton::Collecting()
{
    ownCharacter()->RideOn(nullptr);
    co_await Until([] { return !ownCharacter() || !ownCharacter()->_ride; }); // dismounts first
    // The target may have been lost, or the character removed, while dismounting.
    if (state_ != eSTATE::COLLECT || !ownCharacter()) co_return;
    if (const auto target = EntityMgr::instance()->FindID(targetID); target && target->entityGO)
        ownCharacter()->LookAt(target->entityGO->worldPosition());
    float elapsed = 0;
    while (state_ == eSTATE::COLLECT) {
        progressBar->setValue(elapsed / static_cast<float>(timeCollect));
        work();
        co_await NextFrame();
        elapsed += Time::step();
        // Checks the state again, since it may have changed during the wait for the frame.
        // Otherwise a cancelled gathering could still send its request. Setting DONE also ends the
        // loop.
        if (state_ == eSTATE::COLLECT && elapsed >= static_cast<float>(timeCollect)) SetState(eSTATE::DONE);
    }
}

void CollectButton::ReceiveCollect(int32_t player, int32_t target)
{
    constexpr int32_t somebodyWasQuicker = 311;
    // DONE counts too: another player may get the object after this player's request was sent.
    const bool wasAtIt = state_ == eSTATE::COLLECT || state_ == eSTATE::DONE;
    if (target == targetID && wasAtIt && player != GameData::Inst()->SequenceID)
        InterMessage::Set(TableHelper::GetString(somebodyWasQuicker));
    ReleaseTarget(target);
}

// ---- Notifications from the service

RECV(_PACKET_BROADCAST_CREATURE_COLLECT)
{
    if (const auto button = CollectButton::Get()) button->ReceiveCollect(data->nPlayerID, data->nTargetID);
    return 0;
}
