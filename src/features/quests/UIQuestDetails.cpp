/*
 * Fills the details of the selected quest and sends the requests that complete it or take its
 * reward. ShowDetails stores the quest in _qData, and Complete and TakeReward read it without a
 * check, so a quest must be shown before either is called. Paid actions first go through askToPay,
 * which puts the price into the question and hands the payment on as a callback.
 */
#include "features/quests/UIQuestDetails.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/quests/QuestMap.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

static void askToPay(const char* question, int32_t price, const Action& pay)
{
    MessageBox::Ask(StringMng::Format(Localization::text(question), UICommon::GetDigitNumber(price)), pay);
}

std::string UIQuestDetails::CountOf(const QuestInfo& quest)
{
    // Only the first condition counts. An end value of 0 means that there is nothing to count.
    if (quest.clearCount.empty() || quest.clearCount[0]._endValue == 0) return "";
    return StringMng::Format("{0}/{1}", quest.clearCount[0]._curValue, quest.clearCount[0]._endValue);
}

void UIQuestDetails::ShowDetails(const Held<QuestInfo>& quest)
{
    // A null quest is stored too, so that IsIn is then false for every state. The labels and slots
    // keep their old contents in that case.
    _qData = quest;
    if (!quest) return;
    labelTitle->setText(quest->szTitleName);
    labelInfo->setText(quest->szComment);
    labelInfoValue->setText(CountOf(*quest));
    labelCompleteCost->setText(UICommon::GetDigitNumber(quest->nClearGold));
    // A slot beyond the end of listReward gets a default reward. Item index 0 stands for no reward
    // and hides the slot.
    for (size_t i = 0; i < slotRewards.size(); ++i) {
        const QRewardCount reward = i < quest->listReward.size() ? quest->listReward[i] : QRewardCount{};
        slotRewards[i]->object()->setActive(reward._itemIndex != 0);
        slotRewards[i]->SetItemIcon(reward._itemIndex, reward._value, 0);
    }
}

// ---- Requests. At the reply, another quest may be selected, or the widget destroyed.

void UIQuestDetails::Complete(Callback<void(const _PACKET_RESPONSE_QUEST_COMPLETE&)> actionDone)
{
    constexpr int32_t forRubies = 1;
    // The id is copied now, because _qData may point to another quest by the time the player
    // answers.
    const auto pay = [questID = _qData->QuestID, actionDone] {
        const auto onReply = [questID, actionDone](const Held<_PACKET_RESPONSE_QUEST_COMPLETE>& reply) {
            // A positive return code means success. The code is returned in either case, so the
            // packet manager sees failures too.
            if (reply->nReturnCode > 0 && reply->QuestData.nQuestID == questID) actionDone(*reply);
            return reply->nReturnCode;
        };
        packets().Send_ReqQuestComplete(onReply, questID);
    };
    askToPay(_qData->dwPromptlyClearType == forRubies ? "DoneForRubies" : "DoneForGold", _qData->nClearGold, pay);
}

void UIQuestDetails::TakeReward(Callback<void(const _PACKET_RESPONSE_QUEST_REWARD&)> actionDone)
{
    const auto taken = [questID = _qData->QuestID, actionDone](const auto& reply) {
        if (reply->nQuestID == questID) actionDone(*reply);
    };
    packets().Send_ReqQuestReward(covered(taken), _qData->QuestID);
}

// Returns a reference into the user's record, so a caller can also change the counter.
int32_t& UIQuestDetails::QuestsLeft(eQUESTCOUNT kind) { return user().nQuestCount.at(+kind); }

void UIQuestDetails::TellNoneIsLeft()
{
    constexpr uint32_t allAreDone = 27;
    MessageBox::Set(TableHelper::GetString(allAreDone));
}

void UIQuestDetails::AskForOthers(const QuestMap& quests, eQUESTCOUNT kind, int32_t price, bool inRubies,
                                  const Action& pay)
{
    const bool canChange = std::ranges::any_of(
        quests.All(), [](const auto& quest) { return quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE; });
    // The used-up counter is reported first, even if all quests are accepted as well.
    if (QuestsLeft(kind) == 0) return TellNoneIsLeft();
    if (!canChange) return MessageBox::Set(Localization::text("AllQuestsAccepted"));
    askToPay(inRubies ? "OthersForRubies" : "OthersForGold", price, pay);
}
