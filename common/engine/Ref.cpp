/*
 * Creates and ends the control block of an object, which lives until the object and its last Ref
 * release it.
 */
#include "engine/Ref.h"

#include "engine/StackTrace.h"

NoneError::NoneError(const std::type_info& type) : std::logic_error("there is no " + typeName(type)) {}
NoneError::~NoneError() = default;

std::atomic<uint64_t> Life::next_ = 1;

void Life::remove() { delete this; }

Object::Object() : life_(new Life) { life_->hold(); }

Object::~Object()
{
    life_->end();
    life_->release();
}
