#pragma once

#include "engine/Callback.h"
#include "engine/Task.h"
#include "features/arena/ArenaPlayer.h"

#include <map>

/// Brings both fighters of a match into the arena, as the server has stored them.
class ArenaPlayerLoader : public Object
{
public:
    /// The action hears once whether both are there. It is not kept waiting for more than a minute.
    void LoadPlayer(uint32_t own, uint32_t opponent, Callback<void(bool)> ret);

private:
    void RequetPlayerInfo(uint32_t playerid, int32_t sequenceid);
    Task WaitLoadPlayer();
    bool areThere() const;
    void Report(bool done);

    Callback<void(bool)> retLoadPlayer;
    std::map<int32_t, std::vector<ArenaPlayer::skill>> skills_; // of those whom the server has sent
};
