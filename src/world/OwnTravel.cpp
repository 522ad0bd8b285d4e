#include "core/CoroutineAgent.h"
#include "engine/Navigation.h"
#include "engine/Time.h"
#include "hud/InterDistance.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/PickFX.h"
#include "world/TriggerEventManager.h"

// Auto-travel of the player's character, through gates and other zones.

namespace
{
using eAutoMove = EntityMyself::eAutoMove;

/// Scope guard that reports the end of auto-travel to a callback. The destructor reports _Stop if Tell() has not been called.
class JourneyEnd
{
public:
    explicit JourneyEnd(Callback<void(eAutoMove)> tell) : tell_(std::move(tell)) {}
    JourneyEnd(const JourneyEnd&) = delete;
    ~JourneyEnd() { Tell(eAutoMove::_Stop); }
    void Tell(eAutoMove state)
    {
        Guard("the end of a journey", [&] { std::exchange(tell_, {})(state); });
    }

private:
    Callback<void(eAutoMove)> tell_;
};

std::vector<const _TABLE_TRIGGER_EVENT*> gatesAt(const Vec3& place)
{
    constexpr float near = 0.3f;
    return TriggerEventManager::RowsAt(TriggerEventManager::EventType::ZoneWarp, place, near);
}
} // namespace

void EntityMyself::AutoMove(int32_t destZone, const Vec3& destPos, Callback<void(eAutoMove)> stateAction,
                            Action startAction, const std::string& moveText, float destNear, CurrentBehaviour behaviour)
{
    AutoMoveDataClear();
    autoMoveNodeList = ShortestWarp::Inst()->CalculateNode(info->Move.nZone, destZone);
    if (autoMoveNodeList.empty()) return stateAction(eAutoMove::_Stop);
    const bool comesOnlyNear = destNear > 0.1f;
    autoMoveDestPos = destPos;
    autoMoveDestNearDist = comesOnlyNear ? destNear : 0;
    for (TaskHandle* const task : {&crAutoMove, &settling_}) task->stop();
    crAutoMove = EntityMgr::instance()->startTask(ProcessAutoMove(
        moveText, startAction, stateAction, comesOnlyNear ? eAutoMove::_Near : eAutoMove::_Done, behaviour));
}

Task EntityMyself::ProcessAutoMove(std::string moveText, Action startAction, Callback<void(eAutoMove)> stateAction,
                                   eAutoMove arrival, CurrentBehaviour behaviour)
{
    JourneyEnd end(stateAction);
    SetCurrentBehaviour(behaviour);
    co_await Until([this] { return _behaviour.Prev() == _behaviour.Get(); }); // entering a behaviour stops the movement
    if (_currentBehaviour() != behaviour) co_return;                          // another behaviour has begun
    constexpr int32_t onTheWay = 341;
    if (moveText.empty()) moveText = TableHelper::GetString(onTheWay);
    if (const auto distance = window<InterDistance>(NGType::Distance)) distance->UpdateInfo(moveText);
    autoMoving = true;
    startAction();
    AutoMoveExecute();
    co_await Until([this, start = Time::game()] { return !autoMoving || Time::game() - start > 0.5; }); // after a step
    SetQuestArrow(autoMoving);
    while (autoMoving && !_bIsDead) {
        QuestArrow();
        co_await NextFrame();
    }
    SetQuestArrow(false);
    const bool hasArrived = !_bIsDead && IsAtDestination();
    AutoMoveDataClear();
    end.Tell(hasArrived ? arrival : eAutoMove::_Stop);
}

/// Moves to the next gate, or, in the last zone, to the destination.
void EntityMyself::AutoMoveExecute()
{
    if (!autoMoving) return;
    auto here = std::ranges::find(autoMoveNodeList, info->Move.nZone, &ShortestWarpNode::ZoneNumber);
    here = autoMoveNodeList.erase(autoMoveNodeList.begin(), here); // the gate may lead back to an earlier zone
    autoMoving = here != autoMoveNodeList.end();                   // false: the character is not on the route
    if (!autoMoving) return;

    constexpr float far = 20, nearForRiders = 1.5f, besidePeople = 2.4f; // space for a horse
    const bool isLast = here + 1 == autoMoveNodeList.end();
    isAutoRiding = !isLast || !distanceCheck(autoMoveDestPos, far);
    if (isLast && isAutoRiding) autoMoveDestNearDist = autoMoveDestNearDist < 1 ? nearForRiders : besidePeople;
    ReleaseTarget();
    if (_pickFx) _pickFx->hideClickFX();
    currentQuestPos = isLast ? autoMoveDestPos : Vec3(here->PortalPos.x, 0, here->PortalPos.y);
    ZoneMoveDone = {this, [this](int32_t) {
                        CoroutineAgent::OnNextFrameRoutine({this, &EntityMyself::AutoMoveExecute});
                    }};
    const auto game = GameData::Inst();
    if (!game->isWarpGateEntering && !game->isZoneChanging) {
        const auto gates = gatesAt(entityGO->worldPosition());
        if (!isLast && !gates.empty() && gates == gatesAt(currentQuestPos)) { // refused there before
            game->isWarpGateEntering = true;
            return ChangeZone(std::next(here)->ZoneNumber, {});
        }
        EntityPlayer::MoveToPos(currentQuestPos);
    }
    curaction.actType = eActType::_AutoMove;
}

/// Stops the character at the destination of auto-travel. If other players stand there, and PlaceBeside() finds a free place
/// nearby, the character walks to this place instead.
void EntityMyself::Arrive()
{
    if (const auto place = PlaceBeside(currentQuestPos, false)) {
        autoMoveDestPos = *place;
        autoMoveDestNearDist = 0;
        EntityPlayer::MoveToPos(*place);
        curaction.actType = eActType::_AutoMove;
        return;
    }
    MoveStop();
    settling_ = EntityMgr::instance()->startTask(Settle(currentQuestPos));
}

/// Moves the character to a free place nearby if other players stand too close, for example because they have arrived at the
/// same time. Checks twice: one second after the call, and another second later. Ends early if the character is dead, busy or
/// has a target by then.
Task EntityMyself::Settle(Vec3 goal)
{
    for (const bool hasSettled : {true, false}) {
        co_await Seconds(1);
        if (_bIsDead || autoMoving || curaction.action != eAction::_Stand || curaction.target || processAttack())
            co_return;
        const auto place = PlaceBeside(goal, hasSettled);
        if (place) EntityPlayer::MoveToPos(*place);
    }
}

/// Returns a free place near `goal`; null if the character can stay, or if there is no suitable place.
std::optional<Vec3> EntityMyself::PlaceBeside(const Vec3& goal, bool hasSettled) const
{
    constexpr float onFoot = 1.3f, riding = 2, tooClose = 0.7f, rings = 4;
    const float apart = _ride ? riding : onFoot;
    const Vec3 here = entityGO->worldPosition();
    const auto& entities = EntityMgr::instance()->EntityList;
    const auto isClose = [](const Entity& entity, const Vec3& place, float distance) {
        return entity.entityGO && entity.distanceCheck(place, distance);
    };
    bool isTaken = false;
    size_t before = 0; // others that have arrived at the same time, and choose first
    for (const Held<Entity>& entity : entities) {
        const auto* const other = dynamic_cast<const EntityPlayer*>(entity.get());
        if (!other || other == this || !isClose(*other, here, tooClose * apart)) continue;
        if (!hasSettled && other->curaction.action != eAction::_Move)
            isTaken = true;
        else
            before += other->_ID < _ID;
    }
    if (!isTaken && before == 0) return {};
    if (!isTaken) --before; // the first one stays

    const Vec3 way = here - goal;
    const float nearest = std::max(std::hypot(way.x, way.z), apart), from = std::atan2(way.x, way.z);
    for (float radius = nearest; radius < nearest + rings * apart; radius += apart)
        for (float step = apart / radius, aside = 0; aside + step < 3.14f; aside += step)
            for (const float angle : {from + aside, from - aside - step}) { // each place once, as they are counted
                const Vec3 place = goal + Vec3(std::sin(angle), 0, std::cos(angle)) * radius;
                const auto isInTheWay = [&](const Held<Entity>& entity) {
                    return entity.get() != this && isClose(*entity, place, 0.95f * apart);
                };
                if (std::ranges::any_of(entities, isInTheWay) || (place - here).length() < tooClose * apart) continue;
                const WalkPath path = Navigation::path(here, place);
                if (path.status == WalkPath::Complete && path.length() < 3 * (place - here).length() && before-- == 0)
                    return path.corners.back();
            }
    return {};
}

/// Ends auto-travel. Does nothing while the character passes a gate, because the journey continues behind it.
void EntityMyself::AutoMoveStop()
{
    if (!GameData::Inst()->isWarpGateEntering) autoMoving = false;
}

void EntityMyself::AutoMoveDataClear()
{
    autoMoving = false;
    autoMoveNodeList.clear();
    ZoneMoveDone = {};
    if (curaction.actType == eActType::_AutoMove) curaction.actType = eActType::_None;
}

bool EntityMyself::IsAtDestination() const
{
    constexpr float _allowRange = 0.2f;
    return !autoMoveNodeList.empty() && autoMoveNodeList.back().ZoneNumber == info->Move.nZone &&
           distanceCheck(autoMoveDestPos, autoMoveDestNearDist + _allowRange);
}

/// Calls the mount for a journey, unless the character is in combat.
void EntityMyself::OnAutoRiding()
{
    const auto& user = GameData::Inst()->_UserData;
    const int32_t mount = user->DeckData.at(user->nDeckPreset).nEquipPet[+ePETSLOT::PETSLOT_RIDE];
    if (!_ride && bIsBattle()) return;
    isAutoRiding = false;
    if (_ride || mount == 0) return;
    const auto onReply = [](const Held<_PACKET_RESPONSE_PET_SUMMON>& reply) {
        if (reply->nReturnCode > 0) GameData::Inst()->_UserData->nSummonPet = reply->nSummonPet;
        return reply->nReturnCode;
    };
    packets().Send_ReqPetSummon({this, onReply}, mount);
}
