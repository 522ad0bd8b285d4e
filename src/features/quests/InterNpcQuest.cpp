/*
 * Shows a quest offered or completed by an NPC, and sends the player's decision to the server.
 * OnOpen() stores the quest, from which the rewards and the one visible button follow, and starts
 * a timer that finally presses this button by itself. Accepting goes through Request() and, after
 * the reply, through Play(), which continues the quest; confirming a finished quest goes through
 * TakeReward(). Replies arrive later, so their handlers keep the quest they were sent for and
 * close the window only if it still shows that quest.
 */
#include "features/quests/InterNpcQuest.h"

#include "assets/AudioManager.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/TouchArea.h"
#include "features/quests/InterQuest.h"
#include "features/quests/InterQuestAZMessage.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/MaySetOut.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "features/social/InterChatting.h"
#include "net/protocol/packets/Quests.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterNpcQuest.prefab", InterNpcQuest)

using enum eQUESTSTATE;
using enum eQUESTTYPE;

const _TABLE_Quest* rowOf(int32_t questID) { return TableManager::instance()->mTableQuest.Find(questID); }
Ref<InterQuickQuest> tracker() { return window<InterQuickQuest>(NGType::QuickQuest); }

void stopPlaying()
{
    if (const auto own = EntityMgr::instance()->_MyChar)
        own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
}

/// Runs `then`, but first waits until the player has seen the reward for a completed zone of the story, if one is pending. If
/// the quest begins another zone, also shows the title of that zone first.
Task announceZone(int32_t questID, Action then)
{
    if (TaskHandle result = QuestManager::instance()->zoneClear) {
        co_await result;
        co_await Until(InterruptionGate{anythingBut(PlayerActivity::Question | PlayerActivity::Page)});
    }
    const auto tables = TableManager::instance();
    // Finds the quests that lead to this one and complete a zone. If quest 10 has a `dwZoneCheck`
    // of 1 and names 11 as its next quest, then quest 11 begins a zone and gets the title,
    // provided its own `dwZoneCheck` is 0.
    const auto before = tables->Query("dwQuestNextID = {0} and dwZoneCheck <> 0", tables->mTableQuest, questID);
    const _TABLE_Quest* const row = rowOf(questID);
    if (row && row->dwZoneCheck == 0 && !before.empty())
        InterQuestAZMessage::Set(row->ZoneQuestTitle(), row->ZoneGroupTitle(), 2, std::move(then));
    else
        then();
}
} // namespace

void InterNpcQuest::OnOpen(const Held<QuestInfo>& questdata)
{
    OnOpen();
    using enum NGType;
    NGUIManager::instance()->InstantShowUI(
        {MainStatus, MainMenu, MiniMap, QuickQuest, MainJoystick, MainQuickSlot, ChattingMini});
    // Must come before ShowRewards() and ShowButtons(), which read this field.
    this->questdata = questdata;
    const _TABLE_Quest* const row = rowOf(questdata->QuestID);
    labelTitle->setText(row ? row->ZoneQuestTitle() : "");
    labelTitleName->setText(questdata->szTitleName);
    labelInfo->setText(questdata->szComment);
    ShowRewards();
    ShowButtons();
    if (questdata->isType(QUESTTYPE_EPIC)) tracker()->MainQuestCountTextUpdate(questdata->eQuestState);
    _autoAcceptTime = Time::game();
    _autoAcceptFlag = true;
}

void InterNpcQuest::ShowRewards()
{
    // Removes the copies that an earlier quest left in the table. Otherwise they would add up.
    UICommon::DestroyActiveChild(uiTableAddReward->object());
    const auto& rewards = questdata->listReward;
    // Covers both lists: the fixed slots fill up first, and further rewards get copies of
    // `baseReward`. With two slots and three rewards, the third becomes a copy. With one reward,
    // the second slot is hidden.
    for (size_t i = 0; i < std::max(rewards.size(), slotRewards.size()); ++i) {
        const QRewardCount reward = i < rewards.size() ? rewards[i] : QRewardCount();
        const bool isFixed = i < slotRewards.size();
        if (isFixed) slotRewards[i]->object()->setActive(reward._itemIndex != 0);
        if (reward._itemIndex == 0) continue;
        const auto slot = isFixed ? slotRewards[i] : baseReward.copy(uiTableAddReward->object());
        slot->SetItemIcon(reward._itemIndex, reward._value);
    }
    uiTableAddReward->reposition();
}

void InterNpcQuest::ShowButtons()
{
    const bool isDone = questdata->eQuestState == QUESTSTATE_REWARD;
    // A sub quest starts in a quest dungeon. Outside of one, the player gets the enter button
    // instead of the accept button. The three conditions below exclude each other, so exactly one
    // button is active.
    const bool isElsewhere = questdata->isSub() && GameData::Inst()->curZoneType != eZONETYPE::ZONETYPE_QUEST_DUNGEON;
    btnOk->object()->setActive(isDone);
    btnAccept->object()->setActive(!isDone && !isElsewhere);
    btnEnter->object()->setActive(!isDone && isElsewhere);
}

/// Presses the confirmation button after a timeout, which pauses while the player types in the chat.
void InterNpcQuest::updated()
{
    constexpr double timeout = 5;
    barTimer->object()->setActive(_autoAcceptFlag);
    // Moves the start along with the clock, so the waited time stands still. With a start at 100
    // and a clock at 103, two seconds of typing give 102 and 105: still 3 seconds waited.
    if (InterChatting::Now() == InterChatting::Writes) _autoAcceptTime += Time::step();
    const double waited = Time::game() - _autoAcceptTime;
    barTimer->setValue(static_cast<float>(waited / timeout));
    if (!_autoAcceptFlag || waited <= timeout) return;
    // Cleared before the click, so that the timer presses a button only once per opening.
    _autoAcceptFlag = false;
    for (const auto& button : {btnAccept, btnOk, btnEnter})
        if (button->isActive()) return TouchArea::on(button->object())->click();
}

void InterNpcQuest::OnClose(bool bBack)
{
    // A late reply can call this after the player has closed the window. The talk must not end
    // twice.
    if (!IsOpened()) return;
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    _autoAcceptFlag = false;
    QuestManager::instance()->_isNpcTalking = false;
    QuestManager::instance()->lastTalkEnd = Time::game();
    // A quest that is still in QUESTSTATE_NONE has not been accepted, so closing the window breaks
    // it off.
    if (questdata && questdata->eQuestState == QUESTSTATE_NONE) questdata->BreakOff();
}

/// Closes the window, unless it shows another quest by now.
void InterNpcQuest::Close(const Held<QuestInfo>& quest, bool bBack)
{
    if (questdata == quest) OnClose(bBack);
}

// ---- Accepting

void InterNpcQuest::OnAccept()
{
    Analytics::LogEvent("quest_accept");
    if (questdata->isType(QUESTTYPE_EPIC)) stopPlaying(); // the tracker's item starts the quest again
    Request();
}

void InterNpcQuest::OnEnter()
{
    if (!questdata->isSub()) return;
    // A new sub quest must be registered first. The reply handler in Request() then closes the
    // window and calls Play(), so nothing more happens here.
    if (questdata->eQuestState == QUESTSTATE_NONE) return Request();
    Play(*questdata);
    OnClose(true);
}

void InterNpcQuest::Request()
{
    const auto onReply = [this, quest = questdata](const _QUEST_DATA* record) {
        // A null record means that the registration failed: the window closes, but the quest does
        // not start. For a tutorial quest that was registered, `bBack` is false.
        Close(quest, !record || !TableHelper::IsTutorialQuest(record->nQuestID));
        if (!record) return;
        // Holds the quest itself instead of reading `questdata`, because announceZone() may run
        // this much later, when the window shows another quest.
        const Action play = [quest] { Play(*quest); }; // may open a window
        startInZone(announceZone(quest->QuestID, play));
    };
    QuestManager::instance()->ReqQuestRegist(questdata->QuestID, {this, onReply});
}

/// Continues a quest from a quest scroll, or the main quest. Does not continue the main quest if something else comes first,
/// for example an open question.
void InterNpcQuest::Play(const QuestInfo& quest)
{
    if (quest.isType(QUESTTYPE_EPIC) && isFree() && goesOnAlone(quest) && !MessageBox::top() &&
        !TutorialManager::instance()->HoldBack())
        tracker()->mainQuestItem()->OnClick();
    if (quest.isSub()) tracker()->subQuestItem()->subQuestStart();
}

// ---- Reward

void InterNpcQuest::OnOk()
{
    Analytics::LogEvent("quest_reward");
    const auto onReply = [this, quest = questdata](const Held<_PACKET_RESPONSE_QUEST_REWARD>& reply) {
        // Ignores a successful reply that belongs to another quest. A failed reply gives no
        // reward, but still closes the window.
        if (reply->nReturnCode > 0 && reply->nQuestID != quest->QuestID) return 0;
        if (reply->nReturnCode > 0) TakeReward(*quest, *reply);
        Close(quest, !TableHelper::IsTutorialQuest(quest->QuestID));
        return reply->nReturnCode;
    };
    packets().Send_ReqQuestReward({this, onReply}, questdata->QuestID);
}

void InterNpcQuest::TakeReward(const QuestInfo& quest, const _PACKET_RESPONSE_QUEST_REWARD& reply)
{
    AudioManager::instance()->PlayOneShot("Quest", "2");
    const auto quests = QuestManager::instance();
    // The finished quest goes before its successor from the reply is entered. Event quests end
    // after the removal and touch neither the successor nor the counts.
    quests->RemoveQuest(quest.QuestID);
    if (quest.isType(QUESTTYPE_EVENT)) return;
    quests->QuestUpdate(reply.NextQuestData);
    if (quest.isType(QUESTTYPE_WEEKLY)) {
        auto& counts = user().nQuestCount;
        // The weekly counts are lowered here by hand, before the tracker redraws its weekly item
        // from them. The item quest count below comes from the reply instead.
        --counts[+eQUESTCOUNT::QUESTCOUNT_WEEKLY];
        --counts[+eQUESTCOUNT::QUESTCOUNT_WEEKLY_TOTAL];
        tracker()->UpdateWeeklyItem();
    }
    quests->SetQuestCount(reply.nQuestCount[+eQUESTCOUNT::QUESTCOUNT_ITEM]);
    if (quest.isSub()) window<InterQuest>(NGType::Quest)->uiSubQuest->CheckSequence();
}
