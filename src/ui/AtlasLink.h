#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGType.h"

#include <map>
#include <vector>

/// Icon atlas cache: shows the icons of items, skills, buffs, titles, creatures and pets by their index in
/// content/tables/icons.txt:
///
///     AtlasLink::UISprite(spriteIcon, row->dwIcon_index);
///     AtlasLink::UISprite(spriteClass, GameData::GetClassIcon(eGender, eClass), true);     // in a circle
///
/// Guild emblems have names instead: InterGuild::SetSprite.
///
/// Loads an atlas when its first icon is needed, and releases it with the last window that uses it.
class AtlasLink : public Component
{
public:
    /// Shows an icon on a sprite. True if it is visible now; false if its atlas is still loading (the sprite shows an empty
    /// box), or there is no such icon. `disableImage`: the pale version.
    static bool UISprite(const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle = false, bool disableImage = false);
    bool SetUISprite(NGType ngType, const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle, bool disableImage);
    /// Releases the atlases that only this window uses. Called when the window is unloaded.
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
    std::map<std::string, std::vector<SpriteData>> dicLoading; // sprites that wait for an atlas, by its path
};
