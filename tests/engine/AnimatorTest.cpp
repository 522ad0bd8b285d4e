#include "engine/Animator.h"

#include "engine/Frame.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
/// An animated model whose hips rise by a metre in each clip.
class AnimatorTest : public testing::Test
{
protected:
    AnimatorTest()
    {
        Time::setFrameStep(0.1);
        const auto file = std::make_shared<ModelFile>();
        file->bones.push_back({"Bip01", -1, {}});
        auto add = [&](const char* name, float length, bool loops, std::vector<ClipEvent> events) {
            file->clips.push_back({name, length, loops, std::move(events), {{}, {{0, 1, 0}, {}, {1, 1, 1}}}});
        };
        add("Wait", 1, true, {});
        add("Run", 0.4f, true, {{0.15f, "step", ""}});
        add("Attack", 1, false, {{0, "swing", ""}, {0.35f, "hit", "1"}, {0.75f, "hit", "2"}});
        add("Hurt", 0.5f, false, {{0.05f, "cry", ""}});
        add("Die", 0.5f, false, {{0.45f, "fall", ""}});

        figure = GameObject::createInactive("figure");
        skeleton = figure->add<Skeleton>();
        skeleton->file = file;
        animator = figure->add<Animator>();
        animator->setController(std::make_shared<AnimatorController>(fromJson<AnimatorController>(Json::parse(R"({
            "once": [{"when": "Action=126", "clip": "Attack", "speed": "AttackSpeed"}, {"when": "Hurt", "clip": "Hurt"},
                     {"when": "Emotion=3", "clip": "Hurt"}],
            "while": [{"when": "Die", "clip": "Die", "alone": true}, {"when": "Fly", "clip": "missing"},
                      {"when": "Ride", "clip": "Run", "sits": true},
                      {"when": "Run", "clip": "Run", "interrupts": true}, {"name": "Idle", "clip": "Wait"}]
        })"))));
        animator->onEvent.add([this](const ClipEvent& event) { told += event.function + event.text + " "; });
        figure->setActive(true);
    }

    std::string after(int frames)
    {
        for (int i = 0; i < frames; ++i) Frame::run();
        return std::exchange(told, "");
    }
    std::string afterSlowFrame(double seconds)
    {
        Time::setFrameStep(seconds);
        Frame::run();
        Time::setFrameStep(0.1);
        return std::exchange(told, "");
    }

    Ref<GameObject> figure;
    Ref<Skeleton> skeleton;
    Ref<Animator> animator;
    std::string told;
};
} // namespace

TEST_F(AnimatorTest, ReportsClipEventsInTime)
{
    EXPECT_EQ(animator->state(), "Idle");
    animator->set("Action", 126);
    EXPECT_EQ(after(1), "swing "); // the event at the start of the clip
    EXPECT_EQ(after(3), "");
    EXPECT_EQ(after(1), "hit1 ");
    EXPECT_EQ(after(6), "hit2 ");
    EXPECT_EQ(animator->state(), "Idle");
    EXPECT_EQ(animator->value("Action"), 0);

    animator->set("AttackSpeed", 2);
    animator->speed = 0.5;
    animator->set("Action", 126);
    EXPECT_EQ(after(5), "swing hit1 ");
    EXPECT_EQ(afterSlowFrame(0.9), "hit2 ");

    // After a slow frame, all passed events are reported in order, also several rounds of a loop.
    animator->set("Action", 126);
    after(1);
    EXPECT_EQ(afterSlowFrame(5), "hit1 hit2 ");
    animator->speed = 1;
    animator->set("Run", 1);
    after(1);
    EXPECT_EQ(afterSlowFrame(1), "step step step ");

    animator->speed = 1e20f; // as in invalid content
    EXPECT_FALSE(after(1).empty()) << "the clip ends";
}

TEST_F(AnimatorTest, ClipStopsReportingEventsWhenAnotherStarts)
{
    bool isWeak = true;
    float combo = 0;
    animator->onEvent.add([&](const ClipEvent& event) {
        if (isWeak && event.text == "1") animator->trigger("Hurt");
    });
    animator->set("Action", 126);
    after(1);
    EXPECT_EQ(afterSlowFrame(2), "hit1 ");
    EXPECT_EQ(animator->state(), "Hurt");
    EXPECT_EQ(after(9), "cry ");

    // Parameters that are set before a slow frame take effect after all of its events.
    isWeak = false;
    animator->onEvent.add([&](const ClipEvent&) { animator->set("Combo", ++combo); });
    animator->set("Action", 126);
    after(1);
    animator->trigger("Hurt");
    EXPECT_EQ(afterSlowFrame(0.8), "hit1 hit2 ");
    EXPECT_EQ(after(2), "cry ");
}

TEST_F(AnimatorTest, SameActionRestartsItsClip)
{
    animator->set("Action", 126);
    EXPECT_EQ(after(5), "swing hit1 ");
    animator->set("Action", 126);
    EXPECT_EQ(after(5), "swing hit1 ");
    after(5);
    ASSERT_EQ(animator->state(), "Attack");
    animator->set("Action", 126); // ends in this frame
    EXPECT_EQ(after(5), "swing hit1 ");

    // A clip repeats while its condition holds.
    animator->set("Emotion", 3);
    EXPECT_EQ(after(8), "cry cry ");
    animator->set("Emotion", 0);
    EXPECT_EQ(after(6), "");
    EXPECT_EQ(animator->state(), "Idle");
}

TEST_F(AnimatorTest, StatesFollowTheirPriorities)
{
    auto stateAfter = [&](const char* name, float value) {
        animator->set(name, value);
        after(1);
        return animator->state();
    };
    EXPECT_EQ(stateAfter("Fly", 1), "Idle"); // without this clip
    EXPECT_EQ(stateAfter("Action", 126), "Attack");
    EXPECT_EQ(stateAfter("Run", 1), "Run");
    EXPECT_EQ(stateAfter("Action", 126), "Attack"); // the latest change has priority
    EXPECT_EQ(stateAfter("AttackSpeed", 1), "Attack");
    EXPECT_EQ(stateAfter("Die", 1), "Die");
    EXPECT_EQ(stateAfter("Action", 126), "Die");
    after(9);
    EXPECT_EQ(animator->time(), 0.5f); // keeps its last frame

    // A dead character stays dead when it is hidden and shown. A reset ends this state.
    told.clear();
    figure->setActive(false);
    animator->trigger("Hurt");
    after(3);
    figure->setActive(true);
    EXPECT_EQ(after(9), "");
    EXPECT_EQ(animator->state(), "Die");
    animator->reset();
    EXPECT_EQ(animator->state(), "Idle");

    animator->set("Action", 126);
    after(2);
    figure->setActive(false);
    figure->setActive(true);
    EXPECT_EQ(animator->state(), "Idle");

    // Clips can also be shown at a given time.
    animator->speed = 0;
    animator->play("Hurt", 0.25f);
    after(3);
    EXPECT_EQ(animator->state() + std::to_string(animator->time()), "Hurt0.250000");
    const auto clips = animator->clips();
    ASSERT_EQ(clips.size(), 5u);
    EXPECT_EQ(clips[2]->name, "Die");
}

/// Waits for the next frame. Then activates the object, and starts an attack immediately.
static Task attackAtOnce(Ref<Animator> animator)
{
    co_await NextFrame();
    animator->object()->setActive(true);
    animator->set("Action", 126);
}

/// Skeleton::show() moves the bones' objects to the current pose.
TEST_F(AnimatorTest, MovesTheBonesOfTheSkeleton)
{
    const auto hips = skeleton->bone("Bip01");
    EXPECT_EQ(figure->find("Bip01"), hips);
    auto height = [&] {
        skeleton->show();
        return hips->worldPosition().y;
    };
    EXPECT_NEAR(height(), 0, 1e-5);
    after(3);
    EXPECT_NEAR(hips->position().y, 0, 1e-5);
    EXPECT_NEAR(height(), 0.3, 1e-5);
    animator->set("Action", 126); // blends for a little more than a frame
    after(1);
    EXPECT_NEAR(height(), 0.4, 1e-5);
    after(1);
    EXPECT_GT(height(), 0.11);
    after(2);
    EXPECT_NEAR(height(), 0.3, 1e-5);

    figure->setActive(false);
    const auto other = GameObject::create("other")->add<Animator>();
    other->startTask(attackAtOnce(animator));
    after(2);
    EXPECT_NEAR(height(), 0.1, 1e-5) << "blends from a pose that was never shown";
}

/// A blend would show the rider in the ground, or above the saddle.
TEST_F(AnimatorTest, MountingDoesNotBlendPoses)
{
    const auto height = [&] {
        skeleton->show();
        return skeleton->bone("Bip01")->position().y;
    };
    after(9);
    animator->set("Ride", 1);
    after(1);
    EXPECT_NEAR(height(), 0, 1e-5);
    after(2);
    animator->set("Ride", 0);
    after(1);
    EXPECT_NEAR(height(), 0, 1e-5);
}

TEST_F(AnimatorTest, SmoothsRotations)
{
    Time::setFrameStep(0.02);
    const auto forward = [&] {
        skeleton->show();
        return skeleton->bone("Bip01")->worldRotation() * Vec3(0, 0, 1);
    };
    figure->setRotation(Quat::euler({0, 90, 0})); // the initial rotation is not smoothed
    after(1);
    EXPECT_NEAR(forward().x, 1, 1e-4);

    figure->setRotation(Quat::euler({0, 200, 0}));
    after(1);
    EXPECT_GT(forward().x, 0.8f) << "the rotation changes too fast";
    EXPECT_LT(forward().x, 0.95f);
    after(6);
    EXPECT_LT((forward() - figure->worldRotation() * Vec3(0, 0, 1)).length(), 1e-4f);
}
