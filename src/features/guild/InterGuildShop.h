#pragma once

#include "features/guild/UIGuildShop.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// What members buy for guild gold: for themselves, or for all.
class InterGuildShop : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuildShop> uiGuildShop;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateData();

    /// The action hears whether it is bought, and which goods and how many.
    static void Send_ReqBuyMunpaItem(int32_t nShopID, int32_t nCount,
                                     Callback<void(bool, int32_t, int32_t)> actionResponse);

    LAYOUT_FIELDS(uiTitlebar, uiGuildShop)

protected:
    void started() override;
};
