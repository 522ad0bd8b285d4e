/*
 * Picks entities and places out of the shared `EntityList`: enemies, skill targets, herbs, allies,
 * quest destinations and whatever a touch hits. The usual search has two steps: `find` collects
 * the candidates that pass a test, then `nearest`, `nearestOnFoot` or `choose` takes one of them.
 * In between, a search may drop enemies that other players are busy with, or keep those around a
 * common ground of the party. Distances to targets start at `_MyChar`, so it has to be in the
 * world with a model before a search begins. An attacker stored in `_MyChar->assailant` goes
 * before the normal choice and is cleared when read.
 */
#include "world/TargetSearch.h"

#include "assets/AudioManager.h"
#include "combat/SkillArea.h"
#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Random.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/KindOfCreature.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"
#include "world/OwnParty.h"

#include <cmath>
#include <functional>
#include <ranges>

// Target search, for skills, automatic play, quests and touches.

namespace
{
using Candidates = std::function<bool(const Ref<Entity>&)>;

// Needs an entity with a model. `find` returns only such entities; check `entityGO` first for
// those from elsewhere.
Vec3 placeOf(const Entity& entity) { return entity.entityGO->worldPosition(); }

/// Returns the entities in EntityList that have a model and that `accept` allows, in the order of that list. Leaves out the
/// player's character.
std::vector<Held<Entity>> find(const EntityMgr& entities, const Candidates& accept)
{
    std::vector<Held<Entity>> found;
    for (const Held<Entity>& held : std::vector(entities.EntityList)) { // a copy: dead entities may be removed
        const Ref<Entity> entity = held.get();
        // The tests for null and for a model come before `accept`, so the conditions passed in can
        // use the entity and `placeOf` straight away.
        if (entity && entity != entities._MyChar && entity->entityGO && accept(entity)) found.push_back(held);
    }
    return found;
}

/// Returns the nearest entity within `distance`, in a straight line, or null.
Ref<Entity> nearest(const std::vector<Held<Entity>>& found, Vec3 here, float distance)
{
    Ref<Entity> best;
    for (const Held<Entity>& entity : found)
        if (const float far = (placeOf(*entity) - here).length(); far < distance) {
            // The limit shrinks to the best distance so far, and a later entity must be strictly
            // nearer: of three at 8, 5 and 5 metres, the second wins.
            distance = far;
            best = entity.get();
        }
    return best;
}

/// Returns the entity with the shortest path from `here`. Null if no path is shorter than 1000 metres.
Ref<Entity> nearestOnFoot(const std::vector<Held<Entity>>& found, Vec3 here)
{
    float shortest = 1000;
    Ref<Entity> best;
    for (const Held<Entity>& entity : found) {
        const Vec3 place = placeOf(*entity);
        // Spares a path search. If the best path so far is 30 metres long, an entity 35 metres
        // away in a straight line cannot beat it.
        if (std::hypot(place.x - here.x, place.z - here.z) >= shortest) continue; // no path is shorter than that
        const WalkPath way = Navigation::path(here, place);
        // An incomplete path ends short of the entity, so its length would make an unreachable one
        // look near.
        if (way.status != WalkPath::Complete || way.length() >= shortest) continue;
        shortest = way.length();
        best = entity.get();
    }
    return best;
}

/// Whether an entity can be attacked. Hidden players cannot.
bool isOpponent(EntityMgr& entities, const Ref<Entity>& entity)
{
    // `bVisible` matters for players only: a creature that is hidden because of its distance can
    // still be chosen.
    return !entities.DeadCheck(entity) && entity->IsAttackable() && (entity->bVisible || !entity.as<EntityPlayer>());
}

// Metres, in a straight line. Automatic play in the field and in elite dungeons uses the player's
// own setting instead.
constexpr float sight = 20;

bool playsByItself(const EntityMyself& own)
{
    return own._currentBehaviour() == EntityMyself::CurrentBehaviour::AutoPlay;
}

/// Chooses a target from `found`, by the rule for the current zone's type. Returns null if this rule allows none.
Ref<Entity> choose(const std::vector<Held<Entity>>& found, const EntityMyself& own)
{
    switch (GameData::Inst()->curZoneType) {
    case eZONETYPE::ZONETYPE_FIELD:
    case eZONETYPE::ZONETYPE_ELITE_DUNGEON:
        return nearest(found, placeOf(own),
                       playsByItself(own) ? static_cast<float>(GameData::userSetting.autoAttackRange) : sight);
    // Ignores distance and takes the last candidate in list order. `EntityListSort` changes that
    // order: right after it, the last one is the farthest.
    case eZONETYPE::ZONETYPE_MUNPA_DUNGEON: return found.empty() ? nullptr : found.back().get();
    // Elsewhere the way on foot counts, since an entity behind a wall can be close in a straight
    // line but far to walk.
    default: return nearestOnFoot(found, placeOf(own));
    }
}

bool isFactionWar() { return GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON; }

constexpr float preyAround = 15; // metres around its home

/// Chooses one of `places` as the common hunting ground of the party, by the positions of its members. Returns null if `places`
/// is empty, or if no other member is in this zone.
std::optional<Vec3> commonGround(const EntityMgr& entities, const std::vector<Vec3>& places)
{
    // Metres on the ground. Whoever is at least this far from all the places counts as elsewhere.
    constexpr float camp = 20;
    std::vector<Vec3> friends;
    for (const _PARTY_MEMBER* const member : OwnParty::Company()) {
        const _CREATURE_PC& info = member->PCInfo;
        if (info.Move.nZone != GameData::Inst()->curZoneID) continue;
        const auto figure = entities.FindPlayer(info.dwPlayerID);
        // The figure in the world gives the member's present place. Without one, the position in
        // the party data has to do.
        friends.push_back(figure && figure->entityGO ? placeOf(*figure) : Vector3(info.Move.vFrom));
    }
    // This test must come before the character's own position is added, or a lone character would
    // count as a party.
    if (friends.empty() || places.empty()) return {};
    friends.push_back(placeOf(*entities._MyChar));
    const auto distance = [](const Vec3& a, const Vec3& b) { return std::hypot(a.x - b.x, a.z - b.z); };
    const auto isElsewhere = [&](const Vec3& one) {
        return std::ranges::none_of(places, [&](const Vec3& place) { return distance(one, place) < camp; });
    };
    // Members who are elsewhere do not count, unless all of them are. Erasing them all would make
    // each sum 0, and the first place would win wherever it is.
    if (!std::ranges::all_of(friends, isElsewhere)) std::erase_if(friends, isElsewhere);
    // Squares make one long way weigh more than several short ones. With members at 0, 0 and 12 on
    // a line and places at 0 and 5, the sums are 144 and 25 + 25 + 49 = 99, so 5 wins, although
    // plain distances (12 and 17) would favour 0. The sum does not depend on which member asks.
    return *std::ranges::min_element(places, {}, [&](const Vec3& place) {
        float sum = 0;
        for (const Vec3& one : friends) sum += distance(one, place) * distance(one, place);
        return sum;
    });
}

std::vector<Vec3> placesOf(const std::vector<Held<Entity>>& found)
{
    std::vector<Vec3> places;
    for (const Held<Entity>& entity : found) places.push_back(placeOf(*entity));
    return places;
}

/// Returns the positions of the living creatures of a kind. If there are none, returns their spawn points in this zone.
std::vector<Vec3> placesOfPrey(EntityMgr& entities, int32_t kind)
{
    auto places = placesOf(find(
        entities, [&](const Ref<Entity>& entity) { return entity->_TblID == kind && !entities.DeadCheck(entity); }));
    if (!places.empty()) return places;
    // Spawn points give the party a place to go to while none of the prey is alive in the list.
    // The result may still be empty, which `commonGround` accepts.
    const auto tables = TableManager::instance();
    for (const auto* home : tables->Query("npcID1 = {0} and nZone_Number = {1}", tables->mTablePosition, kind,
                                          GameData::Inst()->curZoneID))
        places.push_back({home->fCoordinate01X, home->fCoordinate01Y, home->fCoordinate01Z});
    return places;
}

/// Whether the player's character hunts or does quests automatically in the field.
bool hunts(const EntityMyself& own)
{
    using enum EntityMyself::CurrentBehaviour;
    const auto behaviour = own._currentBehaviour();
    // Relies on the order of the enum: a behaviour inserted between these two would count as
    // hunting as well.
    return behaviour >= AutoPlay && behaviour <= GuildQuest &&
           GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_FIELD;
}

/// Returns `enemies` without those that another player has targeted, or will probably reach first. Keeps bosses, and the
/// current target of the player's character.
std::vector<Held<Entity>> withoutTaken(std::vector<Held<Entity>> enemies, const EntityMgr& entities)
{
    constexpr float atIt = 2;
    const EntityMyself& own = *entities._MyChar;
    const auto others =
        find(entities, [](const Ref<Entity>& entity) { return entity.as<EntityPlayer>() && !entity->_bIsDead; });
    const auto isTaken = [&](const Held<Entity>& enemy) {
        const auto* const row = TableManager::instance()->mTableCreature.Find(enemy->_TblID);
        // Without the exception for the current target, the character would turn away in mid-fight
        // as soon as another player joins in.
        if ((row && isBoss(row->dwGrade)) || own.curaction.target == enemy.get()) return false;
        const Vec3 place = placeOf(*enemy);
        const float far = (placeOf(own) - place).length();
        return std::ranges::any_of(others, [&](const Held<Entity>& other) {
            // An enemy can be a player and then is in `others` too. At distance 0 from its own
            // place, it would count as the one who is nearer.
            if (other == enemy) return false;
            // The cast to a reference throws for other types; `others` holds nothing but players.
            const EntityPlayer::Doing& doing = dynamic_cast<const EntityPlayer&>(*other).curaction;
            const float his = (placeOf(*other) - place).length();
            const bool gathers = enemy->_type == eCREATURETYPE::COLLECT && his < atIt; // stands there to gather it
            // If the character is 10 metres from the enemy, a player who is busy 6 metres from it
            // takes it, but one who just stands there does not. Standing counts only within 2
            // metres of something to gather.
            const bool isNearer = his < far && (gathers || doing.action != EntityPlayer::eAction::_Stand);
            return doing.target == enemy.get() || isNearer;
        });
    };
    std::erase_if(enemies, isTaken);
    return enemies;
}

void greet(const Entity& entity)
{
    TableManager* const tables = TableManager::instance();
    const _TABLE_CREATURE* creature = tables->mTableCreature.Find(entity._TblID);
    const _TABLE_SOUND_LIST* voices = creature ? tables->mTableSoundList.Find(creature->dwSaySound) : nullptr;
    if (!voices) return;
    const std::array choice{voices->dwSnd01, voices->dwSnd02, voices->dwSnd03};
    const _TABLE_SOUND* voice = tables->mTableSound.Find(choice.at(static_cast<size_t>(Random::range(0, 3))));
    if (!voice) return;
    // The old voice stops only after a new one has been found, so a missing table row leaves it
    // playing.
    AudioManager::instance()->StopVoice();
    AudioManager::instance()->PlayVoice("Sounds" + voice->szSoundPath + ".wav");
}
} // namespace

Ref<Entity> FindHerb(int32_t kind)
{
    const EntityMgr& entities = *EntityMgr::instance();
    const auto herbs = find(entities, [kind](const Ref<Entity>& entity) {
        // `FindQuestTarget` also passes kinds of creatures to hunt. For these, the test of the
        // type leads to null.
        return entity->_TblID == kind && entity->_type == eCREATURETYPE::COLLECT;
    });
    const Vec3 here = placeOf(*entities._MyChar);
    const Ref<Entity> free = nearest(withoutTaken(herbs, entities), here, INFINITY);
    // If others are at all the herbs, the nearest one is still better than none. Null means that
    // there is no herb of this kind in the list.
    return free ? free : nearest(herbs, here, INFINITY);
}

// ---- Combat

std::array<int32_t, 10> EntityMgr::SkillTargetArr(int32_t skillID, int32_t targetid)
{
    // The given target is always first, and unused places stay 0.
    std::array<int32_t, 10> targets{targetid};
    const _TABLE_SKILL* skill = TableManager::instance()->mTableSkill.Find(skillID);
    if (!skill || skill->dwRangeType == 0) return targets;
    // `find` keeps the order of the list and only the first hits are taken below, so sorting makes
    // these the nearest ones.
    EntityListSort();
    const Vec3 front = _MyChar->entityGO->worldRotation() * Vec3(0, 0, 1);
    const auto isHit = [&](const Ref<Entity>& entity) {
        if (entity->_ID == targetid || !isOpponent(*this, entity)) return false;
        const Vec3 way = placeOf(*entity) - placeOf(*_MyChar);
        // A negative depth means outside the area. `dwRangeValue1_2` is a minimum distance, which
        // leaves out enemies that are too close.
        return DepthInArea(*skill, front, way) >= 0 && way.length() >= static_cast<float>(skill->dwRangeValue1_2);
    };
    const auto others = find(*this, isHit);
    // `dwApplyCount1` counts the targets besides the first: 4 gives up to 5 IDs, and 20 is cut to
    // 9 to fit the array. Negative counts become 0 before the conversion, which would otherwise
    // turn them into huge numbers.
    const size_t most = std::min(targets.size() - 1, static_cast<size_t>(std::max(skill->dwApplyCount1, 0)));
    std::ranges::transform(others | std::views::take(most), targets.begin() + 1,
                           [](const Held<Entity>& entity) { return entity->_ID; });
    return targets;
}

// Reorders the shared `EntityList` itself, nearest to the player's character first. Entities
// without a model go to the end, and equal distances keep their order.
void EntityMgr::EntityListSort()
{
    const Vec3 here = placeOf(*_MyChar);
    std::vector<std::pair<float, Held<Entity>>> byDistance;
    for (const Held<Entity>& entity : EntityList)
        byDistance.emplace_back(entity->entityGO ? (placeOf(*entity) - here).length() : INFINITY, entity);
    std::ranges::stable_sort(byDistance, {}, [](const auto& entry) { return entry.first; });
    std::ranges::transform(byDistance, EntityList.begin(), [](const auto& entry) { return entry.second; });
}

// Looks for a different target than the current one, so it returns null if that is the only
// opponent within `dis`.
Ref<Entity> EntityMgr::FindEnemy(float dis)
{
    const auto isOther = [&](const Ref<Entity>& entity) {
        return isOpponent(*this, entity) && entity != _MyChar->curaction.target;
    };
    return nearest(find(*this, isOther), placeOf(*_MyChar), dis);
}

// A `tblID` below 1 allows any enemy. With `group`, `tblID` is the number of a creature group, not
// of a creature.
Ref<Entity> EntityMgr::FindNearEnemyEntity(int32_t tblID, bool group)
{
    // Reading the assailant also clears it, so each one is answered once. If it is no longer
    // found, the normal search goes on. While the player evades monsters, it stays stored.
    if (_MyChar->assailant > 0 && !GameData::userSetting.evadeMonster)
        if (const Ref<Entity> found = FindID(std::exchange(_MyChar->assailant, 0))) return found;

    std::set<int32_t> wanted{tblID};
    if (group && tblID > 0) {
        wanted.clear();
        TableManager* const tables = TableManager::instance();
        for (const auto* creature : tables->Query("dwCreatureGroup = {0}", tables->mTableCreature, tblID))
            wanted.insert(creature->dwID);
    }
    auto enemies = find(*this, [&](const Ref<Entity>& entity) {
        return (tblID < 1 || wanted.contains(entity->_TblID)) && IsEnemy(entity);
    });
    if (!isFactionWar()) {
        const bool isForQuest = tblID > 0 && hunts(*_MyChar);
        // On a quest hunt, the party stays together: only enemies within 15 metres of the common
        // ground remain. Without a common ground, all of them do.
        if (const auto common = isForQuest ? commonGround(*this, placesOf(enemies)) : std::nullopt)
            std::erase_if(enemies, [&](const auto& enemy) { return !enemy->distanceCheck(*common, preyAround); });
        const Ref<Entity> free = hunts(*_MyChar) ? choose(withoutTaken(enemies, *this), *_MyChar) : nullptr;
        // If others have taken all the enemies, or the character is not hunting, the choice is
        // among all of them.
        return free ? free : choose(enemies, *_MyChar);
    }
    const Ref<Entity> near = nearest(enemies, placeOf(*_MyChar), sight);
    // If no enemy comes to the camp, the character goes to them.
    return near || !playsByItself(*_MyChar) ? near : nearestOnFoot(enemies, placeOf(*_MyChar));
}

bool EntityMgr::IsEnemy(const Ref<Entity>& entity)
{
    if (!isOpponent(*this, entity)) return false;
    if (!isFactionWar()) return true;
    if (const auto player = entity.as<EntityPlayer>()) return !IsMyFaction(*player);
    const _TABLE_CREATURE* const creature = TableManager::instance()->mTableCreature.Find(entity->_TblID);
    // In a faction war, creatures of the character's own side are spared. One without a table row
    // counts as an enemy.
    return !creature || creature->dwClassifyForce != +_MyChar->info->eFaction;
}

// Steps through the enemies in sight, one per call, nearest first. The caller keeps `had` between
// calls: it holds the IDs already returned.
Ref<Entity> EntityMgr::FindNextEnemy(std::vector<int32_t>& had)
{
    const auto enemies = find(*this, [this](const Ref<Entity>& entity) { return IsEnemy(entity); });
    const auto next = [&] {
        auto others = enemies;
        std::erase_if(others, [&](const auto& one) { return std::ranges::find(had, one->_ID) != had.end(); });
        return nearest(others, placeOf(*_MyChar), sight);
    };
    Ref<Entity> found = next();
    if (!found) {
        // All enemies in sight have had their turn, so a new round begins: with two at 3 and 5
        // metres, the calls give 3, 5, 3. If none is in sight, `had` stays empty and the result is
        // null.
        had.clear();
        found = next();
    }
    if (found) had.push_back(found->_ID);
    return found;
}

Ref<Entity> EntityMgr::FindNearAllyEntity()
{
    const auto isAlly = [&](const Ref<Entity>& entity) {
        const auto player = entity.as<EntityPlayer>();
        return player && !DeadCheck(entity) && OwnParty::IsMyParty(player->info->dwPlayerID);
    };
    const Ref<Entity> ally = choose(find(*this, isAlly), *_MyChar);
    // `find` leaves out the player's character, so it is added here as the last resort.
    return ally ? ally : Ref<Entity>(_MyChar);
}

bool EntityMgr::IsMyFaction(const EntityPlayer& player) const
{
    return player.info->eFaction == _MyChar->info->eFaction;
}

// ---- Quests

_POS EntityMgr::GetQuestPosition(int32_t npcID)
{
    const Ref<Entity> here = FindTblID(npcID);
    // An entity in the list may have moved away from its home, so its present place goes before
    // the table, which can also name another zone.
    if (!here) return GetHomePosition(npcID);
    const Vec3 place = placeOf(*here);
    return {.nZone = GameData::Inst()->curZoneID, .vPos = {place.x, place.y, place.z}};
}

_POS EntityMgr::GetHomePosition(int32_t npcID)
{
    TableManager* const tables = TableManager::instance();
    const auto places = tables->Query("npcID1 = {0}", tables->mTablePosition, npcID);
    if (places.empty()) return {};
    const auto distance = [this, zone = GameData::Inst()->curZoneID](const _TABLE_POSITION* place) {
        // Real distances in this zone are far smaller than both, so a home here at 300 metres
        // beats one behind a warp, which beats one in a dungeon. If all are INFINITY, the first
        // row wins.
        constexpr float elsewhere = 1e6f, inADungeon = 1e7f; // distances for other zones, in order of preference
        const _TABLE_ZONE* const there = TableManager::instance()->mTableZone.Find(place->nZone_Number);
        if (place->nZone_Number != zone && ShortestWarp::Inst()->LeadsTo(place->nZone_Number)) return elsewhere;
        if (place->nZone_Number != zone && there && UIDungeonEnteranceInfo::CanEnter(*there)) return inADungeon;
        if (place->nZone_Number != zone || !_MyChar || !_MyChar->entityGO) return INFINITY;
        const Vec3 here = placeOf(*_MyChar);
        return std::hypot(place->fCoordinate01X - here.x, place->fCoordinate01Z - here.z);
    };
    const _TABLE_POSITION& row = **std::ranges::min_element(places, {}, distance);
    return {row.nZone_Number, {row.fCoordinate01X, row.fCoordinate01Y, row.fCoordinate01Z}, {0, row.DirectY, 0}};
}

// Sends the character to the target of a quest. `func` gets `_None` if the character is already
// close enough, `_Stop` if there is no destination, and is otherwise handed on to `AutoMove`.
void EntityMgr::FindQuestTarget(bool immediate, int32_t TblID, Callback<void(EntityMyself::eAutoMove)> func,
                                EntityPlayer::eActType ActType)
{
    // Fighting back goes before the quest. In that case the method ends without calling `func`.
    if (_MyChar->assailant > 0 && !GameData::userSetting.evadeMonster) {
        const Ref<Entity> assailant = FindID(std::exchange(_MyChar->assailant, 0)); // may be dead
        if (assailant && !DeadCheck(assailant)) return _MyChar->UseMugong(0, assailant->_ID);
    }

    // The method goes on after this call, so `func` must allow for a second one.
    if (immediate) func(EntityMyself::eAutoMove::_None);
    const _POS target = GetQuestPosition(TblID);
    if (target.nZone == 0) return func(EntityMyself::eAutoMove::_Stop);
    Vec3 place = Vector3(target.vPos);
    if (ActType == EntityPlayer::eActType::_QuestHunt && target.nZone == GameData::Inst()->curZoneID) {
        const Ref<Entity> herb = FindHerb(TblID); // each party member needs one
        // The herb goes first, then the common ground. Without a party in this zone, the position
        // found above remains.
        place = herb ? placeOf(*herb) : commonGround(*this, placesOfPrey(*this, TblID)).value_or(place);
    }
    float near = _MyChar->TalkRange();
    if (target.nZone == _MyChar->info->Move.nZone) {
        // The same radius that `FindNearEnemyEntity` keeps around the common ground, so the hunt
        // can begin from where the character stops.
        if (ActType == EntityPlayer::eActType::_QuestHunt) near = preyAround;
        if (_MyChar->distanceCheck(place, near)) return func(EntityMyself::eAutoMove::_None);
    }
    constexpr int32_t onItsWay = 28;
    _MyChar->AutoMove(target.nZone, place, func, {}, TableHelper::GetString(onItsWay), near,
                      _MyChar->_currentBehaviour());
}

void EntityMgr::SoundNPCTalk(const Ref<Entity>& entity)
{
    if (!entity || entity->IsAttackable()) return;
    startTask([this, entity]() -> Task {
        // The limit is thus about 2.2 metres: at 2 metres (4) the NPC speaks, at 3 metres (9) it
        // waits.
        constexpr float near = 5; // squared metres
        // Tested again after each pause, since either of the two may be gone by then. The task
        // then ends without a greeting.
        while (_MyChar && _MyChar->entityGO && entity && entity->entityGO) {
            const Vec3 way = placeOf(*entity) - placeOf(*_MyChar);
            if (dot(way, way) <= near) co_return greet(*entity);
            co_await Seconds(0.1f);
        }
    });
}

// ---- Touches

Ref<Entity> EntityMgr::GetPickingEntity(const Ray& ray, float length)
{
    // The first fallen player on the ray, returned only if the loop meets no living entity. Dead
    // creatures are passed over.
    Ref<Entity> fallen;
    for (const RayHit& hit : Physics::rayAll(ray, length, LayerManager::EntityMask)) {
        const auto touched = std::ranges::find_if(
            EntityList, [&](const Held<Entity>& entity) { return entity->_collider == hit.collider; });
        // A collider that belongs to no entity ends the search, but a fallen player found before
        // it still counts.
        if (touched == EntityList.end()) break;
        const Ref<Entity> entity = touched->get();
        if (!entity->_bIsDead) return entity;
        if (!fallen && entity.as<EntityPlayer>()) fallen = entity;
    }
    return fallen;
}
