#pragma once

#include "server/SharedState.h"
#include "server/world/Dungeon.h"

namespace server
{
/// Raid dungeon shared by all players, with one giant and a damage ranking.
class GiantsGrave : public Dungeon
{
public:
    GiantsGrave(GameService& service, const _TABLE_ZONE& row);
    /// Returns the raid dungeon with the zone id `zone`. Throws Refusal for zones of other types.
    static GiantsGrave& of(GameService& service, int32_t zone);

    void update() override;

    bool isOpen() const;
    /// Returns the giant's health; 0: dead.
    int32_t health();

    /// Damage ranking of a day or a week: damage and character, highest damage first.
    using Ranking = std::vector<std::pair<int32_t, const Character*>>;
    Ranking ranking(bool ofWeek);

private:
    void countSecond() override;
    void resetHealth(Creature&) override {}
    void awake();
    void startDay(DateTime today);
    Ranking rankingOf(bool ofWeek) const;
    void payRanking(bool ofWeek) const;
    Creature* giant();
    void remember();

    Giant& memory_;
};
} // namespace server
