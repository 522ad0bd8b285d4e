/*
 * Tests the lobby between sign-in and game: the lists of servers and characters, the selection of
 * either, the switch of accounts, the file check, the loading screen and the age rating. The local
 * service answers by itself unless a test scripts a reply, which must be done before the action
 * that sends the request. The tests then press widgets as a player would, and compare the shown
 * texts with `service.last()`, the request that the service received, and with the state in
 * `game`.
 */
#include "frontend/Lobby.h"
#include "../device/NamedPlayer.h"
#include "assets/AssetDataBase.h"
#include "device/Purchase.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Settings.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ProgressBar.h"
#include "frontend/GameRating.h"
#include "frontend/Loading.h"
#include "net/protocol/packets/Player.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "server/accounts/Accounts.h"
#include "SignedIn.h"
#include "tables/SqliteDatabase.h"
#include "tables/TableHelper.h"

#include <regex>

namespace
{
class LobbyTest : public SignedIn
{
protected:
    /// Opens the lobby, and returns the name of the selected server.
    static std::string start()
    {
        NGUIManager::instance()->NGUIInstant(NGType::Lobby);
        after(1);
        return server();
    }
    static std::string server() { return Pilot::text("Lobby.labelServer"); }
    static Ref<Lobby> lobby() { return NGUIManager::instance()->GetUI<Lobby>(NGType::Lobby, false); }

    /// Simulates an earlier version of the service, with several servers. The character Lin is on the server with the id
    /// `serverOfLin`.
    void becomeEarlierHost(int32_t serverOfLin)
    {
        // Name, traffic and active flag. The ids count from 1 in this order, so list row 1 is
        // server 2, Plum Gate. Crane Ridge (id 3) is full with a traffic of 100, and Old Bridge
        // (id 5) is closed.
        const std::tuple<const char*, int32_t, int32_t> known[] = {{"Willow Lake", 34, 1},
                                                                   {"Plum Gate", 71, 1},
                                                                   {"Crane Ridge", 100, 1},
                                                                   {"Iron Bell", 95, 1},
                                                                   {"Old Bridge", 0, 0}};
        Json servers = Json::array();
        for (int32_t id = 1; const auto& [name, traffic, active] : known)
            servers.add(Json::object({{"serverid", id++},
                                      {"name", name},
                                      {"gameaddr", "127.0.0.1"},
                                      {"gameport", service.options.gamePort},
                                      {"webaddr", "127.0.0.1"},
                                      {"webport", service.options.port},
                                      {"traffic", traffic},
                                      {"active", active}}));
        service.script("getserverlist", server::send(Json::object({{"servers", servers}}).text()).again());
        // Lin is really added to the local service, so that a login with this id can succeed. Only
        // the server id in the reply is made up.
        const Json lin = Json::object({{"playerid", service.addPlayer(account, "Lin").record.dwPlayerID},
                                       {"nickname", "Lin"},
                                       {"class", 1},
                                       {"level", 1},
                                       {"serverid", serverOfLin}});
        service.script("getplayerlist", server::send(Json::object({{"players", Json::array({lin})}}).text()).again());
    }

    /// Returns the text of the message box, and closes the box with its button number `button`. Returns "" if there is no
    /// message box.
    static std::string message(int button = 0)
    {
        after(0.2);
        if (!Pilot::find("MessagePopup")) return "";
        // The text must be read before the button is pressed, because the press closes the box.
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        press("MessagePopup.buttonDatas" + std::to_string(button) + ".button");
        return text;
    }
    /// Returns a string for each list item: the texts of its labels, each followed by "|".
    static std::vector<std::string> rows(const Ref<Table>& list)
    {
        std::vector<std::string> rows;
        for (const auto& row : list->items()) {
            rows.emplace_back();
            for (const auto& label : row->getAllBelow<Label>(true)) rows.back() += label->text() + "|";
        }
        return rows;
    }
    static void choose(const char* list, const Ref<Table>& table, size_t row)
    {
        // `press()` also waits a second, which gives the list time to fill before the row is
        // looked up. A row that does not exist makes `at()` throw. The list must not be open yet
        // when this is called.
        press(std::string("Lobby.") + list);
        Finger().tap(table->items().at(row)->find("button"));
        after(1);
    }
    static void chooseServer(size_t row) { choose("btnServers", lobby()->_ServerSelect->serverlist, row); }
    static void chooseCharacter(size_t row)
    {
        // The character list stays open after a failed selection. In that case the row is tapped
        // directly, without opening the list again.
        if (!Pilot::find("Lobby._CharSelect")) return choose("btnCharacters", lobby()->_CharSelect->charlist, row);
        Finger().tap(lobby()->_CharSelect->charlist->items().at(row)->find("button"));
        after(1);
    }
    static bool isCovered() { return bool(Pilot::find("Lobby.panelLoading")); }
};
} // namespace

/// The service lists one server, but accepts the selection of any server id: clients may still have the list of an earlier
/// version.
TEST_F(LobbyTest, ListsOneServerWithConfiguredName)
{
    service.addPlayer(account, "Lin");
    service.options.name = "Our [b] Lake";
    EXPECT_EQ(start(), UserText("Our [b] Lake").ToString());
    ASSERT_EQ(game->GameServerList.size(), 1u);
    EXPECT_EQ(game->GameServerList[0].traffic, 0) << "no players online";
    for (const int32_t chosenBefore : {1, 3, 5}) {
        bool isAccepted = false;
        ControlService::instance()->RequestServerSelect(
            chosenBefore, [&](ReturnCode, const Json& reply) { isAccepted = reply["returncode"].toInt() == 1; });
        // The callback writes to a variable of this loop pass, so the reply must arrive before the
        // pass ends.
        after(0.5);
        EXPECT_TRUE(isAccepted) << chosenBefore;
    }
}

TEST_F(LobbyTest, RefusesFullAndClosedServers)
{
    // Lin is on server 3, which is therefore selected at the start. It is full, so entering shows
    // a message and sends no selection.
    becomeEarlierHost(3);
    ASSERT_EQ(start(), "Crane Ridge");
    press("Lobby.btnEnter");
    EXPECT_EQ(message(), "This server is full.");
    EXPECT_TRUE(service.last("selectserver").isNull());

    chooseServer(4);
    EXPECT_EQ(message(), "This server is closed at the moment.");
    // Choosing a closed server leaves the list open and the selection unchanged. The list has to
    // be closed here, because `chooseServer()` opens it again.
    press("Lobby._ServerSelect.btnClose");
    EXPECT_EQ(server(), "Crane Ridge");
    chooseServer(1);
    EXPECT_EQ(server(), "Plum Gate");
    EXPECT_FALSE(Pilot::find("Lobby._ServerSelect"));

    press("Lobby.btnEnter");
    EXPECT_EQ(service.last("selectserver"), Json::object({{"accountid", account}, {"serverid", 2}}));
    EXPECT_EQ(game->gameServer->name, "Plum Gate");
    EXPECT_FALSE(isCovered());
}

TEST_F(LobbyTest, ShowsServerWithoutListWidgets)
{
    service.addPlayer(account, "Lin");
    Assets::setFiles([](const std::string& path) -> std::optional<std::string> {
        const auto file = App::contentPath() / path;
        if (!exists(file)) return std::nullopt;
        std::string text = readFile(file);
        // Replaces the reference to the row container with null, so that `serverlist` is empty.
        // The lobby must still select a server and show its name.
        if (path.ends_with("/Lobby.json"))
            text = std::regex_replace(text, std::regex(R"(\{"path": "scroll/rows"\})"), "null");
        return text;
    });
    EXPECT_EQ(start(), "Willow Lake");
    EXPECT_FALSE(lobby()->_ServerSelect->serverlist);
    // Removes the changed file source, so that the layout without rows does not reach later tests.
    Assets::setFiles(nullptr);
}

TEST_F(LobbyTest, ShowsLoadOfEachServer)
{
    // The values lie on both sides of each limit: up to 50 is quiet, up to 90 lively, up to 99
    // busy. Only exactly 100 counts as full; 101 is busy again.
    const std::pair<int32_t, const char*> cases[] = {{0, "Quiet"}, {50, "Quiet"}, {51, "Lively"}, {90, "Lively"},
                                                     {91, "Busy"}, {99, "Busy"},  {100, "Full"},  {101, "Busy"}};
    Json servers = Json::array({Json::object({{"serverid", "?"}})}); // invalid server entry
    for (const auto& [traffic, text] : cases)
        for (const int32_t active : {1, 0})
            servers.add(Json::object({{"serverid", 7}, {"name", "A"}, {"traffic", traffic}, {"active", active}}));
    service.script("getserverlist", server::send(Json::object({{"servers", servers}}).text()));
    start();
    const auto shown = rows(lobby()->_ServerSelect->serverlist);
    ASSERT_EQ(shown.size(), std::size(cases) * 2);
    // Each case gave two entries, first active and then closed. Traffic 51 is case 2, so it is in
    // the rows 4 and 5. The size check above shows that the invalid entry was left out, while the
    // repeated id 7 does no harm.
    for (size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_EQ(shown[i * 2], std::string("A|") + cases[i].second + "|") << cases[i].first;
        EXPECT_EQ(shown[i * 2 + 1], "A|Closed|") << cases[i].first;
    }

    // With an empty reply there is no server to select. Neither entering nor the direct call of
    // the list's handler may send a selection.
    service.script("getserverlist", server::send("{}").again());
    EXPECT_EQ(start(), "");
    press("Lobby.btnEnter");
    lobby()->_ServerSelect->OnClickSelect();
    after(1);
    EXPECT_TRUE(service.last("selectserver").isNull());
}

TEST_F(LobbyTest, ReloadsClosedServers)
{
    const auto listOf = [](int32_t active) {
        return server::send(
            Json::object(
                {{"servers", Json::array({Json::object({{"serverid", 7}, {"name", "Reeds"}, {"active", active}})})}})
                .text());
    };
    // The closed list is sent twice: once for the opening of the lobby, and once for the reload
    // when the player tries to enter.
    service.script("getserverlist", listOf(0).again(2));
    EXPECT_EQ(start(), "");
    press("Lobby.btnEnter");
    EXPECT_EQ(message(), "All servers are closed at the moment. Please try again later.");
    EXPECT_FALSE(isCovered());

    service.script("getserverlist", listOf(1));
    press("Lobby.btnServers");
    // The entry has no traffic value, which shows as quiet, like a load of 0.
    EXPECT_EQ(rows(lobby()->_ServerSelect->serverlist), std::vector<std::string>{"Reeds|Quiet|"});
    press("Lobby._ServerSelect.btnClose");

    // The list was closed without choosing a row. The open server is scripted once more, so that a
    // reload on entering finds Reeds instead of the service's own list.
    service.script("getserverlist", listOf(1));
    press("Lobby.btnEnter");
    EXPECT_EQ(game->gameServer->name, "Reeds");
    EXPECT_EQ(service.last("selectserver")["serverid"], 7);
}

TEST_F(LobbyTest, RetriesListsUntilTheyArrive)
{
    service.addPlayer(account, "Lin");
    for (const server::ScriptedReply& answer : {server::drop(), server::refuse(-201)}) {
        service.script("getserverlist", answer);
        // One failed server list and two failed character lists make three messages. Closing each
        // one repeats the request, so after the third the real replies arrive and no fourth
        // message appears.
        service.script("getplayerlist", server::rubbish().again(2));
        EXPECT_EQ(start(), "");
        for (int i = 0; i < 3; ++i) EXPECT_EQ(message(), "The server cannot be reached. Please try again.");
        EXPECT_EQ(message(), "");
        EXPECT_EQ(server(), "Willow Lake");
        EXPECT_EQ(rows(lobby()->_CharSelect->charlist).size(), 1);
    }
}

TEST_F(LobbyTest, FailedSelectionCanBeRepeated)
{
    becomeEarlierHost(1);
    start();
    const std::pair<server::ScriptedReply, const char*> failures[] = {
        {server::refuse(-201), "The server did not accept the request."},
        {server::drop(), "The server did not accept the request."}};
    for (const auto& [script, text] : failures) {
        chooseServer(3);
        service.script("selectserver", script);
        press("Lobby.btnEnter");
        EXPECT_EQ(message(), text);
        EXPECT_FALSE(isCovered());
        // Row 3 is server 4, but the failed selection must not become the current server, which is
        // still Lin's server 1.
        EXPECT_EQ(game->gameServer->serverid, 1);

        // A scripted reply is used up by one request, so the way through the character list needs
        // its own. Both ways must show the same text and uncover the lobby again.
        service.script("selectserver", script);
        chooseCharacter(0);
        EXPECT_EQ(message(), text);
        EXPECT_FALSE(isCovered());
        press("Lobby._CharSelect.btnClose");
    }

    // Here the selection succeeds and only the login that follows it is refused. The lobby
    // therefore stays covered until that answer comes, and must then allow the same character to
    // be tried again.
    service.script<_PACKET_REQUEST_LOGIN>(server::refuse(ErrorCode::ERROR_LOGIN_CLOSE));
    chooseCharacter(0);
    EXPECT_TRUE(isCovered());
    after(2);
    EXPECT_EQ(message(), "The server is closed.");
    EXPECT_FALSE(isCovered());
    chooseCharacter(0);
    lobby()->_CharSelect->funcCallback(2, 77); // ignored while the character enters
    after(2);
    EXPECT_EQ(SocketMng::Inst()->behaviorState(), SocketMng::BehaviorState::GameProcess);
    EXPECT_EQ(game->_UserData->szNickName, "Lin");
}

TEST_F(LobbyTest, ListsCharactersOfAllServers)
{
    becomeEarlierHost(1);
    // Service and client both get noon as the current time, so that the remaining time of a
    // deleted character can be predicted.
    service.setNow(DateTime(2026, 3, 1, 12));
    game->SetServerTime({.nDate = 20260301, .nTime = 120000});
    // This replaces the next character list with three unusual entries. The first id is above
    // 2147483647 and must not turn negative. Yun has an unknown server and a time that cannot be
    // parsed, and Tang has no level.
    service.script("getplayerlist", server::send(R"({"players": [
        {"playerid": 4000000000, "nickname": "Lin", "class": 2, "level": 7, "serverid": 2, "state": 0},
        {"playerid": 5, "nickname": "Yun", "class": 6, "level": 1, "serverid": 9, "state": -1, "unregisttime": "soon"},
        {"playerid": 6, "nickname": "Tang", "serverid": 1, "state": -1, "unregisttime": "2026-03-01T14:03:04.567"}]})"));
    EXPECT_EQ(start(), "Plum Gate");
    ASSERT_EQ(game->playerList.size(), 3);
    EXPECT_EQ(game->playerList[0]._id, 4'000'000'000);
    EXPECT_EQ(game->playerList[1]._time, DateTime::min());
    EXPECT_EQ(game->playerList[2]._time, DateTime(2026, 3, 1, 14, 3, 4));
    const auto characters = rows(lobby()->_CharSelect->charlist);
    EXPECT_EQ(characters[0], "Plum Gate|Lin|Lv. 7|Play|");
    EXPECT_EQ(characters[1], "|Yun|Lv. 1|[ff0000]|");
    // From 12:00:00 to 14:03:04 it is 2:03:04, but the clock runs on while the lobby opens. The
    // last digit is therefore not compared.
    EXPECT_TRUE(characters[2].starts_with("Willow Lake|Tang|Lv. 0|[ff0000]2:03:0")) << characters[2];

    // A character that is about to be deleted needs a confirmation.
    chooseCharacter(2);
    // Button 2 declines, so no selection is sent. Button 1 agrees, and Tang's server is selected.
    EXPECT_EQ(message(2), "This character will be deleted soon. Keep it and play?");
    EXPECT_TRUE(service.last("selectserver").isNull());
    chooseCharacter(2);
    message(1);
    EXPECT_EQ(service.last("selectserver")["serverid"].toInt(), 1);
}

TEST_F(LobbyTest, SwitchesAccountOnlyAfterSuccessfulLogin)
{
    start();
    press("Lobby.btnCharacters");
    EXPECT_TRUE(Pilot::find("Lobby._CharSelect.labelNoHave"));
    press("Lobby._CharSelect.btnClose");

    const std::string byName = "Lobby._wndAccount.uiTable.btnName";
    const auto isStillGuest = [] {
        // Reads the stored sign-in states again, so that the check covers what was saved and not
        // just what is in memory.
        SocialManager::instance()->ReadAuthStates(); // as at the next start
        return SocialManager::instance()->MainSocialType() == AuthType::Device &&
               SocialManager::instance()->IsAuthentication(AuthType::Device) &&
               !SocialManager::instance()->IsAuthentication(AuthType::Apple);
    };
    press("Lobby.btnAccount");
    // In both settings the sign-in gives no usable name, so the service must not see a login and
    // the guest stays signed in.
    Settings::setText("SignInServices", "silent");
    press(byName);
    Settings::setText("SignInServices", "refuse");
    press(byName);
    EXPECT_TRUE(service.last("login").isNull());
    EXPECT_TRUE(isStillGuest());
    Settings::setText("SignInServices", "");

    // Now the name is given, but the service refuses the login. The old account, its sign-in state
    // and the account window must all remain.
    service.script("login", server::refuse(-103));
    press(byName);
    takeName("Lin");
    const auto isAsked = [] { return bool(Pilot::find("PhoneDialog")); };
    ASSERT_TRUE(Pilot::until(isAsked));
    EXPECT_EQ(shows(), "The server did not accept the request.");
    press("PhoneDialog.button0");
    EXPECT_EQ(game->mainAccount, account);
    EXPECT_TRUE(isStillGuest());
    EXPECT_TRUE(Pilot::find("Lobby._wndAccount"));

    // Looks up the account that belongs to the name sent with the refused login, and gives it a
    // character. The list can then show that the lobby has switched to the characters of this
    // account.
    const int32_t lins = service.accounts->of(AuthType::Apple, service.last("login")["account"].toText());
    service.addPlayer(lins, "Lin");
    service.script("login", server::drop());
    press(byName);
    signInByName("Lin");
    ASSERT_TRUE(Pilot::until(isAsked));
    EXPECT_EQ(shows(), "The server cannot be reached. Please try again.");
    // Only one login was scripted to be dropped. The button repeats it, the service answers, and
    // only now does the account change.
    press("PhoneDialog.button0");
    EXPECT_FALSE(Pilot::find("Lobby._wndAccount"));
    EXPECT_EQ(game->mainAccount, lins);
    EXPECT_EQ(rows(lobby()->_CharSelect->charlist).size(), 1) << "character of the other account";
    press("Lobby.btnEnter");
    EXPECT_TRUE(Pilot::until([] { return bool(Pilot::find("InterCharacterSelect.viewselectchar.btnStart")); }, 30));
}

TEST_F(LobbyTest, FileCheckReportsResultWithoutCatalogue)
{
    start();
    const auto check = [] {
        press("Lobby.btnResCheck");
        EXPECT_EQ(message(1), "Check all game data and repair what is damaged?");
        // The progress view has to be looked for before `message()` closes the result, because it
        // must be gone afterwards.
        const bool shows = bool(Pilot::find("Lobby.goResCheck"));
        const std::string result = message();
        EXPECT_FALSE(Pilot::find("Lobby.goResCheck"));
        return shows ? result : "nothing shows";
    };
    EXPECT_EQ(check(), "Some game data could not be repaired. Please try again later.") << "no catalogue";

    // Puts an empty catalogue in place of any existing file, since CREATE TABLE fails if the table
    // is already there. SQLite does not create folders, so they are made first. With no entries
    // there is nothing to repair, and the check succeeds.
    std::filesystem::remove(AssetStore::database());
    create_directories(std::filesystem::path(AssetStore::databases()));
    SqliteDatabase db;
    db.Open(AssetStore::database());
    db.ExecuteNonQuery("CREATE TABLE aSource (UUID TEXT)");
    EXPECT_EQ(check(), "All game data is complete.");
}

TEST_F(LobbyTest, LoadingScreenShowsOnePicture)
{
    const auto loading = NGUIManager::instance()->GetUI<Loading>(NGType::Loading, true);
    loading->OnOpen();
    after(0.2);
    ASSERT_EQ(loading->object()->childCount(), 1);
    const auto picture = loading->object()->child(0);
    EXPECT_FALSE(Pilot::text("Loading." + picture->name + ".tip.labelTip").empty());
    EXPECT_GE(picture->get<Panel>()->depth(), loading->object()->get<Panel>()->depth());
    // Opening twice without closing keeps the one picture.
    loading->OnOpen();
    EXPECT_EQ(loading->object()->childCount(), 1);
    loading->OnClose(false);
    loading->OnOpen(); // for the next scene, in the same frame
    after(0.1);
    // The old picture is destroyed although the screen was reopened in the same frame, and exactly
    // one new picture takes its place.
    EXPECT_FALSE(picture);
    EXPECT_EQ(loading->object()->childCount(), 1);

    loading->OnClose(false);
    after(0.1);
    // Without any pictures to choose from, the screen must still open, just empty.
    loading->m_List.clear();
    loading->OnOpen();
    EXPECT_TRUE(loading->IsActive());
    EXPECT_EQ(loading->object()->childCount(), 0);
}

TEST_F(LobbyTest, ShowsAgeRatingForFiveSeconds)
{
    start();
    const auto isShown = [](const Ref<GameRating>& rating) { return rating->spriteAge15->object()->isActive(); };
    const auto unrated = lobby()->object()->getBelow<GameRating>(true);
    ASSERT_TRUE(unrated);
    EXPECT_FALSE(isShown(unrated)) << "no rating configured";

    // The rating is looked up by store, so the entry must carry the store of this build. It
    // reaches the client in packed form, like a downloaded directory.
    StartupServices::Services services{.defaults = {{.store = +Purchase::GetMarkeType(), .ageRating = 15}}};
    const auto bson = toJson(services).bson();
    StartupServices::instance()->DataParse(gzip({reinterpret_cast<const char*>(bson.data()), bson.size()}));
    // A second layout is made after the rating has arrived, as the first was made without one.
    const auto rating = Layouts::make("UI/ScriptPrefab/Lobby/Lobby.prefab")->getBelow<GameRating>();
    ASSERT_TRUE(rating && isShown(rating));
    after(3);
    // Switching the object off and on starts the five seconds anew. After 3 + 4.8 s it is still
    // visible, and it disappears by 5.2 s after the restart.
    rating->object()->setActive(false);
    rating->object()->setActive(true);
    after(4.8);
    EXPECT_TRUE(rating->isActive());
    after(0.4);
    EXPECT_FALSE(rating->isActive());
}
