/*
 * Scans a player's pet adventures, marks each one that has no result yet and has run out of time
 * as expired, and sends one packet for each of these.
 */
#include "server/features/growth/Pets.h"

#include "net/protocol/packets/Pets.h"
#include "player/Dates.h"
#include "player/Progress.h"
#include "server/GameService.h"
#include "server/player/Periods.h"

using namespace server;
using enum eADVENTURE_TYPE;
using enum eADVENTURE_RESULT;

void server::bringPetsBack(Player& player)
{
    for (_PET_ADVENTURE_DATA& adventure : player.record.PetAdventureData) {
        if (adventure.eType == eADVENTURE_TYPE_NONE || adventure.eResult != eADVENTURE_RESULT_NONE ||
            goesOn(player.service.now(), GetDateTime(adventure.DateTime), LengthOf(adventure.eType)))
            continue;
        // The stored result also makes the next scan skip this adventure.
        adventure.eResult = eADVENTURE_RESULT_EXPIRE;
        player.send(_PACKET_SEND_PET_ADVENTURE_EXPIRE{.nAdventureAreaID = adventure.nID, .eResult = adventure.eResult});
    }
}
