#pragma once

#include "core/MonoSingleton.h"
#include "engine/Callback.h"
#include "engine/Math.h"

/// Fades the screen to a colour and back.
class AutoFade : public MonoSingleton<AutoFade>
{
public:
    /// Starts a fade, unless Fading() is true. `function` runs while the screen is covered.
    static void SetFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function = {});
    static bool Fading() { return instance()->m_Fading; }

    /// As SetFade, but also starts during another fade.
    void StartFade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function = {});

protected:
    void Initializations() override;

private:
    Task Fade(float aFadeOutTime, float aFadeInTime, Color aColor, Action function);

    bool m_Fading = false;
};
