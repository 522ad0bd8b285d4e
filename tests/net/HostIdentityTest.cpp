/*
 * Runs whole client starts against a simulated service, to check that a host must prove its key
 * before it gets the credential that belongs to this key. Each start stores the typed address,
 * loads the first scene and returns either the dialog that opened or the scene reached. A relay
 * replaces the HTTP transport: it records requests without a TLS pin, and it can drop, refuse or
 * forge replies. Tests change the key pair of the service to simulate another host, then compare
 * credentials and folders between starts. The relay's switches stay set until a test resets them.
 */
#include "net/HostIdentity.h"

#include "../device/NamedPlayer.h"
#include "../frontend/FirstStart.h"
#include "device/NativeManager.h"
#include "device/SocialManager.h"
#include "engine/Files.h"
#include "net/ControlService.h"
#include "server/accounts/NamedSignIns.h"

namespace
{
/// Fixture for the identity check of hosts, with a simulated man in the middle.
class HostIdentityTest : public FirstStart
{
protected:
    /// Man in the middle: HTTP transport that can forge the replies to requests for the host's key.
    struct Relay : Network
    {
        // Gets the parsed request, or a default Json if the body is empty, and the genuine reply.
        // The result is sent as it is, so it need not be JSON.
        std::function<std::string(const Json& request, const Json& reply)> forge;
        std::vector<std::string> unencrypted; // requested paths
        bool swallowsTls = false;             // encrypted requests get no reply
        bool knowsKeys = true;                // false: the request for the host's key is unknown
        bool isHotel = false;                 // all other requests get the sign-in page of a network
        using Network::Network;

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            const HttpRequest& request = exchange->request();
            if (request.tlsPin.empty()) unencrypted.push_back(request.url.substr(request.url.find('/', 7)));
            // The exchange is kept, not destroyed, so the client sees silence rather than an error
            // and has to run into its own timeout.
            if (swallowsTls && !request.tlsPin.empty()) return unanswered.push_back(std::move(exchange));
            // This comes before the check of isHotel. With both switches set, the request for the
            // key gets 404 while the others get the web page.
            if (!knowsKeys && request.url.ends_with("hostkey")) return exchange->answer(404);
            if (isHotel) return exchange->answer(200, {}, "<html>");
            if (!forge || !request.url.ends_with("hostkey")) return Network::send(std::move(exchange));
            const Json reply = Json::parse(service.answer(server::toWebRequest(request)).body);
            exchange->answer(200, {}, forge(request.body.empty() ? Json() : Json::parse(request.body), reply));
        }
    };
    std::shared_ptr<Relay> relay = std::make_shared<Relay>(service);

    // The initializer also installs the pair in the service, so each test begins with this
    // identity.
    const PassPhrase::Keys first = become(PassPhrase::newKeys());
    const std::string here = "friend.example:8080", elsewhere = "new.example:8080";

    HostIdentityTest()
    {
        Http::setTransport(relay);
        // A pin makes the service offer TLS. Tests clear it to simulate a host without TLS.
        service.options.tlsPin = "pin";
    }

    /// Gives the host another identity: the key pair `keys`. Returns `keys`.
    PassPhrase::Keys become(const PassPhrase::Keys& keys)
    {
        service.named->openKey = keys.open;
        service.named->secretKey = keys.secret;
        return keys;
    }
    /// Starts the client with the host address `typed`. Returns the text of the dialog that opens, or else the name of the
    /// scene.
    std::string start(const std::string& typed)
    {
        HostIdentity::SetHost(data.path, typed);
        return restart();
    }
    std::string restart()
    {
        // The list covers one start only, so tests can compare it with an exact number of
        // requests.
        relay->unencrypted.clear();
        Scenes::load("Intro");
        after(0.5);
        return press("Intro.m_IntroMovie.btnClose");
    }
    static std::string credential() { return NativeManager::GetGenerationUniqueID(); }
    static std::string folder() { return App::dataPath().filename(); }
    // These texts are read before a test can replace them, so they are the client's own wording.
    const std::string other = Localization::text("OtherHost"), unencrypted = Localization::text("UnencryptedHost");
};
} // namespace

TEST_F(HostIdentityTest, KnownHostReadsOneSealedRequestBeforeTls)
{
    const std::string log = "of a client that still plays alone";
    std::ofstream(data.path / "Orsolin.log") << log;
    EXPECT_EQ(start(here), "Login") << "first contact";
    EXPECT_EQ(readFile(data.path / "Orsolin.log"), log);
    // The first contact takes two requests for the key. The next start takes one, as the key is
    // known by then.
    EXPECT_EQ(relay->unencrypted, (std::vector<std::string>(2, "/users/hostkey")));
    const std::string own = credential();
    EXPECT_EQ(start(here), "Login");
    EXPECT_EQ(relay->unencrypted, std::vector<std::string>{"/users/hostkey"});
    EXPECT_EQ(credential(), own);

    relay->unencrypted.clear();
    HostIdentity::instance()->Check([](HostIdentity::Result) {});
    Http::send({.url = "http://" + here + "/users/getservertime"}, [](const HttpReply&) {});
    EXPECT_EQ(relay->unencrypted, std::vector<std::string>{"/users/hostkey"}) << "others stay encrypted meanwhile";
    // Lets the check finish before the service loses its pin.
    after(1);

    // A known host can still prove its key without TLS, so there is no warning and the account
    // stays the same.
    service.options.tlsPin.clear(); // as before TLS
    EXPECT_EQ(start(here), "Login");
    EXPECT_EQ(credential(), own);
}

TEST_F(HostIdentityTest, ReplacedHostGetsAnotherAccount)
{
    start(here);
    const std::string own = credential();
    const auto second = become(PassPhrase::newKeys());
    // A host can supply texts, so it could disguise the warning about its own replacement. The
    // dialog must show the built-in text instead.
    Localization::setText("OtherHost", "en", "An update is ready. Press Yes."); // as loaded from the last host
    EXPECT_EQ(restart(), other);
    EXPECT_EQ(relay->unencrypted, std::vector<std::string>(3, "/users/hostkey"))
        << "nothing is loaded before the answer";
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
    // The second host at an address gets a folder with the first 8 digits of its key added, and
    // the first host keeps its own.
    EXPECT_EQ(folder(), here + '+' + second.open.substr(0, 8));
    const std::string atSecond = credential();
    EXPECT_NE(atSecond, own);
    EXPECT_EQ(start(here), "Login");
    EXPECT_EQ(credential(), atSecond);

    // The former key is still known at this address, so there is no question, and its own
    // credential returns.
    become(first);
    EXPECT_EQ(restart(), "Login") << "the former host is back";
    EXPECT_EQ(credential(), own);

    // The player accepted the second key only; a third one needs a new answer. The second button
    // quits the client.
    become(PassPhrase::newKeys());
    EXPECT_EQ(start(here), other) << "the answer was for one host";
    press("PhoneDialog.button1");
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(HostIdentityTest, KeyLeadsToTheAccountAtANewAddress)
{
    start(here);
    const std::string own = credential();
    EXPECT_EQ(start(elsewhere), "Login");
    EXPECT_EQ(credential(), own);
    EXPECT_EQ(start(elsewhere), "Login");
    EXPECT_EQ(relay->unencrypted, std::vector<std::string>{"/users/hostkey"});

    // No key is expected at an address that was never used, so an unknown host gets in without a
    // warning, but with a new account. At a known address, the same change must raise the warning.
    become(PassPhrase::newKeys());
    EXPECT_EQ(start("third.example:8080"), "Login") << "the first host at this address";
    EXPECT_NE(credential(), own);
    become(PassPhrase::newKeys());
    EXPECT_EQ(start(elsewhere), other);
}

TEST_F(HostIdentityTest, KnownHostAtTheAddressOfAnotherIsNotExpected)
{
    start(here);
    const std::string own = credential();
    become(PassPhrase::newKeys());
    EXPECT_EQ(start(elsewhere), "Login");
    const std::string atSecond = credential();
    // The second host is known, but from the other address. It still causes a warning here, where
    // the first host is expected; once accepted, it gets the account that it already has.
    EXPECT_EQ(start(here), other);
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
    EXPECT_EQ(credential(), atSecond);
    EXPECT_EQ(start(here), "Login") << "both are known here now";
    become(first);
    EXPECT_EQ(start(here), "Login");
    EXPECT_EQ(credential(), own);
}

/// Given: the host has moved, and a man in the middle lets no encrypted request pass.
TEST_F(HostIdentityTest, TimeoutDoesNotLeadToTheFormerAddress)
{
    start(here);
    relay->swallowsTls = true;
    start(elsewhere);
    EXPECT_EQ(after(11), "Internet Failed");
    // Silence must not make the client fall back to requests without encryption: the list holds
    // only the two requests of a first contact.
    EXPECT_EQ(relay->unencrypted, std::vector<std::string>(2, "/users/hostkey"));
    relay->swallowsTls = false;
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
}

TEST_F(HostIdentityTest, HostsThatDoNotKnowTheRequestHaveNoKey)
{
    relay->knowsKeys = false;
    relay->isHotel = true;
    // A 404 for the key alone does not prove that an older host is there. The other requests
    // return a web page, so the client reports that there is no host instead of offering to go on
    // unencrypted.
    EXPECT_EQ(start(here), Localization::text("NoHostError"));
    relay->isHotel = false;
    EXPECT_EQ(press("PhoneDialog.button0"), unencrypted);
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
    SocialManager::instance()->Login(AuthType::Device, {});
    std::optional<Json> answer;
    ControlService::instance()->RequestLogin([&](ReturnCode, const Json& reply) { answer = reply; });
    after(1);
    EXPECT_TRUE(answer && answer->has("otp"));
    SocialManager::instance()->Logout(Action());

    relay->knowsKeys = true;
    EXPECT_EQ(start(here), "Login") << "the host has been updated";
    const std::string own = credential();
    // The key is expected in both cases: from earlier visits, or from the digits typed behind the
    // address. A host that shows no key gets a separate account, and the own one returns with the
    // key.
    for (const std::string& known : {here, "new.example/" + first.open.substr(0, 20)}) {
        relay->knowsKeys = false;
        EXPECT_EQ(start(known), unencrypted) << "another host, or a man in the middle";
        EXPECT_EQ(press("PhoneDialog.button0"), "Login");
        EXPECT_NE(credential(), own);
        relay->knowsKeys = true;
        EXPECT_EQ(start(known), "Login");
        EXPECT_EQ(credential(), own);
    }
}

TEST_F(HostIdentityTest, FullDiskDoesNotSendTheCredentialToAnotherHost)
{
    start(here);
    const std::string next = become(PassPhrase::newKeys()).open;
    // Plain files take every name from 8 digits up to the whole key, in steps of 8, so no folder
    // can be created for the new host.
    for (size_t digits = 8; digits <= next.size(); digits += 8) // files in the way of the new folder
        std::ofstream(data.path / "hosts" / (here + '+' + next.substr(0, digits)));
    EXPECT_EQ(restart(), other);
    relay->asked.clear();
    EXPECT_EQ(press("PhoneDialog.button0"), Localization::text("DiskError"));
    // Without a folder, the client would still hold the credential of the former host, so it must
    // stop before it sends any request.
    EXPECT_TRUE(relay->asked.empty());
}

TEST_F(HostIdentityTest, KeyDigitsProtectTheFirstContact)
{
    const std::string digits = first.open.substr(0, 20);
    EXPECT_EQ(start(here + '/' + digits), "Login");
    become(PassPhrase::newKeys());
    // Nothing is known about this address yet, but the typed digits do not match the key, so even
    // the first contact raises the warning.
    EXPECT_EQ(start(elsewhere + '/' + digits), other);
    // The digits are too few, not hexadecimal (20 characters that end in "ghij"), or both.
    for (const char* refused : {"/0123", "/0123456789abcdefghij", "/b"})
        EXPECT_THROW(HostIdentity::SetHost(data.path, here + refused), std::invalid_argument) << refused;
}

TEST_F(HostIdentityTest, ManInTheMiddleCannotPassForTheHost)
{
    start(here);
    const std::string own = credential();
    relay->asked.clear();

    // Sends the client's own sealed message back beside the genuine key. The client must tell its
    // own message from an answer of the host.
    relay->forge = [&](const Json& request, const Json&) { // the client could decrypt its own message
        return Json::object({{"key", first.open}, {"now", 1}, {"sealed", request["sealed"]}}).text();
    };
    EXPECT_EQ(start(here), Localization::text("BlockedError"));
    relay->forge = [](const Json&, const Json&) { return "<html>"; };
    EXPECT_EQ(press("PhoneDialog.button0"), Localization::text("NoHostError"));
    // The right key without a sealed proof counts as no proof, as the key is public. The pin in
    // such a reply must be ignored too, which the check of pinnedKey shows.
    const auto unencryptedReply = [&](const Json&, const Json&) {
        return Json::object({{"key", first.open}, {"tlspin", "another"}}).text();
    };
    relay->forge = unencryptedReply;
    EXPECT_EQ(press("PhoneDialog.button0"), unencrypted);
    // Nothing may be loaded from this host before the player has accepted it.
    EXPECT_FALSE(relay->wasAskedFor("startup.bson"));
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
    EXPECT_NE(credential(), own);
    EXPECT_EQ(Http::pinnedKey(), "");
    relay->forge = nullptr; // could now relay the proof of a pass phrase
    // The relay passes genuine replies again, but this start was accepted as unencrypted, so
    // signing in by name must still be refused.
    SocialManager::instance()->Login(AuthType::Apple, {});
    signInByName("Lin");
    EXPECT_EQ(Pilot::text("NameForm.labelMessage"), Localization::text("NameFormOldHost"));
    Pilot::press("NameForm.btnCancel");
    relay->forge = unencryptedReply;
    EXPECT_EQ(restart(), unencrypted) << "the answer was for one start";
}

/// Given: a host with an earlier version, without TLS.
TEST_F(HostIdentityTest, CredentialIsEncryptedForTheVerifiedHostOnly)
{
    service.options.tlsPin.clear();
    start(here);
    SocialManager::instance()->Login(AuthType::Device, {});
    const auto signIn = [&] {
        // The callback writes to this local variable, so the reply has to arrive within the second
        // that follows.
        std::optional<Json> answer;
        ControlService::instance()->RequestLogin([&](ReturnCode, const Json& reply) { answer = reply; });
        after(1);
        return answer && answer->has("otp");
    };
    EXPECT_TRUE(signIn());
    const PassPhrase::Keys thief = PassPhrase::newKeys();
    // The thief's key replaces that of the host in both rounds. With the genuine time, the sign-in
    // succeeds, which shows that the client encrypted for the key it knew. Without a time, it must
    // fail.
    for (const bool hasTime : {true, false}) {
        relay->forge = [&](const Json&, const Json& reply) {
            Json forged = Json::object({{"returncode", 1}, {"key", thief.open}});
            if (hasTime) forged.set("now", reply["now"]);
            return forged.text();
        };
        EXPECT_EQ(signIn(), hasTime) << "encrypted for the host as before, or not sent";
    }
}
