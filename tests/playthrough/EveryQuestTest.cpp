/*
 * Plays one quest per test, from receiving it to taking its reward. The test first looks for gaps
 * in the tables, then writes the quest record and what the quest demands straight into the
 * server's state, and after `comeBack()` picks a course by quest type. Missions are done by
 * `work()`, which chooses a way for the mission's trigger and waits until the mission counts as
 * done. Progress is read from the server's record of the player, not from the window, so a step
 * counts when the server has noted it.
 */
#include "features/events/InterActivity.h"
#include "features/events/UISeasonQuest.h"
#include "features/growth/InterReceiving.h"
#include "features/growth/UIReceiving.h"
#include "features/guild/UIGuildQuestItem.h"
#include "features/quests/InterQuest.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Items.h"
#include "packets/PacketManager.h"
#include "Playthrough.h"
#include "server/features/quests/Quests.h"
#include "server/player/Abilities.h"
#include "server/SharedState.h"
#include "tables/rows/QuestRows.h"
#include "tables/Story.h"

/// Fixture that plays one quest until its reward has been taken.
class EveryQuestTest : public Playthrough, public testing::WithParamInterface<int32_t>
{
protected:
    using enum eQUESTTYPE;
    using enum eQUESTSTATE;
    using IsDone = std::function<bool()>;

    const int32_t id = GetParam();
    // Uses `id`, as `type` and `name` use `quest`: members are initialized in the order of their
    // declaration, so keep this order. The ids come from the quest table, so the row exists.
    const _TABLE_Quest& quest = *service.tables.mTableQuest.Find(id);
    const eQUESTTYPE type = eQUESTTYPE(quest.dwQuestType);
    const testing::ScopedTrace name{__FILE__, __LINE__, quest.TitleName()}; // shown with every failure

    _QUEST_DATA* record() const
    {
        // Searched anew on each call, because records are replaced during a test. Null means that
        // the player does not have the quest.
        const auto found = std::ranges::find(player.record.QuestData, id, &_QUEST_DATA::nQuestID);
        return found == player.record.QuestData.end() ? nullptr : &*found;
    }
    bool is(eQUESTSTATE state) const { return record() && record()->eQuestState == state; }
    // A quest whose record has gone counts as over. The same is true before `receive()`, so ask
    // this after the quest was received.
    bool isOver() const { return !record() || is(QUESTSTATE_COMPLETE); }
    eQUESTTYPE typeOf(const _QUEST_DATA& other) const
    {
        const auto* const row = player.service.tables.mTableQuest.Find(other.nQuestID);
        return row ? eQUESTTYPE(row->dwQuestType) : QUESTTYPE_NONE;
    }

    // ---- Receiving the quest
    /// Makes the quest available to the player.
    void receive()
    {
        constexpr int32_t allAreOpen = 31;
        const int32_t lastOfTheStory = Story(service.tables).quests().back()->dwID;
        const auto asksFor = static_cast<eQUESTTRIGGER>(quest.QuestMission[0]._dwClearType);
        const bool needsOthers =
            type == QUESTTYPE_DAILY_POINT_REWARD || asksFor == eQUESTTRIGGER::QUESTTRIGGER_CLEAR_QUEST_TYPE;
        const bool isForGuilds = type == QUESTTYPE_MUNPA || asksFor == eQUESTTRIGGER::QUESTTRIGGER_MUNPA;
        // Takes the highest of the demands: a quest of level 12 that depends on other quests gives
        // max(12, 31, 1) = 31.
        reach(std::max({quest.dwQuestLevel, needsOthers ? allAreOpen : 1, isForGuilds ? guilds : 1}));
        if (isForGuilds) found({});
        if (asksFor == eQUESTTRIGGER::QUESTTRIGGER_LEARN_SKILL) forgetSkills();
        auto& quests = player.record.QuestData;
        // Puts the story at its last quest. This comes before `renew()`, which works on the record
        // as it is then.
        if (type != QUESTTYPE_EPIC) quests[+eQUESTSLOT::QUESTSLOT_EPIC] = {.nQuestID = lastOfTheStory};
        server::Quests(player).renew();
        // If `renew()` chose another quest of this type instead, that one gives up its slot. If
        // there is none, nothing is replaced and `record()` stays null.
        const auto other = std::ranges::find(quests, type, [this](const auto& each) { return typeOf(each); });
        if (!record() && other != quests.end()) *other = {.nQuestID = id};
        // A scroll names its quest in `dwItemTypevalue`. `playScroll()` needs one in the
        // inventory.
        if (type == QUESTTYPE_ITEM)
            for (const auto* scroll :
                 service.tables.Query("dwItemType = {0} and dwItemTypevalue = {1}", service.tables.mTableItem,
                                      +eITEMTYPE::ITEMTYPE_QUESTSCROLL, id))
                player.give(scroll->dwID);
    }
    /// Removes all skills except the first.
    void forgetSkills() const
    {
        _USER_DATA& record = player.record;
        record.PassiveData = {};
        std::fill(record.SkillData.begin() + 1, record.SkillData.end(), _SKILL_DATA());
        // The decks must not name skills that were just removed, so they keep the first skill and
        // nothing else.
        for (_DECK_DATA& deck : record.DeckData) deck.nEquipSkill = {record.SkillData[0].nSkillID};
    }
    /// Opens the window that shows the quest.
    void openPage() const
    {
        // The first name is the window, the others are buttons to press in this order. A weekly
        // season quest opens `SeasonPass`, then presses `tabs1`, then the inner `tabs1`. Types
        // that are played without `openPage()`, such as `QUESTTYPE_EPIC`, have no entry.
        static const std::map<eQUESTTYPE, std::vector<std::string>> ways{
            {QUESTTYPE_ITEM, {"Quest", "InterQuest.tab3"}},
            {QUESTTYPE_DAILY, {"Quest", "InterQuest.tab1"}},
            {QUESTTYPE_WEEKLY, {"Quest", "InterQuest.tab2"}},
            {QUESTTYPE_DAILY_REWARD, {"Quest", "InterQuest.tab1"}},
            {QUESTTYPE_WEEKLY_REWARD, {"Quest", "InterQuest.tab2"}},
            {QUESTTYPE_MAIN_REWARD, {"Quest", "InterQuest.tab0"}},
            {QUESTTYPE_MUNPA, {"Guild", "InterGuild.uiGuild.toggle1"}},
            {QUESTTYPE_DAILY_POINT, {"Activity"}},
            {QUESTTYPE_DAILY_POINT_REWARD, {"Activity"}},
            {QUESTTYPE_SEASON_DAILY, {"SeasonPass", "InterSeasonPass.tabs1"}},
            {QUESTTYPE_SEASON_WEEKLY, {"SeasonPass", "InterSeasonPass.tabs1", "InterSeasonPass.uiSeasonQuest.tabs1"}}};
        const auto way = ways.find(type);
        require(way != ways.end(), "Nobody knows which window shows it");
        closeWindows();
        Pilot::openWindow(way->second[0]);
        run(1);
        for (size_t i = 1; i < way->second.size(); ++i) Pilot::press(way->second[i]);
        run(1);
        // The page may open at any chapter, so the loop goes left until the button no longer
        // works, and the count starts from there: chapter 3 takes two presses to the right.
        if (type != QUESTTYPE_MAIN_REWARD) return;
        while (Pilot::tryPress("InterQuest.uiMainQuest.btnLeft")) run(0.3);
        for (int32_t chapter = 1; chapter < quest.dwMainQuestGroup; ++chapter)
            Pilot::press("InterQuest.uiMainQuest.btnRight");
    }
    // The overloads let `line()` search rows of different classes in the same way. 0 stands for a
    // row that shows no quest.
    static int32_t questOf(const UIQuestDetails& row) { return row._qData ? row._qData->QuestID : 0; }
    static int32_t questOf(const UIQuestRewardItem& row) { return row.QuestID(); }
    static int32_t questOf(const SeasonQuestItem& row) { return row.questinfo ? row.questinfo->QuestID : 0; }
    static int32_t questOf(const UIActivityItem& row) { return row.slotIndex < 0 ? 0 : row.quest().nQuestID; }
    /// Returns the row of the quest in the open window. Throws std::runtime_error if there is none.
    template <class Row> Ref<Row> line() const
    {
        for (const auto& row : UIRoot::find()->object()->getAllBelow<Row>())
            if (questOf(*row) == id) return row;
        throw std::runtime_error("The window does not show it");
    }
    void accept()
    {
        openPage();
        tap(line<UIQuestDetails>()->btnStart);
        require(!is(QUESTSTATE_NONE), "He cannot accept it");
        closeWindows();
    }
    void takeReward()
    {
        openPage();
        // The types differ in the class of their row and in the button. For
        // `QUESTTYPE_DAILY_POINT_REWARD` the icon of the reward itself is tapped.
        switch (type) {
        case QUESTTYPE_DAILY_POINT: tap(line<UIActivityItem>()->buttonReward); break;
        case QUESTTYPE_DAILY_POINT_REWARD: tap(line<UIActivityItem>()->iconSlot[0]); break;
        case QUESTTYPE_SEASON_DAILY:
        case QUESTTYPE_SEASON_WEEKLY: tap(line<SeasonQuestItem>()->btnRecive); break;
        case QUESTTYPE_DAILY_REWARD:
        case QUESTTYPE_WEEKLY_REWARD:
        case QUESTTYPE_MAIN_REWARD: tap(line<UIQuestRewardItem>()->_btnRecive); break;
        default: tap(line<UIQuestDetails>()->btnReward);
        }
        run(1);
        require(isOver(), "The reward does not come");
    }

    // ---- Missions
    /// Plays the quest automatically until `isDone` returns true, by tapping its item `line` in the quest tracker. Throws
    /// std::runtime_error on a timeout.
    void follow(const std::string& line, const IsDone& isDone)
    {
        playUntil(isDone, "It takes too long", 900, "InterQuickQuest.uiQuickQuest." + line + ".OnClick");
    }
    const _TABLE_POSITION& placeOf(int32_t creature)
    {
        const auto places = service.tables.Query("npcID1 = {0}", service.tables.mTablePosition, creature);
        if (places.empty()) throw std::runtime_error("No row of tb_mobile_position has " + nameOf(creature));
        return *places[0];
    }
    /// Throws std::runtime_error if the game tables lack a reward of the quest, or the position of one of its NPCs or monsters.
    /// Called first, because such a fault could otherwise show only as a timeout.
    void seeThatAllAreSomewhere()
    {
        for (const auto& reward : quest.Reward)
            if (reward._dwReardID && !service.tables.mTableQuestReward.Find(reward._dwReardID))
                throw std::runtime_error("No row of tb_mobile_quest_reward is " + std::to_string(reward._dwReardID));
        for (const int32_t who : {quest.dwNavigationTargetIndex, quest.dwRewordTagetindex})
            if (who) placeOf(who);
        // For this trigger `_dwValue` is a creature. For others it can be a quest type or a zone
        // type, which has no position to look up.
        for (const auto& mission : quest.QuestMission)
            if (mission._dwClearType == +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID) placeOf(mission._dwValue);
    }
    // Does what the zone of the prey calls for: gathering in a collect dungeon, whole visits to
    // other dungeons, and on a field walking there and fighting automatically until `isDone`
    // returns true.
    void hunt(int32_t prey, const IsDone& isDone)
    {
        const _TABLE_POSITION& place = placeOf(prey);
        const _TABLE_ZONE& zone = *service.tables.mTableZone.Find(place.nZone_Number);
        if (zone.dwZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON) return gather(zone, prey, isDone);
        if (zone.dwZoneType != eZONETYPE::ZONETYPE_FIELD) return clear(zone, isDone);
        while (!isDone()) {
            // Both waits below also end when the character dies, seen by a higher count than at
            // the start of the round. The next round then travels again.
            const int falls = deaths();
            // A reference, so that `isThere` sees the position change. The distance ignores
            // height: 3 off in x and 2 off in z make about 3.6, which is near enough.
            const auto& at = player.record.Pos;
            const auto isThere = [&] {
                return at.nZone == zone.dwID &&
                       std::hypot(at.vPos.x - place.fCoordinate01X, at.vPos.z - place.fCoordinate01Z) < 4;
            };
            travel(zone.dwID, UIMapLocal::AreaDataType::Monster, prey);
            playUntil([&] { return isThere() || deaths() > falls; }, "\"Go there\" does not lead there", 300);
            setAuto(true);
            playUntil([&] { return isDone() || deaths() > falls; }, "It takes too long", 3600);
        }
        setAuto(false);
    }
    void gather(const _TABLE_ZONE& valley, int32_t herb, const IsDone& isDone)
    {
        enter(valley);
        while (!isDone()) {
            playUntil([&] { return static_cast<bool>(entities->FindTblID(herb)); }, "There is nothing to gather", 60);
            const auto plant = entities->FindTblID(herb);
            entities->_MyChar->MoveToPos(plant->entityGO->worldPosition(), true);
            // `plant` turns empty when the client removes the entity, which is taken as the sign
            // that it was gathered.
            playUntil([&] { return !plant; }, "He cannot gather", 60);
            run(1);
        }
        leave(valley);
    }
    /// Completes quests of the type `others` until `isDone` returns true. Does not play them, because they have tests of their
    /// own.
    void finish(eQUESTTYPE others, const IsDone& isDone)
    {
        server::Quests quests(player);
        // Returns true if it brought one quest to its reward. `Quests` refuses by exception, so a
        // refused quest leads on to the next record.
        const auto finishOne = [&](const _QUEST_DATA& other) {
            const int32_t number = other.nQuestID;
            try {
                if (typeOf(other) != others) return false;
                if (other.eQuestState == QUESTSTATE_NONE) quests.accept(number);
                quests.finish(number);
                quests.reward(number);
                return true;
            } catch (const server::Refusal&) { // completed, or the level is too low
                return false;
            }
        };
        // After each success `isDone` is asked again. When no record can be finished, a day passes
        // and `renew()` is called for new quests, for at most 19 days.
        for (int days = 0; !isDone();) {
            if (std::ranges::any_of(player.record.QuestData, finishOne)) continue;
            require(++days < 20, "It does not count others");
            service.setNow(service.now() + TimeSpan::days(1));
            quests.renew();
        }
    }
    void clear(const _TABLE_ZONE& dungeon, const IsDone& isDone)
    {
        for (int visits = 1; !isDone(); ++visits) {
            require(visits < 4, "He does not meet him there");
            enter(dungeon);
            fight(dungeon);
            leave(dungeon);
        }
    }
    /// Gives the character the items for the next promotion, and promotes it.
    void rise()
    {
        // Looks for the grade above the present one: grade 2 asks for 3. If there is no such
        // grade, `grade` is null and the next line ends the test.
        const auto* const grade =
            server::gradeUp(service.tables, player.record.eClass, player.point(ePOINT::GRADE) + 1);
        require(grade, "Nobody can rise higher");
        for (const auto& [id, count] : grade->_srcItem)
            if (count > 0) player.give(id, count);
        player.send(_PACKET_SEND_INVENTORY_INFO{.ItemData = player.record.ItemData});
        run(1);
        Pilot::openWindow("Receiving");
        run(1);
        tap(window<InterReceiving>(NGType::Receiving)->receiving->btnReceiving);
        run(1);
    }
    /// Enters the first dungeon of the type `kind`, fights there unless `isDone` already returns true, and leaves the dungeon.
    void visit(eZONETYPE kind, const IsDone& isDone)
    {
        const auto& zone = *service.tables.Query("dwZoneType = {0}", service.tables.mTableZone, +kind).at(0);
        enter(zone);
        if (!isDone()) fight(zone);
        leave(zone);
    }
    void work(const _TABLE_Quest::_Mission& mission, const IsDone& isDone)
    {
        using enum eQUESTTRIGGER;
        using enum eZONETYPE;
        constexpr int32_t boar = 3001, bandit = 3002, herb = 4001, gold = 1401, bristles = 4005, firstPassive = 20'101;
        switch (eQUESTTRIGGER(mission._dwClearType)) {
        case QUESTTRIGGER_KILL_MONSTER_ALL: return hunt(boar, isDone);
        case QUESTTRIGGER_KILL_MONSTER_ID: return hunt(mission._dwValue, isDone);
        case QUESTTRIGGER_COUNT_DUNGEON_COLLECT: return hunt(herb, isDone);
        case QUESTTRIGGER_DRINK_POTION:
            // The condition has a side effect: whenever it is asked, health is cut to 60 at most,
            // so that the character needs potions while it fights. 300 becomes 60, and 45 stays
            // 45.
            return hunt(bandit, [&] {
                player.point(ePOINT::HP) = std::min(player.point(ePOINT::HP), 60);
                return isDone();
            });
        case QUESTTRIGGER_GRADEUP: return rise();
        case QUESTTRIGGER_LEARN_SKILL: {
            // Skill ids begin with the class: for class 2, the passive skill is 2,000,000 + 20,101
            // = 2,020,101.
            const int32_t own = +player.record.eClass * 1'000'000;
            packets().Send_ReqPassiveLearn({}, own + firstPassive, 0);
            for (const int32_t active : {10'201, 10'301}) {
                run(1);
                packets().Send_ReqSkillLearn({}, own + active, 0);
            }
            return;
        }
        case QUESTTRIGGER_CLEAR_QUEST_TYPE: return finish(eQUESTTYPE(mission._dwValue), isDone);
        case QUESTTRIGGER_ENTER_DUNGEON: return visit(eZONETYPE(mission._dwValue), isDone);
        case QUESTTRIGGER_CLEAR_DUNGEON_SCHEDULE: return visit(ZONETYPE_SCHEDULE_DUNGEON, isDone);
        case QUESTTRIGGER_CLEAR_DUNGEON_ENDLESS: return visit(ZONETYPE_ENDLESS_DUNGEON, isDone);
        case QUESTTRIGGER_CLEAR_DUNGEON_GOLD: return visit(ZONETYPE_GOLD_DUNGEON, isDone);
        case QUESTTRIGGER_CLEAR_DUNGEON_EXP: return visit(ZONETYPE_EXP_DUNGEON, isDone);
        case QUESTTRIGGER_BUY: return packets().Send_ReqItemBuy({}, gold, 1, 0, 0);
        // Relies on the guild that `receive()` founded for this trigger.
        case QUESTTRIGGER_MUNPA: return packets().Send_ReqAttendMunpa({}, guild().id);
        case QUESTTRIGGER_SOCIALPOINT_SEND:
            service.sharedState->friendships.push_back(
                {.players = {player.record.dwPlayerID, mei.record.dwPlayerID}, .isMutual = true});
            return packets().Send_ReqFriendGift({}, mei.record.dwPlayerID);
        case QUESTTRIGGER_ITEM_ENCHANT: {
            const int32_t weapon = player.record.DeckData[0].nEquipItem[0], with = player.give(bristles, 50).nSerial;
            for (int times = 0; times < mission._dwClearCount; ++times, run(1))
                packets().Send_ReqItemEnchnat({}, weapon, with, 0, 0);
            return;
        }
        case QUESTTRIGGER_ACHIEVEMENT_REWARD: {
            const auto& all = player.record.AchieveData;
            const auto due = [&] {
                return std::ranges::find(all, eACHIEVESTATE::ACHIEVESTATE_REWARD, &_ACHIEVE_DATA::eAchieveState);
            };
            // `hunt()` returns when `due()` finds an achievement with a waiting reward, so the
            // result can be used without a check afterwards.
            hunt(boar, [&] { return due() != all.end(); });
            return packets().Send_ReqAchiveReward({}, due()->nAchieveID);
        }
        default: throw std::runtime_error("Nobody knows how to do this");
        }
    }
    void work()
    {
        for (size_t i = 0; i < quest.QuestMission.size(); ++i) {
            const auto& mission = quest.QuestMission[i];
            if (!mission._dwClearType) continue;
            // Either the whole quest waits for its reward, or this mission has its count, such as
            // 3 of 3. The record must exist, since it is used without a check.
            const auto isDone = [&] { return is(QUESTSTATE_REWARD) || record()->nCount[i] >= mission._dwClearCount; };
            work(mission, isDone);
            // Some ways only send a request and return at once, so the count may follow a little
            // later.
            playUntil(isDone, "It does not count", 5);
        }
    }

    // ---- Quests of villagers
    void talkTo(int32_t who, const IsDone& isDone)
    {
        constexpr int32_t village = 101;
        travel(village, UIMapLocal::AreaDataType::Npc, who);
        // The villager may be missing, too far away or covered at first, so each round looks again
        // until the time on the real clock is up.
        for (const double end = Time::real() + 150; !isDone(); run(0.5)) {
            require(Time::real() < end, "Nobody talks with him");
            const auto npc = entities->GetEntityFromNPC_ID(who);
            if (answer() || !npc || !entities->_MyChar->distanceCheck(npc->entityGO->worldPosition(), 9)) continue;
            for (const float height : {1.0f, 0.4f, 1.7f}) { // parts of the villager may be covered
                const Vec3 place = npc->entityGO->worldPosition() + Vec3(0, height, 0);
                const auto pixel = Camera::main()->toScreen(place);
                // Skips points outside the view, and points where something else would take the
                // touch.
                if (!pixel || Touch::objectAt(*pixel)) continue;
                touch(place);
                break;
            }
        }
    }
    // The quest begins and ends in a conversation, with different villagers if the two indexes
    // differ. Between them the missions are done.
    void playEvent()
    {
        talkTo(quest.dwNavigationTargetIndex, [this] { return is(QUESTSTATE_REGIST); });
        work();
        talkTo(quest.dwRewordTagetindex, [this] { return isOver(); });
    }
    void playStory()
    {
        follow("mainQuestItem", [this] { return !is(QUESTSTATE_NONE); });
        run(0.5); // until the client has received it
        // Some story quests need the player's own actions. For these, the line in the tracker
        // leads to a full-screen page, which is closed before the missions are done. The others
        // run on by `follow()` alone.
        if (is(QUESTSTATE_REGIST) && QuestManager::instance()->_mainQeust->IsForPlayer()) {
            playUntil([] { return NGUIManager::instance()->IsFullMode(); }, "Its line leads to no page", 30,
                      "InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
            closeWindows();
            work();
        }
        closeWindows(); // opened by a tutorial
        follow("mainQuestItem", [this] { return isOver(); });
    }
    void playScroll()
    {
        // `zone` is a reference and follows the character, `home` is a copy. Comparing them shows
        // that the quest has moved him.
        const int32_t& zone = player.record.Pos.nZone;
        const int32_t home = zone;
        openPage();
        tap(UIRoot::find()->object()->getBelow<UISubQuestItem>()->goSubQuestItem);
        Pilot::press("InterQuest.uiSubQuest.btnQuestStart");
        playUntil([&] { return is(QUESTSTATE_REGIST) && zone != home; }, "It does not begin", 60);
        follow("subQuestItem", [this] { return isOver(); });
        // The quest may be over before the character has left, so the test also waits for the way
        // back.
        playUntil([&] { return isIn(home); }, "No way out", 60);
    }
};

TEST_P(EveryQuestTest, CanBeCompleted)
{
    seeThatAllAreSomewhere();
    receive();
    switch (type) {
    case QUESTTYPE_DAILY_REWARD:
    case QUESTTYPE_WEEKLY_REWARD:
    case QUESTTYPE_MAIN_REWARD:
    case QUESTTYPE_ZONE_REWARD:
    case QUESTTYPE_DAILY_POINT_REWARD: // depends on other completed quests
        // The quests that these depend on are not played. The state is set by hand, and what
        // remains to be tested is taking the reward. `receive()` must have made a record by now.
        record()->eQuestState = QUESTSTATE_REWARD;
        break;
    default: break;
    }
    // Comes after the direct changes to the record above, and before the first window is opened.
    comeBack();
    switch (type) {
    case QUESTTYPE_EPIC: return playStory();
    case QUESTTYPE_EVENT: return playEvent();
    case QUESTTYPE_ITEM: return playScroll();
    case QUESTTYPE_WEEKLY:
        accept();
        follow("weeklyQuestItem", [this] { return is(QUESTSTATE_REWARD); });
        return takeReward();
    case QUESTTYPE_DAILY:
    case QUESTTYPE_MUNPA:
        accept();
        work();
        return takeReward();
    // No button is tapped for this reward: it has to come by itself.
    case QUESTTYPE_ZONE_REWARD: return playUntil([this] { return isOver(); }, "The reward does not come", 20);
    case QUESTTYPE_DAILY_POINT:
    case QUESTTYPE_SEASON_DAILY:
    // These are worked on without `accept()`, unlike daily quests.
    case QUESTTYPE_SEASON_WEEKLY: work(); [[fallthrough]];
    default: return takeReward();
    }
}
/// Leaves out the quest types 14 and 15, which lead back to a running fight, and 20, which only tells a story.
INSTANTIATE_TEST_SUITE_P(All, EveryQuestTest,
                         testing::ValuesIn(numbersOf("tb_mobile_quest WHERE dwQuestType NOT IN (14, 15, 20)")),
                         testing::PrintToStringParamName());
