#include "features/growth/StarItem.h"

#include "engine/LayoutBuilder.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <cmath>

namespace
{
COMPONENT(StarItem)

constexpr std::array levelSpriteName{"ui_constellation_star",   "ui_constellation_star02", "ui_constellation_star03",
                                     "ui_constellation_star04", "ui_constellation_star05", "ui_constellation_star06"};
constexpr uint32_t blue = 1;
constexpr int leastTouch = 52;
} // namespace

void StarItem::SetStarData(const Ref<StarData>& data)
{
    starData = data;
    const Vec3 place = data->object()->position();
    object()->setPosition(place);
    spriteStar->setSize(data->size, data->size);
    tbl = data->tblID ? TableManager::instance()->mTableStar.Find(data->tblID) : nullptr;
    UICommon::Show(spriteStar, tbl);
    UICommon::Show(toggle, tbl);
    toggle->body()->setSize(std::max(data->size, leastTouch), std::max(data->size, leastTouch));

    spriteLine->setWidth(1);
    if (const auto parent = data->parent()) {
        const Vec3 way = parent->object()->position() - place;
        const float degrees = std::atan2(way.y, way.x) * 57.29578f;
        spriteLine->object()->setRotation(Quat::about({0, 0, 1}, degrees));
        spriteLine->setWidth(static_cast<int>(std::lround(way.length())));
    }
    if (!tbl) return;
    tblID = data->tblID;
    starIndex = tbl->dwStarIndex();
    spriteLine->setSpriteName(tbl->dwStarType == blue ? "ui_constellation_line" : "ui_constellation_line_red");
}

void StarItem::UpdateStarLevel(int32_t level)
{
    abilities = {};
    if (!tbl || std::cmp_greater(level, tbl->level.size())) return;
    starLevel = level;
    abilities = {tbl->level, level};
    const std::string sprite = levelSpriteName.at(static_cast<size_t>(level));
    spriteStar->setSpriteName(sprite + (tbl->dwStarType == blue ? "" : "_red"));
    spriteStar->setColor({});
}

void StarItem::SetLineColor(bool fullLevel)
{
    const int32_t light = fullLevel ? 255 : 0;
    spriteLine->setColor(UICommon::ColorARGB(150, light, light, light));
}

void StarItem::OnSelect()
{
    if (const auto& fired = Toggle::current()) UICommon::Show(spriteStarSel, fired->value());
}
