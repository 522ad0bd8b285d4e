/*
 * Checks how the shared GameData object takes over a player's record, follows zones and points,
 * answers questions about guild rank, and loads settings and service data. The fixture creates a
 * new record for each test, but GameData knows it only after SetUserData; from then on both sides
 * use the same object, so a test can change the record directly and ask again. Settings pass
 * through a stored JSON text, which must be written before LoadUserSetting is called. Log lines
 * and the error report are compared as text.
 */
#include "player/GameData.h"
#include "../tables/MadeTables.h"
#include "core/UserSetting.h"
#include "device/Purchase.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "net/StartupServices.h"
#include "player/Items.h"
#include "player/UserItems.h"

namespace
{
class GameDataTest : public MadeTables
{
protected:
    GameDataTest()
    {
        // The error report is written below the data path and read back from there, so the path
        // must lie in the test's own folder.
        App::setDataPath(folder.path / "data");
        Time::setFrameStep(0.1);
        Frame::run();
    }
    void run(double seconds)
    {
        for (int i = std::lround(seconds * 10); i > 0; --i) Frame::run();
    }

    const Ref<GameData> game = GameData::Inst();
    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
};
} // namespace

TEST_F(GameDataTest, RemembersTheLastFieldZone)
{
    makeAndOpen("[tb_mobile_zone]\ndwID | dwZoneType | dwBattleModeType\n101 | 1 | 0\n102 | 1 | 1\n103 | 1 | 0\n"
                "201 | 4 | 3\n");
    // The previous zone changes only when a field zone, here type 1, is left. Going from 102 to
    // 201 stores 102, but going from 201 to 103 keeps 102, because 201 has type 4. Zone 999 has no
    // row: its rule is 0, and leaving it keeps 103. The 101 in the first step is the value before
    // any zone was set.
    const std::tuple<int, int, int> steps[] = {
        // next zone; expected: last field zone, and rule for fights between players
        {102, 101, 1},
        {201, 102, 3},
        {103, 102, 0},
        {999, 103, 0},
        {102, 103, 1}};
    for (auto [zone, previous, battle] : steps) {
        game->SetZoneID(zone);
        EXPECT_EQ(game->curZoneID, zone);
        EXPECT_EQ(game->preZoneID, previous);
        EXPECT_EQ(game->ZoneBattleType, battle);
    }
    // Zone 201 is no field zone, so the explicit call is ignored as well.
    game->SetPreZoneID(201);
    EXPECT_EQ(game->preZoneID, 103);
}

TEST_F(GameDataTest, CleansTheRecordWithoutInvalidatingHeldItems)
{
    // The items lie in slots 0, 7, 14, 21 and 28, with gaps that the cleaning has to close. Slot
    // 14 gets serial 12.
    for (int i = 0; i < 5; ++i) {
        user->ItemData[i * 7].nSerial = 10 + i;
        user->ItemData[i * 7].nItemID = 100 + i;
        user->ItemData[i * 7].nCount = 1;
    }
    const Held<_ITEM_DATA> held = user->ItemData.held(14);
    // The bytes are copied one by one, because assigning a literal would stop at the first null.
    // Cleaning removes the nulls and joins the rest, so "Hero", two nulls and "x" become "Herox".
    std::copy_n("Hero\0\0x", 7, user->szNickName.data());
    std::copy_n("A\0B", 3, user->MunpaData.szMark.data());
    std::copy_n("\0Cat", 4, user->HonorData.szPetName.data());
    game->SetUserData(user);

    EXPECT_EQ(user->szNickName, "Herox");
    EXPECT_EQ(user->MunpaData.szMark, "AB");
    EXPECT_EQ(user->HonorData.szPetName, "Cat");
    EXPECT_EQ(held->nSerial, 12);
    // Compares the objects and not their contents. The search ends only because the held object is
    // still one of the slots.
    int place = 0;
    while (user->ItemData.held(place) != held) ++place;
    EXPECT_LT(place, 5) << "items are moved to the front";
    // A write through the held pointer must show up in the slot, which proves that the item was
    // moved without being copied.
    held->nCount = 9;
    EXPECT_EQ(user->ItemData[place].nCount, 9);

    // The record received on the next day.
    const auto next = std::make_shared<_USER_DATA>(*user);
    next->ItemData[place].nCount = 7;
    next->PetData[3].nPetID = 5;
    // Picks an occupied slot other than the held one: slot 1 if `place` is 0, otherwise slot 0.
    const auto gone = user->ItemData.held(place == 0);
    next->ItemData[place == 0] = {};
    // Both records now name the same player, so the known object has to be kept and filled with
    // the new contents.
    next->dwPlayerID = user->dwPlayerID = 7;
    game->SetUserData(next);
    EXPECT_EQ(game->_UserData, user) << "the record was replaced, although windows refer to it";
    EXPECT_EQ(held->nCount, 7);
    EXPECT_EQ(GetItemData(*user, 12), held);
    EXPECT_EQ(gone->nSerial, 0);
    // Of the five items, the one cleared in the new record is gone.
    EXPECT_EQ(std::ranges::count_if(user->ItemData, IsValid), 4);
    EXPECT_EQ(user->PetData[3].nPetID, 5);

    game->SetUserData(nullptr);
    EXPECT_EQ(game->_UserData, nullptr);
}

TEST_F(GameDataTest, UpdatesPointsAndReportsChanges)
{
    game->SetUserData(user);
    std::vector<int> heard;
    const Callback<void(int32_t)> change = [&](int32_t by) { heard.push_back(by); };
    game->UpdatePoint(ePOINT::GOLD, 50, change);
    // Setting the same value again is no change and must not be reported. The third call does
    // change the value, but has no callback.
    game->UpdatePoint(ePOINT::GOLD, 50, change);
    game->UpdatePoint(ePOINT::GOLD, 20);
    EXPECT_EQ(heard, (std::vector{50}));

    _REWARD_DATA reward;
    // Type and amount are packed into one number: 5 more of point type 7, gold, gives 7005.
    const Callback<void(ePOINT, int32_t)> given = [&](ePOINT type, int32_t by) { heard.push_back(+type * 1000 + by); };
    // The reward is still empty, so nothing may be reported.
    game->UpdatePointAdd(reward, given);
    reward.nPoint[+ePOINT::GOLD] = 5;
    reward.nPoint[+ePOINT::RUBY] = 2'147'483'647;
    user->nPoint[+ePOINT::RUBY] = 1;
    // Ruby would go from 1 past the largest 32-bit value and must stop there. Gold goes from 20 to
    // 25.
    game->UpdatePointAdd(reward);
    // With ruby back at 0, the next call reports gold alone and raises it to 30.
    reward.nPoint[+ePOINT::RUBY] = 0;
    game->UpdatePointAdd(reward, given);
    EXPECT_EQ(heard, (std::vector{50, 7005}));
    EXPECT_EQ(user->nPoint[+ePOINT::GOLD], 30);
    EXPECT_EQ(user->nPoint[+ePOINT::RUBY], 2'147'483'647) << "the addition overflowed";
}

TEST_F(GameDataTest, ChecksGuildMembershipAndRank)
{
    using enum eMUNPAGRADE;
    // No record is set yet, and the question must still be answered.
    EXPECT_FALSE(game->bIsMunpaMember());
    game->SetUserData(user);
    EXPECT_FALSE(game->bIsMunpaMember());
    user->MunpaData.dwMunpaID = 7;
    // A guild ID alone makes no member: someone awaiting admission has one too, but counts neither
    // as member nor as manager.
    for (auto [grade, member, manager] : {std::tuple(eMUNPAGRADE_AWAITER, false, false),
                                          {eMUNPAGRADE_NORMAL, true, false},
                                          {eMUNPAGRADE_SENIOR, true, true},
                                          {eMUNPAGRADE_MASTER, true, true}})
    {
        user->MunpaMemberData.eMunpaGrade = grade;
        EXPECT_EQ(game->bIsMunpaMember(), member);
        EXPECT_EQ(game->bIsGuildManager(), manager);
        EXPECT_TRUE(game->bIsGuildGrade(grade));
    }
    // The player's own guild is 7, so only the other ID gives true.
    EXPECT_FALSE(game->bIsGuildWatch(7));
    EXPECT_TRUE(game->bIsGuildWatch(8));
}

TEST_F(GameDataTest, LoadsIncompleteAndBrokenSettings)
{
    GameData::LoadUserSetting();
    EXPECT_EQ(GameData::userSetting.mainVolume, 60);
    const Json stored = Json::parse(Settings::text("UserSetting"));
    EXPECT_EQ(stored.size(), 31u) << "defaults are saved at once";

    // Keys that are absent get their defaults, and unknown keys are skipped.
    Settings::setText("UserSetting", R"({"quality": 1, "touchMove": true, "unknown": 5})");
    GameData::LoadUserSetting();
    // Copies the loaded settings into the fields of the game object.
    game->StartSetUserSetting();
    EXPECT_EQ(game->usersetQuality, 1);
    EXPECT_TRUE(GameData::userSetting.touchMove);
    EXPECT_FALSE(GameData::userSetting.autoSummon) << "missing in the data of earlier clients";

    // Cut off, null, of the wrong kind, or with a value of the wrong type: none of these may
    // change the settings loaded before, so quality stays 1 and doesn't become 2.
    for (const char* broken : {"{\"quality\": 2", "null", "[]", R"({"quality": {}})"}) {
        Settings::setText("UserSetting", broken);
        GameData::LoadUserSetting();
        EXPECT_EQ(GameData::userSetting.quality, 1) << broken;
    }
    GameData::SetMainServerId(12);
    EXPECT_EQ(GameData::mainServerId(), 12);
    game->SetGameServer({.name = "", .gameaddr = "", .webaddr = "10.0.0.3", .webport = 82});
    EXPECT_EQ(Leaderboard::instance()->GetUrl(), "http://10.0.0.3:82/users/");
}

TEST_F(GameDataTest, PotionsDefaultToTheStrongest)
{
    Settings::setText("UserSetting",
                      R"({"autoPotionHPType": 0, "autoPotionMPType": 0})"); // the default of earlier clients
    GameData::LoadUserSetting();
    EXPECT_EQ(GameData::userSetting.autoPotionHPType, 1);
    EXPECT_EQ(GameData::userSetting.autoPotionMPType, 1);
    // A 0 chosen and saved by this client must survive, while the 0 in the older text above became
    // 1. Loading therefore can't decide by the value alone.
    GameData::userSetting.autoPotionHPType = 0;
    GameData::SaveUserSetting();
    GameData::LoadUserSetting();
    EXPECT_EQ(GameData::userSetting.autoPotionHPType, 0);
}

TEST_F(GameDataTest, LogsVersionAndServiceAddresses)
{
    std::string logged;
    Object listener;
    // Only the last message is kept, so SetAppInfo has to write its lines as one message.
    Log::subscribe({&listener, [&](const std::string& text, const std::string&, Log::Type) { logged = text; }});
    game->SetAppInfo();
    EXPECT_EQ(logged, "[startup url] " + StartupServices::GetStartupUrl());
    // Without service data there is no version, and the log holds just the startup address.
    EXPECT_EQ(game->szVersion, "");

    StartupServices::Services services;
    // The entry is made for the current market so that it gets selected. The last part of its
    // address, 77, ends up in the version "Ver.1.0.52-77".
    services.defaults = {{.store = +Purchase::GetMarkeType(),
                          .version = "",
                          .url = "http://host/data/77",
                          .appUrl = "",
                          .servers = {{.id = 1, .name = ""}, {.id = 2, .name = ""}},
                          .external = "ab12",
                          .flag = {1, 0, 0, 1}}};
    // Only server 2 gets an address, so the logged one proves that the main server ID was used.
    services.defaults[0].servers[1].points = {{"10.0.0.2", 81}};
    // DataParse expects the services as BSON compressed with gzip.
    const auto bson = ::toJson(services).bson();
    ASSERT_TRUE(
        StartupServices::instance()->DataParse(gzip({reinterpret_cast<const char*>(bson.data()), bson.size()})));
    GameData::SetMainServerId(2);
    game->SetAppInfo();
    EXPECT_EQ(game->szVersion, "Ver.1.0.52-77");
    EXPECT_EQ(logged, "[startup url] " + StartupServices::GetStartupUrl() +
                          "\r\n[Version] Ver.1.0.52-77\r\n[Server] http://10.0.0.2:81/\r\n[Market] MARKETTYPE_PLAYSTORE"
                          "\r\n[Flags] STORE=1, POPUP=0, NOTICE=0, COUPON=1, SANDBOX=0"
                          "\r\n[patch url] http://host/data/77\r\n[External] ab12");
}

TEST_F(GameDataTest, ErrorReportOmitsSecrets)
{
    // The time is given as local time and converted, so the file name below is the same in every
    // time zone.
    Time::setUtcNow(DateTime(2026, 5, 6, 7, 8, 9).toUniversal());
    game->szVersion = "Ver.1-2";
    game->szOTP = "secret";
    game->SetUserData(user);
    user->szNickName = "Hero";
    const _MONSTER_BOOK_DATA packet{5, 1, 2};
    EXPECT_EQ(GameData::LogPacket(packet), "_MONSTER_BOOK_DATA\r\n{\"nMonsterID\":5,\"nLevel\":1,\"nCount\":2}");
    GameData::ErrorWrite();
    const std::string report = readFile(App::dataPath() / "ErrorLog_20260506070809.txt");
    // The position after the second line break is the start of the third line, where the packet
    // section must begin.
    EXPECT_EQ(report.find("--- packetLog\n_MONSTER_BOOK_DATA\r\n{"), report.find('\n', report.find('\n') + 1) + 1);
    EXPECT_NE(report.find("\nVer.1-2\n--- userdata\n{"), report.npos);
    EXPECT_NE(report.find("\"Hero\""), report.npos);
    EXPECT_EQ(report.find("secret"), report.npos);
    EXPECT_EQ(report.substr(report.rfind("---")), "---00:00:00\n");
}
