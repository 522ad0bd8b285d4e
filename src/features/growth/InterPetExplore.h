#pragma once

#include "features/growth/UIPetExplore.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Pet adventures window: sends pets to an area for some hours, and claims the rewards.
class InterPetExplore : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIPetExplore> uiPetExplore;

    /// Requests the state of the adventures, and opens when it has arrived.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Schedules a refresh of the window. The refresh waits while the result of an adventure is shown.
    void UpdatePetExplore();
    /// Reports whether the result of a pet adventure is available.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiPetExplore)

protected:
    void started() override;

private:
    Task UpdateLater();
    TaskHandle update_;
};
