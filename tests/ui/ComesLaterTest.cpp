/*
 * Checks that buttons of the main screen appear as the character gains levels, and that windows
 * remain reachable before their button does. The tests drive a character inside a running zone:
 * they raise its level through experience, enter again or change the zone, and look up buttons by
 * name. Since the display follows some time later, each step waits or runs frames before it looks.
 */
#include "ui/ComesLater.h"
#include "../world/InZone.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/TutorialManager.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainSubMenu.h"
#include "net/protocol/records/User.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableManager.h"

class ComesLaterTest : public InZone
{
protected:
    static std::string there()
    {
        // Gives one digit per button in the order of this list, so "11000000" means that just
        // uiButtons0 and uiButtons1 are found. A change to the list shifts the expected strings
        // below.
        std::string names;
        for (const char* const button :
             {"InterMainMenu.uiButtons0", "InterMainMenu.uiButtons1", "InterMainMenu.uiButtons2",
              "InterMainMenu.uiButtons4", "InterMainMenu.uiButtons6", "InterMainMenu.uiButtons7",
              "InterMainStatus.buttonAttackMode", "InterMainQuickSlot.goPotionSlot.buffs"})
            names += Pilot::find(button) ? '1' : '0';
        return names;
    }
    void reach(int32_t level) const
    {
        while (player.point(ePOINT::LEVEL) < level) player.addExperience(500);
        // The level changes at once, but the buttons need time to appear.
        run(1);
    }
};

TEST_F(ComesLaterTest, MenuButtonsAppearWithTheirLevel)
{
    EXPECT_EQ(there(), "11000000") << "menu and bag";
    reach(4);
    EXPECT_EQ(there(), "11110000") << "shop and dungeons";
    reach(8);
    // Level 8 adds uiButtons7 and the potion buffs, the sixth and eighth digits.
    EXPECT_EQ(there(), "11110101");

    player.point(ePOINT::LEVEL) = 1;
    // Level and experience are set back together, so that reach starts again from the beginning of
    // level 1.
    player.record.llExp = 0;
    enterAgain();
    EXPECT_EQ(there(), "11000000") << "the buttons belong to the character";
    reach(8);
    enterAgain();
    EXPECT_EQ(there(), "11110101") << "the buttons were kept";
    Pilot::goTo(501);
    // The zone number alone is not enough: the buttons can be checked only once the character has
    // arrived there.
    ASSERT_TRUE(waitFor([this] { return player.record.Pos.nZone == 501 && hasArrived(); }));
    run(1);
    // In the dungeon uiButtons6 takes the place of uiButtons4, so the fourth digit goes to 0 and
    // the fifth to 1.
    EXPECT_EQ(there(), "11101101") << "the exit button is shown in dungeons";
}

/// The first gifts arrive by mail before the mail button appears.
TEST_F(ComesLaterTest, WindowsWithoutAButtonAreInTheMenu)
{
    // Makes sure that the button is really absent, since otherwise the way through the menu would
    // prove nothing.
    EXPECT_FALSE(Pilot::find("InterMainMenu.uiButtons5"));
    Pilot::press("InterMainMenu.uiButtons0");
    run(1);
    for (const auto& icon : window<InterMainSubMenu>(NGType::MainSubMenu)->object()->getAllBelow<SubMenuIcon>())
        if (icon->object()->name == "mail") tap(icon);
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::Mail); }, 5));
}

TEST_F(ComesLaterTest, TutorialShowsTheButtonItPointsTo)
{
    constexpr int32_t lesson = 9001, dungeons = 100207, atOnce = 3;
    // The lesson is added while the game runs. Its trigger makes it point to the dungeon button,
    // which a character normally gets on the way to level 4.
    TableManager::instance()->mTableTutorial.Add(
        lesson, {.dwID = lesson, .dwCheckTrigger = dungeons, .dwCreatureIndex = 2001, .fSpineScale = 1});
    // A lesson started while the zone is still loading could be lost, so loading must be done
    // first.
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    // Progress is kept both in the player's record and in the user data, so both are cleared for
    // the lesson to count as new.
    player.record.nTutorial = GameData::Inst()->_UserData->nTutorial = {};
    TutorialManager::CheckTutorialButtonClick(lesson, atOnce, nullptr);
    const auto isPointedTo = [] {
        const auto tutorial = window<InterTutorial>(NGType::Tutorial);
        // The window can exist before its contents are shown, so both are required.
        return tutorial && tutorial->contents->isActive();
    };
    ASSERT_TRUE(waitFor(isPointedTo, 10));
    // The character has not been raised to the button's level here, so a tap that opens the
    // dungeon list proves that the lesson brought the button out.
    tap(window<InterMainMenu>(NGType::MainMenu)->uiButtons[InterMainMenu::Dungeon]);
    EXPECT_TRUE(waitFor([] { return NGUIManager::instance()->IsLoadedActive(NGType::DungeonList); }, 5));
}
