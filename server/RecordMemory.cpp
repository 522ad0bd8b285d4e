#include "server/RecordMemory.h"

#include "net/protocol/records/User.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <sys/mman.h>
#include <unistd.h>

namespace server
{
namespace
{
/// Releases the physical memory of pages that contain only zeros. The pages remain usable. For heap memory only.
void releaseZeroPages(std::span<const std::byte> memory)
{
    static const auto pageSize = static_cast<uintptr_t>(sysconf(_SC_PAGESIZE));
    const auto isZero = [](uintptr_t page) {
        const auto* const words = reinterpret_cast<const uint64_t*>(page);
        return std::all_of(words, words + pageSize / sizeof(uint64_t), [](uint64_t word) { return word == 0; });
    };
    const auto begin = reinterpret_cast<uintptr_t>(memory.data()), end = begin + memory.size();
    for (uintptr_t page = (begin + pageSize - 1) / pageSize * pageSize; page + pageSize <= end; page += pageSize) {
        const uintptr_t first = page;
        while (page + pageSize <= end && isZero(page)) page += pageSize;
        if (page > first) madvise(reinterpret_cast<void*>(first), page - first, MADV_DONTNEED);
    }
}

/// Moves the elements of `slots` into one block of memory, which is freed with the last reference to any element.
template <class T, size_t N> void compactSlots(Slots<T, N>& slots)
{
    const auto block = std::make_shared<std::array<T, N>>();
    for (size_t i = 0; i < N; ++i) {
        (*block)[i] = slots[i];
        slots.replace(i, part(block, (*block)[i]));
    }
    releaseZeroPages(std::as_bytes(std::span(*block)));
}
} // namespace

void compactMemory(_USER_DATA& record)
{
    releaseZeroPages(std::as_bytes(std::span(&record, 1)));
    compactSlots(record.ItemData);
    compactSlots(record.StorageData);
    compactSlots(record.PetData);
    compactSlots(record.DungeonData);
}
} // namespace server
