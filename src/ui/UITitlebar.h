#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The currencies above a window.
class UITitlebar : public Component
{
public:
    void UpdateData(bool bAni) { UNBUILT(); }
};
