#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Items.h"

struct _TABLE_CREATURE;

/// Icon of an item or a monster, with an optional tooltip.
class UIDungeonIcon : public Control
{
public:
    Held<_ITEM_DATA> itemData;                    // null: the icon shows a creature
    const _TABLE_CREATURE* tblCreature = nullptr; // null: the icon shows an item
    bool tooltip = true;

    void SetDataCreature(const _TABLE_CREATURE* tblCreature);
    /// Shows an item. If `countMax` is not 0, the count reads like "2/5"; otherwise, a count of 0 is hidden. Ignores unknown
    /// items.
    void SetDataItem(int32_t nItemID, int32_t count, int32_t countMax, bool tooltip);
    void SetDataItem(const Held<_ITEM_DATA>& itemData, int32_t countMax, bool tooltip);

    void OnClick();
    void clicked() override { OnClick(); }

    Ref<Sprite> spriteIcon;
    Opt<Label> labelCount, labelName;

    LAYOUT_FIELDS(spriteIcon, labelCount, labelName)
    void buildParts(LayoutBuilder& builder) override;
};
LAYOUT_COMPILED_ONCE(UIDungeonIcon)
