/*
 * Opens windows from the HUD's main menu and starts the exit from a dungeon. Most handlers only
 * open a window by its type; some also log an event for analytics. Two methods choose the visible
 * buttons from the current zone in GameData, so they must be called again when the zone changes.
 */
#include "hud/InterMainMenu.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterQuest.h"
#include "features/quests/TutorialManager.h"
#include "features/shop/InterShop.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMainMenu.prefab", InterMainMenu)
} // namespace

void InterMainMenu::created()
{
    itemSlotLucky->onClickItem = {this, &InterMainMenu::OnButtonShopLucky};
    itemSlotLucky->object()->setActive(false);
}

void InterMainMenu::SetEnableDungeonExit()
{
    const bool inDungeon = GameData::Inst()->isInDungeon();
    // Both buttons depend on the same flag, so exactly one of them is active.
    uiButtons[Dungeon]->object()->setActive(!inDungeon);
    uiButtons[ExitDungeon]->object()->setActive(inDungeon);
}

void InterMainMenu::CheckActivity()
{
    constexpr int32_t firstTown = 1001, aboutTheManor = 2900;
    const auto game = GameData::Inst();
    const auto manor = uiButtons[Manor]->object();
    const bool inTown = game->curZoneType == eZONETYPE::ZONETYPE_MUNPA_TOWN;
    manor->setActive(inTown);
    // The tutorial points at the manor button, so it is checked only where that button was just
    // shown, and only in zone 1001.
    if (inTown && game->curZoneID == firstTown) TutorialManager::CheckTutorialButtonClick(aboutTheManor, 4, manor);
}

void InterMainMenu::OnButtonSubMenu() { open(NGType::MainSubMenu); }

void InterMainMenu::OnButtonInven()
{
    Analytics::LogEvent("inven_mainmenu");
    open(NGType::Inventory);
}

void InterMainMenu::OnButtonShop() { open(NGType::Shop); }

void InterMainMenu::OnButtonQuest()
{
    Analytics::LogEvent("quest_mainmenu");
    const auto quests = NGUIManager::instance()->GetUI<InterQuest>(NGType::Quest, true);
    quests->OnOpen();
    // Selected after opening, so the window starts at tab 0 whichever tab was used before.
    quests->SelectTab(0);
}

void InterMainMenu::OnButtonDungeon() { open(NGType::DungeonList); }

void InterMainMenu::OnButtonLetter() { open(NGType::Mail); }

void InterMainMenu::OnButtonExitDungeon()
{
    // Logged before the message box opens, so the event counts presses of the button and not
    // completed exits.
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_COLLECT_DUNGEON)
        Analytics::LogEvent("dungeon_gathering_exit");
    InterDungeonList::ExitDungeonMessageBox();
}

void InterMainMenu::OnButtonEvent() { open(NGType::Event); }

void InterMainMenu::OnButtonActivity() { open(NGType::Activity); }

void InterMainMenu::OnButtonManor()
{
    NGUIManager::instance()->GetUIAsync<NGUIBehaviour>(NGType::Manor, [](const auto& manor) { manor->OnOpen(); });
}

void InterMainMenu::OnButtonShopLucky(const Ref<IconSlot>&) { InterShop::OnOpenShowGoods(); }
