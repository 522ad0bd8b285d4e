#pragma once

#include <string>
#include <string_view>

/// Lines end before they are longer than this, with "\r\n"; 0: all in one line.
std::string toBase64(std::string_view bytes, size_t lineLength = 0);

/// Blanks and line breaks in it do not matter. Throws std::invalid_argument when there is anything else.
std::string fromBase64(std::string_view text);
