/*
 * Declares the data packets for founding and changing a guild, its members, donations, quests,
 * skills, notice and wanted players. Each struct begins with an nID preset to its own constant,
 * and the numbers run from 19001 to 19053 without a gap. Up to 19030 the names give the direction,
 * client to server or back; from 19031 on they say request, response or broadcast. The broadcast,
 * 19037, has no partner and so shifts the pairs: requests are odd before it and even after it.
 * FIELDS repeats the members in declaration order and must be kept in step with them.
 */
#pragma once

// Guilds, which the protocol calls munpa.

#include "engine/Fields.h"
#include "engine/FixedText.h"
#include "engine/text/UserText.h"
#include "net/protocol/Enums.h"
#include "net/protocol/records/Items.h"
#include "net/protocol/records/User.h"
#include "net/protocol/records/Values.h"

#include <array>
#include <cstdint>

constexpr int32_t _PACKET_CLIENT_SERVER_REGIST_MUNPA_ID = 19001;
// The mark is a FixedText, the name and the notice are FixedUserText. The other packets in this
// file keep the same types and sizes for these values, so a change to one of them has to be made
// in each packet that carries it.
struct _PACKET_CLIENT_SERVER_REGIST_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_REGIST_MUNPA_ID;
    FixedUserText<25> szMunpaName;
    FixedText<1024> szMark;
    FixedUserText<1025> szNotice;
    int32_t nJoinType = 0;

    FIELDS(nID, szMunpaName, szMark, szNotice, nJoinType)
};

constexpr int32_t _PACKET_SERVER_CLIENT_REGIST_MUNPA_ID = 19002;
// Repeats the founding data beside dwMunpaID and nGold, which the request doesn't have, so the
// receiver can set up its guild entry from this answer alone.
struct _PACKET_SERVER_CLIENT_REGIST_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_REGIST_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nGold = 0;
    FixedUserText<25> szMunpaName;
    FixedText<1024> szMark;
    FixedUserText<1025> szNotice;
    int32_t nJoinType = 0;

    FIELDS(nID, nReturnCode, dwMunpaID, nGold, szMunpaName, szMark, szNotice, nJoinType)
};

constexpr int32_t _PACKET_CLIENT_SERVER_REGIST_MUNPA_SKILL_ID = 19003;
// Takes one skill at a time; 19035 has room for 20 in a single request.
struct _PACKET_CLIENT_SERVER_REGIST_MUNPA_SKILL
{
    int32_t nID = _PACKET_CLIENT_SERVER_REGIST_MUNPA_SKILL_ID;
    uint32_t dwMunpaID = 0;
    int32_t nSkillID = 0;

    FIELDS(nID, dwMunpaID, nSkillID)
};

constexpr int32_t _PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL_ID = 19004;
struct _PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL
{
    int32_t nID = _PACKET_SERVER_CLIENT_REGIST_MUNPA_SKILL_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nSkillID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID, nSkillID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_LEVEL_MUNPA_ID = 19005;
// The answer, 19006, returns the guild ID but not nLevel, so a sender that wants to apply the
// level once it is confirmed has to keep it until then.
struct _PACKET_CLIENT_SERVER_LEVEL_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_LEVEL_MUNPA_ID;
    uint32_t dwMunpaID = 0;
    int32_t nLevel = 0;

    FIELDS(nID, dwMunpaID, nLevel)
};

constexpr int32_t _PACKET_SERVER_CLIENT_LEVEL_MUNPA_ID = 19006;
struct _PACKET_SERVER_CLIENT_LEVEL_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_LEVEL_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME_ID = 19007;
struct _PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME
{
    int32_t nID = _PACKET_CLIENT_SERVER_MODIFY_MUNPA_NAME_ID;
    uint32_t dwMunpaID = 0;
    FixedUserText<25> szMunpaName;

    FIELDS(nID, dwMunpaID, szMunpaName)
};

constexpr int32_t _PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME_ID = 19008;
// Carries nCash along with the name, so one answer can update both. The answers for mark, join
// type and notice bring no currency amount.
struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME
{
    int32_t nID = _PACKET_SERVER_CLIENT_MODIFY_MUNPA_NAME_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nCash = 0;
    FixedUserText<25> szMunpaName;

    FIELDS(nID, nReturnCode, dwMunpaID, nCash, szMunpaName)
};

constexpr int32_t _PACKET_CLIENT_SERVER_MODIFY_MUNPA_MARK_ID = 19009;
struct _PACKET_CLIENT_SERVER_MODIFY_MUNPA_MARK
{
    int32_t nID = _PACKET_CLIENT_SERVER_MODIFY_MUNPA_MARK_ID;
    uint32_t dwMunpaID = 0;
    FixedText<1024> szMark;

    FIELDS(nID, dwMunpaID, szMark)
};

constexpr int32_t _PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK_ID = 19010;
// The mark comes back in full, so the receiver can store it from the answer and need not hold on
// to the one it sent.
struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK
{
    int32_t nID = _PACKET_SERVER_CLIENT_MODIFY_MUNPA_MARK_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    FixedText<1024> szMark;

    FIELDS(nID, nReturnCode, dwMunpaID, szMark)
};

constexpr int32_t _PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE_ID = 19011;
struct _PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE
{
    int32_t nID = _PACKET_CLIENT_SERVER_MODIFY_MUNPA_JOINTYPE_ID;
    uint32_t dwMunpaID = 0;
    int32_t nJoinType = 0;

    FIELDS(nID, dwMunpaID, nJoinType)
};

constexpr int32_t _PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE_ID = 19012;
struct _PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE
{
    int32_t nID = _PACKET_SERVER_CLIENT_MODIFY_MUNPA_JOINTYPE_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nJoinType = 0;

    FIELDS(nID, nReturnCode, dwMunpaID, nJoinType)
};

constexpr int32_t _PACKET_CLIENT_SERVER_REFRESH_MUNPA_ID = 19013;
// Asks with the guild ID alone and gets the whole _MUNPA_DATA back. It can serve to catch up after
// answers that return little, such as 19024 or 19026.
struct _PACKET_CLIENT_SERVER_REFRESH_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_REFRESH_MUNPA_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_SERVER_CLIENT_REFRESH_MUNPA_ID = 19014;
struct _PACKET_SERVER_CLIENT_REFRESH_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_REFRESH_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    // Stands outside MunpaData, so code that keeps only the record loses this value.
    int32_t nAgitOpen = 0;
    _MUNPA_DATA MunpaData;

    FIELDS(nID, nReturnCode, dwMunpaID, nAgitOpen, MunpaData)
};

constexpr int32_t _PACKET_CLIENT_SERVER_JOIN_MUNPA_ID = 19015;
struct _PACKET_CLIENT_SERVER_JOIN_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_JOIN_MUNPA_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_SERVER_CLIENT_JOIN_MUNPA_ID = 19016;
// nJoinType isn't part of 19015, so the joining side learns it from here. AgitData has no
// initialiser and takes its defaults from _MUNPA_AGIT_DATA.
struct _PACKET_SERVER_CLIENT_JOIN_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_JOIN_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nJoinType = 0;
    _MUNPA_AGIT_DATA AgitData;

    FIELDS(nID, nReturnCode, dwMunpaID, nJoinType, AgitData)
};

constexpr int32_t _PACKET_CLIENT_SERVER_KICKOUT_MUNPA_ID = 19017;
// Names the member both by number and by name and adds nDroptype. The answer returns all three, so
// the receiver can update its member list without a lookup of what it asked.
struct _PACKET_CLIENT_SERVER_KICKOUT_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_KICKOUT_MUNPA_ID;
    uint32_t dwMunpaID = 0;
    int32_t nMemberID = 0;
    int32_t nDroptype = 0;
    FixedUserText<25> szMemberName;

    FIELDS(nID, dwMunpaID, nMemberID, nDroptype, szMemberName)
};

constexpr int32_t _PACKET_SERVER_CLIENT_KICKOUT_MUNPA_ID = 19018;
struct _PACKET_SERVER_CLIENT_KICKOUT_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_KICKOUT_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nMemberID = 0;
    int32_t nDroptype = 0;
    FixedUserText<25> szMemberName;

    FIELDS(nID, nReturnCode, dwMunpaID, nMemberID, nDroptype, szMemberName)
};

constexpr int32_t _PACKET_CLIENT_SERVER_ATTEND_MUNPA_ID = 19019;
// Attending and collecting the reward are separate exchanges: this pair brings no points or gold,
// which come with 19034.
struct _PACKET_CLIENT_SERVER_ATTEND_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_ATTEND_MUNPA_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_SERVER_CLIENT_ATTEND_MUNPA_ID = 19020;
struct _PACKET_SERVER_CLIENT_ATTEND_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_ATTEND_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_UNREGIST_MUNPA_ID = 19021;
struct _PACKET_CLIENT_SERVER_UNREGIST_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_UNREGIST_MUNPA_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_SERVER_CLIENT_UNREGIST_MUNPA_ID = 19022;
struct _PACKET_SERVER_CLIENT_UNREGIST_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_UNREGIST_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_DELEGATE_MUNPA_ID = 19023;
struct _PACKET_CLIENT_SERVER_DELEGATE_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_DELEGATE_MUNPA_ID;
    uint32_t dwMunpaID = 0;
    uint32_t nMemberID = 0;
    // The empty braces give the value 0, whether or not eMUNPAGRADE has an enumerator for it, so
    // the sender has to set the grade on purpose.
    eMUNPAGRADE eMunpaGrade{};

    FIELDS(nID, dwMunpaID, nMemberID, eMunpaGrade)
};

constexpr int32_t _PACKET_SERVER_CLIENT_DELEGATE_MUNPA_ID = 19024;
// Returns neither the member nor the grade, so the receiver has to remember them from 19023.
struct _PACKET_SERVER_CLIENT_DELEGATE_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_DELEGATE_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_ALLOW_MUNPA_ID = 19025;
// Has no yes or no field, so a refusal can't be expressed in this packet.
struct _PACKET_CLIENT_SERVER_ALLOW_MUNPA
{
    int32_t nID = _PACKET_CLIENT_SERVER_ALLOW_MUNPA_ID;
    uint32_t dwMunpaID = 0;
    uint32_t nMemberID = 0;
    FixedUserText<25> szMemberName;

    FIELDS(nID, dwMunpaID, nMemberID, szMemberName)
};

constexpr int32_t _PACKET_SERVER_CLIENT_ALLOW_MUNPA_ID = 19026;
struct _PACKET_SERVER_CLIENT_ALLOW_MUNPA
{
    int32_t nID = _PACKET_SERVER_CLIENT_ALLOW_MUNPA_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, nReturnCode, dwMunpaID)
};

constexpr int32_t _PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT_ID = 19027;
struct _PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT
{
    int32_t nID = _PACKET_CLIENT_SERVER_DONATE_MUNPA_POINT_ID;
    uint32_t dwMunpaID = 0;
    int32_t nPoint = 0;

    FIELDS(nID, dwMunpaID, nPoint)
};

constexpr int32_t _PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT_ID = 19028;
// One amount goes out in 19027 and three come back. nDonatePoint is kept apart from nMunpaPoint
// and nMunpaGold, and as all are int32_t, the compiler won't notice a mix-up.
struct _PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT
{
    int32_t nID = _PACKET_SERVER_CLIENT_DONATE_MUNPA_POINT_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nDonatePoint = 0;
    int32_t nMunpaPoint = 0;
    int32_t nMunpaGold = 0;

    FIELDS(nID, nReturnCode, dwMunpaID, nDonatePoint, nMunpaPoint, nMunpaGold)
};

constexpr int32_t _PACKET_CLIENT_SERVER_DONATE_MUNPA_GOLD_ID = 19029;
struct _PACKET_CLIENT_SERVER_DONATE_MUNPA_GOLD
{
    int32_t nID = _PACKET_CLIENT_SERVER_DONATE_MUNPA_GOLD_ID;
    uint32_t dwMunpaID = 0;
    int32_t nGold = 0;

    FIELDS(nID, dwMunpaID, nGold)
};

constexpr int32_t _PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD_ID = 19030;
// In 19029 nGold is the amount offered, but here a field of that name stands beside a separate
// nDonateGold, so don't carry values over by field name alone.
struct _PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD
{
    int32_t nID = _PACKET_SERVER_CLIENT_DONATE_MUNPA_GOLD_ID;
    int32_t nReturnCode = 0;
    uint32_t dwMunpaID = 0;
    int32_t nDonateGold = 0;
    int32_t nGold = 0;

    FIELDS(nID, nReturnCode, dwMunpaID, nDonateGold, nGold)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_QUEST_REFRESH_ID = 19031;
// Carries no guild ID, so the receiver has to know the guild from somewhere other than the packet.
// nRefreshType comes back in the answer.
struct _PACKET_REQUEST_MUNPA_QUEST_REFRESH
{
    int32_t nID = _PACKET_REQUEST_MUNPA_QUEST_REFRESH_ID;
    int32_t nRefreshType = 0;

    FIELDS(nID, nRefreshType)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_QUEST_REFRESH_ID = 19032;
struct _PACKET_RESPONSE_MUNPA_QUEST_REFRESH
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_QUEST_REFRESH_ID;
    int32_t nReturnCode = 0;
    int32_t nRefreshType = 0;
    std::array<_QUEST_DATA, 3> QuestData;
    int32_t nGold = 0;
    int32_t nRuby = 0;
    // The unary plus turns the enumerator into an integer for the array length. If
    // TOTAL_QUESTCOUNT were 4, this would be 4 numbers or 16 bytes, so a change to the enumeration
    // changes the packet, and both ends must be built with the same one.
    std::array<int32_t, +eQUESTCOUNT::TOTAL_QUESTCOUNT> nQuestCount{};

    FIELDS(nID, nReturnCode, nRefreshType, QuestData, nGold, nRuby, nQuestCount)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_REWARD_ATTEND_ID = 19033;
struct _PACKET_REQUEST_MUNPA_REWARD_ATTEND
{
    int32_t nID = _PACKET_REQUEST_MUNPA_REWARD_ATTEND_ID;
    uint32_t dwMunpaID = 0;

    FIELDS(nID, dwMunpaID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_REWARD_ATTEND_ID = 19034;
struct _PACKET_RESPONSE_MUNPA_REWARD_ATTEND
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_REWARD_ATTEND_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaPoint = 0;
    int32_t nMunpaGold = 0;

    FIELDS(nID, nReturnCode, nMunpaPoint, nMunpaGold)
};

constexpr int32_t _PACKET_REQUEST_MUNPA_BUY_SKILL_ID = 19035;
struct _PACKET_REQUEST_MUNPA_BUY_SKILL
{
    int32_t nID = _PACKET_REQUEST_MUNPA_BUY_SKILL_ID;
    uint32_t dwMunpaID = 0;
    // An array in spite of its singular name. The 20 slots start at 0 and no count goes with them,
    // so buying two skills leaves 18 slots at 0.
    std::array<int32_t, 20> nSkillID{};

    FIELDS(nID, dwMunpaID, nSkillID)
};

constexpr int32_t _PACKET_RESPONSE_MUNPA_BUY_SKILL_ID = 19036;
// Doesn't repeat the skill IDs. It carries point and gold amounts, the full ability array and 100
// aura records, so the receiver can take the values over and need not work them out from the
// skills.
struct _PACKET_RESPONSE_MUNPA_BUY_SKILL
{
    int32_t nID = _PACKET_RESPONSE_MUNPA_BUY_SKILL_ID;
    int32_t nReturnCode = 0;
    int32_t nMunpaPoint = 0;
    int32_t nMunpaGold = 0;
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, nReturnCode, nMunpaPoint, nMunpaGold, fAbility, AuraData)
};

constexpr int32_t _PACKET_BROADCAST_MUNPAMEMBER_UPDATE_ID = 19037;
// Answers no request and so has no return code. No field marks which parts are new, so the
// receiver has to treat level, points, abilities, position, online state and auras as one complete
// set.
struct _PACKET_BROADCAST_MUNPAMEMBER_UPDATE
{
    int32_t nID = _PACKET_BROADCAST_MUNPAMEMBER_UPDATE_ID;
    uint32_t dwPlayerID = 0;
    int32_t nLevel = 0;
    std::array<int32_t, +ePOINT::TOTAL_POINT> nPoint{};
    std::array<float, +eABILITY::TOTAL_ABILITY> fAbility{};
    _MOVE Move;
    int32_t nOnline = 0;
    int32_t nRewardCount = 0;
    std::array<_AURA_DATA, 100> AuraData;

    FIELDS(nID, dwPlayerID, nLevel, nPoint, fAbility, Move, nOnline, nRewardCount, AuraData)
};

constexpr int32_t _PACKET_REQUEST_REGIST_MUNPA_WANTED_PLAYER_ID = 19038;
// The five wanted player requests, 19038, 19040, 19042, 19050 and 19052, have the same two fields
// and differ only in the number in nID. Using the wrong struct would therefore compile and look
// right, yet ask for something else.
struct _PACKET_REQUEST_REGIST_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_REQUEST_REGIST_MUNPA_WANTED_PLAYER_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER_ID = 19039;
struct _PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_RESPONSE_REGIST_MUNPA_WANTED_PLAYER_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, nReturnCode, dwEnemyID)
};

constexpr int32_t _PACKET_REQUEST_ALLOW_MUNPA_WANTED_PLAYER_ID = 19040;
struct _PACKET_REQUEST_ALLOW_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_REQUEST_ALLOW_MUNPA_WANTED_PLAYER_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER_ID = 19041;
// The only wanted player answer with a gold amount; the others bring none, so guild gold can be
// updated from this one alone.
struct _PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_RESPONSE_ALLOW_MUNPA_WANTED_PLAYER_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;
    int32_t nMunpaGold = 0;

    FIELDS(nID, nReturnCode, dwEnemyID, nMunpaGold)
};

constexpr int32_t _PACKET_REQUEST_UNREGIST_MUNPA_WANTED_PLAYER_ID = 19042;
struct _PACKET_REQUEST_UNREGIST_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_REQUEST_UNREGIST_MUNPA_WANTED_PLAYER_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER_ID = 19043;
struct _PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_RESPONSE_UNREGIST_MUNPA_WANTED_PLAYER_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, nReturnCode, dwEnemyID)
};

constexpr int32_t _PACKET_REQUEST_REGIST_MUNPA_TOWN_ID = 19044; // unused
struct _PACKET_REQUEST_REGIST_MUNPA_TOWN
{
    int32_t nID = _PACKET_REQUEST_REGIST_MUNPA_TOWN_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_MUNPA_TOWN_ID = 19045; // unused
struct _PACKET_RESPONSE_REGIST_MUNPA_TOWN
{
    int32_t nID = _PACKET_RESPONSE_REGIST_MUNPA_TOWN_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_MODIFY_MUNPA_NOTICE_ID = 19046;
// Unlike the requests for name, mark and join type, this one has no dwMunpaID, so the guild has to
// be found from the sender.
struct _PACKET_REQUEST_MODIFY_MUNPA_NOTICE
{
    int32_t nID = _PACKET_REQUEST_MODIFY_MUNPA_NOTICE_ID;
    FixedUserText<1025> szNotice;

    FIELDS(nID, szNotice)
};

constexpr int32_t _PACKET_RESPONSE_MODIFY_MUNPA_NOTICE_ID = 19047;
struct _PACKET_RESPONSE_MODIFY_MUNPA_NOTICE
{
    int32_t nID = _PACKET_RESPONSE_MODIFY_MUNPA_NOTICE_ID;
    int32_t nReturnCode = 0;
    FixedUserText<1025> szNotice;

    FIELDS(nID, nReturnCode, szNotice)
};

constexpr int32_t _PACKET_REQUEST_DONATE_LIMIE_INFO_ID = 19048;
// Consists of nID alone, so the number is the whole message.
struct _PACKET_REQUEST_DONATE_LIMIE_INFO
{
    int32_t nID = _PACKET_REQUEST_DONATE_LIMIE_INFO_ID;

    FIELDS(nID)
};

constexpr int32_t _PACKET_RESPONSE_DONATE_LIMIE_INFO_ID = 19049;
// Has no nReturnCode, so it can't report an error of its own. The array has one entry for each
// value below TOTAL_DONATE_TYPE and starts at 0.
struct _PACKET_RESPONSE_DONATE_LIMIE_INFO
{
    int32_t nID = _PACKET_RESPONSE_DONATE_LIMIE_INFO_ID;
    std::array<int32_t, +eDONATE_TYPE::TOTAL_DONATE_TYPE> nLimitDonate{};

    FIELDS(nID, nLimitDonate)
};

constexpr int32_t _PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER_ID = 19050;
struct _PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_REQUEST_FIND_MUNPA_WANTED_PLAYER_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER_ID = 19051;
// Gives the place as a zone and two vectors. vPos and vFace share the type _VECTOR3, so swapping
// them compiles. Neither has an initialiser here, so look at nReturnCode before using them.
struct _PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_RESPONSE_FIND_MUNPA_WANTED_PLAYER_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;
    int32_t nZoneID = 0;
    _VECTOR3 vPos;
    _VECTOR3 vFace;

    FIELDS(nID, nReturnCode, dwEnemyID, nZoneID, vPos, vFace)
};

constexpr int32_t _PACKET_REQUEST_DELETE_MUNPA_WANTED_PLAYER_ID = 19052;
struct _PACKET_REQUEST_DELETE_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_REQUEST_DELETE_MUNPA_WANTED_PLAYER_ID;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, dwEnemyID)
};

constexpr int32_t _PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER_ID = 19053;
// Has the same fields as 19039 and 19043, so the number in nID is what tells the three answers
// apart.
struct _PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER
{
    int32_t nID = _PACKET_RESPONSE_DELETE_MUNPA_WANTED_PLAYER_ID;
    int32_t nReturnCode = 0;
    uint32_t dwEnemyID = 0;

    FIELDS(nID, nReturnCode, dwEnemyID)
};
