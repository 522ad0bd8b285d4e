/*
 * Turns the engine's callbacks into OnInit() and OnSafeDisable(). Until started() has run,
 * mStarted holds back the call from enabled(), so the first showing loads the content only once.
 */
#include "ui/UIInternalBehaviour.h"

#include "ui/NGUIManager.h"

void UIInternalBehaviour::buildParts(LayoutBuilder&) { baseNGUI = object()->getAbove<NGUIBehaviour>(); }

void UIInternalBehaviour::OnOpen() { object()->setActive(true); }
void UIInternalBehaviour::OnClose() { object()->setActive(false); }

void UIInternalBehaviour::enabled()
{
    if (mStarted) OnInit();
}

void UIInternalBehaviour::started()
{
    mStarted = true;
    OnInit();
}

void UIInternalBehaviour::disabled()
{
    if (mStarted && NGUIManager::Get()) OnSafeDisable();
}
