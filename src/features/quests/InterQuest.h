#pragma once

#include "engine/Unbuilt.h"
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
    Ref<UITitlebar> uiTitlebar;
    Opt<UIMainQuest> uiMainQuest;
    Opt<UIDailyQuest> uiDailyQuest;
    Opt<UIWeeklyQuest> uiWeeklyQuest;
    Opt<UISubQuest> uiSubQuest;

    // ---- Tabs: 0 main, 1 daily, 2 weekly, 3 secondary. One opened together with the window shows a moment later.
    void SelectTab(int32_t nTab) { UNBUILT(); }
    /// These open the window, unless such quests are locked.
    void OpenDailyTab() { UNBUILT(); }
    void OpenWeeklyTab() { UNBUILT(); }
    void OpenSubTab() { UNBUILT(); }
    /// On the chapter whose reward waits.
    void OnOpenClearQuest() { UNBUILT(); }

    // ---- What it shows has changed
    void DailyUpdateData() { UNBUILT(); }
    void WeeklySetData() { UNBUILT(); }
    void UpdateData() { UNBUILT(); } // the currencies
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};
