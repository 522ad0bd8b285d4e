/*
 * Polls the time of day and shows the alarm button while the guild dungeon is open. InitOpenTime
 * has to supply the table row and the opening before InvokeTime can show anything. From then on
 * NextOpenTime moves the opening forward, and OpenTimeCalc hands the matching time to
 * UIGuildDungeon. A click requests the dungeon's state and then asks whether to go there.
 */
#include "features/guild/BossAlarm.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/InterGuild.h"
#include "features/guild/UIGuildDungeon.h"
#include "net/protocol/packets/Manor.h"
#include "net/protocol/records/User.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/MessageBox.h"
#include "ui/MessageOffer.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

namespace
{
PART("UI/Parts/BossAlarm.json", BossAlarm)

constexpr int32_t hour = 3600, day = 24 * hour;
} // namespace

Ref<BossAlarm> BossAlarm::Get() { return partOf<BossAlarm>(NGType::MiniMap, false); }

void BossAlarm::created() { Show(false); }

void BossAlarm::enabled()
{
    Show(false);
    const auto& user = GameData::Inst()->_UserData;
    if (!user || !TableManager::instance()->mTableGuildDungeon.Find(user->MunpaData.nLevel)) return;
    CallEvery(0, 0.9f, {this, &BossAlarm::InvokeTime});
}

void BossAlarm::disabled() { CancelCall({this, &BossAlarm::InvokeTime}); }

// ---- Opening times

void BossAlarm::InitOpenTime()
{
    today = GameData::Inst()->GetServerDateTimeNow().date();
    tbl = TableManager::instance()->mTableGuildDungeon.Find(1);
    if (tbl && tbl->OpenClock.empty()) tbl = nullptr;
    if (!tbl) return;
    nOpenClock = tbl->Opening(UIGuildDungeon::SecondOfDay());
    nCloseTime = tbl->dwCloseTime_01 * 60;
    OpenTimeCalc(); // may be open at login
}

void BossAlarm::NextOpenTime()
{
    if (!tbl) return;
    // With openings at 12 and 20, 43200 is followed by 20 * 3600 = 72000. Nothing is later than
    // 72000, so the first opening of tomorrow follows: 43200 + 86400 = 129600. This needs
    // OpenClock in ascending order.
    const auto next = std::ranges::find_if(tbl->OpenClock, [this](int32_t opens) { return opens * hour > nOpenClock; });
    nOpenClock = next == tbl->OpenClock.end() ? tbl->OpenClock[0] * hour + day : *next * hour;
}

void BossAlarm::InvokeTime()
{
    if (!tbl || !GameData::Inst()->bIsMunpaMember()) return Show(false);
    // After midnight an opening stored for tomorrow, such as 129600, is a day too late, so it is
    // read again as 43200 before the subtraction below.
    if (today != GameData::Inst()->GetServerDateTimeNow().date()) {
        Show(false);
        InitOpenTime();
    }
    const int32_t left = nOpenClock + nCloseTime - UIGuildDungeon::SecondOfDay();
    // For an opening at 72000 that lasts 3600 seconds, 72600 leaves 3000 and shows the button. At
    // 70000 the result is 5600, more than the whole period, so it is not open yet.
    if (left > 0 && left < nCloseTime) {
        SetRemainTime(left);
        Show(true);
    } else {
        Show(false);
        // An opening that is still ahead has a positive rest and must be kept.
        if (left <= 0) NextOpenTime();
    }
}

void BossAlarm::SetRemainTime(int32_t remainTime) { labelText->setText(UICommon::GetStringMinutes(remainTime)); }

void BossAlarm::CloseAlarm()
{
    if (nOpenClock <= UIGuildDungeon::SecondOfDay()) NextOpenTime(); // not again after another entry
    Show(false);
}

void BossAlarm::OpenTimeCalc() const
{
    UIGuildDungeon::nOpenClock = nOpenClock;
    if (!tbl) return;
    const int32_t now = UIGuildDungeon::SecondOfDay(), opening = tbl->Opening(now);
    // While the dungeon is open this is its closing time, otherwise its opening: with 72000 and
    // 3600 seconds, 75600 at 73000, but 72000 at 70000.
    UIGuildDungeon::nOpenClock = now >= opening ? opening + nCloseTime : opening;
}

// ---- Entering

void BossAlarm::OnClickButton()
{
    CloseAlarm();
    OpenTimeCalc();
    const auto& user = GameData::Inst()->_UserData;
    const PacketListener<_PACKET_RESPONSE_MUNPA_DUNGEON_INFO> listener = [this](const auto& reply) {
        if (reply->nReturnCode > 0) OfferToGo(reply->MunpaDungeon);
        return reply->nReturnCode;
    };
    packets().Send_ReqMunpaDungeonInfo(listener, static_cast<int32_t>(user->MunpaData.dwMunpaID),
                                       static_cast<int32_t>(user->dwPlayerID));
}

void BossAlarm::OfferToGo(const _MUNPA_DUNGEON& dungeon)
{
    constexpr int32_t title = 1003, question = 1004, bossIsDead = 846;
    GameData::Inst()->nMunpaDungeonLevel = dungeon.nDungeonLevel;
    if (dungeon.nBossHP == 0) return MessageBox::Set(TableHelper::GetString(bossIsDead));
    // The table has minutes and the dungeon has seconds: 30 minutes are 1800, so a clear time of
    // 1200 leaves time. Without time left, agreeing opens the dungeon tab instead of changing the
    // zone.
    const bool hasTime = tbl && tbl->dwPlayTime_01 * 60 > dungeon.nClearTime;
    const auto go = [hasTime, zone = dungeon.nDungeonID] {
        if (!hasTime)
            NGUIManager::instance()->GetUI<InterGuild>(NGType::Guild, true)->OpenGuildDungeon();
        else if (const auto own = EntityMgr::instance()->_MyChar)
            own->ChangeZone(zone, {});
    };
    MessageOffer::Ask(TableHelper::GetString(question), go, TableHelper::GetString(title));
}
