/*
 * Shows the reward of the quest in `_currentClearQuestID` and requests it from the server as soon
 * as the window opens. That id therefore has to be set before OnOpen(). The reply moves
 * QuestManager on to the next quest, and the badge is then updated from the new state. Both
 * buttons only close the window, and one of them opens the quest log afterwards.
 */
#include "features/quests/InterQuestResult.h"

#include "assets/AudioManager.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "packets/PacketManager.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterQuestResult.prefab", InterQuestResult)
}

void InterQuestResult::OnOpen()
{
    NGUIBehaviour::OnOpen();
    const int32_t id = QuestManager::instance()->_currentClearQuestID;
    const _TABLE_Quest* const reward = TableManager::instance()->mTableQuest.Find(id);
    // Without a row for the id, the labels keep their text and no reward is requested.
    if (!reward) return;
    labelIndex->setText(reward->ZoneGroupTitle());
    labelTitle->setText(reward->TitleName());
    UIQuestPopup::ShowRewards(*reward, icon);
    TakeReward();
}

void InterQuestResult::TakeReward()
{
    const int32_t id = QuestManager::instance()->_currentClearQuestID;
    const auto onReply = [this, id](const Held<_PACKET_RESPONSE_QUEST_REWARD>& reply) {
        // The id was captured with the request, so the reply is compared with the quest that was
        // asked for, even if `_currentClearQuestID` has changed since.
        if (reply->nReturnCode > 0 && reply->nQuestID == id) {
            const auto quests = QuestManager::instance();
            quests->RemoveQuest(id);
            quests->QuestUpdate(reply->NextQuestData);
            quests->SetQuestCount(reply->nQuestCount[+eQUESTCOUNT::QUESTCOUNT_ITEM]);
            AudioManager::instance()->PlayOneShot("Quest", "2");
        }
        // Runs after a failed reply too, so that the badge shows the current state either way.
        CheckNewContent(false);
        return reply->nReturnCode;
    };
    packets().Send_ReqQuestReward({this, onReply}, id);
}

void InterQuestResult::CheckNewContent(bool update)
{
    const auto quests = QuestManager::instance();
    quests->UpdateNewCondition(0);
    ShowBadgePath(quests->_newMainCondition);
}

void InterQuestResult::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    CheckNewContent(false);
}

void InterQuestResult::OnContinue()
{
    Analytics::LogEvent("quest_continue");
    OnClose(false);
}

void InterQuestResult::OnOpenMainQuest()
{
    Analytics::LogEvent("quest_viewprogress");
    OnClose(false);
    NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, true)->OnOpenClearQuest();
}
