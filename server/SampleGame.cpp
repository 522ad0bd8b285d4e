#include "server/SampleGame.h"

#include "assets/PoolManager.h"
#include "device/SupportService.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/Localization.h"
#include "net/ControlService.h"
#include "net/SocketMng.h"
#include "Pilot.h"
#include "player/GameData.h"
#include "world/SceneChanger.h"

#include <thread>

namespace server
{
namespace
{
const std::filesystem::path& emptied(const std::filesystem::path& folder)
{
    remove_all(folder);
    return folder;
}

/// Any pictures will do.
Script banners(const std::vector<std::string>& pictures)
{
    Json list = Json::array();
    for (const std::string& picture : pictures)
        list.add(toJson(SupportService::Popup{.version = picture,
                                              .flag = SupportService::Flag::All,
                                              .datestart = "20000101000000",
                                              .dateend = "21000101000000",
                                              .title = picture,
                                              .image = "http://sample/banners/" + picture + ".jpg",
                                              .link = "https://example.com/"}));
    return send(Json::object({{"popup", list}}).text());
}
} // namespace

SampleGame::SampleGame(const std::filesystem::path& folder)
    : LocalService(emptied(folder)), player(addPlayer(accountOf(AuthType::Device, "sample"), "Lin"))
{
    bool hasTables = false;
    const auto tables = TableManager::instance();
    tables->PreLoadTables();
    tables->ThreadOpen(folder / "Table.db", {}, [&] { hasTables = true; });
    // Another thread reads them, and has its own time.
    for (int waits = 0; !hasTables && waits < 30'000; ++waits) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        tables->Update();
    }
    Localization::load(folder / "texts.txt");

    ControlService::instance()->Setup("http://sample/");
    const auto game = GameData::Inst();
    game->mainAccount = player.account;
    game->SELECTEDCHARINDEX = player.record.dwPlayerID;
    game->szOTP = newPassword(player.account);
    game->SetGameServer({.serverid = 1, .name = "Sample", .gameaddr = "sample", .gameport = 1, .webaddr = "sample"});
    SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    const bool plays = hasTables && Pilot::until([&] { return static_cast<bool>(game->_UserData); });
    if (!plays) throw std::runtime_error("The sample character could not enter the game.");
    SceneChanger::Inst()->destroy(); // it is about to move into the zone
    PoolManager::instance()->ClearPoolMng();
    Frame::run();
}

void SampleGame::publishBanners()
{
    create_directory_symlink(App::contentPath() / "UI/Loading", options.patch / "banners");
    script("introbanner", banners({"Snow", "Bamboo"}));
    script("exitbanner", banners({"Bridge", "Snow", "Bamboo"}));
    const auto support = SupportService::Inst();
    support->Setup("http://sample");
    support->RequestPopups();
    support->RequestEnds();
}
} // namespace server
