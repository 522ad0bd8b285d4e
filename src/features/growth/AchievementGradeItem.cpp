/*
 * Fills a list row with one achievement grade from the table and highlights it if it is the
 * player's own. SetData() stores the grade number, then MarkOwn() compares it with the player's;
 * enabled() repeats just that comparison, so a grade gained while the row was hidden shows up
 * without new data.
 */
#include "features/growth/AchievementGradeItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(AchievementGradeItem)
}

void AchievementGradeItem::SetData(const _TABLE_AchieveGrade& tbl)
{
    constexpr uint32_t level = 741;
    grade = static_cast<int32_t>(tbl.dwID);
    labelName->setText(tbl.AchieveName());
    labelGrade->setText(StringMng::Format(TableHelper::GetString(level), grade));
    AtlasLink::UISprite(spriteGrade, tbl.dwIcon);
    ShowAbilities(static_cast<int32_t>(tbl.dwAchieveAbility));
    const auto show = [](const Ref<IconSlot>& slot, uint32_t item, uint32_t count) {
        slot->SetItemIcon(static_cast<int32_t>(item), static_cast<int32_t>(count));
    };
    show(slotReward[0], tbl.dwAchieveReward_1, tbl.dwAchieveRewardCount_1);
    show(slotReward[1], tbl.dwAchieveReward_2, tbl.dwAchieveRewardCount_2);
    MarkOwn();
}

void AchievementGradeItem::ShowAbilities(int32_t id)
{
    // Counts filled widgets. Two abilities fill 0 and 1, and the last loop hides 2; abilities
    // beyond the third are dropped. An id without a table row shows as text in the first widget.
    size_t used = 0;
    if (const auto* const row = TableManager::instance()->mTableAchieveAbility.Find(id))
        row->info.GetAbility([&](int32_t ability, float value) {
            if (used < abilityInfo.size()) abilityInfo[used++]->SetAbility(ability, value);
        });
    else
        abilityInfo[used++]->SetData("Ability", std::to_string(id));
    for (size_t i = 0; i < abilityInfo.size(); ++i) UICommon::Show(abilityInfo[i], i < used);
}

void AchievementGradeItem::MarkOwn()
{
    const bool isOwn = grade == user().nPoint[+ePOINT::ACHIEVEGRADE];
    labelGrade->setColor(isOwn ? colorSelect : colorNormal);
    UICommon::Show(spriteSelect, isOwn);
}
