#pragma once

#include "features/social/ChatData.h"
#include "ui/UIEmojiLabel.h"
#include "ui/UIInternalBase.h"

/// Message in the chat window: name and time above the text. Own messages are right-aligned.
class ChatItem : public UIInternalBase
{
public:
    static constexpr int32_t headHeight = 50; // height of the name line, with the spacing to the next message
    Held<ChatData> chatData;
    Ref<UIEmojiLabel> labelNameInfo, labelText;

    void SetData(const Held<ChatData>& chatData);

    LAYOUT_FIELDS(labelNameInfo, labelText)

protected:
    void created() override;
};
