#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

class Container;
struct _USER_DATA;

/// Panel for the sort order of all item grids. The order is kept until the client ends.
class UIInventorySort : public UIInternalBase
{
public:
    /// Applies the sort order to a table of item slots. With `userData`, items with a higher PresetOrder() come first, for
    /// example the equipment of the current preset.
    static void Setting(const Ref<Container>& uiTable, const Held<_USER_DATA>& userData);

    Ref<Container> uiTable; // table of the grid that contains this panel
    Action onExecute;       // after the player has applied an order

    std::array<Ref<Toggle>, 6> toggleType;
    std::array<Ref<Toggle>, 2> toggleOrder; // descending, ascending

    void OnType1() { OnType(0); }
    void OnType2() { OnType(1); }
    void OnType3() { OnType(2); }
    void OnType4() { OnType(3); }
    void OnType5() { OnType(4); }
    void OnType6() { OnType(5); }
    void OnSort();

    LAYOUT_FIELDS(toggleType, toggleOrder)
    LAYOUT_HANDLERS(On(toggleType, OnType1, OnType2, OnType3, OnType4, OnType5, OnType6), OnSort, OnClose)

protected:
    void Opening() override;

private:
    void OnType(int32_t type);

    int32_t nType = 0; // selected, but not applied yet
};
