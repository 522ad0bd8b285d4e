#pragma once

#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "features/events/UIAttendPanels.h"
#include "features/events/UIAttendRestReward.h"
#include "ui/NGUIBehaviour.h"

enum class eATTEND : int32_t;

/// The gifts for coming each day, for playing, and for having been away.
class InterAttend : public NGUIBehaviour
{
public:
    void OnOpen() override;
    /// `result` runs when the window closes.
    void OnOpen(Action result);
    void OnClose(bool bBack) override;
    void Rejoined() override { UpdateAll(); }

    /// Looks what can be taken. True when there is something, or when the day still has gifts to come.
    bool CheckEnableReward();
    void UpdateStateDaily();
    /// The player's record is another one: it is a new day.
    static void Renew();

    /// The first one with something to take, or the one of this number.
    void OpenTab();
    void OpenTab(int32_t index);
    void OnClickToggle(int32_t index);
    void OnClickToggle00() { OnChange(0); }
    void OnClickToggle01() { OnChange(1); }
    void OnClickToggle02() { OnChange(2); }
    void OnClickToggle03() { OnChange(3); }

    /// All that are due for playing.
    void RequestRewardDaily();
    void RequestReward(int32_t attendID);

    Ref<UIAttendDaily> uiAttendDaily;
    Ref<UIAttendWeekly> uiAttendWeekly;
    Ref<UIAttendMonthly> uiAttendMonthly;
    Ref<UIAttendRestReward> uiAttendRestReward;
    Ref<Table> uiTable;
    std::array<Ref<Toggle>, 4> uiTab; // for having been away, for playing, of the week, of the month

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
    std::vector<int32_t> requested; // and not answered yet
    bool isRewarded = false;        // at least once since there was none
};
LAYOUT_COMPILED_ONCE(InterAttend)
