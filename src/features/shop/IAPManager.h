#pragma once

#include "core/SingletonBase.h"
#include "device/Purchase.h"
#include "engine/Task.h"

#include <vector>

struct _TABLE_SHOP;

/// In-app purchases for real money. The phone's store takes the payment, the game server verifies the receipt and
/// delivers the goods, and the store consumes the purchase. Receipts are kept until the last step. Unfinished purchases
/// continue after the next login, or when the player buys the product again.
class IAPManager : public SingletonBase<IAPManager>
{
public:
    /// Continues unfinished purchases. The first call also registers the products with the store.
    void StartIAP();
    void OnPurchase(const _TABLE_SHOP& tbl);
    /// Returns the reason if this host sells nothing for real money, else an empty text.
    static std::string WhyClosed();

private:
    struct Paid
    {
        Purchase::ProductReceipt receipt;
        bool isDue = true;     // for the next delivery attempt
        bool isWanted = false; // the player wants to buy the product again
        bool isNew = false;    // just paid; the player is waiting
    };

    void Pay(const _TABLE_SHOP& tbl);
    void OnPurchaseSuccess(const Purchase::ProductReceipt& receipt) { Keep({receipt}); }
    void Keep(const Paid& paid);
    static void OnPurchaseFailure(int resultCode, const std::string& msg);
    void Resume();
    Task DeliverAll();
    Task AskForBuyer(Paid paid);
    Task RequestInAppBilling(Paid paid);
    void ConsumeItem(uint32_t dwShopID, const std::string& order, bool isWanted);

    bool initialization = false;
    std::vector<Paid> paid_; // not consumed yet
    TaskHandle delivery_;
};
