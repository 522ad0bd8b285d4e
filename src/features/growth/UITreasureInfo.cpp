/*
 * Fills the panel that splits a treasure's abilities into level, enchantment and stones, with
 * their total battle power on top. UpdateData must run first: it stores the treasure and shows the
 * current values, and UpdateNextAwaken then adds the differences to the next stage on top of them.
 * Both get their numbers from TableHelper::GetItemAbility, which takes one callback for each of
 * the three sources.
 */
#include "features/growth/UITreasureInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "player/Treasures.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UITreasureInfo)

namespace
{
PART("UI/Parts/UITreasureInfo.json", UITreasureInfo)

constexpr int32_t power = +eABILITY::BATTLE_POWER;

std::string captionOf(const char* term, int32_t level)
{
    constexpr uint32_t levelText = 717;
    return Localization::text(term) + " " + StringMng::Format(TableHelper::GetString(levelText), level);
}
} // namespace

void UITreasureInfo::ShowBonus(AbilityRows& rows, const _ABILITY_INFO& base, const _ABILITY_INFO& added)
{
    rows.Clear();
    // Rows come from `base` alone, so an ability that only `added` has gets no row.
    base.GetAbility([&](int32_t ability, float value) { rows.Add(ability, value, added.value.at(ability)); });
    rows.uiTableAbility->reposition();
}

void UITreasureInfo::ShowNextBonus(AbilityRows& rows, const _ABILITY_INFO& next)
{
    rows.SetVariationTo(next);
    // Battle power gets its variation separately, and only if the table has a row for it.
    if (const auto row = rows.Find(power)) row->SetVariation(power, next.value[power], false);
}

void UITreasureInfo::UpdateData(const _GIBO_DATA& _giboData)
{
    giboData = _giboData;
    const _TABLE_GIBO* const row = TableManager::instance()->mTableGibo.Find(giboData.nID);
    labelTitle->setText(row ? row->Name() : "");
    labelLevelUp->setText(captionOf("InterTreasure.LevelBonus", giboData.nLevel));
    labelEnchnat->setText(captionOf("InterTreasure.EnchantBonus", giboData.nEnchant));

    _ABILITY_INFO all, allAdded;
    // Hides a section at once and returns the callback that shows and fills it. All three sections
    // are thus hidden before GetItemAbility starts, and one whose callback is not called stays
    // hidden. The callbacks also add to the two sums, which are locals, so they must not be kept
    // after this method.
    const auto section = [&](const Ref<Label>& caption, const Ref<AbilityRows>& rows) {
        for (const Ref<Component>& part : {Ref<Component>(caption), Ref<Component>(rows)}) UICommon::Show(part, false);
        return [&, caption, rows](const _ABILITY_INFO& base, const _ABILITY_INFO& added) {
            for (const Ref<Component>& part : {Ref<Component>(caption), Ref<Component>(rows)})
                UICommon::Show(part, true);
            ShowBonus(*rows, base, added);
            all.Add(base);
            allAdded.Add(added);
        };
    };
    TableHelper::GetItemAbility(giboData, section(labelLevelUp, uiTableLevelUp), section(labelEnchnat, uiTableEnchnat),
                                section(labelStone, uiTableStone));
    // Removes the difference left by an earlier UpdateNextAwaken.
    abilityPower->ClearVariation();
    abilityPower->SetAbilityAdd(power, static_cast<float>(all.power()), static_cast<float>(allAdded.power()));
    uiReposition->bDirty = true;
}

void UITreasureInfo::UpdateNextAwaken()
{
    const auto next = NextEvolution(giboData);
    if (!next) return;
    _ABILITY_INFO after;
    const auto add = [&after](const _ABILITY_INFO& base, const _ABILITY_INFO& added) {
        after.Add(base);
        after.Add(added);
    };
    // Only the level part is summed at this point, because the level table is compared with it
    // next. The stones are added to the same sum afterwards, for the total: 1000 from the level
    // and 200 from stones give 1200.
    TableHelper::GetItemAbility(*next, add, {}, {});
    ShowNextBonus(*uiTableLevelUp, after);
    ShowNextBonus(*uiTableEnchnat, {}); // awakening resets the enchantment
    TableHelper::GetItemAbility(*next, {}, {}, add);
    abilityPower->SetVariation(power, static_cast<float>(after.power()), false);
}
