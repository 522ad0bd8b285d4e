#pragma once

#include "engine/ui/Sprite.h"
#include "frontend/Mahjong.h"

#include <map>

/// A tile of the mini-game.
class TileView : public Component
{
public:
    Ref<Sprite> sprChip; // what is on it
    Ref<Sprite> sptSelect, sprHint;

    static constexpr int tileWidth = 84, tileHeight = 120, tileLayerOffsetX = 12, tileLayerOffsetY = 12;

    using Faces = std::map<int, int>;
    /// `faces`: which picture each face of this stage has. One that is new gets a picture.
    void Setup(const Held<Mahjong::Tile>& tile, Vec2 origin, Faces& faces);
    /// Shows what has become of the tile.
    void Modify(const Mahjong::Game& game);
    const Held<Mahjong::Tile>& tile() const { return tile_; }

    void OnClick();

    LAYOUT_FIELDS(sprChip, sptSelect, sprHint)
    LAYOUT_HANDLERS(OnClick)

private:
    static Vec2 GetPosition(const Mahjong::Tile& tile);
    static int GetSpriteNumberZU(int face, Faces& faces);
    void Place();

    Held<Mahjong::Tile> tile_;
    Vec2 origin_;
};
