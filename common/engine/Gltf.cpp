/*
 * Turns the bytes of a binary glTF file into a ModelFile with bones, meshes and clips. parse()
 * lets tinygltf decode the container, then GltfReader converts the result in stages: nodes, bones,
 * skins, meshes, clips. Later stages use the bone numbers, sizes and skins that earlier ones have
 * stored, so a stage must not move ahead of one it depends on. Numbers from the file's buffers
 * pass through numbers(), which checks their bounds and counts them towards a limit for the whole
 * file. A failed check throws std::runtime_error and ends the reading.
 */
#include "engine/Gltf.h"

#include "engine/ContentLimits.h"
#include "engine/Json.h"
#include "engine/render/Picture.h"

#include <tiny_gltf.h>

#include <cstring>
#include <numeric>

// Files from other tools may use centimetres, list joints before their parents, and rotate or scale the nodes above a skeleton.
// Files are untrusted: every index is validated.

namespace
{
using Numbers = std::vector<float>;

// The messages have the file as their subject ("it ends too early"), so new ones should be worded
// to match.
void require(bool isRight, const char* otherwise)
{
    if (!isRight) throw std::runtime_error(otherwise);
}

// Looks up an index that comes from the file; `what` only names the kind of thing in the message,
// as in "it has no node 7". glTF's usual -1 for "not set" also throws, so callers for whom a
// reference is optional test for a negative index first.
template <class T> const T& at(const std::vector<T>& list, int index, const char* what)
{
    if (index < 0 || static_cast<size_t>(index) >= list.size())
        throw std::runtime_error(std::string("it has no ") + what + " " + std::to_string(index));
    return list[static_cast<size_t>(index)];
}

// ---- Conversion to our coordinate system: the X axis of glTF points to the left

Vec3 mirrored(const float* v) { return {-v[0], v[1], v[2]}; }
// Mirroring X leaves the x part of a rotation as it is and reverses y and z: a turn about the
// mirrored axis looks the same, while turns about the other two run the other way.
Quat mirroredTurn(const float* q) { return {q[0], -q[1], -q[2], q[3]}; }

// A quaternion of almost no length has no direction to keep, so it becomes a default Quat instead
// of being divided by nearly zero.
Quat normalized(const Quat& q)
{
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return length > 1e-6f ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : Quat();
}

/// Spherical interpolation (slerp): shortest path, at constant speed.
Quat turnEvenly(const Quat& from, const Quat& to, float t)
{
    // The dot product is the cosine of half the angle between the two rotations. q and -q mean the
    // same rotation, so its sign only tells whether the path would go the long way round; the sign
    // in `b` then turns it back to the short one.
    const float along = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
    const float angle = std::acos(std::min(std::abs(along), 1.0f));
    // The weighted sum below has the length sin(angle), which normalized() divides away. For equal
    // rotations that would be zero and the result would lose the rotation altogether, so small
    // angles go to turn().
    if (angle < 0.05f) return turn(from, to, t);
    const float a = std::sin((1 - t) * angle), b = std::sin(t * angle) * (along < 0 ? -1.0f : 1.0f);
    return normalized({from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b});
}

// Determinant of the 3 × 3 part, computed from its columns; `rows` holds three rows of four
// numbers, the fourth being the translation. A negative result means that the matrix mirrors,
// which transformOf() and readPart() test for.
float volume(const BoneMatrix& m)
{
    const auto& r = m.rows;
    return dot(Vec3(r[0], r[4], r[8]), cross(Vec3(r[1], r[5], r[9]), Vec3(r[2], r[6], r[10])));
}

/// Converts a matrix to a Transform. Shear is lost.
Transform transformOf(const BoneMatrix& m)
{
    const auto& r = m.rows;
    Vec3 x(r[0], r[4], r[8]), y(r[1], r[5], r[9]), z(r[2], r[6], r[10]);
    // The columns are the images of the three axes, so their lengths are the scale.
    Transform place{{r[3], r[7], r[11]}, {}, {x.length(), y.length(), z.length()}};
    // A rotation cannot mirror. The mirroring is therefore put into the X scale, and the X column
    // is reversed to match, which leaves three axes that form a proper rotation. Which axis takes
    // the minus sign is free, as the rotation makes up for it.
    if (volume(m) < 0) place.scale.x = -place.scale.x;
    x = x.normalized() * (place.scale.x < 0 ? -1.0f : 1.0f);
    y = y.normalized();
    z = z.normalized();
    // Starts with the largest component of the quaternion, because the others are divided by it.
    const std::array<float, 4> size{x.x - y.y - z.z, y.y - x.x - z.z, z.z - x.x - y.y, x.x + y.y + z.z};
    // Each case yields the quaternion multiplied by four times its largest component, and
    // normalized() removes that factor. Without a rotation, `size` is {-1, -1, -1, 3} and the
    // default case gives {0, 0, 0, 4}, thus {0, 0, 0, 1}. For a half turn about X, `size` is {3,
    // -1, -1, -1}; w is 0 there and could not be a divisor, but case 0 gives {4, 0, 0, 0}.
    switch (std::ranges::max_element(size) - size.begin()) {
    case 0: place.rotation = {1 + size[0], x.y + y.x, x.z + z.x, y.z - z.y}; break;
    case 1: place.rotation = {x.y + y.x, 1 + size[1], y.z + z.y, z.x - x.z}; break;
    case 2: place.rotation = {x.z + z.x, y.z + z.y, 1 + size[2], x.y - y.x}; break;
    default: place.rotation = {y.z - z.y, z.x - x.z, x.y - y.x, 1 + size[3]};
    }
    place.rotation = normalized(place.rotation);
    return place;
}

/// Converts linear light to sRGB.
uint8_t colorByte(float light)
{
    // Negative light takes the linear branch, so std::pow never sees it, and is then clamped to 0.
    // Example: light 0.5 becomes about 0.735, which is stored as 188.
    const float shown = light <= 0.0031308f ? light * 12.92f : 1.055f * std::pow(light, 1 / 2.4f) - 0.055f;
    return static_cast<uint8_t>(std::lround(std::clamp(shown, 0.0f, 1.0f) * 255));
}

// ---- Reading

/// Image callback for tinygltf: stores the encoded bytes of an image that the JSON embeds. Leaves images in buffers to
/// pictureOf(), which checks their bounds.
bool keepPicture(tinygltf::Image* image, int, std::string*, std::string*, int, int, const unsigned char* bytes,
                 int size, void*)
{
    // The bytes are still encoded as PNG, JPEG or the like; decoding waits until pictureOf() finds
    // a material that uses the image.
    if (image->bufferView < 0) image->image.assign(bytes, bytes + size);
    return true;
}

// Checks the size and nesting of the JSON text before the library sees it, then loads the file
// without decoding its images or opening others.
tinygltf::Model parse(std::string bytes)
{
    // The library recurses for nested lists until the stack overflows, and may read 8 bytes past the end.
    const auto description = std::string_view(bytes).substr(0, bytes.find('\0', 20));
    // The JSON text follows the file header and the header of the first chunk. It holds no zero
    // byte itself, so the first one after it bounds the part to be checked; if there is none, the
    // rest of the file counts as text.
    require(description.size() <= ContentLimits::longestModelText, "it is too large");
    int depth = 0;
    for (const char c : description) {
        // Adds 1 for an opening bracket and subtracts 1 for a closing one, so "[[{" reaches depth
        // 3.
        depth += (c == '[' || c == '{') - (c == ']' || c == '}');
        require(depth <= ContentLimits::deepestModel, "its lists lie too deep in one another");
    }
    // Taken before the padding is appended, so that the library has the 8 extra bytes in memory
    // but does not count them as part of the file.
    const auto size = static_cast<unsigned>(bytes.size());
    bytes.append(8, '\0');

    tinygltf::Model model;
    tinygltf::TinyGLTF reader;
    reader.SetFsCallbacks({}); // no access to other files
    reader.SetImageLoader(keepPicture, nullptr);
    // Keeps the extras as JSON text, which readExtras() parses for the loop flag and the events of
    // a clip.
    reader.SetStoreOriginalJSONForExtrasAndExtensions(true);
    std::string error, warning;
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    if (!reader.LoadBinaryFromMemory(&model, &error, &warning, data, size)) throw std::runtime_error(error);
    return model;
}

// Reads one number of type T as float. `isPart` marks normalized integers, which stand for
// fractions: the uint8_t 255 becomes 1. Signed types reach one step further down than up, so the
// int8_t -128 would give -1.008 and is raised to -1.
template <class T> float numberAt(const char* from, bool isPart)
{
    T number;
    // Copies the bytes because nothing guarantees that their place in the buffer is aligned for T.
    std::memcpy(&number, from, sizeof number);
    const auto value = static_cast<float>(number);
    if constexpr (std::is_integral_v<T>)
        if (isPart) return std::max(value / static_cast<float>(std::numeric_limits<T>::max()), -1.0f);
    return value;
}

/// An animation channel: values at key times, and their interpolation.
struct Curve
{
    // `times` must not be empty and must ascend, because at() searches it by halves.
    Numbers times, values;
    // Zero marks a curve that the file does not contain; readClip() then keeps the rest pose for
    // that property.
    size_t width = 0; // numbers per value
    bool isStep = false, isCubic = false;

    // A cubic curve stores three rows per key: arriving tangent, value, leaving tangent. The value
    // of key 2 is therefore row 2 * 3 + 1 = 7.
    const float* value(size_t moment) const { return &values[(isCubic ? moment * 3 + 1 : moment) * width]; }
    // Evaluates the curve at a time in seconds. Curves of three numbers leave the fourth at 0. A
    // cubic rotation is not normalized here; readClip() does that.
    std::array<float, 4> at(float time) const
    {
        std::array<float, 4> now{};
        // Finds the first key after `time`; the one before it is `last`. With keys at 0, 1 and 3
        // and time 2, `next` is 2, `last` is 1, the length is 2 and t is 0.5. Before the first key
        // and after the last one the length is 0, so t stays 0 and the nearest key's value is
        // held.
        const auto next = static_cast<size_t>(std::ranges::upper_bound(times, time) - times.begin());
        const size_t last = std::max<size_t>(next, 1) - 1;
        const float *from = value(last), *to = value(std::min(next, times.size() - 1));
        const float length = next < times.size() ? times[next] - times[last] : 0;
        const float t = isStep || length <= 0 ? 0 : std::clamp((time - times[last]) / length, 0.0f, 1.0f);
        if (isCubic) {
            // From the value rows, the leaving tangent is one row further and the arriving one a
            // row back. The file gives tangents per second, so the Hermite formula below
            // multiplies them by the time between the keys.
            const float *leaving = from + width, *arriving = to - width;
            const float t2 = t * t, t3 = t2 * t;
            for (size_t i = 0; i < width; ++i)
                now[i] = (2 * t3 - 3 * t2 + 1) * from[i] + (t3 - 2 * t2 + t) * length * leaving[i] +
                         (3 * t2 - 2 * t3) * to[i] + (t3 - t2) * length * arriving[i];
        } else if (width == 4) {
            const Quat turned = turnEvenly(normalized({from[0], from[1], from[2], from[3]}),
                                           normalized({to[0], to[1], to[2], to[3]}), t);
            now = {turned.x, turned.y, turned.z, turned.w};
        } else {
            for (size_t i = 0; i < width; ++i) now[i] = std::lerp(from[i], to[i], t);
        }
        return now;
    }
};

// Holds the state of one conversion. An object serves for a single read(), since the stages append
// to the same lists and to the same ModelFile.
class GltfReader
{
public:
    explicit GltfReader(std::string bytes) : model_(parse(std::move(bytes))) {}

    Held<ModelFile> read()
    {
        // readNodes() sets the parents and the order that findBones() walks. readSkin() needs the
        // bone numbers, and readMesh() looks skins up by their index in the file, so they are read
        // completely and in file order first.
        readNodes();
        findBones();
        for (const tinygltf::Skin& skin : model_.skins) readSkin(skin);
        for (size_t i = 0; i < nodes_.size(); ++i) readMesh(i);
        for (const tinygltf::Animation& animation : model_.animations) readClip(animation);
        return file_;
    }

private:
    // A node of the file with its place in the model and, if `bone` is not negative, the values
    // that turn its transform into that of one of our bones.
    struct Node
    {
        int parent = -1;
        Transform own;      // rest pose, as in the file
        BoneMatrix inModel; // rest pose, relative to the model
        int bone = -1;

        // Our bones have no scale at rest: otherwise an object in a hand would shrink in a file that uses centimetres. The
        // scale goes into the positions of child bones and into the meshes.
        Transform above; // of the ancestors that are no bones; its scale applies to the node's position
        // `size` is the node's own average scale, `wholeSize` that of the node and its ancestors
        // together. Below a root node scaled by 0.01, an unscaled hip bone has size 1 and
        // wholeSize 0.01, and its child's offset of 40 becomes 0.4.
        float size = 1, wholeSize = 1;

        // Converts a rest or animated transform of this node into the space of its parent bone.
        // Dividing by `size` makes an even rest scale 1, while an animation that doubles the scale
        // still gives 2.
        Transform asBone(const Transform& place) const
        {
            return {above.position + above.rotation * (place.position * above.scale), above.rotation * place.rotation,
                    place.scale * (1 / size)};
        }
    };

    // A skin as the meshes need it. `boneOf` is indexed by the file's joint numbers and gives
    // places in `skin`. It is empty for meshes without a skin in the file, which makes readPart()
    // ignore their joints and weights.
    struct BoundSkin
    {
        Held<const Skin> skin;
        std::vector<uint8_t> boneOf; // bone of each joint
        BoneMatrix toModel;          // from the stored mesh to its rest position
    };

    // ---- Accessors: a row of numbers for each vertex, joint or key time

    std::string_view bytesOf(int bufferView) const
    {
        const tinygltf::BufferView& view = at(model_.bufferViews, bufferView, "buffer view");
        const auto& data = at(model_.buffers, view.buffer, "buffer").data;
        // The offset is compared first, so that the subtraction cannot wrap below zero; adding
        // offset and length instead could overflow.
        require(view.byteOffset <= data.size() && view.byteLength <= data.size() - view.byteOffset,
                "it ends too early");
        return {reinterpret_cast<const char*>(data.data()) + view.byteOffset, view.byteLength};
    }

    /// Returns the first `wanted` components of each element of an accessor.
    Numbers numbers(int index, size_t wanted)
    {
        using Read = float (*)(const char*, bool);
        // Ordered like the component type codes of glTF, which are consecutive from BYTE to FLOAT,
        // so that the code minus BYTE is the index. A code below BYTE wraps to a huge index and is
        // rejected with those above the range.
        constexpr std::array<Read, 7> readers{numberAt<int8_t>,   numberAt<uint8_t>, numberAt<int16_t>,
                                              numberAt<uint16_t>, numberAt<int32_t>, numberAt<uint32_t>,
                                              numberAt<float>};
        const tinygltf::Accessor& accessor = at(model_.accessors, index, "accessor");
        const auto type = static_cast<size_t>(accessor.componentType - TINYGLTF_COMPONENT_TYPE_BYTE);
        const auto width = static_cast<size_t>(tinygltf::GetNumComponentsInType(static_cast<uint32_t>(accessor.type)));
        // An accessor may have more components than wanted, such as RGBA colors read as RGB; the
        // others are skipped.
        require(type < readers.size() && width >= wanted && !accessor.sparse.isSparse,
                "it has numbers of the wrong kind");
        const std::string_view bytes = bytesOf(accessor.bufferView);
        const auto size =
            static_cast<size_t>(tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(accessor.componentType)));
        const size_t row = width * size, stride = at(model_.bufferViews, accessor.bufferView, "").byteStride;
        // The last element needs only its own row, not a full stride, and dividing avoids the
        // overflow of a multiplication. With 44 bytes, rows of 12 and a stride of 16, (44 - 12) /
        // 16 = 2, so three elements fit. A stride of 0 means that the rows lie directly behind one
        // another. Because empty accessors are refused, the returned list has at least one
        // element, which readClip() relies on.
        require(accessor.count > 0 && accessor.byteOffset <= bytes.size() &&
                    row <= bytes.size() - accessor.byteOffset &&
                    accessor.count - 1 <= (bytes.size() - accessor.byteOffset - row) / (stride ? stride : row),
                "it ends too early");
        // Counted over the whole file, because many accessors may refer to the same bytes: a small
        // file could otherwise fill the memory.
        numbersRead_ += accessor.count * wanted;
        require(numbersRead_ <= ContentLimits::mostNumbers, "it is too large");

        Numbers numbers;
        numbers.reserve(accessor.count * wanted);
        for (size_t i = 0; i < accessor.count; ++i)
            for (size_t k = 0; k < wanted; ++k) {
                const char* from = bytes.data() + accessor.byteOffset + i * (stride ? stride : row) + k * size;
                numbers.push_back(checked(readers[type](from, accessor.normalized)));
            }
        return numbers;
    }

    // Refuses values that would spoil later sums. NaN is refused too, as its comparison is false.
    static float checked(double number)
    {
        require(std::abs(number) < 1e10, "it has numbers that mean nothing");
        return static_cast<float>(number);
    }
    // Converts a list of exactly n numbers. Another length, above all the empty list of a property
    // that the file omits, gives `usual`.
    template <size_t n> static std::array<float, n> checked(const std::vector<double>& from, std::array<float, n> usual)
    {
        if (from.size() == n) std::ranges::transform(from, usual.begin(), [](double d) { return checked(d); });
        return usual;
    }

    /// Converts a glTF matrix (4 × 4, column-major) to our coordinate system, in which X points to the right.
    static BoneMatrix matrix(const float* m)
    {
        // Mirrors X both before and after the original matrix. Entries that involve X once change
        // their sign, while m[0], which involves it twice, does not. The result is row by row,
        // without the constant last row.
        return {{m[0], -m[4], -m[8], -m[12], -m[1], m[5], m[9], m[13], -m[2], m[6], m[10], m[14]}};
    }

    // ---- Nodes and bones

    Node& node(int index)
    {
        at(model_.nodes, index, "node");
        return nodes_[static_cast<size_t>(index)];
    }

    void readNodes()
    {
        nodes_.resize(model_.nodes.size());
        for (size_t i = 0; i < nodes_.size(); ++i) {
            const tinygltf::Node& source = model_.nodes[i];
            // Each node may be named as a child only once: the exchange returns the previous
            // parent, which must still be -1.
            for (const int child : source.children)
                require(std::exchange(node(child).parent, static_cast<int>(i)) < 0,
                        "a node of it lies below two others");
            const auto [x, y, z] = checked<3>(source.scale, {1, 1, 1});
            nodes_[i].own = {mirrored(checked<3>(source.translation, {0, 0, 0}).data()),
                             normalized(mirroredTurn(checked<4>(source.rotation, {0, 0, 0, 1}).data())),
                             {x, y, z}};
            // A matrix in the file replaces the three separate properties. The scale needs no
            // mirroring, as it is the same in both directions of an axis.
            if (source.matrix.size() == 16) nodes_[i].own = transformOf(matrix(checked<16>(source.matrix, {}).data()));
        }

        for (size_t i = 0; i < nodes_.size(); ++i)
            if (nodes_[i].parent < 0) order_.push_back(i);
        // The list grows while it is walked, so this goes by index: roots first, then their
        // children, level by level. A parent's `inModel` is thus final before a child multiplies
        // by it.
        for (size_t next = 0; next < order_.size(); ++next) {
            Node& each = nodes_[order_[next]];
            each.inModel = BoneMatrix::of(each.own);
            if (each.parent >= 0) each.inModel = node(each.parent).inModel * each.inModel;
            for (const int child : model_.nodes[order_[next]].children) order_.push_back(static_cast<size_t>(child));
        }
        // Nodes in a ring all have a parent, so no root leads to them and they are missing from
        // the list.
        require(order_.size() == nodes_.size(), "a node of it lies below itself");
    }

    // Returns the even scale with the same volume: {1, 1, 8} gives 2. A flat scale gives 1 instead
    // of 0, because asBone() divides by the result.
    static float evenSize(Vec3 scale)
    {
        const float size = std::cbrt(std::abs(scale.x * scale.y * scale.z));
        return size > 0 ? size : 1;
    }

    /// Finds the bones: joints, animated nodes, and their descendants, such as attachment points for weapons. A descendant that
    /// only holds a skinned mesh is no bone.
    void findBones()
    {
        std::vector<bool> isBone(nodes_.size());
        auto mark = [&](int index) {
            at(model_.nodes, index, "node");
            isBone[static_cast<size_t>(index)] = true;
        };
        for (const tinygltf::Skin& skin : model_.skins) std::ranges::for_each(skin.joints, mark);
        for (const tinygltf::Animation& animation : model_.animations)
            for (const tinygltf::AnimationChannel& channel : animation.channels)
                if (channel.target_node >= 0) mark(channel.target_node);

        // Walks parents first, so a parent's bone number and wholeSize are known when its children
        // need them. Bones are also numbered in this order, which puts a parent's number below
        // those of its children.
        for (const size_t i : order_) {
            const tinygltf::Node& source = model_.nodes[i];
            Node& each = nodes_[i];
            const Node* parent = each.parent < 0 ? nullptr : &node(each.parent);
            const bool isBelow = parent && parent->bone >= 0;
            const bool isOnlySkin = source.skin >= 0 && source.children.empty();
            if (!isBone[i] && (!isBelow || isOnlySkin)) continue;

            // The topmost bone of a branch takes over the whole transform of the plain nodes above
            // it. Below another bone only the scale is left to pass on, since position and
            // rotation are already relative to that bone.
            if (parent && !isBelow) each.above = transformOf(parent->inModel);
            each.above.scale = Vec3(1, 1, 1) * (isBelow ? parent->wholeSize : evenSize(each.above.scale));
            each.size = evenSize(each.own.scale);
            each.wholeSize = each.above.scale.x * each.size;
            each.bone = static_cast<int>(file_->bones.size());
            std::string name = source.name;
            // Skins refer to bones by name, so an empty or repeated name gets the bone number: a
            // second "Hand" that is bone 12 becomes "Hand#12".
            if (name.empty() || file_->findBone(name) >= 0) name += "#" + std::to_string(each.bone);
            file_->bones.push_back({name, isBelow ? parent->bone : -1, each.asBone(each.own)});
            require(file_->bones.size() <= ContentLimits::mostBones, "it has too many bones");
        }
    }

    // Adds the skin with the same index as in the file. Joints have been marked in findBones(), so
    // each has a bone number here.
    void readSkin(const tinygltf::Skin& source)
    {
        const std::vector<int>& joints = source.joints;
        require(!joints.empty() && joints.size() <= ContentLimits::mostBones,
                "a skin of it has a wrong number of joints");
        // Without bind matrices, the default BoneMatrix takes their place for each joint.
        const Numbers binding = source.inverseBindMatrices < 0 ? Numbers() : numbers(source.inverseBindMatrices, 16);
        require(binding.empty() || binding.size() >= joints.size() * 16, "it ends too early");
        auto toJoint = [&](size_t joint) { return binding.empty() ? BoneMatrix() : matrix(&binding[joint * 16]); };

        // Above the limit, drops the bones farthest from the hips, such as fingertips. Their nearest ancestor replaces them.
        std::vector<size_t> kept(joints.size());
        std::iota(kept.begin(), kept.end(), size_t(0));
        // Bone numbers grow level by level from the root, so cutting the end of the sorted list
        // drops the deepest joints.
        std::ranges::sort(kept, {}, [&](size_t joint) { return node(joints[joint]).bone; });
        kept.resize(std::min(kept.size(), Skin::mostBones));

        BoundSkin bound;
        // Going from the mesh to a joint and from there to the joint's rest place shows where the
        // mesh stands at rest. The vertices are stored in that place, using the kept joint nearest
        // the root.
        bound.toModel = node(joints[kept.front()]).inModel * toJoint(kept.front());
        const BoneMatrix fromModel = bound.toModel.inverse();
        const auto skin = std::make_shared<Skin>();
        for (const size_t joint : kept) {
            const Node& bone = node(joints[joint]);
            skin->bones.push_back(file_->bones[static_cast<size_t>(bone.bone)].name);
            // Read from right to left: back from the rest place to the mesh as stored, into the
            // joint's space, then scaled by wholeSize, because our bone lacks the scale that the
            // joint has in the file.
            skin->toBone.push_back(sized(bone.wholeSize) * toJoint(joint) * fromModel);
        }
        std::vector<int> placeOf(file_->bones.size(), -1); // index in the skin of each bone; -1: none
        for (size_t i = 0; i < kept.size(); ++i)
            placeOf[static_cast<size_t>(node(joints[kept[i]]).bone)] = static_cast<int>(i);
        // Climbs from a dropped joint to its nearest kept ancestor. If no ancestor is in the skin,
        // the joint uses the skin's first bone. The places are stored in 8 bits, so
        // Skin::mostBones must not exceed 256.
        for (const int joint : joints) {
            int bone = node(joint).bone;
            while (bone >= 0 && placeOf[static_cast<size_t>(bone)] < 0)
                bone = file_->bones[static_cast<size_t>(bone)].parent;
            bound.boneOf.push_back(bone < 0 ? 0 : static_cast<uint8_t>(placeOf[static_cast<size_t>(bone)]));
        }
        bound.skin = skin;
        skins_.push_back(std::move(bound));
    }

    static BoneMatrix sized(float size) { return BoneMatrix::of({{}, {}, Vec3(1, 1, 1) * size}); }

    // ---- Meshes

    void readMesh(size_t index)
    {
        const tinygltf::Node& source = model_.nodes[index];
        if (source.mesh < 0) return;
        const tinygltf::Mesh& mesh = at(model_.meshes, source.mesh, "mesh");
        BoundSkin bound;
        if (source.skin >= 0) {
            // The transform of the node itself is left out for a skinned mesh: its place follows
            // from the joints.
            bound = at(skins_, source.skin, "skin");
        } else {
            const Node& place = nodes_[index];
            bound.toModel = place.inModel;
            if (place.bone >= 0) { // a rigid mesh moves with its bone
                const std::string& name = file_->bones[static_cast<size_t>(place.bone)].name;
                // The vertices are moved to their rest place in the model, so the only bone of
                // this skin first takes them back into the node's space. The node's whole scale is
                // applied again, because the bone does not carry it.
                bound.skin = std::make_shared<Skin>(Skin{{name}, {sized(place.wholeSize) * place.inModel.inverse()}});
            }
        }
        std::vector<Held<Mesh>> parts; // one per material
        // Points, lines and triangle strips are skipped; a mesh with nothing else adds nothing to
        // the file.
        for (const tinygltf::Primitive& primitive : mesh.primitives)
            if (primitive.mode == TINYGLTF_MODE_TRIANGLES) parts.push_back(readPart(primitive, bound));
        if (parts.empty()) return;
        const Held<Mesh> made = joinMeshes(parts);
        made->name = source.name.empty() ? mesh.name : source.name;
        file_->meshes.emplace(made->name, made);
    }

    // Whether the color attribute exists and has four components, since asking numbers() for four
    // from an RGB accessor would throw.
    bool hasAlpha(const tinygltf::Primitive& source, const std::string& colors) const
    {
        const auto found = source.attributes.find(colors);
        return found != source.attributes.end() &&
               at(model_.accessors, found->second, "accessor").type == TINYGLTF_TYPE_VEC4;
    }

    // Converts one primitive to a mesh in its rest place, with the material's color, glow and
    // vertex colors merged into the vertices.
    Held<Mesh> readPart(const tinygltf::Primitive& source, const BoundSkin& bound)
    {
        static const tinygltf::Material plain;
        const auto& material = source.material < 0 ? plain : at(model_.materials, source.material, "material");
        const tinygltf::TextureInfo& texture = material.pbrMetallicRoughness.baseColorTexture;

        size_t count = 0; // number of vertices
        // Returns an empty list for a missing attribute. `count` is captured by reference and is 0
        // until the positions are read; from then on, attributes with fewer rows than there are
        // vertices are refused.
        auto list = [&](const std::string& name, size_t width) {
            const auto found = source.attributes.find(name);
            Numbers read = found == source.attributes.end() ? Numbers() : numbers(found->second, width);
            require(read.empty() || read.size() >= count * width, "it ends too early");
            return read;
        };
        const Numbers positions = list("POSITION", 3);
        count = positions.size() / 3;
        // Vertex alpha is read only for blended materials; otherwise it must not affect the
        // vertices.
        const size_t channels = material.alphaMode == "BLEND" && hasAlpha(source, "COLOR_0") ? 4 : 3;
        const Numbers colors = list("COLOR_0", channels), joints = list("JOINTS_0", 4), weights = list("WEIGHTS_0", 4),
                      uvs = list("TEXCOORD_" + std::to_string(texture.texCoord), 2);
        Numbers normals = list("NORMAL", 3);

        const auto mesh = std::make_shared<Mesh>();
        mesh->skin = bound.skin;
        // Without texture coordinates a picture could not be placed, so it is not even decoded.
        mesh->picture = texture.index < 0 || uvs.empty() ? nullptr : pictureOf(texture.index);
        mesh->isTwoSided = material.doubleSided;
        if (material.alphaMode != "OPAQUE") mesh->cutoff = std::clamp(checked(material.alphaCutoff), 0.01f, 0.99f);
        mesh->corners = readCorners(source, count);
        // Must come before the corners are swapped: the normals are computed from the file's own
        // coordinates and corner order, and are mirrored and transformed below like normals from
        // the file.
        if (normals.empty()) normals = makeNormals(positions, mesh->corners);
        const bool isMirrored = volume(bound.toModel) < 0;
        // A mirroring transform turns triangles inside out, and swapping two corners turns them
        // back. The change of the X axis affects all meshes alike and is not undone here.
        for (size_t i = 0; isMirrored && i < mesh->corners.size(); i += 3)
            std::swap(mesh->corners[i], mesh->corners[i + 1]);

        const auto light = checked<4>(material.pbrMetallicRoughness.baseColorFactor, {1, 1, 1, 1});
        const auto glow = checked<3>(material.emissiveFactor, {0, 0, 0});
        const bool isUnlit = material.extensions.contains("KHR_materials_unlit"); // ignores lighting
        // The normal's unused fourth byte stores how much a vertex shines by itself, from 0 to
        // 127. The strongest glow channel counts, so a glow of {0.5, 0.2, 0} gives 63.
        const auto shine = static_cast<int8_t>(std::clamp(isUnlit ? 1 : std::ranges::max(glow), 0.0f, 1.0f) * 127);
        mesh->vertices.resize(count);
        for (size_t i = 0; i < count; ++i) {
            MeshVertex& vertex = mesh->vertices[i];
            vertex.position = bound.toModel.point(mirrored(&positions[i * 3]));
            require(vertex.position.length() < ContentLimits::farthest, "it is too large");
            const Vec3 normal = bound.toModel.direction(mirrored(&normals[i * 3])).normalized() * 127;
            vertex.normal = {static_cast<int8_t>(normal.x), static_cast<int8_t>(normal.y),
                             static_cast<int8_t>(normal.z), shine};
            // The brighter of lit color and glow wins in each channel. Both are linear light, so
            // they are compared before colorByte() converts them; alpha below is no light and is
            // only scaled.
            for (size_t k = 0; k < 3; ++k)
                vertex.color[k] =
                    colorByte(std::max(light[k] * (colors.empty() ? 1 : colors[i * channels + k]), glow[k]));
            if (channels == 4) vertex.color[3] = static_cast<uint8_t>(std::clamp(colors[i * 4 + 3], 0.0f, 1.0f) * 255);
            // glTF counts V from the top of the picture, so it is turned round here.
            if (!uvs.empty()) vertex.uv = {uvs[i * 2], 1 - uvs[i * 2 + 1]};
            if (!joints.empty() && !weights.empty() && !bound.boneOf.empty())
                bend(vertex, &joints[i * 4], &weights[i * 4], bound.boneOf);
        }
        return mesh;
    }

    // Returns three vertex indices per triangle, each below `vertexCount`, which makeNormals()
    // needs for its lookups. Without an index list, the vertices are taken in order.
    std::vector<uint32_t> readCorners(const tinygltf::Primitive& source, size_t vertexCount)
    {
        std::vector<uint32_t> corners(vertexCount);
        std::iota(corners.begin(), corners.end(), 0u);
        if (source.indices >= 0) {
            corners.clear();
            for (const float corner : numbers(source.indices, 1)) {
                require(corner >= 0 && corner < static_cast<float>(vertexCount), "a triangle of it has no such corner");
                corners.push_back(static_cast<uint32_t>(corner));
            }
        }
        // Drops an incomplete triangle at the end: 8 corners become 6. Later loops take three
        // corners at a time without asking.
        corners.resize(corners.size() / 3 * 3);
        return corners;
    }

    /// Sets the bones and weights of a vertex, strongest bones first: the renderer skips the last two if they have no weight.
    static void bend(MeshVertex& vertex, const float* joints, const float* weights, const std::vector<uint8_t>& boneOf)
    {
        std::array<std::pair<float, uint8_t>, 4> pulls;
        float sum = 0;
        for (size_t i = 0; i < 4; ++i) {
            pulls[i] = {std::max(weights[i], 0.0f), 0};
            sum += pulls[i].first;
            // Only joints with weight are looked up, so the index beside a zero weight may be
            // anything; it becomes bone 0.
            if (pulls[i].first > 0)
                pulls[i].second = at(boneOf, static_cast<int>(within(joints[i], -1, 1e6f)), "joint");
        }
        if (sum <= 0) return;
        std::ranges::sort(pulls, std::greater());
        int left = 255;
        // Goes from the weakest bone to the strongest, which takes what rounding leaves, so the
        // bytes add up to exactly 255. Weights of 0.5, 0.25, 0.25 and 0 become 127, 64, 64 and 0.
        for (size_t i = 4; i-- > 0;) {
            const int weight = i ? std::min(left, static_cast<int>(std::lround(pulls[i].first / sum * 255))) : left;
            left -= weight;
            vertex.bones[i] = pulls[i].second;
            vertex.weights[i] = static_cast<uint8_t>(weight);
        }
    }

    // Computes smooth normals: a vertex adds up the normals of its triangles. The cross product is
    // as long as twice the triangle's area, so large triangles count more. The sums keep their
    // length; readPart() normalizes them.
    static Numbers makeNormals(const Numbers& positions, const std::vector<uint32_t>& corners)
    {
        std::vector<Vec3> sums(positions.size() / 3);
        auto point = [&](uint32_t corner) {
            return Vec3(positions[corner * 3], positions[corner * 3 + 1], positions[corner * 3 + 2]);
        };
        for (size_t i = 0; i < corners.size(); i += 3) {
            const Vec3 a = point(corners[i]);
            const Vec3 normal = cross(point(corners[i + 1]) - a, point(corners[i + 2]) - a);
            for (size_t k = 0; k < 3; ++k) sums[corners[i + k]] += normal;
        }
        Numbers normals;
        for (const Vec3& sum : sums) normals.insert(normals.end(), {sum.x, sum.y, sum.z});
        return normals;
    }

    // Decodes an image when it is first needed. The cache goes by image, not by texture, so
    // textures that share an image share one Picture. A failed attempt stays in the map as null
    // and is not repeated.
    Held<Picture> pictureOf(int texture)
    {
        const int index = at(model_.textures, texture, "texture").source;
        if (index < 0) return nullptr; // an image format of an extension
        const auto [found, isNew] = pictures_.try_emplace(index);
        if (!isNew) return found->second;
        const tinygltf::Image& image = at(model_.images, index, "picture");
        const std::string_view bytes =
            image.bufferView >= 0
                ? bytesOf(image.bufferView)
                : std::string_view(reinterpret_cast<const char*>(image.image.data()), image.image.size());
        found->second = Picture::read(bytes, image.name);
        if (!found->second) return nullptr;
        found->second->repeats = true;
        return found->second;
    }

    // ---- Clips

    void readClip(const tinygltf::Animation& source)
    {
        std::map<int, std::array<Curve, 3>> curves; // position, rotation and scale of each node
        Clip clip;
        // If there is no '|', rfind() returns npos, and adding 1 wraps to 0, which keeps the whole
        // name.
        clip.name = source.name.substr(source.name.rfind('|') + 1); // "Armature|Run"
        for (const tinygltf::AnimationChannel& channel : source.channels) {
            const std::array<std::string_view, 3> paths{"translation", "rotation", "scale"};
            const auto path = static_cast<size_t>(std::ranges::find(paths, channel.target_path) - paths.begin());
            // Skips what bones cannot show, such as the weights of morph targets.
            if (channel.target_node < 0 || path == paths.size()) continue;
            const tinygltf::AnimationSampler& sampler = at(source.samplers, channel.sampler, "sampler");
            Curve& curve = curves[channel.target_node][path];
            curve.width = path == 1 ? 4 : 3;
            curve.isStep = sampler.interpolation == "STEP";
            curve.isCubic = sampler.interpolation == "CUBICSPLINE";
            curve.times = numbers(sampler.input, 1);
            curve.values = numbers(sampler.output, curve.width);
            require(curve.values.size() >= curve.times.size() * curve.width * (curve.isCubic ? 3 : 1),
                    "it ends too early");
            clip.length = std::max(clip.length, curve.times.back());
        }
        // Checked before the length decides how many poses are computed and stored.
        require(clip.length <= ContentLimits::longestClip, "a clip of it is too long");

        // There is one more pose than steps, so that both the beginning and the end are included.
        // At least one step also keeps the division by `steps` valid for a clip of length 0, which
        // gets two equal poses.
        const size_t boneCount = file_->bones.size(),
                     steps = std::max<size_t>(std::lround(clip.length * Clip::perSecond), 1);
        // Adds up over the clips of the file and is checked before the memory is reserved.
        placesRead_ += (steps + 1) * boneCount;
        require(placesRead_ <= ContentLimits::mostBonePlaces, "its clips are too long");
        clip.places.resize((steps + 1) * boneCount);
        for (int i = 0; const Node& bone : nodes_) {
            // Advances `i` before nodes without a bone are skipped, so it stays the node's index.
            // Nodes that channels animate are bones already, thanks to findBones().
            const auto found = curves.find(i++);
            if (bone.bone < 0) continue;
            for (size_t step = 0; step <= steps; ++step) {
                const float time = clip.length * static_cast<float>(step) / static_cast<float>(steps);
                Transform place = bone.own;
                if (found != curves.end()) {
                    const auto& [position, rotation, scale] = found->second;
                    if (position.width) place.position = mirrored(position.at(time).data());
                    if (rotation.width) place.rotation = normalized(mirroredTurn(rotation.at(time).data()));
                    if (scale.width) {
                        const auto [x, y, z, none] = scale.at(time);
                        place.scale = {x, y, z};
                    }
                }
                // The table holds one pose after another, each with the bones in order: with 20
                // bones, bone 3 in step 2 is entry 43.
                clip.places[step * boneCount + static_cast<size_t>(bone.bone)] = bone.asBone(place);
            }
        }
        readExtras(source, clip);
        file_->clips.push_back(std::move(clip));
    }

    // Reads the loop flag and the events from the extras. The poses must be complete by now,
    // because without a flag endsAsItBegins() compares them to decide whether the clip loops.
    void readExtras(const tinygltf::Animation& source, Clip& clip) const
    {
        const Json extras = source.extras_json_string.empty() ? Json() : Json::parse(source.extras_json_string);
        clip.loops = extras["loop"].toBool(endsAsItBegins(clip));
        // Events outside the clip are moved to its beginning or end. The stable sort below keeps
        // the file's order for events at the same time.
        for (const Json& event : extras["events"].items())
            clip.events.push_back({std::clamp(static_cast<float>(event["time"].toDouble()), 0.0f, clip.length),
                                   event["function"].toText(),
                                   event.has("data") ? event["data"].text() : event["text"].toText()});
        std::ranges::stable_sort(clip.events, {}, &ClipEvent::time);
    }

    /// Whether each bone has nearly the same position and rotation in the first and last poses.
    bool endsAsItBegins(const Clip& clip) const
    {
        const size_t count = file_->bones.size();
        for (size_t i = 0; i < count; ++i) {
            const Transform &first = clip.places[i], &last = clip.places[clip.places.size() - count + i];
            const Quat &a = first.rotation, &b = last.rotation;
            // The absolute value treats q and -q as the same rotation. A product of 0.999
            // corresponds to a turn of about 5 degrees.
            if ((first.position - last.position).length() > 0.01f ||
                std::abs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w) < 0.999f)
                return false;
        }
        return true;
    }

    const tinygltf::Model model_;
    const Held<ModelFile> file_ = std::make_shared<ModelFile>();
    std::vector<Node> nodes_;
    std::vector<size_t> order_; // parents before their children
    std::vector<BoundSkin> skins_;
    std::map<int, Held<Picture>> pictures_;
    size_t numbersRead_ = 0, placesRead_ = 0;
};
} // namespace

Held<ModelFile> readGltf(std::string bytes) { return GltfReader(std::move(bytes)).read(); }
