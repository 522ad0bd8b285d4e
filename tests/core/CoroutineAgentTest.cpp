/*
 * Tests running actions in sequence, after a delay or on a later frame. Actions made by say()
 * append a word to a shared string, and after() runs some frames and takes the string, so each
 * expectation sees only what those frames added. A fixed step of a quarter second turns delays
 * into frame counts.
 */
#include "core/CoroutineAgent.h"
#include "engine/Frame.h"
#include "engine/Scene.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
class CoroutineAgentTest : public testing::Test
{
protected:
    CoroutineAgentTest() { Time::setFrameStep(0.25); }
    Action say(std::string what)
    {
        return [this, what] { said += what + " "; };
    }
    std::string after(int frames)
    {
        for (int i = 0; i < frames; ++i) Frame::run();
        return std::exchange(said, {});
    }
    std::string said;
};
using Agent = CoroutineAgent;
} // namespace

TEST_F(CoroutineAgentTest, ChainsRoutinesAlsoAfterOneHasFailed)
{
    Frame::run();
    auto fail = [] { throw std::runtime_error("broken"); };
    const TaskHandle chain = Agent::ChainRoutine(Agent::Do(say("a")), Agent::Do(say("b")), Agent::Do(fail),
                                                 Agent::WaitForSeconds(0.5f), Agent::Do(say("c")));
    // The first action runs at once and b in frame 1. The failure in frame 2 does not end the
    // chain; 0.5 seconds are two frames, so c follows in frame 4.
    EXPECT_EQ(after(0), "a ");
    EXPECT_EQ(after(1), "b ");
    EXPECT_EQ(after(2), "");
    EXPECT_EQ(after(1), "c ");
    EXPECT_TRUE(chain.running());
    after(1);
    EXPECT_FALSE(chain.running());
    EXPECT_FALSE(Agent::ChainRoutine().running());
}

TEST_F(CoroutineAgentTest, DelaysByFramesAndGameTime)
{
    Frame::run();
    // Game time stands still, so the delay cannot end, while actions tied to frames go on.
    Time::setScale(0);
    Agent::DelaySecondsRoutine(say("later"), 0.5f);
    Agent::OnNextFrameRoutine(say("next"));
    Agent::OnDoEndOfFrameRoutine(say("end"));
    Agent::OnDoEndOfFrameRoutine();
    const TaskHandle stopped = Agent::OnNextFrameRoutine(say("never"));
    Agent::StopCoroutine(stopped);
    EXPECT_EQ(after(0), "");
    EXPECT_EQ(after(4), "next end ");
    Time::setScale(1);
    EXPECT_EQ(after(1), "");
    EXPECT_EQ(after(1), "later ");
    Agent::OnNextFrameRoutine(say("never"));
    Agent::StopAllCoroutines();
    EXPECT_EQ(after(1), "");
}

TEST_F(CoroutineAgentTest, TasksOutliveTheirScene)
{
    // Accepts any scene name, so that "next" loads without a file.
    Scenes::setBuilder([](const std::string&, const Ref<Scene>&) { return true; });
    Agent::DelaySecondsRoutine(say("still here"), 0.5f);
    const auto host = Agent::CoroutineHolder();
    EXPECT_EQ(host->object()->name, "Singletons of Coroutine");
    Scenes::load("next");
    EXPECT_EQ(after(3), "still here ");
    EXPECT_EQ(Agent::CoroutineHolder(), host);
}
