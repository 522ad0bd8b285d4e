#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"
#include "ui/UIInternalBase.h"

/// Panel with the player's rank, grade or league, in the window of an arena. Each arena shows only some of the widgets.
class UIArenaUserInfo : public UIInternalBase
{
public:
    Ref<Label> labelName, labelBattlePower;
    Ref<Sprite> spriteFace;
    Opt<Label> labelAccumHonor, labelWinCount, labelDailyHonor, labelGrade;
    Opt<Sprite> spriteGrade;
    Opt<Label> labelRanking, labelPercent, labelCurrentRanking, labelScore, labelCurrentLeague;
    Opt<Sprite> spriteLeadgue, spriteNoLeague;
    Opt<ProgressBar> progressDailyReward;
    Opt<Label> labelDailyReward;
    Opt<GameObject> goRewardInfo;

    void SetData(const _ARENA_DATA& data);
    /// Opens the shop page where the player pays with arena coins.
    void OnExchangeItem();

    LAYOUT_FIELDS(labelName, labelBattlePower, spriteFace, labelAccumHonor, labelWinCount, labelDailyHonor, labelGrade,
                  spriteGrade, labelRanking, labelPercent, labelCurrentRanking, labelScore, labelCurrentLeague,
                  spriteLeadgue, spriteNoLeague, progressDailyReward, labelDailyReward, goRewardInfo)
    LAYOUT_HANDLERS(OnExchangeItem)

private:
    /// Requests and shows the battle power of the arena preset, unless that preset is active.
    void ShowPowerInArena();
    void ShowGrade(const _ARENA_DATA& data);
    void ShowLeague(const _ARENA_DATA& data);
};
