#pragma once

#include "engine/Unbuilt.h"
#include "features/events/UIEventPanel.h"

/// The wheel of the events.
class uiEventRoulette : public Component
{
public:
    Ref<UIEventPanel> uiEventPanel;

    LAYOUT_FIELDS(uiEventPanel)

protected:
    void enabled() override { UNBUILT(); }
};
