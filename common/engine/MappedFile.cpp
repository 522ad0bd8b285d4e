/*
 * Maps a whole file into memory for reading and keeps the mapping until destruction.
 */
#include "engine/MappedFile.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

MappedFile::MappedFile(const std::filesystem::path& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status = {};
    const bool there = file >= 0 && fstat(file, &status) == 0;
    const auto size = static_cast<size_t>(status.st_size);
    void* bytes = there && size > 0 ? mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0) : nullptr;
    // Saved before close(), which may overwrite errno. The mapping stays valid after the
    // descriptor is closed. An empty file is not mapped, since mmap rejects length 0, and gives
    // empty content.
    const int error = errno;
    if (file >= 0) close(file);
    if (!there || bytes == MAP_FAILED)
        throw std::system_error(error, std::generic_category(), "cannot open '" + path.string() + "'");
    bytes_ = {static_cast<const char*>(bytes), size};
}

MappedFile::~MappedFile() { munmap(const_cast<char*>(bytes_.data()), bytes_.size()); }
