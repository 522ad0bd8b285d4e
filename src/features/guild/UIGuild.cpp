/*
 * Runs the guild window's pages: it loads a guild, decides which tabs the player may use, and
 * switches between them. An opening method first shows the window, then requests the guild; once
 * it is loaded, TogglePreSet enables the tabs and OpenTab opens the page. The loaded guild is
 * shared through the static `_sLoadMunpa`, and `tab` holds the current page. Page numbers index
 * the toggles, the pages and the event names alike, so their orders must agree.
 */
#include "features/guild/UIGuild.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/ToggledObjects.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildDungeon.h"
#include "features/guild/UIGuildHistory.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIGuildMember.h"
#include "features/guild/UIGuildQuest.h"
#include "features/guild/UIGuildSkill.h"
#include "features/guild/UIGuildWar.h"
#include "features/quests/TutorialManager.h"
#include "net/protocol/records/User.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"

LAYOUT_COMPILED_HERE(UIGuild)

namespace
{
PART("UI/Parts/UIGuild.json", UIGuild)

enum Page : int32_t { Info, Quest, History, Dungeon, Member, Skill, War };

// The loaded guild is static and outlives the window, so it has to be dropped here or the next
// character would find it.
ON_CHARACTER_LEFT { UIGuild::_sLoadMunpa = nullptr; }
} // namespace

// ---- Requests

void UIGuild::AskToRetry(const char* origin, Action retry, Action close)
{
    const auto answered = [retry, close](bool again) {
        if (!again) return close();
        NGUIManager::instance()->startTask(UICommon::WaitSeconds(1, retry));
    };
    MessageBox::MessageData data(StringMng::Format("{0}\r\n[{1}]", Localization::text("ErrorReConnect"), origin),
                                 answered, 0, MessageBox::BS_OKCANCEL);
    data.button1 = {Localization::text("Retry")};
    data.button2 = {Localization::text("Close")};
    MessageBox::Set(data);
}

void UIGuild::RequestLoadMunpa(uint32_t id, Action actionDone)
{
    RequestMunpa("munpa", id, [id, actionDone](const Json* reply) {
        if (!reply)
            return AskToRetry(
                "UIGuild::RequestLoadMunpa", [id, actionDone] { RequestLoadMunpa(id, actionDone); },
                [] { window<InterGuild>(NGType::Guild)->OnClose(false); });
        const auto munpa = std::make_shared<LoadMunpa>(fromJson<LoadMunpa>(*reply));
        // Tested before `_sLoadMunpa` is assigned, so the previously loaded guild stays.
        // `actionDone` does not run, and the message appears only if the guild pages are still
        // open.
        if (munpa->munpaid == 0) { // disbanded
            constexpr uint32_t noSuchGuild = 710;
            const auto shown = shownWindow<InterGuild>(NGType::Guild);
            if (!shown || !shown->uiGuild->isActive()) return;
            MessageBox::Set(TableHelper::GetString(noSuchGuild));
            return shown->OnClose(true);
        }
        _sLoadMunpa = munpa;
        // Keeps the points, gold and member count of a watched guild from replacing those of the
        // player's own.
        if (!GameData::Inst()->bIsGuildWatch(_sLoadMunpa->munpaid)) {
            user().MunpaData.nPoint = _sLoadMunpa->point;
            user().MunpaData.nGold = _sLoadMunpa->gold;
            InterGuild::_sMemberCount = _sLoadMunpa->membercount;
        }
        actionDone();
    });
}

bool UIGuild::UpdateMyGrade(std::span<const MunpaMember> members)
{
    const auto own = std::ranges::find(members, user().dwPlayerID, &MunpaMember::playerid);
    if (own == members.end()) {
        InterGuild::unregistMunpaMember();
        return false;
    }
    InterGuild::SetMyMunpa(user().MunpaData, own->munpagrade);
    return true;
}

// ---- Opening and closing

void UIGuild::created()
{
    for (const auto& each : toggle) {
        each->setEnabled(false); // enabled after loading
        if (const auto objects = each->object()->get<ToggledObjects>())
            objects->activate.clear(); // SetToggleTab() opens it
    }
}

void UIGuild::OpenGuildInfo(uint32_t id, bool isJoinCase)
{
    UIInternalBase::OnOpen();
    const auto loaded = [this, isJoinCase] {
        // The window may have been closed while the guild was loading.
        if (!object()->isActive()) return;
        // Needs the loaded guild, whose id it compares with that of the player's guild.
        TogglePreSet();
        OpenTab(Info);
        if (isJoinCase && user().MunpaMemberData.eMunpaGrade >= eMUNPAGRADE::eMUNPAGRADE_NORMAL)
            TutorialManager::CheckTutorialButtonClick(2700, 1, nullptr);
    };
    RequestLoadMunpa(id, {this, loaded});
}

void UIGuild::OpenGuildQuest() { OpenOwnGuild(Quest); }
void UIGuild::OpenGuildDungeon() { OpenOwnGuild(Dungeon); }
void UIGuild::OpenGuildWar() { OpenOwnGuild(War); }

void UIGuild::OpenOwnGuild(int32_t newTab)
{
    if (!GameData::Inst()->bIsMunpaMember()) return baseNGUI.as<InterGuild>()->UpdateData(); // joins first
    UIInternalBase::OnOpen();
    const auto loaded = [this, newTab] {
        if (!object()->isActive()) return;
        TogglePreSet();
        OpenTab(newTab);
    };
    RequestLoadMunpa(user().MunpaData.dwMunpaID, {this, loaded});
}

void UIGuild::OnNewGrade()
{
    if (!object()->isActive() || !_sLoadMunpa) return;
    TogglePreSet();
    // `tab` is also the index into pages(), so the page is the one now shown.
    const auto page = pages()[static_cast<size_t>(tab)];
    if (tab != Info) page->OnClose(); // others ignore a second opening
    page->OnOpen();
    LoadAgain();
}

/// Reloads the guild if its first page is shown, since other members may have changed it.
void UIGuild::LoadAgain()
{
    if (tab == Info && _sLoadMunpa) RequestLoadMunpa(_sLoadMunpa->munpaid, {this, [this] { info->OnOpen(); }});
}

void UIGuild::OnClose()
{
    info->ReqRefreshMunpa();
    // Closes all pages, not just the current one.
    for (const auto& page : pages()) page->OnClose();
    for (const auto& each : toggle) {
        // Without notice, since a notified change would run the tab handlers while the window
        // closes.
        each->setWithoutNotice(false);
        // The tabs stay disabled until the next guild is loaded and TogglePreSet() runs.
        each->setEnabled(false);
    }
    tab = Info;
    UIInternalBase::OnClose();
}

// ---- Pages

std::array<Ref<UIInternalBase>, 7> UIGuild::pages() const
{
    // Must keep the order of Page and of `toggle`.
    return {info, quest, history, dungeon, member, skill, war};
}

void UIGuild::SetToggleTab(int32_t newTab)
{
    // Switching tabs also notifies the toggle that goes off; only the one that is now on may open
    // its page.
    if (!Toggle::current()->value()) return;
    OpenTab(newTab);
    LoadAgain();
}

void UIGuild::OpenTab(int32_t newTab)
{
    constexpr std::array events{
        "", "guild_quest", "guild_history", "guild_dungeon", "guild_member", "guild_skill", "guild_war"};
    // `tab` changes before the pages are called, so they already see the new page as current.
    const auto before = static_cast<size_t>(std::exchange(tab, newTab)), index = static_cast<size_t>(newTab);
    toggle[index]->setWithoutNotice(true);
    // Opening the current tab again skips the closing. The first opening after OnClose() is such a
    // case, since `tab` is then Info.
    if (before != index) pages()[before]->OnClose();
    if (newTab != Info) Analytics::LogEvent(events[index]);
    pages()[index]->OnOpen();
}

/// Updates which tabs are available to the player.
void UIGuild::TogglePreSet()
{
    constexpr int32_t wars = 25;
    UICommon::Show(toggle[War], GameData::CheckContentLimit(wars));
    const bool isMember = user().MunpaMemberData.eMunpaGrade >= eMUNPAGRADE::eMUNPAGRADE_NORMAL;
    // With no guild loaded yet, a member's own guild is assumed.
    const bool isOwn = isMember && user().MunpaData.dwMunpaID != 0 &&
                       (!_sLoadMunpa || _sLoadMunpa->munpaid == user().MunpaData.dwMunpaID);
    toggle[Info]->setEnabled(true);
    // The member page needs just membership in some guild, even while another guild is shown. The
    // others need the player's own guild.
    for (const int32_t page : {Quest, History, Dungeon, Member, Skill, War})
        EnableUnless(toggle[static_cast<size_t>(page)],
                     (page == Member ? isMember : isOwn) ? "" : Localization::text("WhyNot.OtherGuild"));
}
