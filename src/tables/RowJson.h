#pragma once

#include "engine/Json.h"

struct ValueType;

/// Converts a row to a JSON object with its members by name.
Json rowToJson(const ValueType& type, const void* row);
/// Sets the members of a row that the JSON object contains. Throws JsonError with the name of the first invalid member.
void rowFromJson(const ValueType& type, void* row, const Json& json);
/// Returns the row's key, its first member.
uint32_t keyOf(const ValueType& type, const void* row);
