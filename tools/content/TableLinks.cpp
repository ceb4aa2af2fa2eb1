/*
 * Finds names in the tables and templates that lead nowhere. CheckLinks loads the sheets, hands
 * them to one LinkCheck, and lets it walk first the tables, then the random boxes, then the
 * templates. The lists at the top say which column or member refers to what, so a new link is
 * usually one more line there. A lookup compares a name with a set of known ones and adds a fault
 * that starts with the current place, which the walking code must have set before. The sets of row
 * keys are gathered from the sheets when first asked for.
 */
#include "tools/content/TableLinks.h"

#include <algorithm>

#include "engine/base/Dates.h"
#include "engine/base/Text.h"
#include "engine/base/fields/Enum.h"
#include "engine/base/fields/Fields.h"
#include "engine/platform/Files.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillKinds.h"
#include "game/data/base/TableSheets.h"

namespace {

using Column = std::string_view;  // "Actor.Portrait"

// The left column holds the keys, the right one is where they must be found. Lines do not replace
// each other: a column listed twice, like Actor.AllSkillGroups, needs every key in both targets.
// RowLinks hands out a view of this array, so it must live as long as the program.
constexpr std::pair<Column, Column> Rows[] = {
    {"AbilityTest.StageIndexList", "AbilityTestStage.Index"},
    {"AbilityTestStage.BossActorGroup", "Actor.Group"},
    {"AbilityTestStage.BattleWave#", "BattleWave.Index"},
    {"AbilityTestStage.StageSkillGroups", "Skill.Index"},
    {"AcademyPass.ShopIndex", "Shop.ShopIndex"},
    {"Actor.ClassIndex", "Class.Index"},
    {"Actor.SpecialSkillGroup", "Skill.Group"},
    {"Actor.PassiveSkillGroup", "Skill.Group"},
    {"Actor.PartyPassiveSkillGroup", "Skill.Group"},
    {"Actor.OnFieldSkillGroup", "Skill.Group"},
    {"Actor.OnFieldSkillGroup2", "Skill.Group"},
    {"Actor.Skills", "Skill.Index"},
    {"Actor.AllSkillGroups", "Skill.Group"},
    {"Actor.AllSkillGroups", "SkillWrap.Group"},
    {"Actor.Title", "Title.Index"},
    {"Actor.GradeUpItemIndex", "Item.Index"},
    {"Actor.DefaultSkin", "ActorSkin.Index"},
    {"ActorPass.Index", "Actor.Group"},
    {"ActorPortrait.TargetActorGroup", "Actor.Group"},
    {"ActorSkin.Group", "Actor.Group"},
    {"ActorSkin.ActorPortrait", "ActorPortrait.Index"},
    {"ActorSkin.Talk", "Talk2.Group"},
    {"BattleWave.EnemyRegenGroup", "EnemyRegen.Group"},
    {"BattleWave.Teacher", "Teacher.Index"},
    {"Card.Effects", "Effect.Index"},
    {"Card.Recommends", "Actor.Group"},
    {"CharacterBook.CardGroups", "Card.Group"},
    {"CharacterCollection.Card", "Card.Index"},
    {"CharacterCollection.Skill", "Skill.Index"},
    {"CharacterStoryStage.Group", "Actor.Group"},
    {"Class.BaseSkillIndex", "Skill.Index"},
    {"Class.BaseEffect", "Effect.Index"},
    {"Class.SupportGroups", "Skill.Group"},
    {"Class.SupportGroups", "SkillWrap.Group"},
    {"Class.LevelUpItemIndex", "Item.Index"},
    {"Class.Teacher", "Teacher.Index"},
    {"Comics.ComicsTypeValue", "Actor.Group"},
    {"Comics.ReqDataIndex", "Comics.Index"},
    {"CostumeOption.Effect", "Effect.Index"},
    {"CostumeSet.Effect", "Effect.Index"},
    {"CostumeSet.Groups", "Costume.Group"},
    {"Curriculum.Index", "Skill.Group"},
    {"Curriculum.Index", "Skill.Index"},
    {"Curriculum.ReqUnlockCurriculumIndex", "Curriculum.Index"},
    {"Curriculum.OpenTalk", "Talk2.Group"},
    {"EnemyRegen.ActorIndex", "Actor.Index"},
    {"Equip.BaseEffect", "Effect.Index"},
    {"Equip.SpecialSkillGroup", "Skill.Group"},
    {"Equip.SpecialSkillGroup2", "Skill.Group"},
    {"Equip.SpecialActorGroup", "Actor.Group"},
    {"EventDavudu.Teachers", "Teacher.Index"},
    {"EventOnBoarding.Achievements", "Achievement.Index"},
    {"EventOnBoarding.DayTalks", "Talk2.Group"},
    {"EventRoullet.RandomBoxGroup", "RandomBox.Group"},
    {"EventSkin.Achievements", "Achievement.Index"},
    {"EventVavi.Talk", "Talk2.Group"},
    {"EventZozovu.Monsters", "Actor.Index"},
    {"Forge.SkillGroup", "Skill.Group"},
    {"GachaMain.GachaTypeValue1", "Shop.ShopIndex"},
    {"GachaMain.Blocks", "GachaBlock.Index"},
    {"GachaMain.MainBlock", "GachaBlock.Index"},
    {"GachaMain.BonusBlock", "GachaBlock.Index"},
    {"GachaMain.ChanceUpBlocks", "GachaBlock.Index"},
    {"Gem.SkillGroup", "Skill.Index"},
    {"Gem.SkillGroup2", "Skill.Index"},
    {"Gem.WeaponGroup", "Equip.Group"},
    {"IntensiveMajor.Effect", "Effect.Index"},
    {"Olympiad.BossActorGroup", "Actor.Group"},
    {"Olympiad.StageSkillGroups", "Skill.Index"},
    {"Olympiad.Phase#BattleWaves", "BattleWave.Index"},
    {"Olympiad.Phase#StageSkillGroups", "Skill.Group"},
    {"Olympiad.DailyClearAchievementGroup", "Achievement.Group"},
    {"Olympiad.DailyScoreAchievementGroup", "Achievement.Group"},
    {"Olympiad.WeeklyAchievementGroup", "Achievement.Group"},
    {"PointShop.RandomGroup", "RandomBox.Group"},
    {"PointShop.SkillGroups", "Skill.Index"},
    {"PointShop.NewSkillGroup", "Skill.Index"},
    {"Shop.MultipleIndex", "Shop.Index"},
    {"Skill.Effects", "Effect.Index"},
    {"Skill.ExtraEffects", "Effect.Index"},
    {"SkillWrap.Group", "Skill.Group"},
    {"Stage.DropBoxGroupNormal", "RandomBox.Group"},
    {"Stage.BattleWaves", "BattleWave.Index"},
    {"Stage.StageSkillGroups", "Skill.Index"},
    {"Stage.LevelControls", "StageLevelControl.Index"},
    {"Stage.PreTalk", "Talk.Group"},
    {"Stage.AfterTalk", "Talk.Group"},
    {"StageFarming.BattleWaves", "BattleWave.Index"},
    {"StageFarming.ShowDatas", "Item.Index"},
    {"StoryStagePass.ShopIndex", "Shop.ShopIndex"},
    {"Teacher.CombineSkillGroup", "Skill.Group"},
    {"Teacher.ActorGroup", "Actor.Group"},
    {"Title.TargetActorGroup", "Actor.Group"},
};

// What may be there only once in a store, beside the Index: by these it and the server know what was paid for.
constexpr Column Keys[] = {"Shop.ProductId", "Shop.ShopIndex"};

// Members of templates that name rows, by what they belong to: a component, a node, an event or an operation.
constexpr std::pair<std::string_view, Column> Members[] = {
    {"AIAttackState.targetSkillIndex", "Skill.Index"},
    {"AIStateAttack.TargetSkillIndex", "Skill.Index"},
    {"AttackSkillFire.ExtraValues", "Actor.Group"},
    {"OnClickHero.with", "Actor.Group"},
    {"OnFieldSkillFire.ExtraValues", "Actor.Group"},
    {"StageTalkTrigger.TalkGroup", "Talk.Group"},
    {"TriggerBattleEventExtraUnit_CheckSkillData.CheckSkillGroup", "Skill.Group"},
};

// Columns that hold text keys, whatever the table.
const std::set<std::string_view> Texts{"Name",
                                       "Explain",
                                       "DiffExplain",
                                       "Ment",
                                       "LevelName",
                                       "LevelExplain",
                                       "OnFieldMent",
                                       "OnFieldMent2",
                                       "DieMent",
                                       "BattleJoinMent",
                                       "SpecialFullMent",
                                       "NodeName",
                                       "Title",
                                       "AccumulateFlavor",
                                       "TParam1",
                                       "TParam2",
                                       "BattleWaveStartMent",
                                       "BattleWaveEndMent",
                                       "ExplainBanner",
                                       "BossName",
                                       "TipExplain"};
// Exceptions to the list above, which goes by the bare column name. Actor.Title, for one, holds
// the number of a row in Title, as Rows says, and would be reported as a missing text.
const std::set<Column> NoTexts{"BattleWave.Name", "Actor.Title"};

// Columns that name sprites, and in which atlas they are. Some may be an illustration instead.
constexpr std::pair<Column, std::string_view> Sprites[] = {
    {"AbilityTest.BGSprite", "AbilityTestPortrait_Atlas"},
    {"AbilityTest.IconSprite", "AbilityTestPortrait_Atlas"},
    {"AcademyPass.BannerImage", "ShopPackageAtlas"},
    {"Actor.GradeUpSprite", "ActorGradeUpBgAtlas"},
    {"Actor.LevelPortrait", "ActorLevelPortrait"},
    {"Actor.Portrait", "ActorPortraitAtlas"},
    {"ActorPortrait.IconSprite", "ActorPortraitAtlas"},
    {"ActorSkin.DotIllustName", "ActorDotIllustAtlas"},
    {"ActorSkin.PortraitName", "ActorPortraitAtlas"},
    {"ActorSkin.SubIllustName", "ActorSubIllustAtlas"},
    {"Attendance.MainIllust", "TeacherPortraitAtlas"},
    {"Attendance.MainIllust2", "TeacherPortraitAtlas"},
    {"BattlePass.TeacherPortrait", "TeacherPortraitAtlas"},
    {"Card.IconSprite", "Card_Atlas"},
    {"CharacterStoryStage.BgSprite", "StoryBgAtlas"},
    {"Class.IconSprite", "ClassIconAtlas"},
    {"Costume.IconSprite", "CostumeIconAtlas"},
    {"DormitoryItem.IconSprite", "DormitoryItemAtlas"},
    {"DormitoryItem.IconSprite", "DormitoryItemIconAtlas"},
    {"Equip.IconSprite", "EquipIconAtlas"},
    {"EventOnBoarding.DayBgs", "StoryBgAtlas"},
    {"GachaMain.BannerSprite", "GatchaBannerAtlas"},
    {"Gem.IconSprite", "GemIconAtlas"},
    {"Item.IconSprite", "ItemIconAtlas"},
    {"Notice.SpriteName", "NoticeAtlas"},
    {"Olympiad.BossBackgroundSprite", "AbilityTestPortrait_Atlas"},
    {"RollingOffer.BannerImage", "RollingOfferBannerAtlas"},
    {"Shop.BgIconSprite", "ShopPackageAtlas"},
    {"Shop.BgSprite", "ShopPackageAtlas"},
    {"Shop.IconSprite", "ItemIconAtlas"},
    {"Skill.IconSprite", "SkillIconAtlas"},
    {"SkillWrap.IconSprite", "SkillIconAtlas"},
    {"Stage.Monsters", "ActorPortraitAtlas"},
    {"Stage.TipTeacher", "TeacherPortraitAtlas"},
    {"StageFarming.TeacherPortrait", "TeacherPortraitAtlas"},
    {"StageLevelControl.IconSprite", "ItemIconAtlas"},
    {"StoryStagePass.BannerImage", "ShopPackageAtlas"},
    {"StoryStagePass.TeacherPortrait", "TeacherPortraitAtlas"},
    {"Teacher.Portrait", "TeacherPortraitAtlas"},
    {"Teacher.PortraitEnd", "TeacherPortraitAtlas"},
    {"Teacher.PortraitFail", "TeacherPortraitAtlas"},
};

// Keeps references to the sheets, the targets and the list of faults, so all three must outlive
// it. Between calls it remembers the gathered keys, which stay valid because the sheets are const
// here, and the place of the last entry looked at.
class LinkCheck {
public:
    LinkCheck(const TableSheets& tables, const LinkTargets& targets, Faults& faults)
        : _tables(tables),
          _targets(targets),
          _faults(faults) {}

    // Goes over the sheet by column first, for links that depend on a column's name, then by cell
    // for records written as JSON, and last over the rules that compare rows with each other.
    void Check(const std::string& table, const TableSheet& sheet) {
        for (const std::string& column : sheet.Columns) {
            const std::string name = table + "." + column;
            // Wraps a check so that it runs for each entry of this column with the place already
            // set. The checks below rely on this, since Need puts whatever place it finds before
            // its message.
            const auto each = [&](const auto& need) {
                sheet.EachEntry(column, [&](const std::string& place, const std::string& entry) {
                    _place = place + ": " + column;
                    need(entry);
                });
            };
            // The first set knows bare names, the second full ones: "Title" is looked up in one
            // and "Actor.Title" in the other.
            if (Texts.contains(column) && !NoTexts.contains(name)) each([&](const auto& key) { NeedText(key); });
            // Any column with "Address" somewhere in its name counts, so a new one is checked
            // without being listed.
            if (column.contains("Address") || column == "BGM") each([&](const auto& it) { NeedAsset(it); });
            // With two lines for one column, as for DormitoryItem.IconSprite, the picture must be
            // in both atlases.
            for (const auto& [from, atlas] : Sprites)
                if (from == name)
                    each([&](const auto& picture) {
                        // A name that is an asset by itself passes in any of these columns,
                        // without a look at the atlas.
                        if (!_targets.Assets.contains(picture)) NeedSprite(atlas, picture);
                    });
            // Every line is tried, with no stop at the first match, because a column may have
            // several targets. IsColumn compares instead of ==, as some of the listed names
            // contain a '#'.
            for (const auto& [from, to] : Rows)
                if (IsColumn(name, from)) each([&](const auto& key) { Need(KeysOf(to), std::string(to), key); });
        }
        for (const auto& [place, cells] : sheet.Rows)
            for (const std::string& cell : cells)
                if (cell.starts_with('{') || cell.starts_with('[')) {
                    // Cells are walked without their columns here, so the place is that of the row
                    // alone.
                    _place = place;
                    // A cell that does not parse is looked at as an empty record, and this check
                    // adds no fault about the parsing.
                    CheckInside(Json::Parse(cell).value_or(Json()));
                }
        CheckLevels(sheet);
        if (table != "EnemyRegen") CheckDays(sheet);  // there they are seconds of a battle
        // Each key is cut at its dot: "Shop.ProductId" is checked when the table is "Shop", with
        // "ProductId" as the column.
        for (const Column key : Keys)
            if (key.substr(0, key.find('.')) == table) CheckKey(sheet, key.substr(key.find('.') + 1));
    }

    // A row that was copied without the one thing that had to change would hide behind the other.
    void CheckLevels(const TableSheet& sheet) {
        // The last level seen in each group. Rows of different groups may be mixed, but within a
        // group they must go up by one in the order of the sheet.
        std::map<std::string_view, int> reached;
        for (const TableSheet::Row& row : sheet.Rows) {
            const auto level = ParseNumber<int>(sheet.Cell(row, "Level"));
            const auto group = sheet.Cell(row, "Group");
            if (!level || group.empty()) continue;
            // Only the first row of a group sets the start, as try_emplace leaves an existing
            // entry alone. A first level of 1 gives 0 and a first level of 0 gives -1, so both are
            // the next one. A first level of 3 also gives 0 and is reported, because 1 should come
            // first.
            const auto [before, isFirst] = reached.try_emplace(group, std::min(*level, 1) - 1);
            if (*level != before->second + 1)
                _faults.push_back(Format("{0}: Level: in the group {1}, {2} is the next one", row.Place, group,
                                         before->second + 1));
            // Goes on from what the row says, not from what was expected, so a gap is reported
            // once: after 1, 2, 4, 5 only the 4 is a fault. After 1, 2, 2, 3 it is the second 2.
            before->second = *level;
        }
    }

    // What is no day counts as long ago, so a banner or an event would never come.
    void CheckDays(const TableSheet& sheet) {
        // Empty cells pass. The faults come by column, those of all StartTime cells before those
        // of EndTime.
        for (const char* column : {"StartTime", "EndTime"})
            for (const TableSheet::Row& row : sheet.Rows)
                if (const auto day = sheet.Cell(row, column); !day.empty() && !GetDateFromyyyyMMdd(day).IsReal())
                    _faults.push_back(Format("{0}: {1}: '{2}' is no day; write 20260630", row.Place, column, day));
    }

    void CheckKey(const TableSheet& sheet, std::string_view column) {
        // From store and key to the row that had them first. The same key in two stores is fine. A
        // third copy is reported with the first row too, since the entry is not replaced.
        std::map<std::pair<std::string_view, std::string_view>, std::string_view> places;
        for (const TableSheet::Row& row : sheet.Rows)
            if (const auto key = sheet.Cell(row, column); !key.empty())
                if (const auto [first, isNew] = places.try_emplace({sheet.Cell(row, "StoreType"), key}, row.Place);
                    !isNew)
                    _faults.push_back(
                        Format("{0}: {1}: {2} has '{3}' already", row.Place, column, first->second, key));
    }

    // The game makes whatever launcher the template has, and would say nothing.
    void CheckLaunchers(const std::string& address, const Json& root) {
        // Only the names directly under the root are looked at, and those that are no launcher
        // type are skipped. A skill may be in either sheet, so both are searched for the
        // template's address.
        for (const Json& part : root.Items())
            if (EnumFromName<eSkillLauncherType>(part.Name()))
                for (const char* table : {"Skill", "SkillWrap"})
                    if (const auto sheet = _tables.find(table); sheet != _tables.end())
                        CheckLauncher(sheet->second, address, part.Name());
    }

    // Whoever opened a box that comes out of itself would open it for ever.
    void CheckBoxes(const std::filesystem::path& file) {
        // The table is read twice, for different things: the sheet knows the place of each row for
        // the messages, the typed table knows what the row's item is.
        const auto sheet = _tables.find("RandomBox");
        if (sheet == _tables.end()) return;
        RandomBoxTable table;
        table.LoadSource("", ReadFile(file).value_or(""));
        // One row that puts a box into a box: whoever opens Box may get Inner.
        struct Opening {
            int32_t Box, Inner;
            std::string Place;
        };
        std::vector<Opening> openings;
        // Row i of the typed table is taken to be row i of the sheet. If one of them dropped or
        // sorted rows and the other did not, faults would name the wrong place.
        for (size_t i = 0; i < table.Count(); i++) {
            const RandomBoxData& row = table.Values()[i];
            // Only items that open a box lead on. For them Value1 is the group of the inner box,
            // to be compared with the Group of other rows.
            if (IsBox(row.BoxItemInfo.DataIndex))
                openings.push_back({row.Group, row.BoxItemInfo.Value1.To<int32_t>(), sheet->second.Rows[i].Place});
        }
        // Every row is tried as a start, so each row on a circle is reported, while a box that
        // merely leads into one is not. With 5 in 1, 1 in 2 and 2 in 1 turned into openings 5 to
        // 1, 1 to 2 and 2 to 1, boxes 1 and 2 are faults and 5 is none.
        for (const Opening& start : openings) {
            std::set<int32_t> reached{start.Inner};
            // Repeats until a pass adds nothing. For the openings 1 to 2, 2 to 3 and 3 to 1,
            // started at the first, the set grows from 2 to 2, 3 and 1, and the next pass ends it.
            // It must end, as only the inner boxes of the list can be added.
            for (size_t before = 0; before != reached.size();) {
                before = reached.size();
                for (const Opening& it : openings)
                    if (reached.contains(it.Box)) reached.insert(it.Inner);
            }
            if (reached.contains(start.Box))
                _faults.push_back(Format("{0}: the box {1} comes out of itself", start.Place, start.Box));
        }
    }

    // A template, or a part of it. What has no class of its own belongs to what it stands in.
    void CheckTemplate(const Json& part, std::string owner, FieldReader& reader) {
        // If a part has more than one of these, the later in this list wins, so "call" goes before
        // "is".
        for (const char* kind : {"is", "BattleEvent", "call"})
            if (const Json* named = part.Find(kind)) owner = named->Text();
        for (size_t i = 0; i < part.Items().size(); i++) {
            const Json& it = part.Items()[i];
            // The step has a name so that it lives through the whole pass, recursion included. As
            // a temporary it would be gone at the end of its statement, before the place is asked
            // for below.
            const FieldReader::Step step =
                part.IsList() ? FieldReader::Step(reader, i) : FieldReader::Step(reader, it.Name());
            // A part with "is": "AIStateAttack" and a member TargetSkillIndex is looked up as
            // "AIStateAttack.TargetSkillIndex".
            const auto link =
                std::ranges::find(Members, owner + "." + it.Name(), &std::pair<Column, Column>::first);
            if (link == std::end(Members)) {
                // Entries of a list have the same owner as the list. A member passes on its own
                // name, which holds until the part below names a class: "OnClickHero" with a
                // member "with" becomes "OnClickHero.with".
                CheckTemplate(it, part.IsList() ? owner : it.Name(), reader);
                continue;
            }
            _place = reader.Place();
            // A single value is wrapped in a list to share the loop. A 0 stands for no row and is
            // passed over.
            for (const Json& key : it.IsList() ? it.Items() : std::vector{it})
                if (key.Text() != "0") Need(KeysOf(link->second), std::string(link->second), key.Text());
        }
    }

private:
    // Reports each row that has this address but another launcher type. A template whose address
    // is in no row gives no fault here.
    void CheckLauncher(const TableSheet& skills, const std::string& address, const std::string& type) {
        for (const TableSheet::Row& row : skills.Rows)
            if (skills.Cell(row, "Address") == address && skills.Cell(row, "LauncherType") != type)
                _faults.push_back(Format("{0}: LauncherType: {1} is a {2}", row.Place, address, type));
    }

    // Compares text with text, so the Index has to be written just as to_string writes it. Without
    // an Item sheet nothing is a box, and no circle can be found.
    bool IsBox(int32_t item) const {
        const auto sheet = _tables.find("Item");
        if (sheet == _tables.end()) return false;
        const TableSheet& items = sheet->second;
        return std::ranges::any_of(items.Rows, [&](const TableSheet::Row& row) {
            return items.Cell(row, "Index") == std::to_string(item) &&
                   items.Cell(row, "ItemType") == EnumName(eItemType::RandomBoxOpen);
        });
    }

    // What a scene's command says, or a boss's weak point.
    void CheckInside(const Json& record) {
        // Taken before the loop, so a Sprite may stand before its Atlas. It counts for this record
        // alone: a nested one without an Atlas falls back to StoryEmojiAtlas.
        const Json* atlas = record.Find("Atlas");
        for (const Json& member : record.Items()) {
            const std::string &name = member.Name(), &text = member.Text();
            if (name == "Ment" || name == "Name" || name == "Explain") NeedText(text);
            if (name == "Address") NeedAsset(text);
            if (name == "Icon") NeedSprite("SkillIconAtlas", text);
            if (name == "Sprite") NeedSprite(atlas ? atlas->Text() : "StoryEmojiAtlas", text);
            // Goes down into lists and records alike. The place does not change on the way, so a
            // fault deep inside still names the row.
            CheckInside(member);
        }
    }

    void NeedText(const std::string& key) { Need(_targets.Texts, "text", key); }
    void NeedAsset(const std::string& address) { Need(_targets.Assets, "asset", address); }
    void NeedSprite(std::string_view atlas, const std::string& name) {
        // Must be put together just like the entries of LinkTargets, as "Atlas/Name".
        Need(_targets.Sprites, "sprite", std::string(atlas) + "/" + name);
    }
    void Need(const std::set<std::string>& known, const std::string& what, const std::string& name) {
        if (!known.contains(name)) _faults.push_back(_place + ": there is no " + what + " '" + name + "'");
    }

    // The first call for a column fills its set, and later ones reuse it, even if it stayed empty.
    // The reference remains good while other columns are added, since a std::map does not move its
    // entries. The views used as keys point to literals in the lists above, so they do not run
    // out.
    const std::set<std::string>& KeysOf(Column column) {
        const auto [found, isNew] = _keys.try_emplace(column);
        if (isNew) _tables.EachEntry(column, [&](const auto&, const auto& key) { found->second.insert(key); });
        return found->second;
    }

    const TableSheets& _tables;
    const LinkTargets& _targets;
    Faults& _faults;
    std::map<Column, std::set<std::string>> _keys;
    // Where the entry being checked stands. Whoever calls Need, directly or through another
    // method, has to set it first, or the fault carries the place of an earlier entry.
    std::string _place;
};

}  // namespace

std::span<const std::pair<std::string_view, std::string_view>> RowLinks() { return Rows; }

void CheckLinks(const std::filesystem::path& tables, const std::map<std::string, std::string>& templates,
                const LinkTargets& targets, Faults& faults) {
    const TableSheets sheets(tables);
    // Holds on to the sheets by reference, so they are declared before it and destroyed after it.
    LinkCheck check(sheets, targets, faults);
    for (const auto& [name, sheet] : sheets) check.Check(name, sheet);
    check.CheckBoxes(tables / "RandomBox.tsv");
    for (const auto& [file, text] : templates) {
        // Text that does not parse is walked as an empty template, with no fault added for that
        // here.
        const Json root = Json::Parse(text).value_or(Json());
        FieldReader reader(file);
        check.CheckTemplate(root, "", reader);
        // The file's name without folder and ending is the address that the skill rows are
        // compared with.
        check.CheckLaunchers(std::filesystem::path(file).stem(), root);
    }
}
