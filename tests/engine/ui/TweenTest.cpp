/*
 * Checks tweens frame by frame against exact positions. The fixture moves an object from x = 0 to
 * 100, and run() records x after each frame of 0.25 s. With the default duration of one second, a
 * linear tween therefore advances by 25 per frame.
 */
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenWidth.h"

#include <gtest/gtest.h>

namespace
{
class TweenTest : public testing::Test
{
protected:
    TweenTest()
    {
        Time::setFrameStep(0.25);
        object->add<Sprite>();
        tween->from = Vec3(0, 0);
        tween->to = Vec3(100, 0);
        // Also checks that the tween is the current one while its callback runs.
        tween->onFinished.add(object, [this] {
            ++finished;
            EXPECT_EQ(Tweener::current(), tween);
        });
    }
    /// Runs frames, and returns the x coordinate of `object` after each of them.
    std::vector<float> run(int frames)
    {
        std::vector<float> places;
        while (frames-- > 0) {
            Frame::run();
            places.push_back(object->position().x);
        }
        return places;
    }

    // The order matters: members are initialized from top to bottom, and the tween is added to the
    // object.
    Ref<GameObject> object = GameObject::create("object");
    Ref<TweenPosition> tween = object->add<TweenPosition>();
    int finished = 0;
};
using Places = std::vector<float>;
} // namespace

TEST_F(TweenTest, PlaysForwardAndBack)
{
    tween->delay = 0.5f;
    object->setPosition({7, 0});
    // The object keeps its own position during the delay. When the 0.5 s are over in the second
    // frame, it jumps to the start.
    EXPECT_EQ(run(6), Places({7, 0, 25, 50, 75, 100}));
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(Tweener::current());

    tween->play(false);
    EXPECT_EQ(run(3), Places({100, 100, 75}));
    tween->play(true); // reverses at once, without the delay
    EXPECT_EQ(run(2), Places({100, 100}));
    EXPECT_EQ(finished, 2);

    tween->duration = 0;
    tween->delay = 0;
    tween->reset();
    // reset() applies the start value at once, without a frame.
    EXPECT_EQ(object->position().x, 0);
    tween->play();
    EXPECT_EQ(run(1), Places({100}));
    EXPECT_EQ(finished, 3);
}

TEST_F(TweenTest, LoopsEasesAndIgnoresPauses)
{
    tween->style = Tweener::Style::Loop;
    // The loop wraps at the end, so 0 appears in place of 100. PingPong then goes on from 25.
    EXPECT_EQ(run(5), Places({25, 50, 75, 0, 25}));
    tween->style = Tweener::Style::PingPong;
    EXPECT_EQ(run(7), Places({50, 75, 100, 75, 50, 25, 0}));
    EXPECT_EQ(finished, 0);

    tween->style = Tweener::Style::Once;
    tween->easing = Tweener::Easing::EaseOut;
    tween->play();
    tween->reset();
    // Easing out gives 1 - (1 - t)²: 0.4375 for t = 0.25, and 0.75 for t = 0.5.
    EXPECT_EQ(run(2), Places({43.75f, 75}));
    // The curve replaces the easing and may overshoot: halfway to its middle point it gives 0.75,
    // and there 1.5.
    tween->curve = {{0, 0}, {0.5f, 1.5f}, {1, 1}};
    tween->reset();
    EXPECT_EQ(run(2), Places({75, 150}));

    Time::setScale(0);
    EXPECT_EQ(run(1), Places({150}));
    tween->ignoresPause = true;
    EXPECT_EQ(run(2), Places({125, 100}));
}

TEST_F(TweenTest, ReplaysAllBelowAnObject)
{
    auto child = GameObject::create("child", object);
    child->add<Sprite>()->setSize(40, 10);
    child->get<Sprite>()->setAlpha(0.5f);
    auto width = child->add<TweenWidth>();
    auto alpha = child->add<TweenAlpha>();
    width->to = 80; // starts from the present width
    run(5);
    EXPECT_EQ(child->get<Sprite>()->width(), 80);
    EXPECT_EQ(child->get<Sprite>()->alpha(), 0.5f); // without a target value, alpha does not change

    Tweener::replay(object);
    EXPECT_EQ(child->get<Sprite>()->width(), 40);
    EXPECT_EQ(run(2), Places({25, 50}));
    EXPECT_EQ(child->get<Sprite>()->width(), 60);
    // Goes from 0.5 to 1 in 0.5 s, so one frame covers half of the way.
    alpha->playTo(1, 0.5f);
    run(1);
    EXPECT_EQ(child->get<Sprite>()->alpha(), 0.75f);
    tween->finish();
    EXPECT_EQ(run(1), Places({100}));
}
