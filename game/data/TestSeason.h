#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "engine/base/Text.h"
#include "game/data/BaseTable.h"
#include "game/data/Seasons.h"
#include "game/data/TableExtension.h"

inline std::string ReadText(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// Columns that name rows: of which table, and by which of its columns. A number stands for the columns numbered
// so.
inline const std::pair<std::string_view, std::string_view> References[] = {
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

// The cells of a table as they are written.
struct Sheet {
    std::vector<std::string> Columns;
    std::vector<std::pair<std::string, std::vector<std::string>>> Rows;  // "Actor.tsv:3" and its cells

    explicit Sheet(const std::filesystem::path& file) {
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

// The season as people write it, loaded and linked. A test collects its Faults, so that one run names them all.
class SeasonTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Game = std::make_unique<Services>();
        for (const TableEntry& entry : AllTables()) {
            entry.AddTo(*Game);
            const std::filesystem::path file = Folder / (std::string(entry.Name) + ".tsv");
            const std::string source = WithNextSeasons(ReadText(file), Faults);
            const auto faults = entry.In(*Game).LoadSource(file.filename().string(), source);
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

    static inline const std::filesystem::path Folder = SourceDir() / "content/tables";
    static inline std::unique_ptr<Services> Game;
    static inline std::map<std::string, Sheet, std::less<>> Sheets;
    static inline std::vector<std::string> Faults;
};
