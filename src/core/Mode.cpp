#include "core/Mode.h"

#include <stdexcept>

namespace mode_detail
{
const State& Machine::state(int32_t number) const
{
    if (number < 0 || static_cast<size_t>(number) >= count_)
        throw std::out_of_range("there is no state " + std::to_string(number));
    return states_[number];
}

void Machine::Proc()
{
    while (mPrev != mCurr) {
        state(mCurr); // throws for an invalid state, before the old one is left
        Term();
        init();
    }
    if (const auto proc = state(mCurr).proc) proc(mObj);
}

void Machine::Term()
{
    if (mPrev == -1) return;
    if (const auto term = state(mPrev).term) term(mObj);
}

void Machine::init()
{
    const int32_t entered = mCurr; // init() may request another state
    if (const auto init = state(entered).init) init(mObj);
    mPrev = entered;
}
} // namespace mode_detail
