#pragma once

#include "engine/Lazy.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

#include <string>

/// Lies over an icon and shows how long something cannot be used yet. The time itself runs in GameData, by its key: all
/// that have the same key show the same.
class CooltimeItem : public Component
{
public:
    Lazy<Sprite> spriteCoolTime; // shrinks as the time runs out; on a mirrored overlay it grows
    Lazy<Label> labelCoolTime;

    std::string coolTimeKey;
    int32_t coolTimeMax = 0; // seconds

    Action onStartAction, onEndAction; // the key begins to cool, and it has cooled

    /// Starts the time of a key, and shows it from now on.
    void SetCoolTime(const std::string& key, int32_t nCoolTime, int32_t nCoolTimeMax);
    /// Starts the same time anew.
    void Set();
    bool IsCoolTime() const;
    /// Hides it until the next look at the time; the time goes on.
    void Clear();
    void ClearKey();

    LAYOUT_FIELDS(spriteCoolTime, labelCoolTime)

protected:
    void created() override;
    void afterUpdated() override;

private:
    void show(bool shows);

    bool subtraction = true;
    bool wasCooling = false; // when it was last looked at
};
