#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>

class UIGuildQuest;
class UIManorFire;
class UIManorFoodMake;
class UIManorFoodStorage;
class UIManorInfo;
class UIManorManager;
class UIManorPotion;
class UIManorSymbol;

/// Contents of the manor window, in eight tabs.
class UIManor : public UIInternalBase
{
public:
    std::array<Ref<Toggle>, 8> toggleTab;
    Ref<UIManorInfo> _info;
    Ref<UIManorManager> _manager;
    Ref<UIGuildQuest> _quest;
    Ref<UIManorFoodMake> _foodmake;
    Ref<UIManorFoodStorage> _foodstorage;
    Ref<UIManorPotion> _potion;
    Ref<UIManorSymbol> _symbol;
    Ref<UIManorFire> _file;
    int32_t tab = 0; // current tab; stays selected for the next opening

    /// Updates the current tab, and opens it first if `open` is true. If `open` is false and `changeTapNum` is not -1, only
    /// sets the tab for the next opening.
    void UpdateData(bool open, int32_t changeTapNum);
    void OnClose() override;

    LAYOUT_FIELDS(toggleTab, _info, _manager, _quest, _foodmake, _foodstorage, _potion, _symbol, _file)
    LAYOUT_HANDLERS(On(toggleTab, OnTab1, OnTab2, OnTab3, OnTab4, OnTab5, OnTab6, OnTab7, OnTab8))

protected:
    void created() override;

private:
    void OnTab1() { SetToggleTab(0); }
    void OnTab2() { SetToggleTab(1); }
    void OnTab3() { SetToggleTab(2); }
    void OnTab4() { SetToggleTab(3); }
    void OnTab5() { SetToggleTab(4); }
    void OnTab6() { SetToggleTab(5); }
    void OnTab7() { SetToggleTab(6); }
    void OnTab8() { SetToggleTab(7); }
    void SetToggleTab(int32_t newTab);
    void OpenTab(int32_t newTab);
    void Refresh();
    std::array<Ref<UIInternalBase>, 8> panels() const;
};
LAYOUT_COMPILED_ONCE(UIManor)
