/*
 * Keeps the creatures of the zone from first notice to removal. A sequence id waits in
 * dicReqCreatureInfo until its record is requested; a record queues in _revNPC or _revPC, build()
 * turns it into an entity in LoadingList, and Loaded() moves that to EntityList, where updated()
 * ticks it. End() takes entities out and parks them in gone_ until afterUpdated(). A creature can
 * be removed at any of these stages, so code that deletes or looks up has to consider them all.
 * CreatureDeadList lets a death count even while the model is loading.
 */
#include "world/EntityMgr.h"

#include "assets/AudioManager.h"
#include "core/UserSetting.h"
#include "engine/StackTrace.h"
#include "engine/Time.h"
#include "features/quests/InterStageClear.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/AnimationMgr.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityNpc.h"
#include "world/EntityUINpc.h"
#include "world/overhead/UIEntityText.h"
#include "world/PlayerBuildChar.h"

namespace
{
Ref<Entity> find(const std::vector<Held<Entity>>& entities, int32_t id)
{
    const auto found = std::ranges::find(entities, id, [](const Held<Entity>& entity) { return entity->_ID; });
    return found == entities.end() ? nullptr : found->get();
}
} // namespace

void EntityMgr::Initializations()
{
    LoadDungeonAutoKey();
    GameData::userSetting.UpdatePlayerRange();
    const auto tables = TableManager::instance();
    const auto butchers = tables->Query("dwAlramType != 0", tables->mTablePvp);
    if (!butchers.empty()) ButcherPoint = butchers.front()->dwID;
}

// ---- Lookup

Ref<Entity> EntityMgr::FindID(int32_t id) const { return find(EntityList, id); }

// Includes entities whose model is still loading. build() relies on this: with FindID() alone, a
// second record for a loading creature would create a duplicate.
Ref<Entity> EntityMgr::FindComing(int32_t id) const
{
    const Ref<Entity> known = FindID(id);
    return known ? known : find(LoadingList, id);
}

Ref<Entity> EntityMgr::FindTblID(int32_t id) const
{
    if (!_MyChar || !_MyChar->entityGO) return nullptr;
    const Vec3 here = _MyChar->entityGO->worldPosition();
    Ref<Entity> nearest;
    // Acts as the search radius too: an entity at 1000 units or more is never returned. Each
    // nearer match lowers the limit.
    float distance = 1000;
    for (const Held<Entity>& entity : EntityList) {
        if (entity->_TblID != id || !entity->entityGO) continue;
        const float its = (entity->entityGO->worldPosition() - here).length();
        if (its >= distance) continue;
        distance = its;
        nearest = entity.get();
    }
    return nearest;
}

Ref<Entity> EntityMgr::GetEntityFromNPC_ID(int32_t id) const
{
    for (const Held<Entity>& entity : EntityList)
        if (entity->_TblID == id && dynamic_cast<EntityNpc*>(entity.get())) return entity.get();
    return nullptr;
}

bool EntityMgr::CheckNotNullNPC(int32_t id) const { return id == 0 || GetEntityFromNPC_ID(id); }

Ref<EntityPlayer> EntityMgr::FindPlayer(uint32_t playerID) const
{
    for (const Held<Entity>& entity : EntityList)
        if (entity->info && entity->info->dwPlayerID == playerID) return dynamic_cast<EntityPlayer*>(entity.get());
    return nullptr;
}

// ---- Each frame

void EntityMgr::updated()
{
    ForEach([](Entity& entity) {
        entity.Tick();
        entity.MoveTick();
        entity.RunTask();
    });
    CheckCreatureInfolist();
}

void EntityMgr::afterUpdated()
{
    constexpr double betweenLooks =
        0.5; // seconds; independent of the frame rate, as riders leave the visible range quickly
    static double lastLook = 0;
    // The absolute difference also covers game time that is set back: from 900 to 2 the gap is
    // 898, so looks continue instead of pausing until 900 is passed again.
    if (std::abs(Time::game() - lastLook) >= betweenLooks) {
        lastLook = Time::game();
        ForEach([this](Entity& entity) { CheckVisible(&entity); });
    }
    ShowDressed();
    revAddCreature();
    DayCCheck();
    // Comes last, because entities ended earlier in the frame, possibly from within their own
    // Tick(), must stay allocated until no code of this frame uses them.
    gone_.clear();
}

/// Finds the next player whose equipment is loaded, and allows this player to be visible. Handles at most one player in a
/// frame.
void EntityMgr::ShowDressed()
{
    // A player can end while its equipment loads, which leaves a null Ref here; the search below
    // would dereference it.
    std::erase_if(_PlayerLoadCheck, [](const Ref<EntityPlayer>& player) { return !player; });
    const auto dressed = std::ranges::find_if(
        _PlayerLoadCheck, [](const Ref<EntityPlayer>& player) { return player->_PBC->loadUserEquipComplete(); });
    if (dressed == _PlayerLoadCheck.end()) return;
    const Ref<EntityPlayer> player = *dressed;
    _PlayerLoadCheck.erase(dressed);
    player->ShowDressed();
}

// ---- Spawning

void EntityMgr::SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type)
{
    // A repeated request for the same id changes nothing, so the first position and the waiting
    // time are kept.
    dicReqCreatureInfo.try_emplace(sequenceID, CreatureInfo{move, type, Time::game()});
}

/// Sends the queued requests for records of creatures, one at a time. Alternates between the nearest creature and the one that
/// has waited longest, so that nearer creatures do not always come first.
void EntityMgr::CheckCreatureInfolist()
{
    if (!_MyChar || !_MyChar->entityGO || dicReqCreatureInfo.empty()) return;
    constexpr float secondsBetween = 0.1f;
    if (_CheckCreatureInfoTime > secondsBetween) {
        _CheckCreatureInfoTime = 0;
        const Vec3 here = _MyChar->entityGO->worldPosition();
        asksForNearest_ = !asksForNearest_;
        auto next = dicReqCreatureInfo.end();
        double least = INFINITY;
        for (auto it = dicReqCreatureInfo.begin(); it != dicReqCreatureInfo.end(); ++it) {
            constexpr float farthest = 1000;
            const float distance = (Vector3(it->second._move.vFrom) - here).length();
            // Take A, 5 units away and queued at 20 s, and B, 300 units away and queued at 10 s. A
            // nearest turn picks A by distance; the other turn picks B by the smaller time.
            // Creatures at 1000 units or more stay queued until the player comes closer.
            const double its = asksForNearest_ ? distance : it->second.since;
            if (distance >= farthest || its >= least) continue;
            least = its;
            next = it;
        }
        if (next != dicReqCreatureInfo.end()) {
            // Copied before the erase, which destroys the entry that next points to.
            const auto [id, info] = *next;
            dicReqCreatureInfo.erase(next);
            const auto packets = SocketMng::Inst()->PacketManager;
            if (info._type == Vantor::Enum::eCREATURETYPE::CREATURE_PC)
                packets->Send_ReqPcInfo(id);
            else
                packets->Send_ReqNpcInfo(id);
        }
    }
    _CheckCreatureInfoTime += Time::step();
}

void EntityMgr::InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer)
{
    const auto game = GameData::Inst();
    const bool isOwn = data->nSequenceID == game->SequenceID; // always added: the zone waits for it
    if (!isOwn && ((game->isZoneChanging && !arenaPlayer) || data->nPoint[+ePOINT::HP] == 0)) return;
    // A living record outdates an earlier death; with the mark left in place, build() would not
    // revive the creature.
    if (data->nPoint[+ePOINT::HP] > 0) CreatureDeadList.erase(data->nSequenceID);
    // Updates a known player at once: later, the record would undo newer notifications.
    if (!isOwn && FindComing(data->nSequenceID))
        return build<EntityPlayer>(data, [&] { return std::make_shared<EntityPlayer>(data->nSequenceID); });
    _revPC.push_back({data, arenaPlayer});
}

void EntityMgr::InsertNPC(const Held<_CREATURE_NPC>& data)
{
    const auto game = GameData::Inst();
    if (game->isZoneChanging) return;
    const _TABLE_CREATURE* row = TableManager::instance()->mTableCreature.Find(data->nTableID);
    const bool isScenery = row && row->dwType == eCREATURETYPE::ENVIRONMENT;
    if (isScenery && game->usersetQuality == 0) return;
    if (data->nPoint[+ePOINT::HP] > 0) CreatureDeadList.erase(data->nSequenceID);
    _revNPC.push_back(data);
}

// Fills in a record locally, with place and facing from the first matching row of the position
// table. Both ends of the move are the same point, so the record describes no movement. Without a
// row, place and facing keep their defaults.
void EntityMgr::InsertNPC(int32_t sequenceID, int32_t creatureID)
{
    const auto data = std::make_shared<_CREATURE_NPC>();
    data->nSequenceID = sequenceID;
    data->nTableID = creatureID;
    const auto tables = TableManager::instance();
    const auto places = tables->Query("npcID1 == {0}", tables->mTablePosition, creatureID);
    if (!places.empty()) {
        const _TABLE_POSITION& place = *places.front();
        data->vFace = {place.DirectX, place.DirectY, place.DirectZ};
        data->Move.vFrom = data->Move.vTo = {place.fCoordinate01X, place.fCoordinate01Y, place.fCoordinate01Z};
    }
    _revNPC.push_back(data);
}

/// Creates or updates the next NPC and the next player in the queues. Called once in each frame, to spread the work.
void EntityMgr::revAddCreature()
{
    if (!_revNPC.empty()) {
        const Held<_CREATURE_NPC> data = _revNPC.front();
        _revNPC.pop_front();
        build<EntityNpc>(data, [&] { return std::make_shared<EntityNpc>(data->nSequenceID, data->nTableID); });
    }
    if (!_revPC.empty()) {
        const auto [data, arenaPlayer] = _revPC.front();
        _revPC.pop_front();
        build<EntityPlayer>(data, [&]() -> Held<EntityPlayer> {
            // The own id takes precedence over arenaPlayer. This function runs only if build()
            // finds no entity with the id.
            if (data->nSequenceID == GameData::Inst()->SequenceID)
                return std::make_shared<EntityMyself>(data->nSequenceID);
            if (arenaPlayer) return std::make_shared<EntityArenaPlayer>(data->nSequenceID);
            return std::make_shared<EntityPlayer>(data->nSequenceID);
        });
    }
}

/// Creates an entity from a record, or updates the existing one.
template <class Kind, class Record, class Make> void EntityMgr::build(const Held<Record>& data, Make make)
{
    const int32_t id = data->nSequenceID;
    const bool lives = data->nPoint[0] > 0 && !CreatureDeadList.contains(id); // it may have died since
    const bool isBuilt = Guard("a creature that comes", [&] {
        if (const auto known = FindComing(id)) {
            // Read before Revive(), which clears the flag; afterwards a revival could not be told
            // from an ordinary update.
            const bool revives = lives && known->_bIsDead;
            if (lives) Revive(known);
            known.template as<Kind>()->SetData(data);
            if constexpr (std::same_as<Kind, EntityPlayer>)
                if (revives) known.template as<Kind>()->Place(*data); // usually not where the player died
            return;
        }
        const Held<Kind> entity = make();
        // Listed before the build starts, since Loaded() searches LoadingList and ignores an
        // entity it does not find there.
        LoadingList.push_back(entity);
        entity->EntityBuild(data);
    });
    // A build that fails partway must not stay in LoadingList, where later records would keep
    // updating it. An entity already in EntityList is kept.
    if (!isBuilt && !FindID(id)) DeleteEntity(id);
}

void EntityMgr::Revive(const Ref<Entity>& entity)
{
    std::erase(_DeadList, entity);
    if (!std::exchange(entity->_bIsDead, false)) return;
    entity->_animationMgr->SetDie(false);
    if (entity != _MyChar) return;
    if (const auto question = NGUIManager::instance()->GetUI(NGType::Revive, false)) question->OnClose(false);
}

void EntityMgr::Loaded(Entity& entity)
{
    const auto it = std::ranges::find(LoadingList, &entity, &Held<Entity>::get);
    if (it == LoadingList.end()) return;
    const int32_t id = entity._ID;
    if (!entity.entityGO) return DeleteEntity(id);
    EntityList.push_back(std::move(*it));
    LoadingList.erase(it);
    if (const Ref<EntityPlayer> player = dynamic_cast<EntityPlayer*>(&entity)) _PlayerLoadCheck.push_back(player);
    // Removes an entity that has died while its model was loading. Delayed, as it is still being built.
    const auto leave = [this, id] {
        // Tested again when the task runs, as the creature may have been revived or removed
        // meanwhile. The own character stays even if dead.
        if (CreatureDeadList.contains(id) && FindID(id) != _MyChar) DeleteEntity(id);
    };
    if (CreatureDeadList.contains(id)) entity.AddTask({this, leave}, 0);
}

// ---- Despawning

void EntityMgr::End(std::vector<Held<Entity>>& list, const std::function<bool(const Entity&)>& goes)
{
    // Entities that go are moved out before their cleanup, so lookups and nested removals started
    // by Dispose() neither find them nor disturb the loop below. From A, B, C, D with B and D
    // going, the list keeps A, C in order and ended holds B, D.
    const auto stay = std::ranges::stable_partition(list, [&](const Held<Entity>& entity) { return !goes(*entity); });
    const std::vector<Held<Entity>> ended(std::move_iterator(stay.begin()), std::move_iterator(stay.end()));
    list.erase(stay.begin(), stay.end());
    for (const Held<Entity>& entity : ended) {
        std::erase(_DeadList, Ref<Entity>(entity.get()));
        // Has a Guard of its own, so that trouble here does not keep Dispose() from running.
        Guard("a creature that goes", [&] {
            if (const auto player = dynamic_cast<EntityPlayer*>(entity.get())) player->RemoveAttackPlayer();
        });
        Guard("a creature that goes", [&] { entity->Dispose(); });
        entity->endLife();
        // Keeps the object allocated until afterUpdated(), for callers further up that still use
        // it.
        gone_.push_back(entity);
    }
}

void EntityMgr::DeleteEntity(int32_t id)
{
    // Clears the id from each stage. A queued request or record left behind would bring the
    // creature back after its removal.
    dicReqCreatureInfo.erase(id);
    std::erase_if(_revNPC, [id](const Held<_CREATURE_NPC>& data) { return data->nSequenceID == id; });
    std::erase_if(_revPC, [id](const _REV_CREATURE_PC& player) { return player.data->nSequenceID == id; });
    const auto is = [id](const Entity& entity) { return entity._ID == id; };
    End(LoadingList, is);
    End(EntityList, is);
    CreatureDeadList.erase(id);
}

void EntityMgr::revPckCreatureRemove(int32_t id)
{
    const Ref<Entity> entity = FindID(id);
    // An id without an entity here is still deleted, since it may be queued or loading.
    if (!entity || !InterStageClear::CheckEndBoss(entity)) DeleteEntity(id);
}

void EntityMgr::RemoveAll(bool keepsFighters)
{
    dicReqCreatureInfo.clear();
    _revNPC.clear();
    std::erase_if(_revPC, [&](const _REV_CREATURE_PC& player) { return !(keepsFighters && player.arenaPlayer); });
    // The own character stays in either case; DeleteMyChar() takes it out. Arena fighters stay
    // only if keepsFighters is set.
    const auto isOther = [&](const Entity& entity) {
        return !dynamic_cast<const EntityMyself*>(&entity) &&
               !(keepsFighters && dynamic_cast<const EntityArenaPlayer*>(&entity));
    };
    End(LoadingList, isOther);
    End(EntityList, isOther);
    CreatureDeadList.clear();
}

void EntityMgr::DeleteMyChar()
{
    const auto isOwn = [](const Entity& entity) { return dynamic_cast<const EntityMyself*>(&entity) != nullptr; };
    End(LoadingList, isOwn);
    End(EntityList, isOwn);
    AudioManager::instance()->SetListner({});
    _MyChar = nullptr;
    ownUICharacter_ = nullptr;
}

void EntityMgr::ChangeID(int32_t oldID, int32_t newID)
{
    // The entity lists are searched by _ID, not indexed, so changing the field is enough for
    // lookups. Queued records and death marks keep the old id.
    if (const auto entity = FindComing(oldID)) entity->_ID = newID;
}

// ---- All entities

void EntityMgr::UpdateCostumeFX()
{
    ForEach([](Entity& entity) {
        const auto player = dynamic_cast<EntityPlayer*>(&entity);
        if (!player) return;
        player->_PBC->_character->SetCostumeFx();
        player->_PBC->ChangeWeaponFX(player->_PBC->_EquipItem[0].nItemID, player->_PBC->_EquipItem[0].nEnchant);
        player->SetVisible(player->bVisible); // with purchased effects
    });
}

void EntityMgr::ShowEntityText(bool show)
{
    ForEach([show](Entity& entity) {
        if (entity.entityText) entity.entityText->Show(show);
    });
}

void EntityMgr::UpdateLanguage()
{
    ForEach([](Entity& entity) {
        if (entity.entityText) entity.entityText->UpdateLanguage();
    });
}

void EntityMgr::UpdateButcherPoint(int32_t playerID, int32_t point)
{
    const auto player = FindPlayer(static_cast<uint32_t>(playerID));
    if (!player) return;
    player->info->nPoint[+ePOINT::BUTCHERPOINT] = point;
    // The own points are held twice, in the entity's record and in user(), so both have to be set.
    if (player == _MyChar) user().nPoint[+ePOINT::BUTCHERPOINT] = point;
    if (_MyChar && player->_ID == _MyChar->killmeID) _MyChar->hasBegun = false;
}

// ---- Models in windows

void EntityMgr::makeUICharacter(const Ref<GameObject>& tr, Action done)
{
    ownUICharacter_ = std::make_unique<EntityUIChar>(tr, std::move(done));
    uiCharacter = ownUICharacter_.get();
}

void EntityMgr::uiCharacterAttach(const Ref<GameObject>& tr)
{
    if (!_MyChar) return;
    if (hasUICharacter())
        uiCharacter->UpdateParent(tr);
    else
        makeUICharacter(tr, {});
}

void EntityMgr::LoadUICharacter(Action LoadDone)
{
    if (hasUICharacter()) return LoadDone();
    makeUICharacter({}, std::move(LoadDone));
}

void EntityMgr::UIPlayerUpdate()
{
    if (!hasUICharacter() || !_MyChar) return;
    const _CREATURE_PC& own = *_MyChar->info;
    uiCharacter->_PBC->FaceLoad(own.eGrade);
    uiCharacter->_PBC->UserEquipment(own.EquipItem, own.EquipCostume, own.nHideCostume);
}

void EntityMgr::UpdateUICharacter(const Held<_CREATURE_PC>& info, Action actionComplete)
{
    // Calls back even when there is nothing to update, so that a caller waiting for the end can go
    // on.
    if (!hasUICharacter() || !info) return actionComplete();
    uiCharacter->_PBC->UpdateBaseInfo(info);
    uiCharacter->UpdateEffectData(info->EffectData, true);
    startTask(WaitForUICharacter(std::move(actionComplete)));
}

Task EntityMgr::WaitForUICharacter(Action actionComplete)
{
    // Also ends when the model is destroyed during the wait; otherwise the callback would never
    // come. actionComplete is taken by value because the coroutine can outlive the call that
    // started it.
    co_await Until([this] { return !hasUICharacter() || uiCharacter->_PBC->loadUserEquipComplete(); });
    actionComplete();
}

void EntityMgr::TransformChildAdd(const Entity& entity)
{
    // typeid gives the dynamic type, so arena fighters and ordinary players get separate holders.
    // A holder is created on first use and shared afterwards.
    const std::string kind = typeName(typeid(entity));
    auto holder = object()->find(kind);
    if (!holder) holder = GameObject::create(kind, object());
    entity.entityGO->setParent(holder, false);
}

// Can be null, for example after DeleteMyChar(), so callers test it before use.
Ref<EntityMyself> ownCharacter() { return EntityMgr::instance()->_MyChar; }
