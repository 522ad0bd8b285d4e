/*
 * Adds up how the player's active auras change the enchanting rate, and turns a rate into text for
 * display. Both count hundredths of a percent, so 10000 is 100 %.
 */
#include "features/items/EnchantRate.h"

#include "core/StringMng.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

int32_t AuraEnchantRate()
{
    constexpr int32_t blessing = 703, curse = 704;
    int32_t rate = 0;
    for (const _AURA_DATA& aura : user().AuraData) {
        const _TABLE_AURA* const row = TableManager::instance()->mTableAura.Find(aura.nAuraID);
        if (row && row->dwType == blessing) rate += row->dwValue;
        if (row && row->dwType == curse) rate -= row->dwProbability;
    }
    return rate;
}

std::string EnchantRateText(int32_t rate)
{
    constexpr uint32_t certainText = 20007, rateText = 243;
    if (rate > 10000) return TableHelper::GetString(certainText);
    // Integer division cuts the second decimal instead of rounding: 1239 becomes 123 and shows as
    // 12.3. Zero and negative rates are raised to 10 and show as 0.1.
    const std::string percent = StringMng::Format("{0:F1}", std::max(rate, 10) / 10 / 10.0);
    return StringMng::Format(TableHelper::GetString(rateText), percent);
}
