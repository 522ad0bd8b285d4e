/*
 * Plays through the skill window: learning skills, putting them into slots, changing presets,
 * combining pages into a book and resetting everything for rubies. The fixture's constructor
 * grants level, points and money and opens the window, so each test starts with it open. What the
 * window shows is compared with the server's record and, where money or items change hands, with
 * the client's copy in user(). The server's counts of received requests show when a tap must send
 * something and when it must not.
 */
#include "features/growth/InterSkillList.h"
#include "../../world/InZone.h"
#include "features/items/UIItemInfoNew.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/Upgrades.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "Typing.h"
#include "ui/BadgeItem.h"
#include "ui/MessageBox.h"
#include "world/NavMove.h"

namespace
{
// `leaf` and `betterLeaf` are levels 1 and 2 of the same skill. List items are found by the id of
// the first level, whereas a slot holds the id of the level that has been learned.
constexpr int32_t leaf = 1010101, betterLeaf = 1010102, wing = 1010201, stillWater = 1020101, well = 1030101;

/// The skill window. The character is a swordsman of level 12.
class InterSkillListTest : public InZone
{
protected:
    const Ref<SkillManager> skills = SkillManager::instance();
    Ref<InterSkillList> list;

    InterSkillListTest()
    {
        MessageBox::Inst();
        // The 60 rubies pay for one reset at 50, but not for a second; the last test depends on
        // that.
        type({"/level 12", "/skillpoint 20", "/gold 9000", "/ruby 60"});
        open();
    }

    void open()
    {
        Pilot::openWindow("SkillList");
        list = window<InterSkillList>(NGType::SkillList);
        run(0.5);
    }
    static _USER_DATA& user() { return *GameData::Inst()->_UserData; }
    /// Returns the list item of a skill, or null if the list `of` does not contain it. `group`: id of the skill's first level.
    static Ref<UISkillInfo> row(const Ref<UISkillList>& of, int32_t group)
    {
        for (const auto& skill : of->uiTable->object()->getAllBelow<UISkillInfo>())
            if (skill->skillGroup.nID == group) return skill;
        return nullptr;
    }
    Ref<UISkillInfo> skill(int32_t group) const { return row(list->uiSkillActiveList, group); }
    using Slots = std::array<int32_t, 5>;
    // An empty slot reads as 0, so a preset with one skill in its third slot gives {0, 0, wing, 0,
    // 0}. The preset must have exactly five slots, because the array is filled from them without a
    // default.
    Slots shownSlots() const
    {
        Slots shown;
        std::ranges::transform(list->uiSkillPreset->skillSlots, shown.begin(),
                               [](const auto& slot) { return slot->nSkillID; });
        return shown;
    }
    // Marked slots mean that a skill has been chosen and the window waits for a tap on the slot
    // that shall take it.
    bool areSlotsMarked() const
    {
        return std::ranges::any_of(list->uiSkillPreset->skillSlots,
                                   [](const auto& slot) { return slot->spriteSelect->object()->isActive(); });
    }
    // Presets count from 0. The wait comes before the tap, so that calls in quick succession are
    // not refused.
    void choosePreset(size_t preset)
    {
        run(2.1); // limit for changes of the preset
        tap(list->uiSkillPreset->battleSetTab->battleSetItems[preset]->button);
    }
};
} // namespace

TEST_F(InterSkillListTest, LearnsSkillsAndKeepsSlotSettings)
{
    EXPECT_EQ(skill(wing)->labelLevel->text(), "Lv. 0");
    EXPECT_FALSE(skill(wing)->toggleEquip->object()->isActive()) << "must be learned first";
    EXPECT_EQ(skill(1010301)->goLabelNotReady->get<Label>()->text(), "Crane's Wing comes first");
    tap(skill(wing)->btnLevelUp);
    tap(skill(leaf)->btnLevelUp);
    EXPECT_EQ(skill(leaf)->labelLevel->text(), "Lv. 2");
    EXPECT_TRUE(skill(leaf)->labelMaxLevel->object()->isActive());
    // The better level takes over the slot of the first one, and the other skill goes into the
    // next slot.
    EXPECT_EQ(shownSlots(), (Slots{betterLeaf, wing})) << "new skill takes a free slot";
    EXPECT_EQ(skill(wing)->toggleEquip->label->text(), "Equipped");
    tap(list->toggleTab[1]);
    const auto water = row(list->uiSkillPassiveList, stillWater);
    // Reads the label anew on each call, because the value changes only after the server has
    // calculated the abilities.
    const auto attack = [this] {
        return list->uiSkillPassiveList->uiEquip->nameValueBaseAbility[2]->labelValue->text();
    };
    const std::string before = attack();
    tap(water->btnLevelUp);
    EXPECT_TRUE(waitFor([&] { return attack() != before; }, 10)) << "the character preview updates";
    EXPECT_EQ(player.record.PassiveData[0].nPassiveID, stillWater);
    EXPECT_EQ(water->uiBaseInfo->labelExplainNext->text(), "Attack +8");
    // The window is closed on the second tab, to see that it opens on the first one again.
    list->OnClose(true);
    open();
    EXPECT_TRUE(list->toggleTab[0]->value()) << "tab with the skill slots";

    // Choosing a second skill for a slot replaces the first choice.
    for (const int32_t group : {wing, leaf}) tap(skill(group)->toggleEquip);
    // Both skills were equipped, so one tap on each has taken them out, and all five slots are 0.
    EXPECT_EQ(shownSlots(), Slots());
    // If both taps counted, the second would cancel the choice that the first has started.
    Finger().hammer(skill(leaf)->toggleEquip->object(), 2);
    run(0.5);
    EXPECT_TRUE(areSlotsMarked()) << "a double tap counts as one";
    EXPECT_EQ(skill(leaf)->toggleEquip->label->text(), "Equip") << "in no slot yet";
    tap(skill(wing)->toggleEquip);
    // Only one skill at a time can wait for a slot, so choosing the second one switches the first
    // one off.
    EXPECT_FALSE(skill(leaf)->toggleEquip->value());
    Finger finger;
    // Presses 150 units to the right of the slot's centre, beside the icon but still in its row.
    finger.pressAt(Vec2(list->uiSkillPreset->skillSlots[2]->object()->worldPosition()) + Vec2(150, 0));
    finger.release();
    run(0.5);
    EXPECT_FALSE(areSlotsMarked()) << "the whole row accepts the tap";
    EXPECT_EQ(shownSlots(), (Slots{0, 0, wing}));
    // Automatic use is on for a skill that has just been put into a slot.
    EXPECT_TRUE(list->uiSkillPreset->toggleSkillAuto[2]->value());

    tap(list->uiSkillPreset->toggleSkillAuto[2]);
    // Counted after the toggle was tapped, so the one additional request below comes from the
    // change of preset. It has to name the old preset 0; with the new number the setting would be
    // stored for the wrong slots.
    const int sent = service.count<_PACKET_REQUEST_AUTO_SKILL>();
    choosePreset(1);
    EXPECT_EQ(service.count<_PACKET_REQUEST_AUTO_SKILL>(), sent + 1);
    EXPECT_EQ(service.last<_PACKET_REQUEST_AUTO_SKILL>()->nPreset, 0) << "preset before the change";
    EXPECT_EQ(shownSlots(), Slots());
    EXPECT_FALSE(skill(wing)->toggleEquip->value());
    choosePreset(0);
    EXPECT_EQ(shownSlots(), (Slots{0, 0, wing}));
    // The setting comes back with its preset, and an entry of 0 in the server's record means that
    // automatic use is off.
    EXPECT_FALSE(list->uiSkillPreset->toggleSkillAuto[2]->value());
    EXPECT_EQ(player.record.DeckData[0].nAutoSkill, Slots());

    const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    // The quick slots of the main screen must follow the window, both in the skill and in its mark
    // for automatic use.
    EXPECT_EQ(slots->skillItem[2]->nSkillID, wing);
    EXPECT_FALSE(slots->skillItem[2]->spriteAuto->object()->isActive());
}

TEST_F(InterSkillListTest, SkillStaysOnlyInLastChosenSlot)
{
    tap(skill(wing)->btnLevelUp);
    tap(skill(wing)->toggleEquip); // removes the skill from its automatic slot
    // Moves the skill: if it is in a slot, the first tap takes it out, and the next one starts the
    // choice of a slot. A failed ASSERT_TRUE leaves only this lambda, not the test.
    const auto put = [&](size_t slot) {
        if (skill(wing)->toggleEquip->value()) tap(skill(wing)->toggleEquip);
        tap(skill(wing)->toggleEquip);
        ASSERT_TRUE(areSlotsMarked());
        tap(list->uiSkillPreset->skillSlots[slot]);
    };
    // With slow replies the answers to earlier moves arrive after later taps. They must not bring
    // the skill back into slot 1 or 2, so the result is checked only after 20 seconds, when the
    // replies are in.
    service.lag = 5;
    for (const size_t slot : {1, 2, 3}) put(slot);
    run(20);
    EXPECT_EQ(shownSlots(), (Slots{leaf, 0, 0, wing}));
    EXPECT_EQ(player.record.DeckData[0].nEquipSkill, shownSlots());
}

TEST_F(InterSkillListTest, RefreshKeepsSelectionAndAutoUse)
{
    // The next level of a skill keeps the setting for automatic use.
    const auto& usesLeaf = list->uiSkillPreset->toggleSkillAuto[0];
    // The toggle belongs to the slot and not to the skill, so the same reference serves after
    // `betterLeaf` has replaced `leaf`.
    tap(usesLeaf);
    tap(skill(leaf)->btnLevelUp);
    EXPECT_EQ(shownSlots(), (Slots{betterLeaf}));
    EXPECT_FALSE(usesLeaf->value());
    tap(usesLeaf);

    // Raising another skill cancels the choice of a slot.
    tap(skill(wing)->btnLevelUp);
    for (int taps = 0; taps < 2; ++taps)
        tap(skill(wing)->toggleEquip); // removes the skill from its slot, and starts the choice of a slot
    ASSERT_TRUE(areSlotsMarked());
    tap(skill(1010301)->btnLevelUp);
    EXPECT_FALSE(areSlotsMarked());
    EXPECT_FALSE(skill(wing)->toggleEquip->value());
    // Since the choice was cancelled, a tap on a slot must not send a request to equip anything.
    const int equips = service.count<_PACKET_REQUEST_SKILL_EQUIP>();
    tap(list->uiSkillPreset->skillSlots[3]);
    EXPECT_EQ(service.count<_PACKET_REQUEST_SKILL_EQUIP>(), equips);

    // Starts another choice, which the change of preset has to cancel as well. Afterwards preset 0
    // is needed again, because the checks below read its data.
    tap(skill(wing)->toggleEquip);
    choosePreset(1);
    EXPECT_FALSE(areSlotsMarked());
    choosePreset(0);

    // The setting for automatic use is saved when the window or the game closes.
    tap(usesLeaf);
    // Raising a skill refreshes the window while the changed toggle is not yet saved: the window
    // must keep "off" although the server still has 1.
    tap(skill(1010401)->btnLevelUp);
    EXPECT_FALSE(usesLeaf->value());
    EXPECT_EQ(player.record.DeckData[0].nAutoSkill[0], 1);
    Pilot::press("InterSkillList.uiTitlebar.buttonBack");
    run(0.5);
    EXPECT_EQ(player.record.DeckData[0].nAutoSkill[0], 0);

    Pilot::openWindow("SkillList");
    tap(usesLeaf);
    Frame::quit();
    // The request sent on quitting needs a moment to reach the server.
    run(0.2);
    EXPECT_EQ(player.record.DeckData[0].nAutoSkill[0], 1) << "saved when the game quits";
}

TEST_F(InterSkillListTest, CombinesPagesIntoBookOfRareSkill)
{
    type({"/item 5111 3", "/item 5112 5"});
    tap(list->toggleTab[3]);
    const auto& combine = list->uiSkillCombine;
    // Selects an item in the bag and presses the first button of its info. The item must be in the
    // client's record, because its serial number leads to the slot.
    const auto use = [&](int32_t item) {
        tap(combine->uiInventory->GetSlot(GetItemData_ItemID(user(), item, 1)->nSerial));
        tap(combine->uiInventory->uiItemInfo->buttons[0]);
    };
    use(5111);
    EXPECT_EQ(combine->labelCount->text(), "3/5");
    EXPECT_FALSE(combine->buttonCombine->isEnabled());
    type({"/item 5111 4"});
    // The item is used again because its number has changed: 3 + 4 = 7 pages now cover the 5 that
    // are needed, and 2 are left after combining.
    use(5111);
    EXPECT_EQ(combine->uiSkillInfo->labelName->text(), "Moon in the Well");
    EXPECT_EQ(combine->labelCost->text(), "500");
    const int32_t gold = player.point(ePOINT::GOLD);
    tap(combine->buttonCombine);
    EXPECT_EQ(GetItemData_ItemCount(player.record, 5111), 2);
    EXPECT_EQ(GetItemData_ItemCount(user(), 5111), 2);
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD], gold - 500);
    ASSERT_EQ(GetItemData_ItemCount(user(), 5101), 1);
    EXPECT_FALSE(list->GetBadgeTabItem(3)->curData().empty()) << "badge: a rare skill can be learned";

    run(1);
    // The first Back only ends the animation and leaves the result on view; the call after it
    // closes the result, but not the skill window below.
    Finger::key(Key::Back); // skips the animation
    run(0.5);
    ASSERT_TRUE(combine->uiSkillCombineResult->object()->isActive());
    NGUIManager::instance()->CloseLastUI();
    EXPECT_FALSE(combine->uiSkillCombineResult->object()->isActive());
    EXPECT_TRUE(list->IsActive()) << "Back key closes only the topmost window";

    // Using the book from the inventory teaches the skill, and puts it into a free slot.
    tap(combine->uiInventory->toggleTab[4]);
    use(5101);
    Pilot::press("InterIconMessage.buttons0");
    run(0.5);
    // The groups are keyed by the id of a skill's first level, which is also the id that the slot
    // shows at level 1.
    EXPECT_EQ(skills->skillActiveGroups.at(well).nLevel, 1);
    EXPECT_EQ(shownSlots(), (Slots{leaf, well}));

    // A tap on a skill slot opens the tab of that skill.
    tap(list->toggleTab[0]);
    // No skill is waiting for a slot here, so the tap leads to the skill's own list instead of
    // filling the slot.
    tap(list->uiSkillPreset->skillSlots[1]);
    EXPECT_TRUE(list->toggleTab[2]->value());
    EXPECT_TRUE(row(list->uiSkillBookList, well)->goSpriteCheck->isActive());
    Pilot::press("InterSkillList.uiTitlebar.buttonBack");

    constexpr int32_t wildBoar = 3001;
    const Ref<EntityMyself> own = entities->_MyChar;
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindTblID(wildBoar)); }));
    // Puts the character about 1.4 units from the boar, so that no long walk delays the attack.
    own->_navmove->Warp(entities->FindTblID(wildBoar)->entityGO->worldPosition() + Vec3(-1, 0, -1));
    // Client and server keep the mana separately, and both need enough, or one of them could
    // refuse the skill.
    own->curMP = player.point(ePOINT::MP) = 100;
    Pilot::press("InterMainQuickSlot.attack");
    run(1);
    tap(window<InterMainQuickSlot>(NGType::MainQuickSlot)->skillItem[1]);
    // Ordinary attacks send the same request, so the test waits until the latest one carries the
    // skill. Before the first attack there is none to look at.
    EXPECT_TRUE(waitFor([&] {
        const auto attack = service.last<_PACKET_REQUEST_PLAYER_ATTACK>();
        return attack && attack->nSkillID == well;
    }));
}

TEST_F(InterSkillListTest, ResetsSkillsForRubies)
{
    tap(skill(wing)->btnLevelUp);
    tap(list->toggleTab[1]);
    tap(row(list->uiSkillPassiveList, stillWater)->btnLevelUp);
    tap(list->toggleTab[0]);
    // Read while the passive skill is learned, so that the reset must lower it.
    const float power = player.record.fAbility[+eABILITY::BATTLE_POWER];
    tap(list->uiSkillInit->buttonInit);
    EXPECT_TRUE(Pilot::text("MessagePopup.labelMessage").find("neither the gold nor the books of rare skills") !=
                std::string::npos);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(1);
    EXPECT_EQ(user().nPoint[+ePOINT::RUBY], 10);
    // The 20 granted points all come back, and 1 more for the first level of `leaf`, which the
    // character had from the start.
    EXPECT_EQ(user().nPoint[+ePOINT::SKILLPOINT], 21) << "includes the point of the starting skill";
    EXPECT_EQ(skill(leaf)->labelLevel->text(), "Lv. 0");
    EXPECT_EQ(shownSlots(), Slots());
    // Nothing is left to reset, so the button stays disabled until a skill is learned again.
    EXPECT_FALSE(list->uiSkillInit->buttonInit->isEnabled());
    EXPECT_LT(player.record.fAbility[+eABILITY::BATTLE_POWER], power);

    tap(skill(leaf)->btnLevelUp);
    tap(list->uiSkillInit->buttonInit);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "You do not have enough rubies. Get some?");
    // With 10 rubies left the window offers to get more and sends nothing, so the count stays at
    // the one reset above.
    EXPECT_EQ(service.count<_PACKET_REQUEST_SKILL_INITIALIZATION>(), 1);
}
