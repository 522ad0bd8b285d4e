#include "features/quests/InterTutorial.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/ItemGrid.h"
#include "features/quests/CTutorial.h"
#include "features/quests/QuestManager.h"
#include "features/quests/TutorialManager.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/ItemSerialPower.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/ComesLater.h"
#include "ui/InterMessage.h"
#include "ui/KeyButton.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterTutorial.prefab", InterTutorial)

enum MessageType : int32_t { Highlight, Talk, ShortMessage };

/// Tutorial step that points to an inventory item: by default, to the newest one. `itemID` selects another item; `beforeNewest`
/// is subtracted from the serial of the newest item.
struct ItemStep
{
    int32_t step;
    NGType window;
    int32_t key;
    float waitTime = 0;
    int32_t beforeNewest = 0;
    int32_t itemID = 0;
    bool isPutOn = false; // the next step equips the item
};
constexpr ItemStep itemSteps[] = {{402, NGType::Inventory, 200102, 0, 0, 0, true},
                                  {803, NGType::Inventory, 200102, 0.5f},
                                  {905, NGType::Inventory, 200102, 0.5f},
                                  {1904, NGType::Inventory, 200102},
                                  {908, NGType::ItemUpgrade, 200102, 0.5f, 1},
                                  {1908, NGType::ItemUpgrade, 200102, 0, 1},
                                  {807, NGType::ItemUpgrade, 200107, 0.5f, 0, 1003},
                                  {810, NGType::ItemUpgrade, 200108, 0.5f, 0, 1004}};

const ItemStep* itemStepOf(int32_t step)
{
    const auto* const found = std::ranges::find(itemSteps, step, &ItemStep::step);
    return found == std::end(itemSteps) ? nullptr : found;
}

/// Whether the step only shows its control, so that a tap does not activate the control. Activating it would dismiss the
/// companion or mount that is already summoned.
bool isOnlyShown(int32_t step)
{
    constexpr int32_t companion = 2400, mount = 2800;
    const auto& out = user().nSummonPet;
    return (step == companion && out[0] != 0) || (step == mount && out[1] != 0);
}

std::string textOf(int32_t line)
{
    const _TABLE_QuestTalk* const row = TableManager::instance()->mTableQuestTalk.Find(line);
    return row ? StringMng::Format(row->StoryText(), user().szNickName) : "";
}

/// Whether the step's control has to be held down instead of tapped. False if the control is not registered yet.
bool hasToBeRead(int32_t step)
{
    const _TABLE_TUTORIAL* const row = TableManager::instance()->mTableTutorial.Find(step);
    const auto object = row ? TutorialManager::instance()->PickTrigger(row->dwCheckTrigger) : nullptr;
    const auto mark = object ? object->get<CTutorial>() : nullptr;
    return mark && mark->isPushed;
}

/// Shows the text letter by letter.
void tell(const Ref<Label>& label, const std::string& text)
{
    label->setText(text);
    label->object()->get<Typewriter>()->restart();
}

Ref<IconSlot> slotOfItem(const ItemGrid& grid, int32_t itemID)
{
    Ref<IconSlot> found;
    grid.GetSlots([&](const Ref<IconSlot>& slot) {
        if (!found && slot->itemData && slot->itemData->nItemID == itemID) found = slot;
    });
    return found;
}

/// Whether a message box or the loading overlay is open.
bool isAnswerAwaited() { return MessageBox::top() || NGUIManager::instance()->IsLoadedActive(NGType::Wait); }

/// Whether a tap can reach the control `object`. Points that the tutorial's own objects cover count as reachable. A disabled
/// control counts only in a timed step.
bool canTouch(const Ref<GameObject>& object, const Ref<GameObject>& tutorial, const _TABLE_TUTORIAL& row)
{
    const auto area = object->get<TouchArea>();
    const auto control = object->get<Control>();
    if (!area || !area->isActive() || (control && !control->isEnabled() && row.fWaitTime == 0)) return false;
    const Rect rect = area->rect();
    for (const float y : {0.5f, 0.2f, 0.8f})
        for (const float x : {0.5f, 0.2f, 0.8f}) {
            const Vec2 point(object->toWorld({lerp(rect.x0, rect.x1, x), lerp(rect.y0, rect.y1, y)}));
            const auto top = Touch::objectAt(UIRoot::find()->toPixels(point));
            if (top && (top == object || top->isBelow(tutorial))) return true;
        }
    return false;
}

/// Scrolls a list item into view.
void bringIntoView(const Ref<GameObject>& object)
{
    const auto list = object->getAbove<UIScrollView>();
    const auto clip = list ? list->panel()->worldClip() : std::nullopt;
    if (clip && !clip->contains(Vec2(object->worldPosition())))
        UICommon::SetDragContent(list, object, list->movement != UIScrollView::Movement::Horizontal);
}

Rect withMargin(const Rect& rect, float margin)
{
    return {rect.x0 - margin, rect.y0 - margin, rect.x1 + margin, rect.y1 + margin};
}

Rect screen()
{
    const float w = static_cast<float>(UIRoot::find()->activeWidth()) / 2,
                h = static_cast<float>(UIRoot::find()->activeHeight()) / 2;
    return {-w, -h, w, h};
}

void place(const Ref<Widget>& widget, const Rect& rect)
{
    widget->object()->setPosition(Vec3(rect.centre()));
    widget->setSize(static_cast<int>(std::lround(rect.width())), static_cast<int>(std::lround(rect.height())));
}
} // namespace

bool InterTutorial::IsExplaining()
{
    const auto tutorial = NGUIManager::instance()->GetUI<InterTutorial>(NGType::Tutorial, false);
    return tutorial && tutorial->IsActive() && !tutorial->onlyWaits_;
}

void InterTutorial::SetTutorialTrigger(const Ref<GameObject>& go)
{
    for (const auto& mark : go->getAllBelow<CTutorial>(true)) mark->Register();
}

// ---- Opening and closing

void InterTutorial::OnOpen()
{
    bExitTutorial = false;
    isFirst_ = true;
    putOnStep_ = nextItem_ = 0;
    shownItems_.clear();
    NGUIBehaviour::OnOpen();
}

void InterTutorial::OnClose(bool bBack)
{
    if (!IsOpened()) return;
    if (bBack) { // Escape works as "Skip", and ends a dialogue that has no such button
        if (buttonExit[0]->isActive() || buttonExit[1]->isActive()) return ClickExit();
        if (npcTalk->isActive()) EndStep();
        return;
    }
    constexpr int32_t whyNot = 2600; // only explains why a quest is locked
    if (currentTutorialIndex != whyNot)
        AppsFlyerSingleton::SendEventTutorialComlete(!bExitTutorial, currentTutorialIndex);
    if (bExitTutorial) NoteRest();
    step_.stop();
    HideAll();
    questID = 0;
    TutorialManager::instance()->OnCloseCheck();
    NGUIBehaviour::OnClose(bBack);
}

void InterTutorial::ClearUI()
{
    isSendingTutorial = false;
    TutorialManager::instance()->Clear();
}

void InterTutorial::ClickExit()
{
    constexpr uint32_t question = 406;
    Analytics::LogEvent("tutorial_exit");
    const auto answered = [this] {
        bExitTutorial = true;
        OnClose(false);
    };
    MessageBox::Ask(TableHelper::GetString(question), {this, answered});
}

/// Reports the steps of a skipped tutorial as completed, from the current step up to the first one that is completed already.
void InterTutorial::NoteRest() const
{
    constexpr int most = 20; // guard against cyclic chains
    int32_t step = currentTutorialIndex;
    for (int steps = 0; steps < most && !TutorialManager::IsClickedTutorial(step); ++steps) {
        TutorialManager::SendTutorRegister(step);
        step = TableManager::instance()->mTableTutorial.Find(step)->dwNextIndex;
    }
}

void InterTutorial::HideAll()
{
    for (const auto& part : {panelHole, blocking, contents, npcTalk}) part->setActive(false);
    if (heldList_) heldList_->setEnabled(true);
    heldList_ = nullptr;
}

void InterTutorial::ShowExit(bool shows)
{
    constexpr uint32_t skip = 405;
    const Vec2 first(object()->fromWorld(buttonExit[0]->object()->worldPosition()));
    const bool isInTheWay = withMargin(target_, 60).contains(first);
    for (const auto& button : buttonExit) button->label->setText(TableHelper::GetString(skip));
    buttonExit[0]->object()->setActive(shows && !isInTheWay);
    buttonExit[1]->object()->setActive(shows && isInTheWay);
}

// ---- Steps

const _TABLE_TUTORIAL* InterTutorial::Row() const
{
    return TableManager::instance()->mTableTutorial.Find(currentTutorialIndex);
}

void InterTutorial::PlayTutorial(int32_t type)
{
    constexpr int32_t noExit = 2;
    step_.stop();
    HideAll();
    onlyWaits_ = false;
    const _TABLE_TUTORIAL* const row = Row();
    if (!row) return OnClose(false);
    if (!hasToBeRead(currentTutorialIndex)) TutorialManager::SendTutorRegister(currentTutorialIndex);
    canExit_ = type != noExit;
    target_ = {};
    ShowExit(canExit_);
    if (row->dwMessageType == Talk)
        StartTalk(*row);
    else if (row->dwMessageType == ShortMessage)
        step_ = startTask(ShowMessage(row));
    else
        step_ = startTask(PointTo(row));
}

bool InterTutorial::SkipTo(int32_t key)
{
    const auto pointsThere = [key](const _TABLE_TUTORIAL* row) {
        return row && key != 0 && row->dwCheckTrigger == key;
    };
    const _TABLE_TUTORIAL* const row = Row();
    const bool isNext = row && pointsThere(TableManager::instance()->mTableTutorial.Find(row->dwNextIndex));
    if (!isNext && !pointsThere(row)) return false;
    EndStep();
    if (isNext) EndStep();
    return true;
}

void InterTutorial::EndStep(bool isAnswered)
{
    if (putOnStep_ != 0 && !isAnswered) {
        step_.stop();
        HideAll();
        step_ = startTask(AwaitPutOn());
        return;
    }
    if (TutorialManager::IsClickedTutorial(currentTutorialIndex) || hasToBeRead(currentTutorialIndex))
        TutorialManager::SendTutorRegister(currentTutorialIndex);
    const _TABLE_TUTORIAL* const row = Row();
    const int32_t next = row ? NextIndex(*row) : 0;
    if (next == 0) return OnClose(false);
    step_.stop();
    HideAll();
    currentTutorialIndex = next;
    step_ = startTask(NextStep());
}

/// Returns the id of the next step. After an item has been equipped, the chain repeats from the step that points to an item, if
/// the player has another item worth equipping.
int32_t InterTutorial::NextIndex(const _TABLE_TUTORIAL& row)
{
    if (const ItemStep* const step = itemStepOf(currentTutorialIndex); step && step->isPutOn) {
        putOnStep_ = step->step;
        return row.dwNextIndex;
    }
    const int32_t again = std::exchange(putOnStep_, 0);
    const auto& better = GameData::Inst()->listBetterItem;
    const auto found = std::ranges::find_if(better, [&](const Held<ItemSerialPower>& item) {
        int32_t equipSlot;
        return !shownItems_.contains(item->serial) && GetItemData(user(), item->serial) &&
               GameData::Inst()->IsBetterItem(item, equipSlot);
    });
    nextItem_ = again != 0 && found != better.end() ? (*found)->serial : 0;
    return nextItem_ != 0 ? again : row.dwNextIndex;
}

/// Ends the step once the item is equipped, or after a timeout. The step must not end earlier, because the next step depends on
/// the equipped items.
Task InterTutorial::AwaitPutOn()
{
    constexpr double updating = 2; // from the reply to the new record of the character
    const auto isOpen = [this] {
        const auto& better = GameData::Inst()->listBetterItem;
        const auto item = std::ranges::find(better, putOnItem_, &ItemSerialPower::serial);
        int32_t equipSlot;
        return item != better.end() && GameData::Inst()->IsBetterItem(*item, equipSlot);
    };
    co_await NextFrame(); // the button handles the tap after the tutorial
    co_await Until([] { return !isAnswerAwaited(); });
    for (const double end = Time::game() + updating; isOpen() && Time::game() < end;) co_await NextFrame();
    EndStep(true);
}

/// Shows the next step after a short delay, so that a window can open first.
Task InterTutorial::NextStep()
{
    constexpr float opening = 0.2f, openingSubMenu = 0.6f;
    selectedButtonObj = nullptr;
    co_await Seconds(opening);
    if (NGUIManager::instance()->IsLoadedActive(NGType::MainSubMenu)) co_await Seconds(openingSubMenu);
    isFirst_ = false;
    PlayTutorial(0);
}

void InterTutorial::OnClickButton(const Ref<GameObject>& clicked)
{
    if (!IsActive() || selectedButtonObj != clicked) return;
    if (clicked->get<CTutorial>()->isPushed && !contents->isActive()) return; // the text is not visible yet
    EndStep();
}

// ---- Dialogue and short message

void InterTutorial::ShowFigure(const _TABLE_TUTORIAL& row, const Ref<Sprite>& figure, const Opt<Label>& name) const
{
    const bool isChaos = user().eFaction == eFACTION::FACTION_CHAOS;
    const int32_t who = isChaos ? row.dwCreatureIndex_1 : row.dwCreatureIndex;
    const _TABLE_CREATURE* const creature = TableManager::instance()->mTableCreature.Find(who);
    if (!creature) return;
    AtlasLink::UISprite(figure, creature->dwIcon_index, true);
    figure->setMirrored(row.dwSpineDirect == 1);
    name->setText(creature->Name());
}

void InterTutorial::StartTalk(const _TABLE_TUTORIAL& row)
{
    npcTalk->setActive(true);
    ShowFigure(row, talkFigure, labelTalkName);
    curTalk = row.dwTalkStart;
    endTalk = row.dwTalkEnd;
    tell(labelTalk, textOf(curTalk));
}

void InterTutorial::OnNext()
{
    const auto typing = labelTalk->object()->get<Typewriter>();
    if (typing->isTyping()) return typing->finish();
    if (curTalk >= endTalk) return EndStep();
    tell(labelTalk, textOf(++curTalk));
}

Task InterTutorial::ShowMessage(const _TABLE_TUTORIAL* row)
{
    constexpr uint32_t lookHere = 622;
    InterMessage::Set(TableHelper::GetString(lookHere), row->fWaitTime, true, {},
                      TableHelper::GetString(row->dwContentsIndex), row->szSpriteName);
    co_await Seconds(row->fWaitTime);
    EndStep();
}

// ---- Highlighting a control

Task InterTutorial::PointTo(const _TABLE_TUTORIAL* row)
{
    constexpr float looksAgain = 0.1f, longer = 0.5f;
    constexpr double opening = 2; // time for the window of the control to open
    float seconds = 0;
    for (;;) {
        HideAll();
        ShowExit(false); // another window may be at the button's position
        for (double start = Time::game(); !FindTarget(row->dwCheckTrigger);) {
            if (!isFirst_ && isAnswerAwaited()) start = Time::game();
            onlyWaits_ = Time::game() - start > opening;
            if (onlyWaits_ && !isFirst_) { // the player has already done what the step explains
                OnClose(false);
                co_return;
            }
            const bool isAccepted = QuestManager::instance()->GetQuestState(questID) == eQUESTSTATE::QUESTSTATE_REGIST;
            if (onlyWaits_ && isAccepted) TutorialManager::instance()->OnCloseCheck(); // may appear only in the fight
            co_await Seconds(looksAgain);
        }
        onlyWaits_ = false;
        isInFight_ = false;
        const float wait = selectedButtonObj->get<CTutorial>()->waitTime;
        if (wait > 0) co_await Seconds(wait);
        HoldList();

        hole_ = screen();
        bool isNarrow = false;
        while (Follow()) {
            if (!isNarrow && Narrow()) {
                isNarrow = true;
                contents->setActive(true);
                ShowFigure(*row, boardFigure, nullptr);
                const std::string hint = KeyButton::Hint(selectedButtonObj);
                const bool isAnotherItem = nextItem_ != 0 && itemStepOf(row->dwID);
                const std::string text =
                    isAnotherItem ? Localization::text("Tutorial.AnotherItem") : textOf(row->dwTalkStart);
                tell(labelBoard, text + (hint.empty() ? "" : '\n' + hint));
                if (selectedButtonObj->get<CTutorial>()->isPushed) labelBoard->object()->get<Typewriter>()->finish();
            }
            if (isNarrow) PlaceBoard(*row);
            co_await NextFrame();
            seconds += Time::step();
            if (row->fWaitTime > 0 && seconds >= row->fWaitTime + longer) {
                EndStep();
                co_return;
            }
        }
    }
}

/// Handles a tap on the dimmed area during a timed step: completes the text, or ends the step.
void InterTutorial::ClickPanelHole()
{
    const _TABLE_TUTORIAL* const row = Row();
    if (!row || row->fWaitTime <= 0 || !contents->isActive()) return;
    const auto typing = labelBoard->object()->get<Typewriter>();
    if (typing->isTyping()) return typing->finish();
    EndStep();
}

bool InterTutorial::FindTarget(int32_t key)
{
    SetTutorialTrigger(NGUIManager::instance()->object());
    MarkItem();
    selectedButtonObj = TutorialManager::instance()->PickTrigger(key);
    if (!selectedButtonObj) return false;
    if (const auto later = selectedButtonObj->getAbove<ComesLater>()) later->Come();
    if (!selectedButtonObj->isActive()) return false;
    bringIntoView(selectedButtonObj);
    return canTouch(selectedButtonObj, object(), *Row());
}

void InterTutorial::HoldList()
{
    heldList_ = selectedButtonObj ? selectedButtonObj->getAbove<UIScrollView>() : nullptr;
    if (!heldList_) return;
    heldList_->stop();
    heldList_->setEnabled(false);
}

void InterTutorial::MarkItem()
{
    const ItemStep* const found = itemStepOf(currentTutorialIndex);
    if (!found || !NGUIManager::instance()->IsLoadedActive(found->window)) return;
    const auto grid = NGUIManager::instance()->GetUI(found->window, false)->object()->getBelow<ItemGrid>();
    if (!grid) return;
    if (found->window == NGType::Inventory && grid->GetFilterType() != -1) grid->SetTab(-1);
    const int32_t serial = nextItem_ != 0 ? nextItem_ : grid->GetMaxKey() - found->beforeNewest;
    const auto slot = found->itemID != 0 ? slotOfItem(*grid, found->itemID) : grid->GetSlot(serial);
    if (!slot || (found->isPutOn && slot->itemData && IsEquip(user(), slot->itemData->nSerial))) return;
    if (found->isPutOn && slot->itemData) shownItems_.insert(putOnItem_ = slot->itemData->nSerial);
    if (itemMark_ && itemMark_->object() == slot->object() && itemMark_->keyValue == found->key) return;
    if (itemMark_) itemMark_->destroy();
    itemMark_ = slot->object()->add<CTutorial>();
    itemMark_->keyValue = found->key;
    itemMark_->waitTime = found->waitTime;
    itemMark_->Register();
}

/// Adapts the touch blocker to the current position of the step's control. Returns false if a tap cannot reach the control.
bool InterTutorial::Follow()
{
    if (!selectedButtonObj || !selectedButtonObj->isActive() || !canTouch(selectedButtonObj, object(), *Row()))
        return false;
    const Rect area = selectedButtonObj->get<TouchArea>()->rect();
    const auto corner = [&](float x, float y) { return Vec2(object()->fromWorld(selectedButtonObj->toWorld({x, y}))); };
    const Vec2 low = corner(area.x0, area.y0), high = corner(area.x1, area.y1);
    target_ = {low.x, low.y, high.x, high.y};
    const bool onlyShows = isOnlyShown(currentTutorialIndex);
    place(gap, !onlyShows ? target_.common(screen()) : Rect{screen().x0, screen().y0, screen().x0, screen().y0});
    const auto mark = selectedButtonObj->get<KeyButton>();
    besideGap->keys =
        onlyShows && mark ? mark->keys : std::vector<KeyFor>(); // ends the step without activating the control
    isInFight_ |= Row()->fWaitTime > 0 && window<InterMainQuickSlot>(NGType::MainQuickSlot)->activeSkillSlot;
    panelHole->setActive(!isInFight_);
    blocking->setActive(!isInFight_);
    ShowExit(canExit_);
    return true;
}

/// Shrinks the opening in the dimmed area towards the control, by one frame of the animation. Returns true when the opening has
/// reached the control.
bool InterTutorial::Narrow()
{
    constexpr float left = 0.65f, step = 0.03f, close = 8, margin = 5; // left: remaining part per step
    const Rect goal = withMargin(target_, margin).common(screen());
    const float part = 1 - std::pow(left, Time::step() / step);
    hole_ = {lerp(hole_.x0, goal.x0, part), lerp(hole_.y0, goal.y0, part), lerp(hole_.x1, goal.x1, part),
             lerp(hole_.y1, goal.y1, part)};
    const bool hasArrived = hole_.width() - goal.width() <= close && hole_.height() - goal.height() <= close;
    place(hole, hasArrived ? goal : hole_);
    return hasArrived;
}

/// Places the frame around the control, and the arrow and the text board next to the control.
void InterTutorial::PlaceBoard(const _TABLE_TUTORIAL& row) const
{
    constexpr float top = 180, toArrow = 25, toBoard = 60, margin = 18, edge = 10;
    board->setHeight(std::max(labelBoard->height() + 36, 116));
    const Vec2 size{static_cast<float>(board->width()), static_cast<float>(board->height())};
    const Vec2 room{(screen().width() - size.x) / 2 - edge, (screen().height() - size.y) / 2 - edge};
    const Vec2 at = target_.centre(), half{target_.width() / 2, target_.height() / 2};

    const float side = at.x >= 0 ? -1 : 1;
    const float besideX = at.x + side * (half.x + toBoard + size.x / 2);
    const bool isBeside = std::abs(at.y) <= top && std::abs(besideX) <= room.x;
    const float up = at.y > 0 ? -1 : 1; // 1: the board is above the control
    const Vec2 direction = isBeside ? Vec2{side, 0} : Vec2{0, up};
    const auto from = [&](float distance) {
        return at + Vec2{direction.x * (half.x + distance), direction.y * (half.y + distance)};
    };
    place(rectangle, withMargin(target_, margin / 2));
    place(hole, withMargin(target_, 5).common(screen()));
    arrow->setPosition(Vec3(from(toArrow)));
    arrow->setRotation(Quat::about({0, 0, 1}, isBeside ? side * 90 : up > 0 ? 180 : 0));

    const Vec2 middle = from(toBoard + (isBeside ? size.x : size.y) / 2);
    const Vec2 boardAt{std::clamp(middle.x, -room.x, room.x), std::clamp(middle.y, -room.y, room.y)};
    board->object()->setPosition(Vec3(boardAt));
    spineAni->setPosition({row.fSpinePosX, row.fSpinePosY, 0});
    spineAni->setScale({row.fSpineScale, row.fSpineScale, 1});
}
