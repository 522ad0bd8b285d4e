/*
 * Runs the quick slots of the HUD: skills, potions, companion and mount. The current preset of the
 * user supplies the skills and pets, and UpdateShortcut brings all slots in line with it; a
 * repeated call keeps potions and skill conditions current. Potions come from a remembered choice
 * or, without one, from an ordered list of ids. Pets are summoned and dismissed by requests, and
 * the user's record of summoned pets changes only when a reply arrives, so steps that depend on it
 * run as callbacks of the reply.
 */
#include "hud/InterMainQuickSlot.h"

#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Timed.h"
#include "engine/ui/Tweener.h"
#include "features/arena/ArenaManager.h"
#include "features/growth/InterPetBook.h"
#include "features/items/UIInventory.h"
#include "features/quests/TutorialManager.h"
#include "features/shop/InterShop.h"
#include "features/social/InterChattingMini.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/records/User.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ItemRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/AtlasLink.h"
#include "ui/KeyButton.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"
#include "world/overhead/DamageText.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterMainQuickSlot.prefab", InterMainQuickSlot)

using enum ArenaManager::ARENATYPE;
constexpr size_t companion = 0, mount = 1; // indices in presets and in nSummonPet
constexpr int32_t hp = 0, mp = 1;          // potion slots

/// Returns the ids of the potions of a type: first `ids`, then all others, weakest first.
std::vector<int32_t> potionsOf(eITEMTYPE kind, std::vector<int32_t> ids)
{
    const auto tables = TableManager::instance();
    auto others = tables->Query("dwItemType == {0}", tables->mTableItem, +kind);
    // Without this, the ids given first would appear a second time in the result.
    std::erase_if(others, [&](const _TABLE_ITEM* row) {
        return std::ranges::find(ids, static_cast<int32_t>(row->dwID)) != ids.end();
    });
    // Potions of equal strength keep their order from the query.
    std::ranges::stable_sort(others, {}, &_TABLE_ITEM::dwItemTypevalue);
    for (const _TABLE_ITEM* const row : others) ids.push_back(static_cast<int32_t>(row->dwID));
    return ids;
}

/// Returns the settings key for the selected potion of a slot.
std::string choiceKey(int32_t slot) { return StringMng::Format("{0}_potion_{1}", user().dwPlayerID, slot); }

constexpr int32_t petTab = 1, riderTab = 2;
void offerPets(int32_t tab)
{
    const auto book = NGUIManager::instance()->GetUI<InterPetBook>(NGType::PetBook, true);
    book->OnOpen();
    book->OnTabOutSide(tab);
    constexpr int32_t howToGetOne = 2300;
    TutorialManager::CheckTutorialButtonClick(howToGetOne, 1, book->object());
}
} // namespace

// ---- Window

void InterMainQuickSlot::created()
{
    summonItem->setSpriteName("0");
    ridingItem->setSpriteName("0");
    UICommon::Show(summonSkillItem, false);
    SetActiveSkillSlot(false);
    // Each callback captures its own copy of `i`, so a slot passes on its own index after the loop
    // has ended.
    for (int32_t i = 0; i < std::ssize(skillItem); ++i)
        skillItem[i]->Init(i, 0, {this, [this, i](const auto&) { OnSkillAttack(i); }});
    summonSkillItem->Init(0, 0, {this, [this](const auto&) { OnSummonSkill(); }});

    lastPotionData[hp].listKeyA = potionsOf(eITEMTYPE::ITEMTYPE_POTION_HP, {10001, 10002, 10003, 10011, 10012, 10013});
    lastPotionData[mp].listKeyA = potionsOf(eITEMTYPE::ITEMTYPE_POTION_MP, {11001, 11002, 11003, 11011, 11012, 11013});
    for (int32_t i : {hp, mp}) {
        PotionData& potion = lastPotionData[i];
        // The same ids backwards: the strongest of the other potions come first and 10001 or 11001
        // comes last.
        potion.listKeyD.assign(potion.listKeyA.rbegin(), potion.listKeyA.rend());
        // The settings key contains the player's id, so the choice can only be read once the user
        // data exists. Each character has its own choice.
        if (GameData::Inst()->_UserData)
            potion.nForceItemID = static_cast<int32_t>(Settings::integer(choiceKey(i), potion.nForceItemID));
        potionItem[i]->onClickItem = {this, [this, i](const auto&) { OnPotion(i, false); }};
        // The id is 0 if the slot holds no potion; the selection still receives the whole list of
        // its type.
        potionItem[i]->onPressItem = {this, [this, i](const Ref<IconSlot>& slot) {
                                          const auto id = slot->tblItem ? static_cast<int32_t>(slot->tblItem->dwID) : 0;
                                          uiQuickSlotShop->SetData(id, i == hp, lastPotionData[i].listKeyA);
                                      }};
    }
    if (battleSetTab) {
        UICommon::Show(battleSetTab, false);
        battleSetTab->onSetPreset = {this, [this](int32_t) {
                                         UICommon::Show(battleSetTab, false);
                                         UpdateShortcut();
                                     }};
    }
}

// Repeats until ClearUI cancels it.
void InterMainQuickSlot::started() { CallEvery(1, 1, {this, &InterMainQuickSlot::InvokeUpdateInfo}); }

/// Stops the updates, so that the next character's inventory does not reset the selected potions.
void InterMainQuickSlot::ClearUI() { CancelCalls(this); }

void InterMainQuickSlot::enabled()
{
    for (const auto& tween : skillSlots->getAll<Tweener>()) tween->finish();
    SetSlotVisible(ArenaManager::arenaType == NONE);
    if (labelBattleSetIndex) labelBattleSetIndex->object()->parent()->setActive(ArenaManager::arenaType != SINGLE);
    if (battleSetTab) battleSetTab->UpdateDeckData();
    if (battleSetTab && ArenaManager::arenaType == SINGLE) UICommon::Show(battleSetTab, false);
}

void InterMainQuickSlot::InvokeUpdateInfo()
{
    UpdatePotion();
    for (const auto& slot : skillItem) slot->UpdateConditiom();
}

void InterMainQuickSlot::StartSetData()
{
    // Takes the first wish for a companion from the settings. Later it follows what the player
    // does, and SetSummon acts on it.
    bShowSummon = GameData::userSetting.autoSummon;
    // The class number gets two digits: class 3 gives "UI_Party_icon_03".
    attackicon->setSpriteName(StringMng::Format("UI_Party_icon_{0:00}", +user().eClass));
    UpdateShortcut();
    SetPetIconFX(true, false);
    SetPetIconFX(false, false);
}

void InterMainQuickSlot::UpdateShortcut()
{
    // Presets count from 0, but the label counts from 1.
    labelBattleSetIndex->setText(std::to_string(user().nDeckPreset + 1));
    UpdateEquipSkill();
    UpdatePotion();
    UpdatePet();
    UpdateSkillAuto(false);
}

void InterMainQuickSlot::SetSlotVisible(bool visible)
{
    goPotionSlot->setActive(visible);
    goPetSlot->setActive(visible);
}

// ---- Skills

void InterMainQuickSlot::SetActiveSkillSlot(bool on)
{
    // OnAttack reads this flag: while it is off, the attack button only turns on battle mode.
    activeSkillSlot = on;
    for (const auto& tween : skillSlots->getAll<Tweener>()) tween->play(on);
}

void InterMainQuickSlot::UpdateEquipSkill()
{
    const auto& skills = CurrentDeck(user()).nEquipSkill;
    for (size_t i = 0; i < skillItem.size(); ++i) {
        // Also called with 0, so that a slot left empty by the new preset does not keep the skill
        // of the last one.
        skillItem[i]->SetSkillData(skills[i]);
        skillItem[i]->object()->get<KeyButton>()->setEnabled(skills[i] != 0);
    }
}

void InterMainQuickSlot::UpdateSkillAuto(bool)
{
    const auto& automatic = CurrentDeck(user()).nAutoSkill;
    for (size_t i = 0; i < skillItem.size(); ++i) skillItem[i]->SetAuto(automatic[i] != 0);
}

void InterMainQuickSlot::ClearCoolTime()
{
    for (const auto& slot : skillItem) slot->ClearCoolTime();
}

void InterMainQuickSlot::OnAttack()
{
    const auto me = ownCharacter();
    if (!me) return;
    if (!activeSkillSlot) return me->SetBattleMode(true);
    const bool isChosen = me->Opponent() || ArenaManager::arenaType == SINGLE; // a duel has only one enemy
    const auto enemy = isChosen ? nullptr : me->EnemyAtHand();
    // An enemy at hand is looked up only if the character has no opponent yet; its id is then
    // passed along. If an opponent is already chosen, the id stays 0. With neither, the press does
    // nothing.
    if (isChosen || enemy) me->UseMugong(0, enemy ? enemy->_ID : 0);
}

// Returns false only for an empty slot. The result is true even if nothing happens because the
// skill is cooling down or there is no character.
bool InterMainQuickSlot::OnSkillAttack(int32_t index)
{
    const int32_t skill = CurrentDeck(user()).nEquipSkill.at(index);
    if (skill == 0) return false;
    // In a duel the own fighter is an EntityArenaPlayer and not the usual character, so the skill
    // goes to that entity.
    if (ArenaManager::arenaType == SINGLE) {
        if (const auto fighter = EntityArenaPlayer::Own()) fighter->UseMugong(skill);
        return true;
    }
    if (const auto me = ownCharacter(); me && !skillItem[index]->IsCoolTime()) me->UseMugong(skill, 0);
    return true;
}

/// Opens or closes the preset selection.
void InterMainQuickSlot::OnOpenBattleSet()
{
    if (battleSetTab) UICommon::Show(battleSetTab, !battleSetTab->object()->isOn());
}

void InterMainQuickSlot::OnOpenBattleSetWindow()
{
    if (ArenaManager::arenaType == TEAM) return;
    UICommon::Show(battleSetTab, false);
    NGUIManager::instance()->GetUI(NGType::BattleSet, true)->OnOpen();
}

// ---- Potions

void InterMainQuickSlot::PotionData::Updata(int32_t autoPotionType, const Callback<void(int32_t, int32_t)>& action)
{
    auto count = [](int32_t id) { return static_cast<int32_t>(GetItemData_ItemCount(user(), id)); };
    // The player's choice wins while at least one is left. Otherwise it is reset to -1, meaning no
    // choice, and the first owned potion of the list is used. If only 10002 and 10012 are owned,
    // type 0 finds 10002 and any other type finds 10012. An id of 0 means that none is owned.
    int32_t id = nForceItemID;
    if (id == -1 || count(id) == 0) {
        nForceItemID = -1;
        const auto& list = autoPotionType == 0 ? listKeyA : listKeyD;
        const auto first = std::ranges::find_if(list, [&](int32_t key) { return count(key) > 0; });
        id = first == list.end() ? 0 : *first;
    }
    const int32_t left = id == 0 ? 0 : count(id);
    // This runs again and again, so the action is called only when the potion or its count has
    // changed.
    if (id == nItemID && left == nCount) return;
    nItemID = id;
    nCount = left;
    action(id, left);
}

void InterMainQuickSlot::ChoosePotion(int32_t index, int32_t id)
{
    lastPotionData.at(index).nForceItemID = id;
    Settings::setInteger(choiceKey(index), id);
    Settings::save();
}

bool InterMainQuickSlot::PotionData::IsCount() const
{
    // Checks every potion of the type, not just the one in the slot. `listKeyD` holds the same
    // ids, so one list is enough.
    return std::ranges::any_of(listKeyA, [](int32_t id) { return GetItemData_ItemCount(user(), id) > 0; });
}

void InterMainQuickSlot::UpdatePotion()
{
    if (!GameData::Inst()->_UserData) return;
    const UserSetting& setting = GameData::userSetting;
    for (int32_t i : {hp, mp}) {
        const int32_t type = i == hp ? setting.autoPotionHPType : setting.autoPotionMPType;
        const auto slot = potionItem[i];
        const int32_t chosen = lastPotionData[i].nForceItemID;
        lastPotionData[i].Updata(type, [slot](int32_t id, int32_t count) {
            slot->SetItemIcon(id, count);
            slot->ShowCoolTime();
        });
        // Updata resets a choice that is used up. Comparing with the earlier value saves the
        // settings only then, and not at each update.
        if (lastPotionData[i].nForceItemID != chosen) ChoosePotion(i, lastPotionData[i].nForceItemID); // used up
        // The backgrounds of companion and mount have the indices 0 and 1, so those of the HP and
        // MP potions follow at 2 and 3.
        UICommon::Show(slot_bg[2 + i], lastPotionData[i].nItemID == 0);
    }
    UICommon::Show(btnPotionBuff, uiQuickSlotBuff->HasItems());
}

void InterMainQuickSlot::OnPotion(int32_t index, bool bAuto)
{
    const _TABLE_ITEM* const row = potionItem.at(index)->tblItem;
    const auto potion = row ? GetItemData_ItemID(user(), static_cast<int32_t>(row->dwID), 1, true) : nullptr;
    const auto me = ownCharacter();
    if (!potion) {
        // Only a tap by the player leads to the shop; automatic use must not open a window.
        if (!bAuto) InterShop::OnOpenPotion();
    } else if (me) {
        const int32_t now = index == hp ? me->curHp : me->curMP;
        const float most = me->info->fAbility[+(index == hp ? eABILITY::HEALTH_POINT : eABILITY::MANA_POINT)];
        constexpr int32_t fullHp = 10401, fullMp = 10402;
        // The maximum is cut to a whole number, because the current value is one: with a maximum
        // of 1500.7, a value of 1500 counts as full.
        if (now >= static_cast<int32_t>(most)) return TableHelper::ErrorMessage(index == hp ? fullHp : fullMp);
        // Captures the value from before the request, so that Drunk can work out the gain when the
        // answer arrives.
        const auto drunk = [=, this](bool done) {
            if (done) Drunk(index, now);
        };
        UIInventory::Send_ReqDrinkPotion(potion, {this, drunk});
    }
}

void InterMainQuickSlot::Drunk(int32_t index, int32_t before)
{
    // The cooldown is set before UpdatePotion, which may put another potion into the slot and call
    // ShowCoolTime on it.
    if (lastPotionData[index].IsCount()) potionItem[index]->SetCoolTime();
    UpdatePotion();
    const auto me = ownCharacter();
    if (!me) return;
    const int32_t gained = (index == hp ? me->curHp : me->curMP) - before;
    if (index == hp) {
        me->PlayFx_HP();
        // Damage may arrive between request and answer. A change from 900 to 1200 shows "+300",
        // but from 900 to 850 shows "0" and not a loss. The MP text below has no such limit and
        // can show "-50".
        me->ShowDamageText(eDamageText::Heal, StringMng::Format("{0:+0;-0;0}", std::max(gained, 0)));
    } else {
        me->PlayFx_MP();
        me->ShowDamageText(eDamageText::MP, StringMng::Format("{0:+0;-0;0}", gained));
    }
}

// ---- Companion and mount

void InterMainQuickSlot::UpdatePet()
{
    const auto& equipped = CurrentDeck(user()).nEquipPet;
    UICommon::Show(slot_bg[companion], equipped[companion] == 0);
    UICommon::Show(slot_bg[mount], equipped[mount] == 0);
    for (const size_t which : {companion, mount}) {
        const Ref<Sprite>& icon = which == companion ? summonItem : ridingItem;
        const int32_t petID = equipped[which];
        if (petID == 0) {
            icon->setSpriteName("0");
            continue;
        }
        auto& tables = *TableManager::instance();
        const _TABLE_Pet* const row = tables.mTablePet.Find(petID);
        if (!row) continue;
        const auto pet = GetPet(user(), petID);
        if (!pet)
            return Log::error(
                StringMng::Format("[InterMainQuickSlot::UpdatePet] _UserData.PetData is NULL ! petID={0}", petID));
        // The creature depends on the pet's level, so the icon can change as the pet grows.
        if (const _TABLE_CREATURE* look = tables.mTableCreature.Find(row->petinfo.at(pet->nLevel).creatureID))
            AtlasLink::UISprite(icon, look->dwIcon_index, true);
        TutorialManager::CheckTutorialButtonClick(which == companion ? 2400 : 2800, 4, icon->object());
    }
}

void InterMainQuickSlot::SetPetIconFX(bool ride, bool active)
{
    (ride ? active_fx_riding : active_fx_summon)->setActive(active);
    // The skill slot belongs to the companion, so the mount's effect leaves it alone.
    if (!ride) UICommon::Show(summonSkillItem, active);
}

void InterMainQuickSlot::SetSummonSkillItem(int32_t skillID) { summonSkillItem->SetSkillData(skillID); }

void InterMainQuickSlot::SetSummon()
{
    if (bShowSummon)
        TakeAlong(ePETSLOT::PETSLOT_SPAWN);
    else
        ReqPetDeSummon(user().nSummonPet[companion]); // still summoned since the last login
}

void InterMainQuickSlot::TakeAlong(ePETSLOT kind)
{
    const auto which = static_cast<size_t>(+kind);
    const int32_t pet = CurrentDeck(user()).nEquipPet[which];
    // The wish is stored before the checks below, so it is kept even where no request is sent,
    // such as in the 3 vs 3 arena.
    if (which == companion) bShowSummon = true;
    if (GameData::Inst()->curZoneType == eZONETYPE::ZONETYPE_ARENA_3VS3) return;
    // Summons only into a free place; a pet that is still out must be dismissed first.
    if (pet != 0 && user().nSummonPet[which] == 0) ReqPetSummon(pet);
}

void InterMainQuickSlot::FollowPreset()
{
    if (user().nSummonPet[companion] == 0) SetSummon(); // the last preset had no companion
    for (const ePETSLOT kind : {ePETSLOT::PETSLOT_SPAWN, ePETSLOT::PETSLOT_RIDE}) {
        const int32_t out = user().nSummonPet[+kind];
        // The new pet is summoned in the callback, because TakeAlong needs the place to be free.
        // If pet 7 is out and the preset has 9, then 7 is dismissed, the reply frees the place,
        // and 9 is requested. If no pet is out, the id is 0 and nothing is sent, so a change of
        // preset does not call a mount by itself.
        if (out != CurrentDeck(user()).nEquipPet[+kind]) ReqPetDeSummon(out, {this, [this, kind] { TakeAlong(kind); }});
    }
}

// Builds the reply handler for both pet requests. A refusal also takes the id out of
// `leavingPets`, or the pet could not be dismissed again. For a summoned pet the id is normally
// not in the set, and erasing it changes nothing.
static auto whenAnswered(InterMainQuickSlot* slots, int32_t petID, const Action& then)
{
    const auto hasEnded = [=](int32_t) { slots->leavingPets.erase(petID); };
    const auto accepted = [=](const auto& reply) {
        hasEnded(1);
        // Must come before `then`, whose code reads which pets are out.
        user().nSummonPet = reply->nSummonPet;
        then();
    };
    return covered(slots, accepted, hasEnded);
}

void InterMainQuickSlot::ReqPetSummon(int32_t petID, const Action& then)
{
    const auto me = ownCharacter();
    if (petID == 0 || (me && me->curHp == 0)) return; // the server would refuse
    packets().Send_ReqPetSummon(whenAnswered(this, petID, then), petID);
}

void InterMainQuickSlot::ReqPetDeSummon(int32_t petID, const Action& then)
{
    // The insertion has to be the last check: it marks the pet as leaving until the reply, so a
    // second press sends no second request. If it ran for a pet that is not out, the id would stay
    // in the set without a reply to remove it.
    if (petID == 0 || !IsSummonPet(user(), petID) || !leavingPets.insert(petID).second) return;
    packets().Send_ReqPetDeSummon(whenAnswered(this, petID, then), petID);
}

void InterMainQuickSlot::OnSummon()
{
    const int32_t pet = CurrentDeck(user()).nEquipPet[companion];
    // Changes the wish only once the request is accepted, so a refused one leaves it as it was.
    const auto wish = [this](bool isWanted) { return Action(this, [=, this] { bShowSummon = isWanted; }); };
    if (const int32_t out = user().nSummonPet[companion]; out != 0) // perhaps from another preset
        ReqPetDeSummon(out, wish(false));
    else if (pet == 0)
        offerPets(petTab);
    else
        ReqPetSummon(pet, wish(true));
}

void InterMainQuickSlot::OnRiding()
{
    const int32_t pet = CurrentDeck(user()).nEquipPet[mount];
    const auto me = ownCharacter();
    constexpr int32_t notInFight = 63;
    // Dismounting is checked first, so it is possible during a fight as well; only mounting is
    // refused there.
    if (const int32_t out = user().nSummonPet[mount]; out != 0)
        ReqPetDeSummon(out);
    else if (pet == 0)
        offerPets(riderTab);
    else if (me && me->bIsBattle())
        InterChattingMini::AddNotice(TableHelper::GetString(notInFight));
    else
        ReqPetSummon(pet);
}

void InterMainQuickSlot::OnSummonSkill()
{
    const auto me = ownCharacter();
    // The skill is used by the pet's entity, which may not exist yet or any more; the press then
    // does nothing.
    if (me && me->_pet && !summonSkillItem->IsCoolTime()) me->_pet->UseUserSkill();
}
