#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

/// The player is in another league.
class UIArenaLeagueUp : public Component
{
public:
    Ref<Label> labelTitle;
    Ref<Sprite> spriteLeague;
    Ref<Label> labelLeague, labelPoint, labelMessage;

    /// `finishArrangement`: it is his first one. `act`: once he has seen it.
    void SetData(const _ARENA_DATA& arenaData, bool finishArrangement, Action act);
    void OnClick() { retAction(); }

    LAYOUT_FIELDS(labelTitle, spriteLeague, labelLeague, labelPoint, labelMessage)
    LAYOUT_HANDLERS(OnClick)

private:
    Action retAction;
};
