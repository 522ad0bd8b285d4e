/*
 * Serves as a row in two lists: SetData makes it a goal category, SetData2 a goal that is a
 * monster or a zone. For a goal, the table lookups and entry checks run once, when the row is
 * filled. OnClick then only passes the stored values to the callback of the row's kind.
 */
#include "features/social/UIPartyGoalItem.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/social/PartyManager.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

namespace
{
COMPONENT(UIPartyGoalItem)

constexpr int32_t bosses = 1; // category with monsters as goals, not zones
} // namespace

void UIPartyGoalItem::SetData(CategoryCallback callback, const _TABLE_PARTY_TARGET& category)
{
    _tbl = &category;
    _callback = std::move(callback);
    toggle->label->setText(category.PartyName());
}

void UIPartyGoalItem::SetData2(GoalCallback callback, int32_t type, int32_t id)
{
    const auto tables = TableManager::instance();
    _callback1 = std::move(callback);
    // For a monster, `id` is a row of the advent table, which leads to the creature. If either
    // record is missing, _zoneid stays 0, and UIPartyGoalSetting leaves the row out of its list2.
    if (type == bosses) {
        const _TABLE_ADVENT_MONSTER* const boss = tables->mTableAdventMonster.Find(id);
        const _TABLE_CREATURE* const creature = boss ? tables->mTableCreature.Find(boss->dwMonsterIndex) : nullptr;
        if (!creature) return;
        _zoneid = PartyManager::huntingZone;
        _monid = boss->dwMonsterIndex;
        _enable = true;
        return toggle->label->setText(TableHelper::GetCreatureName(_monid));
    }
    const _TABLE_ZONE* const zone = tables->mTableZone.Find(id);
    if (!zone) return;
    _zoneid = id;
    const std::string reason = WhyNot(*zone);
    // The dungeon limit is checked only if there is no other reason. If just the limit fails, the
    // row turns red without a text in labelWhyNot.
    _enable = reason.empty() && InterDungeonList::CheckDungeonLimit(zone->dwZoneType, false);
    toggle->label->setText(zone->ZoneName());
    toggle->label->setColor(_enable ? Color::rgb(0x00FF00) : Color::rgb(0xFF0000));
    labelWhyNot->setText(reason);
    if (reason.empty()) return;
    Widget::Anchors above = toggle->label->anchors();
    // Shifts the label's bottom edge only when a reason is shown. The offset is added to the
    // current anchors, so the shift assumes a fresh copy of the template.
    above.bottom.offset += 22;
    toggle->label->setAnchors(above);
}

/// Returns the reason why the player cannot enter the zone, or the required level if a member or an invited player has not
/// reached it. Otherwise returns an empty text.
std::string UIPartyGoalItem::WhyNot(const _TABLE_ZONE& zone)
{
    using Entrance = UIDungeonEnteranceInfo;
    const auto state = Entrance::StateOf(zone);
    const bool isForAll = PartyManager::instance()->levelCheck(zone.dwLevelMin);
    // The level of the others matters only if the player could enter; otherwise the player's own
    // reason is kept.
    return Entrance::ReasonOf(zone, state == Entrance::ENABLE_ENTER && !isForAll ? Entrance::NOT_LEVEL : state);
}

void UIPartyGoalItem::OnClick()
{
    // The toggle also reports when it is switched off; only the newly selected row may run its
    // callback.
    if (!toggle->value()) return;
    // _tbl is set by SetData alone, so a null pointer marks a goal row.
    if (_tbl)
        _callback(*_tbl);
    else
        _callback1(_enable, _zoneid, _monid);
}
