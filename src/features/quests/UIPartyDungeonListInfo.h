#pragma once

#include "features/quests/DungeonListInfo.h"

/// List item of a dungeon type in InterPartyDungeonList.
class UIPartyDungeonListInfo : public DungeonListInfo
{
public:
    void OnClick() override;

protected:
    int32_t ContentLimit() const override;
};
