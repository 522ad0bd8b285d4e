#pragma once

#include "features/guild/UIGuild.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

class Atlas;
class Sprite;
class UIGuildMake;
class UIGuildSearch;
struct _CREATURE_PC;
struct _MUNPA_DATA;

/// Guild window: shows a guild, or lets the player find or create one.
class InterGuild : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 8;
    enum class eGuildTab : int32_t { Info = 1, Quest, History, Dungeon, Member, Skill }; // badge keys of the tabs
    inline static int32_t _sMemberCount = 0; // member count of the player's guild at the last update
    inline static int32_t nReqMemberCount = 0, nReqHistoryCount = 0; // counts at the player's last visit, for badges

    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuild> uiGuild;
    Ref<UIGuildSearch> uiGuildSearch;
    Ref<UIGuildMake> uiGuildMake;

    /// Checks whether the guild has news for the player, and passes the result to `actionResult`. If a request fails,
    /// `actionResult` may never run.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    void CheckNewContent(bool update) override;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Shows the guild that the player belongs to or has applied to, or else the guild search.
    void UpdateData();
    void UpdateLanguage() override;
    void UpdateRubyGold() override;
    /// Updates the guild pages after a possible change of the player's membership.
    void Repaint() override;

    // ---- Opening a tab
    /// Shows any guild by its id.
    void OpenGuildInfo(int32_t id);
    void OpenGuildQuest();
    void OpenGuildDungeon();
    void OpenGuildWar();
    /// Opens the dungeon tab if the player has just returned from the guild dungeon to the field.
    static void CheckGuildUI();

    /// Shows notices of new applications if the player is a leader of the guild.
    static void NotifyRequests();
    /// Whether the player is the guild master, or an elder of a guild whose master is an NPC.
    static bool IsInMastersPlace();
    /// Leaves the guild, or withdraws the application to it, if the player confirms that.
    static void Leave();
    /// Sets the player's guild and grade, and updates the guild window. Uses only the id of `munpa` if the guild stays the
    /// same. An empty `munpa` means that the player has no guild.
    static void SetMyMunpa(const _MUNPA_DATA& munpa, eMUNPAGRADE grade);
    static void unregistMunpaMember();
    /// Applies guild and grade from the server's record of the own character. Another member may have changed them.
    static void HearOfMembership(const _CREATURE_PC& own);
    /// Updates the guild name and mark above the own character.
    static void UpdateMyMunpa();

    /// Shows a guild mark by its sprite name.
    static void SetSprite(const Ref<Sprite>& sprite, const std::string& mark);
    static Held<Atlas> GetGuildIcon();

    LAYOUT_FIELDS(uiTitlebar, uiGuild, uiGuildSearch, uiGuildMake)

protected:
    void started() override;

private:
    void OpenUpdateData();
    /// Goes back to the guild search if another page is open and the player has neither a guild nor an application. Returns
    /// whether the page has changed.
    bool OnBack();
};
LAYOUT_COMPILED_ONCE(InterGuild)
