#pragma once

#include "engine/GameObject.h"
#include "engine/Layout.h"
#include "net/protocol/Enums.h"

#include <array>
#include <vector>

/// Panel with the results of the placement matches.
class UIArenaArrangementResult : public Component
{
public:
    Ref<GameObject> aniResultWin, aniResultLose, aniResultDraw; // templates
    std::array<Ref<GameObject>, 5> trPosition;

    /// Shows the results, the last one with an animation. `act` runs when the player clicks the panel's button, and has to
    /// close the panel.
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
