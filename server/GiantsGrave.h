#pragma once

#include "server/Dungeon.h"

namespace server
{
/// The dungeon of the giant: one for all. He keeps his wounds until it closes, also when the service stops meanwhile, and
/// everybody can see who has hurt him most.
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

    struct Damage
    {
        uint32_t player = 0;
        int32_t today = 0, before = 0; // before: earlier in this week
        FIELDS(player, today, before)
    };
    const std::vector<Damage>& damages();

private:
    /// What outlasts the service.
    struct Memory
    {
        DateTime day; // of its last opening
        int32_t health = 0;
        std::vector<Damage> damages;
        FIELDS(day, health, damages)
    };

    void countSecond() override;
    void awake();
    void startDay(DateTime today);
    Creature* giant();
    void remember();
    void save();

    Memory memory_;
    double nextSave_ = 0;
    bool isSaved_ = true;
};
} // namespace server
