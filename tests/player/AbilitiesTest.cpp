/*
 * Checks how battle power and other abilities are summed from base values, equipment, sets,
 * passives and percentages, and how the results are cached per item. Small text tables supply the
 * items, so the expected sums can be followed by hand. The fixture ties a user record, a creature
 * and the entity manager together, and its tests read totals through the static
 * PlayerAbilityTool::playerAbilityInfo, whose state outlives a single test. Equipment is put on
 * first, then the ability reply is applied, then other items are compared with the result.
 */
#include "../tables/MadeTables.h"
#include "engine/Frame.h"
#include "features/social/InterTeacher.h"
#include "net/CommonSocket.h"
#include "net/MemoryTransport.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/Creatures.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "world/EntityMgr.h"

using enum eABILITY;

namespace
{
// Items 1 to 3 form set 5: two pieces bring row 81 (+10), three add row 82 (+20). Enchant values
// are ten-thousandths, so a set whose lowest level is 5 reaches step 3 but not 6 and gains 100, or
// 1 percent. Item 9 asks for class 2 while the fixture's character is class 1.
constexpr const char* rows = R"(
[tb_mobile_item]
dwID | dwItemType        | dwEquipItemType     | dwmaterialType        | dwReqClass | dwItem_Ability_index | dwitem_Set_item_Ab_Id
1    | ITEMTYPE_EQUIP    | EQUIPTYPE_WEAPON    | MATERIALTYPE_WEAPON   | 1          | 1000                 | 5
2    | ITEMTYPE_EQUIP    | EQUIPTYPE_ARMOR     | MATERIALTYPE_ARMOR    |            | 2000                 | 5
3    | ITEMTYPE_EQUIP    | EQUIPTYPE_GAUNTLET  | MATERIALTYPE_ARMOR    |            | 3000                 | 5
4    | ITEMTYPE_EQUIP    | EQUIPTYPE_RING      | MATERIALTYPE_RING     |            | 300                  |
5    | ITEMTYPE_EQUIP    | EQUIPTYPE_RING      | MATERIALTYPE_RING     |            | 400                  |
6    | ITEMTYPE_EQUIP    | EQUIPTYPE_RING      | MATERIALTYPE_RING     |            | 500                  |
7    | ITEMTYPE_COSTUME  | EQUIPTYPE_COSTUME_1 | MATERIALTYPE_COSTUME  |            | 300                  |
8    | ITEMTYPE_MATERIAL |                     | MATERIALTYPE_STONE    |            | 3000                 |
9    | ITEMTYPE_EQUIP    | EQUIPTYPE_WEAPON    | MATERIALTYPE_WEAPON   | 2          | 3000                 |
10   | ITEMTYPE_EQUIP    | EQUIPTYPE_PET_RING  | MATERIALTYPE_RING     |            | 400                  |
[tb_mobile_item_ability]
dwID | info
300  | BATTLE_POWER=300
400  | BATTLE_POWER=400
500  | BATTLE_POWER=500
1000 | BATTLE_POWER=1000
2000 | BATTLE_POWER=2000
3000 | BATTLE_POWER=3000
[tb_mobile_enchant]
dwID
1007
2005
2009
[tb_mobile_item_level]
dwID
1
[tb_mobile_set_item_group]
dwID | dwMaxSet | dwSetID | dwMaxEnchant | Enchant.dwStep | Enchant.dwValue
5    | 3        | 81 82   | 1            | 3 6            | 100 300
[tb_mobile_property_ability]
dwID | info
81   | BATTLE_POWER=10
82   | BATTLE_POWER=20
[tb_mobile_passive]
dwID | dwability_Id1
61   | 62
[tb_mobile_passive_ability]
dwID | info
62   | HEALTH_POINT=70
)";

_ITEM_DATA makeEnchanted(int32_t serial, int32_t id, int32_t enchant = 0)
{
    _ITEM_DATA item;
    item.nSerial = serial;
    item.nItemID = id;
    item.nCount = 1;
    item.nEnchant = enchant;
    return item;
}

// GoogleTest builds a new fixture for each test, so a test may set _MyChar to null without
// restoring it; the next constructor points it at its own character.
class Abilities : public MadeTables
{
protected:
    Abilities()
    {
        makeAndOpen(rows);
        user->dwPlayerID = creature->dwPlayerID = 7;
        user->nBuySlot[0] = 250;
        game->SetUserData(user);
        creature->eClass = eCLASS::CLASS_1;
        character.info = creature;
        EntityMgr::instance()->_MyChar = &character;
    }

    // Puts an item on in the user's items and in the creature's slot, which have to agree.
    // UpdateEquip comes last because it is handed both changed records. An empty item clears the
    // slot.
    void wear(eEQUIPSLOT slot, const _ITEM_DATA& item)
    {
        UpdateItemData(*user, item);
        creature->EquipItem[+slot] = item;
        UpdateEquip(*user, *creature);
    }

    const Ref<GameData> game = GameData::Inst();
    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
    const Held<_CREATURE_PC> creature = std::make_shared<_CREATURE_PC>();
    EntityMyself character;
    PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
};
} // namespace

// CalculatePercent changes the vector in place, and rates are ten-thousandths. In the second case
// 500 * 1000 / 10000 = 50 plus the fixed 25 raises both ends by 75, so 800 becomes 875 and not
// 905. In the third, 500 offence gives 50 and 10000 health gives 10, together 60. In the last,
// 10000 * 1.05 * 1.1 = 11550: the two bonuses multiply.
TEST(AbilityRates, ApplyToAbilities)
{
    using Values = std::map<eABILITY, float>;
    struct Case
    {
        const char* what;
        float playereffect;
        Values given, expected;
    };
    const Case cases[] = {
        {"defence and health add to the offence",
         0,
         {{HEALTH_POINT, 10000},
          {PHYSICAL_DEFENCE, 1000},
          {INCREASE_OFFENCE_CHANGE_DEFENCE, 100},
          {INCREASE_OFFENCE_CHANGE_HP, 200}},
         {{HEALTH_POINT, 10000}, {PHYSICAL_DEFENCE, 1000}, {PHYSICAL_OFFENCE_MIN, 310}, {PHYSICAL_OFFENCE_MAX, 310}}},
        {"the offence grows by a number and by a rate of its lower end",
         0,
         {{PHYSICAL_OFFENCE_MIN, 500},
          {PHYSICAL_OFFENCE_MAX, 800},
          {INCREASE_PHYSICAL_OFFENCE, 25},
          {INCREASE_PHYSICAL_OFFENCE_PERCENT, 1000}},
         {{PHYSICAL_OFFENCE_MIN, 575}, {PHYSICAL_OFFENCE_MAX, 875}}},
        {"offence and health add to the defence",
         0,
         {{HEALTH_POINT, 10000},
          {PHYSICAL_OFFENCE_MIN, 500},
          {INCREASE_DEFENCE_CHANGE_OFFENCE, 1000},
          {INCREASE_DEFENCE_CHANGE_MP, 10}},
         {{PHYSICAL_DEFENCE, 60}, {PHYSICAL_OFFENCE_MIN, 500}}},
        {"offence and defence add to the health",
         0,
         {{PHYSICAL_DEFENCE, 1000},
          {PHYSICAL_OFFENCE_MIN, 500},
          {INCREASE_HP_CHANGE_OFFENCE, 2000},
          {INCREASE_HP_CHANGE_DEFNECE, 500}},
         {{HEALTH_POINT, 150}}},
        {"percents count on top of the bonus for other characters; the battle power is left alone",
         0.05f,
         {{HEALTH_POINT, 10000}, {HEALTH_POINT_PERCENT, 1000}, {MAGICAL_DEFENCE, 200}, {BATTLE_POWER, 777}},
         {{HEALTH_POINT, 11550}, {MAGICAL_DEFENCE, 210}, {BATTLE_POWER, 777}}},
    };
    for (const Case& each : cases) {
        PlayerAbilityInfo info;
        info.playereffect = each.playereffect;
        _ABILITY_INFO abilities;
        for (auto [ability, value] : each.given) abilities.value[+ability] = value;
        info.CalculatePercent(abilities);
        for (auto [ability, value] : each.expected)
            EXPECT_NEAR(abilities.value[+ability], value, value * 1e-6) << each.what << ": " << enumName(ability);
    }
}

TEST(AbilityVector, RoundsAndReportsValues)
{
    _ABILITY_INFO abilities;
    std::map<int32_t, float> told;
    const auto tell = [&](int32_t ability, float value) { told[ability] = value; };
    abilities.GetAbility(tell);
    EXPECT_EQ(told, (std::map<int32_t, float>{{+BATTLE_POWER, 0}}));
    abilities.value = {0.5f, 1.49f, -0.5f, -1.7f, 2.5f};
    abilities.value[+BATTLE_POWER] = 99.9f;
    EXPECT_EQ(abilities.power(), 99);
    abilities.Round();
    abilities.GetAbility(tell);
    EXPECT_EQ(told, (std::map<int32_t, float>{{0, 1}, {1, 1}, {3, -1}, {4, 3}, {+BATTLE_POWER, 100}}));
}

// The enchant bonus follows the lowest level of the complete set, here 5 out of 7, 5 and 9, and
// scales the items but not the set's own bonuses: 6000 * 1.01 + 30 = 6090.
TEST_F(Abilities, SetsAddTheirBonuses)
{
    const auto power = [&] { return own.GetItemAbility(creature->EquipItem).value[+BATTLE_POWER]; };
    creature->EquipItem[0] = makeEnchanted(1, 1, 7);
    EXPECT_EQ(power(), 1000);
    creature->EquipItem[1] = makeEnchanted(2, 2, 5);
    EXPECT_EQ(power(), 1000 + 2000 + 10);
    creature->EquipItem[2] = makeEnchanted(3, 3, 9);
    EXPECT_NEAR(power(), 6000 * 1.01 + 10 + 20, 0.01) << "the complete set has an enchant bonus for level 5";
    EXPECT_EQ(own.GetItemAbility(creature->EquipItem, 2).power(), 3010) << "with an empty slot";

    // The pieces collect in the static object, so they are cleared first. Set id 0 adds nothing,
    // and the result is 10 + 20 without the 1 percent for the enchant level.
    own.SetItem_Clear();
    for (int32_t enchant : {7, 5, 9}) own.SetItem_Add(5, enchant);
    own.SetItem_Add(0, 1);
    EXPECT_EQ(own.SetItem_GetPower(), 30);

    // The lowest enchant is reported only when all four entries of worn are set, while
    // GetItemAbility grants the enchant bonus from three pieces on. A second item 3 counts as the
    // fourth piece, so duplicates are not merged.
    std::array<bool, 4> worn;
    int32_t lowestEnchant;
    EXPECT_EQ(IsEquipSetItem(*creature, 5, worn, lowestEnchant), 3);
    EXPECT_EQ(worn, (std::array{true, true, true, false}));
    EXPECT_EQ(lowestEnchant, 0) << "the set is not complete";
    creature->EquipItem[3] = makeEnchanted(4, 3, 8);
    EXPECT_EQ(IsEquipSetItem(*creature, 5, worn, lowestEnchant), 4);
    EXPECT_EQ(lowestEnchant, 5);
}

// The equipPower of an item is the character's total with that item put on. The total is 5000 base
// + 100 title + 400 pet ring + 1000 weapon + 500 + 300 rings = 7300. The spare ring of 400
// displaces the 300 one, which makes 7400.
TEST_F(Abilities, ComparesAbilitiesOfOtherItems)
{
    wear(eEQUIPSLOT::EQUIPSLOT_WEAPON, makeEnchanted(1, 1));
    wear(eEQUIPSLOT::EQUIPSLOT_RING_1, makeEnchanted(2, 6));
    wear(eEQUIPSLOT::EQUIPSLOT_RING_2, makeEnchanted(3, 4));
    creature->SummonPet[0].nPetID = 1;
    creature->SummonPet[0].EquipPetItem[1] = makeEnchanted(4, 10);
    for (const _ITEM_DATA& item :
         {makeEnchanted(10, 5), makeEnchanted(11, 8), makeEnchanted(12, 9), makeEnchanted(13, 7)})
        UpdateItemData(*user, item);
    const auto ability = [](int32_t serial) { return PlayerAbilityTool::GetItemDataAbility(serial); };
    const auto& ring = *GetItemData(*user, 10);
    const auto row = [&](int32_t id) -> const _TABLE_ITEM& { return *tables->mTableItem.TryGetValue(id); };

    _PACKET_RESPONSE_ABILITY_INFO reply;
    reply.fBaseAbility[+BATTLE_POWER] = 5000;
    reply.fTitleAbility[+BATTLE_POWER] = 100;
    reply.fGuildPassiveAbility[+BATTLE_POWER] = 9; // shown only
    reply.fPassiveAbility[+HEALTH_POINT] = 100;
    // Raises the health of 100 by 5 percent to 105, but leaves the battle power unscaled.
    reply.nHaveCharLevel = 500;
    // The entry carries this player's id, so passive 61 counts as coming from the mentor group.
    // Its 70 health is already part of the 100 in the reply: GetAbilityValues splits that into 30
    // and 70 instead of adding it.
    InterTeacher::SajeMembers[2].SajeData.dwPlayerID = 7;
    InterTeacher::SajeMembers[2].PassiveData[1].nPassiveID = 61;
    own.Apply(reply);
    EXPECT_EQ(own.charaterAbility.power(), 5000 + 100 + 400 + 1000 + 500 + 300);
    EXPECT_FLOAT_EQ(own.charaterAbility.value[+HEALTH_POINT], 105);
    const auto health = PlayerAbilityTool::GetAbilityValues(HEALTH_POINT);
    EXPECT_EQ(health[5], 30) << "passives without those of the mentor group";
    EXPECT_EQ(health[16], 70);

    EXPECT_EQ(ability(1)->equipPower(), 7300) << "the item is equipped";
    EXPECT_EQ(ability(10)->equipPower(), 7400) << "replaces the weaker ring";
    EXPECT_EQ(ability(11)->equipPower(), 0) << "cannot be equipped";
    EXPECT_EQ(ability(13)->equipPower(), 7600) << "a costume";
    EXPECT_EQ(own.GetEquipPower(5, 0, 0), 7400) << "an item without a serial number";
    EXPECT_EQ(own.AbilityCompare(ring, eEQUIPTYPE::EQUIPTYPE_RING).power(), 100);
    // The preview sums the character's own slots only, without base, title and pet. The 400 ring
    // takes the place of the 500 one.
    EXPECT_EQ(own.AbilityPreview(ring, eEQUIPSLOT::EQUIPSLOT_RING_1).power(), 1000 + 400 + 300);
    EXPECT_TRUE(own.IsBetter(ring, row(5)));
    EXPECT_FALSE(own.IsBetter(*GetItemData(*user, 12), row(9))) << "for another class";
    EXPECT_FALSE(own.IsBetter(*GetItemData(*user, 1), row(1))) << "the item is equipped";
    EXPECT_TRUE(ItemSerialPower::CompareEquipPower(*ability(13), *ability(10)));

    wear(eEQUIPSLOT::EQUIPSLOT_RING_1, {});
    EXPECT_EQ(own.AbilityCompare(ring, eEQUIPTYPE::EQUIPTYPE_RING).power(), 400) << "in a free slot";
    EXPECT_EQ(own.AbilityCharater(ring, eEQUIPSLOT(-1)).power(), 0);
    own.Apply(reply);
    EXPECT_EQ(ability(10)->equipPower(), 7200) << "computed again after new abilities";

    EntityMgr::instance()->_MyChar = nullptr;
    EXPECT_EQ(own.AbilityCharater(ring, eEQUIPSLOT::EQUIPSLOT_RING_1).power(), 0);
    EXPECT_FALSE(own.IsBetter(ring, row(5)));
}

// The callback waits until a reply meets an existing character. The first reply passes without
// calling it, the second calls it once, and the third finds it used up.
TEST_F(Abilities, RequestWaitsForTheCharacter)
{
    MemoryTransport::setServer([](const std::string&, const std::shared_ptr<MemoryTransport>&) { return true; });
    PacketManager& packets = *SocketMng::Inst()->PacketManager;
    CommonSocket socket("memory", packets);
    socket.Open({}, {}, {});
    packets.Open(&socket);
    socket.Update();

    EntityMgr::instance()->_MyChar = nullptr;
    int refreshed = 0;
    own.RefreshAbilityInfo([&] { ++refreshed; });
    const auto reply = std::make_shared<_PACKET_RESPONSE_ABILITY_INFO>();
    reply->fBaseAbility[+BATTLE_POWER] = 50;
    const auto answer = [&] {
        Frame::run();
        packets.RunEvent(reply->nID, reply);
        Frame::run();
        Frame::run();
    };
    answer();
    EXPECT_EQ(refreshed, 0);
    EntityMgr::instance()->_MyChar = &character;
    answer();
    EXPECT_EQ(refreshed, 1);
    EXPECT_EQ(own.charaterAbility.power(), 50);
    answer();
    EXPECT_EQ(refreshed, 1);
    // The packet manager and the server function outlive this test, but the socket is a local
    // variable, so the manager has to let go of it before it is destroyed.
    packets.Open(nullptr);
    MemoryTransport::setServer(nullptr);
}

// Equal results mean that the cached entry was returned, different ones that it was computed anew.
// Count and experience do not affect the abilities and must keep the entry.
TEST_F(Abilities, ItemAbilitiesAreCachedUntilTheItemChanges)
{
    _ITEM_DATA item = makeEnchanted(1, 1);
    const auto ability = [&] { return PlayerAbilityTool::GetItemDataAbility(item); };
    auto last = ability();
    EXPECT_EQ(last->power, 1000);
    EXPECT_EQ(last->tab, 0);
    item.nCount = 5;
    item.nExp = 5;
    EXPECT_EQ(ability(), last);
    int32_t* const changes[] = {&item.nEnchant,
                                &item.nLevel,
                                &item.nPropertyLevel,
                                &item.nRandomAbility[4],
                                &item.StoneData[0].nItemID,
                                &item.StoneData[0].nLevel,
                                &item.StoneData[2].nItemID,
                                &item.StoneData[2].nLevel};
    // The values reach from bit 0 to bit 20. A cache key that kept only the low bits of a field
    // could return the old entry for one of them. last moves along, so each step is compared with
    // the one before.
    for (int32_t* field : changes)
        for (int32_t value : {1, 1 << 4, 1 << 8, 1 << 16, 1 << 20}) {
            *field = value;
            EXPECT_NE(ability(), last);
            last = ability();
        }

    // Asks for 1100 serials, 5000 to 6099, which is more than the cache keeps.
    const auto first = PlayerAbilityTool::GetItemDataAbility(makeEnchanted(5000, 1));
    for (int32_t serial = 5001; serial < 6100; ++serial)
        PlayerAbilityTool::GetItemDataAbility(makeEnchanted(serial, 1));
    last = PlayerAbilityTool::GetItemDataAbility(makeEnchanted(6099, 1));
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(makeEnchanted(6099, 1)), last);
    EXPECT_NE(PlayerAbilityTool::GetItemDataAbility(makeEnchanted(5000, 1)), first) << "the oldest entries are removed";

    // An empty item gives null, but an unknown item id gives an entry with power 0. Serial 1 is
    // reused there with another id and must not get the sword's entry.
    const _TABLE_ITEM& row = *tables->mTableItem.TryGetValue(1);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(row)->abilityInfo.power(), 1000);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(row), PlayerAbilityTool::GetItemDataAbility(row));
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(_ITEM_DATA()), nullptr);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(makeEnchanted(1, 999))->power, 0) << "an unknown item";
}

// The sword's own fields stay the same while its row changes from 1000 to 1500. A cache compared
// with the item alone would still return 1000.
TEST_F(Abilities, ItemAbilitiesFollowNewTables)
{
    const _ITEM_DATA sword = makeEnchanted(1, 1);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(sword)->power, 1000);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(tables->mTableItem[1])->abilityInfo.power(), 1000);
    tables->Close();
    makeAndOpen("[tb_mobile_item]\ndwID | dwItem_Ability_index\n1 | 7\n"
                "[tb_mobile_item_ability]\ndwID | info\n7 | BATTLE_POWER=1500\n"
                "[tb_mobile_item_level]\ndwID\n1\n");
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(sword)->power, 1500);
    EXPECT_EQ(PlayerAbilityTool::GetItemDataAbility(tables->mTableItem[1])->abilityInfo.power(), 1500);
}
