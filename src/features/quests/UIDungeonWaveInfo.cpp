/*
 * Shows the countdown before a wave or the time left during it, along with the wave number and the
 * bosses. SetWaveTime() switches between the two displays. If a wave is running and no boss count
 * has been set, it also requests the dungeon's state, and TakeDungeonInfo() passes the reply to
 * the same setters that are used otherwise.
 */
#include "features/quests/UIDungeonWaveInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Dungeons.h"
#include "packets/PacketManager.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"

LAYOUT_COMPILED_HERE(UIDungeonWaveInfo)

void UIDungeonWaveInfo::created()
{
    constexpr uint32_t time = 388, wave = 413;
    labelTime->setText(text(time));
    labelWave->setText(text(wave));
}

void UIDungeonWaveInfo::Reset()
{
    // Marks the boss count as unknown, so that the next running wave can request it again.
    setWaveBoss = false;
    request = {};
    SetWaveType(eDUNGEON_TIME::eDUNGEON_TIME_NONE);
    labelCurWave->setText("");
    labelBoss->setText("");
    for (const auto& mark : goRemainMonster) mark->setActive(false);
}

void UIDungeonWaveInfo::SetWaveType(eDUNGEON_TIME type)
{
    // Any other type, such as the one from Reset(), hides both displays.
    goCountDown->setActive(type == eDUNGEON_TIME::eDUNGEON_TIME_WAVE_WAIT);
    goRemain->setActive(type == eDUNGEON_TIME::eDUNGEON_TIME_WAVE_PLAY);
}

void UIDungeonWaveInfo::SetWaveTime(eDUNGEON_TIME type, int32_t seconds)
{
    constexpr uint32_t hoursMinutesSeconds = 387;
    SetWaveType(type);
    if (type == eDUNGEON_TIME::eDUNGEON_TIME_WAVE_PLAY) {
        // 3725 seconds give 1 hour, 62 % 60 = 2 minutes and 5 seconds.
        labelRemainTime->setText(
            StringMng::Format(text(hoursMinutesSeconds), seconds / 3600, seconds / 60 % 60, seconds % 60));
        if (!setWaveBoss) SendReqDungeonInfo();
    } else if (type == eDUNGEON_TIME::eDUNGEON_TIME_WAVE_WAIT) {
        labelCountDown->setText(std::to_string(seconds + 1)); // counts the current second, too
        Tweener::replay(aniCountDown);
    }
}

void UIDungeonWaveInfo::SetCurrentWave(int32_t wave, int32_t maxWave)
{
    constexpr uint32_t ofAll = 914;
    labelCurWave->setText(StringMng::Format(text(ofAll), wave, maxWave));
}

void UIDungeonWaveInfo::SetWaveMonster(int32_t count)
{
    constexpr uint32_t bosses = 389;
    setWaveBoss = true;
    labelBoss->setText(StringMng::Format("{0} {1}", text(bosses), count));
    // A count of 2 lights the marks 0 and 1. A count above the number of marks shows in full only
    // in the text, and a negative one lights none, since std::cmp_less compares the signed value
    // correctly.
    for (size_t i = 0; i < goRemainMonster.size(); ++i) goRemainMonster[i]->setActive(std::cmp_less(i, count));
}

// ---- Request after entering during a wave

void UIDungeonWaveInfo::SendReqDungeonInfo()
{
    if (request) return;
    // The body does not use `mark`; the capture keeps it alive as long as the handler.
    const auto onReply = [this, mark = request.begin()](const auto& reply) { return TakeDungeonInfo(reply); };
    packets().Send_ReqPartyOffenceDungeonData({this, onReply});
}

int32_t UIDungeonWaveInfo::TakeDungeonInfo(const Held<_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA>& reply)
{
    if (reply->nReturnCode <= 0) return reply->nReturnCode;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(reply->nDungeonID);
    // The reply lacks the number of waves, so it comes from the zone's row. For an unknown zone,
    // only the bosses are shown.
    if (zone) SetCurrentWave(reply->nWave, zone->dw_WaveMax);
    SetWaveMonster(reply->nBossCount);
    return reply->nReturnCode;
}
