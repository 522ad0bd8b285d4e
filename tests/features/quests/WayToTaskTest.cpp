/*
 * Checks where a tap on the main quest in the tracker leads: to a page, to auto play, to a message
 * or to a dialogue. ask() adds a quest with one mission to the tables and makes it the main quest;
 * the test then touches the tracker and looks at the open window or the character's behaviour. The
 * fixture also collects logged errors, so a test can demand that the way was found without one.
 */
#include "../growth/Typing.h"
#include "engine/Log.h"
#include "features/items/InterItemUpgrade.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterDungeonWeek.h"
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterPartyDungeon.h"
#include "features/quests/InterRaidDungeon.h"
#include "hud/InterMainJoystick.h"
#include "tables/TableHelper.h"
#include "ui/TempMessage.h"
#include "ui/Windows.h"
#include "WithQuests.h"

namespace
{
using enum eQUESTTRIGGER;

/// Fixture for tests of taps on a quest in the quest tracker.
class WayToTaskTest : public WithQuestWindow
{
protected:
    std::string errors;
    // Kept as a member because the same subscriber is needed again to unsubscribe. It captures
    // `this`, so it must be removed before the fixture is gone; the destructor does that.
    const Log::Subscriber logged = [this](const std::string& text, const std::string&, Log::Type type) {
        if (type == Log::Type::Error) errors += text + "\n";
    };

    WayToTaskTest()
    {
        MessageBox::Inst();
        reachLevel(player, 35);
        run(8); // the level-up effect ends
        // Subscribed last, so errors logged while the player is being prepared do not count.
        Log::subscribe(logged);
    }
    ~WayToTaskTest() override { Log::unsubscribe(logged); }

    // Raised before use, so the first quest gets 91001 and a later ask() in the same test gets a
    // new ID. 91000 stays free for the dialogue test.
    int32_t last = 91000;

    void ask(Mission mission)
    {
        add(++last, QUESTTYPE_EPIC, mission);
        // The old main quest is forgotten first, so that the new one takes its place.
        quests->_mainQeust = nullptr;
        tell({.nQuestID = last, .eQuestState = QUESTSTATE_REGIST});
    }
    static Ref<NGUIBehaviour> page(NGType type) { return shownWindow<NGUIBehaviour>(type); }
    static size_t messages() { return window<TempMessage>(NGType::TempMessage)->uiTableCenter->items().size(); }
};
} // namespace

TEST_F(WayToTaskTest, TapOpensPageOfQuestGoal)
{
    using Page = Ref<NGUIBehaviour>;
    // For pages without a choice: it returns 0, which equals the 0 in the table, so only the type
    // of window is tested.
    const auto all = [](const Page&) { return 0; };
    const auto inMine = [](const Page& page) { return page.as<InterDungeonNormal>()->uiDungeonEnteranceInfo->zoneid; };
    const auto forParties = [](const Page& page) { return page.as<InterPartyDungeon>()->uiPartyDungeonInfo->zoneid; };
    const auto ofTheDay = [](const Page& page) { return page.as<InterRaidDungeon>()->uiPartyDungeonInfo->zoneid; };
    const auto tab = [](const Page& page) { return int32_t(page.as<InterItemUpgrade>()->CurrentTab()); };
    const struct
    {
        const char* what;
        Mission mission;
        NGType window;
        std::function<int32_t(const Page&)> shown;
        // The zone or tab that the page must have selected. Both mines open the same window, so
        // only 401 or 402 tells them apart.
        int32_t choice;
    } cases[]{
        {"a keeper of the tower", {12, 7083, 1}, NGType::DungeonEndless, all, 0},
        {"in the easier mine", {12, 3004, 1}, NGType::DungeonNormal, inMine, 401},
        {"in the deeper mine", {12, 7013, 1}, NGType::DungeonNormal, inMine, 402},
        {"for parties", {12, 7123, 1}, NGType::PartyDungeon, forParties, 1103},
        {"of another day", {12, 7119, 1}, NGType::RaidDungeon, ofTheDay, 1252},
        {"a boss with a page of his own", {12, 7051, 1}, NGType::DungeonBossInfo, all, 0},
        {"of a guild", {12, 3001010, 1}, NGType::Guild, all, 0},
        {"promotion", {+QUESTTRIGGER_GRADEUP, 0, 1}, NGType::Receiving, all, 0},
        {"skills", {+QUESTTRIGGER_LEARN_SKILL, 0, 1}, NGType::SkillList, all, 0},
        {"smithy", {+QUESTTRIGGER_ITEM_ENCHANT, 0, 1}, NGType::ItemUpgrade, tab, InterItemUpgrade::Enchant},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        ask(each.mission);
        touch(tracker->mainQuestItem());
        run(1);
        ASSERT_TRUE(page(each.window));
        EXPECT_EQ(each.shown(page(each.window)), each.choice);
        // Opening a page must not also set the character in motion.
        EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
        // Closed before the next case, because two cases in a row expect the same window and a
        // page left open would satisfy the second one.
        NGUIManager::instance()->CloseFullMode();
        run(0.5);
    }
    EXPECT_EQ(errors, "");
}

/// Given: the quest's monster lives in the dungeons of all weekdays, of which only one is open.
TEST_F(WayToTaskTest, DailyQuestNamesOpenDungeon)
{
    // Which dungeon is open depends on the day, so no name is fixed here. The test reads it from
    // the page that the main quest opens and expects the same name on the button of a daily quest
    // with the same mission.
    const Mission ofEachDay{+QUESTTRIGGER_KILL_MONSTER_ID, 7004, 1};
    ask(ofEachDay);
    touch(tracker->mainQuestItem());
    run(1);
    const auto dungeons = page(NGType::DungeonWeek).as<InterDungeonWeek>();
    ASSERT_TRUE(dungeons);
    const std::string name = TableHelper::GetZoneName(dungeons->uiDungeonEnteranceInfo->zoneid);
    NGUIManager::instance()->CloseFullMode();

    add(++last, QUESTTYPE_DAILY, ofEachDay);
    recordOf(eQUESTSLOT::QUESTSLOT_DAILY_1) = {.nQuestID = last, .eQuestState = QUESTSTATE_REGIST};
    quests->_dailyQeust.Clear();
    tell(recordOf(eQUESTSLOT::QUESTSLOT_DAILY_1));
    openBook(1);
    const std::string note = book->uiDailyQuest->questItem[0]->btnWay->label->text();
    EXPECT_NE(note.find(name), note.npos) << note << ", not " << name;
}

TEST_F(WayToTaskTest, ReportsMissingGoalOnce)
{
    ask({+QUESTTRIGGER_KILL_MONSTER_ID, 99999, 1}); // without a table row
    touch(tracker->mainQuestItem());
    run(0.5);
    EXPECT_EQ(messages(), 1);
    run(5);
    // The first message may have vanished by now, so none or one is accepted. More would mean that
    // the report is repeated.
    EXPECT_LE(messages(), 1);
    // Sets the behaviour directly, without a tap. With a goal that cannot be found, the character
    // has to fall back to normal behaviour by itself.
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::MainQuest); // as after a tutorial
    run(3);
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
    EXPECT_EQ(errors, "");
}

TEST_F(WayToTaskTest, StartsAutoPlayInTowerOrAsksToLeave)
{
    constexpr int32_t keeper = 7083, floor = 701, grotto = 201;
    ask({+QUESTTRIGGER_KILL_MONSTER_ID, keeper, 1});
    // Travels by chat command and waits for the zone and the arrival, then five more seconds
    // before the next tap.
    const auto goTo = [&](int32_t zone) {
        type({("/warp " + std::to_string(zone)).c_str()});
        ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == zone && hasArrived(); }));
        run(5);
    };
    const auto isAuto = [] { return window<InterMainJoystick>(NGType::MainJoystick)->GetAuto(); };
    // The grotto is a dungeon without the goal, so the client must ask first and open the tower's
    // page only after the player agrees to leave.
    goTo(grotto);
    touch(tracker->mainQuestItem());
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    EXPECT_TRUE(waitFor([] { return shows(NGType::DungeonEndless); }));

    goTo(floor); // two floors below the goal
    // Auto play may be on or off after the arrival, so the test compares with this state: one tap
    // has to switch it and a second one has to switch it back.
    const bool before = isAuto();
    touch(tracker->mainQuestItem());
    EXPECT_NE(isAuto(), before);
    touch(tracker->mainQuestItem());
    EXPECT_EQ(isAuto(), before);
    EXPECT_FALSE(MessageBox::top());
}

TEST_F(WayToTaskTest, ShowsOtherDialogueForRepeatedGoal)
{
    constexpr int32_t story = 91000;
    _TABLE_Quest row{.dwID = story, .dwQuestType = +QUESTTYPE_EPIC, .dwQuestLevel = 1};
    row.QuestMission[0] = {+QUESTTRIGGER_KILL_MONSTER_ID, 7083, 1};
    // The elder is the one to talk to, although the mission itself is a kill.
    row.dwNavigationTargetIndex = elder;
    row.dwTalkStart_1 = 900;
    row.dwTalkStart_3 = 904;
    TableManager::instance()->mTableQuest.Add(story, std::move(row));
    TableManager::instance()->mTableQuestTalk.Add(
        904u, {.dwID = 904, .dwCreatureIndex = elder, .szStoryText = Term("You have been there")});
    // Sets the quest's progress to `count`, taps the quest and returns the words of the dialogue.
    // The text is read after three seconds and before it is skipped. If a quest window follows it
    // is closed, so that the next call starts from the same state.
    const auto hears = [&](int32_t count) {
        tell({.nQuestID = story, .nCount = {count}});
        touch(tracker->mainQuestItem());
        EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
        run(3);
        const std::string words = Pilot::text("InterNpcTalk.talkType0.labelTalk");
        Pilot::press("InterNpcTalk.skipButton");
        run(1);
        if (const auto offer = shownWindow<InterNpcQuest>(NGType::NpcQuest)) offer->OnClose(true);
        run(0.5);
        return words;
    };
    // A count of 1 selects dwTalkStart_3, whose entry 904 was added above, while a count of 0
    // leads to dwTalkStart_1.
    EXPECT_EQ(hears(1), "You have been there");
    EXPECT_EQ(hears(0), "Well, Lin…") << "first dialogue without progress";
}
