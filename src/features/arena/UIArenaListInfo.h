#pragma once

#include "features/quests/DungeonListInfo.h"

/// A way to fight other players, in the list of them all.
class UIArenaListInfo : public DungeonListInfo
{
public:
    void OnInit() override;
    void OnClick() override;

protected:
    bool IsOpen() const override;
};
