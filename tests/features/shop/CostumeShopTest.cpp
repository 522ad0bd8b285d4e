// The costume shop: preview, purchase, equipping and hiding of costumes.

#include "../../world/InZone.h"
#include "features/items/InterInventory.h"
#include "features/shop/InterShop.h"
#include "features/shop/InterShopClothes.h"
#include "features/shop/InterShopList.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Items.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "world/PlayerBuildChar.h"

namespace
{
constexpr int32_t lanternRobe = 2901, bambooRobe = 2903;
constexpr auto robe = eCOSTUMESLOT::COSTUMESLOT_ARMOR;

// Reaches the costume shop through the shop list, as a player does. `panel` is null until
// openShop() has run, so row() and rows() need that call first.
class CostumeShopTest : public WithMei
{
protected:
    Ref<UIShopClothes> panel;

    void openShop()
    {
        MessageBox::Inst();
        Pilot::openWindow("ShopList");
        tap(window<InterShopList>(NGType::ShopList)->btnClothes);
        run(2);
        panel = window<InterShopClothes>(NGType::ShopClothes)->uiShopClothes;
    }
    // Returns null if the current tab and grade filter show no row for the item.
    Ref<ShopClothItem> row(int32_t item) const
    {
        for (const auto& each : panel->object()->getAllBelow<ShopClothItem>())
            if (each->cloth.nItemID == item) return each;
        return nullptr;
    }
    // Returns the item names in the order of their row index. The map sorts them, so the result
    // doesn't depend on the order in which the objects are found.
    std::string rows() const
    {
        std::map<int32_t, std::string> names;
        for (const auto& each : panel->object()->getAllBelow<ShopClothItem>())
            names[each->index] = each->iconSlot->tblItem->ItemName();
        std::string all;
        for (const auto& [index, name] : names) all += (all.empty() ? "" : ", ") + name;
        return all;
    }
    // Returns the key of the model in the armour part. The figure's character must have been
    // loaded.
    static std::string body(const Ref<EntityPlayer>& figure)
    {
        return figure->_PBC->_character->_equipItem[+Character::eEquipParts::ARMOR]._key;
    }
    static bool wears(const Ref<EntityPlayer>& figure, const char* robeName)
    {
        return body(figure).find(robeName) != std::string::npos;
    }
};
} // namespace

TEST_F(CostumeShopTest, PreviewsBuysWearsAndHidesCostume)
{
    openShop();
    EXPECT_TRUE(panel->toggleTab[UIShopClothes::Shop]->value()) << "the player owns no costume yet";
    EXPECT_FALSE(panel->toggleTab[UIShopClothes::Book]->object()->isActive()) << "locked at this level";
    EXPECT_EQ(rows(), "Lantern Robe, Bamboo Robe");
    tap(row(lanternRobe));
    // The price is red and the button is disabled because the player has fewer than 40 rubies.
    EXPECT_EQ(panel->buttonBuy->labelPriceCur->text(), "[ff0000]40");
    EXPECT_FALSE(panel->buttonBuy->isEnabled());
    tap(row(bambooRobe));
    const auto model = entities->uiCharacter;
    // The key without a costume. It is compared again after the preview and after hiding the robe.
    const std::string before = body(model);
    tap(panel->togglePreview);
    run(1);
    EXPECT_TRUE(wears(model, "Bamboo_Robe"));
    tap(panel->togglePreview);
    run(1);
    EXPECT_EQ(body(model), before);

    tap(panel->buttonBuy);
    ASSERT_TRUE(MessageBox::top());
    // Button 1 of the message box confirms.
    tap(MessageBox::top()->buttonDatas[1].button);
    run(2);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 15);
    EXPECT_EQ(row(bambooRobe)->labelRemain->text(), "Yours");
    EXPECT_FALSE(panel->buttonBuy->isEnabled());

    tap(panel->toggleTab[UIShopClothes::Owned]);
    // Delays the reply to the equip request. The row's toggle must still be on once the reply has
    // come.
    service.lag = 1;
    tap(row(bambooRobe)->toggle);
    run(3);
    EXPECT_TRUE(row(bambooRobe)->toggle->value()) << "late reply";
    service.lag = 0;
    run(2);
    EXPECT_TRUE(wears(own, "Bamboo_Robe") && wears(model, "Bamboo_Robe"));
    EXPECT_EQ(panel->uiShopEquip->abilityPower->labelValue->text(), "41") << "includes the level of the costume";
    const auto& gain = panel->itemInfoEquipPopup->abilities->powerValue->labelVariation;
    EXPECT_EQ(gain->text(), "") << "worn costume offers no gain";
    EXPECT_EQ(player.creature().EquipCostume[+robe].nItemID, bambooRobe);

    // Hiding sets a flag for the slot, and the figure in the world shows its former armour again.
    tap(panel->toggleHideCloth);
    run(3);
    EXPECT_EQ(player.creature().nHideCostume[+robe], 1);
    EXPECT_EQ(body(own), before);
}

TEST_F(CostumeShopTest, SellsEachCostumeOnceAtOnePrice)
{
    // Maps each costume to its distinct combinations of price type, price and mileage. Goods that
    // agree in all three collapse into one entry, so a size of 1 means one price however many
    // goods sell the costume.
    std::map<uint32_t, std::set<std::tuple<uint32_t, float, uint32_t>>> prices;
    for (const _TABLE_SHOP* goods : tables().Query("dwShopType = 5 and dwBuyType = 7", tables().mTableShop))
        prices[goods->dwBuyValue].emplace(goods->dwPriceType, goods->fPriceValue, goods->dwMileage);
    EXPECT_EQ(prices.size(), 2u);
    for (const auto& [costume, all] : prices) EXPECT_EQ(all.size(), 1u) << costume;

    // Two goods that sell the same robe. Buying the first must block both.
    constexpr int32_t atTheShop = 4511, inRubies = 8001;
    player.point(ePOINT::RUBY) = 100;
    player.tellCurrencies();
    MessageBox::Inst();
    InterShop::OnOpenCostume();
    run(1);
    const auto shop = window<InterShop>(NGType::Shop);
    // Searches anew on each call, so the checks after the purchase read the row as it is then.
    // Returns null if no active row sells the goods.
    const auto offer = [&] {
        for (const auto& each : shop->object()->getAllBelow<ShopItem>())
            if (each->isActive() && each->tbl && each->tbl->dwShopID == atTheShop) return each;
        return Ref<ShopItem>();
    };
    ASSERT_TRUE(offer());
    tap(offer()->button);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(2);
    // 100 rubies less the price of 40.
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 60);
    EXPECT_EQ(offer()->labelLimit->text(), "Yours");
    EXPECT_FALSE(offer()->button->isEnabled());
    const auto isRefused = [&](int32_t goods) {
        // The callback shares ownership of the result, so a reply that arrives after this function
        // has returned still writes to valid memory. Without a reply the value stays 0.
        const auto reply = std::make_shared<int32_t>();
        packets().Send_ReqItemBuy([reply](const auto& answer) { return *reply = answer->nReturnCode; }, goods, 1, 0, 0);
        run(0.5);
        return *reply == ErrorCode::ERROR_SHOP_LIMIT_OVER;
    };
    EXPECT_TRUE(isRefused(atTheShop) && isRefused(inRubies));
    // The storage request names the item by its serial number, which the purchase created on the
    // service.
    const auto robe = std::ranges::find(player.record.ItemData, lanternRobe, &_ITEM_DATA::nItemID);
    packets().Send_ReqItemStorageSlotIn([](const auto&) { return 0; }, robe->nSerial, 1);
    run(0.5);
    // Shows that the robe has left the bag, so the refusal below must come from the storage.
    EXPECT_EQ(GetItemData_ItemCount(player.record, lanternRobe), 0);
    EXPECT_TRUE(isRefused(atTheShop)) << "the costume in the storage counts, too";
}

TEST_F(CostumeShopTest, ShowsStoneAddedInBagAtOnce)
{
    constexpr int32_t stone = 6201;
    const _ITEM_DATA costume = player.give(bambooRobe), added = player.give(stone);
    // Tells the client of both items before the shop opens, so the robe already counts as owned
    // there.
    server::Gains(player).tell(std::array{costume, added});
    run(1);
    openShop();
    const auto& popup = panel->itemInfoEquipPopup;
    tap(row(bambooRobe));
    tap(panel->buttonInven);
    const auto bag = window<InterInventory>(NGType::Inventory);
    // Finds the slot by serial number. It is null until the bag has built that slot, which is why
    // the taps below wait for it.
    const auto slot = [&](const _ITEM_DATA& item) { return bag->uiInventory->GetSlot(item.nSerial); };
    ASSERT_TRUE(waitFor([&] { return bool(slot(costume)); }));
    run(1);
    tap(slot(costume));
    tap(bag->uiInventory->uiItemInfo->itemInfoEquip->buttonStoneAdd);
    ASSERT_TRUE(waitFor([&] { return bool(slot(added)); }));
    run(0.5);
    tap(slot(added));
    tap(bag->uiISocketStone->buttonStoneAdd);
    // The stone window closes once the stone has been added.
    ASSERT_TRUE(waitFor([&] { return !bag->uiISocketStone->object()->isActive(); }));
    run(1);
    // Goes back to the shop that is still open behind the bag. Its popup must show the stone
    // without being opened again.
    tap(bag->uiTitlebar->buttonBack);
    run(1);
    ASSERT_TRUE(panel->object()->isActive());
    ASSERT_TRUE(popup->stoneSlots[0]->tblItem);
    EXPECT_EQ(popup->stoneSlots[0]->tblItem->dwID, stone);
    for (const auto& label : popup->object()->getAllBelow<Label>())
        EXPECT_EQ(label->text().find("▼"), std::string::npos) << "a costume with a stone is better than a new one";

    // The Bag button returns to the inventory if the shop was opened from there.
    tap(window<InterShopClothes>(NGType::ShopClothes)->uiTitlebar->buttonClose);
    Pilot::openWindow("Inventory");
    bag->uiEquip->OnSwitchCostume();
    run(2);
    tap(panel->buttonInven);
    EXPECT_TRUE(bag->IsActive());
}

TEST_F(CostumeShopTest, ShowsPurchasesOfOtherPlayers)
{
    constexpr int32_t robeForSale = 8003, lotusDream = 5;
    // Mei's figure must have its character before wears() reads the equipment from it.
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->_PBC->_character; }));
    // Waits for the reply, because the equip request needs the serial number of the new robe.
    const auto bought =
        client.ask<_PACKET_RESPONSE_BUY_ITEM>(_PACKET_REQUEST_BUY_ITEM{.nShopID = robeForSale, .nCount = 1});
    client.send(_PACKET_REQUEST_COSTUME_EQUIP{.nSerial = bought->ItemData.nSerial, .eCostumeSlot = robe});
    const auto effect = client.ask<_PACKET_RESPONSE_BUY_EFFECT>(_PACKET_REQUEST_BUY_EFFECT{.nEffectID = lotusDream});
    EXPECT_EQ(effect->nRuby, 14);
    const _PACKET_REQUEST_EQUIP_EFFECT putOn{.nSerial = effect->EffectData.nSerial,
                                             .eEffectSlot = eEFFECTSLOT::EFFECTSLOT_SHADOW};
    client.send(putOn);
    const auto hasLotus = [&] { return Character::FindChildByName("Lotus", figureOf(mei)->entityGO) != nullptr; };
    // Equipping reaches this client through the service, and the models must load, hence the limit
    // of 10.
    EXPECT_TRUE(waitFor([&] { return wears(figureOf(mei), "Bamboo_Robe") && hasLotus(); }, 10));
    // Moves the clock past the end of the effect. The lotus must vanish without a request from
    // Mei, and putting the same effect on again is refused.
    Time::setUtcNow(Time::utcNow() + TimeSpan::seconds(360));
    run(1);
    EXPECT_FALSE(hasLotus());
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_EQUIP_EFFECT>(putOn)->nReturnCode, ErrorCode::ERROR_EXPIRATION_OVER);
}

TEST_F(CostumeShopTest, FiltersCostumesByGrade)
{
    // Raises the level far enough to unlock the Book tab, which is locked in the first test.
    player.addExperience(50'000);
    server::Gains(player).tell(std::array{player.give(lanternRobe), player.give(bambooRobe)});
    run(1);
    openShop();
    // Grade 0 shows all grades. The Lantern Robe has grade 2 and the Bamboo Robe grade 3, so grade
    // 1 gives an empty list.
    const struct
    {
        int32_t tab;
        size_t grade;
        const char* rows;
    } cases[] = {
        {UIShopClothes::Owned, 0, "Lantern Robe, Bamboo Robe"},
        {UIShopClothes::Owned, 2, "Lantern Robe"},
        {UIShopClothes::Shop, 3, "Bamboo Robe"},
        {UIShopClothes::Shop, 1, ""},
        {UIShopClothes::Book, 2, "Lantern Robe"},
    };
    for (const auto& [tab, grade, expected] : cases) {
        // Sets the toggle instead of tapping it, so cases that follow each other on the same tab
        // leave it on.
        panel->toggleTab[static_cast<size_t>(tab)]->setValue(true);
        panel->toggleGrade[grade]->setValue(true);
        run(0.5);
        EXPECT_EQ(rows(), expected);
        const bool isEmpty = !*expected;
        EXPECT_EQ(panel->labelNoHave->object()->isActive(), isEmpty);
        // Both operands are bool, so this demands that details are shown exactly when the list has
        // rows.
        EXPECT_NE(panel->goInfo->isActive() || panel->goBook->isActive(), isEmpty);
    }
}
