/*
 * Keeps the tabs of the quest log and their badges in step with the state in QuestManager.
 * OnOpen() first updates which tabs are enabled, and a requested tab is selected at the end of the
 * frame, so TurnOn() sees the updated state. Badges take two steps: UpdateNewCondition() refreshes
 * the flags in QuestManager, and hasNews() then reads them.
 */
#include "features/quests/InterQuest.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"
#include "ui/WhyNot.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterQuest.prefab", InterQuest)

enum Tab : int32_t { Main, Daily, Weekly, Sub };

// The order of the flags has to match the values of Tab, which also index `tab` and `_new`.
bool hasNews(const QuestManager& quests, Tab tab)
{
    return std::array{quests._newMainCondition, quests._newDailyCondition, quests._newWeeklyCondition,
                      quests._newSubCondition}
        .at(tab);
}
} // namespace

void InterQuest::started() { UpdateLanguage(); }
void InterQuest::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(203)); }

void InterQuest::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateTab();
    CheckNewContent(false);
}

void InterQuest::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    CheckNewContent(false);
}

// ---- Tabs

void InterQuest::UpdateTab()
{
    constexpr int32_t levelOfScrolls = 30, fromLevel = 448;
    const auto quests = QuestManager::instance();
    const auto own = EntityMgr::instance()->_MyChar;
    const bool hasDaily = GameData::CheckContentLimit(DailyContent),
               hasWeekly = GameData::CheckContentLimit(WeeklyContent);
    // The covering buttons depend on the content limit alone. An unlocked tab without quests is
    // therefore disabled but not covered.
    limit[0]->object()->setActive(!hasDaily);
    limit[1]->object()->setActive(!hasWeekly);
    ActiveTab(Daily, hasDaily && !quests->_dailyQeust.All().empty(), GameData::GetContentLimitText(DailyContent));
    ActiveTab(Weekly, hasWeekly && quests->_weeklyQeust, GameData::GetContentLimitText(WeeklyContent));
    // Level 30 is enough and 29 is not. Without an own character the tab stays disabled.
    ActiveTab(Sub, own && own->info && own->info->nLevel >= levelOfScrolls,
              StringMng::Format(TableHelper::GetString(fromLevel), levelOfScrolls));
}

/// Enables or disables a tab. Disabling the selected tab selects the main tab.
void InterQuest::ActiveTab(size_t n, bool enable, const std::string& whyNot)
{
    EnableUnless(tab.at(n), enable ? "" : whyNot);
    // Sets the state from `enable` itself, so that a tab is also disabled when `whyNot` is empty.
    tab[n]->setEnabled(enable);
    if (!enable && tab[n]->value()) tab[Main]->setValue(true);
}

void InterQuest::SelectTab(int32_t nTab) { startTask(TurnOn(nTab)); }

Task InterQuest::TurnOn(int32_t nTab)
{
    co_await EndOfFrame();
    const auto& chosen = tab.at(static_cast<size_t>(nTab));
    // A tab that is locked or has no quests is not selected, and the window stays on the tab it
    // shows.
    if (chosen->isEnabled()) chosen->setValue(true);
}

void InterQuest::OpenUnlessLocked(int32_t content, int32_t nTab)
{
    if (!GameData::CheckContentLimit(content, true)) return;
    OnOpen();
    SelectTab(nTab);
}

void InterQuest::OpenDailyTab() { OpenUnlessLocked(DailyContent, Daily); }
void InterQuest::OpenWeeklyTab() { OpenUnlessLocked(WeeklyContent, Weekly); }

void InterQuest::OpenSubTab()
{
    // There is no check up front as for the daily and weekly tabs: the log opens in any case, and
    // TurnOn() ignores the request if the level is too low.
    OnOpen();
    SelectTab(Sub);
}

void InterQuest::OnOpenClearQuest()
{
    // Set before OnOpen(), so that it is in place when the window opens.
    uiMainQuest->openCurrentClearQuest = true;
    OnOpen();
    SelectTab(Main);
}

void InterQuest::OnClickLimitDaily() { GameData::CheckContentLimit(DailyContent, true); }
void InterQuest::OnClickLimitWeekly() { GameData::CheckContentLimit(WeeklyContent, true); }

// ---- Badges

void InterQuest::CheckNewContent(bool update)
{
    const auto quests = QuestManager::instance();
    quests->UpdateNewCondition(0);
    for (const Tab n : {Main, Daily, Weekly, Sub}) _new.at(n)->setActive(hasNews(*quests, n));
}

void InterQuest::UpdateNewMark(int32_t kind)
{
    const auto quests = QuestManager::instance();
    quests->UpdateNewCondition(kind);
    // Kind 6, for example, updates only the badge `_new[1]` of the daily tab. A kind that is not
    // in the list changes no badge here.
    for (const auto& [itsKind, n] : {std::pair(8, Main), {6, Daily}, {7, Weekly}, {2, Sub}})
        if (itsKind == kind) _new.at(n)->setActive(hasNews(*quests, n));
}

BADGE(NGType::Quest, InterQuest, Repeat)
void InterQuest::CheckBadgePath(Callback<void(bool)> actionResult)
{
    const auto quests = QuestManager::instance();
    quests->UpdateNewCondition(0);
    actionResult(hasNews(*quests, Main) || hasNews(*quests, Daily) || hasNews(*quests, Weekly) ||
                 hasNews(*quests, Sub));
}

void InterQuest::Renew()
{
    // Comes first, because a tab may have been locked or unlocked since the last update. The
    // badges follow at the end, after all tabs have their new data.
    UpdateTab();
    uiMainQuest->UpdateData();
    uiDailyQuest->UpdateData();
    uiWeeklyQuest->SetData();
    uiSubQuest->ShowTodayCount();
    uiSubQuest->ResetButtonEnableCheck();
    CheckNewContent(false);
}

void InterQuest::DailyUpdateData()
{
    uiDailyQuest->UpdateData();
    UpdateNewMark(6);
}

void InterQuest::WeeklySetData()
{
    uiWeeklyQuest->SetData();
    UpdateNewMark(7);
}
