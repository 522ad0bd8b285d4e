/*
 * Declares the guild, manor and faction requests as one group on top of PacketDispatcher. The base
 * is inherited virtually, so a class that combines several such groups still holds a single
 * dispatcher. Each Send_ method takes first a listener typed on the reply it waits for, then the
 * values for the request, if there are any. The reply structs are declared on the spot by the word
 * `struct` in the parameter lists, which spares includers the protocol definitions. Code that
 * reads the fields of a reply has to include the matching protocol header itself.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of guilds (munpa), their manors (agit) and wars, and of factions.
class GuildPackets : public virtual PacketDispatcher
{
public:
    // Name, mark and notice are three neighbouring string views, so swapped arguments still
    // compile. The views don't own their text: the buffers must stay alive at least until the call
    // returns.
    void Send_RegistMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_REGIST_MUNPA>& action,
                          std::string_view szMunpaName, std::string_view szMark, std::string_view szNotice,
                          int32_t nJoinType);
    // Takes a single skill ID, whereas Send_ReqMunpaBuySkill takes a list and has a different
    // reply type.
    void Send_RegistMunpaSkill(const PacketListener<struct _PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL>& action,
                               uint32_t dwMunpaID, int32_t nSkillID);
    void Send_ReqLevelMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_LEVEL_MUNPA>& action, uint32_t dwMunpaID,
                            int32_t nLevel);
    void Send_ReqModifyMunpaName(const PacketListener<struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME>& action,
                                 uint32_t dwMunpaID, std::string_view szMunpaName);
    void Send_ReqModifyMunpaMark(const PacketListener<struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK>& action,
                                 uint32_t dwMunpaID, std::string_view szMark);
    // The join type is a plain integer, as in Send_RegistMunpa, so the compiler can't check that
    // it is one of the valid kinds.
    void Send_ReqModifyMunpaJoin(const PacketListener<struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE>& action,
                                 uint32_t dwMunpaID, int32_t nJoinType);
    void Send_ReqRefreshMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_REFRESH_MUNPA>& action,
                              uint32_t dwMunpaID);
    void Send_ReqJoinMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_JOIN_MUNPA>& action, uint32_t dwMunpaID);
    // The member ID is signed here but unsigned in Send_ReqDelegateMunpa and Send_ReqAllowMunpa.
    // An ID above 2147483647 changes sign when passed: 3000000000 arrives as -1294967296.
    void Send_ReqKickoutMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_KICKOUT_MUNPA>& action,
                              uint32_t dwMunpaID, int32_t nMemberID, int32_t nDroptype, std::string_view szMemberName);
    void Send_ReqAttendMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_ATTEND_MUNPA>& action,
                             uint32_t dwMunpaID);
    void Send_ReqUnregistMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_UNREGIST_MUNPA>& action,
                               uint32_t dwMunpaID);
    // The grade is an enum, which can't be declared on the spot like the reply structs. This is
    // why Enums.h has to be included above.
    void Send_ReqDelegateMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_DELEGATE_MUNPA>& action,
                               uint32_t dwMunpaID, uint32_t nMemberID, eMUNPAGRADE eMunpaGrade);
    void Send_ReqAllowMunpa(const PacketListener<struct _PACKET_SERVER_CLIENT_ALLOW_MUNPA>& action, uint32_t dwMunpaID,
                            uint32_t nMemberID, std::string_view szMemberName);
    void Send_ReqDonateMunpaPoint(const PacketListener<struct _PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT>& action,
                                  uint32_t dwMunpaID, int32_t nPoint);
    // The amount is a signed 32-bit value, so one call can carry at most 2147483647 gold.
    void Send_ReqDonateMunpaGold(const PacketListener<struct _PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD>& action,
                                 uint32_t dwMunpaID, int32_t nGold);
    // Has no guild ID parameter, unlike the donation requests above; the refresh type is the only
    // value the caller chooses.
    void Send_ReqMunpaQuestRefresh(const PacketListener<struct _PACKET_RESPONSE_MUNPA_QUEST_REFRESH>& action,
                                   int32_t nRefreshType);
    void Send_ReqMunpaRewardAttend(const PacketListener<struct _PACKET_RESPONSE_MUNPA_REWARD_ATTEND>& action,
                                   uint32_t dwMunpaID);
    // A span accepts a vector or an array of int32_t without copying it. To buy one skill, pass an
    // array of one element.
    void Send_ReqMunpaBuySkill(const PacketListener<struct _PACKET_RESPONSE_MUNPA_BUY_SKILL>& action,
                               uint32_t dwMunpaID, std::span<const int32_t> nSkillID);
    void
    Send_ReqRegistMunpaWantedPlayer(const PacketListener<struct _PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER>& action,
                                    uint32_t dwEnemyID);
    void Send_ReqAllowWantedPlayer(const PacketListener<struct _PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER>& action,
                                   uint32_t dwEnemyID);
    // Not interchangeable with Send_ReqDeleteWantedPlayer: both take just the enemy's ID, but
    // their reply types differ, so each needs its own listener.
    void
    Send_ReqUnRegistWantedPlayer(const PacketListener<struct _PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER>& action,
                                 uint32_t dwEnemyID);
    // Takes no guild ID, whereas the methods that change the name, the mark and the join type do.
    void Send_ReqModifyMunpaNotice(const PacketListener<struct _PACKET_RESPONSE_MODIFY_MUNPA_NOTICE>& action,
                                   std::string_view szNotice);
    // The struct name must be spelled exactly as in its definition, here and in onDonateInfo. Any
    // other spelling would compile in this header, because it would silently declare a new,
    // incomplete type.
    void Send_ReqDonateInfo(const PacketListener<struct _PACKET_RESPONSE_DONATE_LIMIE_INFO>& action);
    /// Requests how much the player has donated to guilds today, and stores the amounts in the player's record.
    void UpdateDonateInfo();
    void Send_ReqFindWantedPlayer(const PacketListener<struct _PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER>& action,
                                  uint32_t dwEnemyID);
    void Send_ReqDeleteWantedPlayer(const PacketListener<struct _PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER>& action,
                                    uint32_t dwEnemyID);
    void Send_ReqBuyMunpaItem(const PacketListener<struct _PACKET_RESPONSE_BUY_MUNPA_ITEM>& action, int32_t nShopID,
                              int32_t nCount);
    // Four integers of the same type follow the listener, so the compiler can't catch a wrong
    // order: item, count, rewarded player, serial.
    void Send_ReqMunpaRewardItem(const PacketListener<struct _PACKET_RESPONSE_MUNPA_REWARD_ITEM>& action,
                                 int32_t nItemID, int32_t nCount, int32_t nRewardPlayerID, int32_t nSerial);
    void Send_ReqMunpaStorageInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_STORAGE_INFO>& action);
    // The guild comes before the player here, but after it in Send_ReqMunpaAgitCreate,
    // Send_ReqMunpaAgitInfo and Send_ReqMunpaAgitLevelUp. For guild 7 and player 42, pass 7, 42
    // here and 42, 7 there.
    void Send_ReqMunpaDungeonInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& action,
                                  int32_t nMunpaID, int32_t nPlayerID);
    void Send_ReqMunpaAgitCreate(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_CREATE>& action,
                                 int32_t nPlayerID, int32_t nMunpaID, int32_t nShopID);
    void Send_ReqMunpaAgitOpen(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_OPEN>& action, int32_t nMunpaID,
                               int32_t nAgitOpen, int32_t nOutSiderOpen, int32_t nAllyOpen);
    void Send_ReqMunpaAgitAdmin(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_ADMIN>& action,
                                int32_t nMunpaID, int32_t nType, int32_t nWantAdmin);
    // Both materials are separate parameters rather than a span, so a call always names exactly
    // two values.
    void Send_ReqMunpaAgitFoodMake(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE>& action,
                                   int32_t nMunpaID, int32_t nFoodID, int32_t nMaterial01, int32_t nMaterial02);
    void Send_ReqMunpaAgitFoodInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO>& action,
                                   int32_t nMunpaID);
    void Send_ReqMunpaAgitFoodEat(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>& action,
                                  int32_t nMunpaID, int32_t nFoodID);
    // The count is 16 bits wide and holds 0 to 65535. A larger integer wraps on the way in: 70000
    // becomes 4464.
    void Send_ReqMunpaAgitPotionMake(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE>& action,
                                     int32_t nMunpaID, int32_t nItemID, int32_t nMaterial01, int32_t nMaterial02,
                                     uint16_t nItemCount);
    void Send_ReqMunpaAgitSymbolLevelUp(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP>& action,
                                        int32_t nMunpaID);
    void Send_ReqMunpaAgitFirePlace(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE>& action,
                                    int32_t nMunpaID, int32_t nFireID);
    void Send_ReqMunpaAgitInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_INFO>& action, int32_t nPlayerID,
                               int32_t nMunpaID);
    void Send_ReqMunpaAgitLevelUp(const PacketListener<struct _PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP>& action,
                                  int32_t nPlayerID, int32_t nMunpaID);
    // The reply type really is spelled RESPONESE, as in the next method. Changing it only here
    // would name a different type. The guild ID is unsigned in these two, while the other manor
    // methods take it signed.
    void Send_ReqMunpaAgitAdminSetting(const PacketListener<struct _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING>& action,
                                       uint32_t dwMunpaID, std::span<const int32_t> nAdminTableID);
    void Send_ReqMunpaAgitAdminReserve(const PacketListener<struct _PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE>& action,
                                       uint32_t dwMunpaID);
    void Send_ReqMunpaArena(const PacketListener<struct _PACKET_RESPONSE_MUNPA_ARENA>& action, uint32_t dwMunpaID,
                            uint32_t dwPlayerID);
    void
    Send_ReqMunpaArenaReceiptCancel(const PacketListener<struct _PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL>& action,
                                    uint32_t dwMunpaID);
    void Send_RequestMunpaArenaBattleInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO>& action,
                                          uint32_t dwMunpaID, uint32_t dwPlayerID);
    // The shop comes first, then guild and player. The lower-case `r` after the underscore is part
    // of the name, unlike in the method above.
    void Send_requestMunpaArenaShopInfo(const PacketListener<struct _PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO>& action,
                                        int32_t nShopID, uint32_t dwMunpaID, uint32_t dwPlayerID);
    void Send_ReqReceiptMunpaArena(const PacketListener<struct _PACKET_RESPONSE_RECEIPT_MUNPA_ARENA>& action,
                                   int32_t nMunpaID, int32_t nZoneID);
    // Needs nothing but the listener, since the caller has no value to choose.
    void
    Send_FactionDungeonStatusBoard(const PacketListener<struct _PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& action);

private:
    // Has the form of a listener callback for the reply type of Send_ReqDonateInfo: it receives
    // the held reply and returns an int32_t result.
    int32_t onDonateInfo(const Held<struct _PACKET_RESPONSE_DONATE_LIMIE_INFO>& reply);
};
