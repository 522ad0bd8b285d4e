/*
 * Displays the season pass and its badges, while SeasonpassMng works out their state: opening the
 * window calls its Update, which comes back through SetNew and UpdateData.
 */
#include "features/events/InterSeasonPass.h"

#include "engine/LayoutBuilder.h"
#include "features/events/SeasonpassMng.h"
#include "tables/TableHelper.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterSeasonPass.prefab", InterSeasonPass)
}

void InterSeasonPass::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Has to follow the base call, because UpdateLanguage does nothing until the window counts as
    // opened.
    UpdateLanguage();
    SeasonpassMng::instance()->Update();
}

void InterSeasonPass::UpdateLanguage()
{
    if (!IsOpened()) return; // updated when the window opens
    constexpr uint32_t title = 397;
    uiTitlebar->SetTitle(TableHelper::GetString(title));
    uiSeasonReward->SetData();
    uiSeasonReward->UpdateData();
}

void InterSeasonPass::UpdateData()
{
    uiSeasonReward->UpdateData();
    uiSeasonQuest->UpdateData();
}

void InterSeasonPass::SetNew(bool reward, bool daily, bool weekly)
{
    rewardNew->setActive(reward);
    questNew->setActive(daily || weekly);
    dailyNew->setActive(daily);
    weeklyNew->setActive(weekly);
}
