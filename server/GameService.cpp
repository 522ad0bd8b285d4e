/*
 * Runs the game from its start to its end: opens the tables, loads what was saved, advances
 * everything with each update and saves at intervals. The tables come first, because characters
 * are loaded against them. load and snapshot are counterparts and have to use the same keys. A
 * character can exist in the directory without a Player in memory, so code that reaches players
 * through their characters has to expect null. Zones are made when first asked for, and dungeon
 * instances are deleted once nobody uses them.
 */
#include "server/GameService.h"

#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Guard.h"
#include "engine/Gzip.h"
#include "engine/Random.h"
#include "engine/Sha256.h"
#include "engine/Time.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/packets/System.h"
#include "server/accounts/AccessControl.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"
#include "server/features/arena/SingleArena.h"
#include "server/features/arena/TeamArena.h"
#include "server/features/growth/Books.h"
#include "server/features/growth/MonsterBooks.h"
#include "server/features/growth/Pets.h"
#include "server/features/growth/Treasures.h"
#include "server/features/guild/Manors.h"
#include "server/features/quests/Quests.h"
#include "server/features/shop/Exchange.h"
#include "server/features/shop/Shop.h"
#include "server/player/Abilities.h"
#include "server/player/AppearanceEffects.h"
#include "server/player/RemovedContent.h"
#include "server/player/StoredCharacters.h"
#include "server/SharedState.h"
#include "server/storage/SavedData.h"
#include "server/world/Bosses.h"
#include "server/world/Channels.h"
#include "server/world/Dungeon.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/ContentTables.h"
#include "tables/OtherTables.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <malloc.h>
#include <set>

namespace server
{
namespace
{
constexpr std::array<int32_t, 2> firstPets{5010, 5020}; // a companion and a mount
constexpr std::array<int32_t, 2> firstPotions{10001, 11001};
constexpr double secondsBetweenSaves = 30; // autosave
// Applies only to saves between the regular ones. A regular save does not wait for it.
constexpr double leastBetweenSaves = 0.5;  // while StoredCharacters needs more

/// Sends the first mails to a new character.
void welcome(Player& player)
{
    const std::string rider = "tb_mobile_string_szText60001", storekeeper = "tb_mobile_string_szText60002",
                      lin = "tb_mobile_string_szText60003";
    // Each class has its own weapon, 100 ids apart: class 2 gets 1002 + 200 = 1202.
    const int32_t coupon = 5301, weapon = 1002 + 100 * +player.record.eClass;
    player.sendMail({.itemid = 2, .count = 5000, .titleid = 60011, .nickname = rider});
    player.sendMail({.itemid = 3, .count = 30, .titleid = 60011, .nickname = rider});
    player.sendMail({.itemid = coupon, .count = 1, .titleid = 60012, .nickname = rider});
    player.sendMail({.itemid = weapon, .count = 1, .titleid = 60013, .nickname = storekeeper});
    player.sendMail({.itemid = 10001, .count = 10, .titleid = 60014, .nickname = lin});
    player.sendMail({.itemid = 5005, .count = 2, .titleid = 60019, .nickname = lin});
    player.sendMail({.itemid = 8201, .count = 1, .titleid = 60015, .nickname = rider});
    player.sendMail({.itemid = 8211, .count = 2, .titleid = 60016, .nickname = storekeeper});
}

/// Migration: earlier versions gave an account four characters. Removes these characters if they were never played.
void removeGivenCharacters(GameService& service)
{
    // All conditions have to hold, so a character with one of these names stays if it has ever
    // been played.
    const auto isGiven = [](const Character& character) {
        const auto& names = {"Mei", "Tang", "Old Bao", "Yun"};
        return !character.isPerson && !character.hasPlayed && character.account > 0 &&
               std::ranges::find(names, character.name.view()) != names.end();
    };
    // everybody() returns a list of its own, so removing characters does not disturb the loop.
    for (const Character* character : service.everybody())
        if (isGiven(*character)) service.removePlayer(character->id);
}
} // namespace

// ---- Start and end

GameService::GameService(Options given)
    : options(given), parties(std::make_unique<Parties>(*this)), sharedState(std::make_unique<SharedState>()),
      named(std::make_unique<NamedSignIns>()), accessControl(std::make_unique<AccessControl>()),
      accounts(std::make_unique<Accounts>(*this)), terrain(std::make_unique<Terrain>(*this)),
      saved_(std::make_unique<SavedData>(options.data)), characters_(std::make_unique<StoredCharacters>(*this, *saved_))
{
    // Only `options` gets the default folder. `given.patch` stays empty, which tells openTables
    // below that no patch was supplied and the tables have to be built.
    if (given.patch.empty()) options.patch = given.data / "patch";
    // Comes before openTables, which then unpacks Table.db.gz from this folder instead of building
    // the tables.
    if (options.packsContent) packContent(App::contentPath(), options.patch);
    openTables(given.patch.empty() && !options.packsContent);
    const OtherTables own(tables);
    // This check stands outside the try block, so the service does not start without the zone.
    // addPlayer sends every new character there.
    if (!canBeEntered(tables, firstZone))
        throw std::runtime_error("The game needs the zone " + std::to_string(firstZone) +
                                 ", and a row of tb_mobile_regen that leads into it.");
    try {
        // Null means that nothing has been saved yet, and load is skipped. If loading or one of
        // the steps after it throws, the data is refused, but the constructor still finishes.
        if (const Json saved = saved_->take(); !saved.isNull()) load(saved);
        SingleArena(*this).invite();
        Guilds::of(*this).begin(*this);
        removeGivenCharacters(*this);
        TeamArena::of(*this).rank();
    } catch (const Refusal& refusal) {
        // A Refusal has no text, only a code for clients.
        const std::string code = std::to_string(refusal.code);
        saved_->refuse(std::runtime_error("a character does not fit the game tables, code " + code));
    } catch (const std::exception& error) {
        saved_->refuse(error);
    }
    if (accounts->has(1)) { // before players connect
        // Writes down at once what loading and the migrations have changed, instead of leaving it
        // to the first regular save.
        saved_->save(snapshot(), false);
        characters_->releaseUnused();
        saved_->checkMeanwhile();
    }
    malloc_trim(0); // frees the memory of migrations, which is as much as all the rest
    nextSave_ = Time::real() + secondsBetweenSaves;
}

GameService::~GameService()
{
    const OtherTables own(tables);
    // Saving comes first, as the snapshot still reads the shop's orders and the open tables, which
    // are closed below. The Guard keeps a failed save from skipping the rest.
    Guard("saving the players", [&] { saveAtEnd(); });
    ShopBooks::close(*this);
    TeamArena::forget(*this);
    tables.Close();
}

/// Opens the game tables, which clients download as well. `make`: builds them from the content first.
void GameService::openTables(bool make)
{
    const auto packed = options.patch / "Table.db.gz", database = options.data / "Table.db";
    create_directories(options.data);
    // The tables of the last start are kept under a name made from their digest. If the new ones
    // turn out to have the same digest, the end of this method removes that copy again.
    if (exists(database))
        rename(database, EarlierTables::fileIn(options.data, Edition::digestOfTables(sha256(readFile(database)))));
    // Either way both files are there afterwards: the database that the service opens, and the
    // packed one for clients. Building goes from the database to the packed file, and unpacking
    // the other way.
    if (make) {
        makeTables(App::contentPath() / "tables", database, options.data / "texts.txt");
        SafeFile file(packed);
        file.write(gzip(readFile(database)));
        file.commit();
    } else {
        SafeFile file(database);
        file.write(gunzip(readFile(packed), largestTables));
        file.commit();
    }
    tables.Open(database, {"tb_mobile_quest"});
    // On Linux this path leads to the running program. Its size and modification time go into the
    // digest, so a replaced program is noticed without reading its contents.
    const std::filesystem::path program = "/proc/self/exe";
    // The hash of the whole database. load compares it with the saved one and ends all sessions if
    // they differ.
    edition_ = sha256(readFile(database));
    characters_->present = {
        .version = dataVersion,
        .tables = Edition::digestOfTables(edition_),
        .program = Digest().add(file_size(program)).add(last_write_time(program).time_since_epoch().count()).value()};
    remove(EarlierTables::fileIn(options.data, characters_->present.tables)); // the tables have not changed
}

void GameService::load(const Json& saved)
{
    // Has to come first: resumeClock goes through everybody(), and for that the directory must be
    // filled.
    characters_->open(saved);
    resumeClock(saved);
    fromJson(saved["named"], *named);
    fromJson(saved["keptOut"], accessControl->bans);
    fromJson(saved["visits"], accessControl->visits);
    accessControl->keepsStrangersOut = saved["keepsStrangersOut"].toBool();
    accessControl->shortenAddresses();
    accessControl->forgetAddresses();
    // These fields stand at the top level of the saved data and not under a key of their own, just
    // as snapshot writes them.
    fromJson(saved, *sharedState);
    fromJson(saved["exchange"], Exchange::of(*this));
    fromJson(saved["manors"], Manors::of(*this).manors);
    fromJson(saved["orders"], ShopBooks::of(*this).orders);
    characters_->start(saved);
    // The directory is sorted by id, so its last entry has the highest one.
    if (!characters_->directory.all().empty()) lastPlayer_ = characters_->directory.all().rbegin()->first;
    accounts->load(saved);
    // Clients would show the old prices. Earlier versions have appended the build to the hash.
    if (!saved["edition"].toText().starts_with(edition_)) accounts->endSessions();
    // Migration: earlier versions did not save lastPlayer. Guilds, mails or friends may still refer to higher ids.
    constexpr uint32_t farBeyond = 1'000'000;
    // If the highest id left is 5,200, the counter becomes 1,005,200 and the next new character
    // gets 1,005,201, well beyond ids that old references may still contain.
    lastPlayer_ =
        saved.has("lastPlayer") ? static_cast<uint32_t>(saved["lastPlayer"].toInt()) : lastPlayer_ + farBeyond;
}

/// Restores the clock's saved offset from UTC. Moves this offset towards that of the device's time zone, as if the service had
/// kept running without players.
void GameService::resumeClock(const Json& saved)
{
    if (!saved.has("clock")) return; // earlier versions used the device's clock
    double lastUse = saved["clock"]["savedAt"].toDouble();
    // The clock's last use is the time of the save or the last time anybody was seen, whichever is
    // later. The offset is moved on from there.
    for (const Character* character : everybody()) lastUse = std::max(lastUse, lastSeenUtc(*character).toUnix());
    clock_.resume(TimeSpan::seconds(saved["clock"]["offset"].toDouble()), DateTime::fromUnix(lastUse));
}

void GameService::save(bool waitForDisk) { saved_->save(snapshot(), waitForDisk, SavedData::usualTimeout); }

void GameService::saveAtEnd(std::chrono::seconds timeout) { saved_->save(snapshot(), true, timeout); }

// Also true if the saved data was refused at the start, even though no write has failed since.
bool GameService::hasFailedToSave() const { return saved_->hasFailed() || saved_->hasRefused(); }

/// Returns all data to save.
Snapshot GameService::snapshot() const
{
    // Whatever is added here needs its counterpart in load, under the same key, or it is lost at
    // the next start.
    Snapshot snapshot;
    forEachField(*sharedState, snapshot);
    const int64_t offset = std::llround(clock_.offset().totalSeconds());
    // The digest covers the offset alone. With `savedAt` in it, the clock would look changed in
    // every snapshot, though only time has passed.
    snapshot.add(
        "clock", [offset] { return Digest().add(offset).value(); },
        [offset] {
            return Json::object({{"offset", offset}, {"savedAt", std::llround(Time::utcNow().toUnix())}});
        });
    snapshot("lastPlayer", lastPlayer_);
    snapshot("edition", edition_);
    snapshot("named", *named);
    snapshot("keptOut", accessControl->bans);
    snapshot("visits", accessControl->visits);
    snapshot("keepsStrangersOut", accessControl->keepsStrangersOut);
    snapshot("exchange", Exchange::of(*this));
    snapshot("manors", Manors::of(*this).manors);
    snapshot("orders", ShopBooks::of(*this).orders);
    accounts->save(snapshot);
    characters_->save(snapshot);
    return snapshot;
}

void GameService::update()
{
    const OtherTables own(tables);
    // The clock is told whether anybody is online, since its offset moves only while there are no
    // players.
    clock_.update(!online().empty());
    // Each part has its own Guard, so that a failure does not stop the others.
    Guard("news of bosses", [&] { tellOfBosses(*this, toldOfBosses_); }); // before they spawn
    // endDungeons, which erases zones, comes after this loop and not inside it, so no zone
    // disappears while the loop runs.
    for (const auto& [id, zone] : zones_) Guard("a zone", [&] { zone->update(); });
    Guard("the navmeshes", [&] { terrain->update(); });
    Guard("the dungeons", [&] { endDungeons(); });
    Guard("the parties", [&] { parties->update(); });
    Guard("the audit log", [&] { accessControl->auditLog.update(); });
    Guard("the team arena", [&] { TeamArena::of(*this).update(); });
    for (Player* player : online())
        Guard("a player", [&] {
            bringPetsBack(*player);
            // Pets come back for everybody online, but the steps below are only for players who
            // are in a zone.
            if (!player->isInZone) return;
            // Expired effects come off before the abilities are looked at, so that a broadcast
            // below no longer counts them as worn.
            endEffects(*player);
            if (player->abilitiesUntil <= now()) player->broadcastAbilityUpdate(true);
        });
    Guard("the shop", [&] { Shop::update(*this); });
    Guard("the quests", [&] { Quests::countSeconds(*this); });
    Guard("the guilds", [&] { sharedState->guilds.update(*this); });
    // There are two reasons to save: the regular interval of 30 seconds, or StoredCharacters
    // asking for it. After a save at 10.0 seconds, such a request at 10.2 waits until 10.5.
    const bool isRegular = Time::real() >= nextSave_;
    characters_->update(isRegular);
    if (isRegular) {
        nextSave_ = Time::real() + secondsBetweenSaves;
        for (Player* player : online()) Guard("a player's quests", [&] { Quests(*player).renew(); });
        accessControl->forgetAddresses();
        accounts->expireSessions();
    } else if (!characters_->needsSave() || Time::real() < lastSave_ + leastBetweenSaves) {
        return;
    }
    // Set even if the save below is put off, so the next attempt also keeps the least distance.
    // `nextSave_` has moved on by now, too.
    lastSave_ = Time::real();
    const bool isReady = saved_->isReady();
    // Comes before the early return, so that players are warned even while no new save can begin.
    tellIfNothingIsSaved();
    if (!isReady) return;
    Guard("unused characters", [&] { characters_->releaseUnused(); });
    // The snapshot is taken here, between two updates, so that all parts of it belong to the same
    // moment.
    Guard("saving the players", [&] { saved_->saveMeanwhile(snapshot()); });
}

/// Warns all players at intervals while saving fails, since their progress may be lost.
void GameService::tellIfNothingIsSaved()
{
    constexpr double betweenWarnings = 120;
    // 16 << 20 bytes are 16 MiB.
    constexpr uintmax_t isFull = 16 << 20; // less free space counts as a full disk
    constexpr int32_t becauseOfDisk = 21100, seeLog = 21101;
    if (!saved_->hasFailed() || Time::real() < nextWarning_) return;
    nextWarning_ = Time::real() + betweenWarnings;
    std::error_code unknown;
    // If the space cannot be found out, the standard library reports the largest possible number.
    // That counts as room, and the notice then points to the log instead of the disk.
    const bool hasRoom = std::filesystem::space(options.data, unknown).available >= isFull;
    for (Player* player : online())
        player->send(_PACKET_BROADCAST_NOTICE{.nMessageID = hasRoom ? seeLog : becauseOfDisk});
}

/// Moves players out of a dungeon a minute after their connection was lost. Deletes dungeon instances without players.
void GameService::endDungeons()
{
    constexpr double timeout = 60;
    std::set<int32_t> inUse;
    // Players who own no dungeon add 0, which does no harm: only numbers above `channels` are
    // looked up below.
    for (const Player* player : online_) inUse.insert(player->ownDungeon);
    std::erase_if(leftInDungeon_, [&](uint32_t id) {
        Player* const player = loaded(id);
        // Whoever is connected again or no longer in memory needs no timeout. If he loses his
        // connection in a dungeon again, leave puts him back into the set.
        if (!player || player->connection) return true;
        if (Time::real() > player->leftAt + timeout && player->isInDungeon()) player->returnToField();
        // Has to happen before the zones are erased below: his dungeon then stays for him as long
        // as he is in the set. He leaves the set when he neither owns a dungeon nor stands in one.
        inUse.insert(player->ownDungeon);
        return player->ownDungeon == 0 && !player->isInDungeon();
    });
    std::erase_if(zones_, [&](const auto& entry) {
        // The second part of a zone's key is a channel or, above `channels`, the number of a
        // dungeon instance. Zones of ordinary channels are never deleted here.
        const int32_t number = entry.first.second;
        return number > channels && !inUse.contains(number);
    });
}

// `chance` counts in ten-thousandths: 2,500 is a quarter. A forced result replaces the outcome,
// but the random number is drawn all the same.
bool GameService::roll(int32_t chance) const { return forcedRoll.value_or(Random::range(0, 10'000) < chance); }

DateTime GameService::now() const { return unshiftedNow() + clockGap_; }
// Stores a difference and not a time, so the clock runs on after it was set. Set to 15:00 at
// 12:00, the gap is three hours, and ten minutes later now() gives 15:10.
void GameService::setNow(DateTime now) { clockGap_ = now - unshiftedNow(); }

// ---- Players

void GameService::hangUp(int32_t account)
{
    for (const Character* const character : characters(account)) {
        Player* const player = character->player;
        if (!player) continue; // in no party
        if (player->connection) hangUp(*player->connection);
        // Losing a connection does not end the place in a party or an arena team, because the
        // player may come back. Here both are ended, also for players who are in memory but
        // offline.
        parties->leave(*player);
        TeamArena::of(*this).leave(*player);
    }
}

Player& GameService::addPlayer(int32_t account, const std::string& nickname, eCLASS wclass, eFACTION faction,
                               eGENDER gender)
{
    // The counter is saved and never goes back, not even after a failed creation. A new character
    // therefore cannot inherit what guilds, mails or friends still hold under the id of a deleted
    // one.
    const uint32_t id = ++lastPlayer_;
    auto made = std::make_unique<Player>(*this, account);
    Player& player = *made;
    player.leftAt = Time::real(); // no offline time yet
    _USER_DATA& record = player.record;
    record.dwPlayerID = id;
    record.szNickName = nickname;
    record.eClass = wclass;
    record.eFaction = faction;
    record.eGender = gender;
    record.nBuySlot = openedPlaces;
    record.nArenaDeckPreset = noPreset;
    player.point(ePOINT::LEVEL) = 1;
    player.point(ePOINT::GRADE) = 1;
    player.point(ePOINT::GOLD) = 1000;
    player.point(ePOINT::RUBY) = 30;

    // The row's id is put together from the three choices: class 2, faction 1 and gender 1 give
    // 200011.
    const int32_t start = +wclass * 100'000 + +faction * 10 + +gender;
    if (const auto* equipment = tables.mTableStartEquip.Find(start))
        for (int32_t itemId : equipment->dwEquipSlot)
            if (const _TABLE_ITEM* item = tables.mTableItem.Find(itemId)) {
                const int32_t serial = player.give(itemId).nSerial;
                auto& worn = record.DeckData[0].nEquipItem;
                // Slots count from 1 in the table. For 0 the subtraction wraps to a huge number,
                // so the item is given but not worn.
                if (const size_t slot = item->dwEquipSlot - 1; slot < worn.size()) worn[slot] = serial;
            }
    for (int32_t potion : firstPotions) player.give(potion, 20);
    record.DeckData[0].nEquipPet = firstPets;
    for (size_t i = 0; i < firstPets.size(); ++i) record.PetData[i] = {.nPetID = firstPets[i], .nLevel = 1};
    player.give(travelScroll, 3);
    // Class 2 gives 2,010,101. Without such a row the character starts with no skill and an empty
    // slot.
    const int32_t firstSkill = +wclass * 1'000'000 + 10'101;
    if (const _TABLE_SKILL_BOOK* level = tables.mTableSkillBook.Find(firstSkill)) {
        player.learn(*level);
        player.setSkillSlot(0, 0, firstSkill);
    }
    characters_->add(std::move(made)); // after all steps that may throw
    updateAccount(account);
    // Comes after equipment, pets and skill, since they may change how much health is full.
    player.heal();
    player.goTo(firstZone);
    // Has to follow goTo, which sets the position that is copied here.
    record.SavePos = record.Pos;
    player.addMissingTitles();
    addMissingMonsters(player);
    addMissingTreasures(player);
    addMissingSets(player);
    welcome(player);
    return player;
}

void GameService::removePlayer(uint32_t id)
{
    // A character with this id has to exist. Its name and account are copied below before the
    // removal, which ends this reference.
    const Character& character = *this->character(id);
    if (Player* const player = character.player) {
        if (player->connection) hangUp(*player->connection);
        parties->leave(*player);
        TeamArena::of(*this).leave(*player);
    }
    const std::string name = character.name.str();
    const int32_t account = character.account;
    characters_->remove(id);
    const std::vector<const Character*> left = characters(account);
    // The block entries move on only if nobody else has the same name. They then go to the first
    // character left on the account, or to an empty name if there is none.
    if (!this->character(name)) // earlier versions allowed duplicate names
        renameBlocked(name, left.empty() ? "" : left.front()->name.str());
    // Comes after the removal, because it clears what belongs to players that the service no
    // longer has.
    sharedState->removeDeletedPlayers(*this);
    updateAccount(account);
}

int32_t GameService::fullness(int32_t channel) const
{
    constexpr int32_t room = 1000; // tested number of players for the service; not a hard limit
    constexpr int32_t almostFull = 99;
    // Channel 0 stands for the whole service: 250 players online give 25 percent. The result stops
    // at 99, however many there are.
    const int32_t percent = channel == 0 ? static_cast<int32_t>(online_.size()) * 100 / room
                                         : playersIn(channel, *this) * 100 / playersInFullChannel;
    return std::min(percent, almostFull);
}

Player* GameService::player(uint32_t id) { return characters_->player(id); }

Player* GameService::player(std::string_view nickname)
{
    const Character* const found = character(nickname);
    return found ? player(found->id) : nullptr;
}

std::vector<Player*> GameService::players(int32_t account)
{
    std::vector<Player*> players;
    for (const Character* const character : characters(account)) players.push_back(player(character->id));
    return players;
}

Player* GameService::loaded(uint32_t id) const { return characters_->loaded(id); }

std::vector<Player*> GameService::loaded() const
{
    std::vector<Player*> loaded;
    for (const auto& [id, player] : characters_->loaded()) loaded.push_back(player.get());
    return loaded;
}

const Character* GameService::character(uint32_t id) const
{
    Character* const character = characters_->directory.find(id);
    // The directory's entry can be older than the player in memory, so it is brought up to date
    // before anybody reads it.
    if (character) characters_->directory.update(*character);
    return character;
}

const Character* GameService::character(std::string_view nickname) const
{
    const auto similar = charactersLike(nickname);
    // The directory also finds similar names, so the exact one is picked from them. Null if there
    // are only similar ones.
    const auto exactly = std::ranges::find(similar, nickname, [](const Character* each) { return each->name.view(); });
    return exactly == similar.end() ? nullptr : *exactly;
}

std::vector<const Character*> GameService::characters(int32_t account) const
{
    std::vector<const Character*> characters;
    for (Character* const character : characters_->directory.ofAccount(account))
        characters.push_back(this->character(character->id));
    return characters;
}

std::vector<const Character*> GameService::charactersLike(std::string_view nickname) const
{
    // Every loaded player's entry is updated before the search, or a renamed one would be found by
    // the old name only.
    for (const auto& [id, player] : characters_->loaded()) character(id); // may have a new name
    const auto similar = characters_->directory.named(nickname);
    return {similar.begin(), similar.end()};
}

// The pointers lead into the directory itself, so they must not be used after the character has
// been removed.
std::vector<const Character*> GameService::everybody() const
{
    std::vector<const Character*> everybody;
    everybody.reserve(characters_->directory.all().size());
    for (auto& [id, character] : characters_->directory.all()) {
        characters_->directory.update(character);
        everybody.push_back(&character);
    }
    return everybody;
}

void GameService::renameBlocked(const std::string& before, const std::string& after)
{
    characters_->renameBlocked(before, after);
}

void GameService::updateAccount(int32_t account) { characters_->updateAccount(account); }

Zone& GameService::zone(int32_t id, int32_t channel)
{
    // Looks for the channel's own zone first, then for the one that all channels share. Only if
    // both are missing is a zone made.
    for (const int32_t each : {channel, Zone::allChannels})
        if (const auto known = zones_.find({id, each}); known != zones_.end()) return *known->second;
    const _TABLE_ZONE* const row = tables.mTableZone.Find(id);
    const bool isForAllChannels = row && (row->dwZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON ||
                                          row->dwZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON);
    // An id without a row in the table still gets a plain Zone, so callers receive a reference in
    // any case.
    auto zone = row && isDungeon(*row) ? makeDungeon(*this, *row) : std::make_unique<Zone>(*this, id);
    zone->channel = isForAllChannels ? Zone::allChannels : channel;
    // The key takes the channel from the zone, so a shared one is found from every channel next
    // time. std::move is only a cast, so `zone` can still be read for the key; the assignment
    // empties it afterwards.
    return *(zones_[{id, zone->channel}] = std::move(zone));
}

// The jump leads from MYID to just behind TARGETID, so whatever lies between the two is left out
// as well.
int32_t GameService::nextSequence()
{
    // Skip the ids that clients use for the fighters of the single arena.
    if (++sequence_ == ArenaPlayer::MYID) sequence_ = ArenaPlayer::TARGETID + 1;
    return sequence_;
}
} // namespace server
