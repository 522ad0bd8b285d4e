/*
 * Logs each name only once per run; the mutex lets several threads share the set of names.
 */
#include "engine/Unbuilt.h"

#include "engine/Log.h"

#include <mutex>
#include <set>

void unbuilt_detail::logOnce(const char* function)
{
    static std::mutex mutex;
    static std::set<std::string> logged;
    std::lock_guard lock(mutex);
    if (logged.insert(function).second) Log::information("not built yet: " + std::string(function));
}
