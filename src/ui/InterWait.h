#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGUIBehaviour.h"

/// Loading overlay: blocks the screen while the player has to wait. To wait for the reply to a request, use packets/Covered.h.
/// Each call of Show() or ShowPacket() replaces the previous one. An overlay opened while connected closes when the connection
/// is lost.
class InterWait : public NGUIBehaviour
{
public:
    Ref<Sprite> spriteIdle; // spinner

    /// Shows the overlay for at most `waitTime` seconds, or hides it. Runs `actionTooLate` when this time runs out.
    static void Show(bool bShow, float waitTime = 10, Action actionTooLate = {}, bool bShowSpin = true);
    /// Shows or hides the overlay. This overlay has no time limit, and dims the screen and shows the spinner only after
    /// `delayTime` seconds.
    static void ShowPacket(bool bShow, float delayTime = 3);
    static void Close();
    inline static int32_t shown = 0; // number of Show calls; identifies the current overlay

    void OnOpen(bool bShow, float waitTime = 10, Action actionTooLate = {}, bool bShowSpin = true);
    void OnOpenPacket(bool bShow, float delayTime = 3);
    void OnClose();

    LAYOUT_FIELDS(spriteIdle)

protected:
    void created() override;

private:
    using NGUIBehaviour::OnClose;
    using NGUIBehaviour::OnOpen;
    void Cover(bool bShow, bool bShowSpin);
    void Darken();
    void InvokeShowIdle();
    void InvokeTooLate();
    void InvokeLost();
    void WatchConnection();

    Action actionTooLate_;
    Opt<Widget> shade_; // dims the whole screen
    float darkness_ = 0;
};
