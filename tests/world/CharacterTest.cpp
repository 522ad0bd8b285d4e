// Tests of character models and their equipment, with the game's tables and models.

#include "world/Character.h"

#include "../tables/MadeTables.h"
#include "core/LayerManager.h"
#include "core/UserSetting.h"
#include "engine/Animator.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Json.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/Skeleton.h"
#include "engine/Time.h"
#include "frontend/CreateBuildChar.h"
#include "frontend/SelectBuildChar.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "world/AnimationMgr.h"
#include "world/AttachParts.h"
#include "world/CharBlink.h"
#include "world/PlayerBuildChar.h"

namespace
{
using enum Character::eEquipParts;

// Gives the tests a database made from the game's tables and helpers that turn a character into
// short texts. Models load over several frames, so a test has to call run() before it looks at the
// result.
class CharacterTest : public MadeTables
{
protected:
    CharacterTest()
    {
        // With this step, the 20 frames of a plain run() are two seconds of game time.
        Time::setFrameStep(0.1);
        makeTables(App::contentPath() / "tables", database, folder.path / "texts.txt");
        open();
    }
    // Undoes change(), so that the next test reads the real files again.
    ~CharacterTest() override { Assets::setFiles(nullptr); }

    static void run(int frames = 20)
    {
        while (frames--) Frame::run();
    }
    /// Replaces the content of files whose path contains `part`. Without `content` they are missing.
    static void change(const std::string& part, std::optional<std::string> content)
    {
        // The function outlives this call and therefore copies its captures. A further call
        // replaces it, so only the latest change is in force.
        Assets::setFiles([=](const std::string& path) -> std::optional<std::string> {
            if (path.find(part) != path.npos) return content;
            return exists(App::contentPath() / path) ? std::optional(readFile(App::contentPath() / path))
                                                     : std::nullopt;
        });
    }

    static std::string nameOf(const std::string& path)
    {
        // Without a slash, npos + 1 wraps to 0 and the name starts at the beginning.
        // "Character/PC_K/Parts_F/Hair.prefab" gives "Hair", and an empty path gives an empty
        // name.
        const size_t slash = path.rfind('/') + 1;
        return path.substr(slash, path.rfind('.') - slash);
    }
    /// Returns the names of the hair, armour and weapon models, such as "Hair Hemp_Robe Sword_01".
    static std::string lookOf(const BaseCharBuildInfo& made)
    {
        const Character& worn = *made._character;
        // The spaces are added even if a part is missing, so "Hair  Sword_01" means that there is
        // no armour.
        return nameOf(worn._equipItem[+HAIR]._key) + " " + nameOf(worn._equipItem[+ARMOR]._key) + " " +
               nameOf(worn.EquipWeapon._key);
    }
    /// Returns the names of the weapon nodes, once for each visible model on them.
    static std::string handsOf(const BaseCharBuildInfo& made)
    {
        std::string hands;
        // The search by part of the name also finds "dummy_weapon02" and "D_dummy_weapon". A
        // weapon with an effect has two models on its node, so the node is listed twice.
        for (const auto& node : made._Object->getAllBelow<Model>())
            if (const auto parent = node->object()->parent();
                node->shows && parent->name.find("dummy_weapon") != std::string::npos)
                hands += parent->name + " ";
        return hands;
    }

    // Makes the record of a male character of the Chaos faction. An item number of 0 leaves the
    // slot empty. Tests may still change the record before they build from it.
    static Held<_CREATURE_PC> player(eCLASS wclass, int32_t weapon, int32_t armour)
    {
        const auto record = std::make_shared<_CREATURE_PC>();
        record->szName = "Lin";
        record->dwPlayerID = 7;
        record->eClass = wclass;
        record->eGender = eGENDER::GENDER_MALE;
        record->eFaction = eFACTION::FACTION_CHAOS;
        record->eGrade = eGRADE::GRADE_1;
        record->EquipItem[0].nItemID = weapon;
        record->EquipItem[1].nItemID = armour;
        return record;
    }
    // A character that starts to load on construction and counts how often it reports completion.
    // The callback keeps a pointer to the object, so it must stay in place while it loads.
    struct Made : PlayerBuildChar
    {
        int built = 0;
        explicit Made(const Held<_CREATURE_PC>& record, bool isUI = false, bool isLow = false)
        {
            _info = record;
            _animationMgr = std::make_shared<AnimationMgr>();
            PlayerBuild([this] { ++built; }, isUI, {}, isLow);
        }
        // Replaces the whole equipment: slots that are not named here become empty, including the
        // other costumes.
        void wear(int32_t weapon, int32_t armour, int32_t costume = 0)
        {
            Equipment equipment;
            equipment[0].nItemID = weapon;
            equipment[1].nItemID = armour;
            Costumes costumes;
            costumes[1].nItemID = costume;
            UserEquipment(equipment, costumes, {});
        }
    };
};
} // namespace

TEST_F(CharacterTest, ShowsTheEquipmentOfThePreset)
{
    // The presets name items by their serial and not by their item number: serial 1 is the sword
    // 1102 and serial 2 the coat 2002. Item 99999 does not exist in the tables.
    const char* const items = R"("items": [{"itemid": 1102, "serial": 1, "enchant": 3}, {"itemid": 2002, "serial": 2},
        {"itemid": 2301, "serial": 3}, {"itemid": 2901, "serial": 4}, {"itemid": 99999, "serial": 5},
        {"itemid": 2902, "serial": 6}])";
    // The number in "deckpreset" selects the list with the same number. A robe costume also
    // changes the hair unless a hat takes its place, and a hidden costume shows the armour below.
    // An unknown armour (serial 5) and a preset without a list both leave the bare "Body".
    const struct
    {
        const char *preset, *look;
        bool isArmed = true;
    } cases[] = {
        {R"("equipitem0": [1, 2, 3], "deckpreset": 0)", "Hair Travellers_Coat Sword_02"},
        {R"("equipitem0": [1, 2], "equipcostume0": [0, 4, 0])", "Lantern_Hair Lantern_Robe Sword_02"},
        {R"("equipitem0": [1, 2], "equipcostume0": [6, 0, 0])", "Straw_Hat Travellers_Coat Sword_02"},
        {R"("equipitem0": [1, 2], "equipcostume0": [6, 4, 0])", "Straw_Hat Lantern_Robe Sword_02"},
        {R"("equipitem0": [1, 2], "equipcostume0": [0, 4, 0], "hidecostume0": [0, 1, 0])",
         "Hair Travellers_Coat Sword_02"},
        {R"("equipitem1": [2], "deckpreset": 1)", "Hair Travellers_Coat ", false},
        {R"("equipitem2": [1, 5, 6], "deckpreset": 2)", "Hair Body Sword_02"},
        {R"("equipitem0": [1, 2], "deckpreset": 3)", "Hair Body ", false},
    };
    for (const auto& [preset, look, isArmed] : cases) {
        SelectBuildChar lin;
        fromJson(Json::parse(std::string(R"({"nickname": "Lin", "class": 1, "gender": 2, "faction": 1, "grade": 1, )") +
                             items + ", " + preset + "}"),
                 lin);
        lin.SetEquipItem();
        int built = 0;
        lin.CharacterBuild([&] { ++built; });
        // Nothing is complete before frames have run, not even with all files at hand.
        EXPECT_FALSE(lin.loadUserEquipComplete());
        run();
        EXPECT_TRUE(lin.loadUserEquipComplete());
        EXPECT_EQ(built, 1);
        EXPECT_EQ(lookOf(lin), look) << preset;
        EXPECT_EQ(lin._animationMgr->armed, isArmed);
        lin._Object->destroy();
    }
}

TEST_F(CharacterTest, EveryCharacterModelIsComplete)
{
    // The 24 kinds are 6 classes, 2 factions and 2 genders. Kind 13, for example, is class 13 / 4
    // + 1 = 4, gender 13 % 2 + 1 = 2 and faction 6 % 2 + 1 = 1.
    for (int kind = 0; kind < 24; ++kind) {
        const auto wclass = eCLASS(kind / 4 + 1);
        const auto gender = eGENDER(kind % 2 + 1);
        const auto faction = eFACTION(kind / 2 % 2 + 1);
        SCOPED_TRACE(kind);
        SelectBuildChar fresh;
        fresh.wclass = wclass;
        fresh.gender = gender;
        fresh.faction = faction;
        fresh.grade = eGRADE::GRADE_1;
        fresh.SetEquipItem();
        fresh.CharacterBuild({});
        CreateBuildChar hero(wclass, gender, faction, {});
        // Three seconds, because the effect of a weapon appears later than the weapon.
        run(30);
        for (const BaseCharBuildInfo* made :
             {static_cast<BaseCharBuildInfo*>(&fresh), static_cast<BaseCharBuildInfo*>(&hero)})
        {
            EXPECT_TRUE(made->loadUserEquipComplete());
            for (const auto part : {HAIR, FACE, ARMOR}) {
                const auto& item = made->_character->_equipItem[+part]._item;
                ASSERT_TRUE(item);
                // A part has to follow the bones of a skeleton, or it would stay rigid while the
                // character moves.
                EXPECT_TRUE(item->get<Model>()->bentBy());
            }
            // Class 4 holds its weapon on the second node, and class 6 has one weapon for each
            // hand. Only the character of the creation screen has weapon effects here.
            const bool isArcher = wclass == eCLASS::CLASS_4, hasTwo = wclass == eCLASS::CLASS_6;
            const Character::Equip_Data& weapon = made->_character->EquipWeapon;
            EXPECT_EQ(weapon._item->parent()->name, isArcher ? "dummy_weapon02" : "dummy_weapon");
            EXPECT_EQ(static_cast<bool>(weapon._item2), hasTwo);
            EXPECT_EQ(static_cast<bool>(weapon._fx), made == &hero);
            EXPECT_EQ(static_cast<bool>(weapon._fx2), made == &hero && hasTwo);
            made->_Object->destroy();
        }
        // Both genders share a face texture: the male face starts at half its height, the female
        // one at 0.
        EXPECT_EQ(hero._character->_equipItem[+FACE]._item->get<Model>()->look.part.y0,
                  gender == eGENDER::GENDER_MALE ? 0.5f : 0);
    }
}

TEST_F(CharacterTest, LastEquipmentChangeWins)
{
    Made lin(player(eCLASS::CLASS_1, 1101, 2001));
    // Both changes arrive while earlier models still load. Whatever finishes later must not
    // replace the equipment that was asked for last.
    lin.wear(1102, 2002); // before the model has loaded
    run();
    EXPECT_EQ(lookOf(lin), "Hair Travellers_Coat Sword_02");

    lin.wear(1103, 2003);
    lin.wear(1102, 2002); // the present equipment, while the other one still loads
    EXPECT_FALSE(lin.loadUserEquipComplete());
    run();
    EXPECT_TRUE(lin.loadUserEquipComplete());
    EXPECT_EQ(lookOf(lin), "Hair Travellers_Coat Sword_02");

    lin.wear(1103, 2003);
    // Taking everything off must also cancel the models on their way, so that no sword appears in
    // the empty hand.
    lin.wear(0, 0);
    run();
    EXPECT_TRUE(lin.loadUserEquipComplete());
    EXPECT_EQ(lookOf(lin), "Hair Body ");
    EXPECT_EQ(handsOf(lin), "");

    // The effect of a weapon appears after a second, unless the weapon is removed.
    lin._EquipItem[0].nEnchant = 10;
    lin.ChangeWearCalc(1101, WEAPON);
    // Half a second shows the weapon without its effect. The weapon then goes before the effect is
    // due, and three seconds later nothing may have appeared.
    run(5);
    EXPECT_EQ(handsOf(lin), "dummy_weapon ");
    lin.ChangeWearCalc(0, WEAPON);
    run(30);
    EXPECT_EQ(handsOf(lin), "");
    lin.ChangeWearCalc(1101, WEAPON);
    run(30);
    // One entry is the weapon, the other its effect on the same node.
    EXPECT_EQ(handsOf(lin), "dummy_weapon dummy_weapon ");

    // The effect has the shape of the weapon, and keeps up with a better one.
    const Character::Equip_Data& worn = lin._character->EquipWeapon;
    const auto first = worn._item->get<Model>()->mesh;
    EXPECT_EQ(worn._fx->get<Model>()->mesh, first);
    lin.ChangeWearCalc(1107, WEAPON);
    run(30);
    EXPECT_NE(worn._item->get<Model>()->mesh, first);
    EXPECT_EQ(worn._fx->get<Model>()->mesh, worn._item->get<Model>()->mesh);
}

TEST_F(CharacterTest, MissingAssetsDoNotBlockACharacter)
{
    const struct
    {
        // The first case loses all three names, which leaves just the two spaces. The others lose
        // only the part whose file is missing.
        const char *missing, *look;
    } cases[] = {{"PC_K_NODE", "  "}, {"Hemp_Robe", "Hair  Sword_01"}, {"Sword_01", "Hair Hemp_Robe "}};
    for (const auto& [missing, look] : cases) {
        change(missing, std::nullopt);
        Made lin(player(eCLASS::CLASS_1, 1101, 2001));
        run();
        // Completion must be reported even if a file is missing, or whoever waits for the
        // character would wait forever.
        EXPECT_EQ(lin.built, 1) << missing;
        EXPECT_TRUE(lin.loadUserEquipComplete()) << missing;
        EXPECT_EQ(lookOf(lin), look);
    }
    Assets::setFiles(nullptr);
    const auto record = player(eCLASS::CLASS_1, 1102, 2002);
    record->EquipCostume[0].nItemID = 99999;
    Made mei(record);
    run();
    EXPECT_EQ(lookOf(mei), "Hair Travellers_Coat Sword_02") << "a costume that this client does not know";

    Made lin(player(eCLASS::CLASS_1, 1101, 2001));
    // The object goes while its models still load. The callback must run all the same, and only
    // once.
    lin._Object->destroy();
    run();
    EXPECT_EQ(lin.built, 1);
}

TEST_F(CharacterTest, PlayersInAZoneLoadHiddenWithTheirLayer)
{
    const auto user = std::make_shared<_USER_DATA>();
    // The same number as in the record of player(), which makes the character the user's own.
    user->dwPlayerID = 7;
    const auto record = player(eCLASS::CLASS_6, 1603, 2003);
    for (const bool isMine : {true, false}) {
        GameData::Inst()->SetUserData(isMine ? user : nullptr);
        Made lin(record);
        EXPECT_EQ(lin._character->_charType,
                  isMine ? Character::eCharacterType::Mine : Character::eCharacterType::Other);
        EXPECT_EQ(static_cast<bool>(lin._Object->get<CapsuleCollider>()), isMine);
        // Hidden until everything has loaded.
        lin._Object->setActive(false);
        // The parts arrive after this call, so each of them has to take over the hidden state when
        // it is attached.
        lin._character->SetVisible(false);
        run();
        EXPECT_TRUE(lin.loadUserEquipComplete());
        lin._Object->setActive(true);
        run(1);
        EXPECT_EQ(handsOf(lin), "");
        for (const auto& model : lin._Object->getAllBelow<Model>()) EXPECT_FALSE(model->shows);
        // The layer is checked on every model, since parts that load later do not get it from the
        // object by themselves.
        for (const auto& model : lin._Object->getAllBelow<Model>(true))
            EXPECT_EQ(model->object()->layer, isMine ? LayerManager::EntityMine : LayerManager::Entity);
        lin._character->SetVisible(true);
        EXPECT_EQ(handsOf(lin), "dummy_weapon02 dummy_weapon ");
        EXPECT_EQ(lin._animationMgr->_animator->state(), "Armed_Wait");
    }

    // The body follows the faction in the record, so the armour passed to wear() does not show.
    // The weapon nodes of the simplified skeleton have their own names.
    Made crowd(record, false, true);
    crowd.wear(1601, 2001); // simplified models wear the uniform of their faction
    run();
    EXPECT_TRUE(crowd.loadUserEquipComplete());
    EXPECT_TRUE(crowd._character->_equipItem[+FACE]._item);
    EXPECT_EQ(lookOf(crowd), "Low_Hair Low_Body_Chaos Dagger_02");
    EXPECT_EQ(handsOf(crowd), "D_dummy_weapon02 D_dummy_weapon ");
    EXPECT_EQ(crowd._animationMgr->_animator->state(), "Armed_Wait");
}

TEST_F(CharacterTest, ReplacesTheDisplayedCharacter)
{
    Made shown(player(eCLASS::CLASS_1, 1103, 2003), true);
    // A character for a window stays switched off until its owner activates it, but it loads
    // nevertheless.
    EXPECT_FALSE(shown._Object->isOn());
    run();
    shown._Object->setActive(true);
    const auto first = shown._Object_child;
    const auto archer = player(eCLASS::CLASS_4, 1402, 2001), swordsman = player(eCLASS::CLASS_1, 1102, 2002);
    // Two changes of class without a frame in between: the first must leave no daggers behind, and
    // only the archer may appear.
    shown.UpdateBaseInfo(player(eCLASS::CLASS_6, 1602, 2002));
    shown.UpdateBaseInfo(archer);
    EXPECT_FALSE(shown.loadUserEquipComplete());
    run();
    EXPECT_TRUE(shown.loadUserEquipComplete());
    EXPECT_EQ(lookOf(shown), "Hair Hemp_Robe Bow_02");
    EXPECT_EQ(shown._character->_equipItem[+ARMOR]._key, "Character/PC_A/Parts_M/Hemp_Robe.prefab");
    EXPECT_EQ(handsOf(shown), "dummy_weapon02 ");

    shown.UpdateBaseInfo(swordsman);
    run();
    // The first class gets its earlier object back instead of a new one, and with it must come the
    // equipment of the new record.
    EXPECT_EQ(shown._Object_child, first);
    EXPECT_EQ(lookOf(shown), "Hair Travellers_Coat Sword_02");
    EXPECT_EQ(handsOf(shown), "dummy_weapon ");

    // A copy, because changing the shared record would also change the swordsman that is already
    // displayed.
    const auto woman = std::make_shared<_CREATURE_PC>(*swordsman);
    woman->eGender = eGENDER::GENDER_FEMALE;
    shown.GenderChange(woman);
    run();
    EXPECT_EQ(shown._character->_equipItem[+HAIR]._key, "Character/PC_K/Parts_F/Hair.prefab");
    const auto face = shown._character->_equipItem[+FACE]._item;
    // Reads the visible part of the face texture anew at each call. The open eyes are in the left
    // half and the closed ones in the right half.
    auto eyes = [&] { return face->get<Model>()->look.part; };
    EXPECT_EQ(eyes(), Rect(0, 0, 0.5f, 0.5f));

    CharBlink::instance()->BlinkStart(face, eGENDER::GENDER_FEMALE);
    int closed = 0;
    // 70 frames are seven seconds, and the eyes are closed in exactly two of these frames.
    for (int i = 0; i < 70; ++i) {
        run(1);
        closed += eyes() == Rect(0.5f, 0, 1, 0.5f);
    }
    EXPECT_EQ(closed, 2);
    // The blinking object is shared by the whole program and would otherwise keep working on this
    // face.
    CharBlink::instance()->BlinkEnd();
}

TEST_F(CharacterTest, AttachesPartsOfTheLayout)
{
    // The layout puts the coat at (1, 2, 3) on purpose: attaching must move it to the origin of
    // its new parent and bend it by the figure's skeleton.
    change("Figure.json", R"({"components": {"Skeleton": {"file": "Models/Human.glb"}, "AttachParts":
        {"attach": true, "weapon": "Character/Weapon/WP_K/Sword_01.prefab"}}, "children": {"parts": {"children": {"coat":
        {"position": [1, 2, 3], "components": {"Model": {"mesh": "Models/Human.glb#ArmorK"}, "PartsInfo": {}}}}}}})");
    const auto figure = Layouts::make("Figure.prefab");
    run(2);
    const auto coat = figure->find("coat");
    ASSERT_TRUE(coat);
    EXPECT_EQ(coat->position(), Vec3());
    EXPECT_EQ(coat->get<Model>()->bentBy()->object(), figure);
    EXPECT_EQ(figure->get<AttachParts>()->equipWeapon->parent()->name, "dummy_weapon");
}

TEST_F(CharacterTest, EffectsOfCostumesCanBeHidden)
{
    // Gives the robe an effect that is tied to the head, with a child whose state tells whether
    // the effect is shown.
    change("Lantern_Robe", R"({"components": {"Model": {"mesh": "Models/Human.glb#ArmorE"}, "PartsInfo": {}},
        "children": {"fx": {"type": "ParticleSystem", "tag": "ArmorFX", "components": {"EquipFxPos": {"baseBone": "Head"}},
            "children": {"petals": {}}}}})");
    const auto user = std::make_shared<_USER_DATA>();
    user->dwPlayerID = 7;
    GameData::Inst()->SetUserData(user);
    const auto record = player(eCLASS::CLASS_1, 0, 0), other = player(eCLASS::CLASS_1, 0, 0);
    record->EquipCostume[1].nItemID = other->EquipCostume[1].nItemID = 2901;
    // The user has number 7, so this character counts as somebody else's.
    other->dwPlayerID = 8;
    Made mine(record), others(other);
    run();
    const auto armour = mine._character->_equipItem[+ARMOR]._item;
    const auto head = Character::FindChildByName("Head", mine._Object);
    // Makes sure that the head is raised. If all bones were at the origin, the next comparison
    // would hold without any attachment.
    EXPECT_GT(head->worldPosition().y, 1);
    EXPECT_EQ(armour->find("fx")->worldPosition(), head->worldPosition());
    const struct
    {
        int32_t setting;
        bool showsMine, showsOthers;
    } cases[] = {{0, false, false}, {1, true, true}, {2, true, false}};
    // Setting 0 hides all effects, 1 shows all, and 2 shows only those of the user's own
    // character. A new setting is applied by SetCostumeFx().
    for (const auto& [setting, showsMine, showsOthers] : cases) {
        GameData::userSetting.costumeFX = setting;
        for (const auto& [made, shows] : {std::pair(&mine, showsMine), {&others, showsOthers}}) {
            made->_character->SetCostumeFx();
            EXPECT_EQ(made->_character->_equipItem[+ARMOR]._item->find("fx/petals")->isOn(), shows) << setting;
        }
    }
}

TEST_F(CharacterTest, RunningKeepsWeaponsFromFaceAndGround)
{
    for (const bool isLow : {false, true})
        for (int32_t wclass = 1; wclass <= 6; ++wclass) {
            // The weapon numbers run from 1103 for class 1 to 1603 for class 6.
            Made lin(player(static_cast<eCLASS>(wclass), 1003 + 100 * wclass, 2001), false, isLow);
            run();
            lin._animationMgr->SetMove(true, nullptr);
            // Smaller steps sample the running movement more closely. The 20 frames that are
            // measured cover 0.6 seconds.
            Time::setFrameStep(0.03);
            const auto skeleton = lin._animationMgr->_animator->object()->get<Skeleton>();
            // Both start far above the limits below, so that the first vertex replaces them.
            float lowest = 10, nearest = 10;
            for (int frame = 0; frame < 30; ++frame) {
                run(1);
                skeleton->show();
                if (frame < 10) continue; // still blending
                // A point slightly above and in front of the head bone, given in the bone's own
                // coordinates so that it follows the nodding head.
                const Vec3 face = skeleton->bone("Head")->toWorld({0, 0.15f, 0.1f});
                for (const auto& weapon : lin._Object->getAllBelow<Model>()) {
                    // Leaves out hidden models, parts bent by a skeleton such as body and hair,
                    // and models without a shadow. What remains are the rigid weapons.
                    if (!weapon->shows || weapon->mesh->skin || !weapon->castsShadow) continue;
                    for (const MeshVertex& vertex : weapon->mesh->vertices) {
                        const Vec3 at = weapon->object()->toWorld(vertex.position);
                        // Measured from the character's own position, which serves as the height
                        // of the ground.
                        lowest = std::min(lowest, at.y - lin._Object->worldPosition().y);
                        nearest = std::min(nearest, (at - face).length());
                    }
                }
            }
            EXPECT_GT(lowest, 0.05f) << wclass;
            EXPECT_GT(nearest, 0.3f) << wclass;
            // The next character loads within 20 frames of the usual length; at 0.03 they would be
            // only 0.6 seconds.
            Time::setFrameStep(0.1);
        }
}
