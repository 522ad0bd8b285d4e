/*
 * Builds a table of ability values on screen and keeps a text copy of it for export. Both
 * SetAbility methods need a character; they call Start, which clears the old table and creates the
 * column of names, then add one column per source and finally let the grid arrange the cells. An
 * item that fits a slot is previewed by computing a second set of values beside the current one.
 * The text copy in listData holds only current values, and OnExport writes it out row by row.
 * While the table scrolls, afterUpdated holds the headings in place.
 */
#include "features/items/ItemInfoPower.h"

#include "core/StringMng.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "net/protocol/records/Creatures.h"
#include "player/EquipSlots.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "player/Presets.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/Parts/ItemInfoPower.prefab", ItemInfoPower)

constexpr int32_t noSlot = -1;

_ABILITY_INFO difference(_ABILITY_INFO a, const _ABILITY_INFO& b)
{
    a.Subtract(b);
    return a;
}

_ABILITY_INFO sumOf(std::span<const _ITEM_DATA> items)
{
    _ABILITY_INFO sum;
    // Items for which the tool returns no abilities add nothing to the sum.
    for (const _ITEM_DATA& item : items)
        if (const auto ability = PlayerAbilityTool::GetItemDataAbility(item)) sum.Add(ability->abilityInfo);
    return sum;
}

std::string quoted(std::string text)
{
    // Captions contain line breaks for the screen, which would split a row in the exported file.
    // The quotation marks keep commas inside a caption from starting a new field.
    std::ranges::replace(text, '\n', ' ');
    return '"' + text + '"';
}

/// Calculation of the character's total abilities, with the amount that each step adds.
struct Steps
{
    _ABILITY_INFO change, effect, percent, total;

    explicit Steps(_ABILITY_INFO sources)
    {
        const PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
        total = sources;
        // The conversion works on the total in place, so subtracting the sources afterwards gives
        // what it added.
        own.ConvertAbilities(total);
        change = difference(total, sources);
        // Each ability is raised twice, and the second step builds on the first. For 1000 with a
        // playereffect of 0.1, the effect adds 100. A percentage value of 500, meaning 5% because
        // the unit is 1/10000, then adds 55 to the 1100, giving 1155. The percentage entries lie
        // past the end of the loop, so they don't change while it runs.
        for (size_t i = 0; i < +eABILITY::HEALTH_POINT_PERCENT; ++i) {
            float& ability = total.value[i];
            effect.value[i] = ability * own.playereffect;
            ability += effect.value[i];
            percent.value[i] = ability * total.value[i + +eABILITY::HEALTH_POINT_PERCENT] / 10000;
            ability += percent.value[i];
        }
        // Battle power depends on the finished abilities, so it is computed last.
        total.value[_ABILITY_INFO::battlePower] = static_cast<float>(total.power());
    }
};

/// Slot in which the tool previews an item: an equipment slot, a costume slot or none.
struct Target
{
    int32_t equipSlot = noSlot, costumeSlot = noSlot;

    Target(const _ITEM_DATA& item, const _CREATURE_PC& own)
    {
        // An item has one type, so at most one of the slots is set. For an unknown item or another
        // type, both stay at noSlot and the target converts to false.
        const _TABLE_ITEM* row = TableManager::instance()->mTableItem.Find(item.nItemID);
        if (row && row->dwItemType == eITEMTYPE::ITEMTYPE_COSTUME) costumeSlot = GetCostumeSlot(row->dwEquipItemType);
        if (row && row->dwItemType == eITEMTYPE::ITEMTYPE_EQUIP) equipSlot = GetEquipSlot(row->dwEquipItemType, &own);
    }
    explicit operator bool() const { return equipSlot != noSlot || costumeSlot != noSlot; }
};
} // namespace

Ref<ItemInfoPower> ItemInfoPower::Of(const Ref<NGUIBehaviour>& window)
{
#ifdef NDEBUG
    return nullptr;
#else
    if (const auto there = window->object()->getBelow<ItemInfoPower>(true)) return there;
    const auto made = Layouts::make("UI/Parts/ItemInfoPower.prefab", window->object())->get<ItemInfoPower>();
    const auto behind = window->object()->get<Panel>();
    // Raising the depths by the window's own puts the tool in front of it and keeps the order of
    // its panels. Behind a panel of depth 10, depths 1 and 2 become 11 and 12. This happens only
    // on creation, so reopening doesn't add to them again.
    for (const auto& panel : made->object()->getAllBelow<Panel>(true))
        panel->setDepth(behind->depth() + panel->depth());
    return made;
#endif
}

void ItemInfoPower::Clear()
{
    UICommon::DestroyActiveChild(uiGridCharater->object());
    // The label lists must be emptied together with the cells, because afterUpdated would
    // otherwise go on moving labels of destroyed cells.
    listData.clear();
    captions.clear();
    columns.clear();
}

void ItemInfoPower::OnClose()
{
    UIInternalBase::OnClose();
    Clear();
}

// ---- Table

Ref<Label> ItemInfoPower::AddCell(const Template<Label>& base, const std::string& text)
{
    // The grid moves the cell, and scrolling moves the label inside.
    const auto cell = GameObject::create("cell", uiGridCharater->object());
    const auto label = base.copy(cell);
    label->object()->setPosition({});
    label->setText(text);
    return label;
}

void ItemInfoPower::Start(const std::string& type, const std::string& title)
{
    OnOpen();
    Clear();
    strType = type;
    auto& column = listData.emplace_back(1, quoted(title));
    // This empty corner cell stands above the names. Each column must create one heading and
    // abilityCount cells in order, since the grid has only their sequence to arrange them by.
    AddCell(baseLabelName, "");
    for (size_t i = 0; i < abilityCount; ++i) {
        const std::string name = StringMng::Format("{0}\n{1}", i, GameData::GetAbilityName(static_cast<int32_t>(i)));
        column.push_back(quoted(name));
        captions.push_back(AddCell(baseLabelName, name));
    }
}

void ItemInfoPower::AddAbility(const std::string& caption, const _ABILITY_INFO& first, const _ABILITY_INFO* second,
                               size_t count, bool decimals)
{
    const char* const number = decimals ? "{0:f2}" : "{0}";
    auto& column = listData.emplace_back(1, quoted(caption));
    columns.push_back(AddCell(baseLabel, "[b]" + caption));
    for (size_t i = 0; i < abilityCount; ++i) {
        std::string text;
        // Rows from `count` on still get an empty cell on screen, so that the next column starts
        // in the right place. The text copy just ends early, and OnExport fills the gap.
        if (i < count) {
            column.push_back(StringMng::Format(number, first.value[i]));
            text = column.back();
            // A current value of 100 and a previewed one of 130 appear as 100, 130 and 30 below
            // each other. The text copy was taken before this, so it holds only the 100.
            if (second)
                text += "\n[a0a0a0]" + StringMng::Format(number, second->value[i]) + "\n[f0a0a0]" +
                        StringMng::Format(number, second->value[i] - first.value[i]);
        }
        AddCell(baseLabel, text);
    }
}

void ItemInfoPower::afterUpdated()
{
    // Moving the labels by the scroll offset cancels the scrolling in one direction: ability names
    // stay at the side but still move up and down, and column headings stay at the top but still
    // move sideways.
    const Vec2 offset = scrollView->panel()->clipOffset();
    for (const auto& label : captions) label->object()->setPosition({offset.x, 0});
    for (const auto& label : columns) label->object()->setPosition({0, offset.y});
}

// ---- Content

void ItemInfoPower::SetAbilityCharater(const _ITEM_DATA& item)
{
    PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    const auto character = own.creaturePC();
    if (!character) return;
    Start("Charater", "Character");
    const std::pair<const char*, const _ABILITY_INFO*> sources[] = {
        {"캐릭터", &own.baseAbility},      {"아레나", &own.arenaAbility}, {"업적", &own.achieveAbility},
        {"승직", &own.gradeAbility},       {"무공", &own.passiveAbility}, {"펫", &own.petAbility},
        {"도감", &own.monsterBookAbility}, {"별자리", &own.starAbility},  {"칭호", &own.titleAbility},
        {"추가", &own.addAbility},         {"오라", &own.auraAbility},    {"이팩트", &own.effectAbility}};
    for (const auto& [caption, ability] : sources) AddAbility(caption, *ability);

    const Target target(item, *character);
    // Without a target this takes the second branch with slot -1. The result isn't displayed,
    // because `add` then passes null for the preview.
    const _ABILITY_INFO preview = target.costumeSlot != noSlot
                                      ? own.AbilityPreview(item, eCOSTUMESLOT(target.costumeSlot))
                                      : own.AbilityPreview(item, eEQUIPSLOT(target.equipSlot));
    const auto with = [&](_ABILITY_INFO items) {
        // The calculation starts from everything the character has, so the part that doesn't come
        // from items is added to both the current and the previewed items.
        items.Add(own.withoutItemAbility);
        return Steps(items);
    };
    const Steps now = with(own.itemAbility), then = with(preview);
    const auto add = [&](const std::string& caption, const _ABILITY_INFO& a, const _ABILITY_INFO& b, size_t count,
                         bool decimals) { AddAbility(caption, a, target ? &b : nullptr, count, decimals); };
    // The columns for the single steps fill only the first eight rows; the rest stay blank.
    constexpr size_t raised = 8;
    add("아이템", own.itemAbility, preview, abilityCount, false);
    add("[%증가]\n(36~41)", now.change, then.change, raised, true);
    add(StringMng::Format("[영웅보유]\n{0}", own.playereffect), now.effect, then.effect, raised, true);
    add("[퍼센트]\n(8~15)", now.percent, then.percent, raised, true);
    add("[합산]", now.total, then.total, abilityCount, true);
    // Compares the total calculated here with the values in the character's record. Zeros mean
    // that the two agree.
    AddAbility("서버와\n차이", difference(now.total, {character->fAbility}));
    uiGridCharater->reposition();
}

void ItemInfoPower::SetAbilityEquip(const _ITEM_DATA& item)
{
    PlayerAbilityInfo& own = PlayerAbilityTool::playerAbilityInfo;
    const auto character = own.creaturePC();
    if (!character) return;
    Start("Equip", "Equip");
    const Target target(item, *character);
    _ABILITY_INFO worn, changed;
    const auto add = [&](std::span<const _ITEM_DATA> items, int32_t slot, const std::string& name) {
        for (size_t i = 0; i < items.size(); ++i) {
            // The slot is signed and can be -1, while the index is unsigned. cmp_equal compares
            // them by value, so -1 matches no piece.
            const bool isTarget = std::cmp_equal(i, slot);
            const _ABILITY_INFO now = sumOf({&items[i], 1}), then = isTarget ? sumOf({&item, 1}) : now;
            AddAbility(name + std::to_string(i) + (isTarget ? "*" : ""), now, isTarget ? &then : nullptr);
            // Both sums grow with every call of `add`, so the order of the calls below matters.
            worn.Add(now);
            changed.Add(then);
        }
    };
    add(character->EquipItem, target.equipSlot, "");
    // Set bonuses belong to all pieces together, so they have their own column.
    const _ABILITY_INFO sets = difference(own.GetItemAbility(character->EquipItem), worn);
    const _ABILITY_INFO newSets = difference(own.GetItemAbility(character->EquipItem, target.equipSlot, item), changed);
    AddAbility("[세트]", sets, &newSets);
    worn.Add(sets);
    changed.Add(newSets);
    add(character->EquipCostume, target.costumeSlot, "C");
    AddAbility("[합산]", worn, &changed);
    // Zeros here mean that the columns together account for all of own.itemAbility.
    AddAbility("서버와\n차이", difference(worn, own.itemAbility));
    uiGridCharater->reposition();
}

void ItemInfoPower::OnExport()
{
    std::string text;
    for (size_t line = 0; line <= abilityCount; ++line) {
        for (const auto& column : listData) text += (line < column.size() ? column[line] : "") + ",";
        text += "\r\n";
    }
    const auto path = App::dataPath() / (strType + "_" + Time::now().text("MMdd.HHmmss") + ".csv");
    SafeFile file(path);
    file.write(text);
    file.commit();
    Log::information("The table is in " + path.string());
}
