#pragma once

#include "features/arena/UIArenaTabList.h"
#include "features/arena/UIArenaTabLog.h"
#include "features/arena/UIArenaTabPet.h"
#include "features/arena/UIArenaTabRanking.h"
#include "features/arena/UIArenaTabReward.h"
#include "features/arena/UIArenaUserInfo.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Single arena window: the player's rank, opponents to challenge, and the match history.
class InterArenaSingle : public NGUIBehaviour
{
public:
    Ref<UIArenaUserInfo> uiArenaUserInfo;
    Ref<UIArenaTabList> uiArenaTabList;
    Ref<UIArenaTabPet> uiArenaTabPet;
    Ref<UIArenaTabRanking> uiArenaTabRanking;
    Ref<UIArenaTabLog> uiArenaTabLog;
    Ref<UIArenaTabReward> uiArenaTabReward;
    Ref<UITitlebar> uiTitlebar;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;
    void UpdateData();

    /// Calls `actionTab` if the player has free challenges left today.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& actionTab);

    LAYOUT_FIELDS(uiArenaUserInfo, uiArenaTabList, uiArenaTabPet, uiArenaTabRanking, uiArenaTabLog, uiArenaTabReward,
                  uiTitlebar)

protected:
    void started() override;
};
