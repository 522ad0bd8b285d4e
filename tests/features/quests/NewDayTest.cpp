/*
 * Moves the server's clock over midnight while the client stays open, and checks what quests,
 * counters and rewards look like on the next day. The tests set up a state, call sleep to cross
 * midnight, and then read the client's windows or the server's player. Kills are reported straight
 * to the server, while dialogues go through the real buttons.
 */
#include "../../SampleIds.h"
#include "player/User.h"
#include "tables/rows/CreatureRows.h"
#include "WithQuests.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/UIEntityText.h"

/// Daily reset while the client is open.
class NewDayTest : public WithQuestWindow
{
protected:
    static constexpr int32_t mei = 2002;
    const Ref<UIQuickQuest> list = tracker->uiQuickQuest;

    NewDayTest()
    {
        MessageBox::Inst();
        reachLevel(player, 5);
    }
    // Sets the clock to 23:59:50 of the current day and plays 20 seconds. Midnight thus passes
    // during play, with about ten seconds left for the client to hear of it.
    void sleep()
    {
        service.setNow(service.now().date() + TimeSpan::days(1) - TimeSpan::seconds(10));
        run(20);
    }
    // Reports the kills to the server's quests without a fight. A count of zero does nothing.
    void defeat(int32_t creature, int count)
    {
        while (count-- > 0) server::Quests(player).defeated(*service.tables.mTableCreature.Find(creature));
    }
    /// Starts the dialogue with the NPC Tea Mei by the talk button, skips it, and presses `button`.
    void talk(const std::string& button)
    {
        const auto prompt = own->entityText->balloonMySelf;
        // Polled until the talk button shows. The NPC may not be there yet, hence the null check,
        // and the character is put next to her when not close enough.
        const auto comes = [&] {
            const auto her = entities->GetEntityFromNPC_ID(mei);
            if (her && !own->distanceCheck(her->entityGO->worldPosition(), 2))
                own->SetPos(her->entityGO->worldPosition() + Vec3(0, 0, -1), {}, true);
            return her && prompt->object()->isActive();
        };
        ASSERT_TRUE(waitFor(comes));
        tap(prompt->button);
        ASSERT_TRUE(waitFor([] { return shows(NGType::NpcTalk); }, 10));
        Pilot::press("InterNpcTalk.skipButton");
        run(0.5);
        Pilot::press("InterNpcQuest." + button);
        run(1);
    }
};

TEST_F(NewDayTest, EventQuestContinuesAndReturnsNextDay)
{
    beginWith({.nQuestID = letter});
    talk("btnAccept");
    EXPECT_FALSE(quests->_eventQuestFX->isOn());
    sleep();
    // The kills come after the first midnight, so they show that an accepted event quest stays in
    // progress over the change of day.
    defeat(boar, 3);
    defeat(bandit, 2);
    sleep();
    EXPECT_TRUE(quests->_eventQuestRewardFX->isOn());
    talk("btnOk");
    EXPECT_FALSE(quests->_eventQuestRewardFX->isOn() || list->eventQuestTitle->isActive());
    sleep();
    EXPECT_TRUE(quests->_eventQuestFX->isOn());
    talk("btnAccept");
    EXPECT_TRUE(list->eventQuestTitle->isActive());
}

TEST_F(NewDayTest, ResetsRemainingQuests)
{
    // Zeroes the counters in the server's record and in the client's copy, so that both sides
    // start with nothing left for today.
    for (auto* counts : {&player.record.nQuestCount, &user().nQuestCount})
        (*counts)[+eQUESTCOUNT::QUESTCOUNT_DAILY] = (*counts)[+eQUESTCOUNT::QUESTCOUNT_ITEM] = 0;
    beginWith({.nQuestID = letter, .eQuestState = QUESTSTATE_REGIST});
    own->info->nLevel = 30;
    openBook();
    EXPECT_FALSE(list->dailyQuestItemInfo->isOn() || book->_new[1]->isOn());
    sleep();
    EXPECT_TRUE(list->dailyQuestItemInfo->isOn() && book->_new[1]->isOn());
    EXPECT_EQ(book->uiSubQuest->labelTodayCount->text(), "10/10");
}

TEST_F(NewDayTest, SendsUnclaimedRewardsAtMidnight)
{
    constexpr int32_t errands = 11005, longHaul = 11006, warmingUp = 16001; // their points unlock the first box
    constexpr int32_t bundle = 6301, merchantsChest = 6302;
    for (const int32_t done : {errands, longHaul, warmingUp}) server::Quests(player).finish(done);
    constexpr int32_t forComing = 300;
    // Read after the three quests are finished, so the differences below come from midnight alone.
    const int32_t gold = player.point(ePOINT::GOLD), season = player.point(ePOINT::SEASONPASS);
    while (EmptyInvenSlotCount(player.record) > 0) player.give(merchantsChest);
    sleep();
    // Gold must rise by 300 + 300 + 500 = 1100 in total.
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + forComing + 300 + 500);
    EXPECT_EQ(player.point(ePOINT::SEASONPASS), season + 100);
    // Exactly one bundle goes to the mailbox, because the loop above left no free slot.
    EXPECT_EQ(std::ranges::count(player.mails, bundle, &MailData::itemid), 1) << "bag is full";
}
