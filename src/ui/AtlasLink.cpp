/*
 * Puts icons from shared atlases on sprites and tracks which window types use each atlas. A
 * request looks up the icon, sets the sprite name at once, then either takes the atlas from
 * dicAtlas or queues the sprite in dicLoading until the load ends. SetAtlas records the window
 * type as a user, and RemoveNGUI drops the atlases that have no user left.
 */
#include "ui/AtlasLink.h"

#include "assets/ResourceManager.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
std::string trimmed(const std::string& text)
{
    constexpr const char* blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    // Text of blanks alone gives an empty string; otherwise the second search cannot fail, since a
    // non-blank character exists.
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

/// Returns the atlas of the pale icons: "Items_d.asset" for "Items.asset".
std::string pale(std::string path)
{
    const std::string ending = ".asset", paleEnding = "_d.asset";
    // The step past the replacement is vital: the new ending contains the old one, so a search
    // from the same place would match it again without end.
    for (size_t at = 0; (at = path.find(ending, at)) != path.npos; at += paleEnding.size())
        path.replace(at, ending.size(), paleEnding);
    return path;
}
} // namespace

bool AtlasLink::UISprite(const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle, bool disableImage)
{
    const auto windows = NGUIManager::Get();
    if (!sprite || !windows || !windows->atlasLink) return false;
    const NGType ngType = UICommon::GetNGTypeParent(sprite->object());
    return windows->atlasLink->SetUISprite(ngType, sprite, iconIndex, circle, disableImage);
}

bool AtlasLink::SetUISprite(NGType ngType, const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle,
                            bool disableImage)
{
    const _TABLE_ICON* icon = TableManager::instance()->mTableIcon.TryGetValue(iconIndex);
    std::string path = icon ? trimmed(circle ? icon->szCircleAtlasPath : icon->szAtlasPath) : "";
    std::string name = icon ? trimmed(icon->szName) : "empty";
    // A row without a path or name leaves the sprite as it was, whereas an unknown id goes on and
    // gives it the name "empty".
    if (icon && (path.empty() || name.empty())) return false;
    if (icon && disableImage) {
        path = pale(path);
        name += "_d";
    }

    // Drops pending requests for other atlases.
    for (auto& [loading, waiting] : dicLoading)
        std::erase_if(waiting, [&](const SpriteData& data) { return data.sprite == sprite; });
    sprite->setSpriteName(name);
    if (!icon) return false;
    if (dicAtlas.contains(path)) {
        SetAtlas(ngType, sprite, path);
        return true;
    }
    sprite->setAtlas(nullptr); // shows an empty box until the atlas is loaded
    // Must be read before the next line, which creates the entry. Sprites that turn to another
    // icon may empty a waiting list, but its key stays, so the atlas is not requested twice.
    const bool isLoading = dicLoading.contains(path);
    dicLoading[path].push_back({ngType, sprite});
    if (!isLoading)
        ResourceManager::instance()->LoadAsync<Atlas>(
            path, Callback<void(const Held<Atlas>&)>(this, [this, path](const Held<Atlas>& atlas) {
                // Takes the entry out before the result is examined, so after a failed load the
                // next request for this path starts a new one.
                const auto waiting = std::move(dicLoading.extract(path).mapped());
                if (!atlas) return;
                dicAtlas[path].atlas = atlas;
                for (const SpriteData& data : waiting) SetAtlas(data.ngType, data.sprite, path);
            }));
    return false;
}

void AtlasLink::SetAtlas(NGType ngType, const Ref<Sprite>& sprite, const std::string& path)
{
    if (!sprite) return;
    AtlasData& data = dicAtlas[path];
    sprite->setAtlas(data.atlas);
    if (std::ranges::find(data.listUsed, ngType) == data.listUsed.end()) data.listUsed.push_back(ngType);
}

void AtlasLink::RemoveNGUI(NGType ngType)
{
    // Each type is listed at most once per atlas, however many of its sprites use it.
    for (auto& [path, data] : dicAtlas) std::erase(data.listUsed, ngType);
    if (std::erase_if(dicAtlas, [](const auto& entry) { return entry.second.listUsed.empty(); }) > 0)
        ResourceManager::instance()->GarbageCollection();
}
