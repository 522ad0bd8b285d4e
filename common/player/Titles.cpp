/*
 * Reads the player's titles and sums up what they grant. A title contributes only if it is
 * activated and both its row and its ability row exist.
 */
#include "player/Titles.h"

#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"

std::span<const _TITLE_DATA> TitlesOf(const _USER_DATA& user)
{
    // The list ends at the first entry with id 0; entries after it are not seen.
    return {user.TitleData.begin(), std::ranges::find(user.TitleData, 0, &_TITLE_DATA::nTitleID)};
}

_ABILITY_INFO AbilitiesOfTitles(const _USER_DATA& user)
{
    const auto tables = TableManager::instance();
    _ABILITY_INFO all;
    for (const _TITLE_DATA& title : TitlesOf(user)) {
        const _TABLE_TITLE* const row = HoldsTitle(title) ? tables->mTableTitle.Find(title.nTitleID) : nullptr;
        const auto* const abilities = row ? tables->mTableTitleAbility.Find(row->dwTitleAbility) : nullptr;
        if (abilities) all.Add(abilities->info);
    }
    return all;
}
