/*
 * Keeps the manors of guilds, with one Manors for each running service. build() founds a manor,
 * enter() counts a visit and returns the dungeon number that all its visitors share, and update()
 * drops manors without a guild, changes keepers and sends out those who do not belong. Changes
 * that members should see go through showManor(), which reads the guild anew for each of them.
 */
#include "server/Manors.h"

#include "features/guild/ManorKeepers.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "server/Answer.h"
#include "server/Guilds.h"

#include <map>

namespace server
{
namespace
{
// All manors have this zone id. Only the dungeon number tells one from another, so both are
// compared.
constexpr int32_t manorZone = 1001;

// The key is the service's address. forget() has to remove it, or a later service at the same
// address would find the old manors.
std::map<const GameService*, Manors>& all()
{
    static std::map<const GameService*, Manors> manors;
    return manors;
}

const _TABLE_AGIT_ADMIN* keeper(GameService& service, int32_t id) { return service.tables.mTableAgitAdmin.Find(id); }

/// Those who are booked, as far as the guild can pay for them.
void changeKeepers(GameService& service, Manor& manor, Guild& guild)
{
    for (size_t i = 0; i < manor.booked.size(); ++i) {
        const auto* const row = keeper(service, manor.booked[i]);
        if (!row) continue;
        // Paid in order while the gold lasts: with 100 gold and prices of 60, 50 and 30, the first
        // and third come, 10 gold is left, and the second place gets the row's dwResetAdminID.
        const bool canPay = guild.gold >= row->dwConsumeValue;
        if (canPay) guild.gold -= row->dwConsumeValue;
        manor.keepers[i] = canPay ? row->dwID : row->dwResetAdminID;
    }
    showManor(service, manor);
}
} // namespace

// ---- One manor

Manor& Manor::of(const Player& player)
{
    Manor* const manor = Manors::of(player.service).find(Membership::ofMember(player).guild.id);
    if (!manor) throw Refusal{ErrorCode::ERROR_MUNPA_AGIT_NOT_EXIT};
    return *manor;
}

_MUNPA_AGIT_DATA Manor::record(const GameService& service) const
{
    // visitsToday is only reset by the next visit, so a count from an earlier day is reported as
    // 0.
    _MUNPA_AGIT_DATA record{.nMunpaID = guild,
                            .nLevel = level,
                            .nExp = exp,
                            .nOpen = isClosed,
                            .nAlly = isClosedToPartners,
                            .nVisitor_Now = static_cast<int32_t>(guests(service).size()),
                            .nVisitor_Today = day == service.now().date() ? visitsToday : 0,
                            .nVisitor_Total = visits,
                            .nQuestNpcID = keepers[0],
                            .nFoodNpcID = keepers[1],
                            .nPotionNpcID = keepers[2],
                            .nBellLevel = bell};
    if (fireEnds > service.now()) {
        record.nFirePlace = fire;
        SetDateTime(record.FireDateTime, fireEnds);
    }
    return record;
}

std::vector<Player*> Manor::guests(const GameService& service) const
{
    std::vector<Player*> guests = service.playing();
    std::erase_if(guests, [this](const Player* player) {
        return player->record.Pos.nZone != manorZone || player->ownDungeon != zoneNumber;
    });
    return guests;
}

void Manor::addExperience(const GameService& service, int32_t amount)
{
    exp += amount;
    showManor(service, *this);
}

void showManor(const GameService& service, const Manor& manor)
{
    if (const Guild* const guild = Guilds::of(service).find(manor.guild))
        for (const Guild::Member& member : guild->members)
            if (Player* const player = service.player(member.player)) readGuild(*player);
}

// ---- All of them

Manors& Manors::of(const GameService& service) { return all()[&service]; }
void Manors::forget(const GameService& service) { all().erase(&service); }

Manor* Manors::find(uint32_t guild)
{
    const auto found = std::ranges::find(manors, guild, &Manor::guild);
    return found == manors.end() ? nullptr : &*found;
}

Manor& Manors::build(GameService& service, const Guild& guild)
{
    // Expects a guild without a manor, as find() would go on returning the earlier one. Growing
    // the vector can move the others, so pointers to them do not last beyond this.
    Manor& manor = manors.emplace_back(Manor{.guild = guild.id});
    // The row of the first keeper sets the time for all three.
    if (const auto* const first = keeper(service, manor.keepers[0]))
        manor.nextKeepers = nextKeeperChange(*first, service.now());
    showManor(service, manor);
    return manor;
}

int32_t Manors::enter(const Player& player)
{
    Manor& manor = Manor::of(player);
    const DateTime today = player.service.now().date();
    // After 5 visits yesterday, the first one today makes visitsToday 1 and visits 6.
    if (manor.day != today) manor.visitsToday = 0;
    manor.day = today;
    ++manor.visitsToday;
    ++manor.visits;
    // 0 means no number yet. The first visitor gets a new one, and later ones join him there.
    if (manor.zoneNumber == 0) manor.zoneNumber = player.service.newDungeon();
    return manor.zoneNumber;
}

void Manors::update(GameService& service)
{
    auto& manors = of(service).manors;
    // Must come first: the loop below dereferences the guild of each manor that is left.
    std::erase_if(manors, [&](const Manor& manor) { return !Guilds::of(service).find(manor.guild); });
    for (Manor& manor : manors) {
        const auto* const first = keeper(service, manor.keepers[0]);
        if (!first || service.now() < manor.nextKeepers) continue;
        // Counted from now rather than from the missed time, so a service that was off for weeks
        // charges the guild once.
        manor.nextKeepers = nextKeeperChange(*first, service.now());
        changeKeepers(service, manor, *Guilds::of(service).find(manor.guild));
    }
    for (Player* const player : service.playing()) {
        if (player->record.Pos.nZone != manorZone || !player->isInZone) continue;
        // By the guild in the player's record: null when it has no manor, and a different number
        // when he stands in another guild's.
        const Manor* const own = of(service).find(player->record.AgitData.nMunpaID);
        if (!own || own->zoneNumber != player->ownDungeon) player->send(_PACKET_BROADCAST_AGIT_EXIT());
    }
}
} // namespace server
