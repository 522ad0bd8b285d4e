/*
 * Shows one ChatData entry in a row of the chat window, doing the work only when the row gets a
 * different entry.
 */
#include "features/social/ChatItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/social/InterChatting.h"
#include "ui/ChatHyperlink.h"

void ChatItem::created()
{
    if (const auto links = labelText->object()->get<ChatHyperlink>()) links->onLink = InterChatting::LinkToolTip;
}

void ChatItem::SetData(const Held<ChatData>& newData)
{
    // Compares the handles, not the contents, so an entry that is changed in place does not
    // refresh a row that already shows it.
    if (chatData == newData) return;
    chatData = newData;
    const auto side = chatData->bMy ? Label::Alignment::Right : Label::Alignment::Left;
    for (const auto& label : {labelNameInfo, labelText}) label->setAlignment(side);
    labelNameInfo->setText(StringMng::Format("{0} [sup]{1}", chatData->nameInfo, chatData->time));
    labelText->setFontSize(chatData->chatMessage.fontSize);
    labelText->setText(chatData->chatMessage.message);
}
