// The effect shop: preview, purchase, equipping and expiry of effects.

#include "../../world/InZone.h"
#include "features/shop/InterShopEffect.h"
#include "features/shop/InterShopList.h"
#include "net/protocol/packets/Items.h"
#include "player/Effects.h"
#include "player/User.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "world/Character.h"

namespace
{
// `body` and `ground` serve both as indices of the tabs and as effect slots in the records.
constexpr int32_t fireflies = 2, lotusDream = 5, body = 1, ground = 2, customer = 11002;

// Drives the effect shop with the player and watches through Mei's connection what other players
// are told. `shop` and `panel` are null until openShop() has run.
class EffectShopTest : public WithMei
{
protected:
    Ref<InterShopEffect> shop;
    Ref<UIShopEffect> panel;

    // The message box is created here and not in openShop(), because the test of the level limit
    // needs it without opening the shop.
    EffectShopTest() { MessageBox::Inst(); }

    // The experience lifts the player over the required level 5; below it the button shows a
    // message instead.
    void openShop()
    {
        player.addExperience(20'000);
        run(1);
        Pilot::openWindow("ShopList");
        tap(window<InterShopList>(NGType::ShopList)->btnEffect);
        run(2);
        shop = window<InterShopEffect>(NGType::ShopEffect);
        ASSERT_TRUE(shop && shop->IsActive());
        panel = shop->uiShopEffect;
    }
    // Confirms the open message box. If there is none, the assertion ends this function but not
    // the test that called it.
    static void agree()
    {
        ASSERT_TRUE(MessageBox::top());
        tap(MessageBox::top()->buttonDatas[1].button);
    }
    // Finds a row by its position in the current list, not by effect id. The same effect can have
    // another index on another tab.
    Ref<ShopEffectItem> row(int32_t index) const
    {
        for (const auto& item : panel->object()->getAllBelow<ShopEffectItem>())
            if (item->index == index) return item;
        return nullptr;
    }
    // Reads the client's copy of the effects. The player must own the effect, because the result
    // is dereferenced unchecked.
    _EFFECT_DATA& owned(int32_t id) { return *GetEffect_ID(user(), id); }
    static bool hasLotus(const Ref<Entity>& figure)
    {
        return Character::FindChildByName("Lotus", figure->entityGO) != nullptr;
    }
    /// Returns the effect id in `slot` according to the last notification that Mei received; -1 without a notification.
    int32_t seenByMei(int32_t slot) const
    {
        // Collects the notifications received so far; the last one holds the current state of the
        // slots.
        const auto news = client.all<_PACKET_BROADCAST_UPDATE_EFFECT>();
        return news.empty() ? -1 : news.back()->EffectData.at(static_cast<size_t>(slot)).nEffectID;
    }
};
} // namespace

TEST_F(EffectShopTest, LocksEffectsBelowLevelFive)
{
    // Skips openShop(), so the player stays below level 5.
    Pilot::openWindow("ShopList");
    const auto list = window<InterShopList>(NGType::ShopList);
    EXPECT_TRUE(list->goLock->isActive());
    tap(list->btnEffect);
    ASSERT_TRUE(MessageBox::top());
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "Opens at level 5.");
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::ShopEffect));
}

TEST_F(EffectShopTest, PreviewsBuysWearsAndRenewsEffect)
{
    openShop();
    EXPECT_TRUE(panel->toggleType[1]->value()) << "the player owns no effect yet";
    tap(panel->toggleTab[ground]);
    tap(row(1));
    EXPECT_EQ(panel->labelName->text(), "Lotus Dream");
    tap(panel->togglePreview);
    EXPECT_TRUE(hasLotus(entities->uiCharacter));
    EXPECT_FALSE(hasLotus(own)) << "preview only in the window";
    tap(panel->togglePreview);
    EXPECT_FALSE(hasLotus(entities->uiCharacter));

    // Taken before the purchase as the base for the ability checks: the effect adds 10 while it is
    // valid and 1 after it has expired.
    const float health = player.record.fAbility[+eABILITY::HEALTH_POINT];
    tap(panel->buttonDataBuy);
    agree();
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 29);
    // The purchase also fulfils this quest. The record must contain it, because the search result
    // is dereferenced directly.
    EXPECT_EQ(std::ranges::find(player.record.QuestData, customer, &_QUEST_DATA::nQuestID)->eQuestState,
              eQUESTSTATE::QUESTSTATE_REWARD);
    EXPECT_EQ(player.record.fAbility[+eABILITY::HEALTH_POINT], health + 10);
    EXPECT_FALSE(panel->buttonDataBuy->isEnabled());
    EXPECT_TRUE(row(1)->spriteSold->object()->isActive());

    // Switches to the owned effects. Lotus Dream was row 1 among the ground effects on sale and is
    // row 0 here.
    tap(panel->toggleType[0]);
    tap(row(0)->toggle);
    run(1);
    EXPECT_TRUE(row(0)->toggle->value());
    EXPECT_EQ(seenByMei(ground), lotusDream);
    EXPECT_TRUE(hasLotus(own) && hasLotus(entities->uiCharacter));
    EXPECT_TRUE(panel->spriteEquip[ground]->object()->isActive());
    EXPECT_FALSE(panel->buttonDataExtension->isEnabled());
    EXPECT_EQ(service.count<_PACKET_REQUEST_UNEQUIP_EFFECT>(), 0) << "no other effect in the slot";

    // Lets the effect expire while it is worn. The service must take it out of the slot and tell
    // the others.
    Time::setUtcNow(Time::utcNow() + TimeSpan::seconds(360));
    run(1);
    EXPECT_EQ(seenByMei(ground), 0) << "expired";
    EXPECT_FALSE(hasLotus(own) || hasLotus(entities->uiCharacter));
    EXPECT_EQ(player.record.fAbility[+eABILITY::HEALTH_POINT], health + 1);
    EXPECT_FALSE(panel->spriteEquip[ground]->object()->isActive());
    EXPECT_TRUE(row(0)->labelExpire->object()->isActive());
    EXPECT_EQ(panel->labelAbilityInfo->text(), "Expired, with these abilities");

    // Extending costs one ruby, from 29 to 28, and makes the effect valid again.
    tap(panel->buttonDataExtension);
    agree();
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 28);
    EXPECT_TRUE(IsActive(owned(lotusDream)));
    // Extending doesn't put the effect back on, so it is tapped again.
    tap(row(0)->toggle);
    run(1);
    EXPECT_EQ(seenByMei(ground), lotusDream);
    // Starts a preview first, so that taking the effect off has one to end.
    tap(panel->togglePreview);
    tap(row(0)->toggle);
    run(1);
    EXPECT_EQ(seenByMei(ground), 0) << "second tap takes the effect off";
    EXPECT_FALSE(hasLotus(entities->uiCharacter)) << "ends the preview";
    // Two taps put the effect on, before and after the expiry. The third one sends an unequip
    // request.
    EXPECT_EQ(service.count<_PACKET_REQUEST_EQUIP_EFFECT>(), 2);
}

TEST_F(EffectShopTest, UpdatesBalanceOfOtherCurrencies)
{
    // Service and client hold separate tables. Both must name the same currency, or the shown
    // price and the charged one would differ.
    for (TableManager* const each : {&service.tables, TableManager::instance()})
        const_cast<_TABLE_EFFECTGOODS*>(each->mTableEffectGoods.Find(lotusDream))->dwBuyType =
            +eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_SOCIAL_POINT;
    player.point(ePOINT::SOCIALPOINT) = 50;
    openShop();
    tap(panel->toggleTab[ground]);
    tap(row(1));
    tap(panel->buttonDataBuy);
    agree();
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::SOCIALPOINT], 49);
}

TEST_F(EffectShopTest, ExtendsTheEffectThatWasPaidFor)
{
    // The records set no expiry date, so both effects count as expired and can be extended.
    for (const int32_t id : {fireflies, lotusDream})
        player.record.Effect[static_cast<size_t>(id)] = {.nSerial = 9000 + id, .nEffectID = id};
    user().Effect = player.record.Effect;
    player.point(ePOINT::RUBY) = 500;
    openShop();
    tap(panel->toggleTab[ground]);
    tap(panel->buttonDataExtension);
    // Holds the reply back while the other tab is selected. When it arrives, Fireflies is shown,
    // but the extension must go to Lotus Dream.
    service.lag = 1;
    agree();
    panel->toggleTab[body]->setValue(true);
    run(3);
    EXPECT_TRUE(IsActive(owned(lotusDream)));
    EXPECT_FALSE(IsActive(owned(fireflies)));
    EXPECT_EQ(panel->labelName->text(), "Fireflies");
    EXPECT_TRUE(panel->buttonDataExtension->isEnabled());
}

TEST_F(EffectShopTest, ResetsSeenBadgeForNextCharacter)
{
    player.record.Effect[0] = {.nSerial = 9000, .nEffectID = lotusDream};
    user().Effect = player.record.Effect;
    // Reads the result right after the call, so it relies on the callback running before
    // CheckBadgePath() returns.
    const auto hasNews = [] {
        bool has = false;
        InterShopEffect::CheckBadgePath([&](bool news) { has = news; });
        return has;
    };
    openShop();
    EXPECT_TRUE(hasNews()) << "an effect has expired";
    // Opening the tab marks its expired effects as seen, which clears the badge until another
    // effect expires.
    tap(panel->toggleTab[ground]);
    EXPECT_FALSE(hasNews());
    user().Effect[1] = {.nSerial = 9001, .nEffectID = fireflies};
    EXPECT_TRUE(hasNews()) << "another effect has expired";
    tap(panel->toggleTab[body]);
    EXPECT_FALSE(hasNews());
    // Leaving the game forgets what was seen. Both effects are still expired, so the badge comes
    // back.
    NGUIManager::instance()->UIGameExit(true);
    EXPECT_TRUE(hasNews());
}
