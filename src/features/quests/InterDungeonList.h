#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIDungeonListInfo.h"

struct _TABLE_ZONE;

/// Window with a list of dungeon types that need no party. The player taps a type to open its window.
class InterDungeonList : public DungeonHub
{
public:
    static constexpr int32_t huntingTicket = 42; // aura that opens the special hunting ground

    std::vector<Ref<UIDungeonListInfo>> dungeonInfos;

    // ---- Dungeon types
    /// Returns the window of a dungeon type, or NGType::None.
    static NGType GetNGUIType(eZONETYPE type);
    /// Returns the id of the content limit (unlock condition) of a dungeon type in this list. 0 if there is none, or if the
    /// type is not in the list.
    static int32_t GetContentLimit(eZONETYPE type);
    /// Whether the player fulfils the content limit of a dungeon type, see GetContentLimit(). `showMessage`: whether to tell
    /// the player which condition is missing.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether a dungeon type gets a badge in this list, for example because the player can still enter such a dungeon today.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Calls `callback` for each dungeon type that EnableDungeonEnter() accepts.
    static void CheckDungeon(const Found& callback);
    /// Reports whether EnableDungeonEnter() accepts any dungeon type.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    // ---- Entering and leaving
    /// Opens the window of a dungeon type if this type is unlocked and the player is in the field. For the hunting ground,
    /// offers the ticket instead if the player has none.
    static void OpenDungeonUI(eZONETYPE type);
    /// Leaves the dungeon or the guild manor if the player confirms it. `next` runs afterwards.
    static void ExitDungeonMessageBox(const Action& next = {});
    /// Returns the question whether to leave the current zone. `type`: type of this zone. The text can warn that the player
    /// cannot enter again today.
    static std::string ExitQuestion(eZONETYPE type);
    /// Updates the window of a dungeon type after a change of zone. Closes it when the player enters such a dungeon, and opens
    /// it when the player leaves, unless something else comes first, for example a quest reward.
    static void CheckDungeonUI();
    /// Requests the player's dungeon records from the server, and then updates windows that show them.
    static void LoadVisits();

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
