#pragma once

#include "features/social/ChatData.h"
#include "ui/UIEmojiLabel.h"
#include "ui/UIInternalBase.h"

/// A line in the chat window: who and when, and below that what. The player's own stand at the right.
class ChatItem : public UIInternalBase
{
public:
    static constexpr int32_t headHeight = 50; // with the room to the next line
    Held<ChatData> chatData;
    Ref<UIEmojiLabel> labelNameInfo, labelText;

    void SetData(const Held<ChatData>& chatData);

    LAYOUT_FIELDS(labelNameInfo, labelText)

protected:
    void created() override;
};
