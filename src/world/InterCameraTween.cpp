/*
 * While a cut-scene plays, turns both a click on the button and a request to close the overlay
 * into a skip. Otherwise the base class closes the window.
 */
#include "world/InterCameraTween.h"

#include "engine/LayoutBuilder.h"
#include "engine/Scene.h"
#include "world/CameraTweenManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterCameraTween.prefab", InterCameraTween)
}

void InterCameraTween::OnOpen()
{
    NGUIBehaviour::OnOpen();
    BtnSkip->object()->setActive(true);
}

void InterCameraTween::OnClickSkip()
{
    // Stays hidden until OnOpen() shows it again.
    BtnSkip->object()->setActive(false);
    if (const auto tweens = Scenes::findComponent<CameraTweenManager>()) tweens->ForceSkip();
}

void InterCameraTween::OnClose(bool bBack)
{
    const auto tweens = Scenes::findComponent<CameraTweenManager>();
    if (tweens && tweens->isPlaying()) return OnClickSkip(); // the window closes at the end of the cut-scene
    NGUIBehaviour::OnClose(bBack);
}
