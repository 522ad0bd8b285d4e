/*
 * Checks creatures on both sides of the connection: how the service moves them and lets their
 * attacks land, and how the client shows this. Tests of the display wait until the client has
 * built the figure, then compare it with the service's creature or read its animation and
 * telegraph. Tests of hits bypass the client: they write position, target and pending blow
 * straight into the creature and call the zone's update. Both kinds share the live zone, so a
 * changed creature keeps its changes for the rest of the test.
 */
#include "world/EntityNpc.h"
#include "../SampleIds.h"
#include "combat/SkillArea.h"
#include "engine/Animator.h"
#include "engine/Model.h"
#include "engine/render/Mesh.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/SkillRows.h"
#include "world/AnimationMgr.h"
#include "world/NpcBuild.h"

#include <set>

namespace
{
class EntityNpcTest : public InZone
{
protected:
    server::Zone& zone = service.zone(player.record.Pos.nZone);

    // Returns a reference into the zone, so that tests can change the live creature. A kind that
    // is missing from the zone throws and thereby fails the test.
    server::Creature& first(int32_t kind)
    {
        for (auto& [sequence, creature] : zone.creatures)
            if (creature.row->dwID == kind) return creature;
        throw std::out_of_range("there is none");
    }
    // The result is empty while the client has no finished entity for this creature, so tests wait
    // for it before they use it.
    Ref<EntityNpc> npcOf(const server::Creature& creature) const
    {
        return entities->FindID(creature.sequence).as<EntityNpc>();
    }
    /// Returns the horizontal distance between the creature's positions on the client and on the service.
    static float aside(const EntityNpc& npc, const server::Creature& creature)
    {
        // Height is left out of the distance below, as the two sides may place the creature on the
        // ground differently.
        const Vec3 between = npc.entityGO->worldPosition() - Vector3(creature.position);
        return std::hypot(between.x, between.z);
    }
    /// Moves the player to `distance` metres south of the creature's home.
    void goNear(const server::Creature& creature, float distance)
    {
        // Measured from the home, not from the current position: tests that need the exact
        // distance also put the creature back home.
        const _VECTOR3 place = service.terrain->onGround(zone.id, creature.home.x, creature.home.z - distance);
        player.record.Pos.vPos = place;
        // The record alone changes the service's view; the client's own character has to be moved
        // as well, or the two would disagree.
        entities->_MyChar->SetPos(Vector3(place), {}, true);
    }
    static const std::string& stateOf(const Entity& entity) { return entity._animationMgr->_animator->state(); }
};
constexpr int32_t elder = 2001;
} // namespace

TEST_F(EntityNpcTest, VillagersStandAtHomeAndMonstersWander)
{
    const server::Creature& lin = first(elder);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(lin)); }));
    const auto people = npcOf(lin);
    EXPECT_LT(aside(*people, lin), 0.01f);
    EXPECT_NEAR(people->GetRotation(), 145, 0.1f);
    EXPECT_FALSE(people->IsAttackable());

    // Creatures without a model do not appear.
    constexpr int32_t nobody = 77;
    entities->InsertNPC(nobody, 123'456);
    run(1);
    EXPECT_FALSE(entities->FindComing(nobody));

    // The client shows the creature on its path, also when that has started before.
    const server::Creature& walker = first(boar);
    // Waits for a figure whose creature is already under way, which covers a path that the client
    // did not see from its beginning.
    ASSERT_TRUE(waitFor([&] { return !walker.path.empty() && npcOf(walker); }));
    const auto animal = npcOf(walker);
    EXPECT_TRUE(animal->IsAttackable());
    EXPECT_LT(aside(*animal, walker), 0.5f);
    const _VECTOR3 before = walker.position;
    // More than one metre of real movement, so that a figure standing still could not pass the
    // next check by chance.
    ASSERT_TRUE(waitFor([&] { return std::hypot(walker.position.x - before.x, walker.position.z - before.z) > 1; }));
    EXPECT_LT(aside(*animal, walker), 0.5f);
    ASSERT_TRUE(waitFor([&] { return walker.path.empty(); }));
    // The service has reached the end of the path; the client gets a second to catch up.
    run(1);
    EXPECT_LT(aside(*animal, walker), 0.5f);
}

TEST_F(EntityNpcTest, MonsterChasesAttacksDiesAndRespawns)
{
    server::Creature& wild = first(boar);
    goNear(wild, 12);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(wild)); }));
    Ref<EntityNpc> animal = npcOf(wild);
    animal->SetVisible(true);
    const Ref<GameObject> mark = animal->npcbuild->_targetfx;
    ASSERT_TRUE(mark);
    EXPECT_FALSE(mark->isOn());

    // One point of damage is enough to make the creature turn on the player.
    zone.hurt(wild, 1, player);
    std::set<std::string> seen; // animation states
    const int32_t health = player.point(ePOINT::HP);
    ASSERT_TRUE(waitFor([&] {
        // The states are collected while waiting, on each evaluation of the condition; the set
        // drops repetitions. Thus the whole chase up to the first hit is recorded.
        seen.insert(stateOf(*animal));
        return player.point(ePOINT::HP) < health;
    }));
    EXPECT_TRUE(mark->isOn());
    seen.erase("Walk"); // may have been wandering
    EXPECT_EQ(seen, (std::set<std::string>{"Wait", "Run", "Attack1"}));
    const Vec3 between = entities->_MyChar->entityGO->worldPosition() - animal->entityGO->worldPosition();
    EXPECT_LT(between.length(), 2.3f);
    // A dot product of 0.95 allows the monster to look about 18 degrees past its target.
    EXPECT_GT(dot(between.normalized(), animal->entityGO->worldRotation() * Vec3(0, 0, 1)), 0.95f)
        << "the monster does not face its target";

    // Far more than the full health of 140 that the end of this test expects.
    zone.hurt(wild, 1'000, player);
    run(0.5);
    EXPECT_EQ(stateOf(*animal), "Die");
    EXPECT_FALSE(mark->isOn());
    // The reference becomes empty when the entity is gone, so the respawned creature has to be
    // looked up again below.
    ASSERT_TRUE(waitFor([&] { return !animal; }));
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(wild)); })); // with a reused model
    animal = npcOf(wild);
    animal->SetVisible(true);
    run(0.5);
    // A reused model must not remain in the state "Die" of its former owner.
    EXPECT_TRUE(stateOf(*animal) == "Wait" || stateOf(*animal) == "Walk") << stateOf(*animal);
    EXPECT_EQ(animal->curHp, 140);
}

TEST_F(EntityNpcTest, PlayersOutsideATelegraphAreNotHit)
{
    constexpr int32_t leap = 9001003, earthshaker = 9001006, charge = 9001007, frozenGround = 9001008;
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    server::Creature& wild = first(boar);
    wild.path.clear();
    // The target is in front of the creature, and Mei at `meiAside` degrees beside it. Half a metre inside the edge is
    // tolerated.
    const struct
    {
        int32_t skill;
        // Angles count from the line between creature and player, so a quarter circle reaches 45
        // degrees to either side. The half metre also applies to the straight edges: with the
        // charge, Mei at 5 metres and 35 degrees is 5 * sin(10°) = 0.87 metres inside and is hit,
        // but at 42 degrees it is just 0.26 metres and she is spared. With the half circle, 80
        // degrees leaves 0.87 metres and 88 degrees 0.17.
        float away, meiAway, meiAside;
        bool isHit, isMeiHit;
    } cases[] = {
        {0, 8, 1, 0, true, false},
        {leap, 8, 2, 0, true, true}, // radius 3 metres, a quarter circle
        {leap, 8, 2, 60, true, false},
        {leap, 8, 4, 0, true, false},
        {earthshaker, 5, 5.7f, 180, true, false}, // radius 6 metres, a full circle
        {earthshaker, 7, 5, 180, false, true},
        {earthshaker, 5.7f, 7, 180, false, false},
        {charge, 11, 5, 35, true, true}, // radius 12 metres, a quarter circle
        {charge, 11, 5, -35, true, true},
        {charge, 11.7f, 5, 42, false, false},
        {charge, 11, 3, 180, true, false},
        {frozenGround, 8, 5, 80, true, true}, // radius 9 metres, a half circle
        {frozenGround, 8, 5, 88, true, false},
        {frozenGround, 8.7f, 1, 180, false, false},
    };
    for (const auto& [skill, away, meiAway, meiAside, isHit, isMeiHit] : cases) {
        goNear(wild, away);
        // The creature may have wandered; the distances of the table hold just from its home.
        wild.position = wild.home;
        // Without rotation this points south, towards the player; 180 degrees puts Mei behind the
        // creature.
        const Vec3 there = Quat::euler({0, meiAside, 0}) * Vec3(0, 0, -meiAway);
        mei.record.Pos.vPos = service.terrain->onGround(zone.id, wild.home.x + there.x, wild.home.z + there.z);
        // Both start each case with restored health, so that earlier hits neither kill them nor
        // blur the comparison.
        player.heal();
        mei.heal();
        const int32_t health = player.point(ePOINT::HP), healthOfMei = mei.point(ePOINT::HP);
        wild.target = player.sequence;
        // Puts the next attack a minute away, so that the update carries out nothing but the blow
        // set here.
        wild.next = Time::real() + 60;
        // The blow is due at once and faces south, where goNear has placed the player.
        wild.blow = {service.tables.mTableSkill.Find(skill), Time::real(), {0, 0, -1}};
        zone.update();
        EXPECT_EQ(player.point(ePOINT::HP) < health, isHit) << skill << " at " << away;
        EXPECT_EQ(mei.point(ePOINT::HP) < healthOfMei, isMeiHit) << skill << " at " << meiAway << ", " << meiAside;
    }
    // The death of the target does not stop the attack on others.
    mei.heal();
    const int32_t healthOfMei = mei.point(ePOINT::HP);
    mei.record.Pos.vPos = wild.position;
    player.point(ePOINT::HP) = 0;
    // No direction is given, as a full circle does not depend on it.
    wild.blow = {service.tables.mTableSkill.Find(earthshaker), Time::real()};
    zone.update();
    EXPECT_LT(mei.point(ePOINT::HP), healthOfMei);
}

/// Given: a creature starts to cast a spell. The player leaves the zone, and returns before the spell lands. The client then
/// shows no telegraph of the spell.
TEST_F(EntityNpcTest, ReturningPlayerIsNotHitByAnEarlierSpell)
{
    constexpr int32_t earthshaker = 9001006;
    server::Creature& wild = first(boar);
    PlainClient client(service);
    // Alone, the player leaves an empty zone behind; with Mei inside, the zone stays occupied. The
    // spell has to be dropped in both cases.
    for (const bool isAlone : {true, false}) {
        if (!isAlone) client.enter("Mei");
        goNear(wild, 3);
        wild.position = wild.home;
        wild.target = player.sequence;
        wild.next = Time::real() + 60;
        // The spell would land after 2 seconds. The player is away during the first, and the last
        // update comes at 2.5 seconds, when the spell would have hit: the player stands 3 metres
        // away, well within its radius of 6.
        wild.blow = {service.tables.mTableSkill.Find(earthshaker), Time::real() + 2};
        player.heal();
        const int32_t health = player.point(ePOINT::HP);
        zone.leave(player);
        Time::advance(1);
        zone.update();
        zone.enter(player);
        Time::advance(1.5);
        zone.update();
        EXPECT_FALSE(wild.blow);
        EXPECT_EQ(player.point(ePOINT::HP), health) << "alone: " << isAlone;
        EXPECT_FALSE(wild.path.empty()) << "the creature does not return home";
    }
}

/// If the monster turned or moved on the client, the telegraph would no longer show the area that is hit.
TEST_F(EntityNpcTest, CastingMonsterNeitherTurnsNorMoves)
{
    constexpr int32_t keeper = 7083; // its skill hits a quarter circle
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    server::Creature& wild = first(boar);
    goNear(wild, 8);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(wild)); }));
    const auto figure = npcOf(wild);
    figure->SetVisible(true);
    // Changes the creature on the service alone; the client keeps the figure it has already built.
    wild.row = service.tables.mTableCreature.Find(keeper);
    wild.blows = 2; // every third attack is a skill
    // With its home 10 metres to the east, the creature has a reason to walk off, and its return
    // shows as a growing x.
    wild.home.x += 10;
    mei.record.Pos.vPos = service.terrain->onGround(zone.id, wild.position.x + 1.5f, wild.position.z + 1);
    zone.jumped(mei);
    run(1);
    // Mei now stands straight north of the creature while the client still shows her to the side.
    // A figure that turned towards the Mei it sees would miss the direction of the blow.
    mei.record.Pos.vPos.x -= 1.5f; // Mei runs around the creature; other clients see that later
    zone.hurt(wild, 1, mei);
    ASSERT_TRUE(waitFor([&] { return wild.blow && wild.blow->skill; }));
    // Time for the attack to reach the client and for the figure to turn.
    run(0.3);
    const Vec3 front = wild.blow->front.normalized();
    // Zero when the figure looks along the blow; the limit of 0.02 corresponds to about 11
    // degrees.
    const auto turned = [&] { return 1 - dot(front, figure->entityGO->worldRotation() * Vec3(0, 0, 1)); };
    EXPECT_LT(turned(), 0.02f);
    const _VECTOR3 place = wild.position;
    // Takes the target away during the cast, and the packet below names another one. Neither may
    // move or turn the creature before the spell has landed.
    zone.leave(mei);
    player.send(_PACKET_BROADCAST_CREATURE_TARGET{.nAttackID = wild.sequence, .nTargetID = player.sequence});
    run(2);
    EXPECT_LT(turned(), 0.02f);
    EXPECT_EQ(wild.position.x, place.x);
    run(3);
    EXPECT_GT(wild.position.x, place.x + 1) << "the creature does not return home after the attack";
}

TEST_F(EntityNpcTest, TelegraphShowsTheAreaUntilTheAttackLands)
{
    // `id`: not known to the service, so that the creature stands still
    constexpr int32_t id = 1'000'000, frostfur = 3005, stunned = 1;
    constexpr int32_t earthshaker = 9001006, howl = 9001009, ambush = 9001002, mudBath = 9002015, charge = 9001007,
                      frozenGround = 9001008;
    // Inserted on the client alone; attacks, auras and death then come from packets that the test
    // sends itself.
    entities->InsertNPC(id, frostfur);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
    const auto boss = entities->FindID(id).as<EntityNpc>();
    boss->SetPos(entities->_MyChar->entityGO->worldPosition(), {}, true);
    boss->SetVisible(true);
    // Index of the full circle in the list of marks; the quarter is at 2 and the half at 3.
    constexpr int32_t round = 4;
    ASSERT_TRUE(waitFor([&] { return boss->npcbuild->_listAttakMark.contains(round); }));
    const Ref<GameObject> mark = boss->npcbuild->_listAttakMark[round];
    const auto strike = [&](int32_t skill) {
        player.send(_PACKET_BROADCAST_CREATURE_ATTACK{
            .nAttackID = id, .nTargetID = player.sequence, .nSkillID = skill, .nAnimation = 333});
        // These 0.2 seconds belong to the casting time, so callers that need an exact moment
        // subtract them.
        run(0.2);
    };
    // Returns the radius in metres of each visible part: the edge, its line, and the growing area.
    const auto shown = [&] {
        std::vector<int> sizes;
        for (const auto& model : mark->getAllBelow<Model>())
            if (model->look.tint.a > 0.05f)
                sizes.push_back(static_cast<int>(std::lround(model->object()->worldScale().x)));
        return sizes;
    };
    // The first skill comes again after another one, which shows that the reused mark takes over
    // the new size and starts to grow afresh.
    for (const int32_t skill : {earthshaker, howl, earthshaker}) {
        const auto& row = *service.tables.mTableSkill.Find(skill);
        const int reach = row.dwRangeValue1_1;
        strike(skill);
        // Stops at half the casting time: with a radius of 6 metres, edge and line measure 6 and
        // the growing area 3.
        run(row.dwChannelingDuration / 2.0 - 0.2);
        EXPECT_EQ(shown(), (std::vector{reach, reach, reach / 2})) << skill;
        run(row.dwChannelingDuration / 2.0);
        EXPECT_EQ(shown(), (std::vector{reach, reach, reach}))
            << skill << ": must stay visible for players with a slow connection";
        run(0.5);
        EXPECT_EQ(shown(), std::vector<int>()) << skill;
    }
    // The telegraph has the shape of the attack: a quarter, a half, or a full circle.
    int32_t kind = 2;
    // The order matters: `kind` counts up from 2 along with the skills, through the marks for
    // quarter, half and full circle.
    for (const int32_t skill : {charge, frozenGround, earthshaker}) {
        const auto& row = *service.tables.mTableSkill.Find(skill);
        strike(skill);
        // Together with the time in `strike`, this ends 0.2 seconds after the cast: the area is
        // fully grown and not yet hidden.
        run(row.dwChannelingDuration);
        const Vec3 place = boss->entityGO->worldPosition(), front = boss->entityGO->worldRotation() * Vec3(0, 0, 1);
        // `widest` is the cosine of the largest angle to the front. It starts at 1, straight
        // ahead, and falls as vertices lie further aside.
        float deepest = 0, furthest = 0, widest = 1;
        for (const auto& model : boss->npcbuild->_listAttakMark[kind++]->getAllBelow<Model>())
            for (const MeshVertex& vertex : model->mesh->vertices) {
                // The factor removes the height, so that the mark is measured flat on the ground.
                const Vec3 way = (model->object()->toWorld(vertex.position) - place) * Vec3(1, 0, 1);
                // The depth comes from DepthInArea, so drawing and rule are compared directly. It
                // is negative outside the area; the check below lets the mark reach at most 0.35
                // metres beyond the edge.
                deepest = std::min(deepest, DepthInArea(row, front, way));
                furthest = std::max(furthest, way.length());
                // Vertices within a metre of the centre are skipped, because their direction says
                // little about the opening angle.
                if (way.length() > 1) widest = std::min(widest, dot(front, way.normalized()));
            }
        EXPECT_GT(deepest, -0.35f) << skill << ": the line must be outside the area";
        EXPECT_NEAR(furthest, row.dwRangeValue1_1, 0.35f) << skill;
        // The cosines of the half angles: 45 degrees gives about 0.7, 90 gives 0, and 180 gives
        // -1.
        EXPECT_NEAR(widest, row.dwRangeType == 1 ? 0.7f : row.dwRangeType == 2 ? 0 : -1, 0.1f) << skill;
        // Lets this telegraph disappear before the next attack starts.
        run(1);
    }
    for (const int32_t skill : {ambush, mudBath}) {
        strike(skill);
        EXPECT_EQ(shown(), std::vector<int>()) << skill << ": cannot be avoided";
    }

    strike(earthshaker);
    // The stun arrives during the cast and must remove the telegraph and interrupt the animation.
    player.send(_PACKET_BROADCAST_ADD_AURA{.nSequenceID = id, .AuraData = {.nAuraID = stunned}});
    run(0.1);
    EXPECT_EQ(shown(), std::vector<int>());
    EXPECT_EQ(stateOf(*boss), "Hurt");
    run(3);
    EXPECT_EQ(stateOf(*boss), "Wait") << "the creature attacks despite the stun";

    strike(earthshaker);
    // Confirms that the telegraph was visible, so that its absence below is due to the death.
    EXPECT_FALSE(shown().empty());
    player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = player.sequence, .nDeadID = id});
    run(0.1);
    EXPECT_EQ(shown(), std::vector<int>());
}
