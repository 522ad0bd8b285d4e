/*
 * Drives the intro from its movie through the loading of startup.bson to the Login scene, or to a
 * dialog if the loading fails. Where needed, a test first prepares the transport, the settings or
 * the asset files. It then calls `start()` and compares the scene name or dialog text that
 * `press()` and `after()` return. Some tests replace the fixture's transport with one of their own
 * that gives wrong replies or none.
 */
#include "frontend/Intro.h"
#include "core/UserSetting.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Json.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "engine/ui/TouchInput.h"
#include "engine/ui/UIRoot.h"
#include "FirstStart.h"
#include "net/ControlService.h"
#include "player/GameData.h"

#include <SDL.h>

namespace
{
class IntroTest : public FirstStart
{
protected:
    static void start()
    {
        Scenes::load("Intro");
        after(0.5);
    }
    static std::string skipMovie() { return press("Intro.m_IntroMovie.btnClose"); }
};
} // namespace

TEST_F(IntroTest, MovieWithSubtitlesLeadsToSignIn)
{
    start();
    EXPECT_EQ(Pilot::text("Intro.m_IntroMovie.m_Subtitle"), "") << "no subtitle yet";
    EXPECT_FLOAT_EQ(Scenes::findComponent<AudioSource>()->volume, 0.36f);
    after(1);
    EXPECT_TRUE(Pilot::text("Intro.m_IntroMovie.m_Subtitle").starts_with("The mountains"));
    // The directory is not requested while the movie plays. The next wait ends 0.5 + 1 + 12.5 = 14
    // s after the scene was loaded.
    EXPECT_FALSE(network->wasAskedFor("startup.bson"));

    EXPECT_EQ(after(12.5), "Login") << "movie has ended";
    EXPECT_EQ(GameData::mainServerId(), 1);
    EXPECT_EQ(ControlService::instance()->GetUrl(), "http://127.0.0.1:8080/users/");
    EXPECT_TRUE(network->wasAskedFor("exitbanner"));
}

TEST_F(IntroTest, DropsSessionOfPreviousSignIn)
{
    SessionService().SetSessionCookie("connect.sid=1");
    start();
    ASSERT_EQ(skipMovie(), "Login");
    EXPECT_FALSE(Settings::has(SessionService::STORE_SESSION_KEY));
}

TEST_F(IntroTest, KeysAndTouchSkipMovie)
{
    const std::pair<SDL_Scancode, SDL_Keycode> keys[] = {
        {SDL_SCANCODE_ESCAPE, SDLK_ESCAPE}, {SDL_SCANCODE_SPACE, SDLK_SPACE}, {SDL_SCANCODE_RETURN, SDLK_RETURN}};
    for (const auto& [place, key] : keys) {
        start();
        TouchInput::key(key, true, place);
        TouchInput::key(key, false, place);
        EXPECT_EQ(after(1), "Login") << SDL_GetKeyName(key);
    }
    start();
    EXPECT_EQ(press("Intro.m_IntroMovie.anywhere"), "Login");
}

TEST_F(IntroTest, AsksToRetryWithoutNetwork)
{
    // The transport delivers half of the announced bytes and then drops the exchange. Button 0
    // repeats the request, so the dialog returns until `broken` is cleared.
    network->broken = "startup.bson";
    start();
    EXPECT_EQ(skipMovie(), "Internet Failed");
    EXPECT_EQ(press("PhoneDialog.button0"), "Internet Failed");
    network->broken.clear();
    ASSERT_EQ(press("PhoneDialog.button0"), "Login");

    network->broken = "startup.bson";
    start();
    EXPECT_EQ(skipMovie(), "Login") << "uses the saved directory";

    // The saved directory goes away with the settings, so the same broken reply now leads to the
    // dialog again. Its button 1 quits.
    Settings::removeAll();
    start();
    EXPECT_EQ(skipMovie(), "Internet Failed");
    press("PhoneDialog.button1");
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(IntroTest, ReportsPageThatIsNoGameService)
{
    struct Hotel : HttpTransport
    {
        int status = 200;
        std::string body = "<html>Welcome! Your room number, please</html>";
        void send(std::unique_ptr<HttpExchange> exchange) override { exchange->answer(status, {}, body); }
    };
    const auto hotel = std::make_shared<Hotel>();
    Http::setTransport(hotel);
    const std::string foreign = Localization::text("NoHostError");
    start();
    EXPECT_EQ(skipMovie(), foreign);
    // Status 511 means that a network wants a sign-in first, so it gets the same text as the
    // foreign page with status 200.
    hotel->status = 511;
    EXPECT_EQ(press("PhoneDialog.button0"), foreign);
    hotel->status = 502;
    EXPECT_EQ(press("PhoneDialog.button0"), "Internet Failed") << "gateway error: the service is down behind its proxy";
    hotel->status = 200;
    // This body can be unpacked, but its content is not a directory. That is told apart from a
    // page that is not packed at all.
    hotel->body = gzip("from another version");
    EXPECT_EQ(press("PhoneDialog.button0"), Localization::text("DataMismatchError"));
    Http::setTransport(network);
    EXPECT_EQ(press("PhoneDialog.button0"), "Login") << "network sign-in is done";
}

TEST_F(IntroTest, RejectsDirectoryWithoutUsableServer)
{
    struct Directory : Network
    {
        const char* servers = "[]";
        using Network::Network;
        void send(std::unique_ptr<HttpExchange> exchange) override
        {
            if (!exchange->request().url.ends_with("startup.bson")) return Network::send(std::move(exchange));
            // BSON contains zero bytes, so the text for `gzip` is built from pointer and size
            // instead of relying on a terminator.
            const auto bson =
                Json::parse(R"({"defaults": [{"store": 2, "servers": )" + std::string(servers) + "}]}").bson();
            exchange->answer(200, {}, gzip({reinterpret_cast<const char*>(bson.data()), bson.size()}));
        }
    };
    const auto directory = std::make_shared<Directory>(service);
    Http::setTransport(directory);
    start();
    EXPECT_EQ(skipMovie(), "Internet Failed");
    directory->servers = R"([{"id": 1, "points": []}])";
    EXPECT_EQ(press("PhoneDialog.button0"), "Internet Failed") << "server without an address";
    // Server 1 has an empty list of points and is passed over. Server 2 has no such list at all,
    // which is accepted, so it becomes the main server.
    directory->servers = R"([{"id": 1, "points": []}, {"id": 2}])";
    EXPECT_EQ(press("PhoneDialog.button0"), "Login");
    EXPECT_EQ(GameData::mainServerId(), 2);
}

TEST_F(IntroTest, TimesOutIfServerIsSilent)
{
    struct Silence : HttpTransport
    {
        std::vector<std::unique_ptr<HttpExchange>> waiting;
        // Keeping the exchange leaves the request open. Only the client's own time limit can end
        // it, which happens later than 1 s after the skip but within the next 10 s.
        void send(std::unique_ptr<HttpExchange> exchange) override { waiting.push_back(std::move(exchange)); }
    };
    Http::setTransport(std::make_shared<Silence>());
    start();
    EXPECT_EQ(skipMovie(), "Intro");
    EXPECT_EQ(after(10), "Internet Failed");
}

TEST_F(IntroTest, ContinuesWithoutMovie)
{
    const auto program = App::contentPath();
    Assets::setFiles([program](const std::string& path) -> std::optional<std::string> {
        if (path.starts_with("Movies/")) return std::nullopt;
        return exists(program / path) ? std::optional(readFile(program / path)) : std::nullopt;
    });
    start();
    EXPECT_EQ(after(0.5), "Login");
    EXPECT_EQ(std::ranges::count(network->asked, "/zub/Startup/startup.bson"), 1);
}

TEST_F(IntroTest, ScalesResolutionBySetting)
{
    struct Case
    {
        int width, height, level, newWidth, newHeight;
    };
    // Level 0 gives a height of 360 and level 1 a height of 540, with the width in proportion:
    // 1366 * 360 / 768 = 640.3, so 640. The levels 7 and -1 are out of range and leave the size as
    // it is.
    for (const auto& [width, height, level, newWidth, newHeight] :
         {Case{2400, 1080, 1, 1200, 540}, Case{1366, 768, 0, 640, 360}, Case{1280, 720, 2, 1280, 720},
          Case{640, 480, 3, 640, 480}, Case{2400, 1080, 7, 2400, 1080}, Case{2400, 1080, -1, 2400, 1080}})
    {
        Screen::setSize(width, height);
        GameData::userSetting.resolution = level;
        GameData::SaveUserSetting();
        start();
        EXPECT_EQ(std::pair(Screen::width(), Screen::height()), std::pair(newWidth, newHeight)) << level;
        EXPECT_TRUE(Pilot::find("Intro.m_IntroMovie"));
    }

    // The setting also applies after the window is resized.
    ASSERT_TRUE(Window::openOffscreen(640, 360));
    GameData::userSetting.resolution = 1;
    GameData::SaveUserSetting();
    start();
    // Level 1 would mean 540 lines, but a smaller window is not scaled up.
    EXPECT_EQ(Screen::height(), 360);
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1920, 1080);
    after(0.1);
    EXPECT_EQ(std::pair(Screen::width(), Screen::height()), std::pair(960, 540));
}
