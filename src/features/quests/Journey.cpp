/*
 * Sends the player's character to a position, a creature or a party member. A journey first passes
 * through LeaveFor, which may ask about leaving a dungeon and runs the rest as a callback.
 * CheckTeleport then reports a number: 1 after a teleport, anything else if the walk still has to
 * start. These steps can run long after the tap, so the callbacks read state that may have
 * changed, such as a friend's position, again.
 */
#include "features/quests/Journey.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/Localization.h"
#include "features/quests/InterDungeonList.h"
#include "features/social/PartyManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "ui/TempMessage.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/ShortestWarp.h"

namespace
{
/// Returns the callback for the player's choice between walking and teleporting. The callback closes `window`, then calls
/// `setOut`.
Callback<void(int32_t)> closing(const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut)
{
    // `window` may be empty, as for event quests; then only `setOut` runs.
    return {ownCharacter(), [window, setOut](int32_t teleports) {
                if (window) window->OnClose(false);
                setOut(teleports);
            }};
}
} // namespace

void LeaveFor(int32_t zone, const Action& action)
{
    const auto game = GameData::Inst();
    if (game->isInDungeon() && zone != game->curZoneID)
        InterDungeonList::ExitDungeonMessageBox(action);
    else
        action();
}

void LeaveFor(Begins place, const Action& action)
{
    // The current zone never differs from itself, so `Here` asks nothing. Zone 0 differs from the
    // dungeon's own zone, so `InTheField` asks in a dungeon.
    LeaveFor(place == Begins::Here ? GameData::Inst()->curZoneID : 0, action);
}

void LeaveDungeonFor(const Action& action)
{
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_MUNPA_TOWN) return action();
    const auto hasArrived = [] {
        return !GameData::Inst()->isZoneChanging && !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
    };
    LeaveFor(Begins::InTheField, [=] {
        // In the field nothing is left to wait for. After leaving a dungeon, the zone change may
        // still be going on, so the action waits until the loading window is gone too.
        if (hasArrived()) return action();
        CoroutineAgent::StartCoroutine(UICommon::WaitTrueSeconds({ownCharacter(), hasArrived}, action));
    });
}

void TravelTo(int32_t zone, const Vec3& place, const Vec3& face, const Ref<NGUIBehaviour>& window,
              const Action& hasChosen)
{
    LeaveFor(zone, [=] {
        const auto own = ownCharacter();
        const auto setOut = [=](int32_t teleports) {
            hasChosen();
            if (teleports != 1) own->AutoMove(zone, place, {}, {}, "", 0, EntityMyself::CurrentBehaviour::Normal);
        };
        if (own) own->CheckTeleport(zone, place, face, closing(window, setOut));
    });
}

namespace
{
/// Returns the name of the other player's zone or channel if the character cannot get there, or an empty string if there is a
/// way.
std::string whereNoWayLeads(const _CREATURE_PC& to)
{
    constexpr int32_t channel = 440;
    const auto game = GameData::Inst();
    // A player in the same zone whom EntityMgr already knows is within reach, whatever the channel
    // numbers say.
    if (to.Move.nZone == game->curZoneID && EntityMgr::instance()->FindPlayer(to.dwPlayerID)) return "";
    if (!ShortestWarp::Inst()->LeadsTo(to.Move.nZone)) return TableHelper::GetZoneName(to.Move.nZone);
    // Channel 0 counts as the player's own. With the player in channel 1 and the friend in 3, the
    // result is string 440 followed by 3.
    const bool isHere = to.nChannelID == 0 || to.nChannelID == game->nChannelID;
    return isHere ? "" : StringMng::Format("{0} {1}", TableHelper::GetString(channel), to.nChannelID);
}

void rideTo(uint32_t playerID)
{
    const auto own = ownCharacter();
    const _PARTY_MEMBER* const member = PartyManager::instance()->FindMember(playerID);
    if (!own || !member || !member->nOnline || !whereNoWayLeads(member->PCInfo).empty()) return;
    // The friend may move on during the ride. If the walk ends 12 units from the friend's present
    // position, that is more than 5, so rideTo starts again towards it; `_Stop` ends the pursuit.
    // Only the ID is kept: if the friend has left the party, the next rideTo finds no member and
    // returns.
    const auto goOn = [playerID, own](EntityMyself::eAutoMove end) {
        constexpr float near = 5;
        const _PARTY_MEMBER* const now = PartyManager::instance()->FindMember(playerID);
        const bool isThere = now && now->PCInfo.Move.nZone == GameData::Inst()->curZoneID &&
                             own->distanceCheck(Vector3(now->PCInfo.Move.vFrom), near);
        if (end != EntityMyself::eAutoMove::_Stop && !isThere) rideTo(playerID);
    };
    const _MOVE& move = member->PCInfo.Move;
    own->AutoMove(move.nZone, Vector3(move.vFrom), {own, goOn}, {}, "", 0, EntityMyself::CurrentBehaviour::Normal);
}
} // namespace

void TravelToFriend(uint32_t playerID)
{
    const _PARTY_MEMBER* const member = PartyManager::instance()->FindMember(playerID);
    const auto own = ownCharacter();
    if (!own || own->_bIsDead || !member) return;
    const int32_t zone = member->PCInfo.Move.nZone;
    if (PartyManager::instance()->CanFollow(*member)) return LeaveFor(zone, [] { PartyManager::instance()->SetOut(); });
    const std::string barrier = whereNoWayLeads(member->PCInfo);
    const char* const whyNot = !member->nOnline                      ? "Friend.IsAway"
                               : PartyManager::IsAloneThere(*member) ? "Friend.IsAlone"
                                                                     : "Friend.NoWay";
    if (!member->nOnline || !barrier.empty())
        return TempMessage::AddMessage(StringMng::Format(Localization::text(whyNot), member->PCInfo.szName, barrier));
    // Copied, because `member` may no longer be valid when the callback runs. The teleport uses
    // this position; a walk heads for the one that rideTo reads.
    const Vec3 place = Vector3(member->PCInfo.Move.vFrom);
    LeaveFor(zone, [own, playerID, zone, place] {
        const auto setOut = [playerID](int32_t teleports) {
            if (teleports != 1) rideTo(playerID);
        };
        if (own) own->CheckTeleport(zone, place, {1, 0, 0}, {own, setOut});
    });
}

void TravelTo(int32_t creature, const Ref<NGUIBehaviour>& window, const Callback<void(int32_t)>& setOut)
{
    const int32_t zone = EntityMgr::instance()->GetQuestPosition(creature).nZone;
    // The window then stays open and `setOut` is not called. Creature 0 goes on with zone 0.
    if (creature != 0 && zone == 0) return; // the creature has no spawn position
    LeaveFor(zone, [=] {
        if (const auto own = ownCharacter()) own->CheckTeleport(creature, closing(window, setOut));
    });
}
