#pragma once

#include <string>
#include <string_view>

/// The text without its marks.
std::string stripMarks(std::string_view text);
