/*
 * Displays one quest line and handles its two buttons: reading the dialogue again and giving up
 * the running quest. Giving up goes through the server, and the quest book is refreshed only when
 * the reply arrives.
 */
#include "features/quests/UIMainQuestListSubItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Theme.h"
#include "features/quests/InterNpcTalk.h"
#include "features/quests/InterQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

static void giveUp(int32_t questID)
{
    // Captures nothing and looks up the character, the quest manager and the window anew.
    // UpdateData() replaces the list items, so none of them may be used afterwards.
    const auto givenUp = [](const Held<_PACKET_RESPONSE_QUEST_CANCEL>& reply) { // the list item may have been destroyed
        if (const auto own = ownCharacter()) own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
        QuestManager::instance()->GiveUp(reply->QuestData);
        if (const auto book = shownWindow<InterQuest>(NGType::Quest)) book->uiMainQuest->UpdateData();
    };
    packets().Send_ReqQuestCancel(covered(givenUp), questID);
}

void UIMainQuestListSubItem::SetData(const std::string& text, bool cleared, bool current)
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    // Being the current quest is not enough: its state must be registered or awaiting the reward,
    // or the button for giving up stays hidden.
    const bool isRunning =
        current && quest &&
        (quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST || quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD);
    labelName->setText(text);
    labelName->setColor(Theme::color(cleared ? "ash" : "paper"));
    objRun->object()->setActive(isRunning);
    objNormal->setActive(!isRunning);
    btnRead->object()->setActive(cleared);
}

void UIMainQuestListSubItem::OnRead()
{
    if (row) window<InterNpcTalk>(NGType::NpcTalk)->OpenAgain(QuestManager::TalksOf(*row));
}

void UIMainQuestListSubItem::OnCancel()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    if (!quest) return;
    // One counter above zero is enough to ask first; a quest without any progress is given up at
    // once.
    const auto isBegun = [](const QClearCount& count) { return count._curValue > 0; };
    if (std::ranges::any_of(quest->clearCount, isBegun))
        MessageBox::Ask(StringMng::Format(Localization::text("AskGiveUp"), quest->szTitleName),
                        [id = quest->QuestID] { giveUp(id); });
    else
        giveUp(quest->QuestID);
}
