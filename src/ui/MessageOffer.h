#pragma once

#include "ui/MessageBox.h"

/// Message box whose "OK" neither costs nor ends anything, such as an offer to open a window. The Enter key can therefore
/// confirm it:
///
///     MessageOffer::Ask(TableHelper::GetString(612), [] { open(NGType::Inventory); });
struct MessageOffer : MessageBox::MessageData
{
    using MessageData::MessageData;

    /// Asks a question with "OK" and "Cancel", as MessageBox::Ask.
    static void Ask(const std::string& question, Action yes, const std::string& title = {},
                    NGType window = NGType::None);
};
