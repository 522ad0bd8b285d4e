/*
 * Turns guild calls into request packets and passes each one, with the caller's listener, to
 * request(). The Send_ methods keep no state and test no argument, so an empty name or a zero ID
 * goes into the packet like any other value. Packets are filled with designated initialisers,
 * which C++20 requires in the order of the struct's fields; that is why some lists run in a
 * different order from the parameters. The donation limit is the exception to this plain
 * forwarding: UpdateDonateInfo sends the request with a handler of this class, and onDonateInfo
 * stores the answer in the shared user object.
 */
#include "packets/GuildPackets.h"

#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Guild.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/records/User.h"
#include "player/User.h"

// Takes no guild ID, unlike the later changes to name, mark and join type. The text arguments are
// string_views that initialise the fields implicitly; changing a field to std::string would stop
// this compiling, because its constructor from string_view is explicit.
void GuildPackets::Send_RegistMunpa(const PacketListener<_PACKET_SERVER_CLIENT_REGIST_MUNPA>& action,
                                    std::string_view szMunpaName, std::string_view szMark, std::string_view szNotice,
                                    int32_t nJoinType)
{
    request(
        _PACKET_CLIENT_SERVER_REGIST_MUNPA{
            .szMunpaName = szMunpaName, .szMark = szMark, .szNotice = szNotice, .nJoinType = nJoinType},
        action);
}

// Carries one skill per request. Send_ReqMunpaBuySkill is the variant that takes a list, and it
// uses a different packet and response type.
void GuildPackets::Send_RegistMunpaSkill(const PacketListener<_PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL>& action,
                                         uint32_t dwMunpaID, int32_t nSkillID)
{
    request(_PACKET_CLIENT_SERVER_REGIST_MUNPA_SKILL{.dwMunpaID = dwMunpaID, .nSkillID = nSkillID}, action);
}

// The level comes from the caller; nothing here reads or computes it from stored guild data.
void GuildPackets::Send_ReqLevelMunpa(const PacketListener<_PACKET_SERVER_CLIENT_LEVEL_MUNPA>& action,
                                      uint32_t dwMunpaID, int32_t nLevel)
{
    request(_PACKET_CLIENT_SERVER_LEVEL_MUNPA{.dwMunpaID = dwMunpaID, .nLevel = nLevel}, action);
}

// Name, mark and join type each have their own packet. Changing two of them takes two requests
// with two separate replies, so one may succeed while the other fails.
void GuildPackets::Send_ReqModifyMunpaName(const PacketListener<_PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME>& action,
                                           uint32_t dwMunpaID, std::string_view szMunpaName)
{
    request(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME{.dwMunpaID = dwMunpaID, .szMunpaName = szMunpaName}, action);
}

void GuildPackets::Send_ReqModifyMunpaMark(const PacketListener<_PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK>& action,
                                           uint32_t dwMunpaID, std::string_view szMark)
{
    request(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_MARK{.dwMunpaID = dwMunpaID, .szMark = szMark}, action);
}

void GuildPackets::Send_ReqModifyMunpaJoin(const PacketListener<_PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE>& action,
                                           uint32_t dwMunpaID, int32_t nJoinType)
{
    request(_PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE{.dwMunpaID = dwMunpaID, .nJoinType = nJoinType}, action);
}

void GuildPackets::Send_ReqRefreshMunpa(const PacketListener<_PACKET_SERVER_CLIENT_REFRESH_MUNPA>& action,
                                        uint32_t dwMunpaID)
{
    request(_PACKET_CLIENT_SERVER_REFRESH_MUNPA{.dwMunpaID = dwMunpaID}, action);
}

void GuildPackets::Send_ReqJoinMunpa(const PacketListener<_PACKET_SERVER_CLIENT_JOIN_MUNPA>& action, uint32_t dwMunpaID)
{
    request(_PACKET_CLIENT_SERVER_JOIN_MUNPA{.dwMunpaID = dwMunpaID}, action);
}

// The member's ID and name are sent side by side without being compared, so the caller must take
// both from the same member entry.
void GuildPackets::Send_ReqKickoutMunpa(const PacketListener<_PACKET_SERVER_CLIENT_KICKOUT_MUNPA>& action,
                                        uint32_t dwMunpaID, int32_t nMemberID, int32_t nDroptype,
                                        std::string_view szMemberName)
{
    request(
        _PACKET_CLIENT_SERVER_KICKOUT_MUNPA{
            .dwMunpaID = dwMunpaID, .nMemberID = nMemberID, .nDroptype = nDroptype, .szMemberName = szMemberName},
        action);
}

void GuildPackets::Send_ReqAttendMunpa(const PacketListener<_PACKET_SERVER_CLIENT_ATTEND_MUNPA>& action,
                                       uint32_t dwMunpaID)
{
    request(_PACKET_CLIENT_SERVER_ATTEND_MUNPA{.dwMunpaID = dwMunpaID}, action);
}

void GuildPackets::Send_ReqUnregistMunpa(const PacketListener<_PACKET_SERVER_CLIENT_UNREGIST_MUNPA>& action,
                                         uint32_t dwMunpaID)
{
    request(_PACKET_CLIENT_SERVER_UNREGIST_MUNPA{.dwMunpaID = dwMunpaID}, action);
}

// nMemberID is unsigned here but signed in Send_ReqKickoutMunpa. A caller that passes -1 sends
// 4294967295 through this method, so a negative marker doesn't survive the conversion.
void GuildPackets::Send_ReqDelegateMunpa(const PacketListener<_PACKET_SERVER_CLIENT_DELEGATE_MUNPA>& action,
                                         uint32_t dwMunpaID, uint32_t nMemberID, eMUNPAGRADE eMunpaGrade)
{
    request(_PACKET_CLIENT_SERVER_DELEGATE_MUNPA{.dwMunpaID = dwMunpaID,
                                                 .nMemberID = nMemberID,
                                                 .eMunpaGrade = eMunpaGrade},
            action);
}

// As with a kick-out, ID and name travel together and must describe one player. The ID is unsigned
// here.
void GuildPackets::Send_ReqAllowMunpa(const PacketListener<_PACKET_SERVER_CLIENT_ALLOW_MUNPA>& action,
                                      uint32_t dwMunpaID, uint32_t nMemberID, std::string_view szMemberName)
{
    request(
        _PACKET_CLIENT_SERVER_ALLOW_MUNPA{.dwMunpaID = dwMunpaID, .nMemberID = nMemberID, .szMemberName = szMemberName},
        action);
}

// Points and gold go out in separate packets. Neither method reads or lowers user().nLimitDonate,
// so a caller that shows the limit has to refresh it through UpdateDonateInfo.
void GuildPackets::Send_ReqDonateMunpaPoint(const PacketListener<_PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT>& action,
                                            uint32_t dwMunpaID, int32_t nPoint)
{
    request(_PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT{.dwMunpaID = dwMunpaID, .nPoint = nPoint}, action);
}

void GuildPackets::Send_ReqDonateMunpaGold(const PacketListener<_PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD>& action,
                                           uint32_t dwMunpaID, int32_t nGold)
{
    request(_PACKET_CLIENT_SERVER_DONATE_MUNPA_GOLD{.dwMunpaID = dwMunpaID, .nGold = nGold}, action);
}

// Sends the refresh type alone, so the guild isn't named in the arguments.
void GuildPackets::Send_ReqMunpaQuestRefresh(const PacketListener<_PACKET_RESPONSE_MUNPA_QUEST_REFRESH>& action,
                                             int32_t nRefreshType)
{
    request(_PACKET_REQUEST_MUNPA_QUEST_REFRESH{.nRefreshType = nRefreshType}, action);
}

void GuildPackets::Send_ReqMunpaRewardAttend(const PacketListener<_PACKET_RESPONSE_MUNPA_REWARD_ATTEND>& action,
                                             uint32_t dwMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_REWARD_ATTEND{.dwMunpaID = dwMunpaID}, action);
}

// arrayOf turns the span into the form the packet field takes. An empty span isn't filtered out
// and still leads to a request, so a caller with nothing to buy should not call this.
void GuildPackets::Send_ReqMunpaBuySkill(const PacketListener<_PACKET_RESPONSE_MUNPA_BUY_SKILL>& action,
                                         uint32_t dwMunpaID, std::span<const int32_t> nSkillID)
{
    request(_PACKET_REQUEST_MUNPA_BUY_SKILL{.dwMunpaID = dwMunpaID, .nSkillID = arrayOf(nSkillID)}, action);
}

// The wanted-player requests are keyed by dwEnemyID alone and carry no guild ID. They differ just
// in packet type, so a copied method needs its request and response types changed together.
void GuildPackets::Send_ReqRegistMunpaWantedPlayer(
    const PacketListener<_PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER>& action, uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_REGIST_MUNPA_WANTED_PLAYER{.dwEnemyID = dwEnemyID}, action);
}

void GuildPackets::Send_ReqAllowWantedPlayer(const PacketListener<_PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER>& action,
                                             uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_ALLOW_MUNPA_WANTED_PLAYER{.dwEnemyID = dwEnemyID}, action);
}

void GuildPackets::Send_ReqUnRegistWantedPlayer(
    const PacketListener<_PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER>& action, uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_UNREGIST_MUNPA_WANTED_PLAYER{.dwEnemyID = dwEnemyID}, action);
}

// Unlike the name, mark and join-type changes, this one passes no guild ID.
void GuildPackets::Send_ReqModifyMunpaNotice(const PacketListener<_PACKET_RESPONSE_MODIFY_MUNPA_NOTICE>& action,
                                             std::string_view szNotice)
{
    request(_PACKET_REQUEST_MODIFY_MUNPA_NOTICE{.szNotice = szNotice}, action);
}

// The reply goes to whatever listener the caller supplies. The user object is updated here only if
// that listener does it, as the one passed by UpdateDonateInfo does.
void GuildPackets::Send_ReqDonateInfo(const PacketListener<_PACKET_RESPONSE_DONATE_LIMIE_INFO>& action)
{
    request(_PACKET_REQUEST_DONATE_LIMIE_INFO{}, action);
}

void GuildPackets::Send_ReqFindWantedPlayer(const PacketListener<_PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER>& action,
                                            uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER{.dwEnemyID = dwEnemyID}, action);
}

// Deleting and unregistering are distinct requests with distinct replies; one can't stand in for
// the other.
void GuildPackets::Send_ReqDeleteWantedPlayer(const PacketListener<_PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER>& action,
                                              uint32_t dwEnemyID)
{
    request(_PACKET_REQUEST_DELETE_MUNPA_WANTED_PLAYER{.dwEnemyID = dwEnemyID}, action);
}

void GuildPackets::Send_ReqBuyMunpaItem(const PacketListener<_PACKET_RESPONSE_BUY_MUNPA_ITEM>& action, int32_t nShopID,
                                        int32_t nCount)
{
    request(_PACKET_REQUEST_BUY_MUNPA_ITEM{.nShopID = nShopID, .nCount = nCount}, action);
}

// The last parameter, nSerial, fills the first field in the list. Calling with (action, 10, 2, 77,
// 500) gives nSerial 500, nItemID 10, nCount 2 and nRewardPlayerID 77.
void GuildPackets::Send_ReqMunpaRewardItem(const PacketListener<_PACKET_RESPONSE_MUNPA_REWARD_ITEM>& action,
                                           int32_t nItemID, int32_t nCount, int32_t nRewardPlayerID, int32_t nSerial)
{
    request(
        _PACKET_REQUEST_MUNPA_REWARD_ITEM{
            .nSerial = nSerial, .nItemID = nItemID, .nCount = nCount, .nRewardPlayerID = nRewardPlayerID},
        action);
}

void GuildPackets::Send_ReqMunpaStorageInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_STORAGE_INFO>& action)
{
    request(_PACKET_REQUEST_MUNPA_STORAGE_INFO{}, action);
}

// The guild comes first in the parameters but second in the packet: (action, 7, 42) sends
// nPlayerID 42 and nMunpaID 7. The field names keep this right, so don't replace them with
// positional values.
void GuildPackets::Send_ReqMunpaDungeonInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO>& action,
                                            int32_t nMunpaID, int32_t nPlayerID)
{
    request(_PACKET_REQUEST_MUNPA_DUNGEON_INFO{.nPlayerID = nPlayerID, .nMunpaID = nMunpaID}, action);
}

void GuildPackets::Send_ReqMunpaAgitCreate(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_CREATE>& action,
                                           int32_t nPlayerID, int32_t nMunpaID, int32_t nShopID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_CREATE{.nPlayerID = nPlayerID, .nMunpaID = nMunpaID, .nShopID = nShopID},
            action);
}

// The three open settings go out together, so a caller that wants to change one must also supply
// the current values of the other two.
void GuildPackets::Send_ReqMunpaAgitOpen(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_OPEN>& action,
                                         int32_t nMunpaID, int32_t nAgitOpen, int32_t nOutSiderOpen, int32_t nAllyOpen)
{
    request(
        _PACKET_REQUEST_MUNPA_AGIT_OPEN{
            .nMunpaID = nMunpaID, .nAgitOpen = nAgitOpen, .nOutSiderOpen = nOutSiderOpen, .nAllyOpen = nAllyOpen},
        action);
}

void GuildPackets::Send_ReqMunpaAgitAdmin(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_ADMIN>& action,
                                          int32_t nMunpaID, int32_t nType, int32_t nWantAdmin)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_ADMIN{.nMunpaID = nMunpaID, .nType = nType, .nWantAdmin = nWantAdmin}, action);
}

// Materials are two fixed fields, not a list, so both must be given on every call and their order
// is preserved.
void GuildPackets::Send_ReqMunpaAgitFoodMake(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_MAKE>& action,
                                             int32_t nMunpaID, int32_t nFoodID, int32_t nMaterial01,
                                             int32_t nMaterial02)
{
    request(
        _PACKET_REQUEST_MUNPA_AGIT_FOOD_MAKE{
            .nMunpaID = nMunpaID, .nFoodID = nFoodID, .nMaterial01 = nMaterial01, .nMaterial02 = nMaterial02},
        action);
}

void GuildPackets::Send_ReqMunpaAgitFoodInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_INFO>& action,
                                             int32_t nMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_FOOD_INFO{.nMunpaID = nMunpaID}, action);
}

void GuildPackets::Send_ReqMunpaAgitFoodEat(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_FOOD_EAT>& action,
                                            int32_t nMunpaID, int32_t nFoodID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_FOOD_EAT{.nMunpaID = nMunpaID, .nFoodID = nFoodID}, action);
}

// nItemCount is a uint16_t, so the caller must keep it within 0 to 65535. A larger int wraps
// during the call: 70000 arrives as 4464.
void GuildPackets::Send_ReqMunpaAgitPotionMake(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_POTION_MAKE>& action,
                                               int32_t nMunpaID, int32_t nItemID, int32_t nMaterial01,
                                               int32_t nMaterial02, uint16_t nItemCount)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_POTION_MAKE{.nMunpaID = nMunpaID,
                                                   .nItemID = nItemID,
                                                   .nMaterial01 = nMaterial01,
                                                   .nMaterial02 = nMaterial02,
                                                   .nItemCount = nItemCount},
            action);
}

// Names just the guild. No level is passed, in contrast to Send_ReqLevelMunpa.
void GuildPackets::Send_ReqMunpaAgitSymbolLevelUp(
    const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP>& action, int32_t nMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_SYMBOL_LEVELUP{.nMunpaID = nMunpaID}, action);
}

void GuildPackets::Send_ReqMunpaAgitFirePlace(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE>& action,
                                              int32_t nMunpaID, int32_t nFireID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_FIREPLACE{.nMunpaID = nMunpaID, .nFireID = nFireID}, action);
}

// Takes the player before the guild, the reverse of Send_ReqMunpaDungeonInfo. Both IDs are
// int32_t, so copying a call from one to the other swaps them silently.
void GuildPackets::Send_ReqMunpaAgitInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_INFO>& action,
                                         int32_t nPlayerID, int32_t nMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_INFO{.nPlayerID = nPlayerID, .nMunpaID = nMunpaID}, action);
}

// The parameters match Send_ReqMunpaAgitInfo, but this packet lists the guild first, hence the
// opposite initialiser order.
void GuildPackets::Send_ReqMunpaAgitLevelUp(const PacketListener<_PACKET_RESPONSE_MUNPA_AGIT_LEVEL_UP>& action,
                                            int32_t nPlayerID, int32_t nMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_LEVEL_UP{.nMunpaID = nMunpaID, .nPlayerID = nPlayerID}, action);
}

// Uses the unsigned dwMunpaID, while most agit requests here take a signed nMunpaID. The list goes
// through arrayOf as in Send_ReqMunpaBuySkill, and an empty one is sent too.
void GuildPackets::Send_ReqMunpaAgitAdminSetting(
    const PacketListener<_PACKET_RESPONESE_MUNPA_AGIT_ADMIN_SETTING>& action, uint32_t dwMunpaID,
    std::span<const int32_t> nAdminTableID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_ADMIN_SETTING{.dwMunpaID = dwMunpaID, .nAdminTableID = arrayOf(nAdminTableID)},
            action);
}

void GuildPackets::Send_ReqMunpaAgitAdminReserve(
    const PacketListener<_PACKET_RESPONESE_MUNPA_AGIT_ADMIN_RESERVE>& action, uint32_t dwMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_AGIT_ADMIN_RESERVE{.dwMunpaID = dwMunpaID}, action);
}

void GuildPackets::Send_ReqMunpaArena(const PacketListener<_PACKET_RESPONSE_MUNPA_ARENA>& action, uint32_t dwMunpaID,
                                      uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_MUNPA_ARENA{.dwMunpaID = dwMunpaID, .dwPlayerID = dwPlayerID}, action);
}

// Cancelling passes the guild alone; the zone given to Send_ReqReceiptMunpaArena isn't repeated.
void GuildPackets::Send_ReqMunpaArenaReceiptCancel(
    const PacketListener<_PACKET_RESPONSE_MUNPA_ARENA_RECEIPT_CANCEL>& action, uint32_t dwMunpaID)
{
    request(_PACKET_REQUEST_MUNPA_ARENA_RECEIPT_CANCEL{.dwMunpaID = dwMunpaID}, action);
}

void GuildPackets::Send_RequestMunpaArenaBattleInfo(
    const PacketListener<_PACKET_RESPONSE_MUNPA_ARENA_BATTLE_INFO>& action, uint32_t dwMunpaID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_MUNPA_ARENA_BATTLE_INFO{.dwMunpaID = dwMunpaID, .dwPlayerID = dwPlayerID}, action);
}

// The shop ID precedes the guild and player here, unlike the other arena requests that take both
// of those. Mixed signedness won't expose a wrong order, because integers convert implicitly.
void GuildPackets::Send_requestMunpaArenaShopInfo(const PacketListener<_PACKET_RESPONSE_MUNPA_ARENA_SHOP_INFO>& action,
                                                  int32_t nShopID, uint32_t dwMunpaID, uint32_t dwPlayerID)
{
    request(_PACKET_REQUEST_MUNPA_ARENA_SHOP_INFO{.nShopID = nShopID, .dwMunpaID = dwMunpaID, .dwPlayerID = dwPlayerID},
            action);
}

// Parameters run guild then zone, the packet zone then guild: (action, 7, 3) sends nZoneID 3 and
// nMunpaID 7.
void GuildPackets::Send_ReqReceiptMunpaArena(const PacketListener<_PACKET_RESPONSE_RECEIPT_MUNPA_ARENA>& action,
                                             int32_t nMunpaID, int32_t nZoneID)
{
    request(_PACKET_REQUEST_RECEIPT_MUNPA_ARENA{.nZoneID = nZoneID, .nMunpaID = nMunpaID}, action);
}

void GuildPackets::Send_FactionDungeonStatusBoard(
    const PacketListener<_PACKET_RESPONSE_FACTION_DUNGEON_STATUS_BOARD>& action)
{
    request(_PACKET_REQUEST_FACTION_DUNGEON_STATUS_BOARD{}, action);
}

// Refreshes the stored limit by routing the reply to onDonateInfo on this same object. Returning
// from here doesn't mean the limit is current; code that needs the new value must wait until the
// handler has run.
void GuildPackets::UpdateDonateInfo() { Send_ReqDonateInfo({this, &GuildPackets::onDonateInfo}); }

// Expects a reply that holds a packet, since it is dereferenced without a test. The result is 1
// whatever limit arrived.
int32_t GuildPackets::onDonateInfo(const Held<_PACKET_RESPONSE_DONATE_LIMIE_INFO>& reply)
{
    // Replaces the stored limit instead of adjusting it: with 500 stored and 300 in the reply, 300
    // remains. A repeated reply is therefore harmless, but a late older one overwrites a newer
    // value.
    user().nLimitDonate = reply->nLimitDonate;
    return 1;
}
