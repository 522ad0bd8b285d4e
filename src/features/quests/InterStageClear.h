#pragma once

#include "features/quests/StageClear.h"
#include "features/quests/UIDungeonGrade.h"
#include "features/quests/UIDungeonIconList.h"

class Entity;

/// Window for the result of a dungeon, or of a battle between factions or guilds. In some dungeons, it first shows the
/// finishing blow of the player's character.
class InterStageClear : public StageClear
{
public:
    Ref<GameObject> fx; // announcement of the blow; its animation calls FinishTextFinish
    Ref<UIDungeonIconList> uiRewardList;
    Ref<Button> btnConfirm2, btnNext; // btnConfirm is visible beside btnNext, btnConfirm2 alone
    Ref<Label> goTitleNoGrade;
    Ref<GameObject> goTitleGrade;
    Ref<UIDungeonGrade> uiDungeonGrade;
    Ref<Label> labelWaitNext;
    Opt<Label> labelReward;
    Ref<Label> labelVictors; // names of the winners

    bool isBossStage = false; // the dungeon ended with the death of a boss

    void OnOpen() override;
    /// Closes the window. With `bBack`, also leaves the dungeon; but does nothing during the finishing blow, or if the next
    /// floor follows automatically.
    void OnClose(bool bBack) override;

    /// Whether the creature is a defeated boss whose body the caller must not remove, because the final camera sequence shows
    /// it.
    static bool CheckEndBoss(const Ref<Entity>& en);
    void ShowStageClear(int32_t dungeonID, int32_t clearTime, int32_t grade, const _REWARD_DATA& reward);
    /// Shows the names of the winners.
    void ShowVictors(const std::string& names);
    /// Opens the window with the result of a faction or guild battle. Does nothing if the player is not in the zone of such a
    /// battle.
    void ShowFactionResult(bool hasWon);

    void FinishTextFinish();
    void ShowClearWindow() override;

    void OnClickConfirm() override;
    void OnClickNext();

    LAYOUT_FIELDS(fx, uiRewardList, btnConfirm2, btnNext, goTitleNoGrade, goTitleGrade, uiDungeonGrade, labelWaitNext,
                  labelReward, labelVictors)
    LAYOUT_HANDLERS(On(btnConfirm2, OnClickConfirm), On(btnNext, OnClickNext), FinishTextFinish)

protected:
    void created() override;
    void updated() override;
    void disabled() override;
    void ShowResult() override;

private:
    void LeaveZone();
    void SetData(int32_t zoneID, int32_t clearTime, int32_t grade, const std::vector<Held<_ITEM_DATA>>& entries);
    void EnableNextZone(bool enable);
    void ShowCountDown();

    bool hasWon_ = false;     // result of a battle
    bool isStriking_ = false; // from the announcement of the finishing blow to the result
    int32_t nextStage = 0;    // zone id; 0: none
    int32_t awaitedBy = 0;    // NPC that waits outside for the player, or 0: then the player chooses where to go
    bool countDown = false;
    float countDownTime = 0;
};
