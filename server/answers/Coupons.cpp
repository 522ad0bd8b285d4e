// Coupons: what they are good for comes by mail, once for each character.

#include "engine/Utf8.h"
#include "player/Purchases.h"
#include "server/Answer.h"

using namespace server;

WEB_ANSWER(couponcheck)
{
    constexpr std::string_view welcome = "WILLOW"; // a newcomer's mail names it
    constexpr int32_t goods = 990'001;             // counts as bought
    constexpr int32_t travelScroll = 3401, title = 60031;
    Player* const player = service.player(static_cast<uint32_t>(request["playerid"].toInt()));
    if (!player) throw Refusal{ErrorCode::ERROR_COUPON_FIND_NOT_PLAYER};
    if (lowerCase(request["couponid"].toText()) != lowerCase(std::string(welcome)))
        throw Refusal{ErrorCode::ERROR_COUPON_FIND_NOT_COUPONNUMBER};
    if (GetShopData(player->record, goods)) throw Refusal{ErrorCode::ERROR_COUPON_ALEADY_USE_PLAYER};
    UpdateShopData(player->record, goods, 1);
    player->sendMail(
        {.itemid = travelScroll, .count = 5, .titleid = title, .nickname = "tb_mobile_string_szText60001"});
}
