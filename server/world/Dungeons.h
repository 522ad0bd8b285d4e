#pragma once

#include "net/protocol/records/User.h"

struct _TABLE_ZONE;

namespace server
{
class GameService;
class Player;

bool isDungeon(const _TABLE_ZONE& zone);

/// A player's use of the daily dungeon limits, stored in the player record. The difficulty levels of a dungeon form a group and
/// share their limits.
class Dungeons
{
public:
    explicit Dungeons(Player& player) : player_(player) {}

    /// Throws Refusal if the player may not enter the dungeon, for example because the level is too low or the daily limit is
    /// reached. Does not check party membership. Player::changeZone() checks the conditions of battles and manors.
    void checkEntry(const _TABLE_ZONE& dungeon) const;
    /// Counts a visit for quests, and creates the dungeon's records if needed.
    void enter(const _TABLE_ZONE& dungeon);
    /// Returns the record that all difficulty levels of the dungeon share. Empty before the first visit to any of them.
    _DUNGEON_DATA in(const _TABLE_ZONE& dungeon) const;
    void countClear(const _TABLE_ZONE& dungeon);
    /// Whether the player has reached the dungeon's daily limit. Always false for guild dungeons.
    bool isUsedUp(const _TABLE_ZONE& dungeon) const;
    /// Resets the dungeon's used-up daily limit, for a price. `currency`: rubies or diamonds. Throws Refusal if the limit is
    /// not reached yet, if no more resets are for sale today, or if the player cannot pay.
    void buyEntries(const _TABLE_ZONE& dungeon, ePOINT currency);
    /// Resets the player's use of all daily dungeon limits to zero, for a new day.
    void startDay();
    void tell() const;

    // ---- Dungeons limited by an amount instead of visits: items to gather, or seconds
    static bool isMeasured(const _TABLE_ZONE& dungeon);
    int32_t left(const _TABLE_ZONE& dungeon) const;
    void use(const _TABLE_ZONE& dungeon);
    /// Updates the daily limits after an aura was added or removed, since some auras let the player gather more items.
    void auraChanged(int32_t aura);

private:
    int32_t groupOf(const _DUNGEON_DATA& record) const;
    template <class Change> void change(const _TABLE_ZONE& dungeon, Change change);
    void openOrClose(const _TABLE_ZONE& dungeon);

    Player& player_;
};
} // namespace server
