#include "features/social/InterFriend.h"

#include "engine/Json.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"

void InterFriend::CheckBadgePath(Callback<void(bool)> actionResult)
{
    const auto& own = GameData::Inst()->_UserData;
    if (!own) return;
    const Json body = Json::object({{"playerid", own->dwPlayerID}});
    Leaderboard::instance()->Request("checkfriend", body, [actionResult, body](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK) return;
        if (reply["returncode"].toInt() != 0) return actionResult(true);
        Leaderboard::instance()->Request("checkfriendmail", body, [actionResult](ReturnCode code, const Json& reply) {
            if (code == ReturnCode::OK) actionResult(reply["returncode"].toInt() != 0);
        });
    });
}
