#pragma once

#include "engine/ui/Control.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Items.h"

struct _TABLE_CREATURE;

/// A reward of a dungeon, or a creature in it. A touch shows more about it.
class UIDungeonIcon : public Control
{
public:
    Held<_ITEM_DATA> itemData;                    // none: it shows a creature
    const _TABLE_CREATURE* tblCreature = nullptr; // none: it shows an item
    bool tooltip = true;

    void SetDataCreature(const _TABLE_CREATURE* tblCreature);
    /// With a `countMax` the count reads "2/5"; without one a 0 does not show. An unknown item leaves the icon as it is.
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
