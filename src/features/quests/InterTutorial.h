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

/// The tutorial: a chain of steps. One points to a control and darkens the rest of the screen, one lets somebody talk,
/// one shows a short message. TutorialManager starts it.
///
/// It takes the screen only while a finger can reach what it points to. When that is not there, or goes away, the player
/// can do everything, and leave the tutorial. The first step waits for it, a later one ends the tutorial.
class InterTutorial : public NGUIBehaviour
{
public:
    int32_t currentTutorialIndex = 0;
    int32_t questID = 0;            // the main quest that has brought it, or 0
    bool isSendingTutorial = false; // until its reply has come

    /// It is explaining something. One that only waits for its control holds up nothing.
    static bool IsExplaining();
    /// Takes note of what the tutorial can point to below an object.
    static void SetTutorialTrigger(const Ref<GameObject>& go);

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void ClearUI() override;
    /// Begins the present step. The player cannot leave one of type 2 as long as he can do what it asks for.
    void PlayTutorial(int32_t type);
    /// The player has touched something that the tutorial can point to.
    void OnClickButton(const Ref<GameObject>& clicked);
    /// The player has a shorter way to the control with this key: this step counts as done, or the next one with it. False
    /// when neither leads there.
    bool SkipTo(int32_t key);
    void OnNext();         // reads on
    void ClickPanelHole(); // touches the dark
    void ClickExit();

    Ref<GameObject> panelHole, blocking;   // the dark; what takes the touches
    Ref<Widget> hole, gap;                 // where both leave the control free
    Ref<KeyButton> besideGap;              // takes the control's key while that is only shown
    Ref<GameObject> contents;              // what shows around it:
    Ref<Sprite> rectangle;                 //     a frame,
    Ref<GameObject> arrow;                 //     an arrow,
    Ref<Sprite> board;                     //     and what it is for:
    Ref<Label> labelBoard;                 //
    Ref<GameObject> spineAni;              //     somebody says so
    Ref<Sprite> boardFigure;               //
    Ref<GameObject> npcTalk;               // or only somebody who talks:
    Ref<Sprite> talkFigure;                //
    Ref<Label> labelTalkName, labelTalk;   //
    std::array<Ref<Button>, 2> buttonExit; // one shows: the second when the first would lie on the control

    LAYOUT_FIELDS(panelHole, blocking, hole, gap, besideGap, contents, rectangle, arrow, board, labelBoard, spineAni,
                  boardFigure, npcTalk, talkFigure, labelTalkName, labelTalk, buttonExit)
    LAYOUT_HANDLERS(OnNext, ClickPanelHole, ClickExit)

private:
    const _TABLE_TUTORIAL* Row() const;
    void EndStep();
    int32_t NextIndex(const _TABLE_TUTORIAL& row);
    void NoteRest() const;
    Task NextStep();
    void HideAll();
    void ShowExit(bool shows);

    // ---- The three kinds of steps
    Task PointTo(const _TABLE_TUTORIAL* row);
    Task ShowMessage(const _TABLE_TUTORIAL* row);
    void StartTalk(const _TABLE_TUTORIAL& row);
    void ShowFigure(const _TABLE_TUTORIAL& row, const Ref<Sprite>& figure, const Opt<Label>& name) const;

    // ---- The control
    bool FindTarget(int32_t key);
    void HoldList();
    void MarkItem();
    bool Follow();
    bool Narrow();
    void PlaceBoard(const _TABLE_TUTORIAL& row) const;

    TaskHandle step_;
    Ref<GameObject> selectedButtonObj; // the control that it points to
    Ref<UIScrollView> heldList_;       // stands still while it points to something in it
    Ref<CTutorial> itemMark_;          // on the item in the bag that a step points to
    std::set<int32_t> shownItems_;     // serials of the items that this chain has led to, to put them on
    int32_t putOnStep_ = 0;            // the step that pointed to the item which the present step puts on, or 0
    int32_t nextItem_ = 0;             // serial of the item to point to in place of the newest one, or 0
    Rect target_, hole_;               // on the screen, in the window's space
    bool canExit_ = true, bExitTutorial = false;
    bool isInFight_ = false; // what only shows for a while darkens nothing then, and takes no touches
    bool onlyWaits_ = false; // for a control that does not come
    bool isFirst_ = true;    // of its chain
    int32_t curTalk = 0, endTalk = 0;
};
