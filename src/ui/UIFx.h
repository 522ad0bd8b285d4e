#pragma once

#include "core/SingletonBase.h"
#include "engine/Unbuilt.h"

#include <string>

/// Effects on windows. They go on when the window that started them is hidden.
class UIFx : public SingletonBase<UIFx>
{
public:
    /// Places a copy of the effect "fx/5_ui/<source>.prefab" below an object, as soon as it is loaded. It is drawn in
    /// the order of a panel of the depth `renderQ`; with 0, it is drawn with the panel around it.
    void SetFx(const std::string& source, const Ref<GameObject>& parentTr, int32_t renderQ = 0, bool invokeRun = false,
               float posX = 0, float posY = 0, float posZ = 0)
    {
        UNBUILT();
    }
    /// Destroys the effects that would go on for ever.
    void ClearUpgradeFx() { UNBUILT(); }
    /// Shakes an object for a moment; it comes to rest in the middle of the one around it.
    void Shake(const Ref<GameObject>& tr, bool axisY) { UNBUILT(); }
};
