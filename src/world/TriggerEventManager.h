#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <vector>

struct _TABLE_TRIGGER_EVENT;

/// Trigger boxes of a zone: gates and cut-scenes for the player's character.
class TriggerEventManager : public SingletonBase<TriggerEventManager>
{
public:
    enum class EventType : int32_t { ZoneWarp = 1, CamTween };
    /// Returns the rows of the trigger boxes in the current zone that have this type and contain `position`. Ignores heights.
    /// `offset`: enlarges the boxes on each side.
    static std::vector<const _TABLE_TRIGGER_EVENT*> RowsAt(EventType type, const Vec3& position, float offset);

    static constexpr float boxHeight = 4;
    /// Returns the height of the highest solid surface at this position: the ground, or an object on it, such as a house.
    /// Returns 0 if there is none.
    static float GetHeightAll(float x, float z);

    /// Creates the trigger boxes of a zone, in the active scene.
    void Build(int32_t sceneID);

private:
    void BuildData(const _TABLE_TRIGGER_EVENT& tbl);

    Ref<GameObject> triggerWarp, triggerTween;
};
