/*
 * Lets an Asked object override the answer that now() takes from isPressing().
 */
#include "engine/Asked.h"

#include <utility>

constinit std::optional<bool> Asked::said_;
bool (*Asked::isPressing)() = [] { return false; };

Asked::Asked(bool asked) : before_(std::exchange(said_, asked)) {}

bool Asked::now() { return said_ ? *said_ : isPressing(); }
