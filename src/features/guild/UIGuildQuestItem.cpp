/*
 * Shows one guild quest with the button that fits its state, and sends the player's choice to the
 * quest code. Starting is checked against the quests left; completing and taking a reward pass
 * handlers that write the reply's counters to the player and update the quest list.
 */
#include "features/guild/UIGuildQuestItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/records/User.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIGuildQuestItem.json", UIGuildQuestItem)

using enum eQUESTSTATE;
} // namespace

void UIGuildQuestItem::SetData(const Held<QuestInfo>& quest, bool isFree)
{
    ShowDetails(quest);
    spriteGrade->setSpriteName(StringMng::Format("Grade_{0}02", TableHelper::GetGradeName(quest->nQuestGrade)));
    labelreqLevel->setText(StringMng::Format(TableHelper::GetString(717), quest->dwQuestLevel));
    UICommon::Show(btnStart, IsIn(QUESTSTATE_NONE));
    UICommon::Show(btnComplete, IsIn(QUESTSTATE_REGIST));
    UICommon::Show(btnReward, IsIn(QUESTSTATE_REWARD) && !quest->getReward);
    // The start button stays visible but disabled when the page allows no further quest.
    UICommon::SetEnable(btnStart, isFree);
}

void UIGuildQuestItem::OnStart()
{
    if (QuestsLeft(eQUESTCOUNT::QUESTCOUNT_MUNPA) == 0) return TellNoneIsLeft();
    QuestManager::instance()->ReqQuestRegist(_qData->QuestID);
}

void UIGuildQuestItem::OnComplete()
{
    Complete([](const _PACKET_RESPONSE_QUEST_COMPLETE& reply) {
        user().nQuestCount = reply.nQuestCount;
        user().nPoint[+ePOINT::GOLD] = reply.nGold;
        user().nPoint[+ePOINT::RUBY] = reply.nRuby;
        QuestManager::instance()->UpdateGuildQuest(reply.QuestData);
    });
}

void UIGuildQuestItem::OnReward()
{
    // The quest is captured rather than this, since the item may be recreated before the reply.
    // The finished quest is removed before its successor is stored.
    TakeReward([quest = _qData](const _PACKET_RESPONSE_QUEST_REWARD& reply) {
        quest->getReward = true;
        user().nQuestCount = reply.nQuestCount;
        const auto quests = QuestManager::instance();
        quests->_guildQeust.Remove(quest->QuestID);
        quests->UpdateGuildQuest(reply.NextQuestData);
    });
}
