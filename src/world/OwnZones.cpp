/*
 * Moves the player's character by other means than walking: warps within a zone, respawns, and
 * changes of zone. ChangeZone() asks the server, ChangeZone2() closes down the old zone and loads
 * the scene, JoinZone() sets the character up in the new one, and JoinZoneComplete() clears the
 * flags of the change and continues a journey through ZoneMoveDone. A teleport by scroll asks the
 * player, then the server, and ends in Teleport(), which either warps directly or joins the same
 * path at ChangeZone2(). The flags are kept in GameData, where the movement code also reads them.
 * UpdateActAura() derives the locks on moving, skills and attacks from the auras.
 */
#include "combat/Locks.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageOffer.h"
#include "ui/Windows.h"
#include "world/ArenaMatch.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/EnvironmentMananger.h"
#include "world/GameMain.h"
#include "world/NavMove.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/UIEntityText.h"
#include "world/PoolManager.h"
#include "world/SceneChanger.h"

// Zone changes of the player's character: teleport, respawn, gates.

namespace
{
constexpr int32_t teleportItem = 36, goThere = 744; // item id, text id

bool hasScroll() { return GetItemData_ItemID(user(), teleportItem, 1) != nullptr; }

_POS MakePos(int32_t zone, const Vec3& place, const Vec3& face)
{
    return {zone, {place.x, place.y, place.z}, {face.x, face.y, face.z}};
}
} // namespace

void EntityMyself::WarpZeroPoint()
{
    // An enabled agent would hold the character on the navigation mesh, so it is switched off
    // before the object is placed in the air.
    if (_navAgent) _navAgent->setEnabled(false);
    carrier().entityGO->setWorldPosition({0, 100, 0});
}

void EntityMyself::WarpBelow()
{
    constexpr float depth = 200;
    // Stays off until JoinZone() switches it on again for a zone without a single match.
    if (_navAgent) _navAgent->setEnabled(false);
    const auto& object = carrier().entityGO;
    object->setWorldPosition(object->worldPosition() - Vec3(0, depth, 0));
    SetVisible(false); // also hides the pet, which cannot follow
}

/// Teleports the character within the zone. The height of `place` may be approximate.
void EntityMyself::WarpTo(const Vec3& place)
{
    // Drops the old path first, or the character would walk on along it from the new place.
    _navmove->Stop();
    if (_navAgent->warp(place)) return;
    // The warp fails if there is no navigation mesh close to `place`, so the ground is searched
    // from above. For a height of 20 the ray starts at 120 and reaches down to -880. If it hits
    // nothing, the character stays where it is.
    const auto ground = Physics::ray({place + Vec3(0, 100, 0), {0, -1, 0}}, 1000, LayerManager::DefaultMask);
    if (ground) _navAgent->warp(ground->point);
}

// ---- Respawn

void EntityMyself::Warp(const Vec3& userpos)
{
    EntityMgr::instance()->Revive(this);
    WarpTo(userpos);
    // Drops the action from before death. The position is read after the warp, so the destination
    // is where the character stands and there is nothing left to walk to.
    curaction = {.destination = entityGO->worldPosition()};
}

void EntityMyself::PlayerRespawn(const _PACKET_RESPONSE_PLAYER_RESPAWN& data)
{
    constexpr int32_t atTheStart = 0, onTheSpot = 1;
    const auto game = GameData::Inst();
    game->UpdatePoint(ePOINT::GOLD, data.nGold);
    game->UpdatePoint(ePOINT::RUBY, data.nRuby);
    // A respawn on the spot ignores the position in the reply; every other type uses it.
    Warp(data.nType == onTheSpot ? entityGO->worldPosition() : Vector3(data.Pos.vPos));
    SetPoints(data.nPoint[+ePOINT::HP], data.nPoint[+ePOINT::MP]);
    ReleaseTarget();
    // CannotMove() holds the character in this behaviour. It takes precedence over automatic play,
    // which DungeonReadyCheck() resumes later.
    if (data.nType == atTheStart && game->bIsPartyDungeon())
        SetCurrentBehaviour(CurrentBehaviour::DungeonReady); // until the next wave
    else if (toggleAutoKey && game->isInDungeon())
        SetCurrentBehaviour(CurrentBehaviour::AutoPlay);
    if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->SetSummon();
}

void EntityMyself::DungeonReadyCheck()
{
    // Dead_Init() has set toggleAutoKey at death, if automatic play was on in a dungeon.
    if (_currentBehaviour() == CurrentBehaviour::DungeonReady && toggleAutoKey)
        SetCurrentBehaviour(CurrentBehaviour::AutoPlay);
}

// ---- Zone changes

void EntityMyself::ChangeZone(int32_t zoneID, Action actionComplete)
{
    // Also stops the character. A journey through a gate survives this, because AutoMoveExecute()
    // sets isWarpGateEntering before it calls this method.
    SetActionLock(false);
    const auto onReply = [this, actionComplete](const Held<_PACKET_RESPONSE_CHANGE_ZONE>& reply) {
        // A return code below 1 is a refusal: the character stays in its zone, and actionComplete
        // is not run.
        if (reply->nReturnCode < 1) {
            GameData::Inst()->isWarpGateEntering = false; // allows another attempt
            // A quest would start the journey again at once.
            if (autoMoving) SetCurrentBehaviour(CurrentBehaviour::Normal);
            // Has an effect only after isWarpGateEntering has been reset above, as it leaves a
            // journey alone while that is set.
            AutoMoveStop();
            if (_bIsDead) EntityMgr::AskToRevive();
            return reply->nReturnCode;
        }
        const auto windows = NGUIManager::instance();
        if (!windows->IsLoadedActive(NGType::Loading)) windows->GetUI(NGType::Loading, true)->OnOpen();
        // Goes to the zone named in the reply, which need not be the one requested.
        ChangeZone2(reply->Pos.nZone, actionComplete);
        return reply->nReturnCode;
    };
    packets().Send_ReqChangeZone({this, onReply}, zoneID);
}

void EntityMyself::ChangeZone2(int32_t zoneID, Action actionComplete)
{
    const auto game = GameData::Inst();
    const auto windows = NGUIManager::instance();
    // Set before the movement is stopped below, so that SendMoveReq() no longer reports a position
    // from the zone being left.
    game->isZoneChanging = game->isMyCharZoneEntering = true;
    if (const auto stick = window<InterMainJoystick>(NGType::MainJoystick)) stick->OnTouchEnd();
    _moveType = MoveInputType::_None; // the joystick may have lost its listener
    SetActionLock(false);
    if (_navAgent) _navAgent->setEnabled(false);
    curaction.target = nullptr;
    for (const NGType type : {NGType::Tutorial, NGType::Revive, NGType::NpcTalk, NGType::NpcQuest})
        if (windows->IsLoadedOpened(type)) windows->GetUI(type, false)->OnClose(false);
    QuestManager::instance()->_isNpcTalking = false; // also stops a page that is about to open
    const auto match = windows->GetUI(NGType::ArenaSingleUI, false);
    // The window of the single match stays open if the character is on its way to that match.
    if (match && match->IsOpened() && zoneID != ArenaMatch::SINGLEZONEID) match->OnClose(false);
    const auto changer = SceneChanger::Inst();
    // Registered before the scene change starts, so that the end of loading cannot be missed.
    if (actionComplete) changer->callbackLoadingDone.push_back(actionComplete);
    changer->ChangeScene(zoneID);
}

void EntityMyself::JoinZone(const Held<_CREATURE_PC>& data)
{
    const auto entities = EntityMgr::instance();
    const auto game = GameData::Inst();
    SetData(data);
    if (curHp > 0) entities->Revive(this);
    DeleteAllAbnormalStateFX();
    // Must be stored before UpdateActAura(), which reads the user's auras to work out the locks.
    game->_UserData->AuraData = data->AuraData;
    entities->UpdateAuraData(_ID);
    UpdateActAura();

    Place(*data);
    SetAutoAttackReturnPos();
    const bool fights = ArenaMatch::arenaType == ArenaMatch::ARENATYPE::SINGLE; // after a reconnect
    if (fights) {
        // Puts the character out of sight below the ground, with its agent off. The other branch
        // undoes both, as ChangeZone2() has switched the agent off.
        WarpBelow();
    } else {
        SetVisible(true);
        if (_navAgent) _navAgent->setEnabled(true);
        // A scene with an object of this name keeps its own camera. Otherwise the camera follows
        // the mount of a rider, or else the character.
        if (game->gamemain && !Scenes::findObject("CameraSpot"))
            game->gamemain->SetFollowCameraObject(_ride ? _ride->entityGO : entityGO);
    }
    // Emptied before the call, so it runs for one joining only.
    std::exchange(entities->loadMyCharComplete, {})();
    SceneChanger::Inst()->loadingDone = true;
    EnvironmentMananger::Inst()->ProcessFog(true);
    PoolManager::instance()->SrcObjectCheckStart();
    if (!entityText || !entityText->balloonMySelf) return;
    entityText->balloonMySelf->InitNearNPC();
    entityText->balloonMySelf->Hide();
}

void EntityMyself::JoinZoneComplete()
{
    const auto game = GameData::Inst();
    // Must come before ZoneMoveDone runs, because AutoMoveExecute() does not start walking while a
    // gate or zone change is under way.
    game->isZoneChanging = game->isMyCharZoneEntering = game->isWarpGateEntering = false;
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) quests->UpdateDungeonItem();
    if (!ZoneMoveDone) autoMoving = false; // another action has begun on the way
    // Taken out first, because the next leg of the journey stores a new callback here. For a route
    // through zones 1, 2 and 3, it runs on joining 2 and starts the walk to the gate to 3.
    std::exchange(ZoneMoveDone, {})(1);
    if (curHp > 0) return;
    EntityMgr::instance()->CreatureDeadList.insert(_ID); // it was dead when the player left the game
    EntityMgr::instance()->CheckDeadList(_ID);
}

void EntityMyself::ExitDungeon(Action actionDone)
{
    using enum eZONETYPE;
    const auto game = GameData::Inst();
    const eZONETYPE type = game->curZoneType;
    if (type == ZONETYPE_ELITE_DUNGEON || type == ZONETYPE_COLLECT_DUNGEON || type == ZONETYPE_SKULL_DUNGEON) {
        auto& afterJoining = SceneChanger::Inst()->callbackAfterJoinZone;
        const Action refresh(this, &EntityMyself::RefreshDungeons);
        // Two actions with the same object and method compare equal, so the list holds this one at
        // most once.
        std::erase(afterJoining, refresh); // from an exit that was refused
        afterJoining.push_back(refresh);
    }
    ChangeZone(game->preZoneID, actionDone);
    SetAuto(false);
    SetCurrentBehaviour(CurrentBehaviour::Normal);
    for (const NGType type : {NGType::StageClear, NGType::StageClearGuild})
        if (const auto result = shownWindow<NGUIBehaviour>(type)) result->OnClose(false);
}

void EntityMyself::RefreshDungeons() { InterDungeonList::LoadVisits(); }

// ---- Teleport by scroll

void EntityMyself::CheckTeleport(int32_t tableid, Callback<void(int32_t)> ret)
{
    // The callback gets 0 if the character is to walk or no teleport is needed, and 1 after a
    // teleport. It is not called if the scroll is gone or the server refuses.
    if (tableid == 0) return ret(0);
    const _POS home = EntityMgr::instance()->GetHomePosition(tableid);
    if (home.nZone == 0) return;
    const Vec3 place = Vector3(home.vPos);
    // A turn of 0 counts as no direction given: the character goes to the exact place and faces
    // along the x axis.
    if (home.vFace.y == 0) return CheckTeleport(home.nZone, place, {1, 0, 0}, ret);
    const Vec3 ahead = Quat::euler({0, home.vFace.y, 0}) * Vec3(0, 0, 1);
    // Stands one metre in front of the place and looks back at it. For a place at (10, 0, 10)
    // turned by half a circle, `ahead` is (0, 0, -1), so the character stands at (10, 0, 9) and
    // faces (0, 0, 1).
    CheckTeleport(home.nZone, place + ahead, -ahead, ret); // faces the NPC
}

void EntityMyself::CheckTeleport(int32_t zoneid, const Vec3& dest, const Vec3& face, Callback<void(int32_t)> ret)
{
    // A target in another zone gets a question that names the zone.
    if (zoneid != GameData::Inst()->curZoneID) return CheckTeleportZoneName(zoneid, dest, face, ret);
    AskToTeleport(TableHelper::GetString(goThere), MakePos(zoneid, dest, face), ret);
}

void EntityMyself::CheckTeleportZoneName(int32_t zoneid, const Vec3& dest, const Vec3& face,
                                         Callback<void(int32_t)> ret)
{
    constexpr int32_t goTo = 849;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(zoneid);
    // Without a table row there is no name to insert, so the general question is used.
    AskToTeleport(zone ? StringMng::Format(TableHelper::GetString(goTo), zone->ZoneName())
                       : TableHelper::GetString(goThere),
                  MakePos(zoneid, dest, face), ret);
}

void EntityMyself::AskToTeleport(const std::string& question, const _POS& target, Callback<void(int32_t)> ret)
{
    QuestManager::instance()->waitingTalk.stop(); // ends a conversation that is about to start
    constexpr float far = 100;
    constexpr int32_t walk = 745, teleport = 746;
    const auto game = GameData::Inst();
    // Less than 100 metres within the zone is not worth a scroll: at 60 metres the callback gets 0
    // at once, at 300 metres the player is asked. Another zone never counts as near.
    const bool isNear = target.nZone == game->curZoneID && distanceCheck(Vector3(target.vPos), far);
    if (_bIsDead || game->isInDungeon() || isNear) return ret(0);

    // Captures the target and the callback by value, because the answer comes after this method
    // has returned.
    const auto onAnswer = [this, target, ret](bool walks) {
        // Tested again, as the character may have died or the scroll been used up while the
        // question was open.
        if (_bIsDead || (!walks && !hasScroll())) return;
        if (walks) return ret(0);
        // Ends walking and auto-travel before the request, so that neither competes with the
        // teleport.
        MoveStop();
        SetCurrentBehaviour(CurrentBehaviour::Normal);
        RequestTeleport(target, [ret] { ret(1); });
    };
    MessageOffer data(question, {this, onAnswer}, 0, MessageBox::BS_OKCANCEL); // walking costs nothing
    data.button1 = {TableHelper::GetString(walk)};
    data.button2 = {TableHelper::GetString(teleport), !hasScroll(), false, teleportItem, 1};
    // True while a scene is loading, when the question no longer fits the place where it was
    // asked.
    data.funcClose = [] { return !SceneChanger::Inst()->loadingDone; };
    MessageBox::Set(data);
}

void EntityMyself::RequestTeleport(const _POS& target, Action ret)
{
    const auto onReply = [this, ret](const Held<_PACKET_SERVER_CLIENT_PLAYER_TELEPORT>& reply) {
        // On a refusal the items stay as they are, and `ret` is not run.
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        UpdateItemData(user(), reply->ItemData);
        // Uses the place from the reply, not the requested one.
        Teleport(reply->nZoneID, Vector3(reply->vPos), Vector3(reply->vFace), ret);
        return reply->nReturnCode;
    };
    packets().Send_reqTeleport({this, onReply}, target.nZone, target.vPos, target.vFace);
}

void EntityMyself::Teleport(int32_t zoneid, const Vec3& pos, const Vec3& face, Action ret)
{
    // Both paths below leave the current surroundings, so the balloon goes first.
    if (entityText && entityText->balloonMySelf) entityText->balloonMySelf->Hide();
    // The character may have left this zone through a gate.
    if (zoneid != GameData::Inst()->curZoneID || GameData::Inst()->isZoneChanging) return ChangeZone2(zoneid, ret);
    SetAuto(false);
    ReleaseTarget();
    curaction.target = nullptr;
    WarpTo(pos);
    carrier().SetRotation(face);
    // Runs last, so that the caller finds the character in place. On the path through
    // ChangeZone2() it waits for the end of loading instead.
    ret();
}

/// Teleports the character to a spawn point of the current zone.
void EntityMyself::UseTeleportItem(Action ret)
{
    MoveStop();
    SetCurrentBehaviour(CurrentBehaviour::Normal);
    TableManager* const tables = TableManager::instance();
    const int32_t zone = GameData::Inst()->curZoneID;
    const auto places = tables->Query("dwZone_Number = {0}", tables->mTableRegen, zone);
    // Without a spawn point nothing is requested, and `ret` is not run. If there are several, the
    // first row is used.
    if (places.empty()) return;
    const _TABLE_REGEN& place = *places.front();
    RequestTeleport({zone, {place.fcoordinatex, place.fcoordinatey, place.fcoordinatez}, {}}, ret);
}

// ---- Actions forbidden by auras

void EntityMyself::UpdateActAura()
{
    // Starts from nothing each time, so the lock of an aura that has ended is released. _moveLock
    // also halts the navigation agent in RunAction().
    _moveLock = _skillLock = _attackLock = false;
    for (const _AURA_DATA& aura : user().AuraData) {
        // An ID of 0 is an empty slot, not an unknown aura, and is skipped without an error.
        if (aura.nAuraID == 0) continue;
        const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(aura.nAuraID);
        if (!row) {
            Log::error(StringMng::Format("There is no aura {0}.", aura.nAuraID));
            continue;
        }
        const int32_t type = row->dwType;
        const bool all = locksAll(type);
        // Locks add up over the auras, and none takes back another's. If locksAll() is false for
        // both, types 103 and 106 together lock skills and movement but leave attacks free.
        _skillLock |= all || type == 103;
        _attackLock |= all || type == 104;
        _moveLock |= all || type == 106;
    }
}
