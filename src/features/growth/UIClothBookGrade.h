#pragma once

#include "features/growth/UIClothBookGradeItem.h"

/// All levels that a costume can have in the costume book.
class UIClothBookGrade : public Component
{
public:
    Ref<Table> uiTable;
    Template<UIClothBookGradeItem> uiBaseItem;

    /// While it shows already, the levels stay until it is opened again.
    void Open(const _TABLE_CLOTH_BOOK* table);

    void OnClose() { object()->setActive(false); }

    LAYOUT_FIELDS(uiTable, uiBaseItem)
    LAYOUT_HANDLERS(OnClose)

protected:
    void enabled() override;

private:
    const _TABLE_CLOTH_BOOK* tblClothBook = nullptr;
};
