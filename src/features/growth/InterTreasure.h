#pragma once

#include "features/growth/UITreasure.h"
#include "features/growth/UITreasureQuest.h"
#include "features/growth/UITreasureUpgrade.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Treasures window (gibo in the protocol), with pages for the list, the upgrades and the treasure quests.
class InterTreasure : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UITreasure> uiTreasure;
    Ref<UITreasureUpgrade> uiTreasureUpgrade;
    Ref<UITreasureQuest> uiTreasureQuest;
    Ref<Sprite> spriteBackground;

    /// Requests the player's treasures, and opens when they have arrived.
    void OnOpen() override;
    /// Closes the window. With `bBack`, returns from the upgrade or quest page to the list of treasures instead.
    void OnClose(bool bBack) override;
    void UpdateData();
    /// Shows one of the three pages, and hides the others.
    void ShowPage(const Ref<UIInternalBase>& page);
    /// Sets the background: 1 or 2. Ignores other values.
    void SetBackground(int32_t type);

    static void Send_ReqGiboOpen(Action actionResponse);
    static void Send_ReqGiboInfo(Action actionResponse);
    // ---- Stones that collect experience: 2 active, 1 inactive. The actions run only on success
    static void Send_ReqGiboExpStoneActiveInfo(Action actionResponse);
    static void Send_ReqGiboExpStoneActiveChange(int32_t nSerial, int32_t nActive, Action actionResponse);

    LAYOUT_FIELDS(uiTitlebar, uiTreasure, uiTreasureUpgrade, uiTreasureQuest, spriteBackground)

protected:
    void created() override;
    void started() override;

private:
    void ShowTitle();
};
