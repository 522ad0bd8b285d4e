#pragma once

#include "engine/Layout.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <string>
#include <vector>

class BadgeItem;
class Sprite;
struct _CREATURE_PC;

/// Base class of windows. Most windows are created by the registry (ui/NGUIManager.h), which sets their type and flags.
/// Example:
///
///     class InterMail : public NGUIBehaviour
///     {
///     public:
///         void OnOpen() override              // may request data first, and open with the reply
///         {
///             NGUIBehaviour::OnOpen();
///             UIMail::UpdateMail();
///         }
///         void OnClose(bool bBack) override
///         {
///             NGUIBehaviour::OnClose(bBack);
///             EnableNGUIDestroy(60);          // rarely used: unload it
///         }
///     };
class NGUIBehaviour : public Component
{
public:
    NGType ngType = NGType::None;
    bool bCloseable = false;    // by OnClose, and so by the back key
    bool bFullMode = false;     // full screen: hides all windows below it
    bool bUnfocusClose = false; // closes when a full-screen window opens
    bool bCameraHide = false;   // the world is not drawn behind it
    double destroyTime = 0;     // game time from which it may be unloaded; 0: never

    // ---- Hooks
    /// Resets the window when the player returns to the character selection. Called only for windows with the load type Start.
    virtual void ClearUI() {}
    /// Prepares the window for NGUIManager::RemoveNGUI(), which unloads it.
    virtual void DestroyReady() {}
    /// Checks for new content, such as available rewards, and updates the badges.
    virtual void CheckNewContent(bool update) {}
    virtual void UpdateLanguage() {}
    virtual void OnOpen();
    /// By default, closes the window, unless it is permanent. With `bBack`, a full-screen window goes back to the windows that
    /// it has hidden. Without `bBack`, it also calls OnClose for the hidden windows.
    virtual void OnClose(bool bBack);
    /// Updates the window after a change of an amount in its title bar, such as the player's gold.
    virtual void UpdateRubyGold() {}
    /// Updates the content, such as when the window is visible again after another one has hidden it.
    virtual void Repaint() {}
    /// Called after a reconnect, which replaces the player's record. By default, repaints a visible window.
    virtual void Rejoined();
    /// Updates the window with the current record of the player's character, such as after a change of equipment.
    virtual void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) {}
    /// Called when the abilities of the player's character are known, after UpdateMyCreaturePC().
    virtual void UpdateMyAbilities() {}

    // ---- For buttons
    void OnButtonBack() { OnClose(true); }
    void OnButtonClose() { OnClose(false); }

    bool IsOpened() const { return bOpened; }
    bool IsActive() const { return object()->isActive(); }
    /// Marks the window for unloading after `seconds`. Opening the window removes the mark.
    void EnableNGUIDestroy(int seconds);

    // ---- Badges: mark tabs with entries that the player has not seen
    std::vector<Ref<BadgeItem>> listBadgeItem;
    void AddBadgeItem(const Ref<BadgeItem>& badgeItem);
    void AddBadgeItem(const Ref<BadgeItem>& badgeItem, int32_t tabKey);
    /// Returns the badge of a tab, or null.
    Ref<BadgeItem> GetBadgeTabItem(int32_t tabKey) const;
    /// Loads the ids of the entries that the player has seen in the tabs of this window, and returns them.
    BadgeTabData LoadBadgeData();
    /// Saves the ids of the entries in the SaveTab badges, to mark these entries as seen. Returns the ids.
    BadgeTabData SaveBadgeData();
    /// Adds the id of an entry to the badge of a tab. Shows `sprite` if the player has not seen the entry.
    void AddBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite);
    /// Removes the id of an entry from the badge of a tab, and hides `sprite`.
    void RemoveBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite);
    void ClearBadgeTabCurData();
    /// Sets whether this window has news, and updates the badges that lead to it.
    void ShowBadgePath(bool show);

    /// By default, adds a back button (×), except to a part of another window or a window whose layout has "children". In a
    /// layout, "OnButtonBack" places or omits this button, and "OnButtonClose" adds a close button.
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_HANDLERS(On(back_, OnButtonBack), On(close_, OnButtonClose))

protected:
    bool bOpened = false;

private:
    Ref<Component> back_, close_;
};
LAYOUT_COMPILED_ONCE(NGUIBehaviour)
