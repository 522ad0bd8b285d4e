#pragma once

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "net/protocol/records/User.h"
#include "server/features/ranking/Rankings.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace server
{
class Player;

/// Identifies the game tables and the program to which a stored character was adapted, and the schema version of its data.
struct Edition
{
    int32_t version = 0;
    uint64_t tables = 0; // first digits of their SHA-256; 0: unknown
    uint64_t program = 0;

    /// Returns `tables` for their SHA-256 in hexadecimal digits, or 0 for an empty text.
    static uint64_t digestOfTables(const std::string& hash);
    bool operator==(const Edition&) const = default;

    FIELDS(version, tables, program)
};

/// Returns hashes of confusableForms().
std::array<uint64_t, 2> hashedForms(std::string_view name);

/// Directory entry of a character: the data that lists, rankings and guilds show. Stays in memory, while the character itself is
/// only loaded when needed: see GameService::player().
struct Character
{
    uint32_t id = 0;
    int32_t account = 0;
    FixedUserText<25> name;
    std::array<uint64_t, 2> nameForms{}; // see hashedForms()
    eSTATE state{};
    eFACTION faction{};
    eCLASS wclass{};
    eGENDER gender{};
    int32_t level = 0;
    float power = 0;                        // battle power
    bool isPerson = false;                  // see isPerson(const Player&)
    bool hasPlayed = false;                 // whether the character has ever entered the game
    double leftAt = 0;                      // end of the last session, in Time::real()
    std::vector<FixedUserText<25>> blocked; // names whose messages the player does not want
    Edition edition;                        // to which the stored character is adapted

    // ---- As of the end of the last session
    DateTime due; // next expiry of an effect, item or title, or time of deletion
    RankingValues values{};
    std::vector<_ARENA_DATA> arenas; // records of the single and the team arena

    // ---- Not saved
    Player* player = nullptr; // null while the character is not loaded
    bool isDamaged = false;   // could not be loaded

    bool isOnline() const;
    /// Returns the record of an arena, or null if there is none.
    const _ARENA_DATA* arena(eZONETYPE type) const;
    /// Copies the data of the loaded character, except those of updateValues().
    void update();
    /// Copies `due`, `values` and `arenas`, which takes longer.
    void updateValues();

    /// Copies `blocked` to the loaded character, whose names may have changed before it was loaded.
    void writeBlocked() const;

    /// Serializes the entry.
    std::string pack() const;
    /// Reads a serialized entry. Returns false if it has the format of another version: then, only `id` and `edition` are set.
    bool unpack(std::string_view bytes);

    FIELDS(account, name, nameForms, state, faction, wclass, gender, level, power, isPerson, hasPlayed, due, values)
};
} // namespace server
