#pragma once

#include <string>
#include <typeinfo>

/// Returns the readable (demangled) name of a class, such as "InterMail".
std::string typeName(const std::type_info& type);
template <class T> const std::string& typeName()
{
    static const std::string name = typeName(typeid(T));
    return name;
}

/// Returns the name of the object's dynamic type.
template <class T> std::string typeName(const T& object) { return typeName(typeid(object)); }

/// Returns the call stack of this thread, innermost function first, one per line.
std::string stackTrace();

/// Returns the call stack of the last throw on this thread.
std::string lastThrowTrace();
