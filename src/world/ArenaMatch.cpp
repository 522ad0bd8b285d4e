#include "world/ArenaMatch.h"

#include "player/CharacterScope.h"

namespace
{
/// Resets the match state when the player changes the character or signs out.
ON_CHARACTER_LEFT
{
    ArenaMatch::arenaType = ArenaMatch::ARENATYPE::NONE;
    ArenaMatch::isInBattle = false;
    ArenaMatch::myArenaParty = ArenaMatch::duelArenaParty = std::nullopt;
    ArenaMatch::teamColorMy = ArenaMatch::teamColorEnemy = ArenaMatch::TeamColor::Red;
}
} // namespace

bool ArenaMatch::IsMyArenaParty(uint32_t playerid)
{
    return myArenaParty && std::ranges::any_of(myArenaParty->PartyMember, [&](const _PARTY_MEMBER& member) {
               return member.PCInfo.dwPlayerID == playerid;
           });
}
