#include "engine/MemoryLimit.h"

#include "engine/ContentLimits.h"

#include <algorithm>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

namespace
{
#if defined(__SANITIZE_ADDRESS__) || defined(__SANITIZE_THREAD__)
constexpr bool isLimited = false; // sanitizers reserve terabytes of address space
#else
constexpr bool isLimited = true;
#endif

/// Sets the soft limit to `most` bytes, or to the hard limit if that is lower. Returns the previous soft limit.
rlim_t exchange(rlim_t most)
{
    rlimit limit{};
    getrlimit(RLIMIT_DATA, &limit);
    const rlim_t before = limit.rlim_cur;
    limit.rlim_cur = std::min(most, limit.rlim_max);
    setrlimit(RLIMIT_DATA, &limit);
    return before;
}

/// Returns the virtual size of the process's data and stack, in bytes.
rlim_t taken()
{
    rlim_t pages = 0;
    std::ifstream numbers("/proc/self/statm");
    for (int i = 0; i < 6; ++i) numbers >> pages;
    return pages * static_cast<rlim_t>(sysconf(_SC_PAGESIZE));
}

rlim_t other = RLIM_INFINITY; // the previous limit, which child processes get
} // namespace

void MemoryLimit::set()
{
    if (!isLimited) return;
    const rlim_t most = taken() + ContentLimits::memory;
    other = exchange(most);
    if (other < most) exchange(other); // keep a stricter limit of the system
}

MemoryLimit::Lifted::Lifted() { other = exchange(other); }
MemoryLimit::Lifted::~Lifted() { other = exchange(other); }
