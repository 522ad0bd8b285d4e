#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// Component of an equipment effect: keeps the effect at a bone of the character that wears the equipment.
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
