/*
 * Turns a ModelData into a binary glTF file. Ahead of the export, ModelData::add() bakes ambient
 * occlusion into the point colours with shaded(). Then write() collects JSON and binary data in
 * one Writer: addMesh() indexes each part with Surface and packs it with primitive(), while
 * addJoints() and addMovement() add skeleton and clips. Joints have to be added before everything
 * else that makes nodes, because skins and animation channels use a joint's place in the list as
 * its node number. The file itself is written at the very end, when all sizes are known.
 */
#include "models/ModelWriter.h"

#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <random>

using Json = nlohmann::ordered_json;

namespace
{
// Rounds to a grid of 1/5000, so that points with small numeric differences usually get the same
// key: 0.1 and 0.10003 both give 500. Callers scale the value first to get a coarser grid.
std::array<int, 3> keyOf(Vec3 p)
{
    auto whole = [](float part) { return static_cast<int>(std::lround(part * 5000)); };
    return {whole(p.x), whole(p.y), whole(p.z)};
}

// Möller-Trumbore intersection of a ray and a triangle. `x` and `y` are the hit's coordinates
// along the edges `u` and `v`. `direction` must have length 1 for `distance` and `reach` to be in
// model units.
bool hits(const Triangle& triangle, Vec3 from, Vec3 direction, float reach)
{
    const Vec3 a = triangle.points[0].at, u = triangle.points[1].at - a, v = triangle.points[2].at - a;
    const Vec3 p = cross(direction, v);
    const float volume = dot(u, p);
    // This also rejects rays parallel to the triangle and triangles without area, so the divisions
    // below never get a zero divisor.
    if (volume < 1e-9f) return false; // back faces: bodies inside others are not shaded by them
    const Vec3 t = from - a;
    const float x = dot(t, p) / volume;
    if (x < 0 || x > 1) return false;
    const Vec3 q = cross(t, u);
    const float y = dot(direction, q) / volume;
    if (y < 0 || x + y > 1) return false;
    const float distance = dot(v, q) / volume;
    // The lower limit ignores surfaces that touch the starting point, such as the neighbours of
    // the shaded corner.
    return distance > 0.002f && distance < reach;
}

// Sample rays for openness(). Equal steps in height cover equal areas of a sphere, and turning by
// the golden angle (about 137.5 degrees) each time keeps the points from lining up.
const std::vector<Vec3> directions = [] {
    std::vector<Vec3> all;
    for (int i = 0; i < 160; ++i) { // evenly distributed on a sphere
        // The half step keeps the heights between 0.99375 and -0.99375, so the root is always of a
        // positive number.
        const float y = 1 - (static_cast<float>(i) + 0.5f) / 80, wide = std::sqrt(1 - y * y),
                    angle = 2.39996f * static_cast<float>(i);
        all.push_back({wide * std::cos(angle), y, wide * std::sin(angle)});
    }
    return all;
}();

/// Returns the ambient occlusion of a point, from 0 (enclosed) to 1 (open). Considers the triangles `around` and the ground
/// within `reach`.
float openness(const std::vector<const Triangle*>& around, Vec3 at, Vec3 normal, float reach)
{
    float open = 0, all = 0;
    for (const Vec3 direction : directions) {
        // Weighting by the cosine makes rays along the normal count most. The limit drops rays
        // that go behind the surface or graze it.
        const float weight = dot(direction, normal);
        if (weight < 0.1f) continue;
        all += weight;
        // Starts slightly above the surface, so that the triangles around the point do not block
        // their own rays.
        const Vec3 from = at + normal * 0.004f;
        // The ground is the plane y = 0. From a height of 0.3, a ray with direction.y = -0.6 meets
        // it after 0.3 / 0.6 = 0.5.
        const bool meetsGround = direction.y < 0 && from.y / -direction.y < reach;
        // One triangle in the way blocks a ray completely, while the ground still lets 40 percent
        // of its weight through.
        if (std::ranges::none_of(around, [&](const Triangle* t) { return hits(*t, from, direction, reach); }))
            open += weight * (meetsGround ? 0.4f : 1);
    }
    // If no direction counted, the point is taken as open instead of dividing by zero.
    return all > 0 ? open / all : 1;
}

// Builds the JSON and the binary chunk side by side. Buffer views store offsets into `bytes_`, so
// data may only be appended there, and write() has to come last because it fixes the total length.
class Writer
{
public:
    Json root{{"asset", {{"version", "2.0"}, {"generator", "make_models"}}}};

    // Pads to a multiple of four first, since glTF wants data aligned to its component size: after
    // 10 bytes the view starts at 12. `T` must be plain data, because its memory is copied as it
    // is. A `target` of 0 is left out, for data that is neither vertices nor indexes.
    template <class T> size_t buffer(const std::vector<T>& data, int target = 0)
    {
        while (bytes_.size() % 4) bytes_.push_back(0);
        Json view{{"buffer", 0}, {"byteOffset", bytes_.size()}, {"byteLength", data.size() * sizeof(T)}};
        if (target) view["target"] = target;
        const auto* first = reinterpret_cast<const char*>(data.data());
        bytes_.insert(bytes_.end(), first, first + data.size() * sizeof(T));
        return add("bufferViews", view);
    }
    /// Adds a buffer view of vertex data or indexes, or returns the existing one with equal data.
    size_t sharedBuffer(const std::vector<char>& data, int target, size_t stride = 0)
    {
        // The whole content is the key, so equality is exact. `target` and `stride` take effect
        // only when the data is new.
        const auto [known, isNew] = sharedBuffers_.try_emplace(data);
        if (isNew) {
            known->second = buffer(data, target);
            if (stride) root["bufferViews"][known->second]["byteStride"] = stride;
        }
        return known->second;
    }
    /// Adds an accessor for a small list. Consecutive lists share a buffer view.
    template <class T> size_t list(const std::vector<T>& data, Json accessor)
    {
        // A list can extend the shared view only while that view is the last one, as its bytes
        // must be contiguous. Once another view has been added, a new, empty one is started here.
        if (!shared_ || *shared_ + 1 != root["bufferViews"].size()) shared_ = buffer(std::vector<T>());
        while (bytes_.size() % 4) bytes_.push_back(0);
        Json& view = root["bufferViews"][*shared_];
        // Accessor offsets count from the start of the view. If the view begins at 1200 and 1232
        // bytes are stored, the list gets offset 32, and the view's length grows to 32 plus the
        // size of the list.
        const size_t offset = bytes_.size() - view["byteOffset"].get<size_t>();
        const auto* first = reinterpret_cast<const char*>(data.data());
        bytes_.insert(bytes_.end(), first, first + data.size() * sizeof(T));
        view["byteLength"] = offset + data.size() * sizeof(T);
        accessor["bufferView"] = *shared_;
        accessor["byteOffset"] = offset;
        return add("accessors", accessor);
    }
    size_t add(const char* list, Json entry)
    {
        // glTF objects refer to each other by position in these lists, so the returned index stays
        // valid only as long as entries are neither removed nor reordered.
        root[list].push_back(std::move(entry));
        return root[list].size() - 1;
    }
    /// Adds an entry to a list, or returns the index of an equal one.
    size_t addOnce(const char* list, const Json& entry)
    {
        // The key is the list's name followed by the entry's JSON text, so equal entries must also
        // have their members in the same order. Entries made by add() alone are not found here.
        const auto [known, isNew] = entries_.try_emplace(list + entry.dump());
        if (isNew) known->second = add(list, entry);
        return known->second;
    }
    void write(const std::filesystem::path& path)
    {
        while (bytes_.size() % 4) bytes_.push_back(0);
        // A buffer without a URI stands for the binary chunk of the same file.
        root["buffers"] = Json::array({{{"byteLength", bytes_.size()}}});
        std::string text = root.dump();
        // Chunks must end on a multiple of four, and JSON may be padded only with spaces: 101
        // characters become 104.
        text.resize((text.size() + 3) / 4 * 4, ' ');
        std::ofstream file(path, std::ios::binary);
        auto number = [&](size_t value) {
            // The bytes are written as they lie in memory, which matches the format on
            // little-endian machines.
            const auto small = static_cast<uint32_t>(value);
            file.write(reinterpret_cast<const char*>(&small), 4);
        };
        file << "glTF";
        number(2);
        // The total covers the file header of 12 bytes and a header of 8 bytes for each of the two
        // chunks, which also explains the 28 below.
        number(12 + 8 + text.size() + 8 + bytes_.size());
        number(text.size());
        file << "JSON" << text;
        number(bytes_.size());
        // The explicit length is needed because the tag includes a zero byte, where `<<` would
        // stop.
        file.write("BIN\0", 4);
        file.write(bytes_.data(), static_cast<std::streamsize>(bytes_.size()));
        // A file that could not be opened ends here too, because the stream stays in its failed
        // state.
        if (!file) throw std::runtime_error("cannot write " + path.string());
        std::cout << path.string() << ": " << (28 + text.size() + bytes_.size()) / 1000 << " KB\n";
    }

private:
    std::vector<char> bytes_;
    std::optional<size_t> shared_; // buffer view of all lists
    std::map<std::vector<char>, size_t> sharedBuffers_;
    std::map<std::string, size_t> entries_; // added by addOnce()
};

// Component type codes as defined by glTF.
enum { Byte = 5120, UnsignedByte = 5121, Short = 5122, UnsignedShort = 5123, Float = 5126 };

// The X axis of glTF points to the left: positions, directions and rotations are mirrored, and the winding order is reversed.
Json place(Vec3 p) { return {-p.x, p.y, p.z}; }
// Mirroring along X keeps the X part of a rotation axis and reverses the sense of turning about Y
// and Z, so a turn of 90 degrees about Y becomes -90.
Json turn(const Quat& q) { return {q.x, -q.y, -q.z, q.w}; }

/// Converts an sRGB component to linear light, as glTF vertex colours need it.
uint8_t light(float part)
{
    // The clamp comes after the conversion. Negative input takes the linear branch, so pow() never
    // gets a negative base. For example, 0.5 becomes about 0.214 and is stored as 55.
    const float amount = part <= 0.04045f ? part / 12.92f : std::pow((part + 0.055f) / 1.055f, 2.4f);
    return static_cast<uint8_t>(std::lround(std::clamp(amount, 0.0f, 1.0f) * 255));
}

// Memory layout of a vertex in the file: 28 bytes, or 20 without bones. `joints` and `weights`
// must stay last, because primitive() cuts them off for rigid shapes. The fourth byte of `normal`
// only keeps the columns aligned to four.
struct Packed
{
    std::array<float, 3> at;
    std::array<int8_t, 4> normal;
    std::array<uint8_t, 4> color, joints{}, weights{};
};

/// Packs the strongest four bones, with weights that add up to 255.
void pack(Packed& packed, const Weights& weights, const std::vector<Joint>& joints)
{
    std::vector<std::pair<float, size_t>> shares;
    for (const auto& [bone, share] : weights) {
        // The position in `joints` is what the skin uses as joint number. It is stored in one
        // byte, so skinned points can refer to the first 256 joints only.
        const auto joint = std::ranges::find(joints, bone, &Joint::name);
        if (joint == joints.end()) throw std::runtime_error("there is no bone \"" + bone + "\"");
        shares.emplace_back(share, joint - joints.begin());
    }
    if (shares.empty()) throw std::runtime_error("a point without a bone");
    // Strongest first, so that the cut to four drops the weakest.
    std::ranges::sort(shares, std::greater());
    shares.resize(std::min<size_t>(shares.size(), 4));
    int rest = 255;
    for (size_t i = shares.size(); i-- > 0;) { // the strongest gets the remainder
        // Going from weakest to strongest, each share is rounded, and what is left of 255 goes to
        // the first. Shares of 0.6, 0.2 and 0.2 give 51, 51 and then 153. Dropped shares and
        // rounding errors end up there as well.
        const int part = i ? static_cast<int>(std::lround(shares[i].first * 255)) : rest;
        // glTF expects joint 0 wherever the weight is zero.
        packed.joints[i] = static_cast<uint8_t>(part ? shares[i].second : 0);
        packed.weights[i] = static_cast<uint8_t>(part);
        rest -= part;
    }
}

/// Writes the triangles in `corners` to the buffers, and returns their glTF mesh primitive. If `isShared` is set, data that the
/// buffers already contain is not written again.
Json primitive(Writer& writer, const Surface& surface, const std::vector<uint32_t>& corners, int material,
               const std::vector<Joint>& joints, bool isShared)
{
    // The first vertex decides for the whole surface, which therefore must not be empty. If it has
    // weights, pack() throws for any vertex without them.
    const bool isSkinned = !surface.vertices.front().weights.empty();
    const size_t stride = isSkinned ? sizeof(Packed) : offsetof(Packed, joints);
    std::vector<char> bytes;
    std::vector<uint16_t> indices;
    std::map<uint32_t, uint16_t> numbers; // new indexes of the vertices in use
    // Starts inverted, so that the first vertex sets both bounds.
    Vec3 low(1e9f, 1e9f, 1e9f), high = -low;
    for (size_t i = 0; i < corners.size(); ++i) {
        // Swaps the second and third corner of each triangle, since mirroring would otherwise turn
        // its front to the back. Position 4 reads corner 5, and position 5 reads corner 4.
        const uint32_t corner = corners[i / 3 * 3 + std::array{0, 2, 1}[i % 3]];
        // The map's size before insertion is the next free number. Indexes have 16 bits, and glTF
        // reserves the highest value, so a primitive must use fewer than 65,536 distinct vertices.
        const auto [number, isNew] = numbers.emplace(corner, static_cast<uint16_t>(numbers.size()));
        indices.push_back(number->second);
        if (!isNew) continue;
        const Surface::Vertex& vertex = surface.vertices[corner];
        // Mirrored before the bounds are taken, as they have to match the stored positions.
        const Vec3 at(-vertex.at.x, vertex.at.y, vertex.at.z);
        low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
        auto byte = [](float part) { return static_cast<int8_t>(std::lround(part * 127)); };
        // Only red, green and blue are converted to linear light; alpha is an opacity and is just
        // scaled.
        Packed packed{{at.x, at.y, at.z},
                      {byte(-vertex.normal.x), byte(vertex.normal.y), byte(vertex.normal.z), 0},
                      {light(vertex.color.r), light(vertex.color.g), light(vertex.color.b),
                       static_cast<uint8_t>(std::lround(std::clamp(vertex.color.a, 0.0f, 1.0f) * 255))}};
        if (isSkinned) pack(packed, vertex.weights, joints);
        const char* first = reinterpret_cast<const char*>(&packed);
        // Copies only `stride` bytes, which leaves out the bone columns of rigid shapes.
        bytes.insert(bytes.end(), first, first + stride);
    }
    // Buffer views by the offset of their first column. Shared data has separate views for shape, colours and weights.
    std::map<size_t, size_t, std::greater<>> views;
    if (isShared) {
        // Column borders at bytes 0, 16, 20 and the stride. Without bones the stride is 20 as
        // well, so the loop stops after shape and colours.
        const std::array columns{size_t(0), offsetof(Packed, color), offsetof(Packed, joints), stride};
        for (size_t i = 0; i + 1 < columns.size() && columns[i] < stride; ++i) {
            std::vector<char> column;
            for (size_t row = 0; row < bytes.size(); row += stride)
                column.insert(column.end(), &bytes[row] + columns[i], &bytes[row] + columns[i + 1]);
            // With each column compared on its own, a recoloured part adds a new colour view but
            // finds its shape and weights again.
            views[columns[i]] = writer.sharedBuffer(column, 34962, columns[i + 1] - columns[i]);
        }
    } else {
        views[0] = writer.buffer(bytes, 34962);
        writer.root["bufferViews"][views[0]]["byteStride"] = stride;
    }

    // Looks at all vertices of the surface, not just those in `corners`, so its matte and shining
    // primitives agree on having picture coordinates.
    const bool hasPicture =
        std::ranges::any_of(surface.vertices, [](const Surface::Vertex& vertex) { return vertex.uv != Vec2(); });
    std::vector<float> places(hasPicture ? numbers.size() * 2 : 0);
    if (hasPicture)
        for (const auto& [corner, number] : numbers) {
            // The map runs in order of the old indexes, so each pair is placed by its new number
            // to line up with the packed vertices.
            places[number * 2u] = surface.vertices[corner].uv.x;
            places[number * 2u + 1] = surface.vertices[corner].uv.y;
        }

    Json attributes;
    auto addAccessor = [&](const Json& accessor) {
        return isShared ? writer.addOnce("accessors", accessor) : writer.add("accessors", accessor);
    };
    auto attribute = [&](const char* what, size_t offset, int type, const char* kind, bool toOne,
                         const Json& bounds = Json::object()) {
        // As the map is sorted downwards, lower_bound() finds the last view that starts at or
        // before `offset`. With shared data, the weights at byte 24 are in the view that starts at
        // 20, so their offset is 4. Otherwise the single view at 0 is found.
        const auto [first, view] = *views.lower_bound(offset);
        Json accessor{{"bufferView", view},
                      {"byteOffset", offset - first},
                      {"componentType", type},
                      {"count", numbers.size()},
                      {"type", kind}};
        // Normalized integers are read as fractions, such as 255 as 1. Joint numbers must stay
        // integers.
        if (toOne) accessor["normalized"] = true;
        accessor.update(bounds);
        attributes[what] = addAccessor(accessor);
    };
    // glTF requires bounds for positions.
    attribute("POSITION", 0, Float, "VEC3", false, {{"min", {low.x, low.y, low.z}}, {"max", {high.x, high.y, high.z}}});
    attribute("NORMAL", offsetof(Packed, normal), Byte, "VEC3", true);
    attribute("COLOR_0", offsetof(Packed, color), UnsignedByte, "VEC4", true);
    if (isSkinned) {
        attribute("JOINTS_0", offsetof(Packed, joints), UnsignedByte, "VEC4", false);
        attribute("WEIGHTS_0", offsetof(Packed, weights), UnsignedByte, "VEC4", true);
    }
    // Picture coordinates are not part of Packed and get a view of their own, even when `isShared`
    // is set.
    if (hasPicture)
        attributes["TEXCOORD_0"] = writer.add("accessors", {{"bufferView", writer.buffer(places, 34962)},
                                                            {"componentType", Float},
                                                            {"count", numbers.size()},
                                                            {"type", "VEC2"}});
    const auto* const first = reinterpret_cast<const char*>(indices.data());
    const size_t indexView = isShared ? writer.sharedBuffer({first, first + indices.size() * sizeof indices[0]}, 34963)
                                      : writer.buffer(indices, 34963);
    const size_t list = addAccessor(
        {{"bufferView", indexView}, {"componentType", UnsignedShort}, {"count", indices.size()}, {"type", "SCALAR"}});
    // `material` is a position in the list that write() fills: 0 matte, 1 shining, 2 soft.
    return {{"attributes", attributes}, {"indices", list}, {"material", material}};
}

/// Whether a part of the shape is transparent.
bool isSoft(const Shape& shape)
{
    return std::ranges::any_of(shape.triangles, [](const Triangle& triangle) {
        return std::ranges::any_of(triangle.points, [](const Point& point) { return point.color.a < 1; });
    });
}

// Adds one mesh with up to two primitives per part, matte and shining, and a node for it in the
// scene. Each part needs at least one triangle, because its first vertex is read.
void addMesh(Writer& writer, const std::string& name, const std::vector<Shape>& parts, const std::vector<Joint>& joints,
             bool isShared)
{
    Json primitives = Json::array();
    bool isSkinned = false;
    for (const Shape& part : parts) {
        const Surface surface(part);
        if (!surface.corners.empty())
            primitives.push_back(primitive(writer, surface, surface.corners, 0, joints, isShared));
        if (!surface.shining.empty())
            primitives.push_back(primitive(writer, surface, surface.shining, isSoft(part) ? 2 : 1, joints, isShared));
        // A node has one skin for its entire mesh, so the parts must either all have bones or all
        // have none.
        isSkinned = !surface.vertices.front().weights.empty();
    }
    Json node{{"name", name}, {"mesh", writer.add("meshes", {{"name", name}, {"primitives", primitives}})}};
    if (isSkinned) node["skin"] = 0;
    writer.root["scenes"][0]["nodes"].push_back(writer.add("nodes", node));
}

// Creates a node per joint and the skin that addMesh() refers to as number 0. Parents have to come
// first in `joints`: a child is entered in its parent's node, which must exist by then.
void addJoints(Writer& writer, const std::vector<Joint>& joints)
{
    auto find = [&](const std::string& name) { return std::ranges::find(joints, name, &Joint::name); };
    // Inverse bind matrices, column by column, with the translation at the end. A joint at (0.2,
    // 1.5, 0) is stored mirrored at (-0.2, 1.5, 0), so its matrix moves by (0.2, -1.5, 0).
    std::vector<float> toBone;
    Json numbers;
    for (const Joint& joint : joints) {
        // Translations are relative to the parent. The plain difference is right for parents
        // without a rest rotation.
        const Vec3 from = joint.parent.empty() ? Vec3() : find(joint.parent)->at;
        Json node{{"name", joint.name}, {"translation", place(joint.at - from)}};
        if (joint.turn != Vec3()) node["rotation"] = turn(Quat::euler(joint.turn));
        const size_t number = writer.add("nodes", node);
        numbers.push_back(number);
        if (joint.parent.empty())
            writer.root["scenes"][0]["nodes"].push_back(number);
        else
            writer.root["nodes"][static_cast<size_t>(find(joint.parent) - joints.begin())]["children"].push_back(
                number);
        // Bind matrices without rotation: only joints for attachments are rotated at rest, and they deform no mesh.
        for (const float part : {1.0f, 0.0f, 0.0f, 0.0f, 0.0f, 1.0f, 0.0f, 0.0f, 0.0f, 0.0f, 1.0f, 0.0f, joint.at.x,
                                 -joint.at.y, -joint.at.z, 1.0f})
            toBone.push_back(part);
    }
    const size_t matrices = writer.add(
        "accessors",
        {{"bufferView", writer.buffer(toBone)}, {"componentType", Float}, {"count", joints.size()}, {"type", "MAT4"}});
    // Joint nodes and matrices are in the order of `joints`, which is also how pack() numbers
    // them.
    writer.add("skins", {{"joints", numbers}, {"inverseBindMatrices", matrices}});
}

void addMovement(Writer& writer, const Movement& movement, const std::vector<Joint>& joints)
{
    // Number of keys in the clip. It must be at least 2, because the times are divided by `count -
    // 1`, and each list of changing rotations needs as many entries.
    const size_t count = movement.moves.size();
    // Spreads the keys evenly: a length of 2 with 5 keys gives 0, 0.5, 1, 1.5 and 2. With `some` =
    // 1 it makes a single key at 0.
    auto timesOf = [&](size_t some) {
        std::vector<float> times;
        for (size_t i = 0; i < some; ++i)
            times.push_back(movement.length * static_cast<float>(i) / static_cast<float>(count - 1));
        return writer.list(
            times,
            {{"componentType", Float}, {"count", some}, {"type", "SCALAR"}, {"min", {0}}, {"max", {times.back()}}});
    };
    const size_t all = timesOf(count);
    // Time list with one key, made when the first still joint needs it and then reused.
    std::optional<size_t> first;
    Json samplers = Json::array(), channels = Json::array();
    // Every channel gets its own sampler, the one just added. `joint` serves directly as node
    // number.
    auto channel = [&](size_t joint, const char* path, size_t input, size_t output) {
        samplers.push_back({{"input", input}, {"output", output}});
        channels.push_back({{"sampler", samplers.size() - 1}, {"target", {{"node", joint}, {"path", path}}}});
    };
    std::vector<float> moves;
    for (const Vec3 move : movement.moves) moves.insert(moves.end(), {-move.x, move.y, move.z});
    channel(0, "translation", all, writer.list(moves, {{"componentType", Float}, {"count", count}, {"type", "VEC3"}}));
    for (const auto& [name, turns] : movement.turns) {
        const auto joint = std::ranges::find(joints, name, &Joint::name);
        if (joint == joints.end()) throw std::runtime_error(movement.name + ": there is no bone \"" + name + "\"");
        // A joint that holds the same rotation throughout needs only one key. `turns` must not be
        // empty, as its first entry is read.
        const bool isStill = std::ranges::all_of(turns, [&](const Quat& q) { return q == turns[0]; });
        if (isStill && !first) first = timesOf(1);
        std::vector<int16_t> parts;
        for (size_t i = 0; i < (isStill ? 1 : count); ++i) {
            const Quat& q = turns[i];
            // Mirrored in the same way as in turn(), then stored as 16-bit fractions, where 32767
            // means 1.
            for (const float part : {q.x, -q.y, -q.z, q.w})
                parts.push_back(static_cast<int16_t>(std::lround(part * 32767)));
        }
        channel(static_cast<size_t>(joint - joints.begin()), "rotation", isStill ? *first : all,
                writer.list(
                    parts,
                    {{"componentType", Short}, {"normalized", true}, {"count", parts.size() / 4}, {"type", "VEC4"}}));
    }
    // glTF has no animation events, so they go into the free-form `extras` together with the loop
    // flag. The data must be valid JSON text, as parse() throws otherwise.
    Json events = Json::array();
    for (const Event& event : movement.events)
        events.push_back({{"time", event.time}, {"function", event.function}, {"data", Json::parse(event.data)}});
    writer.add("animations", {{"name", movement.name},
                              {"samplers", samplers},
                              {"channels", channels},
                              {"extras", {{"loop", movement.loops}, {"events", events}}}});
}
} // namespace

Shape shaded(const Shape& shape, const Shape& around, float shade)
{
    // Pointers into both input shapes, which stay unchanged while the colours of the copy are
    // edited.
    std::vector<const Triangle*> shadows;
    for (const Shape* some : {&shape, &around})
        for (const Triangle& triangle : some->triangles) shadows.push_back(&triangle);
    Shape made = shape;
    const Surface surface(shape);
    // Openness by position and normal. Vertices that differ only in colour, weights or picture
    // coordinates reuse the result, which saves testing 160 directions against the triangles
    // again.
    std::map<std::array<std::array<int, 3>, 2>, float> known;
    // Surface lists its indexes triangle by triangle, separately for matte and shining ones. These
    // two counters follow the same order to find the vertex of each point.
    size_t corner = 0, shining = 0;
    Vec3 low(1e9f, 1e9f, 1e9f), high = -low;
    for (const Surface::Vertex& v : surface.vertices) {
        low = {std::min(low.x, v.at.x), std::min(low.y, v.at.y), std::min(low.z, v.at.z)};
        high = {std::max(high.x, v.at.x), std::max(high.y, v.at.y), std::max(high.z, v.at.z)};
    }
    // Moving parts get only short-range occlusion, because their surroundings change.
    const bool moves = !shape.triangles.front().points[0].weights.empty();
    // A fifth of the bounding box's diagonal, within limits: a diagonal of 3 gives 0.6, while 10
    // gives 1.2 instead of 2.
    const float reach = moves ? 0.07f : std::clamp((high - low).length() * 0.2f, 0.2f, 1.2f);
    for (Triangle& triangle : made.triangles)
        for (Point& point : triangle.points) {
            // The counters must advance even for points that are skipped below, or later points
            // would get the wrong vertex.
            const Surface::Vertex& vertex =
                surface.vertices[triangle.shines ? surface.shining[shining++] : surface.corners[corner++]];
            if (triangle.shines || shade <= 0) continue;
            const std::array key{keyOf(vertex.at), keyOf(vertex.normal)};
            auto found = known.find(key);
            if (found == known.end())
                found = known.emplace(key, openness(shadows, vertex.at, vertex.normal, reach)).first;
            // With a shade of 0.5 and an openness of 0.6, k is 0.8. The factors are then about
            // 0.72 for red, 0.76 for green and 0.8 for blue.
            const float k = 1 - shade * (1 - found->second);
            // Bluish shadows.
            point.color = point.color * Color{k * std::sqrt(k), k * std::sqrt(std::sqrt(k)), k, 1};
        }
    return made;
}

void ModelData::add(const std::string& name, const Shape& shape, const Shape& around, float shade)
{
    meshes.emplace_back(name, shaded(shape, around, shade));
}

// Works in two passes: the first collects the triangles that meet at each position, the second
// computes a smooth normal per corner and merges equal corners. Indexes are appended in triangle
// order, which shaded() relies on.
Surface::Surface(const Shape& shape)
{
    std::map<std::array<int, 3>, std::vector<size_t>> at;
    std::vector<Vec3> normals;
    for (size_t i = 0; i < shape.triangles.size(); ++i) {
        normals.push_back(shape.triangles[i].normal());
        for (const Point& point : shape.triangles[i].points) at[keyOf(point.at)].push_back(i);
    }
    using Key = std::tuple<std::array<int, 3>, std::array<int, 3>, std::array<int, 3>, Weights, std::array<int, 3>>;
    std::map<Key, uint32_t> numbers;
    for (size_t i = 0; i < shape.triangles.size(); ++i) {
        const Triangle& triangle = shape.triangles[i];
        // `round` is an angle in degrees. At 30, neighbours whose normals differ by up to 30
        // degrees (cosine 0.866) are smoothed together, and sharper edges stay hard.
        const float least = std::cos(triangle.round * 0.0174533f);
        for (size_t c = 0; c < 3; ++c) {
            const Point& point = triangle.points[c];
            // The factor lets a normal given by the point outweigh the triangles' sum below. A
            // zero normal leaves the result to the triangles.
            Vec3 normal = point.normal * 1000;
            for (const size_t other : at[keyOf(point.at)]) {
                // The triangle itself always counts, even if rounding puts the product of its
                // normal with itself below `least`.
                if (other != i && dot(normals[i], normals[other]) < least) continue;
                // Weights a triangle's normal by its angle at this corner.
                const auto& points = shape.triangles[other].points;
                for (size_t o = 0; o < 3; ++o)
                    if (keyOf(points[o].at) == keyOf(point.at)) {
                        const Vec3 u = (points[(o + 1) % 3].at - points[o].at).normalized(),
                                   v = (points[(o + 2) % 3].at - points[o].at).normalized();
                        // Thanks to the angle, the way a face is cut does not matter: a square's
                        // corner counts the same as one angle of 90 degrees or as two of 45. The
                        // clamp keeps rounding errors out of the range where acos() gives NaN.
                        normal += normals[other] * std::acos(std::clamp(dot(u, v), -1.0f, 1.0f));
                    }
            }
            normal = normal.normalized();
            const Vec3 color = Vec3(point.color.r, point.color.g, point.color.b) * point.color.a;
            // The scales set how much corners may differ and still merge: steps of about 0.02 for
            // normals and 0.004 for colours. Weights must be exactly equal. The first corner with
            // a key supplies the stored values.
            const Key key{keyOf(point.at), keyOf(normal * 0.01f), keyOf(color * 0.05f), point.weights,
                          keyOf(Vec3(point.uv))};
            const auto [found, isNew] = numbers.emplace(key, static_cast<uint32_t>(vertices.size()));
            if (isNew) vertices.push_back({point.at, normal, point.color, point.weights, point.uv});
            (triangle.shines ? shining : corners).push_back(found->second);
        }
    }
}

void write(const std::filesystem::path& path, const ModelData& model)
{
    Writer writer;
    writer.root["extensionsUsed"] = {"KHR_mesh_quantization", "KHR_materials_unlit"};
    // Only quantization is required, because the byte normals cannot be read without it. A reader
    // that lacks the unlit extension can still use the ordinary material settings.
    writer.root["extensionsRequired"] = {"KHR_mesh_quantization"};
    writer.root["scene"] = 0;
    const Json matte{{"metallicFactor", 0}, {"roughnessFactor", 1}};
    // The order of the materials matters, since addMesh() refers to them by number.
    writer.add("materials", {{"name", "Matte"}, {"pbrMetallicRoughness", matte}});
    writer.add("materials", {{"name", "Shining"},
                             {"pbrMetallicRoughness", matte},
                             {"extensions", {{"KHR_materials_unlit", Json::object()}}}});
    // Uses the same isSoft() test as addMesh(), so material 2 exists whenever a primitive asks for
    // it.
    if (std::ranges::any_of(model.meshes, [](const auto& mesh) { return isSoft(mesh.second); }) ||
        std::ranges::any_of(model.assemblies,
                            [](const auto& mesh) { return std::ranges::any_of(mesh.second, isSoft); }))
        writer.add("materials", {{"name", "Soft"},
                                 {"alphaMode", "BLEND"},
                                 {"pbrMetallicRoughness", matte},
                                 {"extensions", {{"KHR_materials_unlit", Json::object()}}}});
    if (!model.joints.empty()) addJoints(writer, model.joints);
    for (const auto& [name, shape] : model.meshes) addMesh(writer, name, {shape}, model.joints, false);
    for (const auto& [name, parts] : model.assemblies) addMesh(writer, name, parts, model.joints, true);
    for (const Movement& movement : model.movements) addMovement(writer, movement, model.joints);
    writer.write(path);
}
