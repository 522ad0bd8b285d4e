#pragma once

#include "engine/Unbuilt.h"
#include "features/events/UIEventPanel.h"

/// The board of the events.
class UIEventRouletteSquare : public UIInternalBase
{
public:
    inline static int32_t ROULETTEINDEX = 1; // the present board, a row of _TABLE_EVENT_ROULETTE2

    Ref<UIEventPanel> uiEventPanel;

    LAYOUT_FIELDS(uiEventPanel)

protected:
    void Opening() override { UNBUILT(); }
};
