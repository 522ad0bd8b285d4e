#include "features/growth/StarAbilities.h"

#include "player/GameData.h"
#include "tables/TableManager.h"
#include "ui/NameValue.h"

namespace
{
const _ABILITY_INFO* abilitiesOf(const _TABLE_STAR::LevelData& level)
{
    const auto* const row = TableManager::instance()->mTableStarAbility.Find(level.ability);
    return row ? &row->info : nullptr;
}
} // namespace

StarAbilities::StarAbilities(std::span<const _TABLE_STAR::LevelData> levels, int32_t level)
{
    const auto reached = static_cast<size_t>(std::max(level, 0));
    if (reached > levels.size()) return;
    if (reached > 0) now = abilitiesOf(levels[reached - 1]);
    if (reached < levels.size()) next = abilitiesOf(levels[reached]);
}

void StarAbilities::Show(std::span<const Ref<NameValue>> nameValues) const
{
    size_t used = 0;
    if (!now && !next) {
        if (!nameValues.empty()) nameValues[0]->SetData("CHECK TABLE", "");
        return;
    }
    (now ? now : next)->GetAbility([&](int32_t ability, float value) {
        if (ability == +eABILITY::BATTLE_POWER || used == nameValues.size()) return;
        const auto after = next ? GameData::GetAbilityValue(ability, next->value[static_cast<size_t>(ability)]) : "";
        nameValues[used++]->SetDataStep(GameData::GetAbilityName(ability),
                                        now ? GameData::GetAbilityValue(ability, value) : "0", after);
    });
    for (const auto& row : nameValues.subspan(used)) row->Clear();
}
