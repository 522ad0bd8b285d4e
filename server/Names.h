#pragma once

#include <string>

namespace server
{
class GameService;

/// Whether something is in it that no character or guild may be called.
bool isBannedName(const GameService& service, const std::string& name);
} // namespace server
