#pragma once

#include "net/protocol/records/Groups.h"

#include <list>
#include <map>
#include <vector>

namespace server
{
class GameService;
class Player;

struct Party
{
    int32_t id = 0;
    int32_t zone = 0;              // where it wants to go; 0: anywhere
    std::vector<uint32_t> members; // the first one leads it
};

class Parties
{
public:
    explicit Parties(GameService& service) : service(service) {}

    /// None for who is in no party.
    Party* of(const Player& player);
    /// Those of its members whom the service knows; a character can have been deleted.
    std::vector<Player*> members(const Party& party) const;
    Party& create(const Player& player, int32_t zone);
    void leave(const Player& player);
    /// Brings the player together with others who want to go there; 0: anywhere. Those who have found each other for a
    /// dungeon set out at once. Who finds nobody has to ask again.
    void match(Player& player, int32_t zone);
    /// The number of the dungeon that the player enters: a new one, or, if it is for parties, the one in which others of
    /// his are still fighting.
    int32_t dungeonFor(const Player& player);
    /// An empty one for who is in none.
    _PARTY describe(const Player& player);
    /// Tells them how the others are, once a second.
    void update();

private:
    struct Search
    {
        int32_t zone = 0;
        double until = 0;
    };

    Party* findOpen(int32_t zone);
    void join(Party& party, const Player& player);
    void takeSearchers(Party& party);
    void setOut(const Party& party);
    void tell(const Party& party);

    GameService& service;
    std::list<Party> parties_;
    std::map<uint32_t, Search> searches_; // by player
    int32_t lastID_ = 0;
    double next_ = 0;
};
} // namespace server
