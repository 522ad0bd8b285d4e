#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

/// Marks a control that plays its own sound, such as an attack, instead of the click sound.
class SilentTap : public Component
{
public:
    /// Called after a click on a control without this component.
    static Listeners<> onOtherTap;
};
