#pragma once

#include <filesystem>

/// Reads all files of a folder into the page cache, on a background thread, so that later frames do not wait for the disk.
void readAhead(const std::filesystem::path& folder);
