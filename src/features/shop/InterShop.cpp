#include "features/shop/InterShop.h"

std::string InterShop::GetSpriteNameOfPriceType(eSHOP_PRICE_TYPE priceType, uint32_t priceItemID)
{
    switch (priceType) {
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_GOLD: return "gold_1";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_RUBY: return "gem_1";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_DIAMOND: return "gem_2";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_SOCIAL_POINT: return "socialpoint";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MILEAGE: return "UI_shoppoint";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ITEM: UNBUILT(); // of priceItemID
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_ARENA3VS3: return "pvp_icon";
    case eSHOP_PRICE_TYPE::SHOP_PRICE_TYPE_MUNPA_GOLD: return "guildpoint";
    default: return "";
    }
}
