/*
 * Holds the state and widgets of the costume panel and ties each widget to its handler. The tab
 * and grade handlers only pass a fixed value to OnTableType or OnClickGrade, which store it and
 * call UpdateData. All three tabs share one list of Cloth entries, and the pointers set in an
 * entry tell which kind it is.
 */
#pragma once

#include "features/growth/UIClothBookGrade.h"
#include "features/growth/UIClothBookInfo.h"
#include "features/items/ItemInfoEquipPopup.h"
#include "features/shop/ShopClothItem.h"
#include "features/shop/ShopPriceButton.h"
#include "features/shop/UIShopEquip.h"
#include "ui/UIReuseContainer.h"

/// Panel of the costumes window: owned costumes, costumes for sale with a preview, and the costume book.
class UIShopClothes : public UIInternalBase
{
public:
    // The values are also indices into toggleTab, so their order must match the toggles and the
    // handlers OnTableType0 to OnTableType2.
    enum TableType : int32_t { Owned, Shop, Book };
    TableType nTableType = Owned;
    int32_t nGradeType = 0; // grade filter; 0: all

    // Rebuilds the list for the current tab and grade, and keeps the selected costume if it is
    // still listed.
    void UpdateData();
    /// Shows the total abilities of the equipped costumes.
    void CharacterDetail();

    // ---- Widget handlers
    void OnTableType0() { OnTableType(Owned); }
    void OnTableType1() { OnTableType(Shop); }
    void OnTableType2() { OnTableType(Book); }
    void OnClickGradeAll() { OnClickGrade(0); }
    // The letters stand for table grades: S is 5, A is 4 and B is 3.
    void OnClickGradeS() { OnClickGrade(5); }
    void OnClickGradeA() { OnClickGrade(4); }
    void OnClickGradeB() { OnClickGrade(3); }
    void OnClothItemPreview();
    void OnClothItemBuy();
    void OnClothItemLevelUp();
    void OnToggleHideCloth();
    void OnClickInven();
    void OnClickBookGrade();

    Ref<UIShopEquip> uiShopEquip;
    Ref<Toggle> toggleHideCloth;
    Ref<Button> buttonInven;
    std::array<Ref<Toggle>, 3> toggleTab;
    // In the order all, S, A, B, so the index is not the grade: index 1 filters for grade 5.
    std::array<Ref<Toggle>, 4> toggleGrade;
    Template<ShopClothItem> baseItem;
    Ref<UIReuseContainer> uiReuseContainer;
    Ref<Label> labelNoHave;

    // ---- Selected costume
    Ref<GameObject> goInfo; // hidden for a costume of the costume book
    Ref<ItemInfoEquipPopup> itemInfoEquipPopup;
    Ref<Label> labelTime;
    Ref<Toggle> togglePreview;
    // Shown only for owned costumes.
    Ref<Button> buttonLevelUp;
    // Shown only for costumes for sale, like labelTime and togglePreview.
    Ref<ShopPriceButton> buttonBuy;
    Ref<GameObject> goBook;
    Ref<UIClothBookInfo> uiClothBookInfo;
    Ref<Button> buttonBookGrade;
    Ref<UIClothBookGrade> uiClothBookGrade;

    // Handlers of an array are given in the order of its elements; a new tab needs its toggle and
    // its handler at the same position.
    LAYOUT_FIELDS(uiShopEquip, toggleHideCloth, buttonInven, toggleTab, toggleGrade, baseItem, uiReuseContainer,
                  labelNoHave, goInfo, itemInfoEquipPopup, labelTime, togglePreview, buttonLevelUp, buttonBuy, goBook,
                  uiClothBookInfo, buttonBookGrade, uiClothBookGrade)
    LAYOUT_HANDLERS(On(toggleHideCloth, OnToggleHideCloth), On(buttonInven, OnClickInven),
                    On(toggleTab, OnTableType0, OnTableType1, OnTableType2),
                    On(toggleGrade, OnClickGradeAll, OnClickGradeS, OnClickGradeA, OnClickGradeB),
                    On(togglePreview, OnClothItemPreview), On(buttonLevelUp, OnClothItemLevelUp),
                    On(buttonBuy, OnClothItemBuy), On(buttonBookGrade, OnClickBookGrade))

protected:
    void created() override;
    void Opening() override;
    void Closing() override;

private:
    void OnTableType(TableType type);
    void OnClickGrade(int32_t grade);
    std::vector<Cloth> Owns() const;
    std::vector<Cloth> ForSale() const;
    std::vector<Cloth> InBook() const;
    void OnResetData(int32_t index, const Ref<GameObject>& row);
    void Select(int32_t index);
    void ShowInfo();
    void EndPreview();
    // Null if nothing is selected. Points into the list, so do not keep it across UpdateData.
    const Cloth* Selected() const;

    std::vector<Cloth> list;
    bool triesOn = false; // the model wears the selected costume as a preview
};
