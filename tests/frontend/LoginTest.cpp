#include "../device/NamedPlayer.h"
#include "../server/LocalService.h"
#include "core/StringMng.h"
#include "device/SupportService.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Finger.h"
#include "engine/ui/TouchHandler.h"
#include "frontend/UIAccLinkActivate.h"
#include "frontend/UILoginActivate.h"
#include "net/ControlService.h"
#include "net/StartupServices.h"
#include "Pilot.h"
#include "player/GameData.h"

#include <gtest/gtest.h>

namespace
{
constexpr const char* terms = "Login.m_EndUserLicense";
constexpr const char* buttons = "Login.m_Login";

/// Fixture for the sign-in scene. The addresses of the services are already known. A frame lasts 0.1 s.
class LoginTest : public testing::Test
{
protected:
    TemporaryFolder data;
    LocalService service;

    LoginTest()
    {
        Time::setFrameStep(0.1);
        App::setDataPath(data.path);
        Localization::load(App::contentPath() / "texts");
        bool known = false;
        StartupServices::instance()->RequestServices([&](bool found) { known = found; });
        Pilot::until([&] { return known; });
        const auto address = StartupServices::instance()
                                 ->GetService(eMARKETTYPE::MARKETTYPE_PLAYSTORE)
                                 ->servers.at(0)
                                 .points.at(0)
                                 .ToString();
        SupportService::Inst()->Setup(address);
        ControlService::instance()->Setup(address);
    }

    /// In the sign-in scene, returns what is visible: "dialog", "terms", "buttons" or "nothing to do". Otherwise, returns the
    /// name of the scene.
    static std::string shows()
    {
        if (Scenes::active()->name != "Login") return Scenes::active()->name;
        if (Pilot::find("PhoneDialog")) return "dialog";
        if (Pilot::find(terms)) return "terms";
        return Pilot::find(buttons) ? "buttons" : "nothing to do";
    }
    static std::string start()
    {
        Scenes::load("Login");
        return after(1);
    }
    static std::string after(double seconds)
    {
        for (int frames = static_cast<int>(std::lround(seconds * 10)); frames > 0; --frames) Frame::run();
        return shows();
    }
    static void agree(int agreement) { Pilot::press(std::string(terms) + ".m_License" + std::to_string(agreement)); }
    static std::string press(int button)
    {
        Pilot::press(std::string(buttons) + ".activeObjects" + std::to_string(button));
        return after(1);
    }
};
} // namespace

TEST_F(LoginTest, GuestAcceptsTermsOnce)
{
    GameData::SetMainServerId(99);
    Settings::setText(Localization::settingsKey, "Klingon");
    ASSERT_EQ(start(), "terms");
    EXPECT_EQ(GameData::mainServerId(), 1);
    EXPECT_EQ(Localization::language().code, "zh-TW");
    EXPECT_EQ(Settings::text(Localization::settingsKey), "Klingon") << "the host may have this language";
    EXPECT_EQ(StringMng::Format("{0:t}", DateTime(2026, 1, 31, 15, 4)), "下午3:04")
        << "time format follows the language";
    EXPECT_TRUE(Pilot::text("Login.m_EndUserLicense.m_TermsOfPrivacy").starts_with("隱私權"));

    agree(0);
    agree(1);
    EXPECT_EQ(after(0.5), "terms");
    agree(0); // withdraws the agreement
    EXPECT_EQ(after(5), "terms");
    agree(0);
    EXPECT_EQ(after(1.5), "buttons");

    ASSERT_EQ(press(3), "Patch");

    bool answered = false;
    ControlService::instance()->RequestLogin([&](auto...) { answered = true; });
    Pilot::until([&] { return answered; });
    EXPECT_EQ(service.last("login")["account"].toText(), SocialManager::instance()->MainSocial()->AccountID);
    EXPECT_EQ(start(), "Patch") << "no question at the next start";
}

TEST_F(LoginTest, ReportsDiskErrorWhenSavingGuestKey)
{
    GameData::Inst()->reSelect = true;
    start();
    const auto inTheWay = data.path / "device-id.part";
    create_directory(inTheWay); // simulates a full disk
    EXPECT_EQ(press(3), "dialog");
    EXPECT_EQ(Pilot::text("PhoneDialog.labelMessage"), Localization::text("DiskError"));
    EXPECT_TRUE(service.last("login").isNull());
    Pilot::press("PhoneDialog.button0");
    EXPECT_EQ(after(0.5), "buttons");

    std::filesystem::remove(inTheWay);
    EXPECT_EQ(press(3), "Patch");
    EXPECT_TRUE(exists(data.path / "device-id"));
}

TEST_F(LoginTest, ShowsHostNoticeDuringItsPeriod)
{
    struct Case
    {
        const char *text, *shown;
    };
    Time::setUtcNow(DateTime(2027, 1, 2, 18, 0).toUniversal());
    for (const auto& [text, shown] : {Case{"Closed tonight:\r\nno power.\n", "Closed tonight:\nno power."},
                                      {"from 2027-01-02 18:00\nuntil 2027-01-02 18:01\nNow", "Now"},
                                      {"until 2027-01-02 18:00\nOver", ""},
                                      {"from 2027-01-02 18:01\nLater", ""},
                                      {"from tomorrow on", "from tomorrow on"},
                                      {"\uFEFFFrom: 2027-01-02\r\nUntil: 2027-01-02\r\nToday", "Today"},
                                      {"From 2027-01-03\nTomorrow", ""},
                                      {"UNTIL 2027-01-01\nYesterday", ""},
                                      {" \n", ""}})
    {
        SafeFile file(service.options.data / "notice.txt");
        file.write(text);
        file.commit();
        EXPECT_EQ(start(), *shown ? "dialog" : "terms") << text;
        if (!*shown) continue;
        EXPECT_EQ(Pilot::text("PhoneDialog.labelMessage"), shown);
        Pilot::press("PhoneDialog.button0");
        EXPECT_EQ(after(1), "terms") << "notice does not block the game";
    }
}

TEST_F(LoginTest, DefaultsToEnglishForUnknownSystemLanguage)
{
    setenv("LANG", "de_DE.UTF-8", 1);
    start();
    EXPECT_EQ(Localization::language().code, "en");
}

TEST_F(LoginTest, RefusedSignInCanBeRepeated)
{
    Settings::setText("SignInServices", "refuse");
    GameData::Inst()->reSelect = true;
    EXPECT_EQ(start(), "buttons");
    EXPECT_TRUE(service.last("intronotice").isNull());
    EXPECT_EQ(press(0), "buttons");
    Settings::setText("SignInServices", "");
    press(0);
    takeName("Lin");
    EXPECT_TRUE(Pilot::until([] { return shows() == "Patch"; }));
}

TEST_F(LoginTest, BackKeyAsksToQuit)
{
    const auto pressBack = [] {
        Finger::key(Key::Back);
        return after(0.2);
    };
    ASSERT_EQ(start(), "terms");
    EXPECT_EQ(pressBack(), "dialog");
    EXPECT_EQ(pressBack(), "terms");
    EXPECT_FALSE(Frame::hasQuit());
    pressBack();
    Pilot::press("PhoneDialog.button0");
    after(0.2);
    EXPECT_TRUE(Frame::hasQuit());
}

TEST_F(LoginTest, PilotReachesSignIn)
{
    Scenes::load("Intro");
    EXPECT_TRUE(Pilot::playUntil("sign-in", Time::real() + 60));
}

TEST_F(LoginTest, ShowsOnlyAccountLinksOfTheStore)
{
    const auto table = GameObject::create("table")->add<Table>();
    const auto links = GameObject::createInactive("links")->add<UIAccLinkActivate>();
    links->uiTable = table;
    for (auto& button : links->activeObjects) {
        button = GameObject::create("button", table->object());
        button->add<Filling>()->setSize(100, 40);
    }
    links->object()->setActive(true);
    Frame::run();
    EXPECT_FALSE(links->activeObjects[2]->isActive()) << "no sign-in with Apple in this store";
    EXPECT_EQ(links->activeObjects[0]->position().y - links->activeObjects[1]->position().y, 40);
}

TEST_F(LoginTest, HiddenSignInButtonsLeaveNoGap)
{
    const auto ways = GameObject::createInactive("ways")->add<UILoginActivate>();
    for (size_t i = 0; i < ways->activeObjects.size(); ++i) {
        ways->activeObjects[i] = GameObject::create("button", ways->object());
        ways->activeObjects[i]->setPosition({0, -10.0f * static_cast<float>(i), 0});
    }
    ways->object()->setActive(true);
    Frame::run();
    EXPECT_FALSE(ways->activeObjects[2]->isActive()) << "no sign-in with Apple in this store";
    EXPECT_EQ(ways->activeObjects[3]->position().y, -20);
}

// ---- Notices

namespace
{
struct NoticeCase
{
    const char* name;
    int type;
    int button; // button to press; -1: no dialog is expected
    const char* result;
    const char* link = "https://example.com/news";
    const char* end = "20991231235959";
    int flag = 1;

    friend void PrintTo(const NoticeCase& notice, std::ostream* out) { *out << notice.name; }
};

class NoticeTest : public LoginTest, public testing::WithParamInterface<NoticeCase>
{
};
} // namespace

TEST_P(NoticeTest, ShowsNoticeBeforeSignIn)
{
    const NoticeCase& notice = GetParam();
    service.script("intronotice",
                   server::send(Json::object({{"notice", Json::array({Json::object({{"version", "1"},
                                                                                    {"flag", notice.flag},
                                                                                    {"type", notice.type},
                                                                                    {"datestart", "20200101000000"},
                                                                                    {"dateend", notice.end},
                                                                                    {"message", "The server rests."},
                                                                                    {"link", notice.link}})})}})
                                    .text()));
    std::string opened;
    Log::Subscriber read = [&](const std::string& text, const std::string&, Log::Type) {
        if (text.starts_with("Opens ")) opened = "opens ";
    };
    Log::subscribe(read);

    std::string shown = start();
    if (notice.button >= 0) {
        ASSERT_EQ(shown, "dialog");
        EXPECT_EQ(Pilot::text("PhoneDialog.labelMessage"), "The server rests.");
        Pilot::press("PhoneDialog.button" + std::to_string(notice.button));
        shown = after(1);
    }
    EXPECT_EQ(opened + (Frame::hasQuit() ? "quits" : shown), notice.result);
    Log::unsubscribe(read);
}

INSTANTIATE_TEST_SUITE_P(Notices, NoticeTest,
                         testing::Values(NoticeCase{"Close", 1, 0, "terms"}, NoticeCase{"Quit", 2, 0, "quits"},
                                         NoticeCase{"ViewAndGoOn", 3, 0, "opens terms"},
                                         NoticeCase{"GoOn", 3, 1, "terms"},
                                         NoticeCase{"ViewAndQuit", 4, 0, "opens quits"},
                                         NoticeCase{"QuitWithoutView", 4, 1, "quits"},
                                         NoticeCase{"LinkToAFile", 3, 0, "terms", "file:///etc/passwd"},
                                         NoticeCase{"OfAnUnknownType", 5, -1, "terms"},
                                         NoticeCase{"ThatIsOver", 1, -1, "terms", "", "20210101000000"},
                                         NoticeCase{"ForOtherPhones", 1, -1, "terms", "", "20991231235959", 3}),
                         [](const auto& info) { return info.param.name; });
