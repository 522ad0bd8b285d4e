#pragma once

#include "engine/ui/Button.h"
#include "features/quests/QuestInfo.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _QUEST_DATA;

/// Base class for the details of a daily, weekly or guild quest, with buttons to accept the quest, to complete it at once, and
/// to take the reward.
class UIQuestDetails : public UIInternalBase
{
public:
    Held<QuestInfo> _qData; // null: the details are hidden

    Ref<Label> labelTitle, labelInfo, labelInfoValue; // labelInfoValue: progress
    std::array<Ref<IconSlot>, 2> slotRewards;
    Ref<Button> btnStart, btnComplete, btnReward;
    Ref<Label> labelCompleteCost;

    LAYOUT_FIELDS(labelTitle, labelInfo, labelInfoValue, slotRewards, btnStart, btnComplete, btnReward,
                  labelCompleteCost)

    /// Returns the progress of the first condition, such as "3/10", or an empty string if it has no count.
    static std::string CountOf(const QuestInfo& quest);
    /// Returns the player's counter of this kind, such as the number of daily quests that are left today.
    static int32_t& QuestsLeft(eQUESTCOUNT kind);
    static void TellNoneIsLeft();
    /// Asks whether to pay for replacing the quests that are not accepted yet. Shows the reason if that is not possible.
    static void AskForOthers(const class QuestMap& quests, eQUESTCOUNT kind, int32_t price, bool inRubies,
                             const Action& pay);

protected:
    void ShowDetails(const Held<QuestInfo>& quest);
    bool IsIn(eQUESTSTATE state) const { return _qData && _qData->eQuestState == state; }
    /// Asks the player to pay, then completes the quest at once. `actionDone` receives the reply after success.
    void Complete(Callback<void(const struct _PACKET_RESPONSE_QUEST_COMPLETE&)> actionDone);
    /// Takes the reward. `actionDone` runs after success.
    void TakeReward(Callback<void(const struct _PACKET_RESPONSE_QUEST_REWARD&)> actionDone);
};
