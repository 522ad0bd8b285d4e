#pragma once

#include "features/items/MaterialPanel.h"
#include "net/protocol/records/User.h"

class UITreasureUpgrade;
struct _TABLE_ITEM;

/// Base class of sub-pages in which the player selects items to consume, for upgrading a treasure or a stone in its sockets.
/// Subclasses define which items are accepted.
class UITreasureUpgradeBase : public MaterialPanel
{
public:
    void Opening() override;
    void Closing() override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;

    LAYOUT_FIELDS()

protected:
    explicit UITreasureUpgradeBase(int32_t bagTab) : bagTab(bagTab) {}
    const int32_t bagTab; // inventory tab of the materials

    Ref<UITreasureUpgrade> upgrade() const;
    /// Returns the player's record of the selected treasure, or null.
    Held<_GIBO_DATA> treasure() const;
    virtual bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const { return false; }
    /// Initializes the sub-page for the selected treasure.
    virtual void ShowTarget() {}

    size_t LastStep() const override { return 2; }
    void RemoveItem(const Held<_ITEM_DATA>& itemData) override;
};
