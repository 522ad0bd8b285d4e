/*
 * Runs the guild window and keeps the client's record of the player's membership. Opening the
 * window first fetches the member list, so that UpdateData chooses between the player's guild and
 * the search by current data. HearOfMembership and Leave both lead to SetMyMunpa, which compares
 * the old state with the new one, notifies the player and updates what depends on it. Badges come
 * from comparing counts of the web API with counts in the settings: opening the window marks them
 * as seen, while CheckBadgePath only looks.
 */
#include "features/guild/InterGuild.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Settings.h"
#include "engine/ui/Sprite.h"
#include "features/guild/GuildRequests.h"
#include "features/guild/InterManor.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "features/guild/UIGuildInfo.h"
#include "features/guild/UIGuildMake.h"
#include "features/guild/UIGuildSearch.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestInfo.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/overhead/UIEntityText.h"

LAYOUT_COMPILED_HERE(InterGuild)

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterGuild.prefab", InterGuild)

using Tab = InterGuild::eGuildTab;
using Report = Callback<void(Tab)>;
using Ended = Callback<void(bool)>; // receives whether the service has replied

// Replies with the members or the applications update this, and IsInMastersPlace reads it.
bool doEldersDecide = false; // the guild master is an NPC

// The flag belongs to one character's guild and would otherwise carry over to the next character.
ON_CHARACTER_LEFT { doEldersDecide = false; }

void tell(const char* text, const UserText& name)
{
    InterChattingMini::AddNotice(StringMng::Format(Localization::text(text), name));
}

/// Calls `report` for the quest tab if the player has guild quests left today but has accepted none, or if an accepted one has a
/// reward to claim.
void CheckNewQuest(const Report& report)
{
    if (user().nQuestCount[+eQUESTCOUNT::QUESTCOUNT_MUNPA] == 0) return;
    const auto quests = QuestManager::instance()->_guildQeust.All();
    const auto isIn = [](eQUESTSTATE state) {
        return [state](const auto& quest) { return quest->eQuestState == state; };
    };
    // For an empty list all_of is true, so having quests left today is then enough for a report.
    if (std::ranges::all_of(quests, isIn(eQUESTSTATE::QUESTSTATE_NONE)) ||
        std::ranges::any_of(quests, isIn(eQUESTSTATE::QUESTSTATE_REWARD)))
        report(Tab::Quest);
}

/// Calls `report` for `tab` if the count that the web API returns has changed since the player last saw it. If `sees` is true,
/// stores the new count as seen.
void CheckCount(const std::string& action, const char* key, int32_t& known, Tab tab, bool sees, const Report& report,
                const Ended& ended)
{
    // The key contains the player's ID, for example "42_HistoryCount" for player 42, so characters
    // on one device do not share what they have seen.
    const std::string setting = std::to_string(user().dwPlayerID) + key;
    known = static_cast<int32_t>(Settings::integer(setting));
    // `known` is captured by reference and used when the reply arrives, so it must outlive the
    // request. The static counters of InterGuild do.
    RequestMunpa(action, user().MunpaData.dwMunpaID, [&known, setting, tab, sees, report, ended](const Json* reply) {
        // A failed request falls back to the known count. That reports no change and stores
        // nothing, and `ended` receives false.
        const auto count = reply ? static_cast<int32_t>((*reply)["returncode"].toInt()) : known;
        if (count != known) report(tab);
        if (count != known && sees) {
            known = count;
            Settings::setInteger(setting, count);
            Settings::save();
        }
        ended(reply != nullptr);
    });
}

void CheckBadgeTab(bool sees, const Report& report, const Ended& ended = {})
{
    // Answers at once from local data and does not call `ended`, so a caller counts two endings,
    // not three.
    CheckNewQuest(report);
    CheckCount("checkmunpalog", "_HistoryCount", InterGuild::nReqHistoryCount, Tab::History, sees, report, ended);
    CheckCount("checkmunpamembers", "_MemberCount", InterGuild::nReqMemberCount, Tab::Member, sees, report, ended);
}
} // namespace

// ---- Opening and closing

void InterGuild::started() { UpdateLanguage(); }
void InterGuild::UpdateLanguage() { uiTitlebar->SetTitle(TableHelper::GetString(233)); }
void InterGuild::UpdateRubyGold() { uiGuild->info->ShowWhatCanBeGiven(); }

void InterGuild::OnOpen()
{
    if (!GameData::CheckContentLimit(ContentLimit, true)) return;
    OpenUpdateData();
    CheckNewContent(false);
}

/// Opens the window. If the player has a guild, first updates the player's membership from its member list.
void InterGuild::OpenUpdateData()
{
    const auto show = [this] {
        NGUIBehaviour::OnOpen();
        UpdateData();
    };
    if (user().MunpaData.dwMunpaID == 0) return show();
    const auto answered = [this, show](const Json* reply) {
        if (!reply) return UIGuild::AskToRetry("InterGuild::OpenUpdateData", {this, &InterGuild::OpenUpdateData});
        if (!reply->has("munpamembers")) return;
        if (reply->has("eldersdecide")) // earlier services only include it in the applications
            doEldersDecide = (*reply)["eldersdecide"].toBool();
        const auto members = MunpaRows<MunpaMember>((*reply)["munpamembers"]);
        // Applicants are in the list too but are not members yet: ten rows with two applicants
        // give a count of 8.
        _sMemberCount = static_cast<int32_t>(std::ranges::count_if(
            members, [](const MunpaMember& member) { return member.munpagrade != eMUNPAGRADE::eMUNPAGRADE_AWAITER; }));
        // Has to come before `show`, because UpdateData picks the page by the player's membership.
        UIGuild::UpdateMyGrade(members);
        show();
    };
    RequestMunpa("munpamembers", user().MunpaData.dwMunpaID, {this, answered});
}

void InterGuild::UpdateData()
{
    uiTitlebar->UpdateData();
    uiGuildMake->OnClose();
    // A member gets the page of their own guild. Anyone else gets the search, from which the page
    // for founding a guild can be opened.
    if (user().MunpaData.dwMunpaID != 0) {
        uiGuildSearch->OnClose();
        return uiGuild->OpenGuildInfo(user().MunpaData.dwMunpaID, true);
    }
    uiGuild->OnClose();
    uiGuildSearch->Open({this, [this] { uiGuildMake->OnOpen(); }});
}

void InterGuild::Repaint()
{
    if (!uiGuild->object()->isActive()) return;
    // With a loaded guild it is enough to apply the grade again; otherwise the page has to be
    // requested anew.
    if (UIGuild::_sLoadMunpa)
        uiGuild->OnNewGrade();
    else
        UpdateData();
}

bool InterGuild::OnBack()
{
    // A player without a guild can be looking at another guild's page through OpenGuildInfo. Going
    // back then leads to the search instead of closing the window.
    const bool isElsewhere = user().MunpaData.dwMunpaID == 0 && uiGuild->object()->isActive();
    if (!isElsewhere && !uiGuildMake->object()->isActive()) return false;
    UpdateData();
    return true;
}

void InterGuild::OnClose(bool bBack)
{
    // A step back inside the window uses up the back action, and the window stays open.
    if (bBack && IsOpened() && OnBack()) return;
    NGUIBehaviour::OnClose(bBack);
    for (const Ref<UIInternalBase>& panel :
         {Ref<UIInternalBase>(uiGuildSearch), Ref<UIInternalBase>(uiGuildMake), Ref<UIInternalBase>(uiGuild)})
        panel->OnClose();
    // Opening the window may have stored new counts as seen, so the badge is checked again.
    checkBadge(NGType::Guild);
}

// ---- Opening a tab

void InterGuild::OpenGuildInfo(int32_t id)
{
    NGUIBehaviour::OnOpen();
    uiGuildSearch->OnClose();
    uiGuild->OpenGuildInfo(static_cast<uint32_t>(id), false);
}

void InterGuild::OpenGuildQuest()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData();
    uiGuild->OpenGuildQuest();
}

void InterGuild::OpenGuildDungeon()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData();
    uiGuild->OpenGuildDungeon();
}

void InterGuild::OpenGuildWar()
{
    NGUIBehaviour::OnOpen();
    uiTitlebar->UpdateData();
    uiGuild->OpenGuildWar();
}

void InterGuild::CheckGuildUI()
{
    const auto game = GameData::Inst();
    // Remembers the current zone for the next call and returns the previous one. Only the step
    // from the guild dungeon to the field reopens the dungeon tab.
    const eZONETYPE before = std::exchange(game->_MunpaZoneType, game->curZoneType);
    if (game->curZoneType == eZONETYPE::ZONETYPE_FIELD && before == eZONETYPE::ZONETYPE_MUNPA_DUNGEON)
        window<InterGuild>(NGType::Guild)->OpenGuildDungeon();
}

// ---- Membership

void InterGuild::UpdateMyMunpa()
{
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own || !own->info) return;
    const _MUNPA_DATA& munpa = user().MunpaData;
    own->info->dwMunpaID = munpa.dwMunpaID;
    own->info->eMunpaGrade = user().MunpaMemberData.eMunpaGrade;
    // Without a guild the name is emptied, so that the text above the character does not keep the
    // former one.
    own->info->szMunpaName = munpa.dwMunpaID != 0 ? munpa.szMunpaName.view() : "";
    own->info->szMark = munpa.szMark;
    if (own->entityText && own->entityText->entityInfo) own->entityText->entityInfo->UpdateMunpa(*own->info);
}

bool InterGuild::IsInMastersPlace()
{
    using enum eMUNPAGRADE;
    const auto game = GameData::Inst();
    // Seniors stand in for the master only in guilds whose master is an NPC.
    return game->bIsGuildGrade(eMUNPAGRADE_MASTER) || (doEldersDecide && game->bIsGuildGrade(eMUNPAGRADE_SENIOR));
}

void InterGuild::NotifyRequests()
{
    if (!GameData::Inst()->bIsGuildManager()) return;
    RequestMunpa("munpaawaitors", user().MunpaData.dwMunpaID, [](const Json* reply) {
        if (!reply) return;
        doEldersDecide = (*reply)["eldersdecide"].toBool();
        InterChattingMini::NotifyRequests("InterGuild.Asks", MunpaRows<MunpaMember>((*reply)["munpamembers"]));
    });
}

void InterGuild::Leave()
{
    const bool isMember = GameData::Inst()->bIsMunpaMember();
    const auto leave = [isMember](bool yes) {
        if (!yes) return;
        const auto left = [](const auto&) {
            // Must precede unregistMunpaMember, because SetMyMunpa takes the stored grade as the
            // previous one when it chooses a notice.
            user().MunpaMemberData.eMunpaGrade = eMUNPAGRADE::eMUNPAGRADE_KICKOUT; // suppresses the notice
            unregistMunpaMember();
        };
        packets().Send_ReqKickoutMunpa(covered(left), user().MunpaData.dwMunpaID,
                                       static_cast<int32_t>(user().dwPlayerID),
                                       +(isMember ? MunpaDrop::Leaves : MunpaDrop::NotLetIn), user().szNickName.view());
    };
    MessageBox::MessageData question(isMember ? TableHelper::GetString(742)
                                              : Localization::text("InterGuild.AskWithdraw"),
                                     leave, 0, MessageBox::BS_OKCANCEL);
    // The membership at the time of asking is captured and compared. If an application is accepted
    // while the question is open, bIsMunpaMember changes, and the answer would no longer fit the
    // question.
    question.funcClose = [isMember, id = user().MunpaData.dwMunpaID] { // application already decided
        return GameData::Inst()->bIsGuildWatch(id) || GameData::Inst()->bIsMunpaMember() != isMember;
    };
    MessageBox::Set(question);
}

void InterGuild::HearOfMembership(const _CREATURE_PC& own)
{
    const _MUNPA_DATA& known = user().MunpaData;
    // For the same guild the known record is passed on, since the character only has the ID, name
    // and mark. For another guild these three have to do until SetMyMunpa has requested the full
    // record.
    if (own.dwMunpaID == known.dwMunpaID) return SetMyMunpa(known, own.eMunpaGrade);
    SetMyMunpa({.dwMunpaID = own.dwMunpaID, .szMunpaName = own.szMunpaName, .szMark = own.szMark}, own.eMunpaGrade);
}

void InterGuild::unregistMunpaMember() { SetMyMunpa({}, {}); }

void InterGuild::SetMyMunpa(const _MUNPA_DATA& munpa, eMUNPAGRADE grade)
{
    using enum eMUNPAGRADE;
    const uint32_t id = munpa.dwMunpaID;
    const bool isOther = user().MunpaData.dwMunpaID != id;
    // Read before the record is replaced below, because the notices and isNewMember depend on the
    // former grade.
    const eMUNPAGRADE before = user().MunpaMemberData.eMunpaGrade;
    // Nothing has changed: still no guild, or the same guild with the same grade.
    if (!isOther && (id == 0 || before == grade)) return;
    // An applicant whose guild becomes 0 was refused; one with the same guild and a new grade was
    // accepted. A switch to another guild gives no notice. The name is that of the old guild, so
    // this has to happen before the record is replaced.
    if (before == eMUNPAGRADE_AWAITER && (id == 0 || !isOther))
        tell(id == 0 ? "InterGuild.Refused" : "InterGuild.Accepted", user().MunpaData.szMunpaName);
    if (before >= eMUNPAGRADE_NORMAL && id == 0) tell("InterGuild.Removed", user().MunpaData.szMunpaName);
    if (isOther) {
        user().MunpaData = munpa;
        user().MunpaMemberData = {};
        user().AgitData = {};
    }
    // Without a guild, the loaded guild, its quests and the arena state would be left over from
    // the former one.
    if (id == 0) {
        UIGuild::_sLoadMunpa = nullptr;
        QuestManager::instance()->_guildQeust.Clear();
        if (const auto alarm = MunpaArenaAlarm::Get()) alarm->ReceiveArenaState({});
    }
    // Set after the reset above, which would otherwise erase the new grade, and before
    // UpdateMyMunpa, which copies it to the character.
    user().MunpaMemberData.eMunpaGrade = grade;
    UpdateMyMunpa();
    if (const auto tracker = window<InterQuickQuest>(NGType::QuickQuest)) tracker->UpdateGuildItem();

    // Joining another guild as a member counts, and so does an accepted application. A promotion
    // from one member grade to another does not, and needs no new record.
    const bool isNewMember = id != 0 && grade >= eMUNPAGRADE_NORMAL && (isOther || before == eMUNPAGRADE_AWAITER);
    if (isNewMember) { // load the full record
        const auto refreshed = [](const Held<_PACKET_SERVER_CLIENT_REFRESH_MUNPA>& reply) {
            // The player may have left or changed the guild while the request was running; a late
            // reply must not overwrite the present record.
            if (reply->nReturnCode > 0 && user().MunpaData.dwMunpaID == reply->dwMunpaID)
                user().MunpaData = reply->MunpaData;
            return 0; // shown elsewhere
        };
        packets().Send_ReqRefreshMunpa(refreshed, id);
    }
    if (id != 0 && grade >= eMUNPAGRADE_NORMAL) InterManor::Changed(); // the player's rights have changed
    NotifyRequests();
    const auto shown = shownWindow<InterGuild>(NGType::Guild);
    if (!shown) return;
    // Another guild or a new membership needs a different page or new data. For a mere change of
    // grade the open page is adjusted in place.
    if (isOther || isNewMember)
        shown->UpdateData();
    else
        shown->uiGuild->OnNewGrade();
}

Held<Atlas> InterGuild::GetGuildIcon()
{
    static auto* const atlas = new Held<Atlas>; // never unloaded
    // Loaded at the first use and shared by later calls. While it is null, each call tries again.
    if (!*atlas) *atlas = Assets::load<Atlas>("UI/Img/Icons/Guild_icon/Guild_icon.asset");
    return *atlas;
}

void InterGuild::SetSprite(const Ref<Sprite>& sprite, const std::string& mark)
{
    if (!sprite) return;
    sprite->setAtlas(GetGuildIcon());
    sprite->setSpriteName(mark);
}

// ---- Badges

void InterGuild::CheckNewContent(bool)
{
    // Cleared before the checks, so that marks from the previous opening do not remain on the
    // tabs.
    ClearBadgeTabCurData();
    if (!GameData::Inst()->bIsMunpaMember()) return;
    // The new counts are stored as seen here, so the tabs are marked for this opening and not
    // again until the counts change.
    CheckBadgeTab(true, {this, [this](Tab tab) { AddBadgeTabCurData(static_cast<int32_t>(tab), 1, nullptr); }});
}

BADGE(NGType::Guild, InterGuild, Repeat)
void InterGuild::CheckBadgePath(Callback<void(bool)> actionResult)
{
    if (!GameData::CheckContentLimit(ContentLimit) || !GameData::Inst()->bIsMunpaMember()) return actionResult(false);
    struct Found
    {
        bool isNew = false;
        int32_t answers = 0;
    };
    // Shared by the callbacks of both requests, which can arrive after this function has returned.
    const auto found = std::make_shared<Found>();
    const auto report = [found, actionResult](Tab) {
        // Up to three checks may report something new, but the result is passed on only for the
        // first.
        if (!std::exchange(found->isNew, true)) actionResult(true);
    };
    CheckBadgeTab(false, report, [found, actionResult](bool isAnswer) {
        found->answers += isAnswer; // after a failed request, the badge keeps its state
        // CheckCount reports before it ends, so isNew is up to date here. Two answers without news
        // clear the badge; with one answer and one failure the count stays at 1 and no result is
        // given.
        if (!found->isNew && found->answers == 2) actionResult(false);
    });
}
