/*
 * Turns taps on five grade toggles and one toggle for upgraded items into calls of selectAction.
 * The toggle at index i belongs to grade i + 1.
 */
#include "features/items/UIItemUpgradeSelector.h"

#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeSelector)

namespace
{
PART("UI/Parts/UIItemUpgradeSelector.json", UIItemUpgradeSelector)
}

void UIItemUpgradeSelector::Opening()
{
    for (size_t i = 0; i < toggleSelect.size(); ++i) {
        const auto grade = static_cast<int32_t>(i + 1);
        toggleSelect[i]->label->setText(std::string(GameData::gradeColor[grade]) + TableHelper::GetGradeName(grade));
        // Set without notice, so that resetting the toggles does not run the handlers and call
        // selectAction.
        toggleSelect[i]->setWithoutNotice(false);
    }
    toggleUpgraded->setWithoutNotice(false);
}

void UIItemUpgradeSelector::Select(int32_t grade)
{
    selectAction(grade, false, toggleUpgraded->value()); // removes an earlier selection
    // Grade 5 reads the toggle at index 4. at() throws for a grade outside 1 to 5.
    if (toggleSelect.at(static_cast<size_t>(grade - 1))->value()) selectAction(grade, true, toggleUpgraded->value());
}

/// Repeats the selection for each grade whose toggle is on, with or without upgraded items.
void UIItemUpgradeSelector::OnUpgraded()
{
    for (size_t i = 0; i < toggleSelect.size(); ++i)
        if (toggleSelect[i]->value()) Select(static_cast<int32_t>(i + 1));
}
