/*
 * Checks how tasks run on a component: at once up to their first wait, then frame by frame until
 * they end, fail, are stopped or lose their host. The tasks of Host append to `said`, with "+" at
 * the start and "-" at the end of say(). after() runs some frames, then returns and empties the
 * text, which shows in which frame a step ran.
 */
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Log.h"
#include "engine/Time.h"

#include <gtest/gtest.h>

namespace
{
class Host : public Component
{
public:
    std::string said;
    bool ready = false;

    Task say(std::string what, int frames)
    {
        said += what + "+ ";
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        said += what + "- ";
    }
    Task nested()
    {
        Task inner = say("inner", 1);
        co_await std::move(inner);
        said += "outer- ";
    }
    Task waitForReady()
    {
        co_await Until([this] { return ready; });
        said += "ready ";
    }
    Task fail()
    {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
    Task catching()
    {
        try {
            co_await fail();
        } catch (const std::runtime_error&) {
            said += "caught ";
        }
        // Nothing catches this second failure, so it ends the whole task before the next line.
        co_await fail();
        said += "never ";
    }
};

class TaskTest : public testing::Test
{
protected:
    TaskTest() { Time::setFrameStep(0.1); }
    Ref<Host> host = GameObject::create("host")->add<Host>();
    std::string after(int frames)
    {
        for (int i = 0; i < frames; ++i) Frame::run();
        return std::exchange(host->said, {});
    }
};
} // namespace

TEST_F(TaskTest, RunsAtOnceAndThenFrameByFrame)
{
    host->startTask(host->say("a", 2));
    // No frame has run yet, so this text comes from within startTask().
    EXPECT_EQ(after(0), "a+ ");
    EXPECT_EQ(after(1), "");
    EXPECT_EQ(after(1), "a- ");

    host->startTask(host->nested());
    // The outer task goes on in the same frame in which the inner one ends.
    EXPECT_EQ(after(1), "inner+ inner- outer- ");

    host->startTask(host->waitForReady());
    EXPECT_EQ(after(3), "");
    host->ready = true;
    EXPECT_EQ(after(1), "ready ");
}

TEST_F(TaskTest, SecondsPauseWithTheTimeScale)
{
    std::string text(100, 'x'); // on the heap, as the closure must outlive the call
    host->startTask([this, text]() -> Task {
        co_await Seconds(0.25f);
        host->said += text.substr(0, 1);
    });
    Frame::run();
    Time::setScale(0);
    EXPECT_EQ(after(10), "");
    Time::setScale(1);
    // One frame before the pause and one after it make 0.2 seconds. The next one reaches 0.3 and
    // so passes the 0.25 of the wait. The ten frames at scale 0 do not count.
    EXPECT_EQ(after(1), "");
    EXPECT_EQ(after(1), "x");

    host->startTask([this]() -> Task {
        co_await EndOfFrame();
        host->said += "drawn ";
        // The end of the current frame has already come, so this waits for the end of the next.
        co_await EndOfFrame();
        host->said += "again ";
    });
    EXPECT_EQ(after(1), "drawn ");
    EXPECT_EQ(after(1), "again ");
}

TEST_F(TaskTest, EndsWithItsHostOrOwnerAndWhenStopped)
{
    auto owner = GameObject::create("owner")->add<Host>();
    // This task runs a method of `owner` but is started by `host`, so it depends on both.
    TaskHandle ofOwner = host->startTask(owner->say("owner", 5));
    host->startTask(host->say("host", 1));
    host->object()->setActive(false);
    host->object()->setActive(true);
    EXPECT_FALSE(ofOwner.running());
    // Deactivating the host has ended its tasks, and activating it again does not resume them:
    // "host-" is missing. The owner's text is in its own `said`.
    EXPECT_EQ(after(3), "host+ ");

    ofOwner = host->startTask(owner->say("owner", 5));
    owner->object()->destroy();
    Frame::run();
    EXPECT_FALSE(ofOwner.running());
    Frame::run();

    TaskHandle stopped = host->startTask(host->say("s", 1));
    stopped.stop();
    host->startTask(host->say("t", 1));
    host->stopTasks();
    // stop() ends one task and stopTasks() those of the host, so neither "-" appears.
    EXPECT_EQ(after(3), "s+ t+ ");

    host->startTask([this]() -> Task { // a task that destroys its host continues until its next wait
        host->object()->destroy();
        host->said += "still here ";
        co_await Seconds(0.15f);
        ADD_FAILURE();
    });
    // Read before the next frame destroys the host, which is why after() cannot be used here.
    EXPECT_EQ(std::exchange(host->said, {}), "still here ");
    Frame::run();
    // Two frames make 0.2 seconds, enough for the wait of 0.15 to end if the task still existed.
    Frame::run();
}

TEST_F(TaskTest, AwaitingTaskResumesInTheFrameOfCompletion)
{
    TaskHandle other;
    host->startTask([&, this]() -> Task {
        other = host->startTask(host->say("a", 1));
        co_await other;
        other = host->startTask(host->say("b", 1));
        co_await other;
        host->said += "done ";
    });
    EXPECT_EQ(after(0), "a+ ");
    // When "a" ends, the awaiting task resumes in the same frame and starts "b", which speaks at
    // once.
    EXPECT_EQ(after(1), "a- b+ ");
    EXPECT_EQ(after(1), "b- done ");
}

TEST_F(TaskTest, FailuresEndTheTaskAndAreLogged)
{
    std::vector<std::string> problems;
    Log::Subscriber logged([&](const std::string& text, const std::string&, Log::Type) { problems.push_back(text); });
    Log::subscribe(logged);
    TaskHandle task = host->startTask(host->catching());
    TaskHandle other = host->startTask(host->say("other", 3));
    // The first failure is caught in frame 1 and the second ends the task in frame 2, while the
    // other task goes on to frame 3. Only the uncaught failure is logged.
    EXPECT_EQ(after(3), "other+ caught other- ");
    EXPECT_FALSE(task.running() || other.running());
    Log::unsubscribe(logged);
    ASSERT_EQ(problems.size(), 1u);
    EXPECT_NE(problems[0].find("Host: std::runtime_error: broken"), std::string::npos) << problems[0];
}

TEST_F(TaskTest, DeeplyNestedTasksNeedNoStack)
{
    struct Deep : Component
    {
        Task down(int depth)
        {
            if (depth == 0) co_return;
            Task next = down(depth - 1);
            co_await std::move(next);
        }
    };
    auto deep = host->object()->add<Deep>();
    // No level waits for a frame, so the whole chain of 100,000 tasks finishes within startTask().
    // If each level took stack space until the end, this depth could overflow the stack.
    TaskHandle task = deep->startTask(deep->down(100'000));
    EXPECT_FALSE(task.running());
}
