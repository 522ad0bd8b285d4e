#include "world/overhead/UIEntityText.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/EntityPlayer.h"
#include "world/overhead/FreeScreen.h"

namespace
{
/// Whether a window is open that hides all names: a dialogue, or the results of a quest or dungeon.
bool areInTheWay()
{
    using enum NGType;
    const auto windows = NGUIManager::instance();
    return std::ranges::any_of(std::array{NpcTalk, StageClear, StageClearGuild, QuestResult},
                               [&](NGType window) { return windows->IsLoadedActive(window); });
}
} // namespace

/// Child of a model that marks the position of its texts. Deactivated and destroyed with the model.
class UIEntityText::Head : public Component
{
public:
    Ref<UIEntityText> text;
    inline static std::vector<Head*> all; // active ones

protected:
    void enabled() override { all.push_back(this); }
    void disabled() override
    {
        std::erase(all, this);
        if (text) text->object()->setActive(false);
    }
    void destroyed() override
    {
        if (text) text->object()->destroy();
    }
};

Ref<UIEntityText> UIEntityText::find(const GameObject& model)
{
    const auto head = model.getBelow<Head>(true);
    return head ? head->text : nullptr;
}

Ref<UIEntityText> UIEntityText::make(const Template<UIEntityText>& base, const Ref<GameObject>& model)
{
    if (!base) return nullptr;
    const auto text = base.copy();
    // Activated before it is moved to the model, which may be inactive: an object that was never active gets no destroyed hook.
    const auto place = GameObject::create("EntityText");
    text->panel_ = text->object()->get<Panel>();
    text->head_ = place->add<Head>();
    text->head_->text = text;
    place->setParent(model, false);
    return text;
}

void UIEntityText::SetEntity(const Ref<Entity>& entity)
{
    this->entity = nullptr;
    if (!entity || !entity->entityGO) return;
    this->entity = entity;
    if (entityInfo) entityInfo->SetEntity(entity, this);
    const auto player = entity.as<EntityPlayer>();
    UpdateHeight(player && player->_ride);
}

void UIEntityText::UpdateHeight(bool bRide)
{
    if (!entity || !head_) return;
    offset = {0, 0.1f, 0};
    Ref<GameObject> model = entity->entityGO;
    if (const auto player = entity.as<EntityPlayer>()) {
        constexpr float aboveAgent = 0.55f; // metres from the height of the agent to that of the figure
        const auto agent = player->_navAgent;
        const float height = agent ? agent->height + aboveAgent : 1;
        if (bRide && player->_ride && player->_ride->entityGO) {
            model = player->_ride->entityGO;
            offset.y = agent ? height * 0.5f + player->_ride->attachHeight + 0.15f : 1;
        } else {
            offset.y = agent ? height + GameData::nameOffsetPlayerWalk : 1;
        }
    } else if (entity->_collider) {
        if (const auto* const row = TableManager::instance()->mTableCreature.Find(entity->_TblID))
            offset.y = entity->_collider->size.y + row->fHeight;
    }
    if (model) head_->object()->setParent(model, false);
    head_->object()->setPosition(offset);
}

// ---- Positions

void UIEntityText::PlaceAll()
{
    const auto camera = Camera::main(); // null in a cut-scene, which shows no names
    const auto root = UIRoot::find();
    std::vector<UIEntityText*> inSight;
    for (size_t i = 0; i < Head::all.size(); ++i)
        if (const auto& text = Head::all[i]->text; text && text->SetPosition(camera.get(), root.get()))
            inSight.push_back(text.get());

    const auto entities = EntityMgr::Get();
    const auto own = entities ? entities->_MyChar : nullptr;
    const Ref<Entity> target = own ? own->SelectedTarget() : nullptr;
    const auto prompt = own && own->entityText ? own->entityText->balloonMySelf : nullptr;
    const bool isPrompted = prompt && prompt->object()->isActive();
    const Ref<Entity> partner = isPrompted ? prompt->AddressedNpc() : nullptr;
    const auto isTarget = [&](const UIEntityText* text) { return target && text->entity == target; };
    const auto rises = [&](const UIEntityText* text) { return isTarget(text) || (partner && text->entity == partner); };
    for (UIEntityText* text : inSight) {
        if (own && text->entity == own) text->distance_ = -1;
        if (isTarget(text)) text->distance_ = 0;
    }
    std::ranges::sort(inSight, {}, &UIEntityText::distance_);
    std::vector<Rect> taken;
    if (isPrompted) taken.push_back(prompt->bounds());
    FreeScreen screen;
    const bool inTheWay = areInTheWay();
    for (UIEntityText* text : inSight) text->GiveWay(screen, taken, rises(text), inTheWay);
    if (isPrompted) { // speech bubbles go above the button, and not in front of the character
        constexpr float figure = 130;
        const Rect room = prompt->bounds();
        screen.take({room.x0, room.y0 - figure, room.x1, room.y1});
    }
    for (const UIEntityText* text : inSight)
        if (text->balloonText && text->balloonText->object()->isActive()) text->balloonText->StepAside(screen);
}

bool UIEntityText::SetPosition(const Camera* camera, const UIRoot* root)
{
    const Vec3 place = head_->object()->worldPosition();
    const auto pixel = camera && root ? camera->toScreen(place) : std::nullopt;
    constexpr float beside = 150; // half the width of the widest name
    const bool shows = pixel && pixel->x > -beside && pixel->x < static_cast<float>(Screen::width()) + beside &&
                       pixel->y > -beside && pixel->y < static_cast<float>(Screen::height());
    const auto object = this->object();
    if (!shows) {
        object->setActive(false);
        return false;
    }
    object->setWorldPosition(Vec3(root->fromPixels({std::round(pixel->x), std::round(pixel->y)})));

    // Nearer texts cover others. All are below the damage numbers.
    constexpr float centimetres = 100, nearest = -100;
    distance_ = (place - camera->object()->worldPosition()).length();
    panel_->setDepth(static_cast<int>(nearest - distance_ * centimetres));
    return true;
}

/// Keeps a name apart from other elements on the screen. Moves the name down if the interface covers it, unless it would have
/// to move too far. If a rectangle in `taken` then overlaps the name, moves the name up if `rises` is set, otherwise fades it
/// out. If `isInTheWay` is set, always fades the name out.
void UIEntityText::GiveWay(FreeScreen& screen, std::vector<Rect>& taken, bool rises, bool isInTheWay)
{
    constexpr float slack = 4, fadesPerSecond = 15, movesPerSecond = 20;
    bool isFree = !isInTheWay;
    const auto object = this->object();
    if (entityInfo && entityInfo->object()->isOn()) {
        Vec3 place = object->worldPosition();
        Rect lines = entityInfo->bounds();
        lines = {lines.x0 + place.x, lines.y0 + place.y, lines.x1 + place.x, lines.y1 + place.y};
        const float part = object->isOn() ? std::min(Time::step() * movesPerSecond, 1.0f) : 1; // at once if hidden
        down_ = lerp(down_, screen.below(lines), part);
        if (const float down = std::round(down_); down != 0) {
            place.y -= down;
            lines.y0 -= down;
            lines.y1 -= down;
            object->setWorldPosition(place);
        }
        const float margin = rises ? 0 : shown_ < 1 ? slack : -slack; // hysteresis against flickering
        const auto inFront = std::ranges::find_if(taken, [&](const Rect& other) {
            return lines.x0 - margin < other.x1 && other.x0 < lines.x1 + margin && lines.y0 - margin < other.y1 &&
                   other.y0 < lines.y1 + margin;
        });
        isFree = !isInTheWay && (inFront == taken.end() || rises);
        if (rises && inFront != taken.end()) {
            const float up = std::round(inFront->y1 - lines.y0);
            object->setWorldPosition(place + Vec3(0, up, 0));
            lines.y0 += up;
            lines.y1 += up;
        }
        if (isFree) taken.push_back(lines);
    }
    const float step = Time::step() * fadesPerSecond, shown = std::clamp(shown_ + (isFree ? step : -step), 0.0f, 1.0f);
    if (std::exchange(shown_, shown) != shown) panel_->setAlpha(shown);
    const bool isSeen = shown > 0; // saves time while invisible
    if (object->isOn() != isSeen) object->setActive(isSeen);
}

void UIEntityText::Show(bool bShow)
{
    if (head_) head_->object()->setActive(bShow);
}

void UIEntityText::ShowEntityText(eTextType type)
{
    const auto show = [type](const auto& layer, eTextType its) {
        if (layer) layer->object()->setActive(type == its);
    };
    show(entityInfo, eTextType::_entityInfo);
    show(balloonText, eTextType::_balloonText);
    show(balloonMySelf, eTextType::_balloonMySelf);
    show(exclamation, eTextType::_exclamation);
}

void UIEntityText::UpdateLanguage()
{
    if (!entity || !entityInfo) return;
    if (const auto player = entity.as<EntityPlayer>()) {
        if (player->info && entityInfo->entityTitle) entityInfo->entityTitle->SetData(player->info->nTitleID);
    } else if (const auto* const row = TableManager::instance()->mTableCreature.Find(entity->_TblID)) {
        entity->Name = row->Name();
        if (entity->entityGO) entity->entityGO->name = row->Name();
        entityInfo->textName->setText(row->Name());
        entityInfo->CloseUp();
    }
}
