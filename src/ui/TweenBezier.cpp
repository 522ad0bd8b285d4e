/*
 * Each show() call turns the tween's amount into a point on the curve and moves the object there.
 * SetWorldPosition() only stores the points; ResetPlay() starts the motion.
 */
#include "ui/TweenBezier.h"

#include "engine/LayoutBuilder.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(TweenBezier)
}

void TweenBezier::SetWorldPosition(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3)
{
    this->p0 = p0;
    this->p1 = p1;
    this->p2 = p2;
    this->p3 = p3;
}

void TweenBezier::ResetPlay()
{
    play();
    reset();
}

void TweenBezier::show(float amount) { object()->setWorldPosition(UICommon::BezierCurve(p0, p1, p2, p3, amount)); }
