#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// The manor's cook makes dishes from what the player has in his bag.
class UIManorFoodMake : public UIInternalBase
{
public:
    void UpdateDinner() { UNBUILT(); }
};
