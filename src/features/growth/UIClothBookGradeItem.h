#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NameValue.h"

struct _TABLE_CLOTH_BOOK;

/// A level that a costume can have in the costume book, with what it gives.
class UIClothBookGradeItem : public Component
{
public:
    Ref<Label> labelLevel;
    Ref<Table> uiTable;
    Template<NameValue> baseAbility;

    /// Of a level that there is not, only the number shows.
    void SetData(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);

    static bool HasLevel(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);
    static std::string LevelText(int32_t level);
    /// Adds a line to the table for each ability.
    static void AddAbilities(const _TABLE_CLOTH_BOOK& tblBook, int32_t level, const Template<NameValue>& line,
                             const Ref<Table>& table);

    LAYOUT_FIELDS(labelLevel, uiTable, baseAbility)
};
