#pragma once

#include "models/Shape.h"

#include <filesystem>

// A model file: glTF 2.0 with everything in one file, ".glb".

struct Joint
{
    std::string name, parent; // the parent comes first; empty: none
    Vec3 at;                  // at rest, in the model
    Vec3 turn;                // for what is hung on it
};

struct Event
{
    float time;
    std::string function, data; // as JSON
};

/// How all joints that move are turned, relative to their parents, at moments that are spread evenly over its length.
struct Movement
{
    std::string name;
    float length = 0;
    bool loops = false;
    std::vector<Event> events;
    std::map<std::string, std::vector<Quat>> turns;
    std::vector<Vec3> moves; // of the first joint
};

struct ModelData
{
    std::vector<Joint> joints;
    std::vector<std::pair<std::string, Shape>> meshes;
    std::vector<Movement> movements;

    /// Adds a mesh. What is around it, and itself, keeps light from its hollows.
    void add(const std::string& name, Shape shape, const Shape& around = {}, float shade = 0.5f);
};

/// The corners of a shape as a graphics card wants them: one for each place, colour and direction.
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
    std::vector<uint32_t> corners, shining; // three for each triangle

    explicit Surface(const Shape& shape);
};

void write(const std::filesystem::path& path, const ModelData& model);
