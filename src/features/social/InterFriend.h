#pragma once

#include "ui/NGUIBehaviour.h"

/// The friends.
class InterFriend : public NGUIBehaviour
{
public:
    /// Whether somebody wants to be a friend, or has sent a gift. The action hears nothing when the server does not
    /// answer.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
};
