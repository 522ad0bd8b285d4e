#pragma once

#include <cstdlib>
#include <filesystem>

/// An empty folder of the test's own; it goes with all that is in it.
struct TemporaryFolder
{
    std::filesystem::path path;

    TemporaryFolder()
    {
        std::string name = std::filesystem::temp_directory_path() / "test-XXXXXX";
        path = mkdtemp(name.data());
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() { remove_all(path); }
};
