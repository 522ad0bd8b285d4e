#include "engine/MemoryLimit.h"

#include "engine/ContentLimits.h"

#include <algorithm>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

namespace
{
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
constexpr bool isLimited = false; // they take terabytes of addresses
#else
constexpr bool isLimited = true;
#endif

/// Gives what it was before.
rlim_t exchange(rlim_t most)
{
    rlimit limit{};
    getrlimit(RLIMIT_DATA, &limit);
    const rlim_t before = limit.rlim_cur;
    limit.rlim_cur = std::min(most, limit.rlim_max);
    setrlimit(RLIMIT_DATA, &limit);
    return before;
}

/// What the limit counts, in bytes: also what is only reserved, as the drivers of graphics cards do by the gigabyte.
rlim_t taken()
{
    rlim_t pages = 0;
    std::ifstream numbers("/proc/self/statm");
    for (int i = 0; i < 6; ++i) numbers >> pages;
    return pages * static_cast<rlim_t>(sysconf(_SC_PAGESIZE));
}

rlim_t other = RLIM_INFINITY; // what programs that are started have
} // namespace

void MemoryLimit::set()
{
    if (!isLimited) return;
    const rlim_t most = taken() + ContentLimits::memory;
    other = exchange(most);
    if (other < most) exchange(other); // somebody wants it to have less
}

MemoryLimit::Lifted::Lifted() { other = exchange(other); }
MemoryLimit::Lifted::~Lifted() { other = exchange(other); }
