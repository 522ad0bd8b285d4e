/*
 * Sends server notifications to a logged-in client and checks what they change in the player's
 * record. A notification may be applied some frames after it arrives, so many tests run for half a
 * second before they look. Several tests hold a slot of the record from the start, which shows
 * that it is updated in place. Others send data for unknown ids, other players or a missing
 * record, which must be ignored.
 */
#include "GameServer.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/Creatures.h"
#include "player/User.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
/// Fixture for notifications from the server.
class NewsTest : public GameServer
{
protected:
    NewsTest()
    {
        NGUIManager::LoadManager();
        run(0.5);
        packets.AddPreBroadcastPck();
        packets.AddBroadcastPck();
        // The player's own id. Notifications below use 7 for this player and 8 for another.
        game->SequenceID = 7;
    }
};
} // namespace

TEST_F(NewsTest, AddsRewardsToTheRecord)
{
    user().nPoint[+ePOINT::LUCKYCOIN] = 10;
    user().nBuySlot.fill(250);
    user().ItemData[0] = {.nSerial = 1, .nItemID = 90, .nCount = 4};
    // Points at the slot itself, so the checks below fail if the item is replaced by a new object
    // and not updated.
    const auto held = user().ItemData.held(0);

    _PACKET_BROADCAST_PLAYER_REWARD reward;
    reward.nExp = 1234;
    reward.nGold = 500;
    auto& items = reward.RewardData.ItemData;
    // Item 82 is credited as lucky coins: 10 + 3 + 2 = 15. The empty items[2] ends the list, so
    // the 7 in items[3] must not be added.
    items[0] = {.nSerial = 5, .nItemID = 82, .nCount = 3};
    items[1] = {.nSerial = 6, .nItemID = 82, .nCount = 2};
    items[3] = {.nSerial = 7, .nItemID = 82, .nCount = 7}; // after the end of the list
    say(reward);
    run(0.5);
    EXPECT_EQ(user().llExp, 1234);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 500);
    EXPECT_EQ(user().nPoint[+ePOINT::LUCKYCOIN], 15);

    reward.RewardData.ItemData = {};
    // The count is the new total, not an addition: serial 1 goes from 4 to 6. The history keeps
    // the earlier 4.
    items[0] = {.nSerial = 1, .nItemID = 90, .nCount = 6};
    say(reward);
    run(0.5);
    EXPECT_EQ(held->nCount, 6);
    EXPECT_EQ(game->tempInvenHistory[1], 4);

    // The count stays 6, so comparing counts alone would miss this change.
    items[0].dtExpireTime = {20300101, 120000}; // only the expiry time changes
    say(reward);
    run(0.5);
    EXPECT_EQ(held->dtExpireTime.nDate, 20300101);
}

TEST_F(NewsTest, EarlierNotificationDoesNotOverwriteALaterOne)
{
    user().nBuySlot.fill(250);
    _PACKET_BROADCAST_ITEM_PACK_RESULT pack;
    pack.RecieveItemData[0] = {.nSerial = 1, .nItemID = 90, .nCount = 4};
    pack.nPoint[+ePOINT::GOLD] = 5;
    _PACKET_SEND_INVENTORY_INFO bag;
    bag.ItemData[0] = {.nSerial = 1, .nItemID = 90, .nCount = 3}; // one is already used up
    _PACKET_BROADCAST_PLAYER_EXP shared{.llExp = 150};
    shared.nPoint[+ePOINT::GOLD] = 10;

    // All five arrive before a frame runs, and the latest value must win wherever they overlap.
    // The experience ends at the total of 150, not at 250 with the reward's 100 added afterwards.
    // The gold ends at 15, and the item count at the bag's 3, not the pack's 4.
    sayAtOnce(_PACKET_BROADCAST_PLAYER_REWARD{.nExp = 100, .nGold = 10});
    sayAtOnce(shared);
    sayAtOnce(pack);
    sayAtOnce(bag);
    sayAtOnce(_PACKET_SEND_GOLD_INFO{.nGold = 15});
    run(0.5);
    EXPECT_EQ(user().llExp, 150);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], 15);
    EXPECT_EQ(user().ItemData[0].nCount, 3);
}

TEST_F(NewsTest, RefusedRefreshKeepsTheRecord)
{
    user().nPoint[+ePOINT::GOLD] = 500;
    // The reply carries an empty record with 0 gold, so applying it by mistake would show. Code 1
    // has to come last, because it wipes the 500 that the refusals must keep.
    for (int32_t code : {-6, 0, 1}) {
        packets.Send_ReqRefresh();
        const auto reply = std::make_unique<_PACKET_RESPONSE_REFRESH>();
        reply->nReturnCode = code;
        say(*reply);
        EXPECT_EQ(user().nPoint[+ePOINT::GOLD], code > 0 ? 0 : 500) << code;
    }
}

TEST_F(NewsTest, SkillBookTriggersTheBadgeCheckOfSkills)
{
    makeAndOpen("[tb_mobile_item]\ndwID | dwItemType\n7 | ITEMTYPE_SKILLBOOK\n8 | ITEMTYPE_POTION_HP\n");
    EntityMyself own; // without a character, the list is locked
    own.info = std::make_shared<_CREATURE_PC>();
    EntityMgr::instance()->_MyChar = &own;
    user().nBuySlot.fill(250);
    const auto badges = BadgeManager::instance();
    const auto badge = GameObject::create("badge")->add<BadgeItem>();
    badge->object()->add<Sprite>();
    badge->badgeType = BadgeItem::BadgeType::Path;
    badge->listPath = {"SkillList"};
    badges->SetBadgePath(badge->object());

    // The badge check runs, and finds no skill to learn.
    const auto isLookedAt = [&](const _ITEM_DATA& item) {
        // Lights the badge first. Since there is no skill to learn, a check turns it off again, so
        // a disabled sprite proves that the check ran.
        badges->ShowBadgePath(NGType::SkillList, true);
        _PACKET_BROADCAST_PLAYER_REWARD reward;
        reward.RewardData.ItemData[0] = item;
        say(reward);
        run(0.5);
        return !badge->object()->get<Sprite>()->isEnabled();
    };
    // A potion must not start the check. A skill book does, both as a new item and when the count
    // of an owned stack grows from 1 to 2.
    EXPECT_FALSE(isLookedAt({.nSerial = 1, .nItemID = 8, .nCount = 1}));
    EXPECT_TRUE(isLookedAt({.nSerial = 2, .nItemID = 7, .nCount = 1})) << "the first skill book";
    EXPECT_TRUE(isLookedAt({.nSerial = 2, .nItemID = 7, .nCount = 2}));
}

TEST_F(NewsTest, IgnoresNotificationsForUnknownRecords)
{
    EntityMyself own; // without a character record
    EntityMgr::instance()->_MyChar = &own;
    _PACKET_BROADCAST_PLAYER_LEVEL level;
    level.nCreatureID = 7;
    level.nLevel = 3;
    say(level);
    // The level is stored in the user's record even though the character has no record to update.
    EXPECT_EQ(user().nPoint[+ePOINT::LEVEL], 3);

    user().TitleData[0] = {.nTitleID = 3};
    user().TitleData[2] = {.nTitleID = 5}; // after an empty slot
    // The search for a title ends at the first empty slot. Title 3 is found, but title 5 behind
    // the gap keeps its state.
    for (int32_t title : {3, 5}) {
        _PACKET_BROADCAST_TITLE_STATE_UPDATE news;
        news.TitleData = {.nTitleID = title, .eTitleState = eTITLE_STATE::eTITLE_STATE_SELECT};
        say(news);
    }
    EXPECT_EQ(user().TitleData[0].eTitleState, eTITLE_STATE::eTITLE_STATE_SELECT);
    EXPECT_EQ(user().TitleData[2].eTitleState, eTITLE_STATE{});

    // Books 50 and -1 and entry 20 are out of range and must be skipped without writing. Book 49
    // with entry 19 is the last valid pair.
    for (auto [book, entry] : {std::pair(50, 0), {-1, 0}, {0, 20}, {49, 19}}) {
        _PACKET_RESPONSE_MONSTER_BOOK_INFO news;
        news.nBookIndex = book;
        news.nBookDataIndex = entry;
        news.BookData.nMonsterID = 8;
        say(news);
    }
    EXPECT_EQ(user().MonsterBook[49].MonsterBookData[19].nMonsterID, 8);

    // The effects for player 8 must leave the deck alone. The same packet for player 7 then fills
    // it.
    for (int32_t player : {8, 7}) {
        _PACKET_BROADCAST_UPDATE_EFFECT news;
        news.nSequenceID = player;
        news.nPreset = 1;
        news.EffectData[0].nSerial = 4;
        say(news);
        EXPECT_EQ(user().DeckData[1].nEquipEffect[0], player == 7 ? 4 : 0);
    }
}

TEST_F(NewsTest, SeriesOfPacksEndsWithoutChoicesOrConnection)
{
    // The table knows only class 1, so the choice list for class 99 has nothing to offer.
    makeAndOpen("[tb_mobile_item_pack_class_02]\ndwID | dwCount\n1 | 1\n");
    // Hanging up comes last because it leaves the test without a connection.
    const std::function<void()> ends[] = {
        [&] { say(_PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST{.nPackClass2ID = 99}); },
        [&] { hangUp(); },
    };
    for (const auto& end : ends) {
        int packs = 0;
        bool done = false;
        const auto open = [&](const Action& onReply) {
            ++packs;
            // Hold keeps the series waiting after the reply, so done stays false for the whole
            // second. Either ending must finish the series without opening a second pack.
            PacketDispatcher::repeatState = PacketDispatcher::RepeatState::Hold;
            onReply();
        };
        game->startTask(PacketDispatcher::Repeat(3, open, [&] { done = true; }));
        run(1);
        EXPECT_FALSE(done);
        end();
        run(0.5);
        EXPECT_TRUE(done);
        EXPECT_EQ(packs, 1);
    }
}

TEST_F(NewsTest, DungeonRecordIsUpdatedInPlace)
{
    user().DungeonData[0] = {.nDungeonID = 301, .nClearCount = 1};
    const auto held = user().DungeonData.held(0);
    auto news = std::make_unique<_PACKET_BROADCAST_DUNGEON_INFO>();
    // The dungeon is in slot 4 here but in slot 0 of the record, so it has to be matched by its
    // id.
    news->DungeonData[4] = {.nDungeonID = 301, .nClearCount = 2};
    say(*news);
    EXPECT_EQ(held->nClearCount, 2);
}

TEST_F(NewsTest, TutorialFollowsTheServersProgress)
{
    user().nTutorial[0] = 1;
    packets.Send_ReqTutorial({}, 3, 1);
    hangUp();
    frame();
    EXPECT_EQ(user().nTutorial[0], 1); // a lost reply does not change the progress

    connect();
    _PACKET_RESPONSE_TUTORIAL reply;
    // Even a refusal carries the server's progress, which replaces the whole list: step 0 falls
    // back to 0 and step 3 becomes 1.
    reply.nReturnCode = -6;
    reply.nTutorial[3] = 1;
    say(reply);
    EXPECT_EQ(user().nTutorial[0], 0);
    EXPECT_EQ(user().nTutorial[3], 1);

    // The service may send this before the reply to the login, which contains the record.
    game->SetUserData(nullptr);
    // There is no record now, so the first reply must not be written through the null pointer.
    // login() then supplies an empty record, and the same reply can update it.
    packets.startLogin();
    say(reply);
    login();
    say(reply);
    EXPECT_EQ(user().nTutorial[3], 1);
}
