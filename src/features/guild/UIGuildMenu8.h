/*
 * Supplies the gold balance, limit, text and request that the shared donation dialog needs.
 */
#pragma once

#include "features/guild/UIGuildDonation.h"

/// Dialog for donating gold.
class UIGuildMenu8 : public UIGuildDonation
{
    int32_t Owned() const override;
    int32_t Allowed() const override;
    uint32_t DonateText() const override { return 21021; }
    void OnOk() override;
};
