/*
 * Works out what the heroes can learn next, draws cards from that and carries out the pick.
 * Candidates come from a hero's own skills and those of its class, and both kinds pass through
 * Add, which turns away what can't be learned or launched. DrawCards mixes them with heroes who
 * may join, while AttachNewAbility handles the cards that have a target. What has been learned is
 * kept in the hero's launchers, as skills with a BattleLevel above 0, and the level of a pick is
 * worked out from there again.
 */
#include "game/battle/flow/growth/Choices.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/CRandom.h"
#include "game/data/AcademyTables.h"
#include "game/data/CommonTable.h"
#include "game/data/LauncherTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"

namespace {

constexpr int DrawAttempts = 199;

const SkillData* HeldSkillOf(const BattleHeroInfo& hero, int32_t group) {
    for (const SkillData* skill : LevelUpSkillsOf(hero))
        if (skill->Group == group) return skill;
    return nullptr;
}

// What a weapon teaches takes no place.
bool HasRoomFor(const BattleHeroInfo& hero, const SkillData& skill) {
    // Attack skills and the others are counted apart, each kind against the same limit.
    return std::ranges::count(LevelUpSkillsOf(hero), skill.IsAttackSkill, &SkillData::IsAttackSkill) <
           Choices::MaxSkillsOfAKind;
}

// Five skills from the start, the sixth at level 5, the rest at 10.
size_t OpenSupportGroups(const ClassInfo& attended) {
    const size_t all = attended.Data->SupportGroups.size();
    return attended.Level >= 10 ? all : std::min<size_t>(all, attended.Level >= 5 ? 6 : 5);
}

// What lies before next is in its final place; rotate moves a found card there and keeps the order
// of the rest, so A, B, J with J joining becomes J, A, B. Joining cards must come first: they have
// no Data, which the search by group reads from next onwards.
SkillChoices InGuidedOrder(SkillChoices cards) {
    auto next = cards.begin();
    const auto bring = [&](const auto& isIt) {
        const auto card = std::find_if(next, cards.end(), isIt);
        if (card == cards.end()) return false;
        std::rotate(next++, card, card + 1);
        return true;
    };
    while (bring([](const SkillChoice& card) { return card.Joining != nullptr; })) continue;
    for (const int32_t group : Choices::GuidedGroups)
        bring([group](const SkillChoice& card) { return card.Data->Group == group; });
    return cards;
}

}  // namespace

std::vector<const SkillData*> LevelUpSkillsOf(const BattleHeroInfo& hero) {
    std::vector<const SkillData*> skills;
    for (const auto& [skill, launcher] : hero.SkillLaunchers)
        if (skill->BattleLevel > 0) skills.push_back(skill);
    return skills;
}

// --- Candidates ---

SkillChoices Choices::GetNewAbilitys() const {
    SkillChoices all;
    const auto append = [&all](const SkillChoices& more) { all.insert(all.end(), more.begin(), more.end()); };
    for (BattleUnitInfo* hero : _battle.HeroInfos) append(GetNewAbilitys(*hero->AsHero()));
    // Defaults step in when the whole party has nothing to learn, not for a single hero.
    if (all.empty())
        for (BattleUnitInfo* hero : _battle.HeroInfos) append(GetDefaultAbilitys(*hero->AsHero()));
    return all;
}

SkillChoices Choices::GetNewAbilitys(BattleHeroInfo& hero) const {
    SkillChoices choices;
    AddOwnSkills(hero, choices);
    AddClassSkills(hero, choices);
    return choices;
}

// What they do stays at the level that the player has trained.
void Choices::AddOwnSkills(BattleHeroInfo& hero, SkillChoices& to) const {
    const BattleServices& game = _battle.Game;
    for (const int32_t group : hero.Data->AllSkillGroups) {
        const SkillData* held = HeldSkillOf(hero, group);
        const SkillData* row =
            held ? held->Row : game.Skills.OfLevel(group, game.Player.Heroes->GetSkillLevel(group));
        // An attack skill goes in twice, which doubles its weight in a random draw; DrawCards
        // still takes it once.
        if (Add(hero, row, held ? held->BattleLevel + 1 : 1, to) && row->IsAttackSkill) to.push_back(to.back());
    }
}

// What they do rises with the battle level.
void Choices::AddClassSkills(BattleHeroInfo& hero, SkillChoices& to) const {
    const auto attended = _battle.Game.Player.Progress->GetClassInfo(hero.Data->ClassIndex);
    if (!attended || !attended->Data) return;
    for (const int32_t group : attended->Data->SupportGroups | std::views::take(OpenSupportGroups(*attended))) {
        const SkillData* held = HeldSkillOf(hero, group);
        const int32_t level = held ? held->BattleLevel + 1 : 1;
        Add(hero, _battle.Game.Skills.OfLevel(group, level), level, to);
    }
}

// What a weapon has taught already can't be learned as well.
bool Choices::Add(BattleHeroInfo& hero, const SkillData* row, int32_t battleLevel, SkillChoices& to) const {
    // Room and a launcher from elsewhere matter for the first level alone, as raising a held skill
    // takes no new place.
    if (!row || (battleLevel == 1 && (!HasRoomFor(hero, *row) || hero.LauncherOfGroup(row->Group)))) return false;
    const TeacherData* teacher = _battle.GetBattleLevelUpSkillTeacher();
    auto choice = ChooseSkill(_battle.Game, row, battleLevel);
    if (!choice || !CanLaunch(*choice->Data)) return false;
    choice->Target = &hero;
    choice->Teacher = teacher;
    to.push_back(std::move(*choice));
    return true;
}

bool Choices::CanLaunch(const SkillData& skill) const {
    const LauncherKind* kind = FindLauncherKind(skill.LauncherType);
    return kind && (kind->Place == LauncherKind::ePlace::Bare || _battle.FindTemplate(skill.Address));
}

SkillChoices Choices::GetDefaultAbilitys(BattleHeroInfo& hero) const {
    SkillChoices choices;
    for (const int32_t index : DefaultSkills)
        if (const SkillData* row = _battle.Game.Skills.Find(index))
            choices.push_back({.Target = &hero, .Data = CopyOfRow(*row)});
    return choices;
}

SkillChoices Choices::GetAddHeroAbilitys() const {
    SkillChoices choices;
    // If MAX_ACTOR is 3 and the limit 1, a party of two already gets no offer.
    if (std::ssize(_battle.HeroInfos) >= DeckInfo::MAX_ACTOR - _battle.LevelControl.LimitSupporter())
        return choices;
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++) {
        const auto character = _battle.GetDeckInfo()->GetCharacterInfo(slot);
        const auto isThis = [&](const BattleUnitInfo* hero) {
            return hero->Data->Group == character->Data->Group;
        };
        // The check for an empty slot has to come first, since isThis reads the character's data.
        if (!character || std::ranges::any_of(_battle.HeroInfos, isThis)) continue;
        choices.push_back({.Joining = character, .Chance = CommonTable::Data().BattleExtraHeroChance});
    }
    return choices;
}

// --- Cards ---

SkillChoices Choices::DrawCards(int32_t count) const {
    const SkillChoices candidates = _battle.GetNewAbilitys();
    SkillChoices cards;
    for (const SkillChoice& hero : _battle.GetAddHeroAbilitys())
        if (std::ssize(cards) < count && CRandom.Chance(hero.Chance)) cards.push_back(hero);

    // The attempts are bounded because there can be fewer different skills than cards: with one
    // attack skill, listed twice, and three cards wanted, a single card comes back.
    for (int attempt = 0; attempt < DrawAttempts && std::ssize(cards) < count && !candidates.empty(); attempt++) {
        const SkillChoice drawn = CRandom.GetRandom(candidates);
        // Comparing Target first keeps a joining card, which has none, from having its missing
        // Data read.
        const auto isSame = [&](const SkillChoice& card) {
            return card.Target == drawn.Target && card.Data->Group == drawn.Data->Group;
        };
        if (std::ranges::none_of(cards, isSame)) cards.push_back(drawn);
    }
    return _battle.IsPickGuided() ? InGuidedOrder(cards) : CRandom.Shuffle(cards);
}

int32_t Choices::RecommendValue(const SkillChoice& card) const {
    if (card.Joining) return 10000;
    if (card.IsDefault()) return 0;
    // Each weight outdoes the sum of those after it: a teacher's support skill has at least 1000,
    // the main hero's attack skill without a teacher 110.
    return (card.Teacher ? 1000 : 0) + (card.Data->IsAttackSkill ? 100 : 0) +
           (card.Target == _battle.HeroInfo.Value() ? 10 : 0);
}

size_t Choices::BestOf(const SkillChoices& cards) const {
    const auto value = [this](const SkillChoice& card) { return RecommendValue(card); };
    // The first of equals wins. No cards give 0, which is then no valid index.
    return size_t(std::ranges::max_element(cards, {}, value) - cards.begin());
}

// --- Learning ---

bool Choices::AttachNewAbility(const SkillChoice& choice) {
    // A joining card has no Target and mustn't come here.
    BattleHeroInfo& hero = *choice.Target;
    if (_battle.IsCloseBattle() || hero.IsDisposed()) return false;
    const SkillData& skill = *choice.Data;
    if (choice.IsDefault()) {
        _battle.ApplySkillEffects({&_battle, &hero, skill.Row}, hero);
        return true;
    }

    const SkillData* held = HeldSkillOf(hero, skill.Group);
    if (!held && hero.LauncherOfGroup(skill.Group)) return false;  // it has that one from elsewhere
    // The level follows what the hero holds now, not the card: two cards of one group drawn for
    // level 2 and taken in turn ask for 2 and then 3.
    const auto next = ChooseSkill(_battle.Game, skill.Row, held ? held->BattleLevel + 1 : 1);
    if (!next || !Replace(hero, held, hero.Keep(next->Data))) return false;

    // Reached once the new skill is in place, so a failed pick adds no stack.
    if (choice.Teacher) _battle.CombineTeachers.AddCombineTeacherStack(*choice.Teacher, choice.TeacherStack);
    return true;
}

// A launcher whose template stays goes on as it is. A passive one has to give its effects anew, and takes all of
// its group along when it goes: so the old one goes first.
bool Choices::Replace(BattleHeroInfo& hero, const SkillData* held, const SkillData& next) {
    const bool goesOn = held && held->Address == next.Address && held->LauncherType == next.LauncherType &&
                        held->LauncherType != eSkillLauncherType::PassiveSkillLauncer;
    if (SkillLauncher* running = goesOn ? hero.LauncherOfGroup(next.Group) : nullptr) {
        running->SetSkillData(next);
        running->Start();
        return true;
    }

    if (held) _battle.DetachSkill(hero, *held);
    SkillLauncher* launcher = _battle.AttachSkill(hero, next);
    const bool hasLearned = launcher != nullptr;
    // If the new skill can't be attached, the old one is attached and started again, but the
    // result is still false.
    if (!launcher && held) launcher = _battle.AttachSkill(hero, *held);
    if (launcher) launcher->Start();
    return hasLearned;
}
