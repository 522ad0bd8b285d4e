#include "packets/Covered.h"
#include "GameServer.h"
#include "net/protocol/packets/Party.h"
#include "ui/NGUIManager.h"

class CoveredTest : public GameServer
{
};

TEST_F(CoveredTest, TheScreenIsCoveredUntilTheReplyIsHereOrLost)
{
    using Join = _PACKET_RESPONSE_PARTY_JOIN;
    NGUIManager::LoadManager();
    run(0.5);
    const auto isCovered = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Wait); };
    const auto window = GameObject::create("window")->add<Component>();
    std::string heard;
    const auto ask = [&] {
        heard.clear();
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
    hangUp();
    frame();
    EXPECT_EQ(heard, "-1");
    connect();

    ask();
    window->object()->destroy();
    frame();
    EXPECT_TRUE(isCovered());
    say(Join{.nReturnCode = 1});
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(isCovered());
}
