// Zones, their creatures, and player movement.

#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/player/Abilities.h"
#include "server/player/PublicRecord.h"
#include "server/SharedState.h"
#include "server/world/Channels.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_HEARTBEAT, _PACKET_RESPONSE_HEARTBEAT)
{
    reply.nPlayTime = player.point(ePOINT::PLAYTIME);
    SetDateTime(reply.ServerTime, player.service.now());
}

ANSWER(_PACKET_REQUEST_REFRESH, _PACKET_RESPONSE_REFRESH)
{
    Quests(player).renew(); // clients ask at midnight
    // Copied after renew(), so that the client gets the record as renew() leaves it.
    reply.UserData = player.record;
    SetDateTime(reply.ServerTime, player.service.now());
}

ANSWER(_PACKET_REQUEST_ABILITY_INFO, _PACKET_RESPONSE_ABILITY_INFO) { reply = abilitySources(player); }

// Zone::leave() returns at once if the player is not in the zone, so a repeated logout sends
// nothing to the others.
ANSWER(_PACKET_REQUEST_LOGOUT, _PACKET_RESPONSE_LOGOUT) { player.zone().leave(player); }

// ---- Zones

/// Moves an arriving player aside if another player is too close.
static void stepAside(Player& player)
{
    // The first two are the room in metres that a player needs, the third is an angle in radians.
    constexpr float onFoot = 1.2f, riding = 3, goldenAngle = 2.4f;
    constexpr int mostTries = 400;
    GameService& service = player.service;
    const int32_t zone = player.record.Pos.nZone;
    const _VECTOR3 entry = player.record.Pos.vPos;
    const auto roomFor = [](const Player& each) {
        return each.record.nSummonPet[+ePETSLOT::PETSLOT_RIDE] != 0 ? riding : onFoot;
    };
    std::vector<Player*> others = service.online();
    // Compares the Zone objects themselves, not zone ids, so players in another instance of the
    // same zone do not take up room.
    std::erase_if(others, [&](Player* other) { return other == &player || &other->zone() != &player.zone(); });
    const auto isFree = [&](const _VECTOR3& place) {
        return std::ranges::none_of(others, [&](const Player* other) {
            const _VECTOR3& his = other->record.Pos.vPos;
            // The larger of the two needs decides: two players on foot must be 0.96 metres apart,
            // but 2.4 if either of them rides. Height is ignored.
            return std::hypot(his.x - place.x, his.z - place.z) < 0.8f * std::max(roomFor(player), roomFor(*other));
        });
    };
    if (isFree(entry)) return;
    // Tries points on a spiral around the entry. The square root keeps their density even: on
    // foot, try 1 is 1.2 metres away, try 4 is 2.4 and the last one about 24. If all tries fail,
    // the player stays at the entry.
    for (int i = 1; i < mostTries; ++i) {
        const float distance = roomFor(player) * std::sqrt(static_cast<float>(i)),
                    angle = goldenAngle * static_cast<float>(i);
        const _VECTOR3 aside =
            service.terrain->onGround(zone, entry.x + distance * std::cos(angle), entry.z + distance * std::sin(angle));
        if (!isFree(aside)) continue;
        // Sliding from the entry keeps the player on ground connected to it, for example on the
        // same side of a wall. The result can differ from `aside`, so it has to pass isFree()
        // again.
        const _VECTOR3 place = service.terrain->slideAlongNavmesh(zone, entry, aside);
        // Without the gate test, stepping aside could put the player into a gate that he did not
        // choose.
        if (!isFree(place) || player.wouldTouchGate({zone, place, {}})) continue;
        player.record.Pos.vPos = place;
        return;
    }
}

ANSWER(_PACKET_REQUEST_MYPC_INFO, _PACKET_RESPONSE_MYPC_INFO)
{
    const bool arrives = !player.isInZone, isInBattle = player.record.nClassify != 0; // with start positions by side
    if (arrives && !isInBattle) {
        const auto& [zone, place, face] = player.record.Pos;
        // Dungeons are exempt from the test for reachable ground.
        const bool isHeld = !player.isInDungeon() && !player.service.terrain->isReachable(zone, place);
        if (isHeld) player.goTo(zone); // the saved position has no way out
        // Comes after goTo(), because stepAside() starts from the position in the record.
        stepAside(player);
    }
    // Read last, so that the client gets the position after both corrections.
    reply.CreaturePC = player.creature();
}

ANSWER(_PACKET_REQUEST_JOIN_ZONE, _PACKET_RESPONSE_JOIN_ZONE)
{
    reply.nZoneID = player.record.Pos.nZone;
    reply.nChannelID = player.channel;
    // Sets isInZone. From then on, a request for MYPC_INFO no longer moves the player.
    player.zone().enter(player);
    player.service.parties->askAnew(player);
}

// Throws Refusal if the player may not enter this dungeon. Zones that are no dungeons pass without
// a check. The party test comes after the general test in Dungeons, so its error appears only if
// that one has passed.
static void checkEntry(Player& player, int32_t zone)
{
    const _TABLE_ZONE* const row = player.service.tables.mTableZone.Find(zone);
    if (!row || !isDungeon(*row)) return;
    Dungeons(player).checkEntry(*row);
    if (isForParties(row->dwZoneType) && !player.service.parties->of(player))
        throw Refusal{ErrorCode::ERROR_PARTY_NULL};
}

/// Whether the player is at a gate to this zone. Lag compensation: tolerates 10 metres.
static bool isAtGateTo(const Player& player, int32_t zone)
{
    constexpr float behind = 10;
    TableManager& tables = player.service.tables;
    const auto& [here, place, face] = player.record.Pos;
    const auto isNear = [&place](const _TABLE_TRIGGER_EVENT* gate) {
        // Widens the gate's box on all four sides and ignores height. A box from x = 100 to 110
        // accepts positions between 90 and 120.
        return place.x > gate->fBoxMinX - behind && place.x < gate->fBoxMaxX + behind &&
               place.z > gate->fBoxMinZ - behind && place.z < gate->fBoxMaxZ + behind;
    };
    // Goes from the way to its gates: a warp row connects the two zones, and trigger rows of type
    // 1 refer to it by their value. One near gate of any such way is enough.
    for (const _TABLE_WARP_ZONE* way :
         tables.Query("dwZoneNumber = {0} and dwWarpZoneNumber = {1}", tables.mTableWarpZone, here, zone))
        if (std::ranges::any_of(tables.Query("dwTrgEventType = 1 and dwZoneNumber = {0} and dwTrgEventValue = {1}",
                                             tables.mTableTriggerEvent, here, way->dwID),
                                isNear))
            return true;
    return false;
}

/// Throws Refusal if the player needs a gate to reach the zone, and is not at one. Dungeons and the return from a dungeon need
/// no gate. Neither does the current zone, which clients enter again after a problem. Developers never need a gate.
static void checkWay(const Player& player, int32_t zone)
{
    const _TABLE_ZONE* const row = player.service.tables.mTableZone.Find(zone);
    if (!row || isDungeon(*row) || zone == player.record.Pos.nZone) return;
    // A return counts only towards the zone saved in SavePos; other zones need a gate even from
    // inside a dungeon.
    const bool leavesDungeon = player.isInDungeon() && zone == player.record.SavePos.nZone;
    if (!leavesDungeon && !isAtGateTo(player, zone) && !player.isDeveloper()) throw Refusal{ErrorCode::ERROR_ONLY_HOST};
}

/// Moves the player to the position where the gate from zone `from` leads. Has no effect in a dungeon, or without such a gate.
static void arriveAtGate(Player& player, int32_t from)
{
    GameService& service = player.service;
    auto& [zone, place, face] = player.record.Pos;
    // Needs the player's zone to be the destination already, so changeZone() has to come first.
    // The query looks for ways from the old zone to this one.
    const auto ways = service.tables.Query("dwZoneNumber = {0} and dwWarpZoneNumber = {1}",
                                           service.tables.mTableWarpZone, from, zone);
    if (ways.empty() || player.isInDungeon()) return;
    // If several ways connect the zones, the first row decides. The table has no height, so the
    // terrain supplies it.
    place = service.terrain->onGround(zone, ways[0]->fCoordinateX, ways[0]->fCoordinateZ);
    face = {0, 0, ways[0]->fDirectZ};
    stepAside(player);
}

/// Changes the player's zone. Dead players can do this only in a dungeon, and are revived.
ANSWER(_PACKET_REQUEST_CHANGE_ZONE, _PACKET_RESPONSE_CHANGE_ZONE)
{
    if (!player.isAlive() && !player.isInDungeon()) throw Refusal{ErrorCode::ERROR_DONT_TELEPORT_STATE};
    // Both checks come before changeZone(), so a refused request leaves the player where he is.
    checkWay(player, request.nZoneID);
    checkEntry(player, request.nZoneID);
    // This and `returns` describe the state before the move. changeZone() replaces the zone that
    // they are read from.
    const int32_t from = player.record.Pos.nZone;
    const bool returns = player.isInDungeon() && request.nZoneID == player.record.SavePos.nZone;
    player.changeZone(request.nZoneID);
    // goBack() is tried only on a return from a dungeon. If it succeeds, arriveAtGate() must not
    // run, because it would overwrite the restored position.
    if (!returns || !player.goBack()) arriveAtGate(player, from);
    // Only a player who died in a dungeon can be dead here, because the first check refuses the
    // others.
    if (!player.isAlive()) player.heal();
    reply.Pos = player.record.Pos;
}

/// Throws Refusal for NaN or infinite coordinates, at which other players could not see or reach the player.
static void demandNumbers(const _VECTOR3& place, const _VECTOR3& other)
{
    for (const _VECTOR3& each : {place, other})
        demand(std::isfinite(each.x) && std::isfinite(each.y) && std::isfinite(each.z));
}

ANSWER(_PACKET_CLIENT_SERVER_PLAYER_TELEPORT, _PACKET_SERVER_CLIENT_PLAYER_TELEPORT)
{
    // Checked first, because the coordinates come from the client and go into the terrain lookups
    // and the record below.
    demandNumbers(request.vPos, request.vFace);
    auto& items = player.record.ItemData;
    const auto scroll = std::ranges::find(items, travelScroll, &_ITEM_DATA::nItemID);
    const auto& zone = found(player.service.tables.mTableZone.Find(request.nZoneID));
    const bool isBattle = zone.dwBattleModeType > 1; // has start positions by side
    if (!player.isAlive() || player.isInDungeon() || isBattle) throw Refusal{ErrorCode::ERROR_DONT_TELEPORT_STATE};
    if (scroll == items.end()) throw Refusal{ErrorCode::ERROR_NEED_ITEM};
    // The client's height is ignored; only x and z choose the destination.
    const _VECTOR3 place = player.service.terrain->onGround(request.nZoneID, request.vPos.x, request.vPos.z);
    if (!player.service.terrain->isReachable(request.nZoneID, place))
        throw Refusal{ErrorCode::ERROR_DONT_TELEPORT_AREA};
    const bool stays = request.nZoneID == player.record.Pos.nZone;
    // Within the same zone, neither the entry check nor a zone change is needed.
    if (!stays) {
        checkEntry(player, request.nZoneID);
        player.changeZone(request.nZoneID);
    }
    player.record.Pos = {request.nZoneID, place, request.vFace};
    // Needs the new position in the record, as it searches around that.
    stepAside(player);
    // Without a zone change there is no leave() and enter(), so jumped() has to show the others
    // the new place. After a change, enter() does this when the client joins.
    if (stays) player.zone().jumped(player);

    // Copied before take(), which may end the stack. With one scroll left, the reply has its
    // serial and a count of 0. Taking the scroll this late also means that the refusals above cost
    // none.
    reply.ItemData = *scroll; // keeps the serial of the last one
    --reply.ItemData.nCount;
    player.take(*scroll);
    reply.nZoneID = request.nZoneID;
    // Not the requested position: ground height and stepAside() may have changed it.
    reply.vPos = player.record.Pos.vPos;
    reply.vFace = request.vFace;
}

ANSWER(_PACKET_REQUEST_CHANNEL_LIST, _PACKET_RESPONSE_CHANNEL_LIST)
{
    const _TABLE_ZONE* const zone = player.service.tables.mTableZone.Find(player.record.Pos.nZone);
    const int32_t type = zone ? zone->dwBattleModeType : 0; // PvP mode
    // nChannelCount is both the next index and the final count. at() throws if there are more
    // channels than the packet can hold.
    for (const int32_t channel : selectableChannels(player.service))
        reply.Channel.at(static_cast<size_t>(reply.nChannelCount++)) = {
            .nID = channel, .nType = type, .nEnable = 1, .nTraffic = player.service.fullness(channel)};
}

ANSWER(_PACKET_REQUEST_CHANGE_CHANNEL, _PACKET_RESPONSE_CHANGE_CHANNEL)
{
    const int32_t channel = request.nChannelID;
    // Accepts only channels that the channel list offers, since the id comes from the client.
    if (!std::ranges::count(selectableChannels(player.service), channel)) throw Refusal{ErrorCode::ERROR_CONDITION};
    if (playersIn(channel, player.service, &player) >= playersInFullChannel)
        throw Refusal{ErrorCode::ERROR_CHAT_FULL_CHANNEL};
    // Has to come before the new channel is set, so that the farewell goes to the players of the
    // old one. The player is in no zone until the client joins again.
    player.zone().leave(player);
    reply.nChannelID = player.channel = channel;
    if (const Party* const party = player.service.parties->of(player)) player.service.parties->tell(*party);
}

/// Revives the player at the zone's spawn point or, for the zone's price in rubies, on the spot.
ANSWER(_PACKET_REQUEST_PLAYER_RESPAWN, _PACKET_RESPONSE_PLAYER_RESPAWN)
{
    constexpr int32_t onTheSpot = 1;
    const _TABLE_ZONE& zone = found(player.service.tables.mTableZone.Find(player.record.Pos.nZone));
    const eZONETYPE kind = zone.dwZoneType;
    const bool isBattle = isWar(kind) || kind == eZONETYPE::ZONETYPE_ARENA || kind == eZONETYPE::ZONETYPE_ARENA_3VS3;
    // Refuses only one combination: getting up on the spot in a battle zone without a price.
    // Elsewhere a price of 0 means a free revival, and the spawn point is offered everywhere.
    const bool isOffered = request.nType != onTheSpot || zone.dwRevivalCost > 0 || !isBattle;
    if (player.isAlive() || !isOffered) throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    // Paid before anything changes, so that an exception from pay() leaves the player dead and in
    // place.
    if (request.nType == onTheSpot) player.pay(ePOINT::RUBY, zone.dwRevivalCost);
    // Has to come before goTo() and heal(). Zone::getsUp() resets the creatures if no living
    // player is left, and would not do so if this player were already alive.
    player.zone().getsUp(player, request.nType == onTheSpot);
    if (request.nType != onTheSpot) player.goTo(zone.dwID);
    player.heal();
    reply.nType = request.nType;
    reply.Pos = player.record.Pos;
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nPoint = player.record.nPoint;
}

ANSWER(_PACKET_REQUEST_TUTORIAL, _PACKET_RESPONSE_TUTORIAL)
{
    // The index comes from the client, and operator[] below does not check it.
    if (request.nTutorialIndex < 0 || request.nTutorialIndex >= int32_t(player.record.nTutorial.size()))
        throw Refusal{ErrorCode::ERROR_CONDITION};
    player.record.nTutorial[request.nTutorialIndex] = request.nValue;
    reply.nTutorial = player.record.nTutorial;
}

// ---- Players and creatures

ANSWER(_PACKET_REQUEST_PC_INFO, _PACKET_RESPONSE_PC_INFO)
{
    const Player* const other = player.zone().findPlayer(request.nSequenceID);
    if (!other) throw Refusal{0};
    reply.CreaturePC = publicRecordOf(*other);
}

ANSWER(_PACKET_REQUEST_NPC_INFO, _PACKET_RESPONSE_NPC_INFO)
{
    const Zone& zone = player.zone();
    const auto found = zone.creatures.find(request.nSequenceID);
    // Dead creatures stay in the map until they respawn, so finding one is not enough.
    if (found == zone.creatures.end() || !found->second.isAlive()) throw Refusal{0};
    reply.CreatureNPC = zone.describe(found->second);
}

HEAR(_PACKET_REQUEST_PLAYER_MOVE)
{
    if (request.Move.nZone != player.record.Pos.nZone) return; // sent before a zone change
    // Comparisons with NaN are false, so such values could slip through later distance checks.
    demandNumbers(request.Move.vFrom, request.Move.vTo);
    _MOVE move = request.Move;
    // A refused step is dropped without an answer, and the other players do not hear of it.
    if (!player.service.sharedState->movementCheck.tryMove(player, move.vTo)) return;
    move.vFrom = move.vTo; // others get the current position
    player.zone().send(_PACKET_BROADCAST_CREATURE_MOVE{.nSequenceID = player.sequence,
                                                       .Move = move,
                                                       .nPoint = pointsForOthers(player)},
                       &player);
}

/// Selects the player's attack mode for PvP. Requires a zone with this choice and, for modes other than peace, a minimum level.
ANSWER(_PACKET_REQUEST_PVP_MODE, _PACKET_RESPONSE_PVP_MODE)
{
    const _TABLE_ZONE* const zone = player.service.tables.mTableZone.Find(player.record.Pos.nZone);
    const bool isPeace = request.ePVPMode == ePVPMODE::PVPMODE_PEACE;
    // The client can send any number in this enum field, so the range has to be tested explicitly.
    const bool exists = request.ePVPMode >= ePVPMODE::PVPMODE_PEACE && request.ePVPMode <= ePVPMODE::PVPMODE_KILLING;
    // Peace can be chosen below the minimum level, but it also needs a zone whose battle mode is
    // 1.
    if (!exists || !zone || zone->dwBattleModeType != 1 || (!isPeace && player.point(ePOINT::LEVEL) < fightingLevel))
        throw Refusal{ErrorCode::ERROR_NOT_PLAYSTATE};
    player.point(ePOINT::PVPMODE) = +request.ePVPMode;
    player.hasChosenMode = true;
    reply.nPoint = player.record.nPoint;
}
