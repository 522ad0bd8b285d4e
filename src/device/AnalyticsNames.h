/*
 * Names the events, parameters and user properties as constants, so that callers of Analytics do
 * not repeat the texts. The texts go to the service unchanged, so editing one starts a different
 * event or parameter in the reports. The constants are plain character pointers: == between two of
 * them compares addresses, so convert one to std::string to compare texts.
 */
#pragma once

/// Event names that the analytics service defines.
struct AnalyticsEvent
{
    static constexpr const char* ADD_PAYMENT_INFO = "add_payment_info";
    static constexpr const char* ADD_TO_CART = "add_to_cart";
    static constexpr const char* ADD_TO_WISHLIST = "add_to_wishlist";
    static constexpr const char* APP_OPEN = "app_open";
    static constexpr const char* BEGIN_CHECKOUT = "begin_checkout";
    static constexpr const char* ECOMMERCE_PURCHASE = "ecommerce_purchase";
    static constexpr const char* GENERATE_LEAD = "generate_lead";
    static constexpr const char* JOIN_GROUP = "join_group";
    // Analytics::LogEvent() takes the level itself as a separate parameter, under
    // AnalyticsParam::LEVEL.
    static constexpr const char* LEVEL_UP = "level_up";
    static constexpr const char* LOGIN = "login";
    static constexpr const char* POST_SCORE = "post_score";
    static constexpr const char* PRESENT_OFFER = "present_offer";
    static constexpr const char* PURCHASE_REFUND = "purchase_refund";
    static constexpr const char* SEARCH = "search";
    static constexpr const char* SELECT_CONTENT = "select_content";
    static constexpr const char* SHARE = "share";
    static constexpr const char* SIGN_UP = "sign_up";
    static constexpr const char* SPEND_VIRTUAL_CURRENCY = "spend_virtual_currency";
    static constexpr const char* TUTORIAL_BEGIN = "tutorial_begin";
    static constexpr const char* TUTORIAL_COMPLETE = "tutorial_complete";
    static constexpr const char* UNLOCK_ACHIEVEMENT = "unlock_achievement";
    static constexpr const char* VIEW_ITEM = "view_item";
    static constexpr const char* VIEW_ITEM_LIST = "view_item_list";
    static constexpr const char* VIEW_SEARCH_RESULTS = "view_search_results";
    static constexpr const char* EARN_VIRTUAL_CURRENCY = "earn_virtual_currency";
    // Sent by Analytics::SetCurrentScreen(), together with SCREEN_CLASS and SCREEN_NAME.
    static constexpr const char* SCREEN_VIEW = "screen_view";
};

/// Parameter names that the analytics service defines.
struct AnalyticsParam
{
    static constexpr const char* ACHIEVEMENT_ID = "achievement_id";
    static constexpr const char* CHARACTER = "character";
    static constexpr const char* TRAVEL_CLASS = "travel_class";
    static constexpr const char* CONTENT_TYPE = "content_type";
    static constexpr const char* CURRENCY = "currency";
    static constexpr const char* COUPON = "coupon";
    // Analytics::Value has no date type, so this date and END_DATE must be passed as text or as a
    // number.
    static constexpr const char* START_DATE = "start_date";
    static constexpr const char* END_DATE = "end_date";
    static constexpr const char* FLIGHT_NUMBER = "flight_number";
    static constexpr const char* GROUP_ID = "group_id";
    static constexpr const char* ITEM_CATEGORY = "item_category";
    static constexpr const char* ITEM_ID = "item_id";
    static constexpr const char* ITEM_LOCATION_ID = "item_location_id";
    static constexpr const char* ITEM_NAME = "item_name";
    static constexpr const char* LOCATION = "location";
    static constexpr const char* LEVEL = "level";
    static constexpr const char* SIGN_UP_METHOD = "sign_up_method";
    static constexpr const char* NUMBER_OF_NIGHTS = "number_of_nights";
    static constexpr const char* NUMBER_OF_PASSENGERS = "number_of_passengers";
    static constexpr const char* NUMBER_OF_ROOMS = "number_of_rooms";
    static constexpr const char* DESTINATION = "destination";
    static constexpr const char* ORIGIN = "origin";
    // The C++ type of the value decides how it is sent: 5.0 becomes a double and uses "putDouble",
    // while the integer 5 becomes an int64_t and uses "putLong". Pass prices as floating-point
    // numbers to keep one type for all of them.
    static constexpr const char* PRICE = "price";
    static constexpr const char* QUANTITY = "quantity";
    static constexpr const char* SCORE = "score";
    static constexpr const char* SHIPPING = "shipping";
    static constexpr const char* TRANSACTION_ID = "transaction_id";
    static constexpr const char* SEARCH_TERM = "search_term";
    static constexpr const char* TAX = "tax";
    static constexpr const char* VALUE = "value";
    static constexpr const char* VIRTUAL_CURRENCY_NAME = "virtual_currency_name";
    // SetCurrentScreen() fills this with the type name of the component, so renaming that class
    // also changes the reported value.
    static constexpr const char* SCREEN_CLASS = "screen_class";
    static constexpr const char* SCREEN_NAME = "screen_name";
};

/// Names of user properties that the analytics service defines.
struct AnalyticsUserProperty
{
    // Has the same text as AnalyticsParam::SIGN_UP_METHOD but another destination: this one is for
    // SetUserProperty(), the other for a parameter of an event.
    static constexpr const char* SIGN_UP_METHOD = "sign_up_method";
};
