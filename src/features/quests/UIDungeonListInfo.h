#pragma once

#include "features/quests/DungeonListInfo.h"

/// A kind of dungeons for one player. The special hunting ground is open as long as its ticket is good.
class UIDungeonListInfo : public DungeonListInfo
{
public:
    Opt<Label> labelTitle;
    Opt<Label> labelRemainTime; // of the ticket

    void OnInit() override;
    void OnClick() override;

    LAYOUT_FIELDS(labelTitle, labelRemainTime)

protected:
    bool IsOpen() const override;
    void updated() override;
};
