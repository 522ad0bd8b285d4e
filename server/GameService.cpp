#include "server/GameService.h"

#include "assets/ContentPack.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Gzip.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Random.h"
#include "engine/Sha256.h"
#include "engine/Time.h"
#include "features/arena/ArenaPlayer.h"
#include "net/DeviceNumber.h"
#include "net/protocol/packets/Arena.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "player/Creatures.h"
#include "player/Dates.h"
#include "server/Abilities.h"
#include "server/AccessControl.h"
#include "server/Achievements.h"
#include "server/Answer.h"
#include "server/Attendance.h"
#include "server/Books.h"
#include "server/Bosses.h"
#include "server/Channels.h"
#include "server/Dungeon.h"
#include "server/Dungeons.h"
#include "server/Effects.h"
#include "server/Events.h"
#include "server/Exchange.h"
#include "server/Grounds.h"
#include "server/Manors.h"
#include "server/MonsterBooks.h"
#include "server/NamedSignIns.h"
#include "server/Names.h"
#include "server/Pets.h"
#include "server/Quests.h"
#include "server/RecordMemory.h"
#include "server/RemovedContent.h"
#include "server/SavedData.h"
#include "server/SharedState.h"
#include "server/Shop.h"
#include "server/SingleArena.h"
#include "server/TeamArena.h"
#include "server/Treasures.h"
#include "server/Zone.h"
#include "tables/ContentTables.h"
#include "tables/OtherTables.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"

#include <cstring>
#include <future>
#include <malloc.h>
#include <random>
#include <set>

namespace server
{
namespace
{
constexpr std::array<int32_t, 2> firstPets{5010, 5020}; // a companion and a mount
constexpr std::array<int32_t, 2> firstPotions{10001, 11001};
constexpr double secondsBetweenSaves = 30;

uint32_t idOf(const Player* player) { return player->record.dwPlayerID; }

int64_t secondsOf(DateTime time) { return std::llround(time.toUnix()); }

/// Returns the reply type of a request, or null if it has none.
const PacketType* replyTo(int32_t request)
{
    int32_t reply = request + 1;
    if (request == _PACKET_REQUEST_ARENA_PET_ID) reply = _PACKET_RESPONSE_ARENA_PET_ID;
    if (request == _PACKET_REQUEST_NICKNAME_COLOR_CHANGE_ID) reply = _PACKET_RESPONSE_NICKNAME_COLOR_CHANGE_ID;
    const PacketType* type = PacketType::fromServer(reply);
    return type && type->kind == PacketType::Kind::Reply ? type : nullptr;
}

std::vector<uint8_t> frameOf(const PacketType& type, const void* packet)
{
    std::vector<uint8_t> payload(type.size);
    type.write(packet, payload);
    return ProtocolProcessor::Frame(payload);
}

std::string newSecret()
{
    std::random_device random;
    std::string secret;
    for (int i = 0; i < 32; ++i) secret += "0123456789abcdef"[random() % 16];
    return secret;
}

/// Sends the first mails to a new character.
void welcome(Player& player)
{
    const std::string rider = "tb_mobile_string_szText60001", storekeeper = "tb_mobile_string_szText60002",
                      lin = "tb_mobile_string_szText60003";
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

/// Migration: earlier versions gave four characters to the first account that did not sign in as a guest. Removes those never
/// played.
void removeGivenCharacters(GameService& service)
{
    const auto isGiven = [](const Player& player) {
        const auto& names = {"Mei", "Tang", "Old Bao", "Yun"};
        return !isPerson(player) && !hasPlayed(player) && player.account > 0 &&
               std::ranges::find(names, player.record.szNickName.view()) != names.end();
    };
    for (const Player* player : service.everybody())
        if (isGiven(*player)) service.removePlayer(player->record.dwPlayerID);
}
} // namespace

void Connection::send(std::vector<uint8_t> frame)
{
    if (answering)
        following.push_back(std::move(frame));
    else if (transport)
        transport->send(std::move(frame));
}

// ---- Start and end

GameService::GameService(Options given)
    : options(given), sharedState(std::make_unique<SharedState>()), named(std::make_unique<NamedSignIns>()),
      accessControl(std::make_unique<AccessControl>()), saved_(std::make_unique<SavedData>(options.data)),
      grounds_(std::make_unique<Grounds>(*this))
{
    if (given.patch.empty()) options.patch = given.data / "patch";
    if (options.packsContent) packContent(App::contentPath(), options.patch);
    TableManager before; // tables of the previous run
    Guard("the tables of the last time", [&] {
        if (const auto last = options.data / "Table.db"; exists(last))
            before.Open(last, {"tb_mobile_quest", "tb_mobile_achieve", "tb_mobile_event"});
    });
    openTables(given.patch.empty() && !options.packsContent);
    const OtherTables own(tables);
    if (!canBeEntered(tables, firstZone))
        throw std::runtime_error("The game needs the zone " + std::to_string(firstZone) +
                                 ", and a row of tb_mobile_regen that leads into it.");
    try {
        bool isNewEdition = false;
        if (const Json saved = saved_->take(); !saved.isNull()) isNewEdition = load(saved);
        SingleArena(*this).invite();
        Guilds::of(*this).begin(*this);
        removeGivenCharacters(*this);
        for (const auto& [id, player] : players_) readGuild(*player);
        if (isNewEdition) {
            Guard("quests that are no more", [&] { dropRemovedQuests(*this, before); });
            Guard("steps that are no more", [&] { dropRemovedSteps(*this, before); });
            for (const auto& [id, player] : players_) player->updateAbilities();
        }
    } catch (const Refusal& refusal) {
        // A Refusal has no text, only a code for clients.
        const std::string code = std::to_string(refusal.code);
        saved_->refuse(std::runtime_error("a character does not fit the game tables, code " + code));
    } catch (const std::exception& error) {
        saved_->refuse(error);
    }
    if (accounts_ > 0) saved_->save(snapshot(true), false); // before players connect
    malloc_trim(0); // frees the memory of migrations, which is as much as all the rest
    nextSave_ = Time::real() + secondsBetweenSaves;
}

GameService::~GameService()
{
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
    const std::filesystem::path program = "/proc/self/exe";
    edition_ = sha256(readFile(database)) + ' ' + std::to_string(file_size(program)) + ' ' +
               std::to_string(last_write_time(program).time_since_epoch().count());
}

/// Adapts a character that was saved with other tables, or by another build.
static void adaptToTables(Player& player)
{
    player.addMissingTitles();
    addMissingMonsters(player);
    addMissingTreasures(player);
    addMissingSets(player);
    dropRemovedContent(player);
}

/// Returns whether the data was saved with other tables, or by another build.
bool GameService::load(const Json& saved)
{
    resumeClock(saved);
    const auto version = static_cast<int32_t>(saved["version"].toInt());
    const bool isNewEdition = version != dataVersion || saved["edition"].toText() != edition_;
    accounts_ = static_cast<int32_t>(saved["accounts"].toInt());
    fromJson(saved["signIns"], signIns_);
    fromJson(saved["named"], *named);
    fromJson(saved["keptOut"], accessControl->bans);
    fromJson(saved["visits"], accessControl->visits);
    accessControl->shortenAddresses();
    accessControl->forgetAddresses();
    fromJson(saved, *sharedState);
    fromJson(saved["exchange"], Exchange::of(*this));
    fromJson(saved["manors"], Manors::of(*this).manors);
    fromJson(saved["orders"], ShopBooks::of(*this).orders);
    const std::set<uint32_t> unsettled = playersWithRemovedContent(*this);
    for (const Json& entry : saved["players"].items()) {
        auto player = read(entry);
        migrate(*player, version);
        player->defendItself();
        if (isNewEdition || unsettled.contains(player->record.dwPlayerID)) adaptToTables(*player);
        if (player->isInDungeon()) player->returnToField(); // its instance has ended
        player->nameForms();                                // needed for the first new character
        lastPlayer_ = std::max(lastPlayer_, player->record.dwPlayerID);
        add(std::move(player));
    }
    loadSessions(saved["sessions"]);
    // Migration: earlier versions did not save lastPlayer. Guilds, mails or friends may still refer to higher ids.
    constexpr uint32_t farBeyond = 1'000'000;
    lastPlayer_ =
        saved.has("lastPlayer") ? static_cast<uint32_t>(saved["lastPlayer"].toInt()) : lastPlayer_ + farBeyond;
    return isNewEdition;
}

/// Continues with the saved clock offset. The clock stood still since the last save, or since the last player left if that was
/// later.
void GameService::resumeClock(const Json& saved)
{
    if (!saved.has("clock")) return; // earlier versions used the device's clock
    double lastUse = saved["clock"]["savedAt"].toDouble();
    for (const Json& player : saved["players"].items()) lastUse = std::max(lastUse, player["lastSeenUtc"].toDouble());
    clock_.resume(TimeSpan::seconds(saved["clock"]["offset"].toDouble()), DateTime::fromUnix(lastUse));
}

Player& GameService::add(std::unique_ptr<Player> player)
{
    Player& added = *player;
    const uint32_t id = added.record.dwPlayerID;
    auto& ofAccount = playersOfAccount_[added.account];
    ofAccount.insert(std::ranges::upper_bound(ofAccount, id, {}, idOf), &added);
    players_[id] = std::move(player);
    return added;
}

std::unique_ptr<Player> GameService::read(const Json& entry)
{
    auto player = std::make_unique<Player>(*this, static_cast<int32_t>(entry["account"].toInt()));
    fromJson(entry, *player);
    // Migration: earlier versions saved local time, the first ones none at all.
    const bool isUtc = entry.has("lastSeenUtc");
    if (isUtc || entry.has("lastSeen")) {
        const DateTime lastSeen = DateTime::fromUnix(entry[isUtc ? "lastSeenUtc" : "lastSeen"].toDouble());
        const TimeSpan away = Time::utcNow() - (isUtc ? lastSeen : lastSeen.toUniversal());
        player->leftAt = Time::real() - std::max(0.0, away.totalSeconds()); // the clock may have been ahead
    }
    unpackRecord(entry["record"].bytes(), player->record);
    compactMemory(player->record);
    return player;
}

void GameService::save(bool waitForDisk) { saved_->save(snapshot(), waitForDisk, SavedData::usualTimeout); }

void GameService::saveAtEnd(std::chrono::seconds timeout)
{
    for (const auto& [id, player] : players_) player->digest.reset();
    saved_->save(snapshot(), true, timeout);
}

bool GameService::hasFailedToSave() const { return saved_->hasFailed() || saved_->hasRefused(); }

/// `keepsDigests`: keeps those of offline players for the next snapshots. Only while no request uses a character.
Snapshot GameService::snapshot(bool keepsDigests) const
{
    Snapshot snapshot;
    forEachField(*sharedState, snapshot);
    const int64_t offset = std::llround(clock_.offset().totalSeconds());
    snapshot.add(
        "clock", [offset] { return Digest().add(offset).value(); },
        [offset] {
            return Json::object({{"offset", offset}, {"savedAt", secondsOf(Time::utcNow())}});
        });
    snapshot("edition", edition_);
    snapshot("accounts", accounts_);
    snapshot("lastPlayer", lastPlayer_);
    snapshot("signIns", signIns_);
    snapshot("named", *named);
    snapshot("keptOut", accessControl->bans);
    snapshot("visits", accessControl->visits);
    snapshot("exchange", Exchange::of(*this));
    snapshot("manors", Manors::of(*this).manors);
    snapshot("orders", ShopBooks::of(*this).orders);
    saveSessions(snapshot);
    for (const auto& [id, player] : players_)
        snapshot.add(
            "players " + std::to_string(id),
            [&player = *player, keepsDigests] {
                if (player.digest) return *player.digest;
                const uint64_t digest =
                    Digest().add(player).add(player.record).add(secondsOf(lastSeenUtc(player))).value();
                if (keepsDigests && !player.connection) player.digest = digest;
                return digest;
            },
            [&player = *player] {
                Json all = toJson(player);
                all.set("account", player.account);
                all.set("lastSeenUtc", secondsOf(lastSeenUtc(player)));
                all.set("record", packRecord(player.record));
                return all;
            });
    return snapshot;
}

/// Ends expired buffs and titles of an offline player, whose abilities count in rankings and arena fights.
static void endStrength(Player& away)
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

void GameService::update()
{
    const OtherTables own(tables);
    clock_.update(!playing().empty());
    // Each part has its own Guard, so that a failure does not stop the others.
    Guard("news of bosses", [&] { tellOfBosses(*this, toldOfBosses_); }); // before they spawn
    for (const auto& [id, zone] : zones_) Guard("a zone", [&] { zone->update(); });
    Guard("the navmeshes", [&] { grounds_->update(); });
    Guard("the dungeons", [&] { endDungeons(); });
    Guard("the parties", [&] { parties.update(); });
    Guard("the audit log", [&] { accessControl->auditLog.update(); });
    Guard("the team arena", [&] { TeamArena::of(*this).update(); });
    for (Player* player : playing())
        Guard("a player", [&] {
            bringPetsBack(*player);
            if (!player->isInZone) return;
            endEffects(*player);
            if (player->abilitiesUntil <= now()) player->broadcastAbilityUpdate(true);
        });
    Guard("the shop", [&] { Shop::update(*this); });
    Guard("the quests", [&] { Quests::countSeconds(*this); });
    Guard("the guilds", [&] { sharedState->guilds.update(*this); });
    const bool saves = Time::real() >= nextSave_;
    if (saves) nextAbsent_ = 0;
    Guard("offline players", [&] { visitAbsent(); });
    if (!saves) return;
    nextSave_ = Time::real() + secondsBetweenSaves;
    for (Player* player : playing()) Guard("a player's quests", [&] { Quests(*player).renew(); });
    accessControl->forgetAddresses();
    expireSessions();
    const bool isReady = saved_->isReady();
    tellIfNothingIsSaved();
    if (isReady) Guard("saving the players", [&] { saved_->saveMeanwhile(snapshot(true)); });
}

/// Ends effects of offline players, and deletes characters that are due. Visits some at each update, as there may be thousands.
void GameService::visitAbsent()
{
    constexpr int atOnce = 200;
    const DateTime today = std::min(now(), unshiftedNow()); // not after a temporary /time command
    for (int i = 0; i < atOnce; ++i) {
        const auto next = players_.lower_bound(nextAbsent_);
        if (next == players_.end()) return;
        Player& player = *next->second;
        nextAbsent_ = next->first + 1;
        if (player.connection) continue;
        Guard("an offline player", [&] { endStrength(player); });
        if (player.record.eState != eSTATE::STATE_UNREGIST || player.deletion >= today) continue;
        accessControl->auditLog.add(player, "deleted");
        return removePlayer(next->first); // takes long enough for one update
    }
}

/// Warns all players at intervals while saving fails, since their progress may be lost.
void GameService::tellIfNothingIsSaved()
{
    constexpr double betweenWarnings = 120;
    constexpr uintmax_t isFull = 16 << 20; // less free space counts as a full disk
    constexpr int32_t becauseOfDisk = 21100, seeLog = 21101;
    if (!saved_->hasFailed() || Time::real() < nextWarning_) return;
    nextWarning_ = Time::real() + betweenWarnings;
    std::error_code unknown;
    const bool hasRoom = std::filesystem::space(options.data, unknown).available >= isFull;
    push(_PACKET_BROADCAST_NOTICE{.nMessageID = hasRoom ? seeLog : becauseOfDisk});
}

/// Moves players out of a dungeon a minute after their connection was lost. Deletes dungeon instances without players.
void GameService::endDungeons()
{
    constexpr double timeout = 60;
    std::set<int32_t> inUse;
    for (const Player* player : playing_) inUse.insert(player->ownDungeon);
    std::erase_if(leftInDungeon_, [&](uint32_t id) {
        const Player* const player = std::as_const(*this).player(id);
        if (!player || player->connection) return true;
        if (Time::real() > player->leftAt + timeout && player->isInDungeon()) this->player(id)->returnToField();
        inUse.insert(player->ownDungeon);
        return player->ownDungeon == 0 && !player->isInDungeon();
    });
    std::erase_if(zones_, [&](const auto& entry) {
        const int32_t number = entry.first.second;
        return number > channels && !inUse.contains(number);
    });
}

bool GameService::roll(int32_t chance) const { return forcedRoll.value_or(Random::range(0, 10'000) < chance); }

DateTime GameService::now() const { return unshiftedNow() + clockGap_; }
void GameService::setNow(DateTime now) { clockGap_ = now - unshiftedNow(); }

// ---- Accounts and players

int32_t GameService::accountOf(AuthType authType, const std::string& name)
{
    if (const int32_t known = knownAccountOf(authType, name)) return known;
    signIns_.push_back({authType, name, ++accounts_});
    return accounts_;
}

int32_t GameService::knownAccountOf(AuthType authType, const std::string& name) const
{
    for (const SignIn& signIn : signIns_)
        if (signIn.type == authType && signIn.name == name) return signIn.account;
    return 0;
}

std::string GameService::lastSignInOf(int32_t account, AuthType authType) const
{
    std::string last;
    for (const SignIn& signIn : signIns_)
        if (signIn.type == authType && signIn.account == account) last = signIn.name;
    return last;
}

void GameService::recognize(AuthType authType, const std::string& name, const std::string& reachedAt)
{
    // "0123…-01…" for guests, else "google-0123…"
    const auto device = [&](std::string_view signIn) {
        return signIn.substr(authType == AuthType::Device ? 0 : signIn.find('-') + 1, DeviceNumber::length);
    };
    const auto isHis = [&](const SignIn& known) { return known.type == authType && known.name == name; };
    const auto wasHis = [&](const SignIn& known) {
        return known.type == authType && device(name).starts_with(DeviceNumber::markOf(device(known.name), reachedAt));
    };
    const auto his = std::ranges::find_if(signIns_, isHis);
    if (his != signIns_.end() && !players(his->account).empty()) return;
    const auto earlier = std::ranges::find_if(signIns_, wasHis);
    if (earlier == signIns_.end()) return;
    if (his == signIns_.end())
        link(earlier->account, authType, name);
    else
        his->account = earlier->account; // had been taken for a new account
}

bool GameService::link(int32_t account, AuthType authType, const std::string& name)
{
    const auto known = std::ranges::find_if(
        signIns_, [&](const SignIn& signIn) { return signIn.type == authType && signIn.name == name; });
    if (known == signIns_.end()) {
        signIns_.push_back({authType, name, account});
        return true;
    }
    if (known->account == account) return true; // repeated request after a lost reply
    if (std::ranges::any_of(players(known->account), [](const Player* player) { return isPerson(*player); }))
        return false;
    // The other account's characters stay, since others may know them. Its clients have to sign in again, to the new account.
    signOut(std::exchange(known->account, account));
    return true;
}

void GameService::endSignIn(AuthType authType, const std::string& name)
{
    const int32_t account = knownAccountOf(authType, name);
    std::erase_if(signIns_, [&](const SignIn& each) { return each.type == authType && each.name == name; });
    signOut(account);
}

void GameService::signOut(int32_t account)
{
    signedIn_.erase(account);
    hangUp(account);
}

/// Returns the session data of an account, and renews its expiry.
GameService::SignedIn& GameService::signedIn(int32_t account)
{
    SignedIn& his = signedIn_[account];
    if (his.session.empty()) his.session = "connect.sid=" + newSecret();
    his.lastHere = Time::utcNow();
    return his;
}

/// Ends the sessions of accounts that have been offline for an hour. Earlier clients send their cookie unencrypted.
void GameService::expireSessions()
{
    static constexpr double timeout = 60 * 60;
    for (const Player* player : playing()) signedIn(player->account);
    // Times in the future are from before a correction of the clock.
    std::erase_if(signedIn_, [now = Time::utcNow()](const auto& his) {
        return std::abs((now - his.second.lastHere).totalSeconds()) > timeout;
    });
}

void GameService::saveSessions(Snapshot& snapshot) const
{
    snapshot.add(
        "sessions",
        [this] {
            Digest digest;
            for (const auto& [account, his] : signedIn_) digest.add(account).add(his);
            return digest.value();
        },
        [this] {
            Json sessions = Json::array();
            for (const auto& [account, his] : signedIn_) {
                Json session = toJson(his);
                session.set("account", account);
                sessions.add(session);
            }
            return sessions;
        });
}

/// Continues the saved sessions, except expired ones, such as those in a backup.
void GameService::loadSessions(const Json& saved)
{
    for (const Json& session : saved.items())
        fromJson(session, signedIn_[static_cast<int32_t>(session["account"].toInt())]);
    expireSessions();
    // Requests about other players need a character that has been in the game. Clients send some before they are back in it.
    for (const auto& [account, his] : signedIn_)
        for (Player* const player : players(account))
            if (!his.resumeTokens[0].empty()) player->sequence = nextSequence();
}

std::string GameService::newLoginToken(int32_t account)
{
    auto& known = signedIn(account).loginTokens;
    known = {newSecret(), known[0]};
    return known[0];
}

const std::string& GameService::sessionOf(int32_t account) { return signedIn(account).session; }

bool GameService::isSealed(int32_t account) const
{
    const auto his = signedIn_.find(account);
    return his != signedIn_.end() && his->second.isSealed;
}

int32_t GameService::authenticatedAccount(const WebRequest& call) const
{
    const auto his =
        std::ranges::find_if(signedIn_, [&](const auto& each) { return each.second.session == call.cookie; });
    return his == signedIn_.end() ? 0 : his->first;
}

void GameService::hangUp(int32_t account)
{
    for (Player* const player : players(account)) {
        if (player->connection) hangUp(*player->connection);
        parties.leave(*player);
        TeamArena::of(*this).leave(*player);
    }
}

Player& GameService::addPlayer(int32_t account, const std::string& nickname, eCLASS wclass, eFACTION faction,
                               eGENDER gender)
{
    const uint32_t id = ++lastPlayer_;
    auto made = std::make_unique<Player>(*this, account);
    Player& player = *made;
    compactMemory(player.record);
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

    const int32_t start = +wclass * 100'000 + +faction * 10 + +gender;
    if (const auto* equipment = tables.mTableStartEquip.Find(start))
        for (int32_t itemId : equipment->dwEquipSlot)
            if (const _TABLE_ITEM* item = tables.mTableItem.Find(itemId)) {
                const int32_t serial = player.give(itemId).nSerial;
                auto& worn = record.DeckData[0].nEquipItem;
                if (const size_t slot = item->dwEquipSlot - 1; slot < worn.size()) worn[slot] = serial;
            }
    for (int32_t potion : firstPotions) player.give(potion, 20);
    record.DeckData[0].nEquipPet = firstPets;
    for (size_t i = 0; i < firstPets.size(); ++i) record.PetData[i] = {.nPetID = firstPets[i], .nLevel = 1};
    player.give(travelScroll, 3);
    const int32_t firstSkill = +wclass * 1'000'000 + 10'101;
    if (const _TABLE_SKILL_BOOK* level = tables.mTableSkillBook.Find(firstSkill)) {
        player.learn(*level);
        player.setSkillSlot(0, 0, firstSkill);
    }
    add(std::move(made)); // after all steps that may throw
    for (Player* const each : players(account)) each->updateAbilities();
    player.heal();
    player.goTo(firstZone);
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
    const Player& player = *players_.at(id);
    if (player.connection) hangUp(*player.connection);
    const std::string name = player.record.szNickName.str();
    parties.leave(player);
    TeamArena::of(*this).leave(player);
    const int32_t account = player.account;
    std::erase(playersOfAccount_[account], &player);
    players_.erase(id);
    if (!this->player(name)) renameBlocked(*this, name); // earlier versions allowed duplicate names
    sharedState->removeDeletedPlayers(*this);
    for (Player* const left : players(account)) left->updateAbilities();
}

int32_t GameService::fullness(int32_t channel) const
{
    constexpr int32_t room = 1000; // tested number of players for the service; not a hard limit
    constexpr int32_t almostFull = 99;
    const int32_t percent = channel == 0 ? static_cast<int32_t>(playing_.size()) * 100 / room
                                         : playersIn(channel, *this) * 100 / playersInFullChannel;
    return std::min(percent, almostFull);
}

const Player* GameService::player(uint32_t id) const
{
    const auto found = players_.find(id);
    return found == players_.end() ? nullptr : found->second.get();
}

const Player* GameService::player(std::string_view nickname) const
{
    for (const auto& [id, player] : players_)
        if (player->record.szNickName == nickname) return player.get();
    return nullptr;
}

std::vector<const Player*> GameService::players(int32_t account) const
{
    const auto found = playersOfAccount_.find(account);
    if (found == playersOfAccount_.end()) return {};
    return {found->second.begin(), found->second.end()};
}

Player* GameService::player(uint32_t id)
{
    const auto found = players_.find(id);
    if (found == players_.end()) return nullptr;
    found->second->digest.reset();
    return found->second.get();
}

Player* GameService::player(std::string_view nickname)
{
    const Player* const found = std::as_const(*this).player(nickname);
    return found ? player(found->record.dwPlayerID) : nullptr;
}

std::vector<Player*> GameService::players(int32_t account)
{
    const auto found = playersOfAccount_.find(account);
    if (found == playersOfAccount_.end()) return {};
    for (const Player* player : found->second) player->digest.reset();
    return found->second;
}

std::vector<const Player*> GameService::everybody() const
{
    std::vector<const Player*> everybody;
    for (const auto& [id, player] : players_) everybody.push_back(player.get());
    return everybody;
}

Zone& GameService::zone(int32_t id, int32_t channel)
{
    for (const int32_t each : {channel, Zone::allChannels})
        if (const auto known = zones_.find({id, each}); known != zones_.end()) return *known->second;
    const _TABLE_ZONE* const row = tables.mTableZone.Find(id);
    const bool isForAllChannels = row && (row->dwZoneType == eZONETYPE::ZONETYPE_SKULL_DUNGEON ||
                                          row->dwZoneType == eZONETYPE::ZONETYPE_FACTION_DUNGEON);
    auto zone = row && isDungeon(*row) ? makeDungeon(*this, *row) : std::make_unique<Zone>(*this, id);
    zone->channel = isForAllChannels ? Zone::allChannels : channel;
    return *(zones_[{id, zone->channel}] = std::move(zone));
}

int32_t GameService::nextSequence()
{
    // Skip the ids that clients use for the fighters of the single arena.
    if (++sequence_ == ArenaPlayer::MYID) sequence_ = ArenaPlayer::TARGETID + 1;
    return sequence_;
}

_VECTOR3 GameService::onGround(int32_t zone, float x, float z)
{
    const Ground* const ground = grounds_->groundOf(zone);
    return {x, ground ? ground->height({x, z}) : 0, z};
}

_VECTOR3 GameService::entryOf(int32_t zone)
{
    const auto places = tables.Query("dwZone_Number = {0}", tables.mTableRegen, zone);
    if (places.empty()) throw Refusal{ErrorCode::ERROR_ZONE_NOT_EXIST};
    return onGround(zone, places[0]->fcoordinatex, places[0]->fcoordinatez);
}

bool GameService::isReachable(int32_t zone, const _VECTOR3& place)
{
    const auto known = grounds_->awaitNavigationOf(zone);
    return !known || Navigation::path(*known, Vector3(entryOf(zone)), Vector3(place)).status == WalkPath::Complete;
}

_VECTOR3 GameService::slideAlongNavmesh(int32_t zone, const _VECTOR3& from, const _VECTOR3& to)
{
    const auto known = grounds_->awaitNavigationOf(zone);
    if (!known) return to;
    const Vec3 end = Navigation::slide(*known, Vector3(from), Vector3(to));
    return {end.x, end.y, end.z};
}

std::vector<_VECTOR3> GameService::findPath(int32_t zone, const _VECTOR3& from, const _VECTOR3& to)
{
    const auto known = grounds_->navigationOf(zone);
    if (!known) return {to};
    std::vector<_VECTOR3> corners;
    for (const Vec3 corner : Navigation::path(*known, Vector3(from), Vector3(to)).corners)
        corners.push_back({corner.x, corner.y, corner.z});
    if (corners.size() < 2) return {to};
    corners.erase(corners.begin());
    return corners;
}

// ---- Game port

GameService::ConnectionPtr GameService::connect(std::unique_ptr<ServerTransport> transport)
{
    auto connection = std::make_shared<Connection>();
    connection->transport = std::move(transport);
    connection->reader =
        std::make_unique<ProtocolProcessor>([this, at = connection.get()](std::span<const uint8_t> payload) {
            Guard("a request to the game service", [&] { answerPacket(*at, payload); });
        });
    connections_.push_back(connection);
    return connection;
}

void GameService::receive(const ConnectionPtr& connection, std::span<const uint8_t> bytes)
{
    const OtherTables own(tables);
    constexpr size_t piece = 1 << 16; // the reader's buffer also has room for a whole frame
    for (; connection->transport && !bytes.empty(); bytes = bytes.subspan(std::min(piece, bytes.size())))
        connection->reader->Parse(bytes.first(std::min(piece, bytes.size())));
}

void GameService::disconnect(const ConnectionPtr& connection)
{
    hangUp(*connection);
    std::erase(connections_, connection);
}

/// Logs the connection's player out.
void GameService::leave(Connection& connection)
{
    Player* player = std::exchange(connection.player, nullptr);
    if (!player) return;
    player->zone().leave(*player);
    player->connection = nullptr;
    std::erase(playing_, player);
    player->leftAt = Time::real();
    if (player->ownDungeon != 0 || player->isInDungeon()) leftInDungeon_.insert(player->record.dwPlayerID);
    accessControl->auditLog.add(*player, "left");
    leaveMap(*player);
}

void GameService::hangUp(Connection& connection)
{
    leave(connection);
    if (const auto transport = std::exchange(connection.transport, nullptr)) transport->close();
}

void GameService::answerPacket(Connection& connection, std::span<const uint8_t> payload)
{
    if (!connection.transport) return; // a previous request in the same data has closed the connection
    int32_t id = 0;
    if (payload.size() >= sizeof id) std::memcpy(&id, payload.data(), sizeof id);
    const PacketType* type = PacketType::fromClient(id);
    // Before the login, unknown requests close the connection, and others are ignored: clients repeat them after the login.
    // Truncated requests always close it.
    const bool isStranger = !connection.player && id != _PACKET_REQUEST_LOGIN_ID;
    if (type ? payload.size() < type->size : isStranger) return hangUp(connection);
    if (isStranger) return;
    if (!type) return logUnanswered(std::to_string(id));
    const Held<void> request = type->read(payload);
    Received& received = received_[id];
    received.payload.assign(payload.begin(), payload.end());
    ++received.count;
    // Clients send these after reading the login reply: revoke the old token, so that a delayed login cannot disconnect them.
    if (id == _PACKET_REQUEST_MYPC_INFO_ID || id == _PACKET_REQUEST_HEARTBEAT_ID)
        signedIn(connection.player->account).resumeTokens[1].clear();

    const auto script = takeScript(std::to_string(id));
    if (script) {
        switch (script->kind) {
        case ScriptedReply::Kind::Silent: return;
        case ScriptedReply::Kind::Drop: return hangUp(connection);
        case ScriptedReply::Kind::Send: return connection.send(script->frame);
        case ScriptedReply::Kind::Rubbish: return connection.send(std::vector<uint8_t>(100, 0xAA));
        case ScriptedReply::Kind::Refuse:
            if (const PacketType* reply = replyTo(id)) {
                const Held<void> refusal = reply->make();
                reply->setReturnCode(refusal.get(), script->code);
                connection.send(frameOf(*reply, refusal.get()));
            }
            return;
        case ScriptedReply::Kind::Twice: break;
        }
    }

    connection.answering = true;
    const std::vector<uint8_t> reply = makeReply(connection, *type, request.get());
    connection.answering = false;
    if (!reply.empty()) connection.send(reply);
    if (script && !reply.empty()) connection.send(reply);
    for (auto& frame : std::exchange(connection.following, {})) connection.send(std::move(frame));
    if (std::exchange(connection.hearsOfBag, false) && connection.player) connection.player->tellBag();
}

/// Returns the frame with the reply. Empty if the request has none.
std::vector<uint8_t> GameService::makeReply(Connection& connection, const PacketType& type, const void* request)
{
    const PacketType* replyType = replyTo(type.id);
    const Held<void> reply = replyType ? replyType->make() : nullptr;
    const PacketAnswer* answer = findAnswer(type.id);
    int32_t refusal = 0;
    try {
        if (replyType) replyType->setReturnCode(reply.get(), 1);
        if (type.id == _PACKET_REQUEST_LOGIN_ID) {
            login(connection, *static_cast<const _PACKET_REQUEST_LOGIN*>(request),
                  *static_cast<_PACKET_RESPONSE_LOGIN*>(reply.get()));
        } else if (answer) {
            Player& player = *connection.player;
            const int32_t lastThing = player.record.nSerial;
            answer->run(player, request, reply.get());
            if (player.record.nSerial != lastThing) collectSets(player);
        } else {
            logUnanswered(type.name);
            throw Refusal{0};
        }
        return replyType ? frameOf(*replyType, reply.get()) : std::vector<uint8_t>();
    } catch (const Refusal& refused) {
        refusal = refused.code;
    } catch (...) {
        logCaught(type.name, connection.player ? nameForLog(*connection.player) : "");
    }
    if (!replyType) return {};
    const Held<void> empty = replyType->make();
    replyType->setReturnCode(empty.get(), refusal);
    return frameOf(*replyType, empty.get());
}

void GameService::login(Connection& connection, const _PACKET_REQUEST_LOGIN& request, _PACKET_RESPONSE_LOGIN& reply)
{
    Player* player = this->player(request.dwPlayerID);
    if (!player) throw Refusal{ErrorCode::ERROR_LOGIN_NOTEXIST_PLAYER};
    const std::string password = request.szOTP.str();
    const auto his = signedIn_.find(player->account);
    const auto isIn = [&](const auto& passwords) { return std::ranges::find(passwords, password) != passwords.end(); };
    if (password.empty() || his == signedIn_.end() ||
        !(isIn(his->second.loginTokens) || isIn(his->second.resumeTokens)))
        throw Refusal{ErrorCode::ERROR_INVALID_OTP};
    if (accessControl->isBanned(player->account)) throw Refusal{ErrorCode::ERROR_LOGIN_BLOCK};

    // An account can have only one player online.
    for (Player* other : players(player->account))
        if (Connection* first = other->connection; first && first != &connection) {
            other->send(_PACKET_BROADCAST_CLOSE{.nErrorCode = ErrorCode::ERROR_LOGIN_ALREADY_CLOSE});
            hangUp(*first);
        }

    const bool isNew = !hasPlayed(*player);
    leave(connection);
    parties.endInvitations(*player);
    TeamArena::of(*this).endInvitations(*player);
    sharedState->invitationGuard.forget(*player);
    Attendance(*player).enter();
    Quests(*player).renew();
    Achievements(*player).renew();
    Shop(*player).renew();
    const std::string from = accessControl->lastFrom(player->account);
    accessControl->auditLog.add(*player, "signed in" + (from.empty() ? "" : " from " + from));
    connection.player = player;
    player->connection = &connection;
    playing_.insert(std::ranges::upper_bound(playing_, player->record.dwPlayerID, {}, idOf), player);
    player->sequence = nextSequence();
    player->countedUntil = Time::real();
    player->deletion = {};
    player->record.eState = eSTATE::STATE_NORMAL;
    const bool hasRoom = playersIn(player->channel, *this, player) < playersInFullChannel;
    // Parties end with the service, so their members return to the same channel for longer after a restart.
    const double channelTimeout = player->leftAt < start ? 600 : 60;
    if (isNew || Time::real() > player->leftAt + channelTimeout || !hasRoom) parties.comeBack(*player);
    reply.nSequenceID = player->sequence;
    reply.UserData = player->record;
    reply.PartyInfo = parties.describe(*player);
    SetDateTime(reply.ServerTime, now());
    // Revoke all other resume tokens. The client may have to use the current one again if the reply is lost.
    std::ranges::replace(his->second.loginTokens, password, std::string());
    his->second.resumeTokens = {newSecret(), password};
    reply.szOTP = his->second.resumeTokens[0];
    reply.nEventControl = Events::control;
}

void GameService::sendToAll(const std::vector<uint8_t>& frame)
{
    for (Player* player : playing()) player->connection->send(frame);
}

void GameService::dropConnections()
{
    for (const ConnectionPtr& connection : std::vector(connections_)) hangUp(*connection);
}

std::optional<ScriptedReply> GameService::takeScript(const std::string& request)
{
    const auto found = script_.find(request);
    if (found == script_.end()) return std::nullopt;
    const ScriptedReply script = found->second;
    if (found->second.times > 0 && --found->second.times == 0) script_.erase(found);
    return script;
}

// ---- Request handlers

namespace
{
std::map<int32_t, PacketAnswer>& packetAnswers()
{
    static std::map<int32_t, PacketAnswer> answers;
    return answers;
}
std::map<std::string_view, WebAnswer>& webAnswers()
{
    static std::map<std::string_view, WebAnswer> answers;
    return answers;
}
template <class Answers, class Key> const typename Answers::mapped_type* find(const Answers& answers, const Key& key)
{
    const auto found = answers.find(key);
    return found == answers.end() ? nullptr : &found->second;
}
} // namespace

void logUnanswered(const std::string& request)
{
    constexpr size_t most = 1000; // limits the log, since any client can send unknown requests
    static std::set<std::string> logged;
    if (logged.size() < most && logged.insert(request).second)
        Log::information("The game service has no handler for " + request);
}

bool registerHandler(PacketAnswer answer) { return packetAnswers().emplace(answer.request, answer).second; }
bool registerHandler(WebAnswer answer) { return webAnswers().emplace(answer.action, answer).second; }
const PacketAnswer* findAnswer(int32_t request) { return find(packetAnswers(), request); }
const WebAnswer* findAnswer(std::string_view action) { return find(webAnswers(), action); }
} // namespace server
