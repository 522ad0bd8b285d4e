#pragma once

#include "engine/DateTime.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"
#include "features/quests/UIQuestRewardItem.h"

class UIDailyQuestItem : public UIQuestDetails
{
public:
    /// Shows the quest; null hides the list item. `index`: number of the daily quest, from 0 to 2. Each has its own completion
    /// time.
    void SetData(const Held<QuestInfo>& quest, int32_t index);

    Ref<Sprite> spriteGrade;
    Ref<Label> labelreqLevel;
    Ref<Label> labelCompleteTime; // time until automatic completion
    Ref<Label> labelAccepted;     // shown for an accepted quest without automatic completion
    Ref<Button> btnWay;           // travels to the quest's target, once it is accepted

    void OnStart();
    void OnComplete();
    void OnReward();
    void OnWay();

    LAYOUT_FIELDS(spriteGrade, labelreqLevel, labelCompleteTime, labelAccepted, btnWay)
    LAYOUT_HANDLERS(On(btnStart, OnStart), On(btnComplete, OnComplete), On(btnReward, OnReward), On(btnWay, OnWay))

protected:
    void updated() override;

private:
    void FuncChangeUI();
    void ShowPlace();
    static int32_t CheckEnableCount();

    DateTime completeTime;
};

class UIDailyQuest : public UIInternalBase
{
public:
    void UpdateData();

    std::array<Ref<UIDailyQuestItem>, 3> questItem;
    Ref<Label> labelNoHave; // all quests are done
    Ref<Button> btnUpdate;  // replaces the quests for gold
    Ref<Label> labelUpdateCost;
    Ref<Button> btnCashUpdate;
    Ref<Label> labelUpdateCash;
    std::array<Ref<UIQuestRewardItem>, 2> rewarditem;
    Ref<ProgressBar> sliderReward;

    void OnUpdate();
    void OnCashUpdate();

    LAYOUT_FIELDS(questItem, labelNoHave, btnUpdate, labelUpdateCost, btnCashUpdate, labelUpdateCash, sliderReward,
                  rewarditem)
    LAYOUT_HANDLERS(On(btnUpdate, OnUpdate), On(btnCashUpdate, OnCashUpdate))

protected:
    void created() override;
    void Opening() override;

private:
    void ReqRefresh(int32_t type);
    static void TakeOver(const struct _PACKET_RESPONSE_QUEST_REFRESH& reply);
};
LAYOUT_COMPILED_ONCE(UIDailyQuestItem)
LAYOUT_COMPILED_ONCE(UIDailyQuest)
