#include "packets/ShopPackets.h"

#include "core/CoroutineAgent.h"
#include "features/shop/InterShop.h"
#include "features/shop/InterShopEffect.h"
#include "net/protocol/packets/Auction.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/Effects.h"
#include "player/GameData.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

void ShopPackets::Send_ReqItemBuy(const PacketListener<_PACKET_RESPONSE_BUY_ITEM>& action, int32_t nShopID,
                                  int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop)
{
    request(
        _PACKET_REQUEST_BUY_ITEM{
            .nShopID = nShopID, .nCount = nCount, .nPaymentSelect = nPaymentSelect, .nSaleShop = nSaleShop},
        action);
}

void ShopPackets::Send_ReqBuyLuckyShopItem(const PacketListener<_PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM>& action,
                                           int32_t nShopID)
{
    request(_PACKET_REQUEST_BUY_LUCKY_SHOP_ITEM{.nShopID = nShopID}, action);
}

void ShopPackets::Send_ReqResetLuckyShopItem(const PacketListener<_PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM>& action)
{
    request(_PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM{}, action);
}

void ShopPackets::Send_ReqLuckyShopList(const PacketListener<_PACKET_RESPONSE_LUCKY_SHOP_LIST>& action)
{
    request(_PACKET_REQUEST_LUCKY_SHOP_LIST{}, action);
}

void ShopPackets::Send_ReqBuyEffect(const PacketListener<_PACKET_RESPONSE_BUY_EFFECT>& action, int32_t nEffectID,
                                    const DebugListener<_PACKET_REQUEST_BUY_EFFECT>& actionDebug)
{
    request(_PACKET_REQUEST_BUY_EFFECT{.nEffectID = nEffectID}, action, actionDebug);
}

void ShopPackets::Send_ReqEquipEffect(const PacketListener<_PACKET_RESPONSE_EQUIP_EFFECT>& action, int32_t nSerial,
                                      int32_t nEffectPreset, eEFFECTSLOT eEffectSlot,
                                      const DebugListener<_PACKET_REQUEST_EQUIP_EFFECT>& actionDebug)
{
    request(
        _PACKET_REQUEST_EQUIP_EFFECT{.nSerial = nSerial, .nEffectPreset = nEffectPreset, .eEffectSlot = eEffectSlot},
        action, actionDebug);
}

void ShopPackets::Send_ReqUnequipEffect(const PacketListener<_PACKET_RESPONSE_UNEQUIP_EFFECT>& action, int32_t nSerial,
                                        int32_t nEffectPreset, eEFFECTSLOT eEffectSlot,
                                        const DebugListener<_PACKET_REQUEST_UNEQUIP_EFFECT>& actionDebug)
{
    request(
        _PACKET_REQUEST_UNEQUIP_EFFECT{.nSerial = nSerial, .nEffectPreset = nEffectPreset, .eEffectSlot = eEffectSlot},
        action, actionDebug);
}

void ShopPackets::Send_ReqAddtimeEffect(const PacketListener<_PACKET_RESPONSE_ADDTIME_EFFECT>& action, int32_t nSerial,
                                        int32_t nEffectID,
                                        const DebugListener<_PACKET_REQUEST_ADDTIME_EFFECT>& actionDebug)
{
    request(_PACKET_REQUEST_ADDTIME_EFFECT{.nSerial = nSerial, .nEffectID = nEffectID}, action, actionDebug);
}

void ShopPackets::Send_ReqPlaystorePurchase(const PacketListener<_PACKET_RESPONSE_PLAYSTORE_PURCHASE>& action,
                                            int32_t nShopID, std::string_view szSignature,
                                            std::string_view szPurchaseInfo)
{
    request(_PACKET_REQUEST_PLAYSTORE_PURCHASE{.nShopID = nShopID,
                                               .szSignature = szSignature,
                                               .szPurchaseInfo = szPurchaseInfo},
            action);
}

void ShopPackets::Send_ReqAppStorePurchase(const PacketListener<_PACKET_RESPONSE_APPSTORE_PURCHASE>& action,
                                           int32_t nShopID, std::string_view szSignature,
                                           std::string_view szPurchaseInfo)
{
    request(_PACKET_REQUEST_APPSTORE_PURCHASE{.nShopID = nShopID,
                                              .szSignature = szSignature,
                                              .szPurchaseInfo = szPurchaseInfo},
            action);
}

void ShopPackets::Send_ReqMyCardPurchase(const PacketListener<_PACKET_RESPONSE_MYCARD_PURCHASE>& action,
                                         int32_t nShopID, std::string_view szSignature, std::string_view szPurchaseInfo)
{
    request(_PACKET_REQUEST_MYCARD_PURCHASE{.nShopID = nShopID,
                                            .szSignature = szSignature,
                                            .szPurchaseInfo = szPurchaseInfo},
            action);
}

void ShopPackets::Send_ReqGetSaleShop(const PacketListener<_PACKET_RESPONSE_GET_SALE_SHOP>& action)
{
    request(_PACKET_REQUEST_GET_SALE_SHOP{}, action);
}

void ShopPackets::Send_ReqRegistAuctionItem(const PacketListener<_PACKET_RESPONSE_REGIST_AUCTION_ITEM>& action,
                                            int32_t nSerial, int32_t nCount, int32_t nSellPrice)
{
    request(_PACKET_REQUEST_REGIST_AUCTION_ITEM{.nSerial = nSerial, .nCount = nCount, .nSellPrice = nSellPrice},
            action);
}

void ShopPackets::Send_ReqBuyAuctionItem(const PacketListener<_PACKET_RESPONSE_BUY_AUCTION_ITEM>& action,
                                         int32_t nAuctionID, int32_t nCount)
{
    request(_PACKET_REQUEST_BUY_AUCTION_ITEM{.nAuctionID = nAuctionID, .nCount = nCount}, action);
}

void ShopPackets::Send_ReqCancleAuctionItem(const PacketListener<_PACKET_RESPONSE_CANCLE_AUCTION_ITEM>& action,
                                            int32_t nAuctionID)
{
    request(_PACKET_REQUEST_CANCLE_AUCTION_ITEM{.nAuctionID = nAuctionID}, action);
}

void ShopPackets::Send_ReqTakeAuctionMoney(const PacketListener<_PACKET_RESPONSE_TAKE_AUCTION_MONEY>& action,
                                           int32_t nAuctionID)
{
    request(_PACKET_REQUEST_TAKE_AUCTION_MONEY{.nAuctionID = nAuctionID}, action);
}

void ShopPackets::Send_ReqDeleteAuctionLog(const PacketListener<_PACKET_RESPONSE_DELETE_AUCTION_LOG>& action,
                                           int32_t nAuctionID)
{
    request(_PACKET_REQUEST_DELETE_AUCTION_LOG{.nAuctionID = nAuctionID}, action);
}

void ShopPackets::Send_ReqTakeAuctionItem(const PacketListener<_PACKET_RESPONSE_TAKE_AUCTION_ITEM>& action,
                                          int32_t nAuctionID)
{
    request(_PACKET_REQUEST_TAKE_AUCTION_ITEM{.nAuctionID = nAuctionID}, action);
}

// ---- What the server says unasked

RECV(_PACKET_SEND_LUCKY_SHOP_LIST, News::FromLogin)
{
    PacketDispatcher::whenUserRecordIsHere([data](_USER_DATA& user) {
        user.LuckyShop.LuckyShopInfo = data->LuckyShopInfo;
        user.LuckyShop.dtSetTime.nTime = data->nResetTime;
        UIShop::bUpdateLuckyShop = true;
        UIShop::UpdateLuckyShop();
    });
    return 0;
}

RECV(_PACKET_BROADCAST_SHOP_UPDATE)
{
    GameData::Inst()->_UserData->ShopData = data->ShopData;
    CoroutineAgent::OnNextFrameRoutine(InterShop::UpdateGoods);
    return 1;
}

RECV(_PACKET_BROADCAST_SALE_SHOP)
{
    GameData::Inst()->SaleShopInfo = data->SaleShopInfo;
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

RECV(_PACKET_BROADCAST_UPDATE_EFFECT)
{
    const auto game = GameData::Inst();
    _USER_DATA& user = *game->_UserData;
    if (data->nSequenceID == game->SequenceID && size_t(data->nPreset) < user.DeckData.size()) {
        auto& worn = user.DeckData[data->nPreset].nEquipEffect;
        for (size_t i = 0; i < worn.size(); ++i) {
            UpdateEffect(user, data->EffectData[i]);
            worn[i] = data->EffectData[i].nSerial;
        }
        CoroutineAgent::OnNextFrameRoutine([] {
            if (const auto shop = shownWindow<InterShopEffect>(NGType::ShopEffect)) shop->UpdatEquipEffect();
        });
    }
    if (const auto entity = EntityMgr::instance()->FindID(data->nSequenceID).as<EntityPlayer>())
        entity->UpdateEffectData(data->EffectData, false);
    return 0;
}
