#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Typewriter.h"
#include "ui/KeyButton.h"
#include "ui/NGUIBehaviour.h"

#include <set>

class CTutorial;
class UIScrollView;
struct _TABLE_TUTORIAL;

/// Tutorial window. Runs a chain of steps: each highlights a control, shows a dialogue, or shows a short message. Started by
/// TutorialManager. The first step waits until its control is available. If the control of a later step does not become
/// available in time, the tutorial ends. A step that highlights a control blocks other touches only while a tap can reach this
/// control, so that the player cannot get stuck.
class InterTutorial : public NGUIBehaviour
{
public:
    int32_t currentTutorialIndex = 0;
    int32_t questID = 0;            // main quest that started the tutorial, or 0
    bool isSendingTutorial = false; // waiting for the reply to a completed step

    /// Whether a tutorial is running. False if its first step has been waiting for a control for some seconds.
    static bool IsExplaining();
    /// Calls CTutorial::Register() for the controls in `go`, including inactive ones.
    static void SetTutorialTrigger(const Ref<GameObject>& go);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void ClearUI() override;
    /// Starts the current step. With `type` 2, the step has no "Skip" button.
    void PlayTutorial(int32_t type);
    /// Handles a tap on a CTutorial control: ends the current step if it points to this control. A control that has to be held
    /// down ends the step only once its hint is visible.
    void OnClickButton(const Ref<GameObject>& clicked);
    /// Ends the tutorial steps up to and including the one that points to the control with this key. Does nothing and returns
    /// false if neither the current nor the next step points to this control.
    bool SkipTo(int32_t key);
    void OnNext();         // next line of a dialogue
    void ClickPanelHole(); // tap on the dimmed area
    void ClickExit();

    Ref<GameObject> panelHole, blocking; // dimmed area; object that blocks touches
    Ref<Widget> hole, gap;               // opening in the dimmed area; opening in the touch blocker
    Ref<KeyButton> besideGap;            // handles the key binding of a control that must not be activated
    Ref<GameObject> contents;            // highlights the control:
    Ref<Sprite> rectangle;               // frame
    Ref<GameObject> arrow;
    Ref<Sprite> board; // text board
    Ref<Label> labelBoard;
    Ref<GameObject> spineAni; // speaker beside the text board
    Ref<Sprite> boardFigure;
    Ref<GameObject> npcTalk; // contents of a dialogue step
    Ref<Sprite> talkFigure;
    Ref<Label> labelTalkName, labelTalk;
    std::array<Ref<Button>, 2> buttonExit; // "Skip", at two positions: one is visible

    LAYOUT_FIELDS(panelHole, blocking, hole, gap, besideGap, contents, rectangle, arrow, board, labelBoard, spineAni,
                  boardFigure, npcTalk, talkFigure, labelTalkName, labelTalk, buttonExit)
    LAYOUT_HANDLERS(OnNext, ClickPanelHole, ClickExit)

private:
    const _TABLE_TUTORIAL* Row() const;
    /// Ends the current step, and starts the next one or closes the tutorial. A step that equips an item first waits for the
    /// server's reply, unless `isAnswered` is true.
    void EndStep(bool isAnswered = false);
    int32_t NextIndex(const _TABLE_TUTORIAL& row);
    void NoteRest() const;
    Task AwaitPutOn();
    Task NextStep();
    void HideAll();
    void ShowExit(bool shows);

    // ---- Step types
    Task PointTo(const _TABLE_TUTORIAL* row);
    Task ShowMessage(const _TABLE_TUTORIAL* row);
    void StartTalk(const _TABLE_TUTORIAL& row);
    void ShowFigure(const _TABLE_TUTORIAL& row, const Ref<Sprite>& figure, const Opt<Label>& name) const;

    // ---- Highlighted control
    bool FindTarget(int32_t key);
    void HoldList();
    void MarkItem();
    bool Follow();
    bool Narrow();
    void PlaceBoard(const _TABLE_TUTORIAL& row) const;

    TaskHandle step_;
    Ref<GameObject> selectedButtonObj; // control that the step points to
    Ref<UIScrollView> heldList_;       // scroll view of the control; locked during the step
    Ref<CTutorial> itemMark_;          // marker on the inventory item that the step points to
    std::set<int32_t> shownItems_;     // serials of the items that this chain has pointed to, for equipping
    int32_t putOnStep_ = 0;            // step that pointed to the item which the current step equips, or 0
    int32_t putOnItem_ = 0;            // serial of the last item that this chain has pointed to, for equipping
    int32_t nextItem_ = 0;             // serial of the item to point to instead of the newest one, or 0
    Rect target_, hole_;               // rectangles of the control and of the opening, in window coordinates
    bool canExit_ = true, bExitTutorial = false;
    bool isInFight_ = false; // in combat, a timed step neither dims the screen nor blocks touches
    bool onlyWaits_ = false; // the control does not appear
    bool isFirst_ = true;    // first step of the chain
    int32_t curTalk = 0, endTalk = 0;
};
