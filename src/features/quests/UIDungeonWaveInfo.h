#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Tweener.h"
#include "net/protocol/Enums.h"
#include "packets/Covered.h"

struct _PACKET_RESPONSE_PARTY_OFFENCE_DUNGEON_DATA;

/// The waves of a fort that a party storms: the countdown to the next one, or its time, its number and its bosses.
class UIDungeonWaveInfo : public Component
{
public:
    Ref<GameObject> goCountDown; // before a wave
    Ref<Label> labelCountDown;
    Ref<GameObject> aniCountDown; // its tweens play with each second
    Ref<GameObject> goRemain;     // in a wave
    Ref<Label> labelTime, labelRemainTime;
    Ref<Label> labelWave, labelCurWave;
    Ref<Label> labelBoss;
    std::array<Ref<GameObject>, 5> goRemainMonster; // a mark for each boss that lives

    /// The player has come: nothing is known yet.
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

    bool setWaveBoss = false; // it is known how many bosses there are
    AwaitedReply request;
};
LAYOUT_COMPILED_ONCE(UIDungeonWaveInfo)
