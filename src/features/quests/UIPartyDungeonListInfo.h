#pragma once

#include "features/quests/DungeonListInfo.h"

/// A kind of dungeons for parties.
class UIPartyDungeonListInfo : public DungeonListInfo
{
public:
    void OnClick() override;

protected:
    bool IsOpen() const override;
};
