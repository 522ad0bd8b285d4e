/*
 * Shows one Mahjong tile and passes clicks on it to Match_Game. Setup() binds the view to a tile
 * and gives its face a picture; Modify() reads visibility, selection and hint afresh from the
 * game. Both end in Place(), which derives draw order and position from the tile's slot. Setup()
 * must come first, because the other steps read tile_.
 */
#include "frontend/TileView.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Random.h"
#include "frontend/Match_Game.h"

#include <algorithm>

COMPONENT(TileView)

void TileView::Setup(const Held<Mahjong::Tile>& tile, Vec2 origin, Faces& faces)
{
    tile_ = tile;
    origin_ = origin;
    sprChip->setSpriteName(StringMng::Format("tile-{0,2:D2}", GetSpriteNumberZU(tile->Set(), faces)));
    sptSelect->object()->setActive(false);
    sprHint->object()->setActive(false);
    Place();
}

void TileView::Modify(const Mahjong::Game& game)
{
    object()->setActive(tile_->visible);
    sptSelect->object()->setActive(game.SelectedTile() == tile_);
    sprHint->object()->setActive(std::ranges::find(game.HintTiles, tile_) != game.HintTiles.end());
    Place();
}

void TileView::OnClick() { Match_Game::instance()->OnClick(tile_); }

void TileView::Place()
{
    constexpr int layerDepth = 100, widthDepth = 50;
    const Mahjong::Slot& slot = tile_->slot;
    // The layer counts most: x 4, y 2, layer 1 gives 100 + 2 - 4 + 50 = 148, so the chip gets 149,
    // the hint 150 and the selection 151.
    const int depth = layerDepth * slot.layer + static_cast<int>(slot.y) - static_cast<int>(slot.x) + widthDepth;
    object()->get<Sprite>()->setDepth(depth);
    sprChip->setDepth(depth + 1);
    sprHint->setDepth(depth + 2);
    sptSelect->setDepth(depth + 3);
    const Vec2 position = GetPosition(*tile_) + origin_;
    object()->setPosition({position.x, position.y, 0});
}

Vec2 TileView::GetPosition(const Mahjong::Tile& tile)
{
    const auto& [x, y, layer] = tile.slot;
    // Slots count in half tiles: x 4, y 2, layer 1 gives (168 + 12, -(120 - 12)) = (180, -108).
    return {x * tileWidth * 0.5f + static_cast<float>(tileLayerOffsetX * layer),
            -(y * tileHeight * 0.5f - static_cast<float>(tileLayerOffsetY * layer))};
}

/// Returns the picture of a face. Faces of a stage have different pictures as long as there are enough.
int TileView::GetSpriteNumberZU(int face, Faces& faces)
{
    constexpr int pictures = 42;
    if (const auto known = faces.find(face); known != faces.end()) return known->second;
    const auto isTaken = [&](int picture) {
        return std::ranges::any_of(faces, [&](const auto& other) { return other.second == picture; });
    };
    int picture = Random::range(0, pictures);
    // Walks on from the random start, with 41 wrapping to 0. If all 42 are taken, it stops after
    // one round and a picture repeats.
    for (int i = 0; i < pictures && isTaken(picture); ++i) picture = (picture + 1) % pictures;
    return faces[face] = picture;
}
