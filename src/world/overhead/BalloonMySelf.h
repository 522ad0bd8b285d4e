#pragma once

#include "engine/Layout.h"
#include "engine/ui/Button.h"

class Entity;

/// Button above the player's character for talking to a nearby NPC.
class BalloonMySelf : public Component
{
public:
    Ref<Button> button;

    /// Updates the button for an NPC. Called regularly. `dis`: squared distance between the NPC and the player's character, in
    /// square metres.
    void BalloonMySelfCtrl(const Ref<Entity>& en, float dis);
    /// Talks to an NPC that the character has reached: the NPC speaks, advances a quest, or opens its window.
    void ArriveEntity(const Ref<Entity>& en);
    void Show();
    void Hide();
    /// Clears the list of near NPCs.
    void InitNearNPC() { nearEntity.clear(); }
    void ClickBalloonSelf();
    /// Returns the NPC that the button addresses: the character's target if it is a nearby NPC, otherwise the nearest of
    /// `nearEntity`. Null if there is none.
    Ref<Entity> AddressedNpc() const;
    /// Returns the screen area of the button, with a margin.
    Rect bounds() const;

    LAYOUT_FIELDS(button)
    LAYOUT_HANDLERS(On(button, ClickBalloonSelf))

private:
    void Remind(const Ref<Entity>& en);

    std::vector<Ref<Entity>> nearEntity; // near NPCs with something for the player
};
