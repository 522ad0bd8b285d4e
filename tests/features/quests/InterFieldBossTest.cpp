/*
 * Checks the field boss window against the service: which bosses it lists, when they appear, what
 * they drop and how the player travels to them. The fixture opens the window during construction,
 * after adding ability rows for two bosses, so each test starts with it open. Selecting a tab with
 * names fills the details that the tests then read from `list`. Fights take place directly in the
 * service's zone, and the client learns the outcome from the service.
 */
#include "features/quests/InterFieldBoss.h"
#include "../../world/InZone.h"
#include "../growth/Typing.h"
#include "hud/InterMiniMap.h"
#include "net/protocol/packets/Dungeons.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/ComesLater.h"
#include "ui/MessageBox.h"

namespace
{
class InterFieldBossTest : public InZone
{
protected:
    static constexpr int32_t wolf = 3005, boar = 3007, forest = 102;
    // The order of these two members matters: `list` is read from `bosses`, which must be
    // initialized first. open is static and so does not touch the unfinished fixture.
    const Ref<InterFieldBoss> bosses = open();
    const Ref<UIFieldBoss> list = bosses->uiFieldBoss;

    /// Sets the service's time to 16:00, when the boss Old Frostfur spawns.
    void waitForHisHour() { service.setNow(service.now().date() + TimeSpan::hours(16)); }
    static Ref<InterFieldBoss> open()
    {
        MessageBox::Inst();
        _TABLE_CREATURE_ABILITY strength;
        strength.info.value[+eABILITY::PHYSICAL_OFFENCE_MIN] = 100;
        strength.info.value[+eABILITY::PHYSICAL_OFFENCE_MAX] = 200;
        strength.info.value[+eABILITY::PHYSICAL_DEFENCE] = 50;
        TableManager::instance()->mTableCreatureAbility.Add(wolf, strength);
        // Only the boar gets a battle power in its row. For the wolf the window has to show a
        // value without one, which is the 231 expected below.
        strength.info.value[+eABILITY::BATTLE_POWER] = 6000;
        TableManager::instance()->mTableCreatureAbility.Add(boar, strength);
        const auto button = window<InterMiniMap>(NGType::MiniMap)->bossList[InterMiniMap::FieldBoss];
        // The button sits below a ComesLater object, which is told to come before the tap.
        button->object()->getAbove<ComesLater>()->Come();
        tap(button);
        return window<InterFieldBoss>(NGType::FieldBoss);
    }
    /// Taps the tab, and returns the names of its bosses.
    std::vector<std::string> names(size_t tab) const
    {
        tap(list->toggle.at(tab));
        std::vector<std::string> names;
        for (const auto& row : list->uiTableBoss->items())
            names.push_back(row->get<FieldBossItem>()->toggle->label->text());
        return names;
    }
    // Joins the texts of the active labels and puts a space after each, also after the last.
    // Expected texts therefore end with a space, and hidden labels leave no trace.
    template <class Parts> static std::string shown(const Parts& labels)
    {
        std::string shown;
        for (const Ref<Label>& label : labels)
            if (label->isActive()) shown += label->text() + " ";
        return shown;
    }
};
} // namespace

TEST_F(InterFieldBossTest, ShowsBossesWithSchedule)
{
    constexpr int32_t tea = 10002, scroll = 36, essence = 5040;
    // The first value is for the sign that the boss is there, the second for the sign that he is
    // not. Both can be off.
    const auto isHere = [&] { return std::pair(list->goEmersion[0]->isOn(), list->goEmersion[1]->isOn()); };
    EXPECT_EQ(names(0), std::vector<std::string>{"Old Frostfur"});
    EXPECT_EQ(isHere(), std::pair(false, true));
    waitForHisHour();
    bosses->OnClose(false);
    tap(window<InterMiniMap>(NGType::MiniMap)->bossList[InterMiniMap::FieldBoss]);
    EXPECT_EQ(isHere(), std::pair(true, false)) << "spawned while the window was closed";
    // Going to the other tab and back must bring back the complete details of the first boss.
    names(1);
    EXPECT_EQ(names(0), std::vector<std::string>{"Old Frostfur"});
    EXPECT_EQ(list->labelName->text(), "Old Frostfur");
    EXPECT_EQ(list->labelAllowPow->text(), "231");
    EXPECT_EQ(shown(list->labelTime), "08:00 12:00 16:00 20:00 ");
    EXPECT_EQ(isHere(), std::pair(true, false));

    // The scripted reply names the wolf although the second tab asks about the boar. It must be
    // ignored, so neither sign may light up.
    service.script<_PACKET_REQUEST_FIELD_BOSS>(server::send(_PACKET_RESPONSE_FIELD_BOSS{.nExist = 1, .nBossID = wolf}));
    EXPECT_EQ(names(1), std::vector<std::string>{"Grandfather Boar"});
    EXPECT_EQ(isHere(), std::pair(false, false)) << "reply for the other boss";
    EXPECT_EQ(list->labelName->text(), "Grandfather Boar");
    EXPECT_EQ(list->labelAllowPow->text(), "6,000") << "value from the table";
    EXPECT_EQ(shown(list->labelTime), "20:00 ");
    EXPECT_EQ(shown(list->dayOfWeek), "Sat Sun ");
    EXPECT_EQ(list->goDropItem[0]->tblItem->dwID, tea);
    EXPECT_EQ(list->goDropItem[1]->tblItem->dwID, scroll);
    EXPECT_EQ(list->goDropItem[3]->tblItem->dwID, essence);
}

TEST_F(InterFieldBossTest, DropsItemsShownInList)
{
    // Selecting the tab fills goDropItem, which is compared with the bag below.
    names(0);
    server::Zone& zone = service.zone(forest);
    for (auto& [sequence, creature] : zone.creatures)
        if (creature.row->dwID == wolf) zone.hurt(creature, 1'000'000, player);
    run(0.5);
    // Without a visible drop, the loop would pass without having checked anything.
    ASSERT_TRUE(list->goDropItem[0]->isActive());
    for (const auto& promised : list->goDropItem)
        if (promised->isActive()) {
            const auto item = static_cast<int32_t>(promised->tblItem->dwID);
            EXPECT_TRUE(GetItemData_ItemID(*GameData::Inst()->_UserData, item, 1)) << item;
        }
}

TEST_F(InterFieldBossTest, SendsLootByMailWhenBagIsFull)
{
    // Swords take up the bag until no slot is empty, so that no loot can fit in.
    constexpr int32_t sword = 1102;
    while (EmptyInvenSlotCount(player.record) > 0) player.give(sword);
    // Removes earlier mails, so that those counted below come from this fight.
    player.mails.clear();
    names(0);
    server::Zone& zone = service.zone(forest);
    for (auto& [sequence, creature] : zone.creatures)
        if (creature.row->dwID == wolf) zone.hurt(creature, 1'000'000, player);
    for (const auto& promised : list->goDropItem) {
        if (!promised->isActive()) continue;
        const auto item = static_cast<int32_t>(promised->tblItem->dwID);
        // Exactly one mail per promised item: none may be lost, and none may be sent twice.
        EXPECT_EQ(std::ranges::count(player.mails, item, &MailData::itemid), 1) << item;
    }
}

TEST_F(InterFieldBossTest, TravelsToBoss)
{
    // The boss has to be there for the journey to end next to him.
    waitForHisHour();
    names(0);
    Pilot::press("InterFieldBoss.uiFieldBoss.OnClickWarp");
    run(0.3);
    Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::FieldBoss));
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 120));
    const auto isThere = [&] {
        // The boss may not be known to the client yet even after arriving in the forest. In that
        // case the search gives nothing, and the wait goes on.
        const auto boss = entities->FindTblID(wolf);
        return boss && entities->_MyChar->distanceCheck(boss->entityGO->worldPosition(), 15);
    };
    EXPECT_TRUE(waitFor(isThere, 120));
}

TEST_F(InterFieldBossTest, TravelFromDungeonAsksToLeaveFirst)
{
    constexpr int32_t grotto = 201;
    // The fixture has already opened the window. It is closed for the warp and opened again inside
    // the dungeon.
    bosses->OnClose(false);
    type({"/warp 201"});
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone == grotto && hasArrived(); }));
    Pilot::openWindow("FieldBoss");
    names(0);
    Pilot::press("InterFieldBoss.uiFieldBoss.OnClickWarp");
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    // Leaving the dungeon comes first, and the question about the way to travel follows in a
    // second message box. The wait includes that box, because the next press has the same path as
    // the one before and needs the new box to be there.
    ASSERT_TRUE(waitFor([&] { return player.record.Pos.nZone != grotto && hasArrived() && MessageBox::top(); }));
    Pilot::press("MessagePopup.buttonDatas1.button"); // on foot
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::FieldBoss));
    EXPECT_TRUE(waitFor([&] { return player.record.Pos.nZone == forest && hasArrived(); }, 120));
}
