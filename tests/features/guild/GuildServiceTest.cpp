/*
 * Checks guild quests, skill levels with the buffs that members buy, and the payout of guild
 * currencies. The fixture founds a level 2 guild with points and gold to spend, and gives both
 * members 100 guild coins. Tests act through the quest and skill pages and compare the client's
 * user() with the server's player, mei and guild(). Mei buys through her own client, and direct
 * edits of guild() stand for what other leaders do meanwhile.
 */
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildQuest.h"
#include "features/guild/UIGuildSkill.h"
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Guild.h"
#include "player/Dates.h"
#include "player/User.h"
#include "server/features/items/Rewards.h"
#include "server/features/quests/Quests.h"
#include "WithGuild.h"

/// Guild quests, skills and currencies. The player is the master. Mei is a member, and has her own client.
class GuildServiceTest : public WithGuild
{
protected:
    // The quest counters and coins are also copied into the client's data by hand, so that both
    // sides start from the same numbers.
    GuildServiceTest()
    {
        player.point(ePOINT::GOLD) = 50000;
        for (server::Player* const each : {&player, &mei}) each->point(ePOINT::MUNPAGOLD) = 100;
        player.tellCurrencies();
        player.addExperience(20000);
        found({.level = 2, .points = 1000, .gold = 1000});
        know();
        user().nQuestCount = player.record.nQuestCount;
        user().nPoint[+ePOINT::MUNPAGOLD] = 100;
        run(1);
    }

    // Page 1 holds the quests, page 5 the skills. The first wait is for the window, the second for
    // the page's data.
    static Ref<UIGuild> openPage(size_t page)
    {
        Pilot::openWindow("Guild");
        run(1);
        const auto pages = window<InterGuild>(NGType::Guild)->uiGuild;
        tap(pages->toggle[page]);
        run(1);
        return pages;
    }
    // The items are rebuilt on updates, so collect them again after each step.
    static std::vector<Ref<UIGuildQuestItem>> quests(const Ref<UIGuild>& pages)
    {
        return pages->quest->uiTable->object()->getAllBelow<UIGuildQuestItem>();
    }
};

// Takes one quest from start to reward. The list must then hold three quests again, without the
// completed one.
TEST_F(GuildServiceTest, ReplacesCompletedQuestWithNewOne)
{
    const auto pages = openPage(1);
    ASSERT_EQ(quests(pages).size(), 3u);
    // Keeps the ID and not the item, which will not outlive the rebuilding of the list.
    const int32_t first = quests(pages)[0]->_qData->QuestID;
    tap(quests(pages)[0]->btnStart);
    run(1);
    // While one quest is running, no other can be started.
    EXPECT_FALSE(quests(pages)[1]->btnStart->isEnabled());
    tap(quests(pages)[0]->btnComplete);
    Pilot::press("MessagePopup.buttonDatas1.button"); // confirms the price
    run(1);
    tap(quests(pages)[0]->btnReward);
    pages->quest->UpdateData(); // rebuilds the list items before the reply
    run(1);
    ASSERT_EQ(quests(pages).size(), 3u);
    for (const auto& row : quests(pages)) EXPECT_NE(row->_qData->QuestID, first);
    EXPECT_TRUE(quests(pages)[0]->btnStart->isEnabled());
    EXPECT_EQ(pages->quest->labelClearCount->text(), "1/10");
    EXPECT_GT(user().nPoint[+ePOINT::MUNPAPOINT], 0) << "merit points";
    EXPECT_GT(user().nPoint[+ePOINT::MUNPAGOLD], 100) << "guild coins";
    EXPECT_GT(guild().exp, 0);
    // Besides the player's own reward, the guild's storage receives one item.
    EXPECT_EQ(server::GuildStorage::of(service, guild()).items.size(), 1u);

    tap(pages->quest->btnUpdate);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_EQ(pages->quest->labelUpdateCount->text(), "1/10");
    EXPECT_EQ(quests(pages).size(), 3u);
    // Set in the client alone, so the refusal has to come before any question about the price.
    user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_MUNPA_REFRESH] = 10;
    tap(pages->quest->btnUpdate);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "That was enough for today.")
        << "must not ask for gold at the daily limit";
    Pilot::press("MessagePopup.buttonDatas0.button");

    // Leaving the guild must clear its quests from the client as well.
    InterGuild::unregistMunpaMember();
    EXPECT_TRUE(QuestManager::instance()->_guildQeust.All().empty());
}

// Raises a skill twice, then buys its buff for both members. The second half changes the skill on
// the server while the page is open.
TEST_F(GuildServiceTest, LeaderRaisesSkillAndMembersBuyBuff)
{
    const auto skill = openPage(5)->skill;
    // There is no buff to buy until the guild has raised the skill.
    EXPECT_FALSE(skill->btnOneBuy->isEnabled());
    // The guild pays these prices. The player's 100 coins stay untouched until the buff is bought.
    for (const char* price : {"60", "150"}) {
        EXPECT_EQ(skill->labelLevelUpMG->text(), price);
        tap(skill->btnLevelUp);
        run(1);
    }
    // The higher level replaces the lower one, so the list holds 2002 alone and not 2001 as well.
    EXPECT_EQ(guild().skills, std::vector<int32_t>{2002});
    EXPECT_FALSE(skill->btnLevelUp->isEnabled()); // the guild level is too low
    const float before = player.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN];
    tap(skill->btnOneBuy);
    run(1);
    EXPECT_TRUE(skill->popup1->isActive());
    EXPECT_TRUE(
        skill->uiTable->object()->getAllBelow<UIGuildSkillItem>()[0]->labelTime->text().starts_with("Time left "));
    // The buff costs 15 coins: 100 - 15 = 85. Mei pays the same below.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 85);
    EXPECT_GT(user().fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN], before);

    const auto buy = [&](int32_t which) {
        return client.ask<_PACKET_RESPONSE_MUNPA_BUY_SKILL>(_PACKET_REQUEST_MUNPA_BUY_SKILL{.nSkillID = {which}});
    };
    // Only the guild's current level is for sale, so the lower one is refused.
    EXPECT_LT(buy(2001)->nReturnCode, 0);
    EXPECT_EQ(buy(2002)->nMunpaGold, 85);
    // Seconds until Mei's buff ends, by the server's clock. The buff must be in her list, as the
    // result of the search is not checked.
    const auto timeLeft = [&](int32_t id = 2002) {
        const auto aura = std::ranges::find(mei.record.AuraData, id, &_AURA_DATA::nAuraID);
        return (GetDateTime(aura->DateTime) - service.now()).totalSeconds();
    };
    const double once = timeLeft();
    buy(2002);
    // The tolerance covers the time that passes between the purchases.
    EXPECT_NEAR(timeLeft(), 2 * once, 10) << "each purchase extends the time";
    guild().skills = {2003};
    const auto higher = buy(2003);
    // Unused slots have ID 0. One used slot means that level 2003 has taken the place of 2002
    // instead of adding to it.
    EXPECT_EQ(std::ranges::count_if(higher->AuraData, [](const _AURA_DATA& aura) { return aura.nAuraID != 0; }), 1);
    // Two purchases of 2002 and one of 2003 add up to three periods.
    EXPECT_NEAR(timeLeft(2003), 3 * once, 15) << "time paid for a lower level is kept";

    skill->OnClose();
    skill->OnOpen();
    run(1);
    EXPECT_EQ(skill->labelLevel->text(), "Level 3") << "raised by another leader";

    // With plenty of everything, the refusals below can only come from the changed skill level.
    guild().level = 10;
    guild().points = guild().gold = 100'000;
    user().nPoint[+ePOINT::MUNPAGOLD] = 1000;
    skill->OnClose();
    skill->OnOpen();
    run(1);
    for (const auto& [button, why] : {std::pair(skill->btnOneBuy, "This has changed meanwhile. Please look again."),
                                      {skill->btnLevelUp, "Somebody of your guild has seen to this already."}})
    {
        // Raises the skill just before each tap, so the page is one level behind: 2003 becomes
        // 2004, then 2005.
        ++guild().skills[0];
        tap(button);
        run(1);
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), why);
        Pilot::press("MessagePopup.buttonDatas0.button");
    }
    // The page has caught up after the refusals without being opened again.
    EXPECT_EQ(skill->labelLevel->text(), "Level 5");
}

TEST_F(GuildServiceTest, GuildCurrenciesNeedNoBagSpace)
{
    // Both currencies are paid out under item IDs, yet must end up as points.
    constexpr int32_t merit = 34, gold = 35;
    const int32_t before = user().nPoint[+ePOINT::MUNPAPOINT];
    server::payOut(player, std::vector<server::Reward>{{merit, 5}, {gold, 7}});
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAPOINT], before + 5);
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 107);
    // Credited to the balance, the merit points must not lie in the bag as an item too.
    EXPECT_EQ(std::ranges::count(player.record.ItemData, merit, &_ITEM_DATA::nItemID), 0);
}
