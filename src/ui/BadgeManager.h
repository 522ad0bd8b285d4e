#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <map>
#include <string>
#include <vector>

class BadgeItem;

/// Registers the static function CheckBadgePath of a window class, which checks whether the window has news. The check also
/// works while the window is not loaded. `when`: a BadgeCheckType. Example:
///
///     BADGE(NGType::Mail, InterMail, Repeat)
#define BADGE(ngType, Class, when)                                                                                     \
    [[maybe_unused]] static const bool badge##Class =                                                                  \
        BadgeManager::registerCheck(ngType, &Class::CheckBadgePath, BadgeManager::BadgeCheckType::when);

/// Badge manager: tracks which windows have news, and shows the badges that lead to these windows.
class BadgeManager : public MonoSingleton<BadgeManager>
{
public:
    using BadgeTabData = ::BadgeTabData;
    /// Start: check when the player enters a zone. Repeat: also check every minute.
    enum class BadgeCheckType { Start, Repeat };
    using Check = void (*)(Callback<void(bool)> actionResult);
    /// Registers the function that checks a window for news. False if the window already has such a function.
    static bool registerCheck(NGType ngType, Check actionCheck, BadgeCheckType type);

    /// Restarts the regular checks of the windows for news.
    void StartCheck();
    void StopCheck();
    /// Stops the checks, and marks all windows as without news.
    void Forget();
    /// Starts the check of a window for news at once. Does nothing if the window has no registered check, or no badge.
    void CheckBadgePath(NGType ngType);
    /// Checks a window for news after `seconds` + 2; immediately if `seconds` is negative.
    void CheckBadgePath(NGType ngType, float seconds);
    /// Sets whether a window has news.
    void ShowBadgePath(NGType ngType, bool show);
    /// Number of completed rounds of checks since the player entered the game.
    inline static int32_t checkCount = 0;

    // ---- For the window registry
    /// Registers the badges on `go` and its descendants for the windows that they lead to.
    void SetBadgePath(const Ref<GameObject>& go);
    void RemoveBadgePath(const Ref<GameObject>& go);
    /// Whether the window has a registered check.
    static bool IsExists(NGType ngType) { return checks().contains(ngType); }

    // ---- Seen entries in the tabs of a window
    /// Returns the settings key for the seen entries in the tabs of a window. Empty if there is no player record.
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
