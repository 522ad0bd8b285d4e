#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ParticleSystem.h"
#include "features/events/RouletteRotation2.h"
#include "features/events/UIEventPanel.h"
#include "features/events/UIEventRouletteItem.h"
#include "net/protocol/Enums.h"

#include <optional>

struct _TABLE_EVENT_ROULETTE2;

/// Roulette board on which each prize can be won once. The player can pay for a new board.
class UIEventRouletteSquare : public UIInternalBase
{
public:
    /// Returns the id of the current board in _TABLE_EVENT_ROULETTE2.
    static int32_t ROULETTEINDEX();

    Ref<UIEventPanel> uiEventPanel;
    std::array<Ref<UIEventRouletteItem>, 21> uiRouletteItem;
    Ref<RouletteRotation2> rouletteRotation;
    Ref<Button> buttonRoulette, buttonInit; // draws a prize; replaces the board
    Ref<Sprite> spriteRouletteItem, spriteInitItem;
    Ref<Label> labelRouletteCost, labelInitCost;
    Opt<ParticleSystem> fxRoulette;

    void OnClickRoulette();
    void OnClickInit();

    LAYOUT_FIELDS(uiEventPanel, uiRouletteItem, rouletteRotation, buttonRoulette, buttonInit, spriteRouletteItem,
                  spriteInitItem, labelRouletteCost, labelInitCost, fxRoulette)
    LAYOUT_HANDLERS(On(buttonRoulette, OnClickRoulette), On(buttonInit, OnClickInit))

protected:
    void Opening() override;
    void Closing() override { Stopped(); }
    void updated() override;

private:
    using Marks = std::array<int32_t, 21>;

    void SetData();
    void UpdateData();
    void UpdateButton();
    void Turn(const Marks& before);
    void Select(int32_t place);
    void Stopped();

    const _TABLE_EVENT_ROULETTE2* tblEventRoulette2 = nullptr;
    int32_t needSlotCount = 0;
    int32_t indexSelect = -1; // highlighted field; -1: none
    struct Shown
    {
        int32_t board, coins, resets;
        Marks won;
        bool operator==(const Shown&) const = default;
    };
    std::optional<Shown> shown;
};
