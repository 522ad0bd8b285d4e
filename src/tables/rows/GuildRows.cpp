/*
 * Follows an id from a guild war or raid reward row into other tables; a lookup that finds no row
 * on the way gives 0 instead of failing.
 */
#include "tables/rows/GuildRows.h"

#include "tables/rows/ArenaRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"

int32_t _TABLE_GUILDWAR::AuraGroup() const
{
    const _TABLE_SKILL* skill = TableManager::instance()->mTableSkill.Find(dwNextSkilIID);
    const _TABLE_AURA* aura = skill ? skill->GetAuraTable(0) : nullptr;
    return aura ? aura->dwability_group : 0;
}

int32_t _TABLE_RANK_RAID::RewardData::GetRewardItem() const
{
    const auto* reward = TableManager::instance()->mTableEventReward.TryGetValue(id);
    return reward ? reward->GetItemID() : 0;
}
