#pragma once

#include "ui/MessageBox.h"

/// Question whose "OK" neither costs nor ends anything, so that the Enter key can confirm it:
///
///     MessageOffer::Ask(TableHelper::GetString(612), [] { open(NGType::Inventory); });
struct MessageOffer : MessageBox::MessageData
{
    using MessageData::MessageData;

    /// Asks a question with "OK" and "Cancel", as MessageBox::Ask.
    static void Ask(const std::string& question, Action yes, const std::string& title = {},
                    NGType window = NGType::None);
};
