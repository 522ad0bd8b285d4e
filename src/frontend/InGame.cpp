/*
 * Connects the zone changes of SceneChanger with the windows of the game world. Once a zone is
 * loaded, RefreshWindows() runs first and Welcome() second; ShowWhereItIs() follows the separate
 * event for a shown zone. The updates run one by one through tell(), so that an exception in one
 * does not stop the rest. Independently of zone changes, the scene loads the texture of the
 * minimap at its start, opens the options panel by key, and turns the Back key into closing a
 * window or a question about quitting.
 */
#include "frontend/InGame.h"

#include "developers/OptionsPanel.h"
#include "device/NativeManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Touch.h"
#include "features/events/InterAttend.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterBetterItem.h"
#include "features/items/UIInventory.h"
#include "features/quests/DungeonAlarm.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterQuickQuest.h"
#include "features/shop/UIShop.h"
#include "features/social/InterTeacher.h"
#include "hud/InterAreaName.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainStatus.h"
#include "hud/InterMiniMap.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/InterExitMessage.h"
#include "ui/Keys.h"
#include "ui/NGUIManager.h"
#include "world/ArenaMatch.h"
#include "world/EntityMgr.h"
#include "world/overhead/UIEntityText.h"
#include "world/SceneChanger.h"

namespace
{
SCENE("InGame", InGame)

/// Runs one of the updates after a change of the zone. Catches exceptions, so that the other updates still run.
template <class F> void tell(F what) { Guard("a new zone", what); }
// Looks the window up inside the guarded call, so that a failure to get it is caught like a
// failure of the update itself.
template <class Window> void tell(NGType type, void (Window::*what)())
{
    tell([&] { ((*NGUIManager::instance()->GetUI<Window>(type, true)).*what)(); });
}
} // namespace

void InGame::created()
{
    NGUIManager::instance()->ShowInGameUI(true);
    GameMain::created();
    const auto changer = SceneChanger::Inst();
    changer->eventZoneLoaded.add(this, [] {
        RefreshWindows();
        Welcome();
    });
    changer->eventZoneShown.add(this, &ShowWhereItIs);
    Keys::onBack.add(this, &GoBack);
}

void InGame::started()
{
    GameMain::started();
    startTask(LoadMiniMap());
    NGUIManager::instance()->GetUI<InterMainJoystick>(NGType::MainJoystick, true)->SetPlayerController();
}

void InGame::destroyed()
{
    // The window manager may already be gone when the scene is destroyed, so this must not assume
    // an instance.
    if (const auto windows = NGUIManager::Get()) windows->ShowInGameUI(false);
}

Task InGame::LoadMiniMap()
{
    co_await NextFrame();
    // The result of GetUI() is used unchecked below, so the wait must come first.
    co_await Until([] { return NGUIManager::instance()->IsLoaded(NGType::MiniMap); });
    const auto map = NGUIManager::instance()->GetUI<InterMiniMap>(NGType::MiniMap, false);
    map->LoadMapTexture(GameData::Inst()->curZoneID);
}

// ---- After entering a zone

/// Updates the windows after entering a zone. The order matters: CheckDungeonUI() sets the zone type, which later updates use.
void InGame::RefreshWindows()
{
    tell([] { BadgeManager::instance()->StartCheck(); });
    // Data for the badges.
    tell([] { PlayerAbilityTool::playerAbilityInfo.Send_ReqAbilityInfo(); });
    tell([] { UIInventory::Send_ReqInventorySort(0); });
    tell([] { UIShop::UpdateShowGoods(true); });
    tell([] { InterTeacher::GetSajeList(); });
    tell(NGType::BetterItem, &InterBetterItem::OnOpen); // better items that were not offered yet
    tell([] { UIShop::SetTable(); });
    // The guild check below reads curZoneType, so moving this call after it would test the type of
    // the previous zone.
    tell([] { InterDungeonList::CheckDungeonUI(); });
    const auto checkNews = [](NGType type) {
        tell([&] { NGUIManager::instance()->GetUI(type, true)->CheckNewContent(true); });
    };
    checkNews(NGType::Activity);
    tell(NGType::MainStatus, &InterMainStatus::UpdateAttackMode);
    tell(NGType::QuickQuest, &InterQuickQuest::ShowWhatMatters);
    checkNews(NGType::MainStatus);
    tell(NGType::MiniMap, &InterMiniMap::RequestButcherList);
    tell(NGType::MainMenu, &InterMainMenu::SetEnableDungeonExit);
    tell(NGType::MainMenu, &InterMainMenu::CheckActivity);
    tell([] {
        const auto guild = NGUIManager::instance()->GetUI(NGType::Guild, false);
        if (guild && GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_MUNPA_TOWN) guild->OnClose(false);
    });
    tell([] { InterGuild::CheckGuildUI(); });
    tell([] {
        const auto own = EntityMgr::instance()->_MyChar;
        if (own && own->entityText) own->entityText->SetEntity(own);
    });
}

/// Opens the attendance rewards, if any remain today, in the first field zone after the login. Elsewhere, the player may be in
/// the middle of combat.
void InGame::Welcome()
{
    // Static, so that it outlives the scene: returning to InGame does not greet again until
    // SceneChanger::firstchange resets it.
    static bool isGreeted = false;
    const auto changer = SceneChanger::Inst();
    const Action welcomed(changer, [changer] { changer->allDoneAfterLoading = true; });
    bool greets = false;
    if (SceneChanger::firstchange) isGreeted = false;
    if (!isGreeted && !GameData::Inst()->isInDungeon())
        tell([&] {
            // Set before the check, so that a day without remaining rewards, or an exception, does
            // not lead to another attempt in the next zone.
            isGreeted = true;
            const auto attendance = NGUIManager::instance()->GetUI<InterAttend>(NGType::Attend, true);
            if (!attendance->CheckEnableReward()) return;
            attendance->OnOpen(welcomed);
            // Stays false if OnOpen() throws, so that welcomed() still runs below and
            // allDoneAfterLoading gets set.
            greets = true;
        });
    if (!greets) welcomed();
}

void InGame::ShowWhereItIs()
{
    constexpr float delay = 3;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    // A zone without a row or a name shows no name, but the dungeon alarm is still updated.
    if (zone && !zone->szZonename.empty())
        tell([&] {
            NGUIManager::instance()->GetUI<InterAreaName>(NGType::AreaName, true)->OnStart(zone->ZoneName(), delay);
        });
    tell([] {
        if (const auto alarm = DungeonAlarm::Get()) alarm->SetDungeonInfo();
    });
}

// ---- Keyboard

void InGame::afterUpdated()
{
    constexpr int optionsKey = 0x40000045; // F12
    if (Touch::keyReleased(optionsKey)) OptionsPanel::Switch();
}

void InGame::GoBack()
{
    const auto windows = NGUIManager::instance();
    const bool isInArena = ArenaMatch::arenaType != ArenaMatch::ARENATYPE::NONE;
    // In an arena, Back neither waits for the loading screen nor closes windows: it asks about
    // quitting at once. Elsewhere it is ignored during loading; otherwise CloseLastUI() gets the
    // first chance, and the question appears only if that returns false.
    if (!isInArena && windows->IsLoadedActive(NGType::Loading)) return;
    if (isInArena || !windows->CloseLastUI()) AskToQuit();
}

void InGame::AskToQuit()
{
    const auto window = NGUIManager::instance()->GetUI<InterExitMessage>(NGType::ExitMessage, true);
    window->SetMessage(Localization::text("ExitMsg"), [](bool quits) {
        if (quits) QuitProgram();
    });
}

void InGame::QuitProgram() { NativeManager::Quit(); }
