#pragma once

#include "features/arena/UIArenaListInfo.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Leads to where players fight each other: the arenas, and the wars of factions and guilds.
class InterArenaList : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    std::vector<Ref<UIArenaListInfo>> uiInfos;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// Whether the player has come so far. If not, a message can say why.
    static bool CheckContentLimit(eZONETYPE arenaType, bool showMessage);
    /// None for a kind that has no window of its own.
    static NGType GetArenaUI(eZONETYPE arenaType);
    /// Not in a dungeon.
    void OpenArenaUI(eZONETYPE arenaType);

    /// Hears of the kinds where something is left to do today.
    static void CheckBadgeTab(const Callback<void(int32_t tabIndex, uint32_t data)>& actionTab);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiInfos)

protected:
    void started() override;
};
