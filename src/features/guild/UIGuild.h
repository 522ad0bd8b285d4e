#pragma once

#include "engine/Slots.h"
#include "engine/ui/Toggle.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"

#include <array>
#include <span>

class UIGuildDungeon;
class UIGuildHistory;
class UIGuildInfo;
class UIGuildMember;
class UIGuildQuest;
class UIGuildSkill;
class UIGuildWar;

/// Pages of a guild: the player's own guild, or another one.
class UIGuild : public UIInternalBase
{
public:
    /// Last guild loaded for the pages, or null if none is loaded.
    inline static Held<LoadMunpa> _sLoadMunpa;

    std::array<Ref<Toggle>, 7> toggle;
    Ref<UIGuildInfo> info;
    Ref<UIGuildQuest> quest;
    Ref<UIGuildHistory> history;
    Ref<UIGuildDungeon> dungeon;
    Ref<UIGuildMember> member;
    Ref<UIGuildSkill> skill;
    Ref<UIGuildWar> war;
    int32_t tab = 0; // current page

    /// Loads a guild for display. `actionDone` runs after success. If the request fails, offers to retry.
    static void RequestLoadMunpa(uint32_t id, Action actionDone = {});
    /// Asks the player whether to retry a failed request. Yes: runs `retry` one second later. No: runs `close`. `origin`: name
    /// of the request.
    static void AskToRetry(const char* origin, Action retry, Action close = {});
    /// Updates the player's grade from the member list of the player's guild. If the player is not in the list, clears the
    /// guild membership and returns false.
    static bool UpdateMyGrade(std::span<const MunpaMember> members);

    /// Shows the first page of a guild. If `isJoinCase` is true, also offers the guild tutorial to a member who has neither
    /// completed nor declined it.
    void OpenGuildInfo(uint32_t id, bool isJoinCase);
    /// Shows the quest page of the player's own guild.
    void OpenGuildQuest();
    /// Shows the dungeon page of the player's own guild.
    void OpenGuildDungeon();
    /// Shows the war page of the player's own guild.
    void OpenGuildWar();

    /// Updates the tabs and the current page for the player's current grade.
    void OnNewGrade();

    void OnClose() override;

    LAYOUT_FIELDS(toggle, info, quest, history, dungeon, member, skill, war)
    LAYOUT_HANDLERS(On(toggle, OnTab1, OnTab2, OnTab3, OnTab4, OnTab5, OnTab6, OnTab7))

protected:
    void created() override;

private:
    void OnTab1() { SetToggleTab(0); }
    void OnTab2() { SetToggleTab(1); }
    void OnTab3() { SetToggleTab(2); }
    void OnTab4() { SetToggleTab(3); }
    void OnTab5() { SetToggleTab(4); }
    void OnTab6() { SetToggleTab(5); }
    void OnTab7() { SetToggleTab(6); }
    void SetToggleTab(int32_t newTab);
    void OpenTab(int32_t newTab);
    void OpenOwnGuild(int32_t newTab);
    void LoadAgain();
    void TogglePreSet();
    std::array<Ref<UIInternalBase>, 7> pages() const;
};
LAYOUT_COMPILED_ONCE(UIGuild)
