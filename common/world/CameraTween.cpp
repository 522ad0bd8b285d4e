/*
 * Converts cut-scenes between a binary format, JSON and a text listing. Reader and Writer walk the
 * same field lists, so the order in FIELDS is the binary layout, and a changed order makes
 * existing binary files unreadable. JSON is first packed into the binary format and then loaded
 * like a binary file, so both sources pass the same checks. The text listing is only written,
 * never read back here.
 */
#include "world/CameraTween.h"

#include "core/StringMng.h"
#include "engine/ContentLimits.h"
#include "engine/Json.h"
#include "engine/Layout.h"

#include <cstring>
#include <filesystem>

// ---- Binary format: numbers as in memory, texts with a length prefix

namespace
{
// Takes values from the front of a byte view. Field names are ignored, because the format does not
// store them.
struct Reader
{
    // A reference, so that each read also advances the caller's view, and several readers can take
    // turns on the same data.
    std::string_view& left;

    // The result points into the original bytes and is valid only as long as they are. If too few
    // bytes are left, nothing is removed.
    std::string_view take(size_t size)
    {
        if (size > left.size()) throw std::runtime_error("it ends too early");
        const std::string_view taken = left.substr(0, size);
        left.remove_prefix(size);
        return taken;
    }
    template <class T> void operator()(const char*, T& value)
    {
        // Structures are read field by field, recursively; a text has its length in front; other
        // types are copied as raw bytes, so a node array takes its full 20 places whatever the
        // node count.
        if constexpr (WithFields<T>) {
            forEachField(value, *this);
        } else if constexpr (std::same_as<T, std::string>) {
            value = take(length());
        } else if constexpr (std::same_as<T, bool>) {
            // A bool is compared rather than copied, because a byte other than 0 or 1 would not be
            // a valid bool.
            value = take(1)[0] != 0;
        } else {
            static_assert(std::is_trivially_copyable_v<T>);
            std::memcpy(&value, take(sizeof value).data(), sizeof value);
        }
    }
    template <class T> T next()
    {
        T value{};
        (*this)("", value);
        return value;
    }

private:
    /// Reads a variable-length integer: groups of 7 bits, lowest first; the eighth bit marks a further group.
    size_t length()
    {
        size_t length = 0;
        // Five groups at most. Example: the bytes 172, 2 give 44 + (2 << 7) = 300.
        for (int shift = 0; shift < 35; shift += 7) {
            const auto group = static_cast<uint8_t>(take(1)[0]);
            length |= static_cast<size_t>(group & 127) << shift;
            if (group < 128) return length;
        }
        throw std::runtime_error("a text has no length");
    }
};

// Counterpart of Reader: each branch must produce exactly what Reader expects for the same type.
// It appends to the caller's string.
struct Writer
{
    std::string& bytes;

    template <class T> void operator()(const char*, const T& value)
    {
        if constexpr (WithFields<T>) {
            forEachField(value, *this);
        } else if constexpr (std::same_as<T, std::string>) {
            size_t length = value.size();
            // The cast keeps the low 7 bits and the continuation mark. Example: 300 gives 172,
            // then 300 >> 7 = 2 as the last byte; lengths up to 127 need one byte.
            for (; length > 127; length >>= 7) bytes += static_cast<char>(length | 128);
            bytes += static_cast<char>(length);
            bytes += value;
        } else {
            static_assert(std::is_trivially_copyable_v<T>);
            bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        }
    }
    // Counts in front of lists have a fixed size of four bytes, unlike text lengths.
    void count(size_t value) { (*this)("", static_cast<int32_t>(value)); }
};

// An enum copied from raw bytes can hold any number, so it must be compared with the declared
// entries.
template <class E> bool isNamed(E value)
{
    return std::ranges::any_of(enumEntries<E>(), [value](const auto& entry) { return entry.value == value; });
}

// Accepts 0 to 20, the size of the node arrays, so that loops up to the count stay inside them.
bool isCount(int32_t nodeCount)
{
    return nodeCount >= 0 && static_cast<size_t>(nodeCount) <= std::tuple_size_v<decltype(CameraTweenData::nodes)>;
}
} // namespace

void CameraTweenData::LoadBinaryData(std::string_view& br)
{
    // The checks come after the whole step is read, so `br` has already moved past the step when
    // they throw.
    Reader{br}("", *this);
    if (!isNamed(type) || !isNamed(target)) throw std::runtime_error("a step is of no known kind");
    if (!isCount(nodeCount) || !isCount(targetData.nodeCount))
        throw std::runtime_error("a path has more nodes than there are");
}

void CameraTweenData::SaveBinaryData(std::string& bw) const { Writer{bw}("", *this); }

void CameraTween::LoadBinaryData(std::string_view& br)
{
    Reader read{br};
    TweenName = read.next<std::string>();
    const auto steps = read.next<int32_t>();
    // Checked before the loop, so that a damaged count cannot make the list grow without limit.
    // The name is read first, for use in the message.
    if (steps > ContentLimits::mostFilmSteps) throw std::runtime_error(TweenName + " has too many steps");
    // The step reads from the same view as `read`, and so continues right behind the step count.
    for (int32_t i = 0; i < steps; ++i) CameraDataList.emplace_back().LoadBinaryData(br);
}

void CameraTween::SaveBinaryData(std::string& bw) const
{
    Writer write{bw};
    write("", TweenName);
    write.count(CameraDataList.size());
    for (const CameraTweenData& step : CameraDataList) step.SaveBinaryData(bw);
}

// ---- Text format

namespace
{
/// Text writer for a step of a cut-scene.
class Lines
{
public:
    Lines(std::string& text, const CameraTweenData& step) : text_(text), step_(step) {}

    // The type decides which values follow; a fade has only its duration, for example.
    void writeAll()
    {
        line(2, "TweenType", step_.type);
        switch (step_.type) {
        case CameraTweenType::Warp:
            writeTarget();
            line(2, "WarpPos", step_.warpPos);
            break;
        case CameraTweenType::Path: writePath(); break;
        case CameraTweenType::Fadein:
        case CameraTweenType::Fadeout: line(2, "TweenTime", step_.tweenTime); break;
        }
    }

private:
    template <class T> void line(int tabs, std::string_view token, const T& value)
    {
        text_ += StringMng::Format("{0}{1}: {2},\n", std::string(static_cast<size_t>(tabs), '\t'), token, value);
    }
    // Chosen over the template for points. It turns the point into a quoted text such as "1, 2, 3"
    // and passes that to the template.
    void line(int tabs, std::string_view token, const Vec3& point)
    {
        line(tabs, token, StringMng::Format("\"{0}, {1}, {2}\"", point.x, point.y, point.z));
    }
    // Names count from 1: Node_1 is nodes[0]. `count` must not exceed 20, which loading and
    // packing ensure.
    void writeNodes(std::string_view token, const std::array<Vec3, 20>& nodes, int32_t count)
    {
        for (int32_t i = 0; i < count; ++i)
            line(3, StringMng::Format("{0}_{1}", token, i + 1), nodes[static_cast<size_t>(i)]);
    }
    // The player's character needs no further line, since neither a name nor a position applies to
    // it.
    void writeTarget()
    {
        line(2, "Target", step_.target);
        if (step_.target == CameraTweenTarget::GameObjectName) line(3, "TargetName", step_.targetname);
        if (step_.target == CameraTweenTarget::TweenObject) line(3, "TargetPos", step_.targetPos);
    }
    void writePath()
    {
        writeTarget();
        line(2, "TweenTime", step_.tweenTime);
        line(2, "NodeCount", step_.nodeCount);
        writeNodes("Node", step_.nodes, step_.nodeCount);
        line(2, "TargetPath", step_.isTargetPath);
        // Without a target path, the values of targetData have no meaning and are left out.
        if (!step_.isTargetPath) return;
        line(3, "TargetTweenTime", step_.targetData.tweenTime);
        line(3, "TargetNodeCount", step_.targetData.nodeCount);
        writeNodes("iTargetNode", step_.targetData.nodes, step_.targetData.nodeCount);
    }

    std::string& text_;
    const CameraTweenData& step_;
};
} // namespace

void CameraTweenData::SaveData(std::string& w) const { Lines(w, *this).writeAll(); }

// ---- The file

Held<CameraTweenFile> CameraTweenFile::from(const AssetFiles& files, const std::string& path)
{
    std::optional<std::string> bytes = files(path);
    // The JSON file is consulted only if there is no binary one. Errors from packing it reach the
    // caller, because the guard below covers only the reading of the bytes.
    if (!bytes) {
        const auto written = files(std::filesystem::path(path).replace_extension(".json").string());
        if (!written) return nullptr;
        bytes = pack(Json::parse(*written));
    }
    const auto file = std::make_shared<CameraTweenFile>();
    Guard(path.c_str(), [&] { // if the file is damaged, the cut-scenes before the damage remain
        std::string_view br = *bytes;
        for (auto count = Reader{br}.next<int32_t>(); count > 0; --count) {
            CameraTween tween;
            tween.LoadBinaryData(br);
            // Stored only once it is completely read, so a half-read cut-scene never gets into the
            // map. A later cut-scene replaces an earlier one of the same name. The move is only a
            // cast until the assignment, so the name is still intact as the key.
            file->tweens[tween.TweenName] = std::move(tween);
        }
    });
    return file;
}

namespace
{
/// Like fromJson, but throws JsonError for an unknown key. Does not check the keys of nested objects.
template <WithFields T> T readStrictly(const Json& json)
{
    // A misspelt key such as "tweentime" is thus reported, instead of leaving the field at its
    // default unnoticed.
    for (const auto& [name, value] : json.members()) {
        bool isField = false;
        forEachFieldType<T>([&]<class Field>(const char* field) { isField = isField || name == field; });
        if (!isField) throw JsonError("nothing has the name \"" + name + "\"");
    }
    return fromJson<T>(json);
}

int32_t countNodes(const Json& json)
{
    const auto count = static_cast<int32_t>(json["nodes"].size());
    if (!isCount(count)) throw JsonError("a path has 20 nodes at most");
    return count;
}
} // namespace

std::string CameraTweenFile::pack(const Json& written)
{
    std::string bytes;
    // The number of cut-scenes comes first, as the loop in from() expects.
    Writer{bytes}.count(written.size());
    for (const auto& [name, steps] : written.members()) {
        CameraTween tween{name, {}};
        for (const Json& said : steps.items()) {
            try {
                auto& step = tween.CameraDataList.emplace_back(readStrictly<CameraTweenData>(said));
                // The counts and isTargetPath follow from the node lists and override what the
                // JSON says about them. Two target nodes, for example, give a count of 2 and turn
                // the target path on.
                step.nodeCount = countNodes(said);
                step.targetData.nodeCount = countNodes(said["targetData"]);
                step.isTargetPath = step.targetData.nodeCount > 0;
            } catch (const JsonError& error) {
                // Adds the name of the cut-scene, which the inner error does not know.
                throw JsonError(name + ", step " + std::to_string(tween.CameraDataList.size()) + ": " + error.what());
            }
        }
        tween.SaveBinaryData(bytes);
    }
    return bytes;
}
