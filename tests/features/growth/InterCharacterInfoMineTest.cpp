/*
 * Opens the character window and checks its power, growth bars and records, then follows its links
 * to other windows and back. Some values come from a reply scripted by the test, others from
 * changes to the service's record. The window asks for its data when it opens and again when the
 * player returns, and the tests use this to show that progress made elsewhere appears in the bars.
 * The links are buttons named "way", found below the row they belong to.
 */
#include "features/growth/InterCharacterInfoMine.h"
#include "../../world/InZone.h"
#include "engine/Theme.h"
#include "features/growth/InterSkillList.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/User.h"
#include "Typing.h"
#include "world/UIModelTexture.h"

class CharacterInfoMineTest : public InZone
{
protected:
    Ref<InterCharacterInfoMine> sheet;

    void open()
    {
        Pilot::openWindow("CharacterInfoMine");
        sheet = window<InterCharacterInfoMine>(NGType::CharacterInfoMine);
        run(0.5);
    }
    static int64_t marks(const Ref<GrowthBar>& bar)
    {
        // Counts the marks that are lit, which is the length of the bar.
        return std::ranges::count_if(bar->spriteMark, [](const auto& mark) { return mark->object()->isOn(); });
    }
};

TEST_F(CharacterInfoMineTest, ShowsPowerGrowthAndRecords)
{
    _PACKET_RESPONSE_CHARACTER_INFO reply{.nReturnCode = 1};
    reply.CharacterInfo = {.nBaseAverage = 12345, .nBattlePower = 4};
    // A bar lights one mark more than its value, within 0 to 6: -1 gives none, 0 gives one, 3
    // gives four, and 7 is cut from eight to six. The values belong to character, skills,
    // constellations and pets, in this order.
    reply.CharacterInfo.CharacterPoint = {-1, 0, 3, 7};
    // The records shown start with the second entry: gameReport[0] gets 77777 and gameReport[3]
    // gets 9876.
    reply.CharacterInfo.nGameLog = {0, 77777, 101, 12, 9876};
    service.script<_PACKET_REQUEST_CHARACTER_INFO>(server::send(reply));
    player.record.MunpaData.szMunpaName = "";
    // The grade is kept in two places on the client, in the character of the zone and in the
    // user's data; both are set to the same value.
    entities->_MyChar->info->eGrade = static_cast<eGRADE>(4);
    user().nPoint[+ePOINT::GRADE] = 4;
    open();
    const auto& info = *sheet->uiInforMine;
    EXPECT_EQ(info.labelBasePower->text(), "12,345");
    EXPECT_EQ(info.labelCurPower->color(), Theme::color("jade"));
    EXPECT_EQ(info.labelReceiving->text(), "Grade 4 is the highest");
    EXPECT_EQ(marks(info.spriteCharPoint), 0);
    EXPECT_EQ(marks(info.spriteSkillPoint), 1);
    EXPECT_EQ(marks(info.spriteConstellationPoint), 4);
    EXPECT_EQ(marks(info.spritePetPoint), 6);
    // An id without a quest is shown as the bare number in red, not as chapter and zone.
    EXPECT_EQ(info.gameReport[0]->labelValue->text(), "[ff0000]77777") << "no quest with this id";
    EXPECT_EQ(info.gameReport[3]->labelValue->text(), "9,876");
    EXPECT_EQ(sheet->uiEquip->labelCharacterName->text(), "Lin");
    EXPECT_NE(sheet->uiEquip->equipItem[0]->itemData, nullptr);
}

TEST_F(CharacterInfoMineTest, GrowthLinkOpensBagAndRefreshesOnReturn)
{
    constexpr int32_t secondFloor = 702, mine = 301;
    player.dungeon(secondFloor);
    player.dungeon(mine).nClearCount = 1;
    open();
    const auto& info = *sheet->uiInforMine;
    const auto before = marks(info.spriteEquipPoint);
    EXPECT_EQ(info.gameReport[0]->labelValue->text(), "1-1") << "chapter and zone of the first quest";
    EXPECT_EQ(info.gameReport[1]->labelValue->text(), "2") << "highest floor of the tower";
    EXPECT_EQ(info.gameReport[2]->labelValue->text(), "1") << "first day";
    Pilot::press("InterCharacterInfoMine.uiInforMine.tabGrowth");
    Pilot::press("InterCharacterInfoMine.uiInforMine.growth.pageItems");
    run(0.5);
    EXPECT_FALSE(info.spriteSkillPoint->object()->isActive());
    tap(info.spriteEquipPoint->object()->find("way")->get<Button>());
    ASSERT_TRUE(NGUIManager::instance()->IsLoadedActive(NGType::Inventory));
    EXPECT_FALSE(sheet->IsActive());

    auto& worn = player.record.DeckData[0].nEquipItem;
    // Puts each new item into the first free slot of the deck, so at least four must be free. This
    // bypasses the client, which learns of the items only when the window asks again.
    for (const int32_t item : {2102, 2202, 2301, 2401}) *std::ranges::find(worn, 0) = player.give(item).nSerial;
    Finger::key(Key::Escape);
    ASSERT_TRUE(waitFor([&] { return sheet->IsActive(); }, 5));
    run(1);
    EXPECT_GT(marks(info.spriteEquipPoint), before);
    // One request for opening the window and one for the return from the bag.
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHARACTER_INFO>(), 2);
}

TEST_F(CharacterInfoMineTest, CountsSkillsLearnedMeanwhile)
{
    // Gives the level, points and gold for the skills through typed chat commands.
    type({"/level 12", "/skillpoint 20", "/gold 9000"});
    open();
    const auto& bar = sheet->uiInforMine->spriteSkillPoint;
    Pilot::press("InterCharacterInfoMine.uiInforMine.tabGrowth");
    run(0.5);
    const auto before = marks(bar);
    tap(bar->object()->find("way")->get<Button>());
    run(0.5);
    const auto skills = window<InterSkillList>(NGType::SkillList);
    for (const auto& skill : skills->uiSkillActiveList->uiTable->object()->getAllBelow<UISkillInfo>())
        if (skill->skillGroup.nID <= 1010301) tap(skill->btnLevelUp);
    tap(skills->toggleTab[1]); // this tab shows the character model, too
    run(0.5);
    Pilot::press("InterSkillList.uiTitlebar.buttonBack");
    run(1);
    ASSERT_TRUE(sheet->IsActive());
    // The skills were learned while this window was hidden, so the bar has to be filled anew on
    // return.
    EXPECT_EQ(marks(bar), before + 1);
    // The other window has shown the character model in the meantime; this one must have its
    // picture again.
    EXPECT_TRUE(sheet->uiEquip->uiModelTexture->uiTexture->picture());
}

TEST_F(CharacterInfoMineTest, EveryLinkOpensItsWindowAndReturns)
{
    player.addExperience(50'000); // unlocks all windows
    open();
    // Counts the links followed. Without the check at the end, the test would also pass if the
    // search found none.
    int ways = 0;
    const auto tryAll = [&] {
        for (const auto& button : sheet->uiInforMine->object()->getAllBelow<Button>()) {
            const std::string& row = button->object()->parent()->name;
            // The search also returns tabs and other buttons; only the links are followed.
            if (button->object()->name != "way") continue;
            // Names the row in the report if one of the waits below fails.
            SCOPED_TRACE(row);
            tap(button);
            // The sheet counts as inactive while another window covers it. It must be back before
            // the next link can be tapped.
            ASSERT_TRUE(waitFor([&] { return !sheet->IsActive(); }, 5));
            run(0.5);
            Finger::key(Key::Escape);
            ASSERT_TRUE(waitFor([&] { return sheet->IsActive(); }, 5));
            ++ways;
        }
    };
    // Starts with the page shown on opening; the three growth pages follow, and together they have
    // 14 links.
    tryAll();
    Pilot::press("InterCharacterInfoMine.uiInforMine.tabGrowth");
    for (const char* page : {"pageCharacter", "pageItems", "pageChallenges"}) {
        Pilot::press(std::string("InterCharacterInfoMine.uiInforMine.growth.") + page);
        run(0.3);
        tryAll();
    }
    EXPECT_EQ(ways, 14);
}
