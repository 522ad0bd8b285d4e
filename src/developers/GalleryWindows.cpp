// Gallery windows that consist of fields only, to show the auto layout of each kind.

#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Input.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/IconSlot.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

namespace
{
// Looks up a sample text by key. The number is appended only when it is above 0, so
// sample("Sender", 2) reads "Sample.Sender2" while sample("Mail") reads "Sample.Mail". Lists that
// want numbered texts therefore have to count from 1.
std::string sample(const std::string& name, int i = 0)
{
    return Localization::text("Sample." + name + (i > 0 ? std::to_string(i) : ""));
}

// Fills a slot with a picture from the item atlas. A count of 0 or 1 leaves the number empty, so
// callers pass 0 for single things such as the guild mark; a count of 5 shows "5".
void showItem(const Ref<IconSlot>& slot, const char* picture, int count)
{
    slot->spriteIcon->setAtlas(Assets::load<Atlas>("UI/Icons/Items.png"));
    slot->spriteIcon->setSpriteName(picture);
    slot->labelCount->setText(count > 1 ? std::to_string(count) : "");
}

// GalleryBagItems wraps its index with % 7, the length of this array, so both have to change
// together. GalleryLetterList takes the first four entries.
const char* const pictures[] = {"iron_sword", "gold", "ruby", "diamond", "rice_cake", "blue_star", "skill_point"};

// ---- List

class GalleryLetter : public Component
{
public:
    Opt<Sprite> spriteBadge;
    Ref<IconSlot> slotReward;
    Opt<Label> labelTitle, labelInfo, labelTime;
    Ref<Button> btnTake;
    LAYOUT_FIELDS(spriteBadge, slotReward, labelTitle, labelInfo, labelTime, btnTake)
};

class GalleryLetterList : public Component
{
public:
    std::array<Ref<Toggle>, 3> tabs;
    Ref<Table> uiTable;
    // Pattern for the rows: created() copies it once per letter and places each copy below
    // uiTable.
    Template<GalleryLetter> baseLetter;
    Opt<Label> labelNoLetters;
    void OnTakeAll() {}
    LAYOUT_FIELDS(tabs, uiTable, baseLetter, labelNoLetters)
    LAYOUT_HANDLERS(OnTakeAll)

protected:
    void created() override
    {
        // The note for an empty list is hidden, because the loop below adds four letters.
        labelNoLetters->object()->setActive(false);
        // Counts from 1 because sample() drops a zero. For i = 3 the letter gets "Sample.Sender3"
        // and "Sample.Letter3", a time that starts with "3", and the picture pictures[2], "ruby",
        // with the count 15.
        for (int i = 1; i <= 4; ++i) {
            const auto letter = baseLetter.copy(uiTable->object());
            letter->labelTitle->setText(sample("Sender", i));
            letter->labelInfo->setText(sample("Letter", i));
            letter->labelTime->setText(std::to_string(i) + sample("Days"));
            // Only the first letter keeps its badge, so the list shows rows both with and without
            // one.
            letter->spriteBadge->object()->setActive(i == 1);
            showItem(letter->slotReward, pictures[i - 1], i * 5);
        }
    }
};

class GalleryMail : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<GalleryLetterList> uiLetters;
    LAYOUT_FIELDS(uiTitlebar, uiLetters)

protected:
    void started() override { uiTitlebar->SetTitle(sample("Mail")); }
};
TEMPLATE("Gallery/GalleryMail.prefab", GalleryMail)

// ---- Tabs with panels

class GalleryMember : public Component
{
public:
    Opt<Label> labelLevel, labelName, labelSeen;
    LAYOUT_FIELDS(labelLevel, labelName, labelSeen)
};

class GalleryMembers : public Component
{
public:
    Ref<Table> uiTable;
    Template<GalleryMember> baseMember;
    LAYOUT_FIELDS(uiTable, baseMember)

protected:
    void created() override
    {
        // Levels fall by 3 per row, from 59 in the first to 35 in the ninth. Row i = 5 shows level
        // 44, the name "Sample.Sender2" and a time that starts with "6".
        for (int i = 0; i < 9; ++i) {
            const auto member = baseMember.copy(uiTable->object());
            member->labelLevel->setText(sample("Level") + " " + std::to_string(59 - 3 * i));
            // Repeats the four sender names that the letters use as well: i % 4 + 1 runs through 1
            // to 4 and never gives 0, which would drop the number from the key.
            member->labelName->setText(sample("Sender", i % 4 + 1));
            member->labelSeen->setText(std::to_string(i + 1) + sample("Days"));
        }
    }
};

class GalleryGuildInfo : public Component
{
public:
    Ref<IconSlot> slotMark;
    Opt<Label> labelName, labelMaster, labelLevel, labelMembers, labelFame;
    Ref<ProgressBar> progressExperience;
    Ref<Button> btnDonate, btnLeave;
    LAYOUT_FIELDS(slotMark, labelName, labelMaster, labelLevel, labelMembers, labelFame, progressExperience, btnDonate,
                  btnLeave)

protected:
    void created() override
    {
        // The count 0 keeps the number of the slot empty.
        showItem(slotMark, "blue_star", 0);
        labelName->setText(sample("Guild"));
        // The same text as the name in the third and seventh row of GalleryMembers, so the master
        // also appears among the members.
        labelMaster->setText(sample("Sender", 3));
        labelLevel->setText("12");
        labelMembers->setText("38 / 50");
        labelFame->setText("12,400");
        progressExperience->setValue(0.6f);
    }
};

class GalleryGuild : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<GalleryMembers> uiMembers;
    Ref<GalleryGuildInfo> uiInfo;
    // The three handlers have empty bodies and exist so that LAYOUT_HANDLERS can name one method
    // per tab. Renaming one means changing that list too.
    void OnTab1() {}
    void OnTab2() {}
    void OnTab3() {}
    LAYOUT_FIELDS(uiTitlebar, uiMembers, uiInfo)
    LAYOUT_HANDLERS(Tabs(OnTab1, OnTab2, OnTab3))

protected:
    void started() override { uiTitlebar->SetTitle(sample("Guild")); }
};
TEMPLATE("Gallery/GalleryGuild.prefab", GalleryGuild)

// ---- Grid with details

class GalleryBagItems : public Component
{
public:
    std::array<Ref<Toggle>, 5> tabs;
    Ref<Grid> grid;
    Template<IconSlot> baseSlot;
    Ref<IconSlot> slotSelected;
    Opt<Label> labelName, labelKind, labelLevel, labelAttack, labelCritical;
    Ref<ProgressBar> progressDurability;
    std::array<Ref<IconSlot>, 4> slotStones;
    Ref<Button> btnPutOn, btnUpgrade, btnSell;
    LAYOUT_FIELDS(tabs, grid, baseSlot, slotSelected, labelName, labelKind, labelLevel, labelAttack, labelCritical,
                  progressDurability, slotStones, btnPutOn, btnUpgrade, btnSell)

protected:
    void created() override
    {
        // Makes 63 slots but fills only the first 25, so the grid shows used and unused slots
        // together. The index is also the count: slots 0 and 1 show no number, and slot 24 shows
        // "24" on pictures[24 % 7], which is "diamond".
        for (int i = 0; i < 63; ++i) {
            const auto slot = baseSlot.copy(grid->object());
            if (i < 25) showItem(slot, pictures[i % 7], i);
        }
        // Shows the same picture as the first slot of the grid, as if that one were selected.
        showItem(slotSelected, "iron_sword", 0);
        labelName->setText(sample("Item"));
        labelKind->setText(sample("Kind"));
        labelLevel->setText("12 / 20");
        labelAttack->setText("60 – 78");
        labelCritical->setText("+2");
        progressDurability->setValue(0.8f);
    }
};

class GalleryBag : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<GalleryBagItems> uiItems;
    LAYOUT_FIELDS(uiTitlebar, uiItems)

protected:
    void started() override { uiTitlebar->SetTitle(sample("Bag")); }
};
TEMPLATE("Gallery/GalleryBag.prefab", GalleryBag)

// ---- Popup

class GalleryRename : public NGUIBehaviour
{
public:
    Opt<Label> labelYourName, labelPrice;
    Ref<Input> inputNewName;
    Ref<Button> btnRename, btnCancel;
    LAYOUT_FIELDS(labelYourName, labelPrice, inputNewName, btnRename, btnCancel)

protected:
    void created() override
    {
        // Reuses the name of the second letter's sender, so no text of its own is needed.
        labelYourName->setText(sample("Sender", 2));
        labelPrice->setText("300");
    }
};
TEMPLATE("Gallery/GalleryRename.prefab", GalleryRename)
} // namespace
