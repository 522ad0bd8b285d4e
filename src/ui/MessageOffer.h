#pragma once

#include "ui/MessageBox.h"

/// A question whose "OK" neither costs nor ends anything, so the Enter key says it, too:
///
///     MessageOffer::Ask(TableHelper::GetString(612), [] { open(NGType::Inventory); });
struct MessageOffer : MessageBox::MessageData
{
    using MessageData::MessageData;

    /// As MessageBox::Ask.
    static void Ask(const std::string& question, Action yes, const std::string& title = {},
                    NGType window = NGType::None);
};
