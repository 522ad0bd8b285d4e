/*
 * Declares the calls of a dialog for items, skills or a level gift, with a Callback type for the
 * player's answer. Each body consists of UNBUILT() alone, so no argument is read or stored here.
 */
#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

#include <span>
#include <string>
#include <vector>

/// Items to look at, or to choose from.
class InterIconMessage : public NGUIBehaviour
{
public:
    /// Hears whether the player has confirmed, and the places of what was chosen.
    using Callback = ::Callback<void(bool, const std::vector<int32_t>&)>;

    void SetItemMessage(const std::string& text, const std::vector<_ITEM_DATA>& items, int32_t nSelect,
                        Callback callback = {})
    {
        UNBUILT();
    }
    // The span only refers to the caller's ids; code that needs them after the call has to copy
    // them.
    void SetItemMessage(const std::string& text, std::span<const int32_t> itemIDs, int32_t nSelect,
                        Callback callback = {})
    {
        UNBUILT();
    }
    void SetSkillMessage(const std::string& text, const std::vector<int32_t>& skillIDs, int32_t nSelect,
                         Callback callback = {})
    {
        UNBUILT();
    }
    // Unlike the other setters, this one has no default for the callback, so callers must pass
    // one.
    void SetLevelGiftMessage(const std::string& title, const std::string& subTitle, bool receivable, int32_t itemID,
                             int32_t itemCount, int32_t nSelect, Callback callback)
    {
        UNBUILT();
    }
    void AddItemMessage(const std::vector<_ITEM_DATA>& items) { UNBUILT(); }
};
