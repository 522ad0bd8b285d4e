/*
 * Fixes numbers at compile time that both ends of the protocol have to agree on. `common` holds
 * ports, text lengths and result codes; `Define` holds the caps, indices and timings of the game,
 * grouped by subject. The values are built into the programs that include them, so a client built
 * before a change keeps the old number. No constant is computed from another: where values fit
 * together, they are separate literals and have to be changed together. Similar names can hold
 * different values, so compare the numbers before using one in place of another.
 */
#pragma once

// Constants shared by client and server: values of fields, and limits of the game.

#include <cstdint>

namespace common
{
// The same number as the default of EndPoint::port, which is a separate literal: a change here
// does not reach the addresses that EndPoint::ToString() builds.
constexpr int32_t ZUB_AUTH_PORT = 15000;
constexpr int32_t ZUB_GAME_PORT = 15001;
constexpr int32_t ZUB_LEADERBOARD_PORT = 15002;
constexpr int32_t ZUB_CONTORL_PORT = 15003;
constexpr int32_t ZUB_INNER_PORT1 = 15004;
constexpr int32_t ZUB_INNER_PORT2 = 15010;
// Lies between the two inner ports, 15004 and 15010, so these two are single ports and not the
// ends of a free range.
constexpr int32_t ZUB_LOG_PORT = 15009;
constexpr int32_t IP_LEN = 16; // text lengths, without the terminating zero
constexpr int32_t NAME_LEN = 1023;
constexpr int32_t NICKNAME_LEN = 24;
constexpr int32_t PASSWD_LEN = 255;
// Add this to a length above or below when sizing a zero-terminated buffer: NAME_LEN gives 1023 +
// 1 = 1024 bytes, PASSWD_LEN gives 255 + 1 = 256.
constexpr int32_t NULL_LEN = 1; // the terminating zero
// More than one frame can carry: ProtocolProcessor refuses to pack more than MAX_DECOMP_BUFFER,
// 524,288 bytes, and this is twice as much. A text that travels in a single packet has a lower
// limit than this constant suggests.
constexpr int32_t JSON_LEN = 1048576;
constexpr int32_t QUERY_LEN = 1048576;
// A round 1024 is still the length of the text alone, so a zero-terminated buffer needs 1025
// bytes. NAME_LEN differs: it already leaves room for the zero within 1024.
constexpr int32_t MESSAGE_LEN = 1024;
constexpr int32_t DEVICE_LEN = 1024;
constexpr int32_t VERSION_LEN = 64;
constexpr int32_t PHONE_LEN = 32;
constexpr int32_t EMAIL_LEN = 128;
constexpr int32_t PROFILE_LEN = 256;
constexpr int32_t GCM_LEN = 512;
constexpr int32_t PARTYCODE_LEN = 8;
constexpr int32_t NICKNAME_COLOR_LEN = 6;
// Errors are negative and FAIL is 0, so a plain truth test takes -2 and -1 for success. Compare
// with SUCCESS, or test for values above 0.
constexpr int32_t DATABASE_ERROR = -2; // results
constexpr int32_t CRITICAL_ERROR = -1;
constexpr int32_t FAIL = 0;
constexpr int32_t SUCCESS = 1;
// WIN and LOSE have the same values as SUCCESS and FAIL. A bare 1 or 0 does not show which pair it
// belongs to; that depends on the field it is read from.
constexpr int32_t WIN = 1; // results of a match
constexpr int32_t LOSE = 0;
} // namespace common

namespace Define
{
// World, characters, accounts
constexpr int32_t MAX_USER = 1500;
constexpr int32_t MAX_CREATURE = 1000000;
constexpr int32_t MAX_LEVEL = 210;
// Equal to MAX_MAIL below, but a separate literal: raising one leaves the other at 100.
constexpr int32_t MAX_RECV_MAIL = 100;
constexpr int32_t MAX_DAMAGE_METER = 10;
constexpr int32_t MAX_CHANNEL = 10;
constexpr int32_t MAX_PARAM = 10;
constexpr int32_t MAX_SKILL = 20;
constexpr int32_t MAX_NPC_SKILL = 6;
constexpr int32_t MAX_PASSIVE = 20;
constexpr int32_t MAX_MUNPA_SKILL = 20;
constexpr int32_t MAX_PERIODICTICK = 5;
constexpr int32_t MAX_MILEAGE = 100000;

// Auras, social lists, dungeons, mail
constexpr int32_t MAX_AURA = 100;
constexpr int32_t MAX_EFFECT = 400;
constexpr int32_t MAX_SHOP_REWARD = 100;
// Limits the friends themselves; MAX_FRIEND_REQUEST limits what is still pending. Both are 50 now,
// but they are independent.
constexpr int32_t MAX_FRIEND = 50;
/// Maximum number of pending friend requests that a player has sent, and of pending proposals to become a couple. A new one
/// replaces the oldest, which then counts as withdrawn.
constexpr int32_t MAX_FRIEND_REQUEST = 50;
constexpr int32_t MAX_FIND = 10;
constexpr int32_t MAX_RECOMMEND = 10;
constexpr int32_t MAX_PLAYTIME = 4;
constexpr int32_t MAX_DUNGEON = 500;
constexpr int32_t MAX_MAIL = 100;

// Making and upgrading items, grades, collection books
constexpr int32_t MAX_MATERIAL = 10;
constexpr int32_t MAX_MAKE = 3;
constexpr int32_t MAX_ENCHANT = 5;
constexpr int32_t MAX_ENCHANT_OVER = 10;
constexpr int32_t MAX_ENCHANT_POINT = 10000;
// The grade limits are not interchangeable: this one is 8, MAX_OVER_GRADE and MAX_GRADE_GROUP are
// 7, and MAX_GRADE_LIST is 6. An array sized by one and indexed up to another would be overrun.
constexpr int32_t MAX_GRADE = 8;
constexpr int32_t MAX_OVER_GRADE = 7;
constexpr int32_t MAX_UTILITY = 3;
constexpr int32_t MAX_MONSTER_BOOK = 1000;
constexpr int32_t MAX_MONSTER_BOOK_REWARD = 10;
constexpr int32_t MAX_CLOTH_BOOK_INFO = 5;
constexpr int32_t MAX_CLOTH_BOOK_LEVEL = 5;
constexpr int32_t MAX_CLOTH_BOOK = 1000;
constexpr int32_t MAX_PREMIUM_ACTIVE_ITEM = 5;
constexpr int32_t MAX_PREMIUMITEM_BOOK = 300;
constexpr int32_t MAX_EQUIP_BOOK = 200;
constexpr int32_t MAX_EQUIP_BOOK_INDEX = 4;
// As int32 values, a full list takes 15,000 * 4 = 60,000 bytes, which still fits into a frame
// below MAX_PACKET (131,072) without compression. Three such lists in one packet would not.
constexpr int32_t MAX_ITEM_BOOK = 15000;
constexpr int32_t MAX_BOOK_REWARD = 430;
constexpr int32_t MAX_GRADE_GROUP = 7;
constexpr int32_t MAX_GRADE_LIST = 6;
constexpr int32_t MAX_GRADE_ITEM = 60;

// Loot, rewards, random options
constexpr int32_t MAX_LOOT_GROUP = 3;
constexpr int32_t MAX_LOOT = 40;
constexpr int32_t MAX_POSITION = 30;
constexpr int32_t MAX_DUNGEON_REWARD = 4;
constexpr int32_t MAX_DUNGEON_REWARD_BONUS = 2;
constexpr int32_t MAX_CLEAR_REWARD = 2;
constexpr int32_t MAX_CLEAR_REWARD_BONUS = 2;
constexpr int32_t MAX_DROP_ITEM_ALL = 7;
constexpr int32_t MAX_DROP_ITEM = 4;
constexpr int32_t MAX_DROP_ITEM_TYPE = 4;
// Not the same as MAX_RANDOM_ABILITY further down, which is 5. Mixing up the two gives an array
// that is one entry short.
constexpr int32_t MAX_RANDOM_ABIL = 4;
constexpr int32_t MAX_RANDOM_SKILL = 4;
constexpr int32_t MAX_RANDOM_ITEM_ALL = 8;
constexpr int32_t MAX_RANDOM_SKILL_ALL = 40;
constexpr int32_t MAX_RANDOM_ITEM = 3;

// Parties, guilds, mentors, skills
constexpr int32_t MAX_PUBLIC = 100;
constexpr int32_t MAX_PRIVATE = 100;
constexpr int32_t MAX_PARTY_POOL = 100;
constexpr int32_t MAX_PARTY = 10;
// PARTY_TEAM_SLOT further down has the same value, 5, as its own literal. MAX_PARTY above is
// another quantity, 10.
constexpr int32_t MAX_PARTY_MEMBER = 5;
constexpr int32_t MAX_MUNPA = 10;
constexpr int32_t MAX_MUNPA_MEMBER = 50;
constexpr int32_t MAX_SAJE_MEMBER = 5;
constexpr int32_t MAX_SAJE_PASSIVE = 6;
constexpr int32_t MAX_SKILLPOINT = 9999;
constexpr int32_t MAX_SKILLSLOT = 5;
constexpr int32_t MAX_LEARN_SKILLBOOK = 21;

// Pets, tickets, roulettes, currencies
constexpr int32_t MAX_PET = 30;
constexpr int32_t MAX_PET_LEVEL = 10;
constexpr int32_t MAX_TUTORIAL = 1024;
constexpr int32_t MAX_TICKET = 999;
constexpr int32_t MAX_ARENA_TICKET = 5;
constexpr int32_t MAX_ROULETTE = 200;
// Much smaller than MAX_ROULETTE and MAX_DAILY_ROULETTE, which are both 200, so a loop over this
// one must not borrow their bound.
constexpr int32_t MAX_ROULETTE2 = 21;
constexpr int32_t ROULETTE_USE_POINT = 10;
constexpr int32_t MAX_DAILY_ROULETTE = 200;
constexpr int32_t ROULETTE_USE_POINT_INDEX = 10000;
// Despite the prefix, this is the number after ROULETTE_USE_POINT_INDEX, 10000 and 10001, and not
// the last index of MAX_DAILY_ROULETTE entries, which would be 199.
constexpr int32_t MAX_DAILY_ROULETTE_INDEX = 10001;
constexpr int32_t MAX_SOCIALPOINT = 200000000;
// The cap leaves room in an int32: a full balance plus a full addition is 400,000,000, far below
// 2,147,483,647, so it is possible to add first and limit the sum afterwards. A product, such as
// price times count, can still overflow and needs int64.
constexpr int32_t MAX_GOLD = 200000000;
constexpr int32_t MAX_RUBY = 200000000;
constexpr int32_t MAX_CASH = 200000000;
constexpr int32_t MAX_REST = 100;
constexpr int32_t MAX_TICKET_SHOP = 30;
constexpr int32_t MAX_JEWEL = 99999;
constexpr int32_t MAX_PRESET = 3;

// Inventory, storage, classes, guild property
constexpr int32_t BASIC_INVENTORY = 80;
constexpr int32_t MAX_BUY_INVEONTORY_COUNT = 34;
// Fits the two values above with five slots for each purchase: 80 + 34 * 5 = 250. If one of the
// three changes, check this sum again.
constexpr int32_t MAX_INVENTORY = 250;
constexpr int32_t TABLE_SHOP_BUT_SLOT_INDEX = 11001;
// A cap of zero admits no entry. Standard C++ has no built-in array of this length, whereas
// std::array allows it.
constexpr int32_t MAX_COSTUME = 0;
constexpr int32_t BASIC_STORAGE = 5;
constexpr int32_t MAX_BUY_STORAGE_COUNT = 49;
// The same sum as for the inventory, from a smaller start: 5 + 49 * 5 = 250.
constexpr int32_t MAX_STORAGE = 250;
constexpr int32_t TABLE_SHOP_BUY_STORAGE_INDEX = 13001;
// A highest index, not a count: an array that is indexed by it needs 25 entries, the value of
// MAX_PACK_ITEM_CLASS_INDEX_COUNT. MAX_CLASS is a different limit, 6.
constexpr int32_t MAX_CLASS_INDEX = 24;
constexpr int32_t MAX_MUNPA_INVENTORY = 80;
constexpr int32_t MAX_MUNPA_FOOD_INVENTORY = 9;
constexpr int32_t MAX_MUNPAPOINT = 99999;
constexpr int32_t MAX_MUNPAGOLD = 200000000;
constexpr int32_t REGIST_MUNPA_WANTED_PLAYER_GOLD = 1000;

// Multiplayer, channels, arenas, packages
constexpr int32_t MAX_MULTIPLAYER = 4;
constexpr int32_t MAX_MULTIPLAYER_ALL = 6;
constexpr int32_t MAX_CHANNEL_PLAYER = 50;
constexpr int32_t MAX_DUNGEON_PLAYER = 50;
constexpr int32_t MAX_DUNGEON_ENEMY = 60;
constexpr int32_t MAX_GUILD_SKILL = 20;
constexpr int32_t MAX_ARENA = 6;
constexpr int32_t MAX_ARENA_PARTY_MEMBER = 3;
// Twice MAX_ARENA_PARTY_MEMBER, 2 * 3 = 6. As a literal, it does not follow when the size of a
// party changes.
constexpr int32_t MAX_ARENA_TEAM_TOTAL_PLAYER = 6;
constexpr int32_t MAX_SKILLOPTION = 70;
constexpr int32_t MAX_PACKAGE_ITEM = 5;
constexpr int32_t MAX_PAYBACK_ITEM = 10;
constexpr int32_t PAYBACK_MAIL_NAME = 365;

// Senders of reward mails
constexpr int32_t BOOS_REWARD = 4001;
constexpr int32_t REWARD_SENDER = 4002;
constexpr int32_t EQUIP_BOOK_REWARD = 4003;
constexpr int32_t ADVENTURE_REWARD = 4004;
constexpr int32_t REWARD = 4005;
constexpr int32_t MUNPA_REWARD = 4006;
constexpr int32_t ARENA_REWARD = 4007;
constexpr int32_t ITEM_DESTRUCT_RESULT = 4008;

// Sieges and guild wars, timers, gifts
constexpr int32_t MAX_BLOCK_CHAT = 30;
constexpr int32_t MUNPA_MODIFY_MUNPANAME = 900;
constexpr int32_t MAX_SIEGEWAR_ATTACK = 2;
// Fits slots that are counted from zero: 0 to 6 for MAX_SIEGEWAR_DEFENCE_POOL, 7 for TEAMSLOT_TRAP
// and 8 for TEAMSLOT_GUARD, together 7 + 2 = 9. A larger pool would run into the trap's slot
// unless both slots move up.
constexpr int32_t MAX_SIEGEWAR_DEFENCE = 9;
constexpr int32_t MAX_SIEGEWAR_DEFENCE_POOL = 7;
constexpr int32_t TEAMSLOT_GUARD = 8;
constexpr int32_t TEAMSLOT_TRAP = 7;
constexpr int32_t MAX_SIEGEWAR_MEMBER = 3;
constexpr int32_t MAX_SIEGEWAR_SKILL = 3;
constexpr int32_t MAX_GUILDWAR_MEMBER = 20;
// MAX_GUILDWAR_DEFENCE2 and MAX_GUILDWAR_ATTACK2 below hold smaller values, 4 and 1 instead of 7
// and 2. Keep each pair together.
constexpr int32_t MAX_GUILDWAR_DEFENCE = 7;
constexpr int32_t MAX_GUILDWAR_ATTACK = 2;
constexpr int32_t MAX_GUILDWAR_TEAM_MEMBER = 3;
constexpr int32_t MAX_GUILDWAR_BUFF = 4;
constexpr int32_t MAX_VIP = 50;
constexpr int32_t BASE_TICKET = 10;
constexpr int32_t BASE_TEAM = 4;
constexpr int32_t BASE_AVATAR = 2;
constexpr int32_t BASE_ITEM = 50;
constexpr int32_t BASE_MONSTER = 50;
constexpr int32_t BASE_SKILLSLOT = 5;
// The times from here on are plain integers, so the compiler does not notice a wrong unit. Convert
// them explicitly before adding them to a clock value.
constexpr int32_t TICKET_TIME = 600;
constexpr int32_t ARENA_TICKET_TIME = 1800;
constexpr int32_t PRODUCT_TIME = 3600;
constexpr int32_t SIEGEWAR_PROTECTION_TIME = 21600;
constexpr int32_t ADD_EXP = 20;
constexpr int32_t HEART_BEAT = 10;
constexpr int32_t MASTER_BEAT = 3;
constexpr int32_t SAVE_TIME = 1800;
constexpr int32_t SEND_GIFT_POINT = 2;
constexpr int32_t RECV_GIFT_POINT = 1;
// Half of common::MESSAGE_LEN: a text of 600 characters passes that limit and exceeds this one.
constexpr int32_t MAX_NOTICE_MESSAGE = 512;
constexpr int32_t MAX_GACHA = 11;
constexpr int32_t MAX_STAGE_LEVEL = 4;
constexpr int32_t MAX_SIEGE_GUARD = 50;
constexpr int32_t MAX_SIEGE_TRAP = 50;
constexpr int32_t MAX_SIEGE_GUARDTRAP_UPGRADE_SLOT = 4;
constexpr int32_t MAX_SIEGE_GUARDTRAP_LEVEL = 20;
constexpr int32_t MAX_SIEGE_GUARDTRAP_ENCHANT = 20;
constexpr int32_t MAX_SIEGE_SERVANT = 50;
constexpr int32_t MAX_SIEGE_ORDNANCE = 50;
constexpr int32_t MAX_SIEGE_ATTWP_LEVEL = 20;
constexpr int32_t MAX_SIEGE_ATTWP_ENCHANT = 20;
constexpr int32_t MAX_BOOK_REWARD_ARRAY = 50;
constexpr int32_t MAX_GUILDWAR_DEFENCE2 = 4;
constexpr int32_t MAX_GUILDWAR_ATTACK2 = 1;

// Upgrades, quests, events, shops, titles, packs
constexpr int32_t MAX_ITEM_LEVEL_UP = 100;
constexpr int32_t MAX_EVOLUTION_MATERIAL = 5;
constexpr int32_t MAX_ENCHANT_GRADE = 40;
constexpr int32_t MAX_ENCHAT_FAIL = 3;
constexpr int32_t MAX_TARGET = 10;
constexpr int32_t MAX_ITEM_SLOT = 4;
constexpr int32_t MAX_REGIST_AUCTION_ITEM = 20;
constexpr int32_t TABLE_ITEM_RUBY_INDEX = 3;
constexpr int32_t MAX_QUEST_LEVEL = 100;
constexpr int32_t MAX_QUEST_DAILY_SLOT = 3;
constexpr int32_t MAX_QUEST_ITEM = 10;
constexpr int32_t MAX_QUEST_DAILY = 12;
constexpr int32_t MAX_QUEST_WEEKLY = 15;
// Equals MAX_QUEST_WEEKLY times DAY_OF_WEEK, 15 * 7 = 105. Change it together with the 15 above.
constexpr int32_t MAX_QUEST_WEEKLY_TOTAL = 105;
constexpr int32_t MAX_QUEST_MISSION = 5;
constexpr int32_t MAX_QUEST_REWARD = 3;
constexpr int32_t MAX_QUEST_MUNPA_SLOT = 3;
constexpr int32_t MAX_QUEST_MUNPA = 10;
constexpr int32_t MAX_QUEST_MUNPA_REFRESH = 10;
constexpr int32_t MAX_TUTORIAL_REWARD = 4;
constexpr int32_t MAX_QUEST_CHECK_ZONEREWARD = 2;
constexpr int32_t MAX_EVENT = 300;
constexpr int32_t MAX_EVENT_MISSION = 5;
constexpr int32_t MAX_EVENT_REWARD = 5;
constexpr int32_t MAX_KILL_REWARD = 3;
constexpr int32_t MAX_ITEM_REWARD = 10;
constexpr int32_t MAX_MONSTER_RANDOM = 3;
constexpr int32_t ARENA_TEAM_SLOT = 4;
constexpr int32_t PARTY_TEAM_SLOT = 5;
constexpr int32_t MAX_TODAY_CLEARTICKET = 50;
// Despite its name, the smallest of the three limits for clear tickets: 10, against 50 in
// MAX_TODAY_CLEARTICKET and 99,999 in MAX_CLEARTICKET. It cannot serve as an upper bound for the
// others.
constexpr int32_t MAX_CLEARTICKET_ALL = 10;
constexpr int32_t MAX_CLEARTICKET = 99999;
constexpr int32_t MAX_MONSTER_BOOK_LEVEL = 10;
constexpr int32_t MAX_MONSTER_BOOK_LIST = 50;
constexpr int32_t MAX_MONSTER_BOOK_DATA = 20;
constexpr int32_t MAX_GRADE_UP_NEED_ITEM_COUNT = 4;
constexpr int32_t MAX_EVOLUTION_NEED_ITEM_COUNT = 5;
constexpr int32_t MAX_COMBINE_NEED_ITEM = 4;
constexpr int32_t MAX_COMBINE_PRICE_INFO = 2;
constexpr int32_t MAX_MAKING_NEED_ITEM = 6;
constexpr int32_t MAX_MAKING_ITEM = 99;
constexpr int32_t MAX_ITEM_DESTRUCTION = 40;
constexpr int32_t MAX_TABLE_ITEM_DESTRUCTION = 4;
constexpr int32_t MAX_TABLE_RATE_DESTRUCTION = 3;
constexpr int32_t MAX_ITEM_LEVEL = 30;
// Ten above MAX_ITEM_LEVEL: a check against 30 would reject the levels 31 to 40.
// MAX_ITEM_LEVEL_UP, 100, is larger than both and cannot replace either.
constexpr int32_t MAX_ITEM_TRANSCEND_LEVEL = 40;
constexpr int32_t MAX_TRANSCEND_LEVEL = 5;
constexpr int32_t MAX_STONE_LEVEL = 10;
constexpr int32_t MAX_PICK_LIST = 50;
constexpr int32_t MAX_PICK_GROUP = 12;
constexpr int32_t MAX_COMBINE_PICK_GROUP = 10;
constexpr int32_t MAX_LUCKY_SHOP = 20;
constexpr int32_t MAX_LUCKY_SHOP_COUNT = 200;
// Far above MAX_LUCKY_SHOP_COUNT, 200, so this id cannot be mistaken for a position in a list of
// that size.
constexpr int32_t RESET_LUCKY_SHOP_ID = 20000000;
constexpr int32_t MAX_ACHIEVE = 200;
constexpr int32_t MAX_ACHIEVE_REWARD = 2;
constexpr int32_t MAX_STAR_SIGN = 24;
constexpr int32_t MAX_SALE_SHOP = 10;
constexpr int32_t MAX_SALE_SHOP_COUNT = 20;
constexpr int32_t MAX_STAR_PIECE = 10;
constexpr int32_t MAX_STAR_INFO = 5;
constexpr int32_t MAX_STAR_PIECE_USE_SLOT = 5;
constexpr int32_t MAX_ADVENTURE_TIME_REWARD = 3;
constexpr int32_t MAX_ADVENTURE_REWARD_COUNT = 4;
constexpr int32_t MAX_ADVENTURE_REGIST_PET = 4;
constexpr int32_t MAX_ADVENTURE_COUNT = 30;
constexpr int32_t MAX_TITLE = 150;
constexpr int32_t MAX_SET_ITEM = 9;
constexpr int32_t MAX_SET_STEP = 5;
constexpr int32_t MAX_RANDOM_ABILITY = 5;
constexpr int32_t MAX_RANDOM_GROUP = 10;
constexpr int32_t MAX_PROPERTY_ENCHANT = 7;
constexpr int32_t MAX_PROPERTY_LEVEL = 6;
constexpr int32_t MAX_ENCHANT_ITEM = 3;
constexpr int32_t MAX_LUCKY_ITEM = 6;
constexpr int32_t MAX_DEFENCE_ITEM = 6;
constexpr int32_t MAX_PACK_ITEM_LEVEL_COUNT = 20;
constexpr int32_t MAX_PACK_ITEM_LEVEL_ALTER = 20;
constexpr int32_t MAX_PACK_ITEM_LEVEL = 20;
constexpr int32_t MAX_PACK_ITEM_CLASS = 20;
// One more than MAX_CLASS_INDEX, so that the indices 0 to 24 all have an entry.
constexpr int32_t MAX_PACK_ITEM_CLASS_INDEX_COUNT = 25;
constexpr int32_t MAX_PACK_RECEIVE_ITEM = 20;
constexpr int32_t MAX_PACK_ITEM_OPEN_COUNT = 20;
constexpr int32_t MAX_SHOP_LIMIT_COUNT = 200;
constexpr int32_t MAX_PRICE_TYPE = 2;
constexpr int32_t MAX_BUY_TYPE = 2;
constexpr int32_t MAX_NEXT_SHOP = 100;
constexpr int32_t MAX_MUNPA_LOG = 300;
constexpr int32_t MAX_MUNPA_STORAGE_LOG = 500;

// The world grid, ranks, calendar, manor, gacha, season pass, gibo
constexpr int32_t CELL_SIZE = 2;
constexpr int32_t REGION_SIZE = 16;
constexpr int32_t REGION_GAP = 2;
constexpr int32_t VIEW_DISTANCE = 64;
constexpr int32_t MAX_PATROL = 10;
constexpr int32_t MAX_ABILITY_GRADE = 6;
constexpr int32_t MAX_RANK_GRADE = 7;
constexpr int32_t MAX_CLASS = 6;
constexpr int32_t MAX_CHARACTER_INFO_GRADE = 6;
constexpr int32_t MAX_BOSS_REWARD = 4;
constexpr int32_t MAX_BOSS_TIME = 8;
constexpr int32_t MAX_BOSS_REWARD_COUNT = 5;
constexpr int32_t REWARD_GOLD_INDEX = 2;
constexpr int32_t REWARD_GOLD_COUNT = 10000;
constexpr int32_t STONE_SLOT_OUT_INDEX = 10003;
constexpr int32_t MUNPA_NAME_CHANGE_SHOP_INDEX = 10008;
constexpr int32_t DAY_OF_WEEK = 7;
// Four weeks cover 28 days. Counted from zero, day 29 of a month gives 28 / 7 = 4, one past the
// end of an array of this size.
constexpr int32_t WEEK_OF_MONTH = 4;
constexpr int32_t MAX_AIGT_FIRE = 6;
constexpr int32_t MAX_DONATE_GOLD = 9000;
constexpr int32_t MAX_DONATE_POINT = 1000;
constexpr int32_t EXP_DROP_RATE = 500;
constexpr int32_t LEVEL_GAP = 20;
constexpr int32_t HAVE_CHAR_RATE = 1;
constexpr int32_t VIP_DUNGEON_ARUA = 42;
constexpr int32_t MAX_GACHA_LIMIT = 15;
constexpr int32_t HARDCODE_EVENT_TB = 31;
constexpr int32_t MAX_SEASON_PASS = 50;
// ONLINE and OFFLINE match the values of true and false, so a bool converts to them directly.
constexpr int32_t ONLINE = 1;
constexpr int32_t OFFLINE = 0;
constexpr int32_t ARENA_MUNPA_BATTLEINFO_COUNT = 30;
constexpr int32_t MAX_GIBO = 8;
constexpr int32_t MAX_GIBO_EVOLUTION = 4;
constexpr int32_t MAX_GIBO_RANK_GRADE = 6;
// Equal to MAX_ITEM_LEVEL, but independent of it. The other gibo limits are 8, 4 and 6, so each
// dimension needs its own constant.
constexpr int32_t MAX_GIBO_LEVEL = 30;
constexpr int32_t MAX_REBIRTH_CLEAR_QUEST = 5;
} // namespace Define
