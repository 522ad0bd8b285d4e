/*
 * Holds table rows as untyped pointers and fills itself through two callbacks, one for a single
 * key and one for all remaining rows. A lookup tries the map first, then the single-row callback,
 * and keeps what that returns. Rows taken out of the map move to a second list instead of being
 * destroyed, so pointers handed out earlier stay valid.
 */
#include "tables/TableCache.h"

#include "engine/Log.h"
#include "tables/ValueType.h"

#include <algorithm>
#include <stdexcept>

void RowDeleter::operator()(void* row) const { type->destroy(row); }

RowPointer makeRow(const ValueType& type) { return RowPointer(type.create(), RowDeleter{&type}); }

std::string TableCacheBase::keyColumn() const { return std::string(row.members.at(0).name); }

void* TableCacheBase::findCached(uint32_t key) const
{
    const auto found = rows_.find(key);
    return found == rows_.end() ? nullptr : found->second.get();
}

void* TableCacheBase::find(uint32_t key)
{
    if (void* cached = findCached(key)) return cached;
    if (!dataQueryFunction_) return nullptr;
    try {
        RowPointer found = dataQueryFunction_(*this, key);
        // A key without a row is not remembered, so each further lookup of it runs the callback
        // again.
        return found ? add(key, std::move(found)) : nullptr;
    } catch (const std::exception& error) {
        if (!std::exchange(failureLogged_, true)) // logged once: a window may cause the error in every frame
            Log::error("'" + tableName + "' cannot be read. '" + error.what() + "'");
        return nullptr;
    }
}

void TableCacheBase::readRest()
{
    if (isWhole || !restFunction_) return;
    // Set before loading, so a failed load is not repeated on every call. Rows added before the
    // failure stay cached.
    isWhole = true;
    try {
        restFunction_(*this);
    } catch (const std::exception& error) {
        Log::error("'" + tableName + "' table load failed. '" + error.what() + "'");
    }
}

void* TableCacheBase::add(uint32_t key, RowPointer row)
{
    const auto [place, isNew] = rows_.try_emplace(key, std::move(row));
    if (!isNew) throw std::invalid_argument("key already present in dictionary: " + std::to_string(key));
    return place->second.get();
}

std::vector<uint32_t> TableCacheBase::Keys() const
{
    std::vector<uint32_t> keys;
    keys.reserve(rows_.size());
    for (const auto& entry : rows_) keys.push_back(entry.first);
    std::ranges::sort(keys);
    return keys;
}

bool TableCacheBase::Remove(uint32_t key)
{
    const auto found = rows_.find(key);
    if (found == rows_.end()) return false;
    // Moving the owner does not move the row, so its address stays the same.
    forgotten_.push_back(std::move(found->second));
    rows_.erase(found);
    // The removed row may still exist in the source, so the next readRest() has to load again.
    isWhole = false;
    return true;
}

void TableCacheBase::Clear()
{
    for (auto& entry : rows_) forgotten_.push_back(std::move(entry.second));
    rows_.clear();
    isWhole = false;
}

void TableCacheBase::missing(uint32_t key) const
{
    throw std::out_of_range(tableName + " has no row " + std::to_string(key));
}
