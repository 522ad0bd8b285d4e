/*
 * Plays through the achievement window as a player would: defeats are reported to the service,
 * rewards are claimed by taps, and the window's rows, badges and counters are compared with the
 * player record on the service. That record is the reference, and the window follows it through
 * packets, so a step that changes something is followed by a short run before the checks. The
 * fixture's helpers read the window that `book` points to, which a test must have opened first.
 * Further tests cover refused claims, the daily gift, and the way from a title to its achievement
 * and back.
 */
#include "server/features/growth/Achievements.h"
#include "../../world/InZone.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ParticleSystem.h"
#include "features/growth/InterAchievement.h"
#include "features/growth/InterTitle.h"
#include "net/protocol/packets/Events.h"
#include "server/features/quests/Quests.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "ui/BadgeItem.h"

#include <sstream>

using enum eACHIEVESTATE;

/// The achievement window. The character's level unlocks it.
class AchievementsTest : public InZone
{
protected:
    // The three boar ids are successive steps of one chain. The list shows one step of it at a
    // time: 10011 needs 10 defeats, and after two claims 10013 stands in its place and needs 200.
    static constexpr int32_t firstHunt = 10001, boars = 10011, moreBoars = 10012, manyBoars = 10013;
    // Tab numbers as GetBadgeTabItem() expects them. For `battle` and `growth` the index in uiTab
    // is one less; `gift` serves only to look up a badge.
    static constexpr int32_t battle = 1, growth = 2, gift = 100;
    // Empty until open() or the test itself sets it; rows(), list() and isMarked() use it without
    // a check.
    Ref<InterAchievement> book;

    AchievementsTest()
    {
        player.addExperience(300);
        run(0.5);
    }

    void open()
    {
        Pilot::openWindow("Achievement");
        book = window<InterAchievement>(NGType::Achievement);
        run(0.5);
    }
    void defeat(int32_t creature, int count)
    {
        const _TABLE_CREATURE& row = *service.tables.mTableCreature.Find(creature);
        // Reports the defeats straight to the quest code of the service, so no fight is needed.
        // The run afterwards gives the client time to take in the new counts.
        for (int i = 0; i < count; ++i) server::Quests(player).defeated(row);
        run(0.3);
    }
    std::vector<Ref<AchievementItem>> rows() const
    {
        std::vector<Ref<AchievementItem>> rows;
        // Collects the rows in the order in which the table holds them. Claims reorder the list,
        // so an index such as rows()[0] holds only until the next claim.
        for (const auto& object : book->uiAchievement->uiTable->items()) rows.push_back(object->get<AchievementItem>());
        return rows;
    }
    std::string list() const
    {
        std::ostringstream list;
        // Joins id and count label without a space, because the label brings its own brackets: id
        // 10001 with the label "(0/1)" becomes "10001(0/1) ".
        for (const auto& row : rows()) list << row->AchieveID() << row->labelCount->text() << ' ';
        return list.str();
    }
    _ACHIEVE_DATA recordOf(int32_t id) const
    {
        const auto& all = player.record.AchieveData;
        const auto found = std::ranges::find(all, id, &_ACHIEVE_DATA::nAchieveID);
        // Returns a copy, or a default record if the id is unknown. A missing achievement thus
        // fails the comparison in the test instead of stopping the run, and the record must be
        // fetched again after each change.
        return found == all.end() ? _ACHIEVE_DATA() : *found;
    }
    // The badge is judged by whether its sprite is enabled, not by whether its object is active.
    bool isMarked(int32_t tab) const { return book->GetBadgeTabItem(tab)->object()->get<Sprite>()->isEnabled(); }
    // Counts the requests that reached the service, refused ones included.
    int32_t claims() const { return service.count<_PACKET_REQUEST_ACHIEVE_REWARD>(); }
};

TEST_F(AchievementsTest, ClaimsOneRewardThenAllWithNextSteps)
{
    open();
    EXPECT_TRUE(list().starts_with("10001(0/1) 10011(0/10) 10021(0/100) ")) << list();
    EXPECT_FALSE(book->buttonRewardAll->isEnabled());
    EXPECT_FALSE(isMarked(battle));
    EXPECT_TRUE(isMarked(gift));
    EXPECT_EQ(book->uiAchievementGrade->labelExp->text(), "0% (0/20)");

    // Sixty defeats complete the first hunt (1 needed) and the first two boar steps, and leave the
    // third at 60 of 200. That makes one reward for the single button and two for the button that
    // claims all.
    defeat(3001, 60);
    EXPECT_TRUE(isMarked(battle));
    const int32_t gold = player.point(ePOINT::GOLD);
    tap(rows()[0]->buttonReward);
    run(2);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 500);
    EXPECT_EQ(book->uiTitlebar->GetCounter("Gold")->value, gold + 500);
    // A claimed row without a next step moves to the end of the list and shows its completion
    // sprite, so the boars are now in front.
    EXPECT_TRUE(list().starts_with("10011(10/10) 10021(0/100) ")) << list();
    EXPECT_TRUE(rows().back()->spriteComplete->object()->isActive());
    EXPECT_EQ(book->uiAchievementGrade->labelExp->text(), "50% (10/20)");

    // Read before the claims, because they raise the achievement grade from 0 to 1 and the grade
    // adds 30 health.
    const float health = player.record.fAbility[+eABILITY::HEALTH_POINT];
    tap(book->buttonRewardAll);
    run(3);
    EXPECT_EQ(claims(), 3) << "also for the second step, which was already complete";
    // The count carries over from step to step: the third one starts with the 60 defeats made
    // before it was reached.
    EXPECT_EQ(recordOf(manyBoars).nCount, 60);
    EXPECT_TRUE(list().starts_with("10013(60/200) ")) << list();
    EXPECT_FALSE(book->buttonRewardAll->isEnabled());
    EXPECT_FALSE(isMarked(battle));
    EXPECT_EQ(player.point(ePOINT::ACHIEVEGRADE), 1);
    EXPECT_EQ(book->uiAchievementGrade->labelExp->text(), "25% (20/80)");
    EXPECT_EQ(book->uiAchievementGrade->labelGrade->text(), "Known in the Village");
    EXPECT_EQ(player.record.fAbility[+eABILITY::HEALTH_POINT], health + 30);
    // The service's record has changed already, but the character in the client's zone gets the
    // value later, hence the wait.
    EXPECT_TRUE(waitFor([&] { return entities->_MyChar->info->fAbility[+eABILITY::HEALTH_POINT] == health + 30; }, 5));

    // The effect of the new grade shows only once.
    const auto shines = [this] {
        return bool(book->uiAchievementGrade->spriteGrade->object()->getBelow<ParticleSystem>(true));
    };
    EXPECT_TRUE(shines());
    tap(book->uiTitlebar->buttonClose);
    open();
    EXPECT_FALSE(shines());
}

TEST_F(AchievementsTest, RefusedAndLostClaimsCanBeRepeated)
{
    open();
    defeat(3001, 60);
    // Only the next request is refused; the one after it gets the normal answer.
    service.script<_PACKET_REQUEST_ACHIEVE_REWARD>(server::refuse(ErrorCode::ERROR_MAX_INVENTORY));
    tap(book->buttonRewardAll); // first hunt: refused; boars: claimed
    run(2);
    // ACHIEVESTATE_REWARD means that the reward can still be claimed, ACHIEVESTATE_COMPLETE that
    // it has been. A refusal must leave the first state in place, or the reward would be lost.
    EXPECT_EQ(recordOf(firstHunt).eAchieveState, ACHIEVESTATE_REWARD);
    EXPECT_TRUE(book->buttonRewardAll->isEnabled());
    // The refusal did not hold up the other chain, which went on through two claims from 10011 to
    // 10013.
    EXPECT_TRUE(list().starts_with("10001(1/1) 10013(60/200) ")) << list();

    tap(rows()[0]->buttonReward);
    run(1);
    EXPECT_EQ(recordOf(firstHunt).eAchieveState, ACHIEVESTATE_COMPLETE);
    EXPECT_FALSE(book->buttonRewardAll->isEnabled());
}

TEST_F(AchievementsTest, ReportsFullBagOnceForAllClaims)
{
    MessageBox::Inst();
    open();
    defeat(3001, 60);
    // The numbers are running totals. Each round sends two claims, for the first hunt and the
    // first boar step. As both are refused, the chain does not advance and the next round sends
    // the same two again: 2, then 4.
    for (const int sent : {2, 4}) {
        service.script<_PACKET_REQUEST_ACHIEVE_REWARD>(server::refuse(ErrorCode::ERROR_MAX_INVENTORY).again(2));
        tap(book->buttonRewardAll);
        run(2);
        EXPECT_EQ(claims(), sent);
        ASSERT_TRUE(MessageBox::top());
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        // With one box closed, no other may be left, although two claims were refused.
        EXPECT_FALSE(MessageBox::top());
    }
}

TEST_F(AchievementsTest, CountsLevelsAndEquipmentAndUnlocksTitle)
{
    defeat(3002, 100);
    EXPECT_EQ(recordOf(10021).eAchieveState, ACHIEVESTATE_REWARD);
    open();
    // Tab numbers start at 1, the array at 0.
    tap(book->uiAchievement->uiTab[growth - 1]);
    EXPECT_EQ(list(), "10101(0/7) 10111(3/5) ");
    while (player.point(ePOINT::LEVEL) < 5) player.addExperience(1000);
    run(0.5);
    // Achievement 10111 follows the character's level, from 3/5 to 5/5. Now that it can be
    // claimed, it moves ahead of 10101.
    EXPECT_TRUE(list().starts_with("10111(5/5) ")) << list();
    const int32_t worn = recordOf(10201).nCount;
    EXPECT_GT(worn, 0) << "starting equipment counts";

    tap(book->uiAchievement->uiTab[battle - 1]);
    EXPECT_TRUE(list().starts_with("10001(1/1) 10021(100/100) ")) << list();
    // Row 1 is 10021, the hundred defeats, whose reward unlocks title 4. Row 0 is the first hunt.
    tap(rows()[1]->buttonReward);
    run(1);
    const auto title = std::ranges::find(player.record.TitleData, 4, &_TITLE_DATA::nTitleID);
    EXPECT_EQ(title->eTitleState, eTITLE_STATE::eTITLE_STATE_POSSIBILITY);

    title->eTitleState = eTITLE_STATE::eTITLE_STATE_NONE; // simulates a title that was added later
    // The achievement has been claimed by now, so no further claim could unlock the title; renew()
    // has to make up for it from the record.
    server::Achievements(player).renew();
    EXPECT_EQ(title->eTitleState, eTITLE_STATE::eTITLE_STATE_POSSIBILITY);
}

/// Each chain needs a group of its own, because the service starts only one chain of each group.
TEST_F(AchievementsTest, StartsEveryAchievementChain)
{
    // Picks the rows that the table marks as the start of a chain. A chain that was not started
    // yields a default record, whose id differs from the row's.
    for (const _TABLE_Achieve* row : service.tables.Query("dwStartAchieve = 1", service.tables.mTableAchieve))
        EXPECT_EQ(recordOf(row->dwID).nAchieveID, row->dwID) << row->szTitleName;
}

TEST_F(AchievementsTest, GivesOneGiftPerDay)
{
    // Service and client have clocks of their own, and both must show the same moment. The client
    // takes it as numbers: 20300505 is the date, 183000 is 18:30:00.
    service.setNow({2030, 5, 5, 18, 30});
    GameData::Inst()->SetServerTime({.nDate = 20300505, .nTime = 183000});
    open();
    const auto& panel = *book->uiAchievementGrade;
    const int32_t gold = player.point(ePOINT::GOLD);
    tap(panel.button);
    run(0.5);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 1000);
    constexpr int32_t wellEarned = 11004;
    EXPECT_TRUE(std::ranges::any_of(player.record.QuestData, [](const _QUEST_DATA& task) {
        return task.nQuestID == wellEarned && task.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD;
    })) << "completes the daily quest";
    EXPECT_FALSE(isMarked(gift));
    EXPECT_FALSE(panel.button->isEnabled());
    // From 18:30 to midnight it is 5:30 hours; half a second later the label has gone below that,
    // to 05:29 and some seconds.
    EXPECT_TRUE(panel.labelRemainTime->text().starts_with("05:29:")) << panel.labelRemainTime->text();

    // One second past midnight. The window stays open, so the button must come back without being
    // opened anew.
    service.setNow({2030, 5, 6, 0, 0, 1});
    GameData::Inst()->SetServerTime({.nDate = 20300506, .nTime = 1});
    run(0.2);
    EXPECT_TRUE(panel.button->isEnabled());
    EXPECT_FALSE(panel.labelRemainTime->object()->isActive());
}

TEST_F(AchievementsTest, TitleLinkScrollsToItsAchievement)
{
    // Title and achievement group happen to have the same number, but they are looked up in
    // different places.
    constexpr int32_t swordOfNineRivers = 7, group = 7;
    Pilot::openWindow("Title");
    const auto titles = window<InterTitle>(NGType::Title);
    run(0.3);
    for (const auto& object : titles->uiTitleMain->uiTable->items())
        if (const auto row = object->get<TitleItem>(); row->TitleID() == swordOfNineRivers)
            tap(row->goState[1]->get<Button>());
    run(2);
    // The link has opened the window, so it is only fetched here and not opened by open(), which
    // would hide a broken link.
    book = window<InterAchievement>(NGType::Achievement);
    ASSERT_TRUE(book && book->IsActive());
    const auto all = rows();
    const auto row = std::ranges::find(all, group, [](const auto& row) { return row->AchieveGroup(); });
    ASSERT_NE(row, all.end());
    const auto view = (*row)->object()->getAbove<Panel>();
    // The row must lie wholly within the visible part of its scroll panel, with one unit of
    // tolerance at either edge.
    const Rect clip = view->clipRect(), place = *widgetBounds(view->object(), (*row)->object());
    EXPECT_GE(place.y0, clip.y0 - 1);
    EXPECT_LE(place.y1, clip.y1 + 1);
}

TEST_F(AchievementsTest, EarnedTitleCanBeActivatedAtOnce)
{
    constexpr int32_t banditsBane = 4;
    // Indices into goState, which holds one object for each state of a title row.
    constexpr size_t howToEarn = 1, activate = 2;
    defeat(3002, 100);
    Pilot::openWindow("Title");
    const auto& titles = *window<InterTitle>(NGType::Title)->uiTitleMain;
    tap(titles.toggleGrade[3]);
    const auto all = titles.uiTable->items();
    const auto isIt = [](const Ref<GameObject>& row) { return row->get<TitleItem>()->TitleID() == banditsBane; };
    const Ref<GameObject> row = *std::ranges::find_if(all, isIt);
    // Refers to the row found before the claim. The checks at the end use the same objects, so the
    // title window has to update its existing row when the player returns to it.
    const auto& states = row->get<TitleItem>()->goState;
    tap(states[howToEarn]->get<Button>());
    run(1);
    book = window<InterAchievement>(NGType::Achievement);
    tap(rows()[1]->buttonReward);
    run(1);
    tap(book->uiTitlebar->buttonBack);
    EXPECT_FALSE(states[howToEarn]->isActive());
    EXPECT_TRUE(states[activate]->isActive());
}

TEST_F(AchievementsTest, ShowsAllGradesAndMarksCurrentOne)
{
    // Sets the grade on the service and in the client's data alike, because no packet carries this
    // change across.
    player.point(ePOINT::ACHIEVEGRADE) = GameData::Inst()->_UserData->nPoint[+ePOINT::ACHIEVEGRADE] = 3;
    open();
    Pilot::press("InterAchievement.uiAchievementGrade.grades");
    run(1);
    const auto grades = book->uiAchievementGradeList->uiTable->items();
    ASSERT_EQ(grades.size(), 3u);
    EXPECT_FALSE(grades[0]->get<AchievementGradeItem>()->spriteSelect->object()->isActive());
    // Grades count from 1 and rows from 0, so grade 3 is the last of the three rows.
    EXPECT_TRUE(grades[2]->get<AchievementGradeItem>()->spriteSelect->object()->isActive());
    // The key must close the list of grades alone and leave the window under it open.
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_FALSE(book->uiAchievementGradeList->object()->isActive());
    EXPECT_TRUE(book->IsOpened());
}
