#pragma once

#include <string>
#include <string_view>

/// A text that others may have written, for a terminal, which would obey control characters. Further lines are indented:
/// nobody takes them for ours.
std::string printable(std::string_view utf8);
