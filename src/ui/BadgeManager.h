#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <map>
#include <string>
#include <vector>

class BadgeItem;

/// Beside its CheckBadgePath, a window says that it can tell whether it has news without being there, and when it is asked:
///
///     BADGE(NGType::Mail, InterMail, Repeat)
#define BADGE(ngType, Class, when)                                                                                     \
    [[maybe_unused]] static const bool badge##Class =                                                                  \
        BadgeManager::registerCheck(ngType, &Class::CheckBadgePath, BadgeManager::BadgeCheckType::when);

/// Knows which windows have news, and shows it on the badges that lead to them. It looks for itself when the player has
/// entered a zone, and from then on every minute.
class BadgeManager : public MonoSingleton<BadgeManager>
{
public:
    using BadgeTabData = ::BadgeTabData;
    /// When it looks: only when the player has entered a zone, or every minute.
    enum class BadgeCheckType { Start, Repeat };
    using Check = void (*)(Callback<void(bool)> actionResult);
    /// For BADGE, from the start of the program on. Always true.
    static bool registerCheck(NGType ngType, Check actionCheck, BadgeCheckType type);

    /// In a new zone: looks at all windows, one in each frame.
    void StartCheck();
    void StopCheck();
    /// The player leaves the character that has these news.
    void Forget();
    /// Looks whether a window has news: now, or some seconds later.
    void CheckBadgePath(NGType ngType);
    void CheckBadgePath(NGType ngType, float seconds);
    /// A window has news, or no more.
    void ShowBadgePath(NGType ngType, bool show);
    /// How often it has looked at all windows since the player entered the game.
    inline static int32_t checkCount = 0;

    // ---- For the registry of windows
    /// Takes note of the badges below an object that lead to windows.
    void SetBadgePath(const Ref<GameObject>& go);
    void RemoveBadgePath(const Ref<GameObject>& go);
    /// Whether it can tell if this window has news. All others tell it themselves, and have to be loaded for that.
    bool IsExists(NGType ngType) const;

    // ---- What the character has seen in the tabs of a window
    /// Under which the settings keep it; empty when there is no character.
    static std::string GetBadgeKey(NGType ngType);
    static BadgeTabData GetBadgeData(NGType ngType);
    /// All that is there now in the tabs of these badges.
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

    std::vector<BadgePathData> dicBadgePath; // those that a badge leads to
    std::map<NGType, TaskHandle> dicReserve;
};
