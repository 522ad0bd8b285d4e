#include "engine/Log.h"

#include "engine/StackTrace.h"
#include "engine/Terminal.h"
#include "engine/Time.h"

#include <chrono>
#include <iostream>
#include <map>
#include <mutex>

namespace
{
// Recursive, since a subscriber may log. Such messages are only printed.
std::recursive_mutex logMutex;
constinit std::vector<Log::Subscriber> subscribers;
bool telling = false;
std::atomic<bool> informationPrinted = true, timesPrinted = false, verboseLogging = false;

constexpr const char* prefixes[] = {"error: ", "assertion: ", "warning: ", "", "exception: "};

/// Counts a message from a place in the code, and returns whether the rate limit still allows the message in this minute.
/// Without the limit, a repeated failure or an attacker could fill the disk with log messages.
bool maySay(const std::string& place)
{
    constexpr int most = 10;
    static std::map<size_t, int> said; // messages in this minute, by hash of the place
    static auto minute = std::chrono::steady_clock::time_point();
    std::lock_guard lock(logMutex);
    const auto now = std::chrono::floor<std::chrono::minutes>(std::chrono::steady_clock::now());
    if (std::exchange(minute, now) != now) said.clear();
    return ++said[std::hash<std::string>()(place)] <= most;
}
} // namespace

void Log::write(Type type, std::string_view text, std::string stackTrace)
{
    if (stackTrace.empty() && type != Information) stackTrace = ::stackTrace();
    const std::string message(text);

    std::lock_guard lock(logMutex);
    if (type != Information || informationPrinted) {
        if (timesPrinted) std::cerr << Time::now().text("yyyy-MM-dd HH:mm:ss ");
        std::cerr << prefixes[type] << printable(message) << '\n';
        if (type == Exception) std::cerr << stackTrace;
    }
    if (telling) return;
    telling = true;
    for (const Subscriber& subscriber : std::vector(subscribers)) {
        try {
            subscriber(message, stackTrace, type);
        } catch (const std::exception& failure) {
            std::cerr << "a log subscriber failed: " << failure.what() << '\n';
        }
    }
    telling = false;
}

void Log::subscribe(Subscriber subscriber)
{
    std::lock_guard lock(logMutex);
    subscribers.push_back(std::move(subscriber));
}

void Log::unsubscribe(const Subscriber& subscriber)
{
    std::lock_guard lock(logMutex);
    std::erase(subscribers, subscriber);
}

void Log::printInformation(bool print) { informationPrinted = print; }
void Log::printTimes(bool print) { timesPrinted = print; }

void Log::verbose(std::string_view text)
{
    if (verboseLogging) information(text);
}

bool Log::isVerbose() { return verboseLogging; }
void Log::setVerbose(bool verbose) { verboseLogging = verbose; }

void logCaught(const char* what, std::string_view subject) noexcept
{
    try {
        std::string message = "unknown exception";
        try {
            throw;
        } catch (const std::exception& exception) {
            message = typeName(typeid(exception)) + ": " + exception.what();
        } catch (...) {
        }
        const std::string trace = lastThrowTrace();
        if (!maySay(what + trace)) return; // one limit for all subjects, since an attacker can have many accounts
        Log::write(Log::Exception,
                   std::string(what) + (subject.empty() ? "" : " of " + std::string(subject)) + ": " + message, trace);
    } catch (...) {
        std::cerr << what << ": failed, and so did logging it\n";
    }
}
