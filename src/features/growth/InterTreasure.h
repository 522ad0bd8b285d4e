#pragma once

#include "features/growth/UITreasure.h"
#include "features/growth/UITreasureQuest.h"
#include "features/growth/UITreasureUpgrade.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The treasures: all of them, what improves one, or the quests that tell of them.
class InterTreasure : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UITreasure> uiTreasure;
    Ref<UITreasureUpgrade> uiTreasureUpgrade;
    Ref<UITreasureQuest> uiTreasureQuest;
    Ref<Sprite> spriteBackground;

    /// Shows once the server has told what there is.
    void OnOpen() override;
    /// The back key leads to the treasures first.
    void OnClose(bool bBack) override;
    void UpdateData();
    /// One of the three; the others are hidden.
    void ShowPage(const Ref<UIInternalBase>& page);
    /// 1 or 2; another number changes nothing.
    void SetBackground(int32_t type);

    static void Send_ReqGiboOpen(Action actionResponse);
    static void Send_ReqGiboInfo(Action actionResponse);
    // ---- Stones that gather experience: 2 is one that does, 1 one that does not. The actions hear only of success.
    static void Send_ReqGiboExpStoneActiveInfo(Action actionResponse);
    static void Send_ReqGiboExpStoneActiveChange(int32_t nSerial, int32_t nActive, Action actionResponse);

    LAYOUT_FIELDS(uiTitlebar, uiTreasure, uiTreasureUpgrade, uiTreasureQuest, spriteBackground)

protected:
    void created() override;
    void started() override;

private:
    void ShowTitle();
};
