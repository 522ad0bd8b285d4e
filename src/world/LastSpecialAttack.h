#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Math.h"
#include "net/protocol/Enums.h"

class GameObject;

/// Final attack of the player's character at the end of some dungeons, with its camera sequence.
class LastSpecialAttack : public MonoSingleton<LastSpecialAttack>
{
public:
    /// Plays the final attack at `centerPos`, then runs `callBack`. Runs `callBack` also after an error, because the controls
    /// are locked until then.
    void StageClearCamera(const Vec3& centerPos, Action callBack);

private:
    Task Show(Vec3 centerPos, Action callBack);
    Task Strike(Vec3 centerPos);
    Task SetBossHurt(eCLASS eClass);
    void CreateBlackBottom();
    void ZoomTo(float angle, float seconds);
    Task Zoom(float angle, float seconds);
    static void ShowWeapon(bool visible);

    Ref<GameObject> blackBottom, stage;
    TaskHandle zoom_;
};
