#pragma once

#include <cstdlib>
#include <filesystem>

/// Temporary folder, deleted with its contents at the end of its scope.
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
