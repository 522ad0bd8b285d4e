/*
 * Searches the player's monster collection books, decides whether an entry can rise a level, and
 * merges changed books into the stored ones. Books are matched by area and entries by monster id,
 * where 0 marks an unused place. UpdateMonsterBook finds the stored book, passes each entry to
 * Update, and then handles the rewards; the callbacks run before the stored value is overwritten.
 */
#include "player/MonsterBook.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "net/protocol/Constants.h"
#include "tables/TableHelper.h"

void ValidBookData(std::span<_MONSTER_BOOK> books, const MonsterBookAction& action)
{
    for (size_t i = 0; i < books.size(); ++i)
        if (books[i].nAreaCategory != 0)
            for (_MONSTER_BOOK_DATA& data : books[i].MonsterBookData)
                if (data.nMonsterID != 0) action(static_cast<int32_t>(i), books[i], data);
}

_MONSTER_BOOK* FindBook(std::span<_MONSTER_BOOK> books, int32_t areaCategory)
{
    const auto found = std::ranges::find(books, areaCategory, &_MONSTER_BOOK::nAreaCategory);
    return found == books.end() ? nullptr : &*found;
}

_MONSTER_BOOK_DATA* FindBookData(_MONSTER_BOOK& book, int32_t monsterID)
{
    // Searching for id 0 gives the first free entry, which UpdateMonsterBook uses to add a
    // monster.
    const auto found = std::ranges::find(book.MonsterBookData, monsterID, &_MONSTER_BOOK_DATA::nMonsterID);
    return found == book.MonsterBookData.end() ? nullptr : &*found;
}

_MONSTER_BOOK_DATA* FindBookData(std::span<_MONSTER_BOOK> books, int32_t monsterID)
{
    for (_MONSTER_BOOK& book : books)
        if (auto* data = FindBookData(book, monsterID)) return data;
    return nullptr;
}

std::optional<int32_t> CountForNextLevel(const _MONSTER_BOOK_DATA& data)
{
    uint32_t count = 0;
    // A missing row must not become 0, because CanRaise would then find any number of kills
    // sufficient.
    if (!TableHelper::GetMonsterBookLevelInfo(data.nMonsterID, data.nLevel, count)) return {};
    return static_cast<int32_t>(count);
}

bool CanRaise(const _MONSTER_BOOK_DATA& data)
{
    const auto needed = CountForNextLevel(data);
    // The level needs its own check, because a requirement is also found at the highest level.
    // Reaching the number is enough: 50 kills suffice for 50.
    return needed && data.nLevel < Define::MAX_MONSTER_BOOK_LEVEL && data.nCount >= *needed;
}

void Update(_MONSTER_BOOK_DATA& stored, const _MONSTER_BOOK_DATA& newData, const MonsterBookChange& action)
{
    const bool changed =
        stored.nMonsterID != newData.nMonsterID || stored.nLevel != newData.nLevel || stored.nCount != newData.nCount;
    // Must run before the assignment, or `action` would get the new values twice.
    if (changed && action) action(stored, newData);
    stored = newData;
}

void UpdateMonsterBook(_USER_DATA& user, const _MONSTER_BOOK& newBook, const MonsterBookChange& action,
                       const MonsterBookReward& actionReward)
{
    _MONSTER_BOOK* book = FindBook(user.MonsterBook, newBook.nAreaCategory);
    if (!book) return Log::information("error nAreaCategory");

    for (const _MONSTER_BOOK_DATA& newData : newBook.MonsterBookData) {
        _MONSTER_BOOK_DATA* stored = FindBookData(*book, newData.nMonsterID);
        // A new monster takes a free entry. If the book is full, it is dropped without a message.
        // Stored monsters that newBook does not mention stay as they are.
        if (!stored) stored = FindBookData(*book, 0);
        if (stored) Update(*stored, newData, action);
    }
    for (size_t i = 0; i < newBook.eReward.size(); ++i) {
        // Rewards are matched by index, not by id as the entries are.
        if (actionReward && book->eReward[i] != newBook.eReward[i])
            actionReward(newBook.nAreaCategory, static_cast<int32_t>(i), book->eReward[i], newBook.eReward[i]);
        book->eReward[i] = newBook.eReward[i];
    }
}

void UpdateMonsterBook(_USER_DATA& user, std::span<const _MONSTER_BOOK> newBooks, const MonsterBookChange& action,
                       const MonsterBookReward& actionReward)
{
    for (const _MONSTER_BOOK& book : newBooks) UpdateMonsterBook(user, book, action, actionReward);
}

std::string ToString2(const _MONSTER_BOOK_DATA& data)
{
    return StringMng::Format("nMonsterID:{0},nLevel:{1},nCount:{2}", data.nMonsterID, data.nLevel, data.nCount);
}
