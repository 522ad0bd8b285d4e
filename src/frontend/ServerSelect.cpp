/*
 * Loads the server list, shows it as rows and carries the choice through to the character
 * selection. GetServerList fills the list in GameData, from which SetServer builds the rows. A
 * click on a row reaches OnSelect, which only records the id; SelectServerList then reports it to
 * the control server and changes the scene once that has agreed. The replies arrive later through
 * callbacks, so they look up the lobby and the list afresh.
 */
#include "frontend/ServerSelect.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "frontend/Lobby.h"
#include "net/ControlService.h"
#include "player/GameData.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/SceneChanger.h"

namespace
{
COMPONENT(ServerSelect)

Ref<Lobby> lobby() { return NGUIManager::instance()->GetUI<Lobby>(NGType::Lobby, true); }
} // namespace

void ServerSelect::GetServerList(Action complete)
{
    const auto onReply = [this, complete](ReturnCode result, const Json& reply) {
        // The same `complete` travels through each retry, so it runs only after a usable list has
        // arrived. The answer to the message box makes no difference.
        if (!CharSelect::IsList(result, reply))
            return MessageBox::Set(Localization::text("ErrorReConnect"),
                                   {this, [this, complete](bool) { GetServerList(complete); }});
        // The old list is cleared only here, so a failed request leaves it in place.
        auto& servers = GameData::Inst()->GameServerList;
        servers.clear();
        for (const Json& server : reply["servers"].items())
            Guard("a server of the list", [&] { servers.push_back(fromJson<GameData::SERVER2>(server)); });
        Guard("the rows of the servers", [&] { SetServer(); }); // the list is optional for entering
        complete();
    };
    ControlService::instance()->RequestServerList({this, onReply});
}

void ServerSelect::SetServer()
{
    const auto& servers = GameData::Inst()->GameServerList;
    if (std::ranges::find(servers, selectedserver, &GameData::SERVER2::serverid) == servers.end()) selectedserver = -1;
    // The rows of the previous call must go first, or the new copies would be added to them.
    UICommon::DestroyActiveChild(serverlist->object());
    for (const auto& server : servers)
        serverNode.copy(serverlist->object())
            ->SetNode(server.serverid, server.Name(), server.traffic, server.active, {this, &ServerSelect::OnSelect});
    serverlist->reposition();
}

void ServerSelect::OnSelect(int32_t id)
{
    selectedserver = id;
    lobby()->UpdateServerName();
    object()->setActive(false);
}

void ServerSelect::_SelectServer(int32_t id)
{
    const auto game = GameData::Inst();
    const auto& servers = game->GameServerList;
    // A listed id is taken even if that server is not open. For an unlisted id 7 and servers 3
    // (`active` 0) and 5 (`active` 1), the result is 5. If none is open either, the earlier
    // selection stays.
    auto server = std::ranges::find(servers, id, &GameData::SERVER2::serverid);
    if (server == servers.end()) server = std::ranges::find_if(servers, [](const auto& it) { return it.active >= 1; });
    if (server == servers.end()) return;
    game->SetGameServer(*server);
    selectedserver = server->serverid;
}

void ServerSelect::OnClickSelect()
{
    if (selectedserver >= 0) SelectServerList();
}

void ServerSelect::SelectServerList()
{
    // The id is captured when the request is sent, so choosing another row before the reply does
    // not change which server is entered.
    const auto onReply = [this, id = selectedserver](ReturnCode result, const Json& reply) {
        const auto uncover = [window = lobby()] { window->LoadingUI(false); }; // the lobby may have been created again
        // The request itself must succeed and the reply must also carry `returncode` 1.
        if (result != ReturnCode::OK || reply["returncode"].toInt() != 1) {
            uncover();
            return MessageBox::Set(Localization::text("ErrorConnect"));
        }
        const auto game = GameData::Inst();
        // The list may have been reloaded in the meantime. If the id is gone, GameData keeps its
        // current server and the scene still changes.
        const auto server = std::ranges::find(game->GameServerList, id, &GameData::SERVER2::serverid);
        if (server != game->GameServerList.end()) game->SetGameServer(*server);
        SceneChanger::Inst()->ChangeScene("CHR_Generate", {this, uncover});
    };
    ControlService::instance()->RequestServerSelect(selectedserver, {this, onReply});
}
