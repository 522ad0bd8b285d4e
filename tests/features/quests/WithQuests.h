/*
 * Adds sample quests to the client's tables and builds two fixtures on them. SampleQuestRows is a
 * base class of WithQuests, so its rows exist before the fixture looks up the quest manager and
 * the tracker. WithQuests passes single quests straight to the client, whereas WithQuestWindow
 * first changes the player's record on the service and then sends that record on. Both let time
 * run after sending, so that the client has handled the packets before a test looks at it.
 */
#pragma once

#include "../../world/InZone.h"
#include "features/quests/InterQuest.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Quests.h"
#include "server/features/quests/Quests.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"

/// Sample quests, added to the client's tables.
struct SampleQuestRows
{
    using enum eQUESTTYPE;
    using enum eQUESTSTATE;
    using Mission = _TABLE_Quest::_Mission;

    static constexpr int32_t elder = 2001, seller = 2002, smith = 2003, boar = 3001;
    // The constructor adds five daily quests with consecutive ids, so 90020 to 90024 are taken.
    static constexpr int32_t hunt = 90001, talk = 90002, scroll = 90010, daily = 90020, event = 90030, weekly = 90040,
                             zone = 90050, cup = 10001;

    // The rows differ in id, type, first mission and following quest. A `next` of 0 names no
    // following quest; `hunt` passes `talk` and so forms a chain of two.
    static void add(int32_t id, eQUESTTYPE type, Mission mission, int32_t next = 0)
    {
        _TABLE_Quest row{.dwID = id, .dwQuestType = +type, .dwQuestLevel = 1};
        row.QuestMission[0] = mission;
        row.Reward[0] = {900, 5};
        row.dwNavigationTargetTpye = 1;
        row.dwNavigationTargetIndex = elder;
        row.dwTalkStart_1 = 900;
        row.dwTalkEnd_1 = 902; // 901 is missing
        row.dwRewordTagetindex = seller;
        row.dwTalkStart_2 = 903;
        row.dwQuestNextID = next;
        TableManager::instance()->mTableQuest.Add(id, std::move(row));
    }
    SampleQuestRows()
    {
        auto& tables = *TableManager::instance();
        // Two kills of monster 3001 complete this mission.
        const Mission boars{+eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, boar, 2};
        add(hunt, QUESTTYPE_EPIC, boars, talk);
        add(talk, QUESTTYPE_EPIC, {+eQUESTTRIGGER::QUESTTRIGGER_TALK, elder, 1});
        add(scroll, QUESTTYPE_ITEM, boars);
        for (int32_t i = 0; i < 5; ++i) add(daily + i, QUESTTYPE_DAILY, boars);
        add(event, QUESTTYPE_EVENT, boars);
        add(weekly, QUESTTYPE_WEEKLY, boars);
        add(zone, QUESTTYPE_ZONE_REWARD, {});
        tables.mTableQuestReward.Add(900, {.dwID = 900, ._QuestRewardItem = Entries<int32_t, 24>(24, cup)});
        for (const int32_t line : {900, 902, 903})
            tables.mTableQuestTalk.Add(static_cast<uint32_t>(line),
                                       {.dwID = line, .dwCreatureIndex = elder, .szStoryText = Term("Well, {0}…")});
    }
};

/// The player in the village. At first, the client's quest list is empty.
class WithQuests : public InZone, protected SampleQuestRows
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;
    const Ref<QuestManager> quests = QuestManager::instance();
    const Ref<InterQuickQuest> tracker = window<InterQuickQuest>(NGType::QuickQuest);

    // Clears what the client received on entering the zone.
    WithQuests() { quests->QuestClear(); }

    // Sends the quest without storing it in the player's record, so the service doesn't know of
    // it.
    void tell(const _QUEST_DATA& quest)
    {
        player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = quest});
        run(0.2);
    }
    static void touch(const Ref<QuickQuestItem>& row) { tap(Layouts::part(row->object(), "OnClick")->get<Button>()); }
    static bool shows(NGType window) { return NGUIManager::instance()->IsLoadedActive(window); }
};

/// Fixture with the quest window. beginWith() loads the player's quests from the service.
class WithQuestWindow : public WithQuests
{
protected:
    Ref<InterQuest> book;

    /// Makes `quest` the main quest, and sends the player's quest records to the client.
    void beginWith(const _QUEST_DATA& quest)
    {
        // The main quest must be in its slot before renew() works on the records.
        player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = quest;
        server::Quests(player).renew();
        run(0.2);
        // Drops what the client received during renewal, so that its list comes from the loop
        // below alone. An id of 0 marks an empty slot, which is not sent.
        quests->QuestClear();
        for (const _QUEST_DATA& record : player.record.QuestData)
            if (record.nQuestID != 0) player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = record});
        run(0.2);
    }
    // Tab 0 means that no tab is tapped.
    void openBook(size_t tab = 0)
    {
        Pilot::openWindow("Quest");
        book = window<InterQuest>(NGType::Quest);
        run(0.5);
        if (tab != 0) tap(book->tab.at(tab));
    }
    /// Presses `button`, and confirms the price.
    static void pay(const Ref<Button>& button)
    {
        tap(button);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(0.5);
    }
    // Returns a reference into the service's record, so a test can change it in place.
    _QUEST_DATA& recordOf(eQUESTSLOT slot) { return player.record.QuestData.at(+slot); }
    int32_t& left(eQUESTCOUNT kind) { return player.record.nQuestCount.at(+kind); }
    // Experience comes in steps of 10,000, so the player may end above `level`. The level must be
    // attainable, or the loop doesn't end.
    static void reachLevel(server::Player& player, int32_t level)
    {
        while (player.point(ePOINT::LEVEL) < level) player.addExperience(10'000);
        run(0.2);
    }
};
