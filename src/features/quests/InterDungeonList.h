#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIDungeonListInfo.h"

struct _TABLE_ZONE;

/// The dungeons for one player: which kinds there are, which of them are open to him, and where something is left to do
/// today. A kind is a type of zones. Each has a window in which the player chooses one of its dungeons and enters it.
class InterDungeonList : public DungeonHub
{
public:
    static constexpr int32_t huntingTicket = 42; // the aura that opens the special hunting ground

    std::vector<Ref<UIDungeonListInfo>> dungeonInfos;

    // ---- What is there
    /// None for a kind that is not entered from here.
    static NGType GetNGUIType(eZONETYPE type);
    /// Whether the player has come so far. If not, a message can say why.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether something is left to do there today.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Each kind of which that is so.
    static void CheckDungeon(const Found& callback);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    // ---- In and out
    /// The window of a kind.
    static void OpenDungeonUI(eZONETYPE type);
    /// Asks whether to leave the dungeon or the guild's town, and does it. `next`: what the player leaves it for.
    static void ExitDungeonMessageBox(const Action& next = {});
    /// The question that fits: who cannot come back today is told so.
    static std::string ExitQuestion(eZONETYPE type);
    /// In a new zone: who has left a dungeon sees again from where he has entered it.
    static void CheckDungeonUI();
    /// The player has used up one of his visits: asks for what is left, and shows it where he chooses a dungeon.
    static void LoadVisits();

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
