/*
 * Checks item slots, skill slots and the tooltip window against a few small tables and a user
 * whose data the tests can change. The fixture loads the tables, hands the user to GameData and
 * builds a page with the slots. Tests then fill a slot, touch it with a simulated finger or let
 * time pass with run, and read labels, sprites and the texts of the tooltip. Slots find names,
 * grades and cooldowns through the item or skill id, so the expected texts come from the rows
 * below. Cooldowns belong to a key and not to a slot, which lets them outlive a change of the
 * slot's contents.
 */
#include "engine/ui/Finger.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "net/protocol/records/User.h"
#include "player/PlayerAbilityTool.h"
#include "tables/rows/ItemRows.h"
#include "ui/BaseIconSlot.h"
#include "ui/IconSlot.h"
#include "ui/InterToolTip.h"
#include "ui/SkillSlot.h"
#include "Windows.h"
#include "world/EntityMgr.h"

namespace
{
class SlotPage : public Component
{
public:
    Ref<IconSlot> item;
    Ref<BaseIconSlot> simple;
    std::array<Ref<SkillSlot>, 2> skills;
    LAYOUT_FIELDS(item, simple, skills)
};
TEMPLATE("test/SlotPage.prefab", SlotPage)

const char* const rows = R"(
[tb_mobile_string]
dwIndex | szText
114 | Worn
220 | Stars
294 | Own
480 | Time left
717 | Lv. {0}

[tb_mobile_item]
dwID | szItemName | dwItemType               | dwEquipItemType      | dwGrade | dwSlot | dwitemcooltime | dwReqgrade | dwItemPeriod | szItemComment
1    | Sword      | ITEMTYPE_EQUIP           | EQUIPTYPE_WEAPON     | 3       | 2      | 0              | 8          | 0            |
2    | Tea        | ITEMTYPE_POTION_HP       | EQUIPTYPE_NONE       | 0       | 0      | 15             | 0          | 60           | Hot.
3    | Treasure   | ITEMTYPE_GIBO_STONE      | EQUIPTYPE_NONE       | 1       | 0      | 0              | 0          | 0            |
4    | Task       | ITEMTYPE_QUESTSCROLL     | EQUIPTYPE_NONE       | 1       | 0      | 0              | 5          | 0            |
5    | Saddle     | ITEMTYPE_EQUIP           | EQUIPTYPE_PET_SADDLE | 1       | 0      | 0              | 0          | 0            |
6    | Stone      | ITEMTYPE_ATTRIBUTE_STONE | EQUIPTYPE_NONE       | 2       | 0      | 0              | 0          | 0            |

[tb_mobile_skill]
dwID    | szSkillName | dwCoolTime | dwUseMp
1010101 | Leaf        | 7          | 50

[tb_mobile_passive]
dwID    | szPassiveName | dwability_Id1
1020101 | Calm          | 9
)";
} // namespace

class SlotsTest : public Windows
{
protected:
    // The tables and the user come before the page, so that the slots find both when they start.
    // The short run at the end gives the new components their first frames.
    SlotsTest()
    {
        makeAndOpen(rows);
        // The fixture keeps its own handle to the user that GameData holds, so a change made by a
        // test reaches the slots without another SetUserData.
        user = std::make_shared<_USER_DATA>();
        GameData::Inst()->SetUserData(user);
        page = Layouts::make("test/SlotPage.prefab", windows->managerCamera)->get<SlotPage>();
        slot = page->item;
        run(0.1f);
    }

    // Makes a separate copy for the slot. A test that keeps the returned handle can change the
    // item later and let the slot draw it again.
    static Held<_ITEM_DATA> owned(const _ITEM_DATA& item) { return std::make_shared<_ITEM_DATA>(item); }
    static bool shows(const Ref<Component>& part) { return part->object()->isActive(); }
    // Joins the texts that are not empty, each followed by "; ", as in "Gold; One; Two; ". A
    // missing or inactive window gives an empty string, so comparing with "" checks that no
    // tooltip is shown.
    std::string tooltip() const
    {
        const auto window = windows->GetUI<InterToolTip>(NGType::ToolTip, false);
        std::string texts;
        if (window && window->IsActive())
            for (const auto& label : window->object()->getAllBelow<Label>())
                if (!label->text().empty()) texts += label->text() + "; ";
        return texts;
    }

    Held<_USER_DATA> user;
    Ref<SlotPage> page;
    Ref<IconSlot> slot;
};

TEST_F(SlotsTest, ItemSlotShowsCountLevelAndName)
{
    // Each case gives an item and the expected labels. A needed amount is met when the counts are
    // equal, so 10/10 is already green. Equipment shows its enchantment in the count label, item 3
    // its experience. Item 4 takes "Lv. 5" from dwReqgrade and ignores its nLevel of 9. The
    // maximum level of the sword is 30 plus 2 for each nTranscend: 30 + 2 * 2 = 34 and 30 + 6 * 2
    // = 42, although the label is empty at 6.
    struct
    {
        _ITEM_DATA item;
        int32_t needCount;
        const char *count, *level, *transcend;
        int32_t maxLevel;
    } const cases[] = {
        {{.nItemID = 2, .nCount = 7}, 0, "7", "", "", 30},
        {{.nItemID = 2, .nCount = 7}, 10, "[DF6B55]7[-]/10", "", "", 30},
        {{.nItemID = 2, .nCount = 10}, 10, "[6BDF55]10[-]/10", "", "", 30},
        {{.nItemID = 1, .nCount = 1}, 0, "", "", "", 30},
        {{.nItemID = 1, .nCount = 1, .nLevel = 4, .nEnchant = 3}, 0, "+3", "Lv. 4", "", 30},
        {{.nItemID = 1, .nCount = 1, .nTranscend = 2}, 0, "", "", "[FFCA22]+2", 34},
        {{.nItemID = 1, .nCount = 1, .nTranscend = 6}, 0, "", "", "", 42},
        {{.nItemID = 3, .nCount = 1, .nExp = 450}, 0, "450", "", "", 30},
        {{.nItemID = 4, .nCount = 2, .nLevel = 9}, 0, "2", "Lv. 5", "", 30},
        {{.nItemID = 6, .nCount = 1, .nLevel = 2}, 0, "", "Lv. 2", "", 10},
        {{.nItemID = 99, .nCount = 3, .nLevel = 2}, 0, "", "", "", 0}, // unknown item
    };
    int number = 0;
    for (const auto& [item, needCount, count, level, transcend, maxLevel] : cases) {
        // Has to be set before SetItemIcon, which writes the labels checked below.
        slot->needCount = needCount;
        slot->SetItemIcon(owned(item));
        const auto name = std::to_string(number++) + " " + std::to_string(item.nItemID);
        EXPECT_EQ(slot->labelCount->text(), count) << name;
        EXPECT_EQ(slot->labelLevel->text(), level) << name;
        EXPECT_EQ(slot->labelTranscend->text(), transcend) << name;
        EXPECT_EQ(slot->GetMaxLevel(), maxLevel) << name;
    }
    slot->needCount = 0;

    // Counts set by the owner of the slot.
    const std::tuple<int32_t, int32_t, const char*> counts[] = {
        {2, 150'000, "99,999"}, {2, -5, "0"}, {99, 5, ""}, {0, 5, ""}};
    // UpdateCount keeps the number between 0 and 99,999. Without a known item the label stays
    // empty, whatever the count.
    for (const auto& [id, count, expected] : counts) {
        slot->SetItemIcon(id, 1);
        slot->UpdateCount(count);
        EXPECT_EQ(slot->labelCount->text(), expected) << id << " " << count;
    }
    slot->SetItemIcon(2, 4, 5);
    EXPECT_EQ(slot->labelCount->text(), "[DF6B55]4[-]/5");
    // SetItemIcon does not limit the count as UpdateCount does, and without a third argument the
    // needed amount of 5 from the previous call is gone.
    slot->SetItemIcon(2, 150'000);
    EXPECT_EQ(slot->labelCount->text(), "150,000");

    page->simple->SetDataItem(2, 1);
    EXPECT_EQ(page->simple->labelName->text() + page->simple->labelCount->text(), "Tea");
    page->simple->SetDataItem(2, 2);
    EXPECT_EQ(page->simple->labelCount->text(), "2");
}

TEST_F(SlotsTest, ItemSlotShowsGradeStonesAndEquipment)
{
    // Serial number 11 is worn in preset 0, 12 in preset 1 and 13 by a pet. Preset 1 is the
    // current one, so only 12 gets the sprite for equipment in use; 11 and 13 get the one ending
    // in _02.
    user->DeckData[0].nEquipItem[0] = 11;
    user->DeckData[1].nEquipItem[0] = 12;
    user->PetData[0].nPetID = 5;
    user->PetData[0].nEquipPetItem[0] = 13;
    user->nDeckPreset = 1;

    _ITEM_DATA sword{.nSerial = 11, .nItemID = 1, .nCount = 1, .nLock = 1};
    // Only the second of the two places from dwSlot holds a stone. The first shows the sprite of
    // an empty place, and the third is hidden because the sword does not have it.
    sword.StoneData[1].nItemID = 6;
    const auto item = owned(sword);
    slot->SetItemIcon(item);
    EXPECT_EQ(slot->spriteGrade->spriteName(), "Grade_B01");
    EXPECT_EQ(slot->spriteGradeFrame->color(), Color::rgb(0xFFCA22));
    EXPECT_EQ(slot->spriteStones[0]->spriteName(), "ui_explore0");
    EXPECT_EQ(slot->spriteStones[1]->spriteName(), "UI_CostumeOption_02");
    EXPECT_TRUE(shows(slot->spriteStones[1]) && !shows(slot->spriteStones[2]) && shows(slot->spriteLock));
    EXPECT_EQ(slot->spriteCondition->spriteName(), "UI_skill_install_02"); // equipped in another preset
    EXPECT_EQ(slot->labelCondition->text(), "Worn");

    // The slot holds the same item object, so Reflesh is enough to show the changes.
    item->nSerial = 12;
    item->nLock = 0;
    slot->Reflesh();
    EXPECT_EQ(slot->spriteCondition->spriteName(), "UI_skill_install");
    EXPECT_FALSE(shows(slot->spriteLock));
    slot->SetItemIcon(owned({.nSerial = 13, .nItemID = 5, .nCount = 1})); // equipped by a pet that is not summoned
    EXPECT_TRUE(shows(slot->labelCondition));
    EXPECT_EQ(slot->spriteCondition->spriteName(), "UI_skill_install_02");
    slot->SetItemIcon(owned({.nSerial = 14, .nItemID = 1, .nCount = 1}));
    EXPECT_FALSE(shows(slot->labelCondition));
    // The serial number is left at its default here, which must not count as equipped.
    slot->SetItemIcon(owned({.nItemID = 1, .nCount = 1})); // without a serial number
    EXPECT_FALSE(shows(slot->labelCondition));

    slot->SetSelect(true, {1, 0, 0});
    EXPECT_EQ(slot->spriteSelect->spriteName(), "ui_check02");
    // Clear drops the item and the selection but leaves these two values alone, so their sum is
    // still 5 + 5 = 10.
    slot->power = slot->data = 5;
    slot->Clear();
    EXPECT_FALSE(slot->IsSelect() || slot->itemData || shows(slot->spriteGradeFrame) || shows(slot->spriteStones[0]));
    EXPECT_EQ(slot->power + slot->data, 10);
}

TEST_F(SlotsTest, SlotsAreIndependent)
{
    const auto other = Layouts::copy(slot->object())->get<IconSlot>();
    slot->SetItemIcon(1, 1);
    other->SetItemIcon(2, 1);
    EXPECT_EQ(slot->labelName->text() + other->labelName->text(), "SwordTea");
    EXPECT_FALSE(shows(slot->labelName)); // the layout hides the name

    const auto effects = [&] { return slot->spriteIcon->object()->childCount(); };
    slot->AddFx("FX_UI_LevelUp_01", 1);
    // Effects are replaced twice without a frame in between. If ClearFx left an old one behind,
    // more than one child would be counted after the run.
    for (int i = 0; i < 2; ++i) {
        slot->ClearFx();
        slot->AddFx("FX_UI_LevelUp_01", 1);
    }
    run(0.1f);
    EXPECT_EQ(effects(), 1u);
    slot->ClearFx();
    EXPECT_EQ(effects(), 0u);
}

TEST_F(SlotsTest, ToggleSlotKeepsItsColour)
{
    const auto toggle = slot->object()->add<Toggle>();
    const Color color = slot->body()->color();
    Finger finger;
    // An odd number of taps leaves the toggle on. The colour is compared after several changes of
    // state, since a toggle that tinted the slot would alter it.
    for (int i = 0; i < 3; ++i) finger.tap(slot->object());
    EXPECT_EQ(slot->body()->color(), color);
    EXPECT_TRUE(toggle->value());
    toggle->setEnabled(false);
    EXPECT_LT(slot->body()->alpha(), color.a);
}

TEST_F(SlotsTest, ItemSlotHandlesTapHoldAndCooldown)
{
    std::string heard;
    const auto hear = [&](const char* what) { return [&heard, what](const Ref<IconSlot>&) { heard += what; }; };
    Finger finger;
    slot->SetItemIcon(2, 1);
    // No click handler is set yet, so the tap opens the tooltip.
    finger.tap(slot->object());
    EXPECT_EQ(tooltip(), "[C3C3C3]Tea; Hot.; ");
    windows->CloseLastUI();

    slot->onClickItem = hear("click ");
    slot->onPressItem = hear("press ");
    slot->onPressItemRepeat = hear("again ");
    finger.tap(slot->object());
    EXPECT_EQ(heard, "click ");
    // Tea has a cooldown of 15 seconds. After 0.1 seconds 14.9 are left, which the label rounds
    // down to 14, and the next tap is ignored.
    slot->SetCoolTime();
    run(0.1f);
    EXPECT_EQ(slot->cooltime->labelCoolTime->text(), "14");
    finger.tap(slot->object());
    EXPECT_EQ(heard, "click ");
    // Setting the icon by id takes the cooldown off the slot without ending it: ShowCoolTime finds
    // it still running.
    slot->SetItemIcon(2, 1);
    EXPECT_FALSE(slot->cooltime->IsCoolTime()) << "rewards show no cooldown";
    slot->ShowCoolTime();
    EXPECT_TRUE(slot->cooltime->IsCoolTime()) << "own items show their cooldown";
    run(15);
    EXPECT_FALSE(shows(slot->cooltime->labelCoolTime));
    // The cooldown starts and runs out while the page is inactive. It must go by the time that has
    // passed and not by the slot's own updates, or the label would come back with the page.
    page->object()->setActive(false);
    slot->SetCoolTime();
    run(15);
    page->object()->setActive(true);
    run(0.1f);
    EXPECT_FALSE(shows(slot->cooltime->labelCoolTime)) << "the cooldown has ended while hidden";

    heard.clear();
    // A hold reports the press and then repeats, but no click when it ends. Moving the finger by
    // 40 stops the repetition before the release.
    finger.press(slot->object());
    run(0.4f);
    EXPECT_EQ(heard, "press again again ");
    finger.moveBy({40, 0});
    run(0.5f);
    finger.release();
    EXPECT_EQ(heard, "press again again ");

    // A blocked slot cannot be hit, and pressing where nothing can be hit throws. SetItemIcon
    // lifts the block again.
    slot->SetBlock(true, true);
    EXPECT_THROW(finger.press(slot->object()), std::logic_error);
    slot->SetItemIcon(2, 1);
    finger.tap(slot->object());
    EXPECT_EQ(heard, "press again again click ");
}

TEST_F(SlotsTest, ItemSlotShowsRemainingLifetime)
{
    GameData::Inst()->SetServerTime({20240110, 120000});
    run(0.1f);
    slot->SetItemIcon(owned({.nItemID = 2, .nCount = 1, .dtExpireTime = {20240110, 123000}}));
    // The expiry time is part of the key, so two items of the same kind that expire at different
    // times do not share a display.
    EXPECT_EQ(slot->remaintime->coolTimeKey, slot->tblItem->CoolTimeKey() + " 20240110 123000");
    run(0.1f);
    EXPECT_NEAR(slot->remaintime->spriteCoolTime->fillAmount(), 0.5f, 0.01f); // half of an hour is left
    EXPECT_FALSE(slot->cooltime->IsCoolTime());
    // The sword has a dwItemPeriod of 0. There is no whole to take a fraction of, so the display
    // stays hidden although the item expires.
    slot->SetItemIcon(owned({.nItemID = 1, .nCount = 1, .dtExpireTime = {20240110, 123000}})); // without a period
    run(0.2f);
    EXPECT_FALSE(shows(slot->remaintime->spriteCoolTime));
}

TEST_F(SlotsTest, SkillSlotsShareTheirCooldown)
{
    int clicks = 0;
    const auto& [a, b] = page->skills;
    a->Init(0, 1010101, [&](const Ref<SkillSlot>&) { ++clicks; });
    b->SetSkillData(1010101);
    EXPECT_EQ(a->coolTimeKey, "Skill_1010101");
    Finger finger;
    // The first tap is counted. Then the cooldown is started through b, and since both slots have
    // the same key, a ignores the second tap and clicks stays 1.
    finger.tap(a->object());
    b->SetCoolTime();
    EXPECT_TRUE(a->IsCoolTime());
    finger.tap(a->object());
    EXPECT_EQ(clicks, 1);

    b->SetSkillData(1020101); // passive skills have no cooldown
    EXPECT_FALSE(b->IsCoolTime());
    // No table has this id: the slot prints it in labelLog and holds no skill. An id of 0 empties
    // the slot, and tapping it opens no tooltip.
    b->SetSkillData(5);
    EXPECT_EQ(b->labelLog->text(), "5");
    EXPECT_FALSE(b->tblPassive || b->nSkillID);
    b->SetSkillData(0);
    finger.tap(b->object());
    EXPECT_EQ(tooltip(), "");
    a->ClearCoolTime();
    EXPECT_FALSE(a->IsCoolTime());

    EntityMyself own;
    EntityMgr::instance()->_MyChar = &own;
    // The skill costs 50, so 49 is one too few and tints the icon, while exactly 50 is enough.
    own.curMP = 49;
    a->UpdateConditiom();
    EXPECT_EQ(a->spriteIcon->color(), Color::rgb(0xA00000));
    own.curMP = 50;
    a->UpdateConditiom();
    EXPECT_EQ(a->spriteIcon->color(), Color());
}

TEST_F(SlotsTest, TooltipsAppearBesideTheTouchedWidget)
{
    const auto window = windows->GetUI<InterToolTip>(NGType::ToolTip, true);
    const auto at = [&](const InterToolTip::ToolTipStyle& style) {
        return Vec2(style.widgetAlpha->object()->position());
    };
    const auto asked = [](Vec3 place) { return [place] { return place; }; };

    InterToolTip::Show("", 0);
    EXPECT_EQ(tooltip(), "");
    InterToolTip::onPosition = asked({100, -50, 0});
    // ShowText takes its height from the argument and ignores onPosition, hence {0, -50}. Show
    // asks onPosition and places the window 50 units above the point, at {100, 0}.
    InterToolTip::ShowText("Gold", -50, false, {"One", "Two"}); // at a fixed position
    EXPECT_EQ(tooltip(), "Gold; One; Two; ");
    EXPECT_EQ(at(window->styleWindow), Vec2(0, -50));
    InterToolTip::Show("Title", 2);
    EXPECT_EQ(tooltip(), "[A2DB47]Title; ");
    EXPECT_EQ(at(window->styleWindow), Vec2(100, 0));
    // Only the new title is left; the rows of the previous tooltip have been removed.
    EXPECT_EQ(window->styleWindow.uiTable->items().size(), 1u);

    // At the edge of the screen, the tooltip moves to the side and up.
    InterToolTip::onPosition = asked({700, 340, 0});
    _ABILITY_INFO ability;
    ability.value[0] = 120;
    InterToolTip::Show("Title", 2, &ability);
    const auto background = window->styleWindow.widgetBG;
    // The right edge of the box lies 90 units left of the touched point, at 700 - 90 = 610, so its
    // middle is half a width further left.
    EXPECT_EQ(at(window->styleWindow).x, 610 - static_cast<float>(background->width()) / 2);
    EXPECT_LT(background->worldCorners()[1].y, 340);
    EXPECT_TRUE(window->styleWindow.uiTable->items()[1]->get<Sprite>()); // the separator below the title

    std::string story;
    for (int i = 0; i < 60; ++i) story += "word after word ";
    // The story has 60 * 15 = 900 characters, and the box has to become wider than 600 units to
    // hold it.
    InterToolTip::onPosition = asked({0, 250, 0});
    InterToolTip::Show("Title", 2, nullptr, nullptr, false, false, story);
    EXPECT_GT(background->width(), 600);

    // Buffs use styleField, a separate part of the window with a fixed place, so onPosition has no
    // effect here either.
    InterToolTip::ShowBuff("Wind", "2:30", "Fast.");
    EXPECT_EQ(tooltip(), "Wind; 2:30; Fast.; ");
    EXPECT_EQ(at(window->styleField), Vec2(0, -50));
    EXPECT_TRUE(windows->CloseLastUI());
    run(0.1f);
    EXPECT_EQ(window->styleField.uiTable->object()->childCount(), 0u);
}

TEST_F(SlotsTest, TooltipListsTheSourcesOfAnAbility)
{
    PlayerAbilityTool::playerAbilityInfo.baseAbility.value[0] = 1200;
    PlayerAbilityTool::playerAbilityInfo.starAbility.value[0] = 34;
    const auto window = windows->GetUI<InterToolTip>(NGType::ToolTip, true);
    // The second argument is the index of the ability; -1 shows nothing. For index 0, only sources
    // with a value other than 0 get a row, here 1200 and 34.
    window->ShowCalcList("HP", -1);
    EXPECT_EQ(tooltip(), "");
    window->ShowCalcList("HP", 0);
    EXPECT_EQ(tooltip(), "HP; Own; 1,200; Stars; 34; ");
    const auto all = window->styleWindow.widgetAlpha->object();
    EXPECT_EQ(all->position(), Vec3());
    window->OnClose(true);
    // With the inventory open, the list moves from the middle to the right.
    windows->GetUI(NGType::Inventory, true)->OnOpen();
    window->ShowCalcList("HP", 0);
    EXPECT_GT(all->position().x, 100);
    window->OnClose(true);

    // With all possible sources, the rows fit into the box, and the box on the screen.
    PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    // Fifteen more sources join the two set above. The height of more than 400 units proves that
    // their rows exist before the box is compared with them.
    for (_ABILITY_INFO* source :
         {&own.itemAbility, &own.monsterBookAbility, &own.gradeAbility, &own.passiveAbility, &own.petAbility,
          &own.titleAbility, &own.achieveAbility, &own.arenaAbility, &own.guildPassiveAbility, &own.haveCharaterAbility,
          &own.addAbility, &own.percentAbility, &own.auraAbility, &own.effectAbility, &own.clothBookAbility})
        source->value[0] = 1;
    window->ShowCalcList("HP", 0);
    const auto root = windows->object();
    // Both rectangles are measured relative to the same object, otherwise their edges could not be
    // compared.
    const Rect rows = *widgetBounds(root, window->styleWindow.uiTable->object());
    const Rect box = *widgetBounds(root, window->styleWindow.widgetBG->object());
    EXPECT_GT(rows.height(), 400);
    EXPECT_TRUE(box.x0 < rows.x0 && rows.x1 < box.x1 && box.y0 < rows.y0 && rows.y1 < box.y1);
    EXPECT_TRUE(box.y0 >= -360 && box.y1 <= 360);
}

TEST_F(SlotsTest, TooltipsTolerateMissingRows)
{
    InterToolTip::ShowItem(99);
    EXPECT_EQ(tooltip(), "");
    // A missing row leaves a red note with the id that was not found. Skill 1020101 has a name,
    // but its ability 9 is in no table, so the note follows the name.
    InterToolTip::ShowSkill(77);
    EXPECT_EQ(tooltip(), "[C3C3C3][ff0000]AbilityID:77; ");
    InterToolTip::ShowSkill(1020101);
    EXPECT_EQ(tooltip(), "[C3C3C3]Calm\n[ff0000]AbilityID:9; ");
    InterToolTip::ShowSkill(1010101);
    EXPECT_EQ(tooltip(), "[C3C3C3]Leaf; ");
}
