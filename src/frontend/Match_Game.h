#pragma once

#include "core/MonoSingleton.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frontend/TileView.h"

#include <vector>

/// Mini-game on the download screen: Mahjong solitaire with several stages.
class Match_Game : public MonoSingleton<Match_Game>
{
public:
    struct tbMatchStage
    {
        int nId, nLevel, nMapNo;
    };
    enum class StateType { Wait, Play, Checking, Result };

    Ref<GameObject> transTileRoot;
    Template<TileView> pfTile;
    Opt<Label> m_MoveLeft; // number of removable pairs
    Opt<Button> btnHint, btnShuffle, btnPrevious, btnNext;

    const Held<Mahjong::Game>& game() const { return m_Game; }
    const tbMatchStage& stage() const;
    /// Starts the current stage.
    void SetStage();
    void OnClick(const Held<Mahjong::Tile>& tile);

    // ---- Buttons
    void OnClickHint();
    void OnClickShuffle();
    void OnClickPrevious();
    void OnClickNext();
    /// Ends the mini-game, so that the patch scene continues.
    void OnClickExit();

    LAYOUT_FIELDS(transTileRoot, pfTile, m_MoveLeft, btnHint, btnShuffle, btnPrevious, btnNext)
    LAYOUT_HANDLERS(On(btnHint, OnClickHint), On(btnShuffle, OnClickShuffle), On(btnPrevious, OnClickPrevious),
                    On(btnNext, OnClickNext))

protected:
    void created() override;
    void started() override;
    void updated() override;

private:
    void GoTo(int count);
    Task NextStage();

    Held<Mahjong::Game> m_Game;
    std::vector<Ref<TileView>> m_TileViews;
    int m_nCount = 0; // index of the current stage
    StateType eState = StateType::Wait;
    TileView::Faces dicRandomNumber;
};
