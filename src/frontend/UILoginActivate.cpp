/*
 * Hides the sign-in buttons that ShownIn() rules out for the store and moves the others up into
 * the places recorded at the start.
 */
#include "frontend/UILoginActivate.h"

#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UILoginActivate)
}

UILoginActivate::Slots UILoginActivate::ShownIn(eMARKETTYPE store)
{
    switch (store) {
    case eMARKETTYPE::MARKETTYPE_MYCARD: return {true, true, true, false};
    case eMARKETTYPE::MARKETTYPE_PLAYSTORE: return {true, true, false, true};
    default: return {false, true, true, true};
    }
}

void UILoginActivate::started()
{
    const Slots shown = ShownIn(Purchase::GetMarkeType());
    for (size_t i = 0; i < activeObjects.size(); ++i) {
        if (!activeObjects[i]) continue;
        // Recorded before SetButtonPosition() moves anything, because the places are taken from
        // the buttons themselves.
        transPos[i] = activeObjects[i]->worldPosition();
        activeObjects[i]->setActive(shown[i]);
    }
    SetButtonPosition();
}

void UILoginActivate::SetButtonPosition()
{
    size_t place = 0;
    for (const auto& button : activeObjects) {
        // A hidden button uses up no place: with the Play Store flags the third is hidden, so the
        // fourth moves to the third place. An empty slot still counts as one.
        if (button && !button->isOn()) continue;
        if (button && transPos[place]) button->setWorldPosition(*transPos[place]);
        ++place;
    }
}
