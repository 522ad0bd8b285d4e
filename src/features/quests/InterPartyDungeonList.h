#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIPartyDungeonListInfo.h"

/// Window with a list of the party dungeon types. The player taps a type to open the window for its dungeons.
class InterPartyDungeonList : public DungeonHub
{
public:
    std::vector<Ref<UIPartyDungeonListInfo>> dungeonInfos;

    /// Returns the window of a dungeon type. None for types that are not in this list.
    static NGType GetNGUIType(eZONETYPE type);
    /// Returns the id of the content limit (unlock condition) of a dungeon type in this list. 0 for other types.
    static int32_t GetContentLimit(eZONETYPE type);
    /// Whether a dungeon type in this list is unlocked. True for other types. `showMessage`: tells the player the reason if the
    /// type is locked.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether the player can enter the easiest dungeon of a party dungeon type now, and has rewards left there. False for
    /// ZONETYPE_SKULL_DUNGEON.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Calls `callback` for each party dungeon type that EnableDungeonEnter() accepts.
    static void CheckDungeon(const Found& callback);
    /// Reports whether EnableDungeonEnter() accepts any party dungeon type.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// Opens the window of a dungeon type, if it is unlocked and the player is in the field.
    void OpenPartyDungeonUI(eZONETYPE type);

    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void started() override;
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
