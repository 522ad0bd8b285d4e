#pragma once

#include <string>
#include <string_view>

/// Escapes untrusted text for a terminal: removes control characters, and indents further lines against fake log entries.
std::string printable(std::string_view utf8);
