#pragma once

#include "net/protocol/records/User.h"

/// Returns the player's record. Do not call it while GameData::_UserData is null.
_USER_DATA& user();
