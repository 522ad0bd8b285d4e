/*
 * Runs the mini-game that the patch scene shows. `SetStage` loads a board, creates a new
 * `Mahjong::Game` with one view per tile, and connects the game's callbacks to the views and the
 * counter. Clicks go through `OnClick` to the game; when the board is cleared, `eState` makes
 * `updated` start `NextStage`, which moves on after a pause. `OnClickExit` ends the mini-game by
 * clearing the flag that `Patch::OfferMatchGame` waits for.
 */
#include "frontend/Match_Game.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Sound.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchHandler.h"
#include "player/GameData.h"

#include <algorithm>
#include <array>

TEMPLATE("Patch/MatchGame.prefab", Match_Game)

namespace
{
// `m_nCount` is the index into this table, so it is one less than `nId`. Level and map number name
// the board file: entry {12, 2, 1} loads `Map/stage_2_01`.
constexpr std::array<Match_Game::tbMatchStage, 19> m_Stages{{{1, 1, 1},
                                                             {2, 1, 2},
                                                             {3, 1, 3},
                                                             {4, 1, 4},
                                                             {5, 1, 5},
                                                             {6, 1, 6},
                                                             {7, 1, 7},
                                                             {8, 1, 8},
                                                             {9, 1, 9},
                                                             {10, 1, 10},
                                                             {11, 1, 11},
                                                             {12, 2, 1},
                                                             {13, 2, 2},
                                                             {14, 2, 3},
                                                             {15, 2, 4},
                                                             {16, 2, 5},
                                                             {17, 3, 1},
                                                             {18, 3, 2},
                                                             {19, 4, 1}}};
constexpr int stageCount = m_Stages.size();
} // namespace

const Match_Game::tbMatchStage& Match_Game::stage() const { return m_Stages[m_nCount]; }

void Match_Game::created()
{
    MonoSingleton::created();
    if (const auto sound = object()->get<AudioSource>())
        sound->volume = static_cast<float>(GameData::userSetting.mainVolume) * 0.01f;
}

void Match_Game::started()
{
    btnHint->label->setText(Localization::text("Hint"));
    btnShuffle->label->setText(Localization::text("Shuffle"));
    btnPrevious->label->setText(Localization::text("BoardBefore"));
    btnNext->label->setText(Localization::text("BoardAfter"));
    eState = StateType::Play;
    SetStage();
}

void Match_Game::SetStage()
{
    for (const auto& view : m_TileViews)
        if (view) view->object()->destroy();
    m_TileViews.clear();
    dicRandomNumber.clear();

    std::optional<Mahjong::Map> map;
    for (int tries = 0; tries < stageCount; ++tries) {
        map = Mahjong::Map::Load(StringMng::Format("Map/stage_{0}_{1:D2}", stage().nLevel, stage().nMapNo));
        if (map) break;
        m_nCount = (m_nCount + 1) % stageCount; // skip stages without a board
    }
    // Created even without a board, since the button handlers use `m_Game` without checking it.
    m_Game = std::make_shared<Mahjong::Game>();
    if (!map) return;

    // A redraw waits until the end of the frame, when another stage may have replaced the game;
    // the pointer then differs and the redraw is dropped. It is a plain pointer, because a shared
    // one inside the game's own callback would keep the game alive.
    const auto game = m_Game.get();
    m_Game->RedrawTile = {this, [this, game](const Held<Mahjong::Tile>& tile) {
                              CoroutineAgent::OnDoEndOfFrameRoutine(
                                  {this, [this, game, tile] {
                                       if (m_Game.get() != game) return;
                                       const auto view =
                                           std::ranges::find(m_TileViews, tile, [](auto& v) { return v->tile(); });
                                       if (view != m_TileViews.end()) (*view)->Modify(*game);
                                   }});
                          }};
    m_Game->Moved = {this, [this] {
                         CoroutineAgent::OnDoEndOfFrameRoutine(
                             {this, [this] { m_MoveLeft->setText(std::to_string(m_Game->nMovesLeft())); }});
                     }};
    // Loaded after the callbacks are set, so that its `Moved` shows the first number of moves.
    m_Game->Load(*map);

    // Sizes are in halves of a tile, so a quarter is half the board in whole tiles: width 24 gives
    // 6. The origin moves the board by that much to the left and up, to centre it on the root.
    const int halfWidth = map->Width() / 4, halfHeight = map->Height() / 4;
    const Vec2 origin(static_cast<float>(-TileView::tileWidth * halfWidth),
                      static_cast<float>(TileView::tileHeight * halfHeight));
    constexpr float tileScale = 1.3f, room = 420;
    // Only tall boards are shrunk. If the half height comes to 525, the scale is 420 / 525 = 0.8,
    // and 1.04 with `tileScale`. `max` prevents a division by zero for boards less than 4 halves
    // high.
    const float scale = std::min(1.f, room / static_cast<float>(TileView::tileHeight * std::max(halfHeight, 1)));
    transTileRoot->setScale(Vec3(1, 1, 1) * scale * tileScale);
    for (const auto& tile : m_Game->Tiles)
        m_TileViews.emplace_back(pfTile.copy(transTileRoot))->Setup(tile, origin, dicRandomNumber);
}

void Match_Game::OnClick(const Held<Mahjong::Tile>& tile)
{
    if (!tile || !m_Game->TileCanMove(*tile)) return;
    const auto selected = m_Game->SelectedTile();
    if (!selected || selected == tile) {
        m_Game->SetSelectedTile(selected ? nullptr : tile);
        return;
    }
    // `RemovePair` drops the selection itself; if the tiles do not match, the clicked one becomes
    // the new selection.
    if (!m_Game->RemovePair(selected, tile)) m_Game->SetSelectedTile(tile);
    if (m_Game->bComplete()) eState = StateType::Checking;
}

void Match_Game::updated()
{
    if (Touch::keyReleased(Key::Left)) OnClickPrevious();
    if (Touch::keyReleased(Key::Right)) OnClickNext();
    if (eState != StateType::Checking) return;
    // Set before the task starts, so that the next frame does not start a second one.
    eState = StateType::Wait;
    startTask(NextStage());
}

Task Match_Game::NextStage()
{
    // Holding the old game keeps its address in use, so the comparison cannot mistake a new game
    // for it.
    const auto cleared = m_Game;
    co_await Seconds(1.5f);
    if (m_Game == cleared) GoTo((m_nCount + 1) % stageCount); // unless the player has chosen another stage
    eState = StateType::Play;
}

void Match_Game::GoTo(int count)
{
    // The buttons stop here at the first and last stage, while `NextStage` wraps from 18 to 0.
    if (count < 0 || count >= stageCount) return;
    m_nCount = count;
    SetStage();
}

// ---- Buttons

void Match_Game::OnClickHint()
{
    auto matches = m_Game->FindMatches(m_Game->SelectedTile());
    if (matches.empty() && m_Game->SelectedTile()) matches = m_Game->FindMatches();
    if (matches.empty()) return;
    const auto& [tile0, tile1] = matches[Random::range(0, static_cast<int>(matches.size()))];
    m_Game->SetHint(tile0, tile1);
}

void Match_Game::OnClickShuffle()
{
    m_Game->SetSelectedTile(nullptr);
    m_Game->SetHint(nullptr, nullptr);
    m_Game->Shuffle();
}

void Match_Game::OnClickPrevious() { GoTo(m_nCount - 1); }
void Match_Game::OnClickNext() { GoTo(m_nCount + 1); }

void Match_Game::OnClickExit()
{
    Analytics::LogEvent("patch_click_enter");
    AppsFlyerSingleton::SendEventClickButton("patch", "enter");
    if (const auto sound = object()->get<AudioSource>()) sound->stop();
    GameData::Inst()->isMatchGame = false;
}
