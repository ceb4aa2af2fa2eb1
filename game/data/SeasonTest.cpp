#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/StageTables.h"
#include "game/data/TableExtension.h"
#include "game/data/TextTable.h"

// Reads the whole season as people write it and names everything in it that leads nowhere.

namespace {

using std::filesystem::path;

// Columns that name rows: of which table, and by which of its columns. A number stands for the columns numbered
// so.
const std::pair<std::string_view, std::string_view> References[] = {
    {"AbilityTest.StageIndexList", "AbilityTestStage.Index"},
    {"AbilityTestStage.BossActorGroup", "Actor.Group"},
    {"AbilityTestStage.BattleWave#", "BattleWave.Index"},
    {"AbilityTestStage.StageSkillGroups", "Skill.Group"},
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
    {"Olympiad.StageSkillGroups", "Skill.Group"},
    {"Olympiad.Phase#BattleWaves", "BattleWave.Index"},
    {"Olympiad.Phase#StageSkillGroups", "Skill.Group"},
    {"Olympiad.DailyClearAchievementGroup", "Achievement.Group"},
    {"Olympiad.DailyScoreAchievementGroup", "Achievement.Group"},
    {"Olympiad.WeeklyAchievementGroup", "Achievement.Group"},
    {"PointShop.SkillGroups", "Skill.Index"},
    {"PointShop.NewSkillGroup", "Skill.Index"},
    {"Shop.MultipleIndex", "Shop.Index"},
    {"Skill.Effects", "Effect.Index"},
    {"Skill.ExtraEffects", "Effect.Index"},
    {"SkillWrap.Group", "Skill.Group"},
    {"Stage.BattleWaves", "BattleWave.Index"},
    {"Stage.StageSkillGroups", "Skill.Group"},
    {"Stage.LevelControls", "StageLevelControl.Index"},
    {"Stage.PreTalk", "Talk.Group"},
    {"Stage.AfterTalk", "Talk.Group"},
    {"StageFarming.BattleWaves", "BattleWave.Index"},
    {"StageFarming.ShowDatas", "Item.Index"},
    {"StoryStagePass.ShopIndex", "Shop.ShopIndex"},
    {"Talk.FParam1", "Actor.Group"},
    {"Teacher.CombineSkillGroup", "Skill.Group"},
    {"Teacher.ActorGroup", "Actor.Group"},
    {"Title.TargetActorGroup", "Actor.Group"},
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
const std::set<std::string_view> NoTexts{"BattleWave.Name", "Actor.Title"};

// Columns that name sprites, and in which atlas they are.
const std::pair<std::string_view, std::string_view> Sprites[] = {
    {"AbilityTest.IconSprite", "AbilityTestPortrait_Atlas"},
    {"AbilityTest.BGSprite", "AbilityTestPortrait_Atlas"},
    {"Actor.GradeUpSprite", "ActorGradeUpBgAtlas"},
    {"Actor.LevelPortrait", "ActorLevelPortrait"},
    {"Actor.Portrait", "ActorPortraitAtlas"},
    {"ActorPortrait.IconSprite", "ActorPortraitAtlas"},
    {"ActorSkin.PortraitName", "ActorPortraitAtlas"},
    {"ActorSkin.DotIllustName", "ActorDotIllustAtlas"},
    {"ActorSkin.SubIllustName", "ActorSubIllustAtlas"},
    {"Card.IconSprite", "Card_Atlas"},
    {"CharacterStoryStage.BgSprite", "StoryBgAtlas"},
    {"Class.IconSprite", "ClassIconAtlas"},
    {"Costume.IconSprite", "CostumeIconAtlas"},
    {"DormitoryItem.IconSprite", "DormitoryItemIconAtlas"},
    {"Equip.IconSprite", "EquipIconAtlas"},
    {"GachaMain.BannerSprite", "GatchaBannerAtlas"},
    {"Gem.IconSprite", "GemIconAtlas"},
    {"Item.IconSprite", "ItemIconAtlas"},
    {"Notice.SpriteName", "NoticeAtlas"},
    {"Olympiad.BossBackgroundSprite", "AbilityTestPortrait_Atlas"},
    {"RollingOffer.BannerImage", "RollingOfferBannerAtlas"},
    {"Shop.IconSprite", "ItemIconAtlas"},
    {"Shop.BgIconSprite", "ShopPackageAtlas"},
    {"Skill.IconSprite", "SkillIconAtlas"},
    {"Stage.Monsters", "ActorPortraitAtlas"},
    {"Stage.TipTeacher", "TeacherPortraitAtlas"},
    {"StageFarming.TeacherPortrait", "TeacherPortraitAtlas"},
    {"StageLevelControl.IconSprite", "SkillIconAtlas"},
    {"Teacher.Portrait", "TeacherPortraitAtlas"},
    {"Teacher.PortraitEnd", "TeacherPortraitAtlas"},
    {"Teacher.PortraitFail", "TeacherPortraitAtlas"},
};

std::string ReadText(const path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// The cells of a table as they are written.
struct Sheet {
    std::vector<std::string> Columns;
    std::vector<std::pair<std::string, std::vector<std::string>>> Rows;  // "Actor.tsv:3" and its cells

    explicit Sheet(const path& file) {
        std::ifstream stream(file);
        std::string line;
        for (int number = 1; std::getline(stream, line); number++) {
            if (line.empty() || line.starts_with('#')) continue;
            std::vector<std::string> cells;
            for (const auto cell : SplitText(line, "\t")) cells.emplace_back(cell);
            if (Columns.empty())
                Columns = cells;
            else
                Rows.emplace_back(file.filename().string() + ":" + std::to_string(number), cells);
        }
    }
};

class SeasonTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Game = std::make_unique<Services>();
        for (const TableEntry& entry : AllTables()) {
            entry.AddTo(*Game);
            const path file = Folder / (std::string(entry.Name) + ".tsv");
            const auto faults = entry.In(*Game).LoadSource(file.filename().string(), ReadText(file));
            Faults.insert(Faults.end(), faults.begin(), faults.end());
            Sheets.emplace(entry.Name, Sheet(file));
        }
        BuildTableDatas();
    }
    static void TearDownTestSuite() { Game.reset(); }

    void TearDown() override {
        std::string all;
        for (const auto& fault : Faults) all += fault + "\n";
        EXPECT_TRUE(all.empty()) << all;
        Faults.clear();
    }

    // Every entry of the cells of a column, with its place.
    template <class Look>
    static void EachEntry(std::string_view column, const Look& look) {
        const auto point = column.find('.');
        const Sheet& sheet = Sheets.at(std::string(column.substr(0, point)));
        const std::regex name(ReplaceText(std::string(column.substr(point + 1)), "#", "[0-9]+"));
        for (size_t i = 0; i < sheet.Columns.size(); i++)
            if (std::regex_match(sheet.Columns[i], name))
                for (const auto& [place, cells] : sheet.Rows)
                    if (i < cells.size())
                        for (const auto entry : SplitText(cells[i], ","))
                            if (!entry.empty() && entry != "0")
                                look(place + ": " + sheet.Columns[i], std::string(entry));
    }
    static void NeedText(const std::string& place, const std::string& key) {
        if (TextTable::Get(key) == "[" + key + "]") Faults.push_back(place + ": there is no text '" + key + "'");
    }
    static void NeedSprite(const std::string& place, std::string_view atlas, const std::string& sprite) {
        if (!std::filesystem::exists(path(SOURCE_DIR) / "content/art" / atlas / (sprite + ".svg")))
            Faults.push_back(place + ": there is no sprite " + std::string(atlas) + "/" + sprite);
    }

    static inline const path Folder = path(SOURCE_DIR) / "content/tables";
    static inline std::unique_ptr<Services> Game;
    static inline std::map<std::string, Sheet, std::less<>> Sheets;
    static inline std::vector<std::string> Faults;
};

TEST_F(SeasonTest, EveryTableReadsAndKeepsItsRows) {
    for (const TableEntry& entry : AllTables()) {
        const ITable& table = entry.In(*Game);
        EXPECT_GT(table.Count(), 0u) << entry.Name;
        const auto stored = table.SaveBinaryData();
        const auto again = entry.Make();
        std::string reason;
        ASSERT_TRUE(again->LoadDataFromByteArray(stored, &reason)) << entry.Name << ": " << reason;
        EXPECT_EQ(again->SaveBinaryData(), stored) << entry.Name;
    }
}

TEST_F(SeasonTest, EveryNumberLeadsToARow) {
    std::map<std::string_view, std::set<std::string>> known;
    for (const auto& [from, to] : References) {
        auto& keys = known[to];
        if (keys.empty()) EachEntry(to, [&](const auto&, const std::string& key) { keys.insert(key); });
        EachEntry(from, [&](const std::string& place, const std::string& key) {
            if (!keys.contains(key)) Faults.push_back(place + ": there is no " + std::string(to) + " " + key);
        });
    }
}

TEST_F(SeasonTest, EveryItemIsOne) {
    for (const TableEntry& entry : AllTables())
        entry.EachItem(entry.In(*Game), [&](const ItemInfo& item) {
            if (item.DataIndex == 0 && item.Count == 0) return;
            const std::string what = std::string(entry.Name) + ": item " + std::to_string(item.DataIndex) + ":" +
                                     std::to_string(item.Count) + ":" + item.Value1.Text();
            if (!item.Data || item.Count <= 0) return Faults.push_back(what + " does not exist or is none");
            const std::set standing{eItemType::Actor,         eItemType::Card,
                                    eItemType::Equip,         eItemType::Gem,
                                    eItemType::ActorPortrait, eItemType::ActorSkin,
                                    eItemType::CostumeDefine, eItemType::DormitoryItemReward};
            if (standing.contains(item.Data->ItemType) && item.ExtraData.index() == 0)
                Faults.push_back(what + " stands for nothing");
        });
}

TEST_F(SeasonTest, EveryTextIsThereInEachLanguage) {
    const std::regex place("\\{[^}]*\\}");
    const auto places = [&](const std::string& text) {
        return std::multiset<std::string>(std::sregex_token_iterator(text.begin(), text.end(), place), {});
    };
    for (const TextData& text : Service<TextTable>())
        for (const std::string* other : {&text.en, &text.jp, &text.kr, &text.tc})
            if (other->empty() || places(*other) != places(text.en))
                Faults.push_back("the text '" + text.Index + "' lacks a language or a place to fill: " + *other);

    for (const auto& [table, sheet] : Sheets)
        for (const std::string& column : sheet.Columns)
            if (const std::string name = table + "." + column; Texts.contains(column) && !NoTexts.contains(name))
                EachEntry(name, NeedText);
    const std::regex spoken("\"(?:Ment|Name)\": \"([^\"]+)\"");
    for (const auto& [at, cells] : Sheets.at("Talk2").Rows)
        for (std::sregex_iterator it(cells.back().begin(), cells.back().end(), spoken), end; it != end; ++it)
            NeedText(at, (*it)[1]);
}

TEST_F(SeasonTest, EveryTextThatTheGameAsksForIsThere) {
    const std::regex key("\"(UI_[A-Za-z0-9_]*[A-Za-z0-9])\"");
    for (const auto& file : std::filesystem::recursive_directory_iterator(path(SOURCE_DIR) / "game")) {
        const std::string name = file.path().filename().string();
        if (!name.ends_with(".cpp") || name.ends_with("Test.cpp")) continue;
        const std::string code = ReadText(file.path());
        for (std::sregex_iterator it(code.begin(), code.end(), key), end; it != end; ++it)
            NeedText(name, (*it)[1]);
    }

    // Keys that are put together from what they are about.
    const auto needEach = [](const EnumInfo& values, const std::string& start) {
        for (const auto& value : values.Entries())
            if (value.Name != "None") NeedText(values.Name(), start + value.Name);
    };
    needEach(EnumOf<eActorElement>(), "UI_CharacterView_Element_");
    needEach(EnumOf<eActorPosition>(), "UI_CharacterView_Position_");
    needEach(EnumOf<eActorRole>(), "UI_CharacterView_Role_");
    needEach(EnumOf<eWeaponType>(), "WeaponType_");
    needEach(EnumOf<eEquipGrade>(), "UI_EquipView_EquipGrade_");
    needEach(EnumOf<eStageMissionType>(), "UI_Stage_Mission_");
    for (int type = 1; type <= 5; type++) NeedText("eCardType", GetTextKey(eCardType(type)));
    for (int source = 1; source <= 16; source++) NeedText("eItemSource", GetExplainKey(eItemSource(source)));
    for (const ActorSkinData& skin : Service<ActorSkinTable>())
        for (int i = 1; i <= 10; i++)
            for (const char* line : {"Lobby_{0}_Random_Ment_{1:00}", "Lobby_{0}_Touch_Ment_{1:00}"})
                NeedText("ActorSkin", Format(line, skin.Index, i));
}

TEST_F(SeasonTest, EverySpriteIsDrawn) {
    for (const auto& [column, atlas] : Sprites)
        EachEntry(column,
                  [&](const std::string& place, const std::string& sprite) { NeedSprite(place, atlas, sprite); });
    const std::regex shown("\"Atlas\": \"([^\"]+)\", \"Sprite\": \"([^\"]+)\"");
    for (const auto& [at, cells] : Sheets.at("Talk2").Rows)
        for (std::sregex_iterator it(cells.back().begin(), cells.back().end(), shown), end; it != end; ++it)
            NeedSprite(at, (*it)[1].str(), (*it)[2]);
}

}  // namespace
