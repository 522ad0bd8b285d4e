#include "device/Purchase.h"

#include "core/StringMng.h"
#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/Frame.h"
#include "tables/rows/ShopRows.h"

namespace
{
Held<JavaObject> store()
{
    return Java::type("com.vantor.iap.InAppPurchaseWithGoogle")->call<Held<JavaObject>>("Instance");
}

/// Converts a purchase object of the store to a receipt.
Purchase::ProductReceipt receiptOf(const Held<JavaObject>& purchase)
{
    const auto products = purchase->call<std::vector<std::string>>("getSkus");
    return {products.at(0), purchase->call<std::string>("getOrderId"), purchase->call<std::string>("getSignature"),
            purchase->call<std::string>("getOriginalJson")};
}
} // namespace

std::string Purchase::ProductReceipt::ToString() const
{
    return StringMng::Format("ID : '{0}', Order Number : '{1}', Signature : '{2}', Original : '{3}'", id, orderNumber,
                             signature, original);
}

std::string Purchase::ProductDetail::ToString() const
{
    return StringMng::Format("ID : '{0}', Title : '{1}', Price : '{2}', Currency : '{3}'", id, title, price, currency);
}

template <class Slot, class... Values> void Purchase::Answer(const Ref<Purchase>& self, Slot slot, Values... values)
{
    Frame::post([self, slot, values...] {
        if (self) (self.get()->*slot)(values...);
    });
}

Held<JavaObject> Purchase::MakeListener(const std::string& interface, ComplitedFailureListener Purchase::*failure)
{
    auto listener = std::make_shared<JavaObject>("com.vantor.iap.InAppPurchaseWithGoogle$" + interface);
    listener->on("OnFailure",
                 [self = Ref(this), failure](int code, std::string message) { Answer(self, failure, code, message); });
    return listener;
}

void Purchase::Initializations()
{
    // The store may reply after this object was destroyed.
    const Ref self(this);
    const auto purchased = [self](Held<JavaObject> purchase) {
        Answer(self, &Purchase::OnPurchaseSuccess, receiptOf(purchase));
    };
    mInitializationCompletedListener =
        MakeListener("InitializationCompletedListener", &Purchase::OnInitializationFailure);
    mInitializationCompletedListener->on("OnSuccess", [self] { Answer(self, &Purchase::OnInitializationSuccess); });
    mInitializationCompletedListener->on("OnPurchaseData", purchased);
    mPurchaseCompletedListener = MakeListener("PurchaseCompletedListener", &Purchase::OnPurchaseFailure);
    mPurchaseCompletedListener->on("OnSuccess", purchased);
    mConsumeCompletedListener = MakeListener("ConsumeCompletedListener", &Purchase::OnConsumeFailure);
    mConsumeCompletedListener->on("OnSuccess", [self](std::string id, std::string orderNumber) {
        Answer(self, &Purchase::OnConsumeSuccess, id, orderNumber);
    });
}

void Purchase::Setup(const std::optional<std::vector<std::string>>& products,
                     InitializationComplitedListener successListener, ComplitedFailureListener failureListener,
                     PurchaseComplitedListener purchaseListener)
{
    if (initialization) return;
    OnInitializationSuccess = std::move(successListener);
    OnInitializationFailure = std::move(failureListener);
    OnPurchaseSuccess = std::move(purchaseListener);
    if (NativeManager::IsGoogleServices())
        store()->call("Setup", products ? JavaValue(*products) : JavaValue(), mInitializationCompletedListener, false);
    initialization = true;
}

void Purchase::payForProduct(const std::string& id, const std::string& payload, PurchaseComplitedListener OnSuccess,
                             ComplitedFailureListener OnFailure)
{
    OnPurchaseSuccess = std::move(OnSuccess);
    OnPurchaseFailure = std::move(OnFailure);
    if (NativeManager::IsGoogleServices())
        store()->call("payForProduct", id, payload, mPurchaseCompletedListener);
    else
        Answer(this, &Purchase::OnPurchaseFailure, NotSupportErrorCode, std::string(NotSupportErrorMsg));
}

void Purchase::payForProduct(const _TABLE_SHOP* item, const std::string& payload, PurchaseComplitedListener OnSuccess,
                             ComplitedFailureListener OnFailure)
{
    if (item)
        return payForProduct(std::string(item->GetProductID()), payload, std::move(OnSuccess), std::move(OnFailure));
    Frame::post([OnFailure = std::move(OnFailure)] { OnFailure(InvalidItemErrorCode, InvalidItemErrorMsg); });
}

void Purchase::consumeForPrudct(const std::string& id, ConsumeComplitedListener OnSuccess,
                                ComplitedFailureListener OnFailure)
{
    OnConsumeSuccess = std::move(OnSuccess);
    OnConsumeFailure = std::move(OnFailure);
    if (NativeManager::IsGoogleServices())
        store()->call("consumeForProduct", id, mConsumeCompletedListener);
    else
        Answer(this, &Purchase::OnConsumeFailure, NotSupportErrorCode, std::string(NotSupportErrorMsg));
}

void Purchase::consumeForPrudct(const _TABLE_SHOP& item, ConsumeComplitedListener OnSuccess,
                                ComplitedFailureListener OnFailure)
{
    consumeForPrudct(std::string(item.GetProductID()), std::move(OnSuccess), std::move(OnFailure));
}

std::optional<Purchase::ProductDetail> Purchase::GetPrudctDetail(const std::string& id)
{
    if (!NativeManager::IsGoogleServices()) return std::nullopt;
    const auto detail = store()->call<Held<JavaObject>>("getProductDetail", id);
    if (!detail) return std::nullopt;
    return ProductDetail{detail->call<std::string>("getSku"), detail->call<std::string>("getTitle"),
                         detail->call<std::string>("getPrice"), detail->call<std::string>("getPriceCurrencyCode"),
                         detail->call<std::string>("getDescription")};
}

std::optional<Purchase::ProductDetail> Purchase::GetPrudctDetail(const _TABLE_SHOP& item)
{
    return GetPrudctDetail(std::string(item.GetProductID()));
}

std::string Purchase::TablePrice(const _TABLE_SHOP& item)
{
    return StringMng::Format("NT${0:#,0.##}", item.fPriceValue);
}
