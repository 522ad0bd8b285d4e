/*
 * Shows an arena player from either current arena data or the log of a past match. Both SetData
 * versions store the player ID and pass the common values to Show. OnClickInfo later uses the
 * stored ID to open the character info.
 */
#include "features/arena/UIArenaPlayerInfo.h"

#include "core/StringMng.h"
#include "engine/Localization.h"
#include "features/arena/ArenaRows.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

void UIArenaPlayerInfo::SetData(const _ARENA_DATA& data, bool league)
{
    // The ID has to be set before Show, which uses it to recognize a master.
    playerid = data.nPlayerID;
    Show(data.szNickName, data.nArenaLevel, static_cast<eCLASS>(data.nJob), data.eGender,
         league ? data.nCurrentRanking : data.nRanking);
    // Rounds to the nearest whole number, so 1234.6 becomes 1235.
    labelBattlePower->setText(UICommon::GetDigitNumber(std::lrint(data.fBattlepower)));
    ArenaManager::SetArenaInfo(data.nLeague, spriteLeague, {}, spriteNoLeague);
}

void UIArenaPlayerInfo::SetData(const ArenaLogData& data, bool attacker)
{
    // The fields with the prefix `duel` describe the defender. The log version sets neither battle
    // power nor league, so those widgets keep their content.
    playerid = static_cast<uint32_t>(attacker ? data.playerid : data.duelplayerid);
    if (attacker)
        Show(data.nickname, data.level, data.job, data.gender, data.ranking);
    else
        Show(data.duelnickname, data.duellevel, data.dueljob, data.duelgender, data.duelranking);
}

void UIArenaPlayerInfo::Show(const UserText& name, int32_t level, eCLASS job, eGENDER gender, int32_t ranking)
{
    constexpr int32_t ofLevel = 717;
    labelName->setText(name);
    const std::string levelText = StringMng::Format(TableHelper::GetString(ofLevel), level);
    labelLevel->setText(ArenaManager::IsMaster(playerid)
                            ? Localization::text("InterArenaSingle.Master") + " · " + levelText
                            : levelText);
    // Ranks start at 1, and anything lower counts as unranked.
    labelRanking->setText(ranking < 1 ? Localization::text("InterArenaSingle.Unranked") : arenaRankText(ranking));
    // The job number is padded to two digits, so job 3 gives UI_Party_icon_03.
    if (spriteJobIcon) spriteJobIcon->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", +job));
    if (spriteJobFace) AtlasLink::UISprite(spriteJobFace, GameData::GetClassIcon(gender, job), iconCircle);
}

void UIArenaPlayerInfo::OnClickInfo()
{
    // ID 0 means that the panel shows no player.
    if (playerid != 0) window<InterCharacterInfoOther>(NGType::CharacterInfoOther)->OnOpen(playerid);
}
