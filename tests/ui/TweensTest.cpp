/*
 * Runs tweens in steps of a quarter second and checks the values they pass through and where they
 * end. The slider tweens turn a value into a level and a fill amount, which the fixture records
 * through their callback. The other tests follow an object along a curve and replay its tweens
 * whenever it is shown.
 */
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TweenPosition.h"
#include "ui/TweenBezier.h"
#include "ui/TweenSlider.h"
#include "ui/TweenSliderBig.h"
#include "ui/TweenStarter.h"

#include <gtest/gtest.h>

namespace
{
class TweensTest : public testing::Test
{
protected:
    TweensTest() { Time::setFrameStep(0.25); }
    template <class Tween> Ref<Tween> add()
    {
        // The slider is added before the tween that moves it. The tween starts disabled, so that
        // no frame changes the bar until a test asks for it.
        object->add<Slider>();
        const auto tween = object->add<Tween>();
        tween->setEnabled(false);
        tween->onUpdateSlider = [this](int32_t step, int32_t, float, float fill) { told = {step, fill}; };
        return tween;
    }
    static void run(int frames)
    {
        while (frames-- > 0) Frame::run();
    }

    Ref<GameObject> object = GameObject::create("object");
    std::pair<int, float> told{-1, -1}; // level and fill amount
};
} // namespace

TEST_F(TweensTest, BarShowsTheProgressWithinALevel)
{
    struct Case
    {
        std::vector<int32_t> steps;
        float value;
        std::pair<int, float> told;
    };
    const auto tween = add<TweenSlider>();
    // A value on a boundary belongs to the next level, but the last level is also the highest: 500
    // gives level 2, full. 120 lies in level 1, from 100 to 250, and fills 20 / 150. Level 0
    // starts at zero, so 50 of 100 is half. Values below zero count as empty.
    for (const Case& c : {Case{{0, 1}, 0.5f, {1, 0.5f}},
                          {{0, 1}, 0, {1, 0}},
                          {{100, 250, 450}, 120, {1, 20 / 150.0f}},
                          {{100, 250, 450}, 50, {0, 0.5f}},
                          {{100, 250, 450}, 500, {2, 1}},
                          {{0}, 0, {0, 1}}, // an empty level is full
                          {{10, 10}, 10, {1, 1}},
                          {{0, 10}, -1, {0, 0}}})
    {
        tween->SetStep(c.steps);
        tween->UpdateSlider(c.value, true);
        EXPECT_EQ(told, c.told) << c.value;
        EXPECT_EQ(object->get<Slider>()->value(), c.told.second);
    }
    tween->SetStep({});
    // A mark that no update would produce: without levels, the callback must not be called.
    told = {7, 7};
    tween->UpdateSlider(5, true);
    EXPECT_EQ(told, std::pair(7, 7.0f));

    tween->SetStep({100, 250, 450});
    EXPECT_EQ(tween->GetStep(100), 1);
    EXPECT_EQ(tween->GetStep(450), 2);
    EXPECT_EQ(tween->GetStepValue(2), 450);
    EXPECT_EQ(tween->GetStepValue(3), 0);
    // (175 - 100) / (250 - 100) = 0.5. Unlike the bar, GetValue() gives 0 below the first
    // boundary.
    EXPECT_EQ(tween->GetValue(175), 0.5f);
    EXPECT_EQ(tween->GetValue(50), 0);
}

TEST_F(TweensTest, BarEndsExactlyAtItsTarget)
{
    const auto tween = add<TweenSlider>();
    tween->SetStep({100, 250, 450});
    tween->Play(333.3f);
    run(2);
    EXPECT_GT(tween->cur, 0);
    EXPECT_LT(tween->cur, 333.3f);
    run(4);
    // Compared exactly, since the last frame has to set the target itself and not a sum of steps.
    EXPECT_EQ(tween->cur, 333.3f);

    // Two changes in one frame: the bar ends at the last target, although it shows that value already.
    tween->Play(100);
    tween->Play(333.3f);
    run(6);
    EXPECT_EQ(tween->cur, 333.3f);
    tween->Play(333.3f);
    EXPECT_FALSE(tween->isEnabled());
    tween->Play(0);
    run(2);
    tween->UpdateSyncEnd();
    run(6);
    EXPECT_EQ(tween->cur, 0);

    const auto big = GameObject::create("big")->add<TweenSliderBig>();
    // This number exceeds both the signed 64-bit range and the precision of a double, whose
    // neighbours are 2048 apart here. Steps calculated in floating point could miss or pass the
    // target.
    constexpr uint64_t end = 12'345'678'901'234'567'891u;
    big->SetStep({1000, end, UINT64_MAX});
    big->Play(end);
    uint64_t before = 0;
    for (int i = 0; i < 5; ++i, before = big->cur) {
        run(1);
        EXPECT_GE(big->cur, before);
        EXPECT_LE(big->cur, end);
    }
    EXPECT_EQ(big->cur, end);
    EXPECT_EQ(big->step, 2);
    // Counting down matters with unsigned values, where target minus start would wrap around.
    big->Play(7);
    run(6);
    EXPECT_EQ(big->cur, 7u);
}

TEST_F(TweensTest, BezierTweenFollowsItsCurve)
{
    const auto parent = GameObject::create("parent");
    // The parent is displaced so that mixing up local and world positions would show.
    parent->setPosition({50, 0});
    object->setParent(parent);
    const auto tween = object->add<TweenBezier>();
    tween->SetWorldPosition({0, 0}, {0, 100}, {100, 100}, {100, 0});
    tween->ResetPlay();
    EXPECT_EQ(object->worldPosition(), Vec3(0, 0));
    run(2);
    // Halfway, the weights of the four points are 1, 3, 3 and 1 eighths: x = (3 * 100 + 100) / 8 =
    // 50, y = (3 * 100 + 3 * 100) / 8 = 75.
    EXPECT_EQ(object->worldPosition(), Vec3(50, 75));
    run(3);
    EXPECT_EQ(object->worldPosition(), Vec3(100, 0));
}

TEST_F(TweensTest, ReplaysTweensWhenShown)
{
    object->setActive(false);
    const auto widget = object->add<Widget>();
    const auto tween = object->add<TweenPosition>();
    tween->from = Vec3(0, 0);
    tween->to = Vec3(100, 0);
    const auto starter = object->add<TweenStarter>();
    starter->enable_readyFrame = true;
    const auto player = GameObject::create("player")->add<Widget>();
    for (int time = 0; time < 2; ++time) {
        // The task belongs to another object, as the shown one is still inactive. It activates the
        // object in the middle of a frame.
        player->startTask([this]() -> Task {
            co_await NextFrame();
            object->setActive(true);
        });
        run(1);
        // With enable_readyFrame the widget stays invisible for its first frame, so its end
        // position from the last showing does not flash up.
        EXPECT_EQ(widget->alpha(), 0);
        run(1);
        EXPECT_EQ(widget->alpha(), 1);
        EXPECT_LT(object->position().x, 50);
        run(5);
        EXPECT_EQ(object->position().x, 100);
        object->setActive(false);
    }
    // Both calls work on the hidden object: the first goes to the start without playing, the
    // second to the end.
    starter->ResetToBeginning();
    EXPECT_EQ(object->position().x, 0);
    EXPECT_FALSE(tween->isEnabled());
    starter->Stop();
    EXPECT_EQ(object->position().x, 100);
}
