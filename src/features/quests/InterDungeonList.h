#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIDungeonListInfo.h"

struct _TABLE_ZONE;

/// List of the single-player dungeon types (zone types): which are unlocked, and which can still be entered today. Each type
/// has a window for selecting and entering a dungeon.
class InterDungeonList : public DungeonHub
{
public:
    static constexpr int32_t huntingTicket = 42; // aura that opens the special hunting ground

    std::vector<Ref<UIDungeonListInfo>> dungeonInfos;

    // ---- Dungeon types
    /// Returns the window of a dungeon type. None for types that are not in this list.
    static NGType GetNGUIType(eZONETYPE type);
    /// Returns the content limit of a dungeon type; 0 if there is none.
    static int32_t GetContentLimit(eZONETYPE type);
    /// Whether the dungeon type is unlocked. `showMessage`: tells the player the reason if it is locked.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether a dungeon of this type can still be entered today.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Calls `callback` for each dungeon type that can still be entered today.
    static void CheckDungeon(const Found& callback);
    /// Reports whether any dungeon type can still be entered today.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    // ---- Entering and leaving
    /// Opens the window of an unlocked dungeon type, or offers the missing ticket. Opens nothing in a dungeon.
    static void OpenDungeonUI(eZONETYPE type);
    /// Asks the player whether to leave the dungeon or the guild manor, and leaves it. `next` runs afterwards.
    static void ExitDungeonMessageBox(const Action& next = {});
    /// Returns the question before leaving. It warns if no herbs or minutes remain for today.
    static std::string ExitQuestion(eZONETYPE type);
    /// After a change of zone: closes the dungeon window on entering a dungeon, and opens it again on leaving, if the player
    /// has nothing else to do.
    static void CheckDungeonUI();
    /// Requests the remaining visits after one was used, and updates the windows that show them.
    static void LoadVisits();

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
