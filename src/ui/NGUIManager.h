#pragma once

#include "core/MonoSingleton.h"
#include "ui/NGUIBehaviour.h"

#include <map>
#include <string>
#include <vector>

class AtlasLink;
class CacheFileEntry;
class ObjectTemplate;
class Widget;
struct _CREATURE_PC;

/// Window registry: loads, finds, shows and hides windows. Look up a window each time instead of storing a pointer, because it
/// may be unloaded:
///
///     NGUIManager::instance()->GetUI(NGType::Friend, true)->OnOpen();
///     if (const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false)) book->InitUpgrade();
///
/// Tasks that have to outlive their window can run on the registry. Code that may run before the registry exists, or at
/// shutdown, uses Get(), which can return null.
class NGUIManager : public MonoSingleton<NGUIManager>
{
public:
    using NGType = ::NGType;

    /// State of a window type.
    struct NGUIData
    {
        MEMBER_ENUM(LoadType, int32_t, None, Start, Async, Badge, RealTime)

        NGType ngType = NGType::None;
        std::string fileName; // path of its template
        Ref<NGUIBehaviour> ngui;
        LoadType loadType = LoadType::None; // Start: stays loaded when the player leaves the game

        bool IsLoaded() const { return static_cast<bool>(ngui); }
        /// Loads the window synchronously, unless it is loaded.
        void Load(LoadType type, bool bActive);
        /// Loads the window in the background. `actionDone` gets false if the window was loaded before, or loading fails.
        void LoadAsync(LoadType type, Callback<void(bool)> actionDone = {});
        void RemoveNGUI();

    private:
        std::vector<Callback<void(bool)>> waiting; // callbacks of the pending load
    };
    /// Entries for the window types of windowList(), in its order.
    std::vector<NGUIData> dicNGUI;

    /// Returns the registry, and creates it with the UI root if necessary. Null if it cannot be created.
    static Ref<NGUIManager> instance();
    /// Creates the registry if necessary, and runs `finish` once the first windows are loaded. If the registry cannot be
    /// created, shows an error and then quits.
    static void LoadManager(Action finish = {});
    void LoadStartUI(Action finish = {});
    bool bLoaded = false; // the permanent windows are loaded

    // ---- Windows
    /// Returns a window. Null for an unknown type, or if it is not loaded and `bLoad` is false. Throws std::invalid_argument if
    /// loading fails.
    Ref<NGUIBehaviour> GetUI(NGType ngType, bool bLoad);
    /// Returns a window of the class T. Throws std::bad_cast if the window has another class.
    template <std::derived_from<NGUIBehaviour> T> Ref<T> GetUI(NGType ngType, bool bLoad)
    {
        return as<T>(GetUI(ngType, bLoad));
    }
    /// Loads a window if necessary, then calls `actionDone` with it. If loading fails, `actionDone` is not called.
    template <std::derived_from<NGUIBehaviour> T>
    void GetUIAsync(NGType ngType, Callback<void(const Ref<T>&)> actionDone);

    /// Loads a part of a window in the background, as a child of `parent`, and calls `actionLoaded` with it.
    template <class T>
    void LoadAsync(const Ref<GameObject>& parent, const std::string& fileName,
                   Callback<void(const Ref<T>&)> actionLoaded);
    /// Loads windows in the background, one after the other.
    Task LoadAsync(std::vector<NGType> listType, float waitSeconds, Action actionDone = {});

    bool IsLoaded(NGType ngType) const;
    bool IsLoadedActive(NGType ngType) const; // the window is visible
    bool IsLoadedOpened(NGType ngType) const; // also if another window hides it
    /// Whether a closeable window is open, even if another window hides it.
    bool IsShowWindow() const;
    /// Whether a full-screen window is open. Some smaller windows also count, such as the chat.
    bool IsFullMode() const;

    /// Replaces the current lobby window (lobby or character selection). `_LOBBY` only removes it.
    void NGUIInstant(NGType ngType);
    /// Loads the windows of the game field. First unloads those of the previous character, if any.
    void LoadGameUI();
    void LoadBadgeUI();
    void ShowInGameUI(bool bShow);
    /// Closes, hides or unloads the windows when the player returns to the character selection. If `bExit` is false, only shows
    /// the hidden windows again.
    void UIGameExit(bool bExit);

    void RemoveNGUI(NGUIData& nguiData);
    /// Unloads all windows that are marked for unloading, without delay.
    void RemoveNGUI();

    void UpdateLanguage();
    void UpdateRubyGold();
    void Rejoined();
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own);
    void UpdateMyAbilities();
    /// Calls `action` with each loaded window and the cache entry of its template. The entry can be null.
    void LogCache(const Callback<void(const NGUIData&, const Held<CacheFileEntry>&)>& action) const;

    // ---- Visible and hidden windows
    /// Handles the back key: closes a tooltip or message box, or calls OnClose(true) for an open window. A message box with a
    /// custom second button stays open, because the player has to choose. False if there is nothing to close.
    bool CloseLastUI();
    /// Hides the windows `hideTypes` on behalf of the window `ngType`. The counterpart is PopHideUI().
    void PushHideUI(NGType ngType, const std::vector<NGType>& hideTypes);
    void PopHideUI(NGType ngType);
    /// Finds the window `ngType` among those that other windows have hidden. False if it is not among them.
    bool IsHideUI(NGType ngType, Ref<NGUIBehaviour>& nguiBehaviour) const;
    /// Shows windows that another window has hidden. HideInstanceUI() hides them again.
    void InstantShowUI(const std::vector<NGType>& ngTypes);
    void HideInstanceUI(const std::vector<NGType>& ngTypes);
    /// Hides or closes the other windows for the full-screen window `ngType`. Types after NGType::_HideUI stay visible.
    void AddFullMode(NGType ngType);
    /// Ends full-screen mode for the window `ngType`. If this is the uppermost full-screen window, the windows that only it has
    /// hidden become visible again. With `None`, calls OnClose for all hidden windows, and shows permanent ones again.
    void RemoveFullMode(NGType ngType);
    /// Calls OnClose(false) for each visible full-screen window whose type comes before NGType::_HideUI.
    void CloseFullMode();

    /// Registers objects that must not be covered, such as questions. While one is visible, SafeOpen waits.
    void AddFocusObject(const Ref<GameObject>& go);
    void RemoveFocusObject(const Ref<GameObject>& go);
    bool IsActiveForceObject() const;
    void SafeOpen(Action actionOpen);

    // ---- Ignored packets: a batch of changes updates the windows once, at its end
    void AddIgnorePacket(int32_t nID);
    /// Whether to ignore packets with this id. Counts the ignored packets.
    bool IsIgnorePacket(int32_t nID);
    /// Stops ignoring packets with this id, and returns how many were ignored.
    int32_t RemoveIgnorePacket(int32_t nID);

    /// Offers to open the storage if it is the only function in `list` and available to the player. `list`: functions of an
    /// NPC.
    void OpenNpcUI(const std::vector<int32_t>& list);

    // ---- Effects in windows, each at most once for a parent
    static void AddFx(const std::string& fileName, const Ref<Widget>& parent, int32_t depthOffset);
    static void AddFx(const std::string& fileName, const Ref<GameObject>& parent, int32_t depth);
    static void ClearFx(const Ref<GameObject>& parent);
    /// Raises the effects of the quest tracker above the quest texts.
    static void SetNguiFx(const Ref<GameObject>& go);

    static void SetSpacingYOffset(const Ref<GameObject>& go, int32_t offset);
    static void SetLabelFontSize(const Ref<GameObject>& go, int32_t offset);

    /// Runs one action in each of the next frames.
    static void StartCoroutine_NextFrame(std::vector<Action> actions);

    Ref<AtlasLink> atlasLink;
    Ref<GameObject> managerCamera; // parent of the visible windows
    Ref<GameObject> transHide;     // inactive parent of the hidden windows

    NGUIManager();
    void buildParts(LayoutBuilder& builder) override;

protected:
    void Initializations() override;
    void enabled() override;
    void disabled() override;

private:
    struct HideUIData
    {
        NGType ngType; // the window that hides the others
        std::vector<Ref<NGUIBehaviour>> list;
    };

    /// Calls `tell` for each loaded window. `news`: context for the log.
    template <class F> void Tell(const char* news, F tell) const;
    NGUIData* find(NGType ngType);
    const NGUIData* find(NGType ngType) const { return const_cast<NGUIManager*>(this)->find(ngType); }
    Task LoadStart(Action finish);
    void Make(NGUIData& data, const ObjectTemplate& asset, bool active);
    static void Register(NGUIData& data, const Ref<NGUIBehaviour>& window);
    void UpdateNGUIBehaviour(NGUIData& data, const Ref<GameObject>& go);
    void Adapt(const Ref<GameObject>& go, NGType ngType);
    void SetBadgePath(const Ref<GameObject>& go);
    void SetBadgeTab(const Ref<GameObject>& go, NGUIData& parent);
    void LoadUIAsync(NGType ngType, Callback<void(const Ref<NGUIBehaviour>&)> actionDone);
    void LoadPieceAsync(const Ref<GameObject>& parent, const std::string& fileName,
                        Callback<void(const Ref<GameObject>&)> actionLoaded);
    void RemoveGameUI();
    void invokeRemoveNGUI();
    void RemoveMarked(double until);

    void Park(const Ref<NGUIBehaviour>& window);
    void Unpark(const Ref<NGUIBehaviour>& window);
    void UnparkAll();
    void ShowLastHidden();

    template <class T> Ref<T> as(const Ref<NGUIBehaviour>& window);

    NGType lastInstantUI = NGType::_LOBBY;
    int32_t charactersLeft;                  // CharacterScope::left() when the windows of the field were loaded
    std::vector<HideUIData> stackHideUIData; // last: uppermost
    std::vector<Ref<GameObject>> listFocusObject;
    std::map<int32_t, int32_t> dicIgnorePacket; // number ignored, by packet id
};

template <class T> Ref<T> NGUIManager::as(const Ref<NGUIBehaviour>& window)
{
    const Ref<T> found = window.as<T>();
    if (window && !found) throw std::bad_cast();
    return found;
}

template <std::derived_from<NGUIBehaviour> T>
void NGUIManager::GetUIAsync(NGType ngType, Callback<void(const Ref<T>&)> actionDone)
{
    LoadUIAsync(ngType, [this, actionDone](const Ref<NGUIBehaviour>& window) { actionDone(as<T>(window)); });
}

template <class T>
void NGUIManager::LoadAsync(const Ref<GameObject>& parent, const std::string& fileName,
                            Callback<void(const Ref<T>&)> actionLoaded)
{
    LoadPieceAsync(parent, fileName,
                   [actionLoaded](const Ref<GameObject>& piece) { actionLoaded(piece->template get<T>()); });
}

/// Opens a window, and loads it if necessary. Does nothing for an unknown type. Throws std::invalid_argument if loading fails.
void open(NGType window);
