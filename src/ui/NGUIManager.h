#pragma once

#include "core/MonoSingleton.h"
#include "ui/NGUIBehaviour.h"

#include <array>
#include <map>
#include <string>
#include <vector>

class AtlasLink;
class CacheFileEntry;
class Widget;

/// The registry of all windows. Nobody keeps a window: whoever needs one asks for it each time, and it may be loaded
/// only then, or not be there.
///
///     NGUIManager::instance()->GetUI(NGType::Mail, true)->OnOpen();
///     if (const auto mail = NGUIManager::instance()->GetUI<InterMail>(NGType::Mail, false)) mail->UpdateMail();
///
/// It lives on the root of the interface, with its waiting tasks: use Get() where there may be no root.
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
        LoadType loadType = LoadType::None; // Start: it stays when the player leaves the game

        bool IsLoaded() const { return static_cast<bool>(ngui); }
        void Load(LoadType type, bool bActive);
        void LoadAsync(LoadType type, Callback<void(bool)> actionDone = {});
        void RemoveNGUI();
    };
    /// In the order in which they are registered.
    std::vector<NGUIData> dicNGUI;

    /// Makes the root of the interface and the windows that are always there, and then runs the action.
    static void LoadManager(Action finish = {});
    void LoadStartUI(Action finish = {});

    // ---- Windows
    /// None when it is not loaded and should not be, or when there is no such window. One that should be loaded and
    /// cannot throws std::invalid_argument.
    Ref<NGUIBehaviour> GetUI(NGType ngType, bool bLoad);
    /// A window of another class throws std::bad_cast.
    template <std::derived_from<NGUIBehaviour> T> Ref<T> GetUI(NGType ngType, bool bLoad);
    /// The action runs now, or when the window has been loaded; never when that fails.
    template <std::derived_from<NGUIBehaviour> T>
    void GetUIAsync(NGType ngType, Callback<void(const Ref<T>&)> actionDone);

    /// Makes a part of a window, below one of its objects, which is switched on.
    template <class T>
    void LoadAsync(const Ref<GameObject>& parent, const std::string& fileName,
                   Callback<void(const Ref<T>&)> actionLoaded);
    /// One after the other, looking every so many seconds whether the last has arrived.
    Task LoadAsync(std::vector<NGType> listType, float waitSeconds, Action actionDone = {});

    bool IsLoaded(NGType ngType) const;
    bool IsLoadedActive(NGType ngType) const; // and the player sees it
    bool IsLoadedOpened(NGType ngType) const;
    /// Whether there is something that the back key can close.
    bool IsShowWindow() const;

    /// The lobby and the character selection take one another's place; `_LOBBY` only removes the last one.
    void NGUIInstant(NGType ngType);
    void LoadGameUI();
    void LoadBadgeUI();
    void ShowInGameUI(bool bShow);
    /// The player leaves the game; or has entered a zone, and windows that were hidden when he left show again.
    void UIGameExit(bool bExit);

    /// Unloads a window.
    void RemoveNGUI(NGUIData& nguiData);
    /// Unloads all that may be unloaded some time, now.
    void RemoveNGUI();

    void UpdateLanguage();
    void UpdateRubyGold();
    /// For developers: the loaded windows, and what is known of their files.
    void LogCache(const Callback<void(const NGUIData&, const Held<CacheFileEntry>&)>& action);

    // ---- Which windows show
    /// The back key: closes what lies on top. False when there was nothing to close.
    bool CloseLastUI();
    /// Hides these windows until PopHideUI of the same type.
    void PushHideUI(NGType ngType, const std::vector<NGType>& hideTypes);
    void PopHideUI(NGType ngType);
    /// Finds a hidden window.
    bool IsHideUI(NGType ngType, Ref<NGUIBehaviour>& nguiBehaviour) const;
    /// Shows hidden windows for a while, and hides them again.
    void InstantShowUI(const std::vector<NGType>& ngTypes);
    void HideInstanceUI(const std::vector<NGType>& ngTypes);
    /// For NGUIBehaviour: a window that hides all others opens, or closes. None: everything that was hidden closes.
    void AddFullMode(NGType ngType);
    void RemoveFullMode(NGType ngType);

    /// What must not be covered, such as questions. While one of them shows, SafeOpen waits.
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

    /// Asks whether to open the window of an NPC, by its function.
    void OpenNpcUI(const std::vector<int32_t>& list);

    // ---- Effects in windows
    /// Above a widget. Each kind only once.
    static void AddFx(const std::string& fileName, const Ref<Widget>& parent, int32_t depthOffset);
    static void AddFx(const std::string& fileName, const Ref<GameObject>& parent, int32_t depth);
    static void ClearFx(const Ref<GameObject>& parent);
    static void SetNguiFx(const Ref<GameObject>& go);

    static void SetSpacingYOffset(const Ref<GameObject>& go, int32_t offset);
    static void SetLabelFontSize(const Ref<GameObject>& go, int32_t offset);

    /// One in each of the next frames.
    static void StartCoroutine_NextFrame(std::vector<Action> actions);

    Ref<AtlasLink> atlasLink;
    bool bLoaded = false;          // the first windows are there
    Ref<GameObject> managerCamera; // what is below it shows
    Ref<GameObject> transHide;     // what is below it does not

    LAYOUT_FIELDS(managerCamera, transHide)

private:
    void loadUIAsync(NGType ngType, Callback<void(const Ref<NGUIBehaviour>&)> actionDone);
    void loadPieceAsync(const Ref<GameObject>& parent, const std::string& fileName,
                        Callback<void(const Ref<GameObject>&)> actionLoaded);
    template <class T> static Ref<T> as(const Ref<NGUIBehaviour>& window)
    {
        if (window && !window.as<T>()) throw std::bad_cast();
        return window.as<T>();
    }
};

template <std::derived_from<NGUIBehaviour> T> Ref<T> NGUIManager::GetUI(NGType ngType, bool bLoad)
{
    return as<T>(GetUI(ngType, bLoad));
}

template <std::derived_from<NGUIBehaviour> T>
void NGUIManager::GetUIAsync(NGType ngType, Callback<void(const Ref<T>&)> actionDone)
{
    loadUIAsync(ngType, [actionDone](const Ref<NGUIBehaviour>& window) { actionDone(as<T>(window)); });
}

template <class T>
void NGUIManager::LoadAsync(const Ref<GameObject>& parent, const std::string& fileName,
                            Callback<void(const Ref<T>&)> actionLoaded)
{
    loadPieceAsync(parent, fileName,
                   [actionLoaded](const Ref<GameObject>& piece) { actionLoaded(piece->template get<T>()); });
}
