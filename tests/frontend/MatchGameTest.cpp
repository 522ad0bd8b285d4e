#include "engine/Asset.h"
#include "engine/Frame.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "engine/ui/TouchHandler.h"
#include "engine/ui/TouchInput.h"
#include "frontend/Match_Game.h"
#include "Pilot.h"
#include "player/GameData.h"

#include <gtest/gtest.h>

#include <set>

using namespace Mahjong;

namespace
{
Game board(std::initializer_list<Slot> slots)
{
    Game game;
    game.Load({.Slots = slots});
    return game;
}

void run(float seconds)
{
    for (float passed = 0; passed < seconds; passed += 0.1f) Frame::run();
}

} // namespace

TEST(Mahjong, TileIsFreeWithoutCoverAndWithOpenSide)
{
    struct Case
    {
        Slot other0, other1;
        bool free;
    };
    for (const auto& [other0, other1, free] : {
             Case{{0, 2, 0}, {4, 2, 0}, false}, Case{{0, 2, 0}, {5, 2, 0}, true},
             Case{{0, 1, 0}, {4, 3, 0}, false},                                   // half a tile off
             Case{{0, 0, 0}, {4, 4, 0}, true}, Case{{3, 3, 1}, {9, 9, 0}, false}, // covers a corner
             Case{{4, 2, 1}, {2, 2, 2}, true},                                    // two layers above
         })
    {
        const Game game = board({{2, 2, 0}, other0, other1});
        const auto tile =
            std::ranges::find_if(game.Tiles, [](auto& t) { return t->slot.x == 2 && t->slot.layer == 0; });
        EXPECT_EQ(game.TileCanMove(**tile), free) << other0.x << " " << other1.x;
    }
}

TEST(Mahjong, EndsUnsolvableBoards)
{
    // Two stacked tiles: neither a deal nor a shuffle can free a pair.
    Game stack = board({{0, 0, 0}, {0, 0, 1}});
    EXPECT_TRUE(stack.bComplete());
    Game tower = board({{0, 0, 0}, {0, 0, 1}, {0, 0, 2}, {0, 0, 3}});
    tower.Shuffle();
    EXPECT_FALSE(tower.bComplete());
    EXPECT_EQ(tower.VisibleTiles(), 4);
}

class MatchGameTest : public testing::Test
{
protected:
    MatchGameTest()
    {
        Time::setFrameStep(0.1);
        play = Pilot::open("Patch/MatchGame.prefab")->get<Match_Game>();
        run(0.5f);
    }
    ~MatchGameTest() override { Assets::setFiles(nullptr); }

    void tap(const Held<Tile>& tile) const
    {
        const auto views = play->transTileRoot->getAllBelow<TileView>();
        Finger().tap((*std::ranges::find(views, tile, [](auto& view) { return view->tile(); }))->object());
    }
    /// Clears the board: hides all tiles except one removable pair, and then taps both tiles of the pair.
    void clear() const
    {
        const auto [tile0, tile1] = play->game()->FindMatches().at(0);
        for (const auto& tile : play->game()->Tiles) tile->visible = tile == tile0 || tile == tile1;
        for (const auto& view : play->transTileRoot->getAllBelow<TileView>()) view->Modify(*play->game());
        tap(tile0);
        tap(tile1);
    }
    Ref<Match_Game> play;
};

TEST_F(MatchGameTest, EachStageCanBeCleared)
{
    for (int id = 1; id <= 19; ++id) {
        EXPECT_EQ(play->stage().nId, id);
        std::set<int> numbers, faces;
        std::set<std::string> pictures;
        for (const auto& tile : play->game()->Tiles) {
            numbers.insert(tile->number);
            faces.insert(tile->Set());
        }
        EXPECT_EQ(numbers.size(), play->game()->Tiles.size()) << id; // dealt in a solvable order
        for (const auto& view : play->transTileRoot->getAllBelow<TileView>())
            pictures.insert(view->sprChip->spriteName());
        EXPECT_EQ(pictures.size(), faces.size());
        clear();
        run(1.7f);
    }
    EXPECT_EQ(play->stage().nId, 1);
    clear();
    run(0.5f);
    play->OnClickNext();
    run(1.7f);
    EXPECT_EQ(play->stage().nId, 2) << "the Next button skipped the delay";
    play->OnClickPrevious();
    play->OnClickPrevious();
    EXPECT_EQ(play->stage().nId, 1);
    for (int i = 0; i < 25; ++i) play->OnClickNext();
    EXPECT_EQ(play->stage().nId, 19);
}

TEST_F(MatchGameTest, SelectsTilesAndGivesHints)
{
    const auto game = play->game();
    const auto blocked = std::ranges::find_if(game->Tiles, [&](auto& tile) { return !game->TileCanMove(*tile); });
    tap(*blocked);
    EXPECT_FALSE(game->SelectedTile());
    const auto tile = game->FindMatches()[0].tile0;
    tap(tile);
    EXPECT_EQ(game->SelectedTile(), tile);
    tap(tile);
    EXPECT_FALSE(game->SelectedTile());

    Pilot::press("MatchGame.btnHint");
    ASSERT_TRUE(game->HintTiles[0]);
    EXPECT_TRUE(game->HintTiles[0]->Matches(*game->HintTiles[1]));
    const int left = game->VisibleTiles();
    EXPECT_TRUE(game->RemovePair(game->HintTiles[0], game->HintTiles[1]));
    run(0.2f);
    EXPECT_EQ(game->VisibleTiles(), left - 2);
    EXPECT_EQ(play->m_MoveLeft->text(), std::to_string(game->nMovesLeft()));
    Pilot::press("MatchGame.btnShuffle");
    EXPECT_EQ(game->VisibleTiles(), left - 2);

    TouchInput::key(Key::Right, true);
    TouchInput::key(Key::Right, false);
    run(0.3f);
    EXPECT_EQ(play->stage().nId, 2);
    GameData::Inst()->isMatchGame = true;
    play->OnClickExit();
    EXPECT_FALSE(GameData::Inst()->isMatchGame);
}

TEST_F(MatchGameTest, SkipsStageWithoutBoard)
{
    Assets::setFiles([](const std::string& path) -> std::optional<std::string> {
        if (path.find("stage_1_03") == std::string::npos) return std::nullopt;
        return R"(<mahjongg><map><layer z="0"><row left="0.5" right="2.5" y="1"/><tile x="9" y="1" z="1"/></layer></map></mahjongg>)";
    });
    play->OnClickNext();
    EXPECT_EQ(play->stage().nId, 3);
    std::string places;
    for (const Slot& slot : play->game()->m_Map.Slots) places += std::to_string(static_cast<int>(slot.x)) + " ";
    EXPECT_EQ(places, "1 3 5 18 ");
    Assets::setFiles([](const std::string&) { return std::nullopt; });
    play->OnClickNext();
    EXPECT_TRUE(play->game()->Tiles.empty());
}
