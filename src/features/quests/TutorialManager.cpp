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

/// What the end of the story has brought has been read, and the player is still there.
bool isAfterTheEnd()
{
    if (!hasStoryEnded()) return true; // he has gone, or it has become longer
    const auto quests = QuestManager::instance();
    const bool isRewarded = std::ranges::none_of(quests->_clearQeust, [](const auto& reward) {
        return reward.second.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD &&
               QuestManager::GetQuestType(reward.first) == +eQUESTTYPE::QUESTTYPE_ZONE_REWARD;
    });
    return isRewarded && EntityMgr::instance()->CheckNotNullNPC(quests->_mainQeust->rewardTarget);
}

/// The first step that the main quest asks for in its present state, or 0.
int32_t stepOfMainQuest()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    if (!quest) return 0;
    const int32_t step = quest->dwTutorialIndex;
    if (quest->dwTutorialTime == +quest->eQuestState) // which it stays in after the end
        return hasStoryEnded() && TutorialManager::IsClickedTutorial(step) ? 0 : step;
    return quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST ? quest->dwTutorialByHand : 0;
}

/// Nobody has accepted the main quest yet.
bool isOffered()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE;
}

/// What its tutorial can bear. Who has just accepted it is still on that page.
PlayerActivity bearsOfMainQuest()
{
    return PlayerActivity::Question | PlayerActivity::Fight | PlayerActivity::Errand |
           (isOffered() ? PlayerActivity::Nothing : PlayerActivity::Talk);
}

/// It comes when the player closes what lies over the things that it points to.
InterruptionGate gateToPoint(PlayerActivity bears = PlayerActivity::Nothing)
{
    return {bears, anythingBut(PlayerActivity::Fight | PlayerActivity::Errand | PlayerActivity::Writing)};
}

/// The player does with his own hands what he has just been shown, perhaps for the first time.
bool isAtWorkHimself()
{
    const auto& quest = QuestManager::instance()->_mainQeust;
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST && quest->dwTutorialByHand != 0;
}

/// The tutorial of a main quest is over when the quest is, or when the player has done it without that.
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

/// These explain a companion and a mount, which may have been sent away meanwhile.
bool hasWhatItExplains(int32_t step)
{
    constexpr int32_t aboutCompanion = 2400, aboutMount = 2800;
    if (step != aboutCompanion && step != aboutMount) return true;
    return CurrentDeck(user()).nEquipPet[step == aboutCompanion ? 0 : 1] != 0;
}
} // namespace

// ---- It begins

void TutorialManager::CheckTutorialButtonClick(int32_t tutorialIndex, int32_t type, const Ref<GameObject>& object)
{
    if (type < asksFirst || type > whenShown)
        return Log::error("Undefined type of a tutorial: " + std::to_string(type));
    // The root of the interface ends what waits when the player leaves the game.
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
        constexpr float news = 0.5f; // of a new level follows the reward of the quest before
        if (isOffered()) co_await Seconds(news);
        co_await Until([gate = gateToPoint()] { return gate(bearsOfMainQuest()); });
        if (hasStoryEnded()) {
            Task calm = Calm([gate = gateToPoint(PlayerActivity::Errand)] { return isAfterTheEnd() && gate(); });
            co_await calm;
        }
    }
    if (type == ofMainQuest) step = stepOfMainQuest(); // it may be another one by now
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

/// Of several that wait, only the first one is shown.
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
        waitNum = 0; // another time: until then, it keeps no other one back
}

void TutorialManager::OpenTutorial(int32_t type, int32_t step)
{
    if (InterTutorial::IsExplaining()) return; // another one has begun meanwhile
    PauseMainQuest();                          // he would leave the zone, or begin the fight that it is about
    const auto tutorial = window();
    tutorial->questID = type == ofMainQuest ? QuestManager::instance()->_mainQeust->QuestID : 0;
    tutorial->currentTutorialIndex = step;
    tutorial->OnOpen();
    tutorial->PlayTutorial(type);
}

// ---- The character does not walk away meanwhile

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
    if (step == quest->dwTutorialByHand && !IsClickedTutorial(step)) return true; // and the player begins it himself
    const bool explains = InterTutorial::IsExplaining();
    if (!explains && mayInterrupt(anythingBut(PlayerActivity::Page))) return false;
    bMainSubBoth = true;
    if (!explains) OnCloseCheck(); // he is where it has led him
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
        PlayerActivity::Question | PlayerActivity::Page | PlayerActivity::Writing; // for as long as he likes
    co_await Until(InterruptionGate{anythingBut(reads), reads});
    for (int frames = 0; frames < 2; ++frames) co_await NextFrame(); // by then he is on the way that he has just chosen
    if (!isFree()) co_return;
    ownCharacter()->SetCurrentBehaviour(Behaviour::MainQuest);
    if (const auto& quest = QuestManager::instance()->_mainQeust) quest->SetQuickItem();
}

void TutorialManager::Clear()
{
    bMainSubBoth = false;
    waitNum = 0;
}

// ---- What it points to, and what the player has done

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

// ---- What the server says unasked

/// The first tutorial may begin before the player has joined the zone.
RECV(_PACKET_RESPONSE_TUTORIAL, News::FromLogin)
{
    if (PacketDispatcher::hasUserRecord()) user().nTutorial = data->nTutorial;
    return 0;
}
