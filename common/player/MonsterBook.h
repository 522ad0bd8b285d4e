#pragma once

#include "net/protocol/records/User.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>

using MonsterBookAction = std::function<void(int32_t book, _MONSTER_BOOK&, _MONSTER_BOOK_DATA&)>;
/// Calls `action` for each monster in the collection books.
void ValidBookData(std::span<_MONSTER_BOOK> books, const MonsterBookAction& action);

/// Returns the collection book of an area, or null.
_MONSTER_BOOK* FindBook(std::span<_MONSTER_BOOK> books, int32_t areaCategory);
/// Returns the entry of a monster in the book, or null.
_MONSTER_BOOK_DATA* FindBookData(_MONSTER_BOOK& book, int32_t monsterID);
_MONSTER_BOOK_DATA* FindBookData(std::span<_MONSTER_BOOK> books, int32_t monsterID);

/// Returns the number of kills that the monster's next level requires. At the highest level, returns the requirement of that
/// level. No value for a monster without a table row.
std::optional<int32_t> CountForNextLevel(const _MONSTER_BOOK_DATA& data);
/// Whether there is a next level, and the monster's kills suffice for it.
bool CanRaise(const _MONSTER_BOOK_DATA& data);

/// Callback that is called before an entry of a collection book changes.
using MonsterBookChange = std::function<void(const _MONSTER_BOOK_DATA& stored, const _MONSTER_BOOK_DATA& newData)>;
using MonsterBookReward =
    std::function<void(int32_t areaCategory, int32_t index, eMONSTERBOOK_REWARD stored, eMONSTERBOOK_REWARD newState)>;
void Update(_MONSTER_BOOK_DATA& stored, const _MONSTER_BOOK_DATA& newData, const MonsterBookChange& action = {});
/// Applies a changed collection book. Calls `action` before an entry changes, and `actionReward` before a reward changes.
void UpdateMonsterBook(_USER_DATA& user, const _MONSTER_BOOK& newBook, const MonsterBookChange& action = {},
                       const MonsterBookReward& actionReward = {});
/// Applies several changed collection books.
void UpdateMonsterBook(_USER_DATA& user, std::span<const _MONSTER_BOOK> newBooks, const MonsterBookChange& action = {},
                       const MonsterBookReward& actionReward = {});

std::string ToString2(const _MONSTER_BOOK_DATA& data);
