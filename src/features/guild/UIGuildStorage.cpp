/*
 * Refreshes the guild storage window by sending the item and log requests together and running one
 * action once both have answered or five seconds have passed. Redrawing is left to that action,
 * except for late replies.
 */
#include "features/guild/UIGuildStorage.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "features/guild/InterGuildStorage.h"

namespace
{
COMPONENT(UIGuildStorage)
}

void UIGuildStorage::UpdateData()
{
    uiGuildStorageLog->UpdateData();
    uiGuildStorageInventory->UpdateData();
}

void UIGuildStorage::UpdateDataPacket(Action actionResponse)
{
    constexpr float timeout = 5;
    // Open replies, shared with the timer: 2, 1, then 0 runs the action. The timer sets 0, so a
    // later reply counts to -1 and redraws.
    const auto awaited = std::make_shared<int>(2);
    const auto answered = [self = Ref(this), awaited, actionResponse] {
        if (--*awaited == 0) return actionResponse();
        if (*awaited < 0 && self) self->UpdateData(); // reply after the timeout
    };
    InterGuildStorage::Send_ReqMunpaStorageInfo(answered);
    uiGuildStorageLog->GetMunpaStorageLog(answered);
    CallAfter(timeout, {this, [awaited, actionResponse] {
                            if (*awaited <= 0) return;
                            *awaited = 0;
                            actionResponse();
                        }});
}
