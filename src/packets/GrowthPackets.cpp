/*
 * Builds the requests for character progress, such as books, pets, titles, achievements and gibo,
 * and passes each with its reply listener to the dispatcher. Most methods copy their arguments
 * straight into one packet; lists go through arrayOf(), and the pet item requests add a preset
 * looked up in the local user data. Nothing is returned or stored here, so callers continue in
 * `action`. Some methods also forward a debug listener, which is typed by the request instead of
 * the reply.
 */
#include "packets/GrowthPackets.h"

#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Treasures.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "player/Presets.h"
#include "player/User.h"

void GrowthPackets::Send_ReqMonsterBookRegist(const PacketListener<_PACKET_RESPONSE_MONSTER_BOOK_REGIST>& action,
                                              int32_t nMonsterBookID)
{
    request(_PACKET_REQUEST_MONSTER_BOOK_REGIST{.nMonsterBookID = nMonsterBookID}, action);
}

void GrowthPackets::Send_ReqMonsterBookOpen(const PacketListener<_PACKET_RESPONSE_MONSTER_BOOK_OPEN>& action)
{
    request(_PACKET_REQUEST_MONSTER_BOOK_OPEN{}, action);
}

// A reward is addressed by two numbers, the area category and the index of the reward. Both are
// integers of the same type, so a swap by the caller compiles.
void GrowthPackets::Send_ReqMonsterBookReward(const PacketListener<_PACKET_RESPONSE_MONSTER_BOOK_REWARD>& action,
                                              int32_t nAreaCategory, int32_t nRewardIndex)
{
    request(_PACKET_REQUEST_MONSTER_BOOK_REWARD{.nAreaCategory = nAreaCategory, .nRewardIndex = nRewardIndex}, action);
}

// Registers by item serial, whereas the pet requests for equipping and summoning identify the pet
// by `nPetID`. The two numbers are not interchangeable.
void GrowthPackets::Send_ReqPetRegist(const PacketListener<_PACKET_RESPONSE_PET_REGIST>& action, int32_t nSerial)
{
    request(_PACKET_REQUEST_PET_REGIST{.nSerial = nSerial}, action);
}

// The caller chooses the preset here. Send_ReqPetItemEquip(), in contrast, works it out from the
// pet.
void GrowthPackets::Send_ReqPetEquip(const PacketListener<_PACKET_RESPONSE_PET_EQUIP>& action, int32_t nPetID,
                                     int32_t nPreset)
{
    request(_PACKET_REQUEST_PET_EQUIP{.nPetID = nPetID, .nPreset = nPreset}, action);
}

void GrowthPackets::Send_ReqPetUnEquip(const PacketListener<_PACKET_RESPONSE_PET_UNEQUIP>& action, int32_t nPetID,
                                       int32_t nPreset)
{
    request(_PACKET_REQUEST_PET_UNEQUIP{.nPetID = nPetID, .nPreset = nPreset}, action);
}

void GrowthPackets::Send_ReqPetSummon(const PacketListener<_PACKET_RESPONSE_PET_SUMMON>& action, int32_t nPetID)
{
    request(_PACKET_REQUEST_PET_SUMMON{.nPetID = nPetID}, action);
}

// Summoning and its reversal are separate packets with separate reply types, so a listener for one
// cannot be passed to the other without conversion.
void GrowthPackets::Send_ReqPetDeSummon(const PacketListener<_PACKET_RESPONSE_PET_DESUMMON>& action, int32_t nPetID)
{
    request(_PACKET_REQUEST_PET_DESUMMON{.nPetID = nPetID}, action);
}

// Starts with an area, a time type and a list of pets. The requests for the result, the reward and
// the cancellation carry only the area ID, so callers must keep that ID to refer to the adventure
// later.
void GrowthPackets::Send_PetAdventureRegist(const PacketListener<_PACKET_RESPONSE_PET_ADVENTURE_REGIST>& action,
                                            int32_t nAdventureAreaID, eADVENTURE_TYPE eTimeType,
                                            std::span<const int32_t> nRegistPetID)
{
    // arrayOf() converts the pet list to the packet's array field; the span itself only refers to
    // the caller's memory, which must remain valid during the call.
    request(_PACKET_REQUEST_PET_ADVENTURE_REGIST{.nAdventureAreaID = nAdventureAreaID,
                                                 .eTimeType = eTimeType,
                                                 .nRegistPetID = arrayOf(nRegistPetID)},
            action);
}

void GrowthPackets::Send_PetAdventureResult(const PacketListener<_PACKET_RESPONSE_PET_ADVENTURE_RESULT>& action,
                                            int32_t nAdventureAreaID)
{
    request(_PACKET_REQUEST_PET_ADVENTURE_RESULT{.nAdventureAreaID = nAdventureAreaID}, action);
}

void GrowthPackets::Send_PetAdventureReward(const PacketListener<_PACKET_RESPONSE_PET_ADVENTURE_REWARD>& action,
                                            int32_t nAdventureAreaID)
{
    request(_PACKET_REQUEST_PET_ADVENTURE_REWARD{.nAdventureAreaID = nAdventureAreaID}, action);
}

void GrowthPackets::Send_PetAdventureCancle(const PacketListener<_PACKET_RESPONSE_PET_ADVENTURE_CANCLE>& action,
                                            int32_t nAdventureAreaID)
{
    request(_PACKET_REQUEST_PET_ADVENTURE_CANCLE{.nAdventureAreaID = nAdventureAreaID}, action);
}

// Takes no area ID, unlike the other adventure requests.
void GrowthPackets::Send_PetAdventureOpen(const PacketListener<_PACKET_RESPONSE_PET_ADVENTURE_OPEN>& action)
{
    request(_PACKET_REQUEST_PET_ADVENTURE_OPEN{}, action);
}

// Equips an item, given by its serial, in a slot of a pet. The preset is not a parameter: it is
// derived from the pet, so a caller that wants another preset cannot choose it here.
void GrowthPackets::Send_ReqPetItemEquip(const PacketListener<_PACKET_RESPONSE_PET_ITEM_EQUIP>& action, int32_t nPetID,
                                         int32_t nSerial, ePETEQUIPSLOT ePetequipSlot,
                                         const DebugListener<_PACKET_REQUEST_PET_ITEM_EQUIP>& actionDebug)
{
    // GetDeckIndex() runs before the request is sent, so the packet holds the preset according to
    // the local user data at that moment. For example, if it returns 2 for pet 105, the packet has
    // `nPetID` 105 and `nEquipPreset` 2. A later change of the user data does not affect a request
    // already built.
    request(_PACKET_REQUEST_PET_ITEM_EQUIP{.nPetID = nPetID,
                                           .nSerial = nSerial,
                                           .nEquipPreset = GetDeckIndex(user(), nPetID),
                                           .ePetequipSlot = ePetequipSlot},
            action, actionDebug);
}

void GrowthPackets::Send_ReqPetItemUnequip(const PacketListener<_PACKET_RESPONSE_PET_ITEM_UNEQUIP>& action,
                                           int32_t nPetID, int32_t nSerial, ePETEQUIPSLOT ePetequipSlot,
                                           const DebugListener<_PACKET_REQUEST_PET_ITEM_UNEQUIP>& actionDebug)
{
    // Looks up the preset in the same way as Send_ReqPetItemEquip(). Keep both lookups alike, so
    // that for unchanged user data the two requests refer to the same preset.
    request(_PACKET_REQUEST_PET_ITEM_UNEQUIP{.nPetID = nPetID,
                                             .nSerial = nSerial,
                                             .nEquipPreset = GetDeckIndex(user(), nPetID),
                                             .ePetequipSlot = ePetequipSlot},
            action, actionDebug);
}

// Sends only the serials of the items to use; the packet gets no target or grade from here.
void GrowthPackets::Send_ReqGradeUp(const PacketListener<_PACKET_RESPONSE_GRADE_UP>& action,
                                    std::span<const int32_t> nNeedItemSerial)
{
    request(_PACKET_REQUEST_GRADE_UP{.nNeedItemSerial = arrayOf(nNeedItemSerial)}, action);
}

void GrowthPackets::Send_ReqAchiveReward(const PacketListener<_PACKET_RESPONSE_ACHIEVE_REWARD>& action,
                                         int32_t nAchieveID)
{
    // This is the one request in these methods that goes through requestAndStay() instead of
    // request(). Keep the difference when you bring the methods into line, because the two calls
    // need not treat the request alike.
    requestAndStay(_PACKET_REQUEST_ACHIEVE_REWARD{.nAchieveID = nAchieveID}, action);
}

void GrowthPackets::Send_ReqAchieveDaily(const PacketListener<_PACKET_RESPONSE_ACHIEVE_DAILY>& action)
{
    request(_PACKET_REQUEST_ACHIEVE_DAILY{}, action);
}

void GrowthPackets::Send_ReqStarLevelUp(const PacketListener<_PACKET_RESPONSE_STAR_LEVEL_UP>& action, int32_t nStarID)
{
    request(_PACKET_REQUEST_STAR_LEVEL_UP{.nStarID = nStarID}, action);
}

void GrowthPackets::Send_ReqStarOpen(const PacketListener<_PACKET_RESPONSE_STAR_OPEN>& action)
{
    request(_PACKET_REQUEST_STAR_OPEN{}, action);
}

void GrowthPackets::Send_ReqTitleInfo(const PacketListener<_PACKET_RESPONSE_TITLE_INFO>& action)
{
    request(_PACKET_REQUEST_TITLE_INFO{}, action);
}

// Selecting and learning a title are different requests, though both take just a title ID. The
// distinct reply types keep their listeners apart.
void GrowthPackets::Send_ReqTitleSelect(const PacketListener<_PACKET_RESPONSE_TITLE_SELECT>& action, int32_t nTitleID)
{
    request(_PACKET_REQUEST_TITLE_SELECT{.nTitleID = nTitleID}, action);
}

void GrowthPackets::Send_ReqTitleLearn(const PacketListener<_PACKET_RESPONSE_TITLE_LEARN>& action, int32_t nTitleID)
{
    request(_PACKET_REQUEST_TITLE_LEARN{.nTitleID = nTitleID}, action);
}

// Expects the ID of a book entry, while Send_ReqClothBookRegist() expects the serial of an item.
void GrowthPackets::Send_ReqEquipBookReward(const PacketListener<_PACKET_RESPONSE_EQUIP_BOOK_REWARD>& action,
                                            int32_t nEquipBookID)
{
    request(_PACKET_REQUEST_EQUIP_BOOK_REWARD{.nEquipBookID = nEquipBookID}, action);
}

void GrowthPackets::Send_ReqEquipBookInfo(const PacketListener<_PACKET_RESPONSE_EQUIP_BOOK_INFO>& action)
{
    request(_PACKET_REQUEST_EQUIP_BOOK_INFO{}, action);
}

void GrowthPackets::Send_ReqClothBookRegist(const PacketListener<_PACKET_RESPONSE_CLOTH_BOOK_REGIST>& action,
                                            int32_t nSerial)
{
    request(_PACKET_REQUEST_CLOTH_BOOK_REGIST{.nSerial = nSerial}, action);
}

// Both colors are passed on as text, without parsing or checking the format. The string views own
// nothing, so the caller's strings must live at least until this call returns. The nickname color
// comes first, then the line color; a swap would compile.
void GrowthPackets::Send_ReqNicknameColorChange(const PacketListener<_PACKET_RESPONSE_NICKNAME_COLOR_CHANGE>& action,
                                                int32_t nItemSerial, int32_t nCount, std::string_view szNickNameColor,
                                                std::string_view szNickNameLineColor)
{
    request(_PACKET_REQUEST_NICKNAME_COLOR_CHANGE{.nItemSerial = nItemSerial,
                                                  .nCount = nCount,
                                                  .szNickNameColor = szNickNameColor,
                                                  .szNickNameLineColor = szNickNameLineColor},
            action);
}

// Takes a list of item serials, as do the requests for evolution and for the level of a stone.
// Send_ReqGiboEnchnat() differs: it takes one serial for each role.
void GrowthPackets::Send_ReqGiboLevelUp(const PacketListener<_PACKET_RESPONSE_GIBO_LEVEL_UP>& action, int32_t nGiboID,
                                        std::span<const int32_t> nNeedItemSerial,
                                        const DebugListener<_PACKET_REQUEST_GIBO_LEVEL_UP>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_LEVEL_UP{.nGiboID = nGiboID, .nNeedItemSerial = arrayOf(nNeedItemSerial)}, action,
            actionDebug);
}

void GrowthPackets::Send_ReqGiboEnchnat(const PacketListener<_PACKET_RESPONSE_GIBO_ENCHNAT>& action, int32_t nGiboID,
                                        int32_t nNeedItemSerial, int32_t nDefenseItemSerial, int32_t nLuckyItemSerial,
                                        const DebugListener<_PACKET_REQUEST_GIBO_ENCHNAT>& actionDebug)
{
    // The four values all have the same type, so their roles depend on the argument order alone.
    // Naming the fields here ties each argument to its role: the arguments 7, 501, 502 and 503
    // become gibo 7, needed item 501, defense item 502 and lucky item 503.
    request(_PACKET_REQUEST_GIBO_ENCHNAT{.nGiboID = nGiboID,
                                         .nNeedItemSerial = nNeedItemSerial,
                                         .nDefenseItemSerial = nDefenseItemSerial,
                                         .nLuckyItemSerial = nLuckyItemSerial},
            action, actionDebug);
}

// Identifies the stone by its serial and names the slot it goes into. Once it is in a slot, the
// requests for removal and level-up refer to it by gibo and slot instead.
void GrowthPackets::Send_ReqGiboStoneSlotIn(const PacketListener<_PACKET_RESPONSE_GIBO_STONE_SLOT_IN>& action,
                                            int32_t nGiboID, int32_t nStoneSerial, int32_t nSlot,
                                            const DebugListener<_PACKET_REQUEST_GIBO_STONE_SLOT_IN>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_STONE_SLOT_IN{.nGiboID = nGiboID, .nStoneSerial = nStoneSerial, .nSlot = nSlot},
            action, actionDebug);
}

void GrowthPackets::Send_ReqGiboStoneSlotOut(const PacketListener<_PACKET_RESPONSE_GIBO_STONE_SLOT_OUT>& action,
                                             int32_t nGiboID, int32_t nStoneSlot,
                                             const DebugListener<_PACKET_REQUEST_GIBO_STONE_SLOT_OUT>& actionDebug)
{
    // `nStoneSlot` stands before `nGiboID`, the reverse of the parameters, because designated
    // initializers must follow the declaration order of the packet. The names keep the values
    // right: the arguments 7 and 2 send gibo 7 and slot 2.
    request(_PACKET_REQUEST_GIBO_STONE_SLOT_OUT{.nStoneSlot = nStoneSlot, .nGiboID = nGiboID}, action, actionDebug);
}

// Mixes two kinds of numbers: the stone to improve is given by gibo and slot, the items to use by
// their serials.
void GrowthPackets::Send_ReqGiboStoneLevelUp(const PacketListener<_PACKET_RESPONSE_GIBO_STONE_LEVEL_UP>& action,
                                             int32_t nGiboID, int32_t nStoneSlot,
                                             std::span<const int32_t> nNeedItemSerial,
                                             const DebugListener<_PACKET_REQUEST_GIBO_STONE_LEVEL_UP>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_STONE_LEVEL_UP{.nGiboID = nGiboID,
                                                .nStoneSlot = nStoneSlot,
                                                .nNeedItemSerial = arrayOf(nNeedItemSerial)},
            action, actionDebug);
}

void GrowthPackets::Send_ReqGiboEvolution(const PacketListener<_PACKET_RESPONSE_GIBO_EVOLUTION>& action,
                                          int32_t nGiboID, std::span<const int32_t> nNeedItemSerial,
                                          const DebugListener<_PACKET_REQUEST_GIBO_EVOLUTION>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_EVOLUTION{.nGiboID = nGiboID, .nNeedItemSerial = arrayOf(nNeedItemSerial)}, action,
            actionDebug);
}

// The request has no fields to fill, yet it still accepts a debug listener for its packet type.
void GrowthPackets::Send_ReqGiboInfo(const PacketListener<_PACKET_RESPONSE_GIBO_INFO>& action,
                                     const DebugListener<_PACKET_REQUEST_GIBO_INFO>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_INFO{}, action, actionDebug);
}

void GrowthPackets::Send_ReqGiboEnable(const PacketListener<_PACKET_RESPONSE_GIBO_ENABLE>& action, int32_t nGiboID,
                                       const DebugListener<_PACKET_REQUEST_GIBO_ENABLE>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_ENABLE{.nGiboID = nGiboID}, action, actionDebug);
}

// Enabling and disabling use two packets, each naming just the gibo. Contrast
// Send_ReqGiboExpStoneActiveChange(), where a single packet covers the change and `nActive`
// carries the wanted state.
void GrowthPackets::Send_ReqGiboDisable(const PacketListener<_PACKET_RESPONSE_GIBO_DISABLE>& action, int32_t nGiboID,
                                        const DebugListener<_PACKET_REQUEST_GIBO_DISABLE>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_DISABLE{.nGiboID = nGiboID}, action, actionDebug);
}

// The only gibo request here without a debug listener, so it uses the shorter form of request().
void GrowthPackets::Send_ReqGiboOpen(const PacketListener<_PACKET_RESPONSE_GIBO_OPEN>& action)
{
    request(_PACKET_REQUEST_GIBO_OPEN{}, action);
}

// Refers to the stone by its serial, not by gibo and slot. `nActive` is passed on as an integer,
// without being reduced to 0 or 1.
void GrowthPackets::Send_ReqGiboExpStoneActiveChange(
    const PacketListener<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_CHANGE>& action, int32_t nSerial, int32_t nActive,
    const DebugListener<_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_CHANGE{.nSerial = nSerial, .nActive = nActive}, action, actionDebug);
}

// Asks without naming a stone, so the caller cannot limit the query to a serial as in the change
// request above.
void GrowthPackets::Send_ReqGiboExpStoneActiveInfo(
    const PacketListener<_PACKET_RESPONSE_GIBO_EXP_STONE_ACTIVE_INFO>& action,
    const DebugListener<_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO>& actionDebug)
{
    request(_PACKET_REQUEST_GIBO_EXP_STONE_ACTIVE_INFO{}, action, actionDebug);
}
