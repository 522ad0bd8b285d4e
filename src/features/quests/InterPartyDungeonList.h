#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIPartyDungeonListInfo.h"

/// List of the party dungeon types (zone types): which are unlocked, and which have rewards left today.
class InterPartyDungeonList : public DungeonHub
{
public:
    std::vector<Ref<UIPartyDungeonListInfo>> dungeonInfos;

    /// Returns the window of a dungeon type. None for types that are not in this list.
    static NGType GetNGUIType(eZONETYPE type);
    /// Returns the content limit of a dungeon type; 0 if there is none.
    static int32_t GetContentLimit(eZONETYPE type);
    /// Whether the dungeon type is unlocked. `showMessage`: tells the player the reason if it is locked.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether the player can enter the easiest dungeon of this type now, and has rewards left there.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Calls `callback` for each party dungeon type that EnableDungeonEnter() accepts.
    static void CheckDungeon(const Found& callback);
    /// Reports whether EnableDungeonEnter() accepts any dungeon type.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// Opens the window of a dungeon type, if it is unlocked and the player is not in a dungeon.
    void OpenPartyDungeonUI(eZONETYPE type);

    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void started() override;
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
