/*
 * Keeps texts over the heads of entities by projecting a point above the model onto the screen.
 * make() ties a text to a Head below the model, SetEntity() then fills it and sets the height, and
 * from there on the Head's updates drive SetPosition(). Call make() first, as the height is
 * applied to the Head's object.
 */
#include "hud/UIEntityText.h"

#include "engine/Camera.h"
#include "engine/LayoutBuilder.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/EntityPlayer.h"

namespace
{
const _TABLE_CREATURE* rowOf(const Entity& entity)
{
    return TableManager::instance()->mTableCreature.Find(entity._TblID);
}
} // namespace

/// Below the model. It is switched off with that, and ends with it.
class UIEntityText::Head : public Component
{
public:
    Ref<UIEntityText> text;

protected:
    // Runs on the Head's own object, not on the text's. SetPosition() can therefore switch the
    // text off outside the screen and still be called to bring it back.
    void afterUpdated() override
    {
        if (text) text->SetPosition();
    }
    void disabled() override
    {
        if (text) text->object()->setActive(false);
    }
    void destroyed() override
    {
        if (text) text->object()->destroy();
    }
    Priority priority() const override { return Priority::OverheadTexts; }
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
    // Nobody hears of the end of what was never active, as the model may stay.
    const auto place = GameObject::create("EntityText");
    text->head_ = place->add<Head>();
    // The two refer to each other: the Head moves, hides and destroys the text, and the text
    // shifts the Head's object.
    text->head_->text = text;
    place->setParent(model, false);
    return text;
}

void UIEntityText::SetEntity(const Ref<Entity>& entity)
{
    // Cleared first, so that after a null entity or one without a model UpdateHeight() and
    // UpdateLanguage() do nothing.
    this->entity = nullptr;
    if (!entity || !entity->entityGO) return;
    this->entity = entity;
    if (entityInfo) entityInfo->SetEntity(entity, this);
    const auto player = entity.as<EntityPlayer>();
    UpdateHeight(player && player->_ride);
}

// Hangs the Head below the model that carries it, which for a rider is the mount, and sets its
// height there. Creatures without a collider or table row keep the 0.1 set at the start.
void UIEntityText::UpdateHeight(bool bRide)
{
    if (!entity || !head_) return;
    offset = {0, 0.1f, 0};
    Ref<GameObject> model = entity->entityGO;
    if (const auto player = entity.as<EntityPlayer>()) {
        constexpr float aboveAgent = 0.55f; // a figure is so much higher than what finds its way
        const auto agent = player->_navAgent;
        const float height = agent ? agent->height + aboveAgent : 1;
        if (bRide && player->_ride && player->_ride->entityGO) {
            model = player->_ride->entityGO;
            // With an agent 1.8 high, height is 2.35. On a mount with an attachHeight of 1 the
            // offset is 1.175 + 1 + 0.15 = 2.325.
            offset.y = agent ? height * 0.5f + player->_ride->attachHeight + 0.15f : 1;
        } else {
            offset.y = agent ? height + GameData::nameOffsetPlayerWalk : 1;
        }
    } else if (entity->_collider) {
        if (const _TABLE_CREATURE* const row = rowOf(*entity)) offset.y = entity->_collider->size.y + row->fHeight;
    }
    if (model) head_->object()->setParent(model, false);
    head_->object()->setPosition(offset);
}

void UIEntityText::SetPosition()
{
    auto camera = Camera::main();
    if (!camera) camera = GameData::Inst()->eventCamera; // of a cut-scene
    const auto root = UIRoot::find();
    const Vec3 place = head_->object()->worldPosition();
    // Without a camera or root there is no pixel and the text is hidden. Past the return below,
    // both are known to exist.
    const auto pixel = camera && root ? camera->toScreen(place) : std::nullopt;
    constexpr float beside = 150; // so far the widest name still reaches into the screen
    // On a screen 1920 wide, x may lie between -150 and 2070. Vertically the margin applies only
    // below 0.
    const bool shows = pixel && pixel->x > -beside && pixel->x < static_cast<float>(Screen::width()) + beside &&
                       pixel->y > -beside && pixel->y < static_cast<float>(Screen::height());
    object()->setActive(shows);
    if (!shows) return;
    object()->setWorldPosition(Vec3(root->fromPixels({std::round(pixel->x), std::round(pixel->y)})));

    // Who is nearer covers the others, and all of them lie below the numbers of a fight.
    constexpr float centimetres = 100, nearest = -100;
    const float distance = (place - camera->object()->worldPosition()).length();
    // At 3 metres the depth is -400, at 12.5 metres -1350, and it never rises above -100.
    object()->get<Panel>()->setDepth(static_cast<int>(nearest - distance * centimetres));
}

// Goes through the Head, because SetPosition() would switch the text itself on again. A disabled
// Head hides the text and stops the updates.
void UIEntityText::Show(bool bShow)
{
    if (head_) head_->object()->setActive(bShow);
}

// Switches all four layers, so a type that matches none of them hides everything. Layers that are
// not set are skipped.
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
        // For a player only the title is set again; the name is left alone.
        if (player->info && entityInfo->entityTitle) entityInfo->entityTitle->SetData(player->info->nTitleID);
    } else if (const _TABLE_CREATURE* const row = rowOf(*entity)) {
        if (entity->entityGO) entity->entityGO->name = row->Name();
        entityInfo->textName->setText(row->Name());
    }
}
