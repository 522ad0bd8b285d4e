#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "features/events/RouletteRotation.h"
#include "features/events/UIEventPanel.h"
#include "features/events/UIEventRouletteMessage.h"
#include "ui/IconSlot.h"

/// Wheel of fortune. A turn costs points, which the player gets for defeating monsters, up to a daily limit.
class uiEventRoulette : public Component
{
public:
    /// Widget that describes how the player gets points.
    class UITitle : public Component
    {
    public:
        Ref<Label> labelTitle, labelPoint;

        void SetTitle(const struct _TABLE_EVENT* row);

        LAYOUT_FIELDS(labelTitle, labelPoint)
    };

    Ref<UIEventPanel> uiEventPanel;
    Ref<RouletteRotation> rouletteRotation;
    std::array<Ref<IconSlot>, 6> iconSlot; // prizes
    Ref<Label> labelPoint, labelCost, labelDailyPoint;
    Ref<ProgressBar> progressDailyPoint;
    std::array<Ref<UITitle>, 1> uiTitle;
    Ref<Button> btnStart;
    Ref<UIEventRouletteMessage> rouletteMessage;

    /// Returns an upper bound for the free inventory slots that a prize needs, or 0 if the item is null or has no drop group.
    static int32_t SlotsFor(const struct _TABLE_ITEM* item, int32_t count);

    void StartRoulette();

    LAYOUT_FIELDS(uiEventPanel, rouletteRotation, iconSlot, labelPoint, labelCost, labelDailyPoint, progressDailyPoint,
                  uiTitle, btnStart, rouletteMessage)
    LAYOUT_HANDLERS(On(btnStart, StartRoulette))

protected:
    void created() override;
    void updated() override;
    void disabled() override;

private:
    void SetData();
    void UpdatePoint();
    void TurnTo(int32_t reward);
    void ShowItemMessage();

    std::map<int32_t, int32_t> dicItemIndex; // segments by reward
    int32_t rewardID = 0;                    // last prize
    int32_t needSlotCount = 0, dailyMaxPoint = 0, rouletteCost = 0;
    std::array<int32_t, 2> shown{-1, -1}; // displayed points
};
