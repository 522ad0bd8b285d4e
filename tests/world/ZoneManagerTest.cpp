/*
 * Checks what the type of a zone changes in its scene: the manor's symbol and fire, gates,
 * barriers and how finely movement is reported. The fixture stays in one village and only changes
 * the type before it raises the event of entering. Answers of the server are scripted before the
 * step that asks for them, broadcasts are pushed afterwards, and a short run lets them take
 * effect. The last test needs no zone type and walks the character against walls.
 */
#include "world/ZoneManager.h"

#include "core/TagManager.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "InZone.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/TriggerObstacle.h"

namespace
{
/// Fixture that can treat the village as another type of zone.
class ZoneManagerTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;

    // Has to be called before the event that should change the object, since the object is found
    // in the scene by then.
    static Ref<GameObject> make(const std::string& name)
    {
        const auto object = GameObject::create(name);
        object->tag = TagManager::EventObject;
        return object;
    }
    // The type must be set before the event, whose handlers read it. The zone's id and scene stay
    // as they are.
    static void enterAs(eZONETYPE type)
    {
        GameData::Inst()->curZoneType = type;
        SceneChanger::Inst()->eventZoneEnter();
        run(0.5);
    }
};
} // namespace

TEST_F(ZoneManagerTest, ManorShowsItsGuildsSymbolAndFire)
{
    constexpr int32_t guild = 7, boar = 3001, wolf = 3003;
    auto& symbols = TableManager::instance()->mTableAgitSymbol;
    symbols.Add(1, {.dwID = 1, .dwCreatureID = boar});
    symbols.Add(2, {.dwID = 2, .dwCreatureID = wolf});
    const auto symbol = make("agit_symbol"), fire = make("agit_fire");
    // Anything but exactly one child gives "none", so an old symbol left beside the new one fails
    // the checks too.
    const auto look = [&] { return symbol->children().size() == 1 ? symbol->children()[0]->name : "none"; };

    ZoneManager::Inst()->nAgitMunpaID = guild;
    // Entering sends the request, so the answer has to be ready before. It leaves the fire at its
    // default, off, and level 1 selects the first symbol.
    service.script<_PACKET_REQUEST_MUNPA_AGIT_INFO>(
        server::send(_PACKET_RESPONSE_MUNPA_AGIT_INFO{.nReturnCode = 1, .AgitData = {.nBellLevel = 1}}));
    enterAs(eZONETYPE::ZONETYPE_MUNPA_TOWN);
    EXPECT_EQ(service.last<_PACKET_REQUEST_MUNPA_AGIT_INFO>()->nMunpaID, guild);
    EXPECT_FALSE(fire->isActive());
    const std::string first = look();
    EXPECT_NE(first, "none");

    service.push(_PACKET_BROADCAST_MUNPA_AGIT_FIRE{.nOnOff = 1});
    service.push(_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL{.nLevel = 2});
    run(0.5);
    EXPECT_TRUE(fire->isActive());
    const std::string second = look();
    EXPECT_NE(second, "none");
    EXPECT_NE(second, first);
    service.push(_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL{.nLevel = 9});
    run(0.5);
    EXPECT_EQ(look(), second) << "the symbol does not exist";

    // Passing through 102 makes it the previous zone, to which the exit must lead. The refusal
    // keeps the character here, so only the request is checked.
    GameData::Inst()->SetZoneID(102);
    GameData::Inst()->SetZoneID(101);
    service.script<_PACKET_REQUEST_CHANGE_ZONE>(server::refuse(0));
    service.push(_PACKET_BROADCAST_AGIT_EXIT{});
    run(0.5);
    EXPECT_EQ(service.last<_PACKET_REQUEST_CHANGE_ZONE>()->nZoneID, 102);
}

TEST_F(ZoneManagerTest, GatesAndBarriersFollowTheZoneType)
{
    const auto game = GameData::Inst();
    const auto gate = Scenes::findObject("FX_zone_1");
    ASSERT_TRUE(gate);
    const int32_t step = std::exchange(game->dwServiceStep, -1);
    enterAs(eZONETYPE::ZONETYPE_ARENA_3VS3);
    EXPECT_FALSE(gate->isActive());
    EXPECT_FLOAT_EQ(own->sendMovePckDistance, 0.2f);
    // Leaving restores the distance at once, without a run.
    SceneChanger::Inst()->eventZoneExit();
    EXPECT_FLOAT_EQ(own->sendMovePckDistance, 1);
    game->dwServiceStep = step;
    // Moving one side by 20 moves the middle by 10, so a gate that follows its box goes from x =
    // 100 to 110.
    const_cast<_TABLE_TRIGGER_EVENT*>(TableManager::instance()->mTableTriggerEvent.Find(1))->fBoxMaxX += 20;
    enterAs(eZONETYPE::ZONETYPE_FACTION_DUNGEON);
    EXPECT_TRUE(gate->isActive());
    EXPECT_NEAR(gate->worldPosition().x, 110, 0.1f) << "in the middle of its trigger box";

    // Only the first of the two belongs to this type of zone; the second shows that other barriers
    // stay closed.
    const auto wall = make("Collider_2"), other = make("Collider_3");
    service.push(_PACKET_SEND_ARENA_START{.nZoneType = +eZONETYPE::ZONETYPE_FACTION_DUNGEON});
    run(0.5);
    EXPECT_FALSE(wall->isActive());
    EXPECT_TRUE(other->isActive());

    game->SetZoneID(1201); // a dungeon with the scene of a field
    enterAs(eZONETYPE::ZONETYPE_PARTY_RAID_DUNGEON);
    EXPECT_FALSE(gate->isActive()) << "dungeons have no gates";
}

TEST_F(ZoneManagerTest, FactionBarrierStopsOnlyTheOtherFaction)
{
    // Walls on all sides of the character.
    const Vec3 start = own->entityGO->worldPosition(), goal = start + Vec3(0, 0, 7);
    const int32_t faction = +own->_faction();
    std::vector<Ref<TriggerObstacle>> walls;
    // `whose` is the faction that may pass. The goal lies 7 ahead, behind the front wall.
    const auto build = [&](int32_t whose) {
        for (int side = 0; side < 4; ++side) {
            const auto wall = GameObject::create("Wall");
            const Quat turn = Quat::euler({0, 90.0f * static_cast<float>(side), 0});
            wall->setWorldPosition(start + turn * Vec3(0, 0, 3));
            wall->setWorldRotation(turn);
            const auto box = wall->add<BoxCollider>();
            // Half the width is 3.5, more than the distance of 3, so neighbouring walls overlap at
            // the corners and leave no gap.
            box->size = {7, 4, 1};
            walls.push_back(wall->add<TriggerObstacle>());
            walls.back()->Init(whose, box);
        }
        run(0.5);
        own->MoveToPos(goal, false);
        run(4);
    };
    // Swaps the factions 1 and 2: 3 - 1 = 2 and 3 - 2 = 1.
    build(3 - faction);
    EXPECT_LT((own->entityGO->worldPosition() - start).length(), 3);

    // The old walls have to go before the second round, or they would still stop the character.
    for (const auto& wall : std::exchange(walls, {})) wall->object()->destroy();
    own->Warp(start);
    build(faction);
    EXPECT_LT((own->entityGO->worldPosition() - goal).length(), 0.5f);
}
