/*
 * Checks when the wait overlay appears, darkens, shows its spinner and goes away. screen() reduces
 * the window to one of three words, and isDark() looks at the shade behind the spinner, so the
 * tests can let time pass and compare the state on both sides of a limit. Show() is used for
 * ordinary requests with a time limit, and ShowPacket() for purchases without one.
 */
#include "ui/InterWait.h"
#include "net/SocketMng.h"
#include "Windows.h"

class InterWaitTest : public Windows
{
protected:
    /// Returns "turning" if the wait window shows a spinner, "covered" if it shows none, and "free" if it is closed.
    std::string screen() const
    {
        // Asked first, so that the window is fetched only while it is open.
        if (!windows->IsLoadedActive(NGType::Wait)) return "free";
        const auto overlay = windows->GetUI<InterWait>(NGType::Wait, false);
        return overlay->spriteIdle->object()->isActive() ? "turning" : "covered";
    }
    bool isDark() const
    {
        const auto cover = windows->GetUI<InterWait>(NGType::Wait, false);
        return cover->object()->find("shade")->get<Widget>()->alpha() > 0.1f;
    }
};

TEST_F(InterWaitTest, OverlayEndsWithTheReplyOrAtTheTimeLimit)
{
    bool tooLate = false;
    InterWait::Show(true);
    EXPECT_EQ(screen(), "turning");
    const auto spinner = windows->GetUI<InterWait>(NGType::Wait, false)->spriteIdle->object();
    const Quat before = spinner->rotation();
    run(0.3f);
    EXPECT_FALSE(spinner->rotation() == before);
    // Brings the total to 9.8 seconds, and the next run to 10.2, which puts the default limit of
    // about 10 seconds between the two checks.
    run(9.5f);
    EXPECT_EQ(screen(), "turning");
    run(0.4f);
    EXPECT_EQ(screen(), "free");

    InterWait::Show(
        true, 5, [&] { tooLate = true; }, false);
    EXPECT_EQ(screen(), "covered");
    run(2);
    InterWait::Show(false);
    // Runs well past the limit of 5 seconds: hiding the overlay in time must also cancel its
    // callback.
    run(10);
    EXPECT_EQ(screen(), "free");
    EXPECT_FALSE(tooLate);

    InterWait::Show(true, 5, [&] { tooLate = true; });
    run(5.2f);
    EXPECT_TRUE(tooLate);
}

TEST_F(InterWaitTest, OverlayDarkensOnlyAfterADelay)
{
    // The second round shows that the delay starts afresh after hiding. It would begin dark if one
    // Show(false) did not end both calls of Show(true).
    for (int i = 0; i < 2; ++i) {
        InterWait::Show(true);
        run(0.2f);
        EXPECT_EQ(screen(), "turning");
        EXPECT_FALSE(isDark());
        run(0.2f);
        EXPECT_TRUE(isDark());
        InterWait::Show(true); // for another request
        EXPECT_TRUE(isDark());
        InterWait::Show(false);
    }
}

TEST_F(InterWaitTest, PurchaseOverlayHasNoTimeLimit)
{
    InterWait::Show(true, 5); // replaced by the overlay without a limit
    InterWait::ShowPacket(true);
    // The spinner and the shade appear after about 3 seconds, so they are missing at 2.8 and
    // present at 3.2.
    run(2.8f);
    EXPECT_EQ(screen(), "covered");
    EXPECT_FALSE(isDark());
    run(0.4f);
    EXPECT_EQ(screen(), "turning");
    EXPECT_TRUE(isDark());
    run(100);
    // The overlay must not be closed by the back key either, so there is nothing to close.
    EXPECT_FALSE(windows->CloseLastUI());
    EXPECT_EQ(screen(), "turning");

    // Only a lost connection ends it.
    const auto connection = SocketMng::Inst();
    // An error leaves the overlay alone until the state is Connected; the same call ends it
    // further down.
    connection->OnError();
    EXPECT_EQ(screen(), "turning");
    connection->State = SocketMng::SocketState::Connected;
    InterWait::ShowPacket(true);
    connection->OnError();
    EXPECT_EQ(screen(), "free");
}
