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

/// In-app purchases through the phone's store. Callbacks run on the main thread in a later frame.
class Purchase : public MonoSingleton<Purchase>
{
public:
    static constexpr int NotSupportErrorCode = 800;
    static constexpr const char* NotSupportErrorMsg = "현재 플랫품은 지원하지 않습니다.";
    static constexpr int InvalidItemErrorCode = 801;
    static constexpr const char* InvalidItemErrorMsg = "아이템이 유효하지 않습니다.";

    struct ProductReceipt
    {
        std::string id; // product id
        std::string orderNumber;
        std::string signature; // the store's signature of `original`
        std::string original;  // the store's purchase record, in JSON

        std::string ToString() const;
    };

    struct ProductDetail
    {
        std::string id, title;
        std::string price; // with currency, for display
        std::string currency;
        std::string note; // hint for the player before payment; may be empty

        std::string ToString() const;
    };

    using InitializationComplitedListener = Action;
    using PurchaseComplitedListener = Callback<void(const ProductReceipt&)>;
    using ConsumeComplitedListener = Callback<void(const std::string& id, const std::string& orderNumber)>;
    using ComplitedFailureListener = Callback<void(int code, const std::string& msg)>;

    /// Returns the store for which this build is made.
    static eMARKETTYPE GetMarkeType() { return eMARKETTYPE::MARKETTYPE_PLAYSTORE; }

    /// Connects to the store, if the phone has one. Later calls are ignored. `purchaseListener` receives paid but unconsumed
    /// purchases until payForProduct() replaces this listener.
    void Setup(const std::optional<std::vector<std::string>>& products, InitializationComplitedListener successListener,
               ComplitedFailureListener failureListener, PurchaseComplitedListener purchaseListener);

    void payForProduct(const std::string& id, const std::string& payload, PurchaseComplitedListener OnSuccess,
                       ComplitedFailureListener OnFailure);
    void payForProduct(const _TABLE_SHOP* item, const std::string& payload, PurchaseComplitedListener OnSuccess,
                       ComplitedFailureListener OnFailure);

    /// Consumes a product, so that it can be bought again.
    void consumeForPrudct(const std::string& id, ConsumeComplitedListener OnSuccess,
                          ComplitedFailureListener OnFailure);
    void consumeForPrudct(const _TABLE_SHOP& item, ConsumeComplitedListener OnSuccess,
                          ComplitedFailureListener OnFailure);

    /// Returns the store's data about a product; std::nullopt if unavailable.
    std::optional<ProductDetail> GetPrudctDetail(const std::string& id);
    std::optional<ProductDetail> GetPrudctDetail(const _TABLE_SHOP& item);
    /// Returns the price in the shop table, in Taiwan dollars.
    static std::string TablePrice(const _TABLE_SHOP& item);

protected:
    void Initializations() override;

private:
    /// Calls the listener to which `slot` points, on the main thread in a later frame. Can be called on any thread.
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
