#pragma once

#include "features/quests/DungeonWindow.h"
#include "features/quests/UIDungeonEnteranceInfo.h"

/// Where the player gathers herbs: so many a day.
class InterDungeonCollection : public DungeonWindow
{
public:
    Ref<UIDungeonEnteranceInfo> uiDungeonEnteranceInfo;
    int32_t zoneid = 501;

    void OnOpen() override;
    void Repaint() override { UpdateData(); }
    void UpdateData() { uiDungeonEnteranceInfo->Init(zoneid, false); }

    LAYOUT_FIELDS(uiDungeonEnteranceInfo)

protected:
    void started() override;
};
