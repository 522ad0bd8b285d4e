#pragma once

#include "engine/Json.h"

struct ValueType;

/// A row as a JSON object: its members by name.
Json rowToJson(const ValueType& type, const void* row);
/// The members that the object names. Throws a JsonError that says which one is wrong.
void rowFromJson(const ValueType& type, void* row, const Json& json);
/// The value of its first member.
uint32_t keyOf(const ValueType& type, const void* row);
