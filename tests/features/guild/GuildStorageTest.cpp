#include "../../world/InZone.h"
#include "engine/Json.h"
#include "features/guild/InterGuildShop.h"
#include "features/guild/InterGuildStorage.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "player/UserItems.h"
#include "server/Guilds.h"
#include "tables/rows/GuildRows.h"

using enum eMUNPAGRADE;

/// The player leads a guild; Mei, at a client of her own, is in it.
class GuildStorageTest : public WithMei
{
protected:
    GuildStorageTest()
    {
        MessageBox::Inst();
        server::Guilds& guilds = server::Guilds::of(service);
        guilds.guilds.push_back({.id = ++guilds.last,
                                 .name = "Cranes",
                                 .mark = "Icon_GM_05",
                                 .members = {{.player = player.record.dwPlayerID, .grade = eMUNPAGRADE_MASTER},
                                             {.player = mei.record.dwPlayerID, .grade = eMUNPAGRADE_NORMAL}}});
        server::showGuild(service, guilds.guilds.back());
        player.point(ePOINT::MUNPAGOLD) = mei.point(ePOINT::MUNPAGOLD) = 150;
        player.tellCurrencies();
        user().MunpaData = player.record.MunpaData;
        user().MunpaMemberData = player.record.MunpaMemberData;
        run(1);
    }

    static Ref<ShopGuildItem> goods(const Ref<UIGuildShop>& shop, uint32_t id)
    {
        for (const auto& row : shop->listShopGuildItem)
            if (row->tbl->dwID == id) return row;
        return nullptr;
    }
    static void buy(const Ref<ShopGuildItem>& row)
    {
        row->OnBuy();
        run(0.5);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(1);
    }
};

TEST_F(GuildStorageTest, TheMasterBuysForAllAndHandsItOut)
{
    constexpr int32_t wine = 5401, wines = 59011;
    Pilot::openWindow("GuildShop");
    run(1);
    const auto shop = window<InterGuildShop>(NGType::GuildShop)->uiGuildShop;
    EXPECT_FALSE(goods(shop, 59006)->button->isEnabled()); // for a higher level
    buy(goods(shop, 59001));
    EXPECT_EQ(goods(shop, 59001)->labelLimit->text(), "Today 1 of 2");
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 130);
    buy(goods(shop, 59001));
    EXPECT_FALSE(goods(shop, 59001)->button->isEnabled());
    shop->dicSubTab[2]->setValue(true);
    run(0.5);
    buy(goods(shop, wines));
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 10);
    EXPECT_LT(
        client.ask<_PACKET_RESPONSE_BUY_MUNPA_ITEM>(_PACKET_REQUEST_BUY_MUNPA_ITEM{.nShopID = wines, .nCount = 1})
            ->nReturnCode,
        0);

    Pilot::openWindow("GuildStorage");
    run(2);
    const auto storage = window<InterGuildStorage>(NGType::GuildStorage)->uiGuildStorage;
    ASSERT_EQ(InterGuildStorage::items.size(), 1u);
    const auto item = InterGuildStorage::items.begin()->second;
    EXPECT_EQ(item->nCount, 10);
    const auto reward = storage->uiGuildStorageReward;
    const auto grid = storage->uiGuildStorageInventory;
    run(15); // potions cool after the login
    tap(grid->GetSlot(item->nSerial));
    run(0.5);
    tap(grid->uiItemInfo->buttons[0]);
    run(0.5);
    const auto amount = window<InterSubQuestMsg02>(NGType::SubQuestMsg02);
    for (int i = 0; i < 10 && amount->inputAmount->text() != "4"; ++i) tap(amount->btnPlus);
    tap(amount->btnSell);
    run(1);
    ASSERT_EQ(reward->listSort.size(), 2u);
    for (const auto& row : reward->uiReuseContainer->object()->getAllBelow<UIGuildStorageRewardMember>())
        if (row->munpaMember.nickname == "Mei") row->OnClick();
    EXPECT_EQ(reward->labelGiveCount->text(), "4 (4x1)");
    reward->OnClickReward();
    run(2);
    EXPECT_EQ(GetItemData_ItemCount(mei.record, wine), 4);
    EXPECT_EQ(item->nCount, 6);
    const auto& log = storage->uiGuildStorageLog->listMunpaStorageLog;
    ASSERT_EQ(log.size(), 2u);
    EXPECT_EQ(log[0].nickname, "Mei");
    EXPECT_EQ(log[0].count, 4);
    EXPECT_EQ(log[1].count, 10);
}
