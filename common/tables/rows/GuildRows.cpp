/*
 * Derives guild values from table rows: an offer's aura group, the price of extra dungeon time and
 * the dungeon's opening time.
 */
#include "tables/rows/GuildRows.h"

#include "tables/rows/ArenaRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"

int32_t _TABLE_GUILDWAR::AuraGroup() const
{
    const _TABLE_SKILL* skill = TableManager::instance()->mTableSkill.Find(dwNextSkilIID);
    const _TABLE_AURA* aura = skill ? skill->GetAuraTable(0) : nullptr;
    return aura ? aura->dwability_group : 0;
}

int32_t _TABLE_GUILD_DUNGEON::ConsumeData::Price(int32_t nChargeCount) const
{
    // The weight is a percentage: weight 50, count 100 and one earlier purchase give 0.5 * 2 * 100
    // = 100.
    return static_cast<int32_t>(dwConsumeWeight / 100.0 * (nChargeCount + 1) * dwConsumeCount);
}

int32_t _TABLE_GUILD_DUNGEON::Opening(int32_t secondOfDay) const
{
    constexpr int32_t hour = 3600, day = 24 * hour;
    // The first period that has not ended wins, so the hours must ascend.
    for (const int32_t opens : OpenClock)
        if (secondOfDay < opens * hour + dwCloseTime_01 * 60) return opens * hour;
    return OpenClock[0] * hour + day;
}
