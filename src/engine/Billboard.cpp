/*
 * Keeps the list of active billboards and turns one into a draw call for a given camera. seenBy()
 * picks a mesh that no other camera has used in this frame, has the derived class fill it through
 * face(), which can use addQuad(), and returns a call that points into this object.
 */
#include "engine/Billboard.h"

#include "engine/Time.h"

#include <cmath>

namespace
{
constinit std::vector<Billboard*> meshes;
}

const std::vector<Billboard*>& Billboard::all() { return meshes; }

Billboard::~Billboard() { hide(); }
void Billboard::show() { meshes.push_back(this); }
void Billboard::hide() { std::erase(meshes, this); }

MeshCall Billboard::seenBy(const Eye& eye)
{
    if (!shows) return {};
    // The first request in a new frame starts again at mesh 0, so three cameras lead to three
    // meshes that are reused in later frames.
    if (std::exchange(frame_, Time::frame()) != Time::frame()) views_ = 0;
    if (views_ == meshes_.size()) {
        meshes_.push_back(std::make_shared<Mesh>());
        meshes_.back()->isTwoSided = true;
    }
    Mesh& mesh = *meshes_[views_++];
    mesh.vertices.clear();
    mesh.corners.clear();
    face(mesh, eye);
    mesh.changed();
    if (mesh.corners.empty()) return {};

    drawn_ = look;
    drawn_.tint.a = std::min(look.tint.a, 0.998f); // below 1: drawn in the transparent pass, for its soft edges
    MeshCall call;
    call.mesh = &mesh;
    call.look = &drawn_;
    call.distance = (mesh.bounds().centre() - eye.place).length();
    return call;
}

void Billboard::addQuad(Mesh& mesh, const std::array<Vec3, 4>& places, const Rect& uv, Color color)
{
    auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    const std::array<Vec2, 4> points{Vec2{uv.x0, uv.y0}, {uv.x0, uv.y1}, {uv.x1, uv.y1}, {uv.x1, uv.y0}};
    const auto first = static_cast<uint32_t>(mesh.vertices.size());
    for (size_t i = 0; i < places.size(); ++i) {
        MeshVertex& vertex = mesh.vertices.emplace_back();
        vertex.position = places[i];
        vertex.color = {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
        vertex.uv = points[i];
    }
    // Two triangles share the diagonal from corner 0 to 2. With four vertices already present,
    // they are 4, 5, 6 and 6, 7, 4.
    for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) mesh.corners.push_back(first + corner);
}
