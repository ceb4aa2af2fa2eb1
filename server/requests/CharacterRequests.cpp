/*
 * Carries out the requests that raise and dress heroes, level skills and classes, and arrange
 * decks and titles. The Change hands out references to heroes and costumes, so handlers alter the
 * account in place, with limits and prices from the tables. A hero wears a costume by holding its
 * unique index in one of two slots, while the costume itself stays in CostumeInfos. Whatever
 * removes or moves a costume must keep the two in step, which is what TakeOffCostume and IsWorn
 * are for.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/CommonTable.h"
#include "game/data/CostumeTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/records/CharacterInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "server/Requests.h"

namespace {

constexpr int32_t MostDecks = 100;

const ActorData& RowOf(const CharacterServerInfo& hero) {
    return Change::Need(Service<ActorTable>().Find(hero.DataIndex));
}

// Turns three kinds of items into experience and charges gold for it. A hero at the highest level
// is refused before anything is spent.
void ExpUp(Change& change, const CS_CharacterExpUp& request, SC_CharacterExpUp& reply) {
    const auto& levels = Service<ActorExpTable>();
    CharacterServerInfo& hero = change.Character(request.Group);
    Change::Require(levels.GetLevel(hero.Exp) < levels.MaxLevel());
    // In the order of ActorExpItems, as the loop pairs them by position.
    const int32_t counts[] = {request.ItemCount1, request.ItemCount2, request.ItemCount3};
    int64_t exp = 0;
    for (size_t i = 0; i < std::size(ActorExpItems); i++) {
        change.Spend(ActorExpItems[i], counts[i]);
        if (counts[i] > 0)
            exp += int64_t(Change::Need(Service<ItemTable>().Find(ActorExpItems[i])).Value1 * float(counts[i]));
    }
    Change::Require(exp > 0, eErrorCode::FailCharacterExpUp_NoItem);
    // The price goes by all the experience that the items bring, even the part that the limit
    // below cuts off.
    change.Spend(ItemTable::GOLD_INDEX, exp * CommonTable::Data().CharacterExpGoldFactor);
    const int64_t most = Change::Need(levels.Find(levels.MaxLevel())).Exp;
    // With a limit of 1000, a hero at 900 who gains 300 ends at 1000 and pays for 300.
    hero.Exp = uint32_t(std::min(most, hero.Exp + exp));
    reply.Group = request.Group;
    reply.Exp = hero.Exp;
}

// One more copy of the hero pays for the next grade.
void GradeUp(Change& change, const CS_CharacterGradeUp& request, SC_CharacterGradeUp& reply) {
    CharacterServerInfo& hero = change.Character(request.Group);
    const ActorData& row = RowOf(hero);
    Change::Require(hero.Count > 0);
    hero.Count--;
    // Each grade is a row of its own in the hero's group, so rising means pointing at the next
    // row. At the highest grade there is none to find.
    hero.DataIndex = Change::Need(Service<ActorTable>().OfLevel(request.Group, row.Level + 1)).Index;
    reply.Group = request.Group;
    reply.DataIndex = hero.DataIndex;
    reply.Count = hero.Count;
}

void Convert(Change& change, const CS_CharacterConvert& request, SC_CharacterConvert&) {
    CharacterServerInfo& hero = change.Character(request.Group);
    const int32_t count = request.Count;
    // Keeps the count of copies from falling below 0.
    Change::Require(count > 0 && count <= hero.Count);
    hero.Count -= count;
    // The worth of a copy goes by the hero's present grade: 3 copies at a ConvertCount of 10 bring
    // 30.
    change.Grant(ItemTable::ACTORCONVERT_INDEX, count * RowOf(hero).ConvertCount);
}

// 0 stands for the hero's own title.
void ChangeTitle(Change& change, const CS_CharacterChangeTitle& request, SC_CharacterChangeTitle& reply) {
    const int32_t group = request.Group, title = request.Title;
    CharacterServerInfo& hero = change.Character(group);
    // The hero's own title needs no entry among those the account has won. Any other must be meant
    // for this group and have been won.
    if (title != 0 && title != RowOf(hero).Title) {
        Change::Require(Change::Need(Service<TitleTable>().Find(title)).TargetActorGroup == group);
        Change::Require(std::ranges::count(change.Account.TitleInfos, title));
    }
    hero.Title = title;
    reply.Group = group;
    reply.Title = title;
}

// 0 stands for the skin that every hero has.
void SetSkin(Change& change, const CS_CharacterSetSkin& request, SC_CharacterSetSkin& reply) {
    const int32_t group = request.Group, skin = request.Skin;
    if (skin != 0) {
        Change::Require(Change::Need(Service<ActorSkinTable>().Find(skin)).Group == group);
        // The default skin of the hero's present row is free to wear, though it needn't be in
        // SkinInfos.
        Change::Require(skin == RowOf(change.Character(group)).DefaultSkin ||
                        std::ranges::count(change.Account.SkinInfos, skin));
    }
    change.Character(group).Skin = skin;
    reply.Group = group;
    reply.Skin = skin;
}

void BuySkin(Change& change, const CS_CharacterBuySkin& request, SC_CharacterBuySkin&) {
    const ActorSkinData& row = Change::Need(Service<ActorSkinTable>().Find(request.Skin));
    Change::Require(row.SkinGetType == eSkinGetType::SkinPoint);
    // A skin that is owned is refused before the points are spent.
    Change::Require(!std::ranges::count(change.Account.SkinInfos, request.Skin));
    change.Spend(ItemTable::SKINPOINT_DEFINE_INDEX, row.GetTypeValue);
    // All skins are granted as one and the same item, and its value tells which skin it is.
    change.Grant(ItemTable::ACTORSKIN_INDEX, 1, request.Skin);
}

// --- Costumes ---

uint32_t& SlotFor(CharacterServerInfo& hero, const CostumeServerInfo& costume) {
    const auto position = Change::Need(Service<CostumeTable>().Find(costume.DataIndex)).Position;
    return position == eCostumePos::Head ? hero.Cos1 : hero.Cos2;
}

// Looks through both slots of every hero, as the request doesn't say who wears the costume.
void TakeOffCostume(Change& change, uint32_t uniqueIndex) {
    for (auto& [group, hero] : change.Account.CharacterInfos)
        for (uint32_t* slot : {&hero.Cos1, &hero.Cos2})
            if (*slot == uniqueIndex) *slot = 0;
}

bool IsWorn(const Change& change, uint32_t uniqueIndex) {
    return std::ranges::any_of(change.Account.CharacterInfos, [&](const auto& hero) {
        return hero.second.Cos1 == uniqueIndex || hero.second.Cos2 == uniqueIndex;
    });
}

void EquipCostume(Change& change, const CS_CharacterEquipCostume& request, SC_CharacterEquipCostume&) {
    uint32_t& slot = SlotFor(change.Character(request.Group), change.Costume(request.Uid));
    // Another hero may be wearing it, and one costume can be in one slot only. This has to come
    // before the slot is set, or it would clear the new one as well. What the slot held before is
    // simply no longer worn and stays in the account.
    TakeOffCostume(change, request.Uid);
    slot = request.Uid;
}

void UnequipCostume(Change& change, const CS_CharacterUnequipCostume& request, SC_CharacterUnequipCostume&) {
    uint32_t& slot = SlotFor(change.Character(request.Group), change.Costume(request.Uid));
    // Another costume may be in that slot by now, and it must not be taken off instead.
    Change::Require(slot == request.Uid);
    slot = 0;
}

// Two costumes of a place and grade become one that is as good or better.
void MergeCostume(Change& change, const CS_CharacterMergeCostume& request, SC_CharacterMergeCostume& reply) {
    const uint32_t base = request.Uid, material = request.Material;
    CostumeServerInfo& costume = change.Costume(base);
    const auto& row = Change::Need(Service<CostumeTable>().Find(costume.DataIndex));
    const auto& other = Change::Need(Service<CostumeTable>().Find(change.Costume(material).DataIndex));
    // A costume can't be merged with itself, since the base is kept and the material erased. Nor
    // may the material be worn, or a hero's slot would be left pointing at nothing.
    Change::Require(base != material && !IsWorn(change, material));
    Change::Require(row.Position == other.Position && row.Grade == other.Grade);

    // The draw is among all costumes of the position from this grade up, of whatever group.
    const CostumeData& result = Change::Need(Change::DrawCostume(
        [&](const CostumeData& it) { return it.Position == row.Position && it.Grade >= row.Grade; }));
    // Overwritten in place under its old unique index, so a hero who wears the base goes on
    // wearing the result.
    costume = {result.Index, Change::DrawCostumeOption(result.Grade)};
    change.Account.CostumeInfos.erase(material);
    change.Count(eAchievementMissionType::CostumeMergeCount);
    reply.Remove = material;
}

void ChangeOptionCostume(Change& change, const CS_CharacterChangeOptionCostume& request,
                         SC_CharacterChangeOptionCostume&) {
    CostumeServerInfo& costume = change.Costume(request.Uid);
    change.Spend(ItemTable::COSTUME_CHANGEOPTION_DEFINE, 1);
    const auto& row = Change::Need(Service<CostumeTable>().Find(costume.DataIndex));
    costume.Option = Change::DrawCostumeOption(row.Grade, costume.Option);
    change.Count(eAchievementMissionType::CostumeChangeOptionCount);
}

void GradeUpCostume(Change& change, const CS_CharacterGradeUpCostume& request, SC_CharacterGradeUpCostume&) {
    CostumeServerInfo& costume = change.Costume(request.Uid);
    const auto& row = Change::Need(Service<CostumeTable>().Find(costume.DataIndex));
    const auto next = eCostumeGrade(int32_t(row.Grade) + 1);
    const auto rows = Service<CostumeTable>().OfGroup(row.Group);
    // The better costume is the row of the same group that is exactly one grade higher. If the
    // group has none, the request is refused before threads are spent.
    const auto better = std::ranges::find(rows, next, &CostumeData::Grade);
    Change::Require(better != rows.end());
    change.Spend(ItemTable::COSTUME_GRADEUP_DEFINE, row.GradeUpThreads());
    // Only the row changes: the option and the unique index stay, and so does the place on a hero.
    costume.DataIndex = (*better)->Index;
    change.Count(eAchievementMissionType::CostumeGradeUpCount);
}

// --- Skills, classes, decks ---

void SkillLevelUp(Change& change, const CS_SkillLevelUp& request, SC_SkillLevelUp&) {
    const int32_t group = request.Group, count = request.Count;
    const auto& skills = Service<SkillTable>();
    // A skill that was never raised has no entry and starts from level 1.
    int32_t& level = change.Account.SkillLevels.try_emplace(group, 1).first->second;
    Change::Require(count > 0);
    int64_t cost = 0;
    // Each level is paid by the row it starts from: from level 3 with a count of 2, the rows of 3
    // and 4 are added up. A missing row ends the request, however high the count is.
    for (int32_t i = 0; i < count; i++)
        cost += Change::Need(skills.OfLevel(group, level + i)).LevelUpMaterialCount;
    // The loop stops one short of the level that is reached, level 5 in that case, so its row is
    // checked here.
    Change::Need(skills.OfLevel(group, level + count));
    change.Spend(ItemTable::SKILLLEVELUP_INDEX, cost);
    level += count;
}

void SetStartSkill(Change& change, const CS_SetStartSkill& request, SC_SetStartSkill&) {
    CharacterServerInfo& hero = change.Character(request.Actor);
    const int32_t skill = request.Group;
    // 0 takes the choice back. Any other skill must be one of the hero's own and an attack.
    if (skill != 0) {
        Change::Require(std::ranges::count(RowOf(hero).AllSkillGroups, skill));
        Change::Require(Change::Need(Service<SkillTable>().FirstOfGroup(skill)).IsAttackSkill);
    }
    hero.StartSkill = skill;
}

void ClassLevelUp(Change& change, const CS_ClassLevelUp& request, SC_ClassLevelUp&) {
    const ClassData& row = Change::Need(Service<ClassTable>().Find(request.Index));
    // As with skills, a class without an entry counts as level 1.
    int32_t& level = change.Account.ClassInfos.try_emplace(request.Index, ClassServerInfo{1}).first->second.Level;
    Change::Require(level < ClassInfo::MaxLevel);
    // Worked out while the level is still the old one, as the cost is that of leaving it.
    const LevelUpCost cost = ClassInfo{request.Index, level, &row}.GetLevelUpRequirements();
    change.Spend(ItemTable::GOLD_INDEX, cost.Gold);
    change.Spend(row.LevelUpItemIndex, cost.Material);
    level++;
}

// Checks one team of three and stores it under its key, from 0 to 99. A 0 in the team is an empty
// place and may occur more than once, but a hero only once.
void PutInDeck(Change& change, int32_t key, std::vector<int32_t> team) {
    Change::Require(key >= 0 && key < MostDecks && team.size() == 3);
    for (const int32_t hero : team)
        if (hero != 0) {
            // Called only to check the hero; the result isn't used.
            change.Character(hero);
            Change::Require(std::ranges::count(team, hero) == 1);
        }
    change.Account.DeckInfos[key] = std::move(team);
}

void DeckSet(Change& change, const CS_DeckSet& request, SC_DeckSet&) {
    PutInDeck(change, request.Index, {request.Actor1, request.Actor2, request.Actor3});
}

void DeckSetMulti(Change& change, const CS_DeckSetMulti& request, SC_DeckSetMulti&) {
    // Stored in the order given, so of two entries with the same key the later one stays.
    for (const DeckChange& deck : request.Decks) PutInDeck(change, deck.Key, deck.Value);
}

// --- For developers ---

void TitleAdd(Change& change, const CS_TitleAdd& request, SC_TitleAdd& reply) {
    Change::Require(change.IsDeveloper);
    reply.Add = request.DataIndex;
    Change::Need(Service<TitleTable>().Find(reply.Add));
    // Keeps the list free of duplicates.
    Change::Require(!std::ranges::count(change.Account.TitleInfos, reply.Add));
    change.Account.TitleInfos.push_back(reply.Add);
}
void TitleRemove(Change& change, const CS_TitleRemove& request, SC_TitleRemove& reply) {
    Change::Require(change.IsDeveloper);
    reply.Remove = request.DataIndex;
    // Removing a title that the account doesn't have changes nothing and is no error.
    std::erase(change.Account.TitleInfos, reply.Remove);
}

}  // namespace

const RequestTable& CharacterRequests() {
    static const RequestTable table = {
        On<ExpUp>(),          On<GradeUp>(),
        On<Convert>(),        On<ChangeTitle>(),
        On<SetSkin>(),        On<BuySkin>(),
        On<EquipCostume>(),   On<UnequipCostume>(),
        On<MergeCostume>(),   On<ChangeOptionCostume>(),
        On<GradeUpCostume>(), On<SkillLevelUp>(),
        On<SetStartSkill>(),  On<ClassLevelUp>(),
        On<DeckSet>(),        On<DeckSetMulti>(),
        On<TitleAdd>(),       On<TitleRemove>(),
    };
    return table;
}
