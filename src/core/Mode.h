#pragma once

// A state machine over its owner. The owner names its states once, and has for each state up to three
// members:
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
// Set only asks for a state: the next Proc leaves the old one, enters the new one and steps it. Members are
// found by their names, private ones too; one that takes an argument or returns something is not meant.

#include "engine/Enum.h"

#include <cstdint>

namespace mode_detail
{
/// The members of one state; null where there is none.
struct State
{
    using Call = void (*)(void* owner);
    Call init, proc, term;
};

/// What all machines have in common.
class Machine
{
public:
    Machine(void* owner, const State* states, size_t count) : mObj(owner), states_(states), count_(count) {}
    void Proc();
    void Term();

protected:
    void init();

    int32_t mPrev = -1; // the state entered last, -1 for none
    int32_t mCurr = 0;  // the state asked for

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

    /// Enters the state at once, also the current one again, without leaving the one before.
    void Init(ID modeID)
    {
        Set(modeID);
        init();
    }
    /// Asks for the state; the next Proc goes there.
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
    /// The state asked for last.
    ID Get() const { return static_cast<ID>(mCurr); }
    /// The state entered last; -1 for none.
    ID Prev() const { return static_cast<ID>(mPrev); }
};
