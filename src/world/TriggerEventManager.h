#pragma once

#include "core/SingletonBase.h"
#include "engine/Math.h"

#include <vector>

struct _TABLE_TRIGGER_EVENT;

/// The places of a zone where something happens to the own character when it walks into them.
class TriggerEventManager : public SingletonBase<TriggerEventManager>
{
public:
    enum class EventType : int32_t { ZoneWarp = 1, CamTween };
    /// The rows of this kind in the current zone whose boxes, this much wider on each side, hold the place.
    static std::vector<const _TABLE_TRIGGER_EVENT*> RowsAt(EventType type, const Vec3& position, float offset);

    static constexpr float boxHeight = 4;
    /// Of the ground at a place on the map; 0 over a hole.
    static float GetHeightAll(float x, float z);

    /// They belong to the scene, and go with it.
    void Build(int32_t sceneID);

private:
    void BuildData(const _TABLE_TRIGGER_EVENT& tbl);

    Ref<GameObject> triggerWarp, triggerTween;
};
