// Desktop implementation of com.vantor.iap.InAppPurchaseWithGoogle: a store that accepts all products without payment, and says
// so. Unconsumed purchases are stored in a file. The settings "StoreFailure" and "StoreConsumeFailure" simulate error codes.

#include "device/desktop/PhoneRecord.h"
#include "device/desktop/PhoneThread.h"
#include "device/Java.h"
#include "device/Purchase.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"

namespace
{
enum Failure { ItemUnavailable = 4, Broken = 6, AlreadyOwned = 7, NotOwned = 8 };

struct OwnedProduct
{
    std::string id, order, receipt;
    FIELDS(id, order, receipt)
};
using OwnedProducts = std::vector<OwnedProduct>;

std::filesystem::path file() { return App::dataPath() / "StorePurchases.json"; }

OwnedProducts readOwned()
{
    return exists(file()) ? fromJson<OwnedProducts>(Json::parse(readFile(file()))) : OwnedProducts();
}

void writeOwned(const OwnedProducts& owned)
{
    SafeFile target(file(), 0600); // private, because it contains receipts
    target.write(toJson(owned).text(2));
    target.commit();
}

Held<JavaObject> purchaseOf(const OwnedProduct& product)
{
    return phoneRecord("Purchase", {{"getSkus", std::vector{product.id}},
                                    {"getOrderId", product.order},
                                    {"getSignature", "desktop"},
                                    {"getOriginalJson", product.receipt}});
}

void fail(const Held<JavaObject>& listener, int code, const std::string& message)
{
    onPhoneThread([=] { listener->call("OnFailure", code, message); });
}

class Store : public JavaObject
{
public:
    Store() : JavaObject("com.vantor.iap.InAppPurchaseWithGoogle")
    {
        // Reports any exception to the game as a failure.
        const auto answer = [](const Held<JavaObject>& listener, auto function) {
            if (!Guard("the store", function)) fail(listener, Broken, "the store cannot keep its purchases");
        };
        on("Setup", [=, this](std::vector<std::string> products, Held<JavaObject> listener, bool) {
            products_ = products;
            answer(listener, [&] { reportOwned(listener); });
        });
        on("payForProduct", [=, this](std::string id, std::string payload, Held<JavaObject> listener) {
            answer(listener, [&] { pay(id, payload, listener); });
        });
        on("consumeForProduct",
           [=, this](std::string id, Held<JavaObject> listener) { answer(listener, [&] { consume(id, listener); }); });
        on("getProductDetail", &Store::detail);
    }

private:
    bool sells(const std::string& id) const { return std::ranges::find(products_, id) != products_.end(); }

    void reportOwned(const Held<JavaObject>& listener)
    {
        onPhoneThread([listener, owned = readOwned()] {
            listener->call("OnSuccess");
            for (const OwnedProduct& product : owned) listener->call("OnPurchaseData", purchaseOf(product));
        });
    }

    void pay(const std::string& id, const std::string& payload, const Held<JavaObject>& listener)
    {
        OwnedProducts owned = readOwned();
        const auto code = static_cast<int>(Settings::integer("StoreFailure"));
        if (code != 0) return fail(listener, code, "the payment was refused");
        if (!sells(id)) return fail(listener, ItemUnavailable, "the store does not sell " + id);
        if (std::ranges::find(owned, id, &OwnedProduct::id) != owned.end())
            return fail(listener, AlreadyOwned, id + " was bought before, and not consumed");

        const int64_t time = Time::utcNow().ticks;
        const std::string order = "DESKTOP-" + std::to_string(time) + '-' + id;
        const Json receipt = Json::object(
            {{"orderId", order}, {"productId", id}, {"purchaseTime", time}, {"developerPayload", payload}});
        owned.push_back({id, order, receipt.text()});
        writeOwned(owned);
        onPhoneThread([listener, product = owned.back()] { listener->call("OnSuccess", purchaseOf(product)); });
    }

    void consume(const std::string& id, const Held<JavaObject>& listener)
    {
        OwnedProducts owned = readOwned();
        const auto product = std::ranges::find(owned, id, &OwnedProduct::id);
        if (product == owned.end()) return fail(listener, NotOwned, id + " is not owned");
        const auto code = static_cast<int>(Settings::integer("StoreConsumeFailure"));
        if (code != 0) return fail(listener, code, id + " cannot be consumed now");
        const std::string order = product->order;
        owned.erase(product);
        writeOwned(owned);
        onPhoneThread([=] { listener->call("OnSuccess", id, order); });
    }

    static Held<JavaObject> detail(const std::string& id)
    {
        if (!id.empty())
            for (const _TABLE_SHOP* shop : TableManager::instance()->mTableShop.Values())
                if (shop->GetProductID() == id)
                    return phoneRecord("SkuDetails", {{"getSku", id},
                                                      {"getTitle", shop->ShopName()},
                                                      {"getDescription", Localization::text("StoreTakesNothing")},
                                                      {"getPrice", Localization::text("StorePrice")},
                                                      {"getPriceCurrencyCode", "TWD"}});
        return nullptr;
    }

    std::vector<std::string> products_;
};

const bool offeredStore = Java::offer("com.vantor.iap.InAppPurchaseWithGoogle", [] {
    auto type = std::make_shared<JavaObject>("com.vantor.iap.InAppPurchaseWithGoogle");
    type->on("Instance", [store = std::make_shared<Store>()] { return store; });
    return type;
});
} // namespace
