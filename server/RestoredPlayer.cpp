// Restores one character from a copy of the data, while the service runs.

#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/accounts/Names.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/guild/Guilds.h"
#include "server/GameService.h"
#include "server/player/RemovedContent.h"
#include "server/player/StoredCharacters.h"
#include "server/SharedState.h"
#include "server/storage/SavedData.h"

#include <algorithm>

namespace server
{
Player& GameService::restorePlayer(const std::string& nickname, const std::filesystem::path& folder)
{
    SavedData data(folder);
    const Json saved = data.take();
    Json found;
    data.readEntries([&](uint32_t id, std::string_view entry) {
        Character character;
        if (!entry.empty() && character.unpack(entry) && character.name == nickname && character.isPerson)
            found = data.read("players " + std::to_string(id)).value();
    });
    if (found.isNull()) throw std::runtime_error("The backup has no character " + nickname + ".");
    if (isNameTaken(*this, nickname))
        throw std::runtime_error("There is a character " + nickname + " already, or one with a similar name.");

    // Find the account by its sign-ins. The name may have a new sign-in since, and the account another id.
    NamedSignIns names;
    fromJson(saved["named"], names);
    std::vector<Accounts::SignIn> ways, forgotten;
    fromJson(saved["signIns"], ways);
    std::erase_if(ways, [&](const Accounts::SignIn& way) { return way.account != found["account"].toInt(); });
    for (Accounts::SignIn& way : ways) {
        const NamedSignIns::Named* const his = way.type == NamedSignIns::type ? names.find(way.name) : nullptr;
        if (!his) continue;
        const NamedSignIns::Named& own = named->withName(his->name);
        way.name = own.account;
        if (own.proof != his->proof) forgotten.push_back(way);
    }
    // NamedSignIns::forget() has ended the others, which may belong to somebody who knew the old pass phrase.
    if (!forgotten.empty()) ways = forgotten;
    int32_t account = 0;
    for (const Accounts::SignIn& way : ways)
        if (account == 0) account = accounts->find(way.type, way.name);
    if (account != 0 && std::ssize(characters(account)) >= placesForCharacters)
        throw std::runtime_error("The account has no free slot for another character.");
    if (account == 0) account = accounts->add();
    for (const Accounts::SignIn& way : ways)
        if (accounts->find(way.type, way.name) == 0) accounts->link(account, way.type, way.name);

    found.set("account", account);
    const uint32_t id = ++lastPlayer_;
    auto restored = characters_->read(found);
    const uint32_t before = std::exchange(restored->record.dwPlayerID, id);
    Player& player = characters_->add(std::move(restored));
    player.deletion = {};
    player.record.eState = eSTATE::STATE_NORMAL;
    player.record.SajeData = {};
    for (MailData& mail : player.mails) mail.playerid = id;
    std::vector<LostThing> lost;
    fromJson(saved["lostThings"], lost);
    for (LostThing& thing : lost)
        if (std::exchange(thing.owner, id) == before) sharedState->lostThings.push_back(thing);
    Exchange exchange;
    fromJson(saved["exchange"], exchange);
    for (Offer& offer : exchange.offers) {
        if (std::exchange(offer.seller, id) != before) continue;
        offer.id = ++sharedState->exchange.lastOffer;
        sharedState->exchange.offers.push_back(offer);
    }
    Arenas arenas;
    fromJson(saved["arenas"], arenas);
    for (ArenaLogLeagueData& fight : arenas.teamMatches) // the latest match determines the player's season
        if (std::cmp_equal(std::exchange(fight.playerid, id), before)) sharedState->arenas.teamMatches.push_back(fight);
    for (_ARENA_DATA& arena : player.record.ArenaData)
        if (arena.nArenaType == +eZONETYPE::ZONETYPE_ARENA) { // another player has this rank now
            arena.nRanking = 0;
            arena.fArenaGrade = 0;
        }
    dropRemovedContent(player);
    readGuild(player);
    player.updateAbilities();
    TeamArena::of(*this).rank();
    return player;
}
} // namespace server
