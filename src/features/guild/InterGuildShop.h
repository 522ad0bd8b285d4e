#pragma once

#include "features/guild/UIGuildShop.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Guild shop window, with goods for the members and for the guild.
class InterGuildShop : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuildShop> uiGuildShop;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateData();

    /// Buys an item of the guild shop. `actionResponse` receives whether the server has confirmed the purchase, and then
    /// `nShopID` and `nCount`.
    static void Send_ReqBuyMunpaItem(int32_t nShopID, int32_t nCount,
                                     Callback<void(bool, int32_t, int32_t)> actionResponse);

    LAYOUT_FIELDS(uiTitlebar, uiGuildShop)

protected:
    void started() override;
};
