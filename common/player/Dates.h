#pragma once

// Dates of the protocol, against the server's clock.

#include "engine/DateTime.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Values.h"

#include <string>

struct _USER_DATA;

/// The server's time now, if the date is not set.
DateTime GetDateTime(const _DATETIME& date);
void SetDateTime(_DATETIME& date, DateTime time);

/// One of the player's dates; with `newDate`, which it gets first.
DateTime GetDateTime(const _USER_DATA& user, eDATETIME type);
DateTime GetDateTime(_USER_DATA& user, eDATETIME type, const _DATETIME& newDate);
bool IsDateTime(const _USER_DATA& user, eDATETIME type);

/// It is still to come.
bool IsRemainTime(const _DATETIME& date);
/// Less than nothing when it is past.
TimeSpan RemainTime(const _DATETIME& date);
/// Whether what was done at a date still counts towards the limit of its day, week or month, and for how long.
bool IsRemainTime(const _DATETIME& date, eLIMITTYPE limitType, TimeSpan& remainTime);

/// For the log: "20240110 150000".
std::string ToString2(const _DATETIME& date);
