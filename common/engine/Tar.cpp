/*
 * Wraps libarchive's streaming reader and writer and turns its error codes into exceptions.
 * Reading goes forward only: next() moves to a header and keeps its name and size, then read()
 * hands out the data of that entry. Writing puts out the header and content of one file at a time,
 * until close() ends the archive.
 */
#include "engine/Tar.h"

#include <archive.h>
#include <archive_entry.h>

#include <stdexcept>

namespace
{
void check(archive* archive, long result)
{
    // ARCHIVE_OK is 0 and libarchive's warnings are negative, so they throw too. Byte counts from
    // archive_write_data() are positive and pass.
    if (result >= ARCHIVE_OK) return;
    const char* why = archive_error_string(archive);
    throw std::runtime_error(why ? why : "the archive is damaged");
}
} // namespace

TarReader::TarReader(const std::filesystem::path& path) : archive_(archive_read_new(), archive_read_free)
{
    constexpr size_t pieceSize = 1 << 19;
    check(archive_.get(), archive_read_support_format_tar(archive_.get()));
    check(archive_.get(), archive_read_open_filename(archive_.get(), path.c_str(), pieceSize));
}

bool TarReader::next()
{
    archive_entry* entry = nullptr;
    do {
        const int result = archive_read_next_header(archive_.get(), &entry);
        if (result == ARCHIVE_EOF) return false;
        check(archive_.get(), result);
    } while (archive_entry_filetype(entry) == AE_IFDIR);

    const char* name = archive_entry_pathname(entry);
    name_ = name ? name : "";
    size_ = static_cast<uint64_t>(archive_entry_size(entry));
    // A hard link can carry the type of a regular file, so it needs its own check.
    if (archive_entry_filetype(entry) != AE_IFREG || archive_entry_hardlink(entry))
        throw std::runtime_error("'" + name_ + "' in the archive is no file");
    return true;
}

void TarReader::read(const std::function<void(std::string_view)>& use)
{
    const void* piece = nullptr;
    size_t size = 0;
    la_int64_t offset = 0;
    for (uint64_t done = 0;; done += size) {
        const int result = archive_read_data_block(archive_.get(), &piece, &size, &offset);
        if (result == ARCHIVE_EOF) return;
        check(archive_.get(), result);
        // Blocks of a sparse file skip its gaps: if 512 bytes are done and the next block starts
        // at 4096, this throws.
        if (static_cast<uint64_t>(offset) != done) throw std::runtime_error("'" + name_ + "' has holes");
        // The piece lies in libarchive's buffer and is valid until the next read, so the callback
        // must copy what it keeps.
        use({static_cast<const char*>(piece), size});
    }
}

TarWriter::TarWriter(const std::filesystem::path& path) : archive_(archive_write_new(), archive_write_free)
{
    check(archive_.get(), archive_write_set_format_ustar(archive_.get()));
    check(archive_.get(), archive_write_open_filename(archive_.get(), path.c_str()));
}

void TarWriter::add(const std::string& name, std::string_view content)
{
    const std::unique_ptr<archive_entry, void (*)(archive_entry*)> entry(archive_entry_new(), archive_entry_free);
    archive_entry_set_pathname(entry.get(), name.c_str());
    archive_entry_set_filetype(entry.get(), AE_IFREG);
    archive_entry_set_perm(entry.get(), 0644);
    // The header precedes the content, so the size must be known here. No time or owner is set,
    // which would vary between runs.
    archive_entry_set_size(entry.get(), static_cast<la_int64_t>(content.size()));
    check(archive_.get(), archive_write_header(archive_.get(), entry.get()));
    check(archive_.get(), archive_write_data(archive_.get(), content.data(), content.size()));
}

// Writes the end of the archive. Without this call, errors at that point would be lost, because
// the deleter ignores the result of archive_write_free().
void TarWriter::close() { check(archive_.get(), archive_write_close(archive_.get())); }
