/*
 * Sends the character on automatic journeys with AutoMove, within a zone and through gates into
 * others, and checks how they end. The callback collects the reports: _Done on arrival, _Near when
 * a minimum distance was given, and _Stop when the journey is interrupted, refused or impossible.
 * Where the list of reports is compared, it is compared as a whole, so a second report fails a
 * test just as a missing one does. Positions and the zone in the server's record then confirm the
 * arrival.
 */
#include "../SampleIds.h"
#include "engine/Scene.h"
#include "hud/PlayerController.h"
#include "InZone.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "server/world/Zone.h"
#include "world/EntityPet.h"

namespace
{
using eAutoMove = EntityMyself::eAutoMove;
using CurrentBehaviour = EntityMyself::CurrentBehaviour;

class OwnTravelTest : public InZone
{
protected:
    // The tests go on using this reference after zone changes, so the character object has to
    // outlive them.
    const Ref<EntityMyself> own = entities->_MyChar;
    std::vector<eAutoMove> reports;

    void travel(int32_t zone, Vec3 place, float near = 0, CurrentBehaviour behaviour = CurrentBehaviour::Normal)
    {
        // Has to come before the call, as AutoMove can report before it returns. It does so for a
        // zone that does not exist.
        reports.clear();
        own->AutoMove(
            zone, place, [this](eAutoMove report) { reports.push_back(report); }, {}, "", near, behaviour);
    }
    float distanceTo(Vec3 there) const
    {
        const Vec3 way = there - own->entityGO->worldPosition();
        return std::hypot(way.x, way.z);
    }
    Vec3 place() const { return own->entityGO->worldPosition(); }
    bool ends()
    {
        // Waits for the first report of whatever kind, so a test still has to check which one
        // came.
        return waitFor([this] { return !reports.empty(); }, 60);
    }
};
} // namespace

TEST_F(OwnTravelTest, TravelsMountedThroughSeveralZones)
{
    // Starts during automatic play, which ends first.
    own->SetCurrentBehaviour(CurrentBehaviour::AutoPlay);
    run(0.3);
    travel(valley, {100, 0, 50});
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }, 10));
    EXPECT_EQ(own->_ride->_PetData.nPetID, horse);
    ASSERT_TRUE(ends());
    // A single _Done also shows that ending automatic play beforehand has not added a _Stop.
    EXPECT_EQ(reports, std::vector{eAutoMove::_Done});
    EXPECT_EQ(player.record.Pos.nZone, valley);
    EXPECT_LT(distanceTo({100, 0, 50}), 1.8f);

    const Vec3 goal(100, 0, 60);
    travel(forest, goal);
    ASSERT_TRUE(ends());
    EXPECT_EQ(reports, std::vector{eAutoMove::_Done});
    EXPECT_EQ(player.record.Pos.nZone, forest);
    EXPECT_LT(distanceTo(goal), 1.8f);
    EXPECT_TRUE(own->_ride);
    EXPECT_EQ(own->_currentBehaviour(), CurrentBehaviour::Normal);
    const Vec3 there = place();
    run(1);
    EXPECT_LT(distanceTo(there), 0.01f);
    EXPECT_LT(distanceTo(Vector3(player.record.Pos.vPos)), 0.1f) << "the service has another position";

    // An attack dismounts the character, which does not mount again automatically.
    server::Zone& zone = service.zone(forest);
    zone.hurt(zone.creatures.begin()->second, 1, player);
    ASSERT_TRUE(waitFor([&] { return !own->_ride; }, 30));
    run(1);
    player.broadcastUpdate(true);
    run(1);
    EXPECT_FALSE(own->_ride);
}

TEST_F(OwnTravelTest, MountedTravelEndsBesideAPerson)
{
    const Vec3 somebody(100, 0, 50);
    travel(valley, somebody, 1);
    ASSERT_TRUE(ends());
    EXPECT_TRUE(own->_ride);
    EXPECT_EQ(reports, std::vector{eAutoMove::_Near});
    // The requested distance was 1, yet a mounted character has to stop between 2.1 and 2.7 m
    // away.
    EXPECT_NEAR(distanceTo(somebody), 2.4f, 0.3f);
}

TEST_F(OwnTravelTest, TravelEndsOnTapJoystickAndOtherActions)
{
    const auto stick = Scenes::findComponent<PlayerController>();
    // The goal is 14 m away, so that the character is still travelling after 0.8 s, when the
    // reason occurs.
    const Vec3 start = place(), goal = start + Vec3(-14, 0, 0);
    const std::pair<const char*, std::function<void()>> reasons[] = {
        {"a tap", [&] { own->MoveToPos(place() + Vec3(3, 0, 0), true); }},
        {"the stick",
         [&] {
             stick->JoystickMove({1, 0});
         }},
        {"it is stopped", [&] { own->MoveStop(); }},
        {"another behaviour", [&] { own->SetCurrentBehaviour(CurrentBehaviour::AutoPlay); }},
        {"no way leads there",
         [&] {
             // This second journey has an empty callback. The one _Stop in `reports` therefore
             // comes from the journey that it replaces.
             own->AutoMove(99, {1, 0, 1}, {}, {}, "", 0, CurrentBehaviour::Normal);
         }},
    };
    for (const auto& [reason, happens] : reasons) {
        // Each reason starts from the same place, wherever the previous one has left the
        // character.
        own->Warp(start);
        travel(village, goal);
        run(0.8);
        EXPECT_TRUE(reports.empty()) << reason;
        happens();
        run(0.3);
        EXPECT_EQ(reports, std::vector{eAutoMove::_Stop}) << reason;
        // Releases the stick, which would otherwise stay pushed during the next journey.
        stick->JoystickStop();
    }
    // No time passes between this call and the check, so the failure has to be reported at once.
    travel(99, {1, 0, 1});
    EXPECT_EQ(reports, std::vector{eAutoMove::_Stop}) << "the zone does not exist";

    // With a minimum distance, travel ends near the destination.
    own->Warp(start);
    travel(village, goal, 3);
    ASSERT_TRUE(ends());
    EXPECT_EQ(reports, std::vector{eAutoMove::_Near});
    // The accepted range is 2.2 to 3.8 m from the goal.
    EXPECT_NEAR(distanceTo(goal), 3, 0.8f);
}

TEST_F(OwnTravelTest, RefusedGateEndsTravelAndCanBeRetried)
{
    const Vec3 gate(100, 0, 191);
    own->Warp(gate + Vec3(0, 0, -12));
    own->MoveStop();
    run(0.2);
    // One call refuses one request. It is repeated before the second journey, and the third
    // request below succeeds.
    service.script<_PACKET_REQUEST_CHANGE_ZONE>(server::refuse(0));
    travel(forest, {100, 0, 60});
    ASSERT_TRUE(ends());
    EXPECT_EQ(reports, std::vector{eAutoMove::_Stop});
    EXPECT_EQ(player.record.Pos.nZone, village);
    service.script<_PACKET_REQUEST_CHANGE_ZONE>(server::refuse(0));
    travel(forest, {100, 0, 60});
    ASSERT_TRUE(ends());
    // The character has not left the gate since the first refusal, and a new journey must ask
    // again all the same.
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 2) << "a second request from the same position";

    // Steps away from the gate and walks back without AutoMove. Entering the gate on foot has to
    // change the zone too.
    own->MoveToPos(gate + Vec3(0, 0, -12), false);
    run(4);
    own->MoveToPos(gate, false);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
}

TEST_F(OwnTravelTest, DoesNotReturnThroughTheGateAtTheDestination)
{
    own->Warp({100, 0, 179});
    travel(forest, {100, 0, 20});
    ASSERT_TRUE(ends());
    // This destination is the position of the gate itself, as used in the test above, so the
    // journey ends where a zone change could start.
    travel(village, {100, 0, 191});
    ASSERT_TRUE(ends());
    // Leaves time after the arrival, so that requests made while standing at the gate are counted
    // too.
    run(10);
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 3);
}
