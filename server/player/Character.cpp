#include "server/player/Character.h"

#include "engine/text/Confusables.h"
#include "net/BinaryConverter.h"
#include "server/features/arena/Arenas.h"
#include "server/player/Player.h"
#include "server/SharedState.h"
#include "server/storage/Digest.h"

#include <algorithm>

namespace server
{
namespace
{
/// Format of the serialized fields after the edition. Increment it when they change: entries with another format are made anew
/// from the characters at the next start.
constexpr char format = 1;

template <WithFields T> void append(std::string& bytes, const T& value)
{
    const size_t size = bytes.size();
    bytes.resize(size + encodedSize<T>);
    BinaryConverter::Write({reinterpret_cast<uint8_t*>(bytes.data()), bytes.size()}, size, value);
}

/// Reads a value from the beginning of `bytes`, and removes it from there. Throws BinaryError if `bytes` is too short.
template <WithFields T> void take(std::string_view& bytes, T& value)
{
    bytes.remove_prefix(
        BinaryConverter::Read({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, 0, value));
}

/// The time of the last visit in UTC seconds, and the sizes of the lists that follow.
struct Rest
{
    int64_t lastSeen = 0;
    int32_t blocked = 0, arenas = 0;

    FIELDS(lastSeen, blocked, arenas)
};
} // namespace

uint64_t Edition::digestOfTables(const std::string& hash)
{
    constexpr int hexadecimal = 16;
    return std::strtoull(hash.substr(0, 16).c_str(), nullptr, hexadecimal);
}

std::array<uint64_t, 2> hashedForms(std::string_view name)
{
    const auto forms = confusableForms(name);
    return {Digest().add(forms[0]).value(), Digest().add(forms[1]).value()};
}

bool Character::isOnline() const { return player && player->connection; }

const _ARENA_DATA* Character::arena(eZONETYPE type) const
{
    const auto found = std::ranges::find(arenas, +type, &_ARENA_DATA::nArenaType);
    return found == arenas.end() ? nullptr : &*found;
}

void Character::update()
{
    const _USER_DATA& record = player->record;
    if (name != record.szNickName) {
        name = record.szNickName;
        nameForms = hashedForms(name.view());
    }
    state = record.eState;
    faction = record.eFaction;
    wclass = record.eClass;
    gender = record.eGender;
    level = record.nPoint[+ePOINT::LEVEL];
    power = record.fAbility[+eABILITY::BATTLE_POWER];
    isPerson = server::isPerson(*player);
    hasPlayed = server::hasPlayed(*player);
    leftAt = player->leftAt;
    blocked.clear();
    for (const _CHAT_BLOCK& block : record.ChatBlock)
        if (!block.szNickName.empty()) blocked.push_back(block.szNickName);
}

void Character::updateValues()
{
    due = player->nextExpiry();
    values = rankingValues(*player);
    arenas.clear();
    for (const _ARENA_DATA& arena : player->record.ArenaData)
        if (isArena(static_cast<eZONETYPE>(arena.nArenaType))) arenas.push_back(arena);
}

void Character::writeBlocked() const
{
    auto name = blocked.begin(); // in the order of the used entries of the block list
    for (_CHAT_BLOCK& block : player->record.ChatBlock)
        if (!block.szNickName.empty() && name != blocked.end()) block.szNickName = *name++;
}

std::string Character::pack() const
{
    std::string bytes;
    append(bytes, edition);
    bytes += format;
    append(bytes, *this);
    append(bytes, Rest{.lastSeen = std::llround(lastSeenUtc(*this).toUnix()),
                       .blocked = static_cast<int32_t>(blocked.size()),
                       .arenas = static_cast<int32_t>(arenas.size())});
    for (const auto& each : blocked) append(bytes, _CHAT_BLOCK{each});
    for (const _ARENA_DATA& arena : arenas) append(bytes, arena);
    return bytes;
}

bool Character::unpack(std::string_view bytes)
{
    take(bytes, edition);
    if (!bytes.starts_with(format)) return false;
    bytes.remove_prefix(1);
    take(bytes, *this);
    Rest rest;
    take(bytes, rest);
    leftAt = realTimeOf(DateTime::fromUnix(static_cast<double>(rest.lastSeen)));
    for (int32_t i = 0; i < rest.blocked; ++i) {
        _CHAT_BLOCK block;
        take(bytes, block);
        blocked.push_back(block.szNickName);
    }
    for (int32_t i = 0; i < rest.arenas; ++i) take(bytes, arenas.emplace_back());
    return true;
}
} // namespace server
