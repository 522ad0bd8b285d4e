#pragma once

#include "features/quests/DungeonListInfo.h"

/// List item of an arena, the faction war or the guild war.
class UIArenaListInfo : public DungeonListInfo
{
public:
    void OnInit() override;
    void OnClick() override;

protected:
    bool IsOpen() const override;
    int32_t ContentLimit() const override;
};
