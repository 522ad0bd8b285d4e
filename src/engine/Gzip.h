#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// A gzip stream whose header says nothing but that.
std::string gzip(std::string_view bytes);

/// Throws std::runtime_error when it is damaged, or longer than `limit` when unpacked.
std::string gunzip(std::string_view stream, size_t limit = 64 << 20);
