/*
 * Defines the members of the window base classes, the window manager, the badges, the message,
 * input and wait windows, and the UICommon helpers in one source file. Except for
 * NGUIBehaviour::badgeKey(), which returns a field, the bodies consist of the UNBUILT() macro and
 * read no argument or field themselves. Methods with a result have no return statement, so they
 * rely on the macro not letting control reach the end of the body. IconSlot and IconSimple call
 * some of these methods, so a changed parameter list must be matched in the header and in those
 * callers.
 */
#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"
#include "ui/AtlasLink.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "ui/InterEmpty.h"
#include "ui/InterWait.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"
#include "ui/NGUIBehaviour.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/UIInputBox.h"
#include "ui/UIInternalBase.h"
#include "ui/UIInternalBehaviour.h"

namespace
{
// The unnamed namespace gives whatever the macro defines internal linkage, so it cannot clash with
// the same macro in other source files.
COMPONENT(BaseIconSlot)
} // namespace
#include "engine/ui/Button.h"
#include "engine/ui/Table.h"
#include "engine/ui/ToggledObjects.h"
#include "engine/ui/UIScrollView.h"

void NGUIBehaviour::OnOpen() { UNBUILT(); }
// InterEmpty::OnClose() has the same bool parameter, while OnClose() of InterWait, MessagePopup
// and the UIInternal classes has none. In a class derived from this one, a version without the
// parameter would hide this method instead of overriding it.
void NGUIBehaviour::OnClose(bool bBack) { UNBUILT(); }
void NGUIBehaviour::EnableNGUIDestroy(int seconds) { UNBUILT(); }
void NGUIBehaviour::AddBadgeItem(const Ref<BadgeItem>& badgeItem) { UNBUILT(); }
void NGUIBehaviour::AddBadgeItem(const Ref<BadgeItem>& badgeItem, int32_t tabKey) { UNBUILT(); }
Ref<BadgeItem> NGUIBehaviour::GetBadgeTabItem(int32_t tabKey) const { UNBUILT(); }
BadgeTabData NGUIBehaviour::LoadBadgeData() { UNBUILT(); }
BadgeTabData NGUIBehaviour::SaveBadgeData() { UNBUILT(); }
// The parameters are those of BadgeItem::AddCurData() with the tab in front.
// RemoveBadgeTabCurData() has the same list, so keep the four signatures in step.
void NGUIBehaviour::AddBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite) { UNBUILT(); }
void NGUIBehaviour::RemoveBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite) { UNBUILT(); }
void NGUIBehaviour::ClearBadgeTabCurData() { UNBUILT(); }
void NGUIBehaviour::ShowBadgePath(bool show) { UNBUILT(); }
// Hands out a reference to the field, not a copy. A caller that needs the text after the field
// changes or its owner is gone must copy it.
const std::string& NGUIBehaviour::badgeKey() { return _badgeKey; }
void NGUIBehaviour::buildParts(LayoutBuilder& builder) { UNBUILT(); }
void NGUIManager::LoadManager(Action finish) { UNBUILT(); }
void NGUIManager::LoadStartUI(Action finish) { UNBUILT(); }
Ref<NGUIBehaviour> NGUIManager::GetUI(NGType ngType, bool bLoad) { UNBUILT(); }
// The list and the action are taken by value. A Task can outlive the call that made it, and a
// reference to the caller's list could dangle by then.
Task NGUIManager::LoadAsync(std::vector<NGType> listType, float waitSeconds, Action actionDone) { UNBUILT(); }
bool NGUIManager::IsLoaded(NGType ngType) const { UNBUILT(); }
bool NGUIManager::IsLoadedActive(NGType ngType) const { UNBUILT(); }
bool NGUIManager::IsLoadedOpened(NGType ngType) const { UNBUILT(); }
bool NGUIManager::IsShowWindow() const { UNBUILT(); }
void NGUIManager::NGUIInstant(NGType ngType) { UNBUILT(); }
void NGUIManager::LoadGameUI() { UNBUILT(); }
void NGUIManager::LoadBadgeUI() { UNBUILT(); }
void NGUIManager::ShowInGameUI(bool bShow) { UNBUILT(); }
void NGUIManager::UIGameExit(bool bExit) { UNBUILT(); }
// Takes the record by non-const reference, so a temporary or a const NGUIData does not compile
// here. The overload without parameters is a separate method, not a default for this one.
void NGUIManager::RemoveNGUI(NGUIData& nguiData) { UNBUILT(); }
void NGUIManager::RemoveNGUI() { UNBUILT(); }
void NGUIManager::UpdateLanguage() { UNBUILT(); }
void NGUIManager::UpdateRubyGold() { UNBUILT(); }
void NGUIManager::LogCache(const Callback<void(const NGUIData&, const Held<CacheFileEntry>&)>& action) { UNBUILT(); }
bool NGUIManager::CloseLastUI() { UNBUILT(); }
void NGUIManager::PushHideUI(NGType ngType, const std::vector<NGType>& hideTypes) { UNBUILT(); }
void NGUIManager::PopHideUI(NGType ngType) { UNBUILT(); }
// There are two results: the bool, and the window in the reference parameter. Callers should test
// the bool before they use the window.
bool NGUIManager::IsHideUI(NGType ngType, Ref<NGUIBehaviour>& nguiBehaviour) const { UNBUILT(); }
void NGUIManager::InstantShowUI(const std::vector<NGType>& ngTypes) { UNBUILT(); }
void NGUIManager::HideInstanceUI(const std::vector<NGType>& ngTypes) { UNBUILT(); }
void NGUIManager::AddFullMode(NGType ngType) { UNBUILT(); }
void NGUIManager::RemoveFullMode(NGType ngType) { UNBUILT(); }
void NGUIManager::AddFocusObject(const Ref<GameObject>& go) { UNBUILT(); }
void NGUIManager::RemoveFocusObject(const Ref<GameObject>& go) { UNBUILT(); }
bool NGUIManager::IsActiveForceObject() const { UNBUILT(); }
void NGUIManager::SafeOpen(Action actionOpen) { UNBUILT(); }
void NGUIManager::AddIgnorePacket(int32_t nID) { UNBUILT(); }
bool NGUIManager::IsIgnorePacket(int32_t nID) { UNBUILT(); }
int32_t NGUIManager::RemoveIgnorePacket(int32_t nID) { UNBUILT(); }
void NGUIManager::OpenNpcUI(const std::vector<int32_t>& list) { UNBUILT(); }
// The type of the parent picks the overload. IconSlot::AddFx() converts its sprite to Ref<Widget>
// explicitly to reach this one. The last number is an offset here but a depth in the GameObject
// overload, so a caller that switches between them must check the number too.
void NGUIManager::AddFx(const std::string& fileName, const Ref<Widget>& parent, int32_t depthOffset) { UNBUILT(); }
void NGUIManager::AddFx(const std::string& fileName, const Ref<GameObject>& parent, int32_t depth) { UNBUILT(); }
// Takes a GameObject even if the effect was added through a widget: IconSlot::ClearFx() passes the
// object of the same sprite that its AddFx() used as the parent.
void NGUIManager::ClearFx(const Ref<GameObject>& parent) { UNBUILT(); }
void NGUIManager::SetNguiFx(const Ref<GameObject>& go) { UNBUILT(); }
void NGUIManager::SetSpacingYOffset(const Ref<GameObject>& go, int32_t offset) { UNBUILT(); }
void NGUIManager::SetLabelFontSize(const Ref<GameObject>& go, int32_t offset) { UNBUILT(); }
void NGUIManager::StartCoroutine_NextFrame(std::vector<Action> actions) { UNBUILT(); }
// Returns nothing, unlike GetUI(): the window reaches the caller through actionDone, so code that
// needs the window belongs in that callback and not after the call.
void NGUIManager::loadUIAsync(NGType ngType, Callback<void(const Ref<NGUIBehaviour>&)> actionDone) { UNBUILT(); }
void NGUIManager::loadPieceAsync(const Ref<GameObject>& parent, const std::string& fileName,
                                 Callback<void(const Ref<GameObject>&)> actionLoaded)
{
    UNBUILT();
}
void UIInternalBase::OnOpen() { UNBUILT(); }
void UIInternalBase::OnClose() { UNBUILT(); }
void UIInternalBase::OnSafeOpen() { UNBUILT(); }
void UIInternalBehaviour::OnOpen() { UNBUILT(); }
void UIInternalBehaviour::OnClose() { UNBUILT(); }
void UIInternalBehaviour::enabled() { UNBUILT(); }
void UIInternalBehaviour::started() { UNBUILT(); }
void UIInternalBehaviour::disabled() { UNBUILT(); }
// The two callbacks differ in type: onOkey receives a text, onCancel receives nothing. Swapped
// arguments are therefore likely to be caught when compiling.
void UIInputBox::OnOpen(const std::string& strMessage, Callback<void(const std::string&)> onOkey, Action onCancel)
{
    UNBUILT();
}
void UIInputBox::OnOkey() { UNBUILT(); }
void UIInputBox::OnCancel() { UNBUILT(); }
void InterEmpty::OnOpen() { UNBUILT(); }
void InterEmpty::OnClose(bool bBack) { UNBUILT(); }
// The parameters match those of OnOpen() below, as those of ShowPacket() match OnOpenPacket(). A
// parameter added to one of a pair has to be added to the other if it is to be passed on.
void InterWait::Show(bool bShow, float waitTime, Action actionTooLate, bool bShowSpin) { UNBUILT(); }
void InterWait::ShowPacket(bool bShow, float delayTime) { UNBUILT(); }
void InterWait::Close() { UNBUILT(); }
void InterWait::OnOpen(bool bShow, float waitTime, Action actionTooLate, bool bShowSpin) { UNBUILT(); }
void InterWait::OnOpenPacket(bool bShow, float delayTime) { UNBUILT(); }
void InterWait::OnClose() { UNBUILT(); }
void InterWait::created() { UNBUILT(); }
void InterWait::InvokeShowIdle() { UNBUILT(); }
void InterWait::InvokeTooLate() { UNBUILT(); }
// IconSimple::Set() and IconSlot::ShowRow() call this with three arguments, so disableImage needs
// its default value in the header. Both ignore the returned bool.
bool AtlasLink::UISprite(const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle, bool disableImage) { UNBUILT(); }
bool AtlasLink::SetUISprite(NGType ngType, const Ref<Sprite>& sprite, uint32_t iconIndex, bool circle,
                            bool disableImage)
{
    UNBUILT();
}
void AtlasLink::RemoveNGUI(NGType ngType) { UNBUILT(); }
void AtlasLink::SetAtlas(NGType ngType, const Ref<Sprite>& sprite, const std::string& path) { UNBUILT(); }
void BadgeItem::ShowBadgePath(NGType ngType, bool show) { UNBUILT(); }
bool BadgeItem::IsBadgePath(NGType ngType) const { UNBUILT(); }
// Taken by value, so a caller that no longer needs its list can move it in without copying the
// elements.
void BadgeItem::SetData(std::vector<uint32_t> list) { UNBUILT(); }
void BadgeItem::AddCurData(uint32_t data, const Ref<Sprite>& sprite) { UNBUILT(); }
void BadgeItem::RemoveCurData(uint32_t data, const Ref<Sprite>& sprite) { UNBUILT(); }
void BadgeItem::ClearCurData() { UNBUILT(); }
void BadgeItem::UpdateData() { UNBUILT(); }
void BadgeItem::buildParts(LayoutBuilder& builder) { UNBUILT(); }
void BadgeItem::show(bool shows) { UNBUILT(); }
void BadgeManager::StartCheck() { UNBUILT(); }
void BadgeManager::StopCheck() { UNBUILT(); }
void BadgeManager::CheckBadgePath(NGType ngType) { UNBUILT(); }
void BadgeManager::CheckBadgePath(NGType ngType, float seconds) { UNBUILT(); }
void BadgeManager::ShowBadgePath(NGType ngType, bool show) { UNBUILT(); }
void BadgeManager::SetBadgePath(const Ref<GameObject>& go) { UNBUILT(); }
void BadgeManager::RemoveBadgePath(const Ref<GameObject>& go) { UNBUILT(); }
bool BadgeManager::IsExists(NGType ngType) const { UNBUILT(); }
// Returns a string of its own, which the caller may keep, whereas NGUIBehaviour::badgeKey()
// returns a reference to a field.
std::string BadgeManager::GetBadgeKey(NGType ngType) { UNBUILT(); }
BadgeTabData BadgeManager::GetBadgeData(NGType ngType) { UNBUILT(); }
BadgeTabData BadgeManager::SaveBadgeData(NGType ngType, const std::vector<Ref<BadgeItem>>& listBadgeItem) { UNBUILT(); }
void MessageBox::Set(const std::string& message, NGType ngType) { UNBUILT(); }
// The callback receives just a bool. The one for SetInputBox() also receives a text, so the same
// lambda does not fit both unless it is generic.
void MessageBox::Set(const std::string& message, Callback<void(bool)> ret, float timer, STATE state,
                     const std::string& title, NGType ngType, Label::Alignment alignment, int32_t fontSize)
{
    UNBUILT();
}
void MessageBox::Set(const MessageData& messageData) { UNBUILT(); }
void MessageBox::SetInputBox(Callback<void(bool, const std::string&)> ret) { UNBUILT(); }
void MessageBox::Clear() { UNBUILT(); }
void MessageBox::LoadResource() { UNBUILT(); }
void MessageBox::afterUpdated() { UNBUILT(); }
// MessagePopup::SetMessage() takes the same type, so one record can be handed on as it is. The
// const keeps both from changing it through this handle.
void MessageBox::SetMessage(const Held<const MessageData>& messageData) { UNBUILT(); }
void MessagePopup::SetMessage(const Held<const MessageBox::MessageData>& messageData) { UNBUILT(); }
void MessagePopup::ClickButton(bool answer) { UNBUILT(); }
void MessagePopup::OnClose() { UNBUILT(); }
void MessagePopup::enabled() { UNBUILT(); }
void MessagePopup::updated() { UNBUILT(); }
void MessagePopup::disabled() { UNBUILT(); }
// The customizing is optional: a button without it is passed as std::nullopt, which differs from a
// record with default values.
void MessagePopup::UpdateButtonCustomizing(const ButtonData& data,
                                           const std::optional<MessageBox::MessageData::ButtonCustomizing>& customizing)
{
    UNBUILT();
}
bool MessagePopup::isTimeOver() const { UNBUILT(); }
// The overloads for int32_t and double make a call with uint32_t or int64_t ambiguous, since both
// conversions rank the same. Such callers must cast first. A float goes to the double version.
std::string UICommon::GetDigitNumber(int32_t number) { UNBUILT(); }
std::string UICommon::GetDigitNumber(double number) { UNBUILT(); }
std::string UICommon::GetUnitNumber(int32_t number, int32_t depth) { UNBUILT(); }
float UICommon::Rate(float min, float max, float value) { UNBUILT(); }
std::string UICommon::GetStringTimeSpanSimple(TimeSpan span) { UNBUILT(); }
std::string UICommon::GetStringTimeSpanSimple(int32_t days, int32_t hours, int32_t minutes, int32_t seconds)
{
    UNBUILT();
}
std::string UICommon::GetStringTimeSpanAll(TimeSpan span) { UNBUILT(); }
std::string UICommon::GetStringTimeSpan(TimeSpan span) { UNBUILT(); }
std::string UICommon::GetStringTimeSpan(int32_t days, int32_t hours, int32_t minutes, int32_t seconds) { UNBUILT(); }
std::string UICommon::GetStringConnectTime(TimeSpan span) { UNBUILT(); }
int32_t UICommon::d6TimeSpan(int32_t a, int32_t b) { UNBUILT(); }
Color UICommon::ColorARGB(int32_t a, int32_t r, int32_t g, int32_t b) { UNBUILT(); }
// The number of arguments picks the overload: one packed value here, four separate channels above.
// ColorRGB() takes the alpha as a separate float instead.
Color UICommon::ColorARGB(uint32_t argb) { UNBUILT(); }
Color UICommon::ColorRGB(uint32_t rgb, float alpha) { UNBUILT(); }
std::string UICommon::ColorCode(Color color) { UNBUILT(); }
Color UICommon::ColorTone(Color color, float tone) { UNBUILT(); }
// A std::string_view does not own its text and need not end in a null character, so it must not be
// stored or passed on as a C string.
bool UICommon::IsSpecialEmoticon(std::string_view text) { UNBUILT(); }
std::string UICommon::GetSpecialEmoticonFilter(const std::string& text) { UNBUILT(); }
std::string UICommon::InsertSpace(const std::string& text) { UNBUILT(); }
void UICommon::HideDestroy(const Ref<GameObject>& go) { UNBUILT(); }
void UICommon::DestroyAllChild(const Ref<GameObject>& transform, size_t startIndex) { UNBUILT(); }
// The second argument decides which children are meant: an index in the overload above, a child to
// spare here.
void UICommon::DestroyAllChild(const Ref<GameObject>& transform, const Ref<GameObject>& exceptChild) { UNBUILT(); }
void UICommon::DestroyActiveChild(const Ref<GameObject>& transform, size_t startIndex) { UNBUILT(); }
std::string UICommon::GetPath(const Ref<GameObject>& object, const Ref<GameObject>& top) { UNBUILT(); }
std::string UICommon::GetPathWithoutTop(const Ref<GameObject>& object, const Ref<GameObject>& top) { UNBUILT(); }
// The object found comes back through the last parameter and success through the bool, so test the
// bool first.
bool UICommon::TryFind(const Ref<GameObject>& root, const std::string& path, Ref<GameObject>& found) { UNBUILT(); }
Ref<NGUIBehaviour> UICommon::GetNGUIBehaviourParent(const Ref<GameObject>& transform) { UNBUILT(); }
NGType UICommon::GetNGTypeParent(const Ref<GameObject>& transform) { UNBUILT(); }
// The callback is borrowed by reference for the length of the call. Code that keeps it for later
// has to copy it.
void UICommon::ReflectionSuffix(const Ref<GameObject>& transform,
                                const std::function<void(const Ref<GameObject>&)>& callback)
{
    UNBUILT();
}
void UICommon::UpdateAnchors(const Ref<GameObject>& root) { UNBUILT(); }
void UICommon::SetEnable(const Ref<Button>& button, bool enable, bool onlyBlock) { UNBUILT(); }
void UICommon::DisableTimer(const Ref<Button>& button, float seconds) { UNBUILT(); }
void UICommon::SetDragContent(const Ref<UIScrollView>& scrollView, const Ref<GameObject>& content, bool vertical)
{
    UNBUILT();
}
void UICommon::SetDragContent(const Ref<Table>& table, const Ref<GameObject>& content, bool vertical) { UNBUILT(); }
void UICommon::TouchPosition(const Ref<GameObject>& transform, Vec3 offset) { UNBUILT(); }
void UICommon::SetPivotSafeChild(const Ref<Widget>& widget, Pivot pivot, const Action& action) { UNBUILT(); }
void UICommon::UpdateToggle(const Ref<ToggledObjects>& objects, bool state) { UNBUILT(); }
EventList::Entry UICommon::EventDelegateParameter(const Ref<Component>& target, const std::string& methodName,
                                                  Json value)
{
    UNBUILT();
}
Vec3 UICommon::BezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) { UNBUILT(); }
// This and the Task functions below take their callbacks and lists by value, so that the task can
// own what it runs after the caller has returned. References in their place could dangle.
Task UICommon::NextFrame(std::vector<Action> actions) { UNBUILT(); }
Task UICommon::WaitActive(Ref<GameObject> go, Action action) { UNBUILT(); }
// WaitTrueSeconds() has exactly the same parameter types, so the compiler does not notice if one
// is called in place of the other.
Task UICommon::WaitTrue(Callback<bool()> func, Action action) { UNBUILT(); }
Task UICommon::WaitTrueSeconds(Callback<bool()> func, Action action) { UNBUILT(); }
Task UICommon::WaitSeconds(float seconds, std::vector<Action> actions) { UNBUILT(); }
// The two callbacks have different types: the repeated one receives an int32_t, the one for the
// end receives nothing.
Task UICommon::WaitSecondsRepeat(float seconds, int32_t count, Callback<void(int32_t)> action, Action actionEnd)
{
    UNBUILT();
}
