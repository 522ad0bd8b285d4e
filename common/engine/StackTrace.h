#pragma once

#include <string>
#include <typeinfo>

/// "InterMail" of typeid(InterMail).
std::string typeName(const std::type_info& type);
template <class T> const std::string& typeName()
{
    static const std::string name = typeName(typeid(T));
    return name;
}

/// The class of this object, also when it is known here as one of its bases.
template <class T> std::string typeName(const T& object) { return typeName(typeid(object)); }

/// The functions that are running on this thread, innermost first, a line each.
std::string stackTrace();

/// Where the exception that this thread threw last came from.
std::string lastThrowTrace();
