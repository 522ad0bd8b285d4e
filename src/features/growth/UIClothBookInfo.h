#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NameValue.h"

struct _TABLE_CLOTH_BOOK;

/// What a costume gives on its present level in the costume book, and on the next one.
class UIClothBookInfo : public Component
{
public:
    /// Level 0: it has not been registered yet.
    void SetData(int32_t level, const _TABLE_CLOTH_BOOK* tblBook);
    const _TABLE_CLOTH_BOOK* GetSelectedBookTable() const { return tblClothBook; }

    Ref<Label> labelName;
    Ref<Table> tableList; // of all that follows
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
