#pragma once

// What the row classes of the game tables are made of. A row class is a plain class with a field list, which
// is also the list of its table's columns:
//
//     dwID                   fills the member dwID
//     dwSkill_index.3        the third entry of dwSkill_index
//     dungeon_reward.2.dwValue
//
// Where a table calls a column otherwise, the class says so:
//
//     static constexpr ColumnName columnNames[] = {{"DropItem.#._dwIndex", "dwdropItem_#"}};

#include "engine/Fields.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// An array of a row. The columns of its table decide how long it is; without any it has N empty entries.
/// Reading past its end gives an empty entry.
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

/// The name of a text that the player sees, which stands in the translations.
struct Term : std::string
{
    using std::string::string;
    using std::string::operator=;

    /// In the player's language.
    std::string text() const;
};

/// Without the blanks around it, which some texts in tables have.
std::string_view trimmed(std::string_view text);

/// The column of a member whose column is not called by its path. A # stands for the number of an entry: in
/// the path it is greater by `shift`.
struct ColumnName
{
    const char* path;
    const char* column;
    int shift = 0;
};
