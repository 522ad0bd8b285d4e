/*
 * Assigns the boss zones to a fixed row of slots and opens the detail window for a chosen one.
 * created() sets the pictures, names and tap handlers once, and OnOpen() refreshes the state of
 * each boss from the player's records. Both go through ForEach(), which pairs slots and zones by
 * position, so the query must return the zones in the same order each time.
 */
#include "features/quests/InterDungeonBoss.h"

#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonBossInfo.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterDungeon_boss.prefab", InterDungeonBoss)

std::vector<const _TABLE_ZONE*> bossZones()
{
    const auto tables = TableManager::instance();
    return tables->Query("dwZoneType = {0} or dwZoneType = {1}", tables->mTableZone,
                         +eZONETYPE::ZONETYPE_BOSS_DUNGEON_NOTIME, +eZONETYPE::ZONETYPE_BOSS_DUNGEON_TIME);
}
} // namespace

int32_t InterDungeonBoss::EnableDungeonEnter(const _TABLE_ZONE& tblZone)
{
    const auto record = GetDungeonData(user(), tblZone.dwID);
    // Checked before the entry conditions, so a defeated boss gives -1 whatever they say. A
    // missing record or a clear count of 0 leaves the decision to CanEnter().
    if (record && record->nClearCount != 0) return -1;
    return UIDungeonEnteranceInfo::CanEnter(tblZone) ? 1 : 0;
}

int32_t InterDungeonBoss::EnableDungeonEnter()
{
    // The comparison with 1 matters: -1 for a defeated boss would otherwise count as true.
    const auto canFight = [](const _TABLE_ZONE* zone) { return EnableDungeonEnter(*zone) == 1; };
    return std::ranges::any_of(bossZones(), canFight) ? 1 : 0;
}

// ---- Boss slot

void InterDungeonBoss::DungeonBossSlot::SetData(const _TABLE_ZONE& tblZone, Callback<void(int32_t)> ret)
{
    if (!tblZone.dwMonsterIcon.empty()) texture->Show(tblZone.dwMonsterIcon[0]);
    slot->label->setText(tblZone.ZoneName());
    // The handler is added, not replaced, so a second SetData() on the same slot would report each
    // tap twice. It reads `die` at the time of the tap, so later state changes apply. It also
    // keeps a pointer to the slot, which must therefore not move.
    slot->onClick.add([this, zone = tblZone.dwID, ret] {
        if (!die) ret(zone);
    });
}

void InterDungeonBoss::DungeonBossSlot::SetCreatureDie(int32_t enable)
{
    constexpr Color dim{0.2f, 0.2f, 0.2f, 1};
    // -1 dims the boss and blocks taps, 0 shows it in normal colours, and 1 also switches to the
    // second frame sprite.
    die = enable < 0;
    texture->SetDie(die);
    texture->setColor(die ? dim : Color());
    slot->setColors(die ? dim : Color());
    slot->setSpriteNames(enable == 1 ? "con_bossdengeon_02" : "con_bossdengeon_01");
}

// ---- Window

/// Calls `action` for each slot with a boss. Leaves out bosses beyond the number of slots.
void InterDungeonBoss::ForEach(const std::function<void(DungeonBossSlot& slot, const _TABLE_ZONE& zone)>& action)
{
    const auto zones = bossZones();
    // With 7 zones and 5 slots, the last 2 zones are left out; with 3 zones, the last 2 slots stay
    // untouched.
    for (size_t i = 0; i < std::min(zones.size(), dungeonBossSlot.size()); ++i) action(dungeonBossSlot[i], *zones[i]);
}

void InterDungeonBoss::created()
{
    DungeonWindow::created();
    ForEach([this](DungeonBossSlot& slot, const _TABLE_ZONE& zone) {
        slot.SetData(zone, {this, &InterDungeonBoss::OnClickCreature});
    });
}

void InterDungeonBoss::started() { uiTitlebar->SetTitle(TableHelper::GetString(299)); }

void InterDungeonBoss::OnOpen()
{
    DungeonWindow::OnOpen();
    // Read again at each opening, because a boss may have been defeated since the last one.
    ForEach([](DungeonBossSlot& slot, const _TABLE_ZONE& zone) { slot.SetCreatureDie(EnableDungeonEnter(zone)); });
}

void InterDungeonBoss::OnClose(bool bBack)
{
    DungeonWindow::OnClose(bBack);
    const auto windows = NGUIManager::instance();
    // The detail window closes along with this one, but is only fetched if it is already loaded
    // and open.
    if (windows->IsLoadedOpened(NGType::DungeonBossInfo))
        windows->GetUI(NGType::DungeonBossInfo, false)->OnClose(bBack);
}

void InterDungeonBoss::Choose(int32_t zone)
{
    const _TABLE_ZONE* const row = TableManager::instance()->mTableZone.Find(zone);
    // A defeated boss is ignored, just as with a tap. A boss that cannot be fought yet (0) still
    // opens its details.
    if (row && EnableDungeonEnter(*row) >= 0) OnClickCreature(zone);
}

void InterDungeonBoss::OnClickCreature(int32_t zoneid)
{
    NGUIManager::instance()->GetUI<InterDungeonBossInfo>(NGType::DungeonBossInfo, true)->OnOpen(zoneid);
}
