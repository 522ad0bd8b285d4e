#pragma once

#include <string>

/// Whether the address begins with http or https. Logs any other.
bool isWebPage(const std::string& url);
