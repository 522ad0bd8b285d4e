// Notifications about the goods in the shop.

#include "core/CoroutineAgent.h"
#include "features/shop/InterShop.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketDispatcher.h"
#include "player/GameData.h"

// The list is stored in the user record, so the writes wait in a callback until that record is
// there.
RECV(_PACKET_SEND_LUCKY_SHOP_LIST, News::FromLogin)
{
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        user.LuckyShop.LuckyShopInfo = data->LuckyShopInfo;
        user.LuckyShop.dtSetTime.nTime = data->nResetTime;
        // Set only after the list and its reset time are stored, so that the refresh below works
        // with the new values.
        UIShop::bUpdateLuckyShop = true;
        UIShop::UpdateLuckyShop();
    });
    return 0;
}

RECV(_PACKET_BROADCAST_SHOP_UPDATE)
{
    GameData::Inst()->_UserData->ShopData = data->ShopData;
    // The new data is in the record at once, and the goods are redrawn from it one frame later.
    CoroutineAgent::OnNextFrameRoutine(InterShop::UpdateGoods);
    return 1;
}

RECV(_PACKET_BROADCAST_SALE_SHOP)
{
    GameData::Inst()->SaleShopInfo = data->SaleShopInfo;
    // Reset before the call below, which then starts from the new sale and 0.
    UIShop::nShowGoods = 0;
    UIShop::UpdateSaleShop();
    return 0;
}

RECV(_PACKET_SEND_NEXTSHOP_INFO)
{
    GameData::Inst()->_UserData->nNextShopID = data->nNextShopID;
    CoroutineAgent::OnNextFrameRoutine(InterShop::UpdateGoods);
    return 0;
}
