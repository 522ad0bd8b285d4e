// Window order: which windows are on top, which are hidden, and what the back key closes.

#include "ui/NGUIManager.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchArea.h"
#include "engine/UserActivation.h"
#include "features/quests/InterTutorial.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/Interruptions.h"
#include "ui/MessageOffer.h"
#include "ui/MessagePopup.h"
#include "ui/UICommon.h"

// ---- Hidden windows are children of the inactive object `transHide`

void NGUIManager::Park(const Ref<NGUIBehaviour>& window) { window->object()->setParent(transHide, false); }
void NGUIManager::Unpark(const Ref<NGUIBehaviour>& window) { window->object()->setParent(managerCamera, false); }

// Brings every hidden window back without touching stackHideUIData. The loop counts down because
// each setParent takes a child out of transHide: with 3 children it visits 2, 1, 0, while counting
// up would skip some.
void NGUIManager::UnparkAll()
{
    for (size_t i = transHide->childCount(); i-- > 0;) transHide->child(i)->setParent(managerCamera, false);
}

// Only windows that are visible now get into the new entry, so one that is already hidden stays
// with the entry that hid it. The entry is pushed even if its list is empty, because the stack
// also records which window is uppermost.
void NGUIManager::PushHideUI(NGType ngType, const std::vector<NGType>& hideTypes)
{
    HideUIData hidden{ngType, {}};
    for (const NGType type : hideTypes)
        if (IsLoadedActive(type)) hidden.list.push_back(GetUI(type, false));
    for (const auto& window : hidden.list) Park(window);
    stackHideUIData.push_back(std::move(hidden));
}

/// Shows the windows that were hidden last, if they still exist.
void NGUIManager::ShowLastHidden()
{
    // The stack must not be empty here. The entry is taken off before the windows repaint, so code
    // called from Repaint() already sees the stack without it.
    const HideUIData hidden = std::move(stackHideUIData.back());
    stackHideUIData.pop_back();
    for (const auto& window : hidden.list) {
        if (!window) continue;
        Unpark(window);
        Guard("Repaint", [&] { window->Repaint(); });
    }
}

// Acts only if `ngType` owns the uppermost entry. An entry further down stays as it is;
// RemoveFullMode() can take one out of the middle.
void NGUIManager::PopHideUI(NGType ngType)
{
    if (!stackHideUIData.empty() && stackHideUIData.back().ngType == ngType) ShowLastHidden();
}

// Goes by the lists, not by the parent object: a window that InstantShowUI() has made visible
// still counts as hidden. That is how HideInstanceUI() finds it again. If nothing is found,
// `nguiBehaviour` is reset to null.
bool NGUIManager::IsHideUI(NGType ngType, Ref<NGUIBehaviour>& nguiBehaviour) const
{
    for (auto hidden = stackHideUIData.rbegin(); hidden != stackHideUIData.rend(); ++hidden)
        for (const auto& window : hidden->list)
            if (window && window->ngType == ngType) {
                nguiBehaviour = window;
                return true;
            }
    nguiBehaviour = nullptr;
    return false;
}

// The windows stay in the lists of the stack, so this changes only what is visible, not who
// restores them later.
void NGUIManager::InstantShowUI(const std::vector<NGType>& ngTypes)
{
    Ref<NGUIBehaviour> window;
    for (const NGType type : ngTypes)
        if (IsHideUI(type, window)) Unpark(window);
}

// Types that are no longer in any list are skipped, so a window whose entry was removed in the
// meantime stays visible.
void NGUIManager::HideInstanceUI(const std::vector<NGType>& ngTypes)
{
    Ref<NGUIBehaviour> window;
    for (const NGType type : ngTypes)
        if (IsHideUI(type, window)) Park(window);
}

// ---- Full-screen windows

void NGUIManager::AddFullMode(NGType ngType)
{
    // Windows with bUnfocusClose are closed before the others are collected. Those that are gone
    // by then do not get into the hidden list and are not restored when full-screen mode ends.
    std::vector<NGType> below;
    for (const NGUIData& data : dicNGUI)
        if (data.ngui && data.ngui->bUnfocusClose) Guard("a window that gives way", [&] { data.ngui->OnClose(false); });
    // Collects types whether they are loaded or not, since PushHideUI() picks out the visible
    // ones. The window itself is left out, or it would hide itself.
    for (const NGUIData& data : dicNGUI)
        if (data.ngType != ngType && data.ngType < NGType::_HideUI) below.push_back(data.ngType);
    PushHideUI(ngType, below);
}

void NGUIManager::RemoveFullMode(NGType ngType)
{
    if (ngType != NGType::None) {
        // With no entry left, no window has a reason to be hidden, so whatever is still below
        // transHide comes back.
        if (stackHideUIData.empty()) return UnparkAll();
        const auto own = std::ranges::find(stackHideUIData, ngType, &HideUIData::ngType);
        if (stackHideUIData.back().ngType != ngType && own != stackHideUIData.end()) {
            // Closed below another full-screen window, which now takes over its hidden windows.
            auto& above = std::next(own)->list;
            // Example: A hides X and Y, then B hides A. When A closes, A leaves B's list and X and
            // Y join it, so closing B later shows X and Y. A itself is unparked because no list
            // names it any more. `above` refers into the stack, so `own` must be erased last.
            const auto window = GetUI(ngType, false);
            std::erase(above, window);
            Unpark(window);
            above.insert(above.end(), own->list.begin(), own->list.end());
            stackHideUIData.erase(own);
            return;
        }
        // A window can be in two lists. Example: A hides X, InstantShowUI() shows X, then B hides
        // A and X. Closing B shows both, but A still lists X, so the loop below parks X again.
        ShowLastHidden();
        // Windows that are also hidden by others stay hidden.
        for (auto hidden = stackHideUIData.rbegin(); hidden != stackHideUIData.rend(); ++hidden)
            for (const auto& window : hidden->list)
                if (window) Park(window);
        return;
    }
    // Each entry is taken off before its windows close, and the stack is checked anew each time,
    // so OnClose() may change the stack itself.
    while (!stackHideUIData.empty()) {
        const HideUIData hidden = std::move(stackHideUIData.back());
        stackHideUIData.pop_back();
        for (const auto& window : hidden.list) {
            if (!window) continue;
            // OnClose() runs while the window is still parked. It is unparked afterwards because
            // its entry is gone and nothing else would bring it back.
            Guard("a hidden window that closes", [&] { window->OnClose(false); });
            Unpark(window);
            if (!window->bCloseable) Guard("Repaint", [&] { window->Repaint(); });
        }
    }
}

void NGUIManager::CloseFullMode()
{
    // OnClose() runs inside a loop over dicNGUI, so closing a window must not add or remove
    // entries of that vector; clearing the `ngui` of an entry leaves the loop intact.
    for (const NGUIData& data : dicNGUI)
        if (data.ngType < NGType::_HideUI && data.ngui && data.ngui->bFullMode && data.ngui->IsActive())
            Guard("a window that gives way", [&] { data.ngui->OnClose(false); });
}

// ---- The back key

bool NGUIManager::CloseLastUI()
{
    // One key press handles one thing, in this order: tooltip, message box, window.
    if (IsLoadedActive(NGType::ToolTip)) {
        GetUI(NGType::ToolTip, false)->OnClose(false);
        return true;
    }
    // Only the last message box is considered. The result is true even if it stays open, so the
    // key press does not reach the windows behind it.
    if (const auto popups = managerCamera->getAllBelow<MessagePopup>(); !popups.empty()) {
        if (!popups.back()->messageData().button2) popups.back()->OnClose(); // custom buttons: the player has to choose
        return true;
    }
    Ref<NGUIBehaviour> top; // the last full-screen window, or a window above it
    // An entry whose owner is no longer open is removed, which shows its windows again, and the
    // next one is tried. Each pass without a result shortens the stack, so the loop ends.
    while (!top && !stackHideUIData.empty()) {
        const NGType ngType = stackHideUIData.back().ngType;
        if (IsLoadedOpened(ngType))
            top = GetUI(ngType, false);
        else
            RemoveFullMode(ngType); // closed without restoring its hidden windows
    }
    // Must be determined before the loop, which changes `top`. Inside a window, those without a
    // TouchArea are passed over; otherwise they can be closed too.
    const bool isInWindow = static_cast<bool>(top);
    // The highest type wins. If `top` has type 40 and windows 35 and 52 are also open, 52 closes
    // first.
    for (const NGUIData& data : dicNGUI) { // ModelCamera closes with the window that shows its model
        const auto& window = data.ngui;
        if (!window || !window->IsActive() || !window->bCloseable || data.ngType == NGType::ModelCamera) continue;
        if (data.ngType == NGType::Tutorial && !InterTutorial::IsExplaining()) continue; // shows nothing now
        const bool isAside = isInWindow && !window->object()->getBelow<TouchArea>();     // a notice that closes itself
        if (!isAside && (!top || data.ngType > top->ngType)) top = window;
    }
    // The quantity dialog of an offer is above the exchange, although its type comes first.
    if (top && top->ngType == NGType::Exchange && IsLoadedActive(NGType::SubQuestMsg02))
        top = GetUI(NGType::SubQuestMsg02, false);
    // The result tells that a window was found and asked to close, not that it did.
    if (top) top->OnClose(true);
    return static_cast<bool>(top);
}

// ---- Objects that must not be covered

void NGUIManager::AddFocusObject(const Ref<GameObject>& go)
{
    if (std::ranges::find(listFocusObject, go) == listFocusObject.end()) listFocusObject.push_back(go);
}

void NGUIManager::RemoveFocusObject(const Ref<GameObject>& go) { std::erase(listFocusObject, go); }

bool NGUIManager::IsActiveForceObject() const
{
    return std::ranges::any_of(listFocusObject, [](const Ref<GameObject>& go) { return go && go->isActive(); });
}

/// Runs `actionOpen` once no question, typing or zone change prevents it. Drops the action if its owner, such as zoneScope, is
/// destroyed before.
void NGUIManager::SafeOpen(Action actionOpen)
{
    // Evaluated when SafeOpen() is called, not when the action runs. A visible focus object means
    // that the action has to wait.
    const bool isAsked =
        UserActivation::now() && !IsActiveForceObject(); // if delayed, it no longer counts as the player's action
    // `activation` lives until the end of the lambda, so it covers the whole of `actionOpen`.
    const auto open = [isAsked, actionOpen = std::move(actionOpen)] {
        const UserActivation activation(isAsked);
        actionOpen();
    };
    const auto isFree = [gate = InterruptionGate{anythingBut(PlayerActivity::Question | PlayerActivity::Writing)}] {
        return gate() && !GameData::Inst()->isZoneChanging;
    };
    startTask(UICommon::WaitTrueSeconds({this, isFree}, open));
}

// ---- Packets

void NGUIManager::AddIgnorePacket(int32_t nID) { dicIgnorePacket.emplace(nID, 0); }

// Call this once per packet, because each call counts. If two packets with a registered id arrive,
// both calls return true and RemoveIgnorePacket() returns 2.
bool NGUIManager::IsIgnorePacket(int32_t nID)
{
    const auto found = dicIgnorePacket.find(nID);
    if (found == dicIgnorePacket.end()) return false;
    ++found->second;
    return true;
}

int32_t NGUIManager::RemoveIgnorePacket(int32_t nID)
{
    // Returns 0 both if no packet was ignored and if the id was not registered.
    const auto removed = dicIgnorePacket.extract(nID);
    return removed ? removed.mapped() : 0;
}

// ---- NPCs

void NGUIManager::OpenNpcUI(const std::vector<int32_t>& list)
{
    struct NpcUI
    {
        int32_t function, contentLimit, name;
        NGType ngType;
    };
    // Each row links an NPC function to its content limit, the text id of its name and its window.
    // Another window needs only another row.
    static constexpr NpcUI arrayNpcUI[] = {{111, 35, 816, NGType::Storage}};
    constexpr int32_t question = 5001;

    // The end of the array stands for "nothing to offer": {111} leads to the question, while an
    // empty list or one with two functions does not.
    const auto* found =
        list.size() == 1 ? std::ranges::find(arrayNpcUI, list[0], &NpcUI::function) : std::end(arrayNpcUI);
    if (found == std::end(arrayNpcUI)) return;
    if (!GameData::CheckContentLimit(found->contentLimit)) return;
    const std::string name = TableHelper::GetString(found->name);
    MessageOffer::Ask(StringMng::Format(TableHelper::GetString(question), name),
                      {this, [this, ngType = found->ngType] { GetUI(ngType, true)->OnOpen(); }});
}

// ---- Effects: templates of animated widgets

namespace
{
/// Marks its object as an effect, to find it among the other objects of a window.
class WindowEffect : public Component
{
};
} // namespace

// A parent of depth 10 with an offset of 3 gives the effect depth 13.
void NGUIManager::AddFx(const std::string& fileName, const Ref<Widget>& parent, int32_t depthOffset)
{
    AddFx(fileName, parent->object(), parent->depth() + depthOffset);
}

void NGUIManager::AddFx(const std::string& fileName, const Ref<GameObject>& parent, int32_t depth)
{
    // The search and the new object must use the same name, since this is what prevents a second
    // copy below the parent.
    const std::string name = fileName + "(Clone)";
    if (parent->find(name)) return;
    const auto asset = ResourceManager::instance()->Load<ObjectTemplate>("fx/5_ui/" + fileName + ".prefab");
    if (!asset) return;
    const auto effect = asset->make(parent);
    effect->name = name;
    effect->setPosition({});
    effect->setScale({1, 1, 1});
    // ClearFx() finds the effect by this marker, not by its name.
    effect->add<WindowEffect>();
    // All widgets of the effect get the same depth, which replaces the depths from the template.
    for (const auto& widget : effect->getAllBelow<Widget>(true)) widget->setDepth(depth);
}

void NGUIManager::ClearFx(const Ref<GameObject>& parent)
{
    const auto effect = parent->getBelow<WindowEffect>(true);
    if (!effect) return;
    effect->object()->setParent(nullptr); // allows adding the effect again in this frame
    UICommon::HideDestroy(effect->object());
}

void NGUIManager::SetNguiFx(const Ref<GameObject>& go)
{
    constexpr int32_t aboveTexts = 12;
    for (const auto& widget : go->getAllBelow<Widget>(true))
        if (widget->object()->layer == LayerManager::QuickQuest) widget->setDepth(aboveTexts);
}

// ---- Labels

void NGUIManager::SetSpacingYOffset(const Ref<GameObject>& go, int32_t offset)
{
    for (const auto& label : go->getAllBelow<Label>(true)) {
        const auto& bottom = label->anchors().bottom;
        // Only labels whose height follows their text are changed, and only if their bottom edge
        // is not anchored. The offset is added to the current spacing, so repeated calls add up.
        const bool grows = label->overflow() == Label::Overflow::Free || label->overflow() == Label::Overflow::Height;
        if (grows && !bottom.target && bottom.to.empty()) label->setSpacingY(label->spacingY() + offset);
    }
}

void NGUIManager::SetLabelFontSize(const Ref<GameObject>& go, int32_t offset)
{
    // Relative to the current size, so a second call with the same offset enlarges the text again.
    for (const auto& label : go->getAllBelow<Label>(true)) label->setFontSize(label->fontSize() + offset);
}

void NGUIManager::StartCoroutine_NextFrame(std::vector<Action> actions)
{
    // Uses Get() so that no registry is created just for this; without one, the actions are
    // dropped. The task belongs to the registry and does not depend on the calling window.
    if (const auto windows = Get()) windows->startTask(UICommon::NextFrame(std::move(actions)));
}
