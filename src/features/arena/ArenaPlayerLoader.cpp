/*
 * Requests the stored records of two fighters, inserts them as entities and tells the caller
 * whether both are ready. LoadPlayer keeps the callback, sends both requests and starts
 * WaitLoadPlayer, which polls until the replies have filled skills_ and both entities exist, or
 * until 60 seconds of game time have passed.
 */
#include "features/arena/ArenaPlayerLoader.h"

#include "engine/Json.h"
#include "engine/Time.h"
#include "features/arena/ArenaManager.h"
#include "net/Leaderboard.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"

void ArenaPlayerLoader::LoadPlayer(uint32_t own, uint32_t opponent, Callback<void(bool)> ret)
{
    retLoadPlayer = std::move(ret);
    RequetPlayerInfo(own, ArenaManager::MYID);
    RequetPlayerInfo(opponent, ArenaManager::TARGETID);
    EntityMgr::instance()->startTask(WaitLoadPlayer());
}

void ArenaPlayerLoader::RequetPlayerInfo(uint32_t playerid, int32_t sequenceid)
{
    const auto onReply = [=, this](ReturnCode code, const Json& reply) {
        ArenaPlayer player;
        if (code == ReturnCode::OK) fromJson(reply, player);
        // A failed request leaves `player` at its initial values, so this one comparison covers
        // both a failure and a record of somebody else.
        if (player.playerid != playerid) return Report(false);
        EntityMgr::instance()->InsertPlayer(player.GetCreatureInfo(sequenceid), true);
        skills_[sequenceid] = player.skills;
    };
    Leaderboard::instance()->RequestLoadPlayerInfoArena(playerid, {this, onReply});
}

Task ArenaPlayerLoader::WaitLoadPlayer()
{
    const double latest = Time::game() + 60;
    co_await Until([&] { return areThere() || Time::game() > latest; });
    if (areThere()) {
        // Skills wait in skills_ until now because they can be set only on an entity that exists.
        for (const auto& [id, skills] : skills_)
            EntityMgr::instance()->FindID(id).as<EntityArenaPlayer>()->SetSkill(skills);
        co_await Seconds(1); // loads the equipment
    }
    Report(areThere());
}

bool ArenaPlayerLoader::areThere() const
{
    const auto isThere = [](int32_t fighter) {
        return static_cast<bool>(EntityMgr::instance()->FindID(fighter).as<EntityArenaPlayer>());
    };
    return skills_.size() == 2 && isThere(ArenaManager::MYID) && isThere(ArenaManager::TARGETID);
}

// Empties the stored callback before running it, so a further report cannot deliver a second
// result to the same caller.
void ArenaPlayerLoader::Report(bool done) { std::exchange(retLoadPlayer, {})(done); }
