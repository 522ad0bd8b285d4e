#pragma once

#include "engine/ui/Label.h"

/// Gameplay tip on the loading screen.
class LoadingTip : public Component
{
public:
    Ref<Label> labelTip;

    LAYOUT_FIELDS(labelTip)

protected:
    void started() override;
};
