#pragma once

// State machine of an owner class, which declares its states and has up to three member functions for each:
//
//     class PatchManager : public Component
//     {
//     public:
//         MODE_STATES(State, Initialize, Checkup, Download)      // an enumeration, numbered from 0
//     private:
//         Mode<PatchManager, State> m_Mode{this};
//         void Checkup_Init();        // on entering Checkup
//         void Checkup_Proc();        // on each Proc(), which the owner calls once a frame
//         void Checkup_Term();        // on leaving it
//     };
//
// Set() requests a state; the next Proc() changes to it. Functions are found by name, if they are void and without parameters.

#include "engine/Enum.h"

#include <cstdint>

namespace mode_detail
{
/// Callbacks of one state of a state machine. A callback is null if the owner class does not define the function.
struct State
{
    using Call = void (*)(void* owner);
    Call init, proc, term;
};

/// Non-template base class of the state machine Mode.
class Machine
{
public:
    Machine(void* owner, const State* states, size_t count) : mObj(owner), states_(states), count_(count) {}
    void Proc();
    void Term();

protected:
    void init();

    int32_t mPrev = -1; // the active state; -1: none
    int32_t mCurr = 0;  // the requested state

private:
    const State& state(int32_t number) const;

    void* mObj;
    const State* states_;
    size_t count_;
};
} // namespace mode_detail

#define MODE_STATES(Name, ...)                                                                                         \
    MEMBER_ENUM(Name, int32_t, __VA_ARGS__)                                                                            \
    template <class Owner> friend const mode_detail::State* modeStatesOf(Name, Owner*)                                 \
    {                                                                                                                  \
        static constexpr mode_detail::State states[] = {FOR_EACH(MODE_STATE, __VA_ARGS__)};                            \
        return states;                                                                                                 \
    }
#define MODE_STATE(state) {MODE_MEMBER(state##_Init), MODE_MEMBER(state##_Proc), MODE_MEMBER(state##_Term)},
#define MODE_MEMBER(member)                                                                                            \
    []() -> mode_detail::State::Call {                                                                                 \
        if constexpr (requires { static_cast<void (Owner::*)()>(&Owner::member); })                                    \
            return [](void* owner) { static_cast<Owner*>(owner)->member(); };                                          \
        return nullptr;                                                                                                \
    }()

template <class T, class ID> class Mode : public mode_detail::Machine
{
public:
    explicit Mode(T* ob) : Machine(ob, modeStatesOf(ID{}, ob), enumEntries<ID>().size()) {}

    /// Enters a state immediately, even if it is already active. Does not call the _Term() function of the previous state.
    void Init(ID modeID)
    {
        Set(modeID);
        init();
    }
    /// Requests a state. Proc() changes to the state that was requested last.
    Mode& Set(ID modeID)
    {
        mCurr = +modeID;
        return *this;
    }
    Mode& operator++()
    {
        ++mCurr;
        return *this;
    }
    /// Returns the requested state.
    ID Get() const { return static_cast<ID>(mCurr); }
    /// Returns the active state; -1: none.
    ID Prev() const { return static_cast<ID>(mPrev); }
};
