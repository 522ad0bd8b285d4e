/*
 * Announces gained items by lines of text that move to the inventory button, by icons that fly to
 * a sprite, and by an effect that flies from an entity to the own character. AddText fills a free
 * line, or stores the item in later_ while isLater holds. In updated, lines that are in the way
 * are hidden, their starting point is adjusted to banners, and the stored items are shown once
 * nothing delays them. The lines are a fixed set that is switched on and off, whereas icons and
 * effects are created for one flight and then destroyed.
 */
#include "hud/InterItemAcquire.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Random.h"
#include "engine/Timed.h"
#include "engine/ui/UIRoot.h"
#include "features/quests/Victory.h"
#include "hud/InterMainMenu.h"
#include "player/GameData.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/InterMessageWhy.h"
#include "ui/NGUIManager.h"
#include "ui/TweenBezier.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/ItemAcquire.json", ItemAcquire)
TEMPLATE("UI/ScriptPrefab/Game/InterItemAcquire.prefab", InterItemAcquire)

bool isChatOpen() { return NGUIManager::instance()->IsLoadedActive(NGType::Chatting); }
/// Whether the InterAreaName banner or a scrolling message is shown.
bool hasBanner()
{
    const auto windows = NGUIManager::instance();
    const auto messages = windows->GetUI<InterMessageWhy>(NGType::MessageWhy, false);
    return windows->IsLoadedActive(NGType::AreaName) || (messages && messages->noticeContainer->isActive());
}
/// Whether a short message is shown that the item notices must not cover.
bool isPlaceTaken()
{
    const auto windows = NGUIManager::instance();
    const auto errors = windows->GetUI<InterMessageWhy>(NGType::MessageWhy, false);
    return (errors && errors->ExplainsError()) || windows->IsLoadedActive(NGType::MessageFactionKill);
}
/// Whether item notices are delayed: during a victory scene or a short message, or while the chat is open.
bool isLater() { return Victory::IsMoment() || isPlaceTaken() || isChatOpen(); }

Ref<InterItemAcquire> notices() { return NGUIManager::instance()->GetUI<InterItemAcquire>(NGType::ItemAcquire, true); }

// Adds a new tween at each call, so one object can carry several that follow each other through
// their delays.
void move(const Ref<GameObject>& object, Vec3 to, float delay, float duration, Tweener::Easing easing)
{
    const auto tween = object->add<TweenPosition>();
    tween->to = to;
    tween->delay = delay;
    tween->duration = duration;
    tween->easing = easing;
}
} // namespace

// ---- Notices

void ItemAcquire::created()
{
    // Remembers the position from the layout before a tween moves the line; later flights are
    // measured from it.
    localStart = object()->position();
    tweenPosition->onFinished.set(this, &ItemAcquire::OnFinished);
}

void ItemAcquire::SetData(uint32_t iconIndex, const std::string& itemName, Vec3 to)
{
    labelName->setText(itemName);
    AtlasLink::UISprite(spriteIcon, iconIndex);
    object()->setActive(true);
    tweenPosition->from = localStart;
    tweenPosition->to = to;
    tweenPosition->play();
    tweenPosition->reset();
}

// Shifts only the start of the path, not its end. It is computed from localStart each time, so
// calling it in every frame does not add up.
void ItemAcquire::SetLower(float units) { tweenPosition->from = localStart - Vec3(0, units); }

void ItemAcquire::OnFinished() { object()->setActive(false); }

void InterItemAcquire::created()
{
    UICommon::Show(spriteIcon, false);
    for (const auto& line : itemAcquires) UICommon::Show(line, false);
}

void InterItemAcquire::AddTextAcquire(const _ITEM_DATA& itemData, int32_t count)
{
    // A count of 0 stands for the amount in the item record.
    AddTextAcquire(itemData.nItemID, count == 0 ? itemData.nCount : count);
    GameData::Inst()->AddBetterItem(itemData);
}

void InterItemAcquire::AddTextAcquire(int32_t nItemID, int32_t count) { notices()->AddText(nItemID, count); }

void InterItemAcquire::updated()
{
    const auto menu = NGUIManager::instance()->GetUI<InterMainMenu>(NGType::MainMenu, false);
    // Hides the notices without their target button, or if they would cover the chat. They begin again after a message.
    if (!menu || !menu->IsActive() || isChatOpen() || isPlaceTaken())
        for (const auto& line : itemAcquires) {
            // Has to run before the line is hidden, as only visible lines are stored. A line
            // hidden just because of the chat or the menu is not repeated.
            if (line->object()->isOn() && isPlaceTaken()) later_.push_back(line->gained);
            UICommon::Show(line, false);
        }
    constexpr float banner = 39; // height of a banner, including the space above it
    for (const auto& line : itemAcquires) line->SetLower(hasBanner() ? banner : 0);
    if (isLater()) return;
    // The list is emptied before the loop, so AddText can add to later_ without disturbing the
    // iteration.
    for (const auto& [thing, count] : std::exchange(later_, {})) AddText(thing, count);
}

void InterItemAcquire::AddText(int32_t nItemID, int32_t count)
{
    if (isLater()) {
        // No more items are added here than there are lines to show them at once; further ones are
        // dropped.
        if (later_.size() < itemAcquires.size()) later_.emplace_back(nItemID, count);
        return;
    }
    const auto menu = NGUIManager::instance()->GetUI<InterMainMenu>(NGType::MainMenu, false);
    const auto line = GetItemAcquire();
    const _TABLE_ITEM* const row = TableManager::instance()->mTableItem.Find(nItemID);
    // The notice is dropped if the menu is hidden, all lines are in use or the item has no table
    // row.
    if (!menu || !menu->IsActive() || !line || !row) return;
    // The target is computed at the first notice and then kept; a zero vector means that it is not
    // known yet.
    if (const auto& inventory = menu->uiButtons[1]; inventory && toPosition == Vec3())
        toPosition = object()->fromWorld(inventory->object()->worldPosition());
    std::string name = row->ItemName();
    if (TableManager::instance()->mTableMonsterBook.Find(nItemID)) // monster book entry, not an inventory item
        name = StringMng::Format(Localization::text("MonsterBookEntry"), name);
    // Kept with the line so that updated can store the item again if a message interrupts it.
    line->gained = {nItemID, count};
    // A single item shows its name alone; from two on, the count follows.
    line->SetData(row->dwIcon_index, count > 1 ? StringMng::Format("{0} {1:N0}", name, count) : name, toPosition);
}

Ref<ItemAcquire> InterItemAcquire::GetItemAcquire() const
{
    const auto free = std::ranges::find_if(itemAcquires, [](const auto& line) { return !line->object()->isOn(); });
    return free == itemAcquires.end() ? nullptr : *free;
}

// ---- Flying icons

void InterItemAcquire::AddIconAcquire(Vec3 worldStart, const Ref<Sprite>& spriteTarget, int32_t)
{
    notices()->AddIcon(worldStart, spriteTarget);
}

void InterItemAcquire::AddIcon(Vec3 worldStart, const Ref<Sprite>& spriteTarget)
{
    // Without a visible target, there is no place to fly to, and no icons are created.
    if (!spriteTarget || !spriteTarget->object()->isActive()) return;
    spriteIcon->setAtlas(spriteTarget->atlas());
    spriteIcon->setSpriteName(spriteTarget->spriteName());
    const Vec3 end = spriteTarget->object()->worldPosition();
    // With an active height of 720, the spread is 216: icons start up to 21.6 units aside on each
    // axis and swing out up to 216.
    const float spread = 0.3f * static_cast<float>(UIRoot::find()->activeHeight());
    for (int i = 0; i < 8; ++i) {
        const Ref<Sprite> icon = spriteIcon.copy();
        icon->setAtlas(spriteIcon->atlas());
        icon->setSpriteName(spriteIcon->spriteName());
        icon->setSize(spriteTarget->width(), spriteTarget->height());
        const auto flight = icon->object()->get<TweenBezier>();
        flight->onFinished.set(icon, [icon] { icon->object()->destroy(); });
        const Vec3 aside{Random::range(-spread, spread), Random::range(-spread, spread), 0};
        // The first two points lie in the same random direction, so the icons burst outwards
        // before they meet at the target.
        flight->SetWorldPosition(worldStart + aside * 0.1f, worldStart + aside, end, end);
        flight->delay = Random::range(0.01f, 0.2f);
        flight->duration = Random::range(0.5f, 1.0f);
        flight->ResetPlay();
    }
}

void InterItemAcquire::AddFxAcquire(int32_t nNpcId)
{
    const auto entities = EntityMgr::instance();
    const auto from = entities->FindID(nNpcId);
    const auto own = entities->_MyChar;
    if (!from || !from->entityGO || !own || !own->entityGO) return;
    const auto effect = ResourceManager::instance()->Load<ObjectTemplate>("fx/1_common/Fx_char_itemget_01.prefab");
    if (!effect) return;

    using enum Tweener::Easing;
    // As a child of the own character, the holder flies towards a local position and so follows
    // the character if it moves.
    const auto holder = GameObject::create("FxObj", own->entityGO);
    holder->setWorldPosition(from->entityGO->worldPosition() + Vec3{0, 0.5f, 0});
    const auto light = effect->make(holder);
    light->setPosition({});
    light->setRotation({});
    move(holder, {0, 0.5f, 0}, 0.1f, 0.5f, Linear);
    // The light rises from 0.1 to 0.35 s and sinks until 0.6 s, while the holder travels from 0.1
    // to 0.6 s; together this makes an arc.
    move(light, {0, 1.6f, 0}, 0.1f, 0.25f, EaseOut);
    move(light, {}, 0.35f, 0.25f, EaseIn);
    // Waits until 0.1 s after the last tween has ended; the light is a child of the holder and
    // goes with it.
    CallAfter(0.7f, {holder, [holder] { holder->destroy(); }});
}
