/*
 * Leaves the currency to derived classes, which supply the balance, the limit, its text and the
 * sending, while the base handles the choice of an amount.
 */
#pragma once

#include "engine/ui/Slider.h"
#include "features/guild/UIGuildMenu.h"

/// Base of the donation dialogs: a slider for the amount, with a daily limit.
class UIGuildDonation : public UIGuildMenu
{
public:
    Ref<Label> uilabel; // amount
    Ref<Label> labelAcquire, labelDonate;
    Ref<Slider> slider;
    Ref<Button> btnMax, btnDec_1000, btnDec_100, btnDec_10, btnDec_1, btnInc_1, btnInc_10, btnInc_100, btnInc_1000,
        btnOk;
    // `nAmount` lies between 1 and `maxCount`, or is 0 when nothing can be donated.
    int32_t nAmount = 0, maxCount = 0;
    int32_t nDonate = 0; // remaining daily limit

    void OnOpen(Action update) override;

    LAYOUT_FIELDS(uilabel, labelAcquire, labelDonate, slider, btnMax, btnDec_1000, btnDec_100, btnDec_10, btnDec_1,
                  btnInc_1, btnInc_10, btnInc_100, btnInc_1000, btnOk)
    LAYOUT_HANDLERS(On(slider, OnChange), On(btnMax, OnMax), On(btnDec_1000, OnDec_1000), On(btnDec_100, OnDec_100),
                    On(btnDec_10, OnDec_10), On(btnDec_1, OnDec_1), On(btnInc_1, OnInc_1), On(btnInc_10, OnInc_10),
                    On(btnInc_100, OnInc_100), On(btnInc_1000, OnInc_1000), On(btnOk, OnOk))

protected:
    // Read by SetLimit() on opening and again when the reply with the current limit arrives, so it
    // must return the present balance.
    virtual int32_t Owned() const = 0;
    virtual int32_t Allowed() const = 0;
    // Id of the text shown while some of the daily limit remains.
    virtual uint32_t DonateText() const = 0;
    virtual void OnOk() = 0;
    // Runs after each change of the amount; an override should call this one to keep the slider
    // and button current.
    virtual void UpdateAmount();
    /// Closes the dialog after a donation, shows a confirmation, and requests the amount donated today.
    void Given();

private:
    void SetAmount(int32_t amount);
    void SetLimit();
    void OnChange();
    void OnMax() { SetAmount(maxCount); }
    // The steps may overshoot, since SetAmount() limits the result: 300 minus 1000 becomes 1.
    void OnDec_1000() { SetAmount(nAmount - 1000); }
    void OnDec_100() { SetAmount(nAmount - 100); }
    void OnDec_10() { SetAmount(nAmount - 10); }
    void OnDec_1() { SetAmount(nAmount - 1); }
    void OnInc_1() { SetAmount(nAmount + 1); }
    void OnInc_10() { SetAmount(nAmount + 10); }
    void OnInc_100() { SetAmount(nAmount + 100); }
    void OnInc_1000() { SetAmount(nAmount + 1000); }
};
