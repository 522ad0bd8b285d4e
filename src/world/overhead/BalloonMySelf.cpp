#include "world/overhead/BalloonMySelf.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "features/events/InterEventBox.h"
#include "features/guild/InterManor.h"
#include "features/quests/InterNpcTalk.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/overhead/UIEntityText.h"

namespace
{
constexpr float activeDistance = 10; // squared metres

const _TABLE_CREATURE* rowOf(const Entity& entity)
{
    return TableManager::instance()->mTableCreature.Find(entity._TblID);
}

bool isPerson(const Entity& entity)
{
    const _TABLE_CREATURE* const row = entity._type == eCREATURETYPE::NPC ? rowOf(entity) : nullptr;
    return row && row->dwType == eCREATURETYPE::NPC;
}

Held<QuestInfo> story()
{
    const auto quests = QuestManager::instance();
    return quests->_mainQeustEndComplete ? nullptr : quests->_mainQeust;
}

/// Whether the zone contains the NPC that gives the current main quest or, once the quest is done, the NPC with its reward.
bool isStoryHere()
{
    const auto quest = QuestManager::instance()->_mainQeust;
    const auto isHere = [](int32_t npc) { return npc != 0 && EntityMgr::instance()->GetEntityFromNPC_ID(npc); };
    const bool isDone = quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD;
    return quest && (isHere(quest->Target) || (isDone && isHere(quest->rewardTarget)));
}

/// Whether the next step of the main quest is a dialogue with this NPC, to accept the quest or to receive its reward.
bool isAwaiting(const Entity& person)
{
    const auto quest = story();
    return quest && quest->eQuestState != eQUESTSTATE::QUESTSTATE_REGIST && quest->GetQuestTarget() == person._TblID;
}

/// Whether the NPC has given the main quest that is in progress, and has words to repeat.
bool hasSentOut(const Entity& person)
{
    const auto quest = story();
    return quest && quest->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST && quest->Target == person._TblID &&
           !quest->listTalk.empty();
}

/// Continues the main quest, as a click on its row in the quest tracker does. Does nothing if the character already plays the
/// quest automatically, because a click would stop that.
void goOnWithStory()
{
    const auto own = ownCharacter();
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    if (own && own->_currentBehaviour() != EntityMyself::CurrentBehaviour::MainQuest && tracker)
        tracker->quickQuestItem->OnClick();
}

constexpr int32_t lastFunction = 10'000; // greater values of dwEvent01 are event quests

/// Whether an NPC has a function, such as opening a window, or an event quest that the player can start or finish.
bool hasSomething(const _TABLE_CREATURE& row)
{
    if (row.dwEvent01 <= lastFunction) return row.dwEvent01 != 0;
    const auto quest = QuestManager::instance()->_eventQeust;
    return quest && quest->QuestID == row.dwEvent01 &&
           (quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE || quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD);
}

/// Window that an NPC opens. `event`: the value of dwEvent01 in the NPC's table row.
struct Function
{
    int32_t event;
    NGType window;
    int32_t manorTab = 0;
};
constexpr Function functions[] = {{11, NGType::SkillList},   {12, NGType::Receiving}, {13, NGType::PetBook},
                                  {21, NGType::Inventory},   {31, NGType::Quest},     {32, NGType::MonsterBook},
                                  {33, NGType::Achievement}, {41, NGType::Attend},    {51, NGType::DungeonList},
                                  {72, NGType::Manor, 2},    {73, NGType::Manor, 3},  {74, NGType::Manor, 5},
                                  {81, NGType::Friend}};

/// Opens the windows that an NPC offers; the storage only after the player confirms.
void serve(const Ref<Entity>& en)
{
    const _TABLE_CREATURE* const row = rowOf(*en);
    if (!row) return;
    const auto windows = NGUIManager::instance();
    if (row->dwEventNPC != 0)
        if (const auto box = windows->GetUI<InterEventBox>(NGType::EventBox, true))
            box->SetEventNPC(row->dwEventNPC, en->_ID);

    constexpr int32_t offered = 111;
    if (row->dwEvent01 == offered) return windows->OpenNpcUI({offered});
    const auto* const function = std::ranges::find(functions, row->dwEvent01, &Function::event);
    if (function == std::end(functions)) return;
    const auto window = windows->GetUI(function->window, true);
    if (!window) return;
    if (const auto manor = window.as<InterManor>(); manor && manor->uiManor)
        manor->uiManor->UpdateData(false, function->manorTab);
    window->OnOpen();
}
} // namespace

void BalloonMySelf::BalloonMySelfCtrl(const Ref<Entity>& en, float dis)
{
    const bool talks = QuestManager::instance()->_isNpcTalking; // a conversation needs no button
    if (!isStoryHere() || talks) return Hide();

    std::erase_if(nearEntity, [&](const Ref<Entity>& one) { return !one || one == en; });
    const bool talksToUs = isPerson(*en); // the quest may lead to an enemy
    if (talksToUs && dis < activeDistance && (isAwaiting(*en) || hasSentOut(*en) || hasSomething(*rowOf(*en))))
        nearEntity.push_back(en);
    const bool shows = !nearEntity.empty();
    if (shows != object()->isOn()) shows ? Show() : Hide();
}

void BalloonMySelf::Show()
{
    object()->getAbove<UIEntityText>()->ShowEntityText(UIEntityText::eTextType::_balloonMySelf);
}

void BalloonMySelf::Hide() { object()->getAbove<UIEntityText>()->ShowEntityInfo(); }

Rect BalloonMySelf::bounds() const
{
    constexpr float margin = 6;
    const auto corners = button->object()->get<Widget>()->worldCorners();
    return {corners[0].x - margin, corners[0].y - margin, corners[2].x + margin, corners[2].y + margin};
}

Ref<Entity> BalloonMySelf::AddressedNpc() const
{
    const auto own = ownCharacter();
    if (!own || !own->entityGO) return nullptr;
    const auto distanceTo = [here = own->entityGO->worldPosition()](const Ref<Entity>& entity) {
        const Vec3 way = entity && entity->entityGO ? entity->entityGO->worldPosition() - here : Vec3(INFINITY, 0, 0);
        return dot(way, way);
    };
    const Ref<Entity> touched = own->SelectedTarget();
    if (touched && isPerson(*touched) && distanceTo(touched) < activeDistance) return touched;
    const auto nearest = std::ranges::min_element(nearEntity, {}, distanceTo);
    return nearest == nearEntity.end() ? nullptr : *nearest;
}

void BalloonMySelf::ClickBalloonSelf()
{
    const auto own = ownCharacter();
    const auto en = AddressedNpc();
    if (!en || !isStoryHere()) return;
    if (isAwaiting(*en)) return goOnWithStory();
    EntityMgr::instance()->SoundNPCTalk(en);
    if (own->isTravelling()) own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal); // ends auto-travel
    CallAfter(0, {this, [own, en] { own->MoveToPosAndTarget(en); }});                          // after it has stopped
}

void BalloonMySelf::ArriveEntity(const Ref<Entity>& en)
{
    if (!isPerson(*en)) return;
    const auto words = en->entityText ? en->entityText->balloonText : nullptr;
    const auto quests = QuestManager::instance();
    if (const auto first = words ? quests->TakeWordsAfterTheEnd(en->_TblID) : ""; !first.empty()) {
        quests->lastSpeaker = en; // a second click was for these words as well
        quests->lastTalkEnd = Time::game();
        return words->Say(first, 6);
    }
    if (isAwaiting(*en)) return goOnWithStory();
    if (hasSentOut(*en)) return Remind(en);
    const _TABLE_CREATURE& row = *rowOf(*en);
    if (row.dwEvent01 > lastFunction && hasSomething(row)) return quests->RunEventQuest(row.dwEvent01);
    // The NPC speaks before its window covers it, or if it has no window.
    EntityMgr::instance()->CheckVisible(en);
    if (words && !words->object()->isOn() && !hasSomething(row)) words->ShowBalloonText(en);
    if (!words || !words->object()->isOn()) return serve(en);
    constexpr float toRead = 1.2f, earshot = 4;
    CallAfter(toRead, {this, [en] {
                           const auto own = EntityMgr::instance()->_MyChar;
                           if (en && en->entityGO && own && own->distanceCheck(en->entityGO->worldPosition(), earshot))
                               serve(en);
                       }});
}

/// Repeats the last line of the dialogue that offered the main quest. Calls serve() after the line, also if the player skips
/// it.
void BalloonMySelf::Remind(const Ref<Entity>& en)
{
    const auto finish = [this, en](bool listened) {
        QuestManager::instance()->_isNpcTalking = false;
        if (listened)
            CallAfter(0, {this, [en] {
                              if (en) serve(en);
                          }}); // after the conversation has closed
    };
    window<InterNpcTalk>(NGType::NpcTalk)->OnOpenTalk({story()->listTalk.back()}, {this, finish}, en);
}
