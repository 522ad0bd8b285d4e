#pragma once

#include "device/Java.h"

/// An object that tells these values, each through a method.
inline Held<JavaObject> phoneRecord(const std::string& className, const std::map<std::string, JavaValue>& values)
{
    auto object = std::make_shared<JavaObject>(className);
    for (const auto& [method, value] : values) object->on(method, [value = value] { return value; });
    return object;
}
