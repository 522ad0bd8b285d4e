/*
 * Declares the send methods for shops, store purchases, auctions and effects, each of which takes
 * a listener typed by its response. Request and response structs are only declared by name here,
 * so callers must include the matching packet header to read a response. The enum types are used
 * by plain name and must already be declared by the includes above. The virtual base lets this
 * group be combined with the other packet groups over a single dispatcher.
 */
#pragma once

#include "net/protocol/Enums.h"
#include "packets/PacketDispatcher.h"

/// Packets of shops, in-app purchases, the auction house and wearable effects.
class ShopPackets : public virtual PacketDispatcher
{
public:
    // All four numbers are int32_t, so a call with two of them swapped still compiles; check the
    // order at each call site.
    void Send_ReqItemBuy(const PacketListener<struct _PACKET_RESPONSE_BUY_ITEM>& action, int32_t nShopID,
                         int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop);
    void Send_ReqBuyLuckyShopItem(const PacketListener<struct _PACKET_RESPONSE_BUY_LUCKY_SHOP_ITEM>& action,
                                  int32_t nShopID);
    void Send_ReqResetLuckyShopItem(const PacketListener<struct _PACKET_RESPONSE_RESET_LUCKY_SHOP_ITEM>& action);
    void Send_ReqLuckyShopList(const PacketListener<struct _PACKET_RESPONSE_LUCKY_SHOP_LIST>& action);
    // When actionDebug is left out, the reference binds to a temporary that lives only until the
    // end of the full expression containing the call. Code that needs the listener later must hold
    // a copy, not the reference.
    void Send_ReqBuyEffect(const PacketListener<struct _PACKET_RESPONSE_BUY_EFFECT>& action, int32_t nEffectID,
                           const DebugListener<struct _PACKET_REQUEST_BUY_EFFECT>& actionDebug = {});
    void Send_ReqEquipEffect(const PacketListener<struct _PACKET_RESPONSE_EQUIP_EFFECT>& action, int32_t nSerial,
                             int32_t nEffectPreset, eEFFECTSLOT eEffectSlot,
                             const DebugListener<struct _PACKET_REQUEST_EQUIP_EFFECT>& actionDebug = {});
    void Send_ReqUnequipEffect(const PacketListener<struct _PACKET_RESPONSE_UNEQUIP_EFFECT>& action, int32_t nSerial,
                               int32_t nEffectPreset, eEFFECTSLOT eEffectSlot,
                               const DebugListener<struct _PACKET_REQUEST_UNEQUIP_EFFECT>& actionDebug = {});
    void Send_ReqAddtimeEffect(const PacketListener<struct _PACKET_RESPONSE_ADDTIME_EFFECT>& action, int32_t nSerial,
                               int32_t nEffectID,
                               const DebugListener<struct _PACKET_REQUEST_ADDTIME_EFFECT>& actionDebug = {});
    // The string views do not own their text, so the buffers must stay alive at least until the
    // call returns. A view need not end in a null byte, and it must not be made from a null char
    // pointer.
    void Send_ReqPlaystorePurchase(const PacketListener<struct _PACKET_RESPONSE_PLAYSTORE_PURCHASE>& action,
                                   int32_t nShopID, std::string_view szSignature, std::string_view szPurchaseInfo);
    void Send_ReqAppStorePurchase(const PacketListener<struct _PACKET_RESPONSE_APPSTORE_PURCHASE>& action,
                                  int32_t nShopID, std::string_view szSignature, std::string_view szPurchaseInfo);
    void Send_ReqMyCardPurchase(const PacketListener<struct _PACKET_RESPONSE_MYCARD_PURCHASE>& action, int32_t nShopID,
                                std::string_view szSignature, std::string_view szPurchaseInfo);
    void Send_ReqGetSaleShop(const PacketListener<struct _PACKET_RESPONSE_GET_SALE_SHOP>& action);
    // nSerial identifies the item here, while the auction methods below expect nAuctionID; both
    // have the same type.
    void Send_ReqRegistAuctionItem(const PacketListener<struct _PACKET_RESPONSE_REGIST_AUCTION_ITEM>& action,
                                   int32_t nSerial, int32_t nCount, int32_t nSellPrice);
    void Send_ReqBuyAuctionItem(const PacketListener<struct _PACKET_RESPONSE_BUY_AUCTION_ITEM>& action,
                                int32_t nAuctionID, int32_t nCount);
    void Send_ReqCancleAuctionItem(const PacketListener<struct _PACKET_RESPONSE_CANCLE_AUCTION_ITEM>& action,
                                   int32_t nAuctionID);
    void Send_ReqTakeAuctionMoney(const PacketListener<struct _PACKET_RESPONSE_TAKE_AUCTION_MONEY>& action,
                                  int32_t nAuctionID);
    void Send_ReqDeleteAuctionLog(const PacketListener<struct _PACKET_RESPONSE_DELETE_AUCTION_LOG>& action,
                                  int32_t nAuctionID);
    void Send_ReqTakeAuctionItem(const PacketListener<struct _PACKET_RESPONSE_TAKE_AUCTION_ITEM>& action,
                                 int32_t nAuctionID);
};
