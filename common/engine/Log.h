#pragma once

#include "engine/Callback.h"

#include <string>
#include <string_view>

/// The engine log. Any thread may write to it; subscribers are told on that thread. It also prints
/// to the standard error stream.
class Log
{
public:
    enum Type { Error = 0, Assertion = 1, Warning = 2, Information = 3, Exception = 4 };
    using Subscriber = Callback<void(const std::string& text, const std::string& stackTrace, Type type)>;

    static void information(std::string_view text) { write(Information, text); }
    static void warning(std::string_view text) { write(Warning, text); }
    static void error(std::string_view text) { write(Error, text); }
    /// Writes information for developers, only while verbose logging is on.
    static void verbose(std::string_view text);
    /// Without a stack trace given, all but information gets the caller's.
    static void write(Type type, std::string_view text, std::string stackTrace = {});

    static void subscribe(Subscriber subscriber);
    /// Once this returns, the subscriber is not running and will not be called again.
    static void unsubscribe(const Subscriber& subscriber);

    /// Whether information is printed to the standard error stream too, or only what is more serious.
    static void printInformation(bool print);

    static bool isVerbose();
    static void setVerbose(bool verbose);
};
