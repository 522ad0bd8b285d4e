/*
 * Runs the awakening page, which compares the treasure with the requirements of its next stage.
 * Opening fills in the level, enchantment, materials and price from the row that NextStage finds,
 * and enables the button if level, enchantment and materials suffice. Send_ReqGiboEvolution looks
 * the row up again and sends one item serial for each material found.
 */
#include "features/growth/UITreasure5Awaken.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/growth/InterTreasure.h"
#include "net/protocol/packets/Treasures.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UITreasure5Awaken)

Ref<UITreasureUpgrade> UITreasure5Awaken::upgrade() const { return baseNGUI.as<InterTreasure>()->uiTreasureUpgrade; }

const _TABLE_GIBO_EVOLUTION* UITreasure5Awaken::NextStage() const
{
    const auto treasure = upgrade()->giboData();
    const auto tables = TableManager::instance();
    // Consecutive stages have consecutive IDs: treasure 203 looks for 204 in both tables. A miss
    // in either one, or no selected treasure, gives null.
    const _TABLE_GIBO* const next = treasure ? tables->mTableGibo.Find(treasure->nID + 1) : nullptr;
    return next ? tables->mTableGiboEvolution.Find(next->dwID) : nullptr;
}

void UITreasure5Awaken::Clear()
{
    for (const auto& slot : awakenSlots) {
        slot->Clear();
        UICommon::Show(slot, false);
    }
    labelNeed->setText("");
    labelPrice->setText("0");
    button->setEnabled(false);
}

void UITreasure5Awaken::Opening()
{
    // Has to come first: the early return below and the unused slots rely on the hidden slots and
    // disabled button that it leaves.
    Clear();
    const _TABLE_GIBO_EVOLUTION* const stage = NextStage();
    if (!stage) return labelNeed->setText(Localization::text("InterTreasure.LastStage"));
    // Cannot be null here, since NextStage returns a row only if there is a treasure.
    const _GIBO_DATA& treasure = *upgrade()->giboData();
    bool can = treasure.nEnchant >= stage->dwEnchant && treasure.nLevel >= stage->dwLevel;
    labelNeed->setText((can ? "" : "[ff8080]") + StringMng::Format(Localization::text("InterTreasure.AwakenNeeds"),
                                                                   stage->dwLevel, stage->dwEnchant));
    for (size_t i = 0; i < awakenSlots.size(); ++i) {
        // A list shorter than the slots counts as 0 for the rest. With two materials, slots 2 and
        // 3 stay hidden.
        const int32_t item = i < stage->dwItemID.size() ? stage->dwItemID[i] : 0;
        if (item == 0) continue;
        UICommon::Show(awakenSlots[i], true);
        const auto count = static_cast<int32_t>(CountUsable(user(), item));
        awakenSlots[i]->SetItemIcon(item, count, stage->dwValue[i]);
        // Owning 7 of 10 clears `can`, but the loop goes on so that the remaining materials are
        // shown too.
        can &= count >= stage->dwValue[i];
    }
    labelPrice->setText(UICommon::GetPrice(stage->dwGold, user().nPoint[+ePOINT::GOLD] >= stage->dwGold));
    // The result is captured by value and applied one frame later; until then the button stays
    // disabled from Clear.
    NGUIManager::StartCoroutine_NextFrame({{this, [this, can] { button->setEnabled(can); }}});
}

void UITreasure5Awaken::OnButton1() { Send_ReqGiboEvolution(); }

void UITreasure5Awaken::Send_ReqGiboEvolution()
{
    const _TABLE_GIBO_EVOLUTION* const stage = NextStage();
    if (!stage) return;
    // Entries without a matching item stay 0.
    std::array<int32_t, 5> serials{};
    for (size_t i = 0; i < std::min(awakenSlots.size(), stage->dwItemID.size()); ++i)
        if (const auto item = FindUsable(user(), stage->dwItemID[i], 1)) serials[i] = item->nSerial;
    packets().Send_ReqGiboEvolution(upgrade()->OnChanged(&_PACKET_RESPONSE_GIBO_EVOLUTION::NeedItemData, true),
                                    upgrade()->giboData()->nID, serials);
}
