#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

/// Panel that shows a change of the player's league.
class UIArenaLeagueUp : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteLeague;
    Ref<Label> labelLeague, labelPoint, labelMessage;

    /// Shows the player's new league. `finishArrangement`: whether the placement matches have just ended. `act` runs when the
    /// player clicks the panel's button, and has to close the panel.
    void SetData(const _ARENA_DATA& arenaData, bool finishArrangement, Action act);
    void OnClick() { retAction(); }

    LAYOUT_FIELDS(labelTitle, spriteLeague, labelLeague, labelPoint, labelMessage)
    LAYOUT_HANDLERS(OnClick)

private:
    Action retAction;
};
