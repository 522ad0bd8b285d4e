/*
 * Checks signing in with a name and a pass phrase: which account and characters a name leads to,
 * which requests are refused, and what the host's commands do to names. The fixture runs a service
 * on a temporary data folder. `signIn` makes the whole exchange: it fetches the host's open key,
 * seals name and proof for it, sends them and opens the reply. The account name it returns is then
 * used for an ordinary login, which tells the account number. Some tests replace the service, on
 * the same folder for a restart or on an empty one for lost data.
 */
#include "server/accounts/NamedSignIns.h"
#include "../engine/TemporaryFolder.h"
#include "../server/PlainClient.h"
#include "engine/Sha256.h"
#include "engine/Time.h"
#include "engine/Utf8.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/HostCommands.h"
#include "server/SharedState.h"

#include <csignal>
#include <sys/resource.h>

namespace server
{
namespace
{
/// Fixture for signing in with a name and a pass phrase.
class NamedSignInsTest : public testing::Test
{
protected:
    struct Answer
    {
        // 1 if the reply was sealed, otherwise the code of the refusal. Both texts below are empty
        // after a refusal.
        int64_t code = 0;
        std::string account;    // account name for the login request
        std::string characters; // characters played on this device before
    };

    const TemporaryFolder folder;
    // Declared after the folder, so that the service is destroyed before its data. Being optional,
    // it can be restarted with `emplace`, which destroys the old service before it creates the new
    // one; the two are never open on the same folder at once.
    std::optional<GameService> service{std::in_place, GameService::Options{.data = folder.path}};

    NamedSignInsTest() { Time::setFrameStep(0.1); }

    Json ask(const std::string& action, const Json& body, const std::string& from = "")
    {
        return Json::parse(
            service->answer({.path = "/users/" + action, .host = "", .body = body.text(), .from = from}).body);
    }
    // Tries an account name without proving the pass phrase again, as a client does that has
    // stored the name from an earlier sign-in.
    int64_t codeOfLogin(Json::Members body)
    {
        body.emplace_back("authtype", +NamedSignIns::type);
        return ask("login", Json::object(std::move(body)))["returncode"].toInt();
    }
    std::string hostKey() { return ask("hostkey", Json::object())["key"].toText(); }

    // `more` holds the optional fields of the request, such as `isNew`, `device`, `before` or
    // `takes`; name and proof are added to them. Each call has a new key pair, so the host cannot
    // recognize a client by its key.
    Answer signIn(const std::string& name, const std::string& proof, Json::Members more = {},
                  const std::string& from = "1.2.3.4")
    {
        const PassPhrase::Keys own = PassPhrase::newKeys();
        more.insert(more.end(), {{"name", name}, {"proof", proof}});
        const std::string host = hostKey(),
                          sealed = PassPhrase::seal(Json::object(std::move(more)).text(), host, own.secret);
        const Json reply = ask("namedsignin", Json::object({{"client", own.open}, {"sealed", sealed}}), from);
        // A refusal comes back unsealed, with a bare code. A sealed reply counts as success, so
        // the 1 below is set here and not read from the reply.
        if (!reply.has("sealed")) return {reply["returncode"].toInt(), "", ""};
        const Json said = Json::parse(PassPhrase::open(reply["sealed"].toText(), host, own.secret));
        std::string characters;
        // The lists of several accounts are joined without a separator: Tang in one account and
        // Bao in another give `["Tang"]["Bao"]`, whereas two characters of one account would share
        // a pair of brackets.
        for (const Json& earlier : said["earlier"].items()) characters += earlier["characters"].text();
        return {1, said["account"].toText(), characters};
    }
    // Needs the answer to a successful sign-in. The login is a real one, so it can create the
    // account if the name has none yet.
    int32_t accountOf(const Answer& answer)
    {
        const Json reply = ask("login", Json::object({{"authtype", +NamedSignIns::type}, {"account", answer.account}}));
        return static_cast<int32_t>(reply["accountid"].toInt());
    }
};
} // namespace

TEST_F(NamedSignInsTest, NameLeadsToTheSameCharactersOnEachDevice)
{
    EXPECT_EQ(signIn("lin", "a").code, ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER)
        << "unknown names are reported, as the player may have mistyped";
    const Answer lin = signIn("lin", "a", {{"isNew", true}});
    ASSERT_EQ(lin.code, 1);
    // With or without `isNew`, a wrong proof for a taken name gets the same code. Registering
    // therefore cannot replace the pass phrase of an existing name.
    EXPECT_EQ(signIn("lin", "b", {{"isNew", true}}).code, ErrorCode::ERROR_REGIST_NICKNAME) << "the name is taken";
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_REGIST_NICKNAME);
    EXPECT_NE(signIn("mei", "a", {{"isNew", true}}).account, lin.account);

    // On another device, the player opens the empty character list. On the old device, a guest account is linked to the name.
    PlainClient away(*service);
    const Json::Members named{{"authtype", +NamedSignIns::type}, {"account", lin.account}};
    // The login runs here, while the name still leads to an account without characters. The
    // account number kept in `mei` is outdated once the guest account is linked below, which is
    // why registering Mei with it fails.
    const Json::Members mei{{"accountid", away.web("login", named)["accountid"]},
                            {"nickname", "Mei"},
                            {"class", 2},
                            {"faction", 1},
                            {"gender", 2}};
    const int32_t guest = service->accounts->of(AuthType::Device, "his old computer");
    service->addPlayer(guest, "Lin");
    const Json::Members link{{"accountid", guest}, {"authtype", +NamedSignIns::type}, {"account", lin.account}};
    // Sent as Lin, since the guest account that gets the name is hers.
    EXPECT_EQ(PlainClient(*service).as(*service->player("Lin")).web("auth", link)["returncode"], 1);
    EXPECT_EQ(away.web("registplayer", mei)["returncode"].toInt(), ErrorCode::ERROR_INVALID_OTP)
        << "the name does not lead to this account any more";
    EXPECT_EQ(away.web("login", named)["accountid"].toInt(), guest);

    // The folder is copied while the service is running and without a call to save, so the link
    // must already be on the disk by now.
    const TemporaryFolder afterPowerCut;
    copy(folder.path, afterPowerCut.path, std::filesystem::copy_options::recursive);
    EXPECT_EQ(GameService({.data = afterPowerCut.path}).accounts->find(NamedSignIns::type, lin.account), guest);

    const std::string key = hostKey();
    service.emplace(GameService::Options{.data = folder.path});
    EXPECT_EQ(hostKey(), key) << "a new key would invalidate all stored proofs";
    EXPECT_EQ(accountOf(signIn("lin", "a")), guest);
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_REGIST_NICKNAME);

    // Resetting the pass phrase ends the access of someone who has stolen the session.
    PlainClient thief(*service);
    thief.cookie = service->accounts->sessionOf(guest);
    // Taken before the reset, like the session above. A stolen session, login token or account
    // name must each be useless afterwards.
    const std::string password = service->accounts->newLoginToken(guest), before = signIn("lin", "a").account;
    EXPECT_FALSE(service->named->forget(*service, "Mai"));
    EXPECT_TRUE(service->named->forget(*service, "Lin"));
    EXPECT_EQ(codeOfLogin({{"account", before}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(thief.web("loadplayer", {{"accountid", guest}})["returncode"].toInt(), ErrorCode::ERROR_INVALID_OTP);
    EXPECT_EQ(thief
                  .ask<_PACKET_RESPONSE_LOGIN>(_PACKET_REQUEST_LOGIN{
                      .dwPlayerID = service->players(guest)[0]->record.dwPlayerID, .szOTP = password})
                  ->nReturnCode,
              ErrorCode::ERROR_INVALID_OTP);
    // After the reset the name counts as unknown until somebody registers it with a new proof.
    // That leads back to the same account, so the characters are kept, while the old proof and the
    // old account name stay refused.
    EXPECT_EQ(signIn("lin", "b").code, ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(accountOf(signIn("lin", "b", {{"isNew", true}})), guest);
    EXPECT_EQ(signIn("lin", "a").code, ErrorCode::ERROR_REGIST_NICKNAME);
    EXPECT_EQ(codeOfLogin({{"account", before}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
}

/// A stranger who knew the pass phrase can have added a sign-in of another kind.
TEST_F(NamedSignInsTest, ResettingAPassPhraseEndsAllSignInsToTheCharacters)
{
    const int32_t lins = accountOf(signIn("lin", "a", {{"isNew", true}}));
    service->addPlayer(lins, "Lin");
    PlainClient thief(*service);
    thief.cookie = service->accounts->sessionOf(lins);
    // Links a sign-in of the thief's own to the account. It needs no pass phrase, so a reset that
    // replaced just the proof would leave it working.
    const Json::Members added{{"accountid", lins}, {"authtype", +AuthType::Device}, {"account", "thief"}};
    ASSERT_EQ(thief.web("auth", added)["returncode"].toInt(), 1);
    service->addPlayer(lins, "Lost");
    // Saved before copying, so that the backup holds both characters and the thief's sign-in. Lost
    // is removed afterwards and can come back from the backup alone.
    service->save(true);
    const TemporaryFolder backup;
    copy(folder.path, backup.path, std::filesystem::copy_options::recursive);
    service->removePlayer(service->player("Lost")->record.dwPlayerID);
    HostCommand{"--forget", "Lin"}.run(*service);
    EXPECT_EQ(service->restorePlayer("Lost", backup.path).account, lins) << "the backup has all sign-ins";
    // The backup still lists the thief's sign-in for this account. Restoring a character must not
    // bring it back after the reset.
    EXPECT_NE(thief.web("login", added)["accountid"].toInt(), lins);
    EXPECT_EQ(accountOf(signIn("lin", "b", {{"isNew", true}})), lins);

    // Once the account has no characters, `--forget` erases the name itself and not just its pass
    // phrase. The restore then has to take the name from the backup, too.
    for (const char* name : {"Lin", "Lost"}) service->removePlayer(service->player(name)->record.dwPlayerID);
    HostCommand{"--forget", "Lin"}.run(*service);
    const TemporaryFolder scratch;
    const std::string told = HostCommand::restore("Lost", backup.path, scratch.path).run(*service);
    // The name returns without its pass phrase: the old proof is answered as for an unknown name,
    // and whoever registers the name next gets the restored account.
    EXPECT_NE(told.find("sign in as lin chooses a new pass phrase"), std::string::npos) << told;
    const int32_t restored = service->player("Lost")->account;
    EXPECT_NE(thief.web("login", added)["accountid"].toInt(), restored) << "the name had been erased";
    EXPECT_EQ(signIn("lin", "a").code, ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(accountOf(signIn("lin", "b", {{"isNew", true}})), restored);
}

TEST_F(NamedSignInsTest, HostCanEraseNamesWithoutCharacters)
{
    const Answer anna = signIn("anna smith", "a", {{"isNew", true}}), lin = signIn("lin", "a", {{"isNew", true}});
    const int32_t annas = accountOf(anna);
    service->addPlayer(accountOf(lin), "Lin");
    // Runs the command again on each call, so the same check serves before and after the name is
    // erased.
    const auto isListed = [&] {
        return HostCommand{"--players", ""}.run(*service).find("signs in as anna smith") != std::string::npos;
    };
    EXPECT_TRUE(isListed());
    HostCommand{"--forget", "Anna Smith"}.run(*service);
    EXPECT_FALSE(isListed());
    EXPECT_EQ(service->accounts->lastSignInOf(annas, NamedSignIns::type), "");
    EXPECT_EQ(codeOfLogin({{"account", anna.account}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(signIn("lin", "a").account, lin.account);
    // The name is gone after the first command, and the command reports an unknown name by
    // throwing.
    EXPECT_THROW((HostCommand{"--forget", "Anna Smith"}.run(*service)), std::runtime_error);

    // A modified client does not normalize the name. Similar names would be refused for ever.
    ASSERT_EQ(signIn("MEI", "a", {{"isNew", true}}).code, 1);
    EXPECT_EQ(signIn("mei", "b", {{"isNew", true}}).code, ErrorCode::ERROR_REGIST_NICKNAME);
    const std::string list = HostCommand{"--players", ""}.run(*service), before = "no characters\tsigns in as ";
    // MEI is the one name left without characters, so the first match is its row. The name is cut
    // out from behind the marker up to the end of the line, just as the host would copy it from
    // the list.
    const size_t listed = list.find(before) + before.size();
    HostCommand{"--forget", list.substr(listed, list.find('\n', listed) - listed)}.run(*service);
    EXPECT_EQ(signIn("mei", "b", {{"isNew", true}}).code, 1);
}

/// If two names looked alike, the host could reset the pass phrase of the wrong player.
TEST_F(NamedSignInsTest, RejectsNamesThatLookLikeAnother)
{
    const Answer ann = signIn("ann", "a", {{"isNew", true}});
    ASSERT_EQ(ann.code, 1);
    service->addPlayer(accountOf(ann), "Ann");
    // U+0430 is the Cyrillic letter that looks like a Latin `a`. The two names differ in their
    // bytes but not on the screen.
    const std::string cyrillic = "\u0430nn";
    for (const bool isNew : {false, true})
        EXPECT_EQ(signIn(cyrillic, "b", {{"isNew", isNew}}).code, ErrorCode::ERROR_REGIST_NICKNAME);
    // Ann's name stays reserved after the reset because her account has a character. Otherwise the
    // lookalike could be registered before she chooses a new pass phrase.
    service->named->forget(*service, "ann");
    EXPECT_EQ(signIn(cyrillic, "b", {{"isNew", true}}).code, ErrorCode::ERROR_REGIST_NICKNAME);
    EXPECT_EQ(signIn("ann", "c", {{"isNew", true}}).code, 1);
    EXPECT_EQ(signIn("anna", "d", {{"isNew", true}}).code, 1);

    // Earlier versions accepted such names.
    service->named->all.push_back({cyrillic, sha256("b"), "name-of-another"});
    EXPECT_EQ(signIn(cyrillic, "b").code, 1);
}

/// Given: the host has restored a backup, or started with an empty data folder.
TEST_F(NamedSignInsTest, ForgottenNameCanBeRegisteredAgainWithItsCharacters)
{
    const std::string lins = signIn("lin", "a", {{"isNew", true}}).account;
    const TemporaryFolder earlier;
    // The new folder is empty. The name and its account are now known to the client alone.
    service.emplace(GameService::Options{.data = earlier.path});
    EXPECT_EQ(codeOfLogin({{"account", lins}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);

    // Earlier versions accepted the login, with an empty character list.
    const int32_t since = service->accounts->of(NamedSignIns::type, lins);
    service->addPlayer(since, "Lin");
    EXPECT_EQ(codeOfLogin({{"account", lins}}), 1) << "earlier clients cannot ask the player to register again";
    // The same login is refused if it also tells the name: such a client can register the name
    // again and hand over its old account name in `before`, as the next step does.
    EXPECT_EQ(codeOfLogin({{"account", lins}, {"name", "Lin"}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"isNew", true}, {"before", lins}})), since);
    EXPECT_EQ(codeOfLogin({{"account", lins}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
    EXPECT_NE(accountOf(signIn("mei", "a", {{"isNew", true}, {"before", signIn("lin", "a").account}})), since)
        << "the account has a name";

    // Another player has taken the name, or uses the device.
    const std::string tangs = "name-tang";
    const int32_t played = service->accounts->of(NamedSignIns::type, tangs);
    service->addPlayer(played, "Tang");
    // With `hasOtherName`, the answer tells which characters belong to the account in `before`, so
    // that the player can decide. The request is then repeated with `takes` to claim that account.
    Json::Members other{{"device", "his"}, {"before", tangs}, {"hasOtherName", true}, {"isNew", true}};
    EXPECT_EQ(signIn("gao", "a", other).characters, R"(["Tang"])");
    other.emplace_back("takes", played);
    EXPECT_EQ(accountOf(signIn("gao", "a", other)), played);
    EXPECT_EQ(codeOfLogin({{"account", tangs}}), ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER);
}

TEST_F(NamedSignInsTest, InterceptedSessionCannotAddASignIn)
{
    const PassPhrase::Keys own = PassPhrase::newKeys();
    // Seals the fields like a client and adds the host's current time, by which the host can tell
    // an old request from a new one.
    const auto sealed = [&](Json::Members said) {
        said.emplace_back("now", ask("hostkey", Json::object())["now"]);
        return Json::object(
            {{"client", own.open},
             {"sealed", PassPhrase::seal(Json::object(std::move(said)).text(), hostKey(), own.secret)}});
    };
    const Json guest = Json::object({{"authtype", +AuthType::Device}, {"account", "lin"}});
    const Json login = sealed(guest.members());
    const WebReply reply = service->answer({.path = "/users/login", .host = "", .body = login.text()});
    // The reply itself is readable on the way, so the session must not be in its headers. It is
    // inside the sealed part, as `cookie`.
    for (const auto& [name, value] : reply.headers) EXPECT_NE(name, "Set-Cookie");
    const Json said = Json::parse(PassPhrase::open(Json::parse(reply.body)["sealed"].toText(), hostKey(), own.secret));
    const auto account = static_cast<int32_t>(said["accountid"].toInt());
    EXPECT_EQ(account, service->accounts->find(AuthType::Device, "lin"));

    // The game connection is not encrypted, so that its session can be read. It must not allow linking another sign-in.
    PlainClient thief(*service);
    // Keeps the part before the first semicolon, the name and value that a client sends back,
    // without the attributes of the cookie.
    thief.cookie = said["cookie"].toText().substr(0, said["cookie"].toText().find(';'));
    const Json::Members link{{"accountid", account}, {"authtype", +AuthType::Device}, {"account", "thief"}};
    EXPECT_EQ(thief.web("auth", link)["returncode"].toInt(), ErrorCode::ERROR_CONDITION);
    EXPECT_EQ(thief.web("auth", sealed(link).members())["returncode"].toInt(), ErrorCode::ERROR_CONDITION);
    // Sealing alone proves nothing about the sender, as anyone can seal for the open key. `by`
    // adds an existing sign-in to the account, which somebody who has read just the session does
    // not know.
    Json::Members his = link;
    his.emplace_back("by", guest);
    EXPECT_EQ(thief.web("auth", sealed(his).members())["returncode"].toInt(), 1);

    // The very same sealed text worked before. After two minutes its `now` is too old.
    Time::advance(120);
    EXPECT_EQ(ask("login", login)["returncode"].toInt(), ErrorCode::ERROR_CONDITION) << "a replayed request";
}

TEST_F(NamedSignInsTest, LimitsGuessesPerNetworkWithoutBlockingTheOwner)
{
    signIn("lin", "a", {{"isNew", true}}, "his home");
    const auto guess = [&] { return signIn("lin", "b", {}, "a stranger").code; };
    // Counts the wrong guesses until the host gives another answer. The bound of 1000 ends the
    // loop if there is no limit at all.
    int tries = 0;
    while (tries < 1000 && guess() == ErrorCode::ERROR_REGIST_NICKNAME) ++tries;
    EXPECT_LE(tries, 10);
    EXPECT_EQ(signIn("lin", "a", {}, "a stranger").code, ErrorCode::ERROR_NEED_TIME)
        << "a correct pass phrase does not lift the limit";
    EXPECT_EQ(signIn("lin", "a", {}, "his home").code, 1);
    // A minute gives back a single guess, not the whole allowance: the first is checked again, the
    // second has to wait.
    Time::advance(61);
    EXPECT_EQ(guess(), ErrorCode::ERROR_REGIST_NICKNAME);
    EXPECT_EQ(guess(), ErrorCode::ERROR_NEED_TIME);

    // Neither many new players in one network nor registered names have to wait.
    const auto isNew = [&](int32_t number) {
        const std::string name = std::to_string(number);
        return signIn(name, "a", {}, "a school").code == ErrorCode::ERROR_VERSION_NOTEXIST_PLAYER &&
               signIn(name, "a", {{"isNew", true}}, "a school").code == 1;
    };
    for (tries = 0; tries < 1000 && isNew(tries);) ++tries;
    EXPECT_GE(tries, 100);
    EXPECT_LT(tries, 1000) << "the number of new names is limited, too";
    // The name `0` was registered in the first round of the loop above. The network has reached
    // its limit for new names by now, but this does not affect names that exist.
    for (int i = 0; i < 100; ++i) ASSERT_EQ(signIn("0", "a", {}, "a school").code, 1) << i;
}

/// Players with a saved name and pass phrase can sign in even if the disk is full.
TEST_F(NamedSignInsTest, SavesOnlyNewNames)
{
    ASSERT_EQ(signIn("lin", "a", {{"isNew", true}}).code, 1);
    // Lowers the soft limit for the size of written files, which makes writes fail as on a full
    // disk. The hard limit stays unlimited, so that the soft one can be raised again.
    const auto limitFiles = [](rlim_t size) {
        const rlimit limit{size, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
    };
    // By default, this signal ends the process when a write exceeds the limit. Ignored, it turns
    // into a failed write that the service can handle.
    std::signal(SIGXFSZ, SIG_IGN);
    limitFiles(4096);
    // `takes` and `before` name nothing that could be taken over, so the request changes nothing
    // and must not try to save.
    EXPECT_EQ(signIn("lin", "a", {{"isNew", true}, {"takes", 7}, {"before", "name-that nobody had"}}).code, 1);
    // The second try would succeed if the first had left the name in memory despite the failed
    // save.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(signIn("mei", "a", {{"isNew", true}}).code, ErrorCode::ERROR_INSERT_FAIL)
            << "not registered, as it cannot be saved";
    EXPECT_EQ(signIn("lin", "a").code, 1) << "nothing new to save";
    // The limit applies to the whole process, so later tests would fail to write, too, if it
    // stayed.
    limitFiles(RLIM_INFINITY);
    EXPECT_EQ(signIn("mei", "a", {{"isNew", true}}).code, 1);
}

/// Given: a fake host pretends to have the key pair of a real host.
TEST_F(NamedSignInsTest, FakeHostWithAnothersKeyCannotReadProofs)
{
    const TemporaryFolder elsewhere;
    GameService liar({.data = elsewhere.path});
    const PassPhrase::Keys client = PassPhrase::newKeys();
    // The fake host shows the open key of the real one but still has its own secret key, which
    // does not belong to it.
    liar.named->openKey = hostKey();
    const std::string sealed =
        PassPhrase::seal(R"({"name": "lin", "proof": "a", "isNew": true})", liar.named->openKey, client.secret);
    EXPECT_THROW(PassPhrase::open(sealed, client.open, liar.named->secretKey), std::invalid_argument);
    const Json body = Json::object({{"client", client.open}, {"sealed", sealed}});
    EXPECT_EQ(Json::parse(liar.answer({"/users/namedsignin", "", body.text()}).body)["returncode"].toInt(),
              ErrorCode::ERROR_CONDITION);

    // Forwarding the request to the real host does not help, as only the client can read the reply.
    const std::string answer = ask("namedsignin", body)["sealed"].toText();
    EXPECT_THROW(PassPhrase::open(answer, hostKey(), liar.named->secretKey), std::invalid_argument);
    // The client can open the same answer, so the failure above is due to the key and not to a
    // damaged text.
    EXPECT_FALSE(PassPhrase::open(answer, hostKey(), client.secret).empty());
}

/// Given: the characters belong to a guest account, or to an account that an earlier version created for this device.
TEST_F(NamedSignInsTest, NewNameTakesOverCharactersOfThisDevice)
{
    const std::string device = "0123456789abcdef0123456789abcdef";
    // These account names end in the device's id, by which the characters are found when a request
    // tells its `device`.
    const int32_t google = service->accounts->of(AuthType::Google, "google-" + device),
                  facebook = service->accounts->of(AuthType::FaceBook, "facebook-" + device);
    service->addPlayer(google, "Tang");
    service->addPlayer(facebook, "Bao");
    EXPECT_EQ(signIn("lin", "a", {{"isNew", true}}).characters, "") << "the client links the current account instead";
    EXPECT_EQ(signIn("lin", "a", {{"device", "another"}}).characters, "");
    EXPECT_EQ(signIn("lin", "a", {{"device", device}}).characters, R"(["Tang"]["Bao"])");
    // The accounts of Tang and Bao are the first two, so 3 is lin's own account: `takes` was
    // ignored.
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", "another"}, {"takes", google}})), 3)
        << "the account belongs to another device";
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", device}, {"takes", google}})), google);
    EXPECT_EQ(accountOf(signIn("lin", "a", {{"device", device}, {"takes", facebook}})), google)
        << "the name already has an account with characters";
    EXPECT_EQ(signIn("mei", "a", {{"isNew", true}, {"device", device}}).characters, R"(["Bao"])")
        << "Tang's account has a name";
    EXPECT_EQ(service->accounts->of(AuthType::Google, "google-" + device), google)
        << "earlier clients keep their account";
    // Here the id of the device is at the start of the account name and more text follows it. Such
    // an account has to be found as well.
    service->addPlayer(service->accounts->of(AuthType::Device, device + "-0123456789abcdef"), "Gao");
    EXPECT_EQ(signIn("gao", "a", {{"isNew", true}, {"device", device}}).characters, R"(["Gao"]["Bao"])");
}

/// A command in docs/hosting.md removes all characters that the list of players shows as never played.
TEST_F(NamedSignInsTest, PlayerNamesCannotForgeRowsOfTheHostsList)
{
    PlainClient lin(*service);
    lin.enter("Lin");
    // Imitates a row of the list down to its columns: 12 characters and 16 spaces make 28, the
    // account fills up to 42 and the level up to 52, where the name Lin begins. On a line of its
    // own, it would tell the host to remove a character that is in use.
    const std::string row = "never played" + std::string(16, ' ') + "account 1     level 1   Lin";
    int32_t number = 0;
    // The names contain a line feed, a carriage return, a Unicode line separator, a tab and a
    // terminal's sequence for clearing the screen. They are accepted, so it is up to the list to
    // show them without these characters.
    for (const std::string& name : {"x\n" + row, "y\r" + row, "z\u2028" + row, "a\tb" + row, std::string("b\033[2J")}) {
        const Answer answer = signIn(name, "a", {{"isNew", true}});
        ASSERT_EQ(answer.code, 1) << name;
        service->addPlayer(accountOf(answer), "Hua" + std::to_string(++number));
    }
    // Earlier versions allowed control characters in names and keys.
    const std::string key = "\033[2J" + std::string(40, 'a');
    const Player& old = service->addPlayer(service->accounts->of(AuthType::Device, key), "Lin\033");
    const auto tell = [&](const char* option, const std::string& name) {
        return HostCommand{option, name}.run(*service);
    };

    std::istringstream list(tell("--players", ""));
    std::string unplayed;
    for (std::string line; std::getline(list, line);) {
        EXPECT_TRUE(std::ranges::none_of(toCharacters(line), [](char32_t c) { return c != U'\t' && isControl(c); }))
            << line;
        // The tab separates the character from its sign-in. A second one would let a name add a
        // column.
        EXPECT_LE(std::ranges::count(line, '\t'), 1) << line;
        // Cuts out the name between column 52 and the tab. A row without a tab is read to its end,
        // as `substr` shortens a count that is too large.
        if (line.starts_with("never played")) unplayed += line.substr(52, line.find('\t') - 52) + ' ';
    }
    const std::string id = std::to_string(old.record.dwPlayerID);
    // The character with a control character in its name is listed by its number instead, which
    // the host can type for the commands below.
    EXPECT_EQ(unplayed, "Hua1 Hua2 Hua3 Hua4 Hua5 " + id + ' ');
    EXPECT_EQ(tell("--key", id).find('\033'), std::string::npos);
    tell("--remove", id);
    EXPECT_TRUE(service->player("Lin"));
    EXPECT_FALSE(service->player("Lin\033"));
    try {
        // The failure is recorded only if the command returns. When it throws, as it should, the
        // statement is left before that.
        ADD_FAILURE() << tell("--forget", "b");
    } catch (const std::runtime_error& problem) {
        EXPECT_EQ(std::string_view(problem.what()).find('\033'), std::string_view::npos) << problem.what();
    }
}

/// Earlier versions gave an account the characters Mei, Tang, Old Bao and Yun.
TEST_F(NamedSignInsTest, RemovesUnplayedCharactersOfEarlierVersions)
{
    const int32_t google = service->accounts->of(AuthType::Google, "google-1");
    EXPECT_TRUE(service->players(google).empty());
    // The levels differ from the outcome on purpose: Old Bao has the highest and is removed, Tang
    // has 7 and stays. What counts is whether somebody has signed in with the character.
    for (const auto& [name, level] : {std::pair("Mei", 12), {"Tang", 7}, {"Old Bao", 20}, {"Yun", 3}})
        service->addPlayer(google, name).point(ePOINT::LEVEL) = level;
    PlainClient(*service).enter("Lin");
    const uint32_t tang = service->player("Tang")->record.dwPlayerID;
    PlainClient(*service).ask<_PACKET_RESPONSE_LOGIN>(
        _PACKET_REQUEST_LOGIN{.dwPlayerID = tang, .szOTP = service->accounts->newLoginToken(google)});
    service->player("Tang")->record.HonorData.nAttendcount = 0; // not counted by earlier versions
    // Lin blocks Mei, who is about to be removed. Since Tang belongs to the same account, the
    // entry must move on to him.
    service->player("Lin")->record.ChatBlock[0].szNickName = "Mei";
    service->save();

    service.emplace(GameService::Options{.data = folder.path});
    std::string names;
    // Leaves out the characters that do not belong to a player's account.
    for (const Character* character : service->everybody())
        if (character->account > 0) names += character->name.str() + ' ';
    EXPECT_EQ(names, "Tang Lin ");
    EXPECT_EQ(service->player("Lin")->record.ChatBlock[0].szNickName.view(), "Tang")
        << "the account stays blocked, but not a new character of this name";
}
} // namespace server
