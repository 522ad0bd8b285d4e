/*
 * Creates windows from templates, keeps one record per window type, and unloads the windows again.
 * instance() makes the root object and loads the start windows; LoadGameUI() adds those of the
 * game field. Both the immediate and the asynchronous way of loading end in Make(), which sets the
 * flags, moves the panel depths and connects the badges. The load type in the record decides how
 * long a window lives: UIGameExit() keeps Start and Badge windows and unloads the others, and
 * RemoveGameUI() also unloads those, except for windows that are needed everywhere. A timer
 * unloads windows whose destroyTime has passed.
 */
#include "ui/NGUIManager.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "device/NativeManager.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/UIRoot.h"
#include "engine/UserActivation.h"
#include "engine/Utf8.h"
#include "features/quests/InterQuestAZMessage.h"
#include "features/quests/InterTutorial.h"
#include "player/CharacterScope.h"
#include "ui/AtlasLink.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "ui/InterProgressBar.h"
#include "ui/UICommon.h"
#include "ui/UITitlebar.h"
#include "ui/WindowList.h"

using LoadType = NGUIManager::NGUIData::LoadType;

namespace
{
constexpr const char* rootTemplate = "UI/ScriptPrefab/UIRoot.prefab";
TEMPLATE(rootTemplate, NGUIManager)
constexpr float sweepSeconds = 60;
// Loaded once by LoadStart() and spared by RemoveGameUI(), since LoadGameUI() does not load them
// again.
constexpr std::array startWindows{NGType::Loading, NGType::WebBanner, NGType::WebView,
                                  NGType::Message, NGType::ToolTip,   NGType::Tutorial};
} // namespace

NGUIManager::NGUIManager() : charactersLeft(CharacterScope::left())
{
    // find() returns pointers to these records, and callbacks keep them until a template arrives.
    // The list must therefore not change after this loop.
    for (const WindowKind& kind : windowList()) {
        NGUIData& data = dicNGUI.emplace_back();
        data.ngType = kind.ngType;
        data.fileName = "UI/ScriptPrefab/" + std::string(kind.file) + ".prefab";
    }
}

void NGUIManager::buildParts(LayoutBuilder&)
{
    object()->add<UIRoot>();
    // Parent of all windows that Make() creates.
    managerCamera = GameObject::create("managerCamera", object());
    transHide = GameObject::createInactive("transHide", object());
}

void NGUIManager::Initializations()
{
    // A copy made at run time may still have the depths of its template. This moves them into the
    // range of the window that contains the copy.
    Layouts::onCopy.add(this, [this](const Ref<GameObject>& copy) { Adapt(copy, UICommon::GetNGTypeParent(copy)); });
}

void NGUIManager::enabled() { CallEvery(sweepSeconds, sweepSeconds, {this, &NGUIManager::invokeRemoveNGUI}); }
void NGUIManager::disabled() { CancelCall({this, &NGUIManager::invokeRemoveNGUI}); }

NGUIManager::NGUIData* NGUIManager::find(NGType ngType)
{
    // Null for a type that windowList() lacks. Calls with fixed types use the result without a
    // check, so these types must stay in the list.
    const auto found = std::ranges::find(dicNGUI, ngType, &NGUIData::ngType);
    return found == dicNGUI.end() ? nullptr : &*found;
}

// ---- Start

Ref<NGUIManager> NGUIManager::instance()
{
    // While the program quits, this returns null instead of creating a new user interface, so
    // callers must expect null.
    if (Get() || Frame::hasQuit()) return Get();
    const auto root = ResourceManager::instance()->Load<ObjectTemplate>(rootTemplate);
    if (!root) {
        Log::error(StringMng::Format("The user interface needs {0}.", rootTemplate));
        return nullptr;
    }
    const auto object = root->make();
    object->keepAcrossScenes();
    // The template contains the NGUIManager itself, so Get() is valid as soon as the object is
    // made.
    Get()->LoadStartUI();
    return Get();
}

void NGUIManager::LoadManager(Action finish)
{
    // Waits for bLoaded, so `finish` runs only when the start windows are there. Without a root
    // object there is nothing to wait for or to draw with, so a native dialog reports the error
    // and quits.
    if (const auto windows = instance())
        windows->startTask(UICommon::WaitTrue({windows, [windows] { return windows->bLoaded; }}, std::move(finish)));
    else
        NativeManager::showDialog(Localization::text("Error"), Localization::text("DataMismatchError"),
                                  Localization::text("Exit"), "", false,
                                  [](const std::string&) { NativeManager::Quit(); });
}

void NGUIManager::LoadStartUI(Action finish) { startTask(LoadStart(std::move(finish))); }

Task NGUIManager::LoadStart(Action finish)
{
    // Makes LoadManager() wait again if the start is repeated. The wait for the texts below ends
    // after ten seconds at most, and then the windows are created without them.
    bLoaded = false;
    co_await NextFrame();
    // Windows read their texts when they are created.
    for (int waits = 0; waits < 10 && !Localization::has("tb_mobile_string_szText1"); ++waits) co_await Seconds(1);

    BadgeManager::instance();
    atlasLink = object()->add<AtlasLink>();
    for (NGType ngType : startWindows)
        Guard("a window of the start", [&] { find(ngType)->Load(LoadType::Start, false); });
    co_await NextFrame();
    Guard("the start of the windows", [&] { finish(); });
    // Set after finish(), so that whoever waits in LoadManager() continues only when it has run.
    bLoaded = true;
}

// ---- Loading

void NGUIManager::NGUIData::Load(LoadType type, bool bActive)
{
    // Set even if the window exists, because the latest request decides its lifetime. A window
    // first loaded as RealTime and then requested as Start, for example, survives UIGameExit().
    loadType = type;
    if (IsLoaded()) return;
    const auto windows = NGUIManager::instance();
    if (const auto asset = ResourceManager::instance()->Load<ObjectTemplate>(fileName))
        windows->Make(*this, *asset, bActive);
}

void NGUIManager::NGUIData::LoadAsync(LoadType type, Callback<void(bool)> actionDone)
{
    loadType = type;
    // The callback gets false if the window was there before, but also if loading fails. Callers
    // that need the window have to check IsLoaded() themselves.
    if (IsLoaded()) return actionDone(false);
    waiting.push_back(std::move(actionDone));
    // Only the first request starts loading. Later ones wait in the list for the same template.
    if (waiting.size() > 1) return;
    const auto windows = NGUIManager::instance();
    auto arrived = [this, windows](const Held<ObjectTemplate>& asset) {
        // Load() may have created the window in the meantime; a second one would replace it in the
        // record.
        if (asset && !IsLoaded()) windows->Make(*this, *asset, false);
        // Empties the list before the calls. A callback that requests the window again, or a new
        // request after a failure, then starts from an empty list and loads again.
        for (const auto& done : std::exchange(waiting, {})) Guard("the loading of a window", [&] { done(IsLoaded()); });
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(fileName, {windows, arrived});
}

void NGUIManager::Make(NGUIData& data, const ObjectTemplate& asset, bool active)
{
    // Created active, so that the created hooks of all parts run. The started hooks run when the window opens.
    const auto go = asset.make(managerCamera);
    go->setActive(active);
    UpdateNGUIBehaviour(data, go);
}

void NGUIManager::Register(NGUIData& data, const Ref<NGUIBehaviour>& window)
{
    // Always found, because the records are made from windowList() in the constructor.
    const auto& kind = std::ranges::find(windowList(), data.ngType, &WindowKind::ngType)->behaviour;
    window->ngType = data.ngType;
    window->bCloseable = kind.bCloseable;
    window->bFullMode = kind.bFullMode;
    window->bUnfocusClose = kind.bUnfocusClose;
    window->bCameraHide = kind.bCameraHide;
    data.ngui = window;
}

/// Registers a new window.
void NGUIManager::UpdateNGUIBehaviour(NGUIData& data, const Ref<GameObject>& go)
{
    // Without an NGUIBehaviour, data.ngui stays null and the window counts as not loaded, but its
    // object still exists.
    if (const auto window = go->getBelow<NGUIBehaviour>(true))
        Register(data, window);
    else
        Log::error("Error UpdateNGUIBehaviour " + enumName(data.ngType));

    // Extends touch areas of the design's width to cover any screen.
    if (const auto area = go->get<TouchArea>(); area && area->rect().width() >= 1280) {
        // An area of 1280 × 720 around (0, 0) becomes a square from -1000 to 1000 in both
        // directions.
        const Vec2 centre = area->rect().centre();
        area->setRect({centre.x - 1000, centre.y - 1000, centre.x + 1000, centre.y + 1000});
    }
    // Blocks touches on the world behind a full-screen window.
    if (data.ngui && data.ngui->bFullMode && !go->get<TouchArea>() && go->getBelow<Widget>(true))
        TouchArea::on(go)->setRect({-5000, -5000, 5000, 5000});
    // Added before Adapt(), so that a new panel also gets a depth in the range of this window.
    go->getOrAdd<Panel>();
    Adapt(go, data.ngType);
    BadgeManager::instance()->SetBadgePath(go);
    // Adds badges to data.ngui, and so has to follow Register().
    SetBadgeTab(go, data);
    InterTutorial::SetTutorialTrigger(go);
}

/// Moves panel depths and toggle groups below 1000 into the range of the window type `ngType`.
void NGUIManager::Adapt(const Ref<GameObject>& go, NGType ngType)
{
    constexpr int32_t band = 1000;
    // For a type with the number 5, depth 20 becomes 5020. Depths from 1000 upwards are left
    // alone, so adapting this panel again does not move it twice.
    for (const auto& panel : go->getAllBelow<Panel>(true))
        if (panel->depth() < band) panel->setDepth(+ngType * band + panel->depth());
    // Keeps toggles in different windows apart if their layouts use the same group number. Group 0
    // stays 0.
    for (const auto& toggle : go->getAllBelow<Toggle>(true))
        if (toggle->group != 0 && toggle->group < band) toggle->group += +ngType * band;
}

// ---- Lookup

Ref<NGUIBehaviour> NGUIManager::GetUI(NGType ngType, bool bLoad)
{
    NGUIData* const data = find(ngType);
    if (!data) return nullptr;
    // With `bLoad`, a known type gives a window or an exception. Null is still possible for an
    // unknown type, or without `bLoad`.
    if (bLoad && !data->IsLoaded()) {
        data->Load(LoadType::RealTime, false);
        if (!data->IsLoaded()) throw std::invalid_argument(data->fileName);
    }
    return data->ngui;
}

void NGUIManager::LoadUIAsync(NGType ngType, Callback<void(const Ref<NGUIBehaviour>&)> actionDone)
{
    NGUIData* const data = find(ngType);
    if (!data) return;
    // A loaded window is passed on at once, before this method returns. For an unknown type or a
    // failed load, actionDone is not called at all.
    if (data->IsLoaded()) return actionDone(data->ngui);
    // actionDone may run much later than the request, so the user activation of that moment is
    // stored and applied again around the call.
    data->LoadAsync(LoadType::RealTime, [data, actionDone, isAsked = UserActivation::now()](bool) {
        const UserActivation activation(isAsked);
        if (data->IsLoaded()) actionDone(data->ngui);
    });
}

void NGUIManager::LoadPieceAsync(const Ref<GameObject>& parent, const std::string& fileName,
                                 Callback<void(const Ref<GameObject>&)> actionLoaded)
{
    auto arrived = [this, parent, actionLoaded](const Held<ObjectTemplate>& asset) {
        if (!asset) return;
        const auto piece = asset->make(parent);
        const bool wasOn = parent->isOn();
        // Keeps parent and piece off while depths, tutorial triggers and actionLoaded prepare the
        // piece.
        parent->setActive(false);
        piece->setActive(false);
        Adapt(piece, UICommon::GetNGTypeParent(piece));
        InterTutorial::SetTutorialTrigger(piece);
        actionLoaded(piece);
        // A window that was off stays off, and so does its piece. A parent that is not a window is
        // turned on in any case, but the piece only if the parent was on before.
        parent->setActive(wasOn ||
                          !parent->get<NGUIBehaviour>()); // the player may have closed the window while it was loading
        piece->setActive(wasOn);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(fileName, {parent, arrived});
}

Task NGUIManager::LoadAsync(std::vector<NGType> listType, float waitSeconds, Action actionDone)
{
    co_await NextFrame();
    for (const NGType ngType : listType) {
        // Shared with the callback, which may come after this task has been stopped. The flag is
        // also cleared when loading fails, so a missing template does not hold up the rest of the
        // list.
        auto hold = std::make_shared<bool>(true);
        if (NGUIData* const data = find(ngType))
            data->LoadAsync(LoadType::Async, [hold](bool) { *hold = false; });
        else
            *hold = false;
        while (*hold) co_await Seconds(waitSeconds);
    }
    actionDone();
}

bool NGUIManager::IsLoaded(NGType ngType) const
{
    const NGUIData* const data = find(ngType);
    return data && data->IsLoaded();
}

bool NGUIManager::IsLoadedActive(NGType ngType) const { return IsLoaded(ngType) && find(ngType)->ngui->IsActive(); }
// An open window that is hidden by a full-screen one is opened but not active.
bool NGUIManager::IsLoadedOpened(NGType ngType) const { return IsLoaded(ngType) && find(ngType)->ngui->IsOpened(); }

bool NGUIManager::IsShowWindow() const
{
    return std::ranges::any_of(dicNGUI, [](const NGUIData& data) {
        return data.ngui && data.ngui->bCloseable && data.ngui->object()->isOn();
    });
}

bool NGUIManager::IsFullMode() const
{
    // Asks for open, not visible, windows, so a page hidden by another one still counts.
    return std::ranges::any_of(dicNGUI, [](const NGUIData& data) {
        if (!data.ngui || !data.ngui->IsOpened()) return false;
        // Also smaller windows that are used like pages: the chat, for example, would close while the player types.
        return data.ngui->bFullMode || data.ngui->bUnfocusClose || data.ngType == NGType::Attend;
    });
}

// ---- Windows of the lobby and the game field

void NGUIManager::NGUIInstant(NGType ngType)
{
    // Only one window of this kind exists at a time. The previous one goes first, so a repeated
    // request for the same type creates a new window.
    if (NGUIData* const last = find(lastInstantUI); last && last->IsLoaded()) {
        UICommon::HideDestroy(last->ngui->object());
        last->ngui = nullptr;
        last->loadType = LoadType::None;
        // Has to follow the reset of `ngui`, which would otherwise still hold on to the old
        // window.
        ResourceManager::instance()->GarbageCollection();
    }
    NGUIData* const data = find(ngType);
    if (!data) return;
    data->Load(LoadType::RealTime, true);
    lastInstantUI = ngType;
}

void NGUIManager::RemoveGameUI()
{
    for (NGUIData& data : dicNGUI) {
        const bool isOfField = data.loadType == LoadType::Start || data.loadType == LoadType::Badge;
        // The start windows also have the load type Start, so they must be excluded by name. Wait
        // is loaded with the field but kept as well.
        const bool isOfAll = std::ranges::count(startWindows, data.ngType) > 0 || data.ngType == NGType::Wait;
        if (data.IsLoaded() && isOfField && !isOfAll) RemoveNGUI(data);
    }
}

void NGUIManager::LoadGameUI()
{
    using enum NGType;
    // Stores the new count and compares the old one with it. If 2 was stored and the count is now
    // 3, a character has been left since, and its windows are replaced. On the next call both are
    // 3 and the windows stay.
    if (std::exchange(charactersLeft, CharacterScope::left()) != CharacterScope::left()) RemoveGameUI();
    if (atlasLink) atlasLink->RemoveNGUI(CharacterSelect);
    // Loads the most important windows at once, the others in the background.
    for (NGType ngType : {MainStatus, MainMenu, MiniMap, QuickQuest, MainJoystick, MainQuickSlot, ChattingMini, Target})
        find(ngType)->Load(LoadType::Start, false);
    for (NGType ngType : {Combo, ItemAcquire, ItemPower, Buff, MainSubMenu}) find(ngType)->LoadAsync(LoadType::Start);
    find(BetterItem)->Load(LoadType::Start, false);
    find(TempMessage)->Load(LoadType::Start, true);
    find(Distance)->LoadAsync(LoadType::Start);
    find(AreaName)->Load(LoadType::Start, false);
    find(Wait)->LoadAsync(LoadType::Start);
    LoadBadgeUI();
}

/// Main windows of the game field (HUD).
static constexpr std::array fieldWindows{NGType::MainStatus,   NGType::MainMenu,     NGType::MiniMap,
                                         NGType::QuickQuest,   NGType::MainJoystick, NGType::MainQuickSlot,
                                         NGType::ChattingMini, NGType::Target,       NGType::Combo,
                                         NGType::ItemAcquire,  NGType::Buff};

void NGUIManager::ShowInGameUI(bool bShow)
{
    // Windows that are still loading are skipped, not loaded here.
    for (NGType ngType : fieldWindows)
        if (const auto window = GetUI(ngType, false))
            Guard("a window of the field", [&] { bShow ? window->OnOpen() : window->OnClose(false); });
}

void NGUIManager::UIGameExit(bool bExit)
{
    // With false, only brings back the windows that an earlier exit has parked.
    if (!bExit) return UnparkAll();

    InterProgressBar::Forget(); // closing these would run their pending actions
    InterQuestAZMessage::Forget();
    // Stops the tasks before the loop below, so that none of them continues with a window that has
    // been unloaded.
    for (const auto& component : object()->getAll<Component>()) component->stopTasks();

    stackHideUIData.clear();
    for (NGUIData& data : dicNGUI) {
        if (!data.IsLoaded()) continue;
        Guard("a window that closes", [&] {
            if (data.ngui->IsOpened()) data.ngui->OnClose(false);
        });
        // Start windows stay loaded and are reset for the next character. Badge windows stay as
        // they are, and all others are unloaded.
        if (data.loadType == LoadType::Start)
            Guard("ClearUI", [&] { data.ngui->ClearUI(); });
        else if (data.loadType != LoadType::Badge)
            RemoveNGUI(data);
    }
    for (NGType ngType : fieldWindows) // hidden until the next zone
        if (const auto window = GetUI(ngType, false)) Park(window);
    CharacterScope::leave(); // last, because closing windows saves what the player has seen
}

// ---- Unloading

void NGUIManager::NGUIData::RemoveNGUI()
{
    Guard("DestroyReady", [&] { ngui->DestroyReady(); });
    UICommon::HideDestroy(ngui->object());
    // From here on the record counts as not loaded, so the next request creates a new window.
    ngui = nullptr;
    loadType = LoadType::None;
}

void NGUIManager::RemoveNGUI(NGUIData& nguiData)
{
    // Needs the object of the window, so it must come before the record is cleared. The record
    // must be loaded.
    BadgeManager::instance()->RemoveBadgePath(nguiData.ngui->object());
    if (atlasLink) atlasLink->RemoveNGUI(nguiData.ngType);
    nguiData.RemoveNGUI();
}

void NGUIManager::RemoveMarked(double until)
{
    // 0 means no mark. With a mark of 160, a sweep at 120 keeps the window and one at 180 unloads
    // it.
    for (NGUIData& data : dicNGUI)
        if (data.IsLoaded() && data.ngui->destroyTime != 0 && data.ngui->destroyTime < until) RemoveNGUI(data);
}

// Infinity is later than any mark, so all marked windows go at once, however much time they have
// left.
void NGUIManager::RemoveNGUI() { RemoveMarked(std::numeric_limits<double>::infinity()); }
void NGUIManager::invokeRemoveNGUI() { RemoveMarked(Time::game()); }

// ---- Badges

void NGUIManager::LoadBadgeUI()
{
    for (NGType ngType : {NGType::Attend, NGType::Activity}) find(ngType)->Load(LoadType::Start, false);
    // Covers the windows created so far. Badges that were registered before do no harm, because
    // AddBadgeItem() ignores duplicates.
    SetBadgePath(managerCamera);
}

/// Registers the badges on `go` and its descendants with the windows that they lead to, and loads these windows if necessary.
/// Skips windows with a registered check, which need not be loaded to detect news.
void NGUIManager::SetBadgePath(const Ref<GameObject>& go)
{
    for (const auto& badge : go->getAllBelow<BadgeItem>(true)) {
        if (badge->badgeType != BadgeItem::BadgeType::Path) continue;
        const std::string path = UICommon::GetPath(badge->object(), object());
        for (const std::string& name : badge->listPath) {
            // The path holds names of NGType. An unknown name becomes None, and is reported below.
            NGUIData* const data = find(enumValue<NGType>(name).value_or(NGType::None));
            if (!data) {
                Log::error("Badge error " + path);
            } else if (!BadgeManager::IsExists(data->ngType)) {
                if (!data->IsLoaded()) {
                    // The type Badge keeps the window through UIGameExit(), so that its badges go
                    // on working, but not through RemoveGameUI().
                    data->Load(LoadType::Badge, false);
                    Log::information("Badge Load " + path);
                }
                if (data->IsLoaded()) data->ngui->AddBadgeItem(badge);
            }
        }
    }
}

void NGUIManager::SetBadgeTab(const Ref<GameObject>& go, NGUIData& parent)
{
    for (const auto& badge : go->getAllBelow<BadgeItem>(true)) {
        if (!badge->isTab() || badge->listPath.empty()) continue;
        // A tab badge lists the windows it belongs to. In a Mail window, a badge that lists only
        // Shop is removed, while one that also lists Mail is added to the window. Badges with an
        // empty list are left alone.
        if (std::ranges::find(badge->listPath, enumName(parent.ngType)) == badge->listPath.end()) {
            badge->object()->setActive(false);
            badge->destroy();
        } else if (parent.IsLoaded()) {
            parent.ngui->AddBadgeItem(badge);
        }
    }
}

// ---- Notifications for all windows

template <class F> void NGUIManager::Tell(const char* news, F tell) const
{
    // Reaches all loaded windows, including closed and hidden ones, so overrides must not assume
    // that they are visible.
    for (const NGUIData& data : dicNGUI)
        if (data.IsLoaded()) Guard(news, [&] { tell(*data.ngui); });
}

void NGUIManager::UpdateLanguage()
{
    Tell("UpdateLanguage", [](NGUIBehaviour& window) { window.UpdateLanguage(); });
}

void NGUIManager::Rejoined()
{
    Tell("Rejoined", [](NGUIBehaviour& window) { window.Rejoined(); });
    // Title bars are not reached through the records, so they need their own update.
    UpdateRubyGold();
}

void NGUIManager::UpdateMyCreaturePC(const Held<_CREATURE_PC>& own)
{
    Tell("UpdateMyCreaturePC", [&](NGUIBehaviour& window) { window.UpdateMyCreaturePC(own); });
}

void NGUIManager::UpdateMyAbilities()
{
    Tell("UpdateMyAbilities", [](NGUIBehaviour& window) { window.UpdateMyAbilities(); });
}

void NGUIManager::UpdateRubyGold()
{
    // Also finds title bars in closed windows, and tells each one whether its own object is
    // active.
    for (const auto& titlebar : object()->getAllBelow<UITitlebar>(true))
        Guard("a title bar", [&] { titlebar->UpdateData(titlebar->object()->isActive()); });
}

void NGUIManager::LogCache(const Callback<void(const NGUIData&, const Held<CacheFileEntry>&)>& action) const
{
    // The key is the lower-case path below "Datas/": "UI/ScriptPrefab/UIRoot.prefab" would become
    // "datas/ui/scriptprefab/uiroot.prefab".
    for (const NGUIData& data : dicNGUI)
        if (action && data.IsLoaded())
            action(data, ResourceManager::instance()->GetFileEntry(lowerCase("Datas/" + data.fileName)));
}

void open(NGType window)
{
    // Loads the window first if necessary, which blocks until it is there and throws if its
    // template cannot be loaded.
    if (const auto ui = NGUIManager::instance()->GetUI(window, true)) ui->OnOpen();
}
