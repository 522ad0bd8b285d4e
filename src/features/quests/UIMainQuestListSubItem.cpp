#include "features/quests/UIMainQuestListSubItem.h"

#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "world/EntityMgr.h"

void UIMainQuestListSubItem::SetData(const std::string& text, bool cleared, bool current)
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    const bool isRunning =
        current && quest &&
        (quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST || quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD);
    labelName->setText(text);
    labelName->setColor(Theme::color(cleared ? "ash" : "paper"));
    objRun->object()->setActive(isRunning);
    objNormal->setActive(!isRunning);
}

void UIMainQuestListSubItem::OnCancel()
{
    const auto quest = QuestManager::instance()->_mainQeust;
    if (!quest) return;
    const auto onReply = [this, quest](const Held<_PACKET_RESPONSE_QUEST_CANCEL>& reply) {
        if (reply->nReturnCode > 0) {
            QuestManager::instance()->GiveUp(reply->QuestData);
            objRun->object()->setActive(false);
            objNormal->setActive(true);
            if (const auto own = EntityMgr::instance()->_MyChar)
                own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
        }
        return reply->nReturnCode;
    };
    SocketMng::Inst()->PacketManager->Send_ReqQuestCancel({this, onReply}, quest->QuestID);
}
