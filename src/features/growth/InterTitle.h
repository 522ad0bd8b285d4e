#pragma once

#include "features/growth/UITitleInfo.h"
#include "features/growth/UITitleMain.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Window for the player's titles: activates them, and selects the one to wear.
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
    /// Displays title `id` as the one that the player wears, or no title for an unknown id.
    void EquipTitle(int32_t id);
    void UpdateMyAbilities() override;
    /// Refreshes the list of titles and, with `updateInfo`, the total abilities of the activated ones.
    void UpdateData(bool updateInfo);

    /// Whether the player already has the title that the item gives.
    static bool HasTitle(int32_t nItemID);
    /// Calls `callback` for each title that can be activated, with the title's grade and id.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& callback);
    /// Reports whether a title can be activated.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiTitleMain, uiTitleInfo)

protected:
    void started() override;
};
