#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Party.h"
#include "net/protocol/packets/World.h"
#include "Playthrough.h"
#include "server/world/GiantsGrave.h"

/// Fixture that enters one zone, and checks which of its creatures can be reached on foot.
class EveryZoneTest : public Playthrough, public testing::WithParamInterface<int32_t>
{
protected:
    using enum eZONETYPE;
    const int32_t id = GetParam();
    const _TABLE_ZONE& zone = *service.tables.mTableZone.Find(id);
    const testing::ScopedTrace name{__FILE__, __LINE__, zone.szZonename.text()}; // shown with every failure
    const bool isForGuilds = zone.dwZoneType == ZONETYPE_MUNPA_TOWN || zone.dwZoneType == ZONETYPE_MUNPA_DUNGEON ||
                             zone.dwZoneType == ZONETYPE_MUNPA_BATTLE;

    // ---- Zones with their own way of entry
    /// Enters the team arena, with Mei as the opponent.
    void fightMei()
    {
        Pilot::openWindow("ArenaTeam");
        Pilot::press("InterArenaTeam.buttonStart");
        Pilot::press("InterArenaTeam.uiArenaPopupMember.buttonLiaise");
        run(0.5);
        const auto party = client.ask<_PACKET_RESPONSE_ARENA_PARTY_CREATE>(_PACKET_REQUEST_ARENA_PARTY_CREATE{});
        client.ask<_PACKET_RESPONSE_ARENA_PARTY_LIAISE>(
            _PACKET_REQUEST_ARENA_PARTY_LIAISE{.nPartyID = party->PartyInfo.nPartyID});
        playUntil([this] { return isIn(id); }, "He cannot enter it", 60);
        client.ask<_PACKET_RESPONSE_CHANGE_ZONE>(_PACKET_REQUEST_CHANGE_ZONE{.nZoneID = id});
        client.ask<_PACKET_RESPONSE_JOIN_ZONE>(_PACKET_REQUEST_JOIN_ZONE{.nZoneID = id});
        client.ask<_PACKET_RESPONSE_ARENA_TEAM_READY>(_PACKET_REQUEST_ARENA_TEAM_READY{});
    }
    /// Registers the player's guild and Mei's guild for the guild war, and enters the battle between the two guilds.
    void goToWar()
    {
        std::erase_if(guild().members, [this](const auto& member) { return member.player == mei.record.dwPlayerID; });
        addGuild(service, {.name = "Otters"}, mei);
        setTime(12, 0);
        const auto press = [](const std::string& button) {
            closeWindows();
            Pilot::openWindow("Guild");
            Pilot::press("InterGuild.uiGuild.toggle6");
            run(1);
            Pilot::press("InterGuild.uiGuild.war." + button);
            run(1);
        };
        press("buttonReceipt");
        client.ask<_PACKET_RESPONSE_RECEIPT_MUNPA_ARENA>(_PACKET_REQUEST_RECEIPT_MUNPA_ARENA{});
        setTime(19, 31);
        press("buttonEnter");
        playUntil([this] { return isIn(id); }, "He cannot enter it", 60);
    }
    /// Sets the service's clock, and waits until the client has received it.
    void setTime(int hour, int minute)
    {
        service.setNow(service.now().date() + TimeSpan::minutes(hour * 60 + minute));
        run(7);
    }

    /// Returns the highest level of the creatures in the zone.
    int32_t levelOfMaster()
    {
        int32_t level = 0;
        for (const auto* place : service.tables.Query("nZone_Number = {0}", service.tables.mTablePosition, id))
            if (const auto* const creature = service.tables.mTableCreature.Find(place->npcID1))
                level = std::max(level, creature->dwLevel_Max);
        return level;
    }

    // ---- Contents of the zone
    std::map<int32_t, std::string> unreached; // names of unreachable creatures, by sequence id
    std::set<int32_t> reached;
    Vec3 arrival;

    bool canWalkTo(const _VECTOR3& place) const
    {
        const auto ground = Physics::ray({{place.x, 1000, place.z}, {0, -1, 0}}, 2000, 1);
        const auto there = ground ? Navigation::nearest(ground->point, 0.9f) : std::nullopt;
        return there && Navigation::path(arrival, *there).status == WalkPath::Complete;
    }
    /// Checks the paths to the home positions of living creatures in the zone. Call it repeatedly, because creatures can spawn
    /// later, and paths can open.
    void look()
    {
        for (const auto& [sequence, creature] : player.zone().creatures) {
            if (!creature.isAlive() || reached.contains(sequence)) continue;
            if (canWalkTo(creature.home)) {
                reached.insert(sequence);
                unreached.erase(sequence);
            } else {
                unreached[sequence] = nameOf(creature.row->dwID);
                if (creature.place)
                    unreached[sequence] += " of row " + std::to_string(creature.place->dwID) + " of tb_mobile_position";
            }
        }
    }
    /// Travels to the destinations on the map, and returns from other zones.
    void walkEverywhere()
    {
        using enum UIMapLocal::AreaDataType;
        Pilot::openWindow("Map");
        const auto areas = window<InterMap>(NGType::Map)->uiMapLocal->GetAreaDataList(id);
        for (const auto& area : areas) {
            const auto& at = player.record.Pos;
            const auto isThere = [&] {
                if (area.type == Warp) return isIn(area.id);
                return std::hypot(at.vPos.x - area.listPos[0].x, at.vPos.z - area.listPos[0].z) < 3;
            };
            travel(id, area.type, area.id);
            playUntil(isThere, "\"Go there\" does not lead to " + area.name, 150);
            if (area.type != Warp) continue;
            Pilot::goTo(id);
            playUntil([this] { return isIn(id); }, "No way back from " + area.name, 60);
        }
    }
};

TEST_P(EveryZoneTest, CanBePlayed)
{
    reach(std::max({zone.dwLevelMin, isForGuilds ? guilds : 1, zone.dwZoneType == ZONETYPE_ARENA_3VS3 ? 15 : 1,
                    server::Tower::isFloor(zone) ? levelOfMaster() : 1}));
    if (isForGuilds) found({});
    if (zone.dwZoneType == ZONETYPE_MUNPA_TOWN) server::Manors::of(service).build(service, guild());
    comeBack();
    switch (zone.dwZoneType) {
    case ZONETYPE_ARENA_3VS3: fightMei(); break;
    case ZONETYPE_MUNPA_BATTLE: goToWar(); break;
    case ZONETYPE_MUNPA_DUNGEON: setTime(14, 1); [[fallthrough]];
    default:
        if (!isIn(id)) enter(zone);
    }
    run(0.5); // until the character is at its entry position
    arrival = entities->_MyChar->entityGO->worldPosition();
    look();
    const auto fightThrough = [&] { return fight(zone, [this] { look(); }); };
    switch (zone.dwZoneType) {
    case ZONETYPE_FIELD:
    case ZONETYPE_MUNPA_TOWN: walkEverywhere(); break;
    case ZONETYPE_COLLECT_DUNGEON: // without an end
    case ZONETYPE_ELITE_DUNGEON:
    case ZONETYPE_VIP_DUNGEON:
    case ZONETYPE_QUEST_DUNGEON: break;
    case ZONETYPE_ARENA: // the opponent may win
    case ZONETYPE_ARENA_3VS3: fightThrough(); break;
    case ZONETYPE_SKULL_DUNGEON:
        fightThrough();
        EXPECT_FALSE(server::GiantsGrave::of(service, id).ranking(false).empty()) << "the giant cannot be damaged";
        break;
    default: EXPECT_TRUE(fightThrough()) << "cannot be won";
    }
    for (const auto& [sequence, who] : unreached) ADD_FAILURE() << "Unreachable: " << who;
    if (zone.dwZoneType != ZONETYPE_FIELD) leave(zone);
}
INSTANTIATE_TEST_SUITE_P(All, EveryZoneTest, testing::ValuesIn(numbersOf("tb_mobile_zone")),
                         testing::PrintToStringParamName());
