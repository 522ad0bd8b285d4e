/*
 * Implements Mahjong solitaire without any display: a map gives the positions, and `Game::Load`
 * turns them into tiles whose numbers are dealt by playing a solution in advance. Removing a tile
 * only clears `visible`, so dealing, resetting and the search for moves all work on the same
 * `Tiles` list. `TileCanMove` decides which tiles are free, and `FindMatches` pairs the free ones.
 * The display follows the game through `Moved` and `RedrawTile`.
 */
#include "frontend/Mahjong.h"

#include "engine/Asset.h"
#include "engine/Log.h"
#include "engine/Random.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>

namespace
{
constexpr int maxDealTries = 5000;
constexpr int maxShuffles = 100;

/// Returns the positions of adjacent tiles from `first` to `last`. The parameters are in tiles, the result is in halves of a
/// tile.
std::vector<float> steps(float first, float last)
{
    std::vector<float> all;
    // One tile is two halves wide, so 1 to 3 gives 2, 4, 6, and 0.5 to 2.5 gives 1, 3, 5.
    for (float at = first * 2; at <= last * 2; at += 2) all.push_back(at);
    return all;
}
} // namespace

namespace Mahjong
{
std::optional<Map> Map::Load(const std::string& path)
{
    const auto file = Assets::file(path + ".xml");
    pugi::xml_document document;
    if (!file || !document.load_string(file->c_str())) {
        Log::warning("There is no board " + path + ".");
        return std::nullopt;
    }
    Map map;
    for (const auto layer : document.child("mahjongg").child("map").children("layer"))
        for (const auto element : layer.children()) {
            const std::string_view name = element.name();
            const auto value = [&](const char* attribute) { return element.attribute(attribute).as_float(); };
            std::vector<float> columns{value("x") * 2}, rows{value("y") * 2};
            // A row spans x, a column spans y, a block spans both, and a tile keeps the single
            // position read above. A row at y 2 from left 1 to right 3 fills (2, 4), (4, 4) and
            // (6, 4).
            if (name == "row" || name == "block") columns = steps(value("left"), value("right"));
            if (name == "column" || name == "block") rows = steps(value("top"), value("bottom"));
            if (name != "row" && name != "column" && name != "block" && name != "tile") continue;
            const int z = static_cast<int>(element.attribute("z").as_float(layer.attribute("z").as_float()));
            for (float x : columns)
                for (float y : rows) map.Slots.push_back({x, y, z});
        }
    if (map.Slots.empty()) return std::nullopt;
    return map;
}

int Map::Width() const
{
    float width = 0;
    for (const Slot& slot : Slots) width = std::max(width, slot.x);
    // `x` is a tile's left edge, so the width of one tile is added: a largest x of 6 gives 8.
    return static_cast<int>(width) + 2;
}

int Map::Height() const
{
    float height = 0;
    for (const Slot& slot : Slots) height = std::max(height, slot.y);
    return static_cast<int>(height) + 2;
}

// ---- Board

void Game::Load(const Map& map)
{
    m_Map = map;
    Tiles.clear();
    for (const Slot& slot : map.Slots) Tiles.push_back(std::make_shared<Tile>(Tile{.slot = slot}));
    Sort();

    std::vector<int> pairs(Tiles.size() / 2);
    // Each entry is the even first number of a pair; 8 tiles give 0, 2, 4, 6, shuffled below. As n
    // is even, n and n + 1 share a picture: 6 / 4 and 7 / 4 are both 1.
    for (size_t i = 0; i < pairs.size(); ++i) pairs[i] = static_cast<int>(i) * 2;
    std::shuffle(pairs.begin(), pairs.end(), Random::engine());
    int tries = 0;
    Deal(pairs, 0, tries);
    // `Deal` has hidden the tiles it paired, so they are shown again before play.
    Reset();
    Moved();
}

/// Deals tiles so that the board can be cleared: gives the next pair of numbers to two removable tiles, removes them, and
/// continues with the rest (backtracking). False if no solution was found.
bool Game::Deal(const std::vector<int>& pairs, size_t depth, int& tries)
{
    if (depth == pairs.size()) return true;
    const auto matches = FindMatches(); // tiles without a number all match
    const int start = Random::range(0, static_cast<int>(matches.size()));
    // `tries` is shared by the whole recursion, so it limits the total search and not one level.
    // The search starts at a random match and wraps around: with 5 matches and start 3 the order
    // is 3, 4, 0, 1, 2.
    for (size_t i = 0; i < matches.size() && ++tries < maxDealTries; ++i) {
        const auto& [tile0, tile1] = matches[(start + i) % matches.size()];
        tile0->number = pairs[depth];
        tile1->number = pairs[depth] + 1;
        tile0->visible = tile1->visible = false;
        if (Deal(pairs, depth + 1, tries)) return true;
        tile0->number = tile1->number = 0;
        tile0->visible = tile1->visible = true;
    }
    return false;
}

void Game::Reset()
{
    m_SelectedTile = nullptr;
    HintTiles = {};
    for (const auto& tile : Tiles) tile->visible = true;
}

void Game::Shuffle()
{
    for (int tries = 0; tries < maxShuffles; ++tries) {
        // Only the slots of visible tiles are swapped, so the occupied positions stay the same and
        // removed tiles keep theirs.
        for (int i = static_cast<int>(Tiles.size()) - 1; i > 0; --i) {
            const auto &one = Tiles[i], &other = Tiles[Random::range(0, i + 1)];
            if (one->visible && other->visible) std::swap(one->slot, other->slot);
        }
        Sort();
        if (bCanMove() || VisibleTiles() <= 1) break;
    }
    Moved();
    for (const auto& tile : Tiles)
        if (tile->visible) Redraw(tile);
}

void Game::Sort()
{
    std::ranges::stable_sort(Tiles, [](const auto& a, const auto& b) { return a->slot < b->slot; });
}

// ---- Possible moves

bool Game::TileCanMove(const Tile& tile) const
{
    if (!tile.visible) return false;
    bool left = false, right = false;
    for (const auto& other : Tiles) {
        if (!other->visible || other.get() == &tile) continue;
        const float x = other->slot.x - tile.slot.x;
        // Positions are in halves: for a tile at (4, 4), one at (6, 5) blocks the right side, one
        // at (6, 6) does not, and one at (5, 3) in the next layer covers it.
        if (std::abs(other->slot.y - tile.slot.y) > 1) continue;
        if (other->slot.layer == tile.slot.layer + 1 && std::abs(x) <= 1) return false;
        if (other->slot.layer != tile.slot.layer) continue;
        left |= x == -2;
        right |= x == 2;
    }
    return !left || !right;
}

std::vector<Match> Game::FindMatches(const Held<Tile>& tile) const
{
    std::vector<Held<Tile>> free;
    for (const auto& each : Tiles)
        if (TileCanMove(*each)) free.push_back(each);

    std::vector<Match> matches;
    if (tile) {
        if (std::ranges::find(free, tile) == free.end()) return matches;
        for (const auto& other : free)
            if (other != tile && other->Matches(*tile)) matches.push_back({other, tile});
        return matches;
    }
    // Each pair is listed once: four free tiles with the same picture give 6 matches.
    for (size_t i = 0; i < free.size(); ++i)
        for (size_t j = i + 1; j < free.size(); ++j)
            if (free[j]->Matches(*free[i])) matches.push_back({free[j], free[i]});
    return matches;
}

int Game::VisibleTiles() const
{
    return static_cast<int>(std::ranges::count_if(Tiles, [](const auto& tile) { return tile->visible; }));
}

int Game::GetNumberOfMovableTiles() const
{
    return static_cast<int>(std::ranges::count_if(Tiles, [&](const auto& tile) { return TileCanMove(*tile); }));
}

// ---- Player's actions

bool Game::RemovePair(Held<Tile> tile0, Held<Tile> tile1)
{
    // Whether the tiles are free is not checked here; the caller must test `TileCanMove` first.
    // They are passed by value, as a reference from `SelectedTile()` would become null when the
    // selection is cleared below.
    if (!tile0->visible || !tile1->visible || !tile0->Matches(*tile1)) return false;
    SetSelectedTile(nullptr);
    SetHint(nullptr, nullptr);
    for (const auto& tile : {tile0, tile1}) {
        tile->visible = false;
        Redraw(tile);
    }
    Moved();
    return true;
}

void Game::SetHint(const Held<Tile>& tile0, const Held<Tile>& tile1)
{
    const auto old = std::exchange(HintTiles, {tile0, tile1});
    for (const auto& tile : {old[0], old[1], tile0, tile1}) Redraw(tile);
    Moved();
}

void Game::SetSelectedTile(const Held<Tile>& tile)
{
    const auto old = std::exchange(m_SelectedTile, tile);
    Redraw(old);
    Redraw(tile);
}

void Game::Redraw(const Held<Tile>& tile) const
{
    if (tile) RedrawTile(tile);
}
} // namespace Mahjong
