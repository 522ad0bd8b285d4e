/*
 * Checks the quest tracker beside the game view: which rows it shows, what a touch on a row does,
 * and how the list scrolls and follows changes. Many tests put quests straight into QuestManager
 * and counts into the client's user data, then call the matching Update method, because such
 * direct changes do not reach the rows by themselves. Others send packets through the player's
 * connection or load all sample quests with AddAll. Quest data, user data and windows are shared
 * singletons, so the fixture clears the quests before each test.
 */
#include "features/quests/InterQuickQuest.h"
#include "../../world/InZone.h"
#include "core/StringMng.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "features/quests/InterNpcQuest.h"
#include "features/quests/InterQuest.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/World.h"
#include "SampleQuests.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessagePopup.h"

namespace
{
// The members are set up in the order of their declaration: list is read from tracker, so tracker
// has to stay above it.
class InterQuickQuestTest : public InZone, protected SampleQuests
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;
    const Ref<InterQuickQuest> tracker = window<InterQuickQuest>(NGType::QuickQuest);
    const Ref<UIQuickQuest> list = tracker->uiQuickQuest;
    const Ref<QuestManager> quests = QuestManager::instance();
    // A reference into the client's user data, not a copy. Writing to it changes the numbers the
    // tracker reads at its next update.
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT>& left = GameData::Inst()->_UserData->nQuestCount;

    InterQuickQuestTest() { quests->QuestClear(); }

    // The button is a child object named "OnClick", so the tap passes through the real touch
    // handling and can be blocked by whatever covers it.
    static void touch(const Ref<QuickQuestItem>& row) { tap(Layouts::part(row->object(), "OnClick")->get<Button>()); }
    static bool shows(const Ref<GameObject>& object) { return object->isActive(); }
    static bool shows(const Ref<Component>& part) { return part->object()->isActive(); }
    // Builds the expected text from the same string table as the tracker, so the tests do not
    // depend on its wording.
    static std::string text(uint32_t index, int32_t number)
    {
        return StringMng::Format(TableHelper::GetString(index), number);
    }
    // Reports whether a question is open and also cancels it, so the next step starts without a
    // message box. Calling it twice for the same question gives true, then false.
    static bool asks()
    {
        run(0.2);
        const auto question = MessageBox::top();
        if (!question) return false;
        question->OnClickCancel();
        run(0.2);
        return true;
    }
};
} // namespace

TEST_F(InterQuickQuestTest, ShowsAcceptedQuests)
{
    // The row for item quests needs level 30. At 29 it stays hidden, even with an accepted quest
    // and two more available.
    own->info->nLevel = 29;
    quests->_subQeust = make(2, QUESTTYPE_ITEM, QUESTSTATE_REGIST, "Scroll", "");
    left[+eQUESTCOUNT::QUESTCOUNT_ITEM] = 2;
    tracker->UpdateSubItem();
    EXPECT_FALSE(shows(list->subQuestItem) || shows(list->subQuestItemInfo)) << "level too low";
    own->info->nLevel = 30;
    tracker->UpdateSubItem();
    EXPECT_TRUE(shows(list->subQuestItem));
    // Without a quest, the info line takes the place of the row and tells how many are left. At
    // zero it changes to another text, and with a reset count of 1 it disappears.
    quests->_subQeust = nullptr;
    tracker->UpdateSubItem();
    EXPECT_FALSE(shows(list->subQuestItem));
    EXPECT_EQ(list->subQuestInfoTitle->text(), text(445, 2));
    left[+eQUESTCOUNT::QUESTCOUNT_ITEM] = 0;
    tracker->UpdateSubItem();
    EXPECT_EQ(list->subQuestInfoTitle->text(), text(507, 0));
    left[+eQUESTCOUNT::QUESTCOUNT_ITEM_RESET] = 1;
    tracker->UpdateSubItem();
    EXPECT_FALSE(shows(list->subQuestItemInfo));

    quests->_mainQeust = make(story, QUESTTYPE_EPIC, QUESTSTATE_NONE, "Main", "");
    left[+eQUESTCOUNT::QUESTCOUNT_DAILY] = 5;
    // This quest is only offered, not accepted, so the info line is shown and the row is not.
    quests->_dailyQeust.Add(make(3, QUESTTYPE_DAILY, QUESTSTATE_NONE, "Offered", ""));
    tracker->UpdateDailyItem();
    EXPECT_EQ(list->dailyQuestInfoTitle->text(), text(502, 5));
    EXPECT_TRUE(shows(list->dailyQuestItemInfo));
    // Rows keep the index of the quest in the list: the offered quest at 0 stays hidden and the
    // accepted one at 1 appears. One accepted quest is enough to hide the info line.
    quests->_dailyQeust.Add(make(4, QUESTTYPE_DAILY, QUESTSTATE_REGIST, "Accepted", "", 4));
    tracker->UpdateDailyItem();
    EXPECT_FALSE(shows(list->dailyQuestItemInfo) || shows(list->dailyQuestItem[0]));
    EXPECT_TRUE(shows(list->dailyQuestItem[1]));
    EXPECT_EQ(list->dailyQuestItem[1]->labelCount->text(), "4/10");

    left[+eQUESTCOUNT::QUESTCOUNT_WEEKLY] = 3;
    tracker->UpdateWeeklyItem();
    // A remaining count of three is not enough; there must also be a quest to accept.
    EXPECT_FALSE(shows(list->weeklyQuestItemInfo)) << "none is offered";
    quests->_weeklyQeust = make(5, QUESTTYPE_WEEKLY, QUESTSTATE_NONE, "Week", "");
    tracker->UpdateWeeklyItem();
    EXPECT_TRUE(shows(list->weeklyQuestItemInfo));
    quests->_weeklyQeust->eQuestState = QUESTSTATE_REWARD;
    tracker->UpdateWeeklyItem();
    // With the reward available, the completion mark replaces the count.
    EXPECT_TRUE(shows(list->weeklyQuestItem) && shows(list->weeklyQuestItem->objComplete));
    EXPECT_FALSE(shows(list->weeklyQuestItemInfo) || shows(list->weeklyQuestItem->labelCount));

    quests->_guildQeust.Add(make(6, QUESTTYPE_MUNPA, QUESTSTATE_REGIST, "Guild", ""));
    tracker->UpdateGuildItem();
    // The quest exists in the list, but membership decides. The same row appears once the sample
    // data has been added below.
    EXPECT_FALSE(shows(list->guildQuestItem[0])) << "the player has no guild";

    SampleQuests::AddAll();
    EXPECT_TRUE(shows(list->guildQuestItem[0]) && shows(list->eventQuestTitle) && shows(list->eventQuestSubItem[1]));
    EXPECT_FALSE(shows(list->eventQuestSubItem[2]));
    EXPECT_EQ(list->eventQuestSubItem[0]->labelTitle->text(), "Catch fireflies");
    EXPECT_EQ(list->eventQuestSubItem[1]->labelCount->text(), "1/3");
    // A completed event takes its title and its goals away together.
    quests->_eventQeust->eQuestState = QUESTSTATE_COMPLETE;
    tracker->UpdateEventItem();
    EXPECT_FALSE(shows(list->eventQuestTitle) || shows(list->eventQuestSubItem[0]));
}

TEST_F(InterQuickQuestTest, TouchStartsAndStopsQuest)
{
    using enum EntityMyself::CurrentBehaviour;
    SampleQuests::AddAll();
    const auto row = list->mainQuestItem;
    EXPECT_EQ(row->labelBrief->text(), "Drive the boars away") << "quest is active";
    // Two quick taps would start and stop the quest if both counted. The second one has to be
    // ignored, while the slower touch further down does stop it.
    Finger().hammer(Layouts::part(row->object(), "OnClick"), 2);
    run(0.5);
    EXPECT_EQ(own->_currentBehaviour(), MainQuest) << "a double tap counts as one";
    // Compares the references: the character must follow the very quest object of the manager, so
    // that later progress is visible to it.
    EXPECT_EQ(own->questdata, quests->_mainQeust);
    EXPECT_EQ(row->labelBrief->text(), "Drive the boars away");
    EXPECT_TRUE(shows(row->selectFx));
    touch(row);
    EXPECT_EQ(own->_currentBehaviour(), Normal);
    EXPECT_FALSE(shows(row->selectFx));

    quests->_mainQeust->eQuestState = QUESTSTATE_REWARD;
    tracker->UpdateMainItem();
    EXPECT_EQ(row->labelBrief->text(), "Drive the boars away") << "reward is available";
    run(0.1);
    // Starts at infinity so that the first item always passes. Heights grow upwards: an item from
    // -50 to 0 sets the limit to -50, and the top of the next one must lie under that.
    float below = INFINITY;
    for (const auto& item : list->uiTable->items()) {
        const Rect place = widgetBounds(list->uiTable->object(), item).value();
        EXPECT_LT(place.y1, below) << item->name << " is covered by the item above it";
        below = place.y0;
    }
    tap(row->objComplete->find("next")->get<Button>());
    const auto dialog = window<InterNpcQuest>(NGType::NpcQuest);
    EXPECT_TRUE(dialog->IsActive()) << "the NPC with the reward is near";
    dialog->OnClose(false);
    run(0.5);
    // Raises the required level above that of the character. The row then names the level, and a
    // touch opens an explanation instead of starting the quest.
    quests->_mainQeust->dwQuestLevel = 40;
    tracker->UpdateMainItem();
    EXPECT_EQ(row->labelBrief->text(), text(448, 40));
    touch(row);
    EXPECT_EQ(own->_currentBehaviour(), Normal) << "level too low";
    const auto isTold = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Tutorial); };
    EXPECT_TRUE(isTold());
    // The explanation may have several pages, so the corner of the screen is pressed until it
    // closes. The limit of three keeps a stuck window from blocking the test forever.
    for (int taps = 0; taps < 3 && isTold(); ++taps) {
        Finger finger;
        finger.pressAt({0, 0});
        finger.release();
        run(0.5);
    }

    touch(list->weeklyQuestItem);
    EXPECT_EQ(own->_currentBehaviour(), WeeklyQuest);
    // Death has to end the running quest and remove the selection from its row.
    own->Dead();
    run(0.3);
    EXPECT_FALSE(shows(list->weeklyQuestItem->selectFx));
    // Calls the handler directly instead of tapping, so the refusal must come from the handler
    // itself and not from something that catches the touch.
    list->weeklyQuestItem->OnClick();
    EXPECT_EQ(own->_currentBehaviour(), Normal) << "dead characters cannot start a quest";
}

// Uses a quest object without any window, to check the sums and the choice of the next target
// alone.
TEST_F(InterQuickQuestTest, ReturnsProgressAndNextTarget)
{
    constexpr int32_t talk = +eQUESTTRIGGER::QUESTTRIGGER_TALK, hunt = +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID,
                      group = +eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_GROUP;
    QuestInfo quest;
    quest.eQuestState = QUESTSTATE_REGIST;
    quest.rewardTarget = 2;
    // Each goal holds its kind, its target, the current count and the required count. The talk is
    // already done (1 of 1), so the next target is 8.
    quest.clearCount = {{talk, 7, 1, 1}, {hunt, 8, 0, 3}, {group, 9, 0, 5}};
    EXPECT_EQ(quest.GetCurrentCountLabel(), "") << "no progress";
    EXPECT_EQ(quest.GetQuestTarget(), 8);
    // Three of 3 + 5 = 8 are done. The talk does not enter the sum, and the target moves on to the
    // next unfinished goal, 9.
    quest.clearCount[1]._curValue = 3;
    EXPECT_EQ(quest.GetCurrentCountLabel(), "3/8");
    EXPECT_EQ(quest.GetQuestTarget(), 9);
    quest.clearCount[2]._curValue = 1;
    EXPECT_EQ(quest.GetCurrentCountLabel(0), "") << "talks have no count";
    EXPECT_EQ(quest.GetCurrentCountLabel(2), "1/5");
    EXPECT_FALSE(quest.GetComplete(2));
    quest.clearCount[2]._curValue = 5;
    // With all goals reached there is no target left, which is reported as 0. Once the reward is
    // available, the target becomes the NPC who gives it.
    EXPECT_EQ(quest.GetQuestTarget(), 0);
    EXPECT_EQ(quest.GetCurrentCountLabel(), "8/8");
    EXPECT_EQ(quest.GetCurrentCountLabel(), TableHelper::GetString(118));
    quest.eQuestState = QUESTSTATE_REWARD;
    EXPECT_EQ(quest.GetQuestTarget(), 2);
    // Only the talk remains, and talks have no count, so the label is empty again.
    quest.clearCount.resize(1);
    EXPECT_EQ(quest.GetCurrentCountLabel(), "");
}

TEST_F(InterQuickQuestTest, MostQuestsAskToLeaveDungeon)
{
    SampleQuests::AddAll();
    // Counts rows by their object name, because dungeon rows are added and removed while the
    // tracker is in use and have no fixed member.
    const auto dungeons = [&] {
        int count = 0;
        for (const auto& row : list->uiTable->object()->getAllBelow<QuickQuestItem>())
            count += row->object()->name == "0_dungeon_7";
        return count;
    };
    MessageBox::Inst();
    EXPECT_EQ(dungeons(), 1);
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_QUEST_DUNGEON;
    tracker->UpdateDungeonItem();
    EXPECT_EQ(dungeons(), 0);

    const auto asksToLeave = [&](const Ref<QuickQuestItem>& row) {
        // Has to be set before each click, not once for the whole test.
        GameData::Inst()->curZoneType =
            eZONETYPE::ZONETYPE_QUEST_DUNGEON; // the message box restores the real zone type
        row->OnClick();
        return asks();
    };
    EXPECT_TRUE(asksToLeave(list->weeklyQuestItem));
    EXPECT_TRUE(asksToLeave(list->mainQuestItem));
    // The character already follows this quest, so a touch stops it and there is nothing to ask.
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::MainQuest);
    EXPECT_FALSE(asksToLeave(list->mainQuestItem)) << "already travelling out";
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    EXPECT_FALSE(asksToLeave(list->subQuestItem));
    // The kind of quest decides: the item quest can go on inside the dungeon, but after this
    // change the same row has to ask.
    quests->_subQeust->QuestType = +QUESTTYPE_SECONDARY_MISSION;
    EXPECT_TRUE(asksToLeave(list->subQuestItem));
    EXPECT_FALSE(asksToLeave(list->dailyQuestItem[0]));
    // The daily quest opens the quest window instead of asking. It is closed here so that it does
    // not cover the following steps.
    ASSERT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Quest));
    NGUIManager::instance()->GetUI(NGType::Quest, false)->OnClose(false);

    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_FIELD;
    tracker->UpdateDungeonItem();
    EXPECT_EQ(dungeons(), 1);
    // Removes the row by the number of its dungeon, the same number that ends its object name.
    tracker->deleteDungeonItem(7);
    EXPECT_EQ(dungeons(), 0);
}

TEST_F(InterQuickQuestTest, EventQuestLeadsToTargetAndReward)
{
    constexpr int32_t teaForEveryone = 10001, mei = 2002;
    // Sends the event's progress as the server would, and then gives the client time to update its
    // rows.
    const auto tell = [&](const _QUEST_DATA& quest) {
        player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = quest});
        run(0.5);
    };
    player.point(ePOINT::LEVEL) = 10;
    tell({teaForEveryone, QUESTSTATE_REGIST, {1}});
    const auto boars = list->eventQuestSubItem[0], bandits = list->eventQuestSubItem[1];
    touch(boars);
    // The target may already be close enough to fight, in which case the character does not
    // travel.
    EXPECT_TRUE(own->isTravelling() || own->curaction.target);
    // The point halfway between the two rows. Something of the tracker has to catch a touch there,
    // or the character would walk off.
    const Vec3 gap = (boars->object()->worldPosition() + bandits->object()->worldPosition()) * 0.5f;
    EXPECT_TRUE(Touch::objectAt(UIRoot::find()->toPixels(Vec2(gap))))
        << "a tap between two rows must not reach the ground";

    own->MoveStop();
    touch(bandits);
    // asks() is reached only if the character is not travelling, and it then cancels the question
    // as well.
    EXPECT_TRUE(own->isTravelling() || asks()) << "target is in another zone";
    own->MoveStop();
    // Both goals are now complete, so the mark beside the title has to lead to the NPC with the
    // reward.
    tell({teaForEveryone, QUESTSTATE_REWARD, {3, 2}});
    tap(Layouts::part(list->eventQuestTitle->object(), "check")->get<Button>());
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::NpcTalk); }, 30));
    // The dialogue must open beside the NPC, not from afar.
    EXPECT_TRUE(own->distanceCheck(entities->GetEntityFromNPC_ID(mei)->entityGO->worldPosition(), 3));
}

TEST_F(InterQuickQuestTest, TalkQuestIsCompleteOnlyNearNpc)
{
    constexpr int32_t elder = 2001;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(elder)); }));
    const Vec3 there = entities->GetEntityFromNPC_ID(elder)->entityGO->worldPosition();
    quests->_mainQeust = make(story, QUESTTYPE_EPIC, QUESTSTATE_REWARD, "A letter", "Carry it to him");
    quests->_mainQeust->clearCount = {{+eQUESTTRIGGER::QUESTTRIGGER_TALK, elder, 1, 1}};
    quests->_mainQeust->rewardTarget = elder;
    // One distance far away and one right beside the NPC. The 5 in the check below only separates
    // these two values and is not the limit used by the tracker.
    for (const float distance : {30.0f, 1.0f}) {
        own->SetPos(there + Vec3(0, 0, -distance), {}, true);
        // Moving the character does not refresh the row here, so the update is requested after
        // each change of place.
        tracker->UpdateMainItem();
        EXPECT_EQ(shows(list->mainQuestItem->objComplete), distance < 5) << distance;
    }
}

TEST_F(InterQuickQuestTest, LongListCanBeDragged)
{
    // Drags the main quest row and returns where the list has come to rest. The wait lets the
    // movement end and a list that was pulled too far spring back.
    const auto drag = [&](float units) {
        Finger().drag(Layouts::part(list->mainQuestItem->object(), "OnClick"), {0, units});
        run(2);
        return list->draggable->object()->position().y;
    };
    quests->_mainQeust = make(story, QUESTTYPE_EPIC, QUESTSTATE_REGIST, "Main", "");
    tracker->UpdateMainItem();
    run(0.2);
    // A single row fits into the view, so the list must return to its start.
    EXPECT_EQ(drag(100), 0);
    // 60 units under the row there is nothing of the tracker left, and the area must not swallow
    // touches meant for the world.
    const auto below = list->mainQuestItem->object()->toWorld({0, -60, 0});
    EXPECT_FALSE(Touch::objectAt(UIRoot::find()->toPixels(Vec2(below)))) << "taps below the list reach the world";
    EXPECT_FALSE(shows(list->indicatorUP) || shows(list->indicatorDOWN));

    SampleQuests::AddAll();
    run(0.2);
    EXPECT_FALSE(shows(list->indicatorUP));
    EXPECT_TRUE(shows(list->indicatorDOWN));
    const float place = drag(100);
    // Only a lower bound is checked, as the list need not follow the finger by the full 100 units.
    EXPECT_GT(place, 50);
    EXPECT_TRUE(shows(list->indicatorUP));
    tracker->UpdateWeeklyItem(); // progress update
    run(0.2);
    EXPECT_EQ(list->draggable->object()->position().y, place) << "scroll position is kept";

    // Leaves just the main quest. The list is short again, so the old scroll position must be
    // dropped or the remaining row would stay out of view.
    quests->_subQeust = quests->_weeklyQeust = quests->_eventQeust = nullptr;
    quests->_dailyQeust.Clear();
    quests->_guildQeust.Clear();
    list->UpdateQuickQuest();
    run(0.2);
    EXPECT_EQ(list->draggable->object()->position().y, 0);
    EXPECT_FALSE(shows(list->indicatorUP) || shows(list->indicatorDOWN));
}

TEST_F(InterQuickQuestTest, ShowsDamageMeterDuringFight)
{
    // Sends an empty damage report, waits 5 and tells whether the tab is still there.
    const auto meters = [&] {
        player.send(_PACKET_BROADCAST_DAMAGE_METER{});
        run(5);
        return shows(tracker->tab[2]);
    };
    EXPECT_FALSE(shows(tracker->tab[2]));
    EXPECT_TRUE(meters());
    tap(tracker->tab[2]);
    EXPECT_TRUE(shows(tracker->uiQuickDamage));
    // Two more reports keep the tab open well beyond a single wait, so each report has to start
    // the time anew.
    EXPECT_TRUE(meters());
    EXPECT_TRUE(meters());
    // Together with the wait inside meters(), 5 + 6 = 11 have passed since the last report. The
    // tab disappears, and as it was selected, the tracker must return to the quest list.
    run(6);
    EXPECT_FALSE(shows(tracker->tab[2]) || shows(tracker->uiQuickDamage));
    EXPECT_TRUE(shows(tracker->uiQuickQuest));
}

TEST_F(InterQuickQuestTest, ShowsChosenLanguage)
{
    Localization::loadText("language en = English\nlanguage zh-TW = Chinese\n[SampleTitle]\nen = Boars\nzh-TW = 野豬",
                           "a test");
    // Gives the main quest a table row whose title is a term and can be translated. The sample
    // quests themselves carry plain text.
    TableManager::instance()->mTableQuest.Add(story, {.dwID = story, .szTitleName = Term("SampleTitle")});
    SampleQuests::AddAll();
    EXPECT_EQ(list->mainQuestItem->labelTitle->text(), "Boars in the rice");
    Localization::setLanguage("zh-TW");
    // Changing the language alone does not renew texts already on screen; this call makes the open
    // windows read them again.
    NGUIManager::instance()->UpdateLanguage();
    EXPECT_EQ(list->mainQuestItem->labelTitle->text(), "野豬");
    // There is no term to look up for this quest, so its title must survive the change instead of
    // becoming empty.
    EXPECT_EQ(list->subQuestItem->labelTitle->text(), "The torn scroll") << "quest without a table row";
}

TEST_F(InterQuickQuestTest, HidesQuestsAfterLeavingCharacter)
{
    SampleQuests::AddAll();
    returnToCharacters();
    run(1);
    // Goes through all children of the table, not only the known rows, so leftovers such as
    // dungeon rows are found too.
    for (const auto& row : list->uiTable->object()->children()) EXPECT_FALSE(row->isOn()) << row->name;
}
