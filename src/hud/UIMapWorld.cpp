/*
 * Connects the marks on the world picture with a list of the open field zones. SetTable pairs each
 * zone with the child object named after its id and stores both in areas; it has to run before
 * UpdateData, which searches areas for the current zone. A tap on a mark or a row only selects the
 * zone, while their buttons hand a zone id to InterMap.
 */
#include "hud/UIMapWorld.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Theme.h"
#include "hud/InterMap.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIMapMark.json", UIMapMark)

/// Returns the maximum level of a zone, in green if the player's level is higher.
std::string levelOf(const _TABLE_ZONE& zone)
{
    constexpr int32_t upToLevel = 419;
    const auto& user = GameData::Inst()->_UserData;
    // A zone whose maximum equals the player's level is not easy yet: with a maximum of 30, level
    // 30 gives "rose" and level 31 "jade". Without user data it is "rose".
    const bool isEasy = user && zone.dwLevelMax < user->nPoint[+ePOINT::LEVEL];
    const std::string color = "[" + UICommon::ColorCode(Theme::color(isEasy ? "jade" : "rose")) + "]";
    return StringMng::Format(TableHelper::GetString(upToLevel), color) + std::to_string(zone.dwLevelMax);
}
} // namespace

void UIMapWorld::SetTable(const Callback<void(int32_t)>& action)
{
    for (const auto& mark : textureMap->object()->children()) mark->setActive(false);
    TableManager* const tables = TableManager::instance();
    for (const auto* zone : tables->Query("dwZoneType = {0} and dwServiceStep <= {1}", tables->mTableZone,
                                          +eZONETYPE::ZONETYPE_FIELD, GameData::Inst()->dwServiceStep))
    {
        // Runs before the mark is looked up, so the caller also learns of zones that get neither
        // mark nor row here.
        action(zone->dwID);
        const auto mark = textureMap->object()->find(std::to_string(zone->dwID));
        if (!mark) {
            Log::error(
                "The zone " + std::to_string(zone->dwID) +
                " has no mark on the map of the world: it needs one of this name in InterMap.json, below \"picture\"");
            continue;
        }
        mark->setActive(true);
        const Area area{zone->dwID, mark->get<UIMapMark>(), baseArea.copy(uiTableArea->object())};
        area.mark->label->setText(zone->ZoneName());
        area.row->SetData(zone->dwID, zone->ZoneName(), levelOf(*zone));
        // The handlers copy area, because the local variable ends with this pass and elements of
        // areas move when the vector grows.
        area.mark->onClick.add({this, [this, area] {
                                    Select(area);
                                    UICommon::SetDragContent(uiTableArea, area.row->object(), true);
                                }});
        area.mark->buttonHere->onClick.add(this, &UIMapWorld::OnClickHere);
        area.row->toggle->onClick.add({this, [this, area] { Select(area); }});
        area.row->subButton->onClick.add({this, [this, zoneId = zone->dwID] { MoveZone(zoneId); }});
        areas.push_back(area);
    }
    uiTableArea->repositionLater();
}

void UIMapWorld::UpdateData()
{
    for (const Area& area : areas) {
        const bool isHere = area.zoneId == GameData::Inst()->curZoneID;
        area.mark->buttonHere->object()->setActive(isHere);
        if (!isHere) continue;
        Select(area);
        UICommon::SetDragContent(uiTableArea, area.row->object(), true);
    }
}

/// Selects a zone on the map and in the list, and scrolls the map to it.
void UIMapWorld::Select(const Area& area)
{
    area.mark->setValue(true);
    area.row->toggle->setValue(true);
    const Rect picture = textureMap->localRect();
    const Vec2 place(area.mark->object()->position());
    // Both amounts are fractions of the picture, the vertical one measured from the top. In a
    // picture from 0 to 1000 and 0 to 800, a mark at (250, 600) gives 0.25 and 0.25.
    scrollView->setDragAmount((place.x - picture.x0) / picture.width(), (picture.y1 - place.y) / picture.height());
}

void UIMapWorld::OnClickHere() { MoveZone(GameData::Inst()->curZoneID); }

void UIMapWorld::MoveZone(int32_t zonId)
{
    Log::information("MoveZone " + std::to_string(zonId));
    baseNGUI.as<InterMap>()->UpdateData(zonId);
}
