#pragma once

#include "net/protocol/records/User.h"

/// The player's record, once a character is in the game. Before that, ask GameData::_UserData.
_USER_DATA& user();
