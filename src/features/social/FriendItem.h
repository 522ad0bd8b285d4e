#pragma once

#include "ui/UIInternalBase.h"

/// A row of the lists of friends.
class FriendItem : public UIInternalBase
{
public:
    // ---- For every window that shows other players. The action hears whether it has worked, unless there is no answer.
    /// The player wants this friend, who has asked him.
    static void RequestAllowFriend(uint32_t friendid, Callback<void(bool)> actionDone = {});
    static void RequestInviteFriend(uint32_t friendid, Callback<void(bool)> actionDone = {});
    /// He is no friend any more, or will not be one.
    static void RequestKickoutFriend(uint32_t friendid, Callback<void(bool)> actionDone = {});
    /// A gift of friendship points, which the player gets some for.
    static void RequestSocialPointSend(uint32_t friendid, Callback<void(bool)> actionDone = {});
};
