/*
 * Lists the characters of the account and takes the chosen one into the game. GetCharList requests
 * the players, and its reply fills both GameData::playerList and the visible rows. A click on a
 * row arrives in funcCallback, which has the server selected and then starts Enter to open the
 * game connection. From that click until Free runs, bEnableConnect is false and further clicks are
 * ignored.
 */
#include "frontend/CharSelect.h"

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "frontend/Lobby.h"
#include "net/ControlService.h"
#include "net/SocketMng.h"
#include "player/GameData.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(CharSelect)

void cover(bool show) { NGUIManager::instance()->GetUI<Lobby>(NGType::Lobby, true)->LoadingUI(show); }
} // namespace

// ---- Character list

void CharSelect::Clear()
{
    GameData::Inst()->playerList.clear();
    Guard("the rows of the characters", [&] { // the list is optional for entering
        labelNoHave->object()->setActive(true);
        UICommon::DestroyActiveChild(charlist->object());
    });
}

void CharSelect::GetCharList(Callback<void(int32_t)> complete)
{
    // After a failure, the message box calls GetCharList again with the same `complete`, so the
    // caller is not told of the failure and gets its answer once a list has arrived.
    const auto onReply = [this, complete](ReturnCode result, const Json& reply) {
        if (!IsList(result, reply))
            return MessageBox::Set(Localization::text("ErrorReConnect"),
                                   {this, [this, complete](bool) { GetCharList(complete); }});
        Clear(); // an earlier request may have filled the list
        auto& players = GameData::Inst()->playerList;
        int32_t first = 0;
        for (const Json& player : reply["players"].items()) {
            const auto number = [&](const char* name) { return static_cast<int32_t>(player[name].toInt()); };
            const auto id = static_cast<uint32_t>(player["playerid"].toInt());
            const DateTime deletion = DeletionOf(player);
            // Only the row is built inside the guard. The entry in playerList and the server ID
            // for `complete` are handled outside it, because they matter even without a visible
            // row.
            Guard("the row of a character", [&] {
                InsertInfo(number("serverid"), number("class"), number("level"), id, player["nickname"].toText(),
                           number("state"), deletion);
            });
            players.push_back({id, number("state"), deletion});
            // Zero means that nothing has been found yet, so server IDs 0, 3, 5 would give 3.
            if (first == 0) first = number("serverid");
        }
        complete(first);
        NGUIManager::StartCoroutine_NextFrame({{charlist, &Table::reposition}});
        labelNoHave->object()->setActive(players.empty());
    };
    Clear();
    ControlService::instance()->RequestPlayerList({this, onReply});
}

bool CharSelect::IsList(ReturnCode result, const Json& reply)
{
    // A reply without a return code counts as a success; if there is a code, it has to be 1.
    return result == ReturnCode::OK && (!reply.has("returncode") || reply["returncode"].toInt() == 1);
}

DateTime CharSelect::DeletionOf(const Json& player)
{
    // The pattern ends at the seconds, so the fraction is cut off: the example becomes
    // "2026-01-31T10:20:30". Without a dot, find returns npos and substr keeps the whole text. A
    // text that cannot be parsed gives DateTime::min().
    const std::string time = player["unregisttime"].toText(); // "2026-01-31T10:20:30.123"
    return DateTime::parse(time.substr(0, time.find('.')), "yyyy-MM-ddTHH:mm:ss").value_or(DateTime::min());
}

void CharSelect::InsertInfo(int32_t serverid, int32_t wclass, int32_t level, uint32_t playerid,
                            const UserText& nickname, int32_t state, DateTime deletion)
{
    const auto row = prefab.copy(charlist->object());
    row->SetNode(serverid, wclass, level, playerid, nickname, state, {this, &CharSelect::funcCallback}, deletion);
}

// ---- Entering the game

void CharSelect::funcCallback(int32_t serverid, uint32_t playerid)
{
    if (!bEnableConnect) return;
    bEnableConnect = false;
    cover(true);
    const auto game = GameData::Inst();
    game->SELECTEDCHARINDEX = playerid;
    const auto onReply = [this, game, serverid](ReturnCode result, const Json& reply) {
        if (result != ReturnCode::OK || reply["returncode"].toInt() != 1)
            return Fail(Localization::text("ErrorConnect"));
        const auto server = std::ranges::find(game->GameServerList, serverid, &GameData::SERVER2::serverid);
        if (server != game->GameServerList.end()) game->SetGameServer(*server);
        NGUIManager::instance()->startTask(Enter());
    };
    ControlService::instance()->RequestServerSelect(serverid, {this, onReply});
}

Task CharSelect::Enter()
{
    co_await NextFrame();
    const auto connection = SocketMng::Inst();
    // Enter requests the change to OpenGame and then waits for the connection to leave that state
    // again. Logout is the one outcome that calls Free; after others the cover stays and clicks
    // remain blocked.
    connection->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    co_await Until([&] { return connection->behaviorState() != SocketMng::BehaviorState::OpenGame; });
    if (connection->behaviorState() == SocketMng::BehaviorState::Logout) Free(); // the server has refused the character
}

void CharSelect::Free()
{
    bEnableConnect = true;
    cover(false);
}

void CharSelect::Fail(const std::string& message)
{
    // Unblocks the list before the message appears, so the player can choose again afterwards.
    Free();
    MessageBox::Set(message);
}
