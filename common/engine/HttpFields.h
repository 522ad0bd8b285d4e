#pragma once

#include <string>
#include <utility>
#include <vector>

/// The headers of an HTTP request or reply, in order. Names may repeat.
using HttpFields = std::vector<std::pair<std::string, std::string>>;
