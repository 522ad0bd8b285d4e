#pragma once

#include "engine/ui/Button.h"

struct _PACKET_RESPONSE_SKILL_INITIALIZATION;
struct _TABLE_SHOP;

/// Sells the reset of all skills.
class UISkillInit : public Component
{
public:
    int32_t ShopItemID = 10005; // says what it costs

    /// There may be something to reset now, or no more.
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
