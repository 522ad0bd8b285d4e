/*
 * Runs a menu with one button for the costumes window and one for the effects window, where the
 * second depends on the content limit of the effects window.
 */
#include "features/shop/InterShopList.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterShopEffect.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterShopList.prefab", InterShopList)
}

void InterShopList::started() { uiTitlebar->SetTitle(TableHelper::GetString(851)); }

void InterShopList::OnOpen()
{
    NGUIBehaviour::OnOpen();
    BadgeManager::instance()->CheckBadgePath(NGType::ShopEffect);
    goLock->setActive(!GameData::CheckContentLimit(InterShopEffect::ContentLimit));
}

void InterShopList::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterShopList::OnClothes()
{
    Analytics::LogEvent("shopList_clothes");
    open(NGType::ShopClothes);
}

void InterShopList::OnEffect()
{
    // The limit is checked here as well, so neither the logged event nor the window depends on
    // `goLock`, which is updated only on opening.
    if (!GameData::CheckContentLimit(InterShopEffect::ContentLimit, true)) return;
    Analytics::LogEvent("shopList_effect");
    open(NGType::ShopEffect);
}
