/*
 * Runs developer commands from chat lines and reads or changes a few things in the running game. A
 * command loses its slashes, then ClientOrder tries to answer it on the spot. What it declines
 * goes to the server, whose reply updates the user data and the skills before the caller's action
 * runs. The zone, startup and camera functions are static and work on shared managers, so they
 * need no earlier command.
 */
#include "developers/DevelopManager.h"

#include "core/StringMng.h"
#include "device/Purchase.h"
#include "engine/Log.h"
#include "features/growth/SkillManager.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "net/CommonSocket.h"
#include "net/protocol/packets/System.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/TableManager.h"
#include "world/CameraManager.h"
#include "world/EntityMgr.h"
#include "world/GameMain.h"

// ---- Commands

bool DevelopManager::DevelopeOrder(const std::string& szText, Action actionResponse)
{
    if (!szText.starts_with('/')) return false;
    szDevCommand.clear();
    // Drops the slashes, except one right after a carriage return: "/home 1/2" becomes "home 12",
    // while "/a\r/b" becomes "a\r/b".
    for (size_t i = 0; i < szText.size(); ++i)
        if (szText[i] != '/' || (i > 0 && szText[i - 1] == '\r')) szDevCommand += szText[i];
    Log::information("[DevelopManager::DevelopeOrder] szDevCommand=" + szDevCommand);
    if (ClientOrder(szDevCommand)) return true;

    // The callback holds its own copy of actionResponse, so it does not depend on the parameter
    // when the reply arrives.
    const auto onReply = [actionResponse](const Held<_PACKET_RESPONSE_COMMAND>& reply) {
        Log::information(StringMng::Format("[DevelopManager::DevelopeOrder] retValue = {0}", reply->nReturnCode));
        // A code of zero or less leaves the user data as it is and skips actionResponse.
        if (reply->nReturnCode <= 0) return reply->nReturnCode;
        const auto game = GameData::Inst();
        game->SetUserData(part(reply, reply->UserData));
        SkillManager::instance()->InitAndShow();
        const std::string command = reply->szCommand.str();
        // Without a space, find gives npos and substr takes the whole command, so "home" and "home
        // 1" both match.
        if (command.substr(0, command.find(' ')) == "home") SendWarpZone(game->curZoneID);
        actionResponse();
        return reply->nReturnCode;
    };
    packets().Send_DevCommand(onReply, szDevCommand);
    // True means that the line was taken as a command, not that the server accepted it.
    return true;
}

bool DevelopManager::ClientOrder(const std::string& szOrder)
{
    if (szOrder != "packet") return false;
    const auto& socket = SocketMng::Inst()->Socket;
    InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_REGION, 0, eCLASS::CLASS_NONE, "",
                                   StringMng::Format("Packet State : {0}", socket ? socket->ToString() : ""), "");
    return true;
}

void DevelopManager::SendWarpZone(int32_t warpZoneID)
{
    const auto own = EntityMgr::instance()->_MyChar;
    // Without an own character there is nothing to move, and the request is dropped.
    if (own && ExistZone(warpZoneID)) own->ChangeZone(warpZoneID, {});
}

bool DevelopManager::ExistZone(int32_t warpZoneID)
{
    const auto tables = TableManager::instance();
    return !tables->Query("dwWarpZoneNumber = {0}", tables->mTableWarpZone, warpZoneID).empty();
}

// ---- Version and addresses

void DevelopManager::AppInfo() { InterChatting::AddDevText(StartupInfo(), false); }

std::string DevelopManager::StartupInfo()
{
    std::string info = "[startup url] " + StartupServices::GetStartupUrl();
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    // Without a service for this market, the text ends after the startup address.
    if (!service) return info;

    info += "\r\n[Version] " + GameData::Inst()->szVersion;
    const auto server = std::ranges::find(service->servers, GameData::mainServerId(), &Server::id);
    // A server that is not in the list, or has no points, just leaves out its line.
    if (server != service->servers.end() && !server->points.empty())
        info += "\r\n[Server] " + server->points.front().ToString();
    // The conversion to int gives each flag as 0 or 1 in the text.
    const auto flag = [&](StartupFlag key) { return int(service->IsFlag(key)); };
    return info +
           StringMng::Format("\r\n[Market] {0}\r\n[Flags] STORE={1}, POPUP={2}, NOTICE={3}, COUPON={4}, SANDBOX={5}"
                             "\r\n[patch url] {6}\r\n[External] {7}",
                             static_cast<eMARKETTYPE>(service->store), flag(StartupFlag::STORE),
                             flag(StartupFlag::POPUP), flag(StartupFlag::NOTIFICATION), flag(StartupFlag::COUPON),
                             flag(StartupFlag::SANDBOX), service->url, service->external);
}

// ---- Camera

bool DevelopManager::CheckInGameCameraActive()
{
    const auto game = GameData::Get();
    return game && game->gamemain;
}

bool DevelopManager::CameraRotateOnOff()
{
    // The check comes first, so that gamemain is not dereferenced while it is null.
    return CheckInGameCameraActive() && GameData::Inst()->gamemain->cameramanager->CameraRotation;
}

void DevelopManager::SetCameraRotateOnOff(bool on)
{
    if (CheckInGameCameraActive()) GameData::Inst()->gamemain->cameramanager->CameraRotation = on;
}
