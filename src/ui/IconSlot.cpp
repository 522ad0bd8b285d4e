/*
 * Fills an icon slot from an item record, a stone record or a plain item ID, and handles touches
 * on it. Each SetItemIcon() starts with Clear(), stores its record if it has one, looks up the
 * table row in tblItem and lets ShowRow() draw what depends on the row. The partial updates then
 * read itemData and tblItem, so they can also be called alone after a fill. Many parts are lazy,
 * and showPart() and setText() keep empty slots from creating them. A press schedules hold calls
 * that ClearPress() takes back.
 */
#include "ui/IconSlot.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchArea.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/Dates.h"
#include "player/GameData.h"
#include "player/Items.h"
#include "player/Pets.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterToolTip.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(IconSlot)

namespace
{
using enum eITEMTYPE;

PART("UI/Parts/IconSlot.json", IconSlot)

constexpr Color enchantColor{141 / 255.0f, 223 / 255.0f, 85 / 255.0f};
constexpr const char *emptySocket = "ui_explore0", *filledSocket = "UI_CostumeOption_02";
// Text numbers for TableHelper::GetString(): the first is a format that takes the level, the
// second is the text for equipped items.
constexpr uint32_t levelText = 717, equippedText = 114;

/// Whether items of this kind have a count. Weapons, for example, have none.
bool isCounted(const _TABLE_ITEM& row)
{
    return row.dwItemType != ITEMTYPE_EQUIP && row.dwItemType != ITEMTYPE_COSTUME &&
           row.dwItemType != ITEMTYPE_ATTRIBUTE_STONE && row.dwItemType != ITEMTYPE_COSTUME_STONE;
}

// Zero and negative counts give an empty text, with which setText() leaves an unmade label unmade.
std::string positive(int32_t count) { return count > 0 ? UICommon::GetDigitNumber(count) : ""; }

std::string levelOf(int32_t level) { return StringMng::Format(TableHelper::GetString(levelText), level); }

// Relies on the order of eEQUIPTYPE: a new value at or before EQUIPTYPE_PREMIUM counts as
// equipment of the character.
bool isOfCharacter(const _TABLE_ITEM& row) { return row.dwEquipItemType <= eEQUIPTYPE::EQUIPTYPE_PREMIUM; }

/// Shows or hides a lazy part, without creating it only to hide it.
template <class T> void showPart(const Lazy<T>& part, bool shows)
{
    if (shows || part.isMade()) UICommon::Show(part, shows);
}
void setText(const Lazy<Label>& label, const std::string& text)
{
    // An empty text matters only to a label that exists and may show an old one. Using the arrow
    // on an unmade label would create it.
    if (!text.empty() || label.isMade()) label->setText(text);
}

/// Returns the index of a preset in which the item is equipped. Pet equipment belongs to the presets of the pet that wears it.
/// Returns -1 if the item is not equipped, and -2 if the pet that wears it is in no preset.
int32_t presetOf(const _USER_DATA& user, const _ITEM_DATA& item, const _TABLE_ITEM& row)
{
    if (isOfCharacter(row)) {
        if (row.dwItemType == ITEMTYPE_EQUIP || row.dwItemType == ITEMTYPE_EQUIP_AURA)
            return GetPreset_EquipItem(user, item.nSerial);
        // Character items of other kinds give -1 without a search.
        return row.dwItemType == ITEMTYPE_COSTUME ? GetPreset_EquipCostume(user, item.nSerial) : -1;
    }
    if (row.dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_COUPLE) return GetPreset_EquipCouple(user, item.nSerial);
    const auto pet = GetPetOfItem(user.PetData, item.nSerial);
    if (!pet) return -1;
    const int32_t preset = GetDeckIndex(user, pet->nPetID);
    // GetDeckIndex() returns -1 for a pet in no preset. Passed on unchanged, it would read as "not
    // equipped" and UpdateCondition() would hide the mark of an item that a pet wears.
    return preset == -1 ? -2 : preset;
}
} // namespace

void IconSlot::buildParts(LayoutBuilder& builder) { buildBody(builder); }

void IconSlot::created()
{
    // Other windows read the name, even if it is hidden.
    if (!labelName) labelName = GameObject::createInactive("labelName", object())->add<Label>();
    // One handler serves both the start and the end. It reads itemData when it runs, so it redraws
    // the count of whichever item the slot shows by then.
    if (cooltime) cooltime->onStartAction = cooltime->onEndAction = {this, [this] { UpdateCount(); }};
}

void IconSlot::disabled()
{
    // A slot disabled during a press would otherwise keep its scheduled calls to onPressItem and
    // onPressItemRepeat.
    ClearPress();
    Control::disabled();
}

// ---- Content

void IconSlot::Clear()
{
    spriteIcon->setSpriteName("0");
    // Back to the default color, so that a tint from SetColor() does not carry over to the next
    // item.
    spriteIcon->setColor({});
    labelName->setText("");
    // The lists hold pointers because a braced list of the lazy members themselves would copy
    // them.
    for (const auto* label : {&labelLevel, &labelCount, &labelCondition, &labelTranscend}) setText(*label, "");
    for (const auto* label : {&labelCondition, &labelTranscend, &labelBetter, &labelLog}) showPart(*label, false);
    for (const auto* mark :
         {&spriteSelect, &spriteBlock, &spriteNew, &spriteActive, &spriteGrade, &spriteGradeFrame, &spriteLock})
        showPart(*mark, false);
    SetFX(false);
    cooltime->Clear();
    // Hiding is not enough: while the key is set, the next update would show the overlay again if
    // the old item is still cooling down.
    cooltime->ClearKey();
    if (remaintime.isMade()) {
        remaintime->Clear();
        remaintime->ClearKey();
    }
    for (const auto& stone : spriteStones) {
        showPart(stone, false);
        if (stone.isMade()) stone->setColor({});
    }
    // Undoes SetBlock(), which may have switched off touches together with showing the block mark.
    if (const auto area = object()->get<TouchArea>()) area->setEnabled(true);
    ClearPress();
    // needCount is not reset here, so a value from SetNeedCount() also applies to item records set
    // later.
    maxLevel = 0;
    itemData = nullptr;
    stoneData = nullptr;
    tblItem = nullptr;
}

void IconSlot::SetItemIcon(const Held<_ITEM_DATA>& item)
{
    const auto shown = item; // a copy: `item` may refer to the member that Clear() resets
    Clear();
    itemData = shown;
    const bool isEmpty = !itemData || itemData->nItemID == 0;
    UICommon::Show(spriteRemove, !isEmpty);
    // A record with ID 0 stays in itemData while tblItem remains null, so itemData alone does not
    // prove that the slot shows an item.
    if (isEmpty) return;

    tblItem = TableManager::instance()->mTableItem.Find(itemData->nItemID);
    // A date of 0 means that the item does not expire. Such an item shows its use cooldown, others
    // the time left.
    if (itemData->dtExpireTime.nDate == 0)
        ShowCoolTime();
    else
        ShowRemainTime(itemData->dtExpireTime);

    // The color index is one above the value: nTranscend 3 uses gradeColor[4] and then "+3".
    // Values outside 1 to 5 leave the label as Clear() left it, hidden.
    if (itemData->nTranscend >= 1 && itemData->nTranscend <= 5) {
        labelTranscend->setText(
            StringMng::Format("{0}+{1}", GameData::gradeColor[itemData->nTranscend + 1], itemData->nTranscend));
        showPart(labelTranscend, true);
    }
    ShowRow(itemData->nLevel);
    UpdateCount();
    if (tblItem) {
        // Must follow ShowRow(), which sets maxLevel from the row alone and would overwrite the
        // bonus for nTranscend.
        maxLevel = GetMaxLevel();
        ShowSockets([&](size_t i) { return itemData->StoneData[i].nItemID != 0; });
        if (tblItem->dwItemType == ITEMTYPE_GIBO_STONE) SetActive(EchoStone::gathers(*itemData));
    }
    UpdateLock();
    UpdateCondition();
    UpdateBetter();
}

void IconSlot::SetItemIcon(const Held<_STONE_DATA>& stone)
{
    // Copied for the same reason as above: Reflesh() passes stoneData itself, which Clear() sets
    // to null.
    const auto shown = stone;
    Clear();
    stoneData = shown;
    if (!stoneData || stoneData->nItemID == 0) return;
    tblItem = TableManager::instance()->mTableItem.Find(stoneData->nItemID);
    if (!tblItem) return;
    // Level 0 keeps ShowRow() from writing a level for stones of other kinds.
    ShowRow(tblItem->dwItemType == ITEMTYPE_ATTRIBUTE_STONE ? stoneData->nLevel : 0);
    if (tblItem->dwGrade != 0 && stoneData->dtExpireTime.nDate != 0) ShowRemainTime(stoneData->dtExpireTime);
}

void IconSlot::SetItemIcon(int32_t nItemID, int32_t nCount, int32_t nNeedCount)
{
    Clear();
    UICommon::Show(spriteRemove, nItemID != 0);
    if (nItemID == 0) return;
    tblItem = TableManager::instance()->mTableItem.Find(nItemID);
    ShowRow(0);
    // UpdateCount() may have left the label in enchantColor.
    if (labelCount.isMade()) labelCount->setColor({});
    if (nNeedCount != 0)
        labelCount->setText(CountOfNeeded(nCount, nNeedCount));
    else
        setText(labelCount, !tblItem || isCounted(*tblItem) ? positive(nCount) : "");
    // Without a record nothing is known about inserted stones, so the sockets of the row are drawn
    // empty.
    if (tblItem) ShowSockets([](size_t) { return false; });
}

void IconSlot::ShowCoolTime()
{
    // Sets just the key. The overlay appears at its next update if a cooldown is running for that
    // key.
    if (tblItem) cooltime->coolTimeKey = tblItem->CoolTimeKey();
}

void IconSlot::Reflesh()
{
    // Without an item this falls to stoneData, even if that is null. An icon set from a plain ID
    // has neither record, so it ends up cleared.
    if (itemData)
        SetItemIcon(itemData);
    else
        SetItemIcon(stoneData);
}

void IconSlot::ShowRow(int32_t level)
{
    if (!tblItem) return;
    AtlasLink::UISprite(spriteIcon, tblItem->dwIcon_index, circleIcon);
    const bool hasLevel = tblItem->dwItemType == ITEMTYPE_EQUIP || tblItem->dwItemType == ITEMTYPE_ATTRIBUTE_STONE;
    // Quest scrolls show the grade from their row in place of a level. For equipment and attribute
    // stones, level 0 leaves the label empty.
    if (tblItem->dwItemType == ITEMTYPE_QUESTSCROLL && !stoneData)
        labelLevel->setText(levelOf(static_cast<int32_t>(tblItem->dwReqgrade)));
    else if (hasLevel && level != 0)
        labelLevel->setText(levelOf(level));
    maxLevel = tblItem->MaxLevel();
    labelName->setText(tblItem->ItemName());
    spriteGrade->setSpriteName(ItemGradeSpriteName[tblItem->dwGrade]);
    showPart(spriteGrade, tblItem->dwGrade != 0);
    UpdateGradeFrame();
}

// Needs a non-null tblItem. With dwSlot 2 and four socket sprites, the first two are shown and the
// others hidden. isFilled is asked just for shown sockets, so its index stays below both dwSlot
// and the number of sprites.
void IconSlot::ShowSockets(const std::function<bool(size_t)>& isFilled)
{
    for (size_t i = 0; i < spriteStones.size(); ++i) {
        const bool shows = i < tblItem->dwSlot;
        showPart(spriteStones[i], shows);
        if (shows) spriteStones[i]->setSpriteName(isFilled(i) ? filledSocket : emptySocket);
    }
}

void IconSlot::ShowRemainTime(const _DATETIME& expiry)
{
    if (!remaintime || !tblItem) return;
    // Set here and not in created(), because remaintime is made on demand.
    remaintime->onStartAction = remaintime->onEndAction = {this, [this] { UpdateCount(); }};
    const TimeSpan left = GetDateTime(expiry) - GameData::Inst()->GetServerDateTimeNow();
    // The key contains the expiry time: other items of this kind may expire later.
    const std::string key = StringMng::Format("{0} {1} {2}", tblItem->CoolTimeKey(), expiry.nDate, expiry.nTime);
    // The limits are in seconds while dwItemPeriod counts minutes: a period of 1440 gives 86400.
    remaintime->SetCoolTime(key, static_cast<int32_t>(left.totalSeconds()),
                            static_cast<int32_t>(tblItem->dwItemPeriod * 60));
}

// ---- Partial updates

std::string IconSlot::CountOfNeeded(int32_t count, int32_t needCount)
{
    // A count equal to the need is enough: 3 of 5 gives "[DF6B55]3[-]/5", while 5 of 5 starts with
    // "[6BDF55]". The [-] ends the color before the slash.
    return StringMng::Format("{0}{1:N0}[-]/{2:N0}", count < needCount ? "[DF6B55]" : "[6BDF55]", count, needCount);
}

void IconSlot::UpdateCount(int32_t count)
{
    if (labelCount.isMade()) labelCount->setColor({});
    const bool counted = tblItem && isCounted(*tblItem);
    // countOfItem stands for "use the count of the record". Another count is clamped, so 120000
    // becomes 99999, and it clears the label if there is no row. For kinds without a count it is
    // ignored and the branches below decide: first the need, then the enchant value, then nExp or
    // nCount.
    if (count != countOfItem && (counted || !tblItem)) {
        setText(labelCount, counted ? UICommon::GetDigitNumber(std::clamp(count, 0, 99999)) : "");
    } else if (!itemData) {
        return;
    } else if (needCount >= 1) {
        labelCount->setText(CountOfNeeded(itemData->nCount, needCount));
    } else if (itemData->nEnchant != 0) {
        // The default color was restored at the top, so this tint ends with the next update that
        // takes another branch.
        labelCount->setColor(enchantColor);
        labelCount->setText("+" + std::to_string(itemData->nEnchant));
    } else if (counted && tblItem->dwItemType == ITEMTYPE_GIBO_STONE) {
        labelCount->setText(UICommon::GetDigitNumber(itemData->nExp));
    } else {
        setText(labelCount, counted ? positive(itemData->nCount) : "");
    }
}

void IconSlot::SetNeedCount(int32_t nNeedCount, bool)
{
    needCount = nNeedCount;
    UpdateCount();
}

void IconSlot::UpdateLock() { showPart(spriteLock, itemData && itemData->nLock == 1); }

void IconSlot::UpdateCondition()
{
    const auto& user = GameData::Inst()->_UserData;
    // A missing user, item or row counts as not equipped. Past the return below, user is therefore
    // known to be set.
    const int32_t preset = itemData && tblItem && user ? presetOf(*user, *itemData, *tblItem) : -1;
    showPart(labelCondition, preset != -1);
    if (preset == -1) return;
    labelCondition->setText(TableHelper::GetString(equippedText));
    // Looked up once and kept: the mark is the sprite on the first child of the label.
    if (!spriteCondition && labelCondition->object()->childCount() > 0)
        spriteCondition = labelCondition->object()->child(0)->get<Sprite>();
    // With nDeckPreset 1, preset 1 gets "UI_skill_install". Preset 0, or -2 for a pet in no
    // preset, gets the other sprite.
    spriteCondition->setSpriteName(preset == user->nDeckPreset ? "UI_skill_install" : "UI_skill_install_02");
}

void IconSlot::UpdateBetter()
{
    // Rows that are not character equipment leave the mark as it is; Clear() has hidden it during
    // a fill. A slot without a row goes on and hides it.
    if (tblItem && (tblItem->dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_NONE || !isOfCharacter(*tblItem))) return;
    UpdateBetter(itemData && tblItem && PlayerAbilityTool::playerAbilityInfo.IsBetter(*itemData, *tblItem));
}

void IconSlot::UpdateBetter(int32_t targetPower)
{
    if (!tblItem || tblItem->dwEquipItemType == eEQUIPTYPE::EQUIPTYPE_NONE) return;
    const PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    const auto player = own.creaturePC();
    // A dwReqClass of 0 fits every class. std::cmp_not_equal compares by value even if one side is
    // signed and the other unsigned.
    if (tblItem->dwReqClass != 0 && (!player || std::cmp_not_equal(tblItem->dwReqClass, +player->eClass))) return;
    if (power == 0)
        power = itemData ? own.GetEquipPower(*itemData) : own.GetEquipPower(static_cast<int32_t>(tblItem->dwID), 1, 0);
    // Equal power is not better: 500 against 500 hides the mark.
    UpdateBetter(targetPower < power);
}

// Takes a bool and sets the mark directly, while an int argument picks the overload that compares
// powers. UpdateBetter(1) is therefore not the same as UpdateBetter(true).
void IconSlot::UpdateBetter(bool show) { showPart(labelBetter, show); }

void IconSlot::UpdateGradeFrame()
{
    const int32_t grade = tblItem ? static_cast<int32_t>(tblItem->dwGrade) : 0;
    showPart(spriteGradeFrame, grade != 0);
    if (grade == 0) return;
    // One sprite serves all grades; the color tells them apart.
    spriteGradeFrame->setSpriteName("UI_icon_inven_bg_base");
    spriteGradeFrame->setColor(GameData::GradeColor(grade));
}

void IconSlot::SetName(const std::string& name) { labelName->setText(name); }
void IconSlot::SetColor(Color color) { spriteIcon->setColor(color); }
void IconSlot::SetActive(bool active) { showPart(spriteActive, active); }
void IconSlot::SetFX(bool active)
{
    if (goFX) goFX->setActive(active);
}

void IconSlot::SetSelect(bool select) { SetSelect(select, {}); }

void IconSlot::SetSelect(bool select, Color color)
{
    // The colors are compared exactly, so just pure red and pure blue pick their own check mark.
    // SetSelectSwitch() later shows or hides the mark with the sprite chosen here.
    spriteSelect->setSpriteName(color == Color{1, 0, 0}   ? "ui_check02"
                                : color == Color{0, 0, 1} ? "ui_check03"
                                                          : "ui_check");
    SetSelectSwitch(select);
}

void IconSlot::SetSelectSwitch(bool select) { showPart(spriteSelect, select); }
bool IconSlot::IsSelect() const { return spriteSelect.isMade() && spriteSelect->object()->isActive(); }

void IconSlot::SetBlock(bool block, bool collider)
{
    // Acts on a change of state alone. A repeated call with the same block value also leaves the
    // touch area as it is, whatever collider says.
    if (!spriteBlock || IsBlock() == block) return;
    showPart(spriteBlock, block);
    const auto area = object()->get<TouchArea>();
    if (collider && area) area->setEnabled(!block);
}

bool IconSlot::IsBlock() const { return spriteBlock.isMade() && spriteBlock->object()->isOn(); }

void IconSlot::SetCoolTime()
{
    if (!tblItem || tblItem->dwitemcooltime == 0) return;
    // Must come first, since it sets the coolTimeKey that is read below. The time left equals the
    // maximum, so the cooldown starts in full.
    ShowCoolTime();
    const auto seconds = static_cast<int32_t>(tblItem->dwitemcooltime);
    if (cooltime) cooltime->SetCoolTime(cooltime->coolTimeKey, seconds, seconds);
}

bool IconSlot::IsCondition(const Held<_ITEM_DATA>& item) const { return item && onCheckCondition(*item); }

int32_t IconSlot::GetMaxLevel() const
{
    // Each point of nTranscend adds two levels: a row maximum of 30 with nTranscend 3 gives 36.
    // Without a row or an item record the result is 0.
    return tblItem && itemData ? tblItem->MaxLevel() + 2 * itemData->nTranscend : 0;
}

void IconSlot::AddFx(const std::string& fileName, int32_t depthOffset)
{
    if (spriteIcon) NGUIManager::AddFx(fileName, Ref<Widget>(spriteIcon), depthOffset);
}

void IconSlot::ClearFx()
{
    if (spriteIcon) NGUIManager::ClearFx(spriteIcon->object());
}

void IconSlot::UpdateLog()
{
    const auto ability = itemData ? PlayerAbilityTool::GetItemDataAbility(*itemData) : nullptr;
    // Writes four lines: serial, item ID, power and equipment power. Without an ability the text
    // is empty.
    labelLog->setText(ability ? StringMng::Format("{0}\n{1}\n{2}\n{3}", itemData->nSerial, itemData->nItemID,
                                                  ability->power, ability->equipPower())
                              : "");
}

void IconSlot::ShowToolTip()
{
    if (!tblItem) return;
    const auto id = static_cast<int32_t>(tblItem->dwID);
    // Stones have no enchant value to pass, hence the 0. A plain ID shows just what the row holds.
    if (itemData)
        InterToolTip::ShowItem(id, itemData->nLevel, itemData->nEnchant, itemData->dtExpireTime);
    else if (stoneData)
        InterToolTip::ShowItem(id, stoneData->nLevel, 0, stoneData->dtExpireTime);
    else
        InterToolTip::ShowItem(id);
}

// ---- Touches

void IconSlot::clicked()
{
    // A running cooldown swallows the click before any handler sees it. After that onClickItem
    // goes first, and the tooltip opens only if the object has no Button, which would have its own
    // reaction to the click.
    if (tblItem && tblItem->dwitemcooltime != 0 && cooltime && cooltime->IsCoolTime()) return;
    if (onClickItem)
        onClickItem(this);
    else if (!object()->get<Button>())
        ShowToolTip();
}

void IconSlot::pressed(bool down)
{
    Control::pressed(down);
    // Ends an earlier press before a new one starts, so that two sets of calls cannot run side by
    // side. A release stops here too.
    ClearPress();
    if (!down) return;
    constexpr float held = 0.2f;
    lastPressState = true;
    CallAfter(held, {this, [this] { onPressItem(this); }});
    // A press held for 0.7 seconds gives onPressItem at 0.2, and repeats at about 0.2, 0.4 and
    // 0.6.
    CallEvery(held, held, {this, [this] { onPressItemRepeat(this); }});
}

// Moving the finger ends the hold, so scrolling a list does not count as a long press.
void IconSlot::dragged(Vec2) { ClearPress(); }

void IconSlot::dragEnded()
{
    if (lastPressState) onDragEndItem(this);
}

void IconSlot::ClearPress()
{
    // The flag is cleared and tested in one step, so calls are cancelled once per press and
    // further calls of this method do nothing.
    if (std::exchange(lastPressState, false)) CancelCalls(this);
}
