#pragma once

#include "net/protocol/records/User.h"

struct _TABLE_ZONE;

namespace server
{
class GameService;
class Player;

bool isDungeon(const _TABLE_ZONE& zone);

/// What a player has done in dungeons today. It stands in its record. Those of a group, which differ only in how hard
/// they are, count together.
class Dungeons
{
public:
    explicit Dungeons(Player& player) : player_(player) {}

    /// Refuses who is too weak, comes on the wrong day, has not been in the one before it, or has no entry left.
    void checkEntry(const _TABLE_ZONE& dungeon) const;
    /// From the first visit on there is a record of it, and one of its group.
    void enter(const _TABLE_ZONE& dungeon);
    /// An empty one before that.
    _DUNGEON_DATA in(const _TABLE_ZONE& dungeon) const;
    void clear(const _TABLE_ZONE& dungeon);
    /// He has cleared it so often that it is closed to him today.
    bool isUsedUp(const _TABLE_ZONE& dungeon) const;
    /// All entries anew: for rubies, or for diamonds. So often a day, and only once they are used up.
    void buyEntries(const _TABLE_ZONE& dungeon, ePOINT currency);
    void startDay();
    void tell() const;

    // ---- Some are measured by what one does there, and not by visits: pieces to gather, or seconds
    static bool isMeasured(const _TABLE_ZONE& dungeon);
    int32_t left(const _TABLE_ZONE& dungeon) const;
    void use(const _TABLE_ZONE& dungeon);
    /// One has come or gone: some give more to gather.
    void auraChanged(int32_t aura);

private:
    int32_t groupOf(const _DUNGEON_DATA& record) const;
    template <class Change> void change(const _TABLE_ZONE& dungeon, Change change);
    void openOrClose(const _TABLE_ZONE& dungeon);

    Player& player_;
};
} // namespace server
