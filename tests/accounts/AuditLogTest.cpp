/*
 * Checks which events of accounts and items the server writes to its log, in which words, and
 * which it leaves out. The fixture subscribes to the log and collects the text of the lines; a
 * test acts through a client or the service, takes the collected lines and compares them. Taking
 * them empties the collection, so a comparison covers what happened since the one before, and the
 * order of the steps matters.
 */
#include "server/accounts/AuditLog.h"
#include "../server/LinAndMei.h"
#include "engine/Log.h"
#include "net/protocol/packets/Chat.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "server/accounts/HostCommands.h"

namespace server
{
namespace
{
class AuditLogTest : public LinAndMei
{
protected:
    AuditLogTest() { Log::subscribe(subscriber_); }
    // The subscriber's lambda captures `this`, so a subscription that outlived the fixture would
    // append to a destroyed vector.
    ~AuditLogTest() override { Log::unsubscribe(subscriber_); }

    /// Returns the lines that have been logged since the last call.
    std::vector<std::string> newLines() { return std::exchange(lines_, {}); }
    int32_t command(std::string_view text)
    {
        return linsClient.ask<_PACKET_RESPONSE_COMMAND>(_PACKET_REQUEST_COMMAND{.szCommand = text})->nReturnCode;
    }
    /// Signs in to `account` from the address `from`.
    Json signIn(const std::string& from, const std::string& account)
    {
        const Json body = Json::object({{"authtype", 1}, {"account", account}});
        // Asks the service directly, as `from` is the address that the log shows and by which new
        // accounts are limited.
        return Json::parse(
            service.answer({.path = "/users/login", .host = "", .body = body.text(), .from = from}).body);
    }

private:
    std::vector<std::string> lines_;
    const Log::Subscriber subscriber_{
        [this](const std::string& text, const std::string&, Log::Type) { lines_.push_back(text); }};
};

using Lines = std::vector<std::string>;
} // namespace

TEST_F(AuditLogTest, TellsWhatHappenedToAPlayer)
{
    const std::string lins = "Lin, account " + std::to_string(lin.account) + ": ",
                      meis = "Mei, account " + std::to_string(mei.account) + ": ";
    EXPECT_EQ(command("gold 77"), 1);
    EXPECT_EQ(command("ruby 5 psst, Mei"), 1);
    EXPECT_EQ(command("gold abc"), ErrorCode::ERROR_CONDITION);
    EXPECT_EQ(lin.point(ePOINT::GOLD), 77);
    // The refused `gold abc` leaves no line, and the words after the amount of `ruby 5` are cut
    // off.
    EXPECT_EQ(newLines(), (Lines{lins + "/gold 77", lins + "/ruby 5"}));

    const std::string secret = "my pass phrase";
    linsClient.send(_PACKET_REQUEST_PLAYER_WHISPER{.szRecvPlayer = "Mei", .szMessage = secret});
    EXPECT_EQ(newLines(), Lines()) << "no chat";

    service.disconnect(meisClient.connection);
    // The client is a temporary that is gone at the end of the statement, hence the second `left`.
    // The address was given to the web request, not to the game login.
    PlainClient(service).send(
        _PACKET_REQUEST_LOGIN{.dwPlayerID = mei.record.dwPlayerID, .szOTP = signIn("1.2.3.4", "Mei")["otp"].toText()});
    EXPECT_EQ(newLines(), (Lines{meis + "left", meis + "signed in from 1.2.3.4", meis + "left"}));

    for (const auto& [option, event] :
         {std::pair("--keep-out", "banned"), {"--let-in", "let in"}, {"--remove", "removed"}})
    {
        HostCommand{option, "Mei"}.run(service);
        EXPECT_EQ(newLines(), Lines{meis + event + " by the host"});
    }

    lin.record.nDeckPreset = 99; // a fault, for an exception
    command("skill 1010101");
    const Lines fault = newLines();
    ASSERT_EQ(fault.size(), 1);
    EXPECT_TRUE(fault[0].starts_with("_PACKET_REQUEST_COMMAND of Lin, account ")) << fault[0];
}

TEST_F(AuditLogTest, TellsHowEquipmentWasLost)
{
    constexpr int32_t gradeC = 1102, gradeD = 1101;
    const std::string lins = "Lin, account " + std::to_string(lin.account) + ": ";
    const auto sell = [&](int32_t serial) {
        linsClient.send(_PACKET_REQUEST_ITEM_SELL{.nSerial = {serial}, .nCount = {1}});
    };
    // Item 1101 leaves no line as given, but gets one at level 12. Item 1102 gets a line even at
    // level 1.
    sell(lin.give(gradeD).nSerial);
    EXPECT_EQ(newLines(), Lines());
    _ITEM_DATA& sword = lin.give(gradeD);
    sword.nLevel = 12;
    sell(sword.nSerial);
    EXPECT_EQ(newLines(), Lines{lins + "sold item 1101, level 12"});

    const int32_t kept = lin.give(gradeC).nSerial;
    const auto stored = linsClient.ask<_PACKET_RESPONSE_ITEM_STORAGE_SLOT_IN>(
        _PACKET_REQUEST_ITEM_STORAGE_SLOT_IN{.nSerial = kept, .nCount = 1});
    ASSERT_EQ(stored->nReturnCode, 1);
    linsClient.send(_PACKET_REQUEST_ITEM_STORAGE_SLOT_OUT{.nSerial = kept, .nCount = 1});
    EXPECT_EQ(newLines(), Lines()) << "moved, not lost";
    linsClient.send(_PACKET_REQUEST_ITEM_DESTRUCTION{.nItemSerial = {kept}});
    EXPECT_EQ(newLines(), Lines{lins + "dismantled item 1102, level 1"});

    for (int i = 0; i < 60; ++i) sell(lin.give(gradeC).nSerial);
    EXPECT_EQ(newLines().size(), 60);
    linsClient.play("Lin", "Lin");
    EXPECT_EQ(newLines().back(), lins + "signed in") << "a mass sale does not hide other events";
}

TEST_F(AuditLogTest, FloodsGetOneLinePerMinute)
{
    run(61);
    newLines();
    // The limit is 300 new accounts per address. Of 320 sign-ins, 20 are above it: the first gets
    // a line at once, and the other 19 are counted for the line a minute later. 301 sign-ins give
    // one line and nothing to add, 300 give none.
    for (const auto& [from, count] : {std::pair("1.2.3.4", 320), {"5.6.7.8", 301}, {"9.9.9.9", 300}})
        for (int i = 0; i < count; ++i) signIn(from, from + std::to_string(i));
    EXPECT_EQ(newLines(), (Lines{"1.2.3.4: new accounts above the limit", "5.6.7.8: new accounts above the limit"}));
    run(61);
    EXPECT_EQ(newLines(), Lines{"1.2.3.4: new accounts above the limit (19 more within a minute)"});
    run(61);
    EXPECT_EQ(newLines(), Lines());

    // One player connects again and again. The lines about others are complete.
    for (int i = 0; i < 500; ++i) linsClient.play("Lin", "Lin");
    meisClient.play("Mei", "Mei");
    const Lines lines = newLines();
    EXPECT_LE(lines.size(), 25);
    EXPECT_TRUE(lines.back().starts_with("Mei, "));
    run(61);
    // After a minute one further line follows, however many of the 500 connections were held back.
    EXPECT_EQ(newLines().size(), 1);
}
} // namespace server
