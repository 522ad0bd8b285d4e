#pragma once

#include "features/quests/StageClear.h"
#include "features/quests/UIDungeonGrade.h"
#include "features/quests/UIDungeonIconList.h"

class Entity;

/// The result of a dungeon. Where a boss fell at its end, the own character first deals him the last blow.
class InterStageClear : public StageClear
{
public:
    Ref<GameObject> fx; // announces the blow; its animation ends with FinishTextFinish
    Ref<UIDungeonIconList> uiRewardList;
    Ref<Button> btnConfirm2, btnNext; // btnConfirm shows beside btnNext, btnConfirm2 alone
    Ref<Label> goTitleNoGrade;
    Ref<GameObject> goTitleGrade;
    Ref<UIDungeonGrade> uiDungeonGrade;
    Ref<Label> labelWaitNext;
    Opt<Label> labelReward;
    Ref<Label> labelVictors; // who has won it together

    bool isBossStage = false; // the dungeon ended with the fall of a boss

    void OnOpen() override;
    /// The back key has to wait during the blow, and while the next floor is about to come.
    void OnClose(bool bBack) override;

    /// The death of this creature ends the dungeon: it stays for the last blow. Others change nothing.
    static bool CheckEndBoss(const Ref<Entity>& en);
    void ShowStageClear(int32_t dungeonID, int32_t clearTime, int32_t grade, const _REWARD_DATA& reward);
    /// Their names, for a label.
    void ShowVictors(const std::string& names);
    /// The camera has shown how a battle of factions or guilds ended.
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

    bool hasWon_ = false;     // a battle
    bool isStriking_ = false; // from the announcement to the result
    int32_t nextStage = 0;    // a zone
    int32_t awaitedBy = 0;    // who waits for the player outside: he chooses then where to go
    bool countDown = false;
    float countDownTime = 0;
};
