/*
 * Fills pairs of name and value labels with the abilities of an aura, packed from the top without
 * gaps.
 */
#include "features/guild/ManorAuras.h"

#include "core/StringMng.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

// Needs at least as many value labels as name labels, since both are indexed by the same line.
// Abilities beyond the last label are dropped, and an unknown aura hides all lines.
void ShowAbilities(int32_t aura, std::span<const Ref<Label>> names, std::span<const Ref<Label>> values, uint32_t format)
{
    size_t line = 0;
    const auto* const row = TableManager::instance()->mTableAuraAbility.Find(aura);
    for (int32_t i = 0; row && i < +eABILITY::TOTAL_ABILITY && line < names.size(); ++i) {
        const float value = row->info.value[static_cast<size_t>(i)];
        if (value <= 0) continue;
        const std::string text = GameData::GetAbilityValue(i, value);
        names[line]->setText(GameData::GetAbilityName(i));
        values[line]->setText(format ? StringMng::Format(TableHelper::GetString(format), text) : text);
        ++line;
    }
    for (size_t i = 0; i < names.size(); ++i) {
        UICommon::Show(names[i], i < line);
        UICommon::Show(values[i], i < line);
    }
}
