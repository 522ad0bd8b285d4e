#pragma once

#include "engine/Asset.h"
#include "engine/Enum.h"
#include "engine/Math.h"

#include <map>

class Json;

ENUM(CameraTweenType, int32_t, Warp, Path, Fadein, Fadeout)
/// Target that the camera looks at: a marker, an object of the scene by its name, or the player's character.
ENUM(CameraTweenTarget, int32_t, TweenObject, GameObjectName, MyEntity)

/// Path of the marker that the camera looks at.
struct TargetTweenData
{
    float tweenTime = 0; // seconds
    int32_t nodeCount = 0;
    std::array<Vec3, 20> nodes;

    FIELDS(tweenTime, nodeCount, nodes)
};

/// A step of a cut-scene.
struct CameraTweenData
{
    CameraTweenType type{};
    CameraTweenTarget target{};
    std::string targetname = "none";
    Vec3 targetPos, warpPos;
    float tweenTime = 0; // seconds
    int32_t nodeCount = 0;
    std::array<Vec3, 20> nodes; // path of the camera; the first `nodeCount` are valid
    bool isTargetPath = false;
    TargetTweenData targetData;

    FIELDS(type, target, targetname, targetPos, warpPos, tweenTime, nodeCount, nodes, isTargetPath, targetData)

    /// Reads a step from the front of `br`, and removes its bytes there. Throws std::runtime_error for invalid data.
    void LoadBinaryData(std::string_view& br);
    void SaveBinaryData(std::string& bw) const;
    /// Writes the step as text, one value per line, without values that its type does not use.
    void SaveData(std::string& w) const;
};

/// A cut-scene, as a sequence of steps.
struct CameraTween
{
    std::string TweenName;
    std::vector<CameraTweenData> CameraDataList;

    void LoadBinaryData(std::string_view& br);
    void SaveBinaryData(std::string& bw) const;
};

/// File with cut-scenes, in a binary format or as JSON:
///
///     "arrival": [
///         {"type": "Warp", "warpPos": [100, 9, 80], "targetPos": [102, 2, 112]},
///         {"type": "Fadein", "tweenTime": 0.8},
///         {"type": "Path", "tweenTime": 4, "target": "MyEntity", "nodes": [[100, 9, 80], [96, 6, 100]]}
///     ]
///
/// The "targetData" of a "Path" step can also contain "nodes". They move the marker that the camera looks at by default.
class CameraTweenFile : public Asset
{
public:
    std::map<std::string, CameraTween> tweens; // by name

    /// Reads the binary file at `path`, or else the JSON file beside it. Null if there is neither.
    static Held<CameraTweenFile> from(const AssetFiles& files, const std::string& path);
    /// Converts the JSON to the binary format. Throws JsonError for a step that cannot be converted.
    static std::string pack(const Json& written);
};
