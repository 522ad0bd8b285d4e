#pragma once

#include "core/Mode.h"
#include "engine/Math.h"
#include "frontend/ViewCreateChar.h"
#include "frontend/ViewSelectChar.h"
#include "ui/NGUIBehaviour.h"

class CreateBuildChar;
enum class ReturnCode : int32_t;

/// Where the player chooses a character on the chosen server, makes a new one, and enters the game. It is the window of
/// the scene "CHR_Generate", where the figures stand.
class CharacterSelect : public NGUIBehaviour
{
public:
    MODE_STATES(_State, Start, Select, Create, Back)

    Ref<ViewSelectChar> viewselectchar;
    Ref<ViewCreateChar> viewcreatechar;
    Opt<Label> uiLabelMessage; // something loads

    _State currentState() const { return _mode.Get(); }
    void SetCurrentState(_State state) { _mode.Set(state); } // in the next frame

    // ---- While one of these is on its way, the player cannot ask for others
    bool _bStartInGame = false;
    bool _bLoadPlayer = false; // the figure of a character
    bool _bDeletePlayer = false;

    // ---- The characters of the account
    void Refresh();
    void CreatePlayer(const SelectBuildChar& player);
    void deletePlayer(uint32_t playerid);
    /// Enters the game with the chosen one.
    void StartGame();
    /// Shows it once it is dressed.
    void CheckLoadPlayer(const Held<SelectBuildChar>& player);

    // ---- The figures that show what one can create
    /// Shows one; it is made first when it has to be. Of several wishes the last one counts.
    void CreateTempChar(eCLASS wclass, eGENDER gender, eFACTION faction);
    /// The one of the player's choice; none while it is made.
    Held<CreateBuildChar> CurCreateBuildChar() const;
    Ref<GameObject> CharObj; // the one that shows

    /// The eyes of the figure that shows.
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
    bool isOther_ = false; // the last list had not all whom the server has listed
    UserText newest_;      // the name of a new character: the next list shows him first
    TaskHandle loading_;   // the figure of a character
    std::vector<Held<CreateBuildChar>> _CreateCharList;
    Held<CreateBuildChar> _CreateChar; // is being made
    TaskHandle creating_;

    // Where the camera stands when characters are chosen.
    float selectcamfov = 50;
    Vec3 selectcampos;
    Quat selectcamrot;
};
