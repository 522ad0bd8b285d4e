/*
 * Checks the answers that table rows compute from their own columns, from cool time keys to
 * remaining opening hours. The first four tests fill rows by hand and open no database. The last
 * two call makeAndOpen first, because their methods follow ids into other tables held by the
 * shared TableManager. Reward lookups also read the user in GameData, so the order in which a test
 * sets that state decides the result.
 */
#include "MadeTables.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/UpgradeRows.h"
#include "tables/rows/ZoneRows.h"

using Rows = MadeTables;

TEST_F(Rows, ItemsShareACoolTimeByTypeSkillPeriodOrNotAtAll)
{
    _TABLE_ITEM item;
    item.dwID = 7;
    // The changes pile up in item, so the list also shows which rule wins. With a period of 60 and
    // skill 55 both set, the key is ItemSkill_55; once dwitemcooltime is set as well, the type
    // decides.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[] {}, "ItemID_7"},
        {[&] { item.dwItemPeriod = 60; }, "ItemPeriod_7"},
        {[&] { item.dwUseSkillID = 55; }, "ItemSkill_55"},
        {[&] { item.dwitemcooltime = 3; }, "ItemType_ITEMTYPE_NONE"},
        {[&] { item.dwItemType = eITEMTYPE::ITEMTYPE_POTION_HP; }, "ItemType_ITEMTYPE_POTION_HP"},
        {[&] { item.dwItemType = eITEMTYPE(99); }, "ItemType_99"},
    };
    for (const auto& [change, key] : cases) {
        change();
        EXPECT_EQ(_TABLE_ITEM(item).CoolTimeKey(), key);
    }
}

TEST_F(Rows, PicksValuesByStepAndLevel)
{
    _TABLE_SET_ITEM_GROUP set;
    EXPECT_EQ(set.GetValueOfEnchant(9), 0);
    // The highest step reached counts: 8 lies between 6 and 9 and gives 20, while 2 is below the
    // first step and gives 0.
    set.Enchant = {{3, 10}, {6, 20}, {9, 30}};
    for (auto [enchant, value] : {std::pair(2, 0), {3, 10}, {8, 20}, {12, 30}})
        EXPECT_EQ(set.GetValueOfEnchant(enchant), value) << enchant;

    _TABLE_ITEM_PACK_LEVEL pack;
    // These levels are inclusive upper ends: 10 still belongs to the second group, 11 to the one
    // that ends at 20, and 31 is above them all, which gives -1.
    pack.dwLevel = {-1, 10, 20, 30};
    pack.dwLinkGroup = {1, 2, 3, 4};
    for (auto [level, link] : {std::pair(10, 2), {11, 3}, {30, 4}, {31, -1}})
        EXPECT_EQ(pack.GetLinkGroup(level), link) << level;

    _TABLE_ENCHANT enchant;
    enchant.dwitem_id = {5, 6, 5, 8};
    enchant.dwvalue = {2, 0, 9};
    enchant.dwdefense_item = {1, 2};
    EXPECT_EQ(enchant.GetNeedQuantity(5), 2);
    EXPECT_EQ(enchant.GetNeedQuantity(7), 0);
    EXPECT_EQ(enchant.GetNeedQuantity(8), 0) << "its quantity is missing";
    EXPECT_TRUE(enchant.IsSacrificeItem(6));
    EXPECT_FALSE(enchant.IsSacrificeItem(6, 100));
    EXPECT_TRUE(enchant.IsSacrificeItem(5, 2));
    // The second argument is a position in dwdefense_item: item 1 is at 0, position 1 holds item
    // 2, and 9 is past the end.
    EXPECT_TRUE(enchant.IsDefenseItem(1, 0));
    EXPECT_FALSE(enchant.IsDefenseItem(1, 1));
    EXPECT_FALSE(enchant.IsDefenseItem(1, 9));

    _TABLE_SHOP_PACKAGE_ITEM package;
    package.dwItemType = {1, 2, 3, 4};
    package.dwItemIndex = {11, 12, 13, 14};
    package.dwitemcount = {1, 2, 3, 4};
    std::vector<std::pair<int, int>> items;
    auto collect = [&](int item, int count) { items.emplace_back(item, count); };
    package.GetItem(collect);
    EXPECT_EQ(items, (std::vector<std::pair<int, int>>{{11, 1}, {13, 3}})) << "buffs and season passes are no items";
    package.dwToSend = 1;
    package.GetItem(collect);
    EXPECT_EQ(items.size(), 2u);
}

TEST_F(Rows, SplitsSkillIdsIntoParts)
{
    auto parts = [](int32_t id) {
        _TABLE_SKILL skill;
        skill.dwID = id;
        skill.UpdateIDData();
        return std::vector<int32_t>{+skill.dwID_Class, +skill.dwID_Faction, skill.dwID_SkillType, skill.dwID_SkillIndex,
                                    skill.dwID_SkillLevel};
    };
    // Digits are taken from the left as 1, 2, 3 and 45, and the rest is the level, so an eighth
    // digit turns 67 into 678. Six digits are too few, and the parts stay 0.
    EXPECT_EQ(parts(1234567), (std::vector<int32_t>{1, 2, 3, 45, 67}));
    EXPECT_EQ(parts(12345678), (std::vector<int32_t>{1, 2, 3, 45, 678}));
    EXPECT_EQ(parts(123456), (std::vector<int32_t>{0, 0, 0, 0, 0}));

    _TABLE_SKILL_BOOK book;
    book.dwCategory = 1203;
    book.UpdateCategoryData();
    EXPECT_EQ(book.dwCategory_Class, eCLASS::CLASS_1);
    EXPECT_EQ(book.dwCategory_Faction, eFACTION::FACTION_CHAOS);
    EXPECT_EQ(book.dwCategory_SkillType, 3);
}

TEST_F(Rows, SchedulesAndPeriodsIncludeTheirEnds)
{
    _TABLE_SCHEDULE schedule;
    schedule.dwServiceStep = 2;
    schedule.dwThursday = 1;
    schedule.dwopentime = 100000;
    // An end of 240000 counts up to 23:59:59, which leaves 59 minutes and 59 seconds at 23:00.
    schedule.dwendtime = 240000;
    // No case expects seven hours, so finding this value afterwards proves that CheckEnable left
    // its output alone, as on a wrong day or step. Before opening time on the right day it writes
    // zero instead.
    const TimeSpan before = TimeSpan::hours(7);
    auto remaining = [&](DateTime now, int32_t step = 2) {
        TimeSpan left = before;
        const bool open = schedule.CheckEnable(now, step, left);
        EXPECT_EQ(open, left > TimeSpan() && left != before);
        return left;
    };
    EXPECT_EQ(remaining(DateTime(2026, 12, 24, 23)), TimeSpan::seconds(59 * 60 + 59));
    EXPECT_EQ(remaining(DateTime(2026, 12, 24, 10)), TimeSpan::seconds(13 * 3600 + 59 * 60 + 59));
    EXPECT_EQ(remaining(DateTime(2026, 12, 24, 9, 59, 59)), TimeSpan());
    EXPECT_EQ(remaining(DateTime(2026, 12, 25, 12)), before) << "on another day";
    EXPECT_EQ(remaining(DateTime(2026, 12, 24, 12), 1), before) << "before its service step";

    _TABLE_EVENT event;
    event.dwEventStartData = 20261224;
    event.dwEventStartTime = 120000;
    event.dwEventEndData = 20261231;
    event.dwEventEndTime = 235959;
    // Date and time count as one moment: midnight on the 25th is inside although 0 is less than
    // 120000, and 13:00 on the 23rd is still too early.
    EXPECT_FALSE(event.IsEnable(20261224, 115959));
    EXPECT_TRUE(event.IsEnable(20261224, 120000));
    EXPECT_TRUE(event.IsEnable(20261225, 0));
    EXPECT_TRUE(event.IsEnable(20261231, 235959));
    EXPECT_FALSE(event.IsEnable(20270101, 0));
    EXPECT_FALSE(event.IsEnable(20261223, 130000));
}

TEST_F(Rows, RewardsDependOnTheCharacter)
{
    // Each of the 24 values equals its position in the list, so the 21 expected below names the
    // slot that class, faction and gender select together.
    makeAndOpen("[tb_mobile_event_reward]\ndwID | dwClassEventItem\n"
                "5 | 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24\n");
    _TABLE_EVENT event;
    event.rewardInfo[0].dwCompensationReward = 5;
    event.rewardInfo[1].dwCompensationReward = 6;
    EXPECT_EQ(event.GetRewardItem(0), 0) << "without a character";

    auto user = std::make_shared<_USER_DATA>();
    GameData::Inst()->SetUserData(user);
    EXPECT_EQ(event.GetRewardItem(0), 0) << "without class and faction";
    user->eFaction = eFACTION::FACTION_CHAOS;
    user->eGender = eGENDER::GENDER_FEMALE;
    user->eClass = eCLASS::CLASS_3;
    EXPECT_EQ(event.GetRewardItem(0), 21);
    EXPECT_EQ(event.GetRewardItem(1), 0) << "no such reward";
    EXPECT_EQ(event.GetRewardItem(5), 0);

    _TABLE_QuestReward quest;
    quest._QuestRewardItem[0] = 77;
    _CREATURE_PC character;
    character.eFaction = eFACTION::FACTION_ORDER;
    character.eGender = eGENDER::GENDER_MALE;
    character.eClass = eCLASS::CLASS_1;
    EXPECT_EQ(quest.GetItemId(&character), 77);
    EXPECT_EQ(quest.GetItemId(nullptr), 0);
}

TEST_F(Rows, FindsLinkedRows)
{
    // The root's list leads to group 3, where the 0 between events 7 and 9 is skipped. Event 11 of
    // group 5 is not found, because the walk over the root's list ends earlier, at the absent
    // group 4 or the 0 after it.
    makeAndOpen("[tb_mobile_event_root]\ndwID | info.value\n1 | 3 4 0 5\n"
                "[tb_mobile_event_group]\ndwID | dwEventID\n3 | 7 0 9\n5 | 11\n"
                "[tb_mobile_skill]\ndwID | aura_infos.dwIndex\n50 | 8 9\n"
                "[tb_mobile_aura]\ndwID | dwability_group\n8 | 66\n");
    _TABLE_EVENT_CONTROL control;
    EXPECT_TRUE(control.GetEventList().empty());
    control.dwEvent_root = 1;
    EXPECT_EQ(control.GetEventList(), (std::vector<int32_t>{7, 9}));

    _TABLE_GUILDWAR goods;
    EXPECT_EQ(goods.AuraGroup(), 0);
    goods.dwNextSkilIID = 50;
    EXPECT_EQ(goods.AuraGroup(), 66);
    const _TABLE_SKILL& skill = tables->mTableSkill[50];
    // Entry 1 names aura 9, which has no row, and entry 5 does not exist. GetAuraInfos, in
    // contrast, searches by dwIndex, so 9 finds the second entry.
    EXPECT_EQ(skill.GetAuraTable(1), nullptr);
    EXPECT_EQ(skill.GetAuraTable(5), nullptr);
    EXPECT_EQ(skill.GetAuraInfos(9), &skill.aura_infos[1]);
    EXPECT_EQ(skill.GetAuraInfos(0), nullptr);
}
