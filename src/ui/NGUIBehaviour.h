#pragma once

#include "engine/Layout.h"
#include "ui/BadgeTabData.h"
#include "ui/NGType.h"

#include <string>
#include <vector>

class BadgeItem;
class Sprite;
struct _CREATURE_PC;

/// Base of every window. The registry (ui/NGUIManager.h) makes it, and knows its type and how it behaves: what a
/// window class sets of it does not count.
///
///     class InterMail : public NGUIBehaviour
///     {
///     public:
///         void OnOpen() override              // may ask for its data first, and show when that has come
///         {
///             NGUIBehaviour::OnOpen();
///             UIMail::UpdateMail();
///         }
///         void OnClose(bool bBack) override
///         {
///             NGUIBehaviour::OnClose(bBack);
///             EnableNGUIDestroy(60);          // it is seldom needed
///         }
///     };
class NGUIBehaviour : public Component
{
public:
    NGType ngType = NGType::None;
    bool bCloseable = false;    // by OnClose, so by the back key
    bool bFullMode = false;     // it hides all windows below it while it is open
    bool bUnfocusClose = false; // it closes when another one opens that does that
    bool bCameraHide = false;   // the world is not drawn behind it
    double destroyTime = 0;     // when it may be unloaded; 0: never

    // ---- What windows override
    /// The player leaves the game, and the window stays loaded.
    virtual void ClearUI() {}
    /// It is about to be unloaded.
    virtual void DestroyReady() {}
    /// Something has changed that its badges may have to show.
    virtual void CheckNewContent(bool update) {}
    virtual void UpdateLanguage() {}
    virtual void OnOpen();
    /// `bBack`: it was the back key or button, which leads to the window before; otherwise all that this and earlier
    /// ones have hidden closes, and the field shows again.
    virtual void OnClose(bool bBack);
    /// A currency has changed.
    virtual void UpdateRubyGold() {}
    /// It shows again after another window has hidden it.
    virtual void Repaint() {}
    /// After a lost line the player's record is a new one. A window that shows is repainted, or does more here.
    virtual void Rejoined();
    /// The own character has a new record, perhaps with other equipment.
    virtual void UpdateMyCreaturePC(const Held<_CREATURE_PC>& own) {}
    /// Soon afterwards its abilities are known, too.
    virtual void UpdateMyAbilities() {}

    // ---- For buttons
    void OnButtonBack() { OnClose(true); }
    void OnButtonClose() { OnClose(false); }

    bool IsOpened() const { return bOpened; }
    bool IsActive() const { return object()->isActive(); }
    /// It is unloaded so many seconds from now, or up to a minute later, unless it is opened before.
    void EnableNGUIDestroy(int seconds);

    // ---- Badges: the tabs of a window show when there is something in them that the player has not seen
    std::vector<Ref<BadgeItem>> listBadgeItem;
    void AddBadgeItem(const Ref<BadgeItem>& badgeItem);
    void AddBadgeItem(const Ref<BadgeItem>& badgeItem, int32_t tabKey);
    /// None if there is no such tab.
    Ref<BadgeItem> GetBadgeTabItem(int32_t tabKey) const;
    /// What the player has seen up to now, as it was saved.
    BadgeTabData LoadBadgeData();
    /// From now on the player has seen all that is there.
    BadgeTabData SaveBadgeData();
    /// Something is there, or no more. The sprite marks it as new.
    void AddBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite);
    void RemoveBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite);
    void ClearBadgeTabCurData();
    /// The badges that lead to this window.
    void ShowBadgePath(bool show);

    /// A popup gets a × in its corner, which leads back. A layout file can place it as "OnButtonBack", and a button for
    /// the other one as "OnButtonClose", or tie them to buttons of its own.
    void buildParts(LayoutBuilder& builder) override;
    LAYOUT_HANDLERS(On(back_, OnButtonBack), On(close_, OnButtonClose))

protected:
    bool bOpened = false;

private:
    Ref<Component> back_, close_;
};
LAYOUT_COMPILED_ONCE(NGUIBehaviour)
