#pragma once

#include <string>
#include <string_view>

/// The SHA-256 digest, as 64 hexadecimal digits in small letters.
std::string sha256(std::string_view bytes);
