#pragma once

#include "engine/Callback.h"
#include "engine/Slots.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

/// Solitaire with tiles that are taken off in pairs: the rules, without anything that shows. Every board can be cleared.
namespace Mahjong
{
/// A place on the board, in halves of a tile.
struct Slot
{
    float x = 0, y = 0;
    int layer = 0;

    /// The order of drawing: upper layers later, and from the top right to the bottom left.
    friend bool operator<(const Slot& a, const Slot& b)
    {
        return a.layer != b.layer ? a.layer < b.layer : a.x - a.y > b.x - b.y;
    }
};

struct Tile
{
    int number = 0;
    Slot slot;
    bool visible = true; // it has not been taken off

    int Set() const { return number / 4; } // what is on it
    bool Matches(const Tile& other) const { return Set() == other.Set(); }
};

struct Match
{
    Held<Tile> tile0, tile1;
};

/// Where the tiles of a board lie.
struct Map
{
    std::vector<Slot> Slots;

    /// None when there is no such file, or nothing in it.
    static std::optional<Map> Load(const std::string& path);
    /// In halves of a tile.
    int Width() const;
    int Height() const;
};

class Game
{
public:
    std::vector<Held<Tile>> Tiles; // in the order of drawing
    Map m_Map;
    std::array<Held<Tile>, 2> HintTiles;
    Action Moved;                                 // the board has changed
    Callback<void(const Held<Tile>&)> RedrawTile; // a tile looks different now

    /// Puts a tile on each place.
    void Load(const Map& map);
    /// Shows all tiles again.
    void Reset();
    /// Other places for the tiles that are left.
    void Shuffle();

    /// Nothing lies on it, and one of its sides is free.
    bool TileCanMove(const Tile& tile) const;
    /// The pairs that can be taken off: all, or those of one tile.
    std::vector<Match> FindMatches(const Held<Tile>& tile = {}) const;
    int nMovesLeft() const { return static_cast<int>(FindMatches().size()); }
    bool bCanMove() const { return nMovesLeft() != 0; }
    int VisibleTiles() const;
    /// Nothing is left, or two tiles that lie on one another.
    bool bComplete() const { return VisibleTiles() == 0 || (VisibleTiles() == 2 && !bCanMove()); }
    int GetNumberOfMovableTiles() const;

    /// False unless both are there and match.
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
