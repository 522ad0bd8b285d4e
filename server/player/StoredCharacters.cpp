#include "server/player/StoredCharacters.h"

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/protocol/Constants.h"
#include "player/Dates.h"
#include "server/accounts/AccessControl.h"
#include "server/features/arena/Arenas.h"
#include "server/features/arena/SingleArena.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/growth/Books.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/growth/Treasures.h"
#include "server/features/guild/Guilds.h"
#include "server/features/ranking/Rankings.h"
#include "server/features/shop/Exchange.h"
#include "server/GameService.h"
#include "server/player/Migration.h"
#include "server/player/RemovedContent.h"
#include "server/SharedState.h"
#include "server/storage/Digest.h"
#include "server/storage/SavedData.h"
#include "server/world/Dungeons.h"

#include <algorithm>
#include <chrono>

namespace server
{
namespace
{
std::string partOf(uint32_t id) { return "players " + std::to_string(id); }
std::string entryOf(uint32_t id) { return "entries " + std::to_string(id); }

int64_t secondsOf(DateTime time) { return std::llround(time.toUnix()); }

uint64_t digestOf(const Player& player)
{
    return Digest().add(player).add(player.record).add(secondsOf(lastSeenUtc(player))).value();
}

/// Ends expired buffs and titles of an offline player, whose abilities count in rankings and arena fights.
void endStrength(Player& away)
{
    const DateTime today = away.service.now(), now = std::min(today, away.service.unshiftedNow());
    if (now == today) away.endTitles(); // not after a temporary /time command
    bool isWeaker = away.abilitiesUntil <= now;
    for (_AURA_DATA& aura : away.record.AuraData) {
        if (aura.DateTime.nDate == 0 || GetDateTime(aura.DateTime) > now) continue;
        Dungeons(away).auraChanged(std::exchange(aura, {}).nAuraID);
        isWeaker = true;
    }
    if (isWeaker) away.updateAbilities();
}

/// Adapts a character to the current game tables.
void adaptToTables(Player& player)
{
    player.addMissingTitles();
    addMissingMonsters(player);
    addMissingTreasures(player);
    addMissingSets(player);
    dropRemovedContent(player);
}
} // namespace

StoredCharacters::StoredCharacters(GameService& service, SavedData& saved) : service_(service), saved_(saved) {}
StoredCharacters::~StoredCharacters() = default;

// ---- Start

void StoredCharacters::open(const Json& saved)
{
    // Earlier versions had no directory, and adapted all characters to the same edition.
    constexpr int32_t lastWithoutDirectory = 7;
    const Edition earlier{.version = std::min(static_cast<int32_t>(saved["version"].toInt()), lastWithoutDirectory),
                          .tables = Edition::digestOfTables(saved["edition"].toText())};
    saved_.readEntries([&](uint32_t id, std::string_view entry) {
        Character character{.id = id, .edition = earlier};
        if (entry.empty() || !character.unpack(entry)) {
            const auto describe = [&] {
                const Json part = saved_.read(partOf(id)).value();
                const auto player = read(part);
                if (part.has("version")) character.edition.version = static_cast<int32_t>(part["version"].toInt());
                character.account = player->account;
                character.player = player.get();
                character.update();
                character.updateValues();
                character.player = nullptr;
            };
            if (Guard(("the character " + std::to_string(id)).c_str(), describe))
                changed_.insert(id);
            else
                character.isPerson = character.isDamaged = true; // nameless: others may refer to its id
        }
        directory.add(std::move(character));
    });
    openEarlierTables();
}

void StoredCharacters::start(const Json& saved)
{
    for (const Json& entry : saved["players"].items()) { // a document of earlier versions
        auto player = read(entry);
        Character& character = directory.add({.id = player->record.dwPlayerID,
                                              .account = player->account,
                                              .edition = {.version = static_cast<int32_t>(saved["version"].toInt())}});
        add(character, std::move(player));
    }
    for (const auto& [id, character] : directory.all())
        if (character.edition != present) outdated_.push_back(id);
    outdatedAtStart_ = outdated_.size();
    if (outdated_.empty()) return;
    const std::set<uint32_t> ranked = rankedCharacters(service_); // these first: everybody can see them
    std::ranges::stable_partition(outdated_, [&](uint32_t id) { return ranked.contains(id); });
}

/// Opens the game tables to which some characters are still adapted. Deletes those that no character needs.
void StoredCharacters::openEarlierTables()
{
    std::set<uint64_t> needed;
    for (const auto& [id, character] : directory.all()) needed.insert(character.edition.tables);
    needed.erase(present.tables);
    std::vector<std::filesystem::path> unneeded;
    for (const auto& file : std::filesystem::directory_iterator(service_.options.data)) {
        const std::optional<uint64_t> tables = EarlierTables::digestIn(file.path());
        if (!tables) continue;
        if (needed.contains(*tables))
            Guard("earlier game tables",
                  [&] { earlierTables_[*tables] = std::make_unique<EarlierTables>(file.path(), service_.tables); });
        else
            unneeded.push_back(file.path());
    }
    for (const auto& file : unneeded) std::filesystem::remove(file);
}

// ---- Loading

Player* StoredCharacters::player(uint32_t id)
{
    Player* player = loaded(id);
    if (!player) {
        Character* const character = directory.find(id);
        if (!character) return nullptr;
        player = &load(*character);
    }
    player->usedAt = Time::real();
    return player;
}

Player* StoredCharacters::loaded(uint32_t id) const
{
    const auto found = players_.find(id);
    return found == players_.end() ? nullptr : found->second.get();
}

std::unique_ptr<Player> StoredCharacters::read(const Json& saved) const
{
    auto player = std::make_unique<Player>(service_, static_cast<int32_t>(saved["account"].toInt()));
    fromJson(saved, *player);
    // Migration: earlier versions saved local time, the first ones none at all.
    const bool isUtc = saved.has("lastSeenUtc");
    if (isUtc || saved.has("lastSeen")) {
        const DateTime lastSeen = DateTime::fromUnix(saved[isUtc ? "lastSeenUtc" : "lastSeen"].toDouble());
        player->leftAt = realTimeOf(isUtc ? lastSeen : lastSeen.toUniversal());
    }
    unpackRecord(saved["record"].bytes(), player->record);
    return player;
}

Player& StoredCharacters::add(std::unique_ptr<Player> player)
{
    const uint32_t id = player->record.dwPlayerID;
    Character& character = directory.add({.id = id, .account = player->account, .edition = present});
    Player& added = *(players_[id] = std::move(player));
    character.player = &added;
    directory.update(character);
    added.usedAt = Time::real();
    return added;
}

/// Adds a character that was read from the saved data, and adapts it. If that fails, throws and changes nothing.
Player& StoredCharacters::add(Character& character, std::unique_ptr<Player> player)
{
    SharedState& shared = *service_.sharedState;
    const bool isOutdated = character.edition != present || mayMissContent(*player);
    const auto lost = isOutdated ? shared.lostThings : std::vector<LostThing>();
    const auto offers = isOutdated ? shared.exchange.offers : std::vector<Offer>();
    Player& added = *(players_[character.id] = std::move(player));
    character.player = &added;
    try {
        adapt(character);
    } catch (...) {
        if (isOutdated) {
            shared.lostThings = lost;
            shared.exchange.offers = offers;
        }
        character.player = nullptr;
        players_.erase(character.id);
        throw;
    }
    directory.update(character);
    return added;
}

/// Loads a character. Throws Refusal if it is damaged, or if the disk does not answer.
Player& StoredCharacters::load(Character& character)
{
    std::string problem;
    try {
        if (const std::optional<Json> saved = saved_.read(partOf(character.id))) {
            Player& player = add(character, read(*saved));
            character.isDamaged = false;
            return player;
        }
    } catch (const Refusal& refusal) { // has no text, only a code for clients
        problem = "it does not fit the game tables, code " + std::to_string(refusal.code);
    } catch (const std::exception& error) {
        problem = error.what();
    }
    if (!problem.empty()) reportDamage(character, problem);
    throw Refusal{common::DATABASE_ERROR};
}

/// As load(), but returns false on failure, which load() has reported.
bool StoredCharacters::tryToLoad(Character& character)
{
    try {
        load(character);
        return true;
    } catch (const Refusal&) {
        return false;
    }
}

/// Adapts a loaded character to the current tables and version, and to what has happened in its absence.
void StoredCharacters::adapt(Character& character)
{
    Player& player = *character.player;
    const bool isOutdated = character.edition != present;
    character.writeBlocked();
    migrate(player, character.edition.version);
    player.defendItself();
    if (isOutdated || mayMissContent(player)) adaptToTables(player);
    if (player.isInDungeon()) player.returnToField(); // its instance has ended
    readGuild(player);
    if (isOutdated) {
        const auto earlier = earlierTables_.find(character.edition.tables);
        if (earlier != earlierTables_.end()) earlier->second->leaveRemovedSteps(player);
    }
    player.updateAbilities();
    SingleArena(service_).readRank(player);
    TeamArena::of(service_).readRank(player);
    if (isOutdated) character.name = {}; // its forms depend on libraries that may have changed
    character.edition = present;
}

// ---- Background

void StoredCharacters::update(bool isNewRound)
{
    if (isNewRound) {
        next_ = 0;
        reportDamages();
    }
    if (isCrowded() || awaitsSave()) Guard("unused characters", [&] { releaseUnused(); });
    if (!saved_.canRead()) return;
    Guard("outdated characters", [&] { adaptOutdated(); });
    Guard("absent characters", [&] { endExpired(); });
}

/// Adapts the characters that are outdated since the start, evenly within an hour.
void StoredCharacters::adaptOutdated()
{
    using Clock = std::chrono::steady_clock;
    constexpr double longest = 3000, leastPerSecond = 20;
    constexpr std::chrono::milliseconds most{3}; // in one update
    const Clock::time_point begin = Clock::now();
    const double perSecond = std::max(leastPerSecond, static_cast<double>(outdatedAtStart_) / longest),
                 due = perSecond * (Time::real() - service_.start);
    while (!outdated_.empty() && !awaitsSave() && Clock::now() < begin + most) {
        if (static_cast<double>(outdatedAtStart_ - outdated_.size()) >= due) return;
        Character* const character = directory.find(outdated_.front());
        outdated_.pop_front(); // before the character, which may be damaged
        if (!character || character->edition == present) continue;
        if (!tryToLoad(*character)) return;
        unsaved_ += !release(*character);
    }
}

/// Ends expired buffs and titles of absent characters, and deletes those whose deletion is due.
void StoredCharacters::endExpired()
{
    constexpr int atOnce = 500;
    const DateTime today = std::min(service_.now(), service_.unshiftedNow()); // not after a temporary /time command
    for (int i = 0; i < atOnce && !awaitsSave(); ++i) {
        const auto next = directory.all().lower_bound(next_);
        if (next == directory.all().end()) return;
        Character& character = next->second;
        next_ = next->first + 1; // before the character, which may be damaged
        if (character.isOnline() || character.isDamaged || (!character.player && character.due > today)) continue;
        const bool wasLoaded = character.player;
        if (!wasLoaded && !tryToLoad(character)) return;
        Player& player = *character.player;
        endStrength(player);
        if (player.record.eState == eSTATE::STATE_UNREGIST && player.deletion < today) {
            service_.accessControl->auditLog.add(player, "deleted");
            return service_.removePlayer(character.id); // takes long enough for one update
        }
        if (wasLoaded) continue;
        unsaved_ += !release(character);
        return;
    }
}

/// Releases a loaded character unless it has to be saved first.
bool StoredCharacters::release(Character& character)
{
    Player& player = *character.player;
    for (const eZONETYPE arena : {eZONETYPE::ZONETYPE_ARENA, eZONETYPE::ZONETYPE_ARENA_3VS3})
        if (findArenaRecord(player.record, arena)) arenaRecord(player, arena); // with the current battle power
    if (!saved_.isReady() || !saved_.isSaved(partOf(character.id), digestOf(player))) return false;
    directory.update(character);
    character.updateValues();
    character.player = nullptr;
    changed_.insert(character.id);
    players_.erase(character.id);
    return true;
}

/// Whether the memory contains many characters that are not online, as after a flood of requests about others.
bool StoredCharacters::isCrowded() const
{
    constexpr size_t most = 300;
    return players_.size() > service_.online().size() + most;
}

/// Whether update() has to wait for a save before it changes more characters.
bool StoredCharacters::awaitsSave() const { return unsaved_ >= mostUnsaved || changed_.size() >= mostChanged; }

bool StoredCharacters::needsSave() const { return (awaitsSave() || isCrowded()) && !saved_.hasFailed(); }

void StoredCharacters::releaseUnused()
{
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::milliseconds most{5}; // the game loop waits
    const Clock::time_point begin = Clock::now();
    if (!saved_.isReady()) return;
    const double timeout = isCrowded() ? 5 : 600;
    std::vector<uint32_t> unused;
    for (const auto& [id, player] : players_)
        if (player->isUnused(timeout)) unused.push_back(id);
    std::ranges::rotate(unused, std::ranges::upper_bound(unused, lastReleased_)); // continues where it has stopped
    unsaved_ = 0;
    for (const uint32_t id : unused) {
        if (Clock::now() > begin + most) break;
        lastReleased_ = id;
        unsaved_ += !release(*directory.find(id));
    }
    std::erase_if(changed_, [this](uint32_t id) {
        const Character* const character = directory.find(id);
        return !character || saved_.isSaved(entryOf(id), Digest().add(character->pack()).value());
    });
}

/// Reports the damages that the background check of the file has found.
void StoredCharacters::reportDamages()
{
    for (const auto& [part, problem] : saved_.takeDamages()) {
        const auto isDamaged = [&part = part](const auto& entry) { return partOf(entry.first) == part; };
        const auto found = std::ranges::find_if(directory.all(), isDamaged);
        if (found == directory.all().end())
            Log::warning("The saved data is damaged: " + problem + ". Restore a backup of the whole folder soon.");
        else if (!found->second.player) // else the next save repairs it
            reportDamage(found->second, problem);
    }
}

/// Tells the host that a character cannot be loaded.
void StoredCharacters::reportDamage(Character& character, const std::string& problem)
{
    if (std::exchange(character.isDamaged, true)) return;
    Log::warning("The character " + nameForLog(character) + " cannot be loaded: " + problem +
                 ". To restore it from a backup, use ./host --remove, then ./host --restore.");
}

// ---- Changes

void StoredCharacters::remove(uint32_t id)
{
    removed_.push_back(id);
    directory.remove(id);
    players_.erase(id);
}

void StoredCharacters::renameBlocked(const std::string& before, const std::string& after)
{
    for (auto& [id, character] : directory.all()) {
        directory.update(character);
        auto& names = character.blocked;
        if (std::ranges::find(names, before) == names.end()) continue;
        const bool isBlockedTwice = std::ranges::find(names, after) != names.end();
        std::ranges::replace(names, before, isBlockedTwice ? "" : after);
        if (character.player)
            character.writeBlocked();
        else
            updateLater(character);
    }
}

/// Lets endExpired() load the character and save its changes.
void StoredCharacters::updateLater(Character& character)
{
    character.due = {};
    changed_.insert(character.id);
}

void StoredCharacters::updateAccount(int32_t account)
{
    for (Character* const character : directory.ofAccount(account)) {
        if (character->player)
            character->player->updateAbilities();
        else
            updateLater(*character);
    }
}

void StoredCharacters::save(Snapshot& snapshot)
{
    for (const uint32_t id : removed_)
        for (const std::string& part : {partOf(id), entryOf(id)}) snapshot.remove(part);
    const auto addEntry = [&](const Character& character) {
        const std::string entry = character.pack();
        snapshot.add(
            entryOf(character.id), [digest = Digest().add(entry).value()] { return digest; },
            [entry] { return Json::Bytes(entry.begin(), entry.end()); });
    };
    for (const auto& [id, player] : players_) {
        snapshot.add(
            partOf(id), [&player = *player] { return digestOf(player); },
            [&player = *player] {
                Json all = toJson(player);
                all.set("version", dataVersion);
                all.set("account", player.account);
                all.set("lastSeenUtc", secondsOf(lastSeenUtc(player)));
                all.set("record", packRecord(player.record));
                return all;
            });
        Character& character = *directory.find(id);
        directory.update(character);
        if (player->connection)
            character.due = {}; // updates the rest soon after a crash
        else
            character.updateValues();
        addEntry(character);
    }
    for (const uint32_t id : changed_)
        if (const Character* const character = directory.find(id); character && !character->player)
            addEntry(*character);
}
} // namespace server
