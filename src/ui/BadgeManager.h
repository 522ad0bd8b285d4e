#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <map>
#include <string>
#include <vector>

class BadgeItem;

/// Registers the function CheckBadgePath of a window class. It looks for news, even if the window is not loaded. `when`: a
/// BadgeCheckType. Example:
///
///     BADGE(NGType::Mail, InterMail, Repeat)
#define BADGE(ngType, Class, when)                                                                                     \
    [[maybe_unused]] static const bool badge##Class =                                                                  \
        BadgeManager::registerCheck(ngType, &Class::CheckBadgePath, BadgeManager::BadgeCheckType::when);

/// Tracks which windows have news, and shows it on the badges that lead to them.
class BadgeManager : public MonoSingleton<BadgeManager>
{
public:
    using BadgeTabData = ::BadgeTabData;
    /// Start: check when the player enters a zone. Repeat: also check every minute.
    enum class BadgeCheckType { Start, Repeat };
    using Check = void (*)(Callback<void(bool)> actionResult);
    /// Registers a check during static initialization, for BADGE. False if the window has one already.
    static bool registerCheck(NGType ngType, Check actionCheck, BadgeCheckType type);

    /// Starts the checks after a zone change: one window for each frame.
    void StartCheck();
    void StopCheck();
    /// Clears the news of the character that the player leaves.
    void Forget();
    /// Checks a window for news immediately.
    void CheckBadgePath(NGType ngType);
    /// Checks a window for news after `seconds` + 2; immediately if `seconds` is negative.
    void CheckBadgePath(NGType ngType, float seconds);
    /// Sets whether a window has news.
    void ShowBadgePath(NGType ngType, bool show);
    /// Number of completed rounds of checks since the player entered the game.
    inline static int32_t checkCount = 0;

    // ---- For the window registry
    /// Registers all badges below `go` that lead to windows.
    void SetBadgePath(const Ref<GameObject>& go);
    void RemoveBadgePath(const Ref<GameObject>& go);
    /// Whether this window has a registered check.
    bool IsExists(NGType ngType) const;

    // ---- Seen entries in the tabs of a window
    /// Returns the settings key of the seen entries; empty without a character.
    static std::string GetBadgeKey(NGType ngType);
    static BadgeTabData GetBadgeData(NGType ngType);
    /// Saves the current entries of the SaveTab badges as seen, and returns them.
    static BadgeTabData SaveBadgeData(NGType ngType, const std::vector<Ref<BadgeItem>>& listBadgeItem);

private:
    struct BadgePathData
    {
        NGType ngType;
        Check actionCheck = nullptr;
        BadgeCheckType type = BadgeCheckType::Repeat;
        bool show = false;
        std::vector<Ref<BadgeItem>> listBadgeItem;
    };
    struct CheckKind
    {
        Check actionCheck;
        BadgeCheckType type;
    };
    static std::map<NGType, CheckKind>& checks();

    BadgePathData& Register(NGType ngType);
    Task CheckAll(BadgeCheckType type);
    Task CheckLater(NGType ngType, float seconds);

    std::vector<BadgePathData> dicBadgePath; // windows that a badge leads to
    std::map<NGType, TaskHandle> dicReserve;
};
