#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

/// List item of a zone in the party search.
class UIAreaItem : public UIInternalBase
{
public:
    Ref<Toggle> toggle;
    int32_t _ZoneID = 0;
    Callback<void(int32_t)> _changecallback; // receives the selected zone

    void OnChangeToggle()
    {
        if (toggle->value()) _changecallback(_ZoneID);
    }

    LAYOUT_FIELDS(toggle)
    LAYOUT_HANDLERS(On(toggle, OnChangeToggle))
};
