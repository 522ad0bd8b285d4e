#include "packets/PacketManager.h"

#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/SocketMng.h"

PacketManager& packets() { return *SocketMng::Inst()->PacketManager; }

void PacketManager::AddPreBroadcastPck()
{
    AddEvent(_PACKET_SEND_ABILITY_UPDATE_ID, {this, &PacketManager::Recv_AbilityUpdate});
    AddEvent(_PACKET_BROADCAST_ATTEND_UPDATE_ID, {this, &PacketManager::Recv_Attend_UPDATE});
    AddEvent(_PACKET_BROADCAST_EVENT_UPDATE_ID, {this, &PacketManager::Recv_Event_Update});
    AddEvent(_PACKET_BROADCAST_SAJE_UPDATE_ID, {this, &PacketManager::Recv_SajeUpdate});
    AddEvent(_PACKET_BROADCAST_SAJEMEMBER_UPDATE_ID, {this, &PacketManager::Recv_SajeMemberUpdate});
    AddEvent(_PACKET_SEND_LUCKY_SHOP_LIST_ID, {this, &PacketManager::Recv_LuckyShopList});
}

void PacketManager::AddBroadcastPck()
{
    AddEvent(_PACKET_BROADCAST_CLOSE_ID, {this, &PacketManager::Recv_CLOSE});
    AddEvent(_PACKET_BROADCAST_ERRORCODE_ID, {this, &PacketManager::Recv_ERRORCODE});
    AddEvent(_PACKET_BROADCAST_CREATURE_ADD_ID, {this, &PacketManager::Recv_CREATURE_ADD});
    AddEvent(_PACKET_BROADCAST_CREATURE_REMOVE_ID, {this, &PacketManager::Recv_CREATURE_REMOVE});
    AddEvent(_PACKET_BROADCAST_CREATURE_MOVE_ID, {this, &PacketManager::Recv_CREATURE_MOVE});
    AddEvent(_PACKET_BROADCAST_CREATURE_ATTACK_ID, {this, &PacketManager::Recv_CREATURE_ATTACK});
    AddEvent(_PACKET_BROADCAST_CREATURE_UPDATE_ID, {this, &PacketManager::Recv_CREATURE_UPDATE});
    AddEvent(_PACKET_BROADCAST_CREATURE_DIE_ID, {this, &PacketManager::Recv_CREATURE_DIE});
    AddEvent(_PACKET_BROADCAST_CREATURE_HEAL_ID, {this, &PacketManager::Recv_CREATURE_HEAL});
    AddEvent(_PACKET_BROADCAST_CREATURE_TARGET_ID, {this, &PacketManager::Recv_CREATURE_TARGET});
    AddEvent(_PACKET_BROADCAST_PC_INFO_ID, {this, &PacketManager::RecvBroadcast_PC_INFO});
    AddEvent(_PACKET_RESPONSE_PC_INFO_ID, {this, &PacketManager::Recv_PC_INFO});
    AddEvent(_PACKET_RESPONSE_NPC_INFO_ID, {this, &PacketManager::Recv_NPC_INFO});
    AddEvent(_PACKET_BROADCAST_CREATURE_COLLECT_ID, {this, &PacketManager::Recv_CREATURE_COLLECT});
    AddEvent(_PACKET_BROADCAST_CREATURE_CASTING_ID, {this, &PacketManager::Recv_CREATURE_CASTING});
    AddEvent(_PACKET_BROADCAST_UPDATE_AURA_ID, {this, &PacketManager::Recv_UPDATE_AURA});
    AddEvent(_PACKET_BROADCAST_ADD_AURA_ID, {this, &PacketManager::Recv_ADD_AURA});
    AddEvent(_PACKET_BROADCAST_DEL_AURA_ID, {this, &PacketManager::Recv_DEL_AURA});
    AddEvent(_PACKET_BROADCAST_HIT_ID, {this, &PacketManager::Recv_BroadCast_Hit});
    AddEvent(_PACKET_BROADCAST_APPEAR_BUTCHER_ID, {this, &PacketManager::Recv_APPEAR_BUTCHER});
    AddEvent(_PACKET_BROADCAST_BUTCHER_POINT_ID, {this, &PacketManager::Recv_BUTCHER_POINT});
    AddEvent(_PACKET_BROADCAST_APPEAR_FIELD_BOSS_ID, {this, &PacketManager::Recv_APPEAR_FIELD_BOSS});
    AddEvent(_PACKET_SEND_CREATURE_SEQUENCEID_ID, {this, &PacketManager::Recv_CreatureSequenceid});
    AddEvent(_PACKET_NPC_DEBUG_POS_ID, {this, &PacketManager::Recv_DEBUG_POS});
    AddEvent(_PACKET_SEND_FORCE_ZONE_CHANGE_ID, {this, &PacketManager::Recv_ForceZoneChange});
    AddEvent(_PACKET_BROADCAST_PLAYER_LEVEL_ID, {this, &PacketManager::Recv_PLAYER_LEVEL});
    AddEvent(_PACKET_BROADCAST_PLAYER_REWARD_ID, {this, &PacketManager::Recv_PLAYER_REWARD});
    AddEvent(_PACKET_SEND_GOLD_INFO_ID, {this, &PacketManager::Recv_GOLD_INFO});
    AddEvent(_PACKET_BROADCAST_DATETIME_UPDATE_ID, {this, &PacketManager::Recv_DateTimeUpdate});
    AddEvent(_PACKET_BROADCAST_DAILY_INFO_ID, {this, &PacketManager::Recv_DailyInfo});
    AddEvent(_PACKET_BROADCAST_PLAYER_EXP_ID, {this, &PacketManager::Recv_UpdateExp});
    AddEvent(_PACKET_BROADCAST_PLAYER_ABILITY_ID, {this, &PacketManager::Recv_PlayerAbility});
    AddEvent(_PACKET_BROADCAST_NICKNAME_CHANGE_ID, {this, &PacketManager::Recv_NicknameChange});
    AddEvent(_PACKET_BROADCAST_ITEM_PACK_RESULT_ID, {this, &PacketManager::Recv_ITEM_PACK_RESULT});
    AddEvent(_PACKET_BROADCAST_ITEM_PACK_CHOICE_LIST_ID, {this, &PacketManager::Recv_ITEM_PACK_CHOICE_LIST});
    AddEvent(_PACKET_SEND_INVENTORY_INFO_ID, {this, &PacketManager::Recv_InventoryInfo});
    AddEvent(_PACKET_SEND_DECK_INFO_ID, {this, &PacketManager::Recv_DeckInfo});
    AddEvent(_PACKET_SEND_STORAGE_INFO_ID, {this, &PacketManager::Recv_StorageInfo});
    AddEvent(_PACKET_BROADCAST_QUEST_UPDATE_ID, {this, &PacketManager::Recv_QUEST_UPDATE});
    AddEvent(_PACKET_BROADCAST_FIELD_CLEAR_ID, {this, &PacketManager::Recv_FIELD_CLEAR});
    AddEvent(_PACKET_BROADCAST_DUNGEON_CLEAR_ID, {this, &PacketManager::Recv_DUNGEON_CLEAR});
    AddEvent(_PACKET_BROADCAST_DUNGEON_WAVE_ID, {this, &PacketManager::Recv_DUNGEON_WAVE});
    AddEvent(_PACKET_BROADCAST_DUNGEON_PLAY_ID, {this, &PacketManager::Recv_DUNGEON_PLAY});
    AddEvent(_PACKET_BROADCAST_DUNGEON_RANK_ID, {this, &PacketManager::Recv_DUNGEON_RANK});
    AddEvent(_PACKET_BROADCAST_DUNGEON_TIMEOUT_ID, {this, &PacketManager::Recv_DUNGEON_TIMEOUT});
    AddEvent(_PACKET_BROADCAST_DUNGEON_WAVE_TIME_ID, {this, &PacketManager::Recv_DUNGEON_WAVE_TIME});
    AddEvent(_PACKET_BROADCAST_DUNGEON_BOSS_COUNT_ID, {this, &PacketManager::Recv_DUNGEON_BOSS_COUNT});
    AddEvent(_PACKET_RESPONSE_TUTORIAL_ID, {this, &PacketManager::Recv_RESPONSE_TUTORIAL});
    AddEvent(_PACKET_BROADCAST_DUNGEON_INFO_ID, {this, &PacketManager::RecvDugeonInfo});
    AddEvent(_PACKET_BROADCAST_DUNGEON_EXIT_ID, {this, &PacketManager::Recv_DUNGEON_EXIT});
    AddEvent(_PACKET_BROADCAST_DAMAGE_METER_ID, {this, &PacketManager::Recv_DamageMeter});
    AddEvent(_PACKET_SEND_BOSS_DAMAGE_METER_ID, {this, &PacketManager::Recv_BossDamageMeter});
    AddEvent(_PACKET_BROADCAST_PET_UPDATE_ID, {this, &PacketManager::Recv_PET_UPDATE});
    AddEvent(_PACKET_RESPONSE_MONSTER_BOOK_INFO_ID, {this, &PacketManager::Recv_MONSTER_BOOK_INFO});
    AddEvent(_PACKET_BROADCAST_ACHIEVE_UPDATE_ID, {this, &PacketManager::Recv_Achieve_Update});
    AddEvent(_PACKET_SEND_PET_ADVENTURE_EXPIRE_ID, {this, &PacketManager::Recv_PetAdventureExpire});
    AddEvent(_PACKET_SEND_PET_ADVENTURE_INFO_ID, {this, &PacketManager::Recv_PetAdventureInfo});
    AddEvent(_PACKET_BROADCAST_TITLE_SELECT_ID, {this, &PacketManager::Recv_TITLE_SELECT});
    AddEvent(_PACKET_BROADCAST_TITLE_STATE_UPDATE_ID, {this, &PacketManager::Recv_TITLE_STATE_UPDATE});
    AddEvent(_PACKET_SEND_EQUIP_BOOK_INFO_ID, {this, &PacketManager::Recv_EquipBookInfo});
    AddEvent(_PACKET_BROADCAST_NICKNAME_COLOR_CHANGE_ID, {this, &PacketManager::Recv_NicknameColorChange});
    AddEvent(_PACKET_BROADCAST_ROULETTEPOINT_UPDATE_ID, {this, &PacketManager::Recv_Roulettepoint_Update});
    AddEvent(_PACKET_SEND_SEASON_PASS_INFO_ID, {this, &PacketManager::Recv_UpdateSeasonpass});
    AddEvent(_PACKET_BROADCAST_PLAYER_CHAT_ID, {this, &PacketManager::Recv_PLAYER_CHAT});
    AddEvent(_PACKET_BROADCAST_NOTICE_ID, {this, &PacketManager::Recv_NOTICE});
    AddEvent(_PACKET_SEND_COUPLE_BREAKUP_ID, {this, &PacketManager::Recv_CoupleBreakup});
    AddEvent(_PACKET_SEND_COUPLE_ALLOW_ID, {this, &PacketManager::Recv_CoupleAllow});
    AddEvent(_PACKET_BROADCAST_MUNPAMEMBER_UPDATE_ID, {this, &PacketManager::Recv_MunpaMemberUpdate});
    AddEvent(_PACKET_BROADCAST_AGIT_EXIT_ID, {this, &PacketManager::Recv_AgitExit});
    AddEvent(_PACKET_BROADCAST_MUNPA_AGIT_FIRE_ID, {this, &PacketManager::Recv_MunpaAgitFire});
    AddEvent(_PACKET_BROADCAST_MUNPA_AGIT_SYMBOL_ID, {this, &PacketManager::Recv_MunpaAgitSymbol});
    AddEvent(_PACKET_BROADCAST_CREATURE_DIE_FACTION_ID, {this, &PacketManager::Recv_CreatureDieFaction});
    AddEvent(_PACKET_SEND_ARENA_GAME_RESULT_ID, {this, &PacketManager::Recv_ArenaGameResult});
    AddEvent(_PACKET_BROADCAST_MUNPA_ARENA_ID, {this, &PacketManager::Recv_MunpaArena});
    AddEvent(_PACKET_BROADCAST_MUNPA_DUNGEON_INFO_ID, {this, &PacketManager::Recv_MunpaDungeonState});
    AddEvent(_PACKET_BROADCAST_CREATURE_DIE_ARENA_TEAM_ID, {this, &PacketManager::Recv_CreatureDieArenaTeam});
    AddEvent(_PACKET_SEND_ARENA_PARTY_INVITE_ID, {this, &PacketManager::Recv_ArenaPartyInvite});
    AddEvent(_PACKET_SEND_ARENA_PARTY_KICKOUT_ID, {this, &PacketManager::Recv_ArenaPartyKickout});
    AddEvent(_PACKET_BROADCAST_ARENA_PARTY_MATCHINFO_ID, {this, &PacketManager::Recv_ArenaPartyMatchInfo});
    AddEvent(_PACKET_BROADCAST_ARENA_PARTY_UPDATE_ID, {this, &PacketManager::Recv_ArenaPartyUpdate});
    AddEvent(_PACKET_BROADCAST_TEAM_ARENA_PARTY_INFO_ID, {this, &PacketManager::Recv_ArenaPartyInfo});
    AddEvent(_PACKET_SEND_ARENA_TEAM_GAME_RESULT_ID, {this, &PacketManager::Recv_ArenaTeamGameResult});
    AddEvent(_PACKET_SEND_ARENA_TEAM_RESULT_ID, {this, &PacketManager::Recv_ArenaTeamResult});
    AddEvent(_PACKET_SEND_ARENA_PLAYTIME_ID, {this, &PacketManager::Recv_ArenaPlayTime});
    AddEvent(_PACKET_SEND_ARENA_PARTY_LIAISE_ID, {this, &PacketManager::Recv_ArenaLiaise});
    AddEvent(_PACKET_SEND_CREATE_ARENA_BUFF_ID, {this, &PacketManager::Recv_ArenaCreateBuff});
    AddEvent(_PACKET_SEND_GET_ARENA_BUFF_ID, {this, &PacketManager::Recv_ArenaGetBuff});
    AddEvent(_PACKET_BROADCAST_ARENA_PLAYER_POINT_UPDATE_ID, {this, &PacketManager::Recv_ArenaPlayerUpdate});
    AddEvent(_PACKET_BROADCAST_ARENA_EXIT_ID, {this, &PacketManager::Recv_ArenaExit});
    AddEvent(_PACKET_BROADCAST_ARENA_TIMEOUT_ID, {this, &PacketManager::Recv_ArenaTimeOut});
    AddEvent(_PACKET_BROADCAST_ARENA_NPC_DIE_ID, {this, &PacketManager::Recv_ArenaNpcDie});
    AddEvent(_PACKET_SEND_ARENA_START_ID, {this, &PacketManager::Recv_ArenaStart});
    AddEvent(_PACKET_BROADCAST_SHOP_UPDATE_ID, {this, &PacketManager::Recv_ShopUpdate});
    AddEvent(_PACKET_BROADCAST_SALE_SHOP_ID, {this, &PacketManager::Recv_SaleShop});
    AddEvent(_PACKET_SEND_NEXTSHOP_INFO_ID, {this, &PacketManager::Recv_NextshopInfo});
    AddEvent(_PACKET_BROADCAST_UPDATE_EFFECT_ID, {this, &PacketManager::Recv_UpdateEffect});
    AddEvent(_PACKET_BROADCAST_PARTY_UPDATE_ID, {this, &PacketManager::Recv_Party_Update});
    AddEvent(_PACKET_BROADCAST_PARTYMEMBER_UPDATE_ID, {this, &PacketManager::Recv_Party_MemberUpdate});
    AddEvent(_PACKET_BROADCAST_PARTY_LEADER_ENTRUST_ID, {this, &PacketManager::Recv_Party_LeaderEntrust});
    AddEvent(_PACKET_SEND_PARTY_INVITE_ID, {this, &PacketManager::Recv_SendPartyInvite});
    AddEvent(_PACKET_SEND_PARTY_KICKOUT_ID, {this, &PacketManager::Recv_PartyKickOut});
    AddEvent(_PACKET_RESPONSE_PARTY_START_ID, {this, &PacketManager::Recv_PARTY_START});
    AddEvent(_PACKET_SEND_ENTRUST_REPLAY_ID, {this, &PacketManager::Recv_EntrustReply});
    AddEvent(_PACKET_BROADCAST_JEJA_REFUSED_ID, {this, &PacketManager::Recv_JejaRefused});
}
