#include "../engine/TemporaryFolder.h"
#include "../server/PlainClient.h"
#include "net/protocol/packets/World.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"

namespace server
{
/// Two characters at one position would look like one.
TEST(ArrivalTest, NewPlayersAppearAtSeparatePositions)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient first(service), second(service), third(service);
    std::vector<_VECTOR3> places;
    for (const auto& [client, name] :
         {std::pair(&first, "Heron"), std::pair(&second, "Egret"), std::pair(&third, "Crane")})
    {
        client->play(name, name);
        const _MOVE move = client->ask<_PACKET_RESPONSE_MYPC_INFO>(_PACKET_REQUEST_MYPC_INFO{})->CreaturePC.Move;
        for (const _VECTOR3& other : places)
            EXPECT_GT(std::hypot(move.vFrom.x - other.x, move.vFrom.z - other.z), 0.9f) << name;
        places.push_back(move.vFrom);
    }
}

/// After a dungeon, another player can stand at the position to which the player returns.
TEST(ArrivalTest, ReturningPlayerAppearsBesideOthers)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient first(service), second(service);
    const _POS& there = first.enter("Heron").record.Pos;
    const _VECTOR3 place = service.terrain->onGround(there.nZone, 120, 60);
    service.player("Heron")->record.Pos.vPos = place;
    first.send(_PACKET_REQUEST_PLAYER_MOVE{
        .Move = {.nZone = there.nZone, .eMoveType = eMOVETYPE::MOVETYPE_STOP, .vFrom = place, .vTo = place}});
    second.play("Egret", "Egret");
    Player& egret = *service.player("Egret");
    egret.record.Pos = there;
    const auto apart = [&] {
        const _MOVE back = second.ask<_PACKET_RESPONSE_MYPC_INFO>(_PACKET_REQUEST_MYPC_INFO{})->CreaturePC.Move;
        return std::hypot(back.vFrom.x - place.x, back.vFrom.z - place.z);
    };
    EXPECT_GT(apart(), 0.9f);
    EXPECT_LT(apart(), 3);

    // Positions change only on arrival: the client sends this request after a change of costume, too.
    second.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = there.nZone});
    egret.record.Pos = there;
    EXPECT_EQ(apart(), 0);
}

/// An arriving player can be moved aside, to keep a distance from others. The new position must be reachable, and not in a gate
/// to another zone.
TEST(ArrivalTest, PositionBesideOthersIsReachable)
{
    constexpr int32_t horse = 5020;
    const TemporaryFolder folder;
    GameService service({.data = folder.path, .usesNavmesh = true});
    PlainClient first(service), second(service);
    Player &heron = first.enter("Heron"), &egret = second.enter("Egret");
    egret.changeZone(102);
    egret.record.Pos.vPos =
        service.terrain->onGround(102, 100, 190); // an unreachable position, saved by an earlier version
    second.send(_PACKET_REQUEST_MYPC_INFO{});
    EXPECT_TRUE(service.terrain->isReachable(102, egret.record.Pos.vPos));
    for (const int32_t zone : {101, 102, 501})
        for (float x = 10.5f; x < 190; x += 8)
            for (float z = 5.5f; z < 195; z += 8) {
                const _VECTOR3 place = service.terrain->onGround(zone, x, z);
                if (!service.terrain->isReachable(zone, place) || heron.wouldTouchGate({zone, place, {}})) continue;
                egret.changeZone(zone);
                heron.record.Pos = egret.record.Pos = {zone, place, {}};
                const bool rides = egret.record.nSummonPet[+ePETSLOT::PETSLOT_RIDE] == 0; // every second time
                egret.record.nSummonPet[+ePETSLOT::PETSLOT_RIDE] = rides ? horse : 0;
                second.send(_PACKET_REQUEST_MYPC_INFO{});
                const _VECTOR3& his = egret.record.Pos.vPos;
                ASSERT_TRUE(service.terrain->isReachable(zone, his)) << zone << ": " << x << ", " << z;
                ASSERT_FALSE(egret.wouldTouchGate(egret.record.Pos)) << zone << ": " << x << ", " << z;
                ASSERT_GT(std::hypot(his.x - x, his.z - z), rides ? 2.39f : 0.9f) << zone << ": " << x << ", " << z;
            }
}
} // namespace server
