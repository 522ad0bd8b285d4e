#pragma once

#include "device/Java.h"

/// Returns a Java object with a getter for each value.
inline Held<JavaObject> phoneRecord(const std::string& className, const std::map<std::string, JavaValue>& values)
{
    auto object = std::make_shared<JavaObject>(className);
    for (const auto& [method, value] : values) object->on(method, [value = value] { return value; });
    return object;
}
