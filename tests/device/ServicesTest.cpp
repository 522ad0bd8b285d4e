/*
 * Checks which calls reach the analytics, attribution, push and community services by reading the
 * log instead of a network. The fixture subscribes to the log and makes it verbose, so service
 * calls turn up as lines of text. A test acts on a service, lets time pass where the work is
 * deferred, and compares the lines with told(), which also empties the list. So an expectation
 * covers only what happened since the previous one.
 */
#include "../engine/TemporaryFolder.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "device/GLinkController.h"
#include "device/Notification.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Http.h"
#include "engine/Log.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "Pilot.h"
#include "ui/InterExitMessage.h"

#include <gtest/gtest.h>

namespace
{
/// Tests of external services, such as analytics. They read the calls of these services from the log.
class ServicesTest : public testing::Test
{
protected:
    TemporaryFolder folder;
    std::vector<std::string> lines;
    // Declared after lines, which it fills, and unsubscribed in the destructor body, before either
    // member is destroyed.
    Log::Subscriber read{[this](const std::string& text, const std::string&, Log::Type) { lines.push_back(text); }};

    ServicesTest()
    {
        App::setDataPath(folder.path);
        Log::subscribe(read);
        // Set for every test, because the test of quiet logging turns it off and service calls
        // would then leave no lines.
        Log::setVerbose(true);
    }
    ~ServicesTest() override { Log::unsubscribe(read); }

    std::vector<std::string> told() { return std::exchange(lines, {}); }
};
using Lines = std::vector<std::string>;

} // namespace

TEST_F(ServicesTest, CallsAreLoggedOnlyWhileLoggingIsVerbose)
{
    Log::setVerbose(false);
    Analytics::Setup();
    Analytics::LogEvent("item_acquire");
    AppsFlyerSingleton::Setup();
    AppsFlyerSingleton::SendEventLogin();
    Frame::run();
    EXPECT_EQ(told(), Lines());
}

TEST_F(ServicesTest, SendsAnalyticsEventsAfterSetup)
{
    // Dropped, not queued: the list expected below starts with item_acquire, although Setup()
    // follows directly.
    Analytics::LogEvent("too_early");
    Analytics::Setup();
    Analytics::LogEvent("item_acquire");
    Analytics::LogEvent("changeScene", "name", "Login");
    Analytics::LogEvent(Analytics::Event::LEVEL_UP,
                        {{Analytics::Param::LEVEL, 14}, {Analytics::Param::CHARACTER, "Li"}});
    Analytics::LogEvent("speed", "value", 0.5);
    Analytics::SetCurrentScreen("OnOpen", GameObject::create("window")->add<InterExitMessage>());
    Analytics::SetUserId("7");
    EXPECT_EQ(told(), (Lines{"FirebaseAnalytics.logEvent(\"item_acquire\", null)",
                             "FirebaseAnalytics.logEvent(\"changeScene\", {name: \"Login\"})",
                             "FirebaseAnalytics.logEvent(\"level_up\", {level: 14, character: \"Li\"})",
                             "FirebaseAnalytics.logEvent(\"speed\", {value: 0.5})",
                             "FirebaseAnalytics.logEvent(\"screen_view\", "
                             "{screen_class: \"InterExitMessage\", screen_name: \"OnOpen\"})",
                             "FirebaseAnalytics.setUserId(\"7\")"}));
}

TEST_F(ServicesTest, SendsAttributionEvents)
{
    AppsFlyerSingleton::SendEventLogin();
    EXPECT_EQ(told(), Lines());
    Settings::setText("AppsFlyerDevKey", "secret");
    AppsFlyerSingleton::Setup();
    Frame::run();
    // Setup() may log other things, but not the key. Reading the lines here also empties the list
    // for the checks that follow.
    for (const std::string& line : told()) EXPECT_EQ(line.find("secret"), line.npos) << line;

    // Only exact milestones are sent. Level 14 counts while 13 and 15 do not, and 61 sends nothing
    // although it is above 60.
    for (int level : {0, 13, 14, 15, 30, 45, 60, 61, 80, 99, 100, 101}) AppsFlyerSingleton::SendEventLevelup(level);
    Lines levels;
    for (const char* level : {"14", "30", "45", "60", "80", "100"})
        levels.push_back("AppsFlyer.sendEvent(\"af_level_achieved\", {af_level: \"" + std::string(level) + "\"})");
    EXPECT_EQ(told(), levels);

    AppsFlyerSingleton::SendEventLogin();
    // Prices become short plain text: 0.1f gives 0.1 without the rounding digits of a float, and
    // 1234567 gets no exponent or decimals.
    AppsFlyerSingleton::SendEventPurchase(12, 0.1f, "TWD");
    AppsFlyerSingleton::SendEventPurchase(12, 1234567.0f, "");
    AppsFlyerSingleton::SendEventTutorialComlete(true, 2500);
    EXPECT_EQ(
        told(),
        (Lines{"AppsFlyer.sendEvent(\"af_login\", {})",
               "AppsFlyer.sendEvent(\"af_purchase\", "
               "{af_content_id: \"12\", af_price: \"0.1\", af_currency: \"TWD\"})",
               "AppsFlyer.sendEvent(\"af_purchase\", "
               "{af_content_id: \"12\", af_price: \"1234567\", af_currency: \"\"})",
               "AppsFlyer.sendEvent(\"af_tutorial_completion\", {af_success: \"True\", af_content_id: \"2500\"})"}));
    // A repeated parameter name is an error, not a silent overwrite.
    EXPECT_THROW(AppsFlyerSingleton::SendEvent("twice", {{"a", "1"}, {"a", "2"}}), std::invalid_argument);
}

TEST_F(ServicesTest, SubscribesToPushMessagesAfterSetup)
{
    const auto messages = Notification::instance();
    // Both calls are lost before Setup(). The list at the end holds each call once, in the order
    // of the later calls, so nothing is replayed.
    messages->CreateChannel("News", "News", "What is new");
    messages->SubscribeToTopic("News");
    EXPECT_EQ(told(), Lines());

    messages->Setup();
    EXPECT_EQ(messages->GetDeviceToken(), "");
    // The token arrives some time after Setup(), so the test waits for it before it subscribes.
    EXPECT_TRUE(Pilot::until([&] { return !messages->GetDeviceToken().empty(); }));
    messages->SubscribeToTopic("News");
    messages->CreateChannel("News", "News", "What is new");
    EXPECT_EQ(told(), (Lines{"MessageService.subscribeToTopic(\"News\")",
                             "NotificationControler.CreateChannel(\"News\", \"News\", \"What is new\")"}));
}

TEST_F(ServicesTest, SharesAScreenshotWithTheCommunity)
{
    ASSERT_TRUE(Window::openOffscreen(40, 30));
    Settings::setText("CommunitySecretKey", "secret");
    const auto community = GLinkController::instance();
    community->OnClickGlinkButton();
    community->OnClickScreenShotButton();
    const auto file = folder.path / "GLShareImage.png";
    EXPECT_TRUE(Pilot::until([&] { return exists(file); }));
    // Drops the lines of other sources, so that only the community calls and their order are
    // compared.
    std::erase_if(lines, [](const std::string& line) { return !line.starts_with("Community."); });
    EXPECT_EQ(told(), (Lines{"Community.showWidgetWhenClosed(false)", "Community.openHome()",
                             "Community.writeArticle(\"" + file.string() + "\")"}));
}
