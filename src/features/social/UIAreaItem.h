#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

/// A zone whose parties can be searched.
class UIAreaItem : public UIInternalBase
{
public:
    Ref<Toggle> toggle;
    int32_t _ZoneID = 0;
    Callback<void(int32_t)> _changecallback; // gets the zone that has been chosen

    void OnChangeToggle()
    {
        if (toggle->value()) _changecallback(_ZoneID);
    }

    LAYOUT_FIELDS(toggle)
    LAYOUT_HANDLERS(On(toggle, OnChangeToggle))
};
