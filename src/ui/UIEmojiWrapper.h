#pragma once

#include "core/MonoSingleton.h"
#include "engine/ui/Atlas.h"

#include <map>
#include <queue>
#include <string>
#include <string_view>

/// Emoji table and pool of emoji sprites, shared by all emoji labels.
class UIEmojiWrapper : public MonoSingleton<UIEmojiWrapper>
{
public:
    /// Sets the atlas of the emoji sprites, unless one is set already. Its sprites are named by code points: "1f600",
    /// "1f1ef-1f1f5".
    void Init(const Held<Atlas>& atlas);
    bool HasEmoji(std::string_view key) const { return emojiName.contains(key); }
    /// Returns the longest emoji at the start of `text`; empty if there is none.
    std::string_view FirstEmoji(std::string_view text) const;
    /// Returns the sprite name of an emoji, or an empty string.
    std::string GetEmoji(std::string_view encode) const;
    /// Converts a sprite name such as "1f1ef-1f1f5" to the emoji in UTF-8.
    static std::string GetConvertedString(const std::string& inputString);

    // ---- Pool: unused sprites are children of this object, which no panel draws
    Ref<GameObject> PopEmoji();
    void PushEmoji(const Ref<GameObject>& spt);
    void PushEmoji(std::vector<Ref<GameObject>>& list);

private:
    Held<Atlas> mAtlas;
    std::map<std::string, std::string, std::less<>> emojiName; // sprite name, by the characters
    std::queue<Ref<GameObject>> freeSprite;
};
