/*
 * Computes bone transforms, keeps derived data of meshes, and builds meshes from parts or as plain
 * boxes. Bounds and low detail are created on first use and kept until changed() drops them, so
 * every edit of the vertices must end with that call. joinMeshes() puts the pictures into one
 * atlas and the bones into one skin, then rewrites the texture coordinates, bone numbers and
 * corners of each part to match.
 */
#include "engine/render/Mesh.h"

#include "engine/render/Picture.h"

#include <mutex>

// ---- BoneMatrix

BoneMatrix BoneMatrix::of(const Transform& place)
{
    const Vec3 x = place.rotation * Vec3(place.scale.x, 0, 0), y = place.rotation * Vec3(0, place.scale.y, 0),
               z = place.rotation * Vec3(0, 0, place.scale.z), &o = place.position;
    // The scaled and rotated axes are the columns of the matrix, with the position as the fourth
    // column.
    return {{x.x, y.x, z.x, o.x, x.y, y.y, z.y, o.y, x.z, y.z, z.z, o.z}};
}

Vec3 BoneMatrix::direction(Vec3 d) const
{
    auto row = [&](size_t i) { return rows[i] * d.x + rows[i + 1] * d.y + rows[i + 2] * d.z; };
    // The offsets 3, 7 and 11 hold the translation, which must not affect a direction; point()
    // adds it.
    return {row(0), row(4), row(8)};
}

Vec3 BoneMatrix::point(Vec3 p) const { return direction(p) + Vec3(rows[3], rows[7], rows[11]); }

BoneMatrix BoneMatrix::inverse() const
{
    const Vec3 x(rows[0], rows[4], rows[8]), y(rows[1], rows[5], rows[9]), z(rows[2], rows[6], rows[10]);
    // The determinant: the rows of the inverse are cross products of the columns, divided by it.
    // For scale 2 and position x = 6, it is 8, `a` is (0.5, 0, 0) and the new translation is -3,
    // so x = 8 goes back to 1.
    const float volume = dot(x, cross(y, z));
    // A transform that flattens space has no inverse; the result is then all zeros instead of
    // infinite numbers.
    const float k = std::abs(volume) > 1e-12f ? 1 / volume : 0;
    const Vec3 a = cross(y, z) * k, b = cross(z, x) * k, c = cross(x, y) * k;
    const Vec3 o(rows[3], rows[7], rows[11]);
    return {{a.x, a.y, a.z, -dot(a, o), b.x, b.y, b.z, -dot(b, o), c.x, c.y, c.z, -dot(c, o)}};
}

BoneMatrix operator*(const BoneMatrix& a, const BoneMatrix& b)
{
    BoneMatrix product;
    // The fourth row of both matrices is implied as 0, 0, 0, 1, so the translation of `a` enters
    // only the last column.
    for (size_t row = 0; row < 12; row += 4)
        for (size_t column = 0; column < 4; ++column)
            product.rows[row + column] = a.rows[row] * b.rows[column] + a.rows[row + 1] * b.rows[4 + column] +
                                         a.rows[row + 2] * b.rows[8 + column] + (column == 3 ? a.rows[row + 3] : 0);
    return product;
}

// ---- Mesh

void Cutaway::writeTo(MeshVertex& vertex) const
{
    // MeshRenderer's vertex shader reads these values.
    auto byte = [](float value) { return static_cast<uint8_t>(std::lround(std::clamp(value, 0.0f, 255.0f))); };
    // Steps of 1/8 metre around 128, so that both directions fit into a byte: -15 m becomes 8, and
    // 15 m becomes 248.
    vertex.bones = {byte(128 + toFoot.x * 8), byte(128 + toFoot.y * 8), 0, 0};
    // 16 metres become 255, and 8 metres become 128; greater heights are clamped.
    vertex.weights = {byte(height / 16 * 255), 0, 0, 0};
}

Mesh::~Mesh() = default;

void Mesh::changed()
{
    // A reference that bounds() returned earlier is invalid after this.
    stale_ = true;
    bounds_.reset();
    lowDetail_.reset();
}

const Box& Mesh::bounds() const
{
    if (!bounds_) {
        // Starts at a vertex, not at the origin, which would otherwise stretch the box of a mesh
        // that lies elsewhere.
        const Vec3 first = vertices.empty() ? Vec3() : vertices.front().position;
        Box box{first, first};
        for (const MeshVertex& vertex : vertices) box = box.with(vertex.position);
        bounds_ = box;
    }
    return *bounds_;
}

const Held<Mesh>& Mesh::lowDetail() const
{
    // One mutex serves all meshes. A thread that waited for the same mesh finds the finished copy.
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    if (!lowDetail_) lowDetail_ = simplified(0.4f);
    return lowDetail_;
}

namespace
{
/// Merges pictures into an atlas with equal cells, from the top left. A null picture becomes a white cell.
Held<Picture> joinPictures(const std::vector<Held<Picture>>& pictures, int columns, int rows)
{
    int cell = 1;
    for (const auto& picture : pictures)
        if (picture) cell = std::max({cell, picture->width(), picture->height()});
    // Limits the width of the atlas to 4096 pixels: with 3 columns, a cell has at most 1365.
    // Larger pictures are scaled down.
    cell = std::min(cell, 4096 / columns);
    const auto all = std::make_shared<Picture>(cell * columns, cell * rows);
    uint32_t* pixel = all->pixels().data();
    for (int y = 0; y < all->height(); ++y)
        for (int x = 0; x < all->width(); ++x) {
            const auto number = static_cast<size_t>(y / cell * columns + x / cell);
            const Picture* from = number < pictures.size() ? pictures[number].get() : nullptr;
            // Takes the nearest pixel and stretches each picture over its whole cell. In a cell of
            // 64 pixels, x = 70 is place 6, which reads column 3 of a picture 32 pixels wide.
            auto scaled = [&](int place, int size) { return place % cell * size / cell; };
            *pixel++ = from ? from->pixels()[static_cast<size_t>(scaled(y, from->height()) * from->width() +
                                                                 scaled(x, from->width()))]
                            : 0xFFFFFFFF;
        }
    return all;
}

/// Returns the index of the bone in the skin, and adds the bone if it is missing.
uint8_t addBone(Skin& skin, const std::string& name, const BoneMatrix& toBone)
{
    // The name alone is not enough: parts with different rest poses need separate entries for the
    // same bone. The tolerance absorbs rounding errors.
    for (size_t i = 0; i < skin.bones.size(); ++i)
        if (skin.bones[i] == name && std::ranges::equal(skin.toBone[i].rows, toBone.rows,
                                                        [](float a, float b) { return std::abs(a - b) < 1e-3f; }))
            return static_cast<uint8_t>(i);
    if (skin.bones.size() == Skin::mostBones) throw std::runtime_error("too many bones for one mesh");
    skin.bones.push_back(name);
    skin.toBone.push_back(toBone);
    return static_cast<uint8_t>(skin.bones.size() - 1);
}
} // namespace

Held<Mesh> joinMeshes(const std::vector<Held<Mesh>>& parts)
{
    // A single part is returned itself, not as a copy. `parts` must not be empty.
    if (parts.size() == 1) return parts.front();
    std::vector<Held<Picture>> pictures;
    // Null counts as a picture here: its white cell leaves the vertex colours of such parts
    // unchanged.
    for (const auto& part : parts)
        if (std::ranges::find(pictures, part->picture) == pictures.end()) pictures.push_back(part->picture);
    const auto count = static_cast<int>(pictures.size());
    // Nearly square: 5 pictures give 3 columns and 2 rows.
    const int columns = static_cast<int>(std::ceil(std::sqrt(count))), rows = (count + columns - 1) / columns;

    const auto all = std::make_shared<Mesh>();
    all->picture = count > 1 ? joinPictures(pictures, columns, rows) : parts.front()->picture;
    const auto skin = std::make_shared<Skin>();
    for (const auto& part : parts) {
        all->cutoff = std::max(all->cutoff, part->cutoff);
        all->isTwoSided |= part->isTwoSided;
        std::vector<uint8_t> bones;
        if (part->skin)
            for (size_t i = 0; i < part->skin->bones.size(); ++i)
                bones.push_back(addBone(*skin, part->skin->bones[i], part->skin->toBone[i]));
        const auto cell = static_cast<int>(std::ranges::find(pictures, part->picture) - pictures.begin());
        auto inCell = [](float place, int number, int cells) { // margin towards the next cell
            return (static_cast<float>(number) + std::clamp(place, 0.002f, 0.998f)) / static_cast<float>(cells);
        };
        const auto first = static_cast<uint32_t>(all->vertices.size());
        for (MeshVertex vertex : part->vertices) {
            // Cells count from the top but texture coordinates from the bottom, so the row is
            // flipped: with 3 columns and 2 rows, cell 4 has row number 0. Coordinates outside 0
            // to 1 are clamped, because a picture cannot repeat inside an atlas.
            if (count > 1)
                vertex.uv = {inCell(vertex.uv.x, cell % columns, columns),
                             inCell(vertex.uv.y, rows - 1 - cell / columns, rows)};
            // Covers entries with weight 0 too, so each number must exist in the part's skin.
            // Rigid parts keep their bytes.
            if (!bones.empty())
                for (uint8_t& bone : vertex.bones) bone = bones[bone];
            all->vertices.push_back(vertex);
        }
        for (const uint32_t corner : part->corners) all->corners.push_back(first + corner);
    }
    // If no part has a skin, this keeps null, and the result stays a rigid mesh.
    const bool hasOneSkin = std::ranges::all_of(parts, [&](auto& part) { return part->skin == parts.front()->skin; });
    all->skin = hasOneSkin ? parts.front()->skin : skin;
    return all;
}

Held<Mesh> boxMesh(Vec3 size, Color color)
{
    const auto mesh = std::make_shared<Mesh>();
    auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    for (int side = 0; side < 6; ++side) {
        const int axis = side / 2;
        const float sign = side % 2 ? -1.0f : 1.0f;
        const std::array<Vec3, 3> axes{Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)};
        // `v` turns around together with `out`, so opposite sides have the same winding when seen
        // from outside.
        const Vec3 out = axes[static_cast<size_t>(axis)] * sign, u = axes[static_cast<size_t>((axis + 1) % 3)],
                   v = cross(out, u);
        const auto first = static_cast<uint32_t>(mesh->vertices.size());
        for (const Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}}) {
            MeshVertex vertex;
            // Raises the box by half its height: y runs from 0 to size.y, while x and z stay
            // centred.
            vertex.position = ((out + u * corner.x + v * corner.y) * 0.5f + Vec3(0, 0.5f, 0)) * size;
            vertex.normal = {static_cast<int8_t>(out.x * 127), static_cast<int8_t>(out.y * 127),
                             static_cast<int8_t>(out.z * 127), 0};
            vertex.color = {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
            mesh->vertices.push_back(vertex);
        }
        // Two triangles share the four vertices of a side. Sides share none, because their normals
        // differ.
        for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) mesh->corners.push_back(first + corner);
    }
    return mesh;
}
