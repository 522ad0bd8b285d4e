/*
 * Fetches lists of arena players from the web API and formats ranks and points for the arena
 * windows. A request carries the player's own id, rank and league, and its reply is converted
 * record by record through toArenaData.
 */
#include "features/arena/ArenaRows.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "features/arena/ArenaManager.h"
#include "net/Leaderboard.h"
#include "player/User.h"
#include "tables/TableHelper.h"

void requestArenaPlayers(const std::string& action, eARENATYPE arena,
                         Callback<void(const std::vector<_ARENA_DATA>&)> ret)
{
    // The cast relies on eARENATYPE and eZONETYPE using the same numbers for the arenas.
    const _ARENA_DATA own = ArenaManager::GetArenaData(static_cast<eZONETYPE>(arena));
    const Json body = Json::object(
        {{"playerid", user().dwPlayerID}, {"ranking", own.nRanking}, {"arenatype", +arena}, {"league", own.nLeague}});
    Leaderboard::instance()->Request(action, body, [ret](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK || !reply["data"].isArray()) return;
        std::vector<_ARENA_DATA> players;
        for (const Json& player : reply["data"].items()) players.push_back(toArenaData(player));
        ret(players);
    });
}

void showArenaRank(int32_t ranking, const Ref<Sprite>& trophy, const Ref<Label>& label)
{
    const bool isAmongTheBest = ranking >= 1 && ranking <= 3;
    trophy->object()->setActive(isAmongTheBest);
    label->object()->setActive(!isAmongTheBest);
    // The number is padded to two digits: rank 2 gives "UI_Ranking_trophy02".
    if (isAmongTheBest) trophy->setSpriteName(StringMng::Format("UI_Ranking_trophy{0:00}", ranking));
    // The label gets its text even while the trophy hides it. A rank of 0 is not among the best,
    // so it displays "-".
    label->setText(arenaRankText(ranking));
}

std::string arenaRankText(int32_t ranking)
{
    constexpr uint32_t ofRank = 316;
    return ranking < 1 ? "-" : StringMng::Format(TableHelper::GetString(ofRank), ranking);
}

std::string arenaPointText(int32_t points)
{
    constexpr uint32_t ofPoints = 489;
    return StringMng::Format(TableHelper::GetString(ofPoints), points);
}
