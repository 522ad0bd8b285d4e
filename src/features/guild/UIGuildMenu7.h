#pragma once

#include "features/guild/UIGuildDonation.h"

/// Dialog for donating merit to the guild. The player receives one guild coin for every ten points.
class UIGuildMenu7 : public UIGuildDonation
{
    int32_t Owned() const override;
    int32_t Allowed() const override;
    uint32_t DonateText() const override { return 21022; }
    void OnOk() override;
    void UpdateAmount() override;
};
