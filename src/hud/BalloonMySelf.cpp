/*
 * Collects the NPCs near the player who have a quest or a function for him, and shows a balloon
 * over the own character while there are some. BalloonMySelfCtrl keeps the list nearEntity, one
 * NPC per call; a click takes the nearest from it and either triggers the quick quest entry or
 * walks there. On arrival ArriveEntity lets the NPC speak, then serve opens what his table row
 * names. Without a main quest target in the world, the balloon stays hidden and a click does
 * nothing.
 */
#include "hud/BalloonMySelf.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "features/events/InterEventBox.h"
#include "features/guild/InterManor.h"
#include "features/quests/QuestManager.h"
#include "hud/InterQuickQuest.h"
#include "hud/UIEntityText.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
const _TABLE_CREATURE* rowOf(const Entity& entity)
{
    return TableManager::instance()->mTableCreature.Find(entity._TblID);
}

/// Who has the main quest, if he is here.
Ref<Entity> questTarget()
{
    const auto quest = QuestManager::instance()->_mainQeust;
    return quest ? EntityMgr::instance()->GetEntityFromNPC_ID(quest->Target) : nullptr;
}

/// Once the story has ended, he has no more to say.
bool hasQuest(const Ref<Entity>& entity)
{
    // Callers make sure beforehand that there is a target; otherwise two null references would
    // compare equal.
    return entity == questTarget() && !QuestManager::instance()->_mainQeustEndComplete;
}

constexpr int32_t lastFunction = 10'000; // greater numbers in dwEvent01 are event quests

/// Who has an event quest has nothing to say while the player is at it.
bool hasSomething(const _TABLE_CREATURE& row)
{
    // Up to 10000 any number but 0 counts, so 11 is enough. 10001 counts only while the current
    // event quest has that id and is in state NONE or REWARD.
    if (row.dwEvent01 <= lastFunction) return row.dwEvent01 != 0;
    const auto quest = QuestManager::instance()->_eventQeust;
    return quest && quest->QuestID == row.dwEvent01 &&
           (quest->eQuestState == eQUESTSTATE::QUESTSTATE_NONE || quest->eQuestState == eQUESTSTATE::QUESTSTATE_REWARD);
}

/// What the NPCs with this dwEvent01 open.
struct Function
{
    int32_t event;
    NGType window;
    int32_t manorTab = 0;
};
// 72, 73 and 74 share a window and differ only in the tab: 2, 3 and 5.
constexpr Function functions[] = {{11, NGType::SkillList},   {12, NGType::Receiving}, {13, NGType::PetBook},
                                  {21, NGType::Inventory},   {31, NGType::Quest},     {32, NGType::MonsterBook},
                                  {33, NGType::Achievement}, {41, NGType::Attend},    {51, NGType::DungeonList},
                                  {72, NGType::Manor, 2},    {73, NGType::Manor, 3},  {74, NGType::Manor, 5},
                                  {81, NGType::Friend}};

/// Does what he is there for.
void serve(const Ref<Entity>& en)
{
    const _TABLE_CREATURE* const row = rowOf(*en);
    if (!row) return;
    const auto windows = NGUIManager::instance();
    // This does not end the function: an NPC with both numbers opens the event box and then his
    // own window.
    if (row->dwEventNPC != 0)
        if (const auto box = windows->GetUI<InterEventBox>(NGType::EventBox, true))
            box->SetEventNPC(row->dwEventNPC, en->_ID);

    constexpr int32_t offered = 111;
    if (row->dwEvent01 == offered) return windows->OpenNpcUI({offered});
    if (row->dwEvent01 > lastFunction) return QuestManager::instance()->RunEventQuest(row->dwEvent01);
    const auto* const function = std::ranges::find(functions, row->dwEvent01, &Function::event);
    // 0 and numbers that are not in the list open nothing here.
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
    // Compared with a squared distance, so 10 means about 3.2 metres.
    constexpr float activeDistance = 10;
    const auto target = questTarget();
    const bool talks = QuestManager::instance()->_isNpcTalking; // then there is nothing to ask for
    if (!target || talks) return Hide();

    // Takes this NPC out in any case; he is put back below if he still qualifies. So nobody is
    // listed twice or stays after the player has left him.
    std::erase_if(nearEntity, [&](const Ref<Entity>& one) { return !one || one == en; });
    const _TABLE_CREATURE* const row = rowOf(*en);
    const bool talksToUs = row && row->dwType != eCREATURETYPE::MONSTER; // a quest may want those beaten
    if (talksToUs && dis < activeDistance && (hasQuest(en) || hasSomething(*row))) nearEntity.push_back(en);
    const bool shows = !nearEntity.empty();
    // Switches only on a change, because this runs again and again for each NPC.
    if (shows != object()->isOn()) shows ? Show() : Hide();
}

void BalloonMySelf::Show()
{
    object()->getAbove<UIEntityText>()->ShowEntityText(UIEntityText::eTextType::_balloonMySelf);
}

// Goes back to the entity info through the parent instead of switching the balloon off itself.
void BalloonMySelf::Hide() { object()->getAbove<UIEntityText>()->ShowEntityInfo(); }

Ref<Entity> BalloonMySelf::NearestEntity() const
{
    const Vec3 here = EntityMgr::instance()->_MyChar->entityGO->worldPosition();
    Ref<Entity> nearest;
    // Starts at the greatest float so that the first usable entry is taken. At equal distances the
    // earlier entry stays; without a usable one the result is null.
    float least = std::numeric_limits<float>::max();
    for (const auto& entity : nearEntity) {
        if (!entity || !entity->entityGO) continue;
        const float distance = (entity->entityGO->worldPosition() - here).length();
        if (distance >= least) continue;
        least = distance;
        nearest = entity;
    }
    return nearest;
}

void BalloonMySelf::ClickBalloonSelf()
{
    const auto en = NearestEntity();
    if (!en || !questTarget()) return;
    // The quest goes before any other function he has, and needs no walk from here.
    if (hasQuest(en)) {
        const auto quests = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, true);
        if (quests && quests->quickQuestItem) quests->quickQuestItem->OnClick();
        return;
    }
    const auto arrived = [this, en](const Vec3&) {
        // He may be gone by the time the walk ends.
        if (!en) return;
        ArriveEntity(en);
        EntityMgr::instance()->SoundNPCTalk(en);
    };
    EntityMgr::instance()->_MyChar->MoveToTarget(en, EntityPlayer::eActType::_AutoMove, {this, arrived});
}

void BalloonMySelf::ArriveEntity(const Ref<Entity>& en)
{
    const auto words = en->entityText ? en->entityText->balloonText : nullptr;
    const auto quests = QuestManager::instance();
    // Words after the story's end replace the window this time: the function returns without
    // serve.
    if (const auto first = words ? quests->TakeWordsAfterTheEnd(en->_TblID) : ""; !first.empty()) {
        quests->lastSpeaker = en; // a second touch was for these words as well
        quests->lastTalkEnd = Time::game();
        return words->Say(first, 6);
    }
    // He has his say before his window covers it.
    EntityMgr::instance()->CheckVisible(en);
    // Without a visible balloon there is nothing to read, so the window opens at once.
    if (!words || !words->object()->isOn()) return serve(en);
    constexpr float toRead = 1.2f, earshot = 4;
    CallAfter(toRead, {this, [en] {
                           const auto own = EntityMgr::instance()->_MyChar;
                           // Whoever has walked off during the 1.2 seconds gets no window.
                           if (en && en->entityGO && own && own->distanceCheck(en->entityGO->worldPosition(), earshot))
                               serve(en);
                       }});
}
