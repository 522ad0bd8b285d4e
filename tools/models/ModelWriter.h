#pragma once

#include "models/Shape.h"

#include <filesystem>

// Writer for binary glTF 2.0 files (".glb").

struct Joint
{
    std::string name, parent; // the parent precedes its children; empty: none
    Vec3 at;                  // rest position in the model
    Vec3 turn;                // rest rotation, for attachments
};

struct Event
{
    float time;
    std::string function, data; // JSON
};

/// An animation clip. The rotations are relative to the parent joint, and sampled at equal intervals. Joints that keep their
/// rest rotation are left out.
struct Movement
{
    std::string name;
    float length = 0;
    bool loops = false;
    std::vector<Event> events;
    std::map<std::string, std::vector<Quat>> turns;
    std::vector<Vec3> moves; // positions of the first joint
};

/// Returns a copy of `shape` with ambient occlusion from itself, `around` and the ground. `shade` is the strength of the
/// occlusion.
Shape shaded(const Shape& shape, const Shape& around = {}, float shade = 0.5f);

struct ModelData
{
    std::vector<Joint> joints;
    std::vector<std::pair<std::string, Shape>> meshes;
    /// Meshes that are assembled from parts. Equal parts are stored once, and parts that differ only in their colours share
    /// all other data.
    std::vector<std::pair<std::string, std::vector<Shape>>> assemblies;
    std::vector<Movement> movements;

    /// Adds a mesh with ambient occlusion; see shaded().
    void add(const std::string& name, const Shape& shape, const Shape& around = {}, float shade = 0.5f);
};

/// Vertices and indexes of a shape. Equal corners of triangles share a vertex.
struct Surface
{
    struct Vertex
    {
        Vec3 at, normal;
        Color color;
        Weights weights;
        Vec2 uv;
    };
    std::vector<Vertex> vertices;
    std::vector<uint32_t> corners, shining; // three indexes per triangle

    explicit Surface(const Shape& shape);
};

void write(const std::filesystem::path& path, const ModelData& model);
