#include "world/EntityNpc.h"
#include "InZone.h"
#include "player/Creatures.h"
#include "tables/rows/CreatureRows.h"
#include "world/NpcBuild.h"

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
};
constexpr int32_t elder = 2001, boar = 3001;
} // namespace

TEST_F(EntityNpcTest, PeopleStandWhereTheyLive)
{
    const server::Creature& lin = first(elder);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(lin)); }));
    const auto people = npcOf(lin);
    EXPECT_LT(aside(*people, lin), 0.01f);
    EXPECT_NEAR(people->GetRotation(), 200 - 360, 0.1f);
    EXPECT_FALSE(people->IsAttackable());

    const server::Creature& animal = first(boar);
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(npcOf(animal)); }));
    EXPECT_TRUE(npcOf(animal)->IsAttackable());
}
