/*
 * Plays the weekly tab of the quest book, from accepting a quest to taking the gift for several
 * finished ones. look() prepares the server's records, opens the tab and stores it in `weekly`, so
 * changes to the weekly total have to come first. One button serves two steps: it accepts the
 * quest and afterwards sends the character to it.
 */
#include "features/quests/UIWeeklyQuest.h"
#include "../../SampleIds.h"
#include "ui/MessageBox.h"
#include "WithQuests.h"

namespace
{
using enum eQUESTSLOT;
using enum eQUESTCOUNT;
using Behaviour = EntityMyself::CurrentBehaviour;

constexpr int32_t secondZone = 1902, twentyBoars = 4001;

class UIWeeklyQuestTest : public WithQuestWindow
{
protected:
    Ref<UIWeeklyQuest> weekly;

    UIWeeklyQuestTest()
    {
        MessageBox::Inst();
        player.point(ePOINT::RUBY) = 100;
    }
    void look()
    {
        recordOf(QUESTSLOT_WEEKLY) = {.nQuestID = twentyBoars};
        recordOf(QUESTSLOT_ZONE_CLEAR) = {.nQuestID = secondZone, .eQuestState = QUESTSTATE_REGIST};
        beginWith({.nQuestID = herbs, .eQuestState = QUESTSTATE_REGIST});
        openBook(2);
        weekly = book->uiWeeklyQuest;
    }
    // Searches the widgets again on each call. rewardset() rebuilds the list, so a stored item
    // could be one that is no longer shown.
    std::vector<Ref<UIQuestRewardItem>> gifts() const { return weekly->widgetReward->getAllBelow<UIQuestRewardItem>(); }
};
} // namespace

TEST_F(UIWeeklyQuestTest, AcceptsPlaysAndRewardsQuest)
{
    left(QUESTCOUNT_WEEKLY_TOTAL) = GameData::Inst()->_UserData->nQuestCount[+QUESTCOUNT_WEEKLY_TOTAL] = 101;
    look();
    EXPECT_EQ(weekly->labelStart->text(), "Accept");
    tap(weekly->btnComplete);
    EXPECT_EQ(player.point(ePOINT::RUBY), 100) << "quest is not accepted";
    tap(weekly->btnStart);
    EXPECT_EQ(weekly->labelStart->text(), "Go");
    server::Quests(player).count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, boar);
    run(0.2);
    EXPECT_EQ(weekly->labelInfoValue->text(), "1/20");

    tap(weekly->btnStart);
    EXPECT_FALSE(shows(NGType::Quest));
    EXPECT_EQ(own->_currentBehaviour(), Behaviour::WeeklyQuest);
    // One kill was counted by the test itself, so a count of two proves that the character has
    // killed a boar.
    EXPECT_TRUE(waitFor([&] { return recordOf(QUESTSLOT_WEEKLY).nCount[0] >= 2; }));

    openBook(2);
    pay(weekly->btnComplete);
    // Finishing at once costs five rubies: 100 - 5 = 95. The earlier tap, before the quest was
    // accepted, must have cost nothing.
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::RUBY], 95);
    EXPECT_FALSE(weekly->btnStart->isActive());
    ASSERT_EQ(gifts().size(), 5);
    EXPECT_EQ(gifts()[0]->_textCount->text(), "4 / 5");
    tap(weekly->btnReward);
    EXPECT_NE(weekly->_qData->QuestID, twentyBoars) << "next quest replaces the rewarded one";
    EXPECT_EQ(weekly->labelStart->text(), "Accept");

    // Claiming the reward adds the finished quest to the total, which takes the gift from 4 to its
    // goal of 5 and unlocks it.
    EXPECT_EQ(gifts()[0]->_textCount->text(), "5 / 5");
    service.lag = 1;
    tap(gifts()[0]->_btnRecive);
    weekly->rewardset(); // rebuilds the list item before the reply
    run(2);
    EXPECT_TRUE(gifts()[0]->_complete->isActive());
    EXPECT_EQ(recordOf(QUESTSLOT_WEEKLY_CLEAR_1).eQuestState, QUESTSTATE_COMPLETE);
}

TEST_F(UIWeeklyQuestTest, AsksToLeaveDungeonAndHidesMissingQuest)
{
    look();
    // Changing the client's zone type is enough to make it behave as in a dungeon, without a
    // journey. It is set back below, since otherwise the next tap would ask again instead of
    // accepting.
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_EXP_DUNGEON;
    tap(weekly->btnStart);
    EXPECT_TRUE(MessageBox::top()) << "asks to leave the dungeon";
    EXPECT_EQ(service.count<_PACKET_REQUEST_QUEST_REGIST>(), 0);
    Pilot::press("MessagePopup.buttonDatas2.button");
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_FIELD;

    tap(weekly->btnStart);
    pay(weekly->btnComplete);
    // The reply contains no next quest, so the tab has to hide the quest with its buttons and show
    // the note instead.
    service.script<_PACKET_REQUEST_QUEST_REWARD>(
        server::send(_PACKET_RESPONSE_QUEST_REWARD{.nReturnCode = 1, .nQuestID = twentyBoars}));
    tap(weekly->btnReward);
    EXPECT_FALSE(weekly->goQuest->isActive() || weekly->btnStart->isActive() || weekly->btnReward->isActive() ||
                 weekly->btnComplete->isActive());
    EXPECT_TRUE(weekly->labelNoHave->isActive());
}
