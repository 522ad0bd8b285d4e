#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

#include <deque>
#include <string>

/// The name of the area, across the screen. Several show one after the other.
class InterAreaName : public NGUIBehaviour
{
public:
    Ref<Label> areaName;
    Ref<Label> isPkLabel; // players fight each other here
    Ref<TweenAlpha> tweenAlpha;

    /// It fades after so many seconds, at least one.
    void OnStart(const std::string& areaname, float delay);
    void DelayStart(const std::string& text, float time);
    void OnClose(bool bBack) override;
    void ClearUI() override;

    LAYOUT_FIELDS(areaName, isPkLabel, tweenAlpha)

protected:
    void created() override { tweenAlpha->object()->setActive(false); }

private:
    void ShowZone();
    void End() { OnClose(true); }

    bool doing = false; // one shows
    std::deque<std::string> inputstring;
};
