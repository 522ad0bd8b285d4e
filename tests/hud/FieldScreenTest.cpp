/*
 * Fills the windows over the field with long values and checks that nothing overlaps, in two
 * languages and two screen sizes. `fieldWindows` pairs each window with a function that puts it in
 * its fullest state; the helpers `shown` and `longest` serve these functions. The test sets
 * language and size, loads and fills all entries, and then asks `problemsOfTouchables` and
 * `problemsOfTexts` for a list of problems, where an empty text means none. A second check in each
 * pass adds the better item offer and fresh loot lines, after the errors have had time to close.
 */
#include "../engine/ui/Texts.h"
#include "../engine/ui/Touchables.h"
#include "../features/quests/SampleQuests.h"
#include "../world/InZone.h"
#include "features/items/InterBetterItem.h"
#include "features/quests/DungeonAlarm.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterAreaName.h"
#include "hud/InterBuff.h"
#include "hud/InterCombo.h"
#include "hud/InterDistance.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainMenu.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainStatus.h"
#include "hud/InterMiniMap.h"
#include "hud/InterTarget.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/ComesLater.h"
#include "ui/InterItemPower.h"
#include "ui/InterMessageWhy.h"
#include "ui/TempMessage.h"
#include "world/CollectButton.h"

namespace
{
// Widest values for the labels: eight digits with separators, and eight times a wide letter.
const std::string most = "99,999,999", longestName = "WWWWWWWW";

// Loading a window does not have to make it visible, so it is also switched on. `type` must belong
// to `Window`, as nothing else ties the two together.
template <class Window> Ref<Window> shown(NGType type)
{
    const auto window = NGUIManager::instance()->GetUI<Window>(type, true);
    window->object()->setActive(true);
    return window;
}

/// Returns the row with the longest name.
template <class Row> const Row& longest(TableCache<Row>& table, std::string (Row::*name)() const)
{
    const auto rows = TableManager::instance()->Query("dwID > 0", table);
    // Length is counted in bytes, not in drawn width, and the first of equally long names wins.
    // The table needs at least one row that fits the query, because the result is dereferenced
    // unchecked. `rows` holds pointers, so the returned reference does not depend on that local
    // list.
    return **std::ranges::max_element(rows, {}, [&](const Row* row) { return (row->*name)().size(); });
}

/// Windows over the field, for the layout test. `fill` prepares a window, for example with long values. Add new field windows
/// here.
const struct
{
    NGType window;
    // A plain function pointer, so an entry cannot capture anything and has to look up its window
    // itself. It runs again for each language and size, and must therefore cope with what its last
    // run left behind.
    void (*fill)();
} fieldWindows[] = {
    {NGType::MainStatus,
     [] {
         const auto status = shown<InterMainStatus>(NGType::MainStatus);
         status->uiLabelHP->setText(most + " / " + most);
         status->uiLabelMP->setText(most + " / " + most);
         status->uiLabelLevel->setText("Lv. 100");
         status->uiLabelPower->setText(most);
         status->UpdateExp(999'999'999'999);
         for (const auto& object : {status->goLevelupBox, status->goBonusEvent, status->buttonSeasonPass->object()})
             object->setActive(true);
     }},
    {NGType::MainMenu,
     [] {
         const auto menu = shown<InterMainMenu>(NGType::MainMenu);
         menu->uiButtons[InterMainMenu::Manor]->object()->setActive(true);
         menu->itemSlotLucky->object()->setActive(true);
     }},
    {NGType::MiniMap,
     [] {
         const auto map = shown<InterMiniMap>(NGType::MiniMap);
         map->labelInfo->setText(longest(TableManager::instance()->mTableZone, &_TABLE_ZONE::ZoneName).ZoneName());
         map->AppearButcher(1, 0, 1, 10);
         map->bossAlarm->btnEvent->object()->setActive(true);
         // 59 * 60 + 59 = 3599, one second short of an hour, so minutes and seconds both have two
         // digits.
         map->bossAlarm->SetRemainTime(59 * 60 + 59);
         const auto dungeon = map->dungeonAlarm;
         dungeon->uiDungeonTimer->object()->setActive(true);
         dungeon->uiDungeonTimer->SetTime(119 * 60 + 59);
         dungeon->uiDungeonMonsterCounter.SetActive(true);
         dungeon->uiDungeonMonsterCounter.SetMonster(999);
         dungeon->SetGrade(5);
     }},
    {NGType::MainJoystick, [] {}},
    {NGType::ChattingMini,
     [] {
         const auto chat = shown<InterChattingMini>(NGType::ChattingMini);
         for (const auto& tab : chat->toggleTab) tab->setEnabled(true);
         for (int i = 0; i < 3; ++i)
             InterChattingMini::AddChatData(eCHATTYPE::CHATTYPE_REGION, 1, eCLASS::CLASS_1, longestName,
                                            "Does anybody know the way to the bamboo forest?", "");
     }},
    {NGType::MainQuickSlot,
     [] {
         const auto slots = shown<InterMainQuickSlot>(NGType::MainQuickSlot);
         slots->SetActiveSkillSlot(true);
         slots->summonSkillItem->object()->setActive(true);
         for (const auto& potion : slots->potionItem) potion->labelCount->setText("9999");
         slots->collectButton->object()->setActive(true);
     }},
    {NGType::Target,
     [] {
         const auto target = shown<InterTarget>(NGType::Target);
         target->goRoot->setActive(true);
         target->labelName->setText(longestName);
         target->labelLevel->setText("Lv. 100");
         target->labelHP->setText(most + "/" + most);
         target->labelHPPercent->setText("100%");
         target->uiTable->object()->setActive(true);
         while (target->uiTablebAura->items().size() < 9) target->baseAuraSlot.copy(target->uiTablebAura->object());
         // Places the slots once copying is over. The loop adds just the missing ones, so with
         // nine already there a further run adds none.
         target->uiTablebAura->reposition();
     }},
    {NGType::QuickQuest,
     [] {
         SampleQuests::AddAll();
         const auto tracker = shown<InterQuickQuest>(NGType::QuickQuest);
         tracker->tab[2]->object()->setActive(true);
     }},
    {NGType::Buff,
     [] {
         const auto buffs = shown<InterBuff>(NGType::Buff);
         buffs->labelNumber->setText("99");
         buffs->btnCafe->object()->setActive(true);
     }},
    {NGType::Combo,
     [] {
         const auto combo = shown<InterCombo>(NGType::Combo);
         // Starts the count high, so that the label has four digits to show.
         combo->nCount = 9998;
         combo->Add();
     }},
    {NGType::ItemAcquire,
     [] {
         // Ends the lines of an earlier run first, so that the five new ones find room. The test
         // later relies on the fifth line being in use.
         for (const auto& line : shown<InterItemAcquire>(NGType::ItemAcquire)->itemAcquires) line->OnFinished();
         const auto& item = longest(TableManager::instance()->mTableItem, &_TABLE_ITEM::ItemName);
         for (int i = 0; i < 5; ++i) InterItemAcquire::AddTextAcquire(static_cast<int32_t>(item.dwID), 99'999);
     }},
    {NGType::ItemPower,
     [] {
         const auto gauge = shown<InterItemPower>(NGType::ItemPower);
         gauge->powerValue->object()->setActive(true);
         gauge->powerValue->SetData(TableHelper::GetString(119), most, "▲+" + most);
     }},
    {NGType::Distance,
     [] {
         const auto way = shown<InterDistance>(NGType::Distance);
         way->UpdateInfo(longestName + " " + longestName);
         way->UpdateDistance(9999);
     }},
    {NGType::AreaName,
     [] {
         const auto& zone = longest(TableManager::instance()->mTableZone, &_TABLE_ZONE::ZoneName);
         const auto banner = NGUIManager::instance()->GetUI<InterAreaName>(NGType::AreaName, true);
         // Clears what the last pass left before the banner starts with the longest zone name.
         banner->ClearUI();
         banner->OnStart(zone.ZoneName(), 60);
     }},
    {NGType::MessageWhy,
     [] {
         const auto notices = shown<InterMessageWhy>(NGType::MessageWhy);
         // The value 4 comes twice, so the layout is also tried with two notices for the same
         // `line`.
         for (const uint32_t line : {4, 4, 5})
             notices->SetMessage("", "The character cannot do that here and now.", line);
     }},
    {NGType::TempMessage,
     [] {
         for (int i = 0; i < 2; ++i)
             shown<TempMessage>(NGType::TempMessage)->Message("Monsters are coming from all sides.");
     }},
};

class FieldScreenTest : public InZone
{
protected:
    FieldScreenTest()
    {
        // Brings in the buttons that would otherwise appear later, so the overlap check sees the
        // field with all of them in place.
        for (const auto& button : NGUIManager::instance()->managerCamera->getAllBelow<ComesLater>(true)) button->Come();
    }
};
} // namespace

TEST_F(FieldScreenTest, FieldWindowsDoNotOverlap)
{
    const auto windows = NGUIManager::instance();
    // Two languages and two sizes make four passes over the same windows. Language and size are
    // set before `fill` runs, so the long values are put in and measured under both.
    for (const char* language : {"en", "zh-TW"}) {
        Localization::setLanguage(language);
        windows->UpdateLanguage();
        for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}}) {
            Screen::setSize(width, height);
            for (const auto& [window, fill] : fieldWindows) {
                // Loads the window before `fill` uses it and ends the test if that fails. For the
                // joystick, whose `fill` is empty, this is the whole preparation.
                ASSERT_TRUE(windows->GetUI(window, true)) << enumName(window);
                fill();
            }
            run(0.5);
            const auto where = std::string(language) + " at " + std::to_string(width);
            EXPECT_EQ(problemsOfTouchables(windows->managerCamera, true), "") << where;
            EXPECT_EQ(problemsOfTexts(windows->managerCamera), "") << where;
            run(5); // errors have closed, and no longer delay the loot
            // This window is not part of `fieldWindows`. It is tried separately, together with new
            // loot lines.
            shown<InterBetterItem>(NGType::BetterItem);
            // Reuses the loot entry of the table. The entry has to stay there, because the result
            // of the search is dereferenced unchecked.
            std::ranges::find(fieldWindows, NGType::ItemAcquire, [](const auto& each) { return each.window; })->fill();
            run(0.1);
            // Index 4 is the fifth and last line added. This and the next check make sure that
            // loot and offer really show, as otherwise an empty list of problems would prove
            // nothing.
            EXPECT_TRUE(window<InterItemAcquire>(NGType::ItemAcquire)->itemAcquires[4]->object()->isActive());
            EXPECT_TRUE(window<InterBetterItem>(NGType::BetterItem)->IsActive());
            const auto rectOf = [](const char* name) { return Pilot::find(name)->get<TouchArea>()->worldRect(); };
            // Switched on again, so that the comparison below does not depend on what happened to
            // the button in the seconds since it was filled.
            window<InterMainQuickSlot>(NGType::MainQuickSlot)->collectButton->object()->setActive(true);
            // The button's upper y must not exceed the lower y of the frame. Touching edges pass:
            // 100 against 100 is fine, 101 is not.
            EXPECT_LE(rectOf("InterMainQuickSlot.collectButton.button").y1, rectOf("InterBetterItem.frame").y0)
                << where;
            EXPECT_EQ(problemsOfTexts(windows->managerCamera), "") << where << ", with loot";
            // Gives loot and offer time to go before the next pass fills the windows again.
            run(5);
        }
    }
}
