#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Table.h"
#include "ui/NameValue.h"

struct _TABLE_CLOTH_BOOK;

/// List item of a costume level, with its abilities.
class UIClothBookGradeItem : public Component
{
public:
    Ref<Label> labelLevel;
    Ref<Table> uiTable;
    Template<NameValue> baseAbility;

    /// Shows a level. If it does not exist, only its number.
    void SetData(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);

    static bool HasLevel(const _TABLE_CLOTH_BOOK* tblBook, int32_t level);
    static std::string LevelText(int32_t level);
    /// Adds a row for each ability of the level, without battle power.
    static void AddAbilities(const _TABLE_CLOTH_BOOK& tblBook, int32_t level, const Template<NameValue>& line,
                             const Ref<Table>& table);

    LAYOUT_FIELDS(labelLevel, uiTable, baseAbility)
};
