#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

/// Marks a control whose clicks do not play the standard click sound.
class SilentTap : public Component
{
public:
    /// Event after a click on a control without a SilentTap component.
    static Listeners<> onOtherTap;
};
