/*
 * Defines the messages for listing, buying, cancelling and collecting auction items, for taking
 * auction money and for deleting log entries. Each exchange is a request and a reply whose ID is
 * one higher, for example 29500 and 29501. Every struct starts with nID, preset to its own
 * constant, and FIELDS names the members in declaration order. Replies put nReturnCode straight
 * after nID, and those that concern an item add one _ITEM_DATA.
 */
#pragma once

#include "engine/Fields.h"
#include "net/protocol/records/Items.h"

#include <cstdint>

constexpr int32_t _PACKET_REQUEST_REGIST_AUCTION_ITEM_ID = 29500;
/* The one auction request keyed by nSerial; the other five carry an nAuctionID instead. */
struct _PACKET_REQUEST_REGIST_AUCTION_ITEM
{
    int32_t nID = _PACKET_REQUEST_REGIST_AUCTION_ITEM_ID;
    int32_t nSerial = 0;
    int32_t nCount = 0;
    int32_t nSellPrice = 0;

    FIELDS(nID, nSerial, nCount, nSellPrice)
};

constexpr int32_t _PACKET_RESPONSE_REGIST_AUCTION_ITEM_ID = 29501;
struct _PACKET_RESPONSE_REGIST_AUCTION_ITEM
{
    int32_t nID = _PACKET_RESPONSE_REGIST_AUCTION_ITEM_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA RegistItem;

    FIELDS(nID, nReturnCode, RegistItem)
};

constexpr int32_t _PACKET_REQUEST_BUY_AUCTION_ITEM_ID = 29502;
struct _PACKET_REQUEST_BUY_AUCTION_ITEM
{
    int32_t nID = _PACKET_REQUEST_BUY_AUCTION_ITEM_ID;
    int32_t nAuctionID = 0;
    /* The count makes this request 12 bytes, where cancel, take and delete send the auction ID
       alone and are 8. */
    int32_t nCount = 0;

    FIELDS(nID, nAuctionID, nCount)
};

constexpr int32_t _PACKET_RESPONSE_BUY_AUCTION_ITEM_ID = 29503;
struct _PACKET_RESPONSE_BUY_AUCTION_ITEM
{
    int32_t nID = _PACKET_RESPONSE_BUY_AUCTION_ITEM_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA BuyItemData;

    FIELDS(nID, nReturnCode, BuyItemData)
};

constexpr int32_t _PACKET_REQUEST_CANCLE_AUCTION_ITEM_ID = 29504;
struct _PACKET_REQUEST_CANCLE_AUCTION_ITEM
{
    int32_t nID = _PACKET_REQUEST_CANCLE_AUCTION_ITEM_ID;
    int32_t nAuctionID = 0;

    FIELDS(nID, nAuctionID)
};

constexpr int32_t _PACKET_RESPONSE_CANCLE_AUCTION_ITEM_ID = 29505;
struct _PACKET_RESPONSE_CANCLE_AUCTION_ITEM
{
    int32_t nID = _PACKET_RESPONSE_CANCLE_AUCTION_ITEM_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA CancleItemData;

    FIELDS(nID, nReturnCode, CancleItemData)
};

constexpr int32_t _PACKET_REQUEST_TAKE_AUCTION_MONEY_ID = 29506;
struct _PACKET_REQUEST_TAKE_AUCTION_MONEY
{
    int32_t nID = _PACKET_REQUEST_TAKE_AUCTION_MONEY_ID;
    int32_t nAuctionID = 0;

    FIELDS(nID, nAuctionID)
};

constexpr int32_t _PACKET_RESPONSE_TAKE_AUCTION_MONEY_ID = 29507;
/* The outcome is the return code alone, without an item record, so the reply is 8 bytes instead of
   156. */
struct _PACKET_RESPONSE_TAKE_AUCTION_MONEY
{
    int32_t nID = _PACKET_RESPONSE_TAKE_AUCTION_MONEY_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_DELETE_AUCTION_LOG_ID = 29508;
struct _PACKET_REQUEST_DELETE_AUCTION_LOG
{
    int32_t nID = _PACKET_REQUEST_DELETE_AUCTION_LOG_ID;
    int32_t nAuctionID = 0;

    FIELDS(nID, nAuctionID)
};

constexpr int32_t _PACKET_RESPONSE_DELETE_AUCTION_LOG_ID = 29509;
struct _PACKET_RESPONSE_DELETE_AUCTION_LOG
{
    int32_t nID = _PACKET_RESPONSE_DELETE_AUCTION_LOG_ID;
    int32_t nReturnCode = 0;

    FIELDS(nID, nReturnCode)
};

constexpr int32_t _PACKET_REQUEST_TAKE_AUCTION_ITEM_ID = 29510;
struct _PACKET_REQUEST_TAKE_AUCTION_ITEM
{
    int32_t nID = _PACKET_REQUEST_TAKE_AUCTION_ITEM_ID;
    int32_t nAuctionID = 0;

    FIELDS(nID, nAuctionID)
};

/* 29511 ends the auction range. 29512 is already the dungeon data request, so a further auction
   packet needs an ID from elsewhere. */
constexpr int32_t _PACKET_RESPONSE_TAKE_AUCTION_ITEM_ID = 29511;
struct _PACKET_RESPONSE_TAKE_AUCTION_ITEM
{
    int32_t nID = _PACKET_RESPONSE_TAKE_AUCTION_ITEM_ID;
    int32_t nReturnCode = 0;
    _ITEM_DATA TakeItemData;

    FIELDS(nID, nReturnCode, TakeItemData)
};
