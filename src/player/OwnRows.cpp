// Table rows whose values depend on the player's character or the current time.

#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/ServerClock.h"
#include "tables/rows/ArenaRows.h"
#include "tables/rows/EventRows.h"
#include "tables/rows/KindOfCharacter.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"

namespace
{
// Lets itemFor() choose the entry that suits the player; 0 while there is no user data.
int32_t itemForPlayer(const Entries<int32_t, 24>& items)
{
    const auto user = GameData::Inst()->_UserData;
    return user ? itemFor(*user, items) : 0;
}

// Resolves the id of an event reward to an item in two steps: the table gives the row, and the
// row's GetItemID() picks the item for the player. An unknown id gives 0.
int32_t itemOfReward(int32_t eventReward)
{
    const auto* reward = TableManager::instance()->mTableEventReward.TryGetValue(eventReward);
    return reward ? reward->GetItemID() : 0;
}
} // namespace

int32_t _TABLE_DUNGEON_REWARD::GetItemID() const { return itemForPlayer(dwClassDungeonItem); }

// The caller must keep `index` within rewardInfo.
int32_t _TABLE_EVENT::GetRewardItem(size_t index) const { return itemOfReward(rewardInfo[index].dwCompensationReward); }

int32_t _TABLE_EVENT::GetEventItem(size_t index) const { return itemOfReward(eventInfo[index].dwEventValue); }

int32_t _TABLE_EVENT_REWARD::GetItemID() const { return itemForPlayer(dwClassEventItem); }

// Despite its name, dwItemID is used as the id of an event reward, so it must not be shown or
// compared as an item id.
int32_t _TABLE_EVENT_ROULETTE_REWARD::GetItemID() const { return itemOfReward(dwItemID); }

int32_t _TABLE_ATTEND::GetItemID() const
{
    // Same two steps as itemOfReward(), but these ids belong to the attendance table.
    const auto* reward = TableManager::instance()->mTableAttendReward.TryGetValue(dwCompensationReward);
    return reward ? reward->GetItemID() : 0;
}

int32_t _TABLE_ATTEND_REWARD::GetItemID() const { return itemForPlayer(dwClassAttendItem); }

int32_t _TABLE_RANK_RAID::RewardData::GetRewardItem() const { return itemOfReward(id); }

// ---- Schedules

bool _TABLE_SCHEDULE::CheckEnable(TimeSpan& remaintime) const
{
    // Supplies the server's time and the current service step, so that callers need only the
    // remaining time.
    return CheckEnable(ServerClock::now(), GameData::Inst()->dwServiceStep, remaintime);
}

bool _TABLE_SCHEDULE::CheckEnable() const
{
    // The overload requires an output, which is dropped here.
    TimeSpan remaintime;
    return CheckEnable(remaintime);
}
