#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Math.h"

/// Covers all that shows with a colour, and uncovers it again.
class AutoFade : public MonoSingleton<AutoFade>
{
public:
    /// `function` is called while nothing else shows. Does nothing while another fade runs.
    static void SetFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function = {});
    static bool Fading() { return instance()->m_Fading; }

    /// The same, also over another.
    void StartFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function = {});

protected:
    void Initializations() override;

private:
    Task Fade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function);

    bool m_Fading = false;
};
