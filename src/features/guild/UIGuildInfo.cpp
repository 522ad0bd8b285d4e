/*
 * Shows the loaded guild and handles the buttons for its members. What is drawn comes from
 * `UIGuild::_sLoadMunpa`, while `user().MunpaData` describes the player's own guild; a refresh
 * renews the latter, and UpdateMunpaGold carries points and gold over to the former. Opening the
 * page therefore refreshes first and draws afterwards. The dialogs for donations, the manor and
 * management get UpdateData as their callback, which reloads the guild. Since replies can arrive
 * late, the handlers check whether the page and the guild are still the same.
 */
#include "features/guild/UIGuildInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"
#include "features/guild/MunpaArenaAlarm.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Guild.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"
#include "world/ZoneManager.h"

namespace
{
PART("UI/Parts/UIGuildInfo.json", UIGuildInfo)

/// Returns the progress to the next level, from 0 to 1; 1 at the highest level.
float share(int32_t part, int32_t whole)
{
    // Needs a loaded guild. The highest level is recognized by the lack of a table row for the
    // next one.
    const bool canRise = TableManager::instance()->mTableGuild.Find(UIGuild::_sLoadMunpa->level + 1);
    // With 150 of 600 the result is 0.25; 900 of 600 is cut to 1. A requirement of 0 also gives 1,
    // which avoids a division by zero.
    return canRise && whole > 0 ? std::clamp(static_cast<float>(part) / static_cast<float>(whole), 0.0f, 1.0f) : 1;
}
} // namespace

void UIGuildInfo::OnOpen()
{
    if (!UIGuild::_sLoadMunpa) return;
    const auto show = [this] {
        const auto pages = baseNGUI.as<InterGuild>()->uiGuild;
        if (!pages->object()->isActive() || pages->tab != 0 || !UIGuild::_sLoadMunpa) return; // closed meanwhile
        // The base class opens the page only now, after the refresh, because SetData also needs
        // the `nAgitOpen` from that reply.
        UIInternalBase::OnOpen();
        SetData();
    };
    ReqRefreshMunpa({this, show});
}

void UIGuildInfo::ReqRefreshMunpa(Action callback)
{
    const uint32_t own = user().MunpaData.dwMunpaID;
    // For another guild, or without one, there is nothing to refresh: `callback` runs at once,
    // before this method returns.
    if (own == 0 || !UIGuild::_sLoadMunpa || UIGuild::_sLoadMunpa->munpaid != own) return callback();
    // Keeps the id that was asked for, since the player can leave or change guilds before the
    // reply arrives. The reply is applied only if that id is still the player's guild.
    const auto refreshed = [self = Ref(this), own, callback](const Held<_PACKET_SERVER_CLIENT_REFRESH_MUNPA>& reply) {
        if (reply->nReturnCode == ErrorCode::ERROR_NOT_MUNPA_MEMBER) { // removed from the guild meanwhile
            if (user().MunpaData.dwMunpaID == own) InterGuild::unregistMunpaMember();
            return 0; // message already shown
        }
        // After this message `callback` still runs, so the page opens with the data it already
        // has.
        if (reply->nReturnCode < 1) {
            MessageBox::Set(
                StringMng::Format("Server Client Refresh Munpa (retValue:{0}, munpaId:{1})", reply->nReturnCode, own));
        } else if (user().MunpaData.dwMunpaID == own) { // still in the same guild
            // For an applicant who is not yet accepted, the stored guild data stay as they are;
            // only the state of the manor is taken over.
            if (!GameData::Inst()->bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_AWAITER)) {
                user().MunpaData = reply->MunpaData;
                InterGuild::UpdateMyMunpa();
            }
            if (self) self->nAgitOpen = reply->nAgitOpen;
        }
        callback();
        return reply->nReturnCode;
    };
    packets().Send_ReqRefreshMunpa(refreshed, own);
}

void UIGuildInfo::UpdateData()
{
    const auto window = baseNGUI.as<InterGuild>();
    window->uiTitlebar->UpdateData();
    window->uiGuild->OpenGuildInfo(user().MunpaData.dwMunpaID, true);
}

// ---- Contents

void UIGuildInfo::UpdateMunpaGold()
{
    // Call this only while the player's own guild is on display: the ids are not compared, and the
    // numbers would otherwise end up in another guild's data.
    if (!UIGuild::_sLoadMunpa) return;
    UIGuild::_sLoadMunpa->point = user().MunpaData.nPoint;
    UIGuild::_sLoadMunpa->gold = user().MunpaData.nGold;
    ShowMunpaGold();
}

void UIGuildInfo::ShowMunpaGold()
{
    const LoadMunpa& munpa = *UIGuild::_sLoadMunpa;
    // Without a table row the bars keep their last values, but the numbers below are still
    // updated.
    if (const auto* const level = TableManager::instance()->mTableGuild.Find(munpa.level)) {
        sliderPoint->setValue(share(munpa.point, level->dwPoint));
        sliderGold->setValue(share(munpa.gold, level->dwGold));
    }
    labelPoint->setText(UICommon::GetDigitNumber(munpa.point));
    labelGold->setText(UICommon::GetDigitNumber(munpa.gold));
}

void UIGuildInfo::SetData()
{
    const LoadMunpa& munpa = *UIGuild::_sLoadMunpa;
    const auto game = GameData::Inst();
    const bool isOwn = !game->bIsGuildWatch(munpa.munpaid);
    // An applicant's guild counts as the own one, but its member buttons stay hidden until the
    // player is accepted.
    const bool isMember = isOwn && !game->bIsGuildGrade(eMUNPAGRADE::eMUNPAGRADE_AWAITER);

    InterGuild::SetSprite(imgMark, munpa.mark);
    InterGuild::SetSprite(imgSiege, "Icon_Guild_img01");
    InterGuild::SetSprite(imgGuild, "Icon_Guild_img02");
    labelGuildName->setText(munpa.munpaname);
    labelName->setText(munpa.munpamaster);
    labelMemberCount->setText(StringMng::Format("{0}/{1}", munpa.membercount, mostMunpaMembers));
    labelGuildRank->setText(munpa.ranking < 1 ? "-" : std::to_string(munpa.ranking));
    labelGuildPower->setText(UICommon::GetDigitNumber(munpa.battlepoint));
    labelNotice->setText(munpa.notice);
    labelGrade->setText(text(717, munpa.level));
    labelAgitLevel->setText(text(717, munpa.agitlevel.empty() ? "0" : munpa.agitlevel));
    const auto alarm = MunpaArenaAlarm::Get();
    const auto showHours = [this, alarm] { labelTime2->setText(alarm->GetOpenTime()); };
    // Remains if there is no alarm object, and otherwise until the schedule is known.
    labelTime2->setText("---");
    if (alarm && alarm->arenaSchedule.dwID != 0)
        showHours();
    else if (alarm) // the schedule is not loaded yet
        alarm->RequestArenaSchedule({this, showHours});
    if (const auto* const level = TableManager::instance()->mTableGuild.Find(munpa.level)) {
        sliderGrade->setValue(share(munpa.exp, level->dwguildexp));
        // Derived from the bar, so that both agree after the limit to 0 to 1: a bar at 0.25 gives
        // "25%".
        labelGradePer->setText(StringMng::Format("{0:N0}%", sliderGrade->value() * 100));
    }
    ShowMunpaGold();

    for (const auto& button : {btnPoint, btnGold, btnCheck, btnWin, btnDeath, btnShop, btnInven})
        UICommon::Show(button, isMember);
    UICommon::Show(btnMng, isOwn);
    const uint32_t manage = 713, leave = 714, withdraw = 712;
    // Applicants can withdraw, managers manage, and other members leave. For a foreign guild the
    // text does not matter, as the button is hidden. onMng has to make the same distinction.
    btnMng->label->setText(TableHelper::GetString(!isMember ? withdraw : game->bIsGuildManager() ? manage : leave));
    btnWin->label->setText(TableHelper::GetString(nAgitOpen < 1 ? 984 : 815));
    ShowWhatCanBeGiven();
    // The grid has to be arranged again because buttons were just shown or hidden.
    uiTableBtn->repositionLater();
}

void UIGuildInfo::AgitOpen()
{
    nAgitOpen = 1;
    // The new state is stored in any case, but the labels belong to the guild on display and must
    // not change if that is another one.
    if (!UIGuild::_sLoadMunpa || GameData::Inst()->bIsGuildWatch(UIGuild::_sLoadMunpa->munpaid)) return;
    btnWin->label->setText(TableHelper::GetString(815));
    labelAgitLevel->setText(StringMng::Format(TableHelper::GetString(717), user().AgitData.nLevel));
}

void UIGuildInfo::ShowWhatCanBeGiven()
{
    UICommon::SetEnable(btnPoint, user().nPoint[+ePOINT::MUNPAPOINT] > 0);
    UICommon::SetEnable(btnGold, user().nPoint[+ePOINT::GOLD] > 0);
}

// ---- Member actions

void UIGuildInfo::onPoint()
{
    Analytics::LogEvent("guild_donate_point");
    _popupPoint->OnOpen({this, &UIGuildInfo::UpdateData});
}

void UIGuildInfo::onGold()
{
    Analytics::LogEvent("guild_donate_gold");
    _popupGold->OnOpen({this, &UIGuildInfo::UpdateData});
}

void UIGuildInfo::onCheck()
{
    Analytics::LogEvent("guild_checkin");
    const auto answered = [self = Ref(this)](const Held<_PACKET_SERVER_CLIENT_ATTEND_MUNPA>& reply) {
        if (reply->nReturnCode > 0) { // the guild has gained points
            InterMessage::Set(TableHelper::GetString(86));
            // Loads the guild again and then reopens this page, so that the gained points become
            // visible.
            if (self) UIGuild::RequestLoadMunpa(user().MunpaData.dwMunpaID, {self, &UIGuildInfo::OnOpen});
        }
        // Outside the condition above, so the attendance window also opens if the player had
        // already attended.
        if (self && self->object()->isActive()) // not if the page was closed
            window<NGUIBehaviour>(NGType::GuildAttend)->OnOpen();
        return 0; // no error for a repeated attendance
    };
    packets().Send_ReqAttendMunpa(answered, user().MunpaData.dwMunpaID);
}

/// Updates guild points and gold before a dialog opens, since other members may have donated.
void UIGuildInfo::WithWhatIsGiven(Action open)
{
    // Runs after the refresh. The dialog must not open if the player has closed the page while
    // waiting.
    const auto known = [this, open] {
        if (!object()->isActive() || !UIGuild::_sLoadMunpa) return; // closed meanwhile
        UpdateMunpaGold();
        open();
    };
    ReqRefreshMunpa({this, known});
}

void UIGuildInfo::onPlace()
{
    if (GameData::Inst()->isInDungeon()) return;
    Analytics::LogEvent("guild_place");
    constexpr int32_t manor = 1001;
    // With an open manor, the button leads into it. Otherwise a manager gets the dialog for it,
    // and other members just a message.
    if (nAgitOpen > 0) {
        // Stores whose manor is meant before the zone change starts.
        ZoneManager::Inst()->nAgitMunpaID = static_cast<int32_t>(user().MunpaData.dwMunpaID);
        EntityMgr::instance()->_MyChar->ChangeZone(manor, {});
    } else if (GameData::Inst()->bIsGuildManager()) {
        WithWhatIsGiven([this] { _popupManor->OnOpen({this, &UIGuildInfo::UpdateData}, 0, 0); });
    } else {
        InterMessage::Set(TableHelper::GetString(848));
    }
}

void UIGuildInfo::onDeath()
{
    Analytics::LogEvent("guild_wanted");
    window<NGUIBehaviour>(NGType::Stab)->OnOpen();
}

void UIGuildInfo::onShop() { window<NGUIBehaviour>(NGType::GuildShop)->OnOpen(); }

void UIGuildInfo::onInven()
{
    Analytics::LogEvent("guild_storage");
    window<NGUIBehaviour>(NGType::GuildStorage)->OnOpen();
}

void UIGuildInfo::onMng()
{
    // Covers both "leave" and "withdraw", the two texts that SetData gives this button for players
    // who do not manage the guild.
    if (!GameData::Inst()->bIsGuildManager()) return InterGuild::Leave();
    Analytics::LogEvent("guild_manage");
    WithWhatIsGiven([this] { _popupMng->OnOpen({this, &UIGuildInfo::UpdateData}); });
}
