#pragma once

#include "engine/render/Mesh.h"

#include <map>

class Json;

/// Something that happens at a moment of a movement: a blow, a step, a sound.
struct ClipEvent
{
    float time = 0; // in seconds, at the usual speed
    std::string function, text;
};

/// A movement of a skeleton.
struct Clip
{
    static constexpr int perSecond = 30;

    std::string name;
    float length = 0; // in seconds
    bool loops = false;
    std::vector<ClipEvent> events; // in the order of their times
    std::vector<Transform> places; // of all bones of the file at the beginning, then a thirtieth later … up to the end

    /// Where the bones are at this moment. The list has as many as the file.
    void pose(float time, std::vector<Transform>& bones) const;
};
/// Some way from one place to another.
Transform between(const Transform& from, const Transform& to, float share);

/// Figures or things with their movements, as modelling tools save them: glTF 2.0 in one file, ".glb". Its meshes are
/// called as their nodes; layouts name them as "Models/Human.glb#ArmorK".
///
/// The events of a clip stand in the extras of its animation:
///
///     {"loop": false, "events": [{"time": 0.36, "function": "funcTriggerData", "data": {…} or "text": "…"}]}
///
/// Without "loop", a clip that ends as it begins goes round.
class ModelFile : public Asset
{
public:
    struct Bone
    {
        std::string name;
        int parent = -1; // comes before its children
        Transform rest;
    };

    std::vector<Bone> bones;
    std::map<std::string, Held<Mesh>, std::less<>> meshes;
    std::vector<Clip> clips;

    /// Throws std::runtime_error, with what is wrong, when it is damaged: every number in it that points somewhere is
    /// checked.
    static Held<ModelFile> from(const AssetFiles& files, const std::string& path);

    /// All meshes in one; without those that no bone bends, if there are others. Any thread.
    const Held<Mesh>& whole() const;
    const Clip* findClip(std::string_view name) const;
    int findBone(std::string_view name) const; // -1: none

private:
    mutable Held<Mesh> whole_;
};

void fromJson(const Json& json, Held<ModelFile>& file);
