#pragma once

#include "features/growth/UIClothBookGradeItem.h"

/// List of all levels of a costume in the costume book.
class UIClothBookGrade : public Component
{
public:
    Ref<Table> uiTable;
    Template<UIClothBookGradeItem> uiBaseItem;

    /// Opens the list with the levels of a costume. Does not refresh the list if it is already open.
    void Open(const _TABLE_CLOTH_BOOK* table);

    void OnClose() { object()->setActive(false); }

    LAYOUT_FIELDS(uiTable, uiBaseItem)
    LAYOUT_HANDLERS(OnClose)

protected:
    void enabled() override;

private:
    const _TABLE_CLOTH_BOOK* tblClothBook = nullptr;
};
