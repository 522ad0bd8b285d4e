#include "engine/MemoryLimit.h"

#include "engine/ContentLimits.h"

#include <algorithm>
#include <sys/resource.h>

namespace
{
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

rlim_t other = RLIM_INFINITY; // what programs that are started have
} // namespace

void MemoryLimit::set()
{
#ifndef __SANITIZE_ADDRESS__ // it takes terabytes of addresses, and ends the program where there is no memory
    other = exchange(ContentLimits::memory);
    if (other < ContentLimits::memory) exchange(other); // somebody wants it to have less
#endif
}

MemoryLimit::Lifted::Lifted() { other = exchange(other); }
MemoryLimit::Lifted::~Lifted() { other = exchange(other); }
