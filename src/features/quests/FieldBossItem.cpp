/*
 * Turns a row of the advent monster table into the data and look of one list item. SetData()
 * clears the old data, then combines the row with the creature's own row, its home position and a
 * recommended power. For an unknown creature the data stays empty, while the days, icon and name
 * keep their previous state.
 */
#include "features/quests/FieldBossItem.h"

#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "world/EntityMgr.h"

namespace
{
/// Returns the battle power that is recommended for fighting a boss. `ability`: row id of the boss's abilities; an unknown id
/// returns 0.
int32_t powerAgainst(int32_t ability)
{
    const _TABLE_CREATURE_ABILITY* const row = TableManager::instance()->mTableCreatureAbility.Find(ability);
    if (!row) return 0;
    const auto value = [&](eABILITY which) { return static_cast<double>(row->info.value[+which]); };
    // A battle power stated in the table takes precedence over the estimate below.
    if (const double said = value(eABILITY::BATTLE_POWER); said > 0) return static_cast<int32_t>(said);
    // Average attack plus 1.2 times defence, raised by a tenth. Attack 100 to 210 and defence 50
    // give (155 + 60) * 1.1 = 236.5, cut to 236.
    const double power = (value(eABILITY::PHYSICAL_OFFENCE_MIN) + value(eABILITY::PHYSICAL_OFFENCE_MAX)) * 0.5 +
                         value(eABILITY::PHYSICAL_DEFENCE) * 1.2;
    return static_cast<int32_t>(power * 1.1);
}
} // namespace

void FieldBossItem::SetData(const _TABLE_ADVENT_MONSTER& row)
{
    fieldBossData = {};
    const _TABLE_CREATURE* const creature = TableManager::instance()->mTableCreature.Find(row.dwMonsterIndex);
    if (!creature) return;
    FieldBossData& boss = fieldBossData;
    boss.id = row.dwID;
    boss.type = row.dwAdvent_type;
    boss.monsterID = row.dwMonsterIndex;
    boss.icon = creature->dwIcon_index;
    boss.name = creature->Name();
    boss.area = TableHelper::GetZoneName(creature->dwAppearStage);
    boss.allowPow = powerAgainst(creature->dwAbility_index);
    boss.zone = creature->dwAppearStage;
    // Without a home position, the zone from the creature row and the default position and
    // direction remain.
    if (const _POS home = EntityMgr::instance()->GetHomePosition(boss.monsterID); home.nZone != 0) {
        // A step of one unit in the direction the boss faces; its negative looks back at the boss.
        // Half a turn gives (0, 0, -1) ahead and (0, 0, 1) as the face. At angle 0 there is no
        // step, and the face is fixed.
        const Vec3 ahead = home.vFace.y == 0 ? Vec3() : Quat::euler({0, home.vFace.y, 0}) * Vec3(0, 0, 1);
        boss.zone = home.nZone;
        boss.pos = Vec3(home.vPos.x, home.vPos.y, home.vPos.z) + ahead;
        boss.face = home.vFace.y == 0 ? Vec3(1, 0, 0) : -ahead;
    }
    // Entries of 0 or less are skipped: 12, 0, 20 becomes 12, 20.
    std::ranges::copy_if(row.dwAdventTime, std::back_inserter(boss.AppearTimeList),
                         [](int32_t hour) { return hour > 0; });
    for (const auto& drop : row.DropItem)
        if (drop._dwIndex > 0) boss.dropItemLIst.push_back({drop._dwIndex, drop._dwCount});
    // Monday comes first, in the same order as DungeonDays::Today() counts.
    bMatchDay = {row.dwMonday, row.dwTuesday,  row.dwWednesday, row.dwThursday,
                 row.dwFriday, row.dwSaturday, row.dwSunday};
    AtlasLink::UISprite(spriteIcon, static_cast<uint32_t>(boss.icon), true);
    toggle->label->setText(boss.name);
}
