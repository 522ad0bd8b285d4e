#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Math.h"
#include "net/protocol/Enums.h"

class GameObject;

/// The blow with which the own character ends a stage, and how the camera shows it.
class LastSpecialAttack : public MonoSingleton<LastSpecialAttack>
{
public:
    /// The own character and the pivot of the camera are at this place, and nothing else shows. `callBack` always comes:
    /// the player can touch nothing until then.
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
