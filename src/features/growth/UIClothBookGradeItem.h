#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NameValue.h"

struct _TABLE_CLOTH_BOOK;

/// Widget with the number and the abilities of a costume level.
class UIClothBookGradeItem : public Component
{
public:
    Ref<Label> labelLevel;
    Ref<Table> uiTable;
    Template<NameValue> baseAbility;

    /// Shows the number and the abilities of a level. If the level does not exist, shows only the number.
    void SetData(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);

    static bool HasLevel(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);
    static std::string LevelText(int32_t level);
    /// Adds a row to `table` for each ability of the level, except battle power.
    static void AddAbilities(const _TABLE_CLOTH_BOOK& tblBook, int32_t level, const Template<NameValue>& line,
                             const Ref<Table>& table);

    LAYOUT_FIELDS(labelLevel, uiTable, baseAbility)
};
