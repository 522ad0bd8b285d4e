#pragma once

#include "engine/render/Mesh.h"

#include <map>

class Json;

/// An animation event, which triggers for example a sound, an effect or a hit.
struct ClipEvent
{
    float time = 0; // seconds at normal speed
    std::string function, text;
};

/// An animation clip of a skeleton.
struct Clip
{
    static constexpr int perSecond = 30;

    std::string name;
    float length = 0; // seconds
    bool loops = false;
    std::vector<ClipEvent> events; // sorted by time
    std::vector<Transform> places; // all bones of the file, `perSecond` times a second, start and end included

    /// Calculates the pose at `time`. `bones` must have one element for each bone of the file.
    void pose(float time, std::vector<Transform>& bones) const;
};
/// Interpolates between two transforms; `share` from 0 to 1.
Transform between(const Transform& from, const Transform& to, float share);

/// Models with their animations, from a binary glTF 2.0 file (".glb"). Meshes have the names of their nodes; layouts refer to
/// them as "Models/Human.glb#ArmorK".
///
/// The extras of a glTF animation contain the events of the clip:
///
///     {"loop": false, "events": [{"time": 0.36, "function": "funcTriggerData", "data": {…} or "text": "…"}]}
///
/// Without "loop", a clip loops if its first and last poses are equal.
class ModelFile : public Asset
{
public:
    struct Bone
    {
        std::string name;
        int parent = -1; // index of the parent, which precedes its children; -1: none
        Transform rest;
    };

    std::vector<Bone> bones;
    std::map<std::string, Held<Mesh>, std::less<>> meshes;
    std::vector<Clip> clips;

    /// Reads a model file; null if the file is missing. Throws std::runtime_error if the model cannot be read, for example
    /// because of an invalid index.
    static Held<ModelFile> from(const AssetFiles& files, const std::string& path);

    /// Returns the meshes merged into one, or null if the file has none. If some meshes have a skin, leaves out those without.
    /// Can be called on any thread.
    const Held<Mesh>& whole() const;
    const Clip* findClip(std::string_view name) const;
    int findBone(std::string_view name) const; // -1: none

private:
    mutable Held<Mesh> whole_;
};

void fromJson(const Json& json, Held<ModelFile>& file);
