#pragma once

#include "engine/GameObject.h"
#include "engine/Layout.h"
#include "net/protocol/Enums.h"

#include <array>
#include <vector>

/// How the fights have ended that decide about the player's first league.
class UIArenaArrangementResult : public Component
{
public:
    Ref<GameObject> aniResultWin, aniResultLose, aniResultDraw; // marks to copy
    std::array<Ref<GameObject>, 5> trPosition;

    /// The last one appears with an animation. `act`: once the player has seen them.
    void SetData(const std::vector<eGAME_RESULT>& listResult, Action act);
    void OnClick() { retAction(); }

    LAYOUT_FIELDS(aniResultWin, aniResultLose, aniResultDraw, trPosition)
    LAYOUT_HANDLERS(OnClick)

protected:
    void created() override;

private:
    Ref<GameObject> markOf(eGAME_RESULT result) const;

    Action retAction;
};
