#pragma once

#include "engine/Task.h"
#include "engine/ui/Table.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <span>

/// Result panel for several items, for example from salvaging. They appear one after the other.
class UIItemUpgradeResult2 : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    void OnOpen(std::span<const _ITEM_DATA> afterData);
    void OnClose() override;
    Action onResultDone; // when the panel closes

    Ref<Label> labelUpgradeName;
    Ref<Table> uiTable;
    Template<IconSlot> baseIconSlot;

    LAYOUT_FIELDS(labelUpgradeName, uiTable, baseIconSlot)
    LAYOUT_HANDLERS(OnClose)

private:
    static Task ShowFx(std::vector<Ref<IconSlot>> slots);
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeResult2)
