/*
 * Tests who may enter a game service and what its host can do about it: limits on new accounts,
 * bans, keeping strangers out, and listing, removing and restoring characters. Most tests send web
 * requests with a chosen sender address, then run host commands directly on the service in the
 * same process, and check return codes and the service's state. Where data must survive a restart,
 * the test saves, copies the data folder and opens a second service on the copy. One test sends
 * commands through the socket instead, which the service must poll while the sender waits.
 */
#include "server/accounts/AccessControl.h"
#include "../server/LinAndMei.h"
#include "engine/Files.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "player/UserItems.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/HostCommands.h"
#include "server/accounts/NamedSignIns.h"
#include "server/features/arena/TeamArena.h"
#include "server/SharedState.h"
#include "server/world/Parties.h"
#include "tables/SqliteDatabase.h"

#include <csignal>
#include <fstream>
#include <future>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace server
{
namespace
{
// The tests choose the sender's address themselves, so that one process can play several
// households. An empty address stands for a player without a known one, as behind a tunnel.
class AccessControlTest : public LinAndMei
{
protected:
    /// Sends a web request from the address `from`.
    Json ask(const std::string& from, const std::string& action, Json::Members body, const std::string& cookie = "")
    {
        return Json::parse(service
                               .answer({.path = "/users/" + action,
                                        .host = "",
                                        .body = Json::object(std::move(body)).text(),
                                        .cookie = cookie,
                                        .from = from})
                               .body);
    }
    // The first sign-in with a name creates its account. A return code of 1 means success.
    Json signIn(const std::string& from, const std::string& name)
    {
        return ask(from, "login", {{"authtype", +AuthType::Device}, {"account", name}});
    }
    /// Signs in, and logs in to the game with the account's character, which is created if necessary. Returns the return code
    /// of the game login.
    int32_t play(const std::string& from, const std::string& name)
    {
        // Only the code of the game login is returned. Where the sign-in itself is expected to
        // fail, tests call signIn() instead.
        const Json login = signIn(from, name);
        const auto account = static_cast<int32_t>(login["accountid"].toInt());
        if (service.players(account).empty()) service.addPlayer(account, name);
        return PlainClient(service)
            .ask<_PACKET_RESPONSE_LOGIN>(_PACKET_REQUEST_LOGIN{
                .dwPlayerID = service.players(account)[0]->record.dwPlayerID, .szOTP = login["otp"].toText()})
            ->nReturnCode;
    }
    // Runs the command at once, without the socket. A command that fails throws
    // std::runtime_error.
    std::string tell(const std::string& option, const std::string& name = "")
    {
        return HostCommand{option, name}.run(service);
    }
};
} // namespace

TEST_F(AccessControlTest, LimitsNewAccountsPerNetwork)
{
    const std::string school = "1.2.3.4";
    // Equals the limit of one network: pupils 0 to 299 are accepted, and the next one is refused.
    constexpr int32_t pupils = 300;
    // Gets the account directly from the service, not by a sign-in, so that the limit on new
    // characters is tested apart from that on sign-ins.
    const auto makeCharacter = [&](const std::string& from, int32_t number) {
        const int32_t account = service.accounts->of(AuthType::Device, "pupil" + std::to_string(number));
        return ask(from, "registplayer",
                   {{"accountid", account},
                    {"nickname", "P" + std::to_string(number)},
                    {"class", 1},
                    {"faction", 1},
                    {"gender", 1}},
                   service.accounts->sessionOf(account))["returncode"]
            .toInt();
    };
    for (int32_t i = 0; i < pupils; ++i) {
        ASSERT_EQ(signIn(school, "pupil" + std::to_string(i))["returncode"].toInt(), 1) << i;
        ASSERT_EQ(makeCharacter(school, i), 1) << i;
    }
    const size_t all = service.everybody().size();
    EXPECT_EQ(signIn(school, "one more")["returncode"].toInt(), ErrorCode::ERROR_NEED_TIME);
    // This pupil has the number 300 and never signed in. The refusal therefore comes from the
    // limit on characters.
    EXPECT_EQ(makeCharacter(school, pupils), ErrorCode::ERROR_NEED_TIME);
    EXPECT_EQ(service.everybody().size(), all);
    EXPECT_EQ(signIn(school, "pupil7")["returncode"].toInt(), 1) << "known accounts are not limited";
    EXPECT_EQ(signIn("5.6.7.8", "somebody else")["returncode"].toInt(), 1);
    EXPECT_EQ(makeCharacter("5.6.7.8", pupils), 1);
    Time::advance(3600);
    EXPECT_EQ(signIn(school, "one more")["returncode"].toInt(), 1);

    // Players that come through a tunnel have no address, and share a limit that recovers faster.
    const std::string tunnel;
    // Counts the strangers accepted before the first refusal. The bound of 1000 ends the loop even
    // if there is no limit.
    int32_t came = 0;
    while (came < 1000 && signIn(tunnel, "stranger" + std::to_string(came))["returncode"].toInt() == 1) ++came;
    // Together with the next line, allows 291 to 300 strangers.
    EXPECT_LE(came, pupils);
    EXPECT_GT(came, pupils - 10);
    EXPECT_EQ(signIn(tunnel, "stranger7")["returncode"].toInt(), 1) << "known accounts are not limited";
    // Half a minute is enough here, whereas the test lets an hour pass for the school.
    Time::advance(31);
    EXPECT_EQ(signIn(tunnel, "a friend")["returncode"].toInt(), 1);

    // Moving a sign-in between two accounts is limited, too, as each move saves all data.
    const std::array his{service.accounts->of(AuthType::Device, "his"),
                         service.accounts->of(AuthType::Device, "his too")};
    // Also selects the target: even numbers move the sign-in to the first account, odd ones to the
    // second. Each request is therefore a real move, and the first one links the sign-in.
    int32_t moves = 0;
    const auto move = [&] {
        const int32_t to = his.at(moves % 2);
        return ask("7.7.7.7", "auth", {{"accountid", to}, {"authtype", +AuthType::Google}, {"account", "moved"}},
                   service.accounts->sessionOf(to))["returncode"]
            .toInt();
    };
    while (moves < 1000 && move() == 1) ++moves;
    EXPECT_EQ(moves, pupils);

    // The address is new, so that the refusal is due to the length of the name and not to a limit.
    EXPECT_EQ(signIn("9.9.9.9", std::string(100'000, 'x'))["returncode"].toInt(), ErrorCode::ERROR_CONDITION);
}

TEST_F(AccessControlTest, BannedPlayerCannotReturnWithANewAccount)
{
    const std::string home = "1.2.3.4";
    ASSERT_EQ(play(home, "Rude"), 1);
    ASSERT_EQ(play(home, "Brother"), 1);
    // This client is in the game when the ban comes, which must close its connection. It still has
    // its session, with which the test then tries web requests.
    PlainClient his(service);
    his.enter("Rude");
    tell("--keep-out", "Rude");
    EXPECT_FALSE(his.isOpen);
    EXPECT_EQ(his.web("loadotherplayer", {{"playerid", lin.record.dwPlayerID}})["returncode"].toInt(),
              ErrorCode::ERROR_CONDITION);

    EXPECT_EQ(play(home, "Rude"), ErrorCode::ERROR_LOGIN_BLOCK);
    // This account is made after the ban, at the banned player's address.
    EXPECT_EQ(play(home, "Again"), ErrorCode::ERROR_LOGIN_BLOCK);
    EXPECT_EQ(play(home, "Brother"), 1) << "accounts from before the ban can sign in";
    EXPECT_EQ(play("5.6.7.8", "Hua"), 1);

    // New characters would show their names to others.
    EXPECT_EQ(his.createCharacter(service.player("Rude")->account, "Bad Word"), ErrorCode::ERROR_LOGIN_BLOCK);
    // The name is searched with its quotes, so that a longer name that contains it does not count.
    const auto isSuggested = [&](const std::string& name) {
        const Json found = linsClient.web("findfriend", {{"playerid", lin.record.dwPlayerID}, {"nickname", name}});
        return found.text().find('"' + name + '"') != std::string::npos;
    };
    EXPECT_FALSE(isSuggested("Rude"));
    EXPECT_TRUE(isSuggested("Brother"));

    // Lifts the ban of the address as well: "Again", refused above, and the new "Cousin" can play.
    tell("--let-in", "Rude");
    EXPECT_TRUE(isSuggested("Rude"));
    for (const char* name : {"Rude", "Again", "Cousin"}) EXPECT_EQ(play(home, name), 1) << name;

    // After a week, the address may belong to another household.
    tell("--keep-out", "Rude");
    // Eight days are past the week for which an address is blocked. The ban of the account itself
    // has no such end.
    Time::advance(8 * 86400.0);
    EXPECT_EQ(play(home, "Stranger"), 1);
    EXPECT_EQ(play(home, "Rude"), ErrorCode::ERROR_LOGIN_BLOCK);
}

/// Earlier versions stored a longer prefix of IPv6 addresses, part of which can change.
TEST_F(AccessControlTest, KeepsBansOfEarlierVersions)
{
    const int32_t rude = service.accounts->of(AuthType::Device, "rude"),
                  sister = service.accounts->of(AuthType::Device, "sister");
    // Written directly into the lists, as no sign-in would store a prefix of this length now. The
    // ban and the visit have the same old prefix.
    service.accessControl->bans.push_back({.account = rude, .from = "2001:db8:1:2ab::", .came = Time::now()});
    service.accessControl->visits.push_back({.id = sister, .from = "2001:db8:1:2ab::", .came = Time::now()});
    service.save();
    const TemporaryFolder later;
    copy(folder.path, later.path, std::filesystem::copy_options::recursive);
    // Opens a copy, because the first service still uses the original folder. The old entries are
    // thus read from saved data.
    GameService next({.data = later.path});
    // Records a visit from the address before it asks, because the ban of a network reaches an
    // account only through its visits.
    const auto isBanned = [&](const char* name, const std::string& from) {
        const int32_t account = next.accounts->of(AuthType::Device, name);
        next.accessControl->came(account, true, from);
        return next.accessControl->isBanned(account);
    };
    // The first 56 bits count. In the fourth group, 2ab is 02ab and 200 is 0200, which share the
    // byte 02. 300 is 0300 and belongs to another network.
    EXPECT_TRUE(isBanned("again", "2001:db8:1:200::"));
    EXPECT_FALSE(isBanned("neighbour", "2001:db8:1:300::"));
    // The sister's old visit is found by the same shorter prefix.
    EXPECT_EQ(next.accessControl->accountsFromSameNetwork(next.accounts->of(AuthType::Device, "again")),
              std::vector{sister});
}

TEST_F(AccessControlTest, BanListsAccountsOfTheSameNetworkAndCanIncludeThem)
{
    // Three accounts share this address. Hua has another one, and Tunnel has none.
    const std::string home = "1.2.3.4";
    for (const char* name : {"Rude", "Other", "Sister"}) ASSERT_EQ(play(home, name), 1);
    ASSERT_EQ(play("5.6.7.8", "Hua"), 1);
    ASSERT_EQ(play("", "Tunnel"), 1);
    service.save();
    const TemporaryFolder later;
    copy(folder.path, later.path, std::filesystem::copy_options::recursive);
    // The copy must know from its saved data which accounts share a network, since nobody has
    // signed in to it.
    GameService next({.data = later.path});
    const auto tellNext = [&](const std::string& option, const std::string& name) {
        return HostCommand{option, name}.run(next);
    };
    const auto plays = [&](const char* name) { return !next.accessControl->isBanned(next.player(name)->account); };

    // The answer names the accounts of the same network, but the command bans only the one that
    // was named.
    const std::string others = tellNext("--keep-out", "Rude");
    for (const char* name : {"Rude", "Other", "Sister"}) EXPECT_NE(others.find(name), others.npos) << others;
    for (const char* name : {"Hua", "Tunnel"}) EXPECT_EQ(others.find(name), others.npos) << others;
    EXPECT_FALSE(plays("Rude"));
    EXPECT_TRUE(plays("Other"));
    // Bans the others of the network, too. Sister is then let in again, and a repeated ban of Rude
    // must not undo that exception, nor end the ban of Other.
    tellNext("--household", "Rude");
    tellNext("--let-in", "Sister");
    tellNext("--keep-out", "Rude");
    EXPECT_TRUE(!plays("Rude") && !plays("Other") && plays("Sister") && plays("Hua"));
    // Ends the ban of the household together with that of Rude: Other was banned only because of
    // him.
    tellNext("--let-in", "Rude");
    EXPECT_TRUE(plays("Rude") && plays("Other"));

    // The accounts that come through a tunnel are not one network.
    EXPECT_EQ(tellNext("--keep-out", "Tunnel").find("--household"), std::string::npos);
    // From here on, the first service is used, as play() signs in there. Newcomer has no address
    // either, and must not be taken for Tunnel's household.
    tell("--keep-out", "Tunnel");
    EXPECT_EQ(play("", "Newcomer"), 1);

    // Addresses are deleted from the saved data after a week.
    tellNext("--keep-out", "Rude");
    // The test searches the bytes of the database file, so the data must be written before each
    // look at it.
    next.save(true);
    EXPECT_NE(readFile(later.path / "players").find(home), std::string::npos);
    Time::advance(8 * 86400.0);
    // The clock has jumped by eight days. The service gets a chance to delete old addresses before
    // it saves again. The ban of the account must remain without them.
    next.update();
    next.save(true);
    EXPECT_EQ(readFile(later.path / "players").find(home), std::string::npos);
    EXPECT_FALSE(plays("Rude"));
}

TEST_F(AccessControlTest, HostCommandsListPlayersAndRemoveCharacters)
{
    // This character never enters the game, so that it is listed after Lin and marked accordingly.
    service.addPlayer(service.accounts->of(AuthType::Device, "a program"), "Xyz");
    const std::string all = tell("--players");
    EXPECT_LT(all.find("Lin\n"), all.find("Xyz\n"));
    EXPECT_NE(all.find("never played"), all.npos);

    // Mei creates the party and Lin joins, so that the removal has to take its founder out of it.
    // Lin must remain as the only member.
    service.parties->join(service.parties->create(mei, 0), lin);
    const uint32_t gone = mei.record.dwPlayerID;
    EXPECT_NE(tell("--remove", "Mei").find("Mei, level 30"), std::string::npos);
    EXPECT_FALSE(meisClient.isOpen);
    EXPECT_FALSE(service.player(gone));
    EXPECT_EQ(service.parties->of(lin)->members, std::vector{lin.record.dwPlayerID});
    // Lets the game go on after the removal, so that anything that still refers to Mei would show.
    run(2);

    // Earlier versions allowed two characters of one name.
    const uint32_t other = service.addPlayer(service.accounts->of(AuthType::Device, "other"), "Lin").record.dwPlayerID;
    // The name fits two characters, so that the command refuses to choose. The id is unambiguous.
    EXPECT_THROW(tell("--remove", "Lin"), std::runtime_error);
    tell("--remove", std::to_string(other));
    EXPECT_TRUE(service.player("Lin"));
    EXPECT_FALSE(service.player(other));
    try {
        // If tell() throws as expected, no failure is recorded. If it returns, its answer becomes
        // the message of the failure.
        ADD_FAILURE() << tell("--remove", "lim");
    } catch (const std::runtime_error& problem) {
        EXPECT_STREQ(problem.what(), "There is no character lim. Do you mean Lin?");
    }

    // Ids take precedence over names that look like ids.
    const int32_t rude = service.accounts->of(AuthType::Device, "rude");
    Player &first = service.addPlayer(rude, "a"), &second = service.addPlayer(rude, "b");
    const uint32_t firstID = first.record.dwPlayerID, secondID = second.record.dwPlayerID;
    // Each character is named after the other's id. With the ids 7 and 8, character 7 is named "8"
    // and character 8 is named "7".
    first.record.szNickName = std::to_string(secondID);
    second.record.szNickName = std::to_string(firstID);
    // The argument is the id of the first character and the name of the second. The second one is
    // removed: with the ids 7 and 8, `--remove 7` removes character 8.
    tell("--remove", std::to_string(firstID));
    EXPECT_TRUE(service.player(firstID));
    EXPECT_FALSE(service.player(secondID));
}

TEST_F(AccessControlTest, KeyCommandReturnsTheDeviceKeyOfThePlayer)
{
    const std::string key = "0123456789abcdef0123456789abcdef";
    // A device's account name is its key, a hyphen and a second part. The command returns only the
    // key. Bao has no sign-in by device, so that there is no key to return.
    service.addPlayer(service.accounts->of(AuthType::Device, key + "-0123456789abcdef"), "Tang");
    service.addPlayer(service.accounts->of(AuthType::Apple, "by name"), "Bao");
    EXPECT_EQ(tell("--key", "Tang"), key + '\n');
    EXPECT_THROW(tell("--key", "Bao"), std::runtime_error);
}

/// The restored character has its belongings, but no friends or guild.
TEST_F(AccessControlTest, RestoresACharacterFromABackupWhileOthersPlay)
{
    const std::string key = "0123456789abcdef0123456789abcdef-0123456789abcdef";
    const int32_t account = service.accounts->of(AuthType::Device, key);
    Player& tang = service.addPlayer(account, "Tang");
    tang.point(ePOINT::GOLD) = 77;
    tang.sendMail({.itemid = 2, .count = 9});
    const uint32_t before = tang.record.dwPlayerID;
    // The friendship and the guild are in the backup, too, so that the checks below show that
    // restoring leaves them out.
    service.sharedState->friendships.push_back({.players = {before, lin.record.dwPlayerID}, .isMutual = true});
    service.sharedState->guilds.guilds.push_back({.id = 7, .name = "Reeds", .members = {{.player = before}}});
    readGuild(tang);
    service.save();
    const TemporaryFolder copies, scratch;
    // Each backup is a subfolder of the folder that restore() gets.
    copy(folder.path, copies.path / "service", std::filesystem::copy_options::recursive);
    // `scratch` is deleted before each call, so that no attempt finds files of the previous one.
    // restore() only prepares a command, and run() adds the character to the service.
    const auto restore = [&](const std::string& name) {
        remove_all(scratch.path);
        return HostCommand::restore(name, copies.path, scratch.path).run(service);
    };
    EXPECT_THROW(restore("Tang"), std::runtime_error) << "the character still exists";
    tell("--remove", "Tang");
    // Lin changes after the backup. If restoring replaced more than the one character, her gold
    // would return to its old amount.
    lin.point(ePOINT::GOLD) = 5;
    // The service now has an account that the backup does not know, so that their lists of
    // accounts differ.
    service.accounts->of(AuthType::Device, "somebody who came later");

    EXPECT_NE(restore("Tang").find("Tang, level 1"), std::string::npos);
    const Player& again = *service.player("Tang");
    EXPECT_NE(again.record.dwPlayerID, before) << "other records may still refer to the old id";
    EXPECT_EQ(again.account, account);
    EXPECT_EQ(again.record.nPoint[+ePOINT::GOLD], 77);
    EXPECT_EQ(again.mails.back().count, 9);
    EXPECT_EQ(again.record.MunpaData.dwMunpaID, 0);
    EXPECT_FALSE(service.sharedState->areFriends(again, lin));
    EXPECT_EQ(lin.point(ePOINT::GOLD), 5) << "other characters do not change";
    EXPECT_THROW(restore("Nobody"), std::runtime_error);

    // In a new data folder, the restored character's account does not exist yet.
    const TemporaryFolder empty;
    GameService anew({.data = empty.path});
    // Hua gets an account before the restore. A number copied from the backup could therefore
    // belong to her, so the account must be found by its sign-in.
    PlainClient(anew).enter("Hua");
    remove_all(scratch.path);
    HostCommand::restore("Tang", copies.path, scratch.path).run(anew);
    EXPECT_EQ(anew.player("Tang")->account, anew.accounts->find(AuthType::Device, key));
    EXPECT_NE(anew.player("Tang")->account, anew.player("Hua")->account);

    // The message must begin with the folder of the backups, so that the host sees which file is
    // damaged. Only restore() is called here: the error comes before anything would run on the
    // service.
    std::ofstream(copies.path / "service" / "players") << "damaged";
    remove_all(scratch.path);
    try {
        ADD_FAILURE() << HostCommand::restore("Tang", copies.path, scratch.path).name;
    } catch (const std::runtime_error& problem) {
        EXPECT_TRUE(std::string_view(problem.what()).starts_with(copies.path.string())) << problem.what();
    }
}

/// The character's offers on the exchange are stored outside its record. Its arena rank may have been taken by another player
/// since the backup.
TEST_F(AccessControlTest, RestoredCharacterKeepsOffersAndPetsButNoArenaRank)
{
    constexpr int32_t bristles = 4001, copperRing = 8610, reward = 5121;
    // Summons the first pet of the player's deck and puts a ring on it. The changed abilities
    // prove that the ring has an effect, without which the comparisons of abilities below would
    // show nothing.
    const auto wearRing = [](PlainClient& client, Player& player) {
        const int32_t pet = player.record.DeckData[0].nEquipPet[0];
        client.send(_PACKET_REQUEST_PET_SUMMON{.nPetID = pet});
        const auto before = player.record.fAbility;
        client.send(_PACKET_REQUEST_PET_ITEM_EQUIP{.nPetID = pet,
                                                   .nSerial = player.give(copperRing).nSerial,
                                                   .ePetequipSlot = ePETEQUIPSLOT::PETEQUIPSLOT_PET_RING_1});
        EXPECT_NE(player.record.fAbility, before);
    };
    PlainClient first(service);
    Player& tang = first.enter("Tang");
    wearRing(first, tang);
    const auto strength = tang.record.fAbility;
    first.send(
        _PACKET_REQUEST_REGIST_AUCTION_ITEM{.nSerial = tang.give(bristles, 5).nSerial, .nCount = 5, .nSellPrice = 30});
    // Lin buys 2 of the 5 pieces, so that the backup contains an offer that is partly sold.
    linsClient.send(_PACKET_REQUEST_BUY_AUCTION_ITEM{.nAuctionID = Exchange::of(service).lastOffer, .nCount = 2});
    // Read after the sale. The seller has not yet received the price, which is paid when the offer
    // is withdrawn.
    const int32_t gold = tang.point(ePOINT::GOLD);
    teamRecord(tang).nWinCount = TeamArena::soloFights; // enough fights for a league
    countTeamFight(tang, eGAME_RESULT::eGAME_WIN, 0, {});
    // Rank 1 is in the backup, but must be 0 after the restore.
    arenaRecord(tang, eZONETYPE::ZONETYPE_ARENA).nRanking = 1;
    service.save();
    const TemporaryFolder copies, scratch;
    copy(folder.path, copies.path / "service", std::filesystem::copy_options::recursive);

    wearRing(linsClient, lin);
    const auto linsStrength = lin.record.fAbility;
    // A second character on Lin's account. Its removal must leave the abilities that Lin has from
    // her pet as they are.
    service.addPlayer(lin.account, "Lan");
    tell("--remove", "Lan");
    EXPECT_EQ(lin.record.fAbility, linsStrength);
    tell("--remove", "Tang");
    HostCommand::restore("Tang", copies.path, scratch.path).run(service);
    Player& again = *service.player("Tang");
    // Equal abilities show that the pet came back with its ring.
    EXPECT_EQ(again.record.fAbility, strength);
    EXPECT_EQ(arenaRecord(again, eZONETYPE::ZONETYPE_ARENA).nRanking, 0);

    PlainClient next(service);
    next.enter("Tang");
    // The restored offer is the latest one. Withdrawing it returns the 5 - 2 = 3 unsold pieces and
    // pays 2 * 30 = 60 gold for the others.
    next.send(_PACKET_REQUEST_CANCLE_AUCTION_ITEM{.nAuctionID = Exchange::of(service).lastOffer});
    EXPECT_EQ(GetItemData_ItemCount(again.record, bristles), 3);
    EXPECT_EQ(again.point(ePOINT::GOLD), gold + 2 * 30);

    // A year later, another season has begun. The reward depends on the league from the backup, so
    // that its arrival shows that the team record was restored.
    service.setNow(service.now() + TimeSpan::days(365));
    startTeamDay(again);
    EXPECT_EQ(again.mails.back().itemid, reward) << "the reward of the new season";
}

TEST_F(AccessControlTest, RunningServiceExecutesHostCommands)
{
    // send() blocks until the service answers, and the service runs in this thread. The command
    // therefore needs a thread of its own.
    const auto send = [this](const HostCommand& command) {
        return std::async(std::launch::async, [this, command] { return command.send(folder.path); });
    };
    EXPECT_EQ((HostCommand{"--players", ""}.send(TemporaryFolder().path)), std::nullopt) << "no service runs";
    // Unlike the empty folder above, this one belongs to a service that has not opened its socket
    // yet. The sender must wait instead of reporting that none runs.
    auto early = send({"--players", ""});
    EXPECT_EQ(early.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout)
        << "the service is still starting";
    CommandSocket door(service);
    // Lets the service work until the answer has arrived. get() throws the sender's exception
    // again here, so that EXPECT_THROW can see it.
    const auto await = [&](std::future<std::optional<std::string>> answer) {
        while (answer.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) door.update();
        return answer.get();
    };
    const auto ask = [&](const HostCommand& command) { return await(send(command)); };
    EXPECT_NE(await(std::move(early)), std::nullopt);
    EXPECT_NE(ask({"--players", ""}).value_or("").find("Mei\n"), std::string::npos);
    // A process of its own can be killed while it waits, which a thread cannot. _exit() ends the
    // child without the parent's cleanup, which would otherwise run twice.
    const pid_t host = fork();
    if (host == 0) {
        HostCommand{"--remove", "Mei"}.send(folder.path);
        _exit(0);
    }
    // Gives the child time to send its command. update() is not called until the child is dead, so
    // that the service finds the command and the closed connection together.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    kill(host, SIGKILL);
    waitpid(host, nullptr, 0);
    door.update();
    EXPECT_TRUE(service.player("Mei")) << "a cancelled command has no effect";
    SqliteDatabase other; // The lock makes saving fail, as on a full disk.
    other.Open(folder.path / "players");
    other.ExecuteScript("BEGIN IMMEDIATE");
    EXPECT_THROW(ask({"--keep-out", "Mei"}), std::runtime_error) << "the failed save is reported";
    // The ban applies in the running service although it could not be saved.
    EXPECT_NE(ask({"--players", ""}).value_or("").find("banned"), std::string::npos);
    // Releases the lock. Otherwise the next save would fail as well.
    other.Close();
    service.addPlayer(service.accounts->of(AuthType::Device, "bao"), "Old Bao");
    // Old Bao is now in the saved data, so that his absence at the end proves that his removal was
    // saved.
    service.save();
    EXPECT_NE(ask({"--remove", "Old Bao"}), std::nullopt);
    EXPECT_FALSE(service.player("Old Bao"));
    EXPECT_THROW(ask({"--remove", "Old Bao"}), std::runtime_error);

    // Nobody calls update() while this command waits, so that the sender gives up. The update
    // afterwards deals with the abandoned request.
    HostCommand::timeout = 1;
    EXPECT_THROW((HostCommand{"--players", ""}.send(folder.path)), std::runtime_error) << "the service hangs";
    door.update();

    const TemporaryFolder killed;
    // Copies the files without saving first, as if the process had been killed. SQLite keeps
    // recent changes in the -wal file, so both are needed. The removal must have been saved by the
    // time it was answered.
    for (const char* const file : {"players", "players-wal"}) copy_file(folder.path / file, killed.path / file);
    EXPECT_FALSE(GameService({.data = killed.path}).player("Old Bao"));
}

TEST_F(AccessControlTest, RejectsQueriesAboutOthersWithoutACharacterInTheGame)
{
    const Json::Members aboutLin{{"playerid", lin.record.dwPlayerID}};
    PlainClient stranger(service);
    EXPECT_EQ(stranger.web("getserverlist", {})["returncode"].toInt(), 1);
    // Without a sign-in the code is ERROR_INVALID_OTP. With a sign-in but no character in the game
    // it is ERROR_CONDITION, as checked below.
    for (const char* action : {"loadotherplayer", "loadplayerinfoarena"})
        EXPECT_EQ(stranger.web(action, aboutLin)["returncode"].toInt(), ErrorCode::ERROR_INVALID_OTP) << action;
    for (const char* action : {"playerranking", "munpamembers", "findmunpas", "auction", "arenaranking"})
        EXPECT_EQ(stranger.web(action, {{"munpaid", 1}})["returncode"].toInt(), ErrorCode::ERROR_INVALID_OTP) << action;

    const Json login = stranger.web("login", {{"authtype", 1}, {"account", "stranger"}});
    EXPECT_EQ(stranger.web("loadotherplayer", aboutLin)["returncode"].toInt(), ErrorCode::ERROR_CONDITION)
        << "signed in, but not in the game";
    const Player& hua = stranger.enter("Hua");
    const Json seen = stranger.web("loadotherplayer", aboutLin);
    EXPECT_EQ(seen["returncode"].toInt(), 1);
    EXPECT_FALSE(seen.has("zone") || seen.has("playereffect")) << "position and other characters stay private";

    // Lin blocks Hua, and Hua blocks Lin.
    const auto findsHua = [&] {
        // Two letters are enough to find a name, and their case does not matter. The full name in
        // quotes must be in the answer.
        const Json found = linsClient.web("findfriend", {{"playerid", lin.record.dwPlayerID}, {"nickname", "hu"}});
        return found.text().find("\"Hua\"") != std::string::npos;
    };
    EXPECT_TRUE(findsHua());
    // The first round runs before the block and expects Lin in the four lists. The second expects
    // her in none.
    for (const bool isFound : {true, false}) {
        for (const char* list : {"randomfriend", "findfriend", "randomcouple", "findcouple"}) {
            const Json found = stranger.web(list, {{"playerid", hua.record.dwPlayerID}, {"nickname", "li"}});
            EXPECT_EQ(found.text().find("\"Lin\"") != std::string::npos, isFound) << list;
        }
        // One entry in Lin's list hides each from the other: Hua no longer finds Lin in the next
        // round, and Lin no longer finds Hua after the loop.
        lin.record.ChatBlock[0].szNickName = hua.record.szNickName;
    }
    EXPECT_FALSE(findsHua());
}

TEST_F(AccessControlTest, HostCanKeepStrangersOut)
{
    const std::string home = "1.2.3.4", elsewhere = "5.6.7.8";
    const auto codeOf = [](const Json& reply) { return reply["returncode"].toInt(); };
    // Asks for a new name as a client does: seals the request with a fresh key pair for the
    // service's open key, and sends its own open key along, so that the service can read it.
    // `more` adds what the request says about the sender. The address is never that of the
    // friends.
    const auto takeName = [&](const std::string& name, Json::Members more) {
        const PassPhrase::Keys own = PassPhrase::newKeys();
        more.insert(more.end(), {{"name", name}, {"proof", "a"}, {"isNew", true}});
        const std::string sealed = PassPhrase::seal(Json::object(more).text(), service.named->openKey, own.secret);
        return codeOf(ask(elsewhere, "namedsignin", {{"client", own.open}, {"sealed", sealed}}));
    };
    const std::string device = "0123456789abcdef0123456789abcdef";
    ASSERT_EQ(play(home, "Hua"), 1);
    // A guest, known only by the device. The request for "hua" below gives the first part of this
    // account name, and is accepted for that reason.
    ASSERT_EQ(play(home, device + "-0123456789abcdef"), 1);
    // The option takes "in" or "out", not the name of a player.
    EXPECT_THROW(tell("--strangers", "Hua"), std::runtime_error);
    tell("--strangers", "out");
    service.save();
    const TemporaryFolder later;
    copy(folder.path, later.path, std::filesystem::copy_options::recursive);
    EXPECT_TRUE(GameService({.data = later.path}).accessControl->keepsStrangersOut) << "after a restart, too";

    constexpr int32_t refused = ErrorCode::ERROR_VERSION_REGIST;
    EXPECT_EQ(codeOf(signIn(home, "Stranger")), refused) << "also in the network of a friend";
    EXPECT_EQ(takeName("stranger", {{"device", "another"}}), refused);
    EXPECT_EQ(play(elsewhere, "Hua"), 1) << "a friend at a new address";
    EXPECT_EQ(takeName("hua", {{"device", device}}), 1) << "a guest who now chooses a name";
    EXPECT_EQ(takeName("not hua", {}), refused) << "would keep the name from a friend";
    // `by` names a sign-in that the player already has. This one is Hua's, who joined before
    // strangers were kept out. After her ban, the same request is refused.
    EXPECT_EQ(takeName("hua too", {{"by", Json::object({{"authtype", 1}, {"account", "Hua"}})}}), 1)
        << "a signed-in player who adds a name";
    tell("--keep-out", "Hua");
    EXPECT_EQ(takeName("not hua", {{"by", Json::object({{"authtype", 1}, {"account", "Hua"}})}}), refused)
        << "is banned";
    tell("--let-in", "Hua");
    const int32_t friends = service.player("Hua")->account;
    // Adds a sign-in to Hua's account, within her session. Friends can do this while strangers are
    // kept out.
    const auto link = [&](const AuthType type, const std::string& name) {
        return codeOf(ask(elsewhere, "auth", {{"accountid", friends}, {"authtype", +type}, {"account", name}},
                          service.accounts->sessionOf(friends)));
    };
    EXPECT_EQ(link(AuthType::Google, "google-hua"), 1);
    // A sign-in without type and name must not be added to an account. The next request names no
    // sign-in either, and is still refused.
    EXPECT_NE(link(AuthType{}, ""), 1);
    EXPECT_EQ(takeName("mei", {}), refused) << "has no sign-in";
    EXPECT_EQ(codeOf(signIn("", "Host's child")), 1) << "on the host's computer";

    // The door is open just long enough for one stranger to get an account. Closing it again does
    // not affect accounts that exist.
    tell("--strangers", "in");
    EXPECT_EQ(play(home, "Stranger"), 1);
    tell("--strangers", "out");
    EXPECT_EQ(play(elsewhere, "Stranger"), 1) << "has an account now";
}
} // namespace server
