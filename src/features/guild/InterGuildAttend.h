/*
 * Declares the attendance window, whose three tab handlers pass their number to one shared
 * function, so that toggles and pages stay in step.
 */
#pragma once

#include "engine/ui/Toggle.h"
#include "features/guild/UIAttendCondition.h"
#include "features/guild/UIAttendReward.h"
#include "features/guild/UIAttendToday.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Guild attendance window: attendance counts, today's attendees and the rewards.
class InterGuildAttend : public NGUIBehaviour
{
public:
    std::array<Ref<Toggle>, 3> toggle;
    Ref<UIAttendCondition> uiCondtion;
    Ref<UIAttendToday> uiToday;
    Ref<UIAttendReward> uiReward;
    // From 1 to 3. It keeps its value when the window closes, so reopening the same object shows
    // the page last used.
    int32_t curTab = 1;

    void OnOpen() override;

    LAYOUT_FIELDS(toggle, uiCondtion, uiToday, uiReward)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2, OnTab3))

protected:
    void created() override;

private:
    void OnTab1() { SetToggleTab(1); }
    void OnTab2() { SetToggleTab(2); }
    void OnTab3() { SetToggleTab(3); }
    void SetToggleTab(int32_t tab);
    void OpenToggleTab(int32_t tab);
};
