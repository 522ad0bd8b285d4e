/*
 * Reports true while the guard's static flag is set, a touch is current or a key has moved.
 */
#include "engine/ui/Asked.h"

#include "engine/ui/Touch.h"

#include <utility>

constinit bool Asked::isReply_ = false;

Asked::Asked(bool asked) : before_(std::exchange(isReply_, asked)) {}

bool Asked::now() { return isReply_ || Touch::current() || Touch::hasKeyMoved(); }
