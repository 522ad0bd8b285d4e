/*
 * Shows the constellations of one star type, the stars of the selected constellation and the costs
 * of the selected star's next level, and runs the attempts to raise stars.
 * `toggleContinueEnchantStar` is the switch of a run: turning it on leads to OnEnchantStar, which
 * checks the costs and starts a progress bar, and the request is sent when the bar ends. OnReply
 * then shows success or failure, and ContinueEnchantStar either ends the run or starts the next
 * attempt. `raisedStar` is the star of the run, while `curStarItem` is the star on display.
 */
#include "features/growth/UIConstellation.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/Tweener.h"
#include "features/growth/InterConstellation.h"
#include "net/protocol/packets/Books.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/StarSigns.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterProgressBar.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIConstellation)

constexpr uint32_t raisingText = 424, raisedText = 425, failedText = 426, categoryText = 427, stoppedText = 531,
                   levelText = 717;
// `gold` is what ConditionOf returns when gold is short, in the place where it otherwise returns
// the item id of a material.
constexpr int32_t highestLevel = 5, gold = 2;
constexpr float aMoment = 0.3f; // seconds between two attempts

// StarType is the index into the array of these, so their order must match that of `goStarTypeBG`.
struct Kind
{
    int32_t piece; // item id of the material
    const char* sprite;
};
constexpr std::array<Kind, 2> kinds{
    {{InterConstellation::starID, "star_icon"}, {InterConstellation::starIDRed, "star_icon_red"}}};

// Holds copies of the levels, so that OnReply can compare the state before and after it changes
// the user's records.
struct Levels
{
    int32_t category = 0, piece = 0;
};
Levels levelsOf(int32_t starID)
{
    _STAR_SIGN* sign = nullptr;
    _STAR_PIECE* piece = nullptr;
    GetStarPiece(user(), starID, sign, piece);
    // A star that the player does not have counts as level 0, and so does its constellation here.
    return piece ? Levels{sign->nStarSignLevel, piece->nStarPieceLevel} : Levels();
}

/// Returns the next level of a star. Null at the highest level, or if the player does not have the star.
const _TABLE_STAR::LevelData* nextLevelOf(int32_t starID)
{
    const _TABLE_STAR* const star = TableManager::instance()->mTableStar.Find(starID);
    _STAR_SIGN* sign = nullptr;
    _STAR_PIECE* piece = nullptr;
    GetStarPiece(user(), starID, sign, piece);
    const bool canRise = star && piece && std::cmp_less(piece->nStarPieceLevel, star->level.size());
    // Entry n holds the step from level n to n + 1: a star at level 2 reads level[2]. When the
    // level equals the number of entries, there is no next step.
    return canRise ? &star->level[static_cast<size_t>(piece->nStarPieceLevel)] : nullptr;
}

bool hasGold(const _TABLE_STAR::LevelData& next)
{
    return std::cmp_greater_equal(user().nPoint[+ePOINT::GOLD], next.gold);
}

void showLevel(NameValue& row, int32_t level)
{
    const auto text = [](int32_t any) { return StringMng::Format(TableHelper::GetString(levelText), any); };
    // Level 4 is shown with 5 as its next level; level 5 is shown without one.
    row.SetDataStep(Localization::text("Level"), text(level), level < highestLevel ? text(level + 1) : "");
}

/// Switches on the toggle in the next frame.
void selectLater(const Ref<Toggle>& toggle)
{
    NGUIManager::StartCoroutine_NextFrame({Action(toggle, [toggle] { toggle->setValue(true); })});
}

void play(const Ref<ParticleSystem>& effect, const Ref<GameObject>& at)
{
    if (!effect) return;
    effect->object()->setWorldPosition(at->worldPosition());
    effect->play();
}
} // namespace

void UIConstellation::created()
{
    for (const auto& label : {labelCategoryName, labelProbability, labelNeedPiece, labelNeedGold}) label->setText("");
    for (const auto& row : object()->getAllBelow<NameValue>(true)) {
        row->Clear();
        row->object()->get<TouchArea>()->setEnabled(false); // the rows are not clickable
    }
}

/// Stops levelling up stars.
void UIConstellation::Closing()
{
    // Turning the toggle off leads to OnToggleContinueEnchantStar, which cancels the waiting calls
    // and the progress bar. That handler reads the game data, so nothing is done without it.
    if (toggleContinueEnchantStar && GameData::Get()) toggleContinueEnchantStar->setValue(false);
}

// ---- Content

void UIConstellation::UpdateData()
{
    SetTable();
    UpdateConstellation();
    UpdateCategoryInfo(false);
    UpdateStarInfo();
}

void UIConstellation::Renew()
{
    // Unlike UpdateData, this keeps the constellations and the selected one. The stars are
    // rebuilt, and the remembered star is selected again in the next frame, which also refreshes
    // its costs.
    UpdateConstellation();
    UpdateCategoryInfo(false);
}

void UIConstellation::SetTable()
{
    for (size_t i = 0; i < kinds.size(); ++i) goStarTypeBG[i]->setActive(std::cmp_equal(i, StarType));
    spriteStarType->setSpriteName(kinds.at(static_cast<size_t>(StarType)).sprite);
    for (const auto& drawing : tranData->children()) drawing->setActive(false);
    UICommon::DestroyActiveChild(uiTable->object());
    // Drops the references to the items just destroyed. A slot stays null if its constellation has
    // no row or no drawing, so code that reads the array has to test for that.
    arrayStarCategory = {};
    curStarCategory = nullptr;

    const auto tables = TableManager::instance();
    // StarType counts from 0 and the table from 1, so type 0 looks for dwStarType 1.
    for (const auto* row : tables->Query("dwType == 1 and dwStarType == {0}", tables->mTableStar, StarType + 1)) {
        const auto index = static_cast<size_t>(row->dwStarCategoryIndex());
        // The same index selects the slot and the drawing, so a row is skipped if either is
        // lacking.
        if (index >= arrayStarCategory.size() || !tranData->child(index)) continue;
        const auto category = baseStarCategory.copy(uiTable->object());
        category->object()->name = StringMng::Format("category {0}", row->dwStarCategory);
        category->SetData(static_cast<int32_t>(row->dwStarCategory), tranData->child(index));
        category->toggle->onChange.add(this, &UIConstellation::OnClickName);
        arrayStarCategory[index] = category;
    }
    const auto first = std::ranges::find_if(arrayStarCategory, [](const auto& category) { return bool(category); });
    // Nothing is selected until the next frame, so the remaining steps of UpdateData see no
    // constellation and clear their fields. OnClickName fills them once the toggle is on.
    if (first != arrayStarCategory.end()) selectLater((*first)->toggle);
    uiTable->reposition();
}

void UIConstellation::UpdateConstellation()
{
    UICommon::DestroyActiveChild(spriteImage->object());
    listStarItem.clear();
    curStarItem = nullptr;
    const auto image = spriteImage->object();
    if (!curStarCategory) {
        image->setPosition({});
        image->setRotation({});
        spriteImage->setSpriteName("");
        return;
    }
    const auto& drawing = curStarCategory->transData;
    // The image copies the place and rotation of the drawing, and the stars become children of the
    // image, so they are moved and turned with it.
    image->setPosition(drawing->position());
    image->setRotation(drawing->rotation());
    if (const auto picture = drawing->get<Sprite>()) spriteImage->setSpriteName(picture->spriteName());

    for (const auto& place : curStarCategory->listStarData) {
        const auto star = baseStarItem.copy(image);
        star->object()->name = StringMng::Format("baseStarItem{0}", listStarItem.size());
        star->SetStarData(place);
        star->toggle->onChange.add(this, &UIConstellation::OnClickStar);
        _STAR_SIGN* sign = nullptr;
        _STAR_PIECE* piece = nullptr;
        GetStarPiece(user(), place->tblID, sign, piece);
        star->UpdateStarLevel(piece ? piece->nStarPieceLevel : 0);
        // Stars that the player does not have yet are dimmed.
        if (!piece) star->spriteStar->setColor({0.5f, 0.5f, 0.5f});

        // A reference into the constellation, because the choice must survive the star items,
        // which are rebuilt here. 0 means that nothing was chosen yet, and the first star with a
        // table row is taken.
        int32_t& selected = curStarCategory->selectStarTblID;
        if (selected == 0 && star->tbl) selected = star->tblID;
        if (star->tbl && selected == star->tblID) selectLater(star->toggle);
        listStarItem.push_back(star);
    }
}

void UIConstellation::UpdateCategoryInfo(bool bAni)
{
    const int32_t playerLevel = user().nPoint[+ePOINT::LEVEL];
    // Runs before the check for a selection, because each constellation in the list depends on the
    // player's level even if none is selected.
    for (const auto& category : arrayStarCategory)
        if (category) category->UpdateData(playerLevel);
    if (!curStarCategory) {
        labelCategoryName->setText("");
        nvCategoryLevel->Clear();
        for (const auto& row : nvCategoryAbility) row->Clear();
        return;
    }
    labelCategoryName->setText(curStarCategory->labelName->text());
    const _STAR_SIGN* const sign = GetStarCategory(user(), curStarCategory->dwStarCategory);
    const int32_t level = sign ? sign->nStarSignLevel : 0;
    showLevel(*nvCategoryLevel, level);
    curStarCategory->UpdateCategoryLevel(level);
    curStarCategory->GetAbility(nvCategoryAbility);
    for (const auto& star : listStarItem) star->SetLineColor(sign && IsFullLevel(*sign));
    if (bAni) Tweener::replay(nvCategoryLevel->object());
}

void UIConstellation::UpdateStarInfo()
{
    if (!GameData::Inst()->_UserData || !curStarCategory || !curStarItem || !curStarItem->tbl) return;
    const int32_t level = levelsOf(curStarItem->tblID).piece;
    showLevel(*nvSelStarLevel, level);
    curStarItem->GetAbility(nvSelStarAbility);

    const _TABLE_STAR::LevelData* const next = nextLevelOf(curStarItem->tblID);
    goSelNextInfo->setActive(next != nullptr);
    // `next` is also null for a star that the player does not have. Its level is 0, which keeps
    // the label hidden.
    UICommon::Show(labelHighest, !next && level > 0);
    toggleContinueEnchantStar->setEnabled(next || toggleContinueEnchantStar->value()); // stays enabled to stop
    // Describes the star on display. A run does not rely on it, but checks `raisedStar` anew
    // before each attempt.
    conditionEnchantStar = ConditionOf(curStarItem->tblID);
    if (next) ShowCosts(*next);
}

bool UIConstellation::HasPieces(const _TABLE_STAR::LevelData& next) const
{
    const int32_t piece = kinds.at(static_cast<size_t>(StarType)).piece;
    return std::cmp_greater_equal(CountUsable(user(), piece), next.star);
}

int32_t UIConstellation::ConditionOf(int32_t starID) const
{
    // Returns 0 if the star can be raised, -1 if it has no next level, and otherwise the id of
    // what is short. Gold is tested first, so it is the one reported if both are short.
    const _TABLE_STAR::LevelData* const next = nextLevelOf(starID);
    if (!next) return -1;
    if (!hasGold(*next)) return gold;
    return HasPieces(*next) ? 0 : kinds.at(static_cast<size_t>(StarType)).piece;
}

void UIConstellation::ShowCosts(const _TABLE_STAR::LevelData& next)
{
    // The table counts in hundredths of a percent, and the division drops the rest: 2550 shows
    // 25%.
    labelProbability->setText(std::to_string(next.probability / 100) + "%");
    labelNeedPiece->setText(UICommon::GetPrice(next.star, HasPieces(next)));
    labelNeedGold->setText(UICommon::GetPrice(next.gold, hasGold(next)));
}

// ---- Widget handlers

void UIConstellation::OnClickName()
{
    const auto toggle = Toggle::current();
    // Ignores the toggle that is being switched off, which would otherwise bring back the
    // constellation just left.
    if (!toggle || !toggle->value()) return;
    curStarCategory = toggle->object()->getAbove<StarCategory>();
    UpdateConstellation();
    UpdateCategoryInfo(false);
}

void UIConstellation::OnClickStar()
{
    const auto toggle = Toggle::current();
    if (!toggle || !toggle->value()) return;
    curStarItem = toggle->object()->getAbove<StarItem>();
    // Remembered in the constellation, so that UpdateConstellation can select the same star after
    // rebuilding the items.
    curStarCategory->selectStarTblID = curStarItem->tblID;
    if (curStarItem->tblID != raisedStar) toggleContinueEnchantStar->setValue(false); // shown costs are another star's
    UpdateStarInfo();
}

void UIConstellation::OnToggleRepeat()
{
    continueType = toggleRepeat->value() ? ContinueType::Repeat : ContinueType::None;
}

void UIConstellation::OnToggleLoop() { continueType = toggleLoop->value() ? ContinueType::Loop : ContinueType::None; }

void UIConstellation::OnToggleContinueEnchantStar()
{
    if (toggleContinueEnchantStar->value()) {
        TouchArea::takeDoubleTapAsOne();
        Analytics::LogEvent("constellation_enhance");
        // Fixes the star for the run. Later only NextStar replaces it.
        raisedStar = curStarItem ? curStarItem->tblID : 0;
        return OnEnchantStar();
    }
    // Either call may be waiting. OnEnchantStar does not test the toggle, so if it were left
    // waiting it would start a new progress bar after the run was stopped.
    CancelCall({this, &UIConstellation::OnEnchantStar});
    CancelCall({this, &UIConstellation::ContinueEnchantStar});
    UpdateStarInfo();
    if (InterProgressBar::isBarActive())
        NGUIManager::instance()->GetUI<InterProgressBar>(NGType::ProgressBar, false)->OnCancle();
}

// ---- Raising stars

void UIConstellation::OnEnchantStar()
{
    // Tries again every 0.3 seconds until the message is closed. Turning the toggle off cancels
    // the waiting call.
    if (NGUIManager::instance()->IsLoadedActive(NGType::Message)) // the message would cover the progress bar
        return CallAfter(aMoment, {this, &UIConstellation::OnEnchantStar});
    UpdateStarInfo(); // materials and gold may have changed
    // Checked before each attempt, as the previous one may have used up the gold or the material.
    // A star without a next level gives -1 and ends the run as well.
    if (const int32_t condition = ConditionOf(raisedStar); condition != 0) {
        if (const auto window = baseNGUI.as<InterConstellation>()) window->uiTitlebar->Attention(condition);
        return CancelEnchantStar();
    }
    // The request is the action for the end of the bar, so cancelling the bar earlier sends
    // nothing.
    InterProgressBar::Set(TableHelper::GetString(raisingText), delayEnchant, true,
                          {this, &UIConstellation::Send_ReqStarLevelUp}, {this, &UIConstellation::CancelEnchantStar});
}

void UIConstellation::Send_ReqStarLevelUp()
{
    // The run may have been stopped while the bar was filling.
    if (!toggleContinueEnchantStar->value()) return;
    const auto answered = [this](const auto& reply) { OnReply(*reply); };
    const auto refused = [this](int32_t) { CancelEnchantStar(); };
    packets().Send_ReqStarLevelUp(covered(this, answered, refused), raisedStar);
}

void UIConstellation::OnReply(const _PACKET_RESPONSE_STAR_LEVEL_UP& reply)
{
    // Must be read before the records are updated, because success is recognized by the
    // difference: level 2 before and 3 now is a rise, 2 and 2 a failed attempt. The used items are
    // booked in both cases.
    const Levels before = levelsOf(reply.nStarID);
    UpdateItemData(user(), reply.UseItemData);
    UpdaeStarSign(user(), reply.StarSign);
    const Levels now = levelsOf(reply.nStarID);
    if (now.piece > before.piece)
        OnRaised(reply.nStarID, now.category > before.category);
    else
        OnFailed();
}

void UIConstellation::OnFailed()
{
    UpdateStarInfo();
    // A failure does not end the run by itself. ContinueEnchantStar decides by `continueType`
    // whether another attempt follows.
    InterProgressBar::Set(TableHelper::GetString(failedText), 1, false, {this, &UIConstellation::ContinueEnchantStar},
                          {this, &UIConstellation::CancelEnchantStar});
}

/// Shows that a star was levelled up and then, if `categoryRose` is true, that its constellation was levelled up, too.
void UIConstellation::OnRaised(int32_t starID, bool categoryRose)
{
    // The star is not in the list if another constellation is on display. Its effect and its item
    // are then skipped, but the run goes on.
    const auto found = std::ranges::find(listStarItem, starID, [](const auto& star) { return star->tblID; });
    const Ref<StarItem> star = found == listStarItem.end() ? nullptr : *found;
    if (const auto window = baseNGUI.as<InterConstellation>(); window && star)
        play(window->particleSmall, star->object());
    // The new level appears one second after the effect starts. It is read from the records at
    // that time, not captured here.
    CallAfter(1, {this, [this, star, starID] {
                      if (star) star->UpdateStarLevel(levelsOf(starID).piece);
                      UpdateStarInfo();
                  }});
    // Only one of the two branches continues the run: a risen constellation gets its own bar
    // first, and OnCategoryRose continues when that one has finished.
    const Action finished(this, [this, starID, categoryRose] {
        if (categoryRose)
            OnCategoryRose(levelsOf(starID).category);
        else
            ContinueLater();
    });
    InterProgressBar::Set(TableHelper::GetString(raisedText), 2, false, finished,
                          {this, &UIConstellation::CancelAfterRise});
}

void UIConstellation::OnCategoryRose(int32_t categoryLevel)
{
    if (const auto window = baseNGUI.as<InterConstellation>()) play(window->particleBig, spriteImage->object());
    const Action finished(this, [this] {
        // Refreshes the constellation's level and abilities only after its bar, and replays the
        // animation of the level.
        UpdateCategoryInfo(true);
        ContinueLater();
    });
    InterProgressBar::Set(std::to_string(categoryLevel) + TableHelper::GetString(categoryText), 4, false, finished,
                          {this, &UIConstellation::CancelAfterRise});
}

void UIConstellation::ContinueLater() { CallAfter(1, {this, &UIConstellation::ContinueEnchantStar}); }

void UIConstellation::ContinueEnchantStar()
{
    // The toggle may have been turned off during the delay.
    if (!toggleContinueEnchantStar->value()) return;
    // Without a repeat mode, a run is a single attempt, so the toggle is released here.
    if (continueType == ContinueType::None) {
        UpdateStarInfo();
        return toggleContinueEnchantStar->setValue(false);
    }
    // If NextStar finds no star, `raisedStar` stays as it is and OnEnchantStar checks that star
    // again.
    if (continueType == ContinueType::Loop) NextStar();
    CallAfter(aMoment, {this, &UIConstellation::OnEnchantStar});
}

/// Selects the star to level up next: one with the lowest level in the constellation of `raisedStar`. Returns false if it finds
/// no star below the highest level.
bool UIConstellation::NextStar()
{
    const _TABLE_STAR* const row = TableManager::instance()->mTableStar.Find(raisedStar);
    const auto category = row ? arrayStarCategory.at(static_cast<size_t>(row->dwStarCategoryIndex())) : nullptr;
    if (!category) return false;
    const auto level = [](int32_t star) { return levelsOf(star).piece; };
    std::vector<int32_t> candidates;
    for (const auto& place : category->listStarData) candidates.push_back(place->tblID);
    const auto last = std::ranges::find(candidates, raisedStar);
    // Starts the order behind the star raised last, since min_element takes the first of equal
    // levels. For stars A, B, C, D with levels 1, 2, 2, 1 and B raised last, the order becomes C,
    // D, A, B and D is chosen instead of A.
    if (last != candidates.end()) std::ranges::rotate(candidates, last + 1);
    // Removes places without a star and stars that are already at the highest level.
    std::erase_if(candidates, [&](int32_t star) { return star == 0 || level(star) >= highestLevel; });
    if (candidates.empty()) return false;
    // Must be set before the toggle is switched on below: OnClickStar ends the run if the selected
    // star is not `raisedStar`.
    raisedStar = *std::ranges::min_element(candidates, {}, level);
    for (const auto& star : listStarItem)
        if (star->tblID == raisedStar) star->toggle->setValue(true);
    return true;
}

void UIConstellation::CancelEnchantStar()
{
    if (InterProgressBar::isBarActive()) MessageBox::Set(TableHelper::GetString(stoppedText));
    UpdateStarInfo();
    const auto& run = toggleContinueEnchantStar;
    // Waits a frame, because this can run inside the handler that has just turned the toggle on,
    // and turning it off at once would enter that handler again.
    NGUIManager::StartCoroutine_NextFrame({Action(run, [run] { run->setValue(false); })});
}

void UIConstellation::CancelAfterRise()
{
    // The level has already risen, but cancelling skips the action that would have shown it, so
    // the constellation is refreshed here.
    UpdateCategoryInfo(true);
    CancelEnchantStar();
}
