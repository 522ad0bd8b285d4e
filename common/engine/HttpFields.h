#pragma once

#include <string>
#include <utility>
#include <vector>

/// Names and values of HTTP headers or form fields, in order. Names may repeat.
using HttpFields = std::vector<std::pair<std::string, std::string>>;
