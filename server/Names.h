#pragma once

#include <string>

namespace server
{
class GameService;

/// Whether it shows all that is in it: two names that differ look different.
bool isReadable(const std::string& name);
/// Whether something is in it that no character or guild may be called.
bool isBannedName(const GameService& service, const std::string& name);
} // namespace server
