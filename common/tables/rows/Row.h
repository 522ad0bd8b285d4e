#pragma once

// Building blocks of the row classes of the game tables. A row class is a plain class with a field list, which also defines the
// columns of its table:
//
//     dwID                   fills the member dwID
//     dwSkill_index.3        the third entry of dwSkill_index
//     dungeon_reward.2.dwValue
//
// If a column has a different name, the class defines it:
//
//     static constexpr ColumnName columnNames[] = {{"DropItem.#._dwIndex", "dwdropItem_#"}};

#include "engine/Fields.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// A list in a table row. Its length is the highest entry number among the table's columns. Lists without columns, and lists
/// whose columns are named in `columnNames`, have N entries. In a const list, an index beyond the end returns an empty entry.
template <class T, size_t N = 0> class Entries : public std::vector<T>
{
public:
    Entries() : std::vector<T>(N) {}
    using std::vector<T>::vector;

    const T& operator[](size_t i) const
    {
        static const T none{};
        return i < this->size() ? this->data()[i] : none;
    }
    T& operator[](size_t i) { return this->at(i); }
};

/// Key (term) of a localized text.
struct Term : std::string
{
    using std::string::string;
    using std::string::operator=;

    /// Returns the localized text (see Localization::text).
    std::string text() const;
};

/// Removes the whitespace around a text.
std::string_view trimmed(std::string_view text);

/// Column whose name differs from its member path. In both, # stands for the number of a list entry. The number in the path is
/// greater by `shift`.
struct ColumnName
{
    const char* path;
    const char* column;
    int shift = 0;
};
