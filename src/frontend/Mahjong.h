#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

/// Rules of the mini-game, Mahjong solitaire: remove matching tiles in pairs.
namespace Mahjong
{
/// Position on the board: x and y in halves of a tile, and the layer.
struct Slot
{
    float x = 0, y = 0;
    int layer = 0;

    /// Drawing order: lower layers first, then from the top right to the bottom left.
    friend bool operator<(const Slot& a, const Slot& b)
    {
        return a.layer != b.layer ? a.layer < b.layer : a.x - a.y > b.x - b.y;
    }
};

struct Tile
{
    int number = 0;
    Slot slot;
    bool visible = true; // false: removed

    int Set() const { return number / 4; } // picture; four tiles share it
    bool Matches(const Tile& other) const { return Set() == other.Set(); }
};

struct Match
{
    Held<Tile> tile0, tile1;
};

/// Positions of all tiles of a board.
struct Map
{
    std::vector<Slot> Slots;

    /// Loads a board. Returns no value if the file is missing or invalid.
    static std::optional<Map> Load(const std::string& path);
    /// Returns the x coordinate of the board's right edge, in halves of a tile.
    int Width() const;
    /// Returns the y coordinate of the board's bottom edge, in halves of a tile.
    int Height() const;
};

class Game
{
public:
    std::vector<Held<Tile>> Tiles; // in drawing order
    Map m_Map;
    std::array<Held<Tile>, 2> HintTiles;
    Action Moved;                                 // the board has changed
    Callback<void(const Held<Tile>&)> RedrawTile; // a tile's appearance has changed

    /// Deals the tiles for a board.
    void Load(const Map& map);
    /// Restores all removed tiles.
    void Reset();
    /// Shuffles the positions of the remaining tiles.
    void Shuffle();

    /// Whether a tile can be removed: no tile lies on top of it, and its left or right side is free.
    bool TileCanMove(const Tile& tile) const;
    /// Returns all pairs that can be removed, or only the pairs with `tile`.
    std::vector<Match> FindMatches(const Held<Tile>& tile = {}) const;
    int nMovesLeft() const { return static_cast<int>(FindMatches().size()); }
    bool bCanMove() const { return nMovesLeft() != 0; }
    int VisibleTiles() const;
    /// Whether the board is cleared. Also true if only two tiles remain, one on top of the other.
    bool bComplete() const { return VisibleTiles() == 0 || (VisibleTiles() == 2 && !bCanMove()); }
    int GetNumberOfMovableTiles() const;

    /// Removes two tiles. Returns false if they do not match, or one of them is already removed.
    bool RemovePair(Held<Tile> tile0, Held<Tile> tile1);
    void SetHint(const Held<Tile>& tile0, const Held<Tile>& tile1);
    const Held<Tile>& SelectedTile() const { return m_SelectedTile; }
    void SetSelectedTile(const Held<Tile>& tile);

private:
    bool Deal(const std::vector<int>& pairs, size_t depth, int& tries);
    void Redraw(const Held<Tile>& tile) const;
    void Sort();

    Held<Tile> m_SelectedTile;
};
} // namespace Mahjong
