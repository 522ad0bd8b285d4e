/*
 * Fills the recommendation page of the shop, which shows either the next banner picture or the
 * best sellers each time it opens. OnOpen hides both areas, lets ShowBanner try a picture, and
 * shows the best sellers only if no banner came up. The indexes of the next and the loaded banner
 * outlast an opening, so the pictures take turns. The buttons for the two areas close the page
 * before they change the tab of the surrounding shop window.
 */
#include "features/shop/UIShopRecommend.h"

#include "assets/ResourceManager.h"
#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Texture.h"
#include "features/shop/InterShop.h"
#include "player/GameData.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableManager.h"
#include "ui/IconSimple.h"
#include "ui/UICommon.h"

#include <sstream>

LAYOUT_COMPILED_HERE(UIShopRecommend)

namespace
{
PART("UI/Parts/UIShopRecommend.json", UIShopRecommend)

const std::string folder = "_ExtraBundles/ShopBanner/";

/// Returns the paths of the banner pictures that lineup.txt lists, one per line. Skips lines that begin with a semicolon.
std::vector<std::string> readLineup()
{
    std::vector<std::string> pictures;
    const auto list = ResourceManager::instance()->Load<TextAsset>(folder + "lineup.txt");
    // A missing file gives an empty stream and thus an empty lineup, which ShowBanner tries to
    // read again at the next opening.
    std::istringstream lines(list ? list->bytes : "");
    for (std::string line; std::getline(lines, line);)
        if (const auto name = trimmed(line); !name.empty() && name[0] != ';')
            pictures.push_back(folder + std::string(name));
    return pictures;
}
} // namespace

void UIShopRecommend::OnOpen()
{
    UIInternalBase::OnOpen();
    for (const auto& part : {goCostumeLimited, goBestSeller}) part->setActive(false);
    UICommon::SetEnable(buttonCostumeLimited, false);
    ShowBanner();
    const bool hasBestSellers = !GameData::Inst()->BestSellerInfo.empty();
    UICommon::Show(buttonBestSeller, hasBestSellers);
    if (hasBestSellers) {
        // The list is filled below even if the banner hides it.
        goBestSeller->setActive(!goCostumeLimited->isOn());
        UpdateBestSeller();
        UIShop::UpdateBestSeller();
    }
    if (!goCostumeLimited->isOn() && !goBestSeller->isOn()) OnClose();
}

void UIShopRecommend::ShowBanner()
{
    if (listLineup.empty()) listLineup = readLineup();
    if (listLineup.empty()) return;
    // An empty bannerOld differs from every index, so the first opening and the one after a failed
    // load both load a picture. With a single picture, banner stays 0 and the loaded picture is
    // kept.
    if (bannerOld != banner) {
        const auto picture = ResourceManager::instance()->Load<Picture>(listLineup[banner]);
        costumeBanner->setPicture(picture);
        bannerOld = picture ? std::optional(banner) : std::nullopt;
    }
    goCostumeLimited->setActive(bannerOld.has_value());
    UICommon::SetEnable(buttonCostumeLimited, bannerOld.has_value());
    // With three pictures the index runs 0, 1, 2, 0. It also advances after a failed load, so one
    // missing picture does not hold up the others.
    banner = (banner + 1) % listLineup.size();
}

void UIShopRecommend::UpdateBestSeller()
{
    constexpr int32_t large = 2;
    UICommon::DestroyActiveChild(uiGrid->object());
    for (const int32_t id : GameData::Inst()->BestSellerInfo) {
        const _TABLE_SHOP* const goods = tables().mTableShop.Find(id);
        if (!goods || !UIShop::IsForPlayer(*goods)) continue;
        const auto& base = UIShop::ShopUIType(goods->dwShopGroup) == large ? baseIcon2 : baseIcon1;
        const auto icon = base.copy(uiGrid->object());
        icon->object()->name = std::to_string(id);
        icon->Set(goods->dwIcon, false);
    }
    uiGrid->reposition();
    // The shop window is looked up only when the routine runs, and nothing happens if the page has
    // none by then.
    CoroutineAgent::OnNextFrameRoutine({this, [this] {
                                            const auto shop = baseNGUI.as<InterShop>();
                                            if (!shop) return;
                                            if (shop->uiShop->shopGroup == UIShop::BESTSELLER)
                                                shop->uiShop->ChangeTab(2, 0);
                                            shop->uiShop->UpdateTab();
                                        }});
}

void UIShopRecommend::Leave(uint32_t shopType, uint32_t shopGroup)
{
    OnClose();
    if (const auto shop = baseNGUI.as<InterShop>()) shop->uiShop->ChangeTab(shopType, shopGroup);
}

void UIShopRecommend::OnShop() { OnClose(); }
void UIShopRecommend::OnCostumeLimited() { Leave(5, 51); }
void UIShopRecommend::OnBestSeller() { Leave(2, UIShop::BESTSELLER); }
