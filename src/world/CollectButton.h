#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

/// The button to gather with. It shows while the own character stands at a herb, or at something else that can be
/// gathered; whoever has done that first gets it.
class CollectButton : public Component
{
public:
    Ref<ProgressBar> progressBar;
    Ref<Label> labelCollect, labelCollecting; // one shows before, one meanwhile
    int32_t timeCollect = 5;                  // seconds

    static Ref<CollectButton> Get();

    /// The own character has come near this one, or has left it.
    void AddTarget(int32_t id);
    void ReleaseTarget(int32_t id);
    /// Somebody has gathered it.
    void ReceiveCollect(int32_t player, int32_t target);
    void OnClickButton();

    LAYOUT_FIELDS(progressBar, labelCollect, labelCollecting)
    LAYOUT_HANDLERS(OnClickButton)

protected:
    void updated() override;

private:
    enum class eSTATE { NONE, READY, COLLECT, DONE } state_{}; // DONE: the server has been asked for it
    std::vector<int32_t> targetList;                           // all that are near, in the order in which they came
    int32_t targetID = 0;

    void SetState(eSTATE state);
    void SetTarget();
    bool CheckCollectEnable();
    static bool CheckCollectCount();
    Task Collecting();
};
