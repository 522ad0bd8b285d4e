/*
 * Switches the window between the world map and one zone's map; UpdateData makes the choice, and
 * stepping through zones uses the sorted list gathered at creation.
 */
#include "hud/InterMap.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterMap.prefab", InterMap)
}

void InterMap::created()
{
    constexpr int32_t map = 223;
    uiTitlebar->SetTitle(TableHelper::GetString(map));
    uiMapWorld->SetTable([this](int32_t zoneId) { listZoneId.push_back(zoneId); });
    // Sorted by id, which fixes the order in which UpdateZone steps.
    std::ranges::sort(listZoneId);
}

void InterMap::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData(GameData::Inst()->curZoneID);
}

void InterMap::OnClose(bool bBack)
{
    if (bBack && uiMapLocal->isActive()) return UpdateData(world);
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterMap::UpdateData(int32_t zoneId)
{
    uiMapWorld->object()->setActive(zoneId == world);
    uiMapLocal->object()->setActive(zoneId != world);
    if (zoneId == world)
        uiMapWorld->UpdateData();
    else
        uiMapLocal->UpdateData(zoneId);
}

void InterMap::UpdateZone(int32_t offset)
{
    const auto shown = std::ranges::find(listZoneId, uiMapLocal->ZoneId());
    // A zone outside the list has no neighbours, so the display stays.
    if (shown == listZoneId.end()) return;
    const auto count = std::ssize(listZoneId);
    // Adding `count` keeps the index from going negative: with 5 zones, offset -1 from index 0
    // gives 4.
    UpdateData(listZoneId[static_cast<size_t>((shown - listZoneId.begin() + offset + count) % count)]);
}
