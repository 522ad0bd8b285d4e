/*
 * Finds routes between zones on a graph whose edges are the warp gates. Build has to run first: it
 * fills gates_ from the warp table and takes each gate's position from the matching trigger box.
 * CalculateNode then searches that graph and returns the zones with the gate to take in each, and
 * LeadsTo answers from the same map.
 */
#include "world/ShortestWarp.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

#include <algorithm>

namespace
{
/// Whether a zone is an arena or a quest dungeon. No route leads from such a zone to another zone.
bool isClosed(int32_t zone)
{
    const _TABLE_ZONE* row = TableManager::instance()->mTableZone.Find(zone);
    return row && (row->dwZoneType == eZONETYPE::ZONETYPE_ARENA || row->dwZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3 ||
                   row->dwZoneType == eZONETYPE::ZONETYPE_QUEST_DUNGEON);
}
} // namespace

void ShortestWarp::Build()
{
    // Filled gates are kept for good, so a later change of dwServiceStep has no effect. If no gate
    // was found, the next call reads the tables again.
    if (!gates_.empty()) return;
    constexpr int32_t zoneWarp = 1;
    TableManager* const tables = TableManager::instance();
    const int32_t step = GameData::Inst()->dwServiceStep;
    const auto boxes =
        tables->Query("dwTrgEventType = {0} and dwServiceStep <= {1}", tables->mTableTriggerEvent, zoneWarp, step);
    for (const auto* warp : tables->Query("dwServiceStep <= {0} order by dwID", tables->mTableWarpZone, step)) {
        // Returns the existing entry if two warps join the same zones, so the last one by dwID
        // that has a box sets the position. Without any box the position stays 0, but the gate
        // still counts for routes.
        const auto gate = gates_[warp->dwZoneNumber].try_emplace(warp->dwWarpZoneNumber).first;
        const auto box = std::ranges::find(boxes, warp->dwID, &_TABLE_TRIGGER_EVENT::dwTrgEventValue);
        if (box == boxes.end()) continue;
        // The middle of the box on the ground: x from 10 to 20 and z from 30 to 50 give (15, 40).
        gate->second = {((*box)->fBoxMinX + (*box)->fBoxMaxX) / 2, ((*box)->fBoxMinZ + (*box)->fBoxMaxZ) / 2};
    }
}

bool ShortestWarp::LeadsTo(int32_t zone) const
{
    const auto leadsThere = [zone](const auto& other) { return other.second.contains(zone); };
    return gates_.contains(zone) && std::ranges::any_of(gates_, leadsThere);
}

std::vector<ShortestWarpNode> ShortestWarp::CalculateNode(int32_t startZoneID, int32_t endZoneID) const
{
    if (startZoneID == endZoneID) return {{endZoneID}};
    if (isClosed(startZoneID)) {
        Log::information(StringMng::Format("ShortestWarp::CalculateNode => CheckExceptionZone zone={0}", startZoneID));
        return {};
    }
    // Breadth-first search: the zone from which each zone is entered. At equal distances, the highest number wins.
    std::map<int32_t, int32_t> from{{startZoneID, 0}};
    // Suppose zone 1 leads to 2 and 3, and both lead to 4, which has gates too. The first round
    // records 2 and 3 as entered from 1; the second takes 3 first and records 4 as entered from 3,
    // which the later try from 2 cannot replace. The route is 1, 3, 4. Zones without gates of
    // their own are not entered, even as the destination.
    for (std::vector<int32_t> zones{startZoneID}; !zones.empty() && !from.contains(endZoneID);) {
        std::vector<int32_t> next;
        std::ranges::sort(zones, std::greater());
        for (const int32_t zone : zones)
            if (const auto found = gates_.find(zone); found != gates_.end())
                for (const auto& [target, place] : found->second)
                    if (gates_.contains(target) && from.try_emplace(target, zone).second) next.push_back(target);
        zones = std::move(next);
    }
    if (!from.contains(endZoneID) || !gates_.contains(startZoneID)) {
        Log::error(StringMng::Format("[ShortestWarp::CalculateNode] There is no way !!!! start={0}, end={1}",
                                     startZoneID, endZoneID));
        return {};
    }
    // Walks back from the end, pairing each earlier zone with its gate to the zone after it, and
    // then reverses the list. The 0 stored for the start is never followed.
    std::vector<ShortestWarpNode> way{{endZoneID}};
    for (int32_t zone = endZoneID; zone != startZoneID; zone = way.back().ZoneNumber)
        way.push_back({from.at(zone), gates_.at(from.at(zone)).at(zone)});
    std::ranges::reverse(way);
    return way;
}
