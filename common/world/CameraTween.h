#pragma once

#include "engine/Asset.h"
#include "engine/Enum.h"
#include "engine/Math.h"

#include <map>

class Json;

ENUM(CameraTweenType, int32_t, Warp, Path, Fadein, Fadeout)
/// What the camera looks at: a marker at a place, an object of the scene by its name, the own character.
ENUM(CameraTweenTarget, int32_t, TweenObject, GameObjectName, MyEntity)

/// The way of the marker while the camera flies.
struct TargetTweenData
{
    float tweenTime = 0; // seconds
    int32_t nodeCount = 0;
    std::array<Vec3, 20> nodes;

    FIELDS(tweenTime, nodeCount, nodes)
};

/// One step of a cut-scene.
struct CameraTweenData
{
    CameraTweenType type{};
    CameraTweenTarget target{};
    std::string targetname = "none";
    Vec3 targetPos, warpPos;
    float tweenTime = 0; // seconds
    int32_t nodeCount = 0;
    std::array<Vec3, 20> nodes; // the way of the camera: so many of them as nodeCount says
    bool isTargetPath = false;
    TargetTweenData targetData;

    FIELDS(type, target, targetname, targetPos, warpPos, tweenTime, nodeCount, nodes, isTargetPath, targetData)

    /// Takes its bytes from the beginning of what is left. Throws std::runtime_error for what cannot be a step.
    void LoadBinaryData(std::string_view& br);
    void SaveBinaryData(std::string& bw) const;
    /// As text, for tools: a line for each value that plays a role.
    void SaveData(std::string& w) const;
};

/// A cut-scene: its steps run one after another.
struct CameraTween
{
    std::string TweenName;
    std::vector<CameraTweenData> CameraDataList;

    void LoadBinaryData(std::string_view& br);
    void SaveBinaryData(std::string& bw) const;
};

/// The file of all cut-scenes, "CameraTween.bytes". It is made of "CameraTween.json", where people write them:
///
///     "arrival": [
///         {"type": "Warp", "warpPos": [100, 9, 80], "targetPos": [102, 2, 112]},
///         {"type": "Fadein", "tweenTime": 0.8},
///         {"type": "Path", "tweenTime": 4, "target": "MyEntity", "nodes": [[100, 9, 80], [96, 6, 100]]}
///     ]
///
/// A "targetData" with nodes moves the marker that the camera looks at, unless the step says something else.
class CameraTweenFile : public Asset
{
public:
    std::map<std::string, CameraTween> tweens; // by their names

    /// Of the content folder itself, what would be packed.
    static Held<CameraTweenFile> from(const AssetFiles& files, const std::string& path);
    /// The bytes for what people have written. Throws std::runtime_error for what means nothing.
    static std::string pack(const Json& written);
};
