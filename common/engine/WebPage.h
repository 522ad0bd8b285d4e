#pragma once

#include <string>

/// Its address begins with http or https. Any other is logged.
bool isWebPage(const std::string& url);
