/*
 * Tests event rewards, event series, the roulette draw and daily activity points on the service
 * alone, with no game windows. Each test signs one player in through PlainClient, then sends a
 * request packet and checks the reply, or calls Quests and Events directly and checks the player's
 * record. Days pass by moving the service's clock. The tests follow each move with a refresh
 * request or a renew before they look at the record again.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../SampleIds.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "server/features/events/Events.h"
#include "server/features/quests/Quests.h"
#include "tables/rows/EventRows.h"

namespace server
{
using enum eEVENTSTATE;

namespace
{
// firstStep and lastStep bound one series with consecutive ids: taking 701 leads to 702, and
// nothing follows 720.
constexpr int32_t entry = 101, tenMonsters = 103, firstStep = 701, lastStep = 720;

class EventAnswersTest : public testing::Test
{
protected:
    // The order matters: the service needs the folder's path, the client needs the service, and
    // the player comes from the client. Destruction runs the other way round, so the folder
    // outlives the service that uses it.
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    PlainClient client{service};
    Player& gao = client.enter("Gao");

    // Gives a copy, so writing to the result changes nothing in the record. An id that the player
    // does not have yields an empty entry, whose nEventID is 0.
    _EVENT_DATA event(int32_t id) const
    {
        const auto& events = gao.record.EventData;
        const auto found = std::ranges::find(events, id, &_EVENT_DATA::nEventID);
        return found == events.end() ? _EVENT_DATA() : *found;
    }
    Held<_PACKET_RESPONSE_EVENT_REWARD> take(int32_t id)
    {
        return client.ask<_PACKET_RESPONSE_EVENT_REWARD>(_PACKET_REQUEST_EVENT_REWARD{.nEventID = id});
    }
    int32_t point(ePOINT kind) const { return gao.record.nPoint[+kind]; }
};
} // namespace

TEST_F(EventAnswersTest, EventsPayOnceAndRestartEachDay)
{
    EXPECT_EQ(client.play("Gao", "Gao")->nEventControl, 1);
    EXPECT_EQ(event(entry).eEventState, EVENTSTATE_REWARD);
    EXPECT_EQ(event(tenMonsters).nEventID, tenMonsters);
    // No kill has been counted yet, so a claim made too early gets the same code as a second
    // claim.
    EXPECT_EQ(take(tenMonsters)->nReturnCode, ErrorCode::ERROR_ALEADY_REWARD);

    gao.point(ePOINT::SEASONPASS) = 5;
    EXPECT_EQ(take(entry)->nReturnCode, 1);
    EXPECT_EQ(point(ePOINT::ROULETTEPOINT2), 1);
    const auto all = client.all<_PACKET_BROADCAST_PLAYER_EXP>();
    ASSERT_EQ(all.size(), 1) << "only this packet reports tickets";
    EXPECT_EQ(all[0]->nPoint[+ePOINT::ROULETTEPOINT2], 1);
    EXPECT_EQ(take(entry)->nReturnCode, ErrorCode::ERROR_ALEADY_REWARD);
    EXPECT_EQ(point(ePOINT::ROULETTEPOINT2), 1);

    // Leaves 7 kills and some play time behind, so that the zeros expected below prove a reset.
    Quests(gao).count(eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ALL, 0, 7);
    gao.point(ePOINT::PLAYTIME) = 500;
    service.setNow(service.now() + TimeSpan::days(1));
    client.ask<_PACKET_RESPONSE_REFRESH>(_PACKET_REQUEST_REFRESH{});
    EXPECT_EQ(event(entry).eEventState, EVENTSTATE_REWARD) << "being online counts for the new day, too";
    EXPECT_EQ(event(tenMonsters).nCount[0], 0);
    EXPECT_EQ(point(ePOINT::PLAYTIME), 0);
    EXPECT_EQ(point(ePOINT::ROULETTEDAILYPOINT), 100);
}

TEST_F(EventAnswersTest, RouletteSurvivesNegativeWeights)
{
    // Ids 6 to 2 get -1 each, which brings the sum to -5, and id 1 then gets 5. The six weights
    // add up to 0 although one of them can win, so a draw over the plain sum would have no range.
    int32_t sum = 0;
    for (int32_t id = 6; id >= 1; --id) {
        int32_t& weight =
            const_cast<_TABLE_EVENT_ROULETTE_REWARD*>(service.tables.mTableEventRouletteReward.Find(id))->dwItemRate;
        weight = id == 1 ? -sum : -1;
        sum += weight;
    }
    gao.point(ePOINT::ROULETTEPOINT) = 10'000;
    const auto reply = client.ask<_PACKET_RESPONSE_ROULETTE_REWARD>(_PACKET_REQUEST_ROULETTE_REWARD{});
    EXPECT_EQ(reply->nReturnCode, 1);
    EXPECT_EQ(reply->nRewardID, 1) << "entries with a negative weight never win";
}

TEST_F(EventAnswersTest, PaysRewardsOfEndedEventsAndAllowsTheirReturn)
{
    constexpr int32_t forTheCook = 303;
    // Refers to the entry in the record itself, unlike event(), so the test can write to it. The
    // event must be in the record.
    const auto find = [&]() -> _EVENT_DATA& {
        return *std::ranges::find(gao.record.EventData, forTheCook, &_EVENT_DATA::nEventID);
    };
    const DateTime now = service.now();
    const auto goTo = [&](DateTime time) {
        service.setNow(time);
        Events(gao).renew();
    };
    find() = {forTheCook, EVENTSTATE_REWARD, {5, 5}};
    const int32_t before = point(ePOINT::RUBY);
    // By 2100 the event is over, and renewing pays the unclaimed reward. The second pass must find
    // nothing left to pay: 15 rubies in all, not 30.
    for (int times = 0; times < 2; ++times) goTo(DateTime(2100, 1, 1));
    EXPECT_EQ(point(ePOINT::RUBY), before + 15);
    // Back in the present the event runs again and starts afresh, without the count of 5 set
    // above.
    goTo(now);
    EXPECT_EQ(find().eEventState, EVENTSTATE_REGIST);
    EXPECT_EQ(find().nCount[0], 0);
    find().eEventState = EVENTSTATE_COMPLETE;
    goTo(now);
    EXPECT_EQ(find().eEventState, EVENTSTATE_COMPLETE) << "the event continues, and pays only once";
}

TEST_F(EventAnswersTest, EventStepsFollowEachOther)
{
    // The step needs 60: it is still open at 59, and can be taken after one more.
    Quests(gao).count(eQUESTTRIGGER::QUESTTRIGGER_PLAYTIME, 0, 59);
    EXPECT_EQ(event(firstStep).eEventState, EVENTSTATE_REGIST);
    Quests(gao).count(eQUESTTRIGGER::QUESTTRIGGER_PLAYTIME, 0, 1);
    EXPECT_EQ(take(firstStep)->NextEventData.nEventID, firstStep + 1);
    EXPECT_EQ(event(firstStep).nEventID, 0);
    EXPECT_EQ(event(firstStep + 1).eEventState, EVENTSTATE_REGIST);

    // Turns the second step into the last one, ready to be taken, instead of playing all steps
    // between them.
    auto& events = gao.record.EventData;
    *std::ranges::find(events, firstStep + 1, &_EVENT_DATA::nEventID) = {lastStep, EVENTSTATE_REWARD, {}};
    EXPECT_EQ(take(lastStep)->NextEventData.nEventID, 0);
    Quests(gao).renew();
    EXPECT_EQ(event(lastStep).eEventState, EVENTSTATE_COMPLETE);
    EXPECT_EQ(event(firstStep).nEventID, 0) << "the finished series does not restart";
}

TEST_F(EventAnswersTest, PointsOfActivitiesOpenBoxes)
{
    constexpr int32_t potions = 11001, customer = 11002, box = 12001;
    const auto reward = [&](int32_t quest) {
        return client.ask<_PACKET_RESPONSE_QUEST_REWARD>(_PACKET_REQUEST_QUEST_REWARD{.nQuestID = quest});
    };
    Quests(gao).count(eQUESTTRIGGER::QUESTTRIGGER_DRINK_POTION, 0, 5);
    Quests(gao).count(eQUESTTRIGGER::QUESTTRIGGER_BUY, 0);
    // Each of the two activities is worth 10 points. The box stays shut at 10, opens at 20, and
    // opens only once.
    EXPECT_EQ(reward(potions)->nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT], 10);
    EXPECT_EQ(reward(box)->nReturnCode, ErrorCode::ERROR_CHANGED);
    EXPECT_EQ(reward(customer)->nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT], 20);
    EXPECT_EQ(reward(box)->nReturnCode, 1);
    EXPECT_EQ(reward(box)->nReturnCode, ErrorCode::ERROR_CHANGED);

    service.setNow(service.now() + TimeSpan::days(1));
    client.ask<_PACKET_RESPONSE_REFRESH>(_PACKET_REQUEST_REFRESH{});
    // The new day brings the same quest back unfinished, and the 20 points are not carried over.
    const auto& quest = gao.record.QuestData[+eQUESTSLOT::QUESTSLOT_DAILY_POINT_1];
    EXPECT_EQ(quest.nQuestID, potions);
    EXPECT_EQ(quest.eQuestState, eQUESTSTATE::QUESTSTATE_REGIST);
    EXPECT_EQ(gao.record.nQuestCount[+eQUESTCOUNT::QUESTCOUNT_DAILY_POINT], 0);
}
} // namespace server
