/*
 * Runs the enchant page: it finds the table row for the treasure's next step, shows rate and
 * price, and sends the request. ShowTarget sets tblEnchant and may preselect a material, so it has
 * to run before CheckCondition, which returns false without that row. OnButton1 repeats
 * CheckCondition and sends only if it passes.
 */
#include "features/growth/UITreasure3UpgradeEnchnat.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/UITreasureUpgrade.h"
#include "features/items/EnchantRate.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UITreasure3UpgradeEnchnat)

namespace
{
PART("UI/Parts/TreasureUpgradePage.json", UITreasure3UpgradeEnchnat)

constexpr int32_t enchantSupplies = 4, lastStep = 6;
} // namespace

UITreasure3UpgradeEnchnat::UITreasure3UpgradeEnchnat() : UITreasureUpgradeBase(enchantSupplies) {}

bool UITreasure3UpgradeEnchnat::IsMaterial(const _ITEM_DATA& itemData, const _TABLE_ITEM&) const
{
    return tblEnchant && tblEnchant->IsSacrificeItem(itemData.nItemID);
}

void UITreasure3UpgradeEnchnat::ShowTarget()
{
    // Rows are keyed by the current enchantment plus 1001: an unenchanted treasure reads row 1001,
    // one at +5 reads row 1006.
    tblEnchant = TableManager::instance()->mTableGiboEnchant.Find(treasure()->nEnchant + 1001);
    if (!tblEnchant) {
        SetSlotStep(LastStep());
        return SetComment(LastStep(), 0, Localization::text("InterTreasure.LastEnchantment"));
    }
    Held<_ITEM_DATA> material;
    tblEnchant->GetSacrificeItem([&](int32_t id, int32_t count) {
        GetItemData(user(), [&](const Held<_ITEM_DATA>& item) {
            // The first stack that fits is kept, because later ones fail the `!material` test.
            if (!material && item->nItemID == id && item->nCount >= count && item->nLock != 1) material = item;
        });
    });
    if (!material) return;
    SetSacrificeItem(material, false, false);
    upgrade()->uiInventory->resetPosition = material->nSerial;
    upgrade()->bUpdateInventoryItemState = true;
}

int32_t UITreasure3UpgradeEnchnat::GetRate() const
{
    const _TABLE_GIBO* const row = upgrade()->tbl();
    int32_t rate = AuraEnchantRate();
    // Groups count from 1, so group 1 reads entry 0. tblEnchant must be set here; CheckCondition
    // tests it before calling. For example, 100 from the aura, 3000 from the row and 500 from the
    // material give 3600, or 36 %.
    if (row) rate += tblEnchant->dwProbability[row->dwGroup_no - 1];
    if (sacrificeItem->tblItem) rate += static_cast<int32_t>(sacrificeItem->tblItem->dwItem_Ability_index);
    return rate;
}

bool UITreasure3UpgradeEnchnat::CheckCondition()
{
    const auto own = treasure();
    if (!own || !tblEnchant) return false;
    SetComment(LastStep(), 0, EnchantRateText(GetRate()));
    // Runs before the material test, so the price is also set when nothing is selected.
    const bool canPay = SetPrice(tblEnchant->dwGold);
    const Held<_ITEM_DATA>& material = sacrificeItem->itemData;
    if (!material) return false;
    const int32_t needed = tblEnchant->GetNeedQuantity(material->nItemID);
    sacrificeItem->SetNeedCount(needed);
    return canPay && needed != 0 && needed <= material->nCount && own->nEnchant < lastStep;
}

void UITreasure3UpgradeEnchnat::OnButton1()
{
    if (!CheckCondition()) return;
    packets().Send_ReqGiboEnchnat(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_ENCHNAT::NeedItemData, true),
                                  treasure()->nID, sacrificeItem->itemData->nSerial, 0, 0);
}
