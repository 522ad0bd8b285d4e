/*
 * Holds the messages for events, roulettes, achievements, attendance, shop data, NPC buffs and the
 * season pass, along with a forced zone change. They take three shapes: a request, a reply with
 * the next ID, and a broadcast or send that has no request. Replies begin with nID and
 * nReturnCode, while the unrequested packets go straight from nID to their data. Some updates
 * bring a single record, as for events and achievements, and others a whole array, as for the
 * shop, so a receiver has to merge the first and can replace with the second.
 */
#pragma once

// Events, roulettes, achievements, attendance, sales, the season pass.

#include "engine/Fields.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

// ---- Events and roulettes --------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_EVENT_REWARD_ID = 13701;
struct _PACKET_REQUEST_EVENT_REWARD
{
    int32_t nID = _PACKET_REQUEST_EVENT_REWARD_ID;
    int32_t nEventID = 0;

    FIELDS(nID, nEventID)
};

constexpr int32_t _PACKET_RESPONSE_EVENT_REWARD_ID = 13702;
struct _PACKET_RESPONSE_EVENT_REWARD
{
    int32_t nID = _PACKET_RESPONSE_EVENT_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nEventID = 0;
    // A complete _EVENT_DATA, the same record type that 13703 broadcasts, so both packets can feed
    // the same update code.
    _EVENT_DATA NextEventData;

    FIELDS(nID, nReturnCode, nEventID, NextEventData)
};

constexpr int32_t _PACKET_BROADCAST_EVENT_UPDATE_ID = 13703;
struct _PACKET_BROADCAST_EVENT_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_EVENT_UPDATE_ID;
    _EVENT_DATA EventData;

    FIELDS(nID, EventData)
};

constexpr int32_t _PACKET_BROADCAST_ROULETTEPOINT_UPDATE_ID = 13704;
// The same two numbers end reply 13706, so a client can store them the same way from either
// packet.
struct _PACKET_BROADCAST_ROULETTEPOINT_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ROULETTEPOINT_UPDATE_ID;
    int32_t nRoulettePoint = 0;
    int32_t nRouletteDailyPoint = 0;

    FIELDS(nID, nRoulettePoint, nRouletteDailyPoint)
};

constexpr int32_t _PACKET_REQUEST_ROULETTE_REWARD_ID = 13705;
// Consists of nID alone: the client cannot name a reward, and nRewardID first appears in the
// reply.
struct _PACKET_REQUEST_ROULETTE_REWARD
{
    int32_t nID = _PACKET_REQUEST_ROULETTE_REWARD_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ROULETTE_REWARD_ID = 13706;
struct _PACKET_RESPONSE_ROULETTE_REWARD
{
    int32_t nID = _PACKET_RESPONSE_ROULETTE_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nRewardID = 0;
    int32_t nRoulettePoint = 0;
    int32_t nRouletteDailyPoint = 0;

    FIELDS(nID, nReturnCode, nRewardID, nRoulettePoint, nRouletteDailyPoint)
};

constexpr int32_t _PACKET_REQUEST_ROULETTE_REWARD2_ID = 13707;
struct _PACKET_REQUEST_ROULETTE_REWARD2
{
    int32_t nID = _PACKET_REQUEST_ROULETTE_REWARD2_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ROULETTE_REWARD2_ID = 13708;
// Matches 13706 only up to nRewardID. After that come nRoulettePoint2 and nLuckyCoin instead of
// the two point fields there, so the two roulettes need separate handling.
struct _PACKET_RESPONSE_ROULETTE_REWARD2
{
    int32_t nID = _PACKET_RESPONSE_ROULETTE_REWARD2_ID;
    int32_t nReturnCode = 0;
    int32_t nRewardID = 0;
    int32_t nRoulettePoint2 = 0;
    int32_t nLuckyCoin = 0;
    // 21 numbers, 84 bytes. The braces zero them; a std::array of int32_t without them would hold
    // indeterminate values in a packet declared without an initialiser.
    std::array<int32_t, 21> nRouletteReward{};

    FIELDS(nID, nReturnCode, nRewardID, nRoulettePoint2, nLuckyCoin, nRouletteReward)
};

constexpr int32_t _PACKET_REQUEST_ROULETTE_REWARD2_INIT_ID = 13709;
struct _PACKET_REQUEST_ROULETTE_REWARD2_INIT
{
    int32_t nID = _PACKET_REQUEST_ROULETTE_REWARD2_INIT_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ROULETTE_REWARD2_INIT_ID = 13710;
struct _PACKET_RESPONSE_ROULETTE_REWARD2_INIT
{
    int32_t nID = _PACKET_RESPONSE_ROULETTE_REWARD2_INIT_ID;
    int32_t nReturnCode = 0;
    int32_t nInitPoint = 0;
    int32_t nInitIndex = 0;
    // Has the same length as the array in 13708; a change to the number of places has to reach
    // both replies.
    std::array<int32_t, 21> nRouletteReward{};

    FIELDS(nID, nReturnCode, nInitPoint, nInitIndex, nRouletteReward)
};

// ---- Achievements ----------------------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ACHIEVE_REWARD_ID = 13801;
struct _PACKET_REQUEST_ACHIEVE_REWARD
{
    int32_t nID = _PACKET_REQUEST_ACHIEVE_REWARD_ID;
    int32_t nAchieveID = 0;

    FIELDS(nID, nAchieveID)
};

constexpr int32_t _PACKET_RESPONSE_ACHIEVE_REWARD_ID = 13802;
struct _PACKET_RESPONSE_ACHIEVE_REWARD
{
    int32_t nID = _PACKET_RESPONSE_ACHIEVE_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nAchieveID = 0;
    int32_t nAchievePoint = 0;
    int32_t nAchieveGrade = 0;
    // Follows the pattern of the event reward reply, an ID plus the next full record, here of the
    // type that 13899 broadcasts.
    _ACHIEVE_DATA NextAchieveData;

    FIELDS(nID, nReturnCode, nAchieveID, nAchievePoint, nAchieveGrade, NextAchieveData)
};

constexpr int32_t _PACKET_REQUEST_ACHIEVE_DAILY_ID = 13803;
struct _PACKET_REQUEST_ACHIEVE_DAILY
{
    int32_t nID = _PACKET_REQUEST_ACHIEVE_DAILY_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_ACHIEVE_DAILY_ID = 13804;
struct _PACKET_RESPONSE_ACHIEVE_DAILY
{
    int32_t nID = _PACKET_RESPONSE_ACHIEVE_DAILY_ID;
    int32_t nReturnCode = 0;
    // One _DATETIME, where 13904 and 13905 send a whole table of them. Nothing in this reply says
    // which table entry it belongs to, so the receiver has to know.
    _DATETIME DateTime;

    FIELDS(nID, nReturnCode, DateTime)
};

// Numbered apart from 13801 to 13804, so the pairs above can be continued without moving it.
constexpr int32_t _PACKET_BROADCAST_ACHIEVE_UPDATE_ID = 13899;
struct _PACKET_BROADCAST_ACHIEVE_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ACHIEVE_UPDATE_ID;
    _ACHIEVE_DATA AchieveData;

    FIELDS(nID, AchieveData)
};

// ---- Attendance and daily changes ------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_ATTEND_REWARD_ID = 13901;
struct _PACKET_REQUEST_ATTEND_REWARD
{
    int32_t nID = _PACKET_REQUEST_ATTEND_REWARD_ID;
    int32_t nAttendID = 0;

    FIELDS(nID, nAttendID)
};

constexpr int32_t _PACKET_RESPONSE_ATTEND_REWARD_ID = 13902;
struct _PACKET_RESPONSE_ATTEND_REWARD
{
    int32_t nID = _PACKET_RESPONSE_ATTEND_REWARD_ID;
    int32_t nReturnCode = 0;
    int32_t nAttendID = 0;

    FIELDS(nID, nReturnCode, nAttendID)
};

constexpr int32_t _PACKET_BROADCAST_ATTEND_UPDATE_ID = 13903;
struct _PACKET_BROADCAST_ATTEND_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_ATTEND_UPDATE_ID;
    _ATTEND_DATA AttendData;

    FIELDS(nID, AttendData)
};

constexpr int32_t _PACKET_BROADCAST_DATETIME_UPDATE_ID = 13904;
struct _PACKET_BROADCAST_DATETIME_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_DATETIME_UPDATE_ID;
    // TOTAL_DATETIME sets the length, and the + turns the enumerator into a number that the
    // template accepts. A different total resizes this packet and the daily info alike, so both
    // ends have to be built with the same enum.
    std::array<_DATETIME, +eDATETIME::TOTAL_DATETIME> DateTime;

    FIELDS(nID, DateTime)
};

constexpr int32_t _PACKET_BROADCAST_DAILY_INFO_ID = 13905;
// Bundles the shop table of 13906 and the date table of 13904 with attendance, arena and dungeon
// data. The shared arrays have the same lengths as in the separate packets, so the same code can
// apply either form.
struct _PACKET_BROADCAST_DAILY_INFO
{
    int32_t nID = _PACKET_BROADCAST_DAILY_INFO_ID;
    std::array<_SHOP_DATA, 200> ShopData;
    std::array<_DATETIME, +eDATETIME::TOTAL_DATETIME> DateTime;
    // Ten records at once, where 13903 brings a single one.
    std::array<_ATTEND_DATA, 10> AttendData;
    std::array<_ARENA_DATA, 6> ArenaData;
    // The largest known part of the message: 500 slots of 24 bytes, by the size of the dungeon
    // data reply, are 12000 bytes.
    Slots<_DUNGEON_DATA, 500> DungeonData;

    FIELDS(nID, ShopData, DateTime, AttendData, ArenaData, DungeonData)
};

constexpr int32_t _PACKET_BROADCAST_SHOP_UPDATE_ID = 13906;
struct _PACKET_BROADCAST_SHOP_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_SHOP_UPDATE_ID;
    std::array<_SHOP_DATA, 200> ShopData;

    FIELDS(nID, ShopData)
};

// ---- Sales and the season pass ---------------------------------------------------------------------------

constexpr int32_t _PACKET_REQUEST_NPC_EVENT_BUFF_ID = 29601;
struct _PACKET_REQUEST_NPC_EVENT_BUFF
{
    int32_t nID = _PACKET_REQUEST_NPC_EVENT_BUFF_ID;
    int32_t nSequenceID = 0;
    // Has a counterpart in the reply, while nSequenceID has none, so the sender must remember
    // which sequence it asked about.
    int32_t nGetType = 0;

    FIELDS(nID, nSequenceID, nGetType)
};

constexpr int32_t _PACKET_RESPONSE_NPC_EVENT_BUFF_ID = 29602;
struct _PACKET_RESPONSE_NPC_EVENT_BUFF
{
    int32_t nID = _PACKET_RESPONSE_NPC_EVENT_BUFF_ID;
    int32_t nReturnCode = 0;
    int32_t nGetType = 0;
    // The point pair and ItemData are all in the layout, whichever of them a given reply uses, so
    // a reader cannot skip one.
    int32_t nPointType = 0;
    int32_t nPointValue = 0;
    _ITEM_DATA ItemData;

    FIELDS(nID, nReturnCode, nGetType, nPointType, nPointValue, ItemData)
};

constexpr int32_t _PACKET_REQUEST_GET_SALE_SHOP_ID = 29603;
struct _PACKET_REQUEST_GET_SALE_SHOP
{
    int32_t nID = _PACKET_REQUEST_GET_SALE_SHOP_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_GET_SALE_SHOP_ID = 29604;
struct _PACKET_RESPONSE_GET_SALE_SHOP
{
    int32_t nID = _PACKET_RESPONSE_GET_SALE_SHOP_ID;
    int32_t nReturnCode = 0;
    _SALE_SHOP_INFO SaleShopInfo;

    FIELDS(nID, nReturnCode, SaleShopInfo)
};

constexpr int32_t _PACKET_REQUEST_SEASON_PASS_REWARD_ID = 29605;
struct _PACKET_REQUEST_SEASON_PASS_REWARD
{
    int32_t nID = _PACKET_REQUEST_SEASON_PASS_REWARD_ID;
    // Both arrays have the same type and length, so exchanging them here or in FIELDS would
    // compile and silently swap their meaning on the wire.
    std::array<int32_t, 2> nSeasonPass{};
    std::array<int32_t, 2> nChangeSeasonPass{};

    FIELDS(nID, nSeasonPass, nChangeSeasonPass)
};

constexpr int32_t _PACKET_RESPONSE_SEASON_PASS_REWARD_ID = 29606;
struct _PACKET_RESPONSE_SEASON_PASS_REWARD
{
    int32_t nID = _PACKET_RESPONSE_SEASON_PASS_REWARD_ID;
    int32_t nReturnCode = 0;
    // 50 entries of four bytes, 200 bytes, as for nPremiumReward. The order of the two is all that
    // tells them apart in the message.
    std::array<int32_t, 50> nNormalReward{};
    std::array<int32_t, 50> nPremiumReward{};
    // Has one place for each index below TOTAL_POINT, so its length, and the offset of RewardData
    // after it, follow that enum.
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    // Two records, matching the length of the arrays in the request.
    std::array<_REWARD_DATA, 2> RewardData;

    FIELDS(nID, nReturnCode, nNormalReward, nPremiumReward, nPoint, RewardData)
};

constexpr int32_t _PACKET_SEND_SEASON_PASS_INFO_ID = 29607;
// Sends the points and a _SEASON_PASS record without a request, so it can arrive at any time and
// not just after a reward claim.
struct _PACKET_SEND_SEASON_PASS_INFO
{
    int32_t nID = _PACKET_SEND_SEASON_PASS_INFO_ID;
    int32_t nSeasonPassPoint = 0;
    _SEASON_PASS SeasonPass;

    FIELDS(nID, nSeasonPassPoint, SeasonPass)
};

constexpr int32_t _PACKET_SEND_FORCE_ZONE_CHANGE_ID = 29608;
// Only a _POS follows the ID, and no packet here answers it, so the sender gets no confirmation
// through this group.
struct _PACKET_SEND_FORCE_ZONE_CHANGE
{
    int32_t nID = _PACKET_SEND_FORCE_ZONE_CHANGE_ID;
    _POS Pos;

    FIELDS(nID, Pos)
};
