#pragma once

#include "engine/ui/Table.h"
#include "ui/NameValue.h"

/// What all titles that the player holds do for him together.
class TitleAbility : public Component
{
public:
    Ref<Table> uiTable;
    Template<NameValue> baseNameValue;

    /// The callback hears their battle power.
    void UpdateData(const Callback<void(float)>& ret);

    LAYOUT_FIELDS(uiTable, baseNameValue)

protected:
    void enabled() override;
};
