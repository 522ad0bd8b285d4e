/*
 * Builds a coarser copy of a mesh. The constructor merges vertices with equal positions into
 * points, drops degenerate faces and gives each point a quadric. reduceTo() then takes moves from
 * a queue, cheapest first, until few enough faces are left or no move remains, and writeTo()
 * appends the surviving faces with the vertices they use. Faces hold vertex indexes, so colours
 * and normals survive, while questions of shape go through pointOf_. Queued moves are not updated
 * when a point changes; change counts show which ones are out of date.
 */
#include "engine/render/Mesh.h"

#include <map>
#include <queue>

// Mesh simplification by edge collapse: repeatedly moves a point onto a neighbour, first where that changes the shape least.

namespace
{
/// Error metric: the sum of squared distances of a point from some planes (a quadric).
class Planes
{
public:
    // `normal` must have unit length, otherwise distance() returns scaled values.
    void add(Vec3 normal, Vec3 through)
    {
        // The plane as factors of x, y, z and 1. Normal (0, 0, 1) through a point at z = 2 gives
        // (0, 0, 1, -2); a point at z = 5 then yields 3, squared 9.
        const std::array<double, 4> plane{normal.x, normal.y, normal.z, -dot(normal, through)};
        // The products form a symmetric 4×4 matrix, so its upper half is enough: 4 + 3 + 2 + 1 =
        // 10 sums. distance() must walk them in the same order.
        for (size_t i = 0, k = 0; i < 4; ++i)
            for (size_t j = i; j < 4; ++j) sums_[k++] += plane[i] * plane[j];
    }
    // Adding the sums equals adding the planes one by one. A plane that is in both counts twice.
    void add(const Planes& other)
    {
        for (size_t k = 0; k < sums_.size(); ++k) sums_[k] += other.sums_[k];
    }
    double distance(Vec3 p) const
    {
        const std::array<double, 4> at{p.x, p.y, p.z, 1};
        double sum = 0;
        // Entries off the diagonal count twice, for themselves and for their mirror image that is
        // not stored.
        for (size_t i = 0, k = 0; i < 4; ++i)
            for (size_t j = i; j < 4; ++j) sum += sums_[k++] * at[i] * at[j] * (i == j ? 1 : 2);
        return sum;
    }

private:
    std::array<double, 10> sums_{};
};

// Works with three kinds of indexes: vertices, points and faces. Collapsed faces stay in faces_
// and normals_, and merged points stay in points_, so that indexes remain valid throughout.
class Coarsening
{
public:
    explicit Coarsening(const Mesh& mesh) : vertices_(mesh.vertices)
    {
        std::map<std::array<float, 3>, uint32_t> numbers; // vertices with different colours or normals share a point
        for (const MeshVertex& vertex : vertices_) {
            const Vec3& at = vertex.position;
            const auto [found, isNew] = numbers.try_emplace({at.x, at.y, at.z}, static_cast<uint32_t>(points_.size()));
            if (isNew) points_.push_back({at, {}, {}, 0, {}});
            pointOf_.push_back(found->second);
        }
        for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3) {
            const Face face{mesh.corners[i], mesh.corners[i + 1], mesh.corners[i + 2]};
            // Without a normal, a face has no plane, and keepsItsSides() could not compare its
            // direction.
            if (normalOf(face) == Vec3()) continue; // degenerate
            // The face is appended only afterwards, so the current size is the index that it will
            // get.
            for (const uint32_t vertex : face) points_[pointOf_[vertex]].faces.push_back(faces_.size());
            faces_.push_back(face);
            normals_.push_back(normalOf(face));
        }
        left_ = faces_.size();
        addPlanes();
    }

    void reduceTo(size_t count)
    {
        for (uint32_t point = 0; point < points_.size(); ++point) addMoves(point);
        // One move can remove several faces, so the result may fall below `count`. It stays above
        // if the remaining moves are all refused.
        while (left_ > count && !moves_.empty()) {
            const Move move = moves_.top();
            moves_.pop();
            // Change counts only grow, so an equal sum means that neither point has changed. A
            // move added at counts 1 and 2 carries 3; after another move at either point the sum
            // is at least 4, and this one is dropped. make() has queued new ones by then.
            if (move.changes != points_[move.from].changes + points_[move.to].changes) continue;
            if (keepsItsSides(move))
                make(move);
            else
                points_[move.from].refused.push_back(move);
        }
    }

    void writeTo(Mesh& mesh) const
    {
        // New index of each vertex; UINT32_MAX while it is not written yet. Vertices that no
        // surviving face uses are left out.
        std::vector<uint32_t> numbers(vertices_.size(), UINT32_MAX);
        for (const Face& face : faces_) {
            if (isGone(face)) continue;
            for (const uint32_t vertex : face) {
                if (numbers[vertex] == UINT32_MAX) {
                    numbers[vertex] = static_cast<uint32_t>(mesh.vertices.size());
                    mesh.vertices.push_back(vertices_[vertex]);
                }
                mesh.corners.push_back(numbers[vertex]);
            }
        }
    }

private:
    using Face = std::array<uint32_t, 3>; // three vertex indexes
    struct Move
    {
        double cost;
        uint32_t from, to;
        uint32_t changes; // change count of both points when the move was added
        // Reversed, because std::priority_queue returns the greatest element first and the
        // cheapest move is wanted.
        bool operator<(const Move& other) const { return cost > other.cost; }
    };
    struct Point
    {
        Vec3 at;
        Planes planes; // planes of the faces that have met here
        // Holds only faces that still exist, each once; make() keeps it so.
        std::vector<size_t> faces;
        uint32_t changes = 0;
        std::vector<Move> refused; // until a change nearby
    };

    static Vec3 normalOf(Vec3 a, Vec3 b, Vec3 c)
    {
        // The factor keeps small faces above the limit below. Two perpendicular sides of 0.001
        // give a length of 0.01 with it, but 0.000001 without, which would count as degenerate.
        const Vec3 across = cross((b - a) * 100, (c - a) * 100);
        const float size = std::sqrt(dot(across, across));
        return size > 1e-5f ? across * (1 / size) : Vec3();
    }
    Vec3 normalOf(const Face& face) const
    {
        return normalOf(vertices_[face[0]].position, vertices_[face[1]].position, vertices_[face[2]].position);
    }
    // Compares points, not vertices: two different vertices at one point also leave the face
    // without area.
    bool isGone(const Face& face) const
    {
        return pointOf_[face[0]] == pointOf_[face[1]] || pointOf_[face[1]] == pointOf_[face[2]] ||
               pointOf_[face[2]] == pointOf_[face[0]];
    }
    static int difference(const MeshVertex& a, const MeshVertex& b)
    {
        int sum = 0;
        for (size_t i = 0; i < 4; ++i) sum += std::abs(a.color[i] - b.color[i]);
        return sum;
    }

    /// Fills in the planes of each point. Planes of faces keep the shape; planes at open edges and colour borders keep the
    /// outlines.
    void addPlanes()
    {
        // Faces by edge. The smaller point index comes first in the key, so that neighbours find
        // each other although they run through their common edge in opposite directions.
        std::multimap<std::pair<uint32_t, uint32_t>, size_t> edges;
        auto edge = [&](const Face& face, size_t i) {
            return std::minmax(pointOf_[face[i]], pointOf_[face[(i + 1) % 3]]);
        };
        for (size_t f = 0; f < faces_.size(); ++f)
            for (size_t i = 0; i < 3; ++i) edges.emplace(edge(faces_[f], i), f);
        for (size_t f = 0; f < faces_.size(); ++f) {
            const Face& face = faces_[f];
            const Vec3 normal = normals_[f];
            for (size_t i = 0; i < 3; ++i) {
                Point &a = points_[pointOf_[face[i]]], &b = points_[pointOf_[face[(i + 1) % 3]]];
                a.planes.add(normal, a.at);
                const auto [first, last] = edges.equal_range(edge(face, i));
                // Whether the surface continues beyond the edge: another face shares it, is not
                // folded back against this one, and has a similar colour at the edge's first
                // point. The search for that point succeeds because every face under this key
                // contains it.
                const bool goesOn = std::any_of(first, last, [&](const auto& other) {
                    const Face& next = faces_[other.second];
                    const auto same =
                        std::ranges::find(next, pointOf_[face[i]], [&](uint32_t v) { return pointOf_[v]; });
                    return other.second != f && dot(normals_[other.second], normal) > -0.9f &&
                           difference(vertices_[face[i]], vertices_[*same]) < 80;
                });
                if (goesOn) continue;
                // This plane contains the edge and stands upright on the face. Points can slide
                // along the outline at no cost, but leaving it adds to the error.
                const Vec3 side = cross(normal, (b.at - a.at) * 100).normalized();
                a.planes.add(side, a.at);
                b.planes.add(side, a.at);
            }
        }
    }

    void addMoves(uint32_t point)
    {
        for (const size_t f : points_[point].faces)
            for (const uint32_t vertex : faces_[f]) {
                const uint32_t other = pointOf_[vertex];
                if (other == point) continue;
                // Both directions are queued, because the remaining position, and with it the
                // cost, differs.
                for (const auto& [from, to] : {std::pair(point, other), {other, point}}) {
                    const Point &a = points_[from], &b = points_[to];
                    const Vec3 way = a.at - b.at;
                    // The last term decides in flat areas, where both distances are 0: an edge of
                    // length 1 costs 0.001 and one of length 2 costs 0.004, so short edges go
                    // first.
                    moves_.push({a.planes.distance(b.at) + b.planes.distance(b.at) + dot(way, way) * 1e-3, from, to,
                                 a.changes + b.changes});
                }
            }
    }

    /// Whether the move leaves no face flipped or nearly flipped.
    bool keepsItsSides(const Move& move) const
    {
        return std::ranges::all_of(points_[move.from].faces, [&](size_t f) {
            const Face& face = faces_[f];
            std::array<Vec3, 3> at;
            for (size_t i = 0; i < 3; ++i) {
                const uint32_t point = pointOf_[face[i]];
                if (point == move.to) return true; // the face disappears
                at[i] = points_[point == move.from ? move.to : point].at;
            }
            // Allows a turn of up to about 78 degrees from the face's current normal. A face that
            // would become degenerate has a zero normal, hence a product of 0, and is refused too.
            return dot(normalOf(at[0], at[1], at[2]), normals_[f]) > 0.2f;
        });
    }

    void make(const Move& move)
    {
        Point &from = points_[move.from], &to = points_[move.to];
        // Collected before the faces change. It is not empty, as alike() requires, because the two
        // points of a current move share a face.
        std::vector<uint32_t> there; // vertices of the target point
        for (const size_t f : to.faces)
            for (const uint32_t vertex : faces_[f])
                if (pointOf_[vertex] == move.to) there.push_back(vertex);
        for (const size_t f : from.faces) {
            for (uint32_t& vertex : faces_[f])
                if (pointOf_[vertex] == move.from) vertex = alike(vertex, there);
            if (!isGone(faces_[f])) {
                normals_[f] = normalOf(faces_[f]);
                to.faces.push_back(f);
                continue;
            }
            --left_;
            // The face is gone, so its remaining corners must forget it as well.
            for (const uint32_t vertex : faces_[f])
                if (pointOf_[vertex] != move.from) std::erase(points_[pointOf_[vertex]].faces, f);
        }
        from.faces.clear();
        // The target inherits the planes, so later costs still measure the distance from the
        // original faces.
        to.planes.add(from.planes);
        // Makes all queued moves of both points out of date. This must precede addMoves(), whose
        // new moves store the current counts.
        ++from.changes;
        ++to.changes;
        addMoves(move.to);
        for (const size_t f : to.faces)
            for (const uint32_t vertex : faces_[f])
                for (const Move& again : std::exchange(points_[pointOf_[vertex]].refused, {})) moves_.push(again);
    }

    /// Returns the vertex in `there` that resembles `vertex` in colour and normal. Adds a new one to `there` if none does.
    uint32_t alike(uint32_t vertex, std::vector<uint32_t>& there)
    {
        const MeshVertex old = vertices_[vertex];
        auto turned = [&](const MeshVertex& other) {
            int along = 0;
            for (size_t i = 0; i < 3; ++i) along += old.normal[i] * other.normal[i];
            // For normals of length 127: 0 if they are equal, 16129 at a right angle, more beyond
            // that.
            return 127 * 127 - along;
        };
        // Weighs direction against colour: a right angle counts 16129 / 64 = 252, like a colour
        // difference of 252.
        auto apart = [&](uint32_t other) { return turned(vertices_[other]) / 64 + difference(old, vertices_[other]); };
        const uint32_t nearest = *std::ranges::min_element(there, {}, apart);
        if (difference(old, vertices_[nearest]) < 80 && turned(vertices_[nearest]) < 127 * 127) return nearest;
        // Starts from the target's vertex to take over its position; only the look comes from the
        // old one.
        MeshVertex moved = vertices_[nearest];
        moved.color = old.color;
        moved.normal = old.normal;
        moved.uv = old.uv;
        vertices_.push_back(moved);
        pointOf_.push_back(pointOf_[nearest]);
        // Lets the next faces of the same move reuse this vertex instead of adding their own.
        there.push_back(static_cast<uint32_t>(vertices_.size() - 1));
        return there.back();
    }

    std::vector<MeshVertex> vertices_;
    std::vector<uint32_t> pointOf_; // point of each vertex
    std::vector<Point> points_;
    std::vector<Face> faces_;
    std::vector<Vec3> normals_; // normal of each face
    size_t left_ = 0;
    std::priority_queue<Move> moves_;
};
} // namespace

Held<Mesh> Mesh::simplified(float share) const
{
    const auto made = std::make_shared<Mesh>();
    made->name = name;
    made->picture = picture;
    made->cutoff = cutoff;
    made->isTwoSided = isTwoSided;
    made->skin = skin;
    Coarsening coarsening(*this);
    // The share refers to all faces, including degenerate ones that are dropped anyway. 101 faces
    // with a share of 0.5 give a goal of 50.
    coarsening.reduceTo(static_cast<size_t>(static_cast<float>(corners.size() / 3) * share));
    coarsening.writeTo(*made);
    return made;
}
