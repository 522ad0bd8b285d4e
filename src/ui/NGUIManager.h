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

/// The registry of all windows. Nobody keeps a window: whoever needs one asks for it each time, and it may be loaded
/// only then, or not be there.
///
///     NGUIManager::instance()->GetUI(NGType::Friend, true)->OnOpen();
///     if (const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, false)) book->InitUpgrade();
///
/// It lives on the root of the interface, and so do its waiting tasks, which outlive windows. Who comes before all
/// windows, or when the program ends, uses Get().
class NGUIManager : public MonoSingleton<NGUIManager>
{
public:
    using NGType = ::NGType;

    /// What is known of a window.
    struct NGUIData
    {
        MEMBER_ENUM(LoadType, int32_t, None, Start, Async, Badge, RealTime)

        NGType ngType = NGType::None;
        std::string fileName; // of its template
        Ref<NGUIBehaviour> ngui;
        LoadType loadType = LoadType::None; // with Start, it stays loaded when the player leaves the game

        bool IsLoaded() const { return static_cast<bool>(ngui); }
        /// Now, if it is not loaded yet.
        void Load(LoadType type, bool bActive);
        /// The action hears whether that went well: later, or at once when there is nothing to load.
        void LoadAsync(LoadType type, Callback<void(bool)> actionDone = {});
        void RemoveNGUI();

    private:
        std::vector<Callback<void(bool)>> waiting; // for its template, which is on its way
    };
    /// In the order of the list of windows.
    std::vector<NGUIData> dicNGUI;

    /// When there is none, it makes the root of the interface.
    static Ref<NGUIManager> instance();
    /// The same, for the start: once the windows that are always there have been made, the action runs.
    static void LoadManager(Action finish = {});
    void LoadStartUI(Action finish = {});
    bool bLoaded = false; // these windows are there

    // ---- Windows
    /// None when it is not loaded and should not be, or when there is no such window. One that should be loaded and
    /// cannot throws std::invalid_argument.
    Ref<NGUIBehaviour> GetUI(NGType ngType, bool bLoad);
    /// A window of another class throws std::bad_cast.
    template <std::derived_from<NGUIBehaviour> T> Ref<T> GetUI(NGType ngType, bool bLoad)
    {
        return as<T>(GetUI(ngType, bLoad));
    }
    /// The action runs now, or when the window has been loaded; never when that fails.
    template <std::derived_from<NGUIBehaviour> T>
    void GetUIAsync(NGType ngType, Callback<void(const Ref<T>&)> actionDone);

    /// Makes a part of a window, below one of its objects, which is switched on.
    template <class T>
    void LoadAsync(const Ref<GameObject>& parent, const std::string& fileName,
                   Callback<void(const Ref<T>&)> actionLoaded);
    /// One after the other, looking every so many seconds whether the last one has arrived.
    Task LoadAsync(std::vector<NGType> listType, float waitSeconds, Action actionDone = {});

    bool IsLoaded(NGType ngType) const;
    bool IsLoadedActive(NGType ngType) const; // the player sees it
    bool IsLoadedOpened(NGType ngType) const; // also while another window hides it
    /// Whether there is a window that the back key can close.
    bool IsShowWindow() const;
    /// Whether a window fills the screen: what opens by itself waits until the player has closed it.
    bool IsFullMode() const;

    /// The lobby and the character selection: each takes the place of the other. `_LOBBY` only removes the last one.
    void NGUIInstant(NGType ngType);
    /// All windows of the field. Each character has its own: nothing in them can be another one's.
    void LoadGameUI();
    void LoadBadgeUI();
    void ShowInGameUI(bool bShow);
    /// The player leaves the game; or, with false, he has entered a zone, and what was hidden when he left shows again.
    void UIGameExit(bool bExit);

    /// Unloads a window.
    void RemoveNGUI(NGUIData& nguiData);
    /// Unloads all that may be unloaded some time, now.
    void RemoveNGUI();

    void UpdateLanguage();
    void UpdateRubyGold();
    void Rejoined();
    void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own);
    void UpdateMyAbilities();
    /// For developers: the loaded windows, and what is known of their files.
    void LogCache(const Callback<void(const NGUIData&, const Held<CacheFileEntry>&)>& action) const;

    // ---- Which windows show
    /// The back key, without a button for it: closes what lies on top. False when there was nothing to close.
    bool CloseLastUI();
    /// Hides these windows until PopHideUI of the same type.
    void PushHideUI(NGType ngType, const std::vector<NGType>& hideTypes);
    void PopHideUI(NGType ngType);
    /// Finds a hidden window.
    bool IsHideUI(NGType ngType, Ref<NGUIBehaviour>& nguiBehaviour) const;
    /// Shows hidden windows for a while, and hides them again.
    void InstantShowUI(const std::vector<NGType>& ngTypes);
    void HideInstanceUI(const std::vector<NGType>& ngTypes);
    /// For NGUIBehaviour: a full-screen window opens, or closes. None: with all that was hidden.
    void AddFullMode(NGType ngType);
    void RemoveFullMode(NGType ngType);
    /// The full-screen window that shows closes, with all that it has hidden.
    void CloseFullMode();

    /// What must not be covered, such as questions: while one of them shows, SafeOpen waits.
    void AddFocusObject(const Ref<GameObject>& go);
    void RemoveFocusObject(const Ref<GameObject>& go);
    bool IsActiveForceObject() const;
    void SafeOpen(Action actionOpen);

    // ---- Packets that somebody who changes much at once wants to answer only once
    void AddIgnorePacket(int32_t nID);
    /// Counts it, if it is to be ignored.
    bool IsIgnorePacket(int32_t nID);
    /// How many there were.
    int32_t RemoveIgnorePacket(int32_t nID);

    /// Asks whether to open the window of an NPC, by what he does.
    void OpenNpcUI(const std::vector<int32_t>& list);

    // ---- Effects in windows, each kind only once below a parent
    static void AddFx(const std::string& fileName, const Ref<Widget>& parent, int32_t depthOffset);
    static void AddFx(const std::string& fileName, const Ref<GameObject>& parent, int32_t depth);
    static void ClearFx(const Ref<GameObject>& parent);
    /// Lays the effects of the quest tracker above its texts.
    static void SetNguiFx(const Ref<GameObject>& go);

    static void SetSpacingYOffset(const Ref<GameObject>& go, int32_t offset);
    static void SetLabelFontSize(const Ref<GameObject>& go, int32_t offset);

    /// One in each of the next frames.
    static void StartCoroutine_NextFrame(std::vector<Action> actions);

    Ref<AtlasLink> atlasLink;
    Ref<GameObject> managerCamera; // what is below it shows
    Ref<GameObject> transHide;     // what is below it does not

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

    /// Each that is loaded.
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
    int32_t charactersLeft;                  // before the one for whom the windows of the field have been made
    std::vector<HideUIData> stackHideUIData; // the last one is on top
    std::vector<Ref<GameObject>> listFocusObject;
    std::map<int32_t, int32_t> dicIgnorePacket; // how many of each there were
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

/// Loads the window if need be. One that others hide comes to the top. Nothing happens when there is none.
void open(NGType window);
