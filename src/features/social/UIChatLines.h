#pragma once

#include "features/social/ChatData.h"
#include "ui/UIReuseContainer.h"

/// Message list of a chat view, with variable heights. Scrolls to the last message.
class UIChatLines : public UIReuseContainer
{
public:
    ChatLines lines;
    Callback<int32_t(const ChatData&)> heightOf;

    void Show(ChatLines newLines);
    void Add(const Held<ChatData>& line);
    void Forget(const ChatLines& old);

    LAYOUT_FIELDS()
};
