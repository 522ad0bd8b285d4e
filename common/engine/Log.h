#pragma once

#include "engine/Callback.h"

#include <string>
#include <string_view>

/// The engine log. Can be used on any thread; calls the subscribers on that thread, and prints to stderr.
class Log
{
public:
    enum Type { Error = 0, Assertion = 1, Warning = 2, Information = 3, Exception = 4 };
    using Subscriber = Callback<void(const std::string& text, const std::string& stackTrace, Type type)>;

    static void information(std::string_view text) { write(Information, text); }
    static void warning(std::string_view text) { write(Warning, text); }
    static void error(std::string_view text) { write(Error, text); }
    /// Writes debug information, only while verbose logging is on.
    static void verbose(std::string_view text);
    /// Writes a message. Without `stackTrace`, all types except information get the stack trace of the caller.
    static void write(Type type, std::string_view text, std::string stackTrace = {});

    static void subscribe(Subscriber subscriber);
    /// Removes a subscriber. Waits for its calls on other threads to end.
    static void unsubscribe(const Subscriber& subscriber);

    /// Sets whether messages of type Information are printed to stderr.
    static void printInformation(bool print);
    /// Sets whether messages on stderr begin with date and time.
    static void printTimes(bool print);

    static bool isVerbose();
    static void setVerbose(bool verbose);
};
