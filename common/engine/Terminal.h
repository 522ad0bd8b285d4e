#pragma once

#include <string>
#include <string_view>

/// Makes untrusted text safe to print on a terminal. Indents further lines, so that they do not look like log entries.
std::string printable(std::string_view utf8);
