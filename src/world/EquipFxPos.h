#pragma once

#include "engine/Component.h"
#include "engine/Layout.h"

/// On an effect of a part: it follows a bone of whoever wears the part.
class EquipFxPos : public Component
{
public:
    std::string baseBone; // none, or one that is not there: "Bip01"

    LAYOUT_FIELDS(baseBone)

protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    void findBone();
    Ref<GameObject> bone_;
};
