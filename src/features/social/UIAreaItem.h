#pragma once

#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

/// A zone whose parties can be searched.
class UIAreaItem : public UIInternalBase
{
public:
    void OnChangeToggle() { UNBUILT(); }
};
