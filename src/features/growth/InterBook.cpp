/*
 * Runs a menu window whose buttons lead to three collections. The monster and item buttons open
 * their windows by type, while the costume button goes through the clothes shop window and its
 * separate entry for visits from here. Opening refreshes the badges of the first two and sets the
 * lock over the third. TakeReward is static, so it works without the menu being open.
 */
#include "features/growth/InterBook.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/shop/InterShop.h"
#include "features/shop/InterShopClothes.h"
#include "player/GameData.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterBook.prefab", InterBook)
} // namespace

void InterBook::started() { uiTitlebar->SetTitle(TableHelper::GetString(346)); }

void InterBook::OnOpen()
{
    NGUIBehaviour::OnOpen();
    CheckNewContent(false);
    goLockCloth->setActive(!GameData::CheckContentLimit(InterShopClothes::ContentLimit));
}

void InterBook::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
}

void InterBook::CheckNewContent(bool)
{
    for (const NGType book : {NGType::MonsterBook, NGType::ItemBook}) BadgeManager::instance()->CheckBadgePath(book);
}

void InterBook::TakeReward(const _REWARD_DATA& rewardData)
{
    const auto game = GameData::Inst();
    game->UpdatePointAdd(rewardData);
    // Items are booked apart from the points above, with the shop's inventory update as the
    // callback.
    UpdateItemData(*game->_UserData, rewardData.ItemData, &InterShop::UpdateInven);
}

void InterBook::OnMonsterBook()
{
    Analytics::LogEvent("collection_monster");
    open(NGType::MonsterBook);
}

void InterBook::OnItemBook()
{
    Analytics::LogEvent("collection_equipment");
    open(NGType::ItemBook);
}

void InterBook::OnCostumeBook()
{
    Analytics::LogEvent("collection_costune");
    const auto costumes = NGUIManager::instance()->GetUI<InterShopClothes>(NGType::ShopClothes, true);
    if (costumes) costumes->OnOpenFromBook();
}
