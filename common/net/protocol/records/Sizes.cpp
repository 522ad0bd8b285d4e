/*
 * Compares the encoded size of the protocol records with literal byte counts while compiling, and
 * adds nothing to the running program. The sizes are sums over the encoded members, without the
 * padding that sizeof would include. Records nest, so one change can break several assertions:
 * another int32_t in _STONE_DATA adds 4 bytes there, 16 to _ITEM_DATA with its four stones, and
 * 160 to _REWARD_DATA with its ten items. Change a number only together with an intended change of
 * the format, which both ends of a connection must share.
 */
#include "net/BinaryConverter.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/Groups.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

// Size of every record on the wire: a mistake in a long field list fails to compile.

static_assert(encodedSize<_DATETIME> == 8);
static_assert(encodedSize<_VECTOR2> == 8);
static_assert(encodedSize<_VECTOR3> == 12);
static_assert(encodedSize<_POS> == 28);
static_assert(encodedSize<_MOVE> == 40);
static_assert(encodedSize<_MINMAX> == 8);
static_assert(encodedSize<_PAIR_DATA> == 8);
static_assert(encodedSize<_PAIR_KEY> == 8);
static_assert(encodedSize<_TRIPLEX_DATA> == 12);
// An encoded size of 0 is possible for a record without encoded members, although sizeof is at
// least 1 for any C++ type.
static_assert(encodedSize<_COMPARE_PAIR_KEY> == 0);
static_assert(encodedSize<_COUPLE> == 0);
static_assert(encodedSize<MotionProb> == 8);
static_assert(encodedSize<_FSM_FLAG> == 32);
// An odd size such as 13 shows that members are packed without alignment.
static_assert(encodedSize<_CLIENT_CHARACTER_INFO> == 13);
static_assert(encodedSize<_CLIENT_PLAYER_INFO> == 12);
static_assert(encodedSize<_CHANNEL> == 16);

static_assert(encodedSize<_STONE_DATA> == 20);
// Eight integers, five random abilities, four stones, two more integers and the expiry: 32 + 20 +
// 80 + 8 + 8.
static_assert(encodedSize<_ITEM_DATA> == 148);
// Ten items take 1480 bytes. The other 200 belong to nPoint, so TOTAL_POINT is 50; changing that
// enum also breaks the assertions for _TARGET, _CREATURE_PC and _USER_DATA.
static_assert(encodedSize<_REWARD_DATA> == 1680);
static_assert(encodedSize<_AURA_DATA> == 20);
static_assert(encodedSize<_EFFECT_DATA> == 16);
static_assert(encodedSize<_SKILL_DATA> == 8);
static_assert(encodedSize<_PASSIVE_DATA> == 4);
static_assert(encodedSize<_ADVENTURE_REWARD_INFO> == 8);
static_assert(encodedSize<_SEASON_PASS_REWARD> == 12);
static_assert(encodedSize<_LIMIT_GACHA> == 8);
static_assert(encodedSize<_SHOP_DATA> == 20);
static_assert(encodedSize<_SHOP_REWARD_DATA> == 28);
static_assert(encodedSize<_LUCKY_SHOP_INFO> == 16);
static_assert(encodedSize<_LUCKY_SHOP_DATA> == 3208);
static_assert(encodedSize<_SALE_SHOP_SALEDATA> == 8);
static_assert(encodedSize<_SALE_SHOP_INFO> == 188);
static_assert(encodedSize<_AUCTION_DATA> == 52);
static_assert(encodedSize<_MAIL_DATA> == 1048);
static_assert(encodedSize<_BONUS_EVENT_DATA> == 36);

// The name takes 1024 bytes, which leaves 34 integers: ten for the two skill arrays and 24 for the
// arrays sized by slot enums.
static_assert(encodedSize<_DECK_DATA> == 1160);
static_assert(encodedSize<_QUEST_DATA> == 28);
static_assert(encodedSize<_MONSTER_BOOK_DATA> == 12);
static_assert(encodedSize<_MONSTER_BOOK> == 284);
// Four values take 16 bytes. Each of the seven equipment slots adds a serial and a whole item, 4 +
// 148 bytes.
static_assert(encodedSize<_PET_DATA> == 1080);
static_assert(encodedSize<_DUNGEON_DATA> == 24);
static_assert(encodedSize<_ATTEND_DATA> == 8);
static_assert(encodedSize<_ACHIEVE_DATA> == 12);
static_assert(encodedSize<_EVENT_DATA> == 28);
static_assert(encodedSize<_STAR_PIECE> == 8);
static_assert(encodedSize<_STAR_SIGN> == 88);
static_assert(encodedSize<_PET_ADVENTURE_DATA> == 36);
static_assert(encodedSize<_MUNPA_SKILL> == 4);
static_assert(encodedSize<_MUNPA_DATA> == 2160);
static_assert(encodedSize<_MUMPA_MEMBER_DATA> == 16);
static_assert(encodedSize<_HONOR_DATA> == 1152);
static_assert(encodedSize<_TITLE_DATA> == 8);
static_assert(encodedSize<_ARENA_DATA> == 125);
static_assert(encodedSize<_EQUIP_BOOK> == 40);
static_assert(encodedSize<_MUNPA_AGIT_DATA> == 72);
static_assert(encodedSize<_CHAT_BLOCK> == 25);
static_assert(encodedSize<_SEASON_PASS> == 416);
static_assert(encodedSize<_SAJE> == 20);
static_assert(encodedSize<_CLOTH_BOOK> == 12);
static_assert(encodedSize<_GIBO_DATA> == 112);
// The largest record here, and one that contains many of the others. When several assertions fail,
// correct the small records first, because their sizes add up to this one.
static_assert(encodedSize<_USER_DATA> == 205039);
static_assert(encodedSize<_PET_ADVENTURE_INFO> == 40);

static_assert(encodedSize<_CREATURE_PC> == 10290);
// All members except fAbility take 2092 bytes. The remaining 440 are 110 floats, so TOTAL_ABILITY
// is 110.
static_assert(encodedSize<_CREATURE_NPC> == 2532);
static_assert(encodedSize<_TARGET> == 252);
static_assert(encodedSize<_ATTACK_TIME> == 24);
static_assert(encodedSize<_DAMAGE_METER> == 1032);
static_assert(encodedSize<_BOSS_DAMAGE_DATA> == 1044);
static_assert(encodedSize<_CHARACTER_POINT> == 16);
static_assert(encodedSize<_ITEM_POINT> == 24);
static_assert(encodedSize<_CHALLENGE_POINT> == 16);
static_assert(encodedSize<_CHARACTER_INFO> == 112);
static_assert(encodedSize<_CHARACTER_LOG_DATA> == 12);
static_assert(encodedSize<_RANKING_DATA> == 144);
static_assert(encodedSize<_BUTCHER_USER_DATA> == 29);
static_assert(encodedSize<_FACTION_DUNGEON_LOG> == 37);

static_assert(encodedSize<_PARTY_MEMBER> == 10298);
static_assert(encodedSize<_PARTY> == 51551);
static_assert(encodedSize<_PARTY_MEMBER_PROFILE> == 90);
static_assert(encodedSize<_PARTY_PROFILE> == 511);
static_assert(encodedSize<_PARTY_ARENA> == 52172);
static_assert(encodedSize<_Leader_Entrust> == 20);
static_assert(encodedSize<_MUNPA_MEMBER> == 10298);
static_assert(encodedSize<_FIND_MUMPA_MEMBER_DATA> == 1032);
static_assert(encodedSize<_MUNPA_LOG> == 45);
static_assert(encodedSize<_MUNPA_STORAGE_ITEM> == 12);
static_assert(encodedSize<_MUNPA_STORAGE> == 964);
static_assert(encodedSize<_MUNPA_STORAGE_LOG> == 49);
static_assert(encodedSize<_MUNPA_DUNGEON> == 51624);
static_assert(encodedSize<_MUNPA_ARENA> == 8);
static_assert(encodedSize<_MUNPA_ARENA_LOG> == 1040);
static_assert(encodedSize<_MUNPA_ARENA_RANKING> == 2068);
static_assert(encodedSize<_MUNPA_AGIT_ADMIN_RESERVE> == 20);
static_assert(encodedSize<_MUNPA_AGIT_FIRE_TYPE> == 12);
static_assert(encodedSize<_MUNPA_AGIT_FOOD_DATA> == 148);
static_assert(encodedSize<_SAJE_DATA> == 65);
static_assert(encodedSize<_SAJE_MEMBER> == 573);
// Builds on the two lines above: 65 bytes of _SAJE_DATA are part of the 573 of a member, and five
// members and the id give 2869.
static_assert(encodedSize<_SAJE_INFO> == 2869);
static_assert(encodedSize<_SABU_LIST> == 1056);
static_assert(encodedSize<_ARENA_LOG> == 102);
static_assert(encodedSize<_ARENA_PLAYER> == 1056);
static_assert(encodedSize<_ARENA_SCHEDULE> == 60);
static_assert(encodedSize<_ARENA_SEASON> == 24);
static_assert(encodedSize<_ARENA_TEAM_LOG> == 44);
