/*
 * Follows the references from row to row, item and text through a loaded season and reports those
 * that end nowhere. AllTables lets a check visit each table without knowing its type, and EachItem
 * hands over the items in it; other checks go straight to one table through Service. Findings
 * mostly go to Faults, so a test carries on after the first. The last test also reads the game's
 * source files, so it needs the source folder beside the data.
 */
#include <regex>
#include <set>

#include "engine/base/TestPaths.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/data/TalkTables.h"
#include "game/data/TestSeason.h"
#include "game/data/TextTable.h"

// Reads the whole season as people write it and names everything in it that leads nowhere.

namespace {

using std::filesystem::path;

class SeasonReferences : public SeasonTest {
protected:
    // TextTable::Get answers a key it doesn't have with that key in square brackets, and the
    // comparison here rests on that.
    static void NeedText(const std::string& place, const std::string& key) {
        if (TextTable::Get(key) == "[" + key + "]") Faults.push_back(place + ": there is no text '" + key + "'");
    }
};

TEST_F(SeasonReferences, EveryTableReadsAndKeepsItsRows) {
    for (const TableEntry& entry : AllTables()) {
        const ITable& table = entry.In(*Game);
        // An empty table would pass the round trip below without showing anything.
        EXPECT_GT(table.Count(), 0u) << entry.Name;
        const auto stored = table.SaveBinaryData();
        // A fresh table has none of the old rows, so whatever it stores again must have come from
        // the bytes.
        const auto again = entry.Make();
        std::string reason;
        // Stops the whole test at the first table that can't be read back, since comparing it
        // afterwards would mean nothing.
        ASSERT_TRUE(again->LoadDataFromByteArray(stored, &reason)) << entry.Name << ": " << reason;
        EXPECT_EQ(again->SaveBinaryData(), stored) << entry.Name;
    }
}

TEST_F(SeasonReferences, EveryLineOfATalkHasASpeaker) {
    // Only spoken lines need a speaker. FParam1 holds the actor's group as a number with fraction
    // and is cut to an int for the search.
    for (const TalkData& line : Service<TalkTable>())
        if (line.TalkActionType == eTalkActionType::Ment && !Service<ActorTable>().FirstOfGroup(int(line.FParam1)))
            Faults.push_back("nobody says " + line.TParam2);
}

TEST_F(SeasonReferences, EveryItemIsOne) {
    for (const TableEntry& entry : AllTables())
        entry.EachItem(entry.In(*Game), [&](const ItemInfo& item) {
            // Index 0 with count 0 is an empty slot. An index without a count, or a count without
            // an index, goes on to the checks.
            if (item.DataIndex == 0 && item.Count == 0) return;
            const std::string what = std::string(entry.Name) + ": item " + std::to_string(item.DataIndex) + ":" +
                                     std::to_string(item.Count) + ":" + item.Value1.Text();
            // Leaves at once, because the checks below read item.Data.
            if (!item.Data || item.Count <= 0) return Faults.push_back(what + " does not exist or is none");
            // Items of these kinds only stand for a row of another table. Index 0 of ExtraData
            // means that no such row was found.
            const std::set standing{eItemType::Actor,         eItemType::Card,
                                    eItemType::Equip,         eItemType::Gem,
                                    eItemType::ActorPortrait, eItemType::ActorSkin,
                                    eItemType::CostumeDefine, eItemType::DormitoryItemReward};
            if (standing.contains(item.Data->ItemType) && item.ExtraData.index() == 0)
                Faults.push_back(what + " stands for nothing");
            if (item.Data->ItemType == eItemType::RandomBoxOpen &&
                !Service<RandomBoxTable>().OpenBoxData(item.Value1.To()))
                Faults.push_back(what + " opens no box");
            // A second copy of these is of no use, so the item must name what it turns into
            // instead.
            const std::set neededOnce{eItemType::TeacherPortrait, eItemType::ActorPortrait, eItemType::ActorTitle,
                                      eItemType::ActorSkin};
            if (neededOnce.contains(item.Data->ItemType) && !item.Data->ConvertInfo.Data)
                Faults.push_back(what + " gives nothing to who has it, and has no ConvertInfo");
        });
}

// The tooltip sends players there, and only that of a thing which the bag shows.
TEST_F(SeasonReferences, EveryItemIsFoundWhereItSaysSo) {
    using enum eItemSource;
    // Tells which tables count as which source. A table vouches for all sources in its set, so an
    // item in Shop satisfies ShopDefault, ShopAds and ShopPackage alike.
    const std::pair<std::string_view, std::set<eItemSource>> places[] = {
        {"Stage", {StageMode}},
        {"EventDavudu", {StageMode}},  // what a hero gathers comes with every won lesson
        {"EventVavi", {StageMode}},
        {"EventZozovu", {StageMode}},
        {"StageFarming", {Farming1, Farming2, Farming3}},
        {"Shop", {ShopDefault, ShopAds, ShopPackage}},
        {"ShopTreasure", {ShopTreasure}},
        {"Attendance", {Attendance, Attendance5, Attendance7}},
        {"RandomBox", {Cafeterial}},
    };
    std::map<eItemSource, std::set<int32_t>> found;
    for (const TableEntry& entry : AllTables())
        for (const auto& [table, sources] : places)
            if (entry.Name == table)
                entry.EachItem(entry.In(*Game), [&](const ItemInfo& item) {
                    for (const eItemSource source : sources) found[source].insert(item.DataIndex);
                });
    for (const ItemData& item : Service<ItemTable>())
        for (const eItemSource source : item.Sources) {
            const std::string what = item.Name + ": " + EnumName(source);
            if (!item.VisibleInventory) Faults.push_back(what + " is said to nobody");
            // Sources that no table above stands for are passed over. Asking contains first also
            // keeps the lookup from adding an empty set for them.
            if (found.contains(source) && !found[source].contains(item.Index))
                Faults.push_back(what + " doesn't have it");
        }
}

TEST_F(SeasonReferences, EveryTextIsThereInEachLanguage) {
    const std::regex place("\\{[^}]*\\}");
    // A multiset ignores order but keeps count: "{0} of {1}" matches "{1} of {0}", as word order
    // differs between languages, while "{0} {0}" doesn't match "{0}".
    const auto places = [&](const std::string& text) {
        return std::multiset<std::string>(std::sregex_token_iterator(text.begin(), text.end(), place), {});
    };
    const std::regex spoken(".*Tutorial_.*Ment_\\d+");
    for (const TextData& text : Service<TextTable>()) {
        // A spoken tutorial line may be empty in all four languages. Once one language has words,
        // the others need them too.
        const bool isPassedOver = (text.en + text.jp + text.kr + text.tc).empty();
        if (isPassedOver && std::regex_match(text.Index, spoken)) continue;
        // English is compared with itself as well, which is how an empty English text is found.
        for (const std::string* other : {&text.en, &text.jp, &text.kr, &text.tc})
            if (other->empty() || places(*other) != places(text.en))
                Faults.push_back("the text '" + text.Index + "' lacks a language or a place to fill: " + *other);
    }
}

// Who pays for a level wants to read what it brings.
TEST_F(SeasonReferences, EveryLevelOfGearReadsDifferently) {
    const ExplainGetter explain(Service<EffectTable>(), Service<SkillTable>());
    // The option stands before the level in the call, and is left out for gems and weapons, so one
    // helper serves all three kinds of gear.
    const auto compare = [&explain](const std::string& name, const auto& row, auto... option) {
        // Compares levels 1 with 2, 2 with 3 and 10 with 11, so a change lost to rounding shows at
        // low and at higher levels.
        for (const int level : {1, 2, 10})
            EXPECT_NE(explain.Get(row, option..., level), explain.Get(row, option..., level + 1)) << name;
    };
    for (const GemData& gem : Service<GemTable>())
        for (const GemData& used : {gem, gem.In(Service<EquipTable>().Find(gem.WeaponGroup))})
            compare(TextTable::Get(gem.Name), used);
    for (const EquipData& weapon : Service<EquipTable>()) compare(TextTable::Get(weapon.Name), weapon);
    // Options whose two level factors add up to 0 or less don't grow, so their text may stay the
    // same.
    for (const CardData& card : Service<CardTable>())
        for (size_t i = 0; i < card.Effects.size(); i++)
            if (card.EffectLevelFactors[i] + card.EffectLevelFactor2s[i] > 0)
                compare(TextTable::Get(card.Name), card, int(i));
}

TEST_F(SeasonReferences, EveryTextThatTheGameAsksForIsThere) {
    // The last character must be a letter or digit, so a mere beginning such as
    // "UI_Stage_Mission_" isn't taken for a key. Those are completed and checked further down.
    const std::regex key("\"(UI_[A-Za-z0-9_]*[A-Za-z0-9])\"");
    for (const auto& file : std::filesystem::recursive_directory_iterator(SourceDir() / "game")) {
        const std::string name = file.path().filename().string();
        if (!name.ends_with(".cpp") || name.ends_with("Test.cpp")) continue;
        // Needs a name of its own, because the regex iterator points into this string during the
        // loop.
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
    // The bounds here and in the next line are written out, so a kind added beyond them is checked
    // only when they are raised.
    for (int type = 1; type <= 5; type++) NeedText("eCardType", GetTextKey(eCardType(type)));
    for (int source = 1; source <= 16; source++) NeedText("eItemSource", GetExplainKey(eItemSource(source)));
    const auto isUniform = [](const ActorSkinData& skin) {  // bosses have skins too, but no portraits to choose
        return skin.SkinGetType == eSkinGetType::None && skin.ActorPortrait;
    };
    // Each uniform needs 20 texts, ten for each pattern. The number has two digits: skin 7 asks
    // for "Lobby_7_Touch_Ment_03".
    for (const ActorSkinData& skin : Service<ActorSkinTable>() | std::views::filter(isUniform))
        for (int i = 1; i <= 10; i++)
            for (const char* line : {"Lobby_{0}_Random_Ment_{1:00}", "Lobby_{0}_Touch_Ment_{1:00}"})
                NeedText("ActorSkin", Format(line, skin.Index, i));
}

}  // namespace
