#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The great stove: as long as its fire burns, the members are stronger.
class UIManorFire : public UIInternalBase
{
public:
    void UpdateFire(int32_t remaintime) { UNBUILT(); }
};
