/*
 * Offers class, gender and faction, and previews the skills of the choice. A pressed toggle stores
 * the choice in ViewCreateChar and calls ShowNewChoice(), which requests a new figure and refills
 * the skill slots; isCharSelecting turns away class and faction presses until the figure's intro
 * is over. A pressed skill starts ShowSkillAction(), a task that darkens the scene, moves the main
 * camera and slows the game. It saves the old view in before_ first, and EndSkillAction() restores
 * everything from there, whether the task has finished or was stopped halfway.
 */
#include "frontend/ViewSelectJob.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/ui/Touch.h"
#include "frontend/CharacterSelect.h"
#include "player/GameData.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/NGUIManager.h"
#include "world/effects/Backdrop.h"

namespace
{
COMPONENT(ViewSelectJob)

// Settings of a skill preview: share of the animation before slow motion, and the camera. The figure at the origin faces -z.
struct Direction
{
    const char* clip;
    // Counted from the end of the clip's first quarter, so 0.3 starts the close-up at 0.55 of the
    // clip. Keep it below 0.4: the way back takes 0.4 - slowAfter of the length, and at 0 or less
    // move() would leave the camera where it is.
    float slowAfter = 0.3f;
    Vec3 camera{2.6f, 1.9f, -2.5f};
};
constexpr Vec3 farther{4.2f, 3.3f, -4.3f};
constexpr Direction usual{""}, directions[] = {
                                   {"AMCK0208", 0.2f},
                                   {"AMCK0302", 0.25f},
                                   {"BMCK0308", 0.3f, farther},
                                   {"AMCS0305", 0.3f, {4.4f, 2.6f, -4.5f}},
                                   {"BMCS0310", 0.22f, farther},
                                   {"AMCB0310", 0.3f, farther},
                                   {"AMCE0307", 0.2f},
                                   {"BMCE0300", 0.2f},
                                   {"BMCE0313", 0.1f},
                                   {"AMCD0208", 0.2f},
                                   {"AMCD0302", 0.2f},
                                   {"AMCD0303", 0.1f},
                                   {"BMCD0305", 0.3f, farther},
                                   {"BMCD0307", 0.3f, farther},
                                   {"BMCD0312", 0.3f, {4.9f, 3.3f, -3.4f}},
};
const Direction& directionOf(const std::string& clip)
{
    // The std::string makes this a comparison of text, not of pointers. Clips that are not listed
    // get the usual settings.
    const auto found = std::ranges::find(directions, clip, &Direction::clip);
    return found == std::end(directions) ? usual : *found;
}

float lengthOf(const Animator& animator, const std::string& name)
{
    // Stands in for the length, in seconds, if the controller, the state or its clip cannot be
    // found, so that the preview still has a duration.
    constexpr float whenUnknown = 2;
    if (!animator.controller()) return whenUnknown;
    const auto& states = animator.controller()->once;
    // The names differ: the caller knows the state's shown name, and the state leads to the clip
    // that has the length.
    const auto state = std::ranges::find(states, name, &AnimatorController::State::shownName);
    if (state == states.end()) return whenUnknown;
    for (const Clip* clip : animator.clips())
        if (clip->name == state->clip) return clip->length;
    return whenUnknown;
}

// Starts fast and slows down: halfway through the time, 0.5 * 1.5 = 0.75 of the way is done.
float easeOut(float t) { return t * (2 - t); }
// Starts slowly and speeds up: halfway through the time, 0.25 of the way is done.
float easeIn(float t) { return t * t; }

/// Moves an object to a position and rotation relative to its parent. `bend`: easing function.
Task move(Ref<GameObject> object, Vec3 to, Vec3 angles, float seconds, float (*bend)(float))
{
    // The start is read once, relative to the parent at that time, so a new parent must be set
    // before this task begins.
    const Vec3 from = object->position();
    const Quat before = object->rotation(), after = Quat::euler(angles);
    for (float passed = 0; passed < seconds;) {
        co_await NextFrame();
        // The limit makes the last step exactly 1, which both easing functions map to 1, so the
        // object ends precisely at its target even if a frame is long.
        passed = std::min(passed + Time::step(), seconds);
        const float t = bend(passed / seconds);
        object->setPosition(lerp(from, to, t));
        object->setRotation(turn(before, after, t));
    }
}
} // namespace

void ViewSelectJob::created()
{
    constexpr int32_t sixthClass = 26;
    const auto* const limit = TableManager::instance()->mTableContentLimit.Find(sixthClass);
    // The last class stays hidden until the service step reaches the one in its limit row. Without
    // such a row it is offered.
    if (limit && GameData::Inst()->dwServiceStep < limit->dwServiceStep) toggleJob.back()->object()->setActive(false);
    for (const auto& job : toggleJob) job->onChange.add(this, &ViewSelectJob::OnClickJob);

    dummyObject = GameObject::create("dummy");
    const auto stage = Scenes::findObject("CHR_Generate");
    // Without the stage, darkCamera and darkQuad stay empty, and ShowSkillAction() ends before it
    // changes anything.
    if (!stage) return;
    darkCamera = stage->find("DarkCamera");
    darkQuad = stage->find("DarkCamera/DarkQuad");
    fxObj = stage->find("FX");
}

// ---- Choice

void ViewSelectJob::ShowChoice()
{
    const auto& choice = *scene->viewcreatechar;
    // The enums count from 1 and the toggles from 0, so value 1 is toggle 0. Setting them without
    // notice keeps the click handlers from running and choosing again.
    toggleFaction.at(static_cast<size_t>(+choice._SelectFaction - 1))->setWithoutNotice(true);
    toggleJob.at(static_cast<size_t>(+choice._SelectClass - 1))->setWithoutNotice(true);
    toggleGender.at(static_cast<size_t>(+choice._SelectGender - 1))->setWithoutNotice(true);
    UpdateSkill();
}

/// Shows the figure and the skills for the newly chosen class, gender or faction.
void ViewSelectJob::ShowNewChoice()
{
    // Set before the figure is requested. Further class and faction presses are refused until
    // ViewCreateChar::IntroActionEnd() clears it.
    isCharSelecting = true;
    scene->viewcreatechar->UpdateInfo();
    UpdateSkill();
}

void ViewSelectJob::OnClickJob()
{
    const Ref<Toggle> pressed = Toggle::current();
    // Reacts only to a touch that switches a toggle on, not to changes made by code or to the
    // toggle that goes off.
    if (!Touch::current() || !pressed->value()) return;
    // The press has already moved the toggle, so ShowChoice() puts it back to the stored choice.
    if (isCharSelecting) return ShowChoice();
    Analytics::LogEvent("login_select_job");
    // The place in the list gives the class: the third toggle has index 2 and stands for class 3.
    const auto job = std::ranges::find(toggleJob, pressed) - toggleJob.begin();
    scene->viewcreatechar->_SelectClass = static_cast<eCLASS>(job + 1);
    ShowNewChoice();
    ShowJobFx(scene->viewcreatechar->_SelectClass);
}

void ViewSelectJob::ChooseGender(eGENDER gender)
{
    if (!Toggle::current()->value()) return;
    scene->viewcreatechar->_SelectGender = gender;
    ShowNewChoice();
}

void ViewSelectJob::ChooseFaction(eFACTION faction)
{
    if (!Toggle::current()->value()) return;
    if (isCharSelecting) return ShowChoice();
    Analytics::LogEvent("login_select_faction");
    scene->viewcreatechar->_SelectFaction = faction;
    // Must be set before ShowNewChoice() requests the figure, because IntroActionStart() reads it
    // to skip the intro.
    scene->viewcreatechar->selectFaction = true;
    ShowNewChoice();
}

void ViewSelectJob::ShowJobFx(eCLASS wclass)
{
    if (effect_) effect_->destroy();
    const auto& sign = toggleJob.at(static_cast<size_t>(+wclass - 1));
    auto arrived = [this, sign](const Held<ObjectTemplate>& effect) {
        // Checked again on arrival: after two quick changes of class two loads can be open, and
        // the later arrival must replace the effect of the earlier one.
        if (effect_) effect_->destroy();
        if (effect) effect_ = effect->make(sign->object());
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(
        StringMng::Format("fx/5_ui/Fx_UI_Select_{0}.prefab", GameData::GetSourceName(wclass, false)), {this, arrived});
}

// ---- Skills

void ViewSelectJob::UpdateSkill()
{
    const auto& choice = *scene->viewcreatechar;
    // Packs the choice into one table key: class 2, faction 1, gender 2 gives 200000 + 300 + 10 +
    // 2 = 200312.
    const int32_t kind = +choice._SelectClass * 100'000 + 300 + +choice._SelectFaction * 10 + +choice._SelectGender;
    const auto* const look = TableManager::instance()->mTableMakeEquip.Find(kind);
    if (!look) return;
    for (int32_t i = 0; i < static_cast<int32_t>(skillSlots.size()); ++i) {
        const auto skill = static_cast<int32_t>(look->dwSkillSlot[i]);
        const auto& slot = skillSlots[static_cast<size_t>(i)];
        // Skill number 0 means that the slot is unused for this choice.
        slot->object()->setActive(skill != 0);
        slot->Init(i, skill, {this, &ViewSelectJob::OnClickSkill});
    }
}

void ViewSelectJob::OnClickSkill(const Ref<SkillSlot>& slot)
{
    for (const auto& each : skillSlots) each->SetSelect(each == slot);
    if (!slot->tblSkill) return;
    // The task has to stop before the view is restored, or it would go on moving the camera.
    // Restoring comes before the new start, so that the next preview saves the normal view and not
    // a half-finished one. It also closes an open tooltip, so the new text must follow it.
    preview_.stop();
    EndSkillAction();
    InterToolTip::ShowText(slot->tblSkill->SkillName(), 60, true, {slot->tblSkill->Description()});
    preview_ = startTask(ShowSkillAction(slot->tblSkill->dwMotion_index));
}

void ViewSelectJob::ShowSelectUI(bool on)
{
    for (const auto& part : {uiLeft, uiRight, uiInput}) part->setActive(on);
}

Task ViewSelectJob::Fade(float from, float to)
{
    constexpr int32_t steps = 20;
    for (int32_t step = 1; step <= steps; ++step) {
        // Blends the alpha of a black tint: from 0 to 1, step 5 of 20 gives 0.25, and step 20
        // reaches the target exactly. A fade takes about 0.6 seconds at normal speed.
        darkQuad->get<Model>()->look.tint = {0, 0, 0, lerp(from, to, static_cast<float>(step) / steps)};
        co_await Seconds(0.03f);
    }
}

Task ViewSelectJob::ShowSkillAction(int32_t action)
{
    const Ref<Camera> camera = Camera::main();
    const Ref<Animator> animator = scene->CharObj ? scene->CharObj->getBelow<Animator>() : nullptr;
    // Leaves while before_ is still empty, so there is nothing for EndSkillAction() to undo.
    if (!camera || !animator || !darkCamera || !darkQuad) co_return;
    const Ref<GameObject> eye = camera->object();
    // From here on a preview counts as running. This must be saved before the first change below,
    // because it is the only record of the normal view.
    before_ = {eye->parent(), eye->position(), eye->rotation(), camera->angle, camera->layers, camera->background};

    ShowSelectUI(false);
    // The dark camera takes over the main camera's viewpoint while that is still unchanged, so the
    // fade starts from the picture the player already sees.
    darkCamera->setWorldPosition(eye->worldPosition());
    darkCamera->setWorldRotation(eye->worldRotation());
    darkCamera->setActive(true);
    camera->layers = LayerManager::EntityMask | LayerManager::EntityMineMask | LayerManager::TransparentFXMask;
    camera->background = {0, 0, 0, 0};
    Task darken = Fade(0, 1);
    co_await darken;
    // The exchange of the scene's effects for the preview stage waits until the fade is complete,
    // so that it happens in the dark.
    fxObj->setActive(false);
    stage_ = Backdrop::MakeStage({});

    // Builds the clip name from the motion number: 30308 with the letter K gives "BMCK0308", and
    // 10208 gives "AMCK0208". Only a leading 3 selects B.
    const std::string letter = GameData::GetSourceName(scene->viewcreatechar->_SelectClass, false),
                      clip = StringMng::Format("{0}MC{1}{2:0000}", action / 10'000 == 3 ? "B" : "A", letter,
                                               action % 10'000);
    const Direction& direction = directionOf(clip);
    constexpr Vec3 down{19, -50, 0};
    camera->angle = 47; // wide enough for jumps
    eye->setPosition(direction.camera);
    eye->setRotation(Quat::euler(down));
    // Held for one frame and then set back to 0, so that it works as a single trigger for the
    // skill animation.
    animator->set("Action", static_cast<float>(action));
    co_await NextFrame();
    animator->set("Action", 0);
    const float length = lengthOf(*animator, clip);
    // The waits and moves from here on add up to one clip length: 0.25 + slowAfter + 0.05 + 0.05 +
    // (0.4 - slowAfter) + 0.25 = 1. A change to one share needs a change to another, or the camera
    // and the animation drift apart.
    co_await Seconds(length * 0.25f);

    Time::setScale(0.4f);
    // From now on afterUpdated() keeps dummyObject at this bone, so it is already in place when
    // the camera is attached to it.
    activeCharTrans = Character::FindChildByName("Bip01", scene->CharObj);
    co_await Seconds(length * direction.slowAfter);

    Time::setScale(0.1f);
    // With the dummy as parent, the two close-up moves are relative to the moving body, and the
    // camera follows a jump or a dash.
    eye->setParent(dummyObject);
    co_await EndOfFrame();
    Task near = move(eye, {0.9f, 0.1f, -1.5f}, {0, -30, 0}, length * 0.05f, easeOut);
    co_await near;
    Task around = move(eye, {1.2f, 0.2f, 0}, {0, -90, 0}, length * 0.05f, easeIn);
    co_await around;

    // Ends the close-up: the dummy stops following, and the camera returns to its old parent,
    // because direction.camera is given relative to that one.
    Time::setScale(0.4f);
    activeCharTrans = nullptr;
    eye->setParent(before_->parent);
    co_await EndOfFrame();
    Task back = move(eye, direction.camera, down, length * (0.4f - direction.slowAfter), easeOut);
    co_await back;
    Time::setScale(1);
    co_await Seconds(length * 0.25f);

    // The normal view and the scene's effects return while the picture is still dark, so the last
    // fade reveals them in place. Layers, background and interface follow in EndSkillAction().
    camera->angle = before_->angle;
    eye->setPosition(before_->position);
    eye->setRotation(before_->rotation);
    fxObj->setActive(true);
    if (stage_) stage_->destroy();
    Task lighten = Fade(1, 0);
    co_await lighten;
    EndSkillAction();
}

/// Restores the camera, the game speed and the interface after a skill preview. Does not stop the task `preview_`.
void ViewSelectJob::EndSkillAction()
{
    // An empty before_ means that no preview is running, so this can be called at any time.
    if (!before_) return;
    // Taking the value out also empties before_, so a second call, such as from disabled() after a
    // finished preview, changes nothing.
    const View before = *std::exchange(before_, std::nullopt);
    Time::setScale(1);
    activeCharTrans = nullptr;
    fxObj->setActive(true);
    if (stage_) stage_->destroy();
    darkCamera->setActive(false);
    if (const auto camera = Camera::main()) {
        camera->angle = before.angle;
        camera->layers = before.layers;
        camera->background = before.background;
        // The parent comes first, because the saved position and rotation are relative to it.
        camera->object()->setParent(before.parent);
        camera->object()->setPosition(before.position);
        camera->object()->setRotation(before.rotation);
    }
    ShowSelectUI(true);
    if (const auto windows = NGUIManager::Get(); windows && windows->IsLoadedActive(NGType::ToolTip))
        windows->GetUI(NGType::ToolTip, false)->OnClose(false); // an open tooltip would absorb the next touch
}

void ViewSelectJob::afterUpdated()
{
    // Runs after the normal update, and only during the close-up, when a bone is set.
    if (activeCharTrans) dummyObject->setWorldPosition(activeCharTrans->worldPosition());
}

// Hiding the panel during a preview gives back the game speed, the camera and the interface.
void ViewSelectJob::disabled() { EndSkillAction(); }

void ViewSelectJob::destroyed()
{
    if (dummyObject) dummyObject->destroy(); // may have been destroyed with its scene
}
