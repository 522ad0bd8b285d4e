#pragma once

#include <string>

/// Whether the address begins with "http://" or "https://". If not, logs a warning.
bool isWebPage(const std::string& url);
