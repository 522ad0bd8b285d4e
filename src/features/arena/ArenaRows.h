#pragma once

// What the lists in the arenas' windows have in common.

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "net/protocol/records/User.h"
#include "ui/UICommon.h"

#include <functional>
#include <string>
#include <vector>

/// A row for each of them, in the place of those that are there.
template <class Row, class Record>
void showRows(const Ref<Table>& table, const Template<Row>& base, const std::vector<Record>& records)
{
    UICommon::DestroyActiveChild(table->object());
    for (const Record& record : records) base.copy(table->object())->SetData(record);
    table->reposition();
    if (const auto view = table->object()->template getAbove<UIScrollView>()) view->resetPosition();
}

/// The one with the smallest key comes first: a field of the row, or a function of it.
template <class Row, class Key> void sortRows(const Ref<Table>& table, Key key)
{
    table->sorting = Container::Sorting::Custom;
    table->compare = [key](const Ref<GameObject>& a, const Ref<GameObject>& b) {
        const auto first = std::invoke(key, *a->template get<Row>()),
                   second = std::invoke(key, *b->template get<Row>());
        return first < second ? -1 : first > second ? 1 : 0;
    };
}

/// Asks the web API for players of an arena. The action hears nothing when there is no answer.
void requestArenaPlayers(const std::string& action, eARENATYPE arena,
                         Callback<void(const std::vector<_ARENA_DATA>&)> ret);
/// The best three have a trophy, the others see their rank; "-" is for who has none.
void showArenaRank(int32_t ranking, const Ref<Sprite>& trophy, const Ref<Label>& label);
/// "Rank 5", or "-".
std::string arenaRankText(int32_t ranking);
/// "20 points".
std::string arenaPointText(int32_t points);
