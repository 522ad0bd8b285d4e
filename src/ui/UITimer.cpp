/*
 * Counts m_Interval down on each update while ACTIVE is set, and shows the rest as text and as a
 * bar.
 */
#include "ui/UITimer.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"

namespace
{
COMPONENT(UITimer)
}

void UITimer::Setup(float time, Action elapsed)
{
    ACTIVE = true;
    m_Time = m_Interval = time;
    m_Elapsed = std::move(elapsed);
    ShowTime();
    m_Bar->setFillAmount(1);
}

void UITimer::Reset()
{
    ACTIVE = false;
    m_Lable->setText("");
    m_Bar->setFillAmount(1);
}

void UITimer::updated()
{
    if (!ACTIVE) return;
    m_Interval -= Time::step();
    if (m_Interval <= 0) {
        m_Interval = 0;
        // Cleared before the callback, because a Setup() in there sets it again; the lines below
        // then show the new time.
        ACTIVE = false;
        m_Elapsed();
    }
    if (m_Interval < 0) return;
    ShowTime();
    m_Bar->setFillAmount(intervalNormal());
}

void UITimer::ShowTime()
{
    const auto seconds = static_cast<int32_t>(m_Interval);
    // 125.7 seconds appear as 2 and 5; exactly 60 still appears as seconds.
    if (m_Type == Type::MinuteSecond && m_Interval > 60)
        m_Lable->setText(StringMng::Format(TIMER_LABLE_MINUTE_SECOND, seconds / 60, seconds % 60));
    else if (m_Type != Type::BarOnly)
        m_Lable->setText(StringMng::Format(TIMER_LABLE_SECOND, seconds));
}
