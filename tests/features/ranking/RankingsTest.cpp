/*
 * Tests the ranking window against a service with a known order of players and guilds. The
 * constructor sets up levels and the guild before it opens the window, so the first lists already
 * contain them. The tests then switch groups and rankings by tapping, let time run for the reply,
 * and compare the texts on screen.
 */
#include "../../world/InZone.h"
#include "features/ranking/InterRank.h"
#include "player/User.h"
#include "server/features/guild/Guilds.h"

/// The ranking window. Mei has a higher level than the player. The player leads a guild.
class RankingsTest : public WithMei
{
protected:
    Ref<UIRank> rank;

    RankingsTest()
    {
        // Mei's 5000 against 1000 puts her first and the player second, hence the trophy02 in the
        // test of the levels.
        mei.addExperience(5000);
        player.addExperience(1000);
        server::Guilds& guilds = server::Guilds::of(service);
        const uint32_t id = ++guilds.last;
        guilds.guilds.push_back(
            {.id = id,
             .name = "Cranes",
             .mark = "Icon_GM_05",
             .level = 9,
             .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE::eMUNPAGRADE_MASTER}}});
        server::showGuild(service, guilds.guilds.back());
        // The guild was put straight into the service's list, so the client's copy of the
        // membership is set here.
        user().MunpaData = player.record.MunpaData;
        run(1);
        Pilot::openWindow("Rank");
        run(1);
        rank = window<InterRank>(NGType::Rank)->uiRank;
    }

    void choose(const std::string& name)
    {
        for (const auto& toggle : rank->uiTableSubGroup->object()->getAllBelow<NameToggle>())
            if (toggle->labelName->text() == name) return tap(toggle->toggle);
        FAIL() << name;
    }
    // Joins place, name and points with spaces. The place is the label's text if the label is
    // active, otherwise the name of the trophy sprite, as in "UI_Ranking_trophy01 Cranes 9".
    std::string ownLine() const
    {
        const RankItem& own = *rank->rankItem;
        return (own.labelIndex->object()->isActive() ? own.labelIndex->text() : own.spriteIndex->spriteName()) + " " +
               (own.labelName->object()->isActive() ? own.labelName : own.labelGuild2)->text() + " " +
               own.labelPoint->text();
    }
    // Needs at least one row in the table.
    std::string first() const
    {
        return static_cast<const RankingBase&>(*rank->uiTableRank->GetCellData(0)).nickname.str();
    }
};

TEST_F(RankingsTest, ShowsOwnRankAndRowsOfEachRanking)
{
    const std::string name = player.record.szNickName.str();
    EXPECT_EQ(rank->labelSubGroupInfo->text(), "The levels of all characters of an account together.");
    choose("Level");
    run(1);
    EXPECT_EQ(first(), "Mei");
    EXPECT_EQ(ownLine(), "UI_Ranking_trophy02 " + name + " " + std::to_string(player.point(ePOINT::LEVEL)));

    // Players without points have no rank.
    tap(rank->toggleGroup[5]);
    run(1);
    EXPECT_EQ(ownLine(), "- " + name + " ");

    tap(rank->toggleGroup[6]);
    run(1);
    choose("Attack");
    run(1);
    EXPECT_EQ(ownLine(), "UI_Ranking_trophy01 " + name + " 11") << "value of the pet";

    tap(rank->toggleGroup[2]);
    run(1);
    EXPECT_EQ(ownLine(), "UI_Ranking_trophy01 Cranes 9");
    choose("Power");
    run(1);
    EXPECT_TRUE(ownLine().starts_with("UI_Ranking_trophy01 Cranes ")) << "NPC guilds have no rank";
}

/// Of two rankings that load at the same time, the window shows only the one selected last.
TEST_F(RankingsTest, LateReplyDoesNotReplaceNewerSelection)
{
    // The reply for Level is due at 4 and the one for Constellations at 6. The checks at 5 and 7
    // thus see the window after each of them.
    service.lag = 4;
    choose("Level");
    run(2);
    choose("Constellations");
    run(3);
    EXPECT_EQ(rank->labelSubGroupInfo->text(), "The levels of all characters of an account together.");
    run(2);
    EXPECT_EQ(rank->labelSubGroupInfo->text(), "The levels of all constellations together.");
    EXPECT_EQ(rank->uiTableRank->MaxCellData(), 0);
    // The wait of 0.1 is far shorter than the lag, so the row must come from the reply that was
    // not shown before.
    choose("Level"); // cached
    run(0.1);
    EXPECT_EQ(first(), "Mei");
}
