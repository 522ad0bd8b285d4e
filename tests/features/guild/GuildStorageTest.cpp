/*
 * Follows items from the guild shop into the guild storage and on to a member, through the
 * windows, and compares what these show with the server's records in the same process. The
 * constructor founds the guild and gives both players 150 MUNPAGOLD to spend. buy() or a direct
 * add on the server fills the storage, open() shows it, and handOut() goes as far as choosing the
 * receiver; the test itself then sends the share with OnClickReward. The calls to run() between
 * the steps let replies arrive and windows change, so checks come after them.
 */
#include "engine/Json.h"
#include "features/guild/InterGuild.h"
#include "features/guild/InterGuildShop.h"
#include "features/guild/InterGuildStorage.h"
#include "features/guild/UIGuildInfo.h"
#include "features/items/InterSubQuestMsg02.h"
#include "features/items/UIItemInfoNew.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Manor.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/GuildRows.h"
#include "WithGuild.h"

/// The guild storage and the guild shop. The player is the master. Mei is a member, and has her own client.
class GuildStorageTest : public WithGuild
{
protected:
    GuildStorageTest()
    {
        found({.mark = "Icon_GM_05"});
        player.point(ePOINT::MUNPAGOLD) = mei.point(ePOINT::MUNPAGOLD) = 150;
        player.tellCurrencies();
        know();
        run(1);
    }

    // Returns nullptr if the shop lists no item with this id. The tests dereference the result
    // directly, so the item must be in the list that is shown at that moment.
    static Ref<ShopGuildItem> goods(const Ref<UIGuildShop>& shop, uint32_t id)
    {
        for (const auto& row : shop->listShopGuildItem)
            if (row->tbl->dwID == id) return row;
        return nullptr;
    }
    // Buys through the confirmation popup. The first wait lets the popup appear, the second one
    // lets the reply arrive, so that callers can check points and limits right away.
    static void buy(const Ref<ShopGuildItem>& row)
    {
        row->OnBuy();
        run(0.5);
        Pilot::press("MessagePopup.buttonDatas1.button");
        run(1);
    }
    static Ref<UIGuildStorage> open()
    {
        Pilot::openWindow("GuildStorage");
        run(2);
        return window<InterGuildStorage>(NGType::GuildStorage)->uiGuildStorage;
    }
    static Ref<Button> buttonOf(const Ref<Component>& panel, const char* name)
    {
        return panel->object()->find(name)->get<Button>();
    }
    /// Starts to distribute the first item in the guild storage: chooses `count` pieces per receiver, and taps Mei in the list
    /// of members.
    static Ref<UIGuildStorageReward> handOut(const Ref<UIGuildStorage>& storage, const char* count)
    {
        const auto grid = storage->uiGuildStorageInventory;
        tap(grid->GetSlot(InterGuildStorage::items.begin()->first));
        run(0.5);
        tap(grid->uiItemInfo->buttons[0]);
        run(0.5);
        const auto amount = window<InterSubQuestMsg02>(NGType::SubQuestMsg02);
        // Stops as soon as the text equals `count`. The limit of ten taps keeps the test from
        // hanging if the number never gets there.
        for (int i = 0; i < 10 && amount->inputAmount->text() != count; ++i) tap(amount->btnPlus);
        tap(amount->btnSell);
        run(1);
        const auto reward = storage->uiGuildStorageReward;
        // The list offers both the master and Mei, so she has to be picked by name below.
        EXPECT_EQ(reward->listSort.size(), 2u);
        for (const auto& row : reward->uiReuseContainer->object()->getAllBelow<UIGuildStorageRewardMember>())
            if (row->munpaMember.nickname == "Mei") tap(buttonOf(row, "OnClick"));
        return reward;
    }
};

TEST_F(GuildStorageTest, MasterBuysAndDistributesItems)
{
    constexpr int32_t wine = 5401, wines = 59011, customer = 11002;
    Pilot::openWindow("GuildShop");
    run(1);
    const auto shop = window<InterGuildShop>(NGType::GuildShop)->uiGuildShop;
    EXPECT_FALSE(goods(shop, 59006)->button->isEnabled()); // needs a higher guild level
    buy(goods(shop, 59001));
    EXPECT_EQ(goods(shop, 59001)->labelLimit->text(), "Today 1 of 2");
    // 150 - 20 = 130. The second purchase leaves 110, and the item from the other sub tab takes
    // 100 more, which gives the 10 below.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 130);
    // The first purchase alone completes this quest. It has to be in QuestData already, as the
    // iterator is dereferenced without a check.
    EXPECT_EQ(std::ranges::find(user().QuestData, customer, &_QUEST_DATA::nQuestID)->eQuestState,
              eQUESTSTATE::QUESTSTATE_REWARD);
    buy(goods(shop, 59001));
    EXPECT_FALSE(goods(shop, 59001)->button->isEnabled());
    shop->dicSubTab[2]->setValue(true);
    run(0.5);
    buy(goods(shop, wines));
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 10);
    // Mei still has 150 points and the item cost the master 100, so it is not a lack of points
    // that makes the server refuse her.
    EXPECT_LT(
        client.ask<_PACKET_RESPONSE_BUY_MUNPA_ITEM>(_PACKET_REQUEST_BUY_MUNPA_ITEM{.nShopID = wines, .nCount = 1})
            ->nReturnCode,
        0);

    const auto storage = open();
    ASSERT_EQ(InterGuildStorage::items.size(), 1u);
    // This reference is kept to the end of the test. The counts of 6 and 4 below are read through
    // it, so the client has to update the same item and not replace it.
    const auto item = InterGuildStorage::items.begin()->second;
    EXPECT_EQ(item->nCount, 10);
    const auto reward = handOut(storage, "4");
    // The total comes first, then pieces per receiver times receivers: 4 pieces for 1 member.
    EXPECT_EQ(reward->labelGiveCount->text(), "4 (4x1)");
    tap(buttonOf(reward, "OnClickReward"));
    run(2);
    EXPECT_EQ(GetItemData_ItemCount(mei.record, wine), 4);
    EXPECT_EQ(item->nCount, 6);
    const auto& log = storage->uiGuildStorageLog->listMunpaStorageLog;
    ASSERT_EQ(log.size(), 2u);
    // The storage log has the newest entry first: the 4 pieces for Mei, then the 10 that were
    // bought. The log of the guild, checked below, has its newest entry at the back.
    EXPECT_EQ(log[0].nickname, "Mei");
    EXPECT_EQ(log[0].count, 4);
    EXPECT_EQ(log[1].count, 10);
    EXPECT_EQ(guild().log.back().type, +eMUNPA_LOG::MUNPA_LOG_GIFT);

    // With a full inventory, Mei gets her share by mail.
    for (_ITEM_DATA& place : mei.record.ItemData)
        place = {.nSerial = ++mei.record.nSerial, .nItemID = 2301, .nCount = 1};
    // Closes the window so that open() starts again from the inventory page.
    window<InterGuildStorage>(NGType::GuildStorage)->OnClose(false);
    tap(buttonOf(handOut(open(), "2"), "OnClickReward"));
    run(2);
    // 6 - 2 = 4: the share leaves the storage even though it goes out by mail.
    EXPECT_EQ(item->nCount, 4);
    EXPECT_EQ(mei.mails.back().itemid, wine);
    EXPECT_EQ(mei.mails.back().count, 2);
}

TEST_F(GuildStorageTest, ShowsItemsAfterReconnect)
{
    server::GuildStorage::of(service, guild())
        .add(player, 5401, 10, eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_SHOP);
    service.script<_PACKET_REQUEST_MUNPA_STORAGE_INFO>(server::drop());
    const auto storage = open();
    // The panel was fetched before the reconnect and is checked after it. The test does not open
    // the window again, so the window has to fill itself.
    ASSERT_TRUE(waitFor([this] { return player.isInZone && hasArrived(); }));
    run(6);
    ASSERT_EQ(InterGuildStorage::items.size(), 1u);
    EXPECT_TRUE(storage->uiGuildStorageInventory->GetSlot(InterGuildStorage::items.begin()->first));
    EXPECT_FALSE(storage->uiGuildStorageInventory->labelNoHave->isActive());
}

TEST_F(GuildStorageTest, OfflineMemberGetsShareUpToWeeklyLimit)
{
    constexpr int32_t wine = 5401;
    const auto add = [&](int32_t count) {
        server::GuildStorage::of(service, guild())
            .add(player, wine, count, eMUNPA_STORAGE_GET_STRING::eMUNPA_STORAGE_GET_STRING_SHOP);
    };
    add(10);
    guild().members[1].rewards = 49; // of 50 per week
    // Mei is offline from here on. Her record stays on the server, and the share has to reach it
    // there.
    service.disconnect(client.connection);
    const auto storage = open();
    const auto reward = handOut(storage, "3");
    // The lag makes the reply come after the window has closed. The share must still count, and
    // the reply must not open the window again.
    service.lag = 1;
    tap(buttonOf(reward, "OnClickReward"));
    window<InterGuildStorage>(NGType::GuildStorage)->OnClose(false);
    run(4);
    service.lag = 0;
    run(1);
    // With 49 of 50 used, a share of 3 pieces still goes through. The limit does not count pieces;
    // the next attempt below finds it reached.
    EXPECT_EQ(GetItemData_ItemCount(mei.record, wine), 3);
    EXPECT_FALSE(window<InterGuildStorage>(NGType::GuildStorage)->IsOpened());

    open();
    EXPECT_EQ(handOut(storage, "2")->labelGiveCount->text(), "0 (2x0)") << "weekly limit is reached";
    service.setNow(service.now() + TimeSpan::days(7));
    run(2);
    // The panel asks again by itself here, since the new week does not reach an open list without
    // a request.
    reward->RequestUpdateData();
    run(1);
    EXPECT_EQ(reward->listSort[1].rewardcount, 0);

    // Adds 79 times 999 pieces to the 7 that are left of the first 10, which fills the storage.
    for (int32_t i = 1; i < 80; ++i) add(999);
    PlainClient again(service);
    again.enter("Mei");
    EXPECT_EQ(again.ask<_PACKET_RESPONSE_BUY_MUNPA_ITEM>(_PACKET_REQUEST_BUY_MUNPA_ITEM{.nShopID = 59013, .nCount = 1})
                  ->nReturnCode,
              ErrorCode::ERROR_MUNPA_STORAGE_FULL);
    // A purchase that finds the storage full costs nothing.
    EXPECT_EQ(mei.point(ePOINT::MUNPAGOLD), 150);
}

TEST_F(GuildStorageTest, PurchaseLimitsResetIndependently)
{
    constexpr uint32_t oncePerAccount = 59004, twiceADay = 59001;
    player.point(ePOINT::GOLD) = 200;
    player.tellCurrencies();
    Pilot::openWindow("GuildShop");
    run(1);
    const auto shop = window<InterGuildShop>(NGType::GuildShop)->uiGuildShop;
    for (const uint32_t id : {oncePerAccount, twiceADay, twiceADay}) buy(goods(shop, id));
    run(2);
    for (const uint32_t id : {oncePerAccount, twiceADay}) EXPECT_FALSE(goods(shop, id)->button->isEnabled()) << id;
    EXPECT_TRUE(goods(shop, twiceADay)->labelButtonText->text().starts_with("Time left "));

    service.setNow(service.now() + TimeSpan::days(1));
    // The new day on the server is not enough: the shop goes by the server time that the client
    // knows.
    run(70); // the next heartbeat updates the server time
    EXPECT_FALSE(goods(shop, oncePerAccount)->button->isEnabled());
    ASSERT_TRUE(goods(shop, twiceADay)->button->isEnabled());
    buy(goods(shop, twiceADay));
    EXPECT_EQ(goods(shop, twiceADay)->labelLimit->text(), "Today 1 of 2");
    // 150 - 3 x 20 = 90: the item that is sold once per account took no MUNPAGOLD.
    EXPECT_EQ(user().nPoint[+ePOINT::MUNPAGOLD], 90);
}

TEST_F(GuildStorageTest, OpensAfterTimeoutWithoutReply)
{
    player.addExperience(20000); // unlocks the guild window
    service.script<_PACKET_REQUEST_MUNPA_STORAGE_INFO>(server::drop());
    const auto storage = NGUIManager::instance()->GetUI<InterGuildStorage>(NGType::GuildStorage, true);
    // Calls OnOpen() directly to watch the time between the request and the opening. The window
    // must stay closed after 1 second, and give up waiting within the next 6.
    storage->OnOpen();
    run(1);
    EXPECT_FALSE(storage->IsOpened());
    run(6);
    EXPECT_TRUE(storage->IsOpened());
    storage->OnClose(false);

    // A late reply updates the open window.
    server::GuildStorage::of(service, guild()).add(player, 5401, 10, {});
    // The lag is long enough for the window to open without data. It has to be open after 6
    // seconds and to show the item 3 seconds later.
    service.lag = 3.5;
    storage->OnOpen();
    run(6);
    ASSERT_TRUE(storage->IsOpened());
    run(3);
    EXPECT_EQ(storage->uiGuildStorage->uiGuildStorageInventory->object()->getAllBelow<IconSlot>().size(), 1u);
    EXPECT_EQ(storage->uiGuildStorage->uiGuildStorageLog->listMunpaStorageLog.size(), 1u);
    storage->OnClose(false);

    // The storage does not open if the guild window was closed before the reply.
    service.lag = 0;
    run(1);
    Pilot::openWindow("Guild");
    run(1);
    service.lag = 1;
    // The request is on its way when the guild window closes in the next line.
    tap(window<InterGuild>(NGType::Guild)->uiGuild->info->btnInven);
    window<InterGuild>(NGType::Guild)->OnClose(true); // as at a zone change or a death
    run(4);
    EXPECT_FALSE(storage->IsOpened());
}
