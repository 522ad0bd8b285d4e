#pragma once

#include "engine/ui/Tweener.h"
#include "engine/ui/Widget.h"

/// Plays the tweens on its object from the start when the object is shown.
class TweenStarter : public Component
{
public:
    bool enable_execute = true; // false: only Execute() plays them
    /// Whether Execute() hides the object for one frame before it plays the tweens, so that the old state does not flash.
    bool enable_readyFrame = false;

    void Execute();
    /// Stops all tweens, and shows each in its final state.
    void Stop();
    void ResetToBeginning();
    void GetTwenner();

    LAYOUT_FIELDS(enable_execute, enable_readyFrame)

protected:
    void created() override;
    void enabled() override;
    void started() override;

private:
    Task ReadyFrame();
    void ResetToBeginning(bool andPlay);

    bool is_started = false;
    std::vector<Ref<Tweener>> tweeners;
    Ref<Widget> uiWidget;
};
