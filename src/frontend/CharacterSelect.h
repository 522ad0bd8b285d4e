#pragma once

#include "core/Mode.h"
#include "engine/Math.h"
#include "frontend/ViewCreateChar.h"
#include "frontend/ViewSelectChar.h"
#include "ui/NGUIBehaviour.h"

class CreateBuildChar;
enum class ReturnCode : int32_t;

/// Character selection: select, create or delete a character, and enter the game. Window of the scene "CHR_Generate".
class CharacterSelect : public NGUIBehaviour
{
public:
    MODE_STATES(_State, Start, Select, Create, Back)

    Ref<ViewSelectChar> viewselectchar;
    Ref<ViewCreateChar> viewcreatechar;
    Opt<Label> uiLabelMessage; // loading message

    _State currentState() const { return _mode.Get(); }
    void SetCurrentState(_State state) { _mode.Set(state); } // takes effect in the next frame

    // ---- Pending actions, which block others
    bool _bStartInGame = false;
    bool _bLoadPlayer = false; // the figure of a character is loading
    bool _bDeletePlayer = false;

    // ---- Characters of the account
    void Refresh();
    void CreatePlayer(const SelectBuildChar& player);
    void deletePlayer(uint32_t playerid);
    /// Enters the game with the selected character.
    void StartGame();
    /// Shows the selected character `player` once its equipment is loaded.
    void CheckLoadPlayer(const Held<SelectBuildChar>& player);

    // ---- Preview figures for character creation
    /// Shows the preview figure for a class, gender and faction, after loading it if necessary. Hides the previous figure.
    void CreateTempChar(eCLASS wclass, eGENDER gender, eFACTION faction);
    /// Returns the preview figure that was shown last, or null if there is none.
    Held<CreateBuildChar> CurCreateBuildChar() const;
    Ref<GameObject> CharObj; // the visible figure

    /// Lets the eyes of the visible figure blink.
    void BlinkStart();
    void BlinkEnd();

    LAYOUT_FIELDS(viewselectchar, viewcreatechar, uiLabelMessage)

protected:
    void created() override;
    void updated() override { _mode.Proc(); }

private:
    void Start_Init();
    void Select_Init();
    void Select_Term();
    void Create_Init();
    void Create_Term();
    void Back_Init();

    void GetPlayerList();
    void LoadPlayer();
    void ShowPlayers(const Json& players);
    bool HasChanged(ReturnCode result, const Json& reply);
    void ShowLoading(bool bShow);
    void ShowMessage();
    Task Enter();
    Task ShowWhenLoaded(Held<SelectBuildChar> player);
    Task ShowNewFigure();
    void createCharacterHide();
    void DeleteTempChar();

    Mode<CharacterSelect, _State> _mode{this};
    bool isOther_ = false; // the last reply did not match the server's list
    UserText newest_;      // name of a new character, which is selected first
    TaskHandle loading_;   // loads the figure of a character
    std::vector<Held<CreateBuildChar>> _CreateCharList;
    Held<CreateBuildChar> _CreateChar; // figure being loaded
    TaskHandle creating_;

    // Camera position for the character selection.
    float selectcamfov = 50;
    Vec3 selectcampos;
    Quat selectcamrot;
};
