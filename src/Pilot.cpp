/*
 * Drives the running game from code: finds objects by name, taps and types on them, opens windows
 * and zones, and plays through a fixed sequence of stages. All waiting goes through until(), which
 * runs frames until a condition holds, so a condition or stage action can itself wait and nest
 * another frame loop. Names are resolved by find(). On top of it, press() and text() retry through
 * insist() and throw on failure, while tryPress() makes one attempt and reports the result.
 * playUntil() calls the stage functions in each frame, so these must tolerate objects that are not
 * there yet.
 */
#include "Pilot.h"

#include "assets/ResourceManager.h"
#include "developers/OptionsPanel.h"
#include "engine/Frame.h"
#include "engine/Landscape.h"
#include "engine/Layout.h"
#include "engine/Localization.h"
#include "engine/render/Window.h"
#include "engine/Scene.h"
#include "engine/Terminal.h"
#include "engine/Time.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "features/events/InterEventBox.h"
#include "features/quests/InterQuestAZMessage.h"
#include "features/quests/InterQuestResult.h"
#include "features/quests/QuestManager.h"
#include "features/shop/InterPriceMessage.h"
#include "frontend/CharacterSelect.h"
#include "hud/InterRevive.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/InterExitMessage.h"
#include "ui/InterMessage.h"
#include "ui/InterMessageWhy.h"
#include "ui/InterProgressBar.h"
#include "ui/InterToolTip.h"
#include "ui/InterWait.h"
#include "ui/InterWebBanner.h"
#include "ui/InterWebView.h"
#include "ui/MessageBox.h"
#include "ui/NGUIManager.h"
#include "ui/TempMessage.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"
#include "world/ZoneFlight.h"

#include <iostream>

namespace
{
/// A stage of the game that playUntil() can reach.
struct Stage
{
    // The key that playUntil() looks up. It also appears in the progress output and in
    // stageNames().
    const char* name;
    // Tested before play() in each frame, so a stage that is already reached gets no input. It
    // must cope with windows and objects that do not exist yet.
    bool (*reached)();
    // Must be repeatable, because it runs again in each frame until reached() is true.
    void (*play)();          // simulated input, called in each frame
    // Runs even if the stage is already reached. It suits actions that must not be repeated, such
    // as the zone changes of the last two stages.
    void (*begin)() = [] {}; // called once at the start
};

/// Accepts the license, and signs in as a guest.
void signIn()
{
    // Presses a toggle only while it is off. This function runs in each frame, and a second press
    // would clear the agreement again.
    for (const char* agreement : {"Login.m_EndUserLicense.m_License0", "Login.m_EndUserLicense.m_License1"})
        if (const auto toggle = Pilot::find(agreement); toggle && !toggle->get<Toggle>()->value())
            Pilot::tryPress(agreement);
    Pilot::tryPress("Login.m_Login.activeObjects3");
}

/// Whether the lobby shows the selected server, and accepts input.
bool hasServer()
{
    // The label alone is not enough: a loading panel or an open dialog also means that the lobby
    // is not ready for the press that the next stage makes.
    const auto server = Pilot::find("Lobby.labelServer");
    return server && !server->get<Label>()->text().empty() && !Pilot::find("Lobby.panelLoading") &&
           !Pilot::find("MessagePopup") && !Pilot::find("PhoneDialog");
}

// Returns null while there is no window manager, so that hasCharacter() can be polled at any time.
Ref<CharacterSelect> characters()
{
    const auto windows = NGUIManager::Get();
    return windows ? windows->GetUI<CharacterSelect>(NGType::CharacterSelect, false) : nullptr;
}

/// Whether a character is selected and its figure is loaded.
bool hasCharacter()
{
    // The state can already be Select while the figure still loads, so the test also needs the
    // loading flag to be off and the start button, which the "login" stage presses, to be active.
    const auto window = characters();
    return window && window->currentState() == CharacterSelect::_State::Select && !window->_bLoadPlayer &&
           Pilot::find("InterCharacterSelect.viewselectchar.btnStart");
}

// Ends with a dot, so that the name of a part can be appended directly to form a path for find().
const std::string creation = "InterCharacterSelect.viewcreatechar.";

/// Enters the character selection, and creates a character if there is none.
void chooseCharacter()
{
    // Each press does nothing until its object is on the screen, so repeated calls move from the
    // lobby through the faction choice to the name field.
    Pilot::tryPress("Lobby.btnEnter");
    Pilot::tryPress(creation + "goSelectFaction.order");
    const auto name = Pilot::find(creation + "inputnick");
    // An empty field means that no name was entered yet. Once it is filled, later frames skip this
    // step. The account number makes the name differ between accounts: account 42 gets "Lin42".
    if (name && name->get<Input>()->text().empty())
        Pilot::nameCharacter("Lin" + std::to_string(GameData::Inst()->mainAccount));
}

// The scene name alone does not prove arrival: loading must also be done and the loading window
// gone.
bool isIn(const char* zone)
{
    return Scenes::active()->name == zone && SceneChanger::Inst()->loadingDone &&
           !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
}

// The order matters: playUntil() plays from the first entry up to the wanted one, and each stage
// relies on the state that the previous one left. "return" needs the zone change of "forest", for
// example, since both "zone" and "return" test for the same scene.
const Stage stages[] = {
    {"boot", [] { return Scenes::active()->name == "Login"; },
     [] {
         Pilot::tryPress("Intro.m_IntroMovie.btnClose");
         // Confirms the dialog only if it shows this particular message. Other dialogs stay open.
         if (Pilot::find("PhoneDialog") &&
             Pilot::text("PhoneDialog.labelMessage") == Localization::text("UnencryptedHost"))
             Pilot::tryPress("PhoneDialog.button0");
     }},
    {"sign-in", [] { return Scenes::active()->name == "Patch"; }, signIn},
    {"patch", [] { return NGUIManager::Get() && NGUIManager::Get()->IsLoadedActive(NGType::Lobby); },
     [] {
         Pilot::tryPress("Patch.btnDownload");
         Pilot::tryPress("Patch.btnEnter");
     }},
    {"lobby", hasServer, [] {}},
    {"character", hasCharacter, chooseCharacter},
    {"login", [] { return static_cast<bool>(GameData::Inst()->_UserData); },
     [] { Pilot::tryPress("InterCharacterSelect.viewselectchar.btnStart"); }},
    {"loading", [] { return NGUIManager::instance()->IsLoadedActive(NGType::Loading); }, [] {}},
    {"scene", [] { return static_cast<bool>(Scenes::find("InGame")); }, [] {}},
    {"join", [] { return SceneChanger::Inst()->loadingDone; }, [] {}},
    {"zone", [] { return isIn("WillowFord") && SceneChanger::Inst()->allDoneAfterLoading; }, Pilot::closeGreeting},
    {"forest", [] { return isIn("BambooForest"); }, [] {}, [] { Pilot::goTo(102); }},
    {"return", [] { return isIn("WillowFord"); }, [] {}, [] { Pilot::goTo(101); }},
};

// Lists the non-empty labels of the panels, one per indented line, for error messages. Returns a
// placeholder line if there are none, so that a report never ends in nothing.
std::string textsOnScreen()
{
    std::string texts;
    for (const auto& panel : Panel::all())
        for (const Widget* widget : panel->widgets())
            if (const auto* label = dynamic_cast<const Label*>(widget); label && !label->text().empty())
                texts += "  " + printable(label->text()) + '\n';
    return texts.empty() ? "  no text\n" : texts;
}

/// Repeats an action on an object until the action succeeds. On a timeout, throws std::runtime_error with the last problem.
void insist(const std::string& name, const std::function<void(const Ref<GameObject>&)>& action)
{
    // Declared outside the loop to keep the reason of the latest attempt for the exception below.
    std::string problem;
    const bool done = Pilot::until([&] {
        const auto object = Pilot::find(name);
        problem = "There is no " + name + " on the screen.";
        if (!object) return false;
        try {
            action(object);
            return true;
        } catch (const std::logic_error& error) {
            // Only std::logic_error means "try again in the next frame". Other exceptions, such as
            // the std::runtime_error of a nested insist(), end the wait at once.
            problem = error.what();
            return false;
        }
    });
    // Also reached if the game quits during the wait, because until() then returns false too.
    if (!done) throw std::runtime_error(problem + " It shows:\n" + textsOnScreen());
}

/// Opens a window with sample data, if it needs some.
void openWithSample(const Ref<NGUIBehaviour>& window)
{
    // Windows that need arguments are opened through their own functions instead of the plain
    // OnOpen() of the last branch.
    if (const auto price = window.as<InterPriceMessage>())
        price->OnOpen(2, 300, TableHelper::GetString(96));
    else if (const auto exit = window.as<InterExitMessage>())
        exit->SetMessage(Localization::text("ExitMsg"), {});
    else if (const auto banner = window.as<InterWebBanner>())
        banner->Setup({});
    else if (const auto bar = window.as<InterProgressBar>())
        bar->SetMessage(TableHelper::GetString(424), 10, true, {}, {});
    else if (window.as<InterWebView>())
        InterWebView::OpenUrl("https://example.com/", Localization::text("Notifications"));
    else if (const auto toast = window.as<InterMessage>())
        toast->SetMessage(TableHelper::GetString(578), 10, true);
    else if (window.as<InterToolTip>())
        InterToolTip::ShowItem(1102);
    else if (const auto offer = window.as<InterEventBox>())
        offer->SetEventNPC(1, 0);
    else if (const auto death = window.as<InterRevive>())
        death->OnOpen(InterRevive::Death, "", 0);
    else if (const auto scroll = window.as<InterQuestAZMessage>())
        scroll->SetMessage(TableHelper::GetString(709), "", 10, {});
    else if (window.as<InterQuestResult>()) {
        // Set before OnOpen(), so that the quest is already chosen when the window opens.
        QuestManager::instance()->_currentClearQuestID = 1902;
        window->OnOpen();
    } else if (const auto notices = window.as<InterMessageWhy>())
        for (const uint32_t showType : {5, 4, 4}) notices->SetMessage("", TableHelper::GetString(358), showType);
    else
        window->OnOpen();
    // Not part of the chain above: the messages are added after the window has been opened.
    if (const auto lines = window.as<TempMessage>())
        for (int i = 0; i < 3; ++i) lines->Message(TableHelper::GetString(358));
}
} // namespace

// Runs the game frame by frame until the condition holds. Returns false on a timeout or if the
// game quits. The condition is tested before the time, so it is tested once even with 0 seconds,
// and success in the last frame still counts.
bool Pilot::until(const std::function<bool()>& condition, double seconds)
{
    const double end = Time::real() + seconds;
    while (!Frame::hasQuit()) { // the condition may use objects that no longer exist
        if (condition()) return true;
        if (Time::real() >= end) return false;
        Frame::run();
        // Keeps the pace of the loop: waits here only if the window has not already waited for the
        // screen in this frame.
        if (!Window::hasWaitedForScreen()) Frame::waitForNext();
    }
    return false;
}

Ref<GameObject> Pilot::open(const std::string& templatePath)
{
    auto root = UIRoot::find();
    // Layouts need a parent, so a root is created if the current scene has none.
    if (!root) root = GameObject::create("UIRoot")->add<UIRoot>();
    const auto window = Layouts::make(templatePath, root->object());
    // Adds a panel only if the layout has none above it. textsOnScreen(), for one, reaches widgets
    // through panels.
    if (window && !window->getAbove<Panel>()) window->add<Panel>();
    return window;
}

void Pilot::openWindow(const std::string& name)
{
    bool hasStarted = false;
    NGUIManager::LoadManager([&] { hasStarted = true; });
    // The windows start asynchronously and report through the callback, so frames must run before
    // anything below can use the manager.
    if (!until([&] { return hasStarted; }, 20)) throw std::runtime_error("The windows did not start.");

    // Handled before the lookup, because this panel is opened by its own class and not by the
    // window manager.
    if (name == "Options") return OptionsPanel::Switch();
    const auto type = enumValue<NGType>(name);
    const auto windows = NGUIManager::instance();
    if (type == NGType::MessageBox) { // message boxes are not in the window registry
        MessageBox::Inst();
        MessageBox::Set(Localization::text("ExitMsg"), {}, 0, MessageBox::BS_OKCANCEL);
        return Frame::run();
    }
    if (type == NGType::CharacterSelect) {     // requires its scene
        EntityMgr::instance()->DeleteMyChar(); // the sample character would stand in the same place
        SceneChanger::Inst()->ChangeScene("CHR_Generate");
        if (!until(hasCharacter, 30)) throw std::runtime_error("No character shows. It shows:\n" + textsOnScreen());
        return;
    }
    // An unknown name gives no enum value and is looked up as None. If no window results, the name
    // is reported as invalid.
    const auto window = windows->GetUI(type.value_or(NGType::None), true);
    if (!window) throw std::invalid_argument("There is no window " + name + ".");
    // Must return before the check below, which requires that the Wait window is not active and so
    // could not succeed for this window.
    if (type == NGType::Wait) return InterWait::Show(true);
    openWithSample(window);
    const bool shows = until([&] { return window->IsActive() && !windows->IsLoadedActive(NGType::Wait); });
    if (!shows) throw std::runtime_error(name + " is not ready. It shows:\n" + textsOnScreen());
}

// Accepts "Zone" or "Zone/view", with views counted from 1. Returns false if there is no ground
// for the zone, so the name is not a zone. Throws if the scene fails to load within 60 seconds or
// has no "Flight" object.
bool Pilot::openZone(const std::string& name)
{
    const size_t slash = name.find('/');
    const std::string zone = name.substr(0, slash);
    if (!Ground::ofScene(zone)) return false;
    const int view = slash == name.npos ? 1 : std::atoi(name.c_str() + slash + 1);
    const auto load = Scenes::load(zone);
    const bool isThere = until([&] { return load->done; }, 60) && !load->failed;
    for (const auto& root : isThere ? Scenes::active()->roots() : std::vector<Ref<GameObject>>())
        if (const auto flight = root->find("Flight")) {
            flight->setActive(true);
            // Converts to an index from 0 and clamps at the first view: "Zone/3" gives 2, while
            // "Zone", "Zone/0" and "Zone/x" give 0, since atoi() returns 0 for text that is not a
            // number.
            flight->get<ZoneFlight>()->start(static_cast<size_t>(std::max(view, 1)) - 1);
            return true;
        }
    throw std::runtime_error("No fly-through for " + zone + ".");
}

// Requires that the player's character exists. Does not check for arrival: the stages do so with
// isIn().
void Pilot::goTo(int32_t zone) { EntityMgr::instance()->_MyChar->ChangeZone(zone, {}); }

// Does nothing if the window is not open, so the "zone" stage can call it in each frame.
void Pilot::closeGreeting()
{
    const auto windows = NGUIManager::instance();
    if (windows->IsLoadedActive(NGType::Attend)) windows->GetUI(NGType::Attend, false)->OnClose(false);
}

void Pilot::finishLoading()
{
    // Wait for several frames, because loaded data can request more, for example list items with pictures.
    int quietFrames = 0;
    until([&] {
        // One loading frame resets the count: after 5 quiet frames and a new request, 6 more quiet
        // frames are needed. The result of until() is ignored, so a timeout ends the wait without
        // an error.
        quietFrames = ResourceManager::instance()->IsLoading() ? 0 : quietFrames + 1;
        return quietFrames > 5;
    });
}

// Resolves a path one part at a time: "A.b.c" finds the object A in the scenes, then b in A, then
// c in b. Returns null if a part is missing or the last object is inactive.
Ref<GameObject> Pilot::find(const std::string& name)
{
    size_t dot = name.find('.');
    Ref<GameObject> at = Scenes::findObject(name.substr(0, dot));
    while (at && dot != name.npos) {
        const size_t next = name.find('.', dot + 1);
        // For the last part, `next` is npos and the length becomes huge, which substr() cuts at
        // the end of the name.
        at = Layouts::part(at, name.substr(dot + 1, next - dot - 1));
        dot = next;
    }
    return at && at->isActive() ? at : nullptr;
}

void Pilot::press(const std::string& name)
{
    insist(name, [&](const Ref<GameObject>& object) {
        // An object without a touch area is tapped anyway. An area that takes no clicks yet causes
        // a retry in the next frame.
        const auto area = object->get<TouchArea>();
        if (area && !area->takesClicks())
            throw std::logic_error(name + " is still waiting for the reply to the last press.");
        Finger().tap(object);
    });
}

// Unlike press(), does not wait and does not check whether the area takes clicks. True means that
// the object was found and the tap did not throw.
bool Pilot::tryPress(const std::string& name)
{
    try {
        const auto object = find(name);
        if (object) Finger().tap(object);
        return static_cast<bool>(object);
    } catch (const std::logic_error&) { // still covered
        return false;
    }
}

void Pilot::type(const std::string& name, const std::string& text)
{
    // The press comes first to focus the field, because Finger::type() is not told where the text
    // goes.
    press(name);
    Finger::type(text);
}

void Pilot::nameCharacter(const std::string& name)
{
    // Sets the text directly instead of typing it. The two presses then confirm the name and the
    // popup that follows, each waiting for its button to appear.
    insist(creation + "inputnick", [&](const Ref<GameObject>& field) { field->get<Input>()->setText(name); });
    press(creation + "btn_ok");
    press("MessagePopup.buttonDatas1.button");
}

std::string Pilot::text(const std::string& name)
{
    std::string text;
    insist(name, [&](const Ref<GameObject>& object) {
        const auto label = object->getBelow<Label>();
        // Thrown as a logic error so that insist() tries again, in case the label appears later. A
        // label with empty text counts as success.
        if (!label) throw std::logic_error(name + " has no text.");
        text = label->text();
    });
    return text;
}

bool Pilot::playUntil(const std::string& wanted, double seconds)
{
    const auto last = std::ranges::find(stages, wanted, &Stage::name);
    if (last == std::end(stages))
        throw std::invalid_argument("There is no stage " + wanted + ". There are:" + stageNames() + ".");

    // Each call starts at the first stage, which requires the login scene, even if an earlier call
    // has already reached a later stage.
    for (auto stage = std::begin(stages); stage <= last; ++stage) {
        const double start = Time::real();
        stage->begin();
        const bool reached = until(
            [&] {
                if (stage->reached()) return true;
                stage->play();
                // until() adds the current time to this value, so all stages share one deadline on
                // the clock of Time::real(). With `seconds` = 120, a stage that starts at 45 gets
                // 75 seconds.
                return false;
            },
            seconds - start);
        // Checked before the report, because the game's objects may be gone after it quits.
        if (Frame::hasQuit()) return false;
        if (!reached) {
            std::cerr << stage->name << ": not reached after " << Time::real() - start << " s. In the scene \""
                      << Scenes::active()->name << "\" shows:\n"
                      << textsOnScreen();
            return false;
        }
        std::cout << stage->name << ' ' << Time::real() - start << " s" << std::endl;
    }
    return true;
}

std::string Pilot::stageNames()
{
    std::string names;
    for (const Stage& stage : stages) names += std::string(" ") + stage.name;
    return names;
}
