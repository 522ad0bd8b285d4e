#pragma once

#include "engine/Callback.h"

#include <string_view>

// The body of a member whose class has not been built yet:
//
//     int Count(int id) { UNBUILT(); }                    returns the neutral value
//     void Load(Callback<void(bool)> done) { UNBUILT(done); }     runs the completion, since someone waits for it
//
// It logs the function's name, once. `grep -rn 'UNBUILT(' src` lists what is missing.

#define UNBUILT(...)                                                                                                   \
    return unbuilt_detail::answer<unbuilt_detail::returnsNothing(__PRETTY_FUNCTION__)>(                                \
        __PRETTY_FUNCTION__ __VA_OPT__(, ) __VA_ARGS__)

namespace unbuilt_detail
{
/// Of a function as "static void Class::member(int)".
constexpr bool returnsNothing(std::string_view function)
{
    for (std::string_view word : {"static ", "virtual ", "constexpr "})
        if (function.starts_with(word)) function.remove_prefix(word.size());
    return function.starts_with("void ");
}

void logOnce(const char* function);

struct Neutral
{
    template <class T> operator T() const { return T{}; }
};

template <class... Args> void complete(const Callback<void(Args...)>& done) { done(std::decay_t<Args>()...); }

template <bool returnsNothing, class... Done> auto answer(const char* function, const Done&... done)
{
    logOnce(function);
    (complete(done), ...);
    if constexpr (!returnsNothing) return Neutral();
}
} // namespace unbuilt_detail
