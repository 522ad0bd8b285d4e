#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <string>
#include <vector>

class BadgeItem;
class GameObject;

/// Knows which windows have news, and shows it on the badges that lead to them. It looks after each change of zone and
/// once a minute.
class BadgeManager : public MonoSingleton<BadgeManager>
{
public:
    using BadgeTabData = ::BadgeTabData;

    /// In a new zone: looks everywhere, from now on again and again.
    void StartCheck();
    void StopCheck();
    /// Looks whether this window has news, now or after some seconds.
    void CheckBadgePath(NGType ngType);
    void CheckBadgePath(NGType ngType, float seconds);
    /// This window has news, or no more.
    void ShowBadgePath(NGType ngType, bool show);
    /// How often it has looked everywhere since the player entered the game.
    inline static int32_t checkCount = 0;

    // ---- For the registry of the windows
    /// The badges below an object that lead to windows.
    void SetBadgePath(const Ref<GameObject>& go);
    void RemoveBadgePath(const Ref<GameObject>& go);
    /// Whether it can look there by itself. Other windows are loaded, and show their badges themselves.
    bool IsExists(NGType ngType) const;

    // ---- What the player has seen in the tabs of a window, by character
    /// Empty before there is a character.
    static std::string GetBadgeKey(NGType ngType);
    static BadgeTabData GetBadgeData(NGType ngType);
    static BadgeTabData SaveBadgeData(NGType ngType, const std::vector<Ref<BadgeItem>>& listBadgeItem);
};
