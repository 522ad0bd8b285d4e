/*
 * Checks a state machine that finds its hooks by name among the members of an owner. The tests
 * drive an Owner through Init, Set, Proc and Term of its mode, and the hooks append words to one
 * string. saidNow hands that string over and empties it, so an expectation sees just what ran
 * since the previous call.
 */
#include "core/Mode.h"

#include <gtest/gtest.h>

namespace
{
class OwnerBase
{
public:
    std::string said;

protected:
    // Inherited and protected, yet it has to be bound like a hook declared in Owner itself.
    void Start_Init() { said += "+Start "; }
};

class Owner : public OwnerBase
{
public:
    MODE_STATES(State, Start, Walk, Run, Rest, Owner)
    Mode<Owner, State> mode{this};
    // The exchange leaves an empty string behind, which separates the steps of a test.
    std::string saidNow() { return std::exchange(said, {}); }
    State afterWalk = State::Walk;
    bool setInStep = false;

private:
    void Start_Proc()
    {
        said += "Start ";
        // Set during a step only requests the change: this Proc still says just "Start ", and the
        // next one runs "-Start +Walk Walk ".
        if (setInStep) mode.Set(State::Walk);
    }
    void Start_Term() { said += "-Start "; }
    void Walk_Init()
    {
        said += "+Walk ";
        // With the default Walk this selects the state being entered and changes nothing. With
        // Run, Walk is left before Walk_Proc gets a turn.
        mode.Set(afterWalk);
    }
    void Walk_Proc() { said += "Walk "; }
    void Walk_Term() { said += "-Walk "; }
    void Run_Init() { said += "+Run "; }
    // An overload with a parameter must not be taken for the hook, nor hide the one without.
    void Run_Init(int) { said += "never "; }
    void Run_Proc() { said += "Run "; }

    // Members with a wrong name or signature, which are no hooks of the state Rest.
    void Rest_init() { said += "never "; }
    int Rest_Proc() { return said += "never ", 0; }
    void Rest_Term(int) { said += "never "; }
};
using State = Owner::State;
} // namespace

TEST(Mode, RunsHooksOfStateChangesInOneProc)
{
    Owner owner;
    // The plus turns the enumerator into its number; -1 stands for no previous state.
    EXPECT_EQ(+owner.mode.Prev(), -1);
    owner.mode.Proc();
    EXPECT_EQ(owner.saidNow(), "+Start Start ");
    owner.setInStep = true;
    owner.mode.Proc();
    EXPECT_EQ(owner.saidNow(), "Start ");
    EXPECT_EQ(owner.mode.Get(), State::Walk);
    EXPECT_EQ(owner.mode.Prev(), State::Start);
    owner.mode.Proc();
    EXPECT_EQ(owner.saidNow(), "-Start +Walk Walk ");

    owner.mode.Set(State::Walk).Proc(); // the same state again has no effect
    EXPECT_EQ(owner.saidNow(), "Walk ");
    // Unlike Set, Init enters the state again even if it is the current one, and does so without
    // the exit hook.
    owner.mode.Init(State::Walk);
    owner.mode.Proc();
    EXPECT_EQ(owner.saidNow(), "+Walk Walk ");
    owner.mode.Term();
    EXPECT_EQ(owner.saidNow(), "-Walk ");
    (++owner.mode).Proc();
    // Term ran the exit hook but kept Walk as the current state, so the step to Run says "-Walk "
    // once more.
    EXPECT_EQ(owner.saidNow(), "-Walk +Run Run ");
}

TEST(Mode, EntryHookCanSelectAnotherState)
{
    Owner owner;
    owner.afterWalk = State::Run;
    owner.mode.Init(State::Start);
    owner.mode.Set(State::Walk).Proc();
    EXPECT_EQ(owner.saidNow(), "+Start -Start +Walk -Walk +Run Run ");
}

TEST(Mode, BindsOnlyMembersOfTheRightNameAndForm)
{
    Owner owner;
    owner.mode.Init(State::Rest);
    owner.mode.Proc();
    owner.mode.Set(State::Owner).Proc();
    EXPECT_EQ(owner.saidNow(), "");
}

TEST(Mode, RejectsInvalidStatesWithoutRunningHooks)
{
    Owner owner;
    owner.mode.Init(State::Start);
    // Init has already run the entry hook of Start. Dropping its text leaves only what the
    // rejected numbers might cause.
    owner.saidNow();
    for (int number : {-1, 5, 99}) {
        // Set takes the number without complaint and Proc throws, whereas Init throws at once.
        // Start stays current, as the final "-Start " shows.
        owner.mode.Set(static_cast<State>(number));
        EXPECT_THROW(owner.mode.Proc(), std::out_of_range);
        EXPECT_THROW(owner.mode.Init(static_cast<State>(number)), std::out_of_range);
    }
    EXPECT_EQ(owner.saidNow(), "");
    owner.mode.Set(State::Run).Proc();
    EXPECT_EQ(owner.saidNow(), "-Start +Run Run ");
}
