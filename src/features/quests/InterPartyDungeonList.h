#pragma once

#include "engine/Callback.h"
#include "features/quests/DungeonHub.h"
#include "features/quests/UIPartyDungeonListInfo.h"

/// The dungeons for parties: which kinds there are, which of them are open to the player, and where he has rewards left
/// today. A kind is a type of zones.
class InterPartyDungeonList : public DungeonHub
{
public:
    std::vector<Ref<UIPartyDungeonListInfo>> dungeonInfos;

    /// None for a kind that is not entered from here.
    static NGType GetNGUIType(eZONETYPE type);
    /// Whether the player has come so far. If not, a message can say why.
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// Whether he has rewards left there today.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Each kind of which that is so.
    static void CheckDungeon(const Found& callback);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    /// The window of a kind. In a dungeon none opens.
    void OpenPartyDungeonUI(eZONETYPE type);

    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(dungeonInfos)

protected:
    void started() override;
    void FindOpen(const Found& callback) const override { CheckDungeon(callback); }
};
