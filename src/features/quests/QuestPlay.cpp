/*
 * Moves a quest forward according to its state: to the NPC that offers it, through its hunts, then
 * to the NPC that rewards it. Journeys and searches end in a callback, and a journey's callback
 * acts only if the quest state is still the one from the departure. Dialogues of all quests share
 * one waiting task in QuestManager, so a new one replaces the one before. The manager's talking
 * flag stays set while the quest window is due to open, and BreakOff() clears it together with the
 * automatic play.
 */
#include "core/StringMng.h"
#include "engine/Time.h"
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterNpcTalk.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "ui/Interruptions.h"
#include "ui/TempMessage.h"
#include "ui/Windows.h"
#include "world/CollectButton.h"
#include "world/EntityMgr.h"
#include "world/TargetSearch.h"

// Automatic quest play: the character travels, hunts and talks to NPCs.

namespace
{
using enum eQUESTSTATE;
using enum eQUESTTYPE;
using Behaviour = EntityMyself::CurrentBehaviour;
using eAutoMove = EntityMyself::eAutoMove;

void stopPlaying()
{
    if (const auto own = ownCharacter()) own->SetCurrentBehaviour(Behaviour::Normal);
}

// Returns a reference, so an assignment to the result changes the manager's flag.
bool& isTalking() { return QuestManager::instance()->_isNpcTalking; }

/// Sends the character to a herb of this kind. The player gathers the herb with the button that appears there.
void goToHerb(int32_t kind)
{
    constexpr float near = 0.5f;
    const auto own = ownCharacter();
    const auto herb = FindHerb(kind);
    const auto button = CollectButton::Get();
    if (!herb || !button || button->object()->isActive()) return;
    own->AutoMove(GameData::Inst()->curZoneID, herb->entityGO->worldPosition(), {}, {}, "", near,
                  own->_currentBehaviour());
}
} // namespace

// ---- By quest state

void QuestInfo::QuestPlay()
{
    const auto own = ownCharacter();
    // ItemQuestPlay() handles quests from scrolls. Only their reward can arrive here, after a reconnect.
    const bool isOther = isSub() && eQuestState != QUESTSTATE_REWARD;
    // The level check covers the reward too: at level 19, nothing happens for a quest of level 20
    // in any state.
    if (isOther || !own || own->info->nLevel < dwQuestLevel) return;
    if (eQuestState == QUESTSTATE_NONE)
        Travel(TargetType == 0, Target, {this, [this] { StartTalk(Target, true, true); }});
    else if (eQuestState == QUESTSTATE_REGIST)
        QuestPlayAction({});
    else if (eQuestState == QUESTSTATE_REWARD)
        ChangeReward({});
}

void QuestInfo::ItemQuestPlay()
{
    const auto own = ownCharacter();
    if (!own) return;
    if (eQuestState == QUESTSTATE_REWARD) {
        // ChangeReward() goes on to the dialogue only if the character's questdata has this
        // quest's id, so it is set first.
        own->questdata = window<InterQuickQuest>(NGType::QuickQuest)->SubQuestInfo();
        ChangeReward({});
    } else if (eQuestState != QUESTSTATE_NONE && GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_QUEST_DUNGEON) {
        own->SetCurrentBehaviour(Behaviour::SubQuest);
    } else {
        // Also reached by an accepted quest outside a quest dungeon, which leads to the dialogue
        // with Target again.
        StartTalk(Target, true, true);
    }
}

void QuestInfo::ChangeResist(const Action& func)
{
    ChangeResist();
    QuestPlayAction({this, [this, func] {
                         func();
                         StartTalk(Target, false, false);
                     }});
}

void QuestInfo::ChangeReward(const Action& func)
{
    ChangeReward();
    // During an explanation of the tutorial the automatic play ends here: `func` is not called,
    // and neither a journey nor a dialogue follows.
    if (InterTutorial::IsExplaining()) return stopPlaying();
    // A weekly quest needs no journey to an NPC. Its callback uses only the quest type, and `func`
    // is not called on this path either.
    if (isType(QUESTTYPE_WEEKLY)) {
        stopPlaying();
        return NGUIManager::instance()->SafeOpen({this, [type = QuestType] { QuickItemClick2(type); }});
    }
    QuestPlayAction({this, [this, func] {
                         const auto own = ownCharacter();
                         // The journey takes time. If the character has another quest by now, or
                         // none, this quest must neither stop its play nor start a dialogue.
                         if (!own || !own->questdata || own->questdata->QuestID != QuestID) return;
                         func();
                         stopPlaying();
                         StartTalk(rewardTarget, false, true);
                     }});
}

// There is no journey for an event quest: the dialogue is requested at once, and TalkWhenThere()
// waits until the NPC is there.
void QuestInfo::ChangeEventResist(const Action& func)
{
    func();
    StartTalk(Target, true, true);
}

void QuestInfo::ChangeEventReward(const Action&)
{
    ChangeReward();
    StartTalk(rewardTarget, false, true);
}

// Runs `completeFunc` after the journey to rewardTarget, or at once if that is 0. The callback is
// dropped if conditions are still open, if CheckBehaviour() refuses the journey, or if Travel() is
// stopped.
void QuestInfo::QuestPlayAction(const Action& completeFunc)
{
    if (isType(QUESTTYPE_EPIC)) window<InterQuickQuest>(NGType::QuickQuest)->MainQuestCountTextUpdate(eQuestState);
    if (std::ranges::any_of(clearCount, &QClearCount::isHunt)) ShowProgress();
    // With one of two counts done, an accepted quest ends here, while a fulfilled quest skips the
    // check. An empty clearCount passes all_of, so a quest without counts goes straight on to its
    // reward NPC.
    if (eQuestState != QUESTSTATE_REWARD && !std::ranges::all_of(clearCount, &QClearCount::isDone)) return;
    if (rewardTarget == 0)
        completeFunc();
    else if (CheckBehaviour())
        Travel(false, rewardTarget, completeFunc);
}

/// Whether the character may travel for this quest now. Main and weekly quests require their automatic play.
bool QuestInfo::CheckBehaviour() const
{
    const auto own = ownCharacter();
    if (!own) return false;
    if (isType(QUESTTYPE_EPIC)) return own->_currentBehaviour() == Behaviour::MainQuest;
    return !isType(QUESTTYPE_WEEKLY) || own->_currentBehaviour() == Behaviour::WeeklyQuest;
}

void QuestInfo::ShowProgress()
{
    const std::string progress = GetCurrentCountLabel();
    if (progress.empty()) return;
    // While _bShowText is false, a call only sets it and shows nothing; later calls show the
    // message. An empty progress text returns earlier and leaves the flag as it is.
    if (std::exchange(_bShowText, true))
        TempMessage::AddMessage(StringMng::Format("{0}   {1}", szClearComment, progress));
}

void QuestInfo::SetQuickItem() const
{
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    if (isType(QUESTTYPE_EPIC)) tracker->mainQuestItem()->setQuickItem();
    if (isType(QUESTTYPE_ITEM)) tracker->subQuestItem()->setQuickItem();
    if (isType(QUESTTYPE_WEEKLY)) tracker->uiQuickQuest->weeklyQuestItem->setQuickItem();
}

// ---- Travelling and hunting

void QuestInfo::Travel(bool immediate, int32_t npc, const Action& arrived)
{
    // Remembers the state at departure. If the quest is accepted in another way during the journey
    // to its offer, the state no longer matches on arrival, and the offer is not made again.
    const auto onAnswer = [this, arrived, state = eQuestState](eAutoMove answer) {
        if (answer != eAutoMove::_Stop && eQuestState == state) arrived();
    };
    EntityMgr::instance()->FindQuestTarget(immediate, npc, {this, onAnswer}, EntityPlayer::eActType::_AutoMove);
}

void QuestInfo::HuntAction()
{
    constexpr float timeout = 1; // seconds; the character may have to defend itself, and never arrive
    // A running search blocks new ones until its answer arrives or a second has passed. With steps
    // of 0.25 s, four calls add up to 1.0, and the fifth starts a new search.
    if (_findQuestTarget && _findQuestTargtTime < timeout) {
        _findQuestTargtTime += Time::step();
        return;
    }
    const QClearCount* const prey = NextHunt();
    if (!prey) return;
    if (IsForPlayer()) { // a tap in the tracker leads there
        stopPlaying();
        return SetQuickItem();
    }
    // Both fields are set before the search starts, so that an answer given during the call can
    // already clear the flag.
    _findQuestTargtTime = 0;
    _findQuestTarget = true;
    const bool isGroup = prey->_type == +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_GROUP;
    // Copies the target's id and kind, so the answer does not depend on what `prey` points to by
    // then.
    const auto onAnswer = [this, target = prey->_target, isGroup](eAutoMove answer) {
        _findQuestTarget = false;
        if (answer == eAutoMove::_Stop) return;
        const auto own = ownCharacter();
        own->curaction.target = EntityMgr::instance()->FindNearEnemyEntity(target, isGroup);
        if (own->curaction.target)
            own->MoveToTarget(own->curaction.target, EntityPlayer::eActType::_QuestHunt);
        else
            goToHerb(target);
    };
    EntityMgr::instance()->FindQuestTarget(false, prey->_target, {this, onAnswer}, EntityPlayer::eActType::_QuestHunt);
}

// ---- Dialogues

void QuestInfo::StartTalk(int32_t npc, bool accepts, bool voice)
{
    TaskHandle& waiting = QuestManager::instance()->waitingTalk;
    // The old task must stop before the new one starts, otherwise two quests could wait side by
    // side and both open a dialogue.
    waiting.stop();
    waiting = startInZone(TalkWhenThere(npc, accepts, voice));
}

/// Waits for a suitable moment to start the dialogue with the NPC. Can end without a dialogue, for example if the quest state
/// changes.
Task QuestInfo::TalkWhenThere(int32_t npc, bool accepts, bool voice)
{
    const auto isOver = [this, state = eQuestState] { return eQuestState != state; };
    constexpr PlayerActivity bears =
        PlayerActivity::Fight | PlayerActivity::Dungeon | PlayerActivity::Errand | PlayerActivity::NewLevel;
    const auto canTalk = [npc, gate = InterruptionGate{bears}] {
        return EntityMgr::instance()->CheckNotNullNPC(npc) && !TutorialManager::IsAboutToBegin() && gate();
    };
    co_await NextFrame(); // the window that has led here may close in this frame
    co_await Until([&] { return isOver() || isTalking() || canTalk(); });
    if (isOver()) co_return;
    // If another dialogue is already open, ZoomNPC() can still play the voice, but opens no second
    // window. Without one, the moment must still be suitable after the wait; otherwise the
    // automatic play ends.
    isTalking() || mayInterrupt(bears) ? ZoomNPC(npc, accepts, voice) : BreakOff();
}

void QuestInfo::ZoomNPC(int32_t npc, bool accepts, bool voice)
{
    const auto entities = EntityMgr::instance();
    const Ref<Entity> entity = entities->GetEntityFromNPC_ID(npc);
    if (voice) entities->SoundNPCTalk(entity);
    if (isTalking() || !ownCharacter()) return;
    // `accepts` selects the lines and the handler together: the offer ends in OnFinishTalk(), the
    // reward in OnFinishRewardTalk().
    const auto finish = accepts ? &QuestInfo::OnFinishTalk : &QuestInfo::OnFinishRewardTalk;
    window<InterNpcTalk>(NGType::NpcTalk)->OnOpenTalk(accepts ? Offer() : listRewardTalk, {this, finish}, entity);
}

void QuestInfo::OnFinishTalk(bool listened) { listened ? OpenNpcQuest() : BreakOff(); }

// While the tutorial explains something, even a reward dialogue heard to its end counts as broken
// off, so the quest window stays closed.
void QuestInfo::OnFinishRewardTalk(bool listened) { OnFinishTalk(listened && !InterTutorial::IsExplaining()); }

void QuestInfo::BreakOff() const
{
    isTalking() = false;
    stopPlaying();
    // The tracker derives its highlight and text from the character's behaviour, so this comes
    // after stopPlaying().
    SetQuickItem();
}

void QuestInfo::OpenNpcQuest()
{
    isTalking() = true; // also for an NPC without dialogue lines
    // The callback holds the quest itself, which keeps it alive until the window opens. It checks
    // the flag again, because BreakOff() may have cleared it in the meantime.
    const auto open = [quest = shared_from_this()] {
        if (ownCharacter() && isTalking()) window<InterNpcQuest>(NGType::NpcQuest)->OnOpen(quest);
    };
    NGUIManager::instance()->SafeOpen({zoneScope(), open});
}
