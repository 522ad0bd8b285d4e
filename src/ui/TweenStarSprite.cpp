/*
 * Passes the tween's amount to the chart on the same object, and does nothing without a chart.
 */
#include "ui/TweenStarSprite.h"

#include "engine/LayoutBuilder.h"
#include "ui/UIStarSprite.h"

namespace
{
COMPONENT(TweenStarSprite)
}

void TweenStarSprite::ResetPlay()
{
    play();
    reset();
}

void TweenStarSprite::show(float amount)
{
    if (const auto chart = object()->get<UIStarSprite>()) chart->SetFactor(amount);
}
