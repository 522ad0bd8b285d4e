#pragma once

#include "engine/ui/Label.h"

/// A hint for the player, on a picture of the loading window.
class LoadingTip : public Component
{
public:
    Ref<Label> labelTip;

    LAYOUT_FIELDS(labelTip)

protected:
    void started() override;
};
