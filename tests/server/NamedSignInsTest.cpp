/*
 * Checks the sign-in with a name and a proof: who gets which account, how guessing is slowed down,
 * and which characters come along. The fixture plays the client, which seals its request for the
 * host's key and opens the sealed reply. The account text from that reply then goes into an
 * ordinary login, which yields the account number that owns the characters. Tests replace the
 * service with a new one on the same folder to see what was stored.
 */
#include "server/NamedSignIns.h"
#include "../engine/TemporaryFolder.h"
#include "engine/Time.h"
#include "PlainClient.h"
#include "server/Society.h"

using namespace server;

namespace
{
/// A frame lasts a tenth of a second.
class NamedSignInsTest : public testing::Test
{
protected:
    // A refusal leaves both texts empty.
    struct Answer
    {
        int64_t code = 0;
        std::string account;    // to sign in with
        std::string characters; // of whoever has played on this computer before
    };

    // Declared before the service, so that the folder outlives it.
    const TemporaryFolder folder;
    std::optional<GameService> service{std::in_place, GameService::Options{.data = folder.path}};

    NamedSignInsTest() { Time::setFrameStep(0.1); }

    Json ask(const std::string& action, const Json& body, const std::string& from = "")
    {
        return Json::parse(
            service->answer({.path = "/users/" + action, .host = "", .body = body.text(), .from = from}).body);
    }
    std::string hostKey() { return ask("hostkey", Json::object())["key"].toText(); }

    // Signs in with new keys on each call. A refusal comes unsealed with its return code. A sealed
    // reply counts as success, and the 1 is set here. `from` is where the request comes from, by
    // which guesses are held back.
    Answer signIn(const std::string& name, const std::string& proof, Json::Members more = {},
                  const std::string& from = "1.2.3.4")
    {
        const PassPhrase::Keys own = PassPhrase::newKeys();
        more.insert(more.end(), {{"name", name}, {"proof", proof}});
        const std::string host = hostKey(),
                          sealed = PassPhrase::seal(Json::object(std::move(more)).text(), host, own.secret);
        const Json reply = ask("namedsignin", Json::object({{"client", own.open}, {"sealed", sealed}}), from);
        if (!reply.has("sealed")) return {reply["returncode"].toInt(), "", ""};
        const Json said = Json::parse(PassPhrase::open(reply["sealed"].toText(), host, own.secret));
        std::string characters;
        // The lists are joined without a separator: two accounts with one character each give
        // ["Tang"]["Bao"].
        for (const Json& earlier : said["earlier"].items()) characters += earlier["characters"].text();
        return {1, said["account"].toText(), characters};
    }
    // Expects a successful answer, since a refused one has no account to log in with.
    int32_t accountOf(const Answer& answer)
    {
        const Json reply = ask("login", Json::object({{"authtype", +NamedSignIns::type}, {"account", answer.account}}));
        return static_cast<int32_t>(reply["accountid"].toInt());
    }
};
} // namespace

TEST_F(NamedSignInsTest, ANameLeadsToTheSameCharactersFromEverywhere)
{
    EXPECT_EQ(signIn("lin", "a").code, ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER) << "he may have written it wrong";
    const Answer lin = signIn("lin", "a", {{"isNew", true}});
    ASSERT_EQ(lin.code, 1);
    EXPECT_EQ(signIn("lin", "b", {{"isNew", true}}).code, ErrorCode::ERROR_REGIST_NICKNAME) << "somebody has it";
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_REGIST_NICKNAME);
    // The same proof under another name leads to another account.
    EXPECT_NE(signIn("mei", "a", {{"isNew", true}}).account, lin.account);

    // A guest takes it.
    const int32_t guest = service->accountOf(AuthType::Device, "his old computer");
    service->addPlayer(guest, "Lin");
    const Json::Members link{{"accountid", guest}, {"authtype", +NamedSignIns::type}, {"account", lin.account}};
    EXPECT_EQ(PlainClient(*service).as(*service->player("Lin")).web("auth", link)["returncode"], 1);

    // The copy is made while the service runs and without a call of save(), so the link must
    // already be on disk.
    const TemporaryFolder afterPowerCut;
    copy(folder.path, afterPowerCut.path, std::filesystem::copy_options::recursive);
    EXPECT_EQ(GameService({.data = afterPowerCut.path}).knownAccountOf(NamedSignIns::type, lin.account), guest);

    const std::string key = hostKey();
    // emplace() destroys the old service before it creates the new one, so the two never use the
    // folder at once.
    service.emplace(GameService::Options{.data = folder.path});
    EXPECT_EQ(hostKey(), key) << "or nobody's proof would fit any more";
    EXPECT_EQ(accountOf(signIn("lin", "a")), guest);
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_REGIST_NICKNAME);

    EXPECT_FALSE(service->named->forgetPassPhrase("Mai"));
    // Only the proof is forgotten. The name then has to be signed in as new, but it still leads to
    // the guest's account, and the old proof no longer fits.
    EXPECT_TRUE(service->named->forgetPassPhrase("Lin"));
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(accountOf(signIn("lin", "b", {{"isNew", true}})), guest);
    EXPECT_EQ(signIn("lin", "a").code, ErrorCode::ERROR_REGIST_NICKNAME);
}

TEST_F(NamedSignInsTest, WhoGuessesHasToWaitAndTheOwnerDoesNot)
{
    signIn("lin", "a", {{"isNew", true}}, "his home");
    const auto guess = [&] { return signIn("lin", "b", {}, "a stranger").code; };
    // Counts the guesses that are plainly refused. The limit of 1000 ends the loop even if no wait
    // is ever imposed.
    int tries = 0;
    while (tries < 1000 && guess() == ErrorCode::ERROR_REGIST_NICKNAME) ++tries;
    EXPECT_LE(tries, 10);
    // Even the right proof gets this answer during the wait, so the answer does not tell whether a
    // guess was right.
    EXPECT_EQ(signIn("lin", "a", {}, "a stranger").code, ErrorCode::ERROR_NEED_TIME) << "or he would go on guessing";
    EXPECT_EQ(signIn("lin", "a", {}, "his home").code, 1);
    // After the wait a single guess is let through, and the next one has to wait again.
    Time::advance(61);
    EXPECT_EQ(guess(), ErrorCode::ERROR_REGIST_NICKNAME);
    EXPECT_EQ(guess(), ErrorCode::ERROR_NEED_TIME);

    // Asks for the new names 0, 1, 2 and so on, until one is refused.
    for (tries = 0; tries < 1000 && signIn(std::to_string(tries), "", {{"isNew", true}}, "a stranger").code == 1;)
        ++tries;
    EXPECT_LE(tries, 10) << "names without end";
}

/// Somebody says that he is this host, to get its players' proofs.
TEST_F(NamedSignInsTest, AHostThatClaimsAnothersKeyLearnsNothing)
{
    const TemporaryFolder elsewhere;
    GameService liar({.data = elsewhere.path});
    const PassPhrase::Keys client = PassPhrase::newKeys();
    // The liar shows the host's open key but has only his own secret key, which does not belong to
    // it.
    liar.named->openKey = hostKey();
    const std::string sealed =
        PassPhrase::seal(R"({"name": "lin", "proof": "a", "isNew": true})", liar.named->openKey, client.secret);
    EXPECT_THROW(PassPhrase::open(sealed, client.open, liar.named->secretKey), std::invalid_argument);
    const Json body = Json::object({{"client", client.open}, {"sealed", sealed}});
    EXPECT_EQ(Json::parse(liar.answer({"/users/namedsignin", "", body.text()}).body)["returncode"].toInt(),
              ErrorCode::ERROR_CONDITION);

    // He asks the host itself, with what he has heard: the answer is for the client alone.
    const std::string answer = ask("namedsignin", body)["sealed"].toText();
    // The reply is sealed for the key in the request, so passing the request on does not help the
    // liar. The client's secret opens the same reply, which shows that the reply itself is in
    // order.
    EXPECT_THROW(PassPhrase::open(answer, hostKey(), liar.named->secretKey), std::invalid_argument);
    EXPECT_FALSE(PassPhrase::open(answer, hostKey(), client.secret).empty());
}

/// As a guest, or with an earlier version, which offered accounts that knew nothing but the device.
TEST_F(NamedSignInsTest, WhoHasPlayedOnThisComputerBeforeTakesHisCharactersAlong)
{
    // The accounts below consist of a prefix and this text, so a client that sends its device can
    // be offered them.
    const std::string device = "0123456789abcdef0123456789abcdef";
    const int32_t google = service->accountOf(AuthType::Google, "google-" + device),
                  facebook = service->accountOf(AuthType::FaceBook, "facebook-" + device);
    service->addPlayer(google, "Tang");
    service->addPlayer(facebook, "Bao");
    EXPECT_EQ(signIn("lin", "a", {{"isNew", true}}).characters, "") << "he links it to what he plays now";
    EXPECT_EQ(signIn("lin", "a", {{"device", "another"}}).characters, "");
    EXPECT_EQ(signIn("lin", "a", {{"device", device}}).characters, R"(["Tang"]["Bao"])");
    // A wish to take an account counts only with the device that it belongs to. Here the name gets
    // an account of its own.
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", "another"}, {"takes", google}})), 3)
        << "he has never been there";
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", device}, {"takes", google}})), google);
    // Once the name leads to an account with characters, a later wish changes nothing.
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", device}, {"takes", facebook}})), google) << "he has characters";
    EXPECT_EQ(signIn("mei", "a", {{"isNew", true}, {"device", device}}).characters, R"(["Bao"])") << "Tang has a name";
    EXPECT_EQ(service->accountOf(AuthType::Google, "google-" + device), google) << "an earlier client goes on";
    // This guest's account only begins with the device's text, and is found all the same.
    service->addPlayer(service->accountOf(AuthType::Device, device + "-0123456789abcdef"), "Gao");
    EXPECT_EQ(signIn("gao", "a", {{"isNew", true}, {"device", device}}).characters, R"(["Gao"]["Bao"])");
}

/// Earlier versions gave four characters to the first who was no guest.
TEST_F(NamedSignInsTest, CharactersThatNobodyHasMadeOrPlayedAreGone)
{
    const int32_t google = service->accountOf(AuthType::Google, "google-1");
    EXPECT_TRUE(service->players(google).empty());
    for (const auto& [name, level] : {std::pair("Mei", 12), {"Tang", 7}, {"Old Bao", 20}, {"Yun", 3}})
        service->addPlayer(google, name).point(ePOINT::LEVEL) = level;
    PlainClient(*service).enter("Lin");
    const uint32_t tang = service->player("Tang")->record.dwPlayerID;
    // Tang logs in once, which the others of this account never do.
    PlainClient(*service).ask<_PACKET_RESPONSE_LOGIN>(
        _PACKET_REQUEST_LOGIN{.dwPlayerID = tang, .szOTP = service->newPassword(google)});
    // With the count at 0, something else has to show that Tang was played.
    service->player("Tang")->record.HonorData.nAttendcount = 0; // earlier versions did not count them
    service->player("Lin")->record.ChatBlock[0].szNickName = "Mei";
    // The records were changed directly, and the next service knows only what is in the folder.
    service->save();

    service.emplace(GameService::Options{.data = folder.path});
    std::string names;
    // Leaves out characters whose account is 0 or less.
    for (const Player* player : service->everybody())
        if (player->account > 0) names += player->record.szNickName.str() + ' ';
    // Mei, Old Bao and Yun are gone in spite of their levels: nobody made them through a client or
    // logged in with them.
    EXPECT_EQ(names, "Tang Lin ");
    EXPECT_TRUE(service->player("Lin")->record.ChatBlock[0].szNickName.empty())
        << "the next one of that name is another";
}
