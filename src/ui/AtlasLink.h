#pragma once

#include "engine/ui/Sprite.h"
#include "ui/NGType.h"

#include <map>
#include <vector>

/// Icon atlas cache: shows icons, such as those of items, skills and creatures, by their id in the icon table (_TABLE_ICON):
///
///     AtlasLink::UISprite(spriteIcon, row->dwIcon_index);
///     AtlasLink::UISprite(spriteClass, GameData::GetClassIcon(eGender, eClass), true);     // in a circle
///
/// Loads an atlas when its first icon is needed, and releases the atlas when the last window that uses it is unloaded. Guild
/// emblems have names instead of ids: see InterGuild::SetSprite.
class AtlasLink : public Component
{
public:
    /// Shows the icon `iconIndex` on `sprite`. `circle`: the round version; `disableImage`: the pale version. False if there is
    /// no such icon, or if its atlas is still loading.
    static bool UISprite(const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle = false, bool disableImage = false);
    bool SetUISprite(NGType ngType, const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle, bool disableImage);
    /// Releases the atlases that only the window `ngType` uses.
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
