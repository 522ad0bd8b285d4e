// Login to the game server, reconnecting, and their messages.

#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "device/SupportService.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "features/arena/ArenaManager.h"
#include "features/growth/SkillManager.h"
#include "features/guild/InterGuild.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/quests/QuestManager.h"
#include "features/shop/IAPManager.h"
#include "features/social/InterCouple.h"
#include "features/social/PartyManager.h"
#include "frontend/Intro.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/Covered.h"
#include "player/Gains.h"
#include "player/GameData.h"
#include "tables/rows/TextRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

#include <algorithm>

namespace
{
using namespace ErrorCode;
using BehaviorState = SocketMng::BehaviorState;

/// Returns the message for an error code, or an empty string if there is none.
std::string textOf(int32_t code)
{
    if (code >= -1) return "";
    const _TABLE_ERRORMESSAGE* message = TableManager::instance()->mTableErrorMessage.Find(-code);
    return message ? message->Text() : std::string();
}

/// Shows the message for the login error `code`. Then calls `onRead`, or restarts the game if the server no longer knows the
/// session or the character. Returns false for codes that it does not handle.
bool explain(int32_t code, Action onRead)
{
    constexpr int32_t ends[] = {ERROR_VERSION_MAINTENANCE, ERROR_VERSION_BLOCK, ERROR_LOGIN_ALREADY,
                                ERROR_LOGIN_ALREADY_CLOSE, ERROR_LOGIN_BLOCK};
    constexpr int32_t forgotten[] = {ERROR_INVALID_OTP, ERROR_LOGIN_NOTEXIST_PLAYER, ERROR_LOGIN_DELETE_CHAR};
    if (std::ranges::count(forgotten, code))
        onRead = [] { SceneChanger::Reboot("Intro", false); };
    else if (!std::ranges::count(ends, code))
        return false;
    const auto answer = [onRead](bool) { onRead(); };
    MessageBox::Set(textOf(code), answer, 0, MessageBox::BS_OK, "",
                    NGType::_AlwaysTop); // in front of the loading screen, too
    return true;
}

/// Offers another login attempt or to quit. `reason`: displayed text; if empty, says that the connection was lost.
void offerAnotherTry(const std::string& reason)
{
    InterWait::Close();
    const auto answer = [](bool again) { again ? SocketMng::Inst()->OnRelogin() : NativeManager::Quit(); };
    MessageBox::MessageData data(reason.empty() ? TableHelper::GetString(6) : reason, answer, 0,
                                 MessageBox::BS_OKCANCEL, "", NGType::_AlwaysTop);
    data.button1 = {TableHelper::GetString(608)};
    data.button2 = {TableHelper::GetString(609), false, true};
    MessageBox::Set(data);
}

void giveUp() { offerAnotherTry(""); }

/// Reports that something blocks the encrypted connection, and offers to restart the game or to quit.
void reportBlocked()
{
    InterWait::Close();
    SocketMng::Inst()->SetBehaviorState(BehaviorState::Logout);
    Intro::AskToReconnect(StartupServices::Answer::Blocked, [] { SceneChanger::Reboot("Intro", false); });
}

void showWaiting(bool waits)
{
    if (waits)
        InterWait::Show(true, 60); // seconds; longer than all attempts with the login
    else
        InterWait::Close();
}

// ---- After the login

/// Applies the data of a successful login or reconnect.
void take(const Held<_PACKET_RESPONSE_LOGIN>& reply)
{
    const auto game = GameData::Inst();
    game->SetUserData(part(reply, reply->UserData));
    game->SetZoneID(reply->UserData.Pos.nZone);
    game->SetPreZoneID(reply->UserData.SavePos.nZone);
    game->preSequenceID = game->SequenceID;
    game->SequenceID = reply->nSequenceID;
    game->szOTP = reply->szOTP.str();
    game->SetEventControl(reply->nEventControl);
    QuestManager::instance()->QuestInit(reply->UserData.QuestData);
    game->StartClientDateTime();
    game->SetServerTime(reply->ServerTime);
}

/// After the player has joined the zone, updates data that may have changed during the absence.
void checkOthersAfterJoining()
{
    SceneChanger::Inst()->callbackAfterJoinZone.push_back([] {
        ArenaManager::instance()->CheckArenaParty();
        if (const auto war = MunpaArenaAlarm::Get()) war->RequestArenaState();
        InterCouple::CheckCouple();
        InterGuild::NotifyRequests();
        EntityMgr::instance()->UpdateFriendList();
        ReloadOnRefusal::refused();
    });
}

int32_t enter(const Held<_PACKET_RESPONSE_LOGIN>& reply)
{
    const auto connection = SocketMng::Inst();
    if (reply->nReturnCode <= 0) {
        connection->SetBehaviorState(BehaviorState::Logout); // the player decides about another attempt
        if (explain(reply->nReturnCode, NativeManager::Quit)) return 0;
        if (reply->nReturnCode >= -1) MessageBox::Set(Localization::text("ErrorConnect")); // these codes have no text
        return reply->nReturnCode;
    }

    connection->SetBehaviorState(BehaviorState::GameProcess);
    take(reply);
    checkOthersAfterJoining();
    SceneChanger::Inst()->ChangeScene(reply->UserData.Pos.nZone);
    SkillManager::instance()->Init();
    EntityMgr::instance()->StartCoroutines();
    PartyManager::instance()->PartyCheck(part(reply, reply->PartyInfo), reply->UserData.dwPlayerID);
    return reply->nReturnCode;
}

/// Handles the login reply after a lost connection.
int32_t comeBack(const Held<_PACKET_RESPONSE_LOGIN>& reply)
{
    const auto connection = SocketMng::Inst();
    if (reply->nReturnCode == ERROR_LOGIN_ALREADY) { // the server has not noticed the lost connection yet
        connection->OnRelogin();
        return 0;
    }
    if (reply->nReturnCode < 1) {
        if (explain(reply->nReturnCode, SceneChanger::SignedOut)) {
            connection->SetBehaviorState(BehaviorState::Logout);
        } else {
            connection->Disconnect();
            offerAnotherTry(textOf(reply->nReturnCode));
        }
        return 0;
    }

    connection->SetBehaviorState(BehaviorState::GameProcess);
    const auto game = GameData::Inst();
    const int32_t zone = game->curZoneID;
    RememberCounts(reply->UserData);
    InterGuild::SetMyMunpa(reply->UserData.MunpaData, reply->UserData.MunpaMemberData.eMunpaGrade);
    take(reply);
    PartyManager::instance()->pckErrorPartyUpdate(part(reply, reply->PartyInfo));
    SkillManager::instance()->InitAndShow(); // skills may have been learned meanwhile
    const auto entities = EntityMgr::instance();
    entities->RemoveAll(true);
    InterWait::Close();
    NGUIManager::instance()->Rejoined(); // windows still show the previous data
    entities->ChangeID(game->preSequenceID, game->SequenceID);
    checkOthersAfterJoining();
    SceneChanger::Inst()->callbackAfterJoinZone.push_back([] {
        if (const auto purchases = IAPManager::Get()) purchases->StartIAP(); // continues interrupted purchases
    });
    if (game->curZoneID == zone)
        SceneChanger::Inst()->JoinZone();
    else if (entities->_MyChar)
        entities->_MyChar->ChangeZone2(game->curZoneID, {});
    else
        SceneChanger::Inst()->ChangeScene(game->curZoneID);
    return reply->nReturnCode;
}

// ---- Session expiry and standby

bool signOut()
{
    return !ownCharacter() && // the character is still displayed behind the message
           explain(ERROR_INVALID_OTP, {});
}

/// Restarts the game after a long standby, or if a notice of the operators says that players have to quit.
void wakeUp(bool hasStoodStill)
{
    const auto restart = [] { SceneChanger::Inst()->Reboot("Intro", false); };
    if (hasStoodStill) return restart();
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    const auto support = SupportService::Get();
    if (!service || service->IsFlag(StartupFlag::NOTIFICATION) || !support) return;
    support->RequestNotice([restart](SupportService::ReturnCode code, const Held<SupportService::Notice>& notice) {
        using Type = SupportService::Type;
        if (code != SupportService::ReturnCode::OK || !notice || !notice->IsValid()) return;
        if (notice->type == Type::Quit || notice->type == Type::QuitMsg) restart();
    });
}

const bool isSet = (SocketMng::theGame = {.enter = enter,
                                          .comeBack = comeBack,
                                          .wait = showWaiting,
                                          .giveUp = giveUp,
                                          .signOut = signOut,
                                          .reportBlocked = reportBlocked,
                                          .wakeUp = wakeUp},
                    true);
} // namespace
