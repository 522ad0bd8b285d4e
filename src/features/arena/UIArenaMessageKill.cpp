/*
 * Queues kill messages and shows them one at a time. The panel being on means that a message is
 * running, so SetMessage starts one itself only while the panel is off. Otherwise HideMessage
 * takes the next.
 */
#include "features/arena/UIArenaMessageKill.h"

#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIArenaMessageKill)
}

void UIArenaMessageKill::SetMessage(const UserText& kill, const UserText& die, TeamColor color)
{
    queueKillInfo.push_back({kill, die, color});
    if (!object()->isOn()) ShowMessage();
}

void UIArenaMessageKill::ShowMessage()
{
    // The queue must not be empty here, which both callers make sure of.
    const KillInfo info = std::move(queueKillInfo.front());
    queueKillInfo.pop_front();
    const bool isBlue = info.killColor == TeamColor::Blue;
    object()->setActive(true);
    labelName[0]->setText(isBlue ? info.killName : info.dieName);
    labelName[1]->setText(isBlue ? info.dieName : info.killName);
    // The color is the killer's, so the blood goes to the other side: a red kill marks the blue
    // name on the left.
    UICommon::Show(spriteBlood[0], info.killColor == TeamColor::Red);
    UICommon::Show(spriteBlood[1], isBlue);
    spriteSword->object()->setScale({isBlue ? -1.0f : 1.0f, 1, 1});
}

void UIArenaMessageKill::HideMessage()
{
    object()->setActive(false);
    if (!queueKillInfo.empty()) ShowMessage();
}

void UIArenaMessageKill::Clear()
{
    queueKillInfo.clear();
    object()->setActive(false);
}
