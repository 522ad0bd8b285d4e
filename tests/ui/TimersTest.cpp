/*
 * Steps simulated time in tenths of a second and checks what two countdown components write to a
 * label and a bar. The tests share one fixture object with its label, and a count of finished
 * countdowns. Each test sets a timer, runs frames and compares, so an expected text depends on the
 * time since the last set-up.
 */
#include "engine/Frame.h"
#include "engine/Time.h"
#include "ui/RemainTimer.h"
#include "ui/UITimer.h"

#include <gtest/gtest.h>

class TimersTest : public testing::Test
{
protected:
    TimersTest() { Time::setFrameStep(0.1); }
    static void run(double seconds)
    {
        // Rounding keeps the number of frames right when the product is not exactly whole;
        // truncation could lose one.
        for (int64_t i = std::lround(seconds * 10); i > 0; --i) Frame::run();
    }

    Ref<GameObject> object = GameObject::create("timer");
    Ref<Label> label = object->add<Label>();
    int finished = 0;
};

TEST_F(TimersTest, ShowsTheRemainingTime)
{
    const auto timer = object->add<RemainTimer>();
    timer->SetTimer(3725, [&] { ++finished; });
    run(0.1);
    EXPECT_EQ(label->text(), "1:02:04");

    // Replaces the running countdown, whose callback is then never called. The rest, 1.5 - 0.3 =
    // 1.2 seconds, is cut to whole seconds.
    timer->SetTimer(1.5f, [&] { ++finished; });
    run(0.3);
    EXPECT_EQ(label->text(), "0:01");
    run(5);
    EXPECT_EQ(label->text(), "");
    EXPECT_EQ(finished, 1);

    timer->SetTimer(1, [&] { ++finished; });
    run(0.3);
    // Hiding the object drops the countdown: it neither resumes nor calls back when shown again.
    object->setActive(false);
    run(2);
    object->setActive(true);
    run(2);
    EXPECT_EQ(finished, 1);

    timer->SetTimer(0.5f, [&] { timer->SetTimer(90); }); // the callback starts the next timer
    // Some 0.5 seconds go to the first timer and 0.4 to the second; 89.6 seconds are left.
    run(0.9);
    EXPECT_EQ(label->text(), "1:29");
}

TEST_F(TimersTest, CountsDownWithABar)
{
    const auto timer = object->add<UITimer>();
    const auto bar = GameObject::create("bar")->add<Sprite>();
    timer->m_Lable = label;
    timer->m_Bar = bar;

    // Exactly 60 seconds are not yet split into minutes.
    struct
    {
        UITimer::Type type;
        float time;
        const char* text;
    } const cases[] = {
        {UITimer::Type::MinuteSecond, 125, "2분5초"},
        {UITimer::Type::MinuteSecond, 60, "60초"},
        {UITimer::Type::MinuteSecond, 59.4f, "59초"},
        {UITimer::Type::Second, 125, "125초"},
        {UITimer::Type::BarOnly, 125, ""},
    };
    for (const auto& [type, time, text] : cases) {
        label->setText("");
        timer->m_Type = type;
        timer->Setup(time);
        EXPECT_EQ(label->text(), text) << time;
    }

    timer->m_Type = UITimer::Type::Second;
    timer->Setup(2, [&] { ++finished; });
    EXPECT_EQ(bar->fillAmount(), 1);
    run(1.5);
    // 0.5 of 2 seconds are left.
    EXPECT_NEAR(bar->fillAmount(), 0.25f, 0.01f);
    run(2);
    EXPECT_EQ(label->text(), "0초");
    EXPECT_EQ(bar->fillAmount(), 0);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(timer->ACTIVE);

    timer->Setup(1, [&] { timer->Setup(10); }); // the callback starts the next round
    run(3);
    EXPECT_LT(timer->interval(), 9);
    timer->Reset();
    // Without the reset, about 8 seconds would still be counting down here.
    run(1);
    EXPECT_EQ(label->text(), "");
    EXPECT_EQ(bar->fillAmount(), 1);
}
