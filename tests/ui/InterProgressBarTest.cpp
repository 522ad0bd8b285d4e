/*
 * Runs progress bars against the clock and records which of their callbacks are called. start()
 * opens a bar of two seconds and lets one second pass, so the tests begin halfway through. Both
 * callbacks append the bar's name and its outcome to one string, which makes missing, repeated and
 * wrongly ordered calls visible in a single comparison.
 */
#include "ui/InterProgressBar.h"
#include "engine/ui/Finger.h"
#include "Windows.h"

class InterProgressBarTest : public Windows
{
protected:
    std::string happened;

    void start(const std::string& name, bool bar = true)
    {
        InterProgressBar::Set(
            name, 2, bar, [this, name] { happened += name + " finished "; },
            [this, name] { happened += name + (InterProgressBar::isBarActive() ? " cancelled " : " too late "); });
        run(1);
    }
    Ref<InterProgressBar> window() { return windows->GetUI<InterProgressBar>(NGType::ProgressBar, false); }
};

TEST_F(InterProgressBarTest, EndsAfterItsTimeOrOnCancel)
{
    EXPECT_FALSE(InterProgressBar::isBarActive());
    start("first");
    EXPECT_TRUE(InterProgressBar::isBarActive());
    EXPECT_NEAR(window()->tweenSlider->slider->value(), 0.5f, 0.1f);
    // Together with the second in start() this makes 1.8 of 2 seconds, so nothing may have
    // happened yet. The next run passes the end at 2.2 seconds.
    run(0.8f);
    EXPECT_EQ(happened, "");
    run(0.4f);
    EXPECT_EQ(std::exchange(happened, ""), "first finished ");
    EXPECT_FALSE(window()->IsOpened());

    start("second");
    Finger().tap(window()->object()->find("buttonCancel"));
    // Runs past the regular end, to show that a cancelled bar does not finish as well.
    run(2);
    EXPECT_EQ(std::exchange(happened, ""), "second cancelled ");

    // The back key finishes it at once. A new progress bar replaces the last one.
    start("third");
    start("fourth", false);
    EXPECT_FALSE(InterProgressBar::isBarActive());
    // The third bar would have ended by now, 2.5 seconds after its start, but being replaced calls
    // neither of its callbacks.
    run(0.5f);
    EXPECT_EQ(happened, "");
    EXPECT_TRUE(windows->CloseLastUI());
    run(2);
    EXPECT_EQ(happened, "fourth finished ");
}

TEST_F(InterProgressBarTest, LeavingTheGameCancelsTheProgressBar)
{
    start("enchant");
    InterProgressBar::Set("next", 1, true, [this] { happened += "next "; });
    windows->UIGameExit(true);
    // Long enough for both bars to have ended, so a callback that survived the exit would show up.
    run(5);
    EXPECT_EQ(happened, "");
    EXPECT_FALSE(windows->IsLoaded(NGType::ProgressBar));
}
