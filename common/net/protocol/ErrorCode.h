/*
 * Names the negative values that a reply can carry in nReturnCode, as int32_t constants that
 * compare directly with that field. The values are grouped in blocks by subject and never rise
 * within a block, though numbers are skipped in places. They arrive from the server, so a constant
 * renumbered here alone would stop matching its replies. The compiler accepts two names for one
 * value without complaint, so a new code has to be checked against the whole list.
 */
#pragma once

// Error codes: values of a reply's nReturnCode below 0. The error-message table has the text for the player. A few codes have
// several names. -1 and -2 are common::CRITICAL_ERROR and common::DATABASE_ERROR.

#include <cstdint>

namespace ErrorCode
{
// General
constexpr int32_t ERROR_USER = -4;
// The general block runs from -4 down to -18 without a gap; -3 and -19 have no name here.
constexpr int32_t ERROR_TABLE = -5;
constexpr int32_t ERROR_CONDITION = -6;
constexpr int32_t ERROR_OWN = -7;
// The party block has null codes of its own, -30011 for the party and -30012 for a member, so a
// test for ERROR_NULL does not cover those.
constexpr int32_t ERROR_NULL = -8;
// Zone errors are spread over the list: -9 here, ERROR_INVALID_ZONE at -608 beside the auction
// codes, and ERROR_INVALID_ZONE_ENTER at -81041 beside the arena codes.
constexpr int32_t ERROR_ZONE_NOT_EXIST = -9;
constexpr int32_t ERROR_EXPIRATION_OVER = -10;
constexpr int32_t ERROR_UPDATE_FAIL = -11;
constexpr int32_t ERROR_INSERT_FAIL = -12;
constexpr int32_t ERROR_POP_FAIL = -13;
constexpr int32_t ERROR_SAME_INDEX = -14;
constexpr int32_t ERROR_OFFLINE_PLAYER = -15;
constexpr int32_t ERROR_ONLY_HOST = -16;
constexpr int32_t ERROR_ALL_ACCEPTED = -17;
constexpr int32_t ERROR_CHANGED = -18;

// Version check
constexpr int32_t ERROR_VERSION_MAINTENANCE = -101;
constexpr int32_t ERROR_VERSION_NOMATCH = -102;
constexpr int32_t ERROR_VERSION_BLOCK = -103;
constexpr int32_t ERROR_VERSION_REGIST = -104;
// A missing player has one code in the version check, -105, and another at login, -202. The BLOCK
// codes are split the same way, -103 and -205, so code that handles either case for both steps
// must test two values.
constexpr int32_t ERROR_VERSION_NOTEXIST_PLAYER = -105;
constexpr int32_t ERROR_VERSION_WAITING = -106;

// Registration and names
constexpr int32_t ERROR_REGIST_ACCOUT = -151;
constexpr int32_t ERROR_REGIST_NICKNAME = -152;
constexpr int32_t ERROR_REGIST_BANNAME = -153;
constexpr int32_t ERROR_REGIST_MUNPA_NICKNAME = -154;
constexpr int32_t ERROR_REGIST_MUNPA_BANNAME = -155;
constexpr int32_t ERROR_REGIST_MUNPA_NOCHANGE = -156;

// Login to the game
constexpr int32_t ERROR_LOGIN_INVALID_SERVER = -201;
constexpr int32_t ERROR_LOGIN_NOTEXIST_PLAYER = -202;
constexpr int32_t ERROR_LOGIN_ALREADY = -203;
constexpr int32_t ERROR_LOGIN_ALREADY_CLOSE = -204;
constexpr int32_t ERROR_LOGIN_BLOCK = -205;
constexpr int32_t ERROR_LOGIN_CLOSE = -206;
// This login code lacks LOGIN in its name, while ERROR_LOGIN_SUBACCOUNT and
// ERROR_LOGIN_OTHER_PLAYER have it but lie at -1005 and -1006, so neither the name nor the range
// alone finds every login error.
constexpr int32_t ERROR_INVALID_OTP = -207;
constexpr int32_t ERROR_LOGIN_DELETE_CHAR = -208;

// Limits reached, receipts
constexpr int32_t ERROR_INVALID_RECEIPT = -300;
constexpr int32_t ERROR_MAX_SOCIALPOINT = -301;
constexpr int32_t ERROR_MAX_GOLD = -302;
constexpr int32_t ERROR_MAX_TICKET = -303;
constexpr int32_t ERROR_MAX_CASH = -304;
constexpr int32_t ERROR_MAX_ITEM = -305;
constexpr int32_t ERROR_MAX_ITEM_CHAT = -306;
// -307 has three names, this one and the two below. A reply with -307 equals all three, so the
// code alone cannot tell inventory, storage and ruby apart, and a switch can list only one of
// them, since duplicate case labels do not compile.
constexpr int32_t ERROR_MAX_INVENTORY = -307;
constexpr int32_t ERROR_MAX_STORAGE = -307;
constexpr int32_t ERROR_MAX_RUBY = -307;
constexpr int32_t ERROR_MAX_COSTUME = -308;
constexpr int32_t ERROR_MAX_MUNPAPOINT = -309;
constexpr int32_t ERROR_MAX_MUNPAGOLD = -310;
// Shares -310 with ERROR_MAX_MUNPAGOLD; which of the two is meant has to come from the request
// that was answered.
constexpr int32_t ERROR_MAX_SIEGE_TRAP = -310;
constexpr int32_t ERROR_MAX_SIEGE_SERVANT = -311;
constexpr int32_t ERROR_MAX_SIEGE_ORDNANCE = -312;
constexpr int32_t ERROR_MAX_COMBINE_REPEAT = -313;
constexpr int32_t ERROR_MAX_ARENA_TICKET = -315;
// Not every value from -300 to -320 reports a limit: the receipt, this code, the package
// registration and the closed store are in between, so a range test is no substitute for comparing
// names.
constexpr int32_t ERROR_FIRST_PAY_DOUBLE = -316;
constexpr int32_t ERROR_TOOL_REGIST_PACKAGE = -317;
constexpr int32_t ERROR_MAX_EFFECT = -318;
constexpr int32_t ERROR_MAX_POINT = -319;
constexpr int32_t ERROR_STORE_CLOSED = -320;

// Missing resources, locked functions
constexpr int32_t ERROR_NEED_MILEAGE = -350;
constexpr int32_t ERROR_NEED_SOCIALPOINT = -351;
// Some shortages lie 50 below the matching limit, such as gold with -302 for too much and -352 for
// too little, but this is no rule: -353 is skill points while -303 is tickets, and ruby is -307
// against -355.
constexpr int32_t ERROR_NEED_GOLD = -352;
constexpr int32_t ERROR_NEED_SKILLPOINT = -353;
constexpr int32_t ERROR_NEED_CASH = -354;
constexpr int32_t ERROR_NEED_RUBY = -355;
constexpr int32_t ERROR_NEED_TIME = -356;
constexpr int32_t ERROR_NEED_VIPSHOPPOINT = -357;
constexpr int32_t ERROR_NEED_RECOMPOSEPOINT = -358;
constexpr int32_t ERROR_IS_LOCK = -359;
// This code and the next are limits although they stand among the shortages, so the MAX or NEED in
// a name says more than the block does.
constexpr int32_t ERROR_MAX_ROULETTE = -360;
constexpr int32_t ERROR_MAX_EVENT_CASH = -361;
constexpr int32_t ERROR_EVENT_CASH_BUY_INVALID = -362;
constexpr int32_t ERROR_NEED_MUNPAPOINT = -365;
constexpr int32_t ERROR_NEED_MUNPAGOLD = -366;
constexpr int32_t ERROR_NEED_MUNPALEVEL = -367;
constexpr int32_t ERROR_NEED_ROULETTE_POINT = -368;
constexpr int32_t ERROR_NEED_LCUKY_COIN = -369;
// The numbering jumps from -369 to -390 here, and the two donation codes report an amount that is
// too high, not a shortage.
constexpr int32_t ERROR_OVER_DONATE_GOLD = -390;
constexpr int32_t ERROR_OVER_DONATE_POINT = -391;
constexpr int32_t ERROR_NEED_ITEM = -392;

// Siege war, rest points
constexpr int32_t ERROR_EQUIP_SIEGEWAR = -401;
constexpr int32_t ERROR_SAVE_BEFORE_UPGRADE = -402;
constexpr int32_t ERROR_NEED_RESTPOINT = -452;

// Clear tickets, timeout
constexpr int32_t ERROR_MAX_CLEARTICKET_TODAY = -500;
constexpr int32_t ERROR_NEED_CLEARTICKET = -501;
constexpr int32_t ERROR_MAX_AVATAR_CLEARTICKET_TODAY = -502;
constexpr int32_t ERROR_MAX_ITEM_CLEARTICKET = -503;
constexpr int32_t ERROR_MAX_MONSTER_CLEARTICKET = -504;
// A separate code from ERROR_NEED_CLEARTICKET, -501: a handler for one does not see the other.
constexpr int32_t ERROR_NEED_CLEARTICKET_TICKET = -505;
constexpr int32_t ERROR_CLEARTICKET_COUNT = -506;
constexpr int32_t ERROR_MAX_CLEARTICKET = -507;
// Stands apart from the clear tickets above, which end at -507; the values between have no names
// here.
constexpr int32_t ERROR_TIMEOUT = -554;

// Auction, zones
constexpr int32_t ERROR_INVALID_AUCTION_REGIST = -600;
constexpr int32_t ERROR_AUCTION_REGIST_FAIL = -601;
constexpr int32_t ERROR_LOAD_AUCTION_DATA = -602;
constexpr int32_t ERROR_INVALID_BUY_AUCTION_ITEM = -603;
constexpr int32_t ERROR_INVALID_TAKE_AUCTION_MONEY = -604;
// CANCLE is the spelling here, in -21007 and in -81003, so a search for CANCEL finds none of the
// three. Likewise, ALEADY and ALREADY both occur in the list.
constexpr int32_t ERROR_INVALID_CANCLE_AUCTION_ITEM = -605;
constexpr int32_t ERROR_INVALID_TAKE_AUCTION_ITEM = -606;
constexpr int32_t ERROR_INVALID_CHANGE_AUCTION_LOG_DELETE = -607;
// Follows the auction codes without a gap, so a range test for auction errors has to end at -607.
constexpr int32_t ERROR_INVALID_ZONE = -608;

// Linking accounts
constexpr int32_t ERROR_LOGIN_SUBACCOUNT = -1005;
constexpr int32_t ERROR_LOGIN_OTHER_PLAYER = -1006;
constexpr int32_t ERROR_AUTH_SAME_ACCOUNT = -1500;
constexpr int32_t ERROR_AUTH_SAME_AUTHTYPE = -1501;

// State of the player
constexpr int32_t ERROR_NOT_PLAYSTATE = -2001;

// Avatars
constexpr int32_t ERROR_ONE_AVATAR = -3000;
constexpr int32_t ERROR_SET_TEAM_AVATAR = -3001;
constexpr int32_t ERROR_EQUIP_ITEM_AVATAR = -3002;
constexpr int32_t ERROR_EQUIP_COSTUME_AVATAR = -3003;
// SIGEWAR is spelled this way in -3004 and -3005, but SIEGEWAR in ERROR_EQUIP_SIEGEWAR, -401.
constexpr int32_t ERROR_SET_SIGEWARATTACKTEAM_AVATAR = -3004;
constexpr int32_t ERROR_SET_SIGEWARDEFENCETEAM_AVATAR = -3005;
constexpr int32_t ERROR_SET_GUILDWARATTACKTEAM_AVATAR = -3006;
constexpr int32_t ERROR_SET_GUILDWARDEFENCETEAM_AVATAR = -3007;

// Chat
constexpr int32_t ERROR_CHAT_NOT_EXIST_CHANNEL = -10001;
constexpr int32_t ERROR_CHAT_NOT_EXIST_PLAYER = -10002;
constexpr int32_t ERROR_CHAT_FULL_CHANNEL = -10003;
constexpr int32_t ERROR_CHAT_INVALID_PASSWORD = -10004;
constexpr int32_t ERROR_CHAT_FULL_BLOCK = -10005;

// Teleport
constexpr int32_t ERROR_DONT_TELEPORT_STATE = -10101;
constexpr int32_t ERROR_DONT_TELEPORT_AREA = -10102;
constexpr int32_t ERROR_DONT_TELEPORT_TICKET = -10103;

// Friends
constexpr int32_t ERROR_FRIEND_INVITE_NOT_EXIST = -20001;
constexpr int32_t ERROR_FRIEND_INVITE_FULL_ME = -20002;
constexpr int32_t ERROR_FRIEND_INVITE_FULL_FRIEND = -20003;
constexpr int32_t ERROR_FRIEND_INVITE_ALREADY = -20004;
constexpr int32_t ERROR_FRIEND_NO_MORE = -20005;

// Couples
constexpr int32_t ERROR_COUPLE_INVITE_NOT_EXIST = -20011;
// The couple codes continue in the friends' range after a gap from -20006 to -20010; a test for
// -200xx would catch both subjects.
constexpr int32_t ERROR_COUPLE_INVITE_ALREADY_COUPLE = -20012;
constexpr int32_t ERROR_INVALID_COUPLE = -20013;
constexpr int32_t ERROR_COUPLE_STAYS = -20014;

// Guild
constexpr int32_t ERROR_MUNPA_JOIN_NOT_EXIST = -21001;
constexpr int32_t ERROR_MUNPA_JOIN_FULL_MEMBER = -21002;
constexpr int32_t ERROR_MUNPA_JOIN_FULL_WAIT = -21003;
constexpr int32_t ERROR_MUNPA_JOIN_ALREADY = -21004;
constexpr int32_t ERROR_MUNPA_JOIN_NOT_ENSURE = -21005;
constexpr int32_t ERROR_MUNPA_JOIN_ALREADY_KICK_OUT = -21006;
constexpr int32_t ERROR_MUNPA_JOIN_ALEADY_CANCLE__USER = -21007;
constexpr int32_t ERROR_MUNPA_ATTEND_DONT_GET = -21008;
constexpr int32_t ERROR_MUNPA_ATTEND_ALEADY_REWARD = -21009;
constexpr int32_t ERROR_MUNPA_UNREGIST_USER_IN_GUILD = -21010;
constexpr int32_t ERROR_MUNPA_NOT_EXIST = -21011;
constexpr int32_t ERROR_MUNPA_NOT_MUNPAMASTER = -21012;
constexpr int32_t ERROR_NOT_MUNPA_MEMBER = -21013;
constexpr int32_t ERROR_INVALID_MUNPA_ITEM_SHOP = -21014;
constexpr int32_t ERROR_MUNPA_STORAGE_FULL = -21015;
constexpr int32_t ERROR_MUNPA_AGIT_LOAD_FAIL = -21016;
constexpr int32_t ERROR_MUNPA_AGIT_NOT_EXIT = -21017;
constexpr int32_t ERROR_MUNPA_AGIT_NOT_ADMIN = -21018;
constexpr int32_t ERROR_MUNPA_AGIT_FOOD_LOAD_FAIL = -21019;
constexpr int32_t ERROR_MUNPA_AGIT_FOOD_FAIL = -21020;
constexpr int32_t ERROR_INVALID_MUNPA_STORAGE = -21021;
// An arena code inside the guild block; the other arena codes are -315, -81020 to -81023 and
// -81042.
constexpr int32_t ERROR_NEED_ARENA_POINT = -21022;
constexpr int32_t ERROR_CANNOT_JOIN_MUNPA = -21023;
constexpr int32_t ERROR_MUNPA_ALREADY_DONE = -21032;
constexpr int32_t ERROR_MUNPA_OWN_MEMBER = -21033;
constexpr int32_t ERROR_MAX_MUNPA_WANTED = -21034;

// Party
constexpr int32_t ERROR_PARTY_ALREADY_APPLICANT = -30001;
constexpr int32_t ERROR_PARTY_ALREADY_PARTY = -30002;
constexpr int32_t ERROR_PARTY_INVITEFLAG_FALSE = -30003;
constexpr int32_t ERROR_PARTY_NOT_EXIST = -30004;
constexpr int32_t ERROR_PARTY_INVALID_DATETIME = -30005;
constexpr int32_t ERROR_PARTY_OFFLINE_PLAYER = -30006;
constexpr int32_t ERROR_NOT_CONDITION_PARTY_MEMBER = -30007;
constexpr int32_t ERROR_PARTY_NOT_MEMBER = -30008;
constexpr int32_t ERROR_PARTY_NOT_LEADER = -30009;
constexpr int32_t ERROR_PARTY_ALEADY_ENTRUST = -30010;
constexpr int32_t ERROR_PARTY_NULL = -30011;
constexpr int32_t ERROR_PARTY_MEMEBER_NULL = -30012;
constexpr int32_t ERROR_PARTY_FULL = -30013;

// Mentors
constexpr int32_t ERROR_INVALID_SAJE = -35000;
constexpr int32_t ERROR_SAJE_ALEADY_SABU = -35001;
constexpr int32_t ERROR_SAJE_SETUP_FAIL = -35002;
constexpr int32_t ERROR_NOT_EXIST_SAJE = -35003;
constexpr int32_t ERROR_NOT_SAJE_MEMEBER = -35004;
constexpr int32_t ERROR_ALEADY_SAJE = -35005;
constexpr int32_t ERROR_INVALID_FACTION = -35006;
constexpr int32_t ERROR_MAX_JEJA = -35007;
constexpr int32_t ERROR_SAJE_IS_COMPLETE = -35008;
constexpr int32_t ERROR_JEJA_EXIST = -35009;
constexpr int32_t ERROR_NOT_SABU = -35010;
// The name is general, but the value belongs to the mentor block; a full party is
// ERROR_PARTY_FULL, -30013, and a full guild ERROR_MUNPA_JOIN_FULL_MEMBER, -21002.
constexpr int32_t ERROR_MAX_MEMBER = -35011;

// Multiplayer
constexpr int32_t ERROR_MULTIPLAY_NOT_EXIST = -40001;

// Coupons
constexpr int32_t ERROR_COUPON_FIND_NOT_PLAYER = -50001;
constexpr int32_t ERROR_COUPON_FIND_NOT_COUPONNUMBER = -50002;
constexpr int32_t ERROR_COUPON_ALEADY_USE_PLAYER = -50003;
constexpr int32_t ERROR_COUPON_ALEADY_USE_OTHER = -50004;
constexpr int32_t ERROR_COUPON_OVERTIME = -50005;
constexpr int32_t ERROR_COUPON_FAILD_COMMUNICATION = -50006;

// Rewards
constexpr int32_t ERROR_ALEADY_REWARD = -55000;

// Guild war
constexpr int32_t ERROR_GUILDWAR_FIGHTING = -70000;
constexpr int32_t ERROR_GUILDWAR_NOT_ATTACK = -70001;
constexpr int32_t ERROR_GUILDWAR_NOT_MEMBERCOUNT = -70002;
constexpr int32_t ERROR_GUILDWAR_NOT_TOKEN = -70003;
constexpr int32_t ERROR_GUILDWAR_ALEADY_TOKEN_COUNT = -70004;
constexpr int32_t ERROR_GUILDWAR_BUFF_MAX = -70005;
// Four codes concern tokens, and their names are close: -70003, -70004, this one at -70006, and
// -70015.
constexpr int32_t ERROR_GUILDWAR_NEDD_TOKEN = -70006;
constexpr int32_t ERROR_GUILDWAR_NOT_MATCH_GUILD = -70007;
constexpr int32_t ERROR_GUILDWAR_NOT_CONDITION = -70008;
constexpr int32_t ERROR_GUILDWAR_UNEARNED_WIN = -70009;
constexpr int32_t ERROR_GUILDWAR_NOT_TIME = -70010;
constexpr int32_t ERROR_GUILDWAR_NOT_SET_TEAM_TIME = -70011;
// A reward already taken has three codes: -55000 in general, -21009 for guild attendance and this
// one for the guild war.
constexpr int32_t ERROR_GUILDWAR_ALEADY_REWARD = -70012;
constexpr int32_t ERROR_GUILDWAR_NOT_TIME_REWARD = -70013;
constexpr int32_t ERROR_GUILDWAR_BUFF_NOT_HORNOR = -70014;
constexpr int32_t ERROR_GUILDWAR_NOT_TOKEN_COUNT = -70015;
constexpr int32_t ERROR_GUILDWAR_ENERMY_SURRENDER = -70016;
constexpr int32_t ERROR_GUILDWAR_NOT_MEMBER = -70017;
constexpr int32_t ERROR_GUILDWAR_DONT_KICKOUT_GUILD = -70018;

// Items, skill books, pets, shops
constexpr int32_t ERROR_INVALID_ITEM_COUNT = -80000;
constexpr int32_t ERROR_INVALID_MAX_ITEM_GRADE = -80001;
// The prefix is ERRPR, unlike all others, so a search for ERROR_ misses this constant.
constexpr int32_t ERRPR_INVALID_NEED_ITEM = -80002;
constexpr int32_t ERROR_INVALID_EVOLUTION_ITEM_LEVEL = -80003;
constexpr int32_t ERROR_INVALID_ITEM_ENCHANT = -80004;
constexpr int32_t ERROR_INVALID_LEVEL = -80005;
constexpr int32_t ERROR_INVALID_ITEMTYPE = -80006;
constexpr int32_t ERROR_INVALID_MAX_LEVEL_ITEM = -80007;
constexpr int32_t ERROR_INVALID_ITEM_GRADE = -80008;
// Differs from ERROR_INVALID_MAX_LEVEL_ITEM, -80007, only by word order.
constexpr int32_t ERROR_INVALID_MAX_ITEM_LEVEL = -80009;
constexpr int32_t ERROR_INVALID_MAX_STONE_EVOLUTION = -80010;
constexpr int32_t ERROR_ALREADY_LEARN_SKILLBOOK = -80011;
constexpr int32_t ERROR_FULL_LEARN_SKILLBOOK = -80012;
constexpr int32_t ERROR_INVALID_SKILLBOOK_LEARN = -80013;
constexpr int32_t ERROR_INVALID_ATTRIBUTE_STONE_TYPE = -80014;
constexpr int32_t ERROR_INVALID_TITLE = -80015;
constexpr int32_t ERROR_ALREADY_EQUIP_ITEM = -80016;
constexpr int32_t ERROR_INVALID_LOCK_CHANGE = -80017;
constexpr int32_t ERROR_LOCK_ITEM = -80018;
constexpr int32_t ERROR_MAX_PET_LEVEL = -80019;
constexpr int32_t ERROR_INVALID_PETID = -80020;
constexpr int32_t ERROR_INVALID_COUNT = -80021;
constexpr int32_t ERROR_SHOP_LIMIT_OVER = -80022;
constexpr int32_t ERROR_INVALID_LUCKY_SHOP = -80023;
constexpr int32_t ERROR_ALREADY_USE_ITEM = -80024;
constexpr int32_t ERROR_INVALID_USE_ITEM = -80025;
constexpr int32_t ERROR_INVALID_SHOP_ID = -80026;
constexpr int32_t ERROR_INVALID_PAYMENT_SELECT = -80027;
constexpr int32_t ERROR_INVALID_PROPERTY = -80028;

// Pet adventures, inventory and storage, arena, faction war
constexpr int32_t ERROR_INVALID_ADVENTURE_TIME = -81000;
constexpr int32_t ERROR_INVALID_ADVENTURE_AREA = -81001;
constexpr int32_t ERROR_INVALID_ADVENTURE_PET_STATE = -81002;
constexpr int32_t ERROR_INVALID_ADVENTURE_CANCLE = -81003;
// Unlike -307, which covers inventory and storage together, -81004 and -81005 tell the two apart.
constexpr int32_t ERROR_FULL_INVENTORY = -81004;
constexpr int32_t ERROR_FULL_STORAGE = -81005;
constexpr int32_t ERROR_ARENA_CHALLENGE_OVER = -81020;
constexpr int32_t ERROR_ARENA_NOT_TIME = -81021;
constexpr int32_t ERROR_ARENA_CAN_NOT_INVITE = -81022;
constexpr int32_t ERROR_ARENA_PARTY_ZONE_CHANGE = -81023;
constexpr int32_t ERROR_FACTION_NOT_OPEN_TIME = -81040;
constexpr int32_t ERROR_INVALID_ZONE_ENTER = -81041;
constexpr int32_t ERROR_ARENA_PENALTY = -81042;

// Collection books, skills
constexpr int32_t ERROR_INVALID_MONSTER_BOOK_REWARD = -90000;
constexpr int32_t ERROR_INVALID_EQUIP_BOOK_REWARD = -90001;
constexpr int32_t ERROR_INVALID_SKILL_USING = -90100;
constexpr int32_t ERROR_INVALID_SKILL_COOLTIME = -90101;
constexpr int32_t ERROR_INVALID_SKILL_TARGET_EXIST = -90102;
constexpr int32_t ERROR_INVALID_SKILL_TARGET_SPAWN = -90103;
constexpr int32_t ERROR_INVALID_SKILL_STATE = -90104;
// COLLTIME here and COOLTIME in -90101 belong to two codes, not to two spellings of one.
constexpr int32_t ERROR_INVALID_SKILL_COLLTIME_OVER = -90105;
} // namespace ErrorCode
