/*
 * Registers listeners for the party join reply and feeds them either directly through RunEvent()
 * or over the simulated connection. The tests record the codes that listeners hear and the errors
 * that are logged, then compare order and number. They cover standing and one-time listeners, the
 * matching of replies to requests, lost connections, unreadable payloads and repeated requests.
 * The last test follows a login and logout, including notifications that arrive before the new
 * record.
 */
#include "engine/Log.h"
#include "GameServer.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/User.h"

namespace
{
using Join = _PACKET_RESPONSE_PARTY_JOIN;
using Listener = PacketListener<Join>;

class DispatchTest : public GameServer
{
protected:
    DispatchTest()
    {
        Log::subscribe({&log_, [this](const std::string& text, const std::string&, Log::Type type) {
                            if (type == Log::Error || type == Log::Exception) errors.push_back(text);
                        }});
    }
    Listener returns(int32_t result)
    {
        // The code is recorded before the result is returned, so codes.size() counts calls
        // whatever the result is.
        return [this, result](const Held<Join>& reply) {
            codes.push_back(reply->nReturnCode);
            return result;
        };
    }
    // Bypasses the socket, so the listeners have run when this returns and their combined result
    // can be checked.
    int32_t dispatch(int32_t code = 1)
    {
        auto reply = std::make_shared<Join>();
        reply->nReturnCode = code;
        return packets.RunEvent(reply->nID, reply);
    }

    std::vector<int32_t> codes; // codes of the replies that listeners have received
    std::vector<std::string> errors;

private:
    Object log_;
};
} // namespace

TEST_F(DispatchTest, DispatchReturnsTheLowestNegativeResult)
{
    EXPECT_EQ(dispatch(), 0);
    const int32_t id = _PACKET_RESPONSE_PARTY_JOIN_ID;
    // A positive result such as 5 is reported as 0. The second dispatch finds the one-time
    // listener gone, so codes stays at one entry.
    packets.AddEventOnce(id, returns(5));
    EXPECT_EQ(dispatch(), 0);
    EXPECT_EQ(dispatch(), 0);
    EXPECT_EQ(codes.size(), 1u);

    const Listener standing = returns(1);
    packets.AddEvent(id, standing);
    // Adding the same listener again has no effect. The next dispatch adds two codes, from
    // standing and the one-time listener, and the one after adds one: 1 + 2 + 1 = 4.
    packets.AddEvent(id, standing);
    packets.AddEventOnce(id, returns(-2));
    EXPECT_EQ(dispatch(), -2);
    EXPECT_EQ(dispatch(), 0);
    EXPECT_EQ(codes.size(), 4u);

    packets.RemoveEvent(id, standing);
    // Removing a listener that is no longer registered does nothing.
    packets.RemoveEvent(id, standing);
    dispatch();
    EXPECT_EQ(codes.size(), 4u);
    // The listener takes a Join, so it cannot be registered for another packet's id.
    EXPECT_THROW(packets.AddEvent(id + 2, standing), std::invalid_argument);
}

TEST_F(DispatchTest, FailingListenerDoesNotStopOthers)
{
    const int32_t id = _PACKET_RESPONSE_PARTY_JOIN_ID;
    // The exception is logged and does not affect the combined result, so -3 still comes through.
    // This listener stays registered and throws in both dispatches, hence two errors but one code.
    packets.AddEvent(id, Listener([](const Held<Join>&) -> int32_t { throw std::runtime_error("broken window"); }));
    packets.AddEventOnce(id, returns(-3));
    EXPECT_EQ(dispatch(), -3);
    EXPECT_EQ(dispatch(), 0);
    EXPECT_EQ(codes.size(), 1u);
    EXPECT_EQ(errors.size(), 2u);
}

TEST_F(DispatchTest, RequestSentFromAReplyGetsItsOwnReply)
{
    // The listener captures itself by reference, so it must outlive the replies. A request sent
    // inside it has to wait for the next reply, not hear the current one again. After the third
    // code it stops sending, so replies 4 and 5 go unheard.
    const Listener again = [&](const Held<Join>& reply) {
        codes.push_back(reply->nReturnCode);
        if (codes.size() < 3) packets.Send_ReqPartyJoin(again, 7);
        return 0;
    };
    packets.Send_ReqPartyJoin(again, 7);
    for (int i = 1; i <= 5; ++i) say(Join{.nReturnCode = i});
    EXPECT_EQ(codes, (std::vector{1, 2, 3}));
    EXPECT_EQ(received().size(), 3u);
}

TEST_F(DispatchTest, EachRequestHasAReplyOfItsOwn)
{
    std::string heard;
    const auto named = [&](const char* name) {
        return Listener([&heard, name](const Held<Join>& reply) {
            heard += name + std::to_string(reply->nReturnCode) + ' ';
            return 0;
        });
    };
    const Listener lin = named("Lin"), mei = named("Mei");
    // The same listener may wait for several replies. They are handed out in the order of the
    // requests, and the fourth finds nobody waiting.
    for (const Listener& listener : {lin, mei, lin}) packets.Send_ReqPartyJoin(listener, 7);
    for (int i = 1; i <= 4; ++i) say(Join{.nReturnCode = i});
    EXPECT_EQ(heard, "Lin1 Mei2 Lin3 ");

    heard.clear();
    packets.Send_ReqPartyJoin(lin, 7);
    // Without this pause, reply 5 would end only Lin's request, as above.
    run(6);
    packets.Send_ReqPartyJoin(mei, 7);
    say(Join{.nReturnCode = 5});
    EXPECT_EQ(heard, "Lin5 Mei5 ") << "after a while, the next reply ends the first request, too";
}

TEST_F(DispatchTest, LostConnectionEndsAllRequests)
{
    const Listener listener = returns(0);
    packets.Send_ReqPartyJoin(listener, 7);
    packets.Send_ReqPartyJoin(listener, 8);
    packets.Send_ReqPartyJoin(returns(1), 9);
    hangUp();
    // Three requests but two codes: the listener that waits for two replies hears of the loss
    // once.
    EXPECT_EQ(codes, (std::vector{-1, -1}));

    // Sending without a connection fails too, and the listener hears -1 within two frames.
    packets.Send_ReqPartyJoin(listener, 7);
    frame();
    frame();
    EXPECT_EQ(codes, (std::vector{-1, -1, -1}));

    packets.Send_ReqPartyJoin(listener, 7);
    // Removing the listener does not withdraw the failure of the request just sent, which adds the
    // fourth code. Reply 5 after the reconnect adds none.
    packets.RemoveEvent(_PACKET_RESPONSE_PARTY_JOIN_ID, listener);
    connect();
    say(Join{.nReturnCode = 5});
    EXPECT_EQ(codes.size(), 4u); // the request had already ended
}

TEST_F(DispatchTest, UnreadablePacketsAreNotDispatched)
{
    std::vector<bool> immediate;
    const auto hear = [&](const Held<Join>& reply) {
        immediate.push_back(reply != nullptr);
        return 0;
    };
    // Immediate listeners also hear of a reply that cannot be read, and get null for it. Ordinary
    // listeners get only the readable one.
    packets.AddImmediatelyEvent(_PACKET_RESPONSE_PARTY_JOIN_ID, Listener(hear));
    packets.AddEvent(_PACKET_RESPONSE_PARTY_JOIN_ID, returns(0));
    int32_t id = 0;
    const auto parse = [&](std::vector<uint8_t> payload) { return packets.Parse(payload, id) != nullptr; };

    // Three bytes are too short for an id. This is dropped without a log entry, as is the request
    // below.
    EXPECT_FALSE(parse({1, 2, 3}));
    EXPECT_FALSE(parse({0x85, 0x3E, 0, 0})); // a request
    // The id is stored with its low byte first: 0x85, 0x3E is 0x3E85, or 16005.
    EXPECT_EQ(id, 16005);
    EXPECT_TRUE(errors.empty());
    EXPECT_FALSE(parse({0x86, 0x3E, 0, 0, 1, 0, 0, 0})); // truncated
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_TRUE(errors[0].starts_with("_PACKET_RESPONSE_PARTY_JOIN ")) << errors[0];
    say(Join{.nReturnCode = 1});
    EXPECT_EQ(immediate, (std::vector{false, true}));
    EXPECT_EQ(codes.size(), 1u);
}

TEST_F(DispatchTest, RepeatedRequestsCanBeStoppedOrDelayed)
{
    struct Case
    {
        int32_t count;
        PacketDispatcher::RepeatState state; // set by the second reply
        int32_t sent;
        double seconds;
    };
    using State = PacketDispatcher::RepeatState;
    // With a count of 0, nothing is sent but the end is still reported. Break set during the
    // second of five requests leaves two sent. Delay still sends all three, but takes at least 0.3
    // seconds of game time.
    for (const Case& test : {Case{0, State::None, 0, 0}, Case{5, State::None, 5, 0}, Case{5, State::Break, 2, 0},
                             Case{3, State::Delay, 3, 0.3}})
    {
        int32_t sent = 0;
        bool done = false;
        double end = 0;
        const double start = Time::game();
        const auto send = [&](const Action& onReply) {
            if (++sent == 2) PacketDispatcher::repeatState = test.state;
            onReply();
        };
        game->startTask(PacketDispatcher::Repeat(test.count, send, [&] {
            done = true;
            end = Time::game();
        }));
        // The task must end within these two seconds, because its callbacks refer to variables of
        // this loop pass.
        run(2);
        EXPECT_TRUE(done);
        EXPECT_EQ(sent, test.sent);
        EXPECT_GE(end - start, test.seconds);
    }
}

// ---- Login and logout

TEST_F(DispatchTest, LogsInAndOut)
{
    int32_t heard = 0;
    const auto login = [&](const Held<_PACKET_RESPONSE_LOGIN>& reply) {
        heard = reply->nReturnCode;
        // part() ties the record to the reply that contains it, so it stays valid after this
        // listener returns. A refused or lost login leaves the current record in place.
        if (heard > 0) game->SetUserData(part(reply, reply->UserData));
        return 0;
    };
    int logouts = 0;
    packets.GameLogout([&] { ++logouts; });
    EXPECT_EQ(logouts, 1); // not logged in before

    // A notification about the new character's record arrives before the record.
    packets.AddPreBroadcastPck();
    // The old record has event 4 as well, so a notification that is applied too early would show
    // here.
    user().EventData[0] = {.nEventID = 4};
    packets.Send_Login(PacketListener<_PACKET_RESPONSE_LOGIN>(login), 0);
    _PACKET_BROADCAST_EVENT_UPDATE news;
    news.EventData.nEventID = 4;
    news.EventData.eEventState = eEVENTSTATE::EVENTSTATE_COMPLETE;
    say(news);
    EXPECT_EQ(user().EventData[0].eEventState, eEVENTSTATE{});
    _PACKET_SEND_ABILITY_UPDATE abilities;
    abilities.fAbility[0] = 5;
    say(abilities);
    EXPECT_EQ(user().fAbility[0], 0) << "the previous character's record was changed";
    auto reply = std::make_unique<_PACKET_RESPONSE_LOGIN>();
    reply->nReturnCode = 1;
    reply->UserData.EventData[0].nEventID = 4;
    say(*reply);
    EXPECT_TRUE(packets.bGameLogin);
    // The notification that was held back is now applied to the new record, where event 4 becomes
    // complete.
    run(2);
    EXPECT_EQ(user().EventData[0].eEventState, eEVENTSTATE::EVENTSTATE_COMPLETE);

    packets.GameLogout([&] { ++logouts; });
    // A refusal does not run the callback, although bGameLogin is cleared.
    say(_PACKET_RESPONSE_LOGOUT{.nReturnCode = 0});
    EXPECT_FALSE(packets.bGameLogin);
    EXPECT_EQ(logouts, 1); // refused

    // The refused logout has cleared the flag. Without setting it again, GameLogout() would call
    // back at once, as at the start of the test, and not wait for the connection.
    packets.bGameLogin = true;
    packets.GameLogout([&] { ++logouts; });
    hangUp();
    frame();
    EXPECT_EQ(logouts, 2);
    EXPECT_FALSE(packets.bGameLogin);

    packets.Send_Login(PacketListener<_PACKET_RESPONSE_LOGIN>(login), 1);
    frame();
    frame();
    EXPECT_EQ(heard, -1);
    EXPECT_FALSE(packets.bGameLogin);
}
