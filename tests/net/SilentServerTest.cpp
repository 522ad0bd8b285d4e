/*
 * Checks what the player sees while a login request stays unanswered: a wait display first, then a
 * message with a button for another attempt. Both tests script the silence before they cause the
 * login, share waitInVain() up to the press of that button, and expect the retry to succeed
 * without a change to the script.
 */
#include "../world/InZone.h"
#include "features/social/InterMail.h"
#include "net/protocol/packets/Player.h"
#include "ui/MessageBox.h"

namespace
{
class SilentServerTest : public InZone
{
protected:
    SilentServerTest() { MessageBox::Inst(); }

    static bool shows(const std::string& name) { return static_cast<bool>(Pilot::find(name)); }
    static bool isWaiting() { return shows("InterWait.spriteIdle"); }
    /// Waits during a login that gets no reply, until a message reports the failure. Then retries.
    static void waitInVain()
    {
        ASSERT_TRUE(waitFor(isWaiting, 3));
        // A failure message that comes before this wait ends fails the test.
        run(25);
        EXPECT_TRUE(isWaiting());
        ASSERT_TRUE(waitFor([] { return shows("MessagePopup"); }, 20));
        EXPECT_FALSE(isWaiting());
        Pilot::press("MessagePopup.buttonDatas1.button");
    }
};
} // namespace

TEST_F(SilentServerTest, ReconnectShowsProgressAndReloadsData)
{
    player.mails.clear();
    Pilot::openWindow("Mail");
    const auto mail = window<InterMail>(NGType::Mail);
    service.script<_PACKET_REQUEST_LOGIN>(server::silent());
    service.dropConnections();
    waitInVain();

    // The mail list was emptied before the window opened, and the connection is gone, so these
    // values reach the window only if the new login loads the data again.
    player.sendMail({.itemid = 2, .count = 500, .nickname = "Mei"});
    player.record.nPoint[+ePOINT::GOLD] = 4321;
    ASSERT_TRUE(waitFor([&] { return hasArrived() && !mail->uiMail->uiTable->items().empty(); }));
    EXPECT_EQ(mail->uiTitlebar->GetCounter("Gold")->value, 4321);
    EXPECT_FALSE(isWaiting());
}

TEST_F(SilentServerTest, LoginShowsProgress)
{
    const std::string start = "InterCharacterSelect.viewselectchar.btnStart";
    returnToCharacters();
    ASSERT_TRUE(waitFor([&] { return shows(start); }));
    service.script<_PACKET_REQUEST_LOGIN>(server::silent());
    Pilot::press(start);
    waitInVain();
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    EXPECT_FALSE(isWaiting());
}
