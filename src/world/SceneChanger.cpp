/*
 * Drives scene changes as a chain of coroutines held in move_. Begin stops the previous chain and
 * its joining; MoveTo unloads InGame and sets the zone; LoadZone passes through the empty scene,
 * loads the target scene, builds the zone's content and lets CheckNotice start the joining. The
 * chain then waits for loadingDone before DoSomethingAfterLoading raises the events and closes the
 * loading window. The character selection takes a shorter path without joining. A zone scene that
 * fails to load ends in GiveUp, and Reboot restarts the client.
 */
#include "world/SceneChanger.h"

#include "assets/PatchManager.h"
#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "device/Analytics.h"
#include "device/GLinkController.h"
#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "device/SocialManager.h"
#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/Layout.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "engine/Settings.h"
#include "engine/Terrain.h"
#include "engine/Time.h"
#include "features/shop/IAPManager.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/System.h"
#include "net/SessionService.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/News.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "tables/rows/TextRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterWebBanner.h"
#include "ui/Keys.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "world/effects/FxObjectManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/EnvironmentMananger.h"
#include "world/LightingSwitcher.h"
#include "world/PoolManager.h"
#include "world/TriggerEventManager.h"
#include "world/ZoneManager.h"

namespace
{
constexpr const char* characterSelection = "CHR_Generate";

const _TABLE_ZONE* zoneRow(int32_t id) { return TableManager::instance()->mTableZone.Find(id); }

/// Runs a step of a zone change. An exception in it does not prevent the other steps.
template <class F> void tell(F what) { Guard("a new zone", what); }

/// Whether automatic behaviour continues in a zone: always in the field, and for a main quest also in gathering dungeons.
bool goesOnIn(const _TABLE_ZONE& zone, const EntityMyself& own)
{
    return zone.dwZoneType == eZONETYPE::ZONETYPE_FIELD ||
           (zone.dwZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON &&
            own._currentBehaviour() == EntityMyself::CurrentBehaviour::MainQuest);
}

bool isCovered() { return NGUIManager::instance()->IsLoadedActive(NGType::Loading); }

// firstchange is static, so it is reset even if no SceneChanger exists. Waiting callbacks are
// dropped, or they would run in the first zone of the next character.
ON_CHARACTER_LEFT
{
    SceneChanger::firstchange = true;
    const auto scenes = SceneChanger::Get();
    if (!scenes) return;
    scenes->loadingDone = scenes->allDoneAfterLoading = false;
    scenes->callbackLoadingDone.clear();
    scenes->callbackAfterJoinZone.clear();
}
} // namespace

// Looks the zone up before anything is torn down, so an unknown id leaves entities and pools
// untouched. The pools are cleared before PreLoad, which would otherwise lose what it has just
// prepared, and a failing PreLoad does not stop the change.
void SceneChanger::ChangeScene(int32_t zoneid)
{
    const _TABLE_ZONE* zone = zoneRow(zoneid);
    if (!zone) {
        Log::error(StringMng::Format("There is no zone {0}.", zoneid));
        return GiveUp();
    }
    Begin(zone->szScene);
    eventZoneExit();
    const auto pools = PoolManager::instance();
    const auto entities = EntityMgr::instance();
    pools->SrcObjectCheckEnd();
    if (entities->_MyChar && !goesOnIn(*zone, *entities->_MyChar))
        entities->_MyChar->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::Normal);
    entities->RemoveAll();
    pools->ClearPoolMng();
    Guard("what the zone needs soon", [&] { pools->PreLoad(zoneid); });
    move_ = startTask(MoveTo(zoneid));
}

// Unlike the overload for a zone id, this one does not set the zone: LoadZone builds the content
// for the curZoneID that GameData already holds.
void SceneChanger::ChangeScene(const std::string& name, Action done)
{
    Begin(name);
    EntityMgr::instance()->RemoveAll();
    move_ = startTask(name == characterSelection ? LoadCharacterSelect(std::move(done)) : LoadZone());
}

// Runs before any new task starts, so that two changes never work on the shared state at once.
// Clearing loadArenaPlayer makes the next arena wait for its own fighters.
void SceneChanger::Begin(const std::string& name)
{
    Analytics::LogEvent("changeScene", "name", name);
    move_.stop();
    StopJoining();
    joinsLater_ = true;
    scene = name;
    loadingDone = loadArenaPlayer = false;
}

/// Stops the zone change, and shows a message that the zone cannot be entered. After the player confirms the message, restarts
/// the client, which downloads missing data at its start.
void SceneChanger::GiveUp()
{
    move_.stop();
    StopJoining();
    // The built-in text is the fallback for a table that yields no string, so the message is not
    // empty in that case.
    constexpr int32_t cannotEnter = 391;
    const std::string reason = TableHelper::GetString(cannotEnter);
    MessageBox::Set(
        reason.empty() ? Localization::text("DataMismatchError") : reason, [](bool) { Reboot("Intro", false); }, 0,
        MessageBox::BS_OK, "", NGType::_AlwaysTop);
}

// ---- Loading

Task SceneChanger::MoveTo(int32_t zoneid)
{
    co_await NextFrame();
    Scenes::unload("InGame");
    // LoadZone loads a scene of the same name later, so the old one has to be gone first.
    co_await Until([] { return !Scenes::find("InGame"); });

    // Progress starts again at 0: LoadEmptyScene adds 1 and LoadZone adds 2, which makes 3 when
    // the zone's content is built.
    stepMyPc = 0;
    const auto game = GameData::Inst();
    // Has to precede LoadZone, which reads curZoneID to build triggers and environment.
    if (game->curZoneID != zoneid) game->SetZoneID(zoneid);
    Task load = LoadZone();
    co_await load;
}

Task SceneChanger::LoadEmptyScene()
{
    const auto windows = NGUIManager::instance();
    co_await NextFrame();
    // The extra frame lets a newly opened loading window appear before the old scene is replaced.
    // A window that is already open is left as it is.
    if (!isCovered()) {
        windows->GetUI(NGType::Loading, true)->OnOpen();
        co_await NextFrame();
    }
    ResourceManager::instance()->LoadScene("Empty", false);
    tell([] { FxObjectManager::instance()->ClearLoadingFx(); });
    stepMyPc += 1;
    tell([] {
        if (const auto own = EntityMgr::instance()->_MyChar) own->WarpZeroPoint();
    });
    co_await Seconds(0.5f);
}

Task SceneChanger::LoadZone()
{
    Task empty = LoadEmptyScene();
    co_await empty;
    tell([] { NGUIManager::instance()->LoadGameUI(); });
    Task load = LoadScene();
    co_await load;
    // sceneLoad_ is set here, as LoadScene returns only after a load has been reported and is
    // done. Nothing of the zone is built after a failure.
    if (sceneLoad_->failed) {
        GiveUp();
        co_return;
    }

    tell([] { NGUIManager::instance()->NGUIInstant(NGType::_LOBBY); });
    ResourceManager::instance()->LoadScene("InGame", true);
    const int32_t zone = GameData::Inst()->curZoneID;
    tell([&] { InGameDataBuild(zone); });
    SetQualityObject();
    tell([&] { SetFisrtZoneEntering(); });
    stepMyPc += 2;
    loadingDone = false; // the character for an earlier change may have arrived meanwhile
    // May start the joining at once, so loadingDone must be reset before this call; a reset
    // afterwards could erase the arrival and leave the next line waiting.
    CheckNotice();
    co_await Until([this] { return loadingDone; });
    Task after = DoSomethingAfterLoading();
    co_await after;
}

Task SceneChanger::LoadCharacterSelect(Action done)
{
    co_await NextFrame();
    const std::string path = Layouts::scenePath(characterSelection);
    const bool exists = Layouts::has(path) || ResourceManager::instance()->Exists(path);
    // Skips the load if the selection is already the active scene. A missing scene is skipped too,
    // and the code below still runs `done`.
    if (exists && Scenes::active()->name != characterSelection) {
        Task load = LoadScene();
        co_await load;
    }
    loadingDone = true;
    // After a failed load another scene is still active, and the window is not opened over it.
    if (Scenes::active()->name == characterSelection) NGUIManager::instance()->NGUIInstant(NGType::CharacterSelect);
    done();
}

Task SceneChanger::LoadScene()
{
    // Stopping a change does not withdraw its scene request, whose onStart still comes. Waiting
    // for it keeps the load of an earlier scene from being taken for the new one.
    co_await Until([this] { return !isSceneOnItsWay_; });
    isSceneOnItsWay_ = true;
    // Without this, the wait at the end would see the finished load of the previous scene and
    // return at once.
    sceneLoad_ = nullptr;
    const auto onStart = [this](const Held<SceneLoad>& load) {
        isSceneOnItsWay_ = false;
        sceneLoad_ = load;
    };
    ResourceManager::instance()->LoadSceneAsync(scene, {this, onStart}, false);
    co_await Until([this] { return sceneLoad_ && sceneLoad_->done; });
}

// ---- In the new zone

void SceneChanger::InGameDataBuild(int32_t zoneid)
{
    const _TABLE_ZONE* zone = zoneRow(zoneid);
    // Both an empty path and the text "null" mean that the zone has no light switcher. Triggers
    // and environment are built by id in either case.
    if (zone && !zone->szLightSwitcherPath.empty() && zone->szLightSwitcherPath != "null")
        GameObject::create("LightingSwitcher")
            ->add<LightingSwitcher>()
            ->SetData(StringMng::Format("_ExtraBundles/LightingSwitcher/{0}", zone->szLightSwitcherPath));
    TriggerEventManager::Inst()->Build(zoneid);
    EnvironmentMananger::Inst()->LoadMapInfo(zoneid);
}

/// Hides details of the scene, according to the quality setting.
void SceneChanger::SetQualityObject()
{
    // A quality of 1 shows step 0 and hides steps 1 and 2; 0 hides all three, and 3 or more shows
    // them all. Scenes without such objects are left alone.
    for (int32_t i = 0; i < 3; ++i)
        if (const auto step = Scenes::findObject("QualitySettingStep_" + std::to_string(i)))
            step->setActive(i < GameData::Inst()->usersetQuality);
}

void SceneChanger::SetFisrtZoneEntering()
{
    // This flag is separate from firstchange, and is not cleared in this method.
    if (!GameData::Inst()->isFirstZoneEntering) return;
    IAPManager::Inst()->StartIAP();
    ZoneManager::Inst()->Reset();
    GLinkController::instance()->OnClickGlinkButton();
}

/// Joins the zone. If the player has just entered the game, a banner window can open first.
void SceneChanger::CheckNotice()
{
    if (firstchange) tell([] { TableManager::instance()->RequestTable(); });
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    const auto support = SupportService::Get();
    // Keeps the joining number of this moment. A banner can stay open for long, and closing it
    // after the number has moved on must not join.
    const Action join(this, [this, joinings = joinings_] {
        if (joinings == joinings_) StartJoining(); // unless another change has begun
    });
    // A missing service counts as having no POPUP flag, but a missing or invalid support service
    // rules the banner out.
    const bool hasBanner =
        firstchange && !(service && service->IsFlag(StartupFlag::POPUP)) && support && support->IsValid();
    // Guard returns false if opening the banner throws. Joining then starts directly, as no window
    // is left to call `join` and LoadZone would wait without end.
    const bool shows = hasBanner && Guard("the banners", [&] {
                           NGUIManager::instance()->GetUI<InterWebBanner>(NGType::WebBanner, true)->Setup(join);
                       });
    if (!shows) join();
}

Task SceneChanger::DoSomethingAfterLoading()
{
    const auto game = GameData::Inst();
    eventZoneLoaded();
    RunAll(callbackLoadingDone);
    // A zone of type ZONETYPE_ARENA stays covered until loadArenaPlayer is set; other types,
    // including ZONETYPE_ARENA_3VS3, do not wait for it.
    co_await Seconds(0.1f);
    while (game->curZoneType == eZONETYPE::ZONETYPE_ARENA && !loadArenaPlayer) co_await Seconds(0.1f);
    // Keeps the loading window up until the terrain is painted. A scene without terrain passes at
    // once.
    co_await Until([] {
        const auto terrain = Scenes::findComponent<Terrain>();
        return !terrain || terrain->isPainted();
    });

    eventZoneEnter();
    // Cleared only after eventZoneEnter, so its listeners can still tell the first zone from later
    // ones.
    firstchange = false;
    tell([] { NGUIManager::instance()->GetUI(NGType::Loading, true)->OnClose(false); });
    co_await Seconds(0.1f);
    eventZoneShown();
}

// Takes the whole list out before running it. An action may therefore add another one to the same
// list: it waits for the next run and does not disturb this loop. An exception in one action does
// not keep the others from running.
void SceneChanger::RunAll(std::vector<Action>& actions)
{
    for (const Action& action : std::exchange(actions, {})) tell(action);
}

// ---- Restart and exit

void SceneChanger::Reboot(const std::string& name, bool isRemoveData)
{
    if (isRemoveData) SocialManager::instance()->Logout(Action());
    CharacterScope::leave();
    for (const auto& scene : Scenes::all())
        for (const auto& root : scene->roots()) root->destroy();
    PatchManager::Reboot();
    Time::setScale(1);
    // After everything is destroyed, as that may save settings.
    if (isRemoveData)
        Frame::post([] {
            Settings::removeAll();
            Keys::Restore();
            GameData::userSetting = {};
            InterChattingMini::nFilterType =
                eCHATTYPE::CHATTYPE_NOTICE; // otherwise whispers are hidden from the next player
            InterChattingMini::isChosenByItself = false;
            Localization::setLanguage(Localization::language().name); // keeps the current language
            Settings::save();
        });
    Scenes::load(name);
}

void SceneChanger::SignedOut()
{
    // Removed before the logout, so the restarted client finds no stored session. The restart
    // waits for the logout to call back, and the other settings stay.
    Settings::remove(SessionService::STORE_SESSION_KEY);
    SocialManager::instance()->Logout([] { Reboot("Intro", false); });
}

void SceneChanger::ApplicationQuit() { NativeManager::Quit(); }

// ---- Notifications from the service

RECV(_PACKET_BROADCAST_CLOSE)
{
    // Of these codes, -101 only restarts the client, while -103 and -204 also sign out. The
    // message table uses positive numbers, so -103 looks up row 103; a missing row gives an empty
    // text. The socket state becomes Logout for other codes too.
    const int32_t code = data->nErrorCode;
    if (code == -101 || code == -103 || code == -204) {
        const bool isSignedOut = code != -101;
        const _TABLE_ERRORMESSAGE* message = TableManager::instance()->mTableErrorMessage.Find(-code);
        MessageBox::Set(
            message ? message->Text() : std::string(),
            [isSignedOut](bool) { isSignedOut ? SceneChanger::SignedOut() : SceneChanger::Reboot("Intro", false); }, 0,
            MessageBox::BS_OK, "", NGType::_AlwaysTop); // also above the loading window
    }
    SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::Logout);
    return 0;
}

RECV(_PACKET_SEND_FORCE_ZONE_CHANGE)
{
    // With a character present, the change goes through it and ends in JoinZoneComplete; without
    // one, the scene is changed directly.
    if (const auto own = EntityMgr::instance()->_MyChar)
        own->ChangeZone2(data->Pos.nZone, {own, [own] { own->JoinZoneComplete(); }});
    else
        SceneChanger::Inst()->ChangeScene(data->Pos.nZone);
    return 0;
}
