#pragma once

#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

class Container;
struct _USER_DATA;

/// The order in which all bags show their items, and the panel where the player chooses it. It lasts until the client
/// ends.
class UIInventorySort : public UIInternalBase
{
public:
    /// Gives a table of item slots the player's order. With a user, what is worn comes first.
    static void Setting(const Ref<Container>& uiTable, const Held<_USER_DATA>& userData);

    Ref<Container> uiTable; // that of the bag that it belongs to
    Action onExecute;       // after the player has chosen

    std::array<Ref<Toggle>, 6> toggleType;
    std::array<Ref<Toggle>, 2> toggleOrder; // the largest first, or the smallest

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

    int32_t nType = 0; // chosen, but not applied yet
};
