#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

/// Counts seconds down, as a text and as a bar that empties.
class UITimer : public Component
{
public:
    MEMBER_ENUM(Type, int32_t, Second, MinuteSecond, BarOnly)
    Type m_Type = Type::Second;
    Opt<Sprite> m_Bar;
    Opt<Label> m_Lable;

    /// The action runs when the time is over; it may set the timer up anew.
    void Setup(float time, Action elapsed = {});
    /// Full, without a text, and at rest.
    void Reset();

    bool ACTIVE = false; // it counts
    float interval() const { return m_Interval; }
    /// What is left, from 1 to 0.
    float intervalNormal() const { return m_Time > 0 ? m_Interval / m_Time : 0; }

    inline static std::string TIMER_LABLE_SECOND = "{0}초", TIMER_LABLE_MINUTE_SECOND = "{0}분{1}초";

    LAYOUT_FIELDS(m_Type, m_Bar, m_Lable)

protected:
    void updated() override;

private:
    void ShowTime();

    float m_Time = 0, m_Interval = 0; // seconds in all, and left
    Action m_Elapsed;
};
