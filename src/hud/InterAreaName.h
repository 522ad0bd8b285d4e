#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/TweenAlpha.h"
#include "ui/NGUIBehaviour.h"

#include <deque>
#include <string>

/// Banner for short texts, such as the name of the entered area. Several texts are shown one after the other.
class InterAreaName : public NGUIBehaviour
{
public:
    Ref<Label> areaName;
    Ref<Label> isPkLabel; // shown in zones with player combat
    Ref<TweenAlpha> tweenAlpha;

    /// Shows a text, or queues it while another one is visible. `delay`: seconds until the text fades, at least 1; ignored for
    /// a queued text.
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

    bool doing = false; // a name is visible
    std::deque<std::string> inputstring;
};
