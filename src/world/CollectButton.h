#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"

/// Gathering button (harvesting). Visible while the player's character is near a herb or another gatherable object. The first
/// player to finish gets the object.
class CollectButton : public Component
{
public:
    Ref<ProgressBar> progressBar;
    Ref<Label> labelCollect, labelCollecting; // before, and while gathering
    int32_t timeCollect = 5;                  // seconds

    static Ref<CollectButton> Get();

    /// Adds an object that the player's character has come near.
    void AddTarget(int32_t id);
    /// Removes an object that the player's character has left, or that is gone.
    void ReleaseTarget(int32_t id);
    /// Removes an object that a player has gathered. Shows a message if another player was faster.
    void ReceiveCollect(int32_t player, int32_t target);
    void OnClickButton();

    LAYOUT_FIELDS(progressBar, labelCollect, labelCollecting)
    LAYOUT_HANDLERS(OnClickButton)

protected:
    void updated() override;

private:
    enum class eSTATE { NONE, READY, COLLECT, DONE } state_{}; // DONE: waits for the server
    std::vector<int32_t> targetList;                           // objects in reach, in order of arrival
    int32_t targetID = 0;

    void SetState(eSTATE state);
    void SetTarget();
    bool CheckCollectEnable();
    static bool CheckCollectCount();
    Task Collecting();
};
