#pragma once

#include "features/growth/BookItem.h"
#include "features/growth/UIItemBook.h"
#include "features/items/UIItemInfoNew.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"
#include "world/UIModelTexture.h"

/// Item book window: sets of equipment. A complete set gives a reward.
class InterItemBook : public NGUIBehaviour
{
public:
    int32_t nTab = 0; // 0 clothes, 1 accessories

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> toggleTab;
    std::array<Opt<GameObject>, 2> _new; // badges of the tabs
    Ref<UIItemBook> uiClothesBook, uiAccessoryBook;
    Ref<UIModelTexture> uiModelTexture; // the player's character, for trying on items
    Ref<UIItemInfoNew> uiItemInfo;      // covers the model
    Template<BookItem> bookItem;

    /// Requests the state of the player's equipment sets, and opens when it has arrived.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Marks the tabs that have rewards to claim.
    void CheckNewContent(bool update) override;

    /// Calls `actionTab` for each equipment set whose reward can be claimed, with the type and grade of the set.
    static void CheckNewItemBook(const std::function<void(int32_t type, int32_t grade)>& actionTab);
    /// Reports whether there is a reward to claim.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnTab1() { OnTurnedOn(0); }
    void OnTab2() { OnTurnedOn(1); }

    LAYOUT_FIELDS(uiTitlebar, toggleTab, _new, uiClothesBook, uiAccessoryBook, uiModelTexture, uiItemInfo, bookItem)
    LAYOUT_HANDLERS(On(toggleTab, OnTab1, OnTab2))

protected:
    void created() override;
    void started() override;

private:
    void SetData(); // creates the list items
    void UpdateData();
    void UpdateTab();
    void OnTurnedOn(int32_t tab);
    UIItemBook& BookOf(int32_t type) const;

    bool _SetData = false;
};
