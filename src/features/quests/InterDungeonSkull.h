#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/quests/UIDungeonSkullInfo.h"

/// The grave of the giant, whom everybody fights together: the one for the player's level.
class InterDungeonSkull : public DungeonWindow
{
public:
    Ref<UIDungeonSkullInfo> uiDungeonSkullInfo;
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;

    void OnOpen() override;
    void Rejoined() override;
    void UpdateData();
    /// By its hours.
    void RequestEnterDungeon(int32_t zoneid);

    LAYOUT_FIELDS(uiDungeonSkullInfo, uiDungeonEnteranceInfo)

protected:
    void started() override;
};
