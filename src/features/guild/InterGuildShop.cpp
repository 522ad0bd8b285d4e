/*
 * Shows the guild shop and sends its purchases. The purchase function is static and works without
 * an open window: a confirmed reply first updates the stored balances, guild storage and
 * inventory, and only then reaches the caller.
 */
#include "features/guild/InterGuildShop.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuildStorage.h"
#include "features/shop/InterShop.h"
#include "features/shop/ShopReplies.h"
#include "net/protocol/packets/Items.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/InterWait.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterGuildShop.prefab", InterGuildShop)
}

void InterGuildShop::started() { uiTitlebar->SetTitle(TableHelper::GetString(174)); }

void InterGuildShop::OnOpen()
{
    NGUIBehaviour::OnOpen();
    UpdateData();
}

void InterGuildShop::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterGuildShop::UpdateData()
{
    uiTitlebar->UpdateData(false);
    uiGuildShop->UpdateData();
}

void InterGuildShop::Send_ReqBuyMunpaItem(int32_t nShopID, int32_t nCount,
                                          Callback<void(bool, int32_t, int32_t)> actionResponse)
{
    // Captures by value, since the reply arrives after this function has returned. The callback
    // comes last, so that it already finds the new balances and items.
    const auto bought = [=](const auto& reply) {
        takeBalances(*reply);
        InterGuildStorage::Take(reply->MunpaStorage);
        UpdateItemData(user(), reply->ItemData, InterShop::UpdateInven);
        InterMessage::Set(TableHelper::GetString(615));
        actionResponse(true, nShopID, nCount);
    };
    // Changes no stored data. The caller gets false with the ID and count it asked for.
    const auto refused = [=](int32_t) { actionResponse(false, nShopID, nCount); };
    InterWait::ShowPacket(true);
    packets().Send_ReqBuyMunpaItem(uncovering(bought, refused), nShopID, nCount);
}
