#pragma once

#include "engine/DateTime.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "features/guild/UIManorMenu1.h"

#include <array>

/// Information panel of the manor: level, visitors and access. The leaders raise the level here.
class UIManorInfo : public UIInternalBase
{
public:
    Ref<Sprite> spriteMark;
    Ref<Label> labelGuildName, labelLevel, labelExp;
    Ref<ProgressBar> sliderExp;
    Ref<Button> btnLevelUp;
    std::array<Ref<Toggle>, 2> toggleBlock; // whole manor, partners
    std::array<Ref<Button>, 2> btnBlock;
    Ref<Button> btnKickOut;
    Ref<Sprite> spriteGuildGold;
    Ref<Label> labelGuildGold, labelMax; // price of the next level; highest level reached
    Ref<Label> labelVisitorNow, labelVisitorToday, labelVisitorTotal;
    Ref<Label> labelQuestNpc, labelFoodNpc, labelPotionNpc, labelSymbol, labelFire, labelFireTime;
    Ref<GameObject> goBlockPartner;
    Ref<UIManorMenu1> _popupLevelup;
    DateTime fireRemainTime;
    bool blockManor = false, blockPartner = false;

    void OnOpen() override;
    void OnClose() override;
    /// Updates the panel. `remaintime`: seconds until the fire in the great stove goes out.
    void UpdateData(int32_t remaintime);

    LAYOUT_FIELDS(spriteMark, labelGuildName, labelLevel, labelExp, sliderExp, btnLevelUp, toggleBlock, btnBlock,
                  btnKickOut, spriteGuildGold, labelGuildGold, labelMax, labelVisitorNow, labelVisitorToday,
                  labelVisitorTotal, labelQuestNpc, labelFoodNpc, labelPotionNpc, labelSymbol, labelFire, labelFireTime,
                  goBlockPartner, _popupLevelup)
    LAYOUT_HANDLERS(On(btnLevelUp, OnLevelUp), On(btnBlock, OnBlockManor, OnBlockPartner),
                    On(toggleBlock, OnBlockManor, OnBlockPartner), On(btnKickOut, OnKickOut))

private:
    void ShowLevel();
    void ShowBlocks();
    void SetFireData(int32_t timeSec);
    void ShowFireTime();
    void OnLevelUp();
    void OnBlockManor();
    void OnBlockPartner();
    void OnKickOut();
    void ReqOpen(bool manor, bool outsiders, bool partner);
};
