#pragma once

#include "engine/ui/Texture.h"
#include "engine/ui/ToggledObjects.h"
#include "features/growth/UITreasure2UpgradeLevelUp.h"
#include "features/growth/UITreasure3UpgradeEnchnat.h"
#include "features/growth/UITreasure4Stone.h"
#include "features/growth/UITreasure4StoneUpgradeLevelUp.h"
#include "features/growth/UITreasure5Awaken.h"
#include "features/growth/UITreasureUpgradeResult.h"
#include "features/items/UIInventory.h"
#include "features/items/UIISocketStone.h"
#include "features/items/UIItemUpgradeSelector.h"
#include "packets/Covered.h"

class UITreasure;
struct _TABLE_GIBO;

/// Page for upgrading the selected treasure, with a sub-page for each kind of upgrade.
class UITreasureUpgrade : public UIInternalBase
{
public:
    /// Indices of the sub-pages.
    enum Menu : int32_t { LevelUp, Enchant, Sockets, StoneLevelUp, Awaken, MenuCount, None = -1 };

    int32_t treasureMenu = None;
    Ref<UIInternalBase> curTreasure; // current sub-page
    std::string title;               // title of the current upgrade

    /// Opens a sub-page.
    void UpdateData(int32_t menu);
    void Clear();
    void OnMenuStoneLevelUp() { UpdateData(StoneLevelUp); }

    // ---- For the sub-pages
    Held<_GIBO_DATA> giboData() const;
    const _TABLE_GIBO* tbl() const;
    void OnClick_InventoryItem(const Held<_ITEM_DATA>& itemData);
    /// Deselects one unit of a material.
    void RemoveItem(const Held<_ITEM_DATA>& itemData);
    void UpdateInventoryItemState() { uiInventory->onUpdateItemState(); }
    bool bUpdateInventoryItemState = false; // update at the end of this frame

    /// Returns the listener for the reply to an upgrade request. On success, the listener stores the changed treasure, and the
    /// items from the reply's field `items`, in the player's record. `showsResult`: the listener also opens the result panel if
    /// the upgrade page is still open.
    template <class Reply, class Items> PacketListener<Reply> OnChanged(Items Reply::*items, bool showsResult) const
    {
        return covered([items, showsResult, upgrade = Current()](const Held<Reply>& reply) {
            Take(reply->GiboData, itemsOf(reply.get()->*items), showsResult, upgrade);
        });
    }

    std::array<Ref<ToggledObjects>, MenuCount> toggleMenu; // objects that each sub-page shows
    Ref<Texture> texture;
    Ref<UIInventory> uiInventory;
    Ref<UITreasureInfo> uiTreasureInfo;
    Ref<UITreasure2UpgradeLevelUp> uiTreasure2UpgradeLevelUp;
    Ref<UITreasure3UpgradeEnchnat> uiTreasure3UpgradeEnchnat;
    Ref<UITreasure4Stone> uiTreasure4Stone;
    Ref<UITreasure4StoneUpgradeLevelUp> uiTreasure4StoneUpgradeLevelUp;
    Ref<UITreasure5Awaken> uiTreasure5Awaken;
    Ref<UIISocketStone> uiISocketStone;
    Ref<UIItemUpgradeSelector> uiItemUpgradeSelector;
    Ref<UITreasureUpgradeResult> uiTreasureUpgradeResult;

    LAYOUT_FIELDS(toggleMenu, texture, uiInventory, uiTreasureInfo, uiTreasure2UpgradeLevelUp,
                  uiTreasure3UpgradeEnchnat, uiTreasure4Stone, uiTreasure4StoneUpgradeLevelUp, uiTreasure5Awaken,
                  uiISocketStone, uiItemUpgradeSelector, uiTreasureUpgradeResult)

protected:
    void created() override;
    void afterUpdated() override;

private:
    static std::span<const _ITEM_DATA> itemsOf(const _ITEM_DATA& item) { return {&item, 1}; }
    static std::span<const _ITEM_DATA> itemsOf(std::span<const _ITEM_DATA> items) { return items; }
    static void Take(const _GIBO_DATA& changed, std::span<const _ITEM_DATA> items, bool showsResult,
                     const TreasureUpgrade& upgrade);
    TreasureUpgrade Current() const { return {treasureMenu, uiTreasure4StoneUpgradeLevelUp->selectStoneSlot, title}; }

    std::array<Ref<UIInternalBase>, MenuCount> Pages() const;
    Ref<UITreasure> Treasures() const;
    void ShowTreasure();
    void Click(const Held<_ITEM_DATA>& itemData, bool removes);
};
LAYOUT_COMPILED_ONCE(UITreasureUpgrade)
