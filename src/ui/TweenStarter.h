#pragma once

#include "engine/ui/Tweener.h"
#include "engine/ui/Widget.h"

/// Plays all tweeners on its object from their beginning, each time that it is shown.
class TweenStarter : public Component
{
public:
    bool enable_execute = true; // or else only when somebody calls Execute
    /// Before, the object is invisible for a frame, so that it does not flash as it was left.
    bool enable_readyFrame = false;

    void Execute();
    /// All of them at their end, at their beginning.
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
