#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGType.h"

#include <map>
#include <vector>

/// Shows the pictures that the tables have for items, skills, buffs, titles, creatures, pets and more, by their numbers:
///
///     AtlasLink::UISprite(spriteIcon, row->dwIcon_index);
///     AtlasLink::UISprite(spriteClass, GameData::GetClassIcon(eGender, eClass), true);     // in a circle
///
/// All there are stand in content/tables/icons.txt. The marks of guilds have names instead: InterGuild::SetSprite.
///
/// It lends the atlases of icons to the windows that show them. Each is loaded when the first icon of it is asked for, and
/// let go when the last window that shows one is unloaded.
class AtlasLink : public Component
{
public:
    /// Shows an icon by its index on a sprite of any window. True when it shows now, false when it shows later or not
    /// at all. The disabled icon is a pale one. While it loads, an empty box shows in its place.
    static bool UISprite(const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle = false, bool disableImage = false);
    bool SetUISprite(NGType ngType, const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle, bool disableImage);
    /// A window is unloaded.
    void RemoveNGUI(NGType ngType);

private:
    struct AtlasData
    {
        Held<Atlas> atlas;
        std::vector<NGType> listUsed;
    };
    struct SpriteData
    {
        NGType ngType;
        Ref<Sprite> sprite;
    };
    void SetAtlas(NGType ngType, const Ref<Sprite>& sprite, const std::string& path);

    std::map<std::string, AtlasData> dicAtlas;                 // by path
    std::map<std::string, std::vector<SpriteData>> dicLoading; // who waits for it
};
