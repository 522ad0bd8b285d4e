#pragma once

#include "engine/Ref.h"

#include <string>
#include <vector>

class GameObject;

/// Tags of game objects.
class TagManager
{
public:
    static constexpr const char* MyChar = "MyChar";
    static constexpr const char* NPC = "NPC";
    static constexpr const char* UIStarSprite = "UIStarSprite";
    static constexpr const char* ArmorFX = "ArmorFX"; // costume effects, which the player can hide
    static constexpr const char* EventObject = "EventObject";
    static constexpr const char* LS_Mtrl_01 = "LS_Mtrl_01";
    static constexpr const char* LS_Mtrl_02 = "LS_Mtrl_02";
    static constexpr const char* LS_Mtrl_03 = "LS_Mtrl_03";
    static constexpr const char* LS_Mtrl_04 = "LS_Mtrl_04";
    static constexpr const char* LS_Mtrl_05 = "LS_Mtrl_05";
    static constexpr const char* LightmapObject = "LightmapObject";

    /// Returns all objects with this tag, including inactive ones.
    static std::vector<Ref<GameObject>> Find(const std::string& tag);
};
