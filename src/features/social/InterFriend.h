#pragma once

#include "features/social/UIFriend.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Friend list window.
class InterFriend : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIFriend> uiFriend;
    BadgeTabData badgeFriends; // entries that the player has seen before

    /// Reports whether the player has unanswered friend requests or gifts to collect. `actionResult` does not run if the check
    /// fails.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    /// Whether to mark the player `playerid` as a new entry in the tab.
    bool IsBadge(int32_t tab, uint32_t playerid) const;

    void OnOpen() override;
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(uiTitlebar, uiFriend)

protected:
    void started() override;
};
