/*
 * Checks that reading ahead on a folder brings a file in a subfolder into memory, by dropping it
 * from the page cache and then polling until the system reports each of its pages as present.
 */
#include "assets/ReadAhead.h"

#include "../engine/TemporaryFolder.h"
#include "engine/MappedFile.h"

#include <fcntl.h>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <thread>
#include <unistd.h>

namespace
{
/// Whether a file is in memory. Does not read it.
bool isCached(const MappedFile& file)
{
    // One entry per page: 3,000,000 bytes give 732 + 1 = 733, the last for the partly filled page.
    std::vector<unsigned char> pages(file.bytes().size() / 4096 + 1);
    return mincore(const_cast<char*>(file.bytes().data()), file.bytes().size(), pages.data()) == 0 &&
           std::ranges::all_of(pages, [](unsigned char page) { return page & 1; });
}
} // namespace

TEST(ReadAhead, BringsFilesIntoThePageCache)
{
    const TemporaryFolder folder;
    create_directories(folder.path / "ab");
    const auto path = folder.path / "ab/bundle";
    std::ofstream(path) << std::string(3'000'000, 'x'); // several blocks
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Pages not yet written to disk cannot be dropped, so this must come before the advice.
    fsync(file);
    posix_fadvise(file, 0, 0, POSIX_FADV_DONTNEED);
    close(file);
    const MappedFile mapped(path);
    if (isCached(mapped)) GTEST_SKIP() << "this file system is in memory";

    readAhead(folder.path / "missing");
    readAhead(folder.path);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    while (!isCached(mapped) && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_TRUE(isCached(mapped));
}
