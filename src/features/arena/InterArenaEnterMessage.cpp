/*
 * Shows a countdown number in a message box: opening it hides the label, and a count makes it
 * visible, writes the number and runs its tweens.
 */
#include "features/arena/InterArenaEnterMessage.h"

#include "engine/LayoutBuilder.h"
#include "ui/TweenStarter.h"
#include "ui/Windows.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/MessageBox/InterMessage3vs3.prefab", InterArenaEnterMessage)

Ref<InterArenaEnterMessage> its() { return window<InterArenaEnterMessage>(NGType::ArenaEnterMessage); }
} // namespace

void InterArenaEnterMessage::OnOpen()
{
    NGUIBehaviour::OnOpen();
    labelCount->object()->setActive(false);
}

// Calls the base OnOpen, not its own override, which would hide the label again.
void InterArenaEnterMessage::SetCount(int32_t count)
{
    NGUIBehaviour::OnOpen();
    labelCount->object()->setActive(true);
    labelCount->setText(std::to_string(count));
    if (const auto tweens = labelCount->object()->get<TweenStarter>()) tweens->Execute();
}

void InterArenaEnterMessage::Open() { its()->OnOpen(); }
void InterArenaEnterMessage::Set(int32_t count) { its()->SetCount(count); }
void InterArenaEnterMessage::Close() { its()->OnClose(false); }
