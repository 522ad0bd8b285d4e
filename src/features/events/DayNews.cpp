// Daily reset: notifications about renewed rewards, limits and dungeons.

#include "core/CoroutineAgent.h"
#include "features/arena/InterArenaSingle.h"
#include "features/arena/InterArenaTeam.h"
#include "features/events/InterAttend.h"
#include "features/events/SeasonpassMng.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterDungeonWeek.h"
#include "features/quests/QuestManager.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "ui/Windows.h"

// Stores the new times and checks the shop's badge again if one of the two times for free goods
// differs from the stored one.
RECV(_PACKET_BROADCAST_DATETIME_UPDATE)
{
    auto& stored = GameData::Inst()->_UserData->DateTime;
    const auto changes = [&](eDATETIME type) {
        return stored[+type].nDate != data->DateTime[+type].nDate || stored[+type].nTime != data->DateTime[+type].nTime;
    };
    // Must be worked out before `stored` is overwritten below. The lambda refers to the stored
    // times, so afterwards it would find no difference.
    const bool freeGoods =
        changes(eDATETIME::DATETIME_SHOP_FREE_PREMIUM) || changes(eDATETIME::DATETIME_SHOP_FREE_SOCIAL);
    stored = data->DateTime;
    if (freeGoods) checkBadge(NGType::Shop);
    return 1;
}

// Stores each section of the packet in the player's record before updating the windows that depend
// on it. InterAttend::Renew, for example, works out its tabs and badges from the attendance data
// in the record, so calling it earlier would show the state from before the reset.
RECV(_PACKET_BROADCAST_DAILY_INFO)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    user.DateTime = data->DateTime;
    user.AttendData = data->AttendData;
    InterAttend::Renew();
    user.ArenaData = data->ArenaData;
    if (const auto arena = shownWindow<InterArenaSingle>(NGType::ArenaSingle)) arena->UpdateData();
    if (const auto arena = shownWindow<InterArenaTeam>(NGType::ArenaTeam)) arena->UpdateData();

    user.ShopData = data->ShopData;
    // The shop data is already stored here, so the deferred update of the goods finds the new
    // values.
    CoroutineAgent::OnNextFrameRoutine(InterShop::UpdateGoods);

    UpdateDungeonData(user, data->DungeonData);
    showOrMark<InterDungeonList>(NGType::DungeonList, [](InterDungeonList& list) { list.CheckNewContent(false); });
    // Updates at most one of these windows: the first that is shown, in this order.
    if (const auto endless = shownWindow<InterDungeonEndless>(NGType::DungeonEndless))
        endless->UpdateData();
    else if (const auto week = shownWindow<InterDungeonWeek>(NGType::DungeonWeek))
        week->UpdateData();
    else if (const auto normal = shownWindow<InterDungeonNormal>(NGType::DungeonNormal))
        normal->UpdateData();
    else if (const auto collection = shownWindow<InterDungeonCollection>(NGType::DungeonCollection))
        collection->UpdateData();
    return 1;
}

/// Replaces the player's record after a daily reset.
RECV(_PACKET_RESPONSE_REFRESH, News::FromLogin)
{
    if (data->nReturnCode < 1) return data->nReturnCode; // the record is empty
    const auto game = GameData::Inst();
    // The record and the server time are replaced before the renewals below. InterAttend::Renew
    // reads the attendance data and compares the periods of the weekly and monthly rewards with
    // the server's time.
    game->SetUserData(part(data, data->UserData));
    game->SetServerTime(data->ServerTime);
    InterAttend::Renew();
    SeasonpassMng::instance()->RefreshQuest();
    QuestManager::instance()->Renew();
    return data->nReturnCode;
}
