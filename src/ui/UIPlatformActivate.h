#pragma once

#include "assets/AssetDataBase.h"
#include "ui/ObjectList.h"

/// Platform switch: shows the objects listed for the platform Standalone, and hides those listed for other platforms.
class UIPlatformActivate : public Component
{
public:
    struct Platform
    {
        aPlatform platform = aPlatform::Standalone;
        ObjectList activaObjects;
        FIELDS(platform, activaObjects)
    };
    std::vector<Platform> m_Platforms; // the last entry decides if an object is in several

    LAYOUT_FIELDS(m_Platforms)

protected:
    void started() override;
};
