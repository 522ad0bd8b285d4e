#include "features/social/UIFriend.h"

#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/protocol/Constants.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"

#include <algorithm>

TimeSpan FriendData::remainTime() const { return gifttime + TimeSpan::days(1) - Time::now(); }

void UIFriend::TakeFriends(const Json& reply)
{
    constexpr std::array<size_t, 3> tabMask{1, 0, 2}; // the list for each state
    for (const size_t tab : tabMask) listFriends[tab].clear();
    for (const Json& entry : reply["friends"].items())
        Guard("a friend", [&] {
            const auto row = std::make_shared<FriendData>(fromJson<FriendData>(entry));
            if (row->playerid != 0 && row->state < tabMask.size()) listFriends[tabMask[row->state]].push_back(row);
        });
}

bool UIFriend::CheckAddFriend()
{
    if (std::ssize(listFriends[0]) < Define::MAX_FRIEND) return true;
    InterMessage::Set(TableHelper::GetString(34));
    return false;
}

std::string UIFriend::FindFriendItemString(const List& list, int32_t imax,
                                           const std::function<std::string(const BaseData&)>& func, int32_t& count)
{
    std::string ids;
    count = 0;
    for (ptrdiff_t i = 0; i < std::min<ptrdiff_t>(imax, std::ssize(list)); ++i) {
        const std::string id = func(*list[static_cast<size_t>(i)]);
        if (!id.empty()) ids += (count++ > 0 ? "," : "") + id;
    }
    return count > 0 ? "{" + ids + "}" : "";
}
