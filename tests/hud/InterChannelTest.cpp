/*
 * Opens the channel list, taps its rows and compares the windows with what the service received.
 * `open` loads the window, waits for the list and returns the rows, where row 0 is channel 1 and
 * row 1 is channel 2. Rows can be replaced when the service answers, so tests call `open` again
 * instead of keeping old ones. A change counts as done when `nChannelID` is 2, not when the row is
 * tapped.
 */
#include "hud/InterChannel.h"
#include "../world/InZone.h"
#include "hud/InterSetting.h"

namespace
{
class InterChannelTest : public InZone
{
protected:
    static std::vector<Ref<UIChannelItem>> open()
    {
        NGUIManager::instance()->GetUI(NGType::Channel, true)->OnOpen();
        run(0.5);
        return window<InterChannel>(NGType::Channel)->object()->getAllBelow<UIChannelItem>();
    }
};
} // namespace

TEST_F(InterChannelTest, KeepsListPositionAfterRefresh)
{
    const Vec3 place = open().at(0)->object()->worldPosition();
    window<InterChannel>(NGType::Channel)->OnClose(false);
    // The late answer leaves the old rows on screen for a while. `before` turns null when its row
    // is destroyed, which marks the moment the new list has replaced the old one.
    service.lag = 1;
    const auto before = open().at(0);
    ASSERT_TRUE(waitFor([&] { return !before; }, 3));
    const auto now = window<InterChannel>(NGType::Channel)->object()->getAllBelow<UIChannelItem>();
    // Ten looks, 0.05 s apart, cover half a second, so a list that jumps and then slides back is
    // noticed too.
    for (int i = 0; i < 10; ++i, run(0.05)) EXPECT_EQ(now.at(0)->object()->worldPosition(), place) << i;
}

TEST_F(InterChannelTest, ClosesOnTapOutsideWithoutMovingCharacter)
{
    open();
    const Vec3 place = entities->_MyChar->entityGO->worldPosition();
    Finger finger;
    finger.pressAt({-420, 60});
    finger.release();
    // A second is long enough for the character to set off if the tap had also reached the field.
    run(1);
    EXPECT_FALSE(window<InterChannel>(NGType::Channel)->IsActive());
    EXPECT_EQ(entities->_MyChar->entityGO->worldPosition(), place);
}

TEST_F(InterChannelTest, ChangesChannelInDungeonOnlyAfterLeaving)
{
    constexpr int32_t training = 301;
    MessageBox::Inst();
    player.addExperience(20'000);
    Pilot::goTo(training);
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == training && hasArrived(); }));
    run(3);
    NGUIManager::instance()->GetUI(NGType::Setting, true)->OnOpen();
    Pilot::press("InterSetting.btnSelectWnd");
    Pilot::press("MessagePopup.buttonDatas1.button"); // character selection
    run(1);
    ASSERT_TRUE(MessageBox::top());
    Pilot::press("MessagePopup.buttonDatas2.button"); // declines to leave the dungeon
    run(1);
    EXPECT_EQ(player.record.Pos.nZone, training);
    window<InterSetting>(NGType::Setting)->OnClose(false);

    tap(open().at(1)->buttonChannel);
    run(1);
    // Nothing may be sent until the player has agreed. The confirmed box then leads both out of
    // the dungeon and to channel 2.
    EXPECT_FALSE(service.last<_PACKET_REQUEST_CHANGE_CHANNEL>());
    EXPECT_TRUE(MessageBox::top()) << "asks before leaving the dungeon";
    Pilot::press("MessagePopup.buttonDatas1.button");
    ASSERT_TRUE(waitFor([] { return GameData::Inst()->nChannelID == 2; }));
    EXPECT_NE(player.record.Pos.nZone, training);
}

TEST_F(InterChannelTest, ListsPvpStateOfChannels)
{
    EXPECT_EQ(open().at(0)->labelText->text(), "Peace");
    // Changing the service's record is enough, since opening the window again brings the new
    // state.
    player.record.Pos.nZone = 102; // the bamboo forest, with PvP
    EXPECT_EQ(open().at(0)->labelText->text(), "Fights allowed");
}

TEST_F(InterChannelTest, ChangingChannelReplacesVisiblePlayers)
{
    MessageBox::Inst();
    PlainClient mei(service);
    const server::Player& other = mei.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(other) != nullptr; }));

    auto rows = open();
    ASSERT_EQ(rows.size(), 2);
    EXPECT_TRUE(rows[0]->spriteCheck->isActive());
    tap(rows[0]->buttonChannel);
    EXPECT_FALSE(service.last<_PACKET_REQUEST_CHANGE_CHANNEL>()) << "current channel";
    int closed = 0;
    // Counts the calls, so that both a missing and a repeated notice of the change fail the test.
    window<InterChannel>(NGType::Channel)->actionChange = [&] { ++closed; };
    tap(rows[1]->buttonChannel);
    ASSERT_TRUE(waitFor([] { return GameData::Inst()->nChannelID == 2; }));
    EXPECT_EQ(closed, 1);
    run(2);
    EXPECT_FALSE(figureOf(other));
    // The change removes the other player's figure but must keep the player's own.
    EXPECT_TRUE(entities->_MyChar);
    rows = open();
    EXPECT_TRUE(rows[1]->spriteCheck->isActive());

    // The refusal is prepared before the tap back to channel 1, so the service answers that
    // request with it.
    service.script<_PACKET_REQUEST_CHANGE_CHANNEL>(server::refuse(ErrorCode::ERROR_CHAT_FULL_CHANNEL));
    tap(rows[0]->buttonChannel);
    run(1);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "This channel is full.");
}
