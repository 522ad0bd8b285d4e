#pragma once

#include "engine/ui/Button.h"

struct _PACKET_RESPONSE_SKILL_INITIALIZATION;
struct _TABLE_SHOP;

/// Button for resetting all skills, for a price.
class UISkillInit : public Component
{
public:
    int32_t ShopItemID = 10005; // row with the price

    /// Enables the button if there are skills to reset.
    void UpdateEnable();
    void OnClickInit();

    Ref<Button> buttonInit;
    Ref<Label> labelCost;

    LAYOUT_FIELDS(buttonInit, labelCost, ShopItemID)
    LAYOUT_HANDLERS(On(buttonInit, OnClickInit))

protected:
    void created() override;

private:
    void SendInit();
    int32_t onInit(const _PACKET_RESPONSE_SKILL_INITIALIZATION& reply) const;

    const _TABLE_SHOP* tblShop = nullptr;
};
