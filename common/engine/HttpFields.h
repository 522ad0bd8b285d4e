#pragma once

#include <string>
#include <utility>
#include <vector>

/// The headers of a request or a reply, as they are sent; a name may come more than once.
using HttpFields = std::vector<std::pair<std::string, std::string>>;
