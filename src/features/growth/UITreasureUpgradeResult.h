#pragma once

#include "features/growth/UITreasureInfo.h"
#include "ui/TweenSlider.h"

/// Kind of a treasure upgrade, with the socket and the title for the result panel.
struct TreasureUpgrade
{
    int32_t menu, socket; // as in UITreasureUpgrade
    std::string title;
};

/// Result panel of a treasure upgrade: the level, enchantment or stage before and after, and the new abilities.
class UITreasureUpgradeResult : public UIInternalBase
{
public:
    using UIInternalBase::OnOpen;
    void OnOpen(const _GIBO_DATA& afterData, const _GIBO_DATA& beforeData, const TreasureUpgrade& upgrade);

    Ref<Label> labelUpgradeName;
    Ref<Label> labelExp; // shown at the highest level
    Ref<GameObject> goLevel;
    Ref<Label> labelBrfore, labelAfter;
    Ref<TweenSlider> tweenExp;
    Ref<UITreasureInfo> uiTreasureInfo;

    LAYOUT_FIELDS(labelUpgradeName, labelExp, goLevel, labelBrfore, labelAfter, (tweenExp, "sliderExp"), uiTreasureInfo)
    LAYOUT_HANDLERS(OnClose)

protected:
    void Closing() override;

private:
    void ShowExp(const std::vector<uint64_t>& steps, int32_t exp, bool isHighest);
    void SetLevelInfo(const std::string& before, const std::string& after, bool hasWorked = true);
    void Tell(uint32_t text, bool hasWorked);
};
LAYOUT_COMPILED_ONCE(UITreasureUpgradeResult)
