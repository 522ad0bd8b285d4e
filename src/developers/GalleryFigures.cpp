/*
 * Gallery pages that show figures, effects and creatures. GalleryStage is the base of most of
 * them: look sets up a camera, a light and a texture that shows the camera's image in a widget,
 * and the other helpers add figures and captions. The camera and light see a single layer, so
 * whatever a page puts on the stage must be on it. A page first calls look, then adds its content
 * and, where things repeat, starts an endless task. The last two pages do without the stage and
 * use the widgets that the game's windows use.
 */
#include "core/LayerManager.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Light.h"
#include "engine/Localization.h"
#include "engine/Model.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "engine/ui/Tweener.h"
#include "engine/ui/UIRoot.h"
#include "net/protocol/records/Creatures.h"
#include "world/AnimationMgr.h"
#include "world/CreaturePicture.h"
#include "world/EntityMgr.h"
#include "world/EntityUINpc.h"
#include "world/PlayerBuildChar.h"
#include "world/RenderTextureMng.h"
#include "world/UIModelTexture.h"

// Gallery pages with figures: all animations, and figures in windows.

namespace
{
/// Base class of gallery pages with 3D content. A separate camera renders the content into the widget `textureStage`.
class GalleryStage : public Component
{
public:
    Ref<Texture> textureStage;
    LAYOUT_FIELDS(textureStage)

protected:
    // Must run before addCaption, which needs camera_ and unit_. Uses the size of textureStage, so
    // the widget must have its final size by then.
    void look(Vec3 from, float angle)
    {
        const auto eye = place("camera", from);
        // The content stands near z = 0 and the camera at a positive z, so half a turn makes it
        // face the content.
        eye->setRotation(Quat::euler({0, 180, 0}));
        camera_ = eye->add<Camera>();
        // The layers are a bit mask, so the layer number becomes a shifted bit. The camera thus
        // leaves out objects of other layers.
        camera_->layers = 1 << LayerManager::NGUI;
        camera_->angle = angle;
        // An alpha of 0 keeps the background transparent, so the widgets behind the stage remain
        // visible.
        camera_->background = {0, 0, 0, 0};
        unit_ = UIRoot::find()->pixelSizeAdjustment();
        camera_->target = RenderTextureMng::Inst()->CreateRenderTexture(textureStage->width(), textureStage->height(),
                                                                        16, RenderTextureFormat::ARGB32);
        // The camera draws into the same texture that the widget shows, so movements appear
        // without copying.
        textureStage->setPicture(camera_->target);

        const auto sun = place("light", {});
        sun->setRotation(Quat::euler({35, 150, 0}));
        const auto light = sun->add<Light>();
        // The light is limited to the camera's layer, so it does not brighten other objects in the
        // scene.
        light->layers = camera_->layers;
        light->shadowStrength = 0;
    }

    // Creates an object below the page, on the layer of the stage. On another layer, the camera
    // and the light would ignore it.
    Ref<GameObject> place(const std::string& name, Vec3 position) const
    {
        const auto made = GameObject::create(name, object());
        made->setPosition(position);
        made->layer = LayerManager::NGUI;
        return made;
    }

    Ref<Animator> addFigure(const std::string& file, const std::vector<std::string>& meshes, Vec3 position) const
    {
        const auto figure = place("figure", position);
        // The figure stays inactive until the skeleton, the animator and all meshes are attached,
        // so it is not seen or animated half built.
        figure->setActive(false);
        figure->add<Skeleton>()->file = Assets::load<ModelFile>(file);
        const auto animator = figure->add<Animator>();
        // A mesh is addressed by its file and name, such as "Models/Boar.glb#Boar".
        for (const std::string& mesh : meshes) addModel(file + "#" + mesh, figure);
        figure->setActive(true);
        return animator;
    }

    static void addModel(const std::string& mesh, const Ref<GameObject>& to)
    {
        // The bone for a weapon may be missing in a skeleton; then the part is left out.
        if (!to) return;
        const auto part = GameObject::create("part", to);
        part->layer = LayerManager::NGUI;
        const auto model = part->add<Model>();
        if (Held<Mesh> loaded = loadMesh(mesh)) model->setMesh(std::move(loaded)); // otherwise a plain box
    }

    /// Adds a player figure of one of the six classes, with its weapon.
    Ref<Animator> addPerson(size_t kind, bool isWoman, Vec3 position) const
    {
        // The mesh names are put together from these two parts: kind 3 as a woman gives
        // "FaceWoman", "HairAWoman" and "ArmorAWoman". The kind must be from 0 to 5, as it is an
        // index into the letters and the weapons.
        const std::string letter(1, "KSBAED"[kind]), ending = isWoman ? "Woman" : "";
        const auto person = addFigure("Models/Human.glb",
                                      {"Face" + ending, "Hair" + letter + ending, "Armor" + letter + ending}, position);
        const std::array<const char*, 6> weapons{"Sword2", "Sabre2", "Spear2", "Bow2", "Bell2", "Dagger2"};
        const auto skeleton = person->object()->get<Skeleton>();
        // Kind 5 gets its weapon in both hands, kind 3 in "dummy_weapon02" and the others in
        // "dummy_weapon". For kind 0 and "dummy_weapon" both sides of the comparison are false,
        // hence equal, and the weapon is added.
        for (const char* hand : {"dummy_weapon", "dummy_weapon02"})
            if (kind == 5 || (kind == 3) == std::string_view(hand).ends_with("02"))
                addModel(std::string("Models/Human.glb#") + weapons[kind], skeleton->bone(hand));
        return person;
    }

    /// Adds a caption below a point of the stage.
    Ref<Label> addCaption(Vec3 at) const
    {
        // Turns the point into pixels of the camera and then into units of the interface. A point
        // without a screen position counts as (0, 0).
        const Vec2 foot = camera_->toScreen(at).value_or(Vec2()) * unit_,
                   size(static_cast<float>(textureStage->width()), static_cast<float>(textureStage->height()));
        const auto caption = GameObject::create("caption", textureStage->object())->add<Label>();
        // Half the size is subtracted because a child's position counts from the middle of the
        // widget, and 16 more moves the caption below the feet. In a widget of 800 x 400, a foot
        // at (500, 100) gives (100, -116).
        caption->object()->setPosition(Vec3(foot - size * 0.5f) - Vec3(0, 16));
        caption->setDepth(2);
        caption->setFontSize(16);
        return caption;
    }

    Ref<Camera> camera_;
    float unit_ = 1; // units per pixel of the texture
};

/// Gallery page with figures of six character classes and some animals. The figures cycle through their animation clips, and a
/// marker flashes at each animation event.
class GalleryFigures : public GalleryStage
{
protected:
    void created() override
    {
        look({0, 2.55f, 25}, 12.5f);
        // Each class takes one of the columns 0 to 5, with the man above and the woman below.
        for (size_t i = 0; i < 6; ++i)
            for (const bool isWoman : {false, true})
                add([&](Vec3 at) { return addPerson(i, isWoman, at); }, i, isWoman);
        const std::array<const char*, 4> animals{"Boar", "Wolf", "RatKing", "Horse"};
        // The animals fill columns 6 and 7 in pairs: index 2 goes to the top of column 7 and index
        // 3 below it.
        for (size_t i = 0; i < 4; ++i)
            add([&](Vec3 at) { return addFigure(std::string("Models/") + animals[i] + ".glb", {animals[i]}, at); },
                6 + i / 2, i % 2);
        startTask(Change());
    }

    void updated() override
    {
        // A mark loses 3 of alpha per second, so a flash fades within a third of a second. The
        // maximum keeps alpha from falling below 0 between events.
        for (const Spot& spot : spots_) spot.mark->setAlpha(std::max(spot.mark->alpha() - Time::step() * 3, 0.0f));
    }

private:
    struct Spot
    {
        Ref<Animator> animator;
        Ref<Label> caption;
        Ref<Filling> mark;
    };

    // Takes a function instead of a finished figure, because the position is calculated here from
    // the column and the row.
    template <class Make> void add(const Make& make, size_t column, bool isBelow)
    {
        // The eight columns spread evenly around the middle, from x = 4.8 down to 4.8 - 7 * 1.37 =
        // -4.79.
        const Vec3 at(4.8f - static_cast<float>(column) * 1.37f, isBelow ? 0.1f : 2.8f, 0);
        const Ref<Animator> animator = make(at);
        animator->object()->setRotation(Quat::euler({0, 20, 0}));
        const auto caption = addCaption(at);
        const auto mark = GameObject::create("mark", caption->object())->add<Filling>();
        mark->object()->setPosition({0, -16});
        mark->setSize(40, 6);
        // The mark starts invisible and is lit by the first animation event.
        mark->setColor(Color::rgb(0xFFB040).withAlpha(0));
        // The handler just sets alpha to 1; updated does the fading.
        animator->onEvent.add(this, [mark](const ClipEvent&) { mark->setAlpha(1); });
        spots_.push_back({animator, caption, mark});
    }

    // Gives each figure its next clip every 3 seconds and writes the name of the clip into its
    // caption.
    Task Change()
    {
        for (size_t round = 0;; ++round) {
            for (size_t i = 0; i < spots_.size(); ++i) {
                const auto& file = spots_[i].animator->object()->get<Skeleton>()->file;
                // Skips a figure without clips, which also avoids a remainder by zero below.
                if (!file || file->clips.empty()) continue;
                // The index of the figure shifts the start, so neighbours with the same clips show
                // different ones. With 4 clips, figure 5 plays clip 1 in round 0 and clip 2 in
                // round 1.
                const std::string& clip = file->clips[(i + round) % file->clips.size()].name;
                spots_[i].animator->play(clip);
                spots_[i].caption->setText(clip);
            }
            co_await Seconds(3);
        }
    }

    std::vector<Spot> spots_;
};
TEMPLATE("Gallery/Figures.prefab", GalleryFigures)

/// Gallery page with a single rotating figure.
class GalleryModel : public GalleryStage
{
protected:
    void created() override
    {
        look({0, 0.95f, 5}, 26);
        person_ = addPerson(0, true, {});
        person_->play("Armed_Wait");
    }
    // The angle grows by 40 degrees per second whatever the frame rate, so a full turn takes 9
    // seconds.
    void updated() override { person_->object()->setRotation(Quat::euler({0, angle_ += Time::step() * 40, 0})); }

private:
    Ref<Animator> person_;
    float angle_ = -30;
};
TEMPLATE("Gallery/Model.prefab", GalleryModel)

/// Gallery page with player characters of six classes and both genders, in different equipment.
class GalleryCharacters : public GalleryStage
{
protected:
    void created() override
    {
        look({0, 2.2f, 25}, 10.5f);
        // The enums and grades count from 1, hence the + 1. The first six characters have gender
        // 1, the other six gender 2. For i = 7 the result is class 2, gender 2 and grade 2.
        for (int i = 0; i < 12; ++i) add(eCLASS(i % 6 + 1), eGENDER(i / 6 + 1), i % 3 + 1);
    }

private:
    void add(eCLASS wclass, eGENDER gender, int grade)
    {
        const auto record = std::make_shared<_CREATURE_PC>();
        record->eClass = wclass;
        record->eGender = gender;
        record->eFaction = eFACTION::FACTION_ORDER;
        record->eGrade = eGRADE::GRADE_1;
        // The unary plus turns the class into its number. Class 2 with grade 2 gets item 1202 with
        // enchant 10, and item 2002 in the next slot.
        record->EquipItem[0].nItemID = 1000 + 100 * +wclass + grade;
        record->EquipItem[0].nEnchant = grade * 5;
        record->EquipItem[1].nItemID = 2000 + grade;

        // The vector holds pointers, so a character keeps its address when the vector grows. The
        // page owns the characters and keeps them as long as it exists.
        PlayerBuildChar& made = *characters_.emplace_back(std::make_unique<PlayerBuildChar>());
        // The record and the animation manager must be in place before PlayerBuild. The object is
        // placed and turned after the build and activated last.
        made._info = record;
        made._animationMgr = std::make_shared<AnimationMgr>();
        made.PlayerBuild({}, true, {}, false);
        made._Object->setParent(object());
        made._Object->setPosition(
            {3.2f - static_cast<float>(+wclass - 1) * 1.3f, gender == eGENDER::GENDER_MALE ? 2.3f : 0.1f, 0});
        made._Object->setRotation(Quat::euler({0, 20, 0}));
        made._Object->setActive(true);
    }

    std::vector<std::unique_ptr<PlayerBuildChar>> characters_;
};
TEMPLATE("Gallery/Characters.prefab", GalleryCharacters)

/// Gallery page with figures that have status effects or cosmetic effects, and with telegraphs: ground marks that show the
/// areas of attacks.
class GalleryStates : public GalleryStage
{
protected:
    void created() override
    {
        look({0, 6.4f, 18}, 15);
        // Tilts the camera down by 17 degrees, so that the marks on the ground can be seen as
        // areas.
        camera_->object()->setRotation(Quat::euler({17, 180, 0}));
        float x = 4.5f;
        size_t kind = 0;
        for (const char* effect : {"3_state/Stun", "3_state/Guard", "3_state/Frost", "8_worn/Fireflies", "8_worn/Lotus",
                                   "8_worn/Blossom_Dust_3_00"})
        {
            // The six effects go with kinds 0 to 5, so each class appears once, with men and women
            // in turn.
            const auto person = addPerson(kind, kind % 2, {x, 0, -0.5f});
            person->play("Armed_Wait");
            person->object()->setRotation(Quat::euler({0, 20, 0}));
            add(effect, person->object());
            ++kind;
            x -= 1.8f;
        }
        // Starts again at the same x, so each mark lies in front of a figure, 2 units nearer to
        // the camera. Six steps of 1.8 cover 4.5 to -4.5.
        x = 4.5f;
        for (const char* mark : {"K_01", "RB_01", "Chr_1d", "RChr_90d", "Mon_180d", "RChr_360d"}) {
            const auto spot = place("mark", {x, 0, 1.5f});
            spot->setScale({0.2f, 0.2f, 0.2f});
            marks_.push_back(add(std::string("5_ui/FX_UI_AttRange_") + mark, spot));
            x -= 1.8f;
        }
        // Started after the loop, when marks_ is complete.
        startTask(Flash());
    }

private:
    static Ref<GameObject> add(const std::string& effect, const Ref<GameObject>& to)
    {
        const auto made = Layouts::make("fx/" + effect + ".prefab", to);
        // The models of an effect come with the layers of their prefab, so they are moved to the
        // layer that the stage camera draws.
        for (const auto& model : made->getAllBelow<Model>(true)) model->object()->layer = LayerManager::NGUI;
        return made;
    }
    Task Flash()
    {
        for (;;) {
            // Restarts the animation of the existing marks every second instead of creating new
            // ones.
            for (const auto& mark : marks_) Tweener::replay(mark);
            co_await Seconds(1);
        }
    }

    std::vector<Ref<GameObject>> marks_;
};
TEMPLATE("Gallery/States.prefab", GalleryStates)

/// Gallery page that repeats effects such as scrolling, dissolving and heat haze.
class GalleryBehaviours : public GalleryStage
{
protected:
    void created() override
    {
        look({0, 5.2f, 16}, 21);
        camera_->object()->setRotation(Quat::euler({13, 180, 0}));
        camera_->isMain = true; // required by billboards
        addModel("Models/Things.glb#Campfire", place("fire", {-4.2f, 0, 2}));
        const auto fence = place("fence", {-4.2f, 0, 0.5f}); // background for the heat haze
        fence->setScale({0.75f, 0.75f, 0.75f});
        addModel("Models/Things.glb#Palisade", fence);
        // The captions are made once, while Play creates the effects anew in each round. Both use
        // forEach, so a caption and its effect get the same position.
        forEach([this](const std::string& effect, Vec3 at) { addCaption(at)->setText(Localization::text(effect)); });
        startTask(Play());
    }

private:
    template <class Action> static void forEach(const Action& action)
    {
        Vec3 at(4.2f, 2.5f, 0);
        for (const char* effect :
             {"Scrolling", "Dissolving", "Sheet", "Circling", "Swelling", "Slash", "Ghost", "Hot_Air"})
        {
            action(effect, at);
            // Steps through x = 4.2, 1.4, -1.4 and -4.2, then starts the second row, lower and
            // nearer to the camera. The limit of -4 leaves room for rounding errors in the sum.
            at = at.x > -4 ? at - Vec3(2.8f, 0, 0) : Vec3(4.2f, 0, 2);
        }
    }
    void add(const std::string& effect, Vec3 at)
    {
        const auto made = Layouts::make("fx/9_behaviours/" + effect + ".prefab", object());
        made->setPosition(at);
        // Goes through components of every kind, not just models, so that the other parts of an
        // effect reach the stage layer too.
        for (const auto& part : made->getAllBelow<Component>(true)) part->object()->layer = LayerManager::NGUI;
        playing_.push_back(made);
    }
    Task Play()
    {
        for (;;) {
            forEach([this](const std::string& effect, Vec3 at) { add(effect, at); });
            co_await Seconds(3);
            // The exchange empties playing_ before the effects are destroyed, so the next round
            // starts with an empty list.
            for (const auto& effect : std::exchange(playing_, {})) effect->destroy();
        }
    }

    std::vector<Ref<GameObject>> playing_;
};
TEMPLATE("Gallery/Behaviours.prefab", GalleryBehaviours)

/// Gallery page with a player character and an NPC, as game windows show them.
class GalleryWindowModels : public Component
{
public:
    Ref<UIModelTexture> uiModelTexture;
    Ref<Texture> textureNpc;
    Ref<Camera> cameraNpc;
    Ref<GameObject> goNpc;
    Ref<Button> btnTeaSeller, btnSmith;
    void OnTeaSeller() { EntityUINpc::Show(2002, goNpc); }
    void OnSmith() { EntityUINpc::Show(2003, goNpc); }
    LAYOUT_FIELDS(uiModelTexture, textureNpc, cameraNpc, goNpc, btnTeaSeller, btnSmith)
    LAYOUT_HANDLERS(On(btnTeaSeller, OnTeaSeller), On(btnSmith, OnSmith))

protected:
    void created() override
    {
        // The item numbers below follow the pattern of GalleryCharacters for class 1 and grade 2:
        // 1000 + 100 + 2 and 2000 + 2.
        const auto record = std::make_shared<_CREATURE_PC>();
        record->eClass = eCLASS::CLASS_1;
        record->eGender = eGENDER::GENDER_FEMALE;
        record->eFaction = eFACTION::FACTION_ORDER;
        record->eGrade = eGRADE::GRADE_1;
        record->EquipItem[0].nItemID = 1102;
        record->EquipItem[1].nItemID = 2002;
        own_.info = record;
        EntityMgr::instance()->_MyChar = &own_;

        // Connects the camera of the layout to the widget in the same way as look does for the
        // stage pages.
        cameraNpc->target = RenderTextureMng::Inst()->CreateRenderTexture(textureNpc->width(), textureNpc->height(), 16,
                                                                          RenderTextureFormat::ARGB32);
        textureNpc->setPicture(cameraNpc->target);
        // Calls the button's handler, so the page opens with a figure instead of an empty picture.
        OnTeaSeller();
    }

private:
    EntityMyself own_;
};
TEMPLATE("Gallery/WindowModels.prefab", GalleryWindowModels)

/// Gallery page with pictures of creatures, one of them dead.
class GalleryCreatures : public Component
{
public:
    std::array<Ref<CreaturePicture>, 5> pictures;
    LAYOUT_FIELDS(pictures)

protected:
    void created() override
    {
        // There must be at least as many numbers here as pictures, because the loop runs over the
        // pictures.
        const std::array creatures{3001, 3002, 3004, 7201, 3003};
        for (size_t i = 0; i < pictures.size(); ++i) pictures[i]->Show(creatures[i]);
        // Comes after Show, so the last picture, with creature 3003, is the dead one.
        pictures.back()->SetDie(true);
    }
};
TEMPLATE("Gallery/Creatures.prefab", GalleryCreatures)
} // namespace
