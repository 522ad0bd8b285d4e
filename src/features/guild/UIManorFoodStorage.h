#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// What the cook has made, for all members.
class UIManorFoodStorage : public UIInternalBase
{
public:
    void ReqMunpaAgitFoodInfo() { UNBUILT(); }
};
