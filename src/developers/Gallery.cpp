/*
 * Shows the widgets of the game on numbered pages and can save each page as a picture. Each page
 * is a component bound to a prefab by TEMPLATE; it fills its widgets with sample values when it is
 * created or started. Gallery::show turns a picture number into a language and a page, replaces
 * the current page and translates its captions. The buttons and SavePictures all go through show,
 * so the number in picture_ decides what is on the screen. The player's language is saved before
 * the first page and restored at the end.
 */
#include "developers/Gallery.h"

#include "assets/ResourceManager.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Log.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Filling.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Input.h"
#include "engine/ui/Panel.h"
#include "engine/ui/PopupList.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenColor.h"
#include "engine/ui/TweenHeight.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenRotation.h"
#include "engine/ui/TweenScale.h"
#include "engine/ui/TweenWidth.h"
#include "engine/ui/Typewriter.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollView.h"
#include "ui/TweenSlider.h"
#include "ui/UIEmojiLabel.h"
#include "ui/UIFx.h"
#include "ui/UIReuseContainer.h"
#include "ui/UIReuseGrid.h"

namespace
{
SCENE("Gallery", Gallery)

class GalleryControls : public Component
{
public:
    Ref<Button> buttonNormal, buttonHover, buttonPressed, buttonDisabled, buttonColored, buttonLong;
    std::array<Ref<Toggle>, 4> toggleGroup;
    Ref<Toggle> toggleOn, toggleOff, toggleDisabled;
    Ref<Slider> sliderVolume, sliderSteps, sliderDisabled;
    Ref<ProgressBar> barExperience;
    Ref<Input> inputEmpty, inputSelected, inputPassword, inputDisabled;
    Ref<PopupList> listClosed, listOpen;

    LAYOUT_FIELDS(buttonNormal, buttonHover, buttonPressed, buttonDisabled, buttonColored, buttonLong, toggleGroup,
                  toggleOn, toggleOff, toggleDisabled, sliderVolume, sliderSteps, sliderDisabled, barExperience,
                  inputEmpty, inputSelected, inputPassword, inputDisabled, listClosed, listOpen)

protected:
    void started() override
    {
        // Hover and press are set by code, so that these looks appear without a pointer on the
        // buttons.
        buttonHover->hovered(true);
        buttonPressed->pressed(true);
        buttonColored->setColors(Color::rgb(0xFF5040));
        toggleGroup[1]->setValue(true);
        toggleOn->setValue(true);
        sliderVolume->setValue(0.4f);
        sliderSteps->setSteps(5);
        sliderSteps->setValue(0.75f);
        sliderDisabled->setValue(0.6f);
        barExperience->setValue(0.7f);
        inputSelected->setText(Localization::text("GalleryName"));
        inputSelected->setSelected(true);
        inputPassword->kind = Input::Kind::Password;
        inputPassword->setText("123456");
        inputDisabled->setText(Localization::text("GalleryName"));
        // Both lists get the same entries and value, so they differ just in that one of them is
        // open.
        for (const auto& list : {listClosed, listOpen}) {
            for (const auto& language : Localization::languages())
                list->items.push_back(Localization::text(language.name));
            list->setValue(Localization::text(Localization::language().name));
        }
        // Opened after the loop, when the items and the value are in place.
        listOpen->open();
        // The explicit conversions give the list one element type, as the four widgets have
        // different ones. Disabling comes last, after the values above have been set.
        for (const Ref<Component>& disabled : {Ref<Component>(buttonDisabled), Ref<Component>(toggleDisabled),
                                               Ref<Component>(sliderDisabled), Ref<Component>(inputDisabled)})
            disabled->setEnabled(false);
    }
};
TEMPLATE("Gallery/Controls.prefab", GalleryControls)

class GalleryTexts : public Component
{
public:
    Ref<Label> labelSmall, labelLarge, labelOutline, labelShadow, labelGradient, labelMarks, labelLink;
    Ref<Label> labelLeft, labelCenter, labelRight, labelShrink, labelClamp, labelLines, labelTyped;
    Ref<Label> labelEnglish, labelChinese, labelKorean, labelThai, labelVietnamese, labelBrackets;
    Ref<UIEmojiLabel> labelEmoji;

    LAYOUT_FIELDS(labelSmall, labelLarge, labelOutline, labelShadow, labelGradient, labelMarks, labelLink, labelLeft,
                  labelCenter, labelRight, labelShrink, labelClamp, labelLines, labelTyped, labelEnglish, labelChinese,
                  labelKorean, labelThai, labelVietnamese, labelBrackets, labelEmoji)

protected:
    void created() override
    {
        // Visits the label fields of this page. A text that the layout already provides stays, and
        // the empty ones get a sample name.
        forEachField(*this, [](const char*, const Ref<Label>& label) {
            if (label->text().empty()) label->setText(Localization::text("GalleryName"));
        });
        labelOutline->setEffect(Label::Effect::Outline);
        labelOutline->setEffectColor(Color::rgb(0x7A1E12));
        labelShadow->setEffect(Label::Effect::Shadow);
        labelShadow->setEffectDistance(2);
        labelGradient->setGradient(Color::rgb(0xFFF2B0), Color::rgb(0xE07A20));
        // The layout stores a text key in these two labels, which is replaced here by its
        // translation. The loop above leaves them alone as long as the key is not empty.
        for (const auto& label : {labelMarks, labelLink}) label->setText(Localization::text(label->text()));
        // One long text for four labels shows how each of them deals with a text that may not fit.
        for (const auto& label : {labelShrink, labelClamp, labelLines, labelTyped})
            label->setText(Localization::text("GalleryStory"));
        // The typewriter is added after the text, so it finds the whole story in the label.
        labelTyped->object()->add<Typewriter>();
    }
};
TEMPLATE("Gallery/Texts.prefab", GalleryTexts)

class GalleryRow : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName;
    Ref<Button> buttonTake;
    LAYOUT_FIELDS(spriteIcon, labelName, buttonTake)
};

class GalleryLists : public Component
{
public:
    Ref<Sprite> spriteBox, spriteFromLeft, spriteFromBottom, spriteRadial, spriteMirrored;
    Ref<Texture> texturePicture, texturePart, textureTinted;
    Template<GalleryRow> baseRow;
    Ref<Table> tableList, tableColumns;
    Ref<Grid> grid;

    LAYOUT_FIELDS(spriteBox, spriteFromLeft, spriteFromBottom, spriteRadial, spriteMirrored, texturePicture,
                  texturePart, textureTinted, baseRow, tableList, tableColumns, grid)

protected:
    void created() override
    {
        // A fill of 0.6 leaves a visible gap in each sprite, which shows the direction it fills
        // from. spriteBox is not in the list and keeps the fill of its layout.
        for (const auto& sprite : {spriteFromLeft, spriteFromBottom, spriteRadial, spriteMirrored})
            sprite->setFillAmount(0.6f);
        spriteFromBottom->setFillDirection(Sprite::FillDirection::Vertical);
        spriteRadial->setFillDirection(Sprite::FillDirection::Radial);
        spriteMirrored->setMirrored(true);

        // The three textures share one picture that is calculated here, so the page needs no image
        // file for them.
        const auto picture = std::make_shared<Picture>(64, 64);
        // Each pixel is opaque, with x in the lowest byte, y in the second and a chequered pattern
        // of 8 x 8 squares in the third. The factor 4 spreads 0 to 63 over 0 to 252, so no value
        // spills into the next byte. For x = 9 and y = 0 the parts are 36, 0 and 120, which gives
        // 0xFF780024.
        for (uint32_t y = 0; y < 64; ++y)
            for (uint32_t x = 0; x < 64; ++x)
                picture->pixels()[y * 64 + x] = 0xFF000000 | (x * 4) | (y * 4) << 8 | ((x / 8 + y / 8) % 2 * 120) << 16;
        // Reports the new pixels after the last write, before a texture gets the picture.
        picture->changed();
        for (const auto& texture : {texturePicture, texturePart, textureTinted}) texture->setPicture(picture);
        texturePart->setUvRect({0, 0.5f, 0.5f, 1});
        textureTinted->setColor(Color::rgb(0xFF8080));

        for (int i = 1; i <= 20; ++i)
            baseRow.copy(tableList->object())
                ->labelName->setText(Localization::text("GalleryName") + " " + std::to_string(i));
        // Puts 12 numbered buttons into a container. A width of 0 asks for buttons of different
        // widths.
        auto fill = [](const Ref<Container>& container, int width) {
            for (int i = 1; i <= 12; ++i) {
                const auto button = Layouts::make("UI/Button.prefab", container->object())->get<Button>();
                // For i = 4 the width is 40 + 52 % 50 = 42. The 12 widths lie between 42 and 83,
                // so the columns of the table have to adapt to their contents.
                button->body()->setSize(width > 0 ? width : 40 + i * 13 % 50, 30); // equal or different widths
                button->label->setText(std::to_string(i));
            }
        };
        tableList->padding = tableColumns->padding = {6, 6};
        // With 4 columns, the 12 buttons make three full rows.
        tableColumns->columns = 4;
        fill(tableColumns, 0);
        // With 5 per line, the 12 buttons make lines of 5, 5 and 2. Cells of 66 x 36 leave 6 units
        // between buttons of 60 x 30.
        grid->perLine = 5;
        grid->cellWidth = 66;
        grid->cellHeight = 36;
        fill(grid, 60);
    }
};
TEMPLATE("Gallery/Lists.prefab", GalleryLists)

/// Numbered cell of a recycling list or grid.
class GalleryCell : public UIReuseScrollViewCell
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName;
    // Sets everything that depends on the index, because a recycled cell still carries the text
    // and colour of its former place. The index counts from 0 and the shown number from 1, so
    // index 9999 appears as 10000.
    void show(int32_t index)
    {
        labelName->setText(std::to_string(index + 1) + " " + Localization::text("GalleryName"));
        // Indexes 0, 3, 6 and so on get the first colour. The regular pattern makes a cell with a
        // stale colour easy to spot while scrolling.
        spriteIcon->setColor(index % 3 == 0 ? Color::rgb(0xB07A2C) : Color::rgb(0x4C7FB0));
    }
    // The grids reach show through this method, while listRows calls show directly from its
    // callback.
    void UpdateData(const Held<IReuseCellData>& data) override { show(data->Index); }

    LAYOUT_FIELDS(spriteIcon, labelName)
};

class GalleryLongLists : public Component
{
public:
    Template<GalleryCell> baseCell;
    Ref<UIReuseContainer> listRows;
    Ref<UIReuseGrid> gridColumns, gridLine;
    Ref<TweenSlider> barLevels;
    Ref<Label> labelLevel;

    LAYOUT_FIELDS(baseCell, listRows, gridColumns, gridLine, barLevels, labelLevel)

protected:
    void started() override
    {
        constexpr int32_t count = 10000;
        // The list stores no data for its rows. It passes an index and a row object, and the
        // callback fills the row through the cell's show.
        listRows->onResetData = {
            this, [](int32_t index, const Ref<GameObject>& row) { row->get<GalleryCell>()->show(index); }};
        listRows->Resize(1, count, false);
        for (const auto& grid : {gridColumns, gridLine}) {
            // The items are plain placeholders, since GalleryCell reads just their Index. The
            // cells are updated once after the loop instead of for each of the 10000 items.
            for (int32_t i = 0; i < count; ++i) grid->AddItem(std::make_shared<IReuseCellData>(), false);
            grid->UpdateAllCellData();
        }
        // Starts in the middle, at 5000, so the grid can be scrolled in both directions.
        gridColumns->SetPostion(count / 2);
        gridLine->SetPostion(count);
        barLevels->SetStep({100, 250, 450, 700});
        // The step counts from 0 and is shown from 1: step 1 of 4 with the value 249.6 reads "2 /
        // 4: 250".
        barLevels->onUpdateSlider = {this, [this](int32_t step, int32_t stepCount, float value, float) {
                                         labelLevel->setText(std::to_string(step + 1) + " / " +
                                                             std::to_string(stepCount) + ": " +
                                                             std::to_string(std::lround(value)));
                                     }};
        // The steps, the handler and the duration are set before Play, so the animation has them
        // from its start.
        barLevels->duration = 3;
        barLevels->Play(640);
    }
};
TEMPLATE("Gallery/LongLists.prefab", GalleryLongLists)

class GalleryTweens : public Component
{
public:
    Ref<Sprite> spriteLinear, spriteEaseIn, spriteEaseOut, spriteEaseInOut;
    Ref<Sprite> spriteRotation, spriteScale, spriteAlpha, spriteColor, spriteWidth, spriteHeight;

    LAYOUT_FIELDS(spriteLinear, spriteEaseIn, spriteEaseOut, spriteEaseInOut, spriteRotation, spriteScale, spriteAlpha,
                  spriteColor, spriteWidth, spriteHeight)

protected:
    void created() override
    {
        // The first element names its type, and the other braces convert to it. All four sprites
        // travel the same distance, so the easings can be compared side by side.
        for (const auto& [sprite, easing] : {std::pair(spriteLinear, Tweener::Easing::Linear),
                                             {spriteEaseIn, Tweener::Easing::EaseIn},
                                             {spriteEaseOut, Tweener::Easing::EaseOut},
                                             {spriteEaseInOut, Tweener::Easing::EaseInOut}})
            swing<TweenPosition>(sprite, Vec3(200, 0))->easing = easing;
        swing<TweenRotation>(spriteRotation, Vec3(0, 0, 180));
        swing<TweenScale>(spriteScale, Vec3(0.2f, 0.2f, 1));
        swing<TweenAlpha>(spriteAlpha, 0.0f);
        swing<TweenColor>(spriteColor, Color::rgb(0xE03010));
        swing<TweenWidth>(spriteWidth, 200);
        swing<TweenHeight>(spriteHeight, 4);
    }

private:
    /// Adds a sprite to the box, with a tween that runs back and forth.
    template <class Tween, class T> static Ref<Tween> swing(const Ref<Sprite>& box, T to)
    {
        // The box stays still, and a new child carries the tween. Size and colour are set before
        // the tween is added, so they are its starting look. The tween is returned so that a
        // caller can still adjust it, as created does with the easing.
        const auto mover = GameObject::create("mover", box->object())->add<Filling>();
        mover->setSize(32, 32);
        mover->setDepth(1);
        mover->setColor(Color::rgb(0xB07A2C));
        const auto tween = mover->object()->add<Tween>();
        tween->to = to;
        tween->style = Tweener::Style::PingPong;
        return tween;
    }
};
TEMPLATE("Gallery/Tweens.prefab", GalleryTweens)

class GalleryEffects : public Component
{
public:
    Ref<Sprite> spriteMessage, spriteContentsOpen, spriteLevelUp;
    LAYOUT_FIELDS(spriteMessage, spriteContentsOpen, spriteLevelUp)

protected:
    void started() override { startTask(Play()); }

private:
    // Starts the three effects again and again for as long as the task runs.
    Task Play()
    {
        const auto effects = UIFx::Inst();
        for (;;) {
            effects->SetFx("FX_UI_InterMessage_01", spriteMessage->object(), -1);
            effects->SetFx("Fx_UI_Contentsopen_01", spriteContentsOpen->object());
            effects->SetFx("FX_UI_LevelUp_01", spriteLevelUp->object());
            // The wait also gives control back to the frame loop; without it, this endless loop
            // would never return.
            co_await Seconds(3);
        }
    }
};
TEMPLATE("Gallery/Effects.prefab", GalleryEffects)

const char* const pages[] = {"Gallery/Controls.prefab",      "Gallery/Texts.prefab",        "Gallery/Lists.prefab",
                             "Gallery/LongLists.prefab",     "Gallery/Tweens.prefab",       "Gallery/Effects.prefab",
                             "Gallery/GalleryMail.prefab",   "Gallery/GalleryGuild.prefab", "Gallery/GalleryBag.prefab",
                             "Gallery/GalleryRename.prefab", "Gallery/Figures.prefab",      "Gallery/Model.prefab",
                             "Gallery/Characters.prefab",    "Gallery/WindowModels.prefab", "Gallery/States.prefab",
                             "Gallery/Behaviours.prefab",    "Gallery/Creatures.prefab"};
// The order matters: the position of a language here and of a page above make up the picture
// number.
const char* const languages[] = {"en", "zh-TW"};
// The counts are int because std::size gives an unsigned type, and show has to calculate with
// negative numbers.
constexpr int pageCount = std::size(pages), languageCount = std::size(languages);
} // namespace

// 17 pages in 2 languages make 34 pictures: 0 to 16 are English, and 17 to 33 show the same pages
// in the second language.
int Gallery::pictureCount() { return pageCount * languageCount; }

void Gallery::created()
{
    // The stage pages use the result of UIRoot::find without a check, so a root must exist before
    // the first page is made.
    if (!UIRoot::find()) object()->add<UIRoot>();
    // Loads the texts if nothing has done so yet, for example when the gallery is the first scene.
    if (!Localization::has("GalleryName")) Localization::load(App::contentPath() / "texts");
    // In front of full screen windows.
    const auto controls = GameObject::create("controls", object());
    controls->add<Panel>()->setDepth(1000);
    // The buttons move out of their place in the layout to a panel of their own, beside the pages.
    // They therefore stay when show destroys a page.
    for (const auto& button : {btnPrevious, btnNext, btnLanguage}) button->object()->setParent(controls);
    // Must come before show, which changes the language.
    languageBefore_ = Localization::language().code;
    show(0);
}

void Gallery::destroyed() { Localization::setLanguage(languageBefore_); }

void Gallery::show(int picture)
{
    // Wraps at both ends, so the buttons need no range check: -1 becomes 33 and 34 becomes 0. The
    // added count keeps the remainder from being negative for numbers down to -34.
    picture_ = (picture + pictureCount()) % pictureCount();
    // The language is set before the page is made, because the pages look up their texts while
    // they are created.
    Localization::setLanguage(languages[picture_ / pageCount]);
    // There is no page yet at the first call. Later, the old page is hidden before the new one is
    // built, so the two do not overlap.
    if (page_) {
        page_->setActive(false);
        page_->destroy();
    }
    page_ = Layouts::make(pages[picture_ % pageCount], object());
    // Captions are terms to translate.
    for (const auto& label : object()->getAllBelow<Label>(true))
        if (Localization::has(label->text()))
            label->setModifier([](const std::string& text) { return Localization::text(text); });
}

// The path is taken by value because the task goes on after its caller has continued.
Task Gallery::SavePictures(std::filesystem::path file)
{
    // The buttons would otherwise appear in the pictures. They are not shown again, as the program
    // quits at the end.
    for (const auto& button : {btnPrevious, btnNext, btnLanguage}) button->object()->setActive(false);
    for (int picture = 0; picture < pictureCount(); ++picture) {
        show(picture);
        // Waits for the resources first, so that the time below counts from the moment when the
        // page is complete.
        co_await Until([] { return !ResourceManager::instance()->IsLoading(); });
        co_await Seconds(0.4f); // captures animations in progress
        // The screenshot needs the finished frame, so it is taken after drawing.
        co_await EndOfFrame();
        std::filesystem::path numbered = file;
        // Only the file name changes and the directory stays: picture 0 of "out/g.png" goes to
        // "out/g-1.png".
        numbered.replace_filename(file.stem().string() + "-" + std::to_string(picture + 1) + file.extension().string());
        const auto screen = Renderer::screenshot();
        // A picture that fails is logged, and the loop goes on with the next one.
        if (!screen || !screen->savePng(numbered)) Log::error("There is no picture " + numbered.string() + ".");
    }
    Frame::quit();
}

void Gallery::OnPrevious() { show(picture_ - 1); }
void Gallery::OnNext() { show(picture_ + 1); }
// One page count further is the same page in the other language: 3 becomes 20, and 20 becomes 37,
// which wraps to 3.
void Gallery::OnLanguage() { show(picture_ + pageCount); }
