#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

#include <array>

/// Panel for selecting materials by grade, with toggles for five grades and for upgraded items.
class UIItemUpgradeSelector : public UIInternalBase
{
public:
    /// Selects or deselects the materials of a grade. `upgraded`: whether to select upgraded items, too.
    Callback<void(int32_t grade, bool select, bool upgraded)> selectAction;

    std::array<Ref<Toggle>, 5> toggleSelect;
    Ref<Toggle> toggleUpgraded;

    void OnSelectD() { Select(1); }
    void OnSelectC() { Select(2); }
    void OnSelectB() { Select(3); }
    void OnSelectA() { Select(4); }
    void OnSelectR() { Select(5); }
    void OnUpgraded();

    LAYOUT_FIELDS(toggleSelect, toggleUpgraded)
    LAYOUT_HANDLERS(On(toggleSelect, OnSelectD, OnSelectC, OnSelectB, OnSelectA, OnSelectR),
                    On(toggleUpgraded, OnUpgraded), OnClose)

protected:
    void Opening() override;

private:
    void Select(int32_t grade);
};
LAYOUT_COMPILED_ONCE(UIItemUpgradeSelector)
