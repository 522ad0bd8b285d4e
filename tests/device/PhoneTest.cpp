/*
 * Checks the device functions of NativeManager: dialogs, host addresses, memory, device id,
 * permissions, pictures of the screen and the player's country. Listeners made by say() write
 * their answers to `said`, and heard() runs frames before it returns and clears that text. Some
 * tests offer a simulated Java class to control what the phone replies; the others use the
 * desktop's own implementation. Files go to a temporary folder that is set as the data path for
 * each test.
 */
#include "../engine/TemporaryFolder.h"
#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/render/Picture.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "Pilot.h"
#include "ui/Keys.h"

#include <fstream>
#include <gtest/gtest.h>

namespace
{
class PhoneTest : public testing::Test
{
protected:
    TemporaryFolder folder;
    std::string said;

    PhoneTest() { App::setDataPath(folder.path); }

    // The mark consists of the name, the answer and a space, so a dialog closed with its first
    // button gives "second0 ".
    NativeManager::Listener say(const std::string& name)
    {
        return [this, name](const std::string& answer) { said += name + answer + ' '; };
    }
    // Clearing the text lets the next comparison see only new answers. An unexpected additional
    // answer makes the comparison fail too.
    std::string heard()
    {
        Frame::run();
        Frame::run();
        return std::exchange(said, {});
    }
    void pressBack() { Finger::key(Key::Back); }
};

/// Simulates a phone that replies with `answers`: to GetHostAddress() with the entry of the host, to GetTotalMemory() with the
/// entry "memory".
void answerLikeThis(const std::map<std::string, JavaValue>& answers)
{
    // The answers are captured by value, because the lambdas are called after this function has
    // returned.
    Java::offer("com.vantor.main.NativeManager", [answers] {
        auto phone = std::make_shared<JavaObject>("phone");
        // A host without an entry makes at() throw, which stands for a Java call that fails.
        phone->on("GetHostAddress", [answers](std::string host) { return answers.at(host); });
        phone->on("GetTotalMemory", [answers] { return answers.at("memory"); });
        auto type = std::make_shared<JavaObject>("type");
        type->on("Instance", [phone] { return phone; });
        return type;
    });
}
} // namespace

TEST_F(PhoneTest, DialogsOpenOneAfterTheOther)
{
    // The listener opens another dialog while "Notice" is already waiting. The new one has to
    // queue behind it, so the order is first, second, again.
    NativeManager::showDialog("Error", "Internet Failed", "ReConnect", "Exit", true, [this](const std::string& button) {
        said += "first" + button + ' ';
        NativeManager::showDialog("Again", "", "Yes", "No", true, say("again"));
    });
    NativeManager::showDialog("Notice", "The server rests.", "Ok", "", false, say("second"));
    EXPECT_EQ(Pilot::text("PhoneDialog.labelMessage"), "Internet Failed");
    EXPECT_EQ(Pilot::text("PhoneDialog.button1"), "Exit");
    Pilot::press("PhoneDialog.button1");
    EXPECT_EQ(heard(), "first1 ");

    EXPECT_EQ(Pilot::text("PhoneDialog.labelTitle"), "Notice");
    // An empty text for the second button means that there is no such button.
    EXPECT_FALSE(Pilot::find("PhoneDialog.button1"));
    pressBack();
    EXPECT_EQ(heard(), "") << "not cancelable";
    // The waiting dialog and its listener must survive a change of the scene, or the caller would
    // never get an answer.
    Scenes::load("Intro"); // destroys all objects of the scene
    Frame::run();
    Pilot::press("PhoneDialog.button0");
    EXPECT_EQ(heard(), "second0 ");

    EXPECT_EQ(Pilot::text("PhoneDialog.labelTitle"), "Again");
    // In a dialog that can be cancelled, the back key counts as the second button, hence the
    // answer 1.
    pressBack();
    EXPECT_EQ(heard(), "again1 ");
    EXPECT_FALSE(Pilot::find("PhoneDialog"));
    // A result that arrives while no dialog is open must not call an old listener again.
    NativeManager::instance()->onDialogResult("0");
    EXPECT_EQ(heard(), "");
}

TEST_F(PhoneTest, LongDialogTextCanBeScrolled)
{
    Time::setFrameStep(0.1);
    // The lengths range from a short text to one that is too long for the box, whose height is
    // limited to 720.
    for (const int lines : {10, 20, 60}) {
        std::string notice = "The first line";
        for (int line = 2; line <= lines; ++line) notice += "\nLine " + std::to_string(line);
        NativeManager::showDialog("Notice", notice, "Ok", "", false, say(""));
        Frame::run();
        const auto label = Pilot::find("PhoneDialog.labelMessage")->get<Label>();
        const auto view = label->object()->getAbove<UIScrollView>();
        // The label must have room for all lines, at least one font size for each. Otherwise the
        // end of the text would be missing even after scrolling.
        EXPECT_GE(label->height(), lines * label->fontSize());
        EXPECT_LE(Pilot::find("PhoneDialog.box")->get<Widget>()->height(), 720);
        EXPECT_NEAR(view->panel()->clipRect().y1, view->bounds().y1, 1) << "not scrolled to the start";
        // Drags much farther than the text is long, so that the view overshoots. The frames after
        // it give the view time to come to rest.
        if (view->shouldMove()) Finger().drag(view->object(), {0, 3000});
        for (int frame = 0; frame < 60; ++frame) Frame::run(); // springs back to the end
        // The lower edge of the visible part has to reach the end of the text, with a tolerance of
        // 1.
        EXPECT_LE(view->panel()->clipRect().y0, view->bounds().y0 + 1) << lines;
        Pilot::press("PhoneDialog.button0");
        EXPECT_EQ(heard(), "0 ");
    }
}

TEST_F(PhoneTest, BackKeyOfADialogDoesNotReachTheGame)
{
    const auto game = GameObject::create("game")->add<UIRoot>();
    int backs = 0;
    // Counts the back keys that get through to the game. The count must stay 0 while a dialog is
    // open, even if that dialog ignores the key.
    Keys::onBack.add(game, [&] { ++backs; });
    NativeManager::showDialog("Exit?", "", "Exit", "Cancel", true, say(""));
    Frame::run();
    pressBack();
    EXPECT_EQ(heard(), "1 ");
    NativeManager::showDialog("Notice", "The server rests.", "Ok", "", false, say(""));
    Frame::run();
    pressBack();
    EXPECT_EQ(heard(), "") << "not cancelable";
    EXPECT_EQ(backs, 0);
    Pilot::press("PhoneDialog.button0");
    EXPECT_EQ(heard(), "0 ");
    // No dialog is left, so this key press is the first that the game receives.
    pressBack();
    Frame::run();
    EXPECT_EQ(backs, 1);
}

TEST_F(PhoneTest, ReadsHostAddressesAndMemory)
{
    answerLikeThis({{"none", "[]"},
                    {"empty", ""},
                    {"text", "unknown host"},
                    {"two", R"(["10.0.0.1","2001:db8::7"])"},
                    {"odd", R"(["10.0.0.1","example.com","10.0.0.2"])"},
                    {"memory", 3 * 1024 - 1}});
    using EndPoints = std::vector<HostEndPoint>;
    // An empty list, an empty reply, a reply that is not JSON and a failing call all give an empty
    // result instead of an exception.
    for (const char* host : {"none", "empty", "text", "a host that fails"})
        EXPECT_EQ(NativeManager::GetHostAddress(host, 80).get(), EndPoints()) << host;
    EXPECT_EQ(NativeManager::GetHostAddress("two", 80).get(), (EndPoints{{"10.0.0.1", 80}, {"2001:db8::7", 80}}));
    // Reading stops at the first entry that is not a numeric address, so the valid one after it is
    // dropped as well.
    EXPECT_EQ(NativeManager::GetHostAddress("odd", 80).get(), (EndPoints{{"10.0.0.1", 80}}));
    // 3071 / 1024 is rounded down to 2.
    EXPECT_EQ(NativeManager::GetTotalMemory(), 2);
}

TEST_F(PhoneTest, DesktopImplementsThePhoneInterface)
{
    // An address in numeric form is returned as it is, together with the port.
    EXPECT_EQ(NativeManager::GetHostAddress("127.0.0.1", 7).get().at(0), (HostEndPoint{"127.0.0.1", 7}));
    EXPECT_GT(NativeManager::GetTotalMemory(), 100);
    EXPECT_EQ(NativeManager::GetAndroidID().size(), 16u);
    const auto id = folder.path / "device-id";
    // The file begins with the Android id, which is shorter than the whole content.
    EXPECT_TRUE(readFile(id).starts_with(NativeManager::GetAndroidID())) << "stored for the next start";
    EXPECT_EQ(status(id).permissions(), std::filesystem::perms(0600)) << "other users could sign in with the id";
    for (const auto& path : {NativeManager::GetDownloadStorage(), NativeManager::GetExternalStorage()})
        EXPECT_TRUE(path.starts_with(folder.path.string()) && is_directory(std::filesystem::path(path))) << path;

    int used = 0;
    NativeManager::GetUsedMemory([&](int memory) { used = memory; });
    Frame::run();
    EXPECT_GT(used, 1000);

    // An empty list of permissions is an error of the caller and is reported at once, not through
    // the listener.
    EXPECT_THROW(NativeManager::RequestPermission({}, nullptr), std::invalid_argument);
    NativeManager::RequestPermission({Permission::CAMERA, Permission::GET_ACCOUNTS}, [this](const auto& results) {
        for (const PermissionResult& one : results) said += one.permission + '=' + std::to_string(one.result) + ' ';
    });
    // The desktop grants what is asked for, with the result 0, and keeps the order of the request.
    EXPECT_EQ(heard(), "android.permission.CAMERA=0 android.permission.GET_ACCOUNTS=0 ");
}

TEST_F(PhoneTest, RestrictsFileModeOfExistingDeviceId)
{
    const auto id = folder.path / "device-id";
    const std::string key = "0123456789abcdef0123456789abcdef";
    // The stream is a temporary object, so the file is written and closed before the next line
    // changes its mode.
    std::ofstream(id) << key + "\r\n"; // with a line end from an editor
    permissions(id, std::filesystem::perms(0644));
    // The line end must not become part of the id, and reading the id has to tighten the mode of
    // the existing file.
    EXPECT_EQ(NativeManager::GetGenerationUniqueID(), key);
    EXPECT_EQ(status(id).permissions(), std::filesystem::perms(0600));
}

TEST_F(PhoneTest, TakesAPictureOfTheScreen)
{
    // The folder part of the name must be ignored: the picture ends up in Pictures under the bare
    // file name. An empty error text means success.
    NativeManager::ScreenShot("../2026-12-23", say("error:"));
    EXPECT_EQ(heard(), "error:there is no screen ");
    ASSERT_TRUE(Window::openOffscreen(40, 30));
    NativeManager::ScreenShot("../2026-12-23", say("error:"));
    EXPECT_EQ(heard(), "error: ");
    EXPECT_EQ(Picture::load(folder.path / "Pictures" / "2026-12-23.png")->width(), 40);
}

// ---- The player's country, which is determined once per process, so that each case is a separate test

namespace
{
// One reply of the geolocation service, with the country code that is expected from it. A status
// of 0 means that no reply comes.
struct Country
{
    const char* name;
    int status;
    const char* reply;
    const char* code;

    // Lets the test framework show the name of a case instead of its raw bytes.
    friend void PrintTo(const Country& country, std::ostream* out) { *out << country.name; }
};

class CountryTest : public PhoneTest, public testing::WithParamInterface<Country>
{
};

struct GeolocationService : HttpTransport
{
    int requests = 0;
    void send(std::unique_ptr<HttpExchange> exchange) override
    {
        ++requests;
        const Country& country = CountryTest::GetParam();
        // Without an answer, the exchange is destroyed at the end of this function. The caller has
        // to notice this as a lost request.
        if (country.status) exchange->answer(country.status, {}, country.reply);
    }
};
} // namespace

TEST_P(CountryTest, FindsTheCountryAndRemembersIt)
{
    // The language setting provides the fallback: ZH is its language part, and the region TW is
    // read from it directly.
    setenv("LANG", "zh_TW.UTF-8", 1);
    const auto service = std::make_shared<GeolocationService>();
    Http::setTransport(service);
    NativeManager::GetCountryCode(say(""));
    EXPECT_EQ(heard(), std::string(GetParam().code) + ' ');
    NativeManager::GetCountryCode(say("at once "));
    // Compared without running a frame, since a known country is reported during the call. The
    // single request shows that the fallback after a failure is remembered as well.
    EXPECT_EQ(said, "at once " + std::string(GetParam().code) + ' ');
    EXPECT_EQ(service->requests, 1);
    EXPECT_EQ(NativeManager::GetSystemRegion(), "TW");
}

// The code from the service is changed to capital letters. In the case "refused" it must be
// ignored although it is there, because the status reports a failure.
INSTANTIATE_TEST_SUITE_P(Replies, CountryTest,
                         testing::Values(Country{"found", 200, R"({"status":"success","countryCode":"us"})", "US"},
                                         Country{"refused", 200, R"({"status":"fail","countryCode":"us"})", "ZH"},
                                         Country{"notJson", 200, "<html>", "ZH"}, Country{"error", 500, "", "ZH"},
                                         Country{"lost", 0, "", "ZH"}),
                         [](const auto& info) { return info.param.name; });
