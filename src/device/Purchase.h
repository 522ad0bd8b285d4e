#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Slots.h"
#include "net/protocol/Enums.h"

#include <optional>
#include <string>
#include <vector>

class JavaObject;
struct _TABLE_SHOP;

/// The phone's store, where goods are paid for with real money. Its answers come on the main thread, in a later frame.
class Purchase : public MonoSingleton<Purchase>
{
public:
    static constexpr int NotSupportErrorCode = 800;
    static constexpr const char* NotSupportErrorMsg = "현재 플랫품은 지원하지 않습니다.";
    static constexpr int InvalidItemErrorCode = 801;
    static constexpr const char* InvalidItemErrorMsg = "아이템이 유효하지 않습니다.";

    struct ProductReceipt
    {
        std::string id; // of the product
        std::string orderNumber;
        std::string signature; // the store's, of `original`
        std::string original;  // the purchase as the store wrote it, in JSON

        std::string ToString() const;
    };

    struct ProductDetail
    {
        std::string id, title;
        std::string price; // with its currency, for the player
        std::string currency;
        std::string note; // what the player should know before he pays, if anything

        std::string ToString() const;
    };

    using InitializationComplitedListener = Action;
    using PurchaseComplitedListener = Callback<void(const ProductReceipt&)>;
    using ConsumeComplitedListener = Callback<void(const std::string& id, const std::string& orderNumber)>;
    using ComplitedFailureListener = Callback<void(int code, const std::string& msg)>;

    /// The store that this game is sold in.
    static eMARKETTYPE GetMarkeType() { return eMARKETTYPE::MARKETTYPE_PLAYSTORE; }

    /// Once; further calls are ignored. What was paid for and not consumed yet is reported to `purchaseListener`.
    void Setup(const std::optional<std::vector<std::string>>& products, InitializationComplitedListener successListener,
               ComplitedFailureListener failureListener, PurchaseComplitedListener purchaseListener);

    void payForProduct(const std::string& id, const std::string& payload, PurchaseComplitedListener OnSuccess,
                       ComplitedFailureListener OnFailure);
    void payForProduct(const _TABLE_SHOP* item, const std::string& payload, PurchaseComplitedListener OnSuccess,
                       ComplitedFailureListener OnFailure);

    /// Uses a product up, so that it can be bought again.
    void consumeForPrudct(const std::string& id, ConsumeComplitedListener OnSuccess,
                          ComplitedFailureListener OnFailure);
    void consumeForPrudct(const _TABLE_SHOP& item, ConsumeComplitedListener OnSuccess,
                          ComplitedFailureListener OnFailure);

    /// None when the store does not know the product.
    std::optional<ProductDetail> GetPrudctDetail(const std::string& id);
    std::optional<ProductDetail> GetPrudctDetail(const _TABLE_SHOP& item);
    /// What the shop table says, in Taiwan dollars.
    static std::string TablePrice(const _TABLE_SHOP& item);

protected:
    void Initializations() override;

private:
    /// Any thread: calls the listener that is in this slot by then, in a later frame.
    template <class Slot, class... Values> static void Answer(const Ref<Purchase>& self, Slot slot, Values... values);
    Held<JavaObject> MakeListener(const std::string& interface, ComplitedFailureListener Purchase::*failure);

    bool initialization = false;
    InitializationComplitedListener OnInitializationSuccess;
    ComplitedFailureListener OnInitializationFailure;
    PurchaseComplitedListener OnPurchaseSuccess;
    ComplitedFailureListener OnPurchaseFailure;
    ConsumeComplitedListener OnConsumeSuccess;
    ComplitedFailureListener OnConsumeFailure;
    Held<JavaObject> mInitializationCompletedListener, mPurchaseCompletedListener, mConsumeCompletedListener;
};
