/*
 * Drives the sign-in scene as a state machine: the `_Init` and `_Proc` methods belong to the
 * states of `m_Mode`, and the replies of services and dialogs decide which state comes next. A
 * normal start passes the operators' notice and then repeats the last sign-in; if that fails, the
 * player must close the licence before the sign-in buttons appear. A successful sign-in of either
 * kind ends in `Next`, which loads the patch scene. With `GameData::reSelect` set, the scene
 * starts at the buttons instead.
 */
#include "frontend/Login.h"

#include "assets/AudioManager.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "net/StartupServices.h"
#include "player/GameData.h"
#include "ui/Keys.h"

namespace
{
SCENE("Login", Login)

const Service* serviceOfThisBuild() { return StartupServices::instance()->GetService(Purchase::GetMarkeType()); }
} // namespace

void Login::started()
{
    SetActiveLogin(false);
    Keys::onBack.add(this, [this] {
        const State state = m_Mode.Get();
        if (state == State::Login || state == State::FirstLogin || state == State::ActiveLogin)
            NativeManager::AskToQuit();
    });
    AudioManager::instance()->LoadDirectSceneSnd("Sounds/Musics/Login.ogg"); // other music may be missing yet
    if (GameData::Inst()->reSelect) {
        // The service entry is looked up here too, because this path skips `Start_Init` and
        // `Login_Init`, and `ActiveLogin_Init` needs it to count the servers.
        m_Service = serviceOfThisBuild();
        m_Mode.Set(State::ActiveLogin);
        return;
    }
    m_Mode.Init(State::Start);
    const std::string language = Settings::text(Localization::settingsKey);
    if (!language.empty() && !Localization::setLanguage(language)) {
        Localization::setLanguage("Chinese (Traditional)");
        // The saved name is written back after the fallback, so that `Patch::AddTexts`, which
        // reads the same setting, can try the player's language again.
        Settings::setText(Localization::settingsKey, language); // the texts of the host may have it
    }
    GameData::Inst()->SetAppInfo();
}

void Login::updated()
{
    m_Mode.Proc();
    waiting->setActive(m_Mode.Get() == State::Start || m_Mode.Get() == State::Login);
}

void Login::SetActiveLogin(bool active)
{
    if (m_Login) m_Login->object()->setActive(active);
    titleFigure->setActive(active);
    title->object()->setActive(active);
}

// ---- Notice of the operators

void Login::Start_Init()
{
    Analytics::SetCurrentScreen("Start", this);
    m_Service = serviceOfThisBuild();
    if (m_Service && m_Service->IsFlag(StartupFlag::NOTIFICATION)) skipNotice = true;
    if (skipNotice) {
        m_Mode.Set(State::Login);
        return;
    }
    SupportService::Inst()->RequestNotice(
        {this, [this](SupportService::ReturnCode, const Held<SupportService::Notice>& notice) {
             m_Notice = notice;
             // A separate flag marks the reply, since the notice itself may be null; `Start_Proc`
             // waits for the flag and then goes on to the sign-in.
             m_CompletedNotice = true;
         }});
}

void Login::Start_Proc()
{
    if (m_CompletedNotice) m_Mode.Set(m_Notice && m_Notice->IsValid() ? State::Notice : State::Login);
}

void Login::Notice_Init() { ViewNotice(*m_Notice); }

void Login::ViewNotice(const SupportService::Notice& notice)
{
    using Type = SupportService::Type;
    const bool hasLink = notice.type == Type::CloseMsg || notice.type == Type::QuitMsg;
    const bool quits = notice.type == Type::Quit || notice.type == Type::QuitMsg;
    if (!hasLink && !quits && notice.type != Type::Close) { // unknown type of a newer server
        m_Mode.Set(State::Login);
        return;
    }
    const std::string last = Localization::text(quits ? "Exit" : "Close");
    NativeManager::showDialog(Localization::text("Notifications"), notice.message,
                              hasLink ? Localization::text("View") : last, hasLink ? last : "", true,
                              {this, [this, hasLink, quits, link = notice.link](const std::string& button) {
                                   // For `QuitMsg` the buttons are View and Exit, and View opens
                                   // the link and then still quits. For `CloseMsg` both buttons
                                   // lead on to the sign-in.
                                   if (hasLink && button == "0") Window::openUrl(link);
                                   if (quits)
                                       NativeManager::Quit();
                                   else
                                       m_Mode.Set(State::Login);
                               }});
}

// ---- Sign-in

void Login::Login_Init()
{
    m_Service = serviceOfThisBuild();
    const auto servers = m_Service ? m_Service->servers : std::vector<Server>();
    // A saved server that is no longer listed is replaced by the first one: with servers 3 and 5
    // and a saved 4, it becomes 3. An empty list changes nothing.
    if (!servers.empty() && std::ranges::find(servers, GameData::mainServerId(), &Server::id) == servers.end())
        GameData::SetMainServerId(servers.front().id);

    SocialManager::instance()->CheckLogIn(
        {this, [this](bool success) { m_Mode.Set(success ? State::Next : State::FirstLogin); }});
}

void Login::FirstLogin_Init() { m_EndUserLicense->object()->setActive(true); }

void Login::FirstLogin_Proc()
{
    if (m_EndUserLicense && !m_EndUserLicense->isActive()) m_Mode.Set(State::ActiveLogin);
}

void Login::ActiveLogin_Init()
{
    SetActiveLogin(true);
    m_ServerChanger->setActive(m_Service && m_Service->servers.size() > 1);
}

void Login::SignIn(AuthType type)
{
    // A failed sign-in changes no state, so the buttons stay for another try.
    SocialManager::instance()->Login(type, {this, [this](bool success) {
                                                if (success) m_Mode.Set(State::Next);
                                            }});
}

void Login::Next_Init()
{
    AppsFlyerSingleton::SendEventLogin();
    Scenes::load("Patch");
}
