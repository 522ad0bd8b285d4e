#pragma once

#include "features/social/ChatData.h"
#include "ui/UIReuseContainer.h"

/// The list of lines in a view of the chat, each as high as it needs. The last ones show.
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
