// Tests of the start-up directory and the web API clients, with simulated replies.

#include "../engine/TemporaryFolder.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Gzip.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "frontend/SelectBuildChar.h"
#include "net/ControlService.h"
#include "net/Leaderboard.h"
#include "net/StartupServices.h"
#include "player/GameData.h"

#include <gtest/gtest.h>

namespace
{
// The store of the tested client. Its number in directories and requests is 2, as the entries and
// bodies below show.
constexpr eMARKETTYPE store = eMARKETTYPE::MARKETTYPE_PLAYSTORE;

class WebClientsTest : public testing::Test
{
protected:
    // Records each request and answers it at once with the current fields, so a test sets these
    // before it makes the request. With status 0 the exchange is dropped without an answer, though
    // the request is still recorded.
    struct Web : HttpTransport
    {
        std::vector<HttpRequest> requests;
        int status = 200; // 0: no connection
        HttpFields headers;
        std::string body = "{}";

        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            requests.push_back(exchange->request());
            if (status) exchange->answer(status, headers, body);
        }
    };

    WebClientsTest()
    {
        // Each test gets its own data path, so no directory stored by another test can serve as a
        // fallback.
        App::setDataPath(folder.path);
        Http::setTransport(web);
    }

    bool requestDirectory()
    {
        std::optional<bool> result;
        StartupServices::instance()->RequestServices([&](bool found) { result = found; });
        // The listener is expected to have been called after one frame, since the transport
        // answers within send().
        Frame::run();
        EXPECT_TRUE(result.has_value());
        return result.value_or(false);
    }
    // Packs the directory as the client expects it: a BSON document, compressed with gzip.
    void serve(const Json& directory)
    {
        const auto document = directory.bson();
        web->body = gzip({reinterpret_cast<const char*>(document.data()), document.size()});
    }

    /// Calls `request` with a listener. Returns the return code and the reply that the listener receives.
    template <class Request> std::pair<ReturnCode, Json> ask(Request&& request)
    {
        std::optional<std::pair<ReturnCode, Json>> result;
        request([&](ReturnCode code, const Json& reply) { result = {code, reply}; });
        Frame::run();
        if (!result) Frame::run(); // a login first requests the host's key
        EXPECT_TRUE(result.has_value());
        return result.value_or(std::pair(ReturnCode::Failed, Json()));
    }

    const TemporaryFolder folder;
    const std::shared_ptr<Web> web = std::make_shared<Web>();
};

Json entry(int32_t market, const char* version, const char* url)
{
    return Json::object({{"store", market}, {"version", version}, {"url", url}});
}
} // namespace

TEST_F(WebClientsTest, FindsTheEntryForStoreAndVersion)
{
    // Each of these entries matches in one point only: the first in the store, the second in the
    // version. Neither may be chosen.
    const Json others = Json::array({entry(2, "1.0.51", "old"), entry(1, "1.0.52", "other store")});
    // An empty version marks the default of a store. The unknown store 77 comes first to show that
    // it is skipped and does no harm.
    const Json fallback = Json::array({entry(77, "", "new store"), entry(2, "", "default")});
    const auto chosen = [&](Json services) {
        serve(Json::object({{"services", std::move(services)}, {"defaults", fallback}, {"unknown", 1}}));
        return requestDirectory() ? StartupServices::instance()->GetService(store)->url : "none";
    };
    EXPECT_EQ(chosen(others), "default");
    EXPECT_EQ(chosen(Json::array({entry(2, "1.0.51", "old"), entry(2, "1.0.52", "new")})), "new");
    // The version has a trailing blank, and versions are compared exactly.
    EXPECT_EQ(chosen(Json::array({entry(2, "1.0.52 ", "blank")})), "default");
    // Neither list has an entry for this store, so there is no service at all.
    EXPECT_EQ(StartupServices::instance()->GetService(eMARKETTYPE::MARKETTYPE_MYCARD), nullptr);
    EXPECT_EQ(web->requests[0].url, "http://127.0.0.1:8080/zub/Startup/startup.bson");

    // This directory has no "services", and its entry lacks version and URL. Only the second of
    // the three flag bytes is 1, so POPUP has to be read from there. The server gives only an id
    // and still gets a default address.
    serve(Json::object(
        {{"defaults", Json::array({Json::object({{"store", 2},
                                                 {"flag", Json::Bytes{0, 1, 2}},
                                                 {"servers", Json::array({Json::object({{"id", 3}})})}})})}}));
    ASSERT_TRUE(requestDirectory());
    const Service& service = *StartupServices::instance()->GetService(store);
    EXPECT_TRUE(service.IsFlag(StartupFlag::POPUP));
    EXPECT_FALSE(service.IsFlag(StartupFlag::NOTIFICATION)) << "only 1 means true";
    EXPECT_FALSE(service.IsFlag(StartupFlag::SANDBOX)) << "the byte is missing";
    EXPECT_EQ(service.servers.at(0).points.at(+ServerEndPoint::SESSION).ToString(), "http://127.0.0.1:15000/");
}

TEST_F(WebClientsTest, UsesTheLastValidDirectoryWithoutAConnection)
{
    // An error status makes the client fall back on the stored directory. There is none yet, so
    // the request fails.
    web->status = 503;
    EXPECT_FALSE(requestDirectory()) << "nothing is stored";

    web->status = 200;
    serve(Json::object({{"shareUrl", "good"}}));
    EXPECT_TRUE(requestDirectory());
    const std::string good = web->body;

    std::string withFileName = good, damaged = good;
    // Byte 3 of a gzip header holds its flags, and 8 announces a file name. The data has none, so
    // compressed bytes would be taken for it.
    withFileName[3] = 8;
    damaged[good.size() / 2] ^= 0x55;
    // Covers damage at several layers: the header, the compressed data, a bare signature, no gzip
    // at all, valid gzip without a document, and a document cut in half.
    for (const std::string& body : {withFileName, damaged, std::string("\x1F\x8B"), std::string("<html>"),
                                    gzip("no document"), good.substr(0, good.size() / 2)})
    {
        web->status = 200;
        web->body = body;
        // A reply that arrives but cannot be read counts as failure, even though a good directory
        // is stored. Only the next request, without a usable reply, returns the stored one.
        EXPECT_FALSE(requestDirectory());

        web->status = 503;
        EXPECT_TRUE(requestDirectory()) << "an unreadable directory has replaced the stored one";
        EXPECT_EQ(StartupServices::instance()->GetShareUrl(), "good");
    }
}

TEST_F(WebClientsTest, AcceptsOnlyObjectsAsReplies)
{
    SessionService session;
    session.Setup("http://server/api", true);
    const auto result = [&](int status, std::string body) {
        web->status = status;
        web->body = std::move(body);
        return ask([&](auto listener) { session.Request("ask", Json::object({{"class", 1}}), listener); });
    };
    EXPECT_EQ(result(200, R"({"returncode":1})"), std::pair(ReturnCode::OK, Json::object({{"returncode", 1}})));
    // A reply that arrives but is no object gives Error, while a bad status or no connection gives
    // Failed, even if the body would be valid. The listener gets a null reply in both cases.
    for (const char* body : {"", " \n", "[1]", "1", "null", "<html>", "{\"a\":", "\xFF"})
        EXPECT_EQ(result(200, body), std::pair(ReturnCode::Error, Json())) << body;
    EXPECT_EQ(result(500, "{}"), std::pair(ReturnCode::Failed, Json()));
    EXPECT_EQ(result(0, ""), std::pair(ReturnCode::Failed, Json()));

    // Returns how many entries of a long list survive. The list lies one level down, and the sum 1
    // + 1 = 2 shows that the fields beside and around it are kept when it is cut.
    const auto listed = [&](size_t entries) {
        const Json all = Json::array(Json::Items(entries, 7)), inner = Json::object({{"players", all}, {"page", 1}});
        const auto [code, reply] = result(200, Json::object({{"data", inner}, {"returncode", 1}}).text());
        EXPECT_EQ(reply["data"]["page"].toInt() + reply["returncode"].toInt(), 2);
        return reply["data"]["players"].size();
    };
    EXPECT_EQ(listed(1200), 1200u) << "the longest list of a guild";
    EXPECT_LT(listed(100'000), 2000u) << "long lists are truncated, as each entry can become a row";

    // The base URL had no slash at its end, so the client has to add one.
    EXPECT_EQ(web->requests[0].url, "http://server/api/ask");
    EXPECT_EQ(web->requests[0].body, R"({"class":1})");
    const HttpFields json{{"Content-Type", "application/json; charset=UTF-8"}};
    EXPECT_EQ(web->requests[0].headers, json);
}

TEST_F(WebClientsTest, KeepsTheSessionCookieForTheNextRun)
{
    SessionService session;
    session.Setup("http://server/", false);
    // Answers one request with these headers, and returns the cookie that the session holds
    // afterwards.
    const auto cookieAfter = [&](HttpFields headers) {
        web->headers = std::move(headers);
        ask([&](auto listener) { session.Request("ask", Json(), listener); });
        return session.GetSessionCookie();
    };
    // A cookie without "=" and a value is ignored.
    EXPECT_EQ(cookieAfter({{"set-cookie", "connect.sid"}}), "");
    // Header and cookie names match in any case, a second header of the same name is read too, and
    // the attributes after the semicolon are cut off.
    EXPECT_EQ(cookieAfter({{"Set-Cookie", "lang=en; Path=/"}, {"Set-Cookie", "Connect.SID=s%3A1; Path=/; HttpOnly"}}),
              "Connect.SID=s%3A1");
    // A reply without a cookie keeps the old one. This third request is also the first to send it,
    // which the next check reads.
    EXPECT_EQ(cookieAfter({}), "Connect.SID=s%3A1");
    EXPECT_EQ(web->requests.back().headers.back(),
              (std::pair<std::string, std::string>("Cookie", "Connect.SID=s%3A1")));

    // A new object stands for the next run: it can know the cookie only from the stored settings.
    // Clearing has to remove it there too, or it would return.
    SessionService next;
    next.Setup("http://server/", false);
    EXPECT_TRUE(next.SessionCookieIsSet());
    next.ClearSessionCookie();
    EXPECT_FALSE(Settings::has("SessionCookie"));
}

TEST_F(WebClientsTest, SendsRequestsToTheRightServerWithTheirFields)
{
    const auto game = GameData::Inst();
    game->mainAccount = 7;
    game->SetGameServer({.serverid = 3, .webaddr = "10.0.0.3", .webport = 81});
    const auto control = ControlService::instance();
    control->Setup("http://control:80");
    const auto server = Leaderboard::instance();
    SelectBuildChar lin;
    lin.nickname = "Lin";
    lin.wclass = eCLASS::CLASS_2;
    lin.hairstyle = 5;

    using Listener = SessionService::Listener;
    // Pairs each call with the exact URL and body that it has to send. Account 7 and server 3 come
    // from the game data, not from the arguments.
    const struct
    {
        std::function<void(Listener)> send;
        const char* url;
        const char* body;
    } cases[] = {
        {[&](Listener l) { control->RequestCheckVersion(l); }, "http://control:80/users/checkversion",
         R"({"markettype":2,"clientversion":"1.0.52"})"},
        {[&](Listener l) { control->RequestServerList(l); }, "http://control:80/users/getserverlist", ""},
        {[&](Listener l) { control->RequestServerSelect(4, l); }, "http://control:80/users/selectserver",
         R"({"accountid":7,"serverid":4})"},
        {[&](Listener l) { control->RequestPlayerListOnServer(l); }, "http://control:80/users/getplayerlistonserver",
         R"({"accountid":7,"serverid":3})"},
        {[&](Listener l) { server->RequestRegistPlayer(lin, l); }, "http://10.0.0.3:81/users/registplayer",
         R"({"accountid":7,"nickname":"Lin","faction":0,"class":2,"gender":0,"hairstyle":5,"haircolor":0,"facestyle":0,"voicestyle":0})"},
        {[&](Listener l) { server->RequestUnregistPlayer(4'000'000'000, l); },
         "http://10.0.0.3:81/users/unregistplayer", R"({"accountid":7,"playerid":4000000000})"},
    };
    // The replies are all "{}", so an object without a return code counts as OK. The player id
    // 4000000000 is above 2147483647, and would turn negative if it passed through a signed 32-bit
    // number.
    for (const auto& [send, url, body] : cases) {
        EXPECT_EQ(ask(send).first, ReturnCode::OK);
        EXPECT_EQ(web->requests.back().url, url);
        EXPECT_EQ(web->requests.back().body, body);
    }

    // The leaderboard has to follow a change of game server without being set up again.
    game->SetGameServer({.serverid = 4, .webaddr = "10.0.0.4", .webport = 82});
    EXPECT_EQ(server->GetUrl(), "http://10.0.0.4:82/users/");
}

TEST_F(WebClientsTest, OneTimePasswordIsNeverLogged)
{
    std::string log;
    // Collects only the text of the log entries; the second string and the type are ignored.
    Log::subscribe(Log::Subscriber([&](const std::string& text, const std::string&, Log::Type) { log += text; }));
    const auto control = ControlService::instance();
    control->Setup("http://control/");
    web->body = R"({"returncode":1,"otp":"secret"})";
    // Shows that the password did reach the listener. Otherwise the log could lack it just because
    // the reply was lost.
    EXPECT_EQ(ask([&](auto listener) { control->RequestLogin(listener); }).second["otp"].toText(), "secret");
    EXPECT_EQ(log.find("secret"), std::string::npos);
}
