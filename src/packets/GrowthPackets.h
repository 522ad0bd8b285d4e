/*
 * Declares one sending method per request. Each returns void and takes a listener typed on the
 * response packet as its first argument, so the outcome reaches the caller through that listener
 * and not through the call itself. Some methods also accept a DebugListener typed on the request
 * packet, which defaults to an empty one and can be left out. The virtual base lets a class that
 * combines several such groups share a single PacketDispatcher. Writing struct inside the template
 * arguments declares the packet types on the spot, so the header needs no packet definitions, but
 * code that reads a reply does.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of character growth, such as pets, collection books, stars, titles, achievements and treasures (gibo).
class GrowthPackets : public virtual PacketDispatcher
{
public:
    void Send_ReqMonsterBookRegist(const PacketListener<struct _PACKET_RESPONSE_MONSTER_BOOK_REGIST>& action,
                                   int32_t nMonsterBookID);
    void Send_ReqMonsterBookOpen(const PacketListener<struct _PACKET_RESPONSE_MONSTER_BOOK_OPEN>& action);
    // Both values are int32_t, so a swapped pair still compiles: (2, 5) means category 2 and index
    // 5, while (5, 2) asks for another reward.
    void Send_ReqMonsterBookReward(const PacketListener<struct _PACKET_RESPONSE_MONSTER_BOOK_REWARD>& action,
                                   int32_t nAreaCategory, int32_t nRewardIndex);
    // Registration takes nSerial, whereas the equip and summon requests take nPetID. Both are
    // int32_t, so the compiler can't catch one passed for the other.
    void Send_ReqPetRegist(const PacketListener<struct _PACKET_RESPONSE_PET_REGIST>& action, int32_t nSerial);
    void Send_ReqPetEquip(const PacketListener<struct _PACKET_RESPONSE_PET_EQUIP>& action, int32_t nPetID,
                          int32_t nPreset);
    // Removal names the preset as well as the pet, just as equipping does, so the caller has to
    // remember which preset it used.
    void Send_ReqPetUnEquip(const PacketListener<struct _PACKET_RESPONSE_PET_UNEQUIP>& action, int32_t nPetID,
                            int32_t nPreset);
    void Send_ReqPetSummon(const PacketListener<struct _PACKET_RESPONSE_PET_SUMMON>& action, int32_t nPetID);
    void Send_ReqPetDeSummon(const PacketListener<struct _PACKET_RESPONSE_PET_DESUMMON>& action, int32_t nPetID);
    // This is the one adventure request that carries the pets and the time type. The span doesn't
    // own its IDs, so the caller's storage must stay alive for at least the whole call.
    void Send_PetAdventureRegist(const PacketListener<struct _PACKET_RESPONSE_PET_ADVENTURE_REGIST>& action,
                                 int32_t nAdventureAreaID, eADVENTURE_TYPE eTimeType,
                                 std::span<const int32_t> nRegistPetID);
    // From here on an adventure is addressed by nAdventureAreaID alone. Result, reward and cancel
    // requests must therefore reuse the area ID given at registration.
    void Send_PetAdventureResult(const PacketListener<struct _PACKET_RESPONSE_PET_ADVENTURE_RESULT>& action,
                                 int32_t nAdventureAreaID);
    void Send_PetAdventureReward(const PacketListener<struct _PACKET_RESPONSE_PET_ADVENTURE_REWARD>& action,
                                 int32_t nAdventureAreaID);
    void Send_PetAdventureCancle(const PacketListener<struct _PACKET_RESPONSE_PET_ADVENTURE_CANCLE>& action,
                                 int32_t nAdventureAreaID);
    void Send_PetAdventureOpen(const PacketListener<struct _PACKET_RESPONSE_PET_ADVENTURE_OPEN>& action);
    void Send_ReqPetItemEquip(const PacketListener<struct _PACKET_RESPONSE_PET_ITEM_EQUIP>& action, int32_t nPetID,
                              int32_t nSerial, ePETEQUIPSLOT ePetequipSlot,
                              const DebugListener<struct _PACKET_REQUEST_PET_ITEM_EQUIP>& actionDebug = {});
    // Unequipping still needs the item serial together with the slot; neither can be omitted. The
    // enum type guards the slot argument, but nPetID and nSerial can be swapped unnoticed.
    void Send_ReqPetItemUnequip(const PacketListener<struct _PACKET_RESPONSE_PET_ITEM_UNEQUIP>& action, int32_t nPetID,
                                int32_t nSerial, ePETEQUIPSLOT ePetequipSlot,
                                const DebugListener<struct _PACKET_REQUEST_PET_ITEM_UNEQUIP>& actionDebug = {});
    void Send_ReqGradeUp(const PacketListener<struct _PACKET_RESPONSE_GRADE_UP>& action,
                         std::span<const int32_t> nNeedItemSerial);
    void Send_ReqAchiveReward(const PacketListener<struct _PACKET_RESPONSE_ACHIEVE_REWARD>& action, int32_t nAchieveID);
    void Send_ReqAchieveDaily(const PacketListener<struct _PACKET_RESPONSE_ACHIEVE_DAILY>& action);
    void Send_ReqStarLevelUp(const PacketListener<struct _PACKET_RESPONSE_STAR_LEVEL_UP>& action, int32_t nStarID);
    void Send_ReqStarOpen(const PacketListener<struct _PACKET_RESPONSE_STAR_OPEN>& action);
    void Send_ReqTitleInfo(const PacketListener<struct _PACKET_RESPONSE_TITLE_INFO>& action);
    void Send_ReqTitleSelect(const PacketListener<struct _PACKET_RESPONSE_TITLE_SELECT>& action, int32_t nTitleID);
    void Send_ReqTitleLearn(const PacketListener<struct _PACKET_RESPONSE_TITLE_LEARN>& action, int32_t nTitleID);
    void Send_ReqEquipBookReward(const PacketListener<struct _PACKET_RESPONSE_EQUIP_BOOK_REWARD>& action,
                                 int32_t nEquipBookID);
    void Send_ReqEquipBookInfo(const PacketListener<struct _PACKET_RESPONSE_EQUIP_BOOK_INFO>& action);
    void Send_ReqClothBookRegist(const PacketListener<struct _PACKET_RESPONSE_CLOTH_BOOK_REGIST>& action,
                                 int32_t nSerial);
    // Two pairs share a type here: serial with count, and name colour with line colour. Check the
    // order at each call, since a swap within either pair compiles.
    void Send_ReqNicknameColorChange(const PacketListener<struct _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE>& action,
                                     int32_t nItemSerial, int32_t nCount, std::string_view szNickNameColor,
                                     std::string_view szNickNameLineColor);
    void Send_ReqGiboLevelUp(const PacketListener<struct _PACKET_RESPONSE_GIBO_LEVEL_UP>& action, int32_t nGiboID,
                             std::span<const int32_t> nNeedItemSerial,
                             const DebugListener<struct _PACKET_REQUEST_GIBO_LEVEL_UP>& actionDebug = {});
    // The three item serials have fixed roles by position and no defaults, so a caller must supply
    // all of them on every call.
    void Send_ReqGiboEnchnat(const PacketListener<struct _PACKET_RESPONSE_GIBO_ENCHNAT>& action, int32_t nGiboID,
                             int32_t nNeedItemSerial, int32_t nDefenseItemSerial, int32_t nLuckyItemSerial,
                             const DebugListener<struct _PACKET_REQUEST_GIBO_ENCHNAT>& actionDebug = {});
    // Inserting identifies the stone by its serial and names the target slot separately.
    void Send_ReqGiboStoneSlotIn(const PacketListener<struct _PACKET_RESPONSE_GIBO_STONE_SLOT_IN>& action,
                                 int32_t nGiboID, int32_t nStoneSerial, int32_t nSlot,
                                 const DebugListener<struct _PACKET_REQUEST_GIBO_STONE_SLOT_IN>& actionDebug = {});
    // Once a stone is in place it is addressed by gibo and slot, so no serial is passed here or
    // when levelling it up.
    void Send_ReqGiboStoneSlotOut(const PacketListener<struct _PACKET_RESPONSE_GIBO_STONE_SLOT_OUT>& action,
                                  int32_t nGiboID, int32_t nStoneSlot,
                                  const DebugListener<struct _PACKET_REQUEST_GIBO_STONE_SLOT_OUT>& actionDebug = {});
    // The stone to raise comes from nGiboID and nStoneSlot; the span lists the serials of the
    // needed items, not of that stone.
    void Send_ReqGiboStoneLevelUp(const PacketListener<struct _PACKET_RESPONSE_GIBO_STONE_LEVEL_UP>& action,
                                  int32_t nGiboID, int32_t nStoneSlot, std::span<const int32_t> nNeedItemSerial,
                                  const DebugListener<struct _PACKET_REQUEST_GIBO_STONE_LEVEL_UP>& actionDebug = {});
    void Send_ReqGiboEvolution(const PacketListener<struct _PACKET_RESPONSE_GIBO_EVOLUTION>& action, int32_t nGiboID,
                               std::span<const int32_t> nNeedItemSerial,
                               const DebugListener<struct _PACKET_REQUEST_GIBO_EVOLUTION>& actionDebug = {});
    void Send_ReqGiboInfo(const PacketListener<struct _PACKET_RESPONSE_GIBO_INFO>& action,
                          const DebugListener<struct _PACKET_REQUEST_GIBO_INFO>& actionDebug = {});
    // Enabling and disabling are separate requests with separate response types, so a listener
    // written for one can't be passed to the other.
    void Send_ReqGiboEnable(const PacketListener<struct _PACKET_RESPONSE_GIBO_ENABLE>& action, int32_t nGiboID,
                            const DebugListener<struct _PACKET_REQUEST_GIBO_ENABLE>& actionDebug = {});
    void Send_ReqGiboDisable(const PacketListener<struct _PACKET_RESPONSE_GIBO_DISABLE>& action, int32_t nGiboID,
                             const DebugListener<struct _PACKET_REQUEST_GIBO_DISABLE>& actionDebug = {});
    void Send_ReqGiboOpen(const PacketListener<struct _PACKET_RESPONSE_GIBO_OPEN>& action);
    // Here a single request covers both directions, with nActive carrying the wanted state as an
    // int32_t. It follows nSerial, which has the same type, so their order matters.
    void Send_ReqGiboExpStoneActiveChange(
        const PacketListener<struct _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE>& action, int32_t nSerial,
        int32_t nActive, const DebugListener<struct _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE>& actionDebug = {});
    void Send_ReqGiboExpStoneActiveInfo(
        const PacketListener<struct _PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO>& action,
        const DebugListener<struct _PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO>& actionDebug = {});
};
