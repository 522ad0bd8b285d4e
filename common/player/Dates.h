#pragma once

// Protocol dates, relative to the server's clock.

#include "engine/DateTime.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Values.h"

#include <string>

struct _USER_DATA;

/// Converts a date of the protocol. Returns the server's current time if the date is not set or invalid.
DateTime GetDateTime(const _DATETIME& date);
void SetDateTime(_DATETIME& date, DateTime time);

/// Returns a date of the player's record; the server's current time if it is not set.
DateTime GetDateTime(const _USER_DATA& user, eDATETIME type);
/// Sets a date of the player's record to `newDate`, and returns GetDateTime(newDate).
DateTime GetDateTime(_USER_DATA& user, eDATETIME type, const _DATETIME& newDate);
bool IsDateTime(const _USER_DATA& user, eDATETIME type);

/// Whether the date is in the future.
bool IsRemainTime(const _DATETIME& date);
/// Returns the time until the date; negative if it is in the past.
TimeSpan RemainTime(const _DATETIME& date);
/// Whether an action at `date` still counts towards a limit per day, week or month, as selected by `limitType`. Sets
/// `remainTime` to the time until the limit is reset, negative after the reset. For other limit types, returns false and sets
/// `remainTime` to 0.
bool IsRemainTime(const _DATETIME& date, eLIMITTYPE limitType, TimeSpan& remainTime);

/// Formats a date for the log, without leading zeros in the time: "20240110 90507".
std::string ToString2(const _DATETIME& date);
