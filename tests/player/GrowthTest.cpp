// Tests of pets, constellations, passives, treasures and mentors in the player's record.

#include "../tables/MadeTables.h"
#include "player/Mentors.h"
#include "player/Passives.h"
#include "player/Pets.h"
#include "player/StarSigns.h"
#include "player/Treasures.h"

namespace
{
class Growth : public MadeTables
{
protected:
    // A held pointer to a pet, treasure or other part of this record must stay usable while the
    // server's updates arrive; several tests here rely on that.
    const Held<_USER_DATA> user = std::make_shared<_USER_DATA>();
};
} // namespace

TEST_F(Growth, UpdatesPets)
{
    _PET_DATA pet{.nPetID = 5, .nLevel = 1};
    // An unknown pet takes the first free place, so 5 comes to index 0 and 6 to index 1.
    UpdatePetData(*user, pet);
    pet.nPetID = 6;
    UpdatePetData(*user, pet);
    const auto held = GetPet(*user, 5);
    held->EquipPetItem[2].nSerial = 33;
    pet = {.nPetID = 5, .nLevel = 7};
    // The server sends the serial of the worn item, but not the item itself. An update must
    // therefore leave the stored item in place.
    pet.nEquipPetItem[2] = 33;
    UpdatePetData(*user, pet);
    EXPECT_EQ(ToString2(*held), "PetID: 5, Lv: 7,Count: 0,State: 0 [0 0 33 0 0 0 0]");
    EXPECT_EQ(held->EquipPetItem[2].nSerial, 33) << "not sent by the server";
    EXPECT_EQ(GetPetIndex(*user, 6), 1);
    // An unknown pet gives index 0 as well, the same as pet 5. Only GetPet tells the two cases
    // apart.
    EXPECT_EQ(GetPetIndex(*user, 7), 0);
    EXPECT_EQ(GetPet(*user, 7), nullptr);
    // Two pets are stored already, so 100 to 127 fill the remaining 28 of 30 places, and 128 is
    // dropped.
    for (int i = 0; i < 40; ++i) UpdatePetData(*user, {.nPetID = 100 + i});
    EXPECT_EQ(GetPet(*user, 127)->nPetID, 127);
    EXPECT_EQ(GetPet(*user, 128), nullptr) << "no room is left";
}

TEST_F(Growth, UpdatesConstellations)
{
    std::array<_STAR_SIGN, 3> signs;
    signs[0].nStarCategory = 1;
    // Each pair is a piece's ID and level. ID 0 marks an unused place, whose level 1 must not win
    // the search for the lowest piece: category 1 gives piece 12 with level 2.
    signs[0].StarPiece = {{{11, 3}, {12, 2}, {0, 1}}};
    signs[1].nStarCategory = 2;
    signs[1].StarPiece = {{{21, 2}, {11, 5}, {22, 1}}};
    signs[2].nStarCategory = 1;
    signs[2].StarPiece = {{{11, 5}, {12, 5}, {0, 1}}};
    UpdaeStarSign(*user, std::span(signs).first(2));

    const auto lowest = [&](uint32_t category) {
        return GetLowStarPieceLevel(std::span(user->StarSign).first(2), category)->nStarID;
    };
    EXPECT_EQ(lowest(1), 12);
    EXPECT_EQ(lowest(2), 22);
    // Category 0 marks an unset constellation and must find nothing.
    EXPECT_EQ(GetLowStarPieceLevel(std::span(signs).first(1), 0), nullptr);

    _STAR_SIGN* sign;
    _STAR_PIECE* piece;
    // Piece 11 is in both constellations, with level 3 in the first and 5 in the second. The
    // result comes back through `sign` and `piece`.
    GetStarPiece(*user, 11, sign, piece);
    EXPECT_EQ(sign, GetStarCategory(*user, 2)) << "the last one with this piece";
    EXPECT_EQ(piece->nStarPieceLevel, 5);
    GetStarPiece(*user, 99, sign, piece);
    EXPECT_EQ(piece, nullptr);

    EXPECT_FALSE(IsFullLevel(*GetStarCategory(*user, 1)));
    // Replaces the constellation of category 1 by the one whose pieces both have level 5. Its
    // unused place doesn't keep it from being full.
    UpdaeStarSign(*user, std::span(signs).last(1));
    EXPECT_TRUE(IsFullLevel(*GetStarCategory(*user, 1)));
    EXPECT_EQ(GetStarCategory(*user, 3), nullptr);
}

TEST_F(Growth, AddsAndRemovesPassives)
{
    const auto passives = [&] { return ToString2(std::span(user->PassiveData).first(4)); };
    // The 0 and the second 5 are skipped, since a passive is stored once.
    AddPassive(*user, std::array<_PASSIVE_DATA, 4>{{{5}, {0}, {6}, {5}}});
    EXPECT_EQ(passives(), "5 6 0 0 ");
    // Written directly, because AddPassive wouldn't store a second 5.
    user->PassiveData[3] = {5};
    DelPassive(*user, std::array<_PASSIVE_DATA, 2>{{{5}, {0}}});
    EXPECT_EQ(passives(), "0 6 0 5 ") << "only the first";
    // New passives fill the gaps from the front, here places 0 and 2, and the 5 behind them stays
    // where it is.
    AddPassive(*user, std::array<_PASSIVE_DATA, 2>{{{7}, {8}}});
    EXPECT_EQ(passives(), "7 6 8 5 ");
}

TEST_F(Growth, UpdatesAndEvolvesTreasures)
{
    makeAndOpen("[tb_mobile_gibo]\ndwID | dwLevel_Ab_id | dwEnchant_Ab_id | dwSkill_id\n306 | 31 | 32 | 33\n");
    TreasureSlots received;
    // A treasure is looked up by the base of its hundred, so 300 finds 305. The entry 401 carries
    // nothing but an ID and isn't found by 400.
    received[1] = {.nID = 305, .nEnchant = 4, .nLevel = 2, .nEnable = 1, .nEnchantAbility = 9};
    received[1].StoneData[3].nItemID = 70;
    received[2] = {.nID = 401};
    Update(user->GiboData, received);
    const auto held = GetGiboData(user->GiboData, 300);
    ASSERT_TRUE(held);
    EXPECT_EQ(GetEnable(user->GiboData), held);
    EXPECT_EQ(GetGiboData(user->GiboData, 400), nullptr) << "not owned";

    auto next = NextEvolution(*held);
    // The next stage starts again at level 1 without enchantment and takes its abilities from row
    // 306, but the stone 70 stays in its socket.
    EXPECT_EQ(ToString2(*next), "ID:306,Enchant:0,Exp:0,Level:1,Enable:0,LevelAb:31,EnchantAb:32,SkillAb:33,"
                                "Stone:0 0 0 70 ");
    // There is no row 307, so 306 is the last stage.
    EXPECT_EQ(NextEvolution(*next), nullptr);
    received[1] = *next;
    Update(user->GiboData, received);
    // The update must reach the pointer taken before the evolution.
    EXPECT_EQ(held->nID, 306) << "the evolved treasure is another object";
    held->nID = 305;
    // A treasure that has no enchant ability yet doesn't get one by evolving, although row 306
    // offers 32.
    held->nEnchantAbility = 0;
    EXPECT_EQ(NextEvolution(*held)->nEnchantAbility, 0);
}

TEST_F(Growth, FindsMembersOfAMentorGroup)
{
    using enum eSAJEMEMBERSTATE;
    std::array<_SAJE_MEMBER, 5> members;
    // The invited player 11 belongs to the group's count of 4, but not to the two disciples. The
    // last entry stands for an unused place.
    const std::tuple<uint32_t, uint32_t, eSAJEMEMBERSTATE> data[] = {{5, 10, SAJEMEMBERSTATE_JEJA},
                                                                     {5, 11, SAJEMEMBERSTATE_INVITE},
                                                                     {5, 12, SAJEMEMBERSTATE_MASTER},
                                                                     {5, 13, SAJEMEMBERSTATE_JEJA},
                                                                     {0, 0, SAJEMEMBERSTATE_NONE}};
    for (size_t i = 0; i < members.size(); ++i)
        std::tie(members[i].SajeData.dwSajeID, members[i].SajeData.dwPlayerID, members[i].SajeData.eMemberState) =
            data[i];

    EXPECT_EQ(GetCount(members), 4);
    EXPECT_EQ(GetJejaCount(members), 2);
    EXPECT_EQ(GetMaster(members), &members[2]);
    EXPECT_TRUE(IsSabuSaje(members, 13));
    EXPECT_FALSE(IsSabuSaje(members, 11));
    EXPECT_FALSE(IsSabuSaje(members, 99));
    EXPECT_TRUE(IsInvite(members[1]));
    EXPECT_FALSE(IsInvite(members[4])) << "in no group";
    EXPECT_TRUE(IsInvite(members));

    std::string told;
    // Makes a callback for one role. `told` is shared between both callbacks, so the text also
    // records their order.
    const auto tell = [&](const char* role) {
        return [&told, role](int32_t position, const _SAJE_MEMBER& member) {
            told += role + std::to_string(position) + ":" + std::to_string(member.SajeData.dwPlayerID) + " ";
        };
    };
    GetMember(members, tell("teacher"), tell("disciple"));
    // The master has position 0 and disciples are numbered from 1 in the order of the list. The
    // invited player is left out and takes no number.
    EXPECT_EQ(told, "teacher0:12 disciple1:10 disciple2:13 ");
}
