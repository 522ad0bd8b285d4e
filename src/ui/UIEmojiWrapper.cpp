/*
 * Init builds a table from the UTF-8 text of each emoji to its sprite name, and the lookups read
 * only that table. Sprite objects circulate through a queue: PopEmoji takes one out, or makes one
 * when the queue has none left, and PushEmoji parks it under this object again.
 */
#include "ui/UIEmojiWrapper.h"

#include "engine/Log.h"
#include "engine/ui/Sprite.h"
#include "engine/Utf8.h"

#include <sstream>

void UIEmojiWrapper::Init(const Held<Atlas>& atlas)
{
    if (mAtlas) return;
    if (!atlas) return Log::error("[UIEmojiWrapper Atlas is null]");
    mAtlas = atlas;
    for (const auto& [name, sprite] : atlas->sprites)
        Guard("the name of an emoji", [&] { emojiName.emplace(GetConvertedString(name), name); });
}

// Parses each part between hyphens as a hexadecimal code point: "1f1ef-1f1f5" becomes two
// characters, eight bytes in UTF-8. std::stoul throws if a part does not start with a hexadecimal
// number.
std::string UIEmojiWrapper::GetConvertedString(const std::string& inputString)
{
    std::u32string characters;
    std::istringstream parts(inputString);
    for (std::string part; std::getline(parts, part, '-');)
        characters += static_cast<char32_t>(std::stoul(part, nullptr, 16));
    return toUtf8(characters);
}

std::string_view UIEmojiWrapper::FirstEmoji(std::string_view text) const
{
    // An emoji has 4, 2 or 1 UTF-16 units: UTF-8 characters of four bytes have two units, all others one.
    for (const int units : {4, 2, 1}) {
        // `end` counts bytes and `found` UTF-16 units. If a four-byte character takes `found` from
        // 3 to 5, no prefix has exactly four units, and the next shorter length is tried.
        size_t end = 0;
        int found = 0;
        while (end < text.size() && found < units) {
            const auto first = static_cast<unsigned char>(text[end]);
            end += first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
            found += first < 0xF0 ? 1 : 2;
        }
        if (found == units && HasEmoji(text.substr(0, end))) return text.substr(0, end);
    }
    return {};
}

std::string UIEmojiWrapper::GetEmoji(std::string_view encode) const
{
    const auto found = emojiName.find(encode);
    return found == emojiName.end() ? "" : found->second;
}

Ref<GameObject> UIEmojiWrapper::PopEmoji()
{
    // References that have become null while queued are dropped.
    while (!freeSprite.empty()) {
        const auto sprite = freeSprite.front();
        freeSprite.pop();
        if (sprite) return sprite;
    }
    const auto made = GameObject::create("Emoji", object());
    made->add<Sprite>()->setAtlas(mAtlas);
    return made;
}

void UIEmojiWrapper::PushEmoji(const Ref<GameObject>& spt)
{
    if (!spt) return;
    spt->setParent(object(), false);
    freeSprite.push(spt);
}

void UIEmojiWrapper::PushEmoji(std::vector<Ref<GameObject>>& list)
{
    for (const auto& sprite : std::exchange(list, {})) PushEmoji(sprite);
}
