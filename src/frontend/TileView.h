#pragma once

#include "engine/ui/Sprite.h"
#include "frontend/Mahjong.h"

#include <map>

/// Tile of the Mahjong mini-game.
class TileView : public Component
{
public:
    Ref<Sprite> sprChip; // picture on the tile
    Ref<Sprite> sptSelect, sprHint;

    static constexpr int tileWidth = 84, tileHeight = 120, tileLayerOffsetX = 12, tileLayerOffsetY = 12;

    using Faces = std::map<int, int>;
    /// Shows `tile`. `faces`: the picture number of each face (Tile::Set()); a missing one is added.
    void Setup(const Held<Mahjong::Tile>& tile, Vec2 origin, Faces& faces);
    /// Updates the display after a change of the tile.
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
