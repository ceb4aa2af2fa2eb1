/*
 * Keeps a built hero per group outside any battle and replaces it when the account changes.
 * CreateAllHero fills the map and then subscribes to the player's events; most of these end in
 * ForceCreateHero, which releases the old hero, builds the new one and tells the listeners. Titles
 * and skins only refresh numbers on the heroes that are there. Build and Release belong together:
 * whatever Build adds to the field owner and the scene has to be taken back by Release.
 */
#include "game/battle/modes/lobby/LobbyBattleController.h"

#include <ranges>

#include "engine/assets/Assets.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/core/AssetPool.h"
#include "game/data/GearTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/Records.h"

void LobbyBattleController::CreateAllHero() {
    if (Life.Ended()) return;
    // The map is emptied before the old heroes are released, so the loop below starts from
    // nothing. There the first row of a group decides, and later rows of the same group are passed
    // over.
    for (const auto& [group, hero] : std::exchange(_battleHeroInfos, {})) Release(*hero);
    for (const ActorData& row : Game.Actors)
        if (row.ClassIndex > 0 && !_battleHeroInfos.contains(row.Group))
            if (const Character character = CharacterOf(row.Group)) _battleHeroInfos[row.Group] = Build(character);
    FollowAccount();
}

void LobbyBattleController::FollowAccount() {
    // Renewed with each call, so that the subscriptions of an earlier CreateAllHero don't stay
    // beside the new ones and build each hero twice.
    Scope& scope = _following.Renew(Life);
    const auto rebuild = [this](const ChangedKeys<int32_t>& groups) {
        for (const int32_t group : groups) ForceCreateHero(CharacterOf(group));
    };
    Game.Player.WhenChangeCharacterInfo.Subscribe(rebuild, scope);
    // ForceCreateHero puts the new hero under a key that exists already, so the walk over the keys
    // stays valid.
    const auto rebuildAll = [this] {
        for (const int32_t group : _battleHeroInfos | std::views::keys) ForceCreateHero(CharacterOf(group));
    };
    Game.Player.WhenChangeSkillInfo.Subscribe(rebuildAll, scope);
    FollowGear(scope);

    // Works on the heroes in place: nobody is replaced, and WhenChangeCharacterInfo isn't
    // executed.
    const auto takeExtras = [this] {
        for (const auto& [group, hero] : _battleHeroInfos) {
            hero->ExtraAbilityValues = GetExtraAbilities(Game.Player, *hero->Info);
            hero->RebuildAbility();
        }
    };
    Game.Player.WhenChangeTitleInfo.Subscribe(takeExtras, scope);
    Game.Player.WhenChangeSkinInfo.Subscribe(takeExtras, scope);
}

// Gems, cards and costumes have records of their own. Who wears one that has changed is built anew.
void LobbyBattleController::FollowGear(Scope& scope) {
    // The scope is captured by reference because follow is used only during this call. The inner
    // rebuild outlives it and therefore holds wornBy by value. It looks through the player's own
    // characters only, as a hero that isn't owned wears nothing.
    const auto follow = [this, &scope](auto& event, auto wornBy) {
        const auto rebuild = [this, wornBy](const auto& changed) {
            const auto hasChanged = [&changed](auto key) { return changed.Has(key); };
            for (const auto& [group, hero] : Game.Player.Data.CharacterInfos)
                if (std::ranges::any_of(wornBy(*hero), hasChanged)) ForceCreateHero(hero);
        };
        event.Subscribe(rebuild, scope);
    };
    follow(Game.Player.WhenChangeCardInfo, [](const CharacterInfo& hero) { return hero.Cards; });
    follow(Game.Player.WhenChangeCostumeInfo,
           [](const CharacterInfo& hero) { return std::array{hero.Cos1, hero.Cos2}; });
    // Gems are kept in the record of the weapon, not of the hero, so the weapon is looked up each
    // time the event comes.
    follow(Game.Player.WhenChangeGemInfo, [this](const CharacterInfo& hero) {
        const auto weapon = Game.Player.Items->GetEquipInfo(hero.GetEquipUniqueIndex(eEquipPart::Weapon));
        return weapon ? weapon->Gems : decltype(weapon->Gems){};
    });
}

void LobbyBattleController::ForceCreateHero(const Character& character) {
    if (!character || Life.Ended()) return;
    // A group that isn't in the map yet gets an empty place here, hence the check before Release.
    Hero& place = _battleHeroInfos[character->Data->Group];
    if (place) Release(*place);
    // A copy, not a reference to the place: a listener may cause another rebuild, and the hero
    // that is told must outlast that. The place is filled before the listeners run, so GetHero
    // gives them the new one.
    const Hero hero = place = Build(character);
    WhenChangeCharacterInfo.Execute(hero);
}

LobbyBattleController::Hero LobbyBattleController::CreateHeroExternal(const Character& character) {
    if (!character || Life.Ended()) return nullptr;
    const Hero hero = Build(character);
    // The battle disposes all its units before it goes.
    return Hero(hero.get(), [this, hero](BattleHeroInfo*) {
        if (!hero->IsDisposed()) Release(*hero);
    });
}

LobbyBattleController::Hero LobbyBattleController::GetHero(const CharacterInfo* character) const {
    return character ? ValueOf(_battleHeroInfos, character->Data->Group) : nullptr;
}

int32_t LobbyBattleController::GetBattlePoint(const CharacterInfo& character) const {
    // Found by group, not by this very record: a dummy of a group that is kept gets the number of
    // the kept hero.
    const Hero hero = GetHero(&character);
    return hero ? hero->GetBattlePoint() : 0;
}

Task<> LobbyBattleController::CreateAllUIHeroViewAsync(Scope& scope) {
    for (const int32_t group : Game.Player.Heroes->GetHaveCharacterGroups()) {
        const Character character = Game.Player.Heroes->GetCharacterInfoByGroup(group);
        const std::string address = character ? character->GetAddressUI() : "";
        if (Game.Content.Has(address)) co_await Game.Pool.GetOrCreatePoolAsync(address, 0, scope);
    }
}

// --- One hero ---

LobbyBattleController::Character LobbyBattleController::CharacterOf(int32_t group) const {
    if (Character owned = Game.Player.Heroes->GetCharacterInfoByGroup(group)) return owned;
    return PlayerHeroes::CreateDummyCharacterInfo(group);
}

// No template is held here, so that of its skills only those without one attach.
LobbyBattleController::Hero LobbyBattleController::Build(const Character& character) {
    // One owner serves all heroes and is made with the first. Release uses it unchecked, which
    // holds because whatever it releases came from Build.
    if (!FieldOwner) {
        FieldOwner = &NewUnit<BattleFieldOwnerInfo>(eUnitType::FieldOwner);
        FieldOwner->FirstBuild();
    }
    auto& hero = NewUnit<BattleHeroInfo>(eUnitType::Hero, character->Data);
    hero.Info = character;
    hero.CharacterLevel = character->GetLevel();
    // There is no squad here, so each hero is its own main hero.
    hero.IsMainHero = true;
    hero.MainHeroInfo = &hero;
    hero.ExtraAbilityValues = GetExtraAbilities(Game.Player, *character);
    hero.FirstBuild();
    CreateTempHeroView(hero);

    AttachEquips(hero);
    AttachCards(hero);
    AttachCostume(hero);
    for (const int32_t index : hero.Data->Skills)
        if (const SkillData* skill = Game.Skills.Find(index)) AttachSkill(hero, *skill);
    AttachPassiveSkill(hero);
    AttachClassSkill(hero);
    AttachBattleCurriculumSkill(hero);
    AttachIntensiveMajorSkill(hero);
    // Only after all is attached, and Hp after that, since it is filled up to the final MaxHp.
    hero.RebuildAbility();
    hero.Hp = hero.MaxHp.Value();
    return std::static_pointer_cast<BattleHeroInfo>(hero.shared_from_this());
}

void LobbyBattleController::CreateTempHeroView(BattleHeroInfo& hero) {
    hero.View = &Root().AddChild(TextTable::Get(hero.Data->Name)).Add<BattleUnitView>();
    hero.View->Setup(hero);
}

// With what it gave to the whole party, which would else pile up with every rebuild.
void LobbyBattleController::Release(BattleHeroInfo& hero) {
    FieldOwner->RemoveUpkeepEffects([&hero](const UpkeepEffect& effect) { return effect.Context.Owner == &hero; });
    ReleaseUnit(hero);
}
