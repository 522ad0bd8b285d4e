#pragma once

#include "engine/Slots.h"
#include "features/social/FriendData.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <functional>
#include <vector>

class Json;

/// The lists of friends, of those who want to be, and of enemies. They stay known when the window is gone.
class UIFriend : public UIInternalBase
{
public:
    using List = std::vector<Held<BaseData>>;
    /// Friends, who has asked, who was asked, the recommended, the found, enemies, and their guilds.
    inline static std::array<List, 7> listFriends;

    /// The first three of them, from the reply to "loadfriend".
    static void TakeFriends(const Json& reply);
    /// Whether there is room for another friend. If not, the player reads it.
    static bool CheckAddFriend();
    /// "{1,2,3}", from what the function makes of the first `imax` rows; without those that it has no text for. `count`
    /// gets how many there are.
    static std::string FindFriendItemString(const List& list, int32_t imax,
                                            const std::function<std::string(const BaseData&)>& func, int32_t& count);
};
