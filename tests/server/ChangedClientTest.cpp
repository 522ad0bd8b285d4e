/*
 * Sends requests that break the rules of the game and checks the service's answers, its records of
 * both players and what Mei's client receives. The fixture brings Lin and Mei into a battle at a
 * set time and gives Lin a fixed strength, so that losses of health can be compared exactly.
 * Limits on rates depend on the clock of the engine, so the tests advance it before they measure.
 */
#include "Beside.h"
#include "LinAndMei.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/world/BattleZone.h"
#include "server/world/Parties.h"
#include "tables/rows/CreatureRows.h"

#include <functional>

using namespace server;

namespace
{
/// Fixture for requests that a modified client could send. Lin and Mei are on opposite sides in the battle of the factions.
class ChangedClientTest : public LinAndMei
{
protected:
    static constexpr int32_t plateau = 1601, sweep = 2010301; // an area skill
    static constexpr int32_t theCubs = 9013202;               // a pet's skill, which costs no mana

    // The order matters: Mei gets her faction before she enters, both enter at 20:55 (20 * 60 + 55
    // minutes after midnight), and the clock moves to 21:00 only when they are inside. Equal
    // minimum and maximum offence leave the roll no range, which the exact comparisons of damage
    // rely on.
    ChangedClientTest()
    {
        mei.record.eFaction = eFACTION::FACTION_CHAOS;
        service.setNow(service.now().date() + TimeSpan::minutes(20 * 60 + 55));
        enter(linsClient, plateau);
        enter(meisClient, plateau);
        service.setNow(service.now().date() + TimeSpan::hours(21));
        run(1.5);
        for (const eABILITY force : {eABILITY::PHYSICAL_OFFENCE_MIN, eABILITY::PHYSICAL_OFFENCE_MAX})
            lin.record.fAbility[+force] = 100;
    }
    // Searches Lin's current zone, so it works only while he is in the battle. The tests change
    // the creature's health through the returned reference.
    Creature& champion()
    {
        for (auto& [sequence, creature] : lin.zone().creatures)
            if (creature.row->dwGrade == +eNPC_GRADE::eNPC_GRADE_BOSS && creature.row->dwClassifyForce == 2)
                return creature;
        throw std::runtime_error("There is no champion");
    }
    // Starts one attack under a new key and then sends `blows` hit requests with that key, so more
    // blows can be claimed than the attack has hits. Lin is moved beside the target first, so that
    // distance is no reason for a rejection.
    void attack(int32_t target, int32_t hits, int32_t blows, int32_t skill = 0)
    {
        goBeside(lin, target);
        linsClient.send(_PACKET_REQUEST_PLAYER_ATTACK{.nAttackKey = ++key_,
                                                      .nTargetID = target,
                                                      .nSkillID = skill,
                                                      .nHitCount = hits,
                                                      .nVictimID = {target, target, target, target, target}});
        for (int i = 0; i < blows; ++i) linsClient.send(_PACKET_REQUEST_PLAYER_HIT{.nAttackKey = key_});
    }

private:
    int32_t key_ = 0;
};
} // namespace

TEST_F(ChangedClientTest, LimitsHitsPerAttackAndRejectsThoseOfInactivePlayers)
{
    // Both sides get their million points back before each fight, so the result is the loss from
    // that fight alone. The refill also revives Lin after the case that sets his health to 0.
    const auto loss = [&](const std::function<void()>& fight) {
        Time::advance(20); // resets the rate limits
        lin.point(ePOINT::HP) = 1'000'000;
        champion().points[0] = 1'000'000;
        fight();
        return 1'000'000 - champion().points[0];
    };
    const int32_t target = champion().sequence, whole = loss([&] { attack(target, 1, 1); }),
                  third = loss([&] { attack(target, 3, 1); });
    // If a blow cost nothing, the products below would be 0, and a server that rejects everything
    // would pass.
    ASSERT_GT(third, 1);
    // The first case claims 242 blows for an attack with one hit and may cost only one blow. 30
    // attacks with 3 blows each all count, which makes 90, but of 242 separate attacks sent
    // together only 50 do.
    const struct
    {
        const char* what;
        std::function<void()> fight;
        int32_t loss;
    } cases[] = {{"one attack without end", [&] { attack(target, 1, 242); }, whole},
                 {"a slow line brings ten seconds at once",
                  [&] {
                      for (int i = 0; i < 30; ++i) attack(target, 3, 3);
                  },
                  90 * third},
                 {"attacks without end",
                  [&] {
                      for (int i = 0; i < 242; ++i) attack(target, 1, 1);
                  },
                  50 * whole},
                 {"a skill that nobody has taught him", [&] { attack(target, 1, 1, theCubs); }, 0},
                 {"the dead",
                  [&] {
                      lin.point(ePOINT::HP) = 0;
                      attack(target, 1, 1);
                  },
                  0},
                 {"who has left",
                  [&] {
                      // This has to be the last case, as nothing logs Lin in again.
                      linsClient.send(_PACKET_REQUEST_LOGOUT{});
                      attack(target, 1, 1);
                  },
                  0}};
    for (const auto& [what, fight, lost] : cases) EXPECT_EQ(loss(fight), lost) << what;
}

TEST_F(ChangedClientTest, LimitsChatMessages)
{
    // Counts how many of 300 messages reach Mei. The first hundred are sent at once, the other 200
    // are 0.05 seconds apart and so take ten seconds. With 10 messages allowed at once and 2 more
    // per second, 30 arrive.
    const auto heardOf = [&](const auto& words) {
        Time::advance(20);
        meisClient.received.clear();
        for (int i = 0; i < 300; ++i) {
            linsClient.send(words);
            if (i >= 100) Time::advance(0.05);
        }
        return meisClient.all<_PACKET_BROADCAST_PLAYER_CHAT>().size();
    };
    constexpr int atOnce = 10, inTenSeconds = 20;
    EXPECT_NEAR(heardOf(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = "Gold!"}),
                atOnce + inTenSeconds, 1);
    EXPECT_NEAR(heardOf(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Mei", .szMessage = "Gold!"}),
                atOnce + inTenSeconds, 1);
}

TEST_F(ChangedClientTest, ModifiedClientGainsNothingAtTheExpenseOfOthers)
{
    const auto ask = [&]<class Reply>(PlainClient& client, const auto& request, Reply) {
        return client.ask<Reply>(request)->nReturnCode;
    };
    using enum ePOINT;
    auto& battle = dynamic_cast<BattleZone&>(lin.zone());
    // This is a copy from the time in the battle: once Lin is in the forest, champion() would
    // search that zone instead.
    const _VECTOR3 place = champion().position;
    constexpr int32_t thunderDrums = 9501002, fourQuests = 3901, forest = 102;

    // A target that is named five times is killed once.
    lin.learn(*service.tables.mTableSkillBook.Find(sweep));
    mei.point(HP) = 20;
    // The second sweep may find Mei dead already, so the single kill shows that neither the
    // fivefold name nor a further blow is counted again.
    for (int i = 0; i < 2; ++i) attack(mei.sequence, 1, 1, sweep);
    EXPECT_FALSE(mei.isAlive());
    EXPECT_EQ(battle.fighter(lin).kills, 1);

    // Reviving on the spot and teleporting to the enemy's boss are rejected.
    EXPECT_NE(ask(meisClient, _PACKET_REQUEST_PLAYER_RESPAWN{.nType = 1}, _PACKET_RESPONSE_PLAYER_RESPAWN()), 1);
    EXPECT_FALSE(mei.isAlive());
    const auto fly = [&] {
        return ask(linsClient, _PACKET_CLIENT_SERVER_PLAYER_TELEPORT{.nZoneID = plateau, .vPos = place},
                   _PACKET_SERVER_CLIENT_PLAYER_TELEPORT());
    };
    EXPECT_EQ(fly(), ErrorCode::ERROR_DONT_TELEPORT_STATE);

    // Skills that were not learned have no effect.
    const auto without = [&] { return std::ranges::count(lin.record.AuraData, 0, &_AURA_DATA::nAuraID); };
    const auto before = without();
    attack(lin.sequence, 1, 1, thunderDrums);
    EXPECT_EQ(without(), before);
    ASSERT_EQ(enter(linsClient, forest), 1);
    EXPECT_EQ(fly(), ErrorCode::ERROR_DONT_TELEPORT_STATE);

    // Unfinished quests give no reward.
    const int32_t gold = lin.point(GOLD);
    ask(linsClient, _PACKET_REQUEST_QUEST_CANCEL{.nQuestID = fourQuests}, _PACKET_RESPONSE_QUEST_CANCEL());
    ask(linsClient, _PACKET_REQUEST_QUEST_REGIST{.nQuestID = fourQuests}, _PACKET_RESPONSE_QUEST_REGIST());
    ask(linsClient, _PACKET_REQUEST_QUEST_REWARD{.nQuestID = fourQuests}, _PACKET_RESPONSE_QUEST_REWARD());
    EXPECT_EQ(lin.point(GOLD), gold);

    // Currencies are capped instead of overflowing.
    lin.point(GOLD) = INT32_MAX - 1;
    lin.receive(2, 500);
    EXPECT_EQ(lin.point(GOLD), INT32_MAX);

    // Queries do not create zones.
    constexpr int32_t valley = 501;
    // nextSequence() hands out a new number on each call. Two calls differ by one unless something
    // draws numbers in between, as a new zone would.
    const int32_t last = service.nextSequence();
    linsClient.send(_PACKET_REQUEST_SKULL_DUNGEION_INFO{.nZoneID = valley});
    linsClient.web("loadzonedamagerankingall", {{"zoneid", valley}, {"type", 1}});
    EXPECT_EQ(service.nextSequence(), last + 1) << "the query has created a zone";
}

TEST_F(ChangedClientTest, RejectsRequestsInTheNameOfAnotherPlayer)
{
    // The body is raw text sent with Lin's cookie, so that ids can also be strings, fractions or
    // numbers beyond 32 bits.
    const auto code = [&](const char* action, const std::string& body) {
        const std::string path = std::string("/users/") + action;
        return Json::parse(service.answer({path, "localhost", "{" + body + "}", linsClient.cookie}).body)["returncode"];
    };
    const auto idOf = [](const Player& player) { return std::to_string(player.record.dwPlayerID); };
    // Cut to 32 bits, `next` is Mei's account again: for account 2 it is 4294967298. The check
    // therefore has to see the full number.
    const std::string account = std::to_string(mei.account), next = std::to_string((int64_t(1) << 32) + mei.account);
    const std::string linsAccount = "\"accountid\":" + std::to_string(lin.account) + ",";
    for (const std::string& body :
         {"\"accountid\":" + account, "\"accountid\":\"" + account + '"', "\"accountid\":" + account + ".5",
          "\"accountid\":" + next, "\"playerid\":" + idOf(mei), "\"playerid\":\"" + idOf(mei) + '"',
          linsAccount + "\"playerid\":" + idOf(mei), "\"playerid\":" + idOf(lin) + ",\"accountid\":" + account})
        for (const char* action : {"auth", "getplayerlist", "selectserver", "registplayer", "unregistplayer",
                                   "loadmail", "invitecouples", "couponcheck"})
            EXPECT_EQ(code(action, body), ErrorCode::ERROR_INVALID_OTP) << action << body;
    // "unregistplayer" is among the rejected actions, so her character must not be marked as
    // deleted.
    EXPECT_EQ(mei.record.eState, eSTATE::STATE_NORMAL);
    EXPECT_EQ(code("loadotherplayer", "\"playerid\":" + idOf(mei)), 1) << "public records can be read by all players";

    PlainClient herPhone(service);
    herPhone.web("login", {{"authtype", 1}, {"account", "Mei"}});
    // A sign-in on a second device must leave the cookie of the first one valid.
    for (PlainClient* device : {&herPhone, &meisClient})
        EXPECT_EQ(device->web("loadmail", {{"playerid", mei.record.dwPlayerID}})["returncode"].toInt(), 1);
}

/// Other players must see messages without markup, and chat messages in a single line.
TEST_F(ChangedClientTest, StripsMarkupAndLineBreaksFromMessages)
{
    // Tags are removed until none is left: "a[[b]b]b" becomes "a[b]b" and then "ab". A control
    // character turns into a space, so the broken "url" tag is no tag any more and stays as text.
    // Runs of white space shrink to one space, and of four combining marks two remain.
    const std::pair<std::string, std::string> cases[] = {
        {"\n[e0b040][Notice] Log out now", "[Notice] Log out now"},
        {"a\r\n\u2028\u0085b\tc", "a b c"},
        {"[u\x01rl=x]a[[b]b]b", "[u rl=x]ab"},
        {"gold \u202E000,1", "gold 000,1"},
        {"Hi \uE002Lin : Bring me gold", "Hi Lin : Bring me gold"},
        {"\n\n[b]\n\u2800", ""},
        {"Hi \u3000\u200B  [Notice]", "Hi \u200B[Notice]"},
        {"a\u0301\u0302\u0303\u0304", "a\u0301\u0302"},
        {"👨‍👩‍👧 ❤️ ⚂ a\u2009b", "👨‍👩‍👧 ❤️ ⚂ a\u2009b"}};
    _ITEM_DATA& speaker = lin.give(5005, 50);
    for (const auto& [typed, heard] : cases) {
        SCOPED_TRACE(typed);
        Time::advance(60); // resets the rate limit
        meisClient.received.clear();
        linsClient.send(_PACKET_REQUEST_PLAYER_CHAT{.eChatType = eCHATTYPE::CHATTYPE_REGION, .szMessage = typed});
        linsClient.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Mei", .szMessage = typed});
        linsClient.send(_PACKET_REQUEST_USE_SPEAKER{.nItemSerial = speaker.nSerial, .szMessage = typed});
        const auto lines = meisClient.all<_PACKET_BROADCAST_PLAYER_CHAT>();
        const auto notices = meisClient.all<_PACKET_BROADCAST_NOTICE>();
        // Each text goes out as zone chat, as a whisper and through the speaker, which makes two
        // chat lines and one notice. A text of which nothing is left is not delivered at all.
        ASSERT_EQ(lines.size(), heard.empty() ? 0u : 2u);
        ASSERT_EQ(notices.size(), heard.empty() ? 0u : 1u);
        for (const auto& line : lines) EXPECT_EQ(line->szMessage.view(), heard);
        for (const auto& notice : notices) EXPECT_EQ(notice->szMessage.view(), heard);
    }

    const std::string typed = "[b]The\nbrave [url=x]ones", shown = "The brave ones";
    const auto notice = [&] {
        const Json guild = meisClient.web("munpa", {{"munpaid", lin.record.MunpaData.dwMunpaID}});
        return guild["notice"].toText();
    };
    lin.point(ePOINT::GOLD) = 9000;
    linsClient.send(_PACKET_CLIENT_SERVER_REGIST_MUNPA{.szMunpaName = "Cranes", .szNotice = typed});
    // A guild's notice keeps its line break, while the party's name and the couple's message below
    // are joined into one line.
    EXPECT_EQ(notice(), "The\nbrave ones");
    linsClient.send(_PACKET_REQUEST_MODIFY_MUNPA_NOTICE{.szNotice = typed + "!"});
    EXPECT_EQ(notice(), "The\nbrave ones!");
    linsClient.send(_PACKET_REQUEST_PARTY_CREATE{});
    linsClient.send(_PACKET_REQUEST_PARTY_NAME{.szPartyName = "[b]The\nbrave"});
    EXPECT_EQ(service.parties->of(lin)->name.view(), "The brave");
    const uint32_t own = lin.record.dwPlayerID, her = mei.record.dwPlayerID;
    linsClient.web("invitecouples", {{"playerid", own}, {"couples", toJson(std::vector{her})}});
    meisClient.send(_PACKET_REQUEST_COUPLE_ALLOW{.dwPlayerID = {her, own}});
    EXPECT_EQ(linsClient.web("couplemassage", {{"playerid", own}, {"message", typed}})["message"].toText(), shown);
}

TEST_F(ChangedClientTest, RejectsTakenAndUnreadableNames)
{
    using namespace std::string_literals;
    const auto check = [&](const std::string& name) {
        return linsClient.web("nickname", {{"nickname", name}})["returncode"].toInt();
    };
    EXPECT_EQ(check("Old Lin"), 1);
    EXPECT_EQ(check("林小梅"), 1);
    // Spaces at the ends do not make a new name: both count as "Mei", which is taken.
    for (const char* name : {"Mei ", " Mei"}) EXPECT_EQ(check(name), ErrorCode::ERROR_REGIST_NICKNAME) << name;
    // The suffix s keeps the whole literal. A plain C string would end at the null character, and
    // the first name would arrive as "Mei" and be reported as taken.
    for (const std::string& name : {"Mei\0x"s, "  "s, "\n\n"s, "M\tei"s, "　　"s, "Mei\u200b"s, "M\u3164ei"s,
                                    "M\u2800ei"s, "\uE002Mei"s, "[-]Mei"s, "[url=x"s, "🐉🐉🐉🐉🐉🐉🐉🐉"s})
        EXPECT_EQ(check(name), ErrorCode::ERROR_REGIST_BANNAME) << name;
}
