#pragma once

#include "features/growth/UIPetExplore.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The adventures of the pets: the player sends them out, and takes what they bring.
class InterPetExplore : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIPetExplore> uiPetExplore;

    /// Shows once the server has told how the pets are doing.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// There is news of them. It waits while the player looks at what some have brought.
    void UpdatePetExplore();
    /// Whether any are back.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiPetExplore)

protected:
    void started() override;

private:
    Task UpdateLater();
    TaskHandle update_;
};
