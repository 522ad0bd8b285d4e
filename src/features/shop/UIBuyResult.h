#pragma once

#include "engine/Task.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

#include <span>
#include <vector>

class Button;
class IconSlot;
class Label;
class Sprite;
struct _TABLE_SHOP;

/// Result panel of random goods (loot boxes, gacha): a dragon animation, then the items one by one.
class UIBuyResult : public UIInternalBase
{
public:
    const _TABLE_SHOP* tbl = nullptr; // bought goods
    Action actionRetry;               // buys the goods again; null: not offered

    void SetData(const _ITEM_DATA& itemData);
    void SetData(std::span<const _ITEM_DATA> itemData);
    /// Whether a result is visible or being revealed.
    static bool IsShown();

    Template<IconSlot> baseIconSlot;
    Ref<GameObject> slotContainer, buttonContainer;
    Ref<GameObject> dragonAppear, dragonLoop;
    Ref<Button> btn1, btn2; // close, buy again
    Ref<Label> btn2Label;   // price
    Ref<Sprite> btn2Sprite;
    Ref<Button> skipButton;
    std::vector<Ref<IconSlot>> showObjList;

    void SkipButton();
    void OnClickConfirm();
    void OnBuy();

    LAYOUT_FIELDS(baseIconSlot, slotContainer, buttonContainer, dragonAppear, dragonLoop, btn1, btn2, btn2Label,
                  btn2Sprite, skipButton)
    LAYOUT_HANDLERS(On(btn1, OnClickConfirm), On(btn2, OnBuy), On(skipButton, SkipButton))

protected:
    void Opening() override;

private:
    void ClearInit();
    void Add(const _ITEM_DATA& item, Vec3 place);
    void Show();
    void ShowButtons();
    Task Reveal();
    Task PopIn(Ref<IconSlot> slot);

    inline static Ref<UIBuyResult> last;
    bool isShowReBuyBtn = false;
    bool isOneBuy = true;
    bool isRevealing = false, hasBegun = false;
};
LAYOUT_COMPILED_ONCE(UIBuyResult)
