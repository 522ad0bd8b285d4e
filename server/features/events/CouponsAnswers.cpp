// Coupons: items by mail, once for each character.

#include "engine/Utf8.h"
#include "player/Purchases.h"
#include "server/features/shop/Shop.h"
#include "server/net/Answer.h"
#include "tables/rows/ShopRows.h"

using namespace server;

WEB_ANSWER(couponcheck)
{
    constexpr std::string_view welcome = "willow"; // named in the welcome mail
    constexpr int32_t gift = 9901, title = 60031;
    Player* const player = service.player(static_cast<uint32_t>(request["playerid"].toInt()));
    if (!player) throw Refusal{ErrorCode::ERROR_COUPON_FIND_NOT_PLAYER};
    // The input is converted to lower case, so "Willow" matches too. The constant itself must
    // therefore stay in lower case.
    if (lowerCase(request["couponid"].toText()) != welcome)
        throw Refusal{ErrorCode::ERROR_COUPON_FIND_NOT_COUPONNUMBER};
    const _TABLE_SHOP& goods = found(service.tables.mTableShop.Find(gift));
    // The player's shop data for this row doubles as the mark of a used coupon. It is written
    // before the mail is sent.
    if (GetShopData(player->record, goods.dwShopID)) throw Refusal{ErrorCode::ERROR_COUPON_ALEADY_USE_PLAYER};
    Shop(*player).remember(goods, 1);
    // Item and count come from the shop row, so a change of that row changes the gift.
    player->sendMail({.itemid = static_cast<int32_t>(goods.dwBuyValue),
                      .count = static_cast<int32_t>(goods.dwValueCount),
                      .titleid = title,
                      .nickname = "tb_mobile_string_szText60001"});
}
