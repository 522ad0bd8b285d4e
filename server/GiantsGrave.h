#pragma once

#include "server/Dungeon.h"
#include "server/SharedState.h"

namespace server
{
/// The dungeon of the giant: one for all. Everybody can see who has hurt him most.
class GiantsGrave : public Dungeon
{
public:
    GiantsGrave(GameService& service, const _TABLE_ZONE& row);
    /// That of a zone. Refuses any other zone.
    static GiantsGrave& of(GameService& service, int32_t zone);

    void update() override;

    bool isOpen() const;
    /// 0: he has fallen.
    int32_t health();

    /// Who has hurt him on this day, or in this week, and how much: the best first.
    using Ranking = std::vector<std::pair<int32_t, Player*>>;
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
