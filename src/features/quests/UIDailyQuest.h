#pragma once

#include "engine/DateTime.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/quests/UIQuestDetails.h"
#include "features/quests/UIQuestRewardItem.h"

/// One of the quests of the day.
class UIDailyQuestItem : public UIQuestDetails
{
public:
    /// The first, second or third one, or none.
    void SetData(const Held<QuestInfo>& quest, int32_t index);

    Ref<Sprite> spriteGrade;
    Ref<Label> labelreqLevel;
    Ref<Label> labelCompleteTime; // until it is done by itself
    Ref<Label> labelAccepted;     // and can only be played
    Ref<Button> btnWay;           // to what it asks for, once it is accepted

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

/// The quests of the day.
class UIDailyQuest : public UIInternalBase
{
public:
    void UpdateData();

    std::array<Ref<UIDailyQuestItem>, 3> questItem;
    Ref<Label> labelNoHave; // the player has done all
    Ref<Button> btnUpdate;  // pays for other ones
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
