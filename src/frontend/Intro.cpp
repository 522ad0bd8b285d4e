/*
 * Leads from the program start to the sign-in scene through a chain of asynchronous steps.
 * started() prepares texts, log and settings, then the resolution and the movie follow, and
 * EndIntro() hands over to Startup(). From there, the host's identity is checked, the directory is
 * requested, a server is chosen, and OnGotoLogin() loads the next scene. Failures between
 * Startup() and that last step offer a return to Startup() by way of AskToReconnect(), so the code
 * from there on has to bear being run repeatedly.
 */
#include "frontend/Intro.h"

#include "core/Culture.h"
#include "core/FileLogManager.h"
#include "core/UserSetting.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "device/SupportService.h"
#include "engine/App.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "engine/ui/UIRoot.h"
#include "net/ControlService.h"
#include "net/StartupServices.h"
#include "player/GameData.h"

namespace
{
SCENE("Intro", Intro)

constexpr std::array<int, 4> resolutionLines{360, 540, 720, 1080};
constexpr const char* logFile = "Orsolin.log";

std::string textOf(StartupServices::Answer failure)
{
    using Answer = StartupServices::Answer;
    switch (failure) {
    case Answer::Missing: return "Internet Failed";
    case Answer::Useless: return Localization::text("DataMismatchError");
    case Answer::Foreign: return Localization::text("NoHostError");
    case Answer::Blocked: return Localization::text("BlockedError");
    case Answer::Unsaved: return Localization::text("DiskError");
    }
    return "";
}
} // namespace

void Intro::started()
{
    // After a restart within the program, the texts of the last host are loaded. They must not word the questions about a host.
    Localization::clear();
    Localization::load(App::contentPath() / "texts");
    Localization::setLanguage(Settings::text(Localization::settingsKey, NativeManager::GetSystemCulture().name()));
    FileLogManager::instance(); // records from now on; RequestDirectory() selects the host's folder for the file
    Analytics::Setup();
    Analytics::SetCurrentScreen("Start", this);
    // Must precede ChangeResolution() and StartIntro(), which read the resolution and the volumes
    // from userSetting.
    GameData::LoadUserSetting();
    GameData::Inst()->StartSetUserSetting();
    AppsFlyerSingleton::Setup();
    ChangeResolution(GameData::userSetting.resolution);
}

void Intro::ChangeResolution(int resolution)
{
    // An index outside the list becomes 0 lines, which means no limit: 2 gives 720, while 4 or -1
    // gives 0.
    const bool isLevel = resolution >= 0 && resolution < static_cast<int>(resolutionLines.size());
    const int before = Screen::height();
    Screen::setMostLines(isLevel ? resolutionLines[static_cast<size_t>(resolution)] : 0);
    // Starts at once if the height stayed the same; otherwise gives the changed resolution 0.1
    // seconds before the movie starts.
    if (Screen::height() == before) return StartIntro();
    startTask([this]() -> Task {
        co_await Seconds(0.1f);
        StartIntro();
    });
}

void Intro::StartIntro()
{
    if (!m_IntroMovie || !m_IntroMovie->m_MediaPlayer) {
        Log::error(m_IntroMovie ? "Intro::StartIntro => m_IntroMovie.m_MediaPlayer is null !!!!"
                                : "Intro::StartIntro => m_IntroMovie is null !!!!");
        // A missing movie must not stop the start, so it is treated like one that has ended.
        return EndIntro();
    }
    m_IntroMovie->onFinalize = {this, &Intro::EndIntro};
    m_IntroMovie->onError = {this, [this](int, int) { EndIntro(); }};
    const UserSetting& setting = GameData::userSetting;
    // Both volumes are percentages, so their product has to be divided by 10000: 80 and 50 give
    // 4000, thus a volume of 0.4.
    const int percent = setting.mainVolume * setting.bgmVolume;
    m_IntroMovie->m_MediaPlayer->setVolume(static_cast<float>(percent) * 0.0001f);
    m_IntroMovie->object()->setActive(true);
}

/// Hides the intro movie, and continues with Startup().
void Intro::EndIntro()
{
    if (m_IntroMovie) {
        // The callbacks are removed before the movie is hidden; if hiding or a late error called
        // EndIntro() again, Startup() would run twice.
        m_IntroMovie->onFinalize = nullptr;
        m_IntroMovie->onError = nullptr;
        m_IntroMovie->object()->setActive(false);
    }
    Startup();
}

void Intro::Startup() { HostIdentity::instance()->Check({this, &Intro::OnHost}); }

void Intro::OnHost(HostIdentity::Result result)
{
    using Result = HostIdentity::Result;
    // Continues only if Accept() succeeds; a failure is reported as Unsaved, and trying again
    // repeats the whole check.
    const Action accept(this, [this] {
        if (HostIdentity::instance()->Accept()) return RequestDirectory();
        AskToReconnect(StartupServices::Answer::Unsaved, {this, &Intro::Startup});
    });
    // A verified host needs no question. Results other than Verified and Failed leave the decision
    // to the player, with "0" standing for agreement and other answers quitting.
    if (result == Result::Verified) return accept();
    if (result == Result::Failed)
        return AskToReconnect(HostIdentity::instance()->GetFailure(), {this, &Intro::Startup});
    NativeManager::showDialog(
        Localization::text("Notice"), Localization::text(result == Result::Other ? "OtherHost" : "UnencryptedHost"),
        Localization::text("NameFormYes"), Localization::text("Exit"), false,
        [accept](const std::string& answer) { answer == "0" ? accept() : NativeManager::Quit(); });
}

void Intro::RequestDirectory()
{
    FileLogManager::instance()->Setup(logFile); // the host may have another folder than the last one
    const auto services = StartupServices::instance();
    services->RequestServices({this, [this, services](bool isThere) {
                                   if (isThere)
                                       StartupProc(GameData::mainServerId());
                                   else
                                       AskToReconnect(services->GetFailure(), {this, &Intro::Startup});
                               }});
}

void Intro::StartupProc(int serId)
{
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    if (!service || service->servers.empty()) {
        Log::error("The start-up directory has no server for this client.");
        return AskToReconnect(StartupServices::Answer::Missing, {this, &Intro::Startup});
    }
    auto server = std::ranges::find(service->servers, serId, &Server::id);
    if (server == service->servers.end()) {
        // The list is not empty here, so the first entry exists. With servers 3 and 5 and a stored
        // 4, the client moves to 3 and stores that.
        server = service->servers.begin();
        GameData::SetMainServerId(server->id);
    }

    SessionService::Forget();
    const std::string url = server->points.at(+ServerEndPoint::SESSION).ToString();
    ControlService::instance()->Setup(url);
    const auto support = SupportService::Inst();
    support->Setup(url);
    support->RequestPopups();
    support->RequestEnds([](SupportService::ReturnCode, const Held<SupportService::Popups>&) {
        // Runs whatever the request returned, and looks the service up again because it may be
        // gone by the time of the reply.
        if (const auto service = SupportService::Get()) service->CleanCache();
    });
    startTask(OnGotoLogin(5));
}

Task Intro::OnGotoLogin(float duration)
{
    for (float waited = 0; !StartupServices::instance()->IsService(); waited += Time::step()) {
        if (waited > duration) {
            // Trying again here only repeats the wait with the same duration; it does not request
            // the list again.
            AskToReconnect(StartupServices::Answer::Missing,
                           {this, [this, duration] { startTask(OnGotoLogin(duration)); }});
            co_return;
        }
        co_await NextFrame();
    }
    Scenes::load("Login");
}

void Intro::AskToReconnect(StartupServices::Answer failure, Action reconnect)
{
    NativeManager::showDialog(
        "Error", textOf(failure), "ReConnect", "Exit", true,
        [reconnect](const std::string& answer) { answer == "0" ? reconnect() : NativeManager::Quit(); });
}
