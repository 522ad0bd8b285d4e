#pragma once

#include <string>
#include <string_view>

/// Encodes Base64. `lineLength`: maximum length of a line, at least 4; 0: a single line. Lines are separated by "\r\n".
std::string toBase64(std::string_view bytes, size_t lineLength = 0);

/// Decodes Base64, ignoring whitespace. Throws std::invalid_argument for invalid characters.
std::string fromBase64(std::string_view text);
