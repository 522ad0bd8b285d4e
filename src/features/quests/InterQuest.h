#pragma once

#include "features/quests/UIDailyQuest.h"
#include "features/quests/UIMainQuest.h"
#include "features/quests/UISubQuest.h"
#include "features/quests/UIWeeklyQuest.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Quest log window with the main, daily and weekly quests, and the quests from quest scrolls.
class InterQuest : public NGUIBehaviour
{
public:
    static constexpr int32_t DailyContent = 10, WeeklyContent = 13; // content limits that lock these tabs

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 4> tab;
    Ref<UIMainQuest> uiMainQuest;
    Ref<UIDailyQuest> uiDailyQuest;
    Ref<UIWeeklyQuest> uiWeeklyQuest;
    Ref<UISubQuest> uiSubQuest;
    std::array<Ref<GameObject>, 4> _new; // badges on the tabs
    std::array<Ref<Button>, 2> limit;    // buttons that cover the daily and weekly tabs while these are locked

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;
    void CheckNewContent(bool update) override;
    /// Reports whether any tab has something new.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    // ---- Tabs: 0 main, 1 daily, 2 weekly, 3 secondary. If the window opens as well, the tab changes a moment later.
    void SelectTab(int32_t nTab);
    /// Opens the quest log, at the daily quests if there are any. If they are locked, only shows the reason.
    void OpenDailyTab();
    /// Opens the quest log, at the weekly quests if there are any. If they are locked, only shows the reason.
    void OpenWeeklyTab();
    /// Opens the quest log, at the quests from scrolls if they are unlocked.
    void OpenSubTab();
    /// Opens the quest log at the chapter with the zone that the player has completed last.
    void OnOpenClearQuest();

    // ---- Updates
    void Renew(); // updates all tabs, after a login or the daily reset
    void DailyUpdateData();
    void WeeklySetData();
    /// Updates the badge of a tab. `kind`: 8 main, 6 daily, 7 weekly, 2 secondary quests.
    void UpdateNewMark(int32_t kind);

    void OnClickLimitDaily();
    void OnClickLimitWeekly();

    LAYOUT_FIELDS(uiTitlebar, tab, uiMainQuest, uiDailyQuest, uiWeeklyQuest, uiSubQuest, _new, limit)
    LAYOUT_HANDLERS(On(limit, OnClickLimitDaily, OnClickLimitWeekly))

protected:
    void started() override;

private:
    void UpdateTab();
    void ActiveTab(size_t n, bool enable, const std::string& whyNot);
    Task TurnOn(int32_t nTab);
    void OpenUnlessLocked(int32_t content, int32_t nTab);
};
