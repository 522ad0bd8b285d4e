/*
 * Sends guild packets and web queries from clients without windows to a game service, and checks
 * the return codes and the state on the server. A code of 1 means success. The first tests build
 * their own service in a temporary folder, while the later ones share a fixture in which Lin and
 * Mei belong to an NPC guild. Two clocks matter there: wait() moves the service's date, by which
 * membership and applications age, while absence is counted from leftAt, which the tests shift by
 * hand or through the engine's time.
 */
#include "../../server/LinAndMei.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/features/guild/Guilds.h"
#include "server/features/guild/Manors.h"
#include "server/features/quests/Quests.h"

namespace server
{
namespace
{
int32_t found(PlainClient& client, const std::string& name)
{
    return client.ask<_PACKET_SERVER_CLIENT_REGIST_MUNPA>(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = name})
        ->nReturnCode;
}
// Success means just that the application has arrived. The player has the grade AWAITER until
// somebody, or an NPC guild itself, accepts.
int32_t join(PlainClient& client, uint32_t guild)
{
    return client.ask<_PACKET_SERVER_CLIENT_JOIN_MUNPA>(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = guild})
        ->nReturnCode;
}
// The same request rejects an applicant, withdraws one's own application and removes a member.
// Which of them applies depends on who asks and on the grade of the player.
int32_t remove(PlainClient& client, const Player& player)
{
    return client
        .ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(
            _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.nMemberID = static_cast<int32_t>(player.record.dwPlayerID)})
        ->nReturnCode;
}
int32_t allow(PlainClient& client, const Player& player)
{
    return client
        .ask<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>(
            _PACKET_CLIENT_SERVER_ALLOW_MUNPA{.nMemberID = player.record.dwPlayerID})
        ->nReturnCode;
}
} // namespace

TEST(GuildAnswersTest, ChecksRightsOfGuildMembersAndKeepsTheGuild)
{
    const TemporaryFolder folder;
    // Declared outside the block, because the second service looks up the same guild.
    uint32_t guild = 0;
    {
        // This service ends with the block. The one created below reads the same folder, so what
        // it knows about the guild must have been stored.
        GameService service({.data = folder.path});
        PlainClient hers(service), his(service), third(service);
        Player &mei = hers.enter("Mei"), &lin = his.enter("Lin"), &gao = third.enter("Gao");
        // The checks go from refusal to refusal: without gold, with a blank name, and with the
        // name of a guild that exists already. The gold is granted after the first one, so that
        // the later ones fail for their own reasons.
        EXPECT_EQ(found(hers, "Cranes"), ErrorCode::ERROR_NEED_GOLD);
        mei.point(ePOINT::GOLD) = lin.point(ePOINT::GOLD) = 9000;
        EXPECT_EQ(found(hers, "  "), ErrorCode::ERROR_REGIST_MUNPA_BANNAME);
        EXPECT_EQ(found(hers, "Red Gate"), ErrorCode::ERROR_REGIST_MUNPA_NICKNAME);
        EXPECT_EQ(found(hers, "Cranes"), 1);
        EXPECT_EQ(found(hers, "Herons2"), ErrorCode::ERROR_MUNPA_JOIN_ALREADY);
        guild = mei.record.MunpaData.dwMunpaID;

        EXPECT_EQ(join(his, 99), ErrorCode::ERROR_MUNPA_JOIN_NOT_EXIST);
        for (PlainClient* const each : {&his, &third}) EXPECT_EQ(join(*each, guild), 1);
        EXPECT_EQ(join(his, guild), ErrorCode::ERROR_MUNPA_JOIN_ALREADY);
        EXPECT_EQ(allow(his, lin), ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER) << "applicants cannot accept themselves";
        EXPECT_EQ(allow(hers, lin), 1);
        EXPECT_EQ(remove(his, gao), ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER);
        EXPECT_EQ(remove(hers, gao), 1);
        EXPECT_EQ(remove(hers, mei), ErrorCode::ERROR_MUNPA_UNREGIST_USER_IN_GUILD) << "the master cannot leave";
        // A rejected applicant no longer belongs to the guild, and the record shows guild 0 again.
        EXPECT_EQ(gao.record.MunpaData.dwMunpaID, 0u);
    }
    GameService service({.data = folder.path});
    PlainClient client(service);
    client.enter("Gao");
    EXPECT_EQ(client.web("munpa", {{"munpaid", guild}})["munpamaster"].toText(), "Mei");
    EXPECT_EQ(client.web("checkmunpamembers", {{"munpaid", guild}})["returncode"].toInt(), 3);
    EXPECT_EQ(client.web("findmunpas", {{"munpaname", ""}})["munpas"].size(), 4u);
    // Without a match the answer has a text in place of the list, so a reader has to look at the
    // kind of value before counting entries.
    EXPECT_TRUE(client.web("findmunpas", {{"munpaname", "?"}})["munpas"].isText());
}

TEST(GuildAnswersTest, VillagerGuildAcceptsApplicantsAfterAWhile)
{
    Time::setFrameStep(0.1);
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient client(service);
    const Player& player = client.enter("Lin");
    EXPECT_EQ(join(client, 2), 1);
    service.update();
    EXPECT_EQ(player.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_AWAITER);
    // The date makes the application two minutes old, and the advance of 1.1 seconds lets the next
    // update do its periodic work. The update before had left Lin an applicant.
    service.setNow(service.now() + TimeSpan::minutes(2));
    Time::advance(1.1);
    service.update();
    EXPECT_EQ(player.record.MunpaMemberData.eMunpaGrade, eMUNPAGRADE::eMUNPAGRADE_NORMAL);
}

TEST(GuildAnswersTest, OnlyMembersReadTheGuildsLists)
{
    const TemporaryFolder folder;
    GameService service({.data = folder.path});
    PlainClient hers(service), his(service), third(service);
    Player& mei = hers.enter("Mei");
    const Player &lin = his.enter("Lin"), &gao = third.enter("Gao");
    mei.point(ePOINT::GOLD) = 9000;
    ASSERT_EQ(found(hers, "Cranes"), 1);
    const uint32_t guild = mei.record.MunpaData.dwMunpaID;
    for (PlainClient* const each : {&his, &third}) ASSERT_EQ(join(*each, guild), 1);
    // Lin is accepted and Gao is not, which gives the three cases compared below: master, member
    // and applicant.
    ASSERT_EQ(allow(hers, lin), 1);
    const Json::Members request{{"munpaid", guild}, {"state", 0}, {"count", 10}};
    // Asks for five lists and notes for each whether the answer has real content. The one waiting
    // player is Gao. Comparing whole arrays shows in a failure which list differs.
    const auto lists = [&](PlainClient& client) {
        return std::array{client.web("munpaawaitors", request)["munpamembers"].size() == 1,
                          client.web("munpalog", request)["log"].size() > 0,
                          client.web("munpastoragelog", request)["returncode"].toInt() == 1,
                          client.web("munpawantedplayers", request)["returncode"].isObject(),
                          client.web("munpaenemyranking", request)["returncode"].isObject()};
    };
    for (PlainClient* const each : {&hers, &his}) EXPECT_EQ(lists(*each), (std::array{true, true, true, true, true}));
    EXPECT_EQ(lists(third), (std::array{false, false, false, false, false})) << "Gao is only an applicant";
    // The guild window of an applicant needs this list, which is public.
    EXPECT_EQ(third.web("munpamembers", request)["munpamembers"].size(), 3u);
    EXPECT_NE(gao.record.MunpaData.dwMunpaID, 0u);

    // This number tells a client whether there is news. It must change with a new application, but
    // not when an applicant is rejected.
    const auto members = [&] { return hers.web("checkmunpamembers", {{"munpaid", guild}})["returncode"].toInt(); };
    const int64_t seen = members();
    EXPECT_EQ(remove(hers, gao), 1);
    EXPECT_EQ(members(), seen) << "only news about applications and members";
    ASSERT_EQ(join(third, guild), 1);
    EXPECT_NE(members(), seen) << "another application";
}

namespace
{
using enum eMUNPAGRADE;

constexpr int32_t wine = 5401;
// Refusals which the tests compare as plain numbers: the NPC leader takes no items, and a member
// who is not inactive cannot be removed.
constexpr int32_t needsNothing = -21035, isStillHere = -21036;

/// Fixture with an NPC guild, which Lin joins first and Mei second.
class TeaHouseTest : public LinAndMei
{
protected:
    static constexpr uint32_t id = 1;
    const uint32_t lins = lin.record.dwPlayerID, meis = mei.record.dwPlayerID;
    Guild& house = Guilds::of(service).get(id);

    TeaHouseTest()
    {
        // The order decides who becomes senior. The pause of 0.01 days is about 14 minutes, long
        // enough for the guild to accept one applicant before the next applies.
        for (PlainClient* const each : {&linsClient, &meisClient}) {
            EXPECT_EQ(join(*each, id), 1);
            wait(0.01);
        }
    }
    // Moves the date and then runs 1.2 seconds, so that the service notices. wait(0) just lets it
    // check again after a test has changed something. The date does not age leftAt, so a long wait
    // does not make anybody inactive.
    void wait(double days)
    {
        service.setNow(service.now() + TimeSpan::days(days));
        run(1.2);
    }
    /// Lets 15 days pass, as no member counts as inactive during the first days of the service.
    void playForWeeks() { wait(15); }
    // The player must be in the guild, as the result of the search is used without a check.
    eMUNPAGRADE gradeOf(uint32_t player) { return house.find(player)->grade; }
    int32_t check(const char* what)
    {
        return static_cast<int32_t>(meisClient.web(what, {{"munpaid", id}})["returncode"].toInt());
    }
    // Hands one wine from the guild's storage to a player. Store some first, or the answer is
    // about the missing wine and not about the rights.
    int32_t handOut(PlainClient& by, uint32_t to)
    {
        return by
            .ask<_PACKET_RESPONSE_MUNPA_REWARD_ITEM>(_PACKET_REQUEST_MUNPA_REWARD_ITEM{
                .nSerial = 1, .nItemID = wine, .nCount = 1, .nRewardPlayerID = static_cast<int32_t>(to)})
            ->nReturnCode;
    }
    void store(int32_t count)
    {
        GuildStorage::of(service, house)
            .add(lin, wine, count, eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_DUNGEON);
    }
    // Sets the gold directly, so that the manor's price is covered, and lets Lin ask for the
    // building. Tests call it while Lin is senior.
    void build()
    {
        house.gold = 100'000;
        EXPECT_EQ(linsClient.ask<_PACKET_RESPONSE_MUNPA_AGIT_CREATE>(_PACKET_REQUEST_MUNPA_AGIT_CREATE{})->nReturnCode,
                  1);
    }
};
} // namespace

TEST_F(TeaHouseTest, LongestMemberBecomesSenior)
{
    constexpr int32_t bestCook = 2003;
    EXPECT_EQ(gradeOf(lins), eMUNPAGRADE_SENIOR);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL);
    store(2);
    EXPECT_EQ(handOut(meisClient, meis), ErrorCode::ERROR_MUNPA_NOT_MUNPAMASTER);
    EXPECT_EQ(handOut(linsClient, house.master().player), needsNothing);
    // Both refusals have left the storage as it was. The successful attempt follows them.
    EXPECT_EQ(GuildStorage::of(service, house).items.at(0).nCount, 2);
    EXPECT_EQ(handOut(linsClient, meis), 1);
    build();
    // The cook is the second of three keepers, hence index 1 below. A week passes before the
    // check, so that the staff has been paid and the payment is in the log.
    const _PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING keepers{.nAdminTableID = {1001, bestCook, 3001}};
    EXPECT_EQ(linsClient.ask<_PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING>(keepers)->nReturnCode, 1);
    wait(7);
    EXPECT_EQ(Manors::of(service).find(id)->keepers[1], bestCook);
    EXPECT_EQ(house.log.back().name, "Aunt Ning") << "the leader, who pays the staff";
}

TEST_F(TeaHouseTest, SeniorCanRemoveOnlyInactiveMembers)
{
    const auto removes = [&](uint32_t member) {
        return linsClient
            .ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(
                _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{.nMemberID = static_cast<int32_t>(member), .nDroptype = 1})
            ->nReturnCode;
    };
    playForWeeks();
    EXPECT_EQ(removes(house.members.at(0).player), ErrorCode::ERROR_CHANGED);
    EXPECT_EQ(removes(house.members.at(1).player), isStillHere);
    EXPECT_EQ(removes(meis), isStillHere);
    // Being senior does not protect Mei for good: the same limits of absence apply to her below.
    house.find(meis)->grade = eMUNPAGRADE_SENIOR; // from an earlier replacement of Lin
    EXPECT_EQ(removes(meis), isStillHere);
    service.disconnect(meisClient.connection);
    // leftAt is in seconds. After 13 days offline Mei still counts as present, and after two more,
    // 15 in total, she can be removed. Mei has to be disconnected first, as a connected member is
    // not absent.
    mei.leftAt -= 13 * 24 * 3600;
    EXPECT_EQ(removes(meis), isStillHere);
    mei.leftAt -= 2 * 24 * 3600;
    EXPECT_EQ(removes(meis), 1);
    EXPECT_EQ(house.log.back().name, "Mei");
}

/// New members must not replace the senior, who can hand out the guild's items.
TEST_F(TeaHouseTest, NextMemberReplacesAnInactiveSenior)
{
    constexpr double day = 24 * 3600;
    service.disconnect(linsClient.connection);
    // With 6.9 days, Mei is just short of the week of membership that a successor needs. The 0.2
    // days further down take her past it.
    wait(6.9);
    PlainClient third(service);
    const uint32_t gaos = third.enter("Gao").record.dwPlayerID;
    EXPECT_EQ(join(third, id), 1);
    // Lin has now been away for four days, which is enough for a replacement, so the missing week
    // is the one thing that holds Mei back.
    lin.leftAt -= 4 * day;
    wait(0);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL) << "Mei has been a member for less than a week";
    // Reduces the absence to 2.5 days. Now Mei's membership is long enough, but Lin's absence is
    // too short. The last step makes it 3.5 days, and Mei is promoted.
    lin.leftAt += 1.5 * day;
    wait(0.2);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL) << "Lin was offline for a weekend";
    service.disconnect(meisClient.connection);
    lin.leftAt -= day;
    wait(0);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_SENIOR) << "Mei is only offline for the night";
    EXPECT_EQ(mei.mails.back().nickname, "Aunt Ning") << "Mei is informed by mail";
    // Lin keeps the grade, so a guild can have two seniors.
    EXPECT_EQ(gradeOf(lins), eMUNPAGRADE_SENIOR);
    EXPECT_EQ(gradeOf(gaos), eMUNPAGRADE_NORMAL);
}

/// A member must not replace the senior just by logging out a little later, or logging in a little earlier.
TEST_F(TeaHouseTest, MembersThatMeetWeeklyKeepTheirSenior)
{
    constexpr double day = 24 * 3600;
    playForWeeks();
    service.disconnect(linsClient.connection);
    run(60);
    service.disconnect(meisClient.connection);
    // Lin left a minute before Mei. The shift puts Lin's absence about 30 seconds above three days
    // and Mei's about 30 seconds below, so a plain comparison with three days would replace Lin.
    for (Player* const each : {&lin, &mei}) each->leftAt -= 3 * day - 30;
    wait(0);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL) << "both left at nearly the same time";
    for (Player* const each : {&lin, &mei}) each->leftAt -= 4 * day;
    // Both have been away for about a week, and Mei comes back first. The arrival alone does not
    // count. When she leaves again, her last visit is a week later than Lin's.
    PlainClient next(service);
    next.enter("Mei");
    wait(0);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL) << "Mei has just arrived";
    service.disconnect(next.connection);
    wait(0);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_SENIOR) << "Mei has played without Lin";
}

TEST_F(TeaHouseTest, AlwaysConnectedMemberDoesNotBlockTheNextSenior)
{
    constexpr double day = 24 * 3600;
    PlainClient third(service);
    const uint32_t gaos = third.enter("Gao").record.dwPlayerID;
    EXPECT_EQ(join(third, id), 1);
    playForWeeks();
    // While Mei stays connected, leftAt keeps the end of her previous visit. Giving Lin the same
    // value makes it look as if Mei had not played since Lin left.
    const double lastVisit = mei.leftAt;
    service.disconnect(linsClient.connection);
    lin.leftAt = lastVisit; // Since then, Mei has been online, and Gao has come and gone.
    // Advances the engine's time and not the date, so that Gao's departure is recorded four days
    // after Lin's. This makes Gao the successor, although Mei joined earlier.
    Time::advance(4 * day);
    service.disconnect(third.connection);
    PlainClient again(service);
    again.enter("Gao");
    wait(0);
    EXPECT_EQ(gradeOf(gaos), eMUNPAGRADE_SENIOR);
    EXPECT_EQ(gradeOf(meis), eMUNPAGRADE_NORMAL);
}

/// In an NPC guild that is not open to all, an active senior member has a day to decide on an application.
TEST_F(TeaHouseTest, SeniorDecidesOnApplicants)
{
    constexpr uint32_t heronsID = 2;
    // wait() takes days, so two minutes are 2 / 1440.
    constexpr double minutes = 2.0 / 1440, day = 24 * 3600;
    Guild& herons = Guilds::of(service).get(heronsID);
    playForWeeks();
    leaveGuild(service, house, lins);
    EXPECT_EQ(join(linsClient, heronsID), 1);
    wait(minutes);
    // Gives the service another round, as acceptance and promotion may not happen in the same one.
    run(1.2);
    ASSERT_EQ(herons.find(lins)->grade, eMUNPAGRADE_SENIOR) << "no other member could accept Lin";

    PlainClient third(service), fourth(service);
    const Player &gao = third.enter("Gao"), &feng = fourth.enter("Feng");
    for (PlainClient* const each : {&third, &fourth}) EXPECT_EQ(join(*each, heronsID), 1);
    wait(minutes);
    // Two minutes were enough for Lin, but with an active senior the applicants keep waiting. They
    // are not in the count.
    EXPECT_EQ(herons.memberCount(), 3);
    EXPECT_EQ(remove(linsClient, gao), 1);
    EXPECT_EQ(join(third, heronsID), ErrorCode::ERROR_MUNPA_JOIN_ALREADY_KICK_OUT);
    // Feng may withdraw and apply again once. After the second withdrawal the guild refuses for a
    // while, as it does at once for Gao, whom the senior has rejected.
    EXPECT_EQ(remove(fourth, feng), 1);
    EXPECT_EQ(join(fourth, heronsID), 1) << "Feng has withdrawn the application";
    EXPECT_EQ(remove(fourth, feng), 1);
    EXPECT_EQ(join(fourth, heronsID), ErrorCode::ERROR_MUNPA_JOIN_ALREADY_KICK_OUT)
        << "the senior member is notified of each application";
    // The refusal ends after about a minute. The application sent now is still open after 0.9
    // days, and accepted after 1.1.
    run(61);
    EXPECT_EQ(join(fourth, heronsID), 1);
    wait(0.9);
    EXPECT_EQ(herons.memberCount(), 3);
    wait(0.2);
    EXPECT_EQ(herons.find(feng.record.dwPlayerID)->grade, eMUNPAGRADE_NORMAL) << "applicants are accepted after a day";

    EXPECT_EQ(join(third, heronsID), 1);
    service.disconnect(linsClient.connection);
    // Four days of absence make Lin inactive, so the guild decides by itself again, and two
    // minutes are enough for Gao.
    lin.leftAt -= 4 * day;
    wait(minutes);
    EXPECT_EQ(herons.find(gao.record.dwPlayerID)->grade, eMUNPAGRADE_NORMAL) << "the senior member is inactive";
}

TEST_F(TeaHouseTest, GuildLogKeepsImportantEntries)
{
    build();
    store(3);
    EXPECT_EQ(handOut(linsClient, meis), 1);
    // Adds one line to the guild's log and one to the storage's, and returns the number by which
    // clients notice changes. The wait of 0.001 days separates the entries by about 86 seconds.
    const auto give = [&] {
        house.tell(mei, +eMUNPA_LOG::MUNPA_LOG_DONATION_GOLD, {"1"});
        store(1);
        wait(0.001);
        return check("checkmunpalog");
    };
    // The flood of 400 donations and 400 wines would push out the older entries, namely the price
    // of the manor and the wine handed to Mei, if they were treated like the rest.
    for (int i = 0; i < 400; ++i) give();
    const int32_t before = check("checkmunpalog");
    EXPECT_NE(give(), before) << "the log has changed";
    const Json history = meisClient.web("munpalog", {{"munpaid", id}})["log"];
    EXPECT_TRUE(std::ranges::any_of(history.items(),
                                    [](const Json& line) { return line["type"].toInt() == MunpaLog::SpentGold; }));
    const Json stored = meisClient.web("munpastoragelog", {{"munpaid", id}, {"count", 100}})["log"];
    // 100 lines were requested. The extra one, at the end, is the old reward.
    EXPECT_EQ(stored.size(), 101u);
    EXPECT_EQ(stored[100]["type"].toInt(), +eMUNPA_STORAGE_LOG::eMUNPA_STORAGE_LOG_REWARD);

    PlainClient third(service);
    third.enter("Gao");
    const int32_t members = check("checkmunpamembers");
    leaveGuild(service, house, lins);
    EXPECT_EQ(join(third, id), 1);
    // The number of players is the same as before, so a check value derived from the count alone
    // would miss the change.
    EXPECT_NE(check("checkmunpamembers"), members) << "one member has left, and another has joined";
}

TEST_F(TeaHouseTest, RemovedMemberKeepsQuestRewardsAndLosesGuildBonuses)
{
    constexpr int32_t bell = 111;
    playForWeeks();
    // The manor brings the guild's bonus, which is asserted before the removal, as its absence
    // afterwards would prove nothing otherwise.
    build();
    run(1.2);
    const auto hasBell = [&] { return std::ranges::count(mei.record.AuraData, bell, &_AURA_DATA::nAuraID) == 1; };
    ASSERT_TRUE(hasBell());
    const float defence = mei.record.fAbility[+eABILITY::PHYSICAL_DEFENCE];
    auto& quest = mei.record.QuestData[+eQUESTSLOT::QUESTSLOT_MUNPA_1];
    ASSERT_NE(quest.nQuestID, 0);
    // The quest is finished, but its reward has not been collected. The removal has to pay it,
    // which shows as more merit points.
    quest.eQuestState = eQUESTSTATE::QUESTSTATE_REWARD;
    service.disconnect(meisClient.connection);
    mei.leftAt -= 15 * 24 * 3600;
    const int32_t merit = mei.point(ePOINT::MUNPAPOINT);
    const _PACKET_CLIENT_SERVER_KICKOUT_MUNPA removal{.nMemberID = static_cast<int32_t>(meis), .nDroptype = 1};
    EXPECT_EQ(linsClient.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(removal)->nReturnCode, 1);
    EXPECT_GT(mei.point(ePOINT::MUNPAPOINT), merit);
    // Mei is offline, so the removal must change her record itself. Both the aura and the defence
    // derived from it have to go.
    EXPECT_FALSE(hasBell());
    EXPECT_LT(mei.record.fAbility[+eABILITY::PHYSICAL_DEFENCE], defence);
    EXPECT_EQ(mei.mails.back().nickname, "茶館");
    // A repeated request finds nobody to remove, and gets its own code.
    EXPECT_EQ(linsClient.ask<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>(removal)->nReturnCode, memberIsGone);
}

TEST_F(TeaHouseTest, GuildSkillExpiresForOfflineMembers)
{
    constexpr int32_t strength = 2001;
    house.skills = {strength};
    mei.point(ePOINT::MUNPAGOLD) = 100;
    // Looks the player up at each call, and works while Mei is offline.
    const auto attack = [&] { return service.player(meis)->record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN]; };
    const float before = attack();
    EXPECT_EQ(meisClient.ask<_PACKET_RESPONSE_MUNPA_BUY_SKILL>(_PACKET_REQUEST_MUNPA_BUY_SKILL{.nSkillID = {strength}})
                  ->nReturnCode,
              1);
    EXPECT_GT(attack(), before);
    service.disconnect(meisClient.connection);
    // This runs as long as the step after the three days. Hence the bonus survives the wait
    // itself, and its later loss is due to the time that has passed.
    run(31);
    EXPECT_GT(attack(), before);
    Time::advance(3 * 24 * 3600);
    run(31);
    EXPECT_EQ(attack(), before);
}

TEST_F(TeaHouseTest, OpeningAGuildAcceptsItsApplicants)
{
    lin.point(ePOINT::GOLD) = 9000;
    // Both have to leave first, as a member of a guild can neither found nor join another.
    leaveGuild(service, house, lins);
    leaveGuild(service, house, meis);
    ASSERT_EQ(found(linsClient, "Cranes"), 1);
    Guild& cranes = *Guilds::of(service).byName("Cranes");
    PlainClient third(service);
    const Player& gao = third.enter("Gao");
    for (PlainClient* const each : {&meisClient, &third}) EXPECT_EQ(join(*each, cranes.id), 1);
    wait(1);
    // After a day there is still just the founder. Unlike an NPC guild, a player's guild does not
    // accept by itself until it is opened.
    EXPECT_EQ(cranes.memberCount(), 1);
    // Fills the guild up to one free place. Mei applied before Gao and gets it.
    while (cranes.memberCount() < mostMunpaMembers - 1)
        cranes.members.push_back({.player = 1, .grade = eMUNPAGRADE_NORMAL, .name = "Sparrow"});
    linsClient.send(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE{.nJoinType = 1});
    run(1.2);
    EXPECT_EQ(cranes.find(meis)->grade, eMUNPAGRADE_NORMAL);
    EXPECT_EQ(cranes.find(gao.record.dwPlayerID)->grade, eMUNPAGRADE_AWAITER) << "the guild is full";
}

TEST_F(TeaHouseTest, SeniorCannotCancelTheGuildFightOfAFightingGuild)
{
    constexpr int32_t alwaysFights = -21041;
    leaveGuild(service, house, lins);
    // Puts Lin directly into the guild as a senior, which skips the application and the promotion.
    Guilds::of(service).byName("Red Gate")->members.push_back({.player = lins, .grade = eMUNPAGRADE_SENIOR});
    // Sets half past twelve on the current day, whatever the time was before.
    service.setNow(service.now().date() + TimeSpan::hours(12.5));
    run(1.2);
    const _PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL request;
    EXPECT_EQ(linsClient.ask<_PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL>(request)->nReturnCode, alwaysFights);
}
} // namespace server
