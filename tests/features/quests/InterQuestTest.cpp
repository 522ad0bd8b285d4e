/*
 * Drives the quest window, the tracker and the dialogues around them with taps and key presses,
 * while a server in the same process keeps the player's record. A test typically writes a quest
 * record with beginWith, acts through the windows or calls server::Quests directly, and lets time
 * pass with run or waitFor. It then checks what is shown, and often also the client's QuestManager
 * or the server's player.record. Those two copies agree only after messages have been exchanged,
 * so checks need to come after some time has passed. Story order, unlock levels and rewards come
 * from the sample tables.
 */
#include "features/quests/InterQuest.h"
#include "../../SampleIds.h"
#include "../../server/Beside.h"
#include "core/StringMng.h"
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterQuestAZMessage.h"
#include "features/quests/InterQuestResult.h"
#include "features/quests/InterTutorial.h"
#include "player/Creatures.h"
#include "player/UserItems.h"
#include "server/world/Dungeons.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/Story.h"
#include "ui/MessagePopup.h"
#include "WithQuests.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/BalloonText.h"
#include "world/overhead/UIEntityText.h"

namespace
{
// firstZone is a key of _clearQeust, the client's records of completed zones. travelScroll is an
// item id, compared both with the icon in the result window and with the bag in the server's
// record.
constexpr int32_t sparks = 1002, firstZone = 1901, travelScroll = 36;

// The helpers look things up at the moment of the call and store nothing, so they stay correct
// when the window rebuilds its list in the middle of a test.
class InterQuestTest : public WithQuestWindow
{
protected:
    // Collects the rows from the table on each call. A returned row can be outdated once
    // UpdateData has rebuilt the list, which is why several tests wrap zones() in a lambda instead
    // of keeping its result.
    std::vector<Ref<UIMainQuestListItem>> zones() const
    {
        std::vector<Ref<UIMainQuestListItem>> zones;
        for (const auto& row : book->uiMainQuest->uiTable->items()) zones.push_back(row->get<UIMainQuestListItem>());
        return zones;
    }
    static bool isOpen(const Ref<UIMainQuestListItem>& zone) { return zone->subTable->object()->isActive(); }
    /// Simulates `count` herbs gathered today.
    void gather(int32_t count)
    {
        server::Dungeons records(player);
        const _TABLE_ZONE& place = *service.tables.mTableZone.Find(valley);
        records.enter(place); // creates the record
        // count is a copy, so the loop can use it up. With zero, only the record made by enter
        // remains.
        for (; count > 0; --count) records.use(place);
    }
    /// Tries to close the window that shows the reward for a completed zone. Returns whether this was possible.
    static bool goesOnAfterResult() { return Pilot::tryPress("InterQuestResult.btnContinue"); }
    // Reads the server's record, so a change here proves that the item was really given and not
    // just displayed.
    static int32_t countOf(const server::Player& player, int32_t item)
    {
        return static_cast<int32_t>(GetItemData_ItemCount(player.record, item));
    }
};
} // namespace

TEST_F(InterQuestTest, UnlocksTabsByProgress)
{
    MessageBox::Inst();
    beginWith({.nQuestID = letter});
    openBook();
    // Returns the state of the tabs in order, so one comparison covers them all and a failure
    // prints which position differs.
    const auto opened = [&] {
        std::vector<bool> opened;
        for (const auto& tab : book->tab) opened.push_back(tab->isEnabled());
        return opened;
    };
    EXPECT_EQ(opened(), (std::vector{true, false, false, false}));
    EXPECT_FALSE(MessageBox::top());
    // The tap goes to the limit object, not to the tab. The check before it makes sure that the
    // message is a result of this tap.
    tap(book->limit[0]);
    EXPECT_TRUE(MessageBox::top()) << "explains when the tab unlocks";
    Pilot::press("MessagePopup.buttonDatas0.button");

    // Close the window before changing quest and level, so that the next opening has to work out
    // the locks anew.
    book->OnClose(false);
    beginWith({.nQuestID = letter, .eQuestState = QUESTSTATE_REGIST});
    own->info->nLevel = 30;
    openBook();
    // An accepted first quest and level 30 open the tabs at index 1 and 3. The tab at index 2
    // stays locked.
    EXPECT_EQ(opened(), (std::vector{true, true, false, true}));
    tap(book->tab[1]);
    EXPECT_TRUE(book->uiDailyQuest->object()->isActive());
    EXPECT_FALSE(book->uiMainQuest->object()->isActive());

    // The selected tab can be locked for another character.
    beginWith({.nQuestID = sparks});
    // Tab 1 was selected last. With the new record the window must fall back to the story page
    // instead of showing a page that is now locked.
    book->OnOpen();
    run(0.2);
    EXPECT_TRUE(book->uiMainQuest->object()->isActive());
}

TEST_F(InterQuestTest, ShowsStoryByZones)
{
    // Zone quest 1902 is still running, so the zone before it counts as done. That gives one
    // finished zone out of two, hence the slider value of 0.5 below.
    player.record.QuestData[+eQUESTSLOT::QUESTSLOT_ZONE_CLEAR] = {.nQuestID = 1902, .eQuestState = QUESTSTATE_REGIST};
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    openBook();
    const auto story = book->uiMainQuest;
    const auto all = zones();
    ASSERT_EQ(all.size(), 2);
    EXPECT_TRUE(all[0]->clear->isOn());
    EXPECT_FALSE(isOpen(all[0]) || all[1]->clear->isOn());
    EXPECT_TRUE(isOpen(all[1])) << "current zone";
    EXPECT_EQ(story->sliderReward->value(), 0.5f) << "one of two zones";

    // Only one zone is unfolded at a time: opening the first one must fold the second.
    tap(all[0]->toggle);
    EXPECT_TRUE(isOpen(all[0]));
    EXPECT_FALSE(isOpen(all[1]));
    tap(all[1]->toggle);
    // Looks the row up again on each call, because the list is rebuilt below while a request is
    // still under way.
    const auto row = [this] { return zones().at(1)->subTable->items().at(0)->get<UIMainQuestListSubItem>(); };
    ASSERT_TRUE(row()->objRun->object()->isActive());
    // The delay keeps the reply to the cancel request away until UpdateData has run. Without it,
    // the reply could arrive before the list is rebuilt and the test would miss this case.
    service.lag = 1;
    MessageBox::Inst();
    tap(row()->objRun);
    Pilot::press("MessagePopup.buttonDatas1.button");
    story->UpdateData(); // rebuilds the list item before the reply
    run(2);
    // Back to no delay, so the rest of the test gets its replies without extra waiting.
    service.lag = 0;
    run(1);
    EXPECT_FALSE(row()->objRun->object()->isActive());
    // Check both sides: the client's quest and the server's record must each have left the
    // accepted state.
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_NONE);
    EXPECT_EQ(player.record.QuestData[0].eQuestState, QUESTSTATE_NONE);

    // At the first zone of the next chapter, all zones of this chapter are complete.
    _TABLE_Quest next{.dwID = 90060, .dwQuestType = +QUESTTYPE_EPIC};
    // Chapter 2, zone 1 is the first place after the two zones of the sample chapter, so the
    // slider has to go from 0.5 to 1.
    next.dwMainQuestGroup = 2;
    next.dwZoneQuestGroup = 1;
    TableManager::instance()->mTableQuest.Add(90060, std::move(next));
    // Sets the current quest aside while the made-up one is tested. It is put back after the
    // slider check, as the sent quest belongs to another chapter.
    const auto before = std::exchange(quests->_mainQeust, nullptr);
    tell({90060});
    story->rewardItemSet();
    EXPECT_EQ(story->sliderReward->value(), 1);
    quests->_mainQeust = before;

    // The progress marks show the reward of a zone.
    EXPECT_TRUE(story->progressItem[0]->Clear->isOn() && story->progressItem[1]->Select->isOn());
    // Two zones need two marks and one line between them, so the third mark and the second line
    // stay hidden.
    EXPECT_FALSE(story->progressItem[2]->object()->isActive() || story->line[1]->isActive());
    tap(story->progressItem[1]->btn);
    ASSERT_TRUE(story->PopupWnd->object()->isActive());
    EXPECT_EQ(story->PopupWnd->icon[0]->tblItem->dwID, 10002);
    tap(story->PopupWnd->btnContinue);
    EXPECT_FALSE(story->PopupWnd->object()->isActive());
    // Opens the panel a second time to close it with the Back key, which must not close the page
    // behind it as well.
    tap(story->progressItem[1]->btn);
    Finger::key(Key::Back);
    EXPECT_FALSE(story->PopupWnd->object()->isActive());
    EXPECT_TRUE(story->object()->isActive()) << "Back key closes only the topmost panel";
    _TABLE_Quest barren;
    barren.dwMainQuestGroup = 99; // its zone has no reward
    // Feeds the mark a quest without a matching reward. The panel must still open, but with its
    // icon hidden rather than showing the item from the previous tap.
    story->progressItem[0]->SetData(barren);
    tap(story->progressItem[0]->btn);
    EXPECT_TRUE(story->PopupWnd->object()->isActive());
    EXPECT_FALSE(story->PopupWnd->icon[0]->object()->isActive());
}

// Covers the whole way from a finished quest through cancelling to a fresh start, and checks that
// no old progress comes back.
TEST_F(InterQuestTest, CancelledQuestStartsAgain)
{
    MessageBox::Inst();
    reachLevel(player, 5);
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REWARD, .nCount = {3}});
    const auto row = tracker->mainQuestItem();
    EXPECT_TRUE(row->objComplete->isActive());
    openBook();
    // Only opens the question about cancelling. The caller answers it: buttonDatas2 keeps the
    // quest, buttonDatas1 cancels it.
    const auto giveUp = [this] {
        tap(zones().at(1)->subTable->items().at(0)->get<UIMainQuestListSubItem>()->objRun);
        run(0.5);
    };
    giveUp();
    Pilot::press("MessagePopup.buttonDatas2.button");
    run(0.5);
    EXPECT_TRUE(row->objComplete->isOn()) << "progress is kept";
    giveUp();
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_FALSE(row->objComplete->isOn());
    book->OnClose(false);

    // Opens the offer directly with the reset quest, so the test needs no walk to the NPC.
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true)->OnOpen(quests->_mainQeust);
    run(0.5);
    Pilot::press("InterNpcQuest.btnAccept");
    // The condition is also the action: it is tried again until the button of the result window
    // can be pressed, and then the wait ends.
    EXPECT_TRUE(waitFor(&goesOnAfterResult, 8));
    run(0.5);
    // A quest without progress shows an empty count, not "0/3".
    EXPECT_EQ(row->labelCount->text(), "");
    EXPECT_TRUE(shows(NGType::QuestAZMessage)) << "start of a new zone";
    // The question about travelling must wait until the zone message has gone, so that the two
    // never cover each other. The next checks follow this order.
    EXPECT_FALSE(MessageBox::top());
    ASSERT_TRUE(waitFor([] { return bool(MessageBox::top()); }, 5));
    EXPECT_FALSE(shows(NGType::QuestAZMessage));
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "Do you want to go to Crane Valley?");
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(4001));
    run(0.3);
    // Counting starts at zero again. One defeated creature gives "1/3", although the cancelled
    // quest had already reached 3.
    EXPECT_EQ(row->labelCount->text(), "1/3");
}

TEST_F(InterQuestTest, AcceptedQuestOpensPageWithoutFieldWindows)
{
    constexpr int32_t finishOneOfTheDay = 1006;
    reachLevel(player, 6);
    beginWith({.nQuestID = finishOneOfTheDay});
    NGUIManager::instance()->GetUI<InterNpcQuest>(NGType::NpcQuest, true)->OnOpen(quests->_mainQeust);
    run(0.5);
    Pilot::press("InterNpcQuest.btnAccept");
    // Both waits depend on their order. The page may open only after the result has been closed,
    // so the first wait must succeed before the second one means anything.
    ASSERT_TRUE(waitFor(&goesOnAfterResult, 8)) << "result must show before the page opens";
    ASSERT_TRUE(waitFor([] { return shows(NGType::Quest); }, 3));
    EXPECT_FALSE(shows(NGType::MainMenu));
}

// Checks that the client takes over the server's state after a reconnect, even if it never
// received the answer to the cancellation.
TEST_F(InterQuestTest, CancelledQuestStopsAfterReconnect)
{
    constexpr int32_t fiveBoars = 1003;
    reachLevel(player, 2);
    beginWith({.nQuestID = fiveBoars, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    // Starts the quest, so that there is a running behaviour which the cancellation has to stop.
    touch(tracker->mainQuestItem());
    openBook();
    const auto row = [this] { return zones().at(0)->subTable->items().at(2)->get<UIMainQuestListSubItem>(); };
    ASSERT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::MainQuest);
    server::Quests(player).cancel(fiveBoars); // the reply is lost with the connection
    service.dropConnections();
    // The quest pointer is tested first because it can be empty while the client is loading the
    // record again.
    ASSERT_TRUE(waitFor([&] { return quests->_mainQeust && quests->_mainQeust->eQuestState == QUESTSTATE_NONE; }));
    run(0.5);
    EXPECT_FALSE(row()->objRun->object()->isActive());
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
    // The tracker offers the quest as a new one, which shows that its row was updated too and not
    // just the quest data.
    EXPECT_EQ(tracker->mainQuestItem()->labelBrief->text(), "Touch to start");
}

TEST_F(InterQuestTest, TrackerAsksToLeaveDungeonOnlyIfNeeded)
{
    MessageBox::Inst();
    reachLevel(player, 5);
    Pilot::goTo(valley);
    // Wait for both sides: the server must have recorded the new zone and the client must have
    // finished arriving before the tracker is touched.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); }));
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    touch(tracker->mainQuestItem());
    EXPECT_FALSE(MessageBox::top()) << "quest goal is in this dungeon";
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::MainQuest);

    // Stop the running quest first. A touch on a quest that is already running would end it
    // instead of asking anything.
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    // Now the target is the NPC with the reward, who is not in this dungeon, so the same touch
    // must lead to a question.
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REWARD, .nCount = {3}});
    touch(tracker->mainQuestItem());
    EXPECT_TRUE(MessageBox::top()) << "reward is outside";
}

TEST_F(InterQuestTest, ClosedDungeonEndsTravel)
{
    MessageBox::Inst();
    reachLevel(player, 5);
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    // Uses up the herbs of the day. Ten is the limit here: the test below gathers eight and has
    // two left.
    gather(10);
    touch(tracker->mainQuestItem());
    Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
    // The character walks to the dungeon, and this second message appears when it cannot go in.
    ASSERT_TRUE(waitFor([] { return bool(MessageBox::top()); }));
    Pilot::press("MessagePopup.buttonDatas0.button");
    // Waits long enough to notice a second attempt. If the quest kept running, the character would
    // try the entrance again and the message would return.
    run(10);
    EXPECT_FALSE(MessageBox::top());
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
}

// Plays the story on its own through several quests up to lastOne, with no daily quest to be had
// on the way.
TEST_F(InterQuestTest, StoryContinuesWithoutDailyQuests)
{
    constexpr int32_t lastOne = 1007, aboutWork = 3; // tutorial key
    recordOf(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1902, .eQuestState = QUESTSTATE_REGIST};
    reachLevel(player, 5);
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    // Both copies of the tutorial state are reset, the server's and the client's, so that nothing
    // but the missing daily quest can hold the tutorial back.
    for (_USER_DATA* user : {&player.record, GameData::Inst()->_UserData.get()}) user->nTutorial.at(aboutWork) = 0;
    gather(8); // two herbs are left, and no daily quest
    left(eQUESTCOUNT::QUESTCOUNT_DAILY) = 0;
    beginWith({.nQuestID = herbs});
    const auto row = tracker->mainQuestItem();
    // Serves as condition and as player: each call makes at most one move and then reports whether
    // the last quest has been reached.
    const auto isThere = [&] {
        EXPECT_FALSE(shows(NGType::Tutorial)) << "no quest to accept";
        // A dialogue goes first. The tracker is pressed only while no dialogue, offer or zone
        // message is open and the row is not selected, because pressing a running quest would stop
        // it.
        if (shows(NGType::NpcTalk))
            Pilot::press("InterNpcTalk.OnNext");
        else if (!shows(NGType::NpcQuest) && !shows(NGType::QuestAZMessage) && !row->selectFx->isActive())
            Pilot::tryPress(
                "InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick"); // a dialogue may start at this moment
        return quests->_mainQeust->QuestID == lastOne;
    };
    // The generous limit covers several journeys. On failure the message names the quest and the
    // state in which the story got stuck; the plus prints the state as a number.
    EXPECT_TRUE(waitFor(isThere, 120)) << quests->_mainQeust->QuestID << ", " << +quests->_mainQeust->eQuestState;
    EXPECT_TRUE(tracker->uiQuickQuest->weeklyQuestItemInfo->isOn());
}

TEST_F(InterQuestTest, FinishedStoryShowsDailyAndWeeklyQuests)
{
    constexpr int32_t lin = 2001;
    // Taken from the story itself, so the test still uses the final quest when quests are added to
    // the tables.
    const int32_t lastOne = Story(service.tables).quests().back()->dwID;
    recordOf(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1905, .eQuestState = QUESTSTATE_COMPLETE};
    beginWith({.nQuestID = lastOne, .eQuestState = QUESTSTATE_COMPLETE}); // also after losing a level
    // NPCs appear some time after the zone has loaded, and the position below is read from this
    // entity.
    ASSERT_TRUE(waitFor([this] { return static_cast<bool>(entities->GetEntityFromNPC_ID(lin)); }));
    // Places the character two units in front of the NPC, near enough for a dialogue to start by
    // itself if there were one.
    own->SetPos(entities->GetEntityFromNPC_ID(lin)->entityGO->worldPosition() + Vec3(0, 0, -2), {}, true);
    run(5);
    EXPECT_FALSE(own->entityText->balloonMySelf->object()->isActive()) << "NPC has no further dialogue";
    EXPECT_FALSE(tracker->mainQuestItem()->isActive());
    EXPECT_TRUE(tracker->uiQuickQuest->dailyQuestItemInfo->isOn() &&
                tracker->uiQuickQuest->weeklyQuestItemInfo->isOn());
}

// Checks the order after the final reward: result window, tutorial, last words of the NPC, and
// only then the page with further quests.
TEST_F(InterQuestTest, LastWordsComeBeforeDailyQuests)
{
    constexpr int32_t lin = 2001, whatComesNext = 12; // tutorial key
    const _TABLE_Quest& last = *Story(service.tables).quests().back();
    recordOf(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1905, .eQuestState = QUESTSTATE_REGIST};
    // Zero in both copies makes the tutorial due again, as the test waits for it below.
    for (_USER_DATA* user : {&player.record, GameData::Inst()->_UserData.get()}) user->nTutorial.at(whatComesNext) = 0;
    reachLevel(player, last.dwQuestLevel);
    beginWith({.nQuestID = last.dwID, .eQuestState = QUESTSTATE_REWARD});
    touch(tracker->mainQuestItem());
    ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
    Pilot::press("InterNpcTalk.skipButton");
    Pilot::press("InterNpcQuest.btnOk");
    // This flag is the client's sign that the whole story is over, so the steps below start from
    // the finished state.
    ASSERT_TRUE(waitFor([&] { return quests->_mainQeustEndComplete; }));

    const auto elder = entities->GetEntityFromNPC_ID(lin);
    const auto words = elder->entityText->balloonText->text;
    // The touch is aimed one unit above the feet so that it meets the body and not the ground. It
    // must not open the quest page underneath the result.
    InZone::touch(elder->entityGO->worldPosition() + Vec3(0, 1, 0)); // a late tap, meant for the reward
    ASSERT_TRUE(waitFor([] { return shows(NGType::QuestResult); }, 10));
    EXPECT_FALSE(shows(NGType::Quest) || InterTutorial::IsExplaining());
    Pilot::press("InterQuestResult.btnContinue");
    ASSERT_TRUE(waitFor([] { return InterTutorial::IsExplaining(); }, 10)) << "missing tutorial about further quests";
    window<InterTutorial>(NGType::Tutorial)->OnClose(false);
    run(1);
    EXPECT_FALSE(InterTutorial::IsExplaining());

    // Impatient tapping at short intervals must not skip the NPC's words or open the page early.
    for (int i = 0; i < 3; ++i) InZone::touch(elder->entityGO->worldPosition() + Vec3(0, 1, 0), 0.1);
    run(5);
    // The sentence in the table has a placeholder for the player's name, so it has to be formatted
    // in the same way before comparing.
    EXPECT_EQ(words->text(), StringMng::Format(last.szLastWords.text(), player.record.szNickName));
    EXPECT_FALSE(shows(NGType::Quest));
    // Only a new approach to the NPC opens the page.
    own->MoveToPosAndTarget(elder);
    EXPECT_TRUE(waitFor([] { return shows(NGType::Quest); }, 5));
}

TEST_F(InterQuestTest, FindsMovedNpcAfterCancelledQuest)
{
    constexpr int32_t suInTheForest = 2004;
    reachLevel(player, 16);
    recordOf(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1905, .eQuestState = QUESTSTATE_REGIST};
    beginWith({.nQuestID = Story(service.tables).quests().back()->dwID, .eQuestState = QUESTSTATE_REWARD});
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }));
    run(1);
    // Precondition: while the reward is still waiting, this NPC is not in the forest. Otherwise
    // the test could pass without the NPC having moved.
    ASSERT_FALSE(entities->GetEntityFromNPC_ID(suInTheForest));
    openBook();
    // Cancels the last quest of the last zone, which puts the story back to a point where the NPC
    // stands in the forest.
    tap(zones().back()->subTable->items().back()->get<UIMainQuestListSubItem>()->objRun);
    if (MessageBox::top()) Pilot::press("MessagePopup.buttonDatas1.button");
    book->OnClose(false);
    touch(tracker->mainQuestItem());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));
}

TEST_F(InterQuestTest, RewardIsGivenAtNewPlaceOfNpc)
{
    constexpr int32_t tea = 1017, suInTheForest = 2004, suAtTheTable = 2072, wuAtTheTable = 2071, herPlace = 2072,
                      wusPlace = 2071;
    auto& tables = *TableManager::instance();
    // Replaces a whole row: copy it, change one field, remove the old row and add the copy. The
    // copy has to be made first, as the found row is gone after Remove. Passing the member as a
    // pointer lets one helper serve both tables.
    const auto change = [](auto& table, int32_t id, auto member, int32_t value) {
        auto row = *table.Find(id);
        row.*member = value;
        table.Remove(static_cast<uint32_t>(id));
        table.Add(static_cast<uint32_t>(id), std::move(row));
    };
    change(tables.mTableQuest, tea, &_TABLE_Quest::dwRewordTagetindex, suInTheForest);
    reachLevel(player, 16);
    beginWith({.nQuestID = tea});
    EXPECT_EQ(quests->_mainQeust->Target, suInTheForest) << "before the NPC moves";
    // Changes only the server's record. The client learns about it by entering again, as it would
    // after a new login.
    player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC].eQuestState = QUESTSTATE_REWARD;
    enterAgain();
    EXPECT_EQ(quests->_mainQeust->rewardTarget, suAtTheTable);
    // Fetches the tracker anew after entering again instead of using the one the fixture got at
    // the start.
    touch(window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem());
    EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }));

    // Makes a chain of two moves: 2004 leads to 2072, and 2072 now leads to 2071. Stopping after
    // the first step would send the player to an empty place.
    change(tables.mTablePosition, herPlace, &_TABLE_POSITION::dwMovesTo, wusPlace);
    beginWith({.nQuestID = tea, .eQuestState = QUESTSTATE_REWARD});
    EXPECT_EQ(quests->_mainQeust->rewardTarget, wuAtTheTable) << "NPC has moved twice";
}

TEST_F(InterQuestTest, ShowsPastDialoguesAgain)
{
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    openBook();
    const auto row = [this](size_t i) { return zones().at(1)->subTable->items().at(i)->get<UIMainQuestListSubItem>(); };
    EXPECT_FALSE(row(0)->btnRead->isActive()) << "quest is not done";
    tap(zones().at(0)->toggle);
    tap(zones().at(0)->subTable->items().at(0)->get<UIMainQuestListSubItem>()->btnRead);
    // Nobody touches the screen for a long time, and the first sentence must still be there.
    run(20);
    EXPECT_TRUE(Pilot::text("InterNpcTalk.talkType0.labelTalk").starts_with("Ah, a new face!")) << "no time limit";
    // One press may only complete the text that is still appearing, so a second one follows if the
    // dialogue is still open. It is conditional because the first press can also end the dialogue.
    for (int i = 0; i < 4; ++i) { // except the last one, which belongs to the reward
        ASSERT_TRUE(shows(NGType::NpcTalk));
        Pilot::press("InterNpcTalk.OnNext");
        run(0.3);
        if (shows(NGType::NpcTalk)) Pilot::press("InterNpcTalk.OnNext");
        run(0.3);
    }
    EXPECT_FALSE(shows(NGType::NpcTalk) || quests->_isNpcTalking);
    EXPECT_TRUE(shows(NGType::Quest));
}

/// Given: the character arrives at the NPC while the player reads an old dialogue again.
TEST_F(InterQuestTest, ReadingOldDialogueDelaysNewOne)
{
    const _VECTOR3 start = service.terrain->entryOf(village);
    // Both states lead to a dialogue with the NPC: one offers the quest, the other gives its
    // reward.
    for (const eQUESTSTATE state : {QUESTSTATE_NONE, QUESTSTATE_REWARD}) {
        // Starts 30 units from the entry, at ground height, so that the character has some way to
        // go but arrives during the wait below.
        own->Warp(Vector3(service.terrain->onGround(village, start.x, start.z + 30)));
        beginWith({.nQuestID = sparks, .eQuestState = state, .nCount = {1}});
        touch(tracker->mainQuestItem());
        run(0.5);
        openBook();
        tap(zones().at(0)->subTable->items().at(0)->get<UIMainQuestListSubItem>()->btnRead);
        run(20);
        ASSERT_TRUE(Pilot::text("InterNpcTalk.talkType0.labelTalk").starts_with("Ah, a new face!"));
        // Without this the test would prove nothing, since a character still on its way has no new
        // dialogue to delay.
        ASSERT_FALSE(own->isTravelling());
        Pilot::press("InterNpcTalk.skipButton");
        run(3);
        EXPECT_TRUE(shows(NGType::Quest) && !shows(NGType::NpcTalk)) << "dialogue waits until the window closes";
        book->OnClose(true);
        EXPECT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 3)) << +state;
        Pilot::press("InterNpcTalk.skipButton");
        run(1);
        // Closes what skipping the dialogue has left open, so that the second state starts without
        // windows from the first.
        Finger::key(Key::Escape);
        run(1);
    }
}

TEST_F(InterQuestTest, OtherHerbsDoNotCompleteQuest)
{
    constexpr int32_t wildTea = 7042;
    Pilot::goTo(valley);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); }));
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {1}});
    // Three of ten herbs remain, while the quest at 1 of 3 needs two.
    gather(7); // leaves one more than the quest needs
    std::vector<int32_t> tea;
    for (const auto& [sequence, plant] : service.zone(valley).creatures)
        if (plant.row->dwID == wildTea) tea.push_back(sequence);
    // The server moves the character beside the plant first, so that distance plays no part, and
    // then the client asks to collect it.
    const auto take = [&](int32_t plant) {
        server::goBeside(player, plant);
        packets().Send_ReqPlayerCollect(plant);
        run(3);
    };
    // The count goes from 1 to 2 of 3, so the quest must stay open. The second plant makes it 3 of
    // 3 and the reward becomes available.
    take(tea.at(0));
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_REGIST);
    take(tea.at(1));
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_REWARD);
}

TEST_F(InterQuestTest, TravelFromHerbsOpensNoWindow)
{
    reachLevel(player, 5);
    Pilot::goTo(valley);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == valley && hasArrived(); }));
    beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST, .nCount = {2}});
    touch(tracker->mainQuestItem());
    // Completes the quest on the server (2 + 1 = 3) while the client is on its way to a herb. The
    // tracker then has to turn around and leave the dungeon, without the collection window
    // opening.
    server::Quests(player).defeated(*service.tables.mTableCreature.Find(4001));
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 120));
    run(1);
    EXPECT_FALSE(shows(NGType::DungeonCollection));
}

TEST_F(InterQuestTest, CompletedZoneGivesReward)
{
    beginWith({.nQuestID = letter, .eQuestState = QUESTSTATE_REWARD});
    // The bag may already hold scrolls, so only the difference of two is compared.
    const int32_t before = countOf(player, travelScroll);
    server::Quests(player).reward(letter);
    ASSERT_TRUE(waitFor([&] { return shows(NGType::QuestAZMessage); }, 5));
    // The zone message and the result come one after the other, and nothing is pressed between
    // them.
    ASSERT_TRUE(waitFor([&] { return shows(NGType::QuestResult); }, 10)) << "message closes automatically";
    const auto result = window<InterQuestResult>(NGType::QuestResult);
    EXPECT_EQ(result->icon[1]->tblItem->dwID, travelScroll);
    ASSERT_TRUE(waitFor([&] { return countOf(player, travelScroll) == before + 2; }, 5));
    run(0.5);
    // The client keeps completed zones by their id. at() throws if the zone was never recorded,
    // which also fails the test.
    EXPECT_EQ(quests->_clearQeust.at(firstZone).eQuestState, QUESTSTATE_COMPLETE);

    tap(result->btnOpenMainQuest);
    EXPECT_TRUE(shows(NGType::Quest));
    EXPECT_FALSE(shows(NGType::QuestResult));
}

TEST_F(InterQuestTest, ShowsUnclaimedRewardOfEarlierChapter)
{
    constexpr int32_t nextChapter = 1008, bothZones = 1802;
    beginWith({.nQuestID = nextChapter});
    openBook();
    const auto story = book->uiMainQuest;
    // The current quest belongs to the next chapter, but the unclaimed reward takes precedence and
    // its chapter is shown first.
    EXPECT_EQ(story->labelTitle->text(), "The Letter") << "opened by its badge";
    // Taps each reward button, so the test does not depend on which one holds the open reward.
    for (const auto& reward : story->rewarditem) tap(reward->_btnRecive);
    run(1);
    EXPECT_TRUE(std::ranges::any_of(player.record.QuestData, [](const _QUEST_DATA& quest) {
        return quest.nQuestID == bothZones && quest.eQuestState == QUESTSTATE_COMPLETE;
    }));
    book->OnClose(false);
    // With nothing left to claim, opening the window again leads to the chapter of the current
    // quest.
    openBook();
    EXPECT_EQ(story->labelTitle->text(), "Half an Hour");
}
