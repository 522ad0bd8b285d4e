#pragma once

#include "engine/ui/Table.h"
#include "ui/NameValue.h"

/// Table of the total abilities of the player's activated titles.
class TitleAbility : public Component
{
public:
    Ref<Table> uiTable;
    Template<NameValue> baseNameValue;

    /// Lists the total abilities of the player's activated titles, and passes their total battle power to `ret`.
    void UpdateData(const Callback<void(float)>& ret);

    LAYOUT_FIELDS(uiTable, baseNameValue)

protected:
    void enabled() override;
};
