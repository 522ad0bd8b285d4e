#pragma once

#include "features/quests/DungeonListInfo.h"

/// List item of a dungeon type in InterDungeonList. The special hunting ground is unlocked while the player has a valid ticket.
class UIDungeonListInfo : public DungeonListInfo
{
public:
    Opt<Label> labelTitle;
    Opt<Label> labelRemainTime; // remaining time of the ticket

    void OnInit() override;
    void OnClick() override;

    LAYOUT_FIELDS(labelTitle, labelRemainTime)

protected:
    int32_t ContentLimit() const override;
    void updated() override;
};
