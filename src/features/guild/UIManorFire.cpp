/*
 * Lets a member choose one of three burning times for the stove, pay with guild gold and watch the
 * time run down. UpdateFire() receives the seconds left and turns them into an end time in server
 * time, which a timer compares with the clock once a second. Lighting the fire goes through the
 * server: the reply updates gold and auras, and the window's update then brings the new time back
 * into UpdateFire().
 */
#include "features/guild/UIManorFire.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/InterManor.h"
#include "features/guild/ManorAuras.h"
#include "net/protocol/packets/Manor.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorFire.json", UIManorFire)

constexpr int32_t picture = 2061; // creature id of the fire's model

// Table rows count from 1 and toggles from 0, so kind 2 is row 3. OnFire() sends the same row
// number.
const _TABLE_AGIT_FIRE* fireOf(int32_t kind) { return TableManager::instance()->mTableAgitFire.Find(kind + 1); }
} // namespace

void UIManorFire::created()
{
    go3DFx->Show(picture);
    for (int32_t kind = 0; kind < 3; ++kind)
        if (const auto* const fire = fireOf(kind)) toggleTime[kind]->label->setText(text(955, fire->dwTime));
}

void UIManorFire::OnOpen()
{
    UIInternalBase::OnOpen();
    InterManor::Changed(); // the buff depends on the number of visitors
}

void UIManorFire::OnClose()
{
    CancelCalls(this);
    UIInternalBase::OnClose();
}

void UIManorFire::UpdateFire(int32_t remaintime)
{
    OnTime();
    SetFireData(remaintime);
    labelMember->setText(text(980, UICommon::GetDigitNumber(user().AgitData.nVisitor_Now)));
}

void UIManorFire::OnTime()
{
    // The three toggles share this handler, so it looks for the one that is on. If none is, the
    // last choice stays.
    for (int32_t kind = 0; kind < 3; ++kind)
        if (toggleTime[kind]->value()) selectedToggle = kind;
    if (const auto* const fire = fireOf(selectedToggle))
        labelCost->setText(UICommon::GetDigitNumber(fire->dwConSumeValue));
    SetButton();
}

void UIManorFire::SetFireData(int32_t timeSec)
{
    // UpdateFire() can run while a countdown is active; without this, a second timer would start
    // beside the first.
    CancelCalls(this);
    burns_ = timeSec > 0;
    UICommon::Show(labelRemainTime, burns_);
    UICommon::Show(go3DFx, burns_);
    UICommon::Show(labelOut, !burns_);
    // Needed again after OnTime(), which set the button from the old `burns_`.
    SetButton();
    if (!burns_) return;
    fireTime = GameData::Inst()->GetServerDateTimeNow() + TimeSpan::seconds(timeSec);
    ShowTime();
    CallEvery(1, 1, {this, &UIManorFire::ShowTime});
}

void UIManorFire::ShowTime()
{
    const auto left = static_cast<int32_t>((fireTime - GameData::Inst()->GetServerDateTimeNow()).totalSeconds());
    if (left <= 0) return SetFireData(0);
    // Minutes and seconds: 125 seconds left give 2 and 5.
    labelRemainTime->setText(text(244, left / 60, left % 60));
}

void UIManorFire::SetButton()
{
    const auto* const fire = fireOf(selectedToggle);
    UICommon::SetEnable(btnFire, fire && !burns_ && user().nPoint[+ePOINT::MUNPAGOLD] >= fire->dwConSumeValue);
}

void UIManorFire::OnFire()
{
    // The reply may come when the panel is gone or its window closed, so both are checked before
    // the update.
    const auto refresh = [self = Ref(this)] {
        if (self && self->baseNGUI->IsActive()) self->baseNGUI.as<InterManor>()->UpdateData(false);
    };
    // Gold and auras belong to the player's data and are stored even if the window has been closed
    // meanwhile.
    const auto lit = [refresh](const Held<_PACKET_RESPONSE_MUNPA_AGIT_FIREPLACE>& reply) {
        user().nPoint[+ePOINT::MUNPAGOLD] = reply->nMunpaGold;
        TakeAuras(*reply);
        InterMessage::Set(TableHelper::GetString(988), 1);
        refresh();
    };
    packets().Send_ReqMunpaAgitFirePlace(covered(lit, [refresh](int32_t) { refresh(); }),
                                         static_cast<int32_t>(user().MunpaData.dwMunpaID), selectedToggle + 1);
}
