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

/// The guild, or the way to one.
class InterGuild : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 8;
    enum class eGuildTab : int32_t { Info = 1, Quest, History, Dungeon, Member, Skill }; // for badges
    inline static int32_t _sMemberCount = 0;                         // of the own guild, when it was last loaded
    inline static int32_t nReqMemberCount = 0, nReqHistoryCount = 0; // that the player knows of

    Ref<UITitlebar> uiTitlebar;
    Ref<UIGuild> uiGuild;
    Ref<UIGuildSearch> uiGuildSearch;
    Ref<UIGuildMake> uiGuildMake;

    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    void CheckNewContent(bool update) override;

    void OnOpen() override;
    void OnClose(bool bBack) override;
    /// The own guild, or the search for one.
    void UpdateData();
    void UpdateLanguage() override;
    void UpdateRubyGold() override;
    /// Meanwhile the player may have been let in, or removed.
    void Repaint() override;

    // ---- To a page at once
    /// Any guild.
    void OpenGuildInfo(int32_t id);
    void OpenGuildQuest();
    void OpenGuildDungeon();
    void OpenGuildWar();
    /// In a new zone: the window opens again when the player comes back from the guild's dungeon.
    static void CheckGuildUI();

    /// Who leads it reads once who wants to be let in.
    static void TellWhoAsks();
    /// He does what only the master may: elders do where a villager leads.
    static bool IsInMastersPlace();
    /// Asks the player first. Who only waits to be let in does so no more.
    static void Leave();
    /// The player's guild, and what he is in it, from now on; an empty one when he has none. However that has come, it is
    /// kept in several places: all of them hear of it here, and the window shows it.
    static void SetMyMunpa(const _MUNPA_DATA& munpa, eMUNPAGRADE grade);
    static void unregistMunpaMember();
    /// What the server says of the own character: somebody else may have let him in, removed him, or changed his grade.
    static void HearOfMembership(const _CREATURE_PC& own);
    /// The own character wears the name and the mark that the player's record has now.
    static void UpdateMyMunpa();

    /// Shows the mark of a guild, by the name that the guild's records have for it.
    static void SetSprite(const Ref<Sprite>& sprite, const std::string& mark);
    static Held<Atlas> GetGuildIcon();

    LAYOUT_FIELDS(uiTitlebar, uiGuild, uiGuildSearch, uiGuildMake)

protected:
    void started() override;

private:
    void OpenUpdateData();
    /// From one panel to the one before; false when the window closes.
    bool OnBack();
};
LAYOUT_COMPILED_ONCE(InterGuild)
