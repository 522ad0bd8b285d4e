#pragma once

#include "engine/Lazy.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

#include <string>

/// Cooldown overlay of an icon. Shows the cooldown that GameData counts down for `coolTimeKey`.
class CooltimeItem : public Component
{
public:
    Lazy<Sprite> spriteCoolTime; // shrinks during the cooldown; a mirrored overlay grows
    Lazy<Label> labelCoolTime;

    std::string coolTimeKey;
    int32_t coolTimeMax = 0; // seconds

    Action onStartAction, onEndAction; // the cooldown starts, and ends

    /// Starts the cooldown of `key`, and shows it from now on.
    void SetCoolTime(const std::string& key, int32_t nCoolTime, int32_t nCoolTimeMax);
    /// Starts the cooldown of `coolTimeKey` with a duration of `coolTimeMax` seconds. Does nothing if either is not set.
    void Set();
    bool IsCoolTime() const;
    /// Hides the overlay without ending the cooldown. The next update shows the overlay again if a cooldown is running.
    void Clear();
    void ClearKey();

    LAYOUT_FIELDS(spriteCoolTime, labelCoolTime)

protected:
    void created() override;
    void afterUpdated() override;

private:
    void show(bool shows);

    bool subtraction = true;
    bool wasCooling = false; // state at the last update
};
