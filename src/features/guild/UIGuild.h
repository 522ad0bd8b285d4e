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

/// The pages of one guild, the player's own or another.
class UIGuild : public UIInternalBase
{
public:
    /// The one that the pages show; none before the first. It stays while the window is closed.
    inline static Held<LoadMunpa> _sLoadMunpa;

    std::array<Ref<Toggle>, 7> toggle;
    Ref<UIGuildInfo> info;
    Ref<UIGuildQuest> quest;
    Ref<UIGuildHistory> history;
    Ref<UIGuildDungeon> dungeon;
    Ref<UIGuildMember> member;
    Ref<UIGuildSkill> skill;
    Ref<UIGuildWar> war;
    int32_t tab = 0; // the page that is open

    /// Loads a guild to be shown; the action runs when it is there. Without an answer, the player can try again.
    static void RequestLoadMunpa(uint32_t id, Action actionDone = {});
    /// There was no answer: the player can try again, after a second, or close the window.
    static void AskToRetry(const char* origin, Action retry, Action close = {});
    /// Whoever gets a list of the own guild's members hands it over: the player may have another grade there by now. Who
    /// is no longer in it has no guild, and false is the result.
    static bool UpdateMyGrade(std::span<const MunpaMember> members);

    /// Shows the first page of a guild. `isJoinCase`: it is the own one, which may be new to the player.
    void OpenGuildInfo(uint32_t id, bool isJoinCase);
    /// These show a page of the own one.
    void OpenGuildQuest();
    void OpenGuildDungeon();
    void OpenGuildWar();

    /// The player has another one in his guild: the open page has other buttons.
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
