/*
 * Packs the arguments of each shop call into one request struct and passes it to the inherited
 * request together with the caller's listener for the response. No method checks a value or keeps
 * state, so ids, counts and prices leave as the caller gave them, and this code sets no order
 * between calls. The packet headers are needed because building a struct takes its full
 * definition, while ShopPackets.h only declares the names. The effect methods also forward a debug
 * listener.
 */
#include "packets/ShopPackets.h"

#include "net/protocol/packets/Auction.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Purchases.h"

void ShopPackets::Send_ReqItemBuy(const PacketListener<_PACKET_RESPONSE_BUY_ITEM>& action, int32_t nShopID,
                                  int32_t nCount, int32_t nPaymentSelect, int32_t nSaleShop)
{
    // Designated initializers must follow the order in which the struct declares its fields, so
    // reordering the struct stops the build here instead of silently swapping values. Arguments
    // 12, 3, 1, 0 become nShopID 12, nCount 3, nPaymentSelect 1 and nSaleShop 0.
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
    // There is nothing for the caller to choose, so the braces are empty. A field added to the
    // struct later would go out with its default or empty value until this line sets it.
    request(_PACKET_REQUEST_RESET_LUCKY_SHOP_ITEM{}, action);
}

void ShopPackets::Send_ReqLuckyShopList(const PacketListener<_PACKET_RESPONSE_LUCKY_SHOP_LIST>& action)
{
    request(_PACKET_REQUEST_LUCKY_SHOP_LIST{}, action);
}

void ShopPackets::Send_ReqBuyEffect(const PacketListener<_PACKET_RESPONSE_BUY_EFFECT>& action, int32_t nEffectID,
                                    const DebugListener<_PACKET_REQUEST_BUY_EFFECT>& actionDebug)
{
    // The debug listener is typed by the request struct and the normal one by the response, so
    // they are not interchangeable. Its empty default stands in ShopPackets.h and must not be
    // repeated in this definition.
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
    // Needs the same three values as equipping, so the caller must still know the preset and slot
    // when taking an effect off.
    request(
        _PACKET_REQUEST_UNEQUIP_EFFECT{.nSerial = nSerial, .nEffectPreset = nEffectPreset, .eEffectSlot = eEffectSlot},
        action, actionDebug);
}

void ShopPackets::Send_ReqAddtimeEffect(const PacketListener<_PACKET_RESPONSE_ADDTIME_EFFECT>& action, int32_t nSerial,
                                        int32_t nEffectID,
                                        const DebugListener<_PACKET_REQUEST_ADDTIME_EFFECT>& actionDebug)
{
    // Sends both the serial and the effect id, whereas buying sends only the id and equipping
    // identifies the effect by its serial.
    request(_PACKET_REQUEST_ADDTIME_EFFECT{.nSerial = nSerial, .nEffectID = nEffectID}, action, actionDebug);
}

void ShopPackets::Send_ReqPlaystorePurchase(const PacketListener<_PACKET_RESPONSE_PLAYSTORE_PURCHASE>& action,
                                            int32_t nShopID, std::string_view szSignature,
                                            std::string_view szPurchaseInfo)
{
    // Signature and purchase info are forwarded as received, without being parsed or compared
    // here.
    request(_PACKET_REQUEST_PLAYSTORE_PURCHASE{.nShopID = nShopID,
                                               .szSignature = szSignature,
                                               .szPurchaseInfo = szPurchaseInfo},
            action);
}

void ShopPackets::Send_ReqAppStorePurchase(const PacketListener<_PACKET_RESPONSE_APPSTORE_PURCHASE>& action,
                                           int32_t nShopID, std::string_view szSignature,
                                           std::string_view szPurchaseInfo)
{
    // The fields match those of the Play Store request, but the request and response structs are
    // separate types, so each store keeps its own method and listener type.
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
    // An item is put up by its serial; the later auction calls use nAuctionID instead. Serial 501,
    // count 10 and price 200 go out as those three numbers, with no total worked out here.
    request(_PACKET_REQUEST_REGIST_AUCTION_ITEM{.nSerial = nSerial, .nCount = nCount, .nSellPrice = nSellPrice},
            action);
}

void ShopPackets::Send_ReqBuyAuctionItem(const PacketListener<_PACKET_RESPONSE_BUY_AUCTION_ITEM>& action,
                                         int32_t nAuctionID, int32_t nCount)
{
    // Only the auction id and the count are filled in; the price is not among the values the
    // caller supplies.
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
    // Taking the money, taking the item and deleting the log are separate requests that carry the
    // same nAuctionID. None of them starts another here, so a caller that wants several must send
    // each one.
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
