/*
 * Adds a copy of the template label to a table for each message, and destroys the copy when its
 * tween calls TimeDestroy().
 */
#include "ui/TempMessage.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/Tweener.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/TempMessage.prefab", TempMessage)
}

void TempMessage::AddMessage(const std::string& message)
{
    const auto windows = NGUIManager::Get();
    if (windows && windows->IsLoadedActive(NGType::TempMessage))
        windows->GetUI<TempMessage>(NGType::TempMessage, false)->Message(message);
}

void TempMessage::Message(const std::string& message)
{
    baseMessageCenter.copy(uiTableCenter->object())->setText(message);
    uiTableCenter->reposition();
}

// The handler belongs to the window, so the current tween tells which message to remove.
void TempMessage::TimeDestroy() { Tweener::current()->object()->destroy(); }
