#pragma once

#include "ui/UIInternalBase.h"

#include <optional>
#include <string>
#include <vector>

class Button;
class Grid;
class IconSimple;
class Texture;

/// Page of the shop with recommendations: a costume banner or the best sellers.
class UIShopRecommend : public UIInternalBase
{
public:
    /// Opens the page with the next banner or, without a banner, with the best sellers. Closes it if there is nothing to
    /// recommend.
    void OnOpen() override;
    void UpdateBestSeller();

    Ref<GameObject> goCostumeLimited, goBestSeller;
    Ref<Button> buttonCostumeLimited, buttonBestSeller;
    Ref<Texture> costumeBanner;
    Ref<Grid> uiGrid;
    Template<IconSimple> baseIcon1, baseIcon2; // second: for groups with large list items

    void OnShop(); // closes the recommendations
    void OnCostumeLimited();
    void OnBestSeller();

    LAYOUT_FIELDS(goCostumeLimited, goBestSeller, buttonCostumeLimited, buttonBestSeller, costumeBanner, uiGrid,
                  baseIcon1, baseIcon2)
    LAYOUT_HANDLERS(On(buttonCostumeLimited, OnCostumeLimited), On(buttonBestSeller, OnBestSeller), OnShop)

private:
    void ShowBanner();
    void Leave(uint32_t shopType, uint32_t shopGroup);

    size_t banner = 0;               // next banner
    std::optional<size_t> bannerOld; // loaded banner
    std::vector<std::string> listLineup;
};
LAYOUT_COMPILED_ONCE(UIShopRecommend)
