#pragma once

#include "engine/Component.h"
#include "engine/Math.h"
#include "engine/Unbuilt.h"

#include <string>

/// Each kind looks and moves in its own way.
enum class eDamageText : int32_t {
    Hit,
    Critical,
    Heal,
    MyHit = 4, // on the own character
    Miss,
    MP,
    Additional,
    HPGain,
    HPLoss,
    Passive, // the name of a skill
};

/// A number that rises from somebody.
class DamageText : public Component
{
public:
    static Ref<DamageText> Add(const Ref<GameObject>& target, const Vec3& offset, const std::string& textData,
                               eDamageText type)
    {
        UNBUILT();
    }
};
