/*
 * Defines _USER_DATA, the complete state of a player, and the smaller records it is made of.
 * Possessions such as items, pets and effects sit in fixed collections in _USER_DATA, while
 * presets in DeckData refer to items and effects by serial, so the collections hold the values and
 * the presets only select from them. Other headers reuse some of the parts: _CREATURE_PC embeds
 * _PET_DATA, and _PARTY_ARENA embeds _ARENA_DATA. Collections have fixed lengths that count
 * towards the encoded size, so raising a limit changes the format.
 */
#pragma once

// The user record: the player's account and character, and their parts.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/Slots.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

/// A preset of equipment, skills and pets.
struct _DECK_DATA
{
    FixedUserText<1024> szName;
    // Each value matches the nSerial of an _ITEM_DATA. An existing item has a serial above 0, so
    // the default 0 selects nothing.
    std::array<int32_t, +eEQUIPSLOT::TOTAL_EQUIPSLOT> nEquipItem{};        // serials
    std::array<int32_t, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> nEquipCostume{}; // serials
    // Uses the same slot index as nEquipCostume, and _CREATURE_PC has an array of the same type
    // and length for the character in the zone.
    std::array<int32_t, +eCOSTUMESLOT::TOTAL_COSTUMESLOT> nHideCostume{};  // flags
    // The length 5 is written out here and in nAutoSkill, not taken from an enum, so a change to
    // one does not change the other.
    std::array<int32_t, 5> nEquipSkill{};
    std::array<int32_t, 5> nAutoSkill{};
    // Unlike items and effects, _PET_DATA has no serial of its own, only nPetID.
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nEquipPet{};
    std::array<int32_t, +eEFFECTSLOT::TOTAL_EFFECTSLOT> nEquipEffect{}; // serials
    std::array<int32_t, +eCOUPLEEQUIPSLOT::TOTAL_COUPLEEQUIPSLOT> nEquipCouple{};

    FIELDS(szName, nEquipItem, nEquipCostume, nHideCostume, nEquipSkill, nAutoSkill, nEquipPet, nEquipEffect,
           nEquipCouple)
};

// One quest can track up to five counters. Its size is 4 + 4 + 20 = 28 bytes, with the same shape
// as _EVENT_DATA but a different state enum.
struct _QUEST_DATA
{
    int32_t nQuestID = 0;
    eQUESTSTATE eQuestState{};
    std::array<int32_t, 5> nCount{};

    FIELDS(nQuestID, eQuestState, nCount)
};

struct _MONSTER_BOOK_DATA
{
    int32_t nMonsterID = 0;
    int32_t nLevel = 0;
    int32_t nCount = 0;

    FIELDS(nMonsterID, nLevel, nCount)
};

/// The collection book of an area's monsters.
struct _MONSTER_BOOK
{
    int32_t nAreaCategory = 0;
    // Ten reward states stand beside twenty monsters, so an index into MonsterBookData must not be
    // used here.
    std::array<eMONSTERBOOK_REWARD, 10> eReward{};
    std::array<_MONSTER_BOOK_DATA, 20> MonsterBookData;

    FIELDS(nAreaCategory, eReward, MonsterBookData)
};

struct _PET_DATA
{
    int32_t nPetID = 0;
    int32_t nLevel = 0;
    int32_t nCount = 0;
    ePET_STATE eState{};
    // Runs parallel to EquipPetItem, which holds the items themselves. Code that changes a slot
    // has to update both arrays, or the serial and the item no longer agree.
    std::array<int32_t, +ePETEQUIPSLOT::TOTAL_PETEQUIPSLOT> nEquipPetItem{}; // serials
    std::array<_ITEM_DATA, +ePETEQUIPSLOT::TOTAL_PETEQUIPSLOT> EquipPetItem;

    FIELDS(nPetID, nLevel, nCount, eState, nEquipPetItem, EquipPetItem)
};

/// The player's record of a dungeon, with counters such as clears and purchases of further entries.
struct _DUNGEON_DATA
{
    int32_t nDungeonID = 0;
    int32_t nClearTime = 0;
    int32_t nClearCount = 0;
    // This counter and nChargeCount02 are separate values; neither is a total of the other.
    int32_t nChargeCount = 0;
    int32_t nChargeCount02 = 0;
    int32_t nDamage = 0;

    FIELDS(nDungeonID, nClearTime, nClearCount, nChargeCount, nChargeCount02, nDamage)
};

struct _ATTEND_DATA
{
    int32_t nAttendID = 0;
    eATTENDSTATE eAttendState{};

    FIELDS(nAttendID, eAttendState)
};

// Has a single counter, where quests and events have five, so progress code cannot treat the three
// records alike.
struct _ACHIEVE_DATA
{
    int32_t nAchieveID = 0;
    eACHIEVESTATE eAchieveState{};
    int32_t nCount = 0;

    FIELDS(nAchieveID, eAchieveState, nCount)
};

// Kept apart from _QUEST_DATA in spite of the same shape, so that the compiler rejects a quest
// where an event is expected.
struct _EVENT_DATA
{
    int32_t nEventID = 0;
    eEVENTSTATE eEventState{};
    std::array<int32_t, 5> nCount{};

    FIELDS(nEventID, eEventState, nCount)
};

struct _STAR_PIECE
{
    int32_t nStarID = 0;
    int32_t nStarPieceLevel = 0;

    FIELDS(nStarID, nStarPieceLevel)
};

/// The player's levels in a constellation and its stars.
struct _STAR_SIGN
{
    int32_t nStarCategory = 0;
    int32_t nStarSignLevel = 0;
    // Ten stars of 8 bytes and the two integers above give 88 bytes. _USER_DATA holds 24 such
    // records, which makes room for 240 stars.
    std::array<_STAR_PIECE, 10> StarPiece;

    FIELDS(nStarCategory, nStarSignLevel, StarPiece)
};

/// State of the player's pet adventure in an area.
struct _PET_ADVENTURE_DATA
{
    int32_t nID = 0; // area id
    eADVENTURE_TYPE eType{};
    eADVENTURE_RESULT eResult{};
    // Room for four pets on one adventure; places that are not set stay 0.
    std::array<int32_t, 4> nPetID{};
    _DATETIME DateTime; // end of the adventure

    FIELDS(nID, eType, eResult, nPetID, DateTime)
};

// Wraps a single id. The struct adds no bytes to the encoding, so the 20 entries in _MUNPA_DATA
// take exactly 80 bytes.
struct _MUNPA_SKILL
{
    int32_t nSkillID = 0;

    FIELDS(nSkillID)
};

/// The player's guild, or the guild that the player has applied to.
struct _MUNPA_DATA
{
    uint32_t dwMunpaID = 0;
    FixedUserText<1024> szMunpaName;
    // Uses FixedText, while the name above is FixedUserText. Both take 1024 bytes, but they are
    // different types, as they are in _CREATURE_PC.
    FixedText<1024> szMark;
    int32_t nLevel = 0;
    int32_t nExp = 0;
    int32_t nPoint = 0;
    int32_t nGold = 0;
    int32_t nSerial = 0;
    _DATETIME RewardResetTime;
    // A fixed list without a count; an entry that was not set has nSkillID 0.
    std::array<_MUNPA_SKILL, 20> MunpaSkill;

    FIELDS(dwMunpaID, szMunpaName, szMark, nLevel, nExp, nPoint, nGold, nSerial, RewardResetTime, MunpaSkill)
};

/// The player's membership in a guild, or application to it.
struct _MUMPA_MEMBER_DATA
{
    eMUNPAGRADE eMunpaGrade{};
    int32_t nDonatePoint = 0;
    int32_t nDonateGold = 0;
    int32_t nRewardCount = 0;

    FIELDS(eMunpaGrade, nDonatePoint, nDonateGold, nRewardCount)
};

// Overlaps with _RANKING_DATA but cannot be copied as a block: it lacks level and experience, and
// it has a pet name of 1024 bytes in the middle. The other 32 members of four bytes bring it to
// 1152.
struct _HONOR_DATA
{
    int32_t nBattlepower = 0;
    int32_t nPhysicaloffence = 0;
    int32_t nPhysicaldefence = 0;
    int32_t nMagicaloffence = 0;
    int32_t nMagicaldefence = 0;
    int32_t nHealthpoint = 0;
    int32_t nManapoint = 0;
    int32_t nArenapoint = 0;
    int32_t nArenawin = 0;
    int32_t nArenacount = 0;
    int32_t nArenawinstraight = 0;
    int32_t nAchievementcount = 0;
    int32_t nAttendcount = 0;
    int32_t nCollectcount = 0;
    int32_t nQuestcount = 0;
    int32_t nMonthlycount = 0;
    int32_t nDungeoncount = 0;
    int32_t nEnchantcount = 0;
    int32_t nCombinecount = 0;
    int32_t nEvolutioncount = 0;
    int32_t nCombinationcount = 0;
    int32_t nMaxtradeprice = 0;
    int32_t nTradecount = 0;
    FixedText<1024> szPetName;
    int32_t nPetlevel = 0;
    int32_t nPetoffence = 0;
    int32_t nStarLevel = 0;
    // Differs from nMaxtradeprice above only in the case of two letters. They are two members with
    // their own places in the record, so setting one leaves the other unchanged, and a typing slip
    // still compiles.
    int32_t nMaxTradePrice = 0;
    // Likewise separate from nTradecount, which differs only in the case of one letter.
    int32_t nTradeCount = 0;
    int32_t nRaidFieldJoin = 0;
    int32_t nRaidFieldDamage = 0;
    int32_t nRaidWorldJoin = 0;
    int32_t nRaidWorldDamage = 0;

    FIELDS(nBattlepower, nPhysicaloffence, nPhysicaldefence, nMagicaloffence, nMagicaldefence, nHealthpoint, nManapoint,
           nArenapoint, nArenawin, nArenacount, nArenawinstraight, nAchievementcount, nAttendcount, nCollectcount,
           nQuestcount, nMonthlycount, nDungeoncount, nEnchantcount, nCombinecount, nEvolutioncount, nCombinationcount,
           nMaxtradeprice, nTradecount, szPetName, nPetlevel, nPetoffence, nStarLevel, nMaxTradePrice, nTradeCount,
           nRaidFieldJoin, nRaidFieldDamage, nRaidWorldJoin, nRaidWorldDamage)
};

struct _TITLE_DATA
{
    int32_t nTitleID = 0;
    eTITLE_STATE eTitleState{};

    FIELDS(nTitleID, eTitleState)
};

/// A player's results in an arena.
struct _ARENA_DATA
{
    int32_t nArenaID = 0;
    uint32_t nPlayerID = 0;
    FixedUserText<25> szNickName;
    int32_t nChallengeCount = 0;
    int32_t nRanking = 0;
    int32_t nAccumHonorPoint = 0;
    int32_t nCurrentRanking = 0;
    int32_t nWinCount = 0;
    int32_t nDailyHonorPoint = 0;
    float fArenaGrade = 0;
    int32_t nArenaLevel = 0;
    int32_t nJob = 0;
    // A float here but an integer in the ranking, honor and party records. A float holds whole
    // numbers exactly only up to 16777216, so larger values may be rounded when copied here.
    float fBattlepower = 0;
    int32_t nCheckReward = 0;
    int32_t nHonorGrade = 0;
    int32_t nPet = 0;
    int32_t nLeague = 0;
    int32_t nLoseCount = 0;
    int32_t nDrewCount = 0;
    int32_t nArenaType = 0;
    int32_t nPenaltyCount = 0;
    int32_t nKillCount = 0;
    int32_t nDieCount = 0;
    // Damage received precedes damage given here, while _ARENA_TEAM_LOG has them the other way
    // round. Both are integers, so a mix-up by position is not noticed by the compiler.
    int32_t nGetDamage = 0;
    int32_t nGiveDamage = 0;
    eGENDER eGender{};

    FIELDS(nArenaID, nPlayerID, szNickName, nChallengeCount, nRanking, nAccumHonorPoint, nCurrentRanking, nWinCount,
           nDailyHonorPoint, fArenaGrade, nArenaLevel, nJob, fBattlepower, nCheckReward, nHonorGrade, nPet, nLeague,
           nLoseCount, nDrewCount, nArenaType, nPenaltyCount, nKillCount, nDieCount, nGetDamage, nGiveDamage, eGender)
};

// The state at an index of eTakeState belongs to the item at the same index of nItemID.
// eRewardState exists once for the whole entry of four items.
struct _EQUIP_BOOK
{
    int32_t nID = 0;
    std::array<int32_t, 4> nItemID{};
    std::array<eEQUIP_BOOK_STATE, 4> eTakeState{};
    eEQUIP_BOOK_REWARD_STATE eRewardState{};

    FIELDS(nID, nItemID, eTakeState, eRewardState)
};

/// The guild manor.
struct _MUNPA_AGIT_DATA
{
    uint32_t nMunpaID = 0;
    int32_t nLevel = 0;
    int32_t nExp = 0;
    int32_t nOpen = 0;
    int32_t nOutSider = 0;
    int32_t nAlly = 0;
    // Three visitor counters are stored side by side. None is calculated from another, so code
    // that registers a visit has to update each one that applies.
    int32_t nVisitor_Now = 0;
    int32_t nVisitor_Today = 0;
    int32_t nVisitor_Total = 0;
    int32_t nQuestNpcID = 0;
    int32_t nFoodNpcID = 0;
    int32_t nPotionNpcID = 0;
    int32_t nBellLevel = 0;
    int32_t nFirePlace = 0;
    // Only the id of the aura is stored; _MUNPA_AGIT_FIRE_TYPE has the id together with the value
    // and the number of visitors.
    int32_t nFireAuraID = 0;
    int32_t nInitCnt = 0;
    _DATETIME FireDateTime;

    FIELDS(nMunpaID, nLevel, nExp, nOpen, nOutSider, nAlly, nVisitor_Now, nVisitor_Today, nVisitor_Total, nQuestNpcID,
           nFoodNpcID, nPotionNpcID, nBellLevel, nFirePlace, nFireAuraID, nInitCnt, FireDateTime)
};

// Identifies a player by nickname only. There is no player id, so an entry no longer matches a
// player who appears under another name.
struct _CHAT_BLOCK
{
    FixedUserText<25> szNickName;

    FIELDS(szNickName)
};

// Both reward arrays have 50 entries, so one index works for the normal and the premium reward.
// The size is 16 + 200 + 200 = 416 bytes.
struct _SEASON_PASS
{
    int32_t nID = 0;
    int32_t nPremium = 0;
    int32_t nRoyalBounty = 0;
    int32_t nRate = 0;
    std::array<int32_t, 50> nNormalReward{};
    std::array<int32_t, 50> nPremiumReward{};

    FIELDS(nID, nPremium, nRoyalBounty, nRate, nNormalReward, nPremiumReward)
};

/// The player's membership in a mentor group, or application to it.
struct _SAJE
{
    uint32_t dwSajeID = 0;
    int32_t nFeel = 0;
    int32_t nState = 0;
    int32_t nVisible = 0;
    int32_t nOption = 0;

    FIELDS(dwSajeID, nFeel, nState, nVisible, nOption)
};

// A small record of 12 bytes whose size matters because _USER_DATA holds 1000 of them.
struct _CLOTH_BOOK
{
    int32_t nID = 0;
    int32_t nLevel = 0;
    int32_t nCount = 0;

    FIELDS(nID, nLevel, nCount)
};

/// A treasure (gibo).
struct _GIBO_DATA
{
    int32_t nID = 0;
    int32_t nEnchant = 0;
    int32_t nExp = 0;
    int32_t nLevel = 0;
    int32_t nEnable = 0;
    int32_t nLevelAbility = 0;
    int32_t nEnchantAbility = 0;
    int32_t nSkillAbility = 0;
    // The same four stone records as in _ITEM_DATA, so code that handles the stones of an item can
    // work on these as well.
    std::array<_STONE_DATA, 4> StoneData;

    FIELDS(nID, nEnchant, nExp, nLevel, nEnable, nLevelAbility, nEnchantAbility, nSkillAbility, StoneData)
};

/// Record of the player's character, possessions and progress.
struct _USER_DATA
{
    uint32_t dwPlayerID = 0;
    FixedUserText<25> szNickName;
    ePERMISSION ePermission{};
    eSTATE eState{};
    eFACTION eFaction{};
    eCLASS eClass{};
    eGENDER eGender{};
    int32_t nHairStyle = 0;
    int32_t nHairColor = 0;
    int32_t nFaceStyle = 0;
    int32_t nVoiceStyle = 0;
    int32_t nClassify = 0;
    int32_t nSerial = 0;
    // Takes 64 bits, where nExp in the other records has 32. Keep sums in int64_t so that they do
    // not overflow before they are stored.
    int64_t llExp = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    // One int32_t for each of 1024 indexes, so the progress takes 4096 bytes; an index outside 0
    // to 1023 is invalid.
    std::array<int32_t, 1024> nTutorial{}; // not 0: completed
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};
    std::array<int32_t, +eBUYSLOT::TOTAL_BUYSLOT> nBuySlot{};
    // One integer for each pet slot. _CREATURE_PC has the same slots but with a complete _PET_DATA
    // in each.
    std::array<int32_t, +ePETSLOT::TOTAL_PETSLOT> nSummonPet{};
    // Valid values are 0 to 2, since DeckData has three entries. Check the range before using a
    // received value as an index; the same applies to nArenaDeckPreset.
    int32_t nDeckPreset = 0;      // current index in DeckData
    int32_t nArenaDeckPreset = 0; // index in DeckData for the arena
    std::array<_DECK_DATA, 3> DeckData;
    _POS Pos;
    _POS SavePos;
    // Slots gives a collection with a fixed capacity, here 250 items of 148 bytes. The capacity is
    // part of the format, just like the length of an array.
    Slots<_ITEM_DATA, 250> ItemData;    // inventory
    Slots<_ITEM_DATA, 250> StorageData; // storage
    std::array<_SKILL_DATA, 20> SkillData;
    std::array<_PASSIVE_DATA, 20> PassiveData;
    std::array<_QUEST_DATA, 109> QuestData;
    std::array<_MONSTER_BOOK, 50> MonsterBook;
    std::array<_DATETIME, +eDATETIME::TOTAL_DATETIME> DateTime;
    std::array<_AURA_DATA, 100> AuraData;
    // Each pet carries its equipment as whole items, so one more slot adds 1080 bytes, far more
    // than one more item.
    Slots<_PET_DATA, 30> PetData;
    Slots<_DUNGEON_DATA, 500> DungeonData;
    std::array<_ATTEND_DATA, 10> AttendData;
    std::array<_ACHIEVE_DATA, 200> AchieveData;
    std::array<_EVENT_DATA, 300> EventData;
    std::array<_STAR_SIGN, 24> StarSign;
    std::array<_PET_ADVENTURE_DATA, 30> PetAdventureData;
    // The guild and the player's place in it are separate records. Code for joining or leaving has
    // to update this one and MunpaMemberData together.
    _MUNPA_DATA MunpaData;
    _MUMPA_MEMBER_DATA MunpaMemberData;
    _HONOR_DATA HonorData;
    std::array<_TITLE_DATA, 150> TitleData;
    std::array<_ARENA_DATA, 6> ArenaData;
    std::array<_SHOP_DATA, 200> ShopData;
    _LUCKY_SHOP_DATA LuckyShop;
    std::array<_EQUIP_BOOK, 200> EquipBook;
    _MUNPA_AGIT_DATA AgitData;
    std::array<_SHOP_REWARD_DATA, 100> ShopRewardData;
    std::array<int32_t, +eDONATE_TYPE::TOTAL_DONATE_TYPE> nLimitDonate{};
    // Has the same type as the member of this name in _CREATURE_PC, so the two can be copied
    // directly. Six digits fit; a notation with eight does not.
    FixedText<7> szNickNameColor;     // RRGGBB
    FixedText<7> szNickNameLineColor; // colour of the outline
    std::array<_LIMIT_GACHA, 15> LimitGacha;
    std::array<_CHAT_BLOCK, 30> ChatBlock;
    std::array<int32_t, 100> nNextShopID{};
    // The serials in nEquipEffect of a preset refer to entries of this collection by their nSerial
    // and not by their position.
    std::array<_EFFECT_DATA, 400> Effect; // owned appearance effects
    std::array<int32_t, 21> nRoulette2{};
    _SEASON_PASS SeasonPass;
    _SAJE SajeData;
    // 1000 entries of 12 bytes take 12000 bytes, whether or not the player has collected anything.
    std::array<_CLOTH_BOOK, 1000> ClothBook;
    Slots<_GIBO_DATA, 8> GiboData;

    // A new member has to be added here as well as above. A member that is declared but not listed
    // does not become part of the encoded record, and a listed one changes the size of 205039
    // bytes asserted in Sizes.cpp.
    FIELDS(dwPlayerID, szNickName, ePermission, eState, eFaction, eClass, eGender, nHairStyle, nHairColor, nFaceStyle,
           nVoiceStyle, nClassify, nSerial, llExp, nPoint, fAbility, nTutorial, nQuestCount, nBuySlot, nSummonPet,
           nDeckPreset, nArenaDeckPreset, DeckData, Pos, SavePos, ItemData, StorageData, SkillData, PassiveData,
           QuestData, MonsterBook, DateTime, AuraData, PetData, DungeonData, AttendData, AchieveData, EventData,
           StarSign, PetAdventureData, MunpaData, MunpaMemberData, HonorData, TitleData, ArenaData, ShopData, LuckyShop,
           EquipBook, AgitData, ShopRewardData, nLimitDonate, szNickNameColor, szNickNameLineColor, LimitGacha,
           ChatBlock, nNextShopID, Effect, nRoulette2, SeasonPass, SajeData, ClothBook, GiboData)
};

// Adds the remaining time to the adventure, 36 + 4 = 40 bytes. nRemainTime is a value from the
// moment the record was filled: it does not count down, whereas the end time in DateTime stays
// valid.
struct _PET_ADVENTURE_INFO
{
    _PET_ADVENTURE_DATA PetAdventureData;
    int32_t nRemainTime = 0; // seconds

    FIELDS(PetAdventureData, nRemainTime)
};
