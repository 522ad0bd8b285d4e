/*
 * Covers what the client does by itself in the background: it renews the lists of friends and
 * wanted players, asks for fresh data at midnight, stores the auto-play choice and hides other
 * players. The tests script the web replies or set the server's clock, let time run and then read
 * the client's lists, settings and figures.
 */
#include "core/UserSetting.h"
#include "engine/Settings.h"
#include "features/social/PartyManager.h"
#include "InZone.h"
#include "net/protocol/packets/System.h"
#include "tables/rows/ZoneRows.h"

namespace
{
class PlayerListsTest : public InZone
{
protected:
    const Ref<GameData> game = GameData::Inst();
};
} // namespace

TEST_F(PlayerListsTest, RefreshesFriendsAndWantedPlayersPeriodically)
{
    game->_UserData->MunpaData.dwMunpaID = 7;
    // Of the three entries, only player 31 is a friend: 32 has state 0, and an ID of 0 never
    // counts.
    service.script(
        "loadfriend",
        server::send(R"({"returncode": 1, "friends": [{"playerid": 31, "state": 1}, {"playerid": 32, "state": 0},
                                {"playerid": 0, "state": 1}]})"));
    service.script("munpawantedplayers", server::send(R"({"returncode": {"players": [{"playerid": 41}]}})"));
    entities->StartCoroutines();
    run(0.3);
    EXPECT_EQ(service.last("loadfriend")["playerid"].toInt(), player.record.dwPlayerID);
    EXPECT_EQ(service.last("munpawantedplayers"), Json::object({{"munpaid", 7}, {"state", 1}}));
    EXPECT_TRUE(entities->IsInFriendList(31));
    EXPECT_FALSE(entities->IsInFriendList(32)) << "only a friend request";
    EXPECT_FALSE(entities->IsInFriendList(0));
    EXPECT_TRUE(entities->IsInMunpaEnemyList(41));

    service.script("loadfriend", server::drop());
    service.script("munpawantedplayers", server::drop());
    // The lists are requested again about every 300 seconds. The first lost reply changes nothing,
    // but after the second one, at about 600 seconds, both lists are empty.
    run(301);
    EXPECT_TRUE(entities->IsInFriendList(31) && entities->IsInMunpaEnemyList(41)) << "a lost reply keeps the last list";
    run(300);
    EXPECT_FALSE(entities->IsInFriendList(31) || entities->IsInMunpaEnemyList(41));

    entities->StartCoroutines(); // at the next login
    const int32_t played = game->_UserData->nPoint[+ePOINT::PLAYTIME];
    run(10);
    EXPECT_NEAR(game->_UserData->nPoint[+ePOINT::PLAYTIME] - played, 10, 1);
}

TEST_F(PlayerListsTest, RequestsTheRecordAtMidnight)
{
    // The clock reaches 23:59:55 after 7 seconds and 23:59:59 after 4 more, still without a
    // request. Another 2 seconds lead past midnight, and exactly one request follows.
    service.setNow(DateTime(2030, 1, 31, 23, 59, 48));
    run(7); // until the client has synchronised its clock
    const int before = service.count<_PACKET_REQUEST_REFRESH>();
    run(4);
    EXPECT_EQ(service.count<_PACKET_REQUEST_REFRESH>(), before);
    run(2);
    EXPECT_EQ(service.count<_PACKET_REQUEST_REFRESH>(), before + 1);
}

TEST_F(PlayerListsTest, SavesAutoPlayForEachCharacterAndDungeon)
{
    const auto stored = [] { return Settings::text("DungeonAutoKey"); };
    EXPECT_EQ(stored(), "[]");
    entities->SetDungeonAutoKey(false);
    EXPECT_EQ(stored(), "[]") << "not saved outside of dungeons";

    auto& zones = TableManager::instance()->mTableZone;
    // The row is copied, given a group and put back under its old key. With the group the zone
    // counts as a dungeon, and the choice is stored under group 5, not under the zone's ID.
    _TABLE_ZONE dungeon = *zones.Find(game->curZoneID);
    dungeon.dw_Group = 5;
    zones.Remove(static_cast<uint32_t>(dungeon.dwID));
    zones.Add(static_cast<uint32_t>(dungeon.dwID), std::move(dungeon));
    entities->SetDungeonAutoKey(true);
    // Another character gets an entry of its own. Its second choice replaces the first, so there
    // are two entries and not three.
    game->_UserData->dwPlayerID = 9;
    entities->SetDungeonAutoKey(true);
    entities->SetDungeonAutoKey(false);
    const std::string own = std::to_string(player.record.dwPlayerID);
    EXPECT_EQ(stored(),
              R"([{"_PlayerID":)" + own + R"(,"_ID":5,"_Value":true},{"_PlayerID":9,"_ID":5,"_Value":false}])");
}

TEST_F(PlayerListsTest, DistanceAndFilterHideOtherPlayers)
{
    PlainClient client(service);
    server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(figureOf(mei)); }));
    const auto figure = figureOf(mei);
    const auto stand = [&](float away) {
        figure->entityGO->setWorldPosition(entities->_MyChar->entityGO->worldPosition() + Vec3(0, 0, away));
    };
    auto& setting = GameData::userSetting;
    // The filter takes effect at once, whereas a change of distance or range needs a wait.
    const auto isShown = [&](int32_t filter) {
        setting.playerFilter = filter;
        setting.UpdatePlayerFilter();
        return figure->bVisible;
    };
    stand(10);
    for (const int32_t filter : {0, 6}) EXPECT_TRUE(isShown(filter)) << filter;
    for (const int32_t filter : {1, 2, 3, 4, 5, 7}) EXPECT_FALSE(isShown(filter)) << filter;

    const auto party = std::make_shared<_PARTY>();
    party->nPartyID = 1;
    // As a party member, Mei becomes visible under filters 2 and 4, which hid her as a stranger.
    // Filter 3 still hides her.
    party->PartyMember[2].PCInfo = *figure->info;
    PartyManager::instance()->_selfParty = party;
    for (const int32_t filter : {2, 4}) EXPECT_TRUE(isShown(filter)) << filter;
    EXPECT_FALSE(isShown(3));

    EXPECT_TRUE(isShown(0));
    stand(19); // beyond the setting's 16 metres
    // Distances are checked from time to time, and 3.1 seconds are enough for the next check.
    run(3.1);
    EXPECT_FALSE(figure->bVisible);
    setting.playerRange = 200;
    setting.UpdatePlayerRange();
    run(3.1);
    EXPECT_TRUE(figure->bVisible);
}
