#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGUIBehaviour.h"

/// Covers the screen while the player has to wait. For a request, packets/Covered.h shows and hides it.
///
/// Whoever calls last decides, for all. When the connection is lost, it hides by itself.
class InterWait : public NGUIBehaviour
{
public:
    Ref<Sprite> spriteIdle; // turns

    /// It gives up after so many seconds, and runs the action.
    static void Show(bool bShow, float waitTime = 10, Action actionTooLate = {}, bool bShowSpin = true);
    /// It waits without limit, as purchases must, and shows that only when the reply is late.
    static void ShowPacket(bool bShow, float delayTime = 3);
    static void Close();
    inline static int32_t shown = 0; // how often: tells whose cover there is now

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
    Opt<Widget> shade_; // over the whole screen
    float darkness_ = 0;
};
