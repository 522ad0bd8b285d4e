#include "hud/InterChannel.h"
#include "../world/InZone.h"

using InterChannelTest = InZone;

TEST_F(InterChannelTest, AnotherChannelHasOtherPlayers)
{
    PlainClient mei(service);
    const server::Player& other = mei.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(other) != nullptr; }));

    const auto open = [] {
        NGUIManager::instance()->GetUI(NGType::Channel, true)->OnOpen();
        run(0.5);
        return window<InterChannel>(NGType::Channel)->object()->getAllBelow<UIChannelItem>();
    };
    auto rows = open();
    ASSERT_EQ(rows.size(), 2);
    EXPECT_TRUE(rows[0]->spriteCheck->isActive());
    tap(rows[0]->buttonChannel);
    EXPECT_FALSE(service.last<_PACKET_REQUEST_CHANGE_CHANNEL>()) << "the player is there";
    int closed = 0;
    window<InterChannel>(NGType::Channel)->actionChange = [&] { ++closed; };
    tap(rows[1]->buttonChannel);
    ASSERT_TRUE(waitFor([] { return GameData::Inst()->nChannelID == 2; }));
    EXPECT_EQ(closed, 1);
    run(2);
    EXPECT_FALSE(figureOf(other));
    EXPECT_TRUE(entities->_MyChar);
    rows = open();
    EXPECT_TRUE(rows[1]->spriteCheck->isActive());
}
