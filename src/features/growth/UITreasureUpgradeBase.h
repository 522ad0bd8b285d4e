#pragma once

#include "features/items/MaterialPanel.h"
#include "net/protocol/records/User.h"

class UITreasureUpgrade;
struct _TABLE_ITEM;

/// A page that improves a treasure, or a stone in it, by using up items of the bag. It says what it takes, and gets the
/// rest from here and from MaterialPanel.
class UITreasureUpgradeBase : public MaterialPanel
{
public:
    void Opening() override;
    void Closing() override;
    bool Condition_SacrificeItem(const _ITEM_DATA& itemData) const override;

    LAYOUT_FIELDS()

protected:
    explicit UITreasureUpgradeBase(int32_t bagTab) : bagTab(bagTab) {}
    const int32_t bagTab; // where its materials are

    Ref<UITreasureUpgrade> upgrade() const;
    /// The player's record. There is one whenever a page shows.
    Held<_GIBO_DATA> treasure() const;
    virtual bool IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM& row) const { return false; }
    /// Shows what is to be improved, before anything is chosen.
    virtual void ShowTarget() {}

    size_t LastStep() const override { return 2; }
    void RemoveItem(const Held<_ITEM_DATA>& itemData) override;
};
