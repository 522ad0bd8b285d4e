#pragma once

#include "engine/Callback.h"
#include "engine/Component.h"

/// On the object of a control that does something with a sound of its own, such as a blow.
class SilentTap : public Component
{
public:
    /// All other controls tell here that they have taken a click.
    static Listeners<> onOtherTap;
};
