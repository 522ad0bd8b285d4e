#pragma once

#include "engine/Callback.h"
#include "engine/Task.h"
#include "features/arena/ArenaPlayer.h"

#include <map>

/// Loads both fighters of a match in the single arena from their stored records.
class ArenaPlayerLoader : public Object
{
public:
    /// Loads both fighters. `ret` receives whether that has succeeded within one minute.
    void LoadPlayer(uint32_t own, uint32_t opponent, Callback<void(bool)> ret);

private:
    void RequetPlayerInfo(uint32_t playerid, int32_t sequenceid);
    Task WaitLoadPlayer();
    bool areThere() const;
    void Report(bool done);

    Callback<void(bool)> retLoadPlayer;
    std::map<int32_t, std::vector<ArenaPlayer::skill>> skills_; // loaded fighters, by sequence id
};
