#pragma once

#include "net/protocol/records/User.h"

/// The player's record, while a character is in the game. Before that, use GameData::_UserData.
_USER_DATA& user();
