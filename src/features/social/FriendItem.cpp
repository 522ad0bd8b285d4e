#include "features/social/FriendItem.h"

#include "engine/Json.h"
#include "features/social/UIFriend.h"
#include "net/Leaderboard.h"
#include "net/protocol/packets/Friends.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"

namespace
{
void request(const std::string& action, uint32_t friendid, const Callback<void(bool)>& actionDone)
{
    const Json body =
        Json::object({{"playerid", user().dwPlayerID}, {"friendids", "{" + std::to_string(friendid) + "}"}});
    Leaderboard::instance()->Request(action, body, [actionDone](ReturnCode code, const Json& reply) {
        if (code != ReturnCode::OK) return;
        const auto result = static_cast<int32_t>(reply["returncode"].toInt());
        if (result != 1) TableHelper::ErrorMessage(result);
        actionDone(result == 1);
    });
}
} // namespace

void FriendItem::RequestAllowFriend(uint32_t friendid, Callback<void(bool)> actionDone)
{
    if (UIFriend::CheckAddFriend()) request("allowfriends", friendid, actionDone);
}

void FriendItem::RequestInviteFriend(uint32_t friendid, Callback<void(bool)> actionDone)
{
    if (UIFriend::CheckAddFriend()) request("invitefriends", friendid, actionDone);
}

void FriendItem::RequestKickoutFriend(uint32_t friendid, Callback<void(bool)> actionDone)
{
    request("kickoutfriends", friendid, actionDone);
}

void FriendItem::RequestSocialPointSend(uint32_t friendid, Callback<void(bool)> actionDone)
{
    WaitingCover::show();
    const auto onReply = [cover = WaitingCover::latest(), actionDone](const Held<_PACKET_RESPONSE_FRIEND_GIFT>& reply) {
        WaitingCover::hide(cover);
        if (reply->nReturnCode >= 0) user().nPoint[+ePOINT::SOCIALPOINT] = reply->nSocialPoint;
        actionDone(reply->nReturnCode > 0);
        return reply->nReturnCode;
    };
    packets().Send_ReqFriendGift(onReply, friendid);
}
