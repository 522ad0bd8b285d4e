#pragma once

#include <string>
#include <string_view>

/// Encodes Base64 in lines of at most `lineLength` characters, separated by "\r\n"; 0: one line.
std::string toBase64(std::string_view bytes, size_t lineLength = 0);

/// Decodes Base64, ignoring whitespace. Throws std::invalid_argument for invalid characters.
std::string fromBase64(std::string_view text);
