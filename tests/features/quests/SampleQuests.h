/*
 * Fills the client's quest manager with made-up quests of several types, so that quest lists have
 * something to show. AddAll builds each quest with make, puts it in the QuestManager member or
 * list for its type, and asks the quick quest window to redraw at the end. The player's character
 * must exist before AddAll, because its level is set without a check for null.
 */
#pragma once

#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

/// Sample quests of several types for the client's quest lists.
struct SampleQuests
{
    using enum eQUESTTYPE;
    using enum eQUESTSTATE;

    static constexpr int32_t story = 90001; // high id: counts as after all quests that unlock features

    // `done` and `goal` go into the first of five counters, and the other four stay empty. With
    // the defaults the quest stands at 0 of 10.
    static Held<QuestInfo> make(int32_t id, eQUESTTYPE type, eQUESTSTATE state, std::string title, std::string comment,
                                int32_t done = 0, int32_t goal = 10)
    {
        const auto quest = std::make_shared<QuestInfo>();
        quest->QuestID = id;
        quest->QuestType = +type;
        quest->eQuestState = state;
        quest->szTitleName = std::move(title);
        quest->szComment = std::move(comment);
        quest->clearCount = {{+eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, 0, done, goal}, {}, {}, {}, {}};
        return quest;
    }

    /// Adds all sample quests, and gives the character the required level and a guild.
    static void AddAll()
    {
        const auto quests = QuestManager::instance();
        EntityMgr::instance()->_MyChar->info->nLevel = 35;
        GameData::Inst()->_UserData->MunpaData.dwMunpaID = 7;
        quests->_mainQeust =
            make(story, QUESTTYPE_EPIC, QUESTSTATE_REGIST, "Boars in the rice", "Drive the boars away", 3);
        quests->_subQeust = make(2, QUESTTYPE_ITEM, QUESTSTATE_REGIST, "The torn scroll", "Find the hermit", 1, 5);
        // Done is 10 and the default goal is 10, which matches the reward state.
        quests->_dailyQeust.Add(make(3, QUESTTYPE_DAILY, QUESTSTATE_REWARD, "A good deed", "Help at the mill", 10));
        quests->_dailyQeust.Add(make(4, QUESTTYPE_DAILY, QUESTSTATE_REGIST, "Firewood", "Gather dry wood", 8));
        quests->_weeklyQeust = make(5, QUESTTYPE_WEEKLY, QUESTSTATE_REGIST, "Wolves", "Hunt in the hills", 120, 300);
        quests->_guildQeust.Add(make(6, QUESTTYPE_MUNPA, QUESTSTATE_REGIST, "For the guild", "Win fights", 2, 20));
        quests->_dungeonEnter.Add(make(7, QUESTTYPE_DUNGEON, QUESTSTATE_REGIST, "Bandits' cave", "The gate is open"));
        quests->_eventQeust = make(8, QUESTTYPE_EVENT, QUESTSTATE_REGIST, "Lantern festival", "", 4, 5);
        quests->_eventQeust->szEventComment = {"Catch fireflies", "Light the lanterns"};
        // Second counter, for the second line of szEventComment: the event shows 4 of 5 and 1 of
        // 3.
        quests->_eventQeust->clearCount[1] = {+eQUESTTRIGGER::QUESTTRIGGER_GET_ITEM_ID, 0, 1, 3};
        // Must come last, because the window is told to update only once.
        NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, true)->uiQuickQuest->UpdateQuickQuest();
    }
};
