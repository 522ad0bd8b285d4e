/*
 * Leads the player from the faction page through the figure's intro to naming and creating a
 * character. A new choice goes through UpdateInfo(), which drops the old intro and asks the scene
 * for a figure; IntroActionStart() takes that figure's animator. The job panel stays hidden during
 * the intro until updated() sees its end and calls IntroActionEnd(). Creation runs from
 * OnClickCreate() through the server's name check and a confirmation to CreatePlayer(). Two guards
 * cover the waiting times: sendRequest for a running creation, check_ for outdated name replies.
 */
#include "frontend/ViewCreateChar.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/CameraClips.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Time.h"
#include "frontend/CharacterSelect.h"
#include "net/Leaderboard.h"
#include "net/protocol/ErrorCode.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableHelper.h"
#include "ui/MessageOffer.h"

namespace
{
COMPONENT(ViewCreateChar)
} // namespace

void ViewCreateChar::created()
{
    inputnick->characterLimit = 8;
    inputnick->setPlaceholder(Localization::text("CharactersName"));
}

// Each activation starts again at the faction page. The job panel appears later, from
// IntroActionEnd().
void ViewCreateChar::enabled()
{
    viewSelectJob->object()->setActive(false);
    goSelectFaction->setActive(true);
}

void ViewCreateChar::Clear()
{
    _SelectClass = eCLASS::CLASS_1;
    _SelectGender = eGENDER::GENDER_MALE;
    _SelectFaction = eFACTION::FACTION_ORDER;
    inputnick->setWithoutNotice("");
    sendRequest = selectFaction = false;
    selectedAnimater = nullptr;
}

void ViewCreateChar::ChooseFaction(eFACTION faction)
{
    _SelectFaction = faction;
    goSelectFaction->setActive(false);
    // Marks the choice as in progress. updated() ends an intro only while this is set, and
    // IntroActionEnd() clears it.
    viewSelectJob->isCharSelecting = true;
    viewSelectJob->ShowJobFx(_SelectClass);
    UpdateInfo();
}

void ViewCreateChar::UpdateInfo()
{
    // The task must stop before selectedAnimater is cleared, or it could set the old figure's
    // animator again a frame later.
    intro_.stop(); // intro of the previous choice
    film()->finish();
    selectedAnimater = nullptr;
    if (scene->currentState() == CharacterSelect::_State::Create)
        scene->CreateTempChar(_SelectClass, _SelectGender, _SelectFaction);
}

// ---- Intro animation

void ViewCreateChar::IntroActionStart(const Ref<Animator>& animator)
{
    if (animator && !selectFaction) { // immediately, because the figure would otherwise idle for a moment
        animator->trigger("anim_Start");
        film()->play(
            StringMng::Format("MC{0}_CharacterCreate_CameraAni_Legacy", GameData::GetSourceName(_SelectClass, false)));
    }
    // Only one intro task may run, because the tasks share selectedAnimater and introEnd_.
    intro_.stop();
    intro_ = startTask(IntroAction(animator));
}

Task ViewCreateChar::IntroAction(Ref<Animator> animator)
{
    co_await NextFrame();
    // updated() does nothing without this animator, so after UpdateInfo() has cleared it, the wait
    // for the end begins a frame after the trigger.
    selectedAnimater = animator;
    constexpr double longest = 10; // seconds; the existing clips take two
    // Latest end in case the animator never reaches the state that updated() waits for. Without it
    // the job panel could stay hidden.
    introEnd_ = Time::game() + longest;
    // With no animator or no intro to play, the panel opens at once instead of waiting for
    // updated().
    if (!animator || selectFaction) {
        IntroActionEnd();
        co_return;
    }
    viewSelectJob->object()->setActive(false);
    // The sounds are ordered in pairs, male first: class 1 gives 0 for male and 1 for female,
    // class 3 female gives 2 * 3 - 1 = 5. An index past the list plays nothing.
    const auto voice = static_cast<size_t>(2 * +_SelectClass - (_SelectGender == eGENDER::GENDER_MALE ? 2 : 1));
    if (voice < enterSounds.size()) AudioManager::instance()->PlayVoice(enterSounds[voice]);
}

void ViewCreateChar::updated()
{
    // The hidden panel shows that IntroAction() has really started an intro. IntroActionEnd()
    // opens the panel and clears isCharSelecting, so this runs once for each intro.
    if (selectedAnimater && viewSelectJob->isCharSelecting && !viewSelectJob->object()->isOn() &&
        (selectedAnimater->state() == "CharacterCreate_Armed_Wait" || Time::game() > introEnd_))
        IntroActionEnd();
}

void ViewCreateChar::disabled() { film()->finish(); }

Opt<CameraClips> ViewCreateChar::film()
{
    const auto camera = Camera::main();
    return camera ? camera->object()->get<CameraClips>() : nullptr;
}

void ViewCreateChar::IntroActionEnd()
{
    film()->finish();
    // Skipping the intro applies to one figure only, so the next change of class or gender plays
    // it again.
    selectFaction = false;
    viewSelectJob->isCharSelecting = false;
    viewSelectJob->object()->setActive(true);
    viewSelectJob->ShowChoice();
    labelTitle->setText(GameData::GetClassName(_SelectClass));
    labelDescription->setText(TableHelper::GetClassDescription(_SelectClass));
    SetAbilitySprite();
    AudioManager::instance()->PlayOneShot("UI", "s_ui_sliding_01");
}

void ViewCreateChar::SetAbilitySprite()
{
    // Stays at five zeros if the table has no row for the class.
    std::array<float, 5> values{};
    constexpr int32_t grown = 150;
    if (const auto* const row = TableHelper::FindCreatureAbilityTable(+_SelectClass, grown)) {
        const auto ability = [&](eABILITY a) { return row->info.value[+a]; };
        using enum eABILITY;
        // Each value is divided by its own scale to make the five comparable: 17000 health gives
        // 0.5, and defences of 1200 and 900 give 2100 / 3000 = 0.7.
        values = {ability(HEALTH_POINT) / 34000, (ability(PHYSICAL_DEFENCE) + ability(MAGICAL_DEFENCE)) / 3000,
                  ability(CRITICAL_HITRATE) / 1500, ability(MANA_POINT) / 18000,
                  (ability(PHYSICAL_OFFENCE_MIN) + ability(MAGICAL_OFFENCE_MIN)) / 5200};
    }
    spriteAbility->SetValue(values);
}

// ---- Name

void ViewCreateChar::OnClickCreate()
{
    if (sendRequest) return;
    Analytics::LogEvent("login_create_character");
    const std::string name(trimmed(inputnick->text()));
    const auto player = std::make_shared<SelectBuildChar>(); // the choice can change during the name check
    player->nickname = name;
    player->wclass = _SelectClass;
    player->gender = _SelectGender;
    player->faction = _SelectFaction;
    player->facestyle = player->hairstyle = player->voicestyle = 1;
    // Nothing is sent for creation yet: the reply opens ConfirmName(), and only a yes there
    // reaches CreatePlayer() with this copy of the choice.
    CheckName(name, {this, [this, player] { ConfirmName(player); }});
}

/// Shows the name in large letters, and asks the player to confirm it, because changing it later needs an item.
void ViewCreateChar::ConfirmName(const Held<const SelectBuildChar>& player)
{
    constexpr int32_t largeLetters = 44;
    const auto answered = [this, player](bool isRight) {
        if (isRight) CreatePlayer(*player);
    };
    MessageOffer question(UserText(player->nickname).ToString(), {this, answered}, 0, MessageBox::BS_OKCANCEL,
                          Localization::text("CharactersNameRight"), NGType::None, Label::Alignment::Center,
                          largeLetters);
    question.button1 = {Localization::text("CharactersCreate")};
    MessageBox::Set(question);
}

void ViewCreateChar::OnCheckNickName()
{
    CheckName(std::string(trimmed(inputnick->text())), [] { MessageBox::Set(TableHelper::GetString(1)); });
}

void ViewCreateChar::CheckName(const std::string& name, Action allowed)
{
    constexpr uint32_t writeFirst = 839;
    if (name.empty()) return MessageBox::Set(TableHelper::GetString(writeFirst));
    if (GameData::IsBannedName(name)) return TableHelper::ErrorMessage(ErrorCode::ERROR_REGIST_BANNAME);
    // Each request takes the next number. If check 4 is still open when check 5 starts, reply 4
    // finds check_ at 5 and is dropped, so it cannot approve a name that has since been replaced.
    const auto onReply = [this, allowed, check = ++check_](ReturnCode result, const Json& reply) {
        if (check != check_) return;
        if (result != ReturnCode::OK) return MessageBox::Set(Localization::text("ErrorConnect"));
        const auto code = static_cast<int32_t>(reply["returncode"].toInt());
        // Code 1 means that the name may be used. Other codes go to the error message as they are.
        code == 1 ? allowed() : TableHelper::ErrorMessage(code);
    };
    Leaderboard::instance()->ReqCheckNickname(name, {this, onReply});
}

void ViewCreateChar::CreatePlayer(const SelectBuildChar& player)
{
    // Checked again because OnClickCreate() tested the flag before the name check and the
    // question, and a creation may have begun since then.
    if (sendRequest) return;
    sendRequest = true;
    scene->CreatePlayer(player);
}

void ViewCreateChar::OnChangeNickname() { Analytics::LogEvent("login_change_nick"); }

void ViewCreateChar::OnClickBack()
{
    if (sendRequest) return; // the character is being created
    // Makes an open name check outdated, so its reply cannot bring up the confirmation after the
    // player has left.
    ++check_;
    // Without any displayed character the selection view has no figure to return to, so this
    // leaves by the Back state.
    scene->SetCurrentState(scene->viewselectchar->HasFigures() ? CharacterSelect::_State::Select
                                                               : CharacterSelect::_State::Back);
}
