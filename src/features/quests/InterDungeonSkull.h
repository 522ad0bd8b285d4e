#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/quests/UIDungeonSkullInfo.h"

/// Window of the giant's grave, a dungeon in which all players of a level range fight the same giant.
class InterDungeonSkull : public DungeonWindow
{
public:
    Ref<UIDungeonSkullInfo> uiDungeonSkullInfo;
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;

    void OnOpen() override;
    void Rejoined() override;
    void UpdateData();
    /// Enters the dungeon if its schedule allows.
    void RequestEnterDungeon(int32_t zoneid);

    LAYOUT_FIELDS(uiDungeonSkullInfo, uiDungeonEnteranceInfo)

protected:
    void started() override;
};
