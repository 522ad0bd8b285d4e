#include "features/social/UICoupleInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "features/social/InterCouple.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/SocialRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UICoupleInfo.json", UICoupleInfo)

TimeSpan until(DateTime last, double interval)
{
    return last + TimeSpan::seconds(interval) - GameData::Inst()->GetServerDateTimeNow();
}
} // namespace

void UICoupleInfo::created()
{
    TableManager* const tables = TableManager::instance();
    std::vector<int32_t> listPointStep;
    for (const auto* row : tables->Query("dwID != 0", tables->mTableCoupleLevel))
        listPointStep.push_back(row->dwCouplePoint);
    for (const auto& view : playerInfo) view->Init(listPointStep);
}

void UICoupleInfo::SetData(const std::vector<Couple::CoupleInfo>& partners)
{
    const bool isFirst = partners.at(0).playerid == user().dwPlayerID;
    playerInfo[0]->SetData(partners.at(isFirst ? 0 : 1));
    playerInfo[1]->SetData(partners.at(isFirst ? 1 : 0));
    uiCoupleCalendar->Init(partner().playerid);
    ShowWaiting();
    if (partner().breakup == 0)
        hasAsked_ = false;
    else if (!hasAsked_)
        RequestBreakup();
}

void UICoupleInfo::ShowWaiting()
{
    btnMessage->setEnabled(until(own().messagetime, INTERVAL_MESSAGE) <= TimeSpan());
    const TimeSpan left = until(own().gifttime, INTERVAL_SENDHEART);
    const bool hasToWait = left > TimeSpan();
    btnSendHeart->setEnabled(!hasToWait);
    UICommon::Show(labelRemaintime, hasToWait);
    if (hasToWait)
        labelRemaintime->setText(StringMng::Format("{0:00}:{1:00}:{2:00}", static_cast<int32_t>(left.totalHours()),
                                                   left.minutes(), left.seconds()));
}

// ---- Buttons. A reply applies to the partners shown at the tap.

void UICoupleInfo::OnClickMessage()
{
    const auto answered = [this, id = own().playerid](int32_t code, const UserText& message, DateTime time) {
        if (code != 1 || id != own().playerid) return;
        own().message = message;
        own().messagetime = time;
        playerInfo[0]->Refresh();
    };
    MessageBox::SetInputBox({this, [this, answered](bool yes, const std::string& message) {
                                 if (yes) Couple::Leaderboard::RequestCoupleMessage(message, {this, answered});
                             }});
}

void UICoupleInfo::OnClickSendHeart()
{
    const auto accepted = [this, id = partner().playerid](const auto& reply) {
        if (id != partner().playerid) return;
        partner().couplepoint = reply->nPoint;
        own().gifttime = GetDateTime({reply->nDate, reply->nTime});
        own().breakup = 0; // a heart cancels the breakup request
        playerInfo[1]->Refresh();
        uiCoupleCalendar->Init(id);
    };
    packets().Send_ReqCoupleHeart(covered(this, accepted), own().playerid, partner().playerid);
}

void UICoupleInfo::OnClickTeleport()
{
    static const PacketListener<_PACKET_RESPONSE_COUPLE_TELEPORT> arrived =
        [](const Held<_PACKET_RESPONSE_COUPLE_TELEPORT>& reply) {
            constexpr uint32_t notHere = 50008, notThere = 50009;
            const int32_t code = reply->nReturnCode;
            const bool isAway = code == ErrorCode::ERROR_OFFLINE_PLAYER;
            if (isAway || code == ErrorCode::ERROR_DONT_TELEPORT_AREA) {
                MessageBox::Set(TableHelper::GetString(isAway ? notHere : notThere));
                return 0; // already shown
            }
            const auto own = ownCharacter();
            if (code <= 0 || !own) return code;
            if (const auto couple = window<InterCouple>(NGType::Couple)) couple->OnClose(false);
            own->Teleport(reply->Pos.nZone, Vector3(reply->Pos.vPos), Vector3(reply->Pos.vFace), {});
            return code;
        };
    packets().Send_ReqCoupleTeleport(arrived, partner().playerid);
}

void UICoupleInfo::OnClickBreakup()
{
    constexpr uint32_t hasAsked = 50004, really = 1133;
    if (partner().breakup != 0) return RequestBreakup();
    if (own().breakup != 0) return MessageBox::Set(TableHelper::GetString(hasAsked));
    const auto answered = [this, id = partner().playerid](int32_t result) {
        constexpr int32_t partnerHasToAgree = 1, partnerAgrees = 2;
        if (id != partner().playerid) return;
        if (result == partnerHasToAgree || result == partnerAgrees) own().breakup = 1;
        if (result != partnerAgrees) return;
        partner().breakup = 1; // asks again the next time if the player cancels now
        RequestBreakup();
    };
    MessageBox::Ask(TableHelper::GetString(really), {this, [this, answered] {
                                                         Couple::Leaderboard::RequestCoupleBreak({this, answered});
                                                     }});
}

void UICoupleInfo::RequestBreakup()
{
    constexpr uint32_t agree = 50005;
    hasAsked_ = true;
    const std::array both{own().playerid, partner().playerid};
    const std::string question =
        own().breakup != 0 ? Localization::text("InterCouple.PartNow") : TableHelper::GetString(agree);
    MessageBox::Ask(question, [both, page = Ref(this), window = baseNGUI.as<InterCouple>()] {
        const auto parted = [window](const auto&) {
            InterCouple::Breakup();
            if (window) window->UpdateData();
        };
        const auto refused = [page](int32_t) {
            if (page) page->hasAsked_ = false; // the reply may have been lost
        };
        packets().Send_ReqCoupleBreakup(covered(parted, refused), both);
    });
}
