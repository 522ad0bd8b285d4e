#pragma once

#include "core/MonoSingleton.h"
#include "engine/ui/Atlas.h"

#include <map>
#include <queue>
#include <string>
#include <string_view>

/// Knows all emoji, and keeps their sprites, which the labels share.
class UIEmojiWrapper : public MonoSingleton<UIEmojiWrapper>
{
public:
    /// The first atlas is the one for all. Its sprites are named by their characters' numbers: "1f600", "1f1ef-1f1f5".
    void Init(const Held<Atlas>& atlas);
    bool HasEmoji(std::string_view key) const { return emojiName.contains(key); }
    /// The emoji that a text begins with: the longest one. Empty when there is none.
    std::string_view FirstEmoji(std::string_view text) const;
    /// The name of its sprite, or nothing.
    std::string GetEmoji(std::string_view encode) const;
    /// The characters that a sprite stands for.
    static std::string GetConvertedString(const std::string& inputString);

    // ---- Sprites that nobody shows wait below this object, which no panel draws.
    Ref<GameObject> PopEmoji();
    void PushEmoji(const Ref<GameObject>& spt);
    void PushEmoji(std::vector<Ref<GameObject>>& list);

private:
    Held<Atlas> mAtlas;
    std::map<std::string, std::string, std::less<>> emojiName; // of the sprite, by the characters
    std::queue<Ref<GameObject>> freeSprite;
};
