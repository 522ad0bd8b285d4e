#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

/// Countdown with an optional text and an optional progress bar.
class UITimer : public Component
{
public:
    MEMBER_ENUM(Type, int32_t, Second, MinuteSecond, BarOnly)
    Type m_Type = Type::Second;
    Opt<Sprite> m_Bar;
    Opt<Label> m_Lable;

    /// Starts a countdown of `time` seconds. `elapsed` runs at the end, and may call Setup again.
    void Setup(float time, Action elapsed = {});
    /// Stops the countdown, with a full bar and no text. Not to be called from `elapsed`: the timer shows the remaining time
    /// again after that.
    void Reset();

    bool ACTIVE = false; // running
    float interval() const { return m_Interval; }
    /// Remaining share of the time, from 1 to 0.
    float intervalNormal() const { return m_Time > 0 ? m_Interval / m_Time : 0; }

    inline static std::string TIMER_LABLE_SECOND = "{0}초", TIMER_LABLE_MINUTE_SECOND = "{0}분{1}초";

    LAYOUT_FIELDS(m_Type, m_Bar, m_Lable)

protected:
    void updated() override;

private:
    void ShowTime();

    float m_Time = 0, m_Interval = 0; // total and remaining seconds
    Action m_Elapsed;
};
