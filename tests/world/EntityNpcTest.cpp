#include "world/EntityNpc.h"
#include "../SampleIds.h"
#include "engine/Animator.h"
#include "InZone.h"
#include "player/Creatures.h"
#include "server/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "world/AnimationMgr.h"
#include "world/NpcBuild.h"

#include <set>

namespace
{
class EntityNpcTest : public InZone
{
protected:
    server::Zone& zone = service.zone(player.record.Pos.nZone);

    server::Creature& first(int32_t kind)
    {
        for (auto& [sequence, creature] : zone.creatures)
            if (creature.row->dwID == kind) return creature;
        throw std::out_of_range("there is none");
    }
    Ref<EntityNpc> npcOf(const server::Creature& creature) const
    {
        return entities->FindID(creature.sequence).as<EntityNpc>();
    }
    /// On the map, between where it is here and where the service has it.
    static float aside(const EntityNpc& npc, const server::Creature& creature)
    {
        const Vec3 between = npc.entityGO->worldPosition() - Vector3(creature.position);
        return std::hypot(between.x, between.z);
    }
    /// So many metres south of where it lives.
    void goNear(const server::Creature& creature, float distance)
    {
        const _VECTOR3 place = service.onGround(zone.id, creature.home.x, creature.home.z - distance);
        player.record.Pos.vPos = place;
        entities->_MyChar->SetPos(Vector3(place), {}, true);
    }
    static const std::string& stateOf(const Entity& entity) { return entity._animationMgr->_animator->state(); }
};
constexpr int32_t elder = 2001;
} // namespace

TEST_F(EntityNpcTest, PeopleStandWhereTheyLiveAndBoarsWalkAbout)
{
    const server::Creature& lin = first(elder);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(lin)); }));
    const auto people = npcOf(lin);
    EXPECT_LT(aside(*people, lin), 0.01f);
    EXPECT_NEAR(people->GetRotation(), 200 - 360, 0.1f);
    EXPECT_FALSE(people->IsAttackable());

    // Who has no model is not there.
    constexpr int32_t nobody = 77;
    entities->InsertNPC(nobody, 123'456);
    run(1);
    EXPECT_FALSE(entities->FindComing(nobody));

    // Who comes later sees it on its way.
    const server::Creature& walker = first(boar);
    ASSERT_TRUE(waitFor([&] { return !walker.way.empty() && npcOf(walker); }));
    const auto animal = npcOf(walker);
    EXPECT_TRUE(animal->IsAttackable());
    EXPECT_LT(aside(*animal, walker), 0.5f);
    const _VECTOR3 before = walker.position;
    ASSERT_TRUE(waitFor([&] { return std::hypot(walker.position.x - before.x, walker.position.z - before.z) > 1; }));
    EXPECT_LT(aside(*animal, walker), 0.5f);
    ASSERT_TRUE(waitFor([&] { return walker.way.empty(); }));
    run(1);
    EXPECT_LT(aside(*animal, walker), 0.5f);
}

TEST_F(EntityNpcTest, ABoarChasesStrikesDiesAndComesBack)
{
    server::Creature& wild = first(boar);
    goNear(wild, 12);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(wild)); }));
    Ref<EntityNpc> animal = npcOf(wild);
    animal->SetVisible(true);
    const Ref<GameObject> mark = animal->npcbuild->_targetfx;
    ASSERT_TRUE(mark);
    EXPECT_FALSE(mark->isOn());

    zone.hurt(wild, 1, player);
    std::set<std::string> seen; // its movements
    const int32_t health = player.point(ePOINT::HP);
    ASSERT_TRUE(waitFor([&] {
        seen.insert(stateOf(*animal));
        return player.point(ePOINT::HP) < health;
    }));
    EXPECT_TRUE(mark->isOn());
    seen.erase("Walk"); // it may have been on its round
    EXPECT_EQ(seen, (std::set<std::string>{"Wait", "Run", "Attack1"}));
    const Vec3 between = entities->_MyChar->entityGO->worldPosition() - animal->entityGO->worldPosition();
    EXPECT_LT(between.length(), 2.3f);
    EXPECT_GT(dot(between.normalized(), animal->entityGO->worldRotation() * Vec3(0, 0, 1)), 0.95f) << "it looks aside";

    zone.hurt(wild, 1'000, player);
    run(0.5);
    EXPECT_EQ(stateOf(*animal), "Die");
    EXPECT_FALSE(mark->isOn());
    ASSERT_TRUE(waitFor([&] { return !animal; }));
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(wild)); })); // with a model that has been dead
    animal = npcOf(wild);
    animal->SetVisible(true);
    run(0.5);
    EXPECT_TRUE(stateOf(*animal) == "Wait" || stateOf(*animal) == "Walk") << stateOf(*animal);
    EXPECT_EQ(animal->curHp, 140);
}
