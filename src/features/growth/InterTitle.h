#pragma once

#include "features/growth/UITitleInfo.h"
#include "features/growth/UITitleMain.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The titles.
class InterTitle : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UITitleMain> uiTitleMain;
    Ref<UITitleInfo> uiTitleInfo;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void Repaint() override;
    void CheckNewContent(bool update) override;
    /// Shows it as the one that is worn.
    void EquipTitle(int32_t id);
    void UpdateMyAbilities() override;
    /// Shows the player's titles again, and with `updateInfo` what they do for him.
    void UpdateData(bool updateInfo);

    /// Whether the player has earned the title that he would get by this item.
    static bool HasTitle(int32_t nItemID);
    /// Hears of each title that he can activate: its grade and its id.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& callback);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiTitleMain, uiTitleInfo)

protected:
    void started() override;
};
