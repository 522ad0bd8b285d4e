#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Tweener.h"
#include "net/protocol/Enums.h"
#include "packets/Covered.h"

struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA;

/// Wave status of a fortress dungeon. Between waves, shows the countdown to the next wave; during a wave, its number, the
/// remaining bosses, and the time left in the dungeon.
class UIDungeonWaveInfo : public Component
{
public:
    Ref<GameObject> goCountDown; // visible before a wave
    Ref<Label> labelCountDown;
    Ref<GameObject> aniCountDown; // its tweens restart each second
    Ref<GameObject> goRemain;     // visible during a wave
    Ref<Label> labelTime, labelRemainTime;
    Ref<Label> labelWave, labelCurWave;
    Ref<Label> labelBoss;
    std::array<Ref<GameObject>, 5> goRemainMonster; // icon for each living boss

    /// Clears the displayed wave status.
    void Reset();
    void SetWaveType(eDUNGEON_TIME type);
    void SetWaveTime(eDUNGEON_TIME type, int32_t seconds);
    void SetCurrentWave(int32_t wave, int32_t maxWave);
    void SetWaveMonster(int32_t count);

    LAYOUT_FIELDS(goCountDown, labelCountDown, aniCountDown, goRemain, labelTime, labelRemainTime, labelWave,
                  labelCurWave, labelBoss, goRemainMonster)

protected:
    void created() override;

private:
    void SendReqDungeonInfo();
    int32_t TakeDungeonInfo(const Held<_PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA>& reply);

    bool setWaveBoss = false; // the number of bosses is known
    AwaitedReply request;
};
LAYOUT_COMPILED_ONCE(UIDungeonWaveInfo)
