/*
 * Connects the controls of the settings window with the fields of UserSetting, and handles key
 * bindings, language, channel, logout, linked accounts and coupons. Each Tie() registers a handler
 * that writes a touched control's value to its field, and adds a function to show_ that does the
 * reverse. created() ties the controls once; OnOpen() loads the stored settings and runs show_
 * through UpdateData(). Changes reach memory at once, but storage when the window closes or the
 * game quits. Replies from servers can arrive after the window has closed, so their handlers do
 * not hold on to it.
 */
#include "hud/InterSetting.h"

#include "core/CoroutineAgent.h"
#include "core/Culture.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "device/NativeManager.h"
#include "device/Purchase.h"
#include "device/SocialManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Theme.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchHandler.h"
#include "engine/Utf8.h"
#include "features/quests/Journey.h"
#include "hud/InterChannel.h"
#include "hud/InterMainQuickSlot.h"
#include "net/ControlService.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "net/SocketMng.h"
#include "net/StartupServices.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/BadgeManager.h"
#include "ui/InterWebView.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/SceneChanger.h"

#include <cmath>

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterSetting.prefab", InterSetting)

constexpr int32_t signsOut = 14, goesBack = 15;

// Shared with the rest of the game, so a change takes effect wherever the field is read, even
// before it is saved.
UserSetting& setting() { return GameData::userSetting; }

/// Whether the current change of a control results from a touch.
bool isTouched() { return static_cast<bool>(Touch::current()); }

/// Asks a question. If the player agrees, runs `yes`, after leaving the dungeon if necessary. `question`: id of the text.
void ask(int32_t question, const Action& yes)
{
    // The action is copied into the handler because the answer comes after ask() has returned.
    MessageBox::Ask(
        TableHelper::GetString(question), [yes] { LeaveDungeonFor(yes); }, {}, NGType::Setting);
}
} // namespace

// ---- Options

template <size_t n> void InterSetting::Tie(const Toggles<n>& group, int32_t UserSetting::*field, Apply apply)
{
    // The position in the group is the stored value: choosing the third toggle writes 2. The order
    // of the toggles in the layout must therefore match the meaning of the field.
    for (size_t i = 0; i < n; ++i)
        group[i]->onChange.add({this, [toggle = group[i], field, apply, value = static_cast<int32_t>(i)] {
                                    // Choosing one toggle also switches another off, which reports
                                    // a change as well. Only the one that is now on may write its
                                    // value.
                                    if (!isTouched() || !toggle->value()) return;
                                    setting().*field = value;
                                    if (apply) (setting().*apply)();
                                }});
    // Holds the group by reference, so the array must live as long as show_. A copied or temporary
    // array must not be passed here.
    show_.emplace_back(this, [&group, field] {
        const auto value = static_cast<size_t>(setting().*field);
        // A stored value outside the group leaves the toggles unchanged. Negative values are
        // covered, too, since they become very large as size_t.
        if (value < n) group[value]->setWithoutNotice(true);
    });
}

void InterSetting::Tie(const Ref<Toggle>& toggle, bool UserSetting::*field)
{
    toggle->onChange.add({this, [toggle, field] {
                              if (isTouched()) setting().*field = toggle->value();
                          }});
    // Showing a value must not count as a change, hence the setter without notice.
    show_.emplace_back(this, [toggle, field] { toggle->setWithoutNotice(setting().*field); });
}

void InterSetting::Tie(const Ref<Slider>& slider, int32_t UserSetting::*field, const Ref<Label>& label, Apply apply,
                       int32_t most, const char* unit)
{
    // Reads the field and not the slider, so the label shows the rounded value that is really
    // stored.
    const auto tell = [label, field, unit] { label->setText(std::to_string(setting().*field) + unit); };
    slider->onChange.add({this, [=] {
                              if (!isTouched()) return;
                              const float value = slider->value() * static_cast<float>(most);
                              // The slider runs from 0 to 1, the field from 0 to `most`. With 30,
                              // a position of 0.42 gives 12.6 and is stored as 13. Rounding
                              // prevents a value such as 11.99 from losing a whole unit in the
                              // cast.
                              setting().*field = static_cast<int32_t>(std::nearbyint(value));
                              // Called for every slider, whatever its field. That is why
                              // sliderAutoAttackRange can be tied without an `apply` of its own.
                              setting().UpdateAutoAttackRange();
                              if (apply) (setting().*apply)();
                              tell();
                          }});
    show_.emplace_back(this, [=] {
        // The reverse conversion: a stored 12 of 30 places the slider at 0.4.
        slider->setWithoutNotice(static_cast<float>(setting().*field) / static_cast<float>(most));
        tell();
    });
}

void InterSetting::created()
{
    using S = UserSetting;
    // Ties with a third argument apply the change immediately. For the others, storing the value
    // is enough, because whoever needs the field reads it.
    Tie(toggleResolution, &S::resolution, &S::UpdateResolution);
    Tie(toggleQuality, &S::quality, &S::UpdateQuality);
    Tie(toggleShadow, &S::shadow, &S::UpdateShadow);
    Tie(toggleFx, &S::fx);
    Tie(toggleCostumeFx, &S::costumeFX, &S::UpdateCostumeFX);
    Tie(toggleShake, &S::shake);
    Tie(togglePlayerFilter, &S::playerFilter, &S::UpdatePlayerFilter);
    // The labels are assigned by index: 0 for the player range, 1 to 4 for the volumes, 5 and 6
    // for the potions. A new label in the layout must not shift them.
    Tie(sliderPlayerRange, &S::playerRange, labelPercent[0], &S::UpdatePlayerRange);
    Tie(toggleTouchMove, &S::touchMove);
    Tie(toggleAllowFriend, &S::allowFriend);
    Tie(toggleAllowMunpa, &S::allowMunpa);
    Tie(toggleAllowHero, &S::allowHero);
    Tie(sliderMainVolume, &S::mainVolume, labelPercent[1], &S::UpdateMainVolume);
    Tie(sliderBgmVolume, &S::bgmVolume, labelPercent[2], &S::UpdateBgmVolume);
    Tie(sliderVoiceVolume, &S::voiceVolume, labelPercent[3], &S::UpdateVoiceVolume);
    Tie(sliderEffectVolume, &S::effectVolume, labelPercent[4], &S::UpdateEffectVolume);
    Tie(toggleKeepScreenOn, &S::keepScreenOn, &S::UpdateKeepScreenOn);
    Tie(sliderAutoAttackRange, &S::autoAttackRange, labelAutoAttackRange, nullptr, 30, "m");
    Tie(toggleAutoAttackReturn, &S::autoAttackReturn);
    Tie(sliderAutoPotionHPValue, &S::autoPotionHPValue, labelPercent[5]);
    Tie(sliderAutoPotionMPValue, &S::autoPotionMPValue, labelPercent[6]);
    Tie(toggleAutoPotionHPType, &S::autoPotionHPType);
    Tie(toggleAutoPotionMPType, &S::autoPotionMPType);
    Tie(toggleEvadeMonster, &S::evadeMonster);
    Tie(toggleAutoSummon, &S::autoSummon);
    // Looks the window up at each click instead of keeping a reference from the time of creation.
    const auto slots = [] { return window<InterMainQuickSlot>(NGType::MainQuickSlot); };
    for (int32_t kind : {0, 1})
        for (const auto& toggle : kind == 0 ? toggleAutoPotionHPType : toggleAutoPotionMPType)
            toggle->onClick.add({this, [=] { slots()->ChoosePotion(kind, -1); }});
    toggleAutoSummon->onClick.add({this, [=] {
                                       // Takes over the value that the tied onChange handler
                                       // writes, so that one has to run before onClick.
                                       slots()->bShowSummon = setting().autoSummon;
                                       slots()->SetSummon();
                                   }});

    ShowLanguages();
    const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    // Without a service entry, both controls keep the state that the layout gives them. The
    // inquiry button, in contrast, is then hidden, because its address comes from that entry.
    if (service) {
        inputCoupon->object()->setActive(!service->IsFlag(StartupFlag::COUPON));
        btnQA->object()->setActive(!service->IsFlag(StartupFlag::COUPON));
    }
    btnInquire->object()->setActive(service && !service->IsFlag(StartupFlag::POPUP) && !service->questions.empty());
    labelVersion->setText(GameData::Inst()->szVersion);
    labelPlayerId->setText(std::to_string(user().dwPlayerID));
}

void InterSetting::OnOpen()
{
    NGUIBehaviour::OnOpen();
    // Must come before UpdateData(), which copies the fields into the controls.
    GameData::LoadUserSetting();
    ShowChannel();
    AskForKey({}); // the keyboard layout may have changed
    UpdateData();
    NGUIManager::instance()->AddFocusObject(object());
}

void InterSetting::OnClose(bool bBack)
{
    // `bBack` makes no difference here: the settings are saved however the window closes.
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    GameData::SaveUserSetting();
    // Uses Get() with a check because the manager may no longer exist when the window closes, for
    // example while the game shuts down.
    if (const auto windows = NGUIManager::Get()) windows->RemoveFocusObject(object());
}

/// Saves changes if the game is closed while the window is open.
void InterSetting::quitting()
{
    if (bOpened) GameData::SaveUserSetting();
}

void InterSetting::UpdateData()
{
    // Runs the functions in the order of the ties. They use setters without notice, so nothing is
    // written back to the settings.
    for (const Action& show : show_) show();
    SocialUpdate();
}

void InterSetting::OnClickTab01() { Analytics::LogEvent("settings_game"); }
void InterSetting::OnClickTab02() { Analytics::LogEvent("settings_device"); }
void InterSetting::OnClickTab03() { Analytics::LogEvent("settings_battle"); }
void InterSetting::OnClickTab04() { Analytics::LogEvent("settings_info"); }
void InterSetting::OnClickTab05() { Analytics::LogEvent("settings_keys"); }

// ---- Key bindings

void InterSetting::ShowKeys()
{
    // The table is rebuilt completely on each change, so references to its rows must not be kept.
    UICommon::DestroyActiveChild(uiTableKeys->object());
    const auto lines = Keys::Lines();
    // Rounds up, so that the last column may be shorter: 7 lines in 2 columns give (7 + 1) / 2 = 4
    // per column. The minimum of 1 prevents a division by zero.
    const size_t columns = static_cast<size_t>(std::max(uiTableKeys->columns, 1)),
                 perColumn = (lines.size() + columns - 1) / columns;
    for (size_t i = 0; i < columns * perColumn; ++i) {
        const size_t number = i % columns * perColumn + i / columns; // column by column
        const Keys::Line line = number < lines.size() ? lines[number] : Keys::Line();
        const auto row = baseKey.copy(uiTableKeys->object());
        // The first condition is necessary: two empty optionals compare equal, so fixed lines
        // would otherwise appear as asked while no key is awaited.
        const bool isAsked = line.use && line.use == asksFor_;
        row->SetData(isAsked ? Localization::text("Keys.Press") : line.keys, line.does);
        UICommon::Show(row->spriteSelect, isAsked);
        if (!line.use) {
            row->labelName->setColor(Theme::color("ash")); // fixed key binding
            continue;
        }
        // Highlights an action that has no key at present.
        if (Keys::Caption(*line.use).empty()) row->labelName->setColor(Theme::color("rose"));
        // A second click on the same row cancels the request. `use` is captured by value because
        // `line` ends with this pass of the loop.
        row->onClick = {this, [this, use = line.use](const auto&) { AskForKey(use == asksFor_ ? std::nullopt : use); }};
    }
    uiTableKeys->reposition();
}

// Sets the action that waits for a key, or none, and redraws the table so that the highlighted row
// matches asksFor_.
void InterSetting::AskForKey(std::optional<KeyFor> use)
{
    asksFor_ = use;
    ShowKeys();
}

void InterSetting::updated()
{
    if (!asksFor_) return;
    // Only the first of several keys pressed in the same frame counts; 0 stands for none.
    const int place = Touch::placesPressed().empty() ? 0 : Touch::placesPressed().front();
    // Escape cancels and therefore cannot be assigned here. Hiding the table, for instance by
    // changing to another tab, cancels as well, so that a later key press is not taken for a
    // binding.
    const bool isOver = place == Key::escapePlace || !uiTableKeys->isActive();
    // If Keys::Change() rejects the key, the request remains and the next key is tried.
    if (isOver || (place != 0 && Keys::Change(*asksFor_, place))) AskForKey({});
}

void InterSetting::OnClickUsualKeys()
{
    Keys::Restore();
    // Ends a pending request and redraws the rows with the restored keys.
    AskForKey({});
}

// ---- Language

void InterSetting::ShowLanguages()
{
    for (const auto& language : Localization::languages()) {
        const auto row = baseLanguage.copy(uiTableLanguage->object());
        row->object()->name = language.name;
        row->label->setText(Culture::of(language.code).languageName());
        // Marks the current language without triggering the handler, which is added afterwards.
        row->setWithoutNotice(language.name == Localization::language().name);
        row->onChange.add({this, [row, name = language.name] {
                               // Switching to another row also reports a change of the previous
                               // one, which is now off and must not set its language again.
                               if (isTouched() && row->value()) ChangeLanguage(name);
                           }});
    }
    uiTableLanguage->reposition();
}

void InterSetting::ChangeLanguage(const std::string& languageName)
{
    // If the language cannot be set, nothing is saved and no text is refreshed.
    if (!Localization::setLanguage(languageName)) return;
    Settings::save();
    const auto windows = NGUIManager::instance();
    windows->RemoveNGUI();
    windows->UpdateLanguage();
    EntityMgr::instance()->UpdateLanguage();
    TableManager::instance()->UpdateLanguage();
    Log::information("OnChangeLanguage " + languageName);
}

void InterSetting::UpdateLanguage()
{
    // These texts are put together in code, so they are built again here.
    ShowChannel();
    ShowKeys();
}

// ---- Channel

void InterSetting::ShowChannel()
{
    labelChannel->setText(TableHelper::GetString(268) + std::to_string(GameData::Inst()->nChannelID));
}

void InterSetting::OnClickChannel()
{
    const auto window = NGUIManager::instance()->GetUI<InterChannel>(NGType::Channel, true);
    // Set before the window opens, so that it is in place for the first choice. The label follows
    // after a fixed delay of one second, because it reads nChannelID, which must have changed by
    // then.
    window->actionChange = {this, [this] {
                                // Waits until the player is in the new channel.
                                CoroutineAgent::DelaySecondsRoutine({this, &InterSetting::ShowChannel}, 1);
                            }};
    window->OnOpen();
}

// ---- Logout and character selection

void InterSetting::OnClickSelectWnd()
{
    ask(goesBack, [] {
        NGUIManager::instance()->UIGameExit(true);
        EntityMgr::instance()->DeleteMyChar();
        GameData::Inst()->reSelect = true;
        // The scene change below does not wait for this logout; the callback merely records the
        // new state of the connection. OnClickExit(), in contrast, restarts the game from within
        // the callback.
        packets().GameLogout([] { SocketMng::Inst()->SetBehaviorState(SocketMng::BehaviorState::Logout); });
        SceneChanger::Inst()->ChangeScene("CHR_Generate");
    });
}

void InterSetting::OnClickExit()
{
    ask(signsOut, [] {
        // The badge checks are stopped before the logout begins, and not in its callback.
        BadgeManager::instance()->StopCheck();
        packets().GameLogout([] { SceneChanger::Reboot("Intro", true); });
    });
}

// ---- Linked accounts

void InterSetting::SocialUpdate()
{
    const auto accounts = SocialManager::instance();
    // Asks SocialManager each time instead of keeping a copy, so this must be called after every
    // change of a link.
    objGoogle->setActive(accounts->IsAuthentication(AuthType::Google));
    objFacebook->setActive(accounts->IsAuthentication(AuthType::FaceBook));
    objApple->setActive(accounts->IsAuthentication(AuthType::Apple));
}

void InterSetting::OnClickGoogle() { Link(AuthType::Google); }
void InterSetting::OnClickFacebook() { Link(AuthType::FaceBook); }
void InterSetting::OnClickApple() { Link(AuthType::Apple); }

/// Links the account to another sign-in provider. Completes this even if the window closes meanwhile.
void InterSetting::Link(AuthType type)
{
    const auto accounts = SocialManager::instance();
    // An account that is already linked is left alone; tapping its button does not unlink it.
    if (accounts->IsAuthentication(type)) return;
    // Captures the type and not the window, because the reply may come after the window has been
    // closed.
    const auto finish = [type](ReturnCode result, const Json& reply) {
        NativeManager::HideIndicator();
        const int64_t code = reply["returncode"].toInt();
        // Both conditions are needed: `result` tells whether the request went through, and the
        // code 1 whether the server accepted the link.
        if (result == ReturnCode::OK && code == 1) {
            SocialManager::instance()->Reentrance(type);
        } else {
            SocialManager::instance()->Logout(type, {}); // otherwise the account would count as linked
            // A negative code selects the server's own error message. With a reply of -5 the
            // player sees error -5; a failed request, or a code of 0, gives the general connection
            // error.
            if (result == ReturnCode::OK && code < 0)
                TableHelper::ErrorMessage(static_cast<int32_t>(code));
            else
                MessageBox::Set(Localization::text("ErrorConnect"));
        }
        // Looks the window up again and refreshes its marks only if it is still shown.
        if (const auto window = shownWindow<InterSetting>(NGType::Setting)) window->SocialUpdate();
    };
    // The indicator must disappear on every path: a failed login hides it directly, otherwise
    // `finish` does so.
    NativeManager::ShowIndicator();
    // The callback belongs to SocialManager and not to this window, so it survives closing. The
    // account is read now, before the login starts, so that the link goes to the one that was
    // active when the player tapped.
    accounts->Login(type, {accounts, [type, finish, account = GameData::Inst()->mainAccount](bool success) {
                               if (!success) return NativeManager::HideIndicator();
                               ControlService::instance()->RequestAuth(account, type, finish);
                           }});
}

// ---- Coupons and support

void InterSetting::OnClickCoupon()
{
    // Copied codes often come with spaces around them. If nothing but spaces was entered, no
    // request is sent.
    const std::string code(trimmed(inputCoupon->text()));
    if (code.empty()) return;
    const Json body = Json::object({{"playerid", user().dwPlayerID}, {"couponid", code}});
    Leaderboard::instance()->Request("couponcheck", body, [](ReturnCode result, const Json& reply) {
        constexpr int32_t accepted = 385;
        // Read before the result is checked, but used only if the request succeeded.
        const int64_t code = reply["returncode"].toInt();
        if (result != ReturnCode::OK)
            MessageBox::Set(Localization::text("ErrorConnect"));
        else if (code == 1)
            MessageBox::Set(TableHelper::GetString(accepted));
        else if (code < 0)
            TableHelper::ErrorMessage(static_cast<int32_t>(code));
    });
}

void InterSetting::OnClickInquire()
{
    // Checks the service again, although created() hides the button without one, because the entry
    // is fetched anew for each tap.
    if (const Service* const service = StartupServices::instance()->GetService(Purchase::GetMarkeType()))
        InterWebView::OpenUrl(service->questions, Localization::text("문의 접수"));
}
