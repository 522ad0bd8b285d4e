/*
 * Checks the life cycle of components, the order of updates, scene loading, transforms and timed
 * calls. Talker appends the hooks it receives to the shared string `said`, and saidNow() returns
 * this string and empties it, so each comparison covers just what happened since the last one.
 * talker() leaves its object inactive, so that a test decides when the hooks begin.
 */
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/Timed.h"

#include <gtest/gtest.h>

namespace
{
std::string said;

class Talker : public Component
{
public:
    std::string name;
    Priority order = Priority::Rest;
    bool fails = false;

    void say(std::string what) { said += name + "." + what + " "; }

protected:
    void created() override { say("created"); }
    void enabled() override { say("enabled"); }
    void started() override { say("started"); }
    void updated() override
    {
        say("updated");
        // Using an empty Ref throws, so the hook ends here and "never" is not recorded.
        if (fails) Ref<Talker>()->say("never");
    }
    void afterUpdated() override { say("after"); }
    void disabled() override { say("disabled"); }
    void destroyed() override { say("destroyed"); }
    void quitting() override { say("quitting"); }
    Priority priority() const override { return order; }
};

Ref<Talker> talker(std::string name, Ref<GameObject> parent = {}, Priority order = Priority::Rest)
{
    auto object = GameObject::create(name, parent);
    // An inactive object gets no hooks yet, so name and order are set before created() first uses
    // the name.
    object->setActive(false);
    auto talker = object->add<Talker>();
    talker->name = name;
    talker->order = order;
    return talker;
}

class Objects : public testing::Test
{
protected:
    void SetUp() override
    {
        Time::setFrameStep(0.1);
        said.clear();
    }
    std::string saidNow() { return std::exchange(said, {}); }
};
} // namespace

TEST_F(Objects, HooksRunInOrder)
{
    auto parent = talker("a"), child = talker("b", parent->object());
    child->object()->setActive(true);
    EXPECT_EQ(saidNow(), ""); // not active in the scene yet
    parent->object()->setActive(true);
    // Activation goes through the whole tree once per hook: both components are created before
    // either is enabled. The frame below proceeds in the same way.
    EXPECT_EQ(saidNow(), "a.created b.created a.enabled b.enabled ");
    Frame::run();
    EXPECT_EQ(saidNow(), "a.started b.started a.updated b.updated a.after b.after ");

    child->setEnabled(false);
    // Switching a component off and on repeats disabled and enabled, but not started.
    child->setEnabled(true);
    parent->object()->destroy();
    // The second call adds nothing, as each hook appears once below. Destruction waits until the
    // updates of the frame are over, so `parent` is still valid on the next line.
    parent->object()->destroy();
    EXPECT_TRUE(parent);
    Frame::run();
    EXPECT_EQ(saidNow(), "b.disabled b.enabled a.updated b.updated a.after b.after "
                         "a.disabled b.disabled a.destroyed b.destroyed ");
    EXPECT_FALSE(parent);
    EXPECT_FALSE(child);
    EXPECT_THROW(child->say("hello"), NoneError);
}

TEST_F(Objects, UpdatesInOrderOfPriorityDespiteFailures)
{
    // `early` is activated last but has the earlier priority. The expected text shows that started
    // follows the order of activation, while updated and after follow the priority.
    auto late = talker("late"), early = talker("early", {}, Priority::Connection);
    late->object()->setActive(true);
    early->object()->setActive(true);
    early->fails = true;
    Log::Subscriber logged([](const std::string& text, const std::string& trace, Log::Type type) {
        // Goes into the same string as the hooks, to show that the failure is logged before `late`
        // is updated. The failed component still gets its after hook.
        if (type == Log::Exception) said += "logged ";
        EXPECT_NE(text.find("there is no (anonymous namespace)::Talker"), text.npos);
        EXPECT_NE(trace.find("Frame::run"), trace.npos) << trace;
    });
    Log::subscribe(logged);
    saidNow();
    Frame::run();
    Log::unsubscribe(logged);
    EXPECT_EQ(saidNow(), "late.started early.started early.updated logged late.updated early.after late.after ");
}

TEST_F(Objects, NewAndRemovedComponentsDuringUpdates)
{
    struct Maker : Component
    {
        void updated() override
        {
            // Acts in the first update only, as the counter is 0 just once.
            if (made++) return;
            talker("new")->object()->setActive(true);
            other->setActive(false);
        }
        int made = 0;
        Ref<GameObject> other;
    };
    auto maker = GameObject::create("maker")->add<Maker>();
    auto old = talker("old");
    old->object()->setActive(true);
    maker->other = old->object();
    saidNow();
    Frame::run();
    // Maker is updated before `old`, so `old` is disabled before its own turn and never says
    // updated. The new component is started and gets after in the same frame, but its first
    // updated comes in the next one.
    EXPECT_EQ(saidNow(), "old.started new.created new.enabled old.disabled new.started new.after ");
    Frame::run();
    EXPECT_EQ(saidNow(), "new.updated new.after ");
}

TEST_F(Objects, LoadedSceneReplacesOthersExceptKeptObjects)
{
    // A builder that returns false makes the load fail, as "missing" does below.
    Scenes::setBuilder([](const std::string& name, const Ref<Scene>&) {
        if (name == "missing") return false;
        talker(name)->object()->setActive(true);
        return true;
    });
    Scenes::load("first");
    Frame::run();
    auto kept = talker("kept", Scenes::findObject("first"));
    // This object is a child of "first", which goes away with its scene. The mark has to preserve
    // the child without its parent.
    kept->object()->keepAcrossScenes();
    Scenes::add("beside");
    Frame::run();
    EXPECT_EQ(Scenes::active()->name, "first");
    EXPECT_TRUE(Scenes::findObject("beside"));
    saidNow();

    auto load = Scenes::load("second");
    // load() only requests the scene. The next frame builds it and removes the others.
    EXPECT_FALSE(load->done);
    Frame::run();
    EXPECT_TRUE(load->done && !load->failed);
    EXPECT_FALSE(Scenes::findObject("first") || Scenes::findObject("beside"));
    EXPECT_EQ(Scenes::findObject("second")->scene(), Scenes::active());
    EXPECT_TRUE(kept);
    EXPECT_EQ(Scenes::findObject("kept"), nullptr); // inactive objects are not found

    load = Scenes::add("missing");
    Frame::run();
    EXPECT_TRUE(load->failed);

    saidNow();
    Frame::quit();
    Frame::run();
    // The kept object was never activated, so it adds no hooks here, but quitting destroys it as
    // well.
    EXPECT_EQ(saidNow(), "second.updated second.after second.quitting second.disabled second.destroyed ");
    EXPECT_FALSE(kept);
}

TEST_F(Objects, TransformsFollowTheHierarchy)
{
    auto parent = GameObject::create("parent"), child = GameObject::create("child", parent);
    parent->setPosition({10, 0, 0});
    parent->setScale({2, 2, 2});
    parent->setRotation(Quat::about({0, 1, 0}, 90));
    child->setPosition({0, 0, 1});
    auto near = [](Vec3 a, Vec3 b) { return (a - b).length() < 1e-4f; };
    // The child's (0, 0, 1) is scaled to (0, 0, 2), rotated to (2, 0, 0) and then moved by 10 to x
    // = 12.
    EXPECT_TRUE(near(child->worldPosition(), {12, 0, 0}));
    EXPECT_TRUE(near(child->fromWorld({12, 0, 0}), {}));

    auto version = child->placeVersion();
    // Leaving the parent preserves the place in the world, so the local position and scale take
    // over the world values.
    child->setParent(nullptr);
    EXPECT_TRUE(near(child->position(), {12, 0, 0}));
    EXPECT_TRUE(near(child->scale(), {2, 2, 2}));
    EXPECT_GT(child->placeVersion(), version);
    parent->setParent(child);
    child->setParent(parent); // a cycle is refused
    EXPECT_EQ(child->parent(), nullptr);
    EXPECT_EQ(child->find("parent"), parent);
}

TEST_F(Objects, TimedCallsGoOnWhileHiddenAndEndWithTheirOwner)
{
    // The owner stays inactive throughout, and its timed calls run nevertheless.
    auto owner = talker("a");
    int once = 0, often = 0;
    CallAfter(0.25f, Action(owner, [&] { ++once; }));
    Action every(owner, [&] { ++often; });
    CallEvery(0.1f, 0.1f, every);
    for (int i = 0; i < 4; ++i) Frame::run();
    EXPECT_EQ(once, 1);
    // Four frames make 0.4 seconds. Accepting three calls leaves room for rounding in the sum of
    // the steps.
    EXPECT_GE(often, 3);
    EXPECT_TRUE(IsCallPending(every));
    const int before = often;
    owner->object()->destroy();
    Frame::run();
    Frame::run();
    // One more call is allowed, since the owner may still exist during the first of these frames.
    EXPECT_LE(often, before + 1);
}
