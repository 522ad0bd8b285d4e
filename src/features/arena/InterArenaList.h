#pragma once

#include "features/arena/UIArenaListInfo.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Menu of the player-versus-player content: arenas, faction war and guild war.
class InterArenaList : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    std::vector<Ref<UIArenaListInfo>> uiInfos;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// Returns the id of the condition that unlocks an arena (content limit); 0 if there is none.
    static int32_t GetContentLimit(eZONETYPE arenaType);
    /// Whether the player has unlocked an arena. `showMessage`: whether a message may name the missing condition, such as the
    /// level.
    static bool CheckContentLimit(eZONETYPE arenaType, bool showMessage);
    /// Returns the window of an arena. None if it has no window of its own.
    static NGType GetArenaUI(eZONETYPE arenaType);
    /// Opens the window of an arena, unless the arena is locked or the player is in a dungeon.
    void OpenArenaUI(eZONETYPE arenaType);

    /// Calls `actionTab` for the single arena if it is unlocked and the player has free challenges left today.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& actionTab);
    /// Reports whether the menu needs a badge.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiInfos)

protected:
    void started() override;
};
