#include "engine/Asked.h"

#include <utility>

constinit bool Asked::isReply_ = false;
bool (*Asked::isPressing)() = [] { return false; };

Asked::Asked(bool asked) : before_(std::exchange(isReply_, asked)) {}

bool Asked::now() { return isReply_ || isPressing(); }
