#pragma once

#include "assets/AssetDataBase.h"
#include "ui/ObjectList.h"

/// Shows what is meant for the platform that the game runs on, and hides what is meant for others.
class UIPlatformActivate : public Component
{
public:
    struct Platform
    {
        aPlatform platform = aPlatform::Standalone;
        ObjectList activaObjects;
        FIELDS(platform, activaObjects)
    };
    std::vector<Platform> m_Platforms; // of an object in several of them, the last one decides

    LAYOUT_FIELDS(m_Platforms)

protected:
    void started() override;
};
