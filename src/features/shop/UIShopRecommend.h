#pragma once

#include "ui/UIInternalBase.h"

#include <optional>
#include <string>
#include <vector>

class Button;
class Grid;
class IconSimple;
class Texture;

/// What the shop recommends: costumes, and what sells best.
class UIShopRecommend : public UIInternalBase
{
public:
    /// Each time the next picture.
    void OnOpen() override;
    void UpdateBestSeller();

    Ref<GameObject> goCostumeLimited, goBestSeller;
    Ref<Button> buttonCostumeLimited, buttonBestSeller;
    Ref<Texture> costumeBanner;
    Ref<Grid> uiGrid;
    Template<IconSimple> baseIcon1, baseIcon2; // the second for groups with large rows

    void OnShop(); // no, thanks
    void OnCostumeLimited();
    void OnBestSeller();

    LAYOUT_FIELDS(goCostumeLimited, goBestSeller, buttonCostumeLimited, buttonBestSeller, costumeBanner, uiGrid,
                  baseIcon1, baseIcon2)
    LAYOUT_HANDLERS(On(buttonCostumeLimited, OnCostumeLimited), On(buttonBestSeller, OnBestSeller), OnShop)

private:
    void ShowBanner();
    void Leave(uint32_t shopType, uint32_t shopGroup);

    size_t banner = 0;               // the next one
    std::optional<size_t> bannerOld; // whose picture is loaded
    std::vector<std::string> listLineup;
};
LAYOUT_COMPILED_ONCE(UIShopRecommend)
