#include "server/SampleGame.h"

#include "engine/Localization.h"
#include "net/SocketMng.h"
#include "Pilot.h"
#include "player/GameData.h"

namespace server
{
namespace
{
const std::filesystem::path& emptied(const std::filesystem::path& folder)
{
    remove_all(folder);
    return folder;
}
} // namespace

SampleGame::SampleGame(const std::filesystem::path& folder)
    : LocalService(emptied(folder)), player(addPlayer(accountOf(AuthType::Device, "sample"), "Lin"))
{
    bool hasTables = false;
    const auto tables = TableManager::instance();
    tables->PreLoadTables();
    tables->ThreadOpen(folder / "Table.db", {}, [&] { hasTables = true; });
    Localization::load(folder / "texts.txt");

    const auto game = GameData::Inst();
    game->mainAccount = player.account;
    game->SELECTEDCHARINDEX = player.record.dwPlayerID;
    game->szOTP = newPassword(player.account);
    game->SetGameServer({.serverid = 1, .name = "Sample", .gameaddr = "sample", .gameport = 1, .webaddr = "sample"});
    SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    const bool plays = Pilot::until([&] {
        tables->Update();
        return hasTables && game->_UserData;
    });
    if (!plays) throw std::runtime_error("The sample character could not enter the game.");
}
} // namespace server
