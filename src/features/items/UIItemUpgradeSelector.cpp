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
        toggleSelect[i]->setWithoutNotice(false);
    }
    toggleUpgraded->setWithoutNotice(false);
}

void UIItemUpgradeSelector::Select(int32_t grade)
{
    if (const auto pressed = Toggle::current()) selectAction(grade, pressed->value(), toggleUpgraded->value());
}

/// The grades that are on are chosen anew.
void UIItemUpgradeSelector::OnUpgraded()
{
    for (size_t i = 0; i < toggleSelect.size(); ++i)
        for (const bool select : {false, true})
            if (toggleSelect[i]->value()) selectAction(static_cast<int32_t>(i + 1), select, toggleUpgraded->value());
}
