/*
 * Runs the lobby, where the player chooses a server, changes the account and checks the downloaded
 * files. At the start the server list is loaded, then the character list, whose callback supplies
 * the server to preselect. _ServerSelect holds the selection that the label and EnterServer()
 * read. A change of account runs through logout, sign-in and SocialLoginNext(), which ends with
 * loading the characters again; signedIn_ keeps the state to return to if the sign-in fails or is
 * refused.
 */
#include "frontend/Lobby.h"

#include "assets/ResourceChecker.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "device/NativeManager.h"
#include "device/Notification.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "net/ControlService.h"
#include "net/StartupServices.h"
#include "player/GameData.h"
#include "ui/MessageBox.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Lobby/Lobby.prefab", Lobby)

std::string text(const char* term) { return Localization::text(term); }
} // namespace

void Lobby::created()
{
    labelServer->setText("");
    MessageBox::Inst()->LoadResource();
    GameData::InitBannedWord();
}

void Lobby::started()
{
    goResCheck->setActive(false);
    _wndAccount->setActive(false);
    Analytics::SetCurrentScreen("Start", this);
    const auto notification = Notification::instance();
    notification->Setup();
    notification->SubscribeToTopic("News");
    notification->CreateChannel("News", text("News"), text("NewsDescription"));

    // The character list is requested only from the callback of the server list, so that
    // PreselectServer() finds the servers loaded.
    _ServerSelect->GetServerList({this, [this] { _CharSelect->GetCharList({this, &Lobby::PreselectServer}); }});
}

void Lobby::PreselectServer(int32_t id)
{
    _ServerSelect->_SelectServer(id);
    UpdateServerName();
}

void Lobby::UpdateServerName() { labelServer->setText(CharNode::serverIDtoName(_ServerSelect->selectedserver)); }

void Lobby::LoadingUI(bool show) { panelLoading->setActive(show); }

// Servers open and close at any time, so that each action reloads the list.

void Lobby::OnClickCharacterSelect()
{
    // Stays visible until EnterServer() rejects the selection; on success it is left on for what
    // follows.
    LoadingUI(true);
    _ServerSelect->GetServerList({this, &Lobby::EnterServer});
}

void Lobby::EnterServer()
{
    // A negative selection means none. Server 0 is tried as a default, and if the selection is
    // still negative, the player is told that all servers are closed.
    if (_ServerSelect->selectedserver < 0) PreselectServer(0);
    if (_ServerSelect->selectedserver < 0) MessageBox::Set(text("AllServersClosed"));
    if (!GameData::Inst()->ServerInChecker(_ServerSelect->selectedserver)) return LoadingUI(false);
    Analytics::LogEvent("login_enter_select");
    _ServerSelect->SelectServerList();
}

void Lobby::OnClickServerList()
{
    Analytics::LogEvent("login_serverlist");
    _ServerSelect->GetServerList({this, &Lobby::UpdateServerName});
}

void Lobby::OnClickCharacterList()
{
    Analytics::LogEvent("login_characterlist");
    _ServerSelect->GetServerList({this, &Lobby::UpdateServerName});
}

void Lobby::OnClickAccount() { _wndAccount->setActive(true); }

// ---- Change of the account

/// Signs out, then signs in with the service `type`. If this fails, restores the previous sign-in. Asks a guest with characters
/// for confirmation before changing to another type.
void Lobby::ChangeAccount(AuthType type)
{
    const auto accounts = SocialManager::instance();
    // Without this check, a second attempt during a pending sign-in would replace the saved state,
    // and Restore() would no longer lead back to the previous sign-in.
    if (accounts->MainSocialType() != AuthType::None) signedIn_ = accounts->States(); // None: a sign-in is pending
    const auto signIn = [this, type, accounts] {
        accounts->Login(type, {this, [this, accounts](bool success) {
                                   success ? SocialLoginNext() : accounts->Restore(signedIn_);
                               }});
    };
    const auto change = [this, signIn, accounts] { accounts->Logout({this, signIn}); };
    // Only sign-ins by name (Apple) can be repeated. Other types are guests of earlier versions.
    const AuthType current = accounts->MainSocialType();
    const bool hasName = current == AuthType::None || current == AuthType::Apple;
    // A guest with two characters who picks another type is asked first; with an empty playerList,
    // or when choosing the same type again, the change starts at once.
    if (!hasName && type != current && !GameData::Inst()->playerList.empty())
        MessageBox::Ask(text("LobbyLeaveGuest"), {this, change});
    else
        change();
}

void Lobby::SocialLoginNext()
{
    const auto onReply = [this](ReturnCode result, const Json& reply) {
        // A request that did not succeed is repeated after the dialog, with the new sign-in kept;
        // a return code other than 1 goes back to the previous one instead.
        if (result != ReturnCode::OK)
            return NativeManager::showDialog(text("Notice"), text("ErrorReConnect"), text("Ok"), "", false,
                                             {this, [this](const std::string&) { SocialLoginNext(); }});
        if (const int64_t code = reply["returncode"].toInt(); code != 1) {
            SocialManager::instance()->Restore(signedIn_);
            return NativeManager::showDialog(text("Notice"), text(ControlService::RefusalText(code)), text("Ok"), "",
                                             false, {});
        }
        const auto game = GameData::Inst();
        game->mainAccount = static_cast<int32_t>(reply["accountid"].toInt());
        game->szOTP = reply["otp"].toText();
        _wndAccount->setActive(false);
        _CharSelect->GetCharList({this, &Lobby::PreselectServer}); // the other account has other characters
    };
    ControlService::instance()->RequestLogin({this, onReply});
}

// ---- Check of the downloaded files

void Lobby::OnClickResCheck()
{
    const auto answer = [this] {
        // The window may be gone by the time the player answers.
        if (!goResCheck) return;
        goResCheck->setActive(true);
        startTask(CheckAndRecovery());
    };
    MessageBox::Ask(text("ResCheckTry"), {this, answer});
}

Task Lobby::CheckAndRecovery()
{
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    Task check = ResourceChecker::CheckAndRecovery(AssetStore::library(), AssetStore::database(),
                                                   service ? service->url : "", {this, &Lobby::OnCheck});
    bool isReadable = false;
    try {
        co_await check;
        isReadable = true;
    } catch (const std::exception&) {
        logCaught("the check of the files");
    }
    // An exception leaves the check without a final report, so this reports one failure; otherwise
    // the progress window would stay open without a message.
    if (!isReadable) OnCheck(1, {}, 0, 1);
}

void Lobby::OnCheck(float progress, const aCache& file, int32_t, int32_t failed)
{
    // Below 1, only the display changes, for example the slider to 0.5 at half. At 1 the result is
    // shown, and the progress window closes only after the player has answered the message.
    if (progress < 1) {
        slider->setValue(progress);
        value->setText(StringMng::Format(text("ResCheckProcess"), file.FileName));
        Message->setText(text("ResCheckTitle"));
        return;
    }
    MessageBox::Set(text(failed == 0 ? "ResCheckSuccess" : "ResCheckFailed"),
                    {this, [this](bool) { goResCheck->setActive(false); }});
}
