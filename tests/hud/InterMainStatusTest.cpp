/*
 * Drives the status bar, the main menu with its submenu, and the attack mode window inside a
 * running zone. The tests change health, experience, level or zone in the player's record or the
 * client's data, let time pass with run, and then read labels, sprites and open windows. Windows
 * take time to open, close and refresh, so most checks come after a run or waitFor. Data that
 * exists both in the player's record and in the client has to be set on both sides when a test
 * skips the usual exchange between them.
 */
#include "hud/InterMainStatus.h"
#include "../world/InZone.h"
#include "hud/InterAttackMode.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Player.h"
#include "ui/ComesLater.h"
#include "ui/MessageBox.h"

namespace
{
class InterMainStatusTest : public InZone
{
protected:
    const Ref<InterMainStatus> status = window<InterMainStatus>(NGType::MainStatus);

    // The text is looked up by window and field name, so renaming a field in InterMainStatus
    // breaks these tests at run time, not at compile time.
    static std::string text(const std::string& field) { return Pilot::text("InterMainStatus." + field); }
    static bool isOpen(NGType type) { return NGUIManager::instance()->IsLoadedActive(type); }
};
} // namespace

TEST_F(InterMainStatusTest, ShowsHealthWarningAndBatteryState)
{
    const auto own = entities->_MyChar;
    const auto most = static_cast<int32_t>(own->info->fAbility[+eABILITY::HEALTH_POINT]);
    run(1);
    EXPECT_EQ(text("uiLabelHP"), std::to_string(most) + " / " + std::to_string(most));
    EXPECT_FALSE(status->goCaution->isActive());
    // Integer division puts the two values on either side of a tenth: with 105 points, 11 is above
    // 10.5 and 10 is below. With 100 points, the second value is exactly a tenth and must already
    // show the warning.
    own->curHp = most / 10 + 1;
    run(0.6);
    EXPECT_FALSE(status->goCaution->isActive());
    own->curHp = most / 10;
    run(0.6);
    EXPECT_TRUE(status->goCaution->isActive());

    status->UpdateBattery(DeviceStatus::Battery::Charging, 0.1f);
    const Color charging = status->batteryFillSprite->color();
    EXPECT_TRUE(status->batteryStates->isActive());
    // Full is passed with level 1, yet the fill must stay at the 0.1 of the previous call. This
    // shows that the whole call is ignored, not just the state.
    status->UpdateBattery(DeviceStatus::Battery::Full, 1);
    EXPECT_TRUE(status->batteryStates->isActive()) << "a full battery changes nothing";
    EXPECT_NEAR(status->batteryFillSprite->fillAmount(), 0.1, 0.001);
    // The level is the same as while charging, so the different colour can only come from the
    // state.
    status->UpdateBattery(DeviceStatus::Battery::Discharging, 0.1f);
    EXPECT_FALSE(status->batteryStates->isActive());
    EXPECT_NE(status->batteryFillSprite->color(), charging);
}

TEST_F(InterMainStatusTest, TouchOnStatusDoesNotMoveCharacter)
{
    // The comparison at the end is exact, so even a small step of the character within that time
    // fails the test.
    const Vec3 place = entities->_MyChar->entityGO->worldPosition();
    Finger finger;
    finger.pressAt(Vec2(status->uiLabelHP->object()->worldPosition()));
    finger.release();
    run(1);
    EXPECT_EQ(entities->_MyChar->entityGO->worldPosition(), place);
}

TEST_F(InterMainStatusTest, ShowsExperienceGainAndLoss)
{
    // Waits until the label has settled, then returns what follows the first space. Without a
    // space, npos + 1 wraps to 0 and the whole text is returned, which makes the failure message
    // readable.
    const auto percent = [] {
        run(2);
        const std::string shown = text("uiLabelExp");
        return shown.substr(shown.find(' ') + 1);
    };
    EXPECT_EQ(percent(), "0%");
    player.addExperience(30); // of 60
    // The label with the gain is read soon after the change, before percent() lets two more
    // seconds pass.
    run(0.2);
    EXPECT_EQ(text("uiLabelExpAcquire"), "Exp +30");
    EXPECT_EQ(percent(), "50%");
    EXPECT_EQ(InterRevive::RateOffset, 0);
    // The total is now 82. The first level takes 60 of it, which leaves 22 of 220, or 10%.
    player.addExperience(52); // 22 of 220 for the second level
    EXPECT_EQ(percent(), "10%");
    EXPECT_EQ(text("uiLabelLevel"), "Lv. 2");

    player.addExperience(-52);
    EXPECT_EQ(percent(), "50%") << "of the previous level";
    // The loss crosses a level: 10% of the second level and then the first level from 100% back to
    // 50%, together 60.
    EXPECT_EQ(InterRevive::RateOffset, -60);
    const auto revive = NGUIManager::instance()->GetUI<InterRevive>(NGType::Revive, true);
    revive->OnOpen(InterRevive::Death, "", 0);
    EXPECT_NE(Pilot::text("InterRevive._labelText2").find("60%"), std::string::npos);
    revive->OnClose(false);
    // The second opening shows no loss, so one death's percentage must not reappear at the next
    // one.
    revive->OnOpen(InterRevive::Death, "", 0);
    EXPECT_EQ(Pilot::text("InterRevive._labelText2"), "");
}

TEST_F(InterMainStatusTest, MenuOpensWindowsAndShowsLockedOnes)
{
    const auto menu = window<InterMainMenu>(NGType::MainMenu);
    Pilot::press("InterMainMenu.uiButtons0");
    // The same reference is used after the menu was closed and opened again, so the test relies on
    // the window being kept.
    const auto all = window<InterMainSubMenu>(NGType::MainSubMenu);
    ASSERT_TRUE(isOpen(NGType::MainSubMenu));
    // Throws for an unknown name, so that a missing icon is not mistaken for an unlocked one.
    const auto isLocked = [&](const std::string& name) {
        for (const auto& icon : all->object()->getAllBelow<SubMenuIcon>(true))
            if (icon->object()->name == name) return icon->goLock->isActive();
        throw std::invalid_argument(name);
    };
    EXPECT_TRUE(isLocked("ui_icon_guild"));
    EXPECT_FALSE(isLocked("ui_icon_friend"));
    // The call reports success although the menu stays open, because it is still opening. The same
    // call closes it a moment later.
    EXPECT_TRUE(NGUIManager::instance()->CloseLastUI());
    EXPECT_TRUE(isOpen(NGType::MainSubMenu)) << "menu was still opening";
    run(0.1);
    NGUIManager::instance()->CloseLastUI();
    EXPECT_FALSE(isOpen(NGType::MainSubMenu));

    // Enough experience to reach the level that unlocks the guild entry.
    player.addExperience(5000);
    run(1);
    Pilot::press("InterMainMenu.uiButtons0");
    run(0.5);
    EXPECT_FALSE(isLocked("ui_icon_guild"));
    for (const auto& icon : all->object()->getAllBelow<SubMenuIcon>())
        if (icon->object()->name == "ui_icon_honor") tap(icon);
    EXPECT_TRUE(isOpen(NGType::Rank));
    NGUIManager::instance()->GetUI(NGType::Rank, true)->OnClose(false);
    run(0.5);
    Pilot::press("InterMainMenu.uiButtons0");
    run(0.5);
    for (const auto& icon : all->object()->getAllBelow<SubMenuIcon>())
        if (icon->object()->name == "ui_icon_item_inven") tap(icon);
    EXPECT_TRUE(isOpen(NGType::Inventory));
    EXPECT_FALSE(isOpen(NGType::MainSubMenu));
    NGUIManager::instance()->GetUI(NGType::Inventory, true)->OnClose(false);
    run(0.2);

    // In a dungeon, the menu shows the exit button.
    const auto shows = [&](size_t button) { return menu->uiButtons[button]->object()->isActive(); };
    EXPECT_TRUE(shows(InterMainMenu::Dungeon));
    EXPECT_FALSE(shows(InterMainMenu::ExitDungeon));
    EXPECT_FALSE(shows(InterMainMenu::Manor));
    // The zone type is set by hand, without travelling, so the menu has to be told to choose its
    // buttons again.
    GameData::Inst()->curZoneType = eZONETYPE::ZONETYPE_COLLECT_DUNGEON;
    menu->SetEnableDungeonExit();
    EXPECT_FALSE(shows(InterMainMenu::Dungeon));
    MessageBox::Inst();
    Pilot::press("InterMainMenu.uiButtons6");
    EXPECT_TRUE(MessageBox::top());
}

TEST_F(InterMainStatusTest, LimitsAttackModesByZoneAndLevel)
{
    const auto modes = [] { return window<InterAttackMode>(NGType::AttackMode); };
    // Opens the window with its button and counts the rows that are not greyed out. It leaves the
    // window open, so each caller closes it before the next count, directly or by choosing a mode.
    const auto choosable = [&] {
        Pilot::press("InterMainStatus.buttonAttackMode");
        int count = 0;
        for (const auto& row : modes()->object()->getAllBelow<UIModeData>()) count += !row->spriteDisable->isActive();
        return count;
    };
    constexpr int32_t hostile = +ePVPMODE::PVPMODE_HOSTILE, withFights = 102;
    status->buttonAttackMode->object()->get<ComesLater>()->Come(); // present from the start with earlier services
    EXPECT_EQ(choosable(), 0) << "no PvP in this zone";
    modes()->OnClose(false);

    // Both the player's record and the client get the new zone, because the character does not
    // travel there.
    player.record.Pos.nZone = withFights;
    GameData::Inst()->SetZoneID(withFights);
    EXPECT_EQ(choosable(), 1);
    // Calls the method directly, since the row is disabled. The window closes, but no request may
    // be sent.
    modes()->SelectMode(hostile);
    EXPECT_FALSE(isOpen(NGType::AttackMode));
    EXPECT_FALSE(service.last<_PACKET_REQUEST_PVP_MODE>()) << "level too low";

    // The level changes on both sides too. In the same zone, this raises the number of modes from
    // 1 to 6.
    player.point(ePOINT::LEVEL) = GameData::Inst()->_UserData->nPoint[+ePOINT::LEVEL] = 40;
    EXPECT_EQ(choosable(), 6);
    for (const auto& row : modes()->object()->getAllBelow<UIModeData>())
        if (row->index == hostile) tap(row->buttonSelect);
    EXPECT_FALSE(isOpen(NGType::AttackMode));
    EXPECT_EQ(GameData::Inst()->_UserData->nPoint[+ePOINT::PVPMODE], hostile);
    EXPECT_EQ(status->spriteAttackMode->spriteName(), "UI_mode07");
}

TEST_F(InterMainStatusTest, EveryMenuEntryOpensAndCloses)
{
    // The names are joined without a separator, so a comparison with "MainSubMenu" holds only if
    // the menu is the single closeable window open. IsLoaded is asked first, before the window
    // itself is used.
    const auto opened = [] { // names of open windows that the player can close
        std::string names;
        for (const auto& window : NGUIManager::instance()->dicNGUI)
            if (window.IsLoaded() && window.ngui->bCloseable && window.ngui->IsOpened())
                names += enumName(window.ngType);
        return names;
    };
    player.addExperience(50'000); // unlocks all menu entries
    run(1);
    ASSERT_TRUE(waitFor([&] { return opened().empty(); })) << "zone name closes without input";
    Pilot::press("InterMainMenu.uiButtons0");
    run(0.5);
    for (const auto& icon : window<InterMainSubMenu>(NGType::MainSubMenu)->object()->getAllBelow<SubMenuIcon>()) {
        tap(icon);
        // True as soon as another window joins the menu or the menu gives way to it.
        ASSERT_TRUE(waitFor([&] { return opened() != "MainSubMenu"; }, 5)) << icon->object()->name;
        run(0.5);
        if (isOpen(NGType::Message)) { // not available yet
            // The message has to disappear without input, leaving the menu ready for the next
            // icon.
            ASSERT_TRUE(waitFor([&] { return opened() == "MainSubMenu"; }, 5)) << icon->object()->name;
            continue;
        }
        if (isOpen(NGType::MainSubMenu)) break; // the last windows are opened over the menu
        // Escape must close just the window that was opened and bring back the menu, because the
        // loop goes on tapping icons of the list taken at its start.
        Finger::key(Key::Escape);
        run(0.5);
        ASSERT_EQ(opened(), "MainSubMenu") << icon->object()->name;
        EXPECT_TRUE(isOpen(NGType::MainSubMenu));
    }
}
