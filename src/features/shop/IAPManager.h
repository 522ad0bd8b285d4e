#pragma once

#include "core/SingletonBase.h"
#include "device/Purchase.h"
#include "engine/Task.h"

#include <vector>

struct _TABLE_SHOP;

/// What is bought for real money: the phone's store takes the money, the game server checks the receipt and hands over
/// the goods, and the store consumes the purchase, so that the product can be bought again. Each of these can fail. So
/// the receipt is kept until the end, and what is missing is done in the next zone after a login, or when the player
/// wants to buy the same product once more. Only the character who has paid gets it.
class IAPManager : public SingletonBase<IAPManager>
{
public:
    /// Tells the store what is for sale, and goes on with what is not finished.
    void StartIAP();
    void OnPurchase(const _TABLE_SHOP& tbl);
    /// What the player reads where the host sells nothing for real money; empty where he does.
    static std::string WhyClosed();

private:
    struct Paid
    {
        Purchase::ProductReceipt receipt;
        bool isDue = true;     // for another try
        bool isWanted = false; // the player wants one more
        bool isNew = false;    // the player has just paid, and waits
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
    std::vector<Paid> paid_; // and not consumed
    TaskHandle delivery_;
};
