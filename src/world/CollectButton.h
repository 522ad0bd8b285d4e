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

    /// Adds a gatherable object to those that the player's character can reach.
    void AddTarget(int32_t id);
    /// Removes an object from those that the player's character can reach, and stops gathering it.
    void ReleaseTarget(int32_t id);
    /// Removes the object `target` from those in reach, because `player` has gathered it. Shows a message if the player's
    /// character was also gathering the object, and was slower.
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
