#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Attaches the effect of a part to a bone of the character that wears the part.
class EquipFxPos : public Component
{
public:
    std::string baseBone; // empty or unknown: "Bip01"

    LAYOUT_FIELDS(baseBone)

protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    void findBone();
    Ref<GameObject> bone_;
};
