#pragma once

#include "features/social/UIFriend.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The friends.
class InterFriend : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIFriend> uiFriend;
    BadgeTabData badgeFriends; // whom the player had seen when it was closed last

    /// Whether somebody wants to be a friend, or has sent a gift. The action hears nothing when the server does not
    /// answer.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// Whether this player has come into the list since then.
    bool IsBadge(int32_t tab, uint32_t playerid) const;

    void OnOpen() override;
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(uiTitlebar, uiFriend)

protected:
    void started() override;
};
