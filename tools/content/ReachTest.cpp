/*
 * Checks that names in the season's content and code resolve, and that what is built can be
 * reached. Walk starts from tables, prizes, screens and code and follows keys and quoted words
 * through rows and templates; classes it hasn't met are misses. Season loads what the content
 * builder wrote, so the builder has to run before the address test. The screen tests compare names
 * that patterns find in code with models and tours. Three of the four tests end in ExpectExcused,
 * which fails for a miss without an exception and for an exception without a miss.
 */
#include <regex>
#include <set>

#include "engine/assets/Catalogue.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "game/battle/missile/steps/MEMove.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/EffectTypes.h"
#include "game/data/GearTables.h"
#include "game/data/ItemInfo.h"
#include "game/data/ItemTable.h"
#include "game/data/StageTables.h"
#include "game/data/TestSeason.h"
#include "game/data/TextTable.h"
#include "tools/content/Source.h"
#include "tools/content/TableLinks.h"

// What is built is reached. Each test has its list of exceptions in content/unreached.tsv.

namespace {

using Names = std::set<std::string>;
using Missed = std::map<std::string, std::string>;  // each name with what is wrong with it
using std::filesystem::path;

// What stands between quotation marks and is a single name or path.
Names QuotedIn(const std::string& text) {
    // A closing mark is tried as an opening one too. In "A","B" the comma after A ends that try at
    // once, so just A and B are kept.
    Names names;
    for (size_t from = text.find('"'); from != text.npos; from = text.find('"', from + 1)) {
        // No check for the end of the text is needed: a std::string gives a zero character at its
        // size, which stops the loop. The cast keeps bytes above 127 from reaching isalnum as
        // negative numbers.
        size_t end = from + 1;
        while (std::isalnum(uint8_t(text[end])) || text[end] == '_' || text[end] == '/') end++;
        // Any other character inside drops the whole word: "Skill.Group" gives nothing, "UI/Coin"
        // is kept. The second condition drops empty quotes.
        if (text[end] == '"' && end > from + 1) names.insert(text.substr(from + 1, end - from - 1));
    }
    return names;
}

std::vector<path> CodeIn(const std::string& folder) {
    std::vector<path> files = FilesIn(SourceDir() / folder, ".cpp");
    std::ranges::copy(FilesIn(SourceDir() / folder, ".h"), std::back_inserter(files));
    // A name that stands in a test or bench must not count as used by the game.
    std::erase_if(files, [](const path& file) {
        const std::string name = file.stem();
        return name.starts_with("Test") || name.ends_with("Test") || name.ends_with("Bench");
    });
    return files;
}

// Without the examples in its comments.
std::string ReadCode(const path& file) {
    // Just lines that begin with the slashes are dropped. An indented comment stays, and names
    // quoted in it count as code.
    const std::string text = ReadText(file);
    std::string code;
    for (const std::string_view line : SplitText(text, "\n"))
        if (!line.starts_with("//")) code.append(line).append("\n");
    return code;
}

// What stands in the place of the pattern's group.
void AddMatches(const std::string& code, const std::regex& pattern, Names& names) {
    // The pattern needs its name in the first capturing group, so further groups have to be
    // written as (?:...).
    for (std::sregex_iterator it(code.begin(), code.end(), pattern), end; it != end; ++it) names.insert((*it)[1]);
}

Names ExceptionsIn(const std::string& section) {
    const std::string text = ReadText(SourceDir() / "content/unreached.tsv");
    Names names;
    bool isInside = false;
    for (const std::string_view line : SplitText(text, "\n")) {
        // Every line with a bracket decides anew, so the next section's heading ends this one. The
        // heading must equal the section exactly, brackets included.
        if (line.starts_with('[')) isInside = line == section;
        if (!isInside || line.empty() || line[0] == '[' || line[0] == '#') continue;
        const auto cells = SplitText(line, "\t");
        // EXPECT_EQ reports a malformed line but goes on, so its first cell still counts as an
        // exception.
        EXPECT_EQ(cells.size(), 2u) << "content/unreached.tsv: write a name, a tab and a reason: " << line;
        names.emplace(cells[0]);
    }
    return names;
}

// Compares in both directions, so that the list of exceptions can't outlive its reasons. A missing
// one is printed as a finished line, name, tab and reason, ready to paste.
void ExpectExcused(const std::string& section, const Missed& missed) {
    const Names excused = ExceptionsIn(section);
    std::string add, drop;
    for (const auto& [name, why] : missed)
        if (!excused.contains(name)) add += name + "\t" + why + "\n";
    // Joined with | because the names become the alternatives of one sed expression: A and B give
    // ^(A|B).
    for (const std::string& name : excused)
        if (!missed.contains(name)) drop += (drop.empty() ? "" : "|") + name;
    if (!add.empty())
        ADD_FAILURE() << "Mend these, or add them below " << section << " in content/unreached.tsv:\n" << add;
    // The command uses a comma instead of a slash as its delimiter, so that names such as UI/Coin
    // need no escaping.
    if (!drop.empty())
        ADD_FAILURE() << "These exceptions are no longer needed. Drop their lines:\n"
                      << "sed -i -E '\\,^(" << drop << ")\\t,d' content/unreached.tsv";
}

// --- Classes ---

// Follows the season from its lessons, modes and prizes through rows and templates, and keeps every name on the
// way.
class Walk {
public:
    // Templates are known by file name without folder or ending, which is how other content names
    // them. Of two files with the same stem, the later one replaces the earlier.
    explicit Walk(const TableSheets& sheets) : _sheets(sheets) {
        for (const path& file : FilesIn(SourceDir() / "content/templates", ".json"))
            _templates[file.stem()] = file;
    }

    void VisitAll(const std::string& table) {
        for (const auto& row : _sheets.at(table).Rows) VisitRow(table, row.Cells);
    }
    // The rows that have this key in a column: "Skill.Group".
    void Visit(std::string_view column, const std::string& key) {
        // Rows may lead back to each other. A pair of column and key that was asked for before
        // ends here, which keeps the recursion finite.
        if (!_keys.emplace(column, key).second) return;
        // "Skill.Group" is cut at the dot: the table is Skill, and the column begins one place
        // after the table's name.
        const std::string table(column.substr(0, column.find('.')));
        const TableSheet& sheet = _sheets.at(table);
        const size_t at =
            std::ranges::find(sheet.Columns, column.substr(table.size() + 1)) - sheet.Columns.begin();
        // A row may have fewer cells than its table has columns; it then has no key here. Keys are
        // compared as text, so "7" and "07" differ.
        for (const auto& [place, cells] : sheet.Rows)
            if (at < cells.size() && cells[at] == key) VisitRow(table, cells);
    }
    void VisitTemplate(const std::string& name) {
        const auto found = _templates.find(name);
        if (found == _templates.end()) return;
        // Taken out of the map before its words are followed. A template that names itself,
        // directly or through others, is then no longer found, and the recursion ends.
        const path file = _templates.extract(found).mapped();
        for (const std::string& word : QuotedIn(ReadText(file))) Meet(word);
    }

    // Holds table entries and words of templates alike, numbers included. The class test also adds
    // what code makes directly.
    Names Met;

private:
    // A word from a cell can be a template's name, and a template's words can name further
    // templates, so this and VisitTemplate call each other.
    void Meet(const std::string& word) {
        Met.insert(word);
        VisitTemplate(word);
    }
    void VisitRow(const std::string& table, const std::vector<std::string>& cells) {
        // A row is recognised by the address of its cells, as several columns can lead to the same
        // one.
        if (!_rows.insert(&cells).second) return;
        const std::vector<std::string>& columns = _sheets.at(table).Columns;
        // A cell may hold a list: "101,102" is visited as two entries, and empty ones are skipped.
        for (size_t i = 0; i < std::min(cells.size(), columns.size()); i++)
            for (const std::string_view entry : SplitText(cells[i], ","))
                if (!entry.empty()) VisitEntry(table, columns[i], std::string(entry));
        // These three tables have links that depend on a row's content and not just on its column.
        // The first cell must be the row's number, and the loaded table must have that row, since
        // the result of Find is used unchecked.
        if (table == "Effect") VisitWhatItBrings(*Service<EffectTable>().Find(std::stoi(cells[0])));
        if (table == "Item") VisitWhatItBrings(*Service<ItemTable>().Find(std::stoi(cells[0])));
        if (table == "Stage") VisitWhatItBrings(*Service<StageTable>().Find(std::stoi(cells[0])));
    }
    void VisitEntry(const std::string& table, const std::string& column, const std::string& entry) {
        Meet(entry);
        // Reaching one row of a group reaches the whole group. For a Skill in group 101 this
        // visits Skill.Group and then SkillWrap.Group, both with "101".
        if (column == "Group") Visit(table + ".Group", entry);  // the other levels and grades
        if (column == "Group" && table == "Skill") Visit("SkillWrap.Group", entry);
        if (column == "Group" && table == "Actor") Visit("ActorSkin.Group", entry);
        // Visit can come back here and add columns to _targets while this loop runs. That is
        // allowed because a std::map leaves references to its entries valid when others are
        // inserted.
        for (const std::string_view to : TargetsOf(table + "." + column)) Visit(to, entry);
    }
    // The same number means different things: a row of Skill for AttachSkill, a row of Actor for
    // types whose names begin with SummonActor. The two triggers lead to a class by its name,
    // without a row.
    void VisitWhatItBrings(const EffectData& effect) {
        const std::string row = std::to_string(effect.EffectFactor.To());
        if (effect.EffectType == eSkillEffectType::AttachSkill) Visit("Skill.Index", row);
        if (EnumName(effect.EffectType).starts_with("SummonActor")) Visit("Actor.Index", row);
        if (effect.EffectType == eSkillEffectType::EmberTrigger) Meet("EmberUpkeepEffect");
        if (effect.EffectType == eSkillEffectType::LockOnTrigger) Meet("LockOnUpkeepEffect");
    }
    void VisitWhatItBrings(const ItemData& item) {
        // Cells are compared as text, so the value is made a whole number first: decimals in the
        // key would match no cell.
        if (EnumName(item.ItemType).starts_with("BattleUpkeepEffect"))
            Visit("Effect.Index", std::to_string(int32_t(item.Value1)));
    }
    void VisitWhatItBrings(const StageData& stage) {
        Visit("Actor.Index", std::to_string(stage.DefenseData.ObjectIndex));
    }
    const std::vector<std::string_view>& TargetsOf(const std::string& column) {
        // The links of a column are gathered at its first use. A column without links is
        // remembered too, as an empty list.
        const auto [known, isNew] = _targets.try_emplace(column);
        if (!isNew) return known->second;
        for (const auto& [from, to] : RowLinks())
            if (IsColumn(column, from)) known->second.push_back(to);
        return known->second;
    }

    // Only referred to, and _rows keeps addresses inside it, so the sheets must stay alive and
    // unchanged during the walk.
    const TableSheets& _sheets;
    std::map<std::string, path> _templates;  // those that are still to come
    std::map<std::string, std::vector<std::string_view>> _targets;
    // Column and key of each search that was begun.
    std::set<std::pair<std::string, std::string>> _keys;
    std::set<const void*> _rows;
};

// Their rows count only where another row leads. All other tables are lessons, modes and offers.
const Names LedTo{"Actor",      "ActorSkin", "BattleWave", "Card",  "Class",     "Effect",
                  "EnemyRegen", "Equip",     "Gem",        "Skill", "SkillWrap", "Text"};
// Values of Skill.Index that the class test visits as further starting points, beside those the
// tables give.
constexpr const char* SkillsOfEveryBattle[] = {"101", "102", "103", "100001", "200201"};

// The four kinds of prize have tables listed in LedTo, whose rows don't count by themselves. Being
// given as a prize is one way for them to count.
void VisitPrize(Walk& walk, const ItemInfo& item) {
    if (const auto* row = item.Extra<ActorData>()) walk.Visit("Actor.Index", std::to_string(row->Index));
    if (const auto* row = item.Extra<CardData>()) walk.Visit("Card.Index", std::to_string(row->Index));
    if (const auto* row = item.Extra<EquipData>()) walk.Visit("Equip.Index", std::to_string(row->Index));
    if (const auto* row = item.Extra<GemData>()) walk.Visit("Gem.Index", std::to_string(row->Index));
}

// Whatever stands in code but for the gallery, which no player sees.
std::vector<path> PlayedCode() {
    std::vector<path> files = CodeIn("game");
    std::erase_if(files, [](const path& file) {
        return file.string().contains("game/app/gallery/") || file.filename().string().contains("Sample");
    });
    return files;
}

// Names that templates may use, as the lines of the tables of kinds have them: Entry<X, Family>("X").
void AddKindsOf(const std::string& folder, Names& classes) {
    // Finds X in Entry<X, Family>("X"). The part between the angle brackets may run over several
    // lines but not past a quotation mark, parenthesis or semicolon, which keeps a match within
    // one call. The raw string needs its own delimiter, as the pattern itself contains a
    // parenthesis followed by a quotation mark.
    const std::regex line(R"re(\b(?:KindOf|Entry|ValueNodeEntry|OnBody|InWorld|Bare)<[^"();]*>\(\s*"(\w+)"\))re");
    for (const path& file : CodeIn(folder)) AddMatches(ReadCode(file), line, classes);
}

// The types that rows can name, the ways of a moving step, and the kinds that templates name.
Names ClassesByName() {
    Names classes;
    // The entries' names are taken as names of classes; None stands for no class.
    for (const EnumInfo* types :
         {&EnumOf<eSkillLauncherType>(), &EnumOf<eSkillEffectType>(), &EnumOf<MEMove::eMEMoveType>()})
        for (const auto& type : types->Entries())
            if (type.Name != "None") classes.insert(type.Name);
    for (const char* folder : {"engine", "game/battle", "game/ui"}) AddKindsOf(folder, classes);
    return classes;
}

// --- Addresses ---

// All that the content builder has made, every sprite as "Name" and as "Atlas/Name", and every text.
struct Season {
    Season() {
        for (const char* place : {"package", "remote"}) AddCatalogue(SourceDir() / "build/content" / place);
        for (const TextData& text : Service<TextTable>()) Texts.insert(text.Index);
        // Default texts are added to those of the table, so a key from either place resolves.
        for (const TextData& text : TextTable::DefaultTextDatas()) Texts.insert(text.Index);
    }
    void AddCatalogue(const path& place) {
        const auto json = Json::Parse(ReadText(place / AssetCatalogue::FileName));
        if (!json) throw std::runtime_error("the content has not been built: run build/dev/content-builder");
        AssetCatalogue catalogue;
        FieldReader reader;
        ReadJson(catalogue, *json, reader);
        for (const auto& bundle : catalogue.Bundles) {
            // A bundle that the catalogue lists but that can't be read throws here and fails the
            // test.
            const std::string bytes = ReadFile(place / bundle.File).value();
            for (const auto& asset : bundle.Assets) {
                Assets.insert(asset.Address);
                // The view begins at the atlas but runs on to the end of the bundle; ReadAtlasData
                // gets no length.
                if (asset.Kind == "atlas") AddAtlas(asset.Address, std::string_view(bytes).substr(asset.Offset));
            }
        }
    }
    // As it was built: not every sprite has a file.
    void AddAtlas(const std::string& atlas, std::string_view bytes) {
        Atlases.insert(atlas);
        for (const AtlasData::Entry& sprite : ReadAtlasData(bytes).Sprites)
            Sprites.insert({sprite.Name, atlas + "/" + sprite.Name});
    }
    // Outside of tables, only its beginning tells that a word names content. One that ends in _ is put together.
    bool Lacks(const std::string& word) const {
        static const Names kinds{"UI",   "SFX",    "BGM",     "FX",   "Launcher", "Missile", "Stage",   "Illust",
                                 "Hero", "Weapon", "Monster", "Boss", "Teacher",  "UIHero",  "Costume", "Drop"};
        // The first separator decides. "SFX_Hit" is checked because SFX is one of the kinds,
        // "Icons/Coin" only if there is an atlas called Icons, and "Coin" has no separator and is
        // let through.
        const size_t cut = word.find_first_of("_/");
        if (cut == word.npos || word.ends_with('_') || word.ends_with('/')) return false;
        // "SFX_Hit" is accepted when there is an asset "SFX_Hit1".
        if (Assets.contains(word + "1")) return false;  // one of several that are numbered
        const bool namesContent = (word[cut] == '/' ? Atlases : kinds).contains(word.substr(0, cut));
        return namesContent && !Assets.contains(word) && !Texts.contains(word) && !Sprites.contains(word);
    }

    Names Assets, Texts, Sprites, Atlases;
};

// --- Screens ---

// Each that has a model.
const Names& Screens() {
    // Gathered once and shared by the tests, since it reads all the code of the screens.
    static const Names screens = [] {
        // Matches .Id = "UIShop" as well as Model<"UIShop" and keeps UIShop.
        const std::regex brought(R"re((?:\.Id = |Model<)"(UI\w+)")re");
        Names names;
        for (const path& file : CodeIn("game/ui")) AddMatches(ReadCode(file), brought, names);
        return names;
    }();
    return screens;
}

// What a tour meets before it opens a screen by name, at each start of the game.
Names MetByPresses(const std::string& tour) {
    // For the lines "press UIHomeView", "open UIShop", "wait UIShopView", "restart", "wait
    // UIBagView" the result is UIHomeView and UIBagView: what follows a jump doesn't count until
    // the next restart.
    const Names meetings{"wait", "press", "drag", "expect", "readable"};
    Names views;
    bool hasJumped = false;
    for (const std::string_view line : SplitText(tour, "\n")) {
        const auto words = SplitText(line, " ");
        if (words.empty()) continue;
        if (words[0] == "open" || words[0] == "battle") hasJumped = true;
        if (words[0] == "restart") hasJumped = false;
        if (!hasJumped && words.size() > 1 && meetings.contains(std::string(words[0]))) views.emplace(words[1]);
    }
    return views;
}

using Reach = SeasonTest;

}  // namespace

// Everything that can lead somewhere is visited first; the classes left over are the misses. The
// order of the visits doesn't matter, as Walk goes through each row and template once.
TEST_F(Reach, EveryClassIsUsedWhereAPlayerComes) {
    Walk walk(Sheets());
    for (const TableEntry& table : AllTables()) {
        if (!LedTo.contains(std::string(table.Name))) walk.VisitAll(std::string(table.Name));
        // Prizes are followed from every table, even from one in LedTo whose rows are not visited
        // here.
        table.EachItem(table.In(*Game), [&walk](const ItemInfo& item) { VisitPrize(walk, item); });
    }
    for (const char* skill : SkillsOfEveryBattle) walk.Visit("Skill.Index", skill);
    for (const std::string& screen : Screens()) walk.VisitTemplate(screen + "View");
    const std::regex made(R"(\bAdd<(\w+)>\()");
    for (const path& file : PlayedCode()) {
        const std::string code = ReadCode(file);
        // The word may lead to a template but isn't itself met. Otherwise a line such as Entry<X,
        // Family>("X") would make X count as reached by its own registration.
        for (const std::string& word : QuotedIn(code)) walk.VisitTemplate(word);
        AddMatches(code, made, walk.Met);
    }

    Missed missed;
    for (const std::string& name : ClassesByName())
        if (!walk.Met.contains(name)) missed[name] = "no lesson, mode or prize leads to it yet";
    ExpectExcused("[Classes]", missed);
}

// The content builder checks what tables name, and the sprites and keys of templates.
TEST_F(Reach, EveryAddressSpriteAndKeyResolves) {
    const Season season;
    Missed missed;
    std::vector<path> files = FilesIn(SourceDir() / "content/templates", ".json");
    std::ranges::copy(CodeIn("game"), std::back_inserter(files));
    // The paths of requests look like sprites.
    std::erase_if(files, [](const path& file) { return file.parent_path() == SourceDir() / "game/net/requests"; });
    // A word named in several files is reported with the first of them, as emplace keeps the entry
    // that is there.
    for (const path& file : files)
        for (const std::string& word : QuotedIn(ReadCode(file)))
            if (season.Lacks(word))
                missed.emplace(word, "named in " + file.filename().string() + ", but not made yet");
    ExpectExcused("[Addresses]", missed);
}

// The compiler takes any name for a screen.
TEST_F(Reach, EveryScreenThatCodeNamesHasAModel) {
    // Names that begin with UI but belong to registered kinds or to added children, and so need no
    // model.
    Names others;
    const std::regex named(R"re((?:\bKindOf<[^"();]*>|\bAddChild)\(\s*"(UI\w+)"\))re");
    for (const path& file : CodeIn("game")) AddMatches(ReadCode(file), named, others);
    const auto isOther = [&others](const std::string& word) {
        return word.ends_with("View") || others.contains(word) || exists(SourceDir() / "content/art" / word);
    };

    // Has to match the whole word: UIShop is taken for a screen, while UI_Coin and UI/Coin are
    // not.
    const std::regex name("UI[A-Z0-9][A-Za-z0-9]*");
    // There is no list of exceptions here; each unknown name fails the test directly.
    for (const char* folder : {"game/ui", "game/battle", "game/tutorial", "game/app", "tools/tour"})
        for (const path& file : CodeIn(folder))
            for (const std::string& word : QuotedIn(ReadCode(file)))
                if (std::regex_match(word, name) && !Screens().contains(word) && !isOther(word))
                    ADD_FAILURE() << file.string() << " names the screen " << word << ", which has no model";
}

TEST_F(Reach, EveryScreenIsOpenedByPressesInSomeTour) {
    // The tours count together: a screen is reached if one of them meets its view, UIShopView for
    // UIShop. Tours of the gallery are left out.
    Names views;
    for (const path& tour : FilesIn(SourceDir() / "tours", ".txt"))
        if (!tour.stem().string().starts_with("gallery")) views.merge(MetByPresses(ReadText(tour)));
    Missed missed;
    for (const std::string& screen : Screens())
        if (!views.contains(screen + "View")) missed[screen] = "no tour gets there by presses yet";
    ExpectExcused("[Screens]", missed);
}
