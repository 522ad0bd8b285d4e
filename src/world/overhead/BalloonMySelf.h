#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"

class Entity;

/// Over the own character, in place of the name, near an NPC who has something for the player. Who touches it goes there.
class BalloonMySelf : public Component
{
public:
    Ref<Button> button;

    /// From time to time, for each NPC; `dis`: square metres between them.
    void BalloonMySelfCtrl(const Ref<Entity>& en, float dis);
    /// The own character has come to this one: does what he is there for.
    void ArriveEntity(const Ref<Entity>& en);
    void Show();
    void Hide();
    /// Nobody is near any more.
    void InitNearNPC() { nearEntity.clear(); }
    void ClickBalloonSelf();
    /// The NPC that the button addresses: the one that the player has touched, if near, otherwise the nearest.
    Ref<Entity> WhoIsMeant() const;
    /// The part of the screen that the button needs, with a margin.
    Rect bounds() const;

    LAYOUT_FIELDS(button)
    LAYOUT_HANDLERS(On(button, ClickBalloonSelf))

private:
    void Remind(const Ref<Entity>& en);

    std::vector<Ref<Entity>> nearEntity; // those it shows for
};
