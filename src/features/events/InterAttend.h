#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/events/UIAttendPanels.h"
#include "features/events/UIAttendRestReward.h"
#include "ui/NGUIBehaviour.h"

enum class eATTEND : int32_t;

/// Attendance rewards window: rewards for daily logins, for play time, and for time away from the game (rest).
class InterAttend : public NGUIBehaviour
{
public:
    void OnOpen() override;
    /// Opens the window. `result` runs when it closes.
    void OnOpen(Action result);
    void OnClose(bool bBack) override;
    void Rejoined() override { UpdateAll(); }

    /// Updates the tabs and badges. Returns whether there is a reward to claim, or still one to earn today.
    bool CheckEnableReward();
    void UpdateStateDaily();
    /// Updates the window from the player's record, if the window is loaded.
    static void Renew();

    /// Selects the first tab with a reward to claim, or else the tab of the rest rewards.
    void OpenTab();
    void OpenTab(int32_t index);
    void OnClickToggle(int32_t index);
    void OnClickToggle00() { OnChange(0); }
    void OnClickToggle01() { OnChange(1); }
    void OnClickToggle02() { OnChange(2); }
    void OnClickToggle03() { OnChange(3); }

    /// Claims all available rewards for play time.
    void RequestRewardDaily();
    void RequestReward(int32_t attendID);

    Ref<UIAttendDaily> uiAttendDaily;
    Ref<UIAttendWeekly> uiAttendWeekly;
    Ref<UIAttendMonthly> uiAttendMonthly;
    Ref<UIAttendRestReward> uiAttendRestReward;
    Ref<Table> uiTable;
    std::array<Ref<Toggle>, 4> uiTab; // rest, play time, weekly, monthly

    LAYOUT_FIELDS(uiTable, uiTab, uiAttendRestReward, uiAttendDaily, uiAttendWeekly, uiAttendMonthly)
    LAYOUT_HANDLERS(On(uiTab, OnClickToggle00, OnClickToggle01, OnClickToggle02, OnClickToggle03))

private:
    static bool CheckEnable(eATTEND attend);
    void SetVisible(int32_t tab, bool enable);
    void UpdateAll();
    void OnChange(int32_t index);
    int32_t ReturnRequestReward(int32_t attendID, const struct _PACKET_RESPONSE_ATTEND_REWARD& reply);
    int32_t shownTab() const;

    Action callbackResult;
    bool enableWeekly = false, enableMonthly = false;
    std::vector<int32_t> requested; // pending requests
    bool isRewarded = false;        // one of the pending requests has succeeded
};
LAYOUT_COMPILED_ONCE(InterAttend)
