/*
 * Calculates bone transformations and derives data from meshes. A BoneMatrix holds the upper three
 * rows of a 4x4 matrix, whose last row is implied, with the offset at the end of each row. A Mesh
 * computes its bounds and its coarser version on first request and keeps them until changed(),
 * which must therefore follow each edit of the vertices or corners. boxMesh() builds a simple mesh
 * from scratch.
 */
#include "engine/render/Mesh.h"

#include <map>
#include <mutex>

// ---- BoneMatrix

BoneMatrix BoneMatrix::of(const Place& place)
{
    const Vec3 x = place.rotation * Vec3(place.scale.x, 0, 0), y = place.rotation * Vec3(0, place.scale.y, 0),
               z = place.rotation * Vec3(0, 0, place.scale.z), &o = place.position;
    // The scaled and rotated axes are the columns, so each row takes one coordinate from all of
    // them.
    return {{x.x, y.x, z.x, o.x, x.y, y.y, z.y, o.y, x.z, y.z, z.z, o.z}};
}

Vec3 BoneMatrix::direction(Vec3 d) const
{
    auto row = [&](size_t i) { return rows[i] * d.x + rows[i + 1] * d.y + rows[i + 2] * d.z; };
    return {row(0), row(4), row(8)};
}

Vec3 BoneMatrix::point(Vec3 p) const { return direction(p) + Vec3(rows[3], rows[7], rows[11]); }

BoneMatrix BoneMatrix::inverse() const
{
    const Vec3 x(rows[0], rows[4], rows[8]), y(rows[1], rows[5], rows[9]), z(rows[2], rows[6], rows[10]);
    // Volume spanned by the three axes, also called the determinant. The cross products divided by
    // it are the rows of the inverse.
    const float volume = dot(x, cross(y, z));
    // A flattened transformation has no inverse; it gives a matrix of zeros instead of infinities.
    const float k = std::abs(volume) > 1e-12f ? 1 / volume : 0;
    const Vec3 a = cross(y, z) * k, b = cross(z, x) * k, c = cross(x, y) * k;
    const Vec3 o(rows[3], rows[7], rows[11]);
    // The offset is undone after the rotation and scale: for scale 2 and offset (6, 0, 0), the
    // inverse has scale 0.5 and offset (-3, 0, 0).
    return {{a.x, a.y, a.z, -dot(a, o), b.x, b.y, b.z, -dot(b, o), c.x, c.y, c.z, -dot(c, o)}};
}

BoneMatrix operator*(const BoneMatrix& a, const BoneMatrix& b)
{
    BoneMatrix product;
    for (size_t row = 0; row < 12; row += 4)
        for (size_t column = 0; column < 4; ++column)
            product.rows[row + column] = a.rows[row] * b.rows[column] + a.rows[row + 1] * b.rows[4 + column] +
                                         a.rows[row + 2] * b.rows[8 + column] + (column == 3 ? a.rows[row + 3] : 0);
    return product;
}

// ---- Mesh

Mesh::~Mesh() = default;

void Mesh::changed()
{
    stale_ = true;
    bounds_.reset();
    coarser_.reset();
}

const Box& Mesh::bounds() const
{
    if (!bounds_) {
        // Starting from a vertex rather than from zero keeps the origin out of the box of a mesh
        // that lies elsewhere. An empty mesh gets an empty box at the origin.
        const Vec3 first = vertices.empty() ? Vec3() : vertices.front().position;
        Box box{first, first};
        for (const MeshVertex& vertex : vertices) box = box.with(vertex.position);
        bounds_ = box;
    }
    return *bounds_;
}

Held<Mesh> Mesh::makeCoarser(float cell) const
{
    // Of the vertices in one cell the first stays. Those on the two sides of a sheet, such as a cape, stay apart by their
    // normals: mixed, these would cancel each other, and the sheet would turn black.
    using Key = std::array<int, 5>;
    std::map<Key, uint32_t> numbers;
    const auto made = std::make_shared<Mesh>();
    made->name = name;
    made->picture = picture;
    made->skin = skin;
    std::vector<uint32_t> numberOf;
    numberOf.reserve(vertices.size());
    for (const MeshVertex& vertex : vertices) {
        auto in = [&](float value) { return static_cast<int>(std::floor(value / cell)); };
        const auto& [x, y, z, glow] = vertex.normal;
        // Main direction of the normal: 0 and 1 for x, 2 and 3 for z, 4 and 5 for y, the odd ones
        // negative. A normal of (-100, 20, 5) gives 1.
        const int side = (std::abs(x) > std::abs(y) ? (std::abs(x) > std::abs(z) ? (x > 0 ? 0 : 1) : (z > 0 ? 2 : 3))
                                                    : (std::abs(y) > std::abs(z) ? (y > 0 ? 4 : 5) : (z > 0 ? 2 : 3)));
        // In a skinned mesh, the first bone is part of the key, so that vertices which move with
        // different bones are not merged.
        const Key key{in(vertex.position.x), in(vertex.position.y), in(vertex.position.z), skin ? vertex.bones[0] : 0,
                      side};
        // The number offered is the index that the vertex gets if it is appended; if the key
        // exists, its earlier number is kept.
        const auto [found, isNew] = numbers.emplace(key, static_cast<uint32_t>(made->vertices.size()));
        if (isNew) made->vertices.push_back(vertex);
        numberOf.push_back(found->second);
    }
    auto cellOf = [&](uint32_t corner) {
        const Vec3& p = made->vertices[corner].position;
        return std::array{std::floor(p.x / cell), std::floor(p.y / cell), std::floor(p.z / cell)};
    };
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        const uint32_t a = numberOf[corners[i]], b = numberOf[corners[i + 1]], c = numberOf[corners[i + 2]];
        // A triangle with two corners in one cell has shrunk to a line or nearly so. Comparing the
        // vertex numbers would miss corners that share a cell but differ in side or bone.
        if (cellOf(a) == cellOf(b) || cellOf(b) == cellOf(c) || cellOf(c) == cellOf(a)) continue;
        made->corners.insert(made->corners.end(), {a, b, c});
    }
    return made;
}

const Held<Mesh>& Mesh::coarser() const
{
    // One lock for all meshes: threads that ask for the same mesh at once build its coarser
    // version only once.
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    // The longest side spans about 18 cells: a mesh 1.8 m long gets cells of 0.1 m.
    if (!coarser_) coarser_ = makeCoarser(std::max({bounds().size().x, bounds().size().y, bounds().size().z}) / 18);
    return coarser_;
}

Held<Mesh> boxMesh(Vec3 size, Color color)
{
    const auto mesh = std::make_shared<Mesh>();
    auto byte = [](float part) { return static_cast<uint8_t>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    for (int side = 0; side < 6; ++side) {
        // Sides come in pairs, one pair for each axis: side 3 has axis 1 and a negative sign, and
        // is the bottom.
        const int axis = side / 2;
        const float sign = side % 2 ? -1.0f : 1.0f;
        const std::array<Vec3, 3> axes{Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)};
        // `v` derives from `out` and flips with it, so that all six sides have the same winding.
        const Vec3 out = axes[static_cast<size_t>(axis)] * sign, u = axes[static_cast<size_t>((axis + 1) % 3)],
                   v = cross(out, u);
        // Each side has four vertices of its own, since a shared corner could hold only one
        // normal.
        const auto first = static_cast<uint32_t>(mesh->vertices.size());
        for (const Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, 1}, Vec2{1, -1}}) {
            MeshVertex vertex;
            // The box stands on the origin: with size (2, 4, 2), x goes from -1 to 1 and y from 0
            // to 4.
            vertex.position = ((out + u * corner.x + v * corner.y) * 0.5f + Vec3(0, 0.5f, 0)) * size;
            vertex.normal = {static_cast<int8_t>(out.x * 127), static_cast<int8_t>(out.y * 127),
                             static_cast<int8_t>(out.z * 127), 0};
            vertex.color = {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
            mesh->vertices.push_back(vertex);
        }
        for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) mesh->corners.push_back(first + corner);
    }
    return mesh;
}
