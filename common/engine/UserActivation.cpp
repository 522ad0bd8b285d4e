/*
 * Overrides nest like a stack: each instance keeps the previous answer, so instances must end in
 * reverse order of creation.
 */
#include "engine/UserActivation.h"

#include <utility>

constinit std::optional<bool> UserActivation::said_;
bool (*UserActivation::isPressing)() = [] { return false; };

UserActivation::UserActivation(bool asked) : before_(std::exchange(said_, asked)) {}

bool UserActivation::now() { return said_ ? *said_ : isPressing(); }
