/*
 * Runs the texts above characters in a live zone and compares their widgets with what a player
 * should see: names, guilds, titles, health bars, speech bubbles and the prompt to talk. The tests
 * place figures with SetPos, let the game go on with run or waitFor, and only then read the
 * widgets, as these follow the figures with a delay. Other players come from PlainClient sessions
 * on the same service and are found with figureOf once their figure exists. Villagers are found by
 * their NPC id. Tests about talking first clear the quests and the exclamation marks and then set
 * the main quest themselves, because the prompt depends on it.
 */
#include "world/overhead/UIEntityText.h"
#include "../InZone.h"
#include "features/quests/QuestManager.h"
#include "player/Creatures.h"
#include "world/overhead/FreeScreen.h"

/// Fixture for the texts above characters' heads.
class UIEntityTextTest : public InZone
{
protected:
    static constexpr int32_t elder = 2001, smith = 2003;

    // Read once while the fixture is constructed, after the base class. InZone therefore has to
    // provide the own character by the end of its constructor; as the member is const, a later one
    // would not be picked up.
    const Ref<EntityMyself> own = entities->_MyChar;

    /// Returns the distance on the screen, in layout units, between the entity's text and the point `height` metres above its
    /// feet.
    static float offPlace(const Entity& entity, float height)
    {
        // The point goes from the world to pixels and below from pixels to layout units, since the
        // text's own position is in layout units.
        const auto pixel = Camera::main()->toScreen(entity.entityGO->worldPosition() + Vec3(0, height, 0));
        const Vec2 place(entity.entityText->object()->worldPosition());
        // A point without a pixel gives 1e6, far above the 1.5 units allowed for a name in its
        // place, so that the comparison fails instead of passing by chance.
        return pixel ? (place - UIRoot::find()->fromPixels(*pixel)).length() : 1e6f;
    }
    // A part that is null counts as not shown, so tests can ask for a guild or title line without
    // knowing whether it exists.
    static bool shows(const Ref<Component>& part) { return part && part->object()->isActive(); }
    void standAt(const Entity& npc, float distance)
    {
        // The own character stands on the side of negative z. MoveStop ends a walk that would
        // otherwise change the distance during the waits.
        own->SetPos(npc.entityGO->worldPosition() + Vec3(0, 0, -distance), {}, true);
        own->MoveStop();
    }
};

TEST_F(UIEntityTextTest, ShowsNameGuildTitleAndHealth)
{
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    const Ref<EntityPlayer> other = figureOf(mei);
    other->SetPos(own->entityGO->worldPosition() + Vec3(2, 0, 0), {},
                  true); // beside the own character, not hidden by its name
    run(1);
    // The own character and another player go through the same checks. `offset.y` is the height
    // above the feet at which the text is expected.
    for (const Ref<Entity>& entity : {Ref<Entity>(own), Ref<Entity>(other)}) {
        ASSERT_TRUE(entity->entityText);
        EXPECT_EQ(entity->entityText->entityInfo->textName->text(), entity->Name);
        EXPECT_TRUE(entity->entityText->entityInfo->textName->isVisible());
        EXPECT_LT(offPlace(*entity, entity->entityText->offset.y), 1.5f) << entity->Name;
    }

    const Ref<UIEntityInfo> info = other->entityText->entityInfo;
    // Taken before the first SetData, as the reference for deciding whether a record has coloured
    // the name.
    const Color usual = info->textName->color();
    // Guild 7 is shown with grade 1, but not with the awaiter grade. Title 999 shows nothing,
    // while 2 and 1 do. "silver" leaves the usual colour and "40C0FF" changes it. The last case
    // has title 1, whose text is checked after the loop, so its position matters.
    const struct
    {
        int32_t guild;
        eMUNPAGRADE grade;
        int32_t title;
        std::string color;
        bool hasGuild, hasTitle, isColored;
    } cases[] = {{7, eMUNPAGRADE(1), 999, "", true, false, false},
                 {7, eMUNPAGRADE::eMUNPAGRADE_AWAITER, 2, "silver", false, true, false},
                 {0, eMUNPAGRADE(1), 1, "40C0FF", false, true, true}};
    for (const auto& [guild, grade, title, color, hasGuild, hasTitle, isColored] : cases) {
        // A copy of the current record, so that just the fields set below differ and the entity's
        // own record stays as it is until SetData.
        const auto record = std::make_shared<_CREATURE_PC>(*other->info);
        record->dwMunpaID = static_cast<decltype(record->dwMunpaID)>(guild);
        record->eMunpaGrade = grade;
        record->szMunpaName = std::string("Reed Boats");
        record->szMark = std::string("Icon_GM_01");
        record->nTitleID = title;
        record->szNickNameColor = color;
        other->SetData(record);
        EXPECT_EQ(shows(info->textMunpa), hasGuild) << title;
        EXPECT_EQ(shows(info->entityTitle), hasTitle) << title;
        EXPECT_EQ(info->textName->color() == usual, !isColored) << color;
    }
    EXPECT_EQ(info->entityTitle->textTitle->text(), "Wanderer");

    // The health bar shows while health is missing, also after a higher maximum.
    const auto most = static_cast<int32_t>(other->info->fAbility[0]);
    // Full, one point short, then full again: the last step shows that the bar also disappears
    // after healing.
    for (const auto& [hp, isHurt] : {std::pair(most, false), std::pair(most - 1, true), std::pair(most, false)}) {
        other->SetnameTextValue(hp);
        EXPECT_EQ(shows(info->sliderHP), isHurt) << hp;
    }
    // Doubling the maximum and reporting the old one as health gives most / (2 * most) = 0.5, for
    // example 100 of 200.
    other->info->fAbility[0] *= 2;
    other->SetnameTextValue(most);
    EXPECT_FLOAT_EQ(info->rateHP(), 0.5f);

    // Fetched before the removal, because the way to it leads through the entity. The wait ends
    // when this reference turns false.
    const Ref<GameObject> text = other->entityText->object();
    entities->revPckCreatureRemove(other->_ID);
    EXPECT_TRUE(waitFor([&] { return !text; }, 5)) << "the name of a removed player remains";
}

TEST_F(UIEntityTextTest, NamesInFrontHideThoseBehind)
{
    PlainClient first{service}, second{service};
    server::Player &mei = first.enter("Mei"), &gao = second.enter("Gao");
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(gao); }));
    const Vec3 place = own->entityGO->worldPosition() + Vec3(2, 0, 0);
    // Hides the fixture's function of the same name. Gao stands 0.2 farther along z than Mei and
    // `aside` units to the right, so 0 puts the names over each other and 3 separates them. Both
    // are placed again for each call, and the pause lets the texts follow.
    const auto shows = [&](const server::Player& player, float aside) {
        figureOf(mei)->SetPos(place, {}, true);
        figureOf(gao)->SetPos(place + Vec3(aside, 0, 0.2f), {}, true);
        run(0.5);
        return figureOf(player)->entityText->entityInfo->textName->isVisible();
    };
    EXPECT_TRUE(shows(mei, 0));
    EXPECT_FALSE(shows(gao, 0)) << "hidden by the name in front";
    EXPECT_TRUE(shows(gao, 3));
}

TEST_F(UIEntityTextTest, NamesMoveAwayFromButtons)
{
    PlainClient client{service};
    server::Player& mei = client.enter("Mei");
    ASSERT_TRUE(waitFor([&] { return figureOf(mei) && figureOf(mei)->isDressed(); }));
    int moved = 0;
    for (float aside = 1; aside < 8; ++aside) {
        figureOf(mei)->SetPos(own->entityGO->worldPosition() + Vec3(aside, 0, 5), {}, true);
        run(0.5);
        const auto text = figureOf(mei)->entityText;
        if (!text->object()->isActive()) continue; // not on the screen
        // Counts the positions at which the name is more than 10 units from its usual place.
        moved += offPlace(*figureOf(mei), text->offset.y) > 10;
        const Vec3 place = text->object()->worldPosition();
        const Rect lines = text->entityInfo->bounds();
        // The bounds are relative to the text's object, so its position is added to get a
        // rectangle on the screen.
        EXPECT_LT(FreeScreen().below({lines.x0 + place.x, lines.y0 + place.y, lines.x1 + place.x, lines.y1 + place.y}),
                  1)
            << aside;
    }
    // Without a single evasion the loop would pass although no name was ever near a button.
    EXPECT_GT(moved, 0);
}

TEST_F(UIEntityTextTest, VillagersSpeakOnceAndOfferToTalk)
{
    ASSERT_TRUE(waitFor([&] { return entities->GetEntityFromNPC_ID(elder) && entities->GetEntityFromNPC_ID(smith); }));
    const Ref<Entity> lin = entities->GetEntityFromNPC_ID(elder), gao = entities->GetEntityFromNPC_ID(smith);
    const Ref<BalloonText> words = lin->entityText->balloonText;
    QuestManager::instance()->QuestClear(); // quests would take precedence
    entities->HideExclamation();
    standAt(*lin, 2);
    ASSERT_TRUE(waitFor([&] { return shows(words); }, 5));
    const std::string first = words->text->text();
    // "{0}" is a placeholder that must have been replaced before the text is shown.
    EXPECT_FALSE(first.empty() || first.find("{0}") != std::string::npos) << first;
    // The bubble has to survive this wait of 5, vanish within the next 2, and then stay away for
    // another 5 while the own character does not move.
    EXPECT_FALSE(waitFor([&] { return !shows(words); }, 5));
    EXPECT_TRUE(waitFor([&] { return !shows(words); }, 2));
    EXPECT_FALSE(waitFor([&] { return shows(words); }, 5)) << "the text repeats itself";
    // Going away to 6 and coming back to 2 makes the villager speak again, with another text.
    standAt(*lin, 6);
    run(4);
    standAt(*lin, 2);
    ASSERT_TRUE(waitFor([&] { return shows(words); }, 5));
    EXPECT_NE(words->text->text(), first);
    standAt(*lin, 6);
    EXPECT_TRUE(waitFor([&] { return !shows(words); }, 5)) << "too far away to read";

    // The smith can be talked to, but only while the main quest's NPC is in the zone.
    const Ref<BalloonMySelf> prompt = own->entityText->balloonMySelf;
    standAt(*gao, 2);
    // No main quest is set yet, so standing beside the smith is not enough.
    EXPECT_FALSE(waitFor([&] { return shows(prompt); }, 5));
    QuestManager::instance()->_mainQeust = std::make_shared<QuestInfo>();
    QuestManager::instance()->_mainQeust->Target = elder;
    ASSERT_TRUE(waitFor([&] { return shows(prompt); }, 5));
    // The prompt takes the place of the own name, which returns when the prompt goes.
    EXPECT_FALSE(shows(own->entityText->entityInfo));
    standAt(*gao, 14); // far from all villagers
    EXPECT_TRUE(waitFor([&] { return shows(own->entityText->entityInfo) && !shows(prompt); }, 10));
    standAt(*gao, 2);
    ASSERT_TRUE(waitFor([&] { return shows(prompt); }, 5));
    // A jump from 2 to 25 has to remove the prompt within 1, whereas the move to 14 above allows
    // 10.
    standAt(*gao, 25); // as when riding past
    EXPECT_TRUE(waitFor([&] { return !shows(prompt); }, 1));
    constexpr int32_t boar = 3001;
    // With the boar itself as the target, the quest's NPC is in the zone, so a missing prompt is
    // due to the boar being a monster.
    QuestManager::instance()->_mainQeust->Target = boar;
    standAt(*entities->GetEntityFromNPC_ID(boar), 2);
    EXPECT_FALSE(waitFor([&] { return shows(prompt); }, 3)) << "monsters cannot be talked to";
    QuestManager::instance()->_mainQeust->Target = elder;
    standAt(*gao, 2);
    ASSERT_TRUE(waitFor([&] { return shows(prompt); }, 10));
    tap(prompt->button);
    // A tap on the prompt has to choose the villager standing near, not the elder who is the
    // quest's target.
    EXPECT_EQ(own->curaction.target, gao);
}

TEST_F(UIEntityTextTest, SpeechBubblesAndNamesLeaveRoomForTheTalkButton)
{
    ASSERT_TRUE(waitFor([&] { return entities->GetEntityFromNPC_ID(elder) && entities->GetEntityFromNPC_ID(smith); }));
    const Ref<Entity> gao = entities->GetEntityFromNPC_ID(smith);
    QuestManager::instance()->QuestClear();
    entities->HideExclamation();
    QuestManager::instance()->_mainQeust = std::make_shared<QuestInfo>();
    QuestManager::instance()->_mainQeust->Target = elder;
    const Ref<BalloonMySelf> prompt = own->entityText->balloonMySelf;
    // Corners 0 and 2 are opposite each other, so they suffice for the rectangle.
    const auto rectOf = [](const Ref<Widget>& widget) {
        const auto corners = widget->worldCorners();
        return Rect{corners[0].x, corners[0].y, corners[2].x, corners[2].y};
    };
    // Five directions around the smith, because button, bubble and name overlap differently from
    // each.
    for (const Vec3 from : {Vec3(0, 0, -2), {2, 0, 0}, {0, 0, 2}, {-2, 0, 0}, {-1, 0, -1}}) {
        own->SetPos(gao->entityGO->worldPosition() + from, {}, true);
        own->MoveStop();
        ASSERT_TRUE(waitFor([&] { return shows(prompt); }, 5));
        // A long sentence for a large bubble. It lasts 4 and is checked after 1.5, thus while it
        // is still open.
        gao->entityText->balloonText->Say("A dull blade is a long fight. Touch it in your bag, and I will sharpen it.",
                                          4);
        run(1.5);
        const Rect button = rectOf(prompt->button->object()->get<Widget>());
        const auto& name = gao->entityText->entityInfo->textName;
        EXPECT_TRUE(button.common(rectOf(gao->entityText->balloonText->image)).empty()) << from.x << ", " << from.z;
        EXPECT_TRUE(name->isVisible());
        EXPECT_TRUE(button.common(rectOf(name)).empty()) << from.x << ", " << from.z;
    }
}

TEST_F(UIEntityTextTest, SpeechBubblesAreNotCoveredByWindows)
{
    ASSERT_TRUE(waitFor([&] { return static_cast<bool>(entities->GetEntityFromNPC_ID(elder)); }));
    const Ref<Entity> lin = entities->GetEntityFromNPC_ID(elder);
    const Ref<BalloonText> words = lin->entityText->balloonText;
    for (const Vec3 away : {Vec3(5, 0, -3), Vec3(-6, 0, -6), Vec3(3, 0, -1)}) {
        own->SetPos(lin->entityGO->worldPosition() + away, {}, true);
        own->MoveStop();
        run(1);
        words->Say("Well fought. I would clap, but…", 3);
        run(0.4);
        const auto corners = words->image->worldCorners();
        // The four corners and the centre. Nothing that reacts to touches may lie there, which
        // includes the bubble itself.
        for (const Vec3 corner : {corners[0], corners[1], corners[2], corners[3], (corners[0] + corners[2]) * 0.5f}) {
            const auto behind = Touch::objectAt(UIRoot::find()->toPixels(Vec2(corner)));
            EXPECT_FALSE(behind) << behind->name << " at " << corner.x << ", " << corner.y;
        }
        const float speaker = lin->entityText->object()->worldPosition().x,
                    end = words->tail->object()->worldPosition().x;
        // The tail ends within 1 unit of the speaker, or, if the bubble had to be moved aside,
        // near or beyond its left or right edge.
        EXPECT_TRUE(std::abs(end - speaker) < 1 || end < corners[0].x + 15 || end > corners[2].x - 15)
            << "the bubble points at another character";
        // Longer than the 3 for which the bubble is shown, so it is gone before the next position
        // is tried.
        run(4);
    }
}
