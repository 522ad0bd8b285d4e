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

/// Guild window: the player's guild, or the ways to find or create one.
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

    /// Reports whether any tab has something new.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    void CheckNewContent(bool update) override;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// Shows the player's guild, or the guild search.
    void UpdateData();
    void UpdateLanguage() override;
    void UpdateRubyGold() override;
    /// Updates the window, since the player's membership may have changed meanwhile.
    void Repaint() override;

    // ---- Opening a tab
    /// Shows any guild by its id.
    void OpenGuildInfo(int32_t id);
    void OpenGuildQuest();
    void OpenGuildDungeon();
    void OpenGuildWar();
    /// After a change of zone: opens the dungeon tab again when the player returns from the guild dungeon.
    static void CheckGuildUI();

    /// Shows a notice to the guild's leaders for each new application.
    static void NotifyRequests();
    /// Whether the player has the guild master's rights. Elders have them if the master is an NPC.
    static bool IsInMastersPlace();
    /// Leaves the guild, or withdraws the application to it, if the player confirms that.
    static void Leave();
    /// Sets the player's guild and grade, and updates the window. An empty guild: the player has none.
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
    /// Returns to the previous panel. False if there is none.
    bool OnBack();
};
LAYOUT_COMPILED_ONCE(InterGuild)
