/*
 * Operates the lobby, the character list and character creation by presses and typed text, and
 * compares what is shown with what the service has received. Characters are put on the service
 * before `enter()` or `Refresh()`, which load the list. Figures and replies arrive later, so
 * `hasList()` and `chooseSide()` are the points where a test waits before the next step. The
 * service's `lag` and `script` delay, refuse or replace replies, which makes the moments between
 * request and reply reachable. Two tests start in the field instead and return to the selection
 * from there.
 */
#include "frontend/CharacterSelect.h"
#include "../world/InZone.h"
#include "assets/AudioManager.h"
#include "engine/Animator.h"
#include "engine/Asset.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/ui/Finger.h"
#include "engine/ui/UIScrollView.h"
#include "frontend/CreateBuildChar.h"
#include "frontend/Lobby.h"
#include "net/Leaderboard.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Player.h"
#include "SignedIn.h"

namespace
{
// The order matters, as `job` is built from `creation`. Each prefix ends with a dot, so that the
// name of a child can be appended.
const std::string list = "InterCharacterSelect.viewselectchar.", creation = "InterCharacterSelect.viewcreatechar.",
                  job = creation + "viewSelectJob.";

/// Fixture with a guest account in the lobby. enter() opens the character selection.
class CharacterSelectTest : public SignedIn
{
protected:
    CharacterSelectTest()
    {
        NGUIManager::instance()->NGUIInstant(NGType::Lobby);
        after(1);
    }

    // Yields an empty reference while the window is not open, which `enter()` uses to wait for it.
    static Ref<CharacterSelect> window()
    {
        return NGUIManager::instance()->GetUI<CharacterSelect>(NGType::CharacterSelect, false);
    }
    static bool until(const std::function<bool()>& condition) { return Pilot::until(condition, 30); }
    static bool shows(const std::string& name) { return static_cast<bool>(Pilot::find(name)); }
    /// Waits until the character list is visible and the selected character is no longer loading. Returns false on a timeout.
    static bool hasList()
    {
        // The button can be visible while the figure is still loading, so both conditions are
        // needed. The button is checked first, so `window()` is not dereferenced before the window
        // is there.
        return until([] { return shows(list + "btnStart") && !window()->_bLoadPlayer; });
    }
    static void enter()
    {
        press("Lobby.btnEnter");
        // A failed assertion only leaves this function, not the test. Callers therefore check
        // `hasList()` or `chooseSide()` next.
        ASSERT_TRUE(until([] { return static_cast<bool>(window()); }));
    }
    /// Chooses a faction, and waits for the class and name selection.
    static bool chooseSide(const std::string& side)
    {
        press(creation + "goSelectFaction." + side);
        return until([] { return shows(job + "uiInput"); });
    }
    // Returns "" for a missing row or a hidden label as well, so that the absence of a text can be
    // compared like a text.
    static std::string row(int number, const std::string& part = "labelName")
    {
        const std::string name = list + "nodeCharLists" + std::to_string(number) + "." + part;
        return shows(name) ? Pilot::text(name) : "";
    }
    /// Returns the text of the message box, and presses its button number `button`: 0 if the box has one button, 1 or 2 if it
    /// has two. Returns "" if no message box appears.
    static std::string message(int button = 0)
    {
        // The result is not used, because the next line checks again. Tests without a message lose
        // at most this one second.
        Pilot::until([] { return shows("MessagePopup"); }, 1);
        if (!shows("MessagePopup")) return "";
        // The text has to be read before the press, which may close the box.
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        press("MessagePopup.buttonDatas" + std::to_string(button) + ".button");
        return text;
    }
};
} // namespace

TEST_F(CharacterSelectTest, ValidatesNameAndCreatesSwordsman)
{
    enter();
    ASSERT_TRUE(chooseSide("chaos"));
    EXPECT_EQ(Pilot::text(creation + "labelTitle"), "Swordsman");
    EXPECT_TRUE(AudioManager::instance()->IsClipLoaded()) << "voice of the character";

    // The name belongs to another account, so names must be unique across accounts.
    service.addPlayer(account + 1, "Taken");
    // The order matters for the check after the loop: the forbidden word comes after "Taken", so a
    // request for it would replace "Taken" as the last name sent to the service.
    const std::pair<const char*, const char*> refused[] = {
        {"", "Write a name first."},
        {"x", "Please choose another name, of 2 to 8 letters."},
        {"[b]An", "Please choose another name, of 2 to 8 letters."},
        {"Taken", "This name is taken, or another one that looks the same."},
        {"xADMINx", "Please choose another name, of 2 to 8 letters."}};
    for (const auto& [name, reason] : refused) {
        // Removes the previous name, so that each case is judged by its own text.
        Pilot::find(creation + "inputnick")->get<Input>()->setText("");
        Pilot::type(creation + "inputnick", name);
        press(creation + "btn_ok");
        EXPECT_EQ(message(), reason) << name;
    }
    EXPECT_EQ(service.last("nickname")["nickname"], "Taken") << "the client rejects forbidden words itself";
    EXPECT_TRUE(service.last("registplayer").isNull());

    Pilot::find(creation + "inputnick")->get<Input>()->setText("");
    Pilot::type(creation + "inputnick", "Mie");
    press(creation + "btn_ok");
    // The game repeats the name for confirmation. Button 2 declines, which must not register
    // anything.
    EXPECT_EQ(message(2), "Mie");
    EXPECT_TRUE(service.last("registplayer").isNull()) << "name has a typing error";
    EXPECT_EQ(Pilot::find(creation + "inputnick")->get<Input>()->text(), "Mie") << "name can be corrected";
    // The spaces around the name are removed, as the list shows "Mei".
    Pilot::nameCharacter(" Mei ");
    ASSERT_TRUE(hasList());
    EXPECT_EQ(row(0), "Mei");
    // One character is followed by one free place, and there is no third row.
    EXPECT_TRUE(shows(list + "nodeCharLists1.goEmpty"));
    EXPECT_FALSE(shows(list + "nodeCharLists2"));
    const auto selected = window()->viewselectchar->Selected();
    EXPECT_EQ(selected->faction, eFACTION::FACTION_CHAOS);
    EXPECT_TRUE(selected->_character->_equipItem[+Character::eEquipParts::ARMOR]._item->isActive());

    // Refuses the login once. The second press succeeds only if the start button works again after
    // the refusal.
    service.script<_PACKET_REQUEST_LOGIN>(server::refuse(ErrorCode::ERROR_LOGIN_CLOSE));
    press(list + "btnStart");
    ASSERT_TRUE(until([] { return shows("MessagePopup"); }));
    message();
    press(list + "btnStart");
    EXPECT_TRUE(until([this] { return game->_UserData && game->_UserData->szNickName == "Mei"; }));
}

TEST_F(CharacterSelectTest, CreationCanBeCancelledUntilRequestIsSent)
{
    service.addPlayer(account, "Lin");
    enter();
    ASSERT_TRUE(hasList());
    const auto name = [&](const char* text) {
        // No delay while the creation opens; the lag starts just before the name is confirmed, so
        // the reply to the name check is what comes late.
        service.lag = 0;
        press(list + "btnCreate");
        ASSERT_TRUE(chooseSide("order"));
        Pilot::type(creation + "inputnick", text);
        service.lag = 3;
        press(creation + "btn_ok");
    };
    name("Mei");
    press(creation + "btn_cancel");
    ASSERT_TRUE(hasList());
    // Longer than two delays of 3, so a name check followed by a registration would have been
    // noticed.
    after(7);
    EXPECT_TRUE(service.last("registplayer").isNull()) << "cancelled during the name check";

    name("Hua ");
    // Pressed after the name was confirmed and before the reply. The choice comes too late: the
    // request below still contains CLASS_1.
    press(job + "toggleJob3");
    ASSERT_TRUE(until([] { return shows("MessagePopup"); }));
    EXPECT_EQ(message(1), "Hua");
    ASSERT_TRUE(until([this] { return !service.last("registplayer").isNull(); }));
    EXPECT_EQ(service.last("registplayer")["class"].toInt(), +eCLASS::CLASS_1);
    // The registration is on its way now, so cancelling has no effect and the new character still
    // appears in the list.
    press(creation + "btn_cancel");
    EXPECT_TRUE(shows(creation + "btn_cancel")) << "too late to cancel";
    ASSERT_TRUE(hasList());
    EXPECT_EQ(row(1), "Hua");
    EXPECT_EQ(Pilot::text(list + "infos1"), "Hua") << "new character is selected";
}

TEST_F(CharacterSelectTest, ShowsLastOfQuicklyChangedChoices)
{
    enter();
    ASSERT_TRUE(chooseSide("order"));
    // Three inputs in one frame, before the first figure is loaded.
    std::array<Finger, 3> fingers{Finger(1), Finger(2), Finger(3)};
    // Toggles count from 0, so toggleJob3 stands for CLASS_4. The gender chosen after it is still
    // accepted, which is why the figure is a female archer.
    fingers[0].press(Pilot::find(job + "toggleJob3"));
    fingers[1].press(Pilot::find(job + "toggleGender1"));
    fingers[2].press(Pilot::find(job + "toggleJob1")); // too late: the archer is already loading
    for (Finger& finger : fingers) finger.release();
    ASSERT_TRUE(until([] { return !window()->viewcreatechar->viewSelectJob->isCharSelecting; }));
    after(1);
    EXPECT_EQ(Pilot::text(creation + "labelTitle"), "Archer");
    EXPECT_TRUE(Pilot::find(job + "toggleJob3")->get<Toggle>()->value());
    const auto figure = window()->CurCreateBuildChar();
    EXPECT_EQ(figure->wclass, eCLASS::CLASS_4);
    EXPECT_EQ(figure->gender, eGENDER::GENDER_FEMALE);
    const auto roots = Scenes::active()->roots();
    // Counts the active figures among the roots of the scene, since a replaced figure that was
    // left behind would still stand there.
    const auto figures = std::ranges::count_if(
        roots, [](const auto& root) { return root->isActive() && root->template get<Character>(); });
    EXPECT_EQ(figures, 1);
}

TEST_F(InZone, LateReplyAboutTheLeftCharacterDoesNotRebuildIt)
{
    service.lag = 2; // the reply arrives at the character selection
    // Sent while the character is still in the field, so that the reply finds it gone.
    packets().Send_ReqPcInfo(GameData::Inst()->SequenceID);
    returnToCharacters();
    ASSERT_TRUE(waitFor([] { return static_cast<bool>(Pilot::find(list + "btnStart")); }));
    // Longer than the lag, so the reply has arrived when the checks run.
    run(3);
    EXPECT_FALSE(entities->_MyChar);
    EXPECT_FALSE(Pilot::find("InterMainStatus")) << "window of the field";
}

TEST_F(InZone, SwitchesBetweenCharacters)
{
    service.addPlayer(player.account, "Gao", eCLASS::CLASS_2).record.nTutorial.fill(1); // no tutorials
    const auto shows = [](const std::string& name) { return static_cast<bool>(Pilot::find(name)); };
    // Switches to the other character and back again, so the second round also meets whatever the
    // first one left behind.
    for (const auto& [row, name] : {std::pair("1", "Gao"), {"0", "Lin"}}) {
        returnToCharacters();
        ASSERT_TRUE(waitFor([&] { return shows(list + "btnStart"); }));
        EXPECT_FALSE(shows("InterMainStatus")) << "window of the field";
        // Goes back to the lobby as well, so the list is opened a second time before a character
        // is chosen.
        Pilot::press(list + "server");
        ASSERT_TRUE(waitFor([&] { return shows("Lobby.btnEnter"); }));
        Pilot::press("Lobby.btnEnter");
        ASSERT_TRUE(waitFor([&] { return shows(list + "btnStart"); }));

        Pilot::press(list + "nodeCharLists" + row + ".button");
        run(1);
        // Taken before the taps: however many of them hit the button, only one login may be added.
        const int logins = service.count<_PACKET_REQUEST_LOGIN>();
        while (!shows("InterWait.spriteIdle")) { // repeated taps until the loading overlay covers the button
            Finger().tap(Pilot::find(list + "btnStart"));
            run(0.1);
        }
        ASSERT_TRUE(waitFor([&] { return entities->_MyChar && SceneChanger::Inst()->loadingDone; }));
        EXPECT_EQ(GameData::Inst()->_UserData->szNickName.str(), name);
        EXPECT_TRUE(shows("InterMainStatus"));
        EXPECT_EQ(service.count<_PACKET_REQUEST_LOGIN>(), logins + 1);
    }
    returnToCharacters();
    ASSERT_TRUE(waitFor([&] { return shows(list + "btnDelete"); }));
    run(1);
    Pilot::press(list + "btnDelete");
    run(1);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    // Counts by the state of each character on the service, so exactly one must be marked for
    // deletion.
    EXPECT_EQ(std::ranges::count(service.everybody(), eSTATE::STATE_UNREGIST, &server::Character::state), 1);
}

TEST_F(CharacterSelectTest, DeletedCharacterCanBeRestored)
{
    service.addPlayer(account, "Lin");
    service.addPlayer(account, "Gao", eCLASS::CLASS_2);
    enter();
    ASSERT_TRUE(hasList());
    EXPECT_EQ(row(0) + row(1), "LinGao");
    press(list + "nodeCharLists1.button");
    ASSERT_TRUE(hasList());
    EXPECT_EQ(Pilot::text(list + "infos1"), "Gao");
    const auto figure = window()->viewselectchar->Selected()->_Object;
    Finger finger;
    finger.pressAt({0, 0}); // free area of the screen
    finger.moveBy({40, 0});
    finger.release();
    // A drag by 40 to the right turns the figure by -20 degrees, half a degree for each unit.
    EXPECT_NEAR(figure->rotation().toEuler().y, -20, 0.01f);

    press(list + "btnDelete");
    EXPECT_EQ(message(2), "Delete this character? Its name stays taken until it is gone.");
    EXPECT_TRUE(service.last("unregistplayer").isNull());
    // Applies to one request: the next attempt is accepted, which shows that a refusal does not
    // block the button.
    service.script("unregistplayer", server::refuse(ErrorCode::ERROR_CONDITION));
    press(list + "btnDelete");
    message(1);
    EXPECT_EQ(message(), "You do not meet the conditions.");
    press(list + "btnDelete");
    message(1);
    ASSERT_TRUE(hasList());
    // Just under seven days remain. The seconds are left out of the comparison because they are
    // already running.
    EXPECT_TRUE(row(1, "labelDelete").starts_with("6 d 23:59:")) << row(1, "labelDelete");
    EXPECT_EQ(row(0, "labelDelete"), "");

    press(list + "nodeCharLists1.button");
    ASSERT_TRUE(hasList());
    // A character marked for deletion can still be played, but only after a question. Button 1
    // keeps it and continues with the login.
    press(list + "btnStart");
    EXPECT_EQ(message(1), "This character will be deleted soon. Keep it and play?");
    EXPECT_TRUE(until([this] { return game->_UserData && game->_UserData->szNickName == "Gao"; }));
}

TEST_F(CharacterSelectTest, IgnoresStartWhileDeletionIsPending)
{
    service.addPlayer(account, "Lin");
    enter();
    ASSERT_TRUE(hasList());
    // Holds back the reply to the deletion, so that both presses on start fall into the waiting
    // time.
    service.lag = 5;
    press(list + "btnDelete");
    message(1);
    after(1);
    EXPECT_TRUE(shows("InterCharacterSelect.uiLabelMessage")) << "a message explains the delay";
    Pilot::press(list + "btnStart");
    after(1);
    Pilot::press(list + "btnStart");
    // The label appears once the deletion has been answered. Only then is it certain that neither
    // press led to a login.
    EXPECT_TRUE(until([this] { return row(0, "labelDelete") != ""; }));
    ASSERT_TRUE(hasList());
    EXPECT_EQ(service.count<_PACKET_REQUEST_LOGIN>(), 0);
    EXPECT_EQ(service.player("Lin")->record.eState, eSTATE::STATE_UNREGIST);

    service.lag = 0;
    press(list + "btnStart");
    EXPECT_EQ(message(1), "This character will be deleted soon. Keep it and play?");
    EXPECT_TRUE(until([this] { return game->_UserData && game->_UserData->szNickName == "Lin"; }));
}

TEST_F(CharacterSelectTest, CancelledCreationRestoresCameraAndTime)
{
    service.addPlayer(account, "Lin");
    enter();
    ASSERT_TRUE(hasList());
    const auto camera = Camera::main();
    // Creation changes the position, layers and angle of the camera, so all of them are noted
    // before it opens.
    const Vec3 place = camera->object()->worldPosition();
    const int layers = camera->layers;
    const float angle = camera->angle;
    press(list + "btnCreate");
    press(creation + "goSelectFaction.order");
    EXPECT_TRUE(until([&] { return camera->object()->worldPosition() != place; })) << "camera shows the chosen faction";
    press(creation + "btn_cancel");
    ASSERT_TRUE(hasList());
    EXPECT_EQ(camera->object()->worldPosition(), place);

    press(list + "btnCreate");
    Time::setFrameStep(0.4); // the figure takes some frames to load
    // Both presses follow each other without a wait, so the cancellation arrives while the figure
    // is loading. The list must stay in front after that, without a leftover message.
    Pilot::press(creation + "goSelectFaction.chaos");
    Pilot::press(creation + "btn_cancel");
    Time::setFrameStep(0.1);
    after(1);
    EXPECT_TRUE(shows(list + "btnStart"));
    EXPECT_FALSE(shows("InterCharacterSelect.uiLabelMessage"));

    press(list + "btnCreate");
    ASSERT_TRUE(chooseSide("order"));
    // The first three times interrupt the skill preview at different stages. With 30 it runs to
    // its end undisturbed, and has to clean up by itself.
    for (const double seconds : {0.3, 1.5, 3.0, 30.0}) {
        press(job + "skillSlots0");
        // In the last round the tooltip stays open, because closing it is then the task of the
        // preview; the final check depends on this.
        if (seconds < 30) press("InterToolTip.buttonBG");
        after(seconds);
        if (seconds < 30) {
            EXPECT_FALSE(shows(job + "uiInput")) << seconds;
            press(creation + "btn_cancel");
            ASSERT_TRUE(hasList());
        }
        // These values must be back both after a cancellation and after a complete preview, or the
        // list and the creation would go on with the wrong time or view.
        EXPECT_EQ(Time::scale(), 1) << seconds;
        EXPECT_EQ(camera->object()->worldPosition(), place) << seconds;
        EXPECT_EQ(camera->layers, layers) << seconds;
        EXPECT_EQ(camera->angle, angle) << seconds;
        EXPECT_FALSE(Scenes::findObject("Stage")) << seconds;
        // The last round stays in the creation, where the checks below expect the class selection
        // to be usable again.
        if (seconds == 30) break;
        press(list + "btnCreate");
        ASSERT_TRUE(chooseSide("order"));
        EXPECT_TRUE(shows(job + "uiLeft")) << seconds;
    }
    EXPECT_TRUE(shows(job + "uiLeft"));
    EXPECT_FALSE(shows("InterToolTip")) << "tooltip would take the next press";
}

/// The service allows 20 characters per account.
TEST_F(CharacterSelectTest, ListsMoreCharactersThanFitOnScreen)
{
    constexpr int32_t all = 20;
    std::vector<uint32_t> ids;
    // Starts at 1 and so adds 19 characters, which leaves one of the 20 places free.
    for (int32_t i = 1; i < all; ++i)
        ids.push_back(service.addPlayer(account, "Lin" + std::to_string(i)).record.dwPlayerID);
    // Makes the oldest character the one played most recently, so that it differs from the one
    // added last.
    service.player(ids[0])->leftAt += 100; // last played
    const auto listed = [this] {
        std::vector<int64_t> listed;
        Leaderboard::instance()->RequestLoadPlayer([&](ReturnCode, const Json& reply) {
            for (const Json& player : reply["players"].items()) listed.push_back(player["playerid"].toInt());
        });
        // The reply fills the local list by reference, so it has to arrive before the function
        // returns.
        after(0.5);
        return listed;
    };
    enter();
    ASSERT_TRUE(hasList());
    EXPECT_EQ(listed().size(), ids.size());
    EXPECT_EQ(listed()[0], ids[0]) << "first in the list, visible to earlier clients";
    const auto& rows = window()->viewselectchar->nodeCharLists;
    ASSERT_EQ(rows.size(), all) << "with a free slot";
    EXPECT_TRUE(rows[all - 1]->goEmpty->isActive());

    const auto view = rows[0]->object()->getAbove<UIScrollView>();
    // Scrolls to the end first, because the tap below goes to the place of the row on the screen.
    view->LastPosition();
    after(1);
    // Row 19 is the free place, so row 18 holds the last character. Its `index` is a player ID, as
    // the lookup on the service shows.
    const uint32_t last = rows[all - 2]->index;
    Finger().tap(rows[all - 2]->object()->find("button"));
    ASSERT_TRUE(hasList());
    EXPECT_EQ(game->SELECTEDCHARINDEX, last);
    press(list + "btnDelete");
    message(1);
    ASSERT_TRUE(hasList());
    EXPECT_EQ(service.player(last)->record.eState, eSTATE::STATE_UNREGIST);

    // Takes the last free place: the list keeps 20 rows, but none of them is free any more.
    service.addPlayer(account, "Last");
    window()->Refresh();
    after(1);
    ASSERT_TRUE(hasList());
    EXPECT_EQ(rows.size(), all);
    press(list + "btnCreate");
    EXPECT_EQ(message(), "All places for characters are taken.");
}

TEST_F(CharacterSelectTest, LimitsEarlierServicesToFiveCharacters)
{
    // Repeated for later requests too, as the test returns to the lobby and enters again.
    service.script("getserverlist",
                   server::send(R"({"servers": [{"serverid": 1, "name": "Willow Lake", "gameaddr": "127.0.0.1",
                       "gameport": 15000, "webaddr": "127.0.0.1", "webport": 8080, "active": 1}]})")
                       .again());
    // Four characters leave exactly one of the five places free.
    for (const char* name : {"Ai", "Bo", "Chen", "Dong"}) service.addPlayer(account, name);
    enter();
    ASSERT_TRUE(hasList());
    press(list + "btnCreate");
    ASSERT_TRUE(chooseSide("order"));
    Pilot::nameCharacter("Er");
    ASSERT_TRUE(hasList());
    EXPECT_EQ(row(0) + row(1) + row(2) + row(3) + row(4), "AiBoChenDongEr");
    EXPECT_EQ(Pilot::text(list + "infos1"), "Er") << "new character is selected";
    EXPECT_FALSE(shows(list + "nodeCharLists4.goEmpty"));
    press(list + "btnCreate");
    EXPECT_EQ(message(), "All places for characters are taken.");
    ASSERT_TRUE(hasList());

    press(list + "server");
    EXPECT_EQ(Pilot::text("Lobby.labelServer"), "Willow Lake");
    // Leaving for the lobby resets the selection to 0.
    EXPECT_EQ(game->SELECTEDCHARINDEX, 0u);
    enter();
    ASSERT_TRUE(hasList());
    EXPECT_TRUE(shows(list + "nodeCharLists4.goInfo"));
}

TEST_F(CharacterSelectTest, RefusedListIsNotTreatedAsEmptyAccount)
{
    const std::string refusal = "The server cannot be reached. Please try again.";
    service.addPlayer(account, "Lin");
    const std::string none = R"({"returncode": 1, "players": []})";
    // The third case is a reply that reports success but lists nobody. It has to be handled like a
    // refusal, because the account does have a character.
    for (const auto& [action, answer] :
         {std::pair("getplayerlistonserver", server::refuse(ErrorCode::ERROR_CONDITION)),
          {"loadplayer", server::refuse(ErrorCode::ERROR_CONDITION)},
          {"loadplayer", server::ScriptedReply{.kind = server::ScriptedReply::Kind::Send, .text = none}}})
    {
        service.script(action, answer);
        enter();
        EXPECT_EQ(message(), refusal) << action;
        // Each reply is scripted for one request. After the message is closed, loading again
        // brings the real list.
        ASSERT_TRUE(hasList()) << action;
        EXPECT_EQ(row(0), "Lin") << action;
        // Back to the lobby, from where the next case enters again.
        press(list + "server");
    }
    service.script("getplayerlist", server::refuse(ErrorCode::ERROR_CONDITION));
    NGUIManager::instance()->GetUI<Lobby>(NGType::Lobby, false)->_CharSelect->GetCharList();
    EXPECT_EQ(message(), refusal);
    after(1);
    // The refused request must leave the earlier list in place instead of emptying it.
    EXPECT_EQ(game->playerList.size(), 1);
}

/// Given: an earlier version of the service, with several servers. The account has selected another server on another device.
TEST_F(CharacterSelectTest, ReturnsToLobbyIfOtherServerWasChosen)
{
    service.addPlayer(account, "Lin");
    enter();
    ASSERT_TRUE(hasList());
    // Contains only a character that this account does not have on the chosen server.
    const auto others = server::send(R"({"players": [{"playerid": 77, "nickname": "Yun", "class": 1}]})");
    service.script("loadplayer", others.again(2)); // characters of the other server
    window()->Refresh();                           // as after returning from the game
    // The first mismatch is followed by another attempt, and the second one leads back to the
    // lobby. From there the real list can be loaded.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(message(), "The server cannot be reached. Please try again.");
    ASSERT_TRUE(until([] { return shows("Lobby.btnEnter"); }));
    enter();
    ASSERT_TRUE(hasList());
    EXPECT_EQ(row(0), "Lin");
}

TEST_F(CharacterSelectTest, MissingFigureDoesNotBlockSelection)
{
    // Covers two kinds of failure: a path with PC_S_NODE is reported as missing, while
    // PC_K_CharacterCreate is found but holds only an empty object.
    Assets::setFiles([](const std::string& path) -> std::optional<std::string> {
        const auto file = App::contentPath() / path;
        if (path.find("PC_S_NODE") != path.npos || !exists(file)) return std::nullopt;
        // The figure of the swordsman, the default class, fails to load.
        return path.find("PC_K_CharacterCreate") != path.npos ? "{}" : readFile(file);
    });
    service.addPlayer(account, "Gao", eCLASS::CLASS_2);
    service.addPlayer(account, "Lin");
    enter();
    ASSERT_TRUE(hasList());
    // The character is selected even though its figure has no Animator.
    EXPECT_FALSE(window()->viewselectchar->Selected()->_Object->getBelow<Animator>());
    press(list + "nodeCharLists1.button");
    ASSERT_TRUE(hasList());
    EXPECT_EQ(Pilot::text(list + "infos1"), "Lin");

    press(list + "btnCreate");
    ASSERT_TRUE(chooseSide("order"));
    // The local `job` hides the prefix of the same name, hence `::job` below. Both classes must
    // load after the default figure has failed.
    for (const auto& [job, name] : {std::pair("toggleJob1", "Sabre fighter"), {"toggleJob2", "Lancer"}}) {
        press(::job + job);
        ASSERT_TRUE(until([] { return shows(::job + "uiInput"); }));
        EXPECT_EQ(Pilot::text(creation + "labelTitle"), name);
    }
    // The replacement is held by Assets and not by the fixture, so it has to be removed here for
    // the tests that follow.
    Assets::setFiles(nullptr);
}
