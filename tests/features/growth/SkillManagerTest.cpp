/*
 * Checks how `SkillManager` decides which skills can be learned, learns them with points or a
 * book, places them in the slots of the presets, and adds up passive levels from costume stones.
 * The manager is shared through `instance()`, and its groups change once the service has replied,
 * so requests are followed by `run` before anything is compared. `type` sets up level, gold,
 * points and items, and scripted replies of `service` (refused, or silent) show that a failed
 * request does not block later ones.
 */
#include "features/growth/SkillManager.h"
#include "../Playing.h"
#include "developers/DevelopManager.h"
#include "features/growth/UISkillPassiveList.h"
#include "features/items/InterBattleSet.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Skills.h"
#include "net/SocketMng.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"

namespace
{
constexpr int32_t leaf = 1010101, betterLeaf = 1010102, wing = 1010201, stillWater = 1020101, well = 1030101;
constexpr int32_t bookOfTheWell = 5101, bookOfAnotherClass = 5102;

/// Skills of a new swordsman.
class SkillManagerTest : public Playing
{
protected:
    const Ref<SkillManager> skills = SkillManager::instance();

    SkillManagerTest() { MessageBox::Inst(); }

    static _USER_DATA& user() { return *GameData::Inst()->_UserData; }
    /// Runs developer commands, as typed into the chat.
    static void type(std::initializer_list<const char*> commands)
    {
        // Each command gets time to take effect before the next one, as later commands and checks
        // build on the result.
        for (const char* command : commands) {
            DevelopManager::Inst()->DevelopeOrder(command);
            run(0.3);
        }
    }
    static Held<_ITEM_DATA> item(int32_t id) { return GetItemData_ItemID(user(), id, 1); }
    void learn(int32_t group)
    {
        // Groups are keyed by the id of a skill's first level, also after it has been raised:
        // `leaf` still finds the group at level 2. An id in neither map makes `at` throw.
        auto& groups =
            skills->skillPassiveGroups.contains(group) ? skills->skillPassiveGroups : skills->skillActiveGroups;
        skills->RequestLevelUp(groups.at(group));
        run(0.5);
    }
    /// Returns the skill levels that can be learned now: the id of each level, with the skill's type (1 active, 2 passive, 3
    /// rare).
    std::map<int32_t, int32_t> learnable() const
    {
        // Level ids of a skill are consecutive, so the next one is `skillID() + 1`: 1010101 gives
        // 1010102. For a skill not learned yet the sum is its first level, such as 1010201 for
        // `wing`. A type of -1 means that it can't be learned now.
        std::map<int32_t, int32_t> levels;
        for (const auto* groups : {&skills->skillActiveGroups, &skills->skillPassiveGroups})
            for (const auto& [id, group] : *groups)
                if (const int32_t type = group.EnableLevelUp(); type != -1) levels[group.skillID() + 1] = type;
        return levels;
    }
    using Slots = std::array<int32_t, 5>;
    /// Returns the skill slots of `preset`. Checks that client and service agree, and that exactly the occupied slots are set
    /// to automatic use.
    Slots slots(int32_t preset) const
    {
        // Differences are reported but don't stop the test. Slots omitted from an expected value
        // are zero: `Slots{leaf, 0, 0, well}` leaves the fifth one empty.
        const auto &mine = user().DeckData.at(preset), &theirs = player.record.DeckData.at(preset);
        EXPECT_EQ(mine.nEquipSkill, theirs.nEquipSkill) << preset;
        EXPECT_EQ(mine.nAutoSkill, theirs.nAutoSkill) << preset;
        for (size_t i = 0; i < mine.nEquipSkill.size(); ++i)
            EXPECT_EQ(mine.nAutoSkill[i], mine.nEquipSkill[i] != 0) << preset;
        return mine.nEquipSkill;
    }
    // Reads the text and closes the box with its first button, so that the next call finds the
    // next message and not this one.
    static std::string message()
    {
        run(0.3);
        const std::string text = Pilot::text("MessagePopup.labelMessage");
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.3);
        return text;
    }
};
} // namespace

TEST_F(SkillManagerTest, LearnableSkillsDependOnAllRequirements)
{
    using Levels = std::map<int32_t, int32_t>;
    EXPECT_EQ(skills->skillActiveGroups.size(), 7u) << "skills of this class only";
    EXPECT_EQ(skills->skillActiveGroups.at(leaf).nLevel, 1) << "starting skill";
    EXPECT_EQ(learnable(), Levels());
    // From here, one requirement changes at a time: level 6 offers three skills, the book adds a
    // fourth, a single skill point rules out `betterLeaf`, and 200 gold rules out `well`. The
    // commands set the amount and don't add to it.
    type({"/level 6"});
    EXPECT_EQ(learnable(), (Levels{{betterLeaf, 1}, {wing, 1}, {stillWater, 2}}));
    type({"/item 5101"});
    EXPECT_EQ(learnable(), (Levels{{betterLeaf, 1}, {wing, 1}, {stillWater, 2}, {well, 3}}));
    type({"/skillpoint 1"});
    EXPECT_EQ(learnable(), (Levels{{wing, 1}, {stillWater, 2}, {well, 3}}));
    type({"/gold 200"});
    EXPECT_EQ(learnable(), (Levels{{wing, 1}, {stillWater, 2}}));
    learn(wing);
    // `wing` costs exactly what was left, 200 gold and 1 point, so the sum of both is 0 and
    // nothing else can be learned.
    EXPECT_EQ(user().nPoint[+ePOINT::GOLD] + user().nPoint[+ePOINT::SKILLPOINT], 0);
    EXPECT_EQ(learnable(), Levels());
    type({"/skillpoint 9", "/gold 5000"});
    EXPECT_TRUE(learnable().contains(1010301)) << "unlocked by the previous skill";

    // Taken from the service, which has to count the passive skill: its first level adds 4.
    const float strength = player.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN];
    learn(stillWater);
    EXPECT_EQ(skills->skillPassiveGroups.at(stillWater).nLevel, 1);
    EXPECT_EQ(user().PassiveData[0].nPassiveID, stillWater);
    EXPECT_EQ(player.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN], strength + 4);

    // `none` is built from an id without a skill and must give an empty name, not fail.
    const SkillManager::SkillBaseInfo info(betterLeaf), none(99);
    // Joins name and flag so that one comparison checks both.
    EXPECT_EQ(info.name + (info.maxLevel ? ", the last one" : ""), "Falling Leaf, the last one");
    EXPECT_EQ(none.name, "");
    constexpr int32_t springRain = 5010701;
    EXPECT_EQ(info.rangeType, 0);
    EXPECT_LT(SkillManager::SkillBaseInfo(springRain).rangeType, 0) << "healing skill without a target";
}

TEST_F(SkillManagerTest, SkillBookTeachesSkillIntoFreeSlot)
{
    type({"/item 5101", "/item 5102"});
    // `UseSkillBook` returns whether a request was sent. A missing book, another class or a low
    // level is turned down by the client.
    EXPECT_FALSE(skills->UseSkillBook(nullptr));
    EXPECT_FALSE(skills->UseSkillBook(item(bookOfAnotherClass)));
    EXPECT_EQ(message(), "Another class learns this skill.");
    EXPECT_FALSE(skills->UseSkillBook(item(bookOfTheWell)));
    EXPECT_EQ(message(), "Your level is too low.");

    type({"/level 5"});
    // The first request is refused by the service: the book must remain, and trying again must be
    // possible.
    service.script<_PACKET_REQUEST_SKILL_LEARN>(server::refuse(-1));
    EXPECT_TRUE(skills->UseSkillBook(item(bookOfTheWell)));
    run(0.5);
    EXPECT_TRUE(item(bookOfTheWell));
    EXPECT_TRUE(skills->UseSkillBook(item(bookOfTheWell)));
    // A request is still pending, so this one must be dropped. The count of 2 below is made up of
    // the refused and the accepted use of the book.
    skills->RequestLevelUp(skills->skillActiveGroups.at(leaf)); // before the reply
    run(0.5);
    EXPECT_EQ(service.count<_PACKET_REQUEST_SKILL_LEARN>(), 2);
    EXPECT_FALSE(item(bookOfTheWell)) << "book is consumed";
    EXPECT_EQ(skills->skillActiveGroups.at(well).nLevel, 1);
    // Entry 0 holds the starting skill, and the new one follows it.
    EXPECT_EQ(user().SkillData[1].nSkillID, well);

    // The arguments are slot, skill and preset, where -1 stands for the preset in use, here 0.
    skills->SetQuickSlot(3, well, -1);
    run(0.5);
    EXPECT_EQ(slots(0), (Slots{leaf, 0, 0, well}));
    // Placing the skill again moves it: slot 3 becomes empty as slot 1 is filled.
    skills->SetQuickSlot(1, well, -1);
    run(0.5);
    EXPECT_EQ(slots(0), (Slots{leaf, well})) << "a skill has one slot only";
    // Skill id 0 clears the slot.
    skills->SetQuickSlot(0, 0, -1);
    run(0.5);
    EXPECT_EQ(slots(0), (Slots{0, well}));
}

TEST_F(SkillManagerTest, NextLevelReplacesSkillInEveryPreset)
{
    type({"/level 5"});
    service.script<_PACKET_REQUEST_SKILL_EQUIP>(server::refuse(-1));
    // Slot 4 is asked for first and refused; the request for slot 2 waits for that reply and must
    // still be sent, so `leaf` ends up in slot 2 alone.
    for (const int32_t slot : {4, 2}) skills->SetQuickSlot(slot, leaf, 2); // the first request is refused
    run(0.1);
    EXPECT_EQ(service.count<_PACKET_REQUEST_SKILL_EQUIP>(), 1) << "one request at a time";
    run(0.5);
    EXPECT_EQ(slots(2), (Slots{0, 0, leaf}));

    learn(leaf);
    run(0.5); // the presets are updated one by one
    // Presets 0 and 2 held `leaf` and now hold the next level in the same slots; preset 1 had none
    // and must stay empty.
    EXPECT_EQ(slots(0), (Slots{betterLeaf}));
    EXPECT_EQ(slots(1), Slots());
    EXPECT_EQ(slots(2), (Slots{0, 0, betterLeaf}));
    EXPECT_EQ(user().SkillData[0].nSkillID, betterLeaf) << "replaces the previous level";
    EXPECT_EQ(skills->GetQuickSlot(betterLeaf, 2), 2);
    // -1 as a result means that no slot holds the skill, as is the case for the replaced level.
    EXPECT_EQ(skills->GetQuickSlot(leaf, -1), -1);
}

TEST_F(SkillManagerTest, SkillLearnedDuringConnectionLossIsKnown)
{
    type({"/level 5"});
    const auto slots = NGUIManager::instance()->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true);
    slots->OnOpen();
    slots->UpdateShortcut();
    EXPECT_EQ(slots->skillItem[0]->nSkillID, leaf);
    // The service stays silent, so the client's request remains open while `player.learn` enters
    // the skill on the service's side. After reconnecting, the client has to take over that state.
    service.script<_PACKET_REQUEST_SKILL_LEARN>(server::silent());
    learn(leaf);
    player.learn(*service.tables.mTableSkillBook.Find(betterLeaf)); // the reply is lost
    service.dropConnections();
    const auto plays = [] { return SocketMng::Inst()->behaviorState() == SocketMng::BehaviorState::GameProcess; };
    // The first wait is needed because the state is still `GameProcess` right after the
    // connections drop; waiting for `plays` alone would succeed before the break is noticed.
    ASSERT_TRUE(Pilot::until([&] { return !plays(); }));
    ASSERT_TRUE(Pilot::until(plays));
    EXPECT_EQ(skills->skillActiveGroups.at(leaf).nLevel, 2);
    EXPECT_EQ(slots->skillItem[0]->nSkillID, betterLeaf);
    learn(wing);
    EXPECT_EQ(skills->skillActiveGroups.at(wing).nLevel, 1) << "lost reply does not block the next request";
}

TEST_F(SkillManagerTest, SocketedCostumeStonesRaisePassiveSkills)
{
    constexpr int32_t lanternRobe = 2901, stone = 99'999;
    auto& items = TableManager::instance()->mTableItem;
    // The row is copied, so the robe's own entry stays as it is while the made-up stone raises
    // passive skills by 2.
    _TABLE_ITEM row = *items.Find(lanternRobe);
    row.dwPassiveUp = 2;
    items.Add(stone, std::move(row));
    _ITEM_DATA& robe = player.give(lanternRobe);
    // Two stones in sockets that are not adjacent add up: 2 + 2 = 4.
    robe.StoneData[0].nItemID = robe.StoneData[3].nItemID = stone;
    player.record.DeckData[0].nEquipCostume[1] = robe.nSerial;
    type({"/gold 1"}); // reloads the record
    EXPECT_EQ(skills->passiveLevelUp, 4);
    // Returns false because a new count gives the same total, and so the list needs no refresh.
    EXPECT_FALSE(skills->UpdatePassiveLevelUp(true));
    EXPECT_FALSE(UISkillPassiveList::updatePassive);

    // The expiry lies 5 seconds ahead: the next check still counts the stone, and after `run(10)`
    // it is past, leaving 4 - 2 = 2.
    SetDateTime(robe.StoneData[3].dtExpireTime, service.now() + TimeSpan::seconds(5));
    type({"/gold 1"});
    EXPECT_EQ(skills->passiveLevelUp, 4);
    run(10);
    type({"/gold 1"});
    EXPECT_EQ(skills->passiveLevelUp, 2) << "that stone has expired";

    // Preset 1 has no such costume, so the bonus drops to 0, and the changed total marks the
    // passive list for an update.
    InterBattleSet::Send_ReqDeckPresetChange(1, {});
    run(1);
    EXPECT_TRUE(UISkillPassiveList::updatePassive);
    EXPECT_EQ(skills->passiveLevelUp, 0);
}
