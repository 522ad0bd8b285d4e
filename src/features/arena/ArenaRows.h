#pragma once

// Helpers for the lists in the arena windows.

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/User.h"
#include "ui/UICommon.h"

#include <functional>
#include <string>
#include <vector>

/// Replaces the list items of a table by one for each record.
template <class Row, class Record>
void showRows(const Ref<Table>& table, const Template<Row>& base, const std::vector<Record>& records)
{
    UICommon::DestroyActiveChild(table->object());
    for (const Record& record : records) base.copy(table->object())->SetData(record);
    table->reposition();
    if (const auto view = table->object()->template getAbove<UIScrollView>()) view->resetPosition();
}

/// Sets the sort order of a table: ascending by `key`, a field or function of the list item. Takes effect when the table is
/// laid out again.
template <class Row, class Key> void sortRows(const Ref<Table>& table, Key key)
{
    table->sorting = Container::Sorting::Custom;
    table->compare = [key](const Ref<GameObject>& a, const Ref<GameObject>& b) {
        const auto first = std::invoke(key, *a->template get<Row>()),
                   second = std::invoke(key, *b->template get<Row>());
        return first < second ? -1 : first > second ? 1 : 0;
    };
}

/// Requests players of an arena from the web API. `ret` does not run on failure.
void requestArenaPlayers(const std::string& action, eARENATYPE arena,
                         Callback<void(const std::vector<_ARENA_DATA>&)> ret);
/// Shows a trophy for ranks 1 to 3, the rank for others, and "-" without a rank.
void showArenaRank(int32_t ranking, const Ref<Sprite>& trophy, const Ref<Label>& label);
/// Returns the text for a rank, such as "Rank 5"; "-" if `ranking` is below 1.
std::string arenaRankText(int32_t ranking);
/// Returns the text for a number of points, such as "20 pt".
std::string arenaPointText(int32_t points);
