/*
 * Checks the search for the route with the fewest gates on small tables that describe a one-way
 * graph of zones. way() turns the resulting nodes into text, so that a whole route is compared at
 * once.
 */
#include "world/ShortestWarp.h"
#include "../tables/MadeTables.h"
#include "player/GameData.h"

namespace
{
class ShortestWarpTest : public MadeTables
{
protected:
    /// Returns the route, such as "1 > 3 (5, 7) > 4": zones, with the positions of gates if the tables define them. Empty
    /// without a route.
    static std::string way(int32_t from, int32_t to)
    {
        std::string text;
        for (const ShortestWarpNode& zone : ShortestWarp::Inst()->CalculateNode(from, to)) {
            if (!text.empty()) text += " > ";
            text += std::to_string(zone.ZoneNumber);
            // The zero vector stands for a gate without a position.
            if (zone.PortalPos != Vec2())
                text += " (" + std::to_string(std::lround(zone.PortalPos.x)) + ", " +
                        std::to_string(std::lround(zone.PortalPos.y)) + ")";
        }
        return text;
    }
};
} // namespace

TEST_F(ShortestWarpTest, FindsThePathWithTheFewestGates)
{
    GameData::Inst()->dwServiceStep = 2;
    // Zones 2 and 3 both lie between 1 and 4, at equal length. Gates 2 and 10 lead to zone 3 and
    // have trigger boxes; the box of gate 10 reaches from (4, 6) to (6, 8), so its center is (5,
    // 7). Gate 7 would link 1 and 5 directly, but needs service step 3 while the step is 2. The
    // trigger in zone 4 has another event type and gives no position.
    makeAndOpen("[tb_mobile_zone]\ndwID | dwZoneType\n1 | 1\n7 | 20\n"
                "[tb_mobile_warp_zone]\ndwID | dwServiceStep | dwZoneNumber | dwWarpZoneNumber\n"
                "1 | 1 | 1 | 2\n2 | 1 | 1 | 3\n3 | 1 | 2 | 4\n4 | 1 | 3 | 4\n5 | 1 | 4 | 5\n6 | 1 | 5 | 4\n"
                "7 | 3 | 1 | 5\n8 | 1 | 4 | 6\n9 | 1 | 7 | 1\n10 | 1 | 1 | 3\n"
                "[tb_mobile_trigger_event]\n"
                "dwID | dwZoneNumber | dwTrgEventType | dwTrgEventValue | fBoxMinX | fBoxMinZ | fBoxMaxX | fBoxMaxZ\n"
                "1 | 1 | 1 | 2 | 0 | 0 | 2 | 2\n2 | 1 | 1 | 10 | 4 | 6 | 6 | 8\n3 | 4 | 2 | 5 | 4 | 6 | 6 | 8\n");
    ShortestWarp::Inst()->Build();
    EXPECT_EQ(way(1, 1), "1");
    EXPECT_EQ(way(1, 4), "1 (5, 7) > 3 > 4") << "uses the last gate with a position";
    EXPECT_EQ(way(1, 5), "1 (5, 7) > 3 > 4 > 5") << "the shorter path is not open yet";
    EXPECT_EQ(way(5, 1), "") << "no path back";
    EXPECT_EQ(way(1, 6), "") << "no path out of the zone";
    EXPECT_EQ(way(7, 1), "") << "only reachable by other means";
    EXPECT_EQ(way(7, 7), "7");
    EXPECT_EQ(way(1, 99), "");
}
