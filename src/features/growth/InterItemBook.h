#pragma once

#include "features/growth/BookItem.h"
#include "features/growth/UIItemBook.h"
#include "features/items/UIItemInfoNew.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"
#include "world/UIModelTexture.h"

/// The collection of equipment: who has had all pieces of a set takes its reward, and can try it on.
class InterItemBook : public NGUIBehaviour
{
public:
    int32_t nTab = 0; // 0 clothes, 1 accessories

    Ref<UITitlebar> uiTitlebar;
    std::array<Ref<Toggle>, 2> toggleTab;
    std::array<Opt<GameObject>, 2> _new; // on them
    Ref<UIItemBook> uiClothesBook, uiAccessoryBook;
    Ref<UIModelTexture> uiModelTexture; // the player's character, who tries things on
    Ref<UIItemInfoNew> uiItemInfo;      // lies over it
    Template<BookItem> bookItem;

    /// Asks for the player's records first, and opens when they have come.
    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Marks where there are rewards to take.
    void CheckNewContent(bool update) override;

    /// Hears of each set whose reward the player can take.
    static void CheckNewItemBook(const std::function<void(int32_t type, int32_t grade)>& actionTab);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    void OnTab1() { OnTurnedOn(0); }
    void OnTab2() { OnTurnedOn(1); }

    LAYOUT_FIELDS(uiTitlebar, toggleTab, _new, uiClothesBook, uiAccessoryBook, uiModelTexture, uiItemInfo, bookItem)
    LAYOUT_HANDLERS(On(toggleTab, OnTab1, OnTab2))

protected:
    void created() override;
    void started() override;

private:
    void SetData(); // makes the rows
    void UpdateData();
    void UpdateTab();
    void OnTurnedOn(int32_t tab);
    UIItemBook& BookOf(int32_t type) const;

    bool _SetData = false;
};
