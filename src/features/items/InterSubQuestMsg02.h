#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

/// Asks how many of a stack.
///
///     const auto window = NGUIManager::Inst()->GetNGUI<InterSubQuestMsg02>(NGType::SubQuestMsg02);
///     window->Open(InterSubQuestMsg02::Use, item, {this, &InterStorage::Store});
class InterSubQuestMsg02 : public NGUIBehaviour
{
public:
    enum MessageType : int32_t { Use, Sell, Exchange, Reward };
    /// Hears the item's serial and how many, unless the player closes it. `maxCount` 0: all that there are;
    /// `exchangeMoneyPiece`: the price of one from another player.
    void Open(MessageType messageType, const Held<_ITEM_DATA>& Data, Callback<void(int32_t, int32_t)> callbackResult,
              int32_t maxCount = 0, int32_t exchangeMoneyPiece = 1)
    {
        UNBUILT();
    }
};
