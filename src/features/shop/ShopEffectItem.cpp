/*
 * Shows one effect as an owned or a purchasable entry and carries out the equip change behind its
 * toggle. SetInven and SetShop both begin with Clear, which hides the optional parts, so an entry
 * can be refilled with another effect. ChangeEquip chains two requests: the worn effect is taken
 * off first, then the new one is put on. The player's DeckData is written in the success replies,
 * not when a request is sent.
 */
#include "features/shop/ShopEffectItem.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterShopEffect.h"
#include "net/protocol/packets/Items.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Effects.h"
#include "player/Presets.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/ShopEffectItem.json", ShopEffectItem)

struct Condition
{
    uint32_t text;
    const char* sprite;
};
/// Labels on goods in the effect shop: Sale, Bonus, Popular, New. Index: dwGoodsTypeBuy - 1.
constexpr std::array<Condition, 4> conditions{{{854, "UI_skill_install"},
                                               {855, "UI_skill_install_02"},
                                               {856, "UI_skill_install_03"},
                                               {857, "UI_skill_install_04"}}};

// Returns a reference, so the reply handlers can write the slot through it. A serial of 0 stands
// for an empty slot.
int32_t& wornIn(int32_t preset, eEFFECTSLOT slot)
{
    return user().DeckData.at(static_cast<size_t>(preset)).nEquipEffect.at(static_cast<size_t>(+slot));
}
} // namespace

bool EffectGoods::isRunning() const { return IsActive(goodsData); }

void ShopEffectItem::Clear(const EffectGoods& goods)
{
    effectGoods = goods;
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{
             spriteSelect, spriteCondition, labelCondition, toggle, labelExpire, spriteSold})
        UICommon::Show(part, false);
    AtlasLink::UISprite(spriteIcon, goods.tbl->dwIcon);
    labelName->setText(goods.tbl->Name());
    labelComment->setText(goods.tbl->Comment());
}

void ShopEffectItem::SetInven(const EffectGoods& owned)
{
    Clear(owned);
    object()->name = "have " + std::to_string(owned.tbl->dwID);
    // The toggle and the expiry label exclude each other: an effect that no longer runs offers no
    // toggle to equip it.
    UICommon::Show(owned.isRunning() ? Ref<Component>(toggle) : Ref<Component>(labelExpire), true);
    toggle->setWithoutNotice(IsEquipEffect(user(), owned.goodsData.nSerial));
}

void ShopEffectItem::SetShop(const EffectGoods& goods)
{
    Clear(goods);
    object()->name = "shop " + std::to_string(goods.tbl->dwID);
    UICommon::Show(spriteSold, GetEffect_ID(user(), static_cast<int32_t>(goods.tbl->dwID)) != nullptr);
    // The table counts from 1, so type 2 takes conditions[1], with text 855. Type 0 and values
    // above 4 leave the tag hidden, as Clear set it.
    if (const size_t type = goods.tbl->dwGoodsTypeBuy; type >= 1 && type <= conditions.size()) {
        const Condition& condition = conditions[type - 1];
        UICommon::Show(spriteCondition, true);
        spriteCondition->setSpriteName(condition.sprite);
        UICommon::Show(labelCondition, true);
        labelCondition->setText(TableHelper::GetString(condition.text));
    }
}

void ShopEffectItem::SetSelect(bool select) { UICommon::Show(spriteSelect, select); }

void ShopEffectItem::OnClickEquip()
{
    Analytics::LogEvent("effect_equip");
    const int32_t serial = effectGoods.goodsData.nSerial;
    if (const auto shop = shownWindow<InterShopEffect>(NGType::ShopEffect))
        shop->uiShopEffect->togglePreview->setValue(false); // ends the preview, which would hide the change
    // Updates the whole list, because this list item may show another effect by then.
    ChangeEquip(serial, user().nDeckPreset, eEFFECTSLOT(effectGoods.tbl->Tap()), [](bool) {
        if (const auto shop = shownWindow<InterShopEffect>(NGType::ShopEffect)) shop->UpdatEquipEffect();
    });
}

// ---- Requests

void ShopEffectItem::ChangeEquip(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer)
{
    // Read before anything is sent, because a successful unequip sets the slot to 0 and the
    // comparison in putOn would then miss that the same effect was meant.
    const int32_t old = wornIn(nDeck, eEffectSlot);
    // With 7 worn and 7 requested, the chain ends after the unequip and passes on its result. With
    // 7 worn and 9 requested, 9 is sent next, whatever the unequip returned. An empty slot also
    // gets here, with false and without a request.
    const auto putOn = [=](bool isOff) {
        if (old == nSerial) return answer(isOff);
        Send_ReqEquipEffect(nSerial, nDeck, eEffectSlot, answer);
    };
    Send_ReqUnequipEffect(old, nDeck, eEffectSlot, putOn);
}

void ShopEffectItem::Send_ReqEquipEffect(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer)
{
    if (nSerial == 0) return answer(false);
    const auto worn = [answer](const auto& reply) {
        // Preset and slot come from the reply, so the right entry is written even if the player
        // has switched presets in the meantime.
        wornIn(reply->nEffectPreset, reply->eEffectSlot) = reply->nSerial;
        answer(true);
    };
    packets().Send_ReqEquipEffect(covered(worn, [answer](int32_t) { answer(false); }), nSerial, nDeck, eEffectSlot);
}

void ShopEffectItem::Send_ReqUnequipEffect(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer)
{
    // Nothing is worn, so no request is sent. The immediate answer lets ChangeEquip go straight on
    // to equipping.
    if (nSerial == 0) return answer(false);
    const auto isOff = [answer](const auto& reply) {
        wornIn(reply->nEffectPreset, reply->eEffectSlot) = 0;
        answer(true);
    };
    packets().Send_ReqUnequipEffect(covered(isOff, [answer](int32_t) { answer(false); }), nSerial, nDeck, eEffectSlot);
}
