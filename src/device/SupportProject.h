#pragma once

#include "engine/Layout.h"

/// Deactivates its object unless `supports` contains this edition of the game.
class SupportProject : public Component
{
public:
    MEMBER_ENUM(Support, int32_t, Global, Korea, Taiwan, Japan, Thailand)
    static constexpr Support edition = Support::Taiwan;

    std::vector<Support> supports;

    LAYOUT_FIELDS(supports)

protected:
    void created() override;
};
