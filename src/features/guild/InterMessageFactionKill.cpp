/*
 * Fills in the kill message, choosing the sides by the attacker's faction.
 */
#include "features/guild/InterMessageFactionKill.h"

#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterMessageFactionKill.prefab", InterMessageFactionKill)
}

void InterMessageFactionKill::SetMessage(const UserText& attacker, const UserText& victim, eFACTION faction)
{
    // Hiding first makes the activation at the end a real change, which restarts the animation
    // even if a message is still showing.
    HideMessage();
    const bool isOfOrder = faction == eFACTION::FACTION_ORDER;
    labelName[0]->setText(isOfOrder ? attacker : victim);
    labelName[1]->setText(isOfOrder ? victim : attacker);
    spriteBlood[0]->setActive(faction == eFACTION::FACTION_CHAOS);
    spriteBlood[1]->setActive(isOfOrder);
    // A negative x scale mirrors the sword.
    spriteSword->setScale({isOfOrder ? -1.0f : 1.0f, 1, 1});
    object()->setActive(true);
}

void InterMessageFactionKill::HideMessage() { object()->setActive(false); }
