#pragma once

#include "engine/Component.h"
#include "engine/Math.h"

#include <optional>

/// Marks the position on the ground that the player has tapped as a destination.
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
    std::optional<Vec3> place_; // null: hidden
};
