/*
 * Lists owned effects and effects for sale by slot, tries the selected one on the model, and buys
 * or extends effects. UpdateData sorts the player's record into one list for each slot, then
 * repaints, or calls UpdateFilter if the number of rows has changed. UpdateFilter fills the shop
 * list if needed and ends in Select, which updates the model and the details. While the panel is
 * open, Tick refreshes the price or remaining time and reacts when the number of active effects
 * changes. List() chooses between the shop list and the owned list, and selectIndex counts within
 * that choice.
 */
#include "features/shop/UIShopEffect.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "features/shop/InterShopEffect.h"
#include "features/shop/ShopItem.h"
#include "net/protocol/packets/Items.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Dates.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
COMPONENT(UIShopEffect)

std::string howLong(uint32_t seconds)
{
    constexpr uint32_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // Below two hours the text is in minutes: 5400 seconds give 90.
    if (seconds < 2 * hour) return StringMng::Format(Localization::text("UIShopEffect.Minutes"), seconds / minute);
    // Only whole days above one count as days: 172800 seconds give 2 days, but 86400 fall through
    // and give 24 hours, and 129600 give 36.
    if (seconds > day && seconds % day == 0)
        return StringMng::Format(Localization::text("UIShopEffect.Days"), seconds / day);
    return StringMng::Format(TableHelper::GetString(859), UICommon::GetDigitNumber(double(seconds) / hour));
}

// Each entry must have a table row; both places that fill the lists make sure of it.
void sortGoods(std::vector<EffectGoods>& goods)
{
    std::ranges::stable_sort(
        goods, [](const auto& a, const auto& b) { return _TABLE_EFFECTGOODS::Compare(*a.tbl, *b.tbl) < 0; });
}

void askFor(const _TABLE_EFFECTGOODS& goods, uint32_t priceType, uint32_t price, Action whenAgreed)
{
    ShopPriceButton::Ask(goods.Name(), goods.Comment(),
                         ShopItem::PriceText({eSHOP_PRICE_TYPE(priceType), 0, double(price)}), std::move(whenAgreed));
}

// A template because the replies for buying and extending are different types that share these
// three fields.
template <class Reply> void takePoints(const Reply& reply)
{
    const auto game = GameData::Inst();
    game->UpdatePoint(ePOINT::GOLD, reply.nGold);
    game->UpdatePoint(ePOINT::RUBY, reply.nRuby);
    game->UpdatePoint(ePOINT::CASH, reply.nCash);
}

void refreshShop()
{
    // Looks the window up each time, since a reply can arrive after it has been closed.
    const auto shop = shownWindow<InterShopEffect>(NGType::ShopEffect);
    if (!shop) return;
    shop->uiShopEffect->UpdateData();
    shop->UpdateAbilityInfo();
}
} // namespace

void UIShopEffect::created()
{
    uiReuseContainer->onResetData = {this, &UIShopEffect::OnResetData};
    uiReuseContainer->CalculateSize({this, [this](const Ref<GameObject>& row) {
                                         // All rows share this handler, which finds the clicked
                                         // row through Button::current().
                                         row->get<ShopEffectItem>()->onClick.add(this, &UIShopEffect::OnClickRow);
                                     }});
}

void UIShopEffect::Opening()
{
    // Closing must cancel the same method, or the timer would go on for a closed panel.
    CallEvery(0, 0.2f, {this, &UIShopEffect::Tick});
    CoroutineAgent::OnNextFrameRoutine({this, [this] {
                                            const bool ownsAny = std::ranges::any_of(
                                                user().Effect, [](const auto& effect) { return effect.nSerial != 0; });
                                            // Expired effects count as owned here, because only
                                            // the serial is tested. The shop tab is chosen only if
                                            // the player has no effect at all.
                                            if (nTableType == Owned && !ownsAny) toggleType[1]->setValue(true);
                                        }});
}

void UIShopEffect::Closing()
{
    CancelCall({this, &UIShopEffect::Tick});
    // Without notice, so closing does not redraw the model through OnClothItemPreview.
    togglePreview->setWithoutNotice(false);
}

/// Updates the price or remaining time of the selected effect. Also updates the lists if an effect has started or expired.
void UIShopEffect::Tick()
{
    if (!GameData::Inst()->_UserData) return;
    const auto running = std::ranges::count_if(user().Effect, IsActive);
    // Stores the new count and compares it with the old one in one step. The old count starts at
    // 0, so the first tick with an active effect also refreshes.
    if (std::exchange(effectCountOld, running) != running) {
        refreshShop();
        // UpdateData may only repaint, which leaves the model as it was. Select also redraws the
        // model, ends a preview and switches the ability toggle to the new state.
        Select(uiReuseContainer->selectIndex);
    }
    ShowPrice();
}

// ---- Lists

void UIShopEffect::UpdateData()
{
    for (auto& list : listHaveGoods) list.clear();
    for (const _EFFECT_DATA& effect : user().Effect) {
        const auto* const row = effect.nEffectID ? tables().mTableEffectGoods.Find(effect.nEffectID) : nullptr;
        // A negative tab turns into a huge size_t, so this one test keeps every bad index out of
        // the array.
        if (row && static_cast<size_t>(row->Tap()) < listHaveGoods.size())
            listHaveGoods[static_cast<size_t>(row->Tap())].push_back({effect, row});
    }
    std::ranges::for_each(listHaveGoods, sortGoods);
    UpdateEquip();
    // The same number of rows keeps the selection and scroll position. On the owned tab, a newly
    // bought effect changes the number, and UpdateFilter starts again at the first row. The shop
    // list is not rebuilt here, so a purchase there only repaints.
    if (uiReuseContainer->maxCount.y != std::ssize(List())) return UpdateFilter(nFilterType);
    uiReuseContainer->Repaint();
    ShowInfo();
}

void UIShopEffect::UpdateFilter(int32_t tab)
{
    nFilterType = tab;
    listTabGoods.clear();
    if (nTableType == Shop) {
        // Tabs count from 0 here but from 1 in the table: tab 2 asks for dwTap 3. Owned effects
        // need no query, as UpdateData has already divided them.
        for (const auto* row : tables().Query("dwServiceStep <= {0} and dwVisible == 1 and dwTap == {1}",
                                              tables().mTableEffectGoods, GameData::Inst()->dwServiceStep, tab + 1))
            listTabGoods.push_back({{}, row});
        sortGoods(listTabGoods);
    }
    for (int32_t i = 0; i < std::ssize(labelTabCount); ++i)
        labelTabCount[i]->setText(nTableType == Shop ? "" : std::to_string(HaveGoods(i).size()));
    // Recorded as seen before the check for new content, so that the check can take it into
    // account.
    InterShopEffect::HasSeen(nTableType, tab);
    baseNGUI->CheckNewContent(false);

    uiReuseContainer->Clear();
    uiReuseContainer->Resize(1, static_cast<int32_t>(List().size()), false);
    UICommon::Show(labelNoHave, List().empty());
    Select(List().empty() ? -1 : 0);
}

void UIShopEffect::OnResetData(int32_t index, const Ref<GameObject>& row)
{
    if (index >= std::ssize(List())) return row->setActive(false);
    const auto item = row->get<ShopEffectItem>();
    const EffectGoods& goods = List()[static_cast<size_t>(index)];
    item->index = index;
    // Decided by the entry and not by the tab: only an owned entry carries a record with a
    // remaining time.
    goods.isOwned() ? item->SetInven(goods) : item->SetShop(goods);
    item->SetSelect(index == uiReuseContainer->selectIndex);
}

void UIShopEffect::OnTableType(TableType type)
{
    if (!Toggle::current()->value()) return;
    nTableType = type;
    // Keeps the slot tab, so the player sees the same slot in the other list.
    UpdateFilter(nFilterType);
}

void UIShopEffect::OnFilter(int32_t tab)
{
    if (Toggle::current()->value()) UpdateFilter(tab);
}

// ---- Equipped effects

void UIShopEffect::UpdateEquip()
{
    const auto worn = GetEffectCurrentDeck(user());
    for (size_t i = 0; i < spriteEquip.size(); ++i) {
        // The icon disappears for an empty slot and also for an equipped effect that has expired.
        // ClickEquipItem relies on this visibility.
        const bool isActive = worn[i] && IsActive(*worn[i]);
        const auto* const row = isActive ? tables().mTableEffectGoods.Find(worn[i]->nEffectID) : nullptr;
        UICommon::Show(spriteEquip[i], row != nullptr);
        if (row) AtlasLink::UISprite(spriteEquip[i], row->dwIcon);
    }
}

/// Shows the owned effects for a slot, if the slot contains an active effect.
void UIShopEffect::ClickEquipItem(int32_t slot)
{
    if (!spriteEquip.at(static_cast<size_t>(slot))->object()->isOn()) return;
    toggleType[0]->setValue(true);
    toggleTab.at(static_cast<size_t>(slot))->setValue(true);
}

void UIShopEffect::ShowEffects() const
{
    const auto entities = EntityMgr::Get();
    if (!entities || !entities->uiCharacter) return;
    std::array<_EFFECT_DATA, +eEFFECTSLOT::TOTAL_EFFECTSLOT> shown;
    const auto worn = GetEffectCurrentDeck(user());
    // Works on copies, so a preview never changes the player's record.
    for (size_t i = 0; i < shown.size(); ++i)
        if (worn[i]) shown[i] = *worn[i];
    if (const EffectGoods* const goods = Selected(); goods && togglePreview->value()) {
        _EFFECT_DATA& tried = shown.at(static_cast<size_t>(goods->tbl->Tap()));
        // A made-up record that stands in for the equipped effect of that slot only. It gets an
        // hour of time because a record without any would count as expired.
        tried = {.nSerial = -1, .nEffectID = static_cast<int32_t>(goods->tbl->dwID)};
        AddTime(tried, 3600);
    }
    bool& skips = entities->uiCharacter->bEffectSkip; // set while a newer record is pending; restored below
    const bool skipped = std::exchange(skips, false);
    entities->uiCharacter->UpdateEffectData(shown, true);
    skips = skipped;
}

void UIShopEffect::OnClothItemPreview()
{
    if (togglePreview->value()) Analytics::LogEvent("costume_preview");
    // Needed for both directions: ShowEffects reads the toggle and either adds the tried effect or
    // leaves it out.
    ShowEffects();
}

// ---- Selected effect

const EffectGoods* UIShopEffect::Selected() const
{
    // No selection is -1, which becomes larger than any list size and gives null. The result
    // points into a list that UpdateData or UpdateFilter may clear.
    const auto index = static_cast<size_t>(uiReuseContainer->selectIndex);
    return index < List().size() ? &List()[index] : nullptr;
}

void UIShopEffect::OnClickRow()
{
    if (const auto row = Button::current().as<ShopEffectItem>()) Select(row->index);
}

void UIShopEffect::Select(int32_t index)
{
    uiReuseContainer->selectIndex = index;
    uiReuseContainer->Repaint();
    // Must come before ShowEffects, which would otherwise try on the newly selected effect at
    // once.
    togglePreview->setWithoutNotice(false);
    ShowEffects();
    const EffectGoods* const goods = Selected();
    const bool isOver = goods && goods->isOwned() && !goods->isRunning();
    // The bool is the index: 1 for an owned effect that has expired, otherwise 0. ShowInfo follows
    // because it reads this toggle to choose the abilities.
    toggleAbility[isOver]->setValue(true);
    ShowInfo();
}

void UIShopEffect::ShowInfo()
{
    const EffectGoods* const goods = Selected();
    goInfo->setActive(goods != nullptr);
    if (!goods) return;
    labelName->setText(goods->tbl->Name());
    labelInfo1->setText(howLong(goods->tbl->dwTime));
    labelInfo2->setText(TableHelper::GetString(860));
    UpdateAbility();
    ShowPrice();
}

void UIShopEffect::UpdateAbility()
{
    const EffectGoods* const goods = Selected();
    if (!goods) return;
    const bool afterwards = toggleAbility[1]->value();
    abilityRows->Clear();
    // The row names two ability sets, one for the running time and one for afterwards. If the
    // chosen set has no row, the list stays empty.
    const uint32_t abilities = afterwards ? goods->tbl->dwAbility_02 : goods->tbl->dwAbility_01;
    if (const auto* const row = tables().mTableEffectGoodsAbility.Find(abilities))
        row->info.GetAbility([&](int32_t ability, float value) { abilityRows->Add(ability, value); });
    abilityRows->uiTableAbility->reposition();
    // Caption only if these are the abilities that apply now.
    const bool isPresent = goods->isOwned() && afterwards != goods->isRunning();
    // A running effect gets the caption on the first toggle, an expired one on the second, and an
    // effect for sale on neither.
    labelAbilityInfo->setText(isPresent ? StringMng::Format("{0} {1}", TableHelper::GetString(afterwards ? 862 : 861),
                                                            TableHelper::GetString(82))
                                        : "");
}

void UIShopEffect::ShowPrice()
{
    const EffectGoods* const goods = Selected();
    if (!goods) return;
    const _TABLE_EFFECTGOODS& row = *goods->tbl;
    UICommon::Show(buttonDataBuy, !goods->isOwned());
    UICommon::Show(buttonDataExtension, goods->isOwned());
    buttonDataBuy->ShowPrice(row.dwBuyType, row.BuyPrice(), row.IsSaleBuy() ? row.dwBuyValue : 0);
    // An entry in the shop list is not marked as owned even if the player has that effect, so the
    // record is asked here.
    buttonDataBuy->setEnabled(!GetEffect_ID(user(), static_cast<int32_t>(row.dwID)));
    buttonDataExtension->setEnabled(!goods->isRunning());
    // A running effect cannot be extended: the disabled button counts down its time, and the price
    // appears once it has expired. Tick calls this method to keep both current.
    if (goods->isRunning())
        buttonDataExtension->ShowTime(RemainTime(goods->goodsData.DateTime));
    else
        buttonDataExtension->ShowPrice(row.dwExtensionType, row.ExtensionPrice(),
                                       row.IsSaleExtension() ? row.dwExtensionValue : 0);
}

void UIShopEffect::OnBuyEffectGoods()
{
    const EffectGoods* const goods = Selected();
    if (!goods) return;
    Analytics::LogEvent("effectgoods_buy");
    // The record must be updated before refreshShop, which rebuilds the owned lists from it.
    const auto bought = [](const auto& reply) {
        takePoints(*reply);
        UpdateEffect(user(), reply->EffectData);
        refreshShop();
    };
    const auto id = static_cast<int32_t>(goods->tbl->dwID);
    const _TABLE_EFFECTGOODS& row = *goods->tbl;
    // Copies the ID and not the entry pointer, because Tick can rebuild the lists while the
    // question is open.
    askFor(row, row.dwBuyType, row.BuyPrice(), [=] { packets().Send_ReqBuyEffect(covered(bought), id); });
}

void UIShopEffect::OnExtensionEffectGoods()
{
    const EffectGoods* const goods = Selected();
    if (!goods) return;
    Analytics::LogEvent("effectgoods_extension");
    const int32_t serial = goods->goodsData.nSerial;
    // Refers to the table row, not to the list entry, so it can be used after the lists have been
    // rebuilt.
    const _TABLE_EFFECTGOODS& row = *goods->tbl;
    const auto extended = [serial, &row](const auto& reply) {
        takePoints(*reply);
        // Searched again by serial, since the record may have changed while the request was under
        // way. If the effect is gone, only the points are updated.
        if (_EFFECT_DATA* const effect = GetEffect_Serial(user(), serial))
            AddTime(*effect, static_cast<int32_t>(row.dwTime));
        refreshShop();
    };
    askFor(row, row.dwExtensionType, row.ExtensionPrice(),
           [=, &row] { packets().Send_ReqAddtimeEffect(covered(extended), serial, static_cast<int32_t>(row.dwID)); });
}
