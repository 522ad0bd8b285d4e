/*
 * Records call stacks as raw return addresses and turns them into text only on request. The throw
 * hook fills a record of its thread before it passes the exception on, so a handler can still ask
 * where the throw came from after the stack has unwound. The next throw on that thread overwrites
 * the record.
 */
#include "engine/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <array>
#include <cstdio>
#include <cstdlib>
#include <span>

namespace
{
std::string demangled(const char* name)
{
    // Returns null for a name that is not mangled, such as "main", which then stays as it is. The
    // text is allocated with malloc, hence free().
    char* text = abi::__cxa_demangle(name, nullptr, nullptr, nullptr);
    std::string result = text ? text : name;
    std::free(text);
    return result;
}

struct Trace
{
    std::array<void*, 48> frames;
    int count = 0;

    void take() { count = backtrace(frames.data(), static_cast<int>(frames.size())); }

    std::string text(int skip) const
    {
        std::string lines;
        for (int i = skip; i < count; ++i) {
            Dl_info info{};
            dladdr(frames[i], &info);
            if (info.dli_sname) {
                lines += "  " + demangled(info.dli_sname) + '\n';
            } else {
                // Without a symbol, the offset within the loaded module is printed, because the
                // absolute address can differ between runs.
                char place[64];
                const auto offset = static_cast<char*>(frames[i]) - static_cast<char*>(info.dli_fbase);
                std::snprintf(place, sizeof place, "  +0x%tx\n", offset);
                lines += place;
            }
        }
        return lines;
    }
};

thread_local Trace lastThrow;
} // namespace

std::string typeName(const std::type_info& type) { return demangled(type.name()); }

std::string stackTrace()
{
    Trace trace;
    trace.take();
    // Leaves out the two innermost frames, take() and stackTrace(), provided that neither is
    // inlined.
    return trace.text(2);
}

std::string lastThrowTrace() { return lastThrow.text(1); }

/// Replaces __cxa_throw, to record the stack trace of each throw. Named onThrow in C++, because GCC and <cxxabi.h> declare
/// __cxa_throw with different parameter types.
extern "C" [[noreturn]] void onThrow(void* exception, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");
void onThrow(void* exception, void* type, void (*destroy)(void*))
{
    using Throw = void (*)(void*, void*, void (*)(void*));
    // RTLD_NEXT finds the definition after this one, the C++ runtime's own; a plain lookup could
    // find this function again.
    static const auto next = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
    lastThrow.take();
    next(exception, type, destroy);
    std::abort();
}
