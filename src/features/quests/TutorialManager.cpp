#include "features/quests/TutorialManager.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/MaySetOut.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketManager.h"
#include "player/Presets.h"
#include "player/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Interruptions.h"
#include "ui/MessageOffer.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

namespace
{
using Behaviour = EntityMyself::CurrentBehaviour;

enum Start : int32_t { ofMainQuest, asksFirst, alsoAgain, inNextFrame, whenShown };

Ref<InterTutorial> window() { return NGUIManager::instance()->GetUI<InterTutorial>(NGType::Tutorial, true); }

const _TABLE_TUTORIAL* findStep(int32_t index) { return TableManager::instance()->mTableTutorial.Find(index); }

bool hasStoryEnded()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_COMPLETE;
}

/// Whether the player has taken the rewards for the zones of the story, and the NPC of the last quest, if any, is in the
/// current zone. Also true if the story has not ended.
bool isAfterTheEnd()
{
    if (!hasStoryEnded()) return true; // the table has new quests since, or the player has left the game
    const auto quests = QuestManager::instance();
    const bool isRewarded = std::ranges::none_of(quests->_clearQeust, [](const auto& reward) {
        return reward.second.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD &&
               QuestManager::GetQuestType(reward.first) == +eQUESTTYPE::QUESTTYPE_ZONE_REWARD;
    });
    return isRewarded && EntityMgr::instance()->CheckNotNullNPC(quests->_mainQeust->rewardTarget);
}

/// Returns the first tutorial step of the main quest in its current state, or 0.
int32_t stepOfMainQuest()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    if (!quest) return 0;
    const int32_t step = quest->dwTutorialIndex;
    if (quest->dwTutorialTime == +quest->eQuestState) // the last quest keeps this state
        return hasStoryEnded() && TutorialManager::IsClickedTutorial(step) ? 0 : step;
    return quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST ? quest->dwTutorialByHand : 0;
}

/// Whether the main quest is offered, but not accepted yet.
bool isOffered()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE;
}

/// Returns the activities that the main quest's tutorial may interrupt. Once the quest is accepted, these include an NPC
/// dialogue, because the dialogue that offered the quest may still be open.
PlayerActivity bearsOfMainQuest()
{
    return PlayerActivity::Question | PlayerActivity::Fight | PlayerActivity::Errand |
           (isOffered() ? PlayerActivity::Nothing : PlayerActivity::Talk);
}

/// Returns the condition for starting a tutorial. `bears`: activities that the tutorial may interrupt.
InterruptionGate gateToPoint(PlayerActivity bears = PlayerActivity::Nothing)
{
    return {bears, anythingBut(PlayerActivity::Fight | PlayerActivity::Errand | PlayerActivity::Writing)};
}

/// Whether the main quest is accepted and has a tutorial for playing by hand.
bool isAtWorkHimself()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST && quest->dwTutorialByHand != 0;
}

/// Closes a main quest's tutorial that is outdated, for example because it belongs to an earlier quest.
void endWithQuest()
{
    const auto tutorial = window();
    const auto& quest = QuestManager::instance()->_mainQeust;
    if (tutorial->questID == 0 || !quest) return;
    using enum eQUESTSTATE;
    const bool isGone =
        quest->QuestID != tutorial->questID || (hasStoryEnded() && quest->dwTutorialTime != +QUESTSTATE_COMPLETE);
    const bool isDone = quest->eQuestState == QUESTSTATE_REWARD && quest->dwTutorialTime != +QUESTSTATE_REWARD;
    if (isGone || (isDone && !InterTutorial::IsExplaining())) tutorial->OnClose(false);
}

/// Whether the companion or mount that the step explains is still equipped. True for steps about anything else.
bool hasWhatItExplains(int32_t step)
{
    constexpr int32_t aboutCompanion = 2400, aboutMount = 2800;
    if (step != aboutCompanion && step != aboutMount) return true;
    return CurrentDeck(user()).nEquipPet[step == aboutCompanion ? 0 : 1] != 0;
}
} // namespace

// ---- Starting

void TutorialManager::CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object)
{
    if (type < asksFirst || type > whenShown)
        return Log::error("Undefined type of a tutorial: " + std::to_string(type));
    // The task runs on the UI root, which stops it when the player leaves the game.
    if (!InterTutorial::IsExplaining())
        NGUIManager::instance()->startTask(instance()->Begin(type, tutorialIndex, object));
}

void TutorialManager::CheckTutorialMainQuest()
{
    endWithQuest();
    if (window()->questID != 0 || InterTutorial::IsExplaining() || stepOfMainQuest() == 0) return;
    TaskHandle& waiting = instance()->beginning_;
    if (!waiting) waiting = NGUIManager::instance()->startTask(instance()->Begin(ofMainQuest, 0, nullptr));
}

bool TutorialManager::IsAboutToBegin()
{
    return instance()->beginning_ && !hasStoryEnded() && !window()->isSendingTutorial &&
           mayInterrupt(bearsOfMainQuest() | PlayerActivity::NewLevel);
}

bool TutorialManager::IsAboutToPoint()
{
    const auto& object = instance()->waitsFor_;
    return instance()->waitNum != 0 && object && object->isActive() && mayInterrupt() && !isAtWorkHimself();
}

Task TutorialManager::Begin(int32_t type, int32_t step, Ref<GameObject> object)
{
    const auto scenes = SceneChanger::Inst();
    const auto tutorial = window();
    if (scenes->allDoneAfterLoading)
        co_await Until([&] { return !tutorial || !tutorial->isSendingTutorial; });
    else
        co_await Until([&] { return scenes->allDoneAfterLoading; });

    if (type == ofMainQuest && !IsClickedTutorial(stepOfMainQuest())) {
        constexpr float news = 0.5f; // the level-up notification follows the reward of the last quest
        if (isOffered()) co_await Seconds(news);
        co_await Until([gate = gateToPoint()] { return gate(bearsOfMainQuest()); });
        if (hasStoryEnded()) {
            Task calm = Calm([gate = gateToPoint(PlayerActivity::Errand)] { return isAfterTheEnd() && gate(); });
            co_await calm;
        }
    }
    if (type == ofMainQuest) step = stepOfMainQuest(); // the quest may have changed meanwhile
    if (IsClickedTutorial(step) && type != alsoAgain) {
        SendTutorRegister(step);
        co_return;
    }
    if (type == asksFirst) {
        AskFirst(step);
        co_return;
    }
    if (type == whenShown) {
        co_await WaitFor(step, object);
        co_return;
    }
    if (type != ofMainQuest) co_await NextFrame();
    OpenTutorial(type, step);
}

void TutorialManager::AskFirst(int32_t step)
{
    constexpr uint32_t question = 408;
    if (InterTutorial::IsExplaining()) return;
    PauseMainQuest();
    const auto answered = [this, step](bool yes) {
        if (yes) return OpenTutorial(asksFirst, step);
        OnCloseCheck();
        SendTutorRegister(step);
    };
    MessageBox::Set(MessageOffer(TableHelper::GetString(question), {this, answered}, 0, MessageBox::BS_OKCANCEL));
}

/// Waits until `object` is visible and the moment is suitable, to start the waiting tutorial. If several tutorials wait, only
/// the first one can start; the others count as completed.
Task TutorialManager::WaitFor(int32_t step, Ref<GameObject> object)
{
    if (waitNum == 0) {
        waitNum = step;
        waitsFor_ = object;
    } else if (waitNum != step) {
        SendTutorRegister(step);
    }
    Task calm =
        Calm([&, gate = gateToPoint()] { return !object || (object->isActive() && gate() && !isAtWorkHimself()); });
    co_await calm;
    if (object && waitNum != 0 && hasWhatItExplains(step))
        OpenTutorial(whenShown, std::exchange(waitNum, 0));
    else if (waitNum == step)
        waitNum = 0; // not now: lets other tutorials wait
}

void TutorialManager::OpenTutorial(int32_t type, int32_t step)
{
    if (InterTutorial::IsExplaining()) return; // another tutorial has started meanwhile
    PauseMainQuest();                          // automatic play would leave the zone
    const auto tutorial = window();
    tutorial->questID = type == ofMainQuest ? QuestManager::instance()->_mainQeust->QuestID : 0;
    tutorial->currentTutorialIndex = step;
    tutorial->OnOpen();
    tutorial->PlayTutorial(type);
}

// ---- Pausing automatic play

void TutorialManager::PauseMainQuest()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || own->_currentBehaviour() != Behaviour::MainQuest) return;
    own->SetCurrentBehaviour(Behaviour::Normal);
    bMainSubBoth = true;
}

bool TutorialManager::HoldBack()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    if (!quest || quest->GetQuestTarget() == 0) return false;
    const int32_t step = stepOfMainQuest();
    if (step == quest->dwTutorialByHand && !IsClickedTutorial(step)) return true; // the player starts the quest by hand
    const bool explains = InterTutorial::IsExplaining();
    if (!explains && mayInterrupt(anythingBut(PlayerActivity::Page))) return false;
    bMainSubBoth = true;
    if (!explains) OnCloseCheck(); // the window that the tutorial has opened is still open
    return true;
}

void TutorialManager::OnCloseCheck()
{
    if (std::exchange(bMainSubBoth, false)) goingOn_ = NGUIManager::instance()->startTask(GoOn());
}

void TutorialManager::ForgetMainQuest()
{
    bMainSubBoth = false;
    goingOn_.stop();
}

Task TutorialManager::GoOn()
{
    constexpr PlayerActivity reads =
        PlayerActivity::Question | PlayerActivity::Page | PlayerActivity::Writing; // waits for these without a limit
    co_await Until(InterruptionGate{anythingBut(reads), reads});
    for (int frames = 0; frames < 2; ++frames) co_await NextFrame(); // a chosen trip starts first
    if (!isFree()) co_return;
    ownCharacter()->SetCurrentBehaviour(Behaviour::MainQuest);
    if (const auto& quest = QuestManager::instance()->_mainQeust) quest->SetQuickItem();
}

void TutorialManager::Clear()
{
    bMainSubBoth = false;
    waitNum = 0;
}

// ---- Controls and completed steps

Ref<GameObject> TutorialManager::PickTrigger(int32_t key) const
{
    const auto found = pickObject.find(key);
    return found == pickObject.end() ? nullptr : found->second;
}

bool TutorialManager::IsClickedTutorial(int32_t index)
{
    const _TABLE_TUTORIAL* const row = findStep(index);
    return !row || user().nTutorial.at(static_cast<size_t>(row->dwKeyValue)) != 0;
}

void TutorialManager::SendTutorRegister(int32_t index)
{
    const _TABLE_TUTORIAL* const row = findStep(index);
    if (!row || row->dwClickCheck == 0) return;
    window()->isSendingTutorial = true;
    const auto onReply = [](const Held<_PACKET_RESPONSE_TUTORIAL>&) {
        if (const auto tutorial = window()) tutorial->isSendingTutorial = false;
        return 1;
    };
    packets().Send_ReqTutorial(onReply, row->dwKeyValue, index);
}

// ---- Notifications from the server

/// Stores the completed tutorial steps. Active from the login on, because the first tutorial can start before the player has
/// joined the zone.
RECV(_PACKET_RESPONSE_TUTORIAL, News::FromLogin)
{
    if (PacketDispatcher::hasUserRecord()) user().nTutorial = data->nTutorial;
    return 0;
}
