#pragma once

#include "engine/ui/Button.h"
#include "features/quests/QuestInfo.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

struct _QUEST_DATA;

/// What there is to know of a quest of the day or of the week, with the buttons that accept it, have it done at once, and
/// take its reward.
class UIQuestDetails : public UIInternalBase
{
public:
    Held<QuestInfo> _qData; // none: all is hidden

    Ref<Label> labelTitle, labelInfo, labelInfoValue; // the last one: how far it is
    std::array<Ref<IconSlot>, 2> slotRewards;
    Ref<Button> btnStart, btnComplete, btnReward;
    Ref<Label> labelCompleteCost;

    LAYOUT_FIELDS(labelTitle, labelInfo, labelInfoValue, slotRewards, btnStart, btnComplete, btnReward,
                  labelCompleteCost)

    /// "3/10" of the first thing that a quest asks for, or nothing where nothing is counted.
    static std::string CountOf(const QuestInfo& quest);
    /// How many of a kind the player can still do today, or in this week.
    static int32_t& QuestsLeft(eQUESTCOUNT kind);
    static void TellNoneIsLeft();
    /// Asks whether the player pays this for others in place of those that he has not accepted, if he can have any.
    static void AskForOthers(const class QuestMap& quests, eQUESTCOUNT kind, int32_t price, bool inRubies,
                             const Action& pay);

protected:
    void ShowDetails(const Held<QuestInfo>& quest);
    bool IsIn(eQUESTSTATE state) const { return _qData && _qData->eQuestState == state; }
    /// Has it done at once, if the player agrees to the price. The action hears of its new record, and of what is left to
    /// the player.
    void Complete(Callback<void(const struct _PACKET_RESPONSE_QUEST_COMPLETE&)> actionDone);
    /// The action runs when the player has the reward.
    void TakeReward(Callback<void(const struct _PACKET_RESPONSE_QUEST_REWARD&)> actionDone);
};
