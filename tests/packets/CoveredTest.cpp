/*
 * Shows a waiting overlay with covered() around a party join request and checks when it
 * disappears. The simulated server answers only when a test calls say(), so a test decides whether
 * a request is accepted, refused, lost or left open. The overlay and the listeners are checked
 * separately, since either can end without the other.
 */
#include "packets/Covered.h"
#include "GameServer.h"
#include "net/protocol/packets/Party.h"
#include "net/SocketMng.h"
#include "ui/NGUIManager.h"

class CoveredTest : public GameServer
{
protected:
    static bool isCovered() { return NGUIManager::instance()->IsLoadedActive(NGType::Wait); }
};

TEST_F(CoveredTest, OverlayLastsUntilTheReplyArrivesOrIsLost)
{
    using Join = _PACKET_RESPONSE_PARTY_JOIN;
    NGUIManager::LoadManager();
    run(0.5);
    const auto window = GameObject::create("window")->add<Component>();
    std::string heard;
    const auto ask = [&] {
        heard.clear();
        // The overlay must be hidden before a listener runs; otherwise the listener records "too
        // early" instead of its result.
        const auto accepted = [&](const auto& reply) { heard = isCovered() ? "too early" : "joined"; };
        const auto refused = [&](int32_t code) { heard = isCovered() ? "too early" : std::to_string(code); };
        packets.Send_ReqPartyJoin(covered(window.get(), accepted, refused), 7);
        run(1);
        EXPECT_EQ(heard, "");
    };

    ask();
    EXPECT_TRUE(isCovered());
    say(Join{.nReturnCode = 1});
    EXPECT_EQ(heard, "joined");

    ask();
    say(Join{.nReturnCode = -1});
    EXPECT_EQ(heard, "-1");

    ask();
    // A lost connection reaches the refusal listener as code -1. ask() has cleared heard, so this
    // is not the earlier -1.
    hangUp();
    frame();
    EXPECT_EQ(heard, "-1");
    connect();

    ask();
    // Destroying the window silences its listeners, but the overlay stays until the reply.
    window->object()->destroy();
    frame();
    EXPECT_TRUE(isCovered());
    say(Join{.nReturnCode = 1});
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(isCovered());
}

TEST_F(CoveredTest, RefusedRequestReloadsTheList)
{
    struct Page : Component
    {
        int loads = 0;
        void load() { ++loads; }
    };
    NGUIManager::LoadManager();
    run(0.5);
    const auto page = GameObject::create("page")->add<Page>();
    ReloadOnRefusal::loadWhenRefused(page.get(), &Page::load);
    const auto ask = [&](int32_t code) {
        packets.Send_ReqPartyJoin(covered([](const auto&) {}), 7);
        run(0.2);
        say(_PACKET_RESPONSE_PARTY_JOIN{.nReturnCode = code});
        // The reference tests false once the page is destroyed, which gives 0.
        return page ? page->loads : 0;
    };
    EXPECT_EQ(ask(1), 0);
    // loads adds up over the calls, so the 1 expected for the hidden page means no further load.
    EXPECT_EQ(ask(-30004), 1);
    page->object()->setActive(false);
    EXPECT_EQ(ask(-30004), 1) << "the page is hidden";
    page->object()->destroy();
    frame();
    EXPECT_EQ(ask(-30004), 0);
}

TEST_F(CoveredTest, EachRequestHidesItsOwnOverlay)
{
    NGUIManager::LoadManager();
    run(0.5);
    const auto nothing = [](const auto&) {};
    packets.Send_ReqPartyJoin(covered(nothing), 7);
    // The overlay gives up within these 11 seconds, but the request stays open. Its late reply
    // must not hide the overlay that the next covered() shows.
    run(11);
    EXPECT_FALSE(isCovered()) << "the time limit is over";
    covered(nothing);
    say(_PACKET_RESPONSE_PARTY_JOIN{.nReturnCode = 1});
    EXPECT_TRUE(isCovered()) << "covered by the next request";

    SocketMng::Inst(); // not connected, so that no reply will come
    covered(nothing);
    run(0.2);
    EXPECT_FALSE(isCovered());
}
