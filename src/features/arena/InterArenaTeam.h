#pragma once

#include "features/arena/UIArenaPopupMember.h"
#include "features/arena/UIArenaPopupPartyInvite.h"
#include "features/arena/UIArenaTabLogLeague.h"
#include "features/arena/UIArenaTabRankingLeague.h"
#include "features/arena/UIArenaTabReward2.h"
#include "features/arena/UIArenaUserInfo.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

struct _ARENA_SCHEDULE;

/// Team arena window: the player's league, the schedule, and the party.
class InterArenaTeam : public NGUIBehaviour
{
public:
    Ref<UIArenaUserInfo> uiArenaUserInfo;
    Ref<UIArenaTabRankingLeague> uiArenaTabRankingLeague, uiArenaTabRankingAll;
    Ref<UIArenaTabLogLeague> uiArenaTabLogLeague;
    Ref<UIArenaTabReward2> uiArenaTabRewardLeague, uiArenaTabRewardSeason;
    Ref<UITitlebar> uiTitlebar;
    Ref<UIArenaPopupPartyInvite> uiArenaPopupPartyInvite;
    Ref<UIArenaPopupMember> uiArenaPopupMember;
    Ref<Label> labelSeasonType, labelRemainTime, labelSchedule;
    Ref<Button> buttonStart;

    void OnOpen() override;
    void Rejoined() override;
    void UpdateData();
    /// Updates the panels of the player's party.
    void UpdateParty();

    void OnClickStart();
    // Open one of the two panels, and close the other.
    void OnOpenInvite();
    void OnOpenMember();

    LAYOUT_FIELDS(uiArenaUserInfo, uiArenaTabRankingLeague, uiArenaTabRankingAll, uiArenaTabLogLeague,
                  uiArenaTabRewardLeague, uiArenaTabRewardSeason, uiTitlebar, uiArenaPopupPartyInvite,
                  uiArenaPopupMember, labelSeasonType, labelRemainTime, labelSchedule, buttonStart)
    LAYOUT_HANDLERS(On(buttonStart, OnClickStart))

protected:
    void created() override;
    void started() override;

private:
    /// Shows the current season and its schedule. Enables the start button only if the arena is open now.
    void CheckEnableArena();
    void ShowSchedule(const _ARENA_SCHEDULE& schedule, int32_t lastDay);
};
