/*
 * Runs the character selection as a set of modes: Start requests the list, Select shows the
 * characters, Create shows preview figures, and Back clears up and returns to the lobby. The list
 * comes in two steps: GetPlayerList stores IDs, states and deletion times, then LoadPlayer fetches
 * the full records, and ShowPlayers joins both by player ID. Figures load in tasks, and a newer
 * choice stops the task of the older one. A mode set with SetCurrentState starts in the next
 * frame, so code right after the call still sees the old mode.
 */
#include "frontend/CharacterSelect.h"

#include "assets/AudioManager.h"
#include "core/LayerManager.h"
#include "device/Analytics.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "frontend/CharSelect.h"
#include "frontend/CreateBuildChar.h"
#include "net/ControlService.h"
#include "net/Leaderboard.h"
#include "net/SocketMng.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/CharBlink.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Lobby/InterCharacterSelect.prefab", CharacterSelect)

void remove(const BaseCharBuildInfo& figure)
{
    if (figure._Object) figure._Object->destroy();
}

uint32_t idOf(const Json& player) { return static_cast<uint32_t>(player["playerid"].toInt()); }

/// Whether `players` contains every character in GameData::playerList.
bool hasAll(const Json& players)
{
    // The check goes one way: with 1 and 2 listed, a reply with 1, 2 and 3 passes, while one with
    // 1 and 3 fails. ShowPlayers relies on it when it looks up each listed character.
    return std::ranges::all_of(GameData::Inst()->playerList, [&](const GameData::GETPLAYER& listed) {
        return std::ranges::find(players.items(), listed._id, idOf) != players.items().end();
    });
}
} // namespace

void CharacterSelect::created()
{
    viewselectchar->scene = viewcreatechar->scene = viewcreatechar->viewSelectJob->scene = this;
    ShowLoading(false);
    AudioManager::instance()->OnSceneChange("characterselect");
    // Remembers the initial view of the camera, which Select_Init restores each time the selection
    // opens.
    if (const auto camera = Camera::main()) {
        selectcamfov = camera->angle;
        selectcampos = camera->object()->position();
        selectcamrot = camera->object()->rotation();
    }
}

// ---- Modes

void CharacterSelect::Start_Init()
{
    Analytics::SetCurrentScreen("CharacterSelect", this);
    _bStartInGame = false;
    // Both views stay hidden until the reply decides between Select and Create.
    viewselectchar->object()->setActive(false);
    viewcreatechar->object()->setActive(false);
    ShowLoading(true);
    GetPlayerList();
}

void CharacterSelect::Select_Init()
{
    viewselectchar->object()->setActive(true);
    if (const auto camera = Camera::main()) {
        camera->angle = selectcamfov;
        camera->object()->setPosition(selectcampos);
        camera->object()->setRotation(selectcamrot);
    }
    viewselectchar->ShowSelected(true);
    BlinkStart();
}

void CharacterSelect::Select_Term()
{
    viewselectchar->ShowSelected(false);
    viewselectchar->object()->setActive(false);
}

void CharacterSelect::Create_Init()
{
    // An empty list leads here directly from GetPlayerList, while the loading message requested by
    // Start_Init is still due or visible.
    ShowLoading(false);
    viewcreatechar->object()->setActive(true);
    viewcreatechar->Clear();
}

void CharacterSelect::Create_Term()
{
    // The preview figures are only hidden and stay in _CreateCharList for the next visit;
    // Back_Init destroys them.
    createCharacterHide();
    viewcreatechar->object()->setActive(false);
}

void CharacterSelect::Back_Init()
{
    viewselectchar->DeleteCharacterList();
    viewselectchar->ClearCharacterObject();
    DeleteTempChar();
    NGUIManager::instance()->NGUIInstant(NGType::Lobby);
}

// ---- Character list

void CharacterSelect::Refresh()
{
    // Refresh does not set a mode itself. The replies do: Select if there are characters, Create
    // if none is left.
    viewselectchar->ClearNodeCharList();
    viewselectchar->ClearCharacterObject();
    GetPlayerList();
}

void CharacterSelect::GetPlayerList()
{
    const auto onReply = [this](ReturnCode result, const Json& reply) {
        if (!CharSelect::IsList(result, reply))
            return MessageBox::Set(Localization::text("ErrorReConnect"), {this, [this](bool) { GetPlayerList(); }});
        // Without characters, LoadPlayer is not called from here, so the list it works on has at
        // least one entry.
        if (reply["players"].items().empty()) return SetCurrentState(_State::Create);
        auto& players = GameData::Inst()->playerList;
        players.clear();
        for (const Json& player : reply["players"].items())
            players.push_back(
                {idOf(player), static_cast<int32_t>(player["state"].toInt()), CharSelect::DeletionOf(player)});
        LoadPlayer();
    };
    ControlService::instance()->RequestPlayerListOnServer({this, onReply});
}

void CharacterSelect::LoadPlayer()
{
    const auto onReply = [this](ReturnCode result, const Json& reply) {
        if (!CharSelect::IsList(result, reply))
            return MessageBox::Set(Localization::text("ErrorReConnect"), {this, [this](bool) { LoadPlayer(); }});
        // The list may have changed meanwhile. If it differs twice, the account has selected another server on another device.
        const bool isOther = !hasAll(reply["players"]), staysOther = std::exchange(isOther_, isOther) && isOther;
        // On the first mismatch isOther_ turns from false to true and staysOther is false, so both
        // lists are requested again. A second mismatch in a row makes staysOther true and leads
        // back to the lobby. A matching reply in between resets isOther_.
        if (isOther)
            return MessageBox::Set(
                Localization::text("ErrorReConnect"),
                {this, [this, staysOther](bool) { staysOther ? SetCurrentState(_State::Back) : GetPlayerList(); }});
        _bDeletePlayer = false;
        ShowPlayers(reply["players"]);
        SetCurrentState(_State::Select);
    };
    Leaderboard::instance()->RequestLoadPlayer({this, onReply});
}

void CharacterSelect::ShowPlayers(const Json& players)
{
    viewselectchar->ClearNodeCharList();
    viewselectchar->ClearCharacterObject();
    // Takes the name and clears it, so a new character is preferred in one list only and later
    // reloads start with the first entry again.
    const UserText newest = std::exchange(newest_, {});
    Action select;
    for (const auto& [id, state, deletion] : GameData::Inst()->playerList) {
        const auto player = std::make_shared<SelectBuildChar>();
        // The result of the search is used without a test, because LoadPlayer has already checked
        // with hasAll that each listed ID is in the reply.
        fromJson(*std::ranges::find(players.items(), id, idOf), *player);
        viewselectchar->InsertInfo(player, state, deletion);
        // The first character is the default, and one with the name of the new character replaces
        // it. With A, B, C and the new name C, `select` first holds A and finally C. Storing the
        // choice rather than making it at once means that just one figure is selected, after all
        // rows exist.
        if (!select || player->nickname == newest)
            select = [this, id, player, state] { viewselectchar->SelectInfo(id, player, state < 0); };
    }
    select();
    viewselectchar->ShowFreePlace();
}

/// Shows or hides the loading message. Shows it only after 0.3 s, so that it does not flicker during short loads.
void CharacterSelect::ShowLoading(bool bShow)
{
    constexpr float noticed = 0.3f; // seconds
    const Action show(this, &CharacterSelect::ShowMessage);
    if (!bShow) {
        // Cancelling the pending call is what keeps the message away when loading ends within the
        // delay.
        CancelCall(show);
        UICommon::Show(uiLabelMessage, false);
    } else if (!IsCallPending(show)) {
        // A repeated request does not restart the delay: with calls at 0 s and 0.2 s, the message
        // still appears at 0.3 s.
        CallAfter(noticed, show);
    }
}

void CharacterSelect::ShowMessage() { UICommon::Show(uiLabelMessage, true); }

void CharacterSelect::CheckLoadPlayer(const Held<SelectBuildChar>& player)
{
    _bLoadPlayer = true;
    ShowLoading(true);
    // The figure stays hidden while its equipment loads; ShowWhenLoaded makes it visible.
    player->_Object->setActive(false);
    // Ends the wait for the previous choice, which would otherwise clear _bLoadPlayer and the
    // loading message while this figure is still loading.
    loading_.stop();
    loading_ = startTask(ShowWhenLoaded(player));
}

// `player` is taken by value, so the coroutine keeps the character data alive while it is
// suspended, even if the view drops it in the meantime.
Task CharacterSelect::ShowWhenLoaded(Held<SelectBuildChar> player)
{
    // A reloaded list replaces the figures.
    co_await Until([&] { return !player->_Object || player->loadUserEquipComplete(); });
    _bLoadPlayer = false;
    ShowLoading(false);
    // The mode may have changed during loading, and a selected character must not appear in the
    // middle of character creation.
    viewselectchar->ShowSelected(currentState() == _State::Select);
    BlinkStart();
}

// ---- Creating and deleting characters

/// Handles the reply to a request that creates or deletes a character: reloads the character list after success, otherwise
/// shows the error. Returns whether the request succeeded.
bool CharacterSelect::HasChanged(ReturnCode result, const Json& reply)
{
    // The code of the reply counts only if the request itself got through. Then 1 is success and
    // other codes select an error message; a failed request shows the general connection error.
    const auto code = static_cast<int32_t>(reply["returncode"].toInt());
    const bool hasChanged = result == ReturnCode::OK && code == 1;
    if (hasChanged)
        Refresh();
    else if (result == ReturnCode::OK)
        TableHelper::ErrorMessage(code);
    else
        MessageBox::Set(Localization::text("ErrorConnect"));
    return hasChanged;
}

void CharacterSelect::CreatePlayer(const SelectBuildChar& player)
{
    // The nickname is copied into the callback, because the reference `player` may no longer be
    // valid when the reply arrives.
    const auto onReply = [this, name = player.nickname](ReturnCode result, const Json& reply) {
        viewcreatechar->sendRequest = false;
        // HasChanged has already requested the new list here. The name has to be stored before
        // that list reaches ShowPlayers, which uses it to select the new character.
        if (HasChanged(result, reply)) newest_ = name;
    };
    Leaderboard::instance()->RequestRegistPlayer(player, {this, onReply});
}

void CharacterSelect::deletePlayer(uint32_t playerid)
{
    // Blocked until the new list arrives, or the request is refused.
    const auto onReply = [this](ReturnCode result, const Json& reply) {
        // After a success the flag stays set until LoadPlayer has the new records, and the loading
        // message stays with it. After a refusal both are cleared at once.
        _bDeletePlayer = HasChanged(result, reply);
        ShowLoading(_bDeletePlayer);
    };
    ShowLoading(true);
    Leaderboard::instance()->RequestUnregistPlayer(playerid, {this, onReply});
}

// ---- Entering the game

void CharacterSelect::StartGame()
{
    // Ignores further calls while an attempt is running, so only one Enter task waits for the
    // connection.
    if (_bStartInGame) return;
    _bStartInGame = true;
    startTask(Enter());
}

Task CharacterSelect::Enter()
{
    const auto connection = SocketMng::Inst();
    connection->SetBehaviorState(SocketMng::BehaviorState::OpenGame);
    co_await Until([&] { return connection->behaviorState() != SocketMng::BehaviorState::OpenGame; });
    // The server may have refused the character: allow another choice.
    if (connection->behaviorState() == SocketMng::BehaviorState::Logout) _bStartInGame = false;
}

// ---- Preview figures for character creation

void CharacterSelect::CreateTempChar(eCLASS wclass, eGENDER gender, eFACTION faction)
{
    // Stops a load in progress and hides the other previews first, so at most one preview figure
    // is visible or loading.
    createCharacterHide();
    const auto found = std::ranges::find_if(_CreateCharList, [&](const auto& figure) {
        // A figure whose object is gone does not count as found and is loaded anew.
        return figure->wclass == wclass && figure->gender == gender && figure->faction == faction && figure->_Object;
    });
    if (found == _CreateCharList.end()) {
        // The completion callback is empty because ShowNewFigure waits for the equipment by
        // itself.
        _CreateChar = std::make_shared<CreateBuildChar>(wclass, gender, faction, Action());
        _CreateChar->_layermask = LayerManager::Entity; // the camera of the skill preview renders this layer only
        _CreateChar->_Object->setActive(false);
        creating_ = startTask(ShowNewFigure());
        return;
    }
    CharObj = (*found)->_Object;
    CharObj->name = "CharacterObj";
    CharObj->setActive(true);
    BlinkStart();
    viewcreatechar->IntroActionStart(CharObj->getBelow<Animator>());
}

Task CharacterSelect::ShowNewFigure()
{
    ShowLoading(true);
    co_await Until([this] { return _CreateChar->loadUserEquipComplete(); });
    // _CreateChar must be empty before CreateTempChar is called again, since createCharacterHide
    // destroys the figure it holds. The second call then finds the finished figure in
    // _CreateCharList and shows it.
    const Held<CreateBuildChar> figure = std::exchange(_CreateChar, nullptr);
    _CreateCharList.push_back(figure);
    CreateTempChar(figure->wclass, figure->gender, figure->faction);
}

Held<CreateBuildChar> CharacterSelect::CurCreateBuildChar() const
{
    // The test for an object keeps a null CharObj from matching a figure that has lost its own.
    const auto found = std::ranges::find_if(
        _CreateCharList, [this](const auto& figure) { return figure->_Object && figure->_Object == CharObj; });
    return found == _CreateCharList.end() ? nullptr : *found;
}

void CharacterSelect::createCharacterHide()
{
    creating_.stop();
    // The preview no longer needs the loading message, but the figure of a selected character may
    // still be loading, so the message follows _bLoadPlayer.
    ShowLoading(_bLoadPlayer);
    if (_CreateChar) remove(*_CreateChar); // no longer needed
    _CreateChar = nullptr;
    for (const auto& figure : _CreateCharList)
        if (figure->_Object) figure->_Object->setActive(false);
}

void CharacterSelect::DeleteTempChar()
{
    // Also destroys a figure that is still loading, which the loop below would miss because it is
    // not in _CreateCharList yet.
    createCharacterHide();
    for (const auto& figure : _CreateCharList) remove(*figure);
    _CreateCharList.clear();
}

void CharacterSelect::BlinkStart()
{
    // The mode decides whose eyes blink: the preview during creation, otherwise the selected
    // character. Both are converted to the common base type, which the conditional expression
    // needs.
    const Held<BaseCharBuildInfo> figure = currentState() == _State::Create
                                               ? Held<BaseCharBuildInfo>(CurCreateBuildChar())
                                               : Held<BaseCharBuildInfo>(viewselectchar->Selected());
    // Select_Init may come here before the figure is loaded. Nothing happens then, and
    // ShowWhenLoaded calls again once the equipment is complete.
    if (figure && figure->_character)
        CharBlink::instance()->BlinkStart(figure->_character->_equipItem[+Character::eEquipParts::FACE]._item,
                                          figure->gender);
}

void CharacterSelect::BlinkEnd() { CharBlink::instance()->BlinkEnd(); }
