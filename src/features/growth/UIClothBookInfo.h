#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NameValue.h"

struct _TABLE_CLOTH_BOOK;

/// Panel with the abilities of a costume at its current and its next level in the costume book.
class UIClothBookInfo : public Component
{
public:
    /// Shows the abilities of a costume at `level` and at the next level. `level` is 0 if the costume is not registered in the
    /// costume book.
    void SetData(int32_t level, const _TABLE_CLOTH_BOOK* tblBook);
    const _TABLE_CLOTH_BOOK* GetSelectedBookTable() const { return tblClothBook; }

    Ref<Label> labelName;
    Ref<Table> tableList; // contains the widgets below
    Ref<Label> labelCurrentLevel;
    Ref<Table> tableCurrentAbility;
    Opt<GameObject> goSeperateLine;
    Ref<Label> labelNextLevel;
    Ref<Table> tableNextAbility;
    Template<NameValue> baseBookAbility;

    LAYOUT_FIELDS(labelName, tableList, labelCurrentLevel, tableCurrentAbility, goSeperateLine, labelNextLevel,
                  tableNextAbility, baseBookAbility)

protected:
    void created() override;

private:
    void SetClothBookAbility(int32_t level, const _TABLE_CLOTH_BOOK* tblBook, const Ref<Table>& table,
                             const Ref<Label>& label) const;
    void ResetView();

    const _TABLE_CLOTH_BOOK* tblClothBook = nullptr;
};
