#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <optional>

/// Marks on the ground where the player tapped, for as long as the own character walks there. It belongs to that
/// character's model.
class PickFX : public Component
{
public:
    void DrawClickFX(const Vec3& vPos);
    void hideClickFX();
    bool isShown() const { return place_.has_value(); }

protected:
    void created() override;
    void destroyed() override;

private:
    Ref<GameObject> ClickFX;
    std::optional<Vec3> place_; // none: it is hidden
};
