#pragma once

#include "core/SingletonBase.h"

struct _TABLE_TRIGGER_EVENT;

/// The places of a zone where something happens to the own character when it walks into them.
class TriggerEventManager : public SingletonBase<TriggerEventManager>
{
public:
    /// They belong to the scene, and go with it.
    void Build(int32_t sceneID);

private:
    void BuildData(const _TABLE_TRIGGER_EVENT& tbl);

    Ref<GameObject> triggerWarp, triggerTween;
};
