/*
 * Drives zone changes between a client and a service that the test controls, and checks that the
 * player still arrives, or gets a useful dialog, when connections drop, replies are lost or
 * refused, or sessions end. The fixture gives two zones small scenes that load in a second and
 * enters the village before each test. Tests then script the service's next replies, start a
 * change, and let simulated time run until a condition holds. arrivesIn() compares client and
 * server state, and answer() closes dialogs. RestartTest cases start from boot instead, because
 * they follow a restart through sign-in and lobby.
 */
#include "world/SceneChanger.h"
#include "../features/Playing.h"
#include "../frontend/WholeGame.h"
#include "../SampleIds.h"
#include "../server/PlainClient.h"
#include "assets/ResourceManager.h"
#include "core/UserSetting.h"
#include "device/SocialManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Physics.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "engine/ui/ParticleSystem.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "player/GameData.h"
#include "player/User.h"
#include "server/accounts/Accounts.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "world/EntityMgr.h"

namespace
{
/// Component that builds a flat zone, which takes a second to load.
class Meadow : public Component
{
    void created() override
    {
        // The collider spans 0 to 200 on the X and Z axes, since the center is given relative to
        // the object. Start positions outside this square have no ground below them.
        const auto ground = object()->add<BoxCollider>();
        ground->size = {200, 1, 200};
        ground->center = {100, 0, 100};
        // QualitySettingHidesOptionalObjects looks for these objects by name.
        for (const char* step : {"QualitySettingStep_0", "QualitySettingStep_1", "QualitySettingStep_2"})
            GameObject::create(step, object());
        // The scene counts as loading for as long as the handle exists. The task owns it and
        // clears it after a second, which needs a mutable lambda.
        startTask([loading = Scenes::keepLoading()]() mutable -> Task {
            co_await Seconds(1);
            loading = nullptr;
        });
    }
};
// The order matters: sceneOf() uses the distance of a zone's ID from the village's as index. The
// last scene is only loaded by its name.
const char* const meadows[] = {"Village", "Forest", "Guild_Dungeon00"};
// The constant exists for the side effect of its initializer, which registers the scenes before
// the first test runs.
[[maybe_unused]] const bool areKnown = [] {
    for (const char* name : meadows) Layouts::addScene(name, &makeComponent<Meadow>);
    return true;
}();

// Precondition: the zone is the village or one of the IDs that directly follow it, as the index is
// not checked.
std::string sceneOf(int32_t zone) { return meadows[zone - village]; }

bool waitFor(const std::function<bool()>& condition) { return Pilot::until(condition, 60); }

bool isCovered() { return NGUIManager::instance()->IsLoadedActive(NGType::Loading); }

class SceneChangerTest : public Playing
{
protected:
    SceneChangerTest()
    {
        MessageBox::Inst();
        auto& zones = TableManager::instance()->mTableZone;
        // The row is copied before it is removed, then added again under the same ID, so that only
        // the scene's name differs.
        for (const int32_t id : {village, forest}) {
            _TABLE_ZONE zone = *zones.Find(id);
            zone.szScene = sceneOf(id);
            zones.Remove(static_cast<uint32_t>(id));
            zones.Add(static_cast<uint32_t>(id), std::move(zone));
        }
        changer()->ChangeScene(village);
        // ASSERT_TRUE cannot be used in a constructor, because it returns from the function. A
        // failure here is recorded, but the test's body still runs.
        EXPECT_TRUE(arrivesIn(village));
    }

    static Ref<SceneChanger> changer() { return SceneChanger::Inst(); }

    // Client and server finish a zone change at different moments, so a single sign could hold
    // halfway through. This waits until the scene, the loading window, the client's zone and the
    // server's record agree. A test that wants to rule out a stale loadingDone from the previous
    // arrival clears it first.
    bool arrivesIn(int32_t zone) const
    {
        return waitFor([&] {
            return Scenes::active()->name == sceneOf(zone) && Scenes::find("InGame") && changer()->loadingDone &&
                   !isCovered() && player.isInZone && player.record.Pos.nZone == zone &&
                   GameData::Inst()->curZoneID == zone;
        });
    }

    /// Closes the message box with its first button, and returns its text. Returns "" if there is no message box.
    static std::string answer()
    {
        // Gives a dialog time to open. An empty result therefore also tells that none appeared
        // within this time, which many tests rely on.
        run(0.3);
        if (!Pilot::find("MessagePopup")) return "";
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        // A single button is in slot 0. Without a button there, the first one is in slot 1.
        const bool alone = Pilot::find("MessagePopup.buttonDatas0.button").operator bool();
        Pilot::press(alone ? "MessagePopup.buttonDatas0.button" : "MessagePopup.buttonDatas1.button");
        run(0.3);
        return text;
    }
};
} // namespace

TEST_F(SceneChangerTest, DisconnectDuringAZoneChangeDoesNotStopIt)
{
    int32_t zone = village;
    // The stages of a zone change in their order. Each condition is one at which the loop below
    // cuts the connection. The lambdas capture `zone` by reference, since the destination changes
    // with each pass.
    const std::pair<const char*, std::function<bool()>> moments[] = {
        {"the server has let the player go", [] { return true; }},
        {"the loading window opens", isCovered},
        {"nothing is there", [] { return Scenes::active()->name == "Empty"; }},
        {"the zone loads", [&] { return Scenes::active()->name == sceneOf(zone); }},
        {"the zone is there", [&] { return Scenes::active()->name == sceneOf(zone) && Scenes::find("InGame"); }},
        {"the character is there", [] { return changer()->loadingDone; }},
        {"the loading window closes", [&] { return changer()->loadingDone && !isCovered(); }},
        {"the player has arrived", [&] { return player.isInZone; }},
    };
    for (const auto& [moment, hasCome] : moments) {
        SCOPED_TRACE(moment);
        // Alternates the destination, starting with the forest, so that each pass is a real change
        // of zone.
        zone = zone == village ? forest : village;
        Pilot::goTo(zone);
        // Still true from the previous arrival. Without this, the conditions that read it could
        // hold before the new zone has loaded.
        changer()->loadingDone = false;
        // From here on the server has let the player go, which is why the first moment needs no
        // condition of its own.
        ASSERT_TRUE(waitFor([&] { return !player.isInZone; }));
        ASSERT_TRUE(waitFor(hasCome));
        service.dropConnections();
        run(0.1);
        ASSERT_TRUE(arrivesIn(zone));
        // The reconnect has to happen silently, without a dialog for the player.
        EXPECT_EQ(answer(), "");
    }
}

TEST_F(SceneChangerTest, ZoneChangeSurvivesALostReply)
{
    // The two trips lose replies to different requests: the first one the character's data, the
    // second one the entry into the zone. Both must end in the zone without a dialog.
    service.script<_PACKET_REQUEST_MYPC_INFO>(server::drop());
    Pilot::goTo(forest);
    EXPECT_TRUE(arrivesIn(forest));
    service.script<_PACKET_REQUEST_JOIN_ZONE>(server::drop());
    Pilot::goTo(village);
    EXPECT_TRUE(arrivesIn(village));
    EXPECT_EQ(answer(), "");
}

TEST_F(SceneChangerTest, FirstZoneWaitsForTheBanners)
{
    service.publishBanners();
    run(2);
    // The fixture has already made a zone change, so the flag is set again to make the next one
    // count as the first.
    SceneChanger::firstchange = true;
    const int joined = service.count<_PACKET_REQUEST_JOIN_ZONE>();
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([] { return Pilot::find("InterWebBanner").operator bool(); }));
    // The connection drops while a banner is open. The reconnect must leave the entry to the zone
    // change that waits for the banners, so the number of join requests stays the same during the
    // 15 seconds.
    service.dropConnections();
    run(15);
    EXPECT_EQ(service.count<_PACKET_REQUEST_JOIN_ZONE>(), joined) << "the reconnect has joined the zone";
    // Both published banners have to be closed before the zone change goes on.
    for (int banner = 0; banner < 2; ++banner) {
        Pilot::press("InterWebBanner.btnClose");
        run(0.5);
    }
    EXPECT_TRUE(arrivesIn(forest));
    Pilot::goTo(village);
    EXPECT_TRUE(arrivesIn(village)) << "only the first zone has banners";
    // One request for the forest, after the banners, and one for the village.
    EXPECT_EQ(service.count<_PACKET_REQUEST_JOIN_ZONE>(), joined + 2);
}

TEST_F(SceneChangerTest, RefusedZoneEntryCanBeRetried)
{
    const std::string text = TableHelper::GetString(391);
    // Three refusals lead to three dialogs. The first two concern the character's data and the
    // third one the entry into the zone. Closing a dialog repeats the request, and after the third
    // the player arrives.
    service.script<_PACKET_REQUEST_MYPC_INFO>(server::refuse(-5));
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
    // The character's data is requested while the loading window is still open, so the dialog has
    // to appear together with it.
    EXPECT_TRUE(isCovered());
    EXPECT_FALSE(Pilot::find("MessagePopup.buttonDatas2.button"));
    // These replies must be scripted before the dialog is closed, because its button sends the
    // next request.
    service.script<_PACKET_REQUEST_MYPC_INFO>(server::refuse(-1));
    service.script<_PACKET_REQUEST_JOIN_ZONE>(server::refuse(0));
    EXPECT_TRUE(answer().ends_with("The game's data is out of date. Please start it again."));
    ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
    EXPECT_TRUE(answer().starts_with(text));
    // The entry into the zone is refused only after the loading window has closed. Waiting for
    // that tells this dialog from the one before.
    ASSERT_TRUE(waitFor([] { return !isCovered() && Pilot::find("MessagePopup"); }));
    EXPECT_TRUE(answer().starts_with(text));
    EXPECT_TRUE(arrivesIn(forest));
    EXPECT_EQ(answer(), "");
}

TEST_F(SceneChangerTest, LaterZoneChangeClosesTheRetryDialog)
{
    service.script<_PACKET_REQUEST_JOIN_ZONE>(server::refuse(0));
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([] { return !isCovered() && Pilot::find("MessagePopup"); }));
    Pilot::goTo(village);
    // The new zone change itself has to remove the dialog: nothing presses its button, and
    // answer() finds none while the loading window is open.
    ASSERT_TRUE(waitFor(isCovered));
    EXPECT_EQ(answer(), "");
    EXPECT_TRUE(arrivesIn(village));
}

TEST_F(SceneChangerTest, LoadingScreenWaitsForTheOwnCharacter)
{
    service.script<_PACKET_REQUEST_MYPC_INFO>(server::silent());
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor([] { return Scenes::active()->name == "Empty"; }));
    // Sets the flag by hand, as if loading were complete. The scene needs one second and gets
    // five, so only the character's data is still outstanding, and the window must stay.
    changer()->loadingDone = true;
    run(5);
    EXPECT_EQ(Scenes::active()->name, sceneOf(forest));
    EXPECT_TRUE(isCovered());
}

TEST_F(SceneChangerTest, RefusedReconnectShowsItsReasonWhileLoading)
{
    Pilot::goTo(forest);
    ASSERT_TRUE(waitFor(isCovered));
    // The refusal answers the login that follows the dropped connection. Its dialog has to be
    // usable although the loading window is open, and closing it leads back to the intro.
    service.script<_PACKET_REQUEST_LOGIN>(server::refuse(-205));
    service.dropConnections();
    ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
    EXPECT_EQ(answer(), "This account is blocked. Please talk to whoever runs the server.");
    EXPECT_EQ(Scenes::active()->name, "Intro");
}

/// Given: the service no longer knows the session. Both the login and a background request report this.
TEST_F(SceneChangerTest, ExpiredSessionIsReportedOnce)
{
    const auto forgotten = server::refuse(ErrorCode::ERROR_INVALID_OTP);
    service.script<_PACKET_REQUEST_LOGIN>(forgotten);
    service.script("checkmail", forgotten.again());
    service.dropConnections();
    // Long enough for the background request to be sent as well. The next check proves that it
    // was; otherwise a single dialog would show nothing about duplicates.
    run(130);
    EXPECT_FALSE(service.last("checkmail").isNull());
    EXPECT_EQ(NGUIManager::instance()->managerCamera->getAllBelow<MessagePopup>().size(), 1u);
    // Written while the dialog is open, to show that signing out does not erase the player's other
    // settings.
    Settings::setText("Chosen", "by the player");
    EXPECT_EQ(answer(), "Please sign in again.");
    EXPECT_EQ(Scenes::active()->name, "Intro");
    EXPECT_TRUE(Settings::has("Chosen"));
}

TEST_F(SceneChangerTest, RestartsOnlyAfterAnHourOfSuspension)
{
    const auto comeBack = [this] {
        Frame::setFocus(true);
        run(1);
        return Scenes::active()->name;
    };
    Frame::setFocus(false); // the game continues in the background
    // Seventy minutes pass in steps of one minute, with a frame after each. The total exceeds an
    // hour, but no single gap does, so the game keeps its scene.
    for (int minute = 0; minute < 70; ++minute) {
        Time::advance(60);
        Frame::run();
    }
    EXPECT_EQ(comeBack(), sceneOf(village));

    Frame::setFocus(false);
    // A single gap of one second more than an hour. The frames that follow without focus must not
    // make the game forget it before the player returns.
    Time::advance(3601); // the computer is suspended
    run(10);             // the window stays in the background
    EXPECT_EQ(comeBack(), "Intro");
}

TEST_F(SceneChangerTest, ReconnectCanLeadToAnotherZone)
{
    const int joined = service.count<_PACKET_REQUEST_JOIN_ZONE>();
    // Only the server moves the player, and the connection drops before the client runs another
    // frame. The client therefore has to take the new zone from the reconnect, and join it once.
    player.goTo(forest);
    service.dropConnections();
    EXPECT_TRUE(arrivesIn(forest));
    EXPECT_EQ(service.count<_PACKET_REQUEST_JOIN_ZONE>(), joined + 1);
}

TEST_F(SceneChangerTest, OnlyTheLastOfSeveralZoneChangesCounts)
{
    const int joined = service.count<_PACKET_REQUEST_JOIN_ZONE>();
    // The destinations are forest, village, forest, village, forest, with pauses of 0, 0.3, 0.6
    // and 0.9 seconds between them. Each pause is shorter than the second a scene needs to load,
    // so each change interrupts the previous one at another point.
    for (int i = 0; i < 5; ++i) {
        player.goTo(i % 2 == 0 ? forest : village);
        changer()->ChangeScene(player.record.Pos.nZone);
        run(0.3 * i);
    }
    EXPECT_TRUE(arrivesIn(forest));
    // Gives a superseded load the time to finish late, which would replace the scene or send
    // another join request.
    run(5);
    EXPECT_EQ(Scenes::active()->name, sceneOf(forest));
    EXPECT_EQ(service.count<_PACKET_REQUEST_JOIN_ZONE>(), joined + 1);
}

TEST_F(SceneChangerTest, ReportsStartPositionsOffTheGround)
{
    // True marks positions that are accepted without a dialog. The third and the last are beside
    // the ground. The first is above it but close to the origin, and is reported as well, whereas
    // two metres along the X axis is far enough.
    const std::pair<_VECTOR3, bool> places[] = {{{0.9f, 5, 0.4f}, false},
                                                {{2, 5, 0}, true},
                                                {{-120.7f, 3, -40.2f}, false},
                                                {{100, 5, 100}, true},
                                                {{500, 5, 500}, false}};
    for (const auto& [place, isGood] : places) {
        player.record.Pos.vPos = place;
        changer()->ChangeScene(village);
        ASSERT_TRUE(waitFor([] { return changer()->loadingDone && !isCovered(); }));
        run(1);
        EXPECT_EQ(answer().empty(), isGood) << place.x;
    }
}

TEST_F(SceneChangerTest, RestartsEffectsOfTheOwnCharacter)
{
    const auto spark = GameObject::create("spark", EntityMgr::instance()->_MyChar->entityGO)->add<ParticleSystem>();
    spark->burst = 1;
    // The single particle must be gone before JoinZone(), so that a count of 1 can only come from
    // a restart of the effect.
    run(2);
    ASSERT_EQ(spark->count(), 0);
    changer()->JoinZone();
    EXPECT_TRUE(waitFor([&] { return spark->count() == 1; }));
}

TEST_F(SceneChangerTest, QualitySettingHidesOptionalObjects)
{
    // Set before the scene loads. With quality 2, the object of step 1 stays and that of step 2 is
    // hidden.
    GameData::Inst()->usersetQuality = 2;
    Pilot::goTo(forest);
    ASSERT_TRUE(arrivesIn(forest));
    EXPECT_TRUE(Scenes::findObject("QualitySettingStep_1"));
    EXPECT_FALSE(Scenes::findObject("QualitySettingStep_2"));
}

TEST_F(SceneChangerTest, MissingBossEntranceDoesNotBlockTheZone)
{
    const int joined = service.count<_PACKET_REQUEST_JOIN_ZONE>();
    // The scene has no object named SceneEvent, and the join request has to be sent regardless.
    // arrivesIn() does not fit here, since the server still has the player in the village.
    changer()->ChangeScene("Guild_Dungeon00");
    EXPECT_TRUE(waitFor([&] { return service.count<_PACKET_REQUEST_JOIN_ZONE>() > joined; }));
    EXPECT_FALSE(Scenes::findObject("SceneEvent"));
}

TEST_F(SceneChangerTest, MissingSceneLeadsToThePatcher)
{
    // No scene is registered under this name. The dialog comes first, and closing it leads to the
    // intro.
    changer()->ChangeScene("Nowhere");
    ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
    EXPECT_EQ(answer(), TableHelper::GetString(391));
    EXPECT_EQ(Scenes::active()->name, "Intro");
}

TEST_F(SceneChangerTest, RepeatedZoneChangesLeakNothing)
{
    // `objects` sums up the components below the roots, and `components` counts the roots
    // themselves. Assets and waiting callbacks are included, as a zone change could leave these
    // behind, too.
    const auto count = [] {
        int objects = 0, components = 0;
        for (const auto& scene : Scenes::all())
            for (const auto& root : scene->roots()) {
                objects += static_cast<int>(root->getAllBelow<Component>(true).size());
                components += 1;
            }
        return std::tuple(objects, components, ResourceManager::instance()->AssetCount(),
                          changer()->callbackAfterJoinZone.size());
    };
    // ASSERT_TRUE only leaves the lambda here, not the test.
    const auto thereAndBack = [&] {
        for (const int32_t zone : {forest, village}) {
            Pilot::goTo(zone);
            changer()->loadingDone = false;
            ASSERT_TRUE(arrivesIn(zone));
            run(1);
        }
    };
    // The first round trip loads what stays in memory afterwards, so the baseline is taken after
    // it. The 40 zone changes that follow would turn one leaked object per change into 40.
    thereAndBack();
    const auto before = count();
    for (int i = 0; i < 20; ++i) thereAndBack();
    EXPECT_EQ(count(), before);
}

using RestartTest = WholeGame;

TEST_F(RestartTest, ServerShutdownAndOtherLoginLeadBackIntoTheGame)
{
    ASSERT_TRUE(play("boot"));
    // Picks a language other than the present one, so that the last check can tell a kept choice
    // from a default.
    const std::string chosen = Localization::language().code == "en" ? "zh-TW" : "en";
    Localization::setLanguage(chosen);
    // The first pass ends with a shutdown of the server. In the second pass the same account logs
    // in elsewhere, in the middle of a zone change.
    for (const bool isSignedOut : {false, true}) {
        ASSERT_TRUE(play("zone"));
        after(1);
        if (isSignedOut) {
            Pilot::goTo(forest);
            ASSERT_TRUE(waitFor(isCovered));
        }
        // The restart has to reset the time scale, or the next pass would run at a tenth of the
        // speed.
        Time::setScale(0.1f);
        GameData::userSetting.bgmVolume = 25;
        GameData::SaveUserSetting();
        server::PlainClient away(service); // another computer of the player
        const _PACKET_REQUEST_LOGIN login{.dwPlayerID = user().dwPlayerID,
                                          .szOTP = service.accounts->newLoginToken(GameData::Inst()->mainAccount)};
        if (isSignedOut)
            away.send(login);
        else
            service.push(_PACKET_BROADCAST_CLOSE{.nErrorCode = ErrorCode::ERROR_VERSION_MAINTENANCE});
        ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
        press("MessagePopup.buttonDatas0.button");
        // No window manager is left right after the restart; the interface is built anew.
        EXPECT_FALSE(NGUIManager::Get());
        EXPECT_EQ(Time::scale(), 1);
        const auto signIns = fromJson<AuthStates>(Json::parse(Settings::text(SocialManager::AuthStatesKey)));
        // Only the login from another computer signs the account out. After a shutdown the game
        // can sign in by itself.
        EXPECT_EQ(signIns.main == AuthType::None, isSignedOut);
        // Clears the values in memory, so that the volume can only come from storage.
        GameData::userSetting = {};
        GameData::LoadUserSetting();
        EXPECT_EQ(GameData::userSetting.bgmVolume, 25) << "settings are kept";
    }
    EXPECT_TRUE(play("join")) << "the character is still in the forest";
    EXPECT_EQ(Localization::language().code, chosen);
}

/// Given: the service no longer knows the session.
TEST_F(RestartTest, ExpiredSessionInTheLobbyLeadsToANewSignIn)
{
    const auto forgotten = server::refuse(ErrorCode::ERROR_INVALID_OTP);
    // Ends at the character selection each time, which is where the next two steps begin.
    const auto signsInAgain = [] {
        ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
        EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Please sign in again.");
        press("MessagePopup.buttonDatas0.button");
        // The game has to restart within the same process.
        EXPECT_FALSE(Frame::hasQuit());
        EXPECT_TRUE(play("character"));
    };
    ASSERT_TRUE(play("patch"));
    // The session is rejected in turn when the player chooses a server, loads the characters, and
    // starts with a character.
    service.script("selectserver", forgotten);
    press("Lobby.btnEnter");
    signsInAgain();
    service.script("loadplayer", forgotten);
    // Goes back from the character selection to the lobby, whose button then requests the
    // characters again.
    press("InterCharacterSelect.viewselectchar.server");
    press("Lobby.btnEnter");
    signsInAgain();
    service.script<_PACKET_REQUEST_LOGIN>(forgotten);
    press("InterCharacterSelect.viewselectchar.btnStart");
    signsInAgain();
}

/// Given: the service no longer has the character.
TEST_F(RestartTest, DeletedCharacterLeadsToTheLobby)
{
    ASSERT_TRUE(play("zone"));
    after(1);
    service.script<_PACKET_REQUEST_LOGIN>(server::refuse(ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER));
    service.dropConnections();
    ASSERT_TRUE(waitFor([] { return Pilot::find("MessagePopup").operator bool(); }));
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "There is no such character.");
    press("MessagePopup.buttonDatas0.button");
    // Unlike an expired session, this keeps the sign-in, so the player only has to choose another
    // character.
    EXPECT_TRUE(play("lobby"));
    EXPECT_TRUE(Settings::has(SocialManager::AuthStatesKey)) << "the player is still signed in";
}
