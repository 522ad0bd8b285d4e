#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

class BalloonMySelf;
class BalloonText;
class Entity;
class Exclamation;
class UIEntityInfo;

/// The texts over somebody's head. One of them shows at a time.
class UIEntityText : public Component
{
public:
    Ref<UIEntityInfo> entityInfo;
    Ref<BalloonText> balloonText;     // of an NPC
    Ref<BalloonMySelf> balloonMySelf; // of the own character
    Ref<Exclamation> exclamation;     // of an NPC

    void SetEntity(const Ref<Entity>& entity) { UNBUILT(); }
    /// Higher for a rider.
    void UpdateHeight(bool bRide) { UNBUILT(); }
    void UpdateLanguage() { UNBUILT(); }

    void Show(bool bShow) { UNBUILT(); }
    void ShowEntityInfo() { UNBUILT(); }
    void HideAll() { UNBUILT(); }
};
