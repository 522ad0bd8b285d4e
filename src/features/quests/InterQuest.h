#pragma once

#include "features/quests/UIDailyQuest.h"
#include "features/quests/UIMainQuest.h"
#include "features/quests/UISubQuest.h"
#include "features/quests/UIWeeklyQuest.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The quests: main, of the day, of the week, and from scrolls.
class InterQuest : public NGUIBehaviour
{
public:
    static constexpr int32_t DailyContent = 10, WeeklyContent = 13; // of the content limits

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 4> tab;
    Ref<UIMainQuest> uiMainQuest;
    Ref<UIDailyQuest> uiDailyQuest;
    Ref<UIWeeklyQuest> uiWeeklyQuest;
    Ref<UISubQuest> uiSubQuest;
    std::array<Ref<GameObject>, 4> _new; // on the tabs
    std::array<Ref<Button>, 2> limit;    // over the tabs of the day and the week while these are locked

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;
    void CheckNewContent(bool update) override;
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    // ---- Tabs: 0 main, 1 daily, 2 weekly, 3 secondary. One opened together with the window shows a moment later.
    void SelectTab(int32_t nTab);
    /// These open the window, unless such quests are locked.
    void OpenDailyTab();
    void OpenWeeklyTab();
    void OpenSubTab();
    /// On the chapter whose reward waits.
    void OnOpenClearQuest();

    // ---- What it shows has changed
    void Renew(); // all of it: after a login, or at midnight
    void DailyUpdateData();
    void WeeklySetData();
    /// In the tab of 8 main, 6 daily, 7 weekly, 2 secondary quests.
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
